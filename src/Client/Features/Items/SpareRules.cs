namespace Vela.Client;

/// <summary>What the traders get when all that is spare is sold at once. The client names it before the server sells it.</summary>
public static class SpareRules
{
    /// <summary>Of things that lie so many to a place, one full place is plenty.</summary>
    const int Heap = 999;

    /// <summary>Gear that is no gain, plain leftovers, and what lies there beside a full heap of its own.</summary>
    /// <param name="bag">By slot, and then what waits in the storage.</param>
    public static List<T> Of<T>(IEnumerable<T> bag, int level, Func<T, (ItemInfo? Info, int Amount)> read, Predicate<T> isGain)
    {
        var (spare, heaps) = (new List<T>(), new HashSet<string>());
        foreach (var item in bag)
        {
            if (read(item) is not ({ } info, var amount))
                continue;
            if (info.IsEquip ? !isGain(item) : info.IsSpareAt(level) || heaps.Contains(info.strID))
                spare.Add(item);
            else if (info is { iMaxAmount: >= Heap, iSellPrice: > 0 } && amount >= info.iMaxAmount)
                heaps.Add(info.strID);
        }
        return spare;
    }
}
