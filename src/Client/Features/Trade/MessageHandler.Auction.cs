using static Vela.Client.MessageDefine.CS_AUCTION;
using static Vela.Client.MessageDefine.SC_AUCTION;

namespace Vela.Client;

public static partial class MessageHandler // what players sell to each other
{
    /// <summary>The last category of the auction that was asked for.</summary>
    public static long lastTradeCate;

    const int Earned = 130023;

    internal static void AskAuction(CS_AUCTION what, params Args more) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_AUCTION, [(int)what, .. more]);

    /// <summary>Asks what there is of a kind.</summary>
    public static void OnLogicAuctionInfo(long tradeCate)
    {
        lastTradeCate = tradeCate;
        OnLogicAuctionInfo(tradeCate, tradeCate);
    }

    /// <summary>The same for several kinds at once.</summary>
    public static void OnLogicAuctionInfo(long startTradeCate, long endTradeCate) => AskAuction(SM_CS_AUCTION_LIST, 0, startTradeCate, endTradeCate);
    /// <summary>The same once more for the kind of before.</summary>
    public static void OnLogicAuctionInfo() => OnLogicAuctionInfo(lastTradeCate, lastTradeCate);

    /// <param name="tradeCate">The entry.</param>
    public static void OnLogicBuyAuction(long tradeCate, int num) => AskAuction(SM_CS_AUCTION_BUY, tradeCate, num);
    /// <param name="index">A free stall, from 1.</param>
    /// <param name="uid">Of the thing in the bag, or the pet.</param>
    /// <param name="type">An <see cref="AuctionItemType"/>.</param>
    public static void OnLogicPutOnAuction(int index, string uid, int price, int num, int type) => AskAuction(SM_CS_AUCTION_PUTON, index, uid, price, num, type);
    public static void OnLogicPutOutAuction(int index) => AskAuction(SM_CS_AUCTION_PUTOUT, index);
    /// <summary>For what nobody has bought in time.</summary>
    public static void OnLogicRePutOn(int index, int price) => AskAuction(SM_CS_AUCTION_REPUTON, index, price);
    public static void OnLogicFavoriteAuction(long tradeCate) => AskAuction(SM_CS_AUCTION_FAVORITE, tradeCate);
    public static void OnLogicCancelFavorite(long tradeCate) => AskAuction(SM_CS_AUCTION_DEL_FAVORITE, tradeCate);
    public static void OnLogicQueryFavorite() => AskAuction(SM_CS_AUCTION_FAVORITE_LIST);
    public static void OnLogicQueryAuctionRecord() => AskAuction(SM_CS_AUCTION_RECORD);
    public static void OnLogicGetAuctionProfit() => AskAuction(SM_CS_AUCTION_PICK_UP_PROFIT);
    /// <summary>Asks how many there are of each kind.</summary>
    public static void OnLogicAuctionBaseInfo(long[] tradeCateArray) => AskAuction(SM_CS_AUCTION_QUERY_CATES_NUM, [tradeCateArray.Length, .. tradeCateArray.Select(static kind => (object)kind)]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_AUCTION)]
    public static void OnMsgAuctionCallBack(int id, ValueList args, object? context)
    {
        const int first = 1;
        var role = ObjectManager.mRole;
        switch ((SC_AUCTION)args.GetInt32(0, 0))
        {
            case SM_SC_AUCTION_LIST_DATA: role?.OnMsgAuctionInfo(args, first); break;
            case SM_SC_AUCTION_BUY_RESULT: role?.OnMsgAuctionBuyResult(args, first); break;
            case SM_SC_AUCTION_PUTON_RESULT: role?.OnMsgAuctionPutOnResult(args, first); break;
            case SM_SC_AUCTION_PUTOUT_RESULT: role?.OnMsgAuctionPutOutResult(args, first); break;
            case SM_SC_AUCTION_FAVORITE_RESULT or SM_SC_AUCTION_DEL_FAVORITE_RESULT: role?.OnMsgAuctionFavorite(args, first); break;
            case SM_SC_AUCTION_PRE_FAVORITE_DATA: role?.OnMsgAuctionFavoriteList(args, first); break;
            case SM_SC_AUCTION_RECORD_DATA: role?.OnMsgAuctionRecord(args, first); break;
            case SM_SC_AUCTION_ADD_PROFIT: SystemText.ShowNoneSystemText(Earned, [args.GetInt32(first, 0)]); break;
            case SM_SC_AUCTION_REV_CATES_NUM: role?.OnMsgAuctionBaseInfo(args, first); break;
        }
    }
}
