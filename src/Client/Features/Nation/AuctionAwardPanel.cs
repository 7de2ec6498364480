/*
 * Lists what is in the role's curAuctionAwardItems, one pooled row for each, and asks the server
 * for one prize by its index or for all of them with -1. RefreshItems gives back the former rows
 * and cells and builds the list anew, so it can be called again whenever the prizes change. Taking
 * one only sends the message; its row stays until the next refresh.
 */
namespace Vela.Client;

/// <summary>What the role has won in sales of the frontier, to be taken one by one or all at once.</summary>
public sealed class AuctionAwardPanel : PanelLogic
{
    const string RowPool = "Prefab_AuctionAwardItem";
    const int All = -1;
    const double SecondsOfTap = .6;

    readonly List<SceneObject> curItemList = [];
    readonly List<NormalItem> curNormalItemList = [];
    /// <summary>
    /// The Clock.RealTime before which Take ignores taps, on whichever row they fall.
    /// </summary>
    double _restsUntil;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(ChildAt<Button>("CancelBtn"), HideSelf, ButtonAniType.none);
        BindButton(ChildAt<Button>("Root/BtnReceive"), () =>
        {
            MessageHandler.OnLogicGetSelfAuction(All);
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        RefreshItems();
    }

    protected override void OnLeave() => Clear();

    public void RefreshItems()
    {
        Clear();
        var won = Role?.curAuctionAwardItems ?? [];
        ChildAt("Root/Nothing").SetActive(won.Count == 0);
        ChildAt<Button>("Root/BtnReceive").interactable = won.Count > 0;
        ChildAt<Button>("Root/BtnReceive").ShowReady(won.Count > 0 ? null : Local("NothingYet"));
        foreach (var (i, item) in won.Index())
        {
            // Without a row the rest of the list is left out. Those added so far are noted
            // already, so Clear still finds them.
            if (AssetManager.Spawn(RowPool, ChildAt("Root/BaseItem")) is not { } row)
                return;
            row.SetActive(true);
            row.transform.AttachTo(ChildAt<UIScroll>("Root/Scroll View").content!);
            curItemList.Add(row);
            if (UIManager.CreateNormalItem(item.itemInfo, item.stackNumber, tip: true) is { } cell)
            {
                cell.transform.AttachTo(row.FindChild("ItemPoint")!.transform);
                curNormalItemList.Add(cell);
            }
            row.FindChild<Text>("textName")!.text = Local("AuctionAwardPanel_Tip", UtilsItem.GetColorName(item.itemInfo));
            // The index is the position at the time of this refresh and is what the server gets,
            // so the rows must be rebuilt when the list shifts.
            BindButton(row.FindChild<Button>("Btn"), () => Take(i));
            BindButton(row.FindChild<Button>("ShopTipBtn"), () => Instance.Get<ShowTip>()!.ShowItemDetailTip(item), ButtonAniType.none);
        }
    }

    /// <summary>The next prize moves up under the finger: a second tap on the one before doesn't mean it.</summary>
    void Take(int index)
    {
        if (Clock.RealTime < _restsUntil)
            return;
        // With LineSeconds at .2, a tap at second 10 makes the panel ignore others until 10.8.
        _restsUntil = Clock.RealTime + SecondsOfTap + GameCommand.LineSeconds;
        MessageHandler.OnLogicGetSelfAuction(index);
    }

    void Clear()
    {
        // Cells go back before the rows they are attached to, so that no row is despawned with its
        // cell still in use.
        foreach (var cell in curNormalItemList)
            UIManager.RecycleNormalItem(cell);
        foreach (var row in curItemList)
            AssetManager.Despawn(row);
        curNormalItemList.Clear();
        curItemList.Clear();
    }
}
