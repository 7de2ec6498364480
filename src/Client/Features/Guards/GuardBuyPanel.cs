/*
 * Offers the guard whose number the GuardPay setting holds, through one of two sub-views. OnOpen
 * turns the player away if one of that kind follows the role already; otherwise it looks in the
 * bag for a piece with time left and opens EquipView with it, or BuyView with the number if there
 * is none. Each view fills its own stage with a model and clears it on leaving, so the unused view
 * is hidden on each open and both when the panel closes. The views reach the panel only through
 * ClosePanel, which OnInit sets.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Offers the guard that helps to learn: to buy one or, if one lies in the bag, to have it follow the role.</summary>
public sealed class GuardBuyPanel : PanelLogic
{
    const int HasOne = 140021;

    SceneObject buyView = null!, equipView = null!;
    BuyView bView = null!;
    EquipView eView = null!;

    public override void OnInit()
    {
        base.OnInit();
        (buyView, equipView) = (Child("BuyGuard"), Child("EquipGuard"));
        (bView, eView) = (UIManager.ViewOn<BuyView>(buyView), UIManager.ViewOn<EquipView>(equipView));
        foreach (var part in (ReadOnlySpan<SceneObject>)[buyView, equipView])
            BindButton(part.Get<UICommonBind>()!.Get<Button>("CloseBtn"), HideSelf);
        (bView.ClosePanel, eView.ClosePanel) = (HideSelf, HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var guard = GameConfigManager.GetIntVal("GuardPay");
        // This matches by kind, not just by number: a worn guard of the same item type counts as
        // well.
        if (Instance.Get<GuardBoxDataView>()!.BeEquipped(guard))
        {
            SystemText.ShowNoneSystemText(HasOne, null);
            HideSelf();
            return;
        }
        // Only a piece with time left counts, so a bag with nothing but overdue ones leads to the
        // buying view, as does a missing role.
        var owned = Role?.GetPackageItemData().GetListByItemId(guard.ToString()).Find(static item => UtilTools.GetRemainingTime(item.endTime) > 0);
        buyView.SetActive(owned is null);
        equipView.SetActive(owned is not null);
        if (owned is null)
        {
            eView.Hide();
            bView.Open([guard]);
        }
        else
        {
            bView.Hide();
            eView.Open([owned]);
        }
    }

    protected override void OnLeave()
    {
        bView.Hide();
        eView.Hide();
    }

    /// <summary>Two ways to pay, each in its shop. It opens with the guard's number.</summary>
    public sealed class BuyView : SubPanelLogic
    {
        const string MoreExperience = "562";

        internal Action ClosePanel { get; set; } = static () => { };

        public override void OnOpen(Args? args)
        {
            if (args is not [int guard])
                return;
            var id = guard.ToString();
            Write("PropTex", Local(MoreExperience, GuardShow.BonusPercent(id)));
            GuardShow.ShowModel(Child<UISceneBox>("Stage"), id);
            Offer("One", "one", id, CapitalType.CAPITAL_GOLD, ShopEnum.TreasureShop);
            Offer("Two", "two", id, CapitalType.CAPITAL_BIND_GOLD, ShopEnum.BindGoldShop);
        }

        /// <summary>
        /// The two names differ in case because the children use the small one: "One" and "one"
        /// lead to Text_one_name, Text_one_money and Btn_one_bindingBuy.
        /// </summary>
        void Offer(string part, string number, string id, CapitalType money, ShopEnum shop)
        {
            var names = Child<UICommonBind>(part);
            // Null means that the guard has no renewal row, and hides this way to pay. A price of
            // 0 is not null and stays on offer.
            var price = GuardRenewData.GetTpl(id)?.PriceIn(money);
            names.sceneObject.SetActive(price is not null);
            if (price is not { } amount)
                return;
            names.Write($"Text_{number}_name", GetString(id, StringType.ItemName));
            names.Get<PriceTag>($"Text_{number}_money")!.Show(money, amount);
            names.Get<ItemRow>("NormalItem")!.Show($"{id}:1");
            // Nothing is paid here: the check only decides whether the shop opens at this item.
            // Comparing with true makes a missing role count as too little money.
            BindButton(names.Get<Button>($"Btn_{number}_bindingBuy"), () =>
            {
                ClosePanel();
                if (Role?.HaveEnoughMoney(money, amount, jumpTo: true, completeCallBack: null, showTip: true) == true)
                    UIManager.CreatePanel<ShopPanel>(true, [shop, id]);
            });
        }

        protected override void OnLeave() => Child<UISceneBox>("Stage").ClearModels(static model => EngineObject.Destroy(model), destroyRoot: true);
    }

    /// <summary>It opens with a guard of the bag.</summary>
    public sealed class EquipView : SubPanelLogic
    {
        internal Action ClosePanel { get; set; } = static () => { };

        public override void OnOpen(Args? args)
        {
            if (args is not [PackDataViewBaseItem { itemInfo: { } info } guard])
                return;
            Child<ItemRow>("NormalItem").Show([guard]);
            GuardShow.ShowModel(Child<UISceneBox>("Stage"), info.strID);
            // Bonus gives 0 for a guard without a pack, so the pack is tested first to keep a
            // bonus of 0 from being written for it.
            if (GuardShow.PackOf(info.strID) is not null)
                Write("Text_expadd", $"{Local("ExpAdd")}:{UtilsProp.GetPorpValueStr("ExpAdd", GuardShow.Bonus(info.strID))}");
            BindButton(Child<Button>("Btn_BindingBuy"), () =>
            {
                ClosePanel();
                // PutOnGuard looks for a free place itself; the panel's OnOpen has only asked
                // whether the same kind is worn.
                MessageHandler.PutOnGuard(guard);
            });
        }

        protected override void OnLeave() => Child<UISceneBox>("Stage").ClearModels(static model => EngineObject.Destroy(model), destroyRoot: true);
    }
}
