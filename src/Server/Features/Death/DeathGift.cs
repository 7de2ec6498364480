/*
 * Keeps one timed offer for a role in its Deaths: a death sets the second at which it ends,
 * TellDeathGift shows it while that second is still ahead, and a purchase sets the end to 0. The
 * times are whole seconds, World.Milliseconds / 1000, and an end equal to now already counts as
 * past.
 */
namespace Vela.Server;

public partial class Player // an offer after its death, once at a time
{
    const int GiftSeconds = 10 * 60;

    void OfferDeathGift()
    {
        // Another death overwrites the end, so ten minutes begin anew and two offers never add up.
        EndDeathGift(World.Milliseconds / 1000 + GiftSeconds);
        TellDeathGift();
    }

    void EndDeathGift(long at)
    {
        Own<Deaths>().GiftEnds = at;
        Own<Deaths>().Changed();
    }

    /// <summary>Also in the next scene.</summary>
    [Ready]
    void TellDeathGift()
    {
        if (!HasClient || Own<Deaths>().GiftEnds is var ends && ends <= World.Milliseconds / 1000)
            return;
        var items = Amounts(ConstantText("DeathGiftItems"));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_DEAD_SYSTEM,
            [(int)EmMsgDeadSC.EM_MSG_SC_BUY_LIMIT_GIFT_SYNC, "1", Constant("DeathGiftPrice"), Constant("DeathGiftOldPrice"), ends, items.Count, .. items.SelectMany(static item => new object[] { item.Key, item.Value })]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_DEAD_SYSTEM, EmMsgDeadCS.EM_MSG_CS_BUY_LIMIT_GIFT_REQ)]
    void OnBuyDeathGift(ValueList args)
    {
        const int good = 0, refused = 1;
        var isThere = Own<Deaths>().GiftEnds > World.Milliseconds / 1000;
        // Money is asked for only while the offer stands, so a late request costs nothing.
        var isBought = isThere && AddMoney(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD, -Constant("DeathGiftPrice"));
        if (isBought)
        {
            // Closed before TellDeathGift runs below, which therefore sends nothing after a
            // purchase.
            EndDeathGift(0);
            GiveThings(ConstantText("DeathGiftItems"));
        }
        else
            Notify(isThere ? TooLittleMoney : GiftNotThere);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_DEAD_SYSTEM, (int)EmMsgDeadSC.EM_MSG_SC_BUY_LIMIT_GIFT_RSP, isBought ? good : refused);
        TellDeathGift(); // an answer ends what the client shows, but who lacks the money may still come back with it
    }
}
