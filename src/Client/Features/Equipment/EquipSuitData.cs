namespace Vela.Client;

/// <summary>What all strengthening together gives, from one sum of steps to another.</summary>
public sealed class EquipStrSuit : ITemplate<int>
{
    public int ID;
    public int StrLowerLvl, StrUpperLvl;
    /// <summary>A key of the table EquipStrSuitPack.</summary>
    public int StrActivePkg;

    public int GetKey() => ID;
}

public sealed class EquipStrengthenSuitData : TemplateDict<int, EquipStrSuit>
{
    /// <summary>For the sum of all steps.</summary>
    public static EquipStrSuit? GetTpl(int lv) => TemplateManager.GetTemplateData<EquipStrengthenSuitData>()?.Find(lv);

    public EquipStrSuit? Find(int steps) => Query(row => row.StrLowerLvl <= steps && steps <= row.StrUpperLvl);
}

/// <summary>What the stars of all worn pieces together give, from one sum to another.</summary>
public sealed class EquipStarSuitTpl : ITemplate<int>
{
    public int ID;
    public int StarLower, StarUpper;
    /// <summary>A key of the table EquipStarPack.</summary>
    public int StarActivePkg;

    public int GetKey() => ID;
}

public sealed class EquipStarSuitData : TemplateDict<int, EquipStarSuitTpl>
{
    /// <summary>For the sum of all stars.</summary>
    public static EquipStarSuitTpl? GetTpl(int lv) => TemplateManager.GetTemplateData<EquipStarSuitData>()?.Find(lv);

    public EquipStarSuitTpl? Find(int stars) => Query(row => row.StarLower <= stars && stars <= row.StarUpper);
}

/// <summary>A look that clothes have with more stars.</summary>
public sealed class StarApperanceTpl : ITemplate<int>
{
    /// <summary>What the role's property "Cloth" says.</summary>
    public int StarApperID;
    /// <summary>The fashion that it is a look of.</summary>
    public int SrcFashion;

    public int GetKey() => StarApperID;
}

public sealed class StarApperanceData : TemplateDict<int, StarApperanceTpl>;
