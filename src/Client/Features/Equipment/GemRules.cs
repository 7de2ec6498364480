namespace Vela.Client;

/// <summary>Which gems of the bag come first, and which go where.</summary>
public static class GemRules
{
    static JewelItemInfo Info(PackDataViewBaseItem gem) => (JewelItemInfo)gem.itemInfo!;

    /// <summary>By kinds, the best ones and the largest stacks first. Kinds that are set already come last, and so do gems too good for the role.</summary>
    public static List<PackDataViewBaseItem> InOrder(IEnumerable<PackDataViewBaseItem> gems, IReadOnlyCollection<int> setKinds, int roleLevel) =>
    [
        .. gems.GroupBy(static gem => Info(gem).iItemType)
            .SelectMany(static kind => kind.OrderByDescending(static gem => Info(gem).iLevel).ThenByDescending(static gem => gem.StackNumber))
            .OrderBy(gem => setKinds.Contains(Info(gem).iItemType) || Info(gem).iUpLevel > roleLevel),
    ];

    /// <summary>The place in worn gear where a gem does most good: an empty one, or the one with the least gem. None when all have one as good.</summary>
    public static (PackDataViewEquipmentItem Piece, int Place)? BestPlace(JewelItemInfo gem)
    {
        (PackDataViewEquipmentItem Piece, int Place)? best = null;
        var least = gem.iLevel;
        foreach (var (position, piece) in Instance.Get<RoleEquipDataView>()!.selfEquipDatas)
            foreach (var place in TemplateManager.GetTemplateData<JewelUsePosData>()?.GetTemplate(gem.iItemType, allowNull: true)?.PlacesAt(position) ?? [])
                if (UtilsItem.IsOldEnoughForGems(position) && !UtilsItem.IsGemPlaceLocked(UtilsItem.GetEquipJewel(position)?[place - 1]) && (UtilsItem.GetBoxGemInfo(position, place)?.iLevel ?? 0) is var level && level < least)
                    (best, least) = ((piece, place), level);
        return best;
    }

    /// <summary>The best gem for each place that gets a better one than it has. Empty and weak places choose first.</summary>
    /// <param name="fitting">Gems of the bag that the role can set into a place.</param>
    public static List<(PackDataViewBaseItem Gem, int Place)> BestForAll(IEnumerable<(int Place, JewelItemInfo? Set)> places, Func<int, IEnumerable<PackDataViewBaseItem>> fitting)
    {
        var plan = new List<(PackDataViewBaseItem Gem, int Place)>();
        foreach (var (place, set) in places.OrderBy(static at => at.Set?.iLevel ?? -1))
        {
            var free = fitting(place).Where(gem => plan.Count(planned => planned.Gem.uniqueId == gem.uniqueId) < gem.StackNumber);
            if (free.MaxBy(static gem => Info(gem).iLevel) is { } best && Info(best).iLevel > (set?.iLevel ?? -1))
                plan.Add((best, place));
        }
        return plan;
    }
}
