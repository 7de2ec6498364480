namespace Vela.Client;

/// <summary>Something that can be forged of other equipment, and the tabs under which it stands.</summary>
public sealed class EquipForgingType : ITemplate<int>
{
    public int ID;
    public int MainType, SubType;
    public int ItemId;
    /// <summary>How it is made: a row of <see cref="EquipForgingData"/>.</summary>
    public int MatchId;
    /// <summary>From this level of the role on it is listed.</summary>
    public int VisibleLevel;

    public int GetKey() => ID;
}

public sealed class EquipForgingTypeData : TemplateDict<int, EquipForgingType>
{
    static bool IsListed(EquipForgingType row, int mainId, int subId) =>
        row.VisibleLevel <= (ObjectManager.mRole?.mLevel ?? 0) && row.MainType == mainId && row.SubType == subId;

    /// <summary>What the role sees under a tab.</summary>
    public static List<EquipForgingType> GetTplBySecondType(int mainId, int subId) =>
        [.. TemplateManager.GetTemplateData<EquipForgingTypeData>()?.QueryAll(row => IsListed(row, mainId, subId)) ?? []];

    public static EquipForgingType? GetFirstTplBySecondType(int mainId, int subId) =>
        TemplateManager.GetTemplateData<EquipForgingTypeData>()?.Query(row => IsListed(row, mainId, subId));
}

/// <summary>What a piece is forged of, and how it may turn out.</summary>
public sealed class EquipForging : ITemplate<int>
{
    public int ID;
    /// <summary>What comes out, as <see cref="UtilsItem.GetItemInfo"/> reads it: ten for each colour level, and the stars.</summary>
    public int DesColorStar;
    /// <summary>What each piece that goes in must have.</summary>
    public int SrcColor, SrcStar;
    /// <summary>An item with a colon and a number, or nothing.</summary>
    [TemplateStrPool] public string AddItems = "";
    /// <summary>How many pieces go in, and the chance in percent: "3:60;4:80".</summary>
    [TemplateStrPool] public string GenerateRule = "";
    /// <summary>Types of equipment that can go in, separated by commas.</summary>
    [TemplateStrPool] public string EquipTypeLimit = "";
    /// <summary>1: a level of <see cref="EquipForgingLimitLvData"/> stands beside it.</summary>
    public int IsLevelLimit;
    /// <summary>The <see cref="EquipItemInfo.EquipStep"/> of what goes in; 0 for that of the product.</summary>
    public int StepLimit;
    /// <summary>Positions whose worn piece may go in first, separated by commas.</summary>
    [TemplateStrPool] public string SrcEquipPos = "";

    public int GetKey() => ID;
}

public sealed class EquipForgingData : TemplateDict<int, EquipForging>;

/// <summary>The level that stands beside forged pieces of a step.</summary>
public sealed class EquipForgingLimitLvTpl : ITemplate<int>
{
    /// <summary>The <see cref="EquipItemInfo.EquipStep"/>.</summary>
    public int ID;
    public int LimitLevel;

    public int GetKey() => ID;
}

public sealed class EquipForgingLimitLvData : TemplateDict<int, EquipForgingLimitLvTpl>
{
    /// <summary>From which level of the role on a piece is forged; 0 for any.</summary>
    public int LevelOf(EquipForging rule, EquipItemInfo target) => rule.IsLevelLimit == 1 ? GetTemplate(target.EquipStep, allowNull: true)?.LimitLevel ?? 0 : 0;

    public static int LevelFor(EquipForging rule, EquipItemInfo target) => TemplateManager.GetTemplateData<EquipForgingLimitLvData>()?.LevelOf(rule, target) ?? 0;
}
