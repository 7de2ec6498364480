using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public static partial class UtilsItem // describing items
{
    const int GuildMoney = 110000011;
    const int ColorDigit = 4;

    delegate ItemInfo? FindRow(string id);

    /// <summary>All tables of items but those whose pieces have colours, in the order in which they are asked.</summary>
    static readonly FindRow[] PlainTables =
    [
        Row<ItemData, ItemInfo>, Row<JewelData, JewelItemInfo>, Row<RuneData, RuneItemInfo>, Row<MuhonData, MuhonItemInfo>, Row<MuhonPatchData, MuhonPatchItemInfo>,
        Row<GuardData, GuardItemInfo>, Row<CatalogCardData, CatalogItemInfo>, Row<SpiritEquipConfigData, SpiritEquipItemInfo>, Row<BeastStoneConfigData, BeastStoneItemInfo>,
    ];

    static ItemInfo? Row<TTable, TRow>(string id) where TTable : TemplateDict<string, TRow> where TRow : ItemInfo, new() =>
        TemplateManager.GetTemplateData<TTable>()?.GetTemplate(id, allowNull: true);

    /// <summary>
    /// A description that the caller may change; none for an unknown id. Currencies and experience go by their names too.
    /// </summary>
    /// <param name="quality">
    /// For equipment: 0 for what the id says, 1 to 9 for a colour level, and from 10 on the colour level times 10 and the stars.
    /// </param>
    public static ItemInfo? GetItemInfo(string? strItemId, int quality)
    {
        if (string.IsNullOrEmpty(strItemId))
            return null;
        var id = GetItemStr(strItemId);
        foreach (var find in PlainTables)
            if (find(id) is { } row)
                return row.Clone();
        var (color, star) = quality >= 10 ? (quality / 10, quality % 10) : (quality, 0);
        if (Row<BeastDebrisConfigData, BeastDebrisItemInfo>(id) is { } debris)
        {
            var piece = (BeastDebrisItemInfo)debris.Clone();
            if (quality > 0)
                (piece.iColorLevel, piece.star) = (color, star);
            return piece;
        }
        if (TemplateManager.GetTemplateData<EquipData>() == null)
            return new(); // too early to say
        if (EquipData.GetEquipItemInfo(quality > 0 ? WithColor(id, color) : id) is not { } equipment)
            return null;
        equipment.star = star;
        return equipment;
    }

    /// <summary>What an entry such as "200001:3" names. Of equipment the number is the quality, as it comes one by one; of all else it says how many.</summary>
    public static ItemInfo? GetNamed(string? id, int number) => GetItemInfo(id, 0) is { IsEquip: false } info ? info : GetItemInfo(id, number);

    /// <summary>An equipment's id with this colour level. Ids too short for one stay as they are.</summary>
    internal static string WithColor(string id, int color) =>
        id.Length > ColorDigit ? $"{id.AsSpan(0, ColorDigit)}{color.ToString()[0]}{id.AsSpan(ColorDigit + 1)}" : id;

    /// <summary>The colour level in an equipment's id; 0 for what is no digit.</summary>
    internal static int ColorOf(string id) => id.Length > ColorDigit && char.IsAsciiDigit(id[ColorDigit]) ? id[ColorDigit] - '0' : 0;

    /// <summary>The item that a name of a currency or of experience stands for; any other text is an id already.</summary>
    public static string GetItemStr(string itemId) =>
        GetCapitalStrId(itemId) is not 0 and var money ? money.ToString() : GetExpStrId(itemId) is not 0 and var exp ? exp.ToString() : itemId;

    /// <summary>The item that stands for a kind of experience; 0 for any other text.</summary>
    public static int GetExpStrId(string type) => type switch
    {
        "LevelExp" => ItemDefine.EXPSTRID,
        "GuildCapital" => GuildMoney,
        _ => 0,
    };

    public static ItemInfo? GetCapitalItemInfo(CapitalType type) => GetItemInfo(GetCapitalStrId(type).ToString(), 0);
    public static ItemInfo? GetGuildMoneyInfo() => GetItemInfo(GuildMoney.ToString(), 0);

    public static string GetCapitalIcon(CapitalType curCapitalType) => curCapitalType switch
    {
        CapitalType.CAPITAL_COPPER => "common_copper_01",
        CapitalType.CAPITAL_GOLD => "common_gold_01",
        CapitalType.CAPITAL_TSILVER => "common_tsilver_01",
        CapitalType.CAPITAL_BIND_GOLD => "common_bindgold_01",
        CapitalType.CAPITAL_SMELT => "common_smelt_01",
        CapitalType.CAPITAL_AREAN => "common_honor_01",
        CapitalType.CAPITAL_GUILD_DONATE => "common_donate_01",
        CapitalType.CAPITAL_GENIE => "common_shura_01",
        CapitalType.CAPTIAL_MUHON => "common_xianpo_01",
        CapitalType.CAPTIAL_PW_SCORE or CapitalType.CAPITAL_SPIRIT => $"Icon2_{GetCapitalStrId(curCapitalType)}",
        CapitalType.CAPTIAL_CATALOG => "",
        > CapitalType.CAPITAL_MIN_TYPE and < CapitalType.CAPITAL_MAX_TYPE => $"Icon_{GetCapitalStrId(curCapitalType)}",
        _ => "",
    };

    public static bool IsRareItem(ItemInfo itemInfo) =>
        itemInfo is EquipItemInfo equipment && itemInfo.IsEquip ? equipment.Score >= GameConfigManager.GetIntVal("RareScore") : itemInfo.Rare == 1;

    /// <summary>The picture of an empty place for gear, from 1.</summary>
    public static string GetEquipBg(int index) => index switch
    {
        1 => "common_img_equipweapon",
        2 => "common_img_equipcloth",
        3 => "common_img_equiphelmet",
        4 => "common_img_equipnecklace",
        5 or 10 => "common_img_equipring",
        6 => "common_img_equipcharm",
        7 => "common_img_equippants",
        8 => "common_img_equipshoes",
        9 => "common_img_equipglove",
        11 => "common_MarryWing",
        _ => "",
    };

    /// <summary>The frame of a cell for a colour level.</summary>
    public static string GetItemFrame(int color) => $"common_img_itemcolor_{color}";
}
