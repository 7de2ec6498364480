using static Vela.Client.TextManager;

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

    static CRoleObject? Role => ObjectManager.mRole;
    static string Local(string key) => GetString(key, StringType.CommonLocal);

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
        var isOwn = openType is OpenType.Package or OpenType.Equip;
        if (item.IsEquip)
            UIManager.CreatePanel<EquipTipsPanel>(true, [openType, isOwn ? entry : item]);
        else
            UIManager.CreatePanel<ItemTipsPanel>(true, [openType == OpenType.Package ? entry : item]);
    }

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
                btn.sceneObject.SetActive(false);
                SetWayButton(btn, text, itemInfo, linkKey);
                break;
        }

        void Set(string key, Action action, int sound)
        {
            text.text = Local(key);
            BindButton(btn, action, soundIndex: sound);
        }
    }

    /// <summary>A way to where the item is worth something. The button shows once it has one.</summary>
    partial void SetWayButton(Button btn, Text text, ItemInfo itemInfo, string way);

    // What they do

    public void UseItem(ItemInfo itemInfo)
    {
        if (Role!.mLevel < itemInfo.iLimitLevel)
            SystemText.ShowNoneSystemText(TooLow, null);
        else if (Role.GetPackageItemData().GetPackItemByUid(itemInfo.uniqueId) is { } entry)
        {
            if (entry.StackNumber < 2 || itemInfo.IsMUse != 1)
                MessageHandler.OnLogicUseItem(itemInfo.uniqueId, 1);
            else
                UIManager.CreatePanel<MUsePanel>(true, [entry, MUsePanel.ActionType.Use]);
        }
        Role.HideTip(true);
    }

    public void SellItem(ItemInfo itemInfo)
    {
        Role!.HideTip(true);
        if (Role.GetPackageItemData().GetPackItemByUid(itemInfo.uniqueId) is { StackNumber: > 1 } stack)
            UIManager.CreatePanel<MUsePanel>(true, [stack, MUsePanel.ActionType.Sell]);
        else
            SystemPrompt.ShowMsgBox(Local("ItemTipPanel_Sell2"),
                GetString("ItemTipPanel_ConfirmSell2", StringType.CommonLocal, [UtilsItem.GetColorName(itemInfo), itemInfo.iSellPrice, 1]),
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
