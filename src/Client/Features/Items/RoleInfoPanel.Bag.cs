using Vela.RedPoint;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class RoleInfoPanel // the bag
{
    const string ClearUpTimer = "ClearBtnUnClick";
    const int ClearUpSeconds = 10;

    PackageDataView? mCurrentPackageData;
    PackagePage mCurrentPage = PackagePage.All;
    UICommonBind bind_Pkag = null!;
    LoopList packageScroll = null!;
    readonly Dictionary<PackagePage, UIToggle> _pages = [];
    UIText Tex_GridNum = null!, lblClearUp = null!;
    Button btn_ClearUp = null!;
    SceneObject mark_Null = null!;
    Button tempBag = null!;
    string clearStr = "";

    List<PackDataViewBaseItem>? PageItems => ObjectManager.mRole?.packItemsDic.GetValueOrDefault(mCurrentPage);
    PackageDataViewItem? Size => mCurrentPackageData?.packageViewProp;

    void InitPackagePanel()
    {
        clearStr = GetString("ClearUp", StringType.CommonLocal);
        var names = bind_Pkag = bind_.Get<UICommonBind>("bind_Pkag")!;
        packageScroll = names.Get<LoopList>("packageScroll")!;
        foreach (var (page, toggle) in new[]
                 {
                     (PackagePage.All, "tog_all"), (PackagePage.Itm, "tog_itm"), (PackagePage.Equ, "tog_equ"), (PackagePage.Mat, "tog_mat"), (PackagePage.Oth, "tog_oth"),
                 })
            BindUIToggle(_pages[page] = names.Get<UIToggle>(toggle)!, on =>
            {
                if (on)
                    ShowPage(page);
            });
        (Tex_GridNum, lblClearUp) = (names.Get<UIText>("Tex_GridNum")!, names.Get<UIText>("TexSettle")!);
        (btn_ClearUp, mark_Null) = (names.Get<Button>("btn_ClearUp")!, names.Get<SceneObject>("mark_Null")!);
        lblClearUp.text = clearStr;
        BindButton(btn_ClearUp, OnClearUp);
        BindButton(names.Get<Button>("btn_Sell"), OnClickSell);
        BindButton(tempBag = names.Get<Button>("tempBag")!, static () => UIManager.CreatePanel<TempPackagePanel>());
        BindEntry(names.Get<Button>("btn_Forge"), "EquipPanel", ItemDefine.EquipPanelTab.Cast);
    }

    void ShowPackagePanel()
    {
        btn_ClearUp.interactable = !TimerManager.IsHaveTimer(ClearUpTimer);
        if (!btn_ClearUp.interactable)
            ObjectManager.mRole?.StartClearBagTimer(ClearBagTimer, 0); // so far another panel followed it
        bind_Pkag.sceneObject.SetActive(true);
        _pages.GetValueOrDefault(mCurrentPage, _pages[PackagePage.All]).SwitchToggleOn();
        ShowSize();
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
        var count = page == PackagePage.All ? Math.Max(Size?.mCapactity ?? 0, 0) : PageItems?.Count ?? 0;
        mark_Null.SetActive(page != PackagePage.All && count == 0);
        if (count == 0)
            LoopScrollManager.Clear(packageScroll);
        else
            LoopScrollManager.Start(packageScroll, count, page == PackagePage.All ? FreshAllItemsCallBack : FreshTabItemsCallBack, GiveBack, TakeCell);
    }

    static SceneObject? TakeCell(int index) => UIManager.LoadCommonUIs<NormalItem>(NormalItemPool)?.sceneObject;
    static void GiveBack(Transform cell, int index) => UIManager.RecycleCommonUI<NormalItem>(NormalItemPool, cell.sceneObject);

    void FreshAllItemsCallBack(SceneObject item, int index, bool refresh)
    {
        if (item.Get<NormalItem>() is not { } cell || Size is not { } size || index >= size.mCapactity)
            return;
        if (index >= size.mCapactity - size.mLockedGrid)
        {
            item.name = $"LockedItem_{index}";
            cell.Open([new NormalItem.NormalItemParam { bGray = true }]);
        }
        else if (mCurrentPackageData!.GetPackItemByIndex(index + 1) is { itemInfo: not null } entry)
            Fill(cell, entry, index);
        else
        {
            item.name = $"EmptyItem_{index}";
            cell.Open();
        }
    }

    void FreshTabItemsCallBack(SceneObject item, int index, bool refresh)
    {
        if (item.Get<NormalItem>() is { } cell && PageItems?.ElementAtOrDefault(index) is { itemInfo: not null } entry)
            Fill(cell, entry, index);
    }

    static void Fill(NormalItem cell, PackDataViewBaseItem entry, int index)
    {
        cell.sceneObject.name = $"{entry.itemInfo!.strID}_{index}";
        cell.Open(
        [
            new NormalItem.NormalItemParam
            {
                itemInfo = entry.itemInfo, num = entry.StackNumber, battleAbility = entry.battleAbility, bTrade = entry.bTrade,
                coolDownId = entry.coolDownId, totalCoolDown = entry.coolDownTime,
                btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(entry, ShowTip.OpenType.Package),
            },
        ]);
    }

    /// <summary>The bag has changed.</summary>
    public void RefreshData()
    {
        if (!bind_Pkag.sceneObject.activeInHierarchy)
            return;
        if (mCurrentPage != PackagePage.All && PageItems?.Count != packageScroll.totalCount)
            ShowPage(mCurrentPage);
        else
            LoopScrollManager.RefreshData(packageScroll);
        ShowSize();
        ConfirmBadge();
    }

    /// <summary>The player sees what there is.</summary>
    static void ConfirmBadge() => Instance.Get<RedPointControl>()!.GetRPNode("RoleInfoPanel_1_RedPoint")?.OnConfirm();

    void OnClearUp()
    {
        if (ObjectManager.mRole is not { } role)
            return;
        btn_ClearUp.interactable = false;
        role.isClearUp = true;
        MessageHandler.OnLogicArrange(DataViewRecordNameDefine.VIEWPORT_ITEM_BOX);
        role.StartClearBagTimer(ClearBagTimer, ClearUpSeconds);
    }

    void ClearBagTimer(int count, Args? args)
    {
        if (count == 0)
            TimerManager.Destroy(ClearUpTimer);
        if (btn_ClearUp == null)
            return; // the panel is gone, the time runs on
        btn_ClearUp.interactable = count == 0;
        lblClearUp.text = count == 0 ? clearStr : $"{clearStr}({count})";
    }

    static void OnClickSell() =>
        SystemPrompt.ShowMsgBox("", GetString("580", StringType.CommonLocal), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicSellAll());
}
