using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Rules of items.</summary>
public static partial class UtilsItem
{
    // Each currency is an item too: the one of type 0, and the others at even distances.
    const int FirstCapitalItem = 100_000_001;
    const int CapitalItemStep = 10_000;

    /// <summary>What reward texts call the currencies.</summary>
    internal static readonly Dictionary<string, CapitalType> CapitalNames = new()
    {
        ["CapitalCopper"] = CapitalType.CAPITAL_COPPER,
        ["CapitalGold"] = CapitalType.CAPITAL_GOLD,
        ["CapitalSilver"] = CapitalType.CAPITAL_TSILVER,
        ["CapitalTradeSilver"] = CapitalType.CAPITAL_TSILVER,
        ["CapitalBindGold"] = CapitalType.CAPITAL_BIND_GOLD,
        ["CapitalSmelt"] = CapitalType.CAPITAL_SMELT,
        ["CapitalChivalry"] = CapitalType.CAPITAL_SMELT,
        ["CapitalArean"] = CapitalType.CAPITAL_AREAN,
        ["CapitalGuild_Donate"] = CapitalType.CAPITAL_GUILD_DONATE,
        ["CapitalGenie"] = CapitalType.CAPITAL_GENIE,
        ["CapitalRune"] = CapitalType.CAPITAL_RUNE,
        ["CapitalRuneCream"] = CapitalType.CAPITAL_RUNE_CREAM,
        ["CapitalToken"] = CapitalType.CAPITAL_Token,
        ["CapitalLuckyDraw"] = CapitalType.CAPITAL_LUCKY_DRAW,
        ["CapitalCatalog"] = CapitalType.CAPTIAL_CATALOG,
        ["CapitalWedding"] = CapitalType.CAPTIAL_WEDDING,
        ["CapitalMuhon"] = CapitalType.CAPTIAL_MUHON,
        ["CapitalTurntable"] = CapitalType.CAPTIAL_PW_SCORE,
        ["CapitalSpirit"] = CapitalType.CAPITAL_SPIRIT,
    };

    /// <summary>What reward texts call a currency.</summary>
    public static string GetCapitalKey(CapitalType type) => CapitalNames.First(pair => pair.Value == type).Key;

    /// <summary>The item of a currency; 0 for none.</summary>
    public static int GetCapitalStrId(CapitalType curCapitalType) =>
        curCapitalType is > CapitalType.CAPITAL_MIN_TYPE and < CapitalType.CAPITAL_MAX_TYPE ? FirstCapitalItem + (int)curCapitalType * CapitalItemStep : 0;

    /// <summary>The item of a currency by its name in reward texts; 0 for any other text.</summary>
    public static int GetCapitalStrId(string curCapitalType) =>
        CapitalNames.TryGetValue(curCapitalType, out var type) ? GetCapitalStrId(type) : 0;

    /// <summary>The currency of an item. Copper also stands for an item that is no currency.</summary>
    public static CapitalType GetCapitalTypeById(int id)
    {
        var type = (CapitalType)((id - FirstCapitalItem) / CapitalItemStep);
        return id != 0 && GetCapitalStrId(type) == id ? type : CapitalType.CAPITAL_COPPER;
    }
}
