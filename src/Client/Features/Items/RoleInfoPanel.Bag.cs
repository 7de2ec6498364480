/*
 * Drives the bag page of the role panel: tabs for kinds of things, the slot count, and buttons to
 * tidy, sell, forge and open the storage. InitPackagePanel has to run first, as it fills the
 * controls that the rest uses. Turning a tab on calls ShowPage, which stores mCurrentPage;
 * CellCount and ShowCells then read it to choose between the slots of the whole bag and the pieces
 * of one kind. RefreshData redraws the open page after a change, while ShowPackagePanel and
 * HidePackagePanel begin and end listening to the storage.
 */
using Vela.RedPoint;

namespace Vela.Client;

public partial class RoleInfoPanel // the bag
{
    const int ClearUpSeconds = 10;

    PackageDataView? mCurrentPackageData;
    PackagePage mCurrentPage = PackagePage.All;
    UICommonBind bind_Pkag = null!;
    LoopList packageScroll = null!;
    readonly Dictionary<PackagePage, UIToggle> _pages = [];
    UIText Tex_GridNum = null!;
    ClearUpButton _clearUp = null!;
    SceneObject mark_Null = null!;
    Button tempBag = null!;

    List<PackDataViewBaseItem>? PageItems => ObjectManager.mRole?.packItemsDic.GetValueOrDefault(mCurrentPage);
    PackageDataViewItem? Size => mCurrentPackageData?.packageViewProp;

    void InitPackagePanel()
    {
        var names = bind_Pkag = Child<UICommonBind>("bind_Pkag");
        packageScroll = names.Get<LoopList>("packageScroll")!;
        foreach (var (page, toggle) in new[]
                 {
                     (PackagePage.All, "tog_all"), (PackagePage.Itm, "tog_itm"), (PackagePage.Equ, "tog_equ"), (PackagePage.Mat, "tog_mat"), (PackagePage.Oth, "tog_oth"),
                 })
            BindUIToggle(_pages[page] = names.Get<UIToggle>(toggle)!, on =>
            {
                // The tab that goes off reports too; it must not draw its page over the new one.
                if (on)
                    ShowPage(page);
            });
        (Tex_GridNum, mark_Null) = (names.Get<UIText>("Tex_GridNum")!, names.Get<SceneObject>("mark_Null")!);
        var clearUp = names.Get<Button>("btn_ClearUp")!;
        _clearUp = new(clearUp, names.Get<UIText>("TexSettle")!, Local("ClearUp"), ClearUpSeconds);
        BindButton(clearUp, _clearUp.OnClick);
        BindButton(names.Get<Button>("btn_Sell"), OnClickSell);
        BindButton(tempBag = names.Get<Button>("tempBag")!, static () => UIManager.CreatePanel<TempPackagePanel>());
        BindEntry(names.Get<Button>("btn_Forge"), CRoleObject.AFMFunction.AFM_FORGING, "ComposePanel", 1);
    }

    void ShowPackagePanel()
    {
        _clearUp.Show();
        bind_Pkag.sceneObject.SetActive(true);
        _pages.GetValueOrDefault(mCurrentPage, _pages[PackagePage.All]).SwitchToggleOn();
        ShowSize();
        // The callback tells only of later changes, so the button is also set once by hand below.
        // HidePackagePanel removes the same method.
        ObjectManager.mRole?.AddTempPackDataUpdataCallBack(OnTempBagChanged);
        ShowTempBagButton();
    }

    void HidePackagePanel()
    {
        LoopScrollManager.Clear(packageScroll);
        bind_Pkag.sceneObject.SetActive(false);
        ObjectManager.mRole?.RemovetempPackDataUpdataCallBack(OnTempBagChanged);
    }

    void OnTempBagChanged(UpdataType updataType, string? obj_index, string? name) => ShowTempBagButton();

    /// <summary>There is a way to what the bag had no room for as long as there is something.</summary>
    void ShowTempBagButton() => tempBag.sceneObject.SetActive(ObjectManager.mRole?.GetTempPackageItemData().mPackItems.Count > 0);

    void ShowSize() => Tex_GridNum.text = $"{mCurrentPackageData?.mPackItems.Count}/{Size?.mCapactity}";

    /// <summary>The whole bag with its empty and its locked slots, or one kind of things.</summary>
    void ShowPage(PackagePage page)
    {
        mCurrentPage = page;
        ConfirmBadge();
        mark_Null.SetActive(page != PackagePage.All && CellCount == 0);
        ShowCells();
    }

    /// <summary>
    /// Locked slots count as cells: a capacity of 100 with 10 locked gives 100. The capacity is -1
    /// until the server has told, and Enumerable.Range throws on a negative count, hence the floor
    /// of 0.
    /// </summary>
    int CellCount => mCurrentPage == PackagePage.All ? Math.Max(Size?.mCapactity ?? 0, 0) : PageItems?.Count ?? 0;

    void ShowCells() =>
        packageScroll.Show<NormalItem, int>([.. Enumerable.Range(0, CellCount)], mCurrentPage == PackagePage.All ? FreshAllItemsCallBack : FreshTabItemsCallBack, of: mCurrentPage);

    /// <summary>
    /// Without package data CellCount is 0 on this page, so no cell gets here with null.
    /// </summary>
    void FreshAllItemsCallBack(NormalItem cell, int index) => BagCells.ShowSlot(cell, index, mCurrentPackageData!);
    void FreshTabItemsCallBack(NormalItem cell, int index) => BagCells.ShowPiece(cell, index, PageItems?.ElementAtOrDefault(index));

    /// <summary>The bag has changed.</summary>
    public void RefreshData()
    {
        // A hidden page is left alone.
        if (!bind_Pkag.sceneObject.activeInHierarchy)
            return;
        // A kind that gained or lost pieces may need mark_Null switched, which ShowPage does. With
        // an equal count new cells are enough.
        if (mCurrentPage != PackagePage.All && CellCount != packageScroll.totalCount)
            ShowPage(mCurrentPage);
        else
            ShowCells(); // there may be more room
        ShowSize();
        ConfirmBadge();
    }

    /// <summary>The player sees what there is.</summary>
    static void ConfirmBadge() => Instance.Get<RedPointControl>()!.GetRPNode("RoleInfoPanel_1_RedPoint")?.OnConfirm();

    void OnClickSell()
    {
        var spare = mCurrentPackageData!.GetSpare();
        // Gear is counted by entries, all else by amount. Two pieces of gear at 100 and a stack of
        // 30 at 5 give 2, 350 and 30. The price is widened to long before multiplying, so a large
        // stack can't overflow int.
        SystemPrompt.ShowMsgBox("", Local("580", spare.Count(static item => item.itemInfo!.IsEquip), spare.Sum(static item => (long)item.itemInfo!.iSellPrice * item.StackNumber),
                spare.Where(static item => !item.itemInfo!.IsEquip).Sum(static item => item.StackNumber)),
            PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicSellAll());
    }
}
