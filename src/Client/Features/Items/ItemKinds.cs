namespace Vela.Client;

// The kinds of items with tables of their own. Packs are keys of tables of properties.

public sealed class RuneItemInfo : ItemInfo
{
    public int subType;
    /// <summary>What it gives at first, and what each further level adds.</summary>
    public int strBasePackage, strStrPackage;
    public int upType;
}

/// <summary>A spirit that follows the role for some time.</summary>
public sealed class GuardItemInfo : ItemInfo
{
    public int BasePackage;
    /// <summary>Where it floats.</summary>
    [TemplateStrPool] public string strOffset = "";
    public short AvatarID;
}

public sealed class GuardData : TemplateDict<string, GuardItemInfo>
{
    public static GuardItemInfo? GetTpl(string id) => TemplateManager.GetTemplateData<GuardData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A card of the catalog.</summary>
public sealed class CatalogItemInfo : ItemInfo
{
    /// <summary>What it gives when it is taken apart, and what it costs to make.</summary>
    public int decomposeScore, composeScore;
    [TemplateStrPool] public string texture = "";
}

public sealed class CatalogCardData : TemplateDict<string, CatalogItemInfo>;

/// <summary>Gear of a beast.</summary>
public sealed class BeastDebrisItemInfo : EquipItemInfo
{
    public int strPackage, smeltExp, gold, slotType;

    // Of one piece.
    public int level, posIndex;
}

public sealed class BeastDebrisConfigData : TemplateDict<string, BeastDebrisItemInfo>;

/// <summary>Feeds the gear of beasts.</summary>
public sealed class BeastStoneItemInfo : ItemInfo
{
    [TemplateStrPool] public string strEquipType = "";
    public int smeltExp, gold, slotType;
}

public sealed class BeastStoneConfigData : TemplateDict<string, BeastStoneItemInfo>;

/// <summary>Gear of a source god.</summary>
public sealed class SpiritEquipItemInfo : EquipItemInfo
{
    public int slotType, decompose, recast;
}

public sealed partial class SpiritEquipConfigData : TemplateDict<string, SpiritEquipItemInfo>;

public sealed class MuhonItemInfo : ItemInfo
{
    public int subType, category, basePackage, strPackage, upType, Level;
}

public sealed class MuhonData : TemplateDict<string, MuhonItemInfo>;

public sealed class MuhonPatchItemInfo : ItemInfo
{
    public int upType;
}

public sealed class MuhonPatchData : TemplateDict<string, MuhonPatchItemInfo>;
