/*
 * Keeps the limited offer made to a role that has died. The server's message fills deathGift, then
 * CorrectDeathGiftTime works out the seconds left and starts the countdown. An offer counts as
 * open while lastTime is above 0. When it arrives, runs out or is answered after a purchase,
 * TellOfOffers calls the listeners of the flash sales.
 */
namespace Vela.Client;

public partial class CRoleObject // an offer for whoever has died
{
    const string DeathGiftTimer = "DeathGiftTimeKey";

    /// <summary>The last one; none before the first. It stands among what is cheap for a while.</summary>
    public DeathGift? deathGift { get; private set; }
    public bool HasDeathGift => deathGift is { lastTime: > 0 };

    internal void OnMsgDeathGift(ValueList args, int index)
    {
        // The reader moves on with each call, so the fields must be read in the order of the
        // message: id, both prices, end time, then the items.
        var offer = new ValueReader(args, index);
        deathGift = new() { giftId = offer.Text(), curPrice = offer.Int(), prevPrice = offer.Int(), endTime = offer.Long() };
        deathGift.itemsList = offer.Rows(static item => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(item.Text(), 0), stackNumber = item.Int() });
        CorrectDeathGiftTime();
    }

    /// <summary>Also when the server's clock is known at last.</summary>
    partial void CorrectDeathGiftTime()
    {
        if (deathGift is not { } gift)
            return;
        // An end that has passed gives 0, not a negative number: 20 seconds too late means
        // lastTime 0 and HasDeathGift false.
        gift.lastTime = (int)Math.Max(UtilTools.GetRemainingTime(gift.endTime), 0);
        // The callback holds the gift it was started for, so it can't change the time of a newer
        // one.
        TimerManager.CountDown(DeathGiftTimer, gift.lastTime, left =>
        {
            gift.lastTime = left;
            if (left == 0)
                TellOfOffers();
        });
        TellOfOffers();
    }

    void TellOfOffers() => flashSaleRecordData.rushItemChangeCallback.ExecuteCalls([]);

    internal void OnMsgBuyDeathGift(ValueList args, int index)
    {
        // A missing result reads as -1, so it isn't announced as a success.
        if (args.GetInt32(index, -1) == 0)
            SystemText.ShowNoneSystemText("WelfarePanel_BuySuccessTip", 2);
        // Any answer ends the offer. The timer goes first, or its next tick would set lastTime
        // above 0 again.
        TimerManager.Destroy(DeathGiftTimer);
        if (deathGift is { } gift)
            gift.lastTime = 0; // bought, or no longer there
        TellOfOffers();
        UIManager.CallPanelFunc<PlayerMainPanel>(static (panel, args) => ((PlayerMainPanel)panel).SetDeathGiftBtnState(args), [0]);
    }
}

public partial class PlayerMainPanel
{
    /// <summary>The button for offers stays only if there are others.</summary>
    public void SetDeathGiftBtnState(Args? args) => Role?.RefreshFlashSale(args);
}

public static partial class MessageHandler
{
    /// <summary>
    /// Sends no gift id; the answer comes back through OnMsgBuyDeathGift.
    /// </summary>
    public static void OnLogicBuyDeathGift() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_DEAD_SYSTEM, [(int)EmMsgDeadCS.EM_MSG_CS_BUY_LIMIT_GIFT_REQ]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_DEAD_SYSTEM, EmMsgDeadSC.EM_MSG_SC_BUY_LIMIT_GIFT_SYNC)]
    static void OnMsgDeathGift(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgDeathGift(args, 1);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_DEAD_SYSTEM, EmMsgDeadSC.EM_MSG_SC_BUY_LIMIT_GIFT_RSP)]
    static void OnMsgBuyDeathGift(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgBuyDeathGift(args, 1);
}
