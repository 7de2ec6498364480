namespace Vela.Client;

public static partial class UtilTools // what things cost and what skills do, in colour
{
    /// <summary>"5/10": what one has, in red when it isn't enough, and what it takes.</summary>
    public static string BuildConsumeString(long ownNum, long reqNum) => $"{Owned(ownNum, ownNum >= reqNum)}/{LabelTool.White(UtilsProp.GetBigNum(reqNum))}";

    /// <summary>The same for a light ground.</summary>
    public static string BuildConsumeStringRed(long ownNum, long reqNum) => $"{Owned(ownNum, ownNum >= reqNum)}/{LabelTool.WhiteGrey(UtilsProp.GetBigNum(reqNum))}";

    /// <summary>The same, but having any at all is good.</summary>
    public static string BuildConsumeStringTwo(long ownNum, long reqNum) => $"{Owned(ownNum, ownNum != 0)}/{LabelTool.WhiteGrey(UtilsProp.GetBigNum(reqNum))}";

    static string Owned(long amount, bool good) => Good(UtilsProp.GetBigNum(amount), good);
    static string Good(string text, bool good) => good ? LabelTool.GreenString(text) : LabelTool.RedString(text);

    /// <summary>An amount of money from "0:500"; empty when the text is none.</summary>
    public static CapitalInfo GetCapital(string capitalString) => capitalString.Split(':') is [var id, var count, ..]
        ? new() { iteminfo = UtilsItem.GetItemInfo(id, 0), name = Local(id), count = IntParse(count) }
        : new();

    /// <summary>"200021:3,0:500": three of an item and 500 copper. Small numbers are kinds of money, others items.</summary>
    public static IEnumerable<CostParam> ReadCosts(params IEnumerable<string> costs)
    {
        foreach (var (id, count) in costs.SelectMany(static text => TemplateUtilTools.FormatKeyNumber(text, [','], [':'])))
            yield return new(id, count, iscap: IntParse(id) < (int)MoneyRecordData.CapitalType.CAPITAL_MAX_TYPE);
    }

    /// <summary>Whether the role has all of that. Badges may ask at any time: nobody is told.</summary>
    public static bool CanPay(string costs) => ReadCosts(costs).All(Has);

    static bool Has(CostParam cost) => cost.costNum <= (cost.isCapitals
        ? ObjectManager.mRole?.moneyData.GetMoneyValueByType(int.Parse(cost.itemID)) ?? 0
        : ObjectManager.mRole?.GetItemCountByItemId(cost.itemID) ?? 0);

    /// <summary>What the role has too little of, for the button that takes it; nothing when it can pay.</summary>
    public static string? WhyNotPay(params IEnumerable<string> costs)
    {
        foreach (var cost in ReadCosts(costs))
            if (!Has(cost))
                return cost.isCapitals && int.Parse(cost.itemID) <= (int)MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD ? Local($"TooLittle{cost.itemID}")
                    : Local("TooFew", GetString(cost.isCapitals ? UtilsItem.GetCapitalStrId((MoneyRecordData.CapitalType)int.Parse(cost.itemID)) : int.Parse(cost.itemID), StringType.ItemName));
        return null;
    }

    /// <summary>"0:500" with copper by its name: "CapitalCopper:500"; nothing for other money.</summary>
    public static string? GetCapitalString(string capitalString) => capitalString.Split(':')[0] == "0" ? capitalString.Replace("0:", "CapitalCopper:") : null;

    /// <summary>What a skill does, with its numbers in green, or red while it is locked, and behind them those of the next level.</summary>
    public static string SkillDesc(string descID, string curPorpPackID, string nextPorpPackID, bool open)
    {
        if (Numbers(curPorpPackID, allowNull: true) is not { } current)
            return "";
        var args = Array.ConvertAll(current, number => Good(number, open));
        if (Numbers(nextPorpPackID, allowNull: true) is { } next && next.Length >= current.Length)
            for (var i = 0; i < args.Length; i++)
                args[i] += LabelTool.RedString($"({next[i]})");
        return string.Format(Local(descID), args);
    }

    public static string SkillDesc(string descID, string curPorpPackID)
    {
        var text = Local(descID);
        return Numbers(curPorpPackID, allowNull: false) is { } numbers ? string.Format(text, Array.ConvertAll(numbers, LabelTool.GreenString)) : text;
    }

    static string[]? Numbers(string packId, bool allowNull)
    {
        if (TemplateManager.GetTemplateData<SkillDescPackData>()?.GetTemplate(packId, allowNull) is not { } row)
            return null;
        var pack = new PropPack(row);
        pack.Sort();
        return [.. pack.mProps.Values.Select(static value => value.ToString()!)];
    }
}
