namespace Vela.Client;

/// <summary>
/// Shows the tip of an item, whichever panel that is, and makes its buttons work. Features that let the player tap an item
/// call <see cref="ShowItemTip(ItemInfo, OpenType)"/>.
/// </summary>
public partial class ShowTip : UIBase
{
    /// <summary>Where the item was tapped: in the bag, among worn equipment, or anywhere else, where it is only looked at.</summary>
    public enum OpenType { None, Package, TempPackage, Equip, RangTip, Third, Donate, Exhange, Chat }

    const int SellSound = 26, TooLow = 451;
    const string PackagePanel = "OptionalPackagesPanel";

    // What using an item does besides being used up.
    const int OpensPackage = 1, GivesVipTime = 234, ChangesName = 759, FirstWay = 300, LastWay = 399;

    public void ShowItemTip(ItemInfo? item, OpenType openType)
    {
        if (item is not null)
            ShowItemTip(new PackDataViewBaseItem { itemInfo = item }, openType);
    }

    /// <summary>Only what lies in the bag gets buttons: other tips are given the mere description.</summary>
    public void ShowItemTip(PackDataViewBaseItem? entry, OpenType openType)
    {
        if (entry?.itemInfo is not { } item)
            return;
        if (item is { itemContainerType: ItemContainerType.TempBag, IsEquip: false })
            openType = OpenType.RangTip; // it can't be put on or used where it lies
        var isOwn = openType is OpenType.Package or OpenType.Equip;
        switch (item)
        {
            case { IsGuard: true }:
                if (!UIManager.HasPanel<GuardTipsPanel>())
                    Open("GuardTipsPanel", openType == OpenType.Package, openType == OpenType.Package ? entry : item);
                break;
            case { IsEquip: true }:
                UIManager.CreatePanel<EquipTipsPanel>(true, [openType, isOwn ? entry : item]);
                break;
            case { IsMuhon: true }:
                Open("MuhonTipsPanel", openType, entry);
                break;
            case { IsBeastDebris: true }:
                Open("BeastDebrisTipsPanel", openType, entry);
                break;
            case { IsSpiritDebris: true } when isOwn:
                Open("SpiritDebrisTipsPanel", openType == OpenType.Equip ? SourceGodOpenType.equip : SourceGodOpenType.yuanGodBag, entry, openType == OpenType.Equip);
                break;
            case { IsSpiritDebris: true } when item.strID != SpiritEquipConfigData.Stone:
                Open("SpiritDebrisTipsPanel", SourceGodOpenType.rangTip, entry, false);
                break;
            case { IsFashionPreviewPackage: true }:
                Open(PackagePanel, item, openType);
                break;
            default:
                UIManager.CreatePanel<ItemTipsPanel>(true, [openType == OpenType.Package ? entry : item]);
                break;
        }
    }

    static void Open(string panel, params Args args) => UIManager.CreatePanel(panel, true, false, args);

    public void ShowItemDetailTip(PackDataViewBaseItem? entry)
    {
        if (entry?.itemInfo is { IsEquip: false } && !UIManager.HasPanel<ItemTipsPanel>())
            UIManager.CreatePanel<ItemTipsPanel>(true, [entry]);
    }

    // Buttons

    /// <summary>Makes a button for each thing that can be done with items of this type.</summary>
    /// <param name="bFirst">False for what could take the place of a worn piece.</param>
    /// <param name="lockPos">Where a piece is to be worn; -1 for where it fits best.</param>
    public void SetItemBtns(ItemInfo itemInfo, SceneObject sourceBtn, Transform btnParent, bool bFirst, int lockPos)
    {
        if (TemplateManager.GetTemplateData<ItemBtnData>()?.GetTemplate(itemInfo.iItemType, allowNull: true) is not { } row)
            return;
        foreach (var word in (bFirst ? row.BtnName : row.BtnName2).Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var made = EngineObject.Copy(sourceBtn);
            made.transform.AttachTo(btnParent);
            made.SetActive(true);
            SetTipButton(made.Get<Button>()!, made.FindChild<Text>("Text")!, itemInfo, word, lockPos);
        }
    }

