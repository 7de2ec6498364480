/*
 * Sends the requests of the frontier's auction and passes its replies to the role. AskTreasury
 * puts the sub-command in front of each request's values, and OnMsgBorderAuctionCallBack reads the
 * same place in a reply to choose the role's method. Nothing is returned to the caller of a
 * request; the outcome shows only once the role has handled the reply.
 */
using static Vela.Client.MessageDefine.EmMsgFrontierTreasuryC2S;
using static Vela.Client.MessageDefine.EmMsgFrontierTreasuryS2C;

namespace Vela.Client;

public static partial class MessageHandler // the sale of what the frontier yields
{
    /// <summary>
    /// All requests of the auction share this one command and differ in the first value: a bid of
    /// 500 on item 3 goes out as [sub-command, 3, 500].
    /// </summary>
    static void AskTreasury(MessageDefine.EmMsgFrontierTreasuryC2S what, params Args more) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, [(int)what, .. more]);

    /// <summary>
    /// Entering, like leaving, has no reply case of its own below, while opening is answered by
    /// OPEN_SCENE_RSP.
    /// </summary>
    public static void OnLogicEnterAuction() => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_ENTRY_SCENE_REQ);
    public static void OnLogicOpenAuction() => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_OPEN_SCENE_REQ);
    public static void OnLogicQuestAuctionItems() => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_AUCTION_LIST_REQ);
    /// <param name="price">In gold.</param>
    public static void OnLogicBid(int itemIdx, int price) => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_AUCTION_OUTBID_REQ, itemIdx, price);
    /// <summary>
    /// Asks for the role's own list, which is answered apart from the general one and read by
    /// another method.
    /// </summary>
    public static void OnLogicQuestSelfAuction() => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_AUCTION_MY_LIST_REQ);
    /// <param name="itemIdx">The place among what the role has won; -1 for all.</param>
    public static void OnLogicGetSelfAuction(int itemIdx) => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_AUCTION_PICKUP_ITEM_REQ, itemIdx);
    public static void OnLogicAuctionRoll() => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_ROLL_REQ);
    public static void OnLogicExitAuction() => AskTreasury(EM_MSG_FRONTIER_TREASURY_CS_EXIT_SCENE_REQ);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_FRONTIER_TREASURY)]
    static void OnMsgBorderAuctionCallBack(int id, ValueList args, object? context)
    {
        // Without a role the message is lost, pushes included; they are not replayed once a role
        // exists.
        if (ObjectManager.mRole is not { } role)
            return;
        // Kinds ending in RSP have a request of the same stem above. Those ending in PSH or PUSH
        // have none, so their methods can't count on a request having gone before. Unknown kinds
        // are ignored.
        switch ((MessageDefine.EmMsgFrontierTreasuryS2C)args.GetInt32(0, 0))
        {
            // The one case that takes its value out here and passes a plain number; the others get
            // the whole list and the place to start from.
            case EM_MSG_FRONTIER_TREASURY_SC_OPEN_SCENE_RSP: role.OnOpenAuctionResult(args.GetInt32(1, 0)); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_LIST_RSP: role.OnGetAuctionItems(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_ADD_PUSH: role.OnAddAuctionItem(args, 1); break;
            // Not to be confused with STATE_PSH further down: the names are close, but each goes
            // to a method of its own.
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_STATE_PSH: role.OnAuctionStateCallBack(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_INFO_PSH: role.OnCurAuctionCallBack(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_RESULT_PSH: role.OnAuctionResultCallBack(args, 1); break;
            // The answer to a bid of this role, whereas AUCTION_RESULT_PSH comes without a
            // request.
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_OUTBID_RSP: role.OnAskPriceResultCallBack(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_MY_LIST_RSP: role.OnGetSelfAuctionItems(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUCTION_PICKUP_ITEM_RSP: role.OnGetSelfAuctionResult(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_ROLL_RSP: role.OnRollResultCallBack(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH: role.OnBorderAuctionStateCallBack(args, 1); break;
            case EM_MSG_FRONTIER_TREASURY_SC_AUTION_PROFIT_PSH: role.OnAuctionInfoCallBack(args, 1); break;
        }
    }
}
