/*
 * Shows a cell for each piece of the list it is given, then after DelaySeconds passes each piece
 * to newItemDelegate. A refresh runs OnOpen again, and leaving stops the timer and returns the
 * cells.
 */
namespace Vela.Client;

/// <summary>Shows things that go into the bag, and after a moment has them fly there. Opened with their list.</summary>
public class ItemIntoBagPanel : PanelLogic
{
    const string Delay = "ItemDelayIntoBag";
    const float DelaySeconds = 1;

    Transform itemContainer = null!;
    readonly List<NormalItem> itemList = [];

    public override void OnInit()
    {
        base.OnInit();
        itemContainer = Child("itemContainer").transform;
        BindButton(Child<Button>("closeBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [List<PackDataViewBaseItem> items, ..])
            ShowNormalItemList(items);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public void ShowNormalItemList(List<PackDataViewBaseItem> items)
    {
        // A refresh arrives without OnLeave, so the cells of the last list are given back here.
        GiveCellsBack();
        foreach (var item in items)
            if (UIManager.CreateNormalItem(item.itemInfo, item.StackNumber) is { } cell)
            {
                cell.transform.AttachTo(itemContainer);
                itemList.Add(cell);
            }
        TimerManager.AddDelayTimer(Delay, DelaySeconds, _ => PlayItemIntoBagEffect(items));
    }

    void PlayItemIntoBagEffect(List<PackDataViewBaseItem> items)
    {
        // Goes through the pieces, not the cells, so a piece whose cell couldn't be made is still
        // announced.
        foreach (var item in items)
            MessageHandler.newItemDelegate.ExecuteCalls([item]);
    }

    protected override void OnLeave()
    {
        // Closing within the delay means that the pieces are not announced.
        TimerManager.Destroy(Delay);
        GiveCellsBack();
    }

    void GiveCellsBack()
    {
        foreach (var cell in itemList)
            UIManager.RecycleNormalItem(cell);
        itemList.Clear();
    }
}
