namespace Vela.Client;

/// <summary>How large the bag is.</summary>
public sealed class PackageDataViewItem
{
    /// <summary>-1 until the server has told.</summary>
    public int mCapactity = -1;
    /// <summary>Slots at the end that have to be unlocked first.</summary>
    public int mLockedGrid;

    /// <summary>Slots that can take something.</summary>
    public int FreePackBoxCount => mCapactity - mLockedGrid - Instance.Get<PackageDataView>()!.mPackItems.Count;
}

/// <summary>
/// The role's bag. Register with <see cref="CRoleObject.AddPackDataUpdataCallBack"/> to hear of its changes.
/// </summary>
public sealed partial class PackageDataView() : BagDataView(DataViewRecordNameDefine.VIEWPORT_ITEM_BOX, ItemContainerType.Bag)
{
    /// <summary>New pieces that are better than what the role wears, by position, and pieces to use at once: they are offered.</summary>
    public Dictionary<int, PackDataViewBaseItem> fastEquipDic { get; } = [];
    /// <inheritdoc cref="fastEquipDic"/>
    public List<PackDataViewBaseItem> fastPackItems { get; } = [];

    /// <summary>What was on offer when the last scene was left, by its number: the player has answered nothing yet.</summary>
    readonly HashSet<string> _unanswered = [];

    public override void Clear()
    {
        _unanswered.UnionWith(fastEquipDic.Values.Concat(fastPackItems).Select(static item => item.uniqueId));
        base.Clear();
        ClearFastDic();
    }

    /// <summary>What has to be offered anew in this scene.</summary>
    public PackDataViewBaseItem[] TakeUnanswered()
    {
        PackDataViewBaseItem[] items = [.. Items.Where(item => _unanswered.Contains(item.uniqueId))];
        _unanswered.Clear();
        return items;
    }

    public void ClearFastDic()
    {
        fastEquipDic.Clear();
        fastPackItems.Clear();
    }

    /// <summary>It can't be offered any more, also when the bag was tidied and nobody heard of it.</summary>
    protected override void Forget(PackDataViewBaseItem item) => Withdraw(item);

    /// <summary>Ends the offer of a piece. Whether there was one.</summary>
    public bool Withdraw(PackDataViewBaseItem item)
    {
        var wasGear = fastEquipDic.FirstOrDefault(offer => offer.Value == item) is { Value: not null } offer && fastEquipDic.Remove(offer.Key);
        return RemoveFastPackItem(item) || wasGear;
    }

    /// <summary>Whether the piece was among those to be used at once.</summary>
    public bool RemoveFastPackItem(PackDataViewBaseItem item)
    {
        var at = fastPackItems.FindIndex(offered => offered.uniqueId == item.uniqueId);
        if (at >= 0)
            fastPackItems.RemoveAt(at);
        return at >= 0;
    }
}
