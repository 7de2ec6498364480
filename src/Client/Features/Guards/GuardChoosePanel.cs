/*
 * Asks how to pay for a guard, with one slot for gold and one for bound gold. OnOpen picks the
 * texts and the click callback by mode: Renew leads to SendToServer, New to GoToShop. Each slot
 * looks up its own price, hides itself if there is none, and passes its item and money to the
 * callback on a click. The piece to renew is kept in renewItem from OnOpen until OnLeave, since
 * the slots know only the item's number and the server needs the piece.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>A guard's time is over: it stays for gold or bound gold. It opens with a <see cref="ChooseType"/> and the guard.</summary>
public sealed class GuardChoosePanel : PanelLogic
{
    public enum ChooseType { New, Renew }

    const int OneIsThere = 160054;

    PackDataViewBaseItem? renewItem;
    readonly GuardChooseSlot[] _slots = new GuardChooseSlot[2];

    UISceneBox ModView => Child<UISceneBox>("ModView");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        (_slots[0], _slots[1]) = (UIManager.ViewOn<GuardChooseSlot>(Child("ExpireBuy")), UIManager.ViewOn<GuardChooseSlot>(Child("ExpireBuy(1)")));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [ChooseType mode, ..])
            return;
        // Opening without a guard keeps the one already held; OnLeave clears it, so it can't carry
        // over from an earlier showing.
        renewItem = showParams.ElementAtOrDefault(1) as PackDataViewBaseItem ?? renewItem;
        var isRenewal = mode == ChooseType.Renew;
        Write("TitleTex", GetString(isRenewal ? "Title01" : "Title02", StringType.GuardChoose));
        Write("ContentTex", GetString(isRenewal ? "Content01" : "Content02", StringType.GuardChoose));
        // Zip pairs by position: the first slot takes gold, the second bound gold.
        foreach (var (slot, money) in _slots.Zip([CapitalType.CAPITAL_GOLD, CapitalType.CAPITAL_BIND_GOLD]))
        {
            slot.SetClickCallback(isRenewal ? SendToServer : GoToShop);
            slot.Open([isRenewal ? renewItem?.itemInfo?.strID ?? "" : "", mode, money]);
        }
        // Brings the main screen's sign up to date: a guard that has time again, or whose kind is
        // worn, leaves the waiting list. Null is ignored.
        Role?.RefreshGuards(renewItem, force: false);
        GuardShow.ShowModel(ModView, renewItem?.itemInfo?.strID);
    }

    protected override void OnLeave()
    {
        renewItem = null;
        foreach (var slot in _slots)
            slot.Hide();
        ModView.ClearModels(static model => EngineObject.Destroy(model), destroyRoot: true);
    }

    void SendToServer(string itemId, CapitalType money)
    {
        if (renewItem is not { } guard)
            return;
        if (Instance.Get<GuardBoxDataView>()!.BeEquipped(int.Parse(itemId)))
        {
            SystemText.ShowNoneSystemText(OneIsThere, null);
            HideSelf();
        }
        // A missing row or a missing role ends here, as does too little money; null compared with
        // true counts as a refusal.
        if (GuardRenewData.GetTpl(itemId)?.PriceIn(money) is not { } price || Role?.HaveEnoughMoney(money, price, jumpTo: true, completeCallBack: null, showTip: true) != true)
            return;
        MessageHandler.RenewGuard(guard, money);
        HideSelf();
    }

    /// <summary>
    /// Both arguments go unused; they are there so that the method fits the same callback as
    /// SendToServer.
    /// </summary>
    void GoToShop(string itemId, CapitalType money)
    {
        HideSelf();
        UIManager.CreatePanel<ShopPanel>();
    }

    /// <summary>One way to pay. It opens with the guard's item, why it is shown, and the money; without an item it stays empty.</summary>
    public sealed class GuardChooseSlot : SubPanelLogic
    {
        string itemId = "";
        ChooseType useType;
        CapitalType MoneyType;
        Action<string, CapitalType>? clickCallback;

        public void SetClickCallback(Action<string, CapitalType> callback) => clickCallback = callback;

        public override void OnOpen(Args? args)
        {
            if (args is not [string id, ChooseType type, CapitalType money])
                return;
            (itemId, useType, MoneyType) = (id, type, money);
            var price = GuardRenewData.GetTpl(id)?.PriceIn(money);
            // This comes before the return so that a slot hidden for want of a price appears again
            // when it is opened with one.
            sceneObject.SetActive(price is not null);
            if (price is not { } amount)
                return;
            Child<ItemRow>("NormalItemPos").Show($"{id}:1");
            Write("Text", GetString(useType != ChooseType.New ? "Renew" : "Buy", StringType.GuardChoose));
            Child<PriceTag>("Text_Money").Show(money, amount);
            // Item, money and callback are read from the fields at the click, so they are those of
            // the latest open.
            BindButton(Child<Button>("Btn_BindingBuy"), () => clickCallback?.Invoke(itemId, MoneyType));
        }
    }
}
