namespace Vela.Client;

/// <summary>The part of the figure that a look is for.</summary>
public enum FashionType
{
    FASHION_TYPE_NONE, FASHION_TYPE_WEAPON, FASHION_TYPE_CLOTH, FASHION_TYPE_HAIR, FASHION_TYPE_WING, FASHION_TYPE_MOUNT, FASHION_TYPE_SERVANT, MAX_NUM,
}

/// <summary>A look that roles can unlock and wear.</summary>
public sealed class FashionTpl : ITemplate<short>
{
    public enum EGetWay : byte { None, Pay, Feed, Output }

    /// <summary>Also the number of its resource, and what the role's property says while it is worn.</summary>
    public short ID;
    public int Color;
    /// <summary>A <see cref="FashionType"/>.</summary>
    public byte Type;
    /// <summary>Each digit is a sex or job that may wear it: see <see cref="CRoleObject.FashionIsSuit"/>.</summary>
    public int SexLimit, ClassLimit;
    public short PreFashionID;
    /// <summary>What it adds to the level of looks.</summary>
    public int FashionExp;
    /// <summary>An <see cref="EGetWay"/>: <see cref="EGetWay.Output"/> comes with a step of growth.</summary>
    public byte GetWay;
    public byte SpecialItem;
    /// <summary>What unlocks it, as "211501:2"; empty for looks that come by other ways.</summary>
    [TemplateStrPool] public string sUnlockItems = "";
    [TemplateStrPool] public string sUnlockFee = "", sFashionIcon = "";

    public short GetKey() => ID;

    /// <summary>The item that unlocks it, and how many of them it takes. None for looks that come by other ways.</summary>
    public (string Item, int Count)? Unlocks => field ??= sUnlockItems.Split(',')[0].Split(':') is [{ Length: > 0 } item, var count, ..] ? (item, TemplateUtilTools.IntParse(count)) : null;

    /// <summary>What the player's role has there from birth. It shows the gear as it is.</summary>
    public bool IsPlain => ObjectManager.mRole is { } role && AssemblerControl.AssembleRoleForCustom.Of(role.sex, role.job, 0, 0, 0, 0, 0) is { } born && ID == (FashionType)Type switch
    {
        FashionType.FASHION_TYPE_WEAPON => born.weaponId,
        FashionType.FASHION_TYPE_CLOTH => born.clothId,
        FashionType.FASHION_TYPE_HAIR => born.hairId,
        FashionType.FASHION_TYPE_WING => born.wingId,
        _ => 0,
    };

    /// <summary>What the role wears there, if this is the plain look: weapons and clothes have the same numbers as their places.</summary>
    public ItemInfo? Gear => IsPlain && (FashionType)Type is FashionType.FASHION_TYPE_WEAPON or FashionType.FASHION_TYPE_CLOTH ? UtilsItem.GetEquipInfoByIdx(Type)?.itemInfo : null;
}

public sealed class FashionData : TemplateDict<short, FashionTpl>
{
    readonly Dictionary<int, List<FashionTpl>> dic_skins_type = [];
    readonly Dictionary<string, short> dic_skins_unlockItem = [];

    protected override void OnRowFinished(FashionTpl template)
    {
        if (!dic_skins_type.TryGetValue(template.Type, out var rows))
            dic_skins_type[template.Type] = rows = [];
        rows.Add(template);
        if (template.sUnlockItems.Length > 0)
            dic_skins_unlockItem.TryAdd(template.sUnlockItems.Split(':')[0], template.ID);
    }

    static FashionData? Table => TemplateManager.GetTemplateData<FashionData>();

    public static FashionTpl? GetTpl(short id) => Table.Alive()?.GetTemplate(id, allowNull: true);
    /// <summary>For numbers as properties hold them.</summary>
    public static FashionTpl? GetTpl(int id) => id is > 0 and <= short.MaxValue ? GetTpl((short)id) : null;

    /// <summary>In the table's order, to be read only.</summary>
    public static List<FashionTpl> GetSkinsByType(int type) => Table.Alive()?.dic_skins_type.GetValueOrDefault(type) ?? [];
    public static FashionTpl? GetSkinByUnlockItem(string item) => GetTpl(Table.Alive()?.dic_skins_unlockItem.GetValueOrDefault(item) ?? 0);
}

/// <summary>What a level of looks brings, and how much it takes.</summary>
public sealed class FashionLevelTpl : ITemplate<int>
{
    public int ID;
    public int Exp;
    /// <summary>A key of the table ApperancePack.</summary>
    public int PropertyPak;

    public int GetKey() => ID;
}

public sealed class FashionLevelData : TemplateDict<int, FashionLevelTpl>
{
    public static FashionLevelTpl? GetTpl(int level) => TemplateManager.GetTemplateData<FashionLevelData>()?.GetTemplate(level, allowNull: true);
}
