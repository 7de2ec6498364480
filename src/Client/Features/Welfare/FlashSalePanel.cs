/*
 * Lists the offers that can be bought now and sends the purchase to the server. Draw builds the
 * list from the role's death gift and the flash sale records, and runs again whenever those
 * records change. Each row fills in its own prices and countdown, and hands a click back to the
 * panel's Buy, which checks the money first.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>The offers that run, with their prices before and now.</summary>
public class FlashSalePanel : PanelLogic
{
    /// <summary>Has no row: what is offered after a death.</summary>
    const int DeathGiftOffer = 0;

    /// <summary>
    /// Buy begins it with the offer's id and Draw ends it, so a change of the records also closes
    /// the pending purchase.
    /// </summary>
    OneRequest _purchase;

    static RushItemRecordData? Offers => Role?.flashSaleRecordData;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_CloseUi"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(Draw, Offers?.rushItemChangeCallback);
        Draw();
    }

    void Draw()
    {
        _purchase.End();
        List<FlashSaleInfo> shown = [];
        // The gift is listed first, and only if its first item has its info. Further items of the
        // gift aren't shown.
        if (Role is { HasDeathGift: true, deathGift: { itemsList: [{ itemInfo: { } thing } first, ..] } gift })
            shown.Add(new()
            {
                id = DeathGiftOffer, itemId = UtilTools.IntParse(thing.strID), num = first.StackNumber, endTime = gift.endTime, oriPrice = gift.prevPrice, newPrice = gift.curPrice,
                moneyType = (int)MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD,
            });
        // An offer whose id has no row in the table is left out, since prices and item come from
        // there.
        foreach (var offer in Offers?.GetList() ?? [])
            if (offer.CanBuy && FlashSaleData.GetTpl(offer.uid) is { } row)
                shown.Add(new()
                {
                    id = row.ID, itemId = row.ItemID, num = row.Num, endTime = offer.end_time, oriPrice = row.OriPrice, newPrice = row.Price, buyNum = offer.cnt, moneyType = row.CapitalType,
                });
        Child<LoopList>("Offers").Show(shown, (FlashSaleItem row, FlashSaleInfo offer) =>
        {
            row.SetGotoCallback(Buy);
            row.Open([offer]);
        });
        const int head = 108, height = 162, most = 3; // more of them can be scrolled to
        // One offer, or none, gives 108 + 162 = 270; three or more give 108 + 3 * 162 = 594.
        Child<UIRect>("Box").SetSize(1, head + height * Math.Clamp(shown.Count, 1, most));
    }

    void Buy(FlashSaleInfo offer)
    {
        // The gift skips both the money check and the pending purchase. For the others the money
        // is checked first, so a player who is short of it leaves no purchase begun.
        if (offer.id == DeathGiftOffer)
            MessageHandler.OnLogicBuyDeathGift(); // how it is paid, the server knows
        else if (Role?.HaveEnoughMoney((MoneyRecordData.CapitalType)offer.moneyType, offer.newPrice, jumpTo: true, completeCallBack: null, showTip: true) == true && _purchase.Begin(offer.id))
            MessageHandler.OnLogicRushBuyItem(offer.id);
    }

    /// <summary>One offer.</summary>
    public class FlashSaleItem : SubPanelLogic
    {
        readonly RewardCells _item = new();
        Action<FlashSaleInfo>? _buy;

        /// <summary>
        /// The instance id keeps the countdowns of several rows apart. OnClose needs the same name
        /// to end the right one.
        /// </summary>
        string Timer => $"FlashSale_{sceneObject.InstanceId}";

        public void SetGotoCallback(Action<FlashSaleInfo> buy) => _buy = buy;

        public override void OnOpen(Args? args)
        {
            if (args is not [FlashSaleInfo offer, ..])
                return;
            // The death gift has no row and so counts as one purchase; its buyNum stays 0, which
            // leaves the button usable.
            var most = FlashSaleData.GetTpl(offer.id)?.Count ?? 1;
            Write("Tex_OriginalPrice", offer.oriPrice.ToString());
            Write("Tex_CurrentPrice", offer.newPrice.ToString());
            // 30 instead of 120 gives 2.5. Math.Max avoids a division by zero when the old price
            // is 0, and the invariant culture keeps the decimal point in every language.
            Write("Txt_Discount", string.Create(CultureInfo.InvariantCulture, $"{offer.newPrice * 10f / Math.Max(offer.oriPrice, 1):0.0}")); // tenths of the price
            Write("Txt_num", Local("131", offer.buyNum, most));
            foreach (var price in (ReadOnlySpan<string>)["Img_Before", "Img_Now"])
                BindIcon(Child<UIImage>(price), UtilsItem.GetCapitalIcon((MoneyRecordData.CapitalType)offer.moneyType));
            // A row can be opened again with another offer, so the old cell goes before the new
            // one is added.
            _item.Clear();
            _item.Add(new() { itemInfo = UtilsItem.GetItemInfo(offer.itemId.ToString(), 0), stackNumber = offer.num }, Child<UIRect>("NorItemPos"));
            var buy = Child<Button>("Btn_Buy");
            buy.interactable = offer.buyNum < most;
            BindButton(buy, () => _buy?.Invoke(offer));
            CountDown(offer);
        }

        void CountDown(FlashSaleInfo offer)
        {
            var time = Child<Text>("Txt_Time");
            var left = offer.endTime - UtilTools.GetTotleSeconds();
            time.sceneObject.SetActive(left > 0);
            TimerManager.CountDown(Timer, left, seconds =>
            {
                // The countdown is held by the TimerManager and not by the text, so a tick must
                // check that the text still exists.
                if (!time.IsAlive())
                    return;
                time.text = UtilTools.TimeFormatWithoutHour(seconds);
                time.sceneObject.SetActive(seconds > 0);
            });
        }

        public override void OnClose()
        {
            base.OnClose();
            _item.Clear();
            TimerManager.Destroy(Timer);
        }
    }
}