    public void SetTipButton(Button btn, Text text, ItemInfo itemInfo, string linkKey, int lockPos)
    {
        switch (linkKey)
        {
            case "use":
                Set("Use", () => UseItem(itemInfo), sound: 0);
                break;
            case "sell":
                Set("Sell", () => SellItem(itemInfo), sound: 0);
                break;
            case "dress":
                Set("Dress", () => DressEquipment(itemInfo, lockPos), sound: 4);
                break;
            default:
                SetWayButton(btn, text, itemInfo, linkKey);
                break;
        }

        void Set(string key, Action action, int sound)
        {
            text.text = Local(key);
            BindButton(btn, action, soundIndex: sound);
        }
    }

    /// <summary>A way to where the item is worth something.</summary>
    void SetWayButton(Button btn, Text text, ItemInfo itemInfo, string way)
    {
        if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(way) is not { } row)
        {
            btn.sceneObject.SetActive(false);
            return;
        }
        text.text = GetString(row.ID, StringType.Null);
        BindButton(btn, () => Role!.GoToEvent(row, [itemInfo]));
    }

    // What they do

    public void UseItem(ItemInfo itemInfo)
    {
        if (Role!.mLevel < itemInfo.iLimitLevel)
            SystemText.ShowNoneSystemText(TooLow, null);
        else if (itemInfo.UseFuncId == 0 || Role.CheckFuncActivity((CRoleObject.AFMFunction)itemInfo.UseFuncId, showTip: true))
        {
            if (itemInfo.UseType == ChangesName)
                UIManager.CreatePanel<RoleInfoPanel>(true, [RoleInfoPage.Info, "ChangeName"]);
            else
                Use(itemInfo);
            if (itemInfo.UseType is >= FirstWay and <= LastWay)
                return; // it may have led to another tip
        }
        Role.HideTip(true);
    }

    /// <summary>Does what the item is for: leads somewhere, or is used up. Of a stack the player is asked how much.</summary>
    public void Use(ItemInfo itemInfo)
    {
        switch (itemInfo.UseType)
        {
            case OpensPackage:
                Open(PackagePanel, itemInfo, OpenType.Package);
                break;
            case GivesVipTime:
                OfferVipTime(() => MessageHandler.OnLogicUseItem(itemInfo.uniqueId, 1));
                break;
            case >= FirstWay and <= LastWay:
                if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate((itemInfo.UseType - FirstWay).ToString()) is { } way)
                    Role!.GoToEvent(way, [itemInfo]);
                break;
            default:
                if (Role!.GetPackageItemData().GetPackItemByUid(itemInfo.uniqueId) is not { } entry)
                    break;
                if (entry.StackNumber < 2 || itemInfo.IsMUse != 1)
                    MessageHandler.OnLogicUseItem(itemInfo.uniqueId, 1);
                else
                    UIManager.CreatePanel<MUsePanel>(true, [entry, MUsePanel.ActionType.Use]);
                break;
        }
    }

    /// <summary>Shows what VIPs may do before some of that time is used.</summary>
    partial void OfferVipTime(Action use);

    public void SellItem(ItemInfo itemInfo)
    {
        Role!.HideTip(true);
        if (Role.GetPackageItemData().GetPackItemByUid(itemInfo.uniqueId) is { StackNumber: > 1 } stack)
            UIManager.CreatePanel<MUsePanel>(true, [stack, MUsePanel.ActionType.Sell]);
        else
            SystemPrompt.ShowMsgBox(Local("ItemTipPanel_Sell2"),
                Local("ItemTipPanel_ConfirmSell2", UtilsItem.GetColorName(itemInfo), itemInfo.iSellPrice, 1),
                PromptType.Style.CANCEL_OK, _ => ConfirmSell(itemInfo, 1));
    }

    public static void ConfirmSell(ItemInfo? pItemInfo, int sellNum)
    {
        if (pItemInfo is null)
            return;
        SoundControl.PlayUIAudio(SellSound);
        MessageHandler.OnLogicSellItem(pItemInfo.uniqueId, sellNum);
    }

    public void DressEquipment(ItemInfo itemInfo, int lockPos)
    {
        if (Role!.GetItemByUID(itemInfo.uniqueId) is { } entry)
            MessageHandler.OnLogicDressEquip(entry, lockPos);
        Role.HideTip(true);
    }
}
