namespace Vela.Client;

public static partial class UtilsProp // lists of properties, in the order of display
{
    public static Dictionary<string, int>? TranlateBasePack(BasePropTpl? equipPack, float ratio) => equipPack?.GetPropsList(ratio);

    /// <summary>How strong a monster is, by the keys of the texts that say it.</summary>
    public static Dictionary<string, long> TranlateBasePack(NpcAttributePackTpl npcPack)
    {
        (string Key, long Value)[] all = [("MaxHP", npcPack.MaxHP), ("HW002", npcPack.Attack), ("Defend", npcPack.Defend), ("Hit", npcPack.Hit), ("HW001", npcPack.Miss)];
        return all.Where(static prop => prop.Value > 0).ToDictionary();
    }

    public static Dictionary<string, int> GetJewelBaseProperty(JewelItemInfo? itemInfo) =>
        itemInfo is null ? [] : TemplateManager.GetTemplateData<JewelBasePackData>()?.GetTemplate(itemInfo.strBasePackage)?.GetPropsList(1) ?? [];

    /// <summary>The sum of both: what the first has, then what only the second has.</summary>
    public static Dictionary<string, int> CombinePropDic(Dictionary<string, int> first, Dictionary<string, int> second)
    {
        var sum = new Dictionary<string, int>(first);
        foreach (var (name, value) in second)
            sum[name] = sum.GetValueOrDefault(name) + value;
        return sum;
    }

    /// <summary>The same for a second list of least and most.</summary>
    public static Dictionary<string, int[]> CombinePropDic(Dictionary<string, int> first, Dictionary<string, int[]> second)
    {
        var sum = first.ToDictionary(static prop => prop.Key, static prop => new[] { prop.Value, prop.Value });
        foreach (var (name, range) in second)
            sum[name] = sum.TryGetValue(name, out var own) ? [own[0] + range[0], own[1] + range[1]] : range;
        return sum;
    }

    /// <summary>Two packs side by side: what the second gives, and the first knows.</summary>
    public static List<(string Name, int First, int Second)>? CompareBasePack(BasePropTpl? basePack, BasePropTpl? comparePack, float ratio) =>
        basePack is null || comparePack is null ? null : SideBySide(basePack.GetPropsList(ratio), comparePack.GetPropsList(ratio));

    /// <summary>A pack at two ratios.</summary>
    public static List<(string Name, int First, int Second)>? CompareBasePack(BasePropTpl? basePack, float ratio1, float ratio2) =>
        basePack is null ? null : SideBySide(basePack.GetPropsList(ratio1), basePack.GetPropsList(ratio2));

    /// <summary>All properties of both. Without a next pack nothing changes; without a present one all begins at 0.</summary>
    public static List<(string Name, int Now, int Next)> NowAndNext(BasePropTpl? now, BasePropTpl? next)
    {
        var (before, after) = (now?.GetPropsList(1) ?? [], (next ?? now)?.GetPropsList(1) ?? []);
        return [.. before.Keys.Union(after.Keys).Select(name => (name, before.GetValueOrDefault(name), after.GetValueOrDefault(name))).Where(static row => row.Item2 != 0 || row.Item3 != 0)];
    }

    static List<(string Name, int First, int Second)> SideBySide(Dictionary<string, int> first, Dictionary<string, int> second) =>
        [.. first.Select(prop => (prop.Key, prop.Value, second.GetValueOrDefault(prop.Key))).Where(static row => row.Item3 != 0)];

    /// <summary>The first item of a category of the auction house.</summary>
    public static AuctionItemTpl? GetItemInfoByTradeCate(long tradeCate) => TemplateManager.GetTemplateData<AuctionItemData>()?.Query(row => row.TradeCate == tradeCate);
}
