namespace Vela.Client;

/// <summary>
/// Items with their numbers, side by side: the element <c>itemRow</c>. A tap on one tells what it is. The cells are there while the
/// row is seen.
/// </summary>
public sealed class ItemRow : Script
{
    readonly List<NormalItem> _cells = [];
    IReadOnlyList<PackDataViewBaseItem> _items = [];
    /// <summary>Of the items that something takes, the role has so many; -1 where they are given.</summary>
    long _owned = -1;

    [Authored] public float cell { get; set; } = 80;

    /// <summary>What a row of the table of rewards holds.</summary>
    public void Show(int award) => Show(UtilsItem.ConvertToListWithJob(award, 1, 1, 1, 1));

    /// <summary>"200021:3,0:500": three of an item and 500 copper.</summary>
    public void Show(string items) => Show(
    [
        .. UtilTools.ReadCosts(items).Select(static cost => new PackDataViewBaseItem
        {
            itemInfo = cost.isCapitals ? UtilsItem.GetCapitalItemInfo((MoneyRecordData.CapitalType)int.Parse(cost.itemID)) : cost.itemInfo, stackNumber = cost.costNum,
        }),
    ]);

    /// <summary>An item that something takes one of: "3/1" for whoever has three.</summary>
    public void ShowNeed(string item, long owned) => Show([new() { itemInfo = UtilsItem.GetItemInfo(item, 0), stackNumber = 1 }], owned);

    public void Show(IReadOnlyList<PackDataViewBaseItem> items, long owned = -1)
    {
        (_items, _owned) = (items, owned);
        if (IsActive)
            Fill();
    }

    protected override void Enabled() => Fill();

    protected override void Disabled() => KeepOnly(0);

    void Fill()
    {
        KeepOnly(_items.Count);
        for (var i = 0; i < _items.Count; i++)
        {
            if (i == _cells.Count)
            {
                if (UIManager.LoadNormalItem() is not { } made)
                    return;
                made.transform.AttachTo(transform);
                made.sceneObject.rect!.sizeDelta = new(cell);
                _cells.Add(made);
            }
            var item = _items[i];
            _cells[i].Open([new NormalItem.NormalItemParam { itemInfo = item.itemInfo, num = item.ExpNumber != 0 ? item.ExpNumber : item.StackNumber, showTip = true }]);
            if (_owned >= 0 || item.itemInfo?.iMaxAmount <= 1)
                _cells[i].SetItemNumOrLv(item.StackNumber, _owned, bForce: true); // of what one gets, one is worth saying too
        }
    }

    void KeepOnly(int count)
    {
        for (var i = _cells.Count - 1; i >= count; i--)
        {
            UIManager.RecycleNormalItem(_cells[i]);
            _cells.RemoveAt(i);
        }
    }
}
