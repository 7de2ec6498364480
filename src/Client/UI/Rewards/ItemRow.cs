namespace Vela.Client;

/// <summary>
/// Items with their numbers, side by side: the element <c>itemRow</c>. A tap on one tells what it is. The cells are there while the
/// row is seen.
/// </summary>
public sealed class ItemRow : Script
{
    readonly List<NormalItem> _cells = [];
    IReadOnlyList<PackDataViewBaseItem> _items = [];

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

    public void Show(IReadOnlyList<PackDataViewBaseItem> items)
    {
        _items = items;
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
            if (item.itemInfo?.iMaxAmount <= 1)
                _cells[i].SetItemNumOrLv(item.StackNumber, -1, bForce: true); // of what one gets, one is worth saying too
        }
    }

    void KeepOnly(int count)
    {
        for (var i = _cells.Count - 1; i >= count; i--)
        {
            if (_cells[i].Alive() is { } unused)
            {
                unused.sceneObject.rect!.sizeDelta = new(UsualCell);
                UIManager.RecycleNormalItem(unused);
            }
            _cells.RemoveAt(i);
        }
    }

    const float UsualCell = 80;
}
