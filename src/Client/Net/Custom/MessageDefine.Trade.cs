/*
 * Names the numbers for the auction house, the frontier treasury with its own auctions, the shops
 * and purchases for money, and holds the data classes for goods and auction entries. Requests,
 * replies and result codes each have their own enum, and a reply often has another number than its
 * request. The data classes are plain mutable holders. The exception is PayShopItem, which also
 * works out from its counters whether it can still be bought, so those counters must be kept up to
 * date on the shared instance.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    /// <summary>
    /// Success is 0, which is also the default of an int, so a result that was never filled in
    /// reads as success. Set or read the code before acting on it.
    /// </summary>
    public enum EmAuctionResult
    {
        EM_AUCTION_RESULT_SUCCEED = 0,
        EM_AUCTION_RESULT_LACK_GOLD = 1,
        EM_AUCTION_RESULT_LACK_ITEM = 2,
        EM_AUCTION_RESULT_LACK_ITEM_NUM = 3,
        EM_AUCTION_RESULT_ITEM_LOCKED = 4,
        EM_AUCTION_RESULT_ITEM_FROZEN = 5,
        EM_AUCTION_RESULT_ITEM_CANT_TRANS = 6,
        EM_AUCTION_RESULT_STALL_USED = 7,
        EM_AUCTION_RESULT_LACK_STALL = 8,
        EM_AUCTION_RESULT_FAVORITE_FULL = 9,
        EM_AUCTION_RESULT_STALL_NOT_FOUND = 10,
        EM_AUCTION_RESULT_STALL_UNLOCK_MAX = 11,
        EM_AUCTION_RESULT_NOT_OPENED = 12,
        EM_AUCTION_RESULT_NOT_IS_RARE = 13,
        EM_AUCTION_RESULT_PRICE_INVAILD = 14,
        EM_AUCTION_RESULT_TOOLBOX_FULL = 15,
        EM_AUCTION_RESULT_CONDITION_VAL_FAILED = 16,
        EM_AUCTION_RESULT_PET_NOT_REST = 17,
        EM_AUCTION_RESULT_PET_BUY_FAILED_LEVEL = 18,
        EM_AUCTION_RESULT_FAILED = 19,
        /// <summary>
        /// An exclusive bound and not a result; a new code goes before it and moves it up.
        /// </summary>
        EM_AUCTION_RESULT_MAX = 20,
    }

    /// <summary>
    /// Follows SC_AUCTION for the first ten numbers, though some names differ, and then parts from
    /// it: removing a favourite is 13 here and its result is 11 there, and the category counts are
    /// asked for with 14 and come as 15.
    /// </summary>
    public enum CS_AUCTION
    {
        SM_CS_AUCTION_LIST = 1,
        SM_CS_AUCTION_BUY = 2,
        SM_CS_AUCTION_PUTON = 3,
        SM_CS_AUCTION_PUTOUT = 4,
        SM_CS_AUCTION_FAVORITE = 5,
        SM_CS_AUCTION_FAVORITE_LIST = 6,
        SM_CS_AUCTION_RECORD = 7,
        SM_CS_AUCTION_UNLOCK_STALL = 8,
        SM_CS_AUCTION_PRE_SALE_LIST = 9,
        SM_CS_AUCTION_STATISTICS_LIST = 10,
        SM_CS_AUCTION_PICK_UP_PROFIT = 11,
        SM_CS_AUCTION_REPUTON = 12,
        SM_CS_AUCTION_DEL_FAVORITE = 13,
        SM_CS_AUCTION_QUERY_CATES_NUM = 14,
    }

    public enum SC_AUCTION
    {
        SM_SC_AUCTION_LIST_DATA = 1,
        SM_SC_AUCTION_BUY_RESULT = 2,
        SM_SC_AUCTION_PUTON_RESULT = 3,
        SM_SC_AUCTION_PUTOUT_RESULT = 4,
        SM_SC_AUCTION_FAVORITE_RESULT = 5,
        SM_SC_AUCTION_PRE_FAVORITE_DATA = 6,
        SM_SC_AUCTION_RECORD_DATA = 7,
        SM_SC_AUCTION_UNLOCK_RESULT = 8,
        SM_SC_AUCTION_PRE_SALE_DATA = 9,
        SM_SC_AUCTION_PRE_STATISTICS_DATA = 10,
        SM_SC_AUCTION_DEL_FAVORITE_RESULT = 11,
        /// <summary>
        /// From here on the numbers belong to messages without a request of the same number and
        /// meaning: 12 as a request puts an item on sale again.
        /// </summary>
        SM_SC_AUCTION_PUTON_RARE_ITEM = 12,
        SM_SC_AUCTION_SELLING_RARE_ITEM = 13,
        SM_SC_AUCTION_ADD_PROFIT = 14,
        SM_SC_AUCTION_REV_CATES_NUM = 15,
    }

    /// <summary>
    /// MAX_AIT_TYPE_NUM equals the number of kinds because they start at 0, so it can size an array
    /// indexed by kind.
    /// </summary>
    public enum AuctionItemType { AIT_NORMAL_ITEM = 0, AIT_PET_ITEM = 1, MAX_AIT_TYPE_NUM = 2 }

    /// <summary>
    /// Each request but leaving has a reply in EmMsgFrontierTreasuryS2C, the first three under the
    /// same number. After that they shift by 4: outbid 4 is answered by 8, and a roll, 7, by 11.
    /// </summary>
    public enum EmMsgFrontierTreasuryC2S
    {
        EM_MSG_FRONTIER_TREASURY_CS_ENTRY_SCENE_REQ = 1,
        EM_MSG_FRONTIER_TREASURY_CS_OPEN_SCENE_REQ = 2,
        EM_MSG_FRONTIER_TREASURY_CS_AUCTION_LIST_REQ = 3,
        EM_MSG_FRONTIER_TREASURY_CS_AUCTION_OUTBID_REQ = 4,
        EM_MSG_FRONTIER_TREASURY_CS_AUCTION_MY_LIST_REQ = 5,
        EM_MSG_FRONTIER_TREASURY_CS_AUCTION_PICKUP_ITEM_REQ = 6,
        EM_MSG_FRONTIER_TREASURY_CS_ROLL_REQ = 7,
        EM_MSG_FRONTIER_TREASURY_CS_EXIT_SCENE_REQ = 8,
    }

    /// <summary>
    /// Mixes replies to requests (RSP) with messages that have no request in
    /// EmMsgFrontierTreasuryC2S (PUSH and PSH), so a handler cannot assume that something was asked
    /// for first. The pushes at 4 to 7 are what moves the later replies away from their request
    /// numbers.
    /// </summary>
    public enum EmMsgFrontierTreasuryS2C
    {
        EM_MSG_FRONTIER_TREASURY_SC_ENTRY_SCENE_RSP = 1,
        EM_MSG_FRONTIER_TREASURY_SC_OPEN_SCENE_RSP = 2,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_LIST_RSP = 3,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_ADD_PUSH = 4,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_STATE_PSH = 5,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_INFO_PSH = 6,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_RESULT_PSH = 7,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_OUTBID_RSP = 8,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_MY_LIST_RSP = 9,
        EM_MSG_FRONTIER_TREASURY_SC_AUCTION_PICKUP_ITEM_RSP = 10,
        EM_MSG_FRONTIER_TREASURY_SC_ROLL_RSP = 11,
        EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH = 12,
        EM_MSG_FRONTIER_TREASURY_SC_AUTION_PROFIT_PSH = 13,
    }

    public enum EmFrontierTreasuryEntryResult
    {
        EM_FRONTIER_TREASURY_ENTRY_RESULT_SUCCEED = 0,
        EM_FRONTIER_TREASURY_ENTRY_RESULT_LACK_TICKET = 1,
        EM_FRONTIER_TREASURY_ENTRY_RESULT_CAMP_NOT_MATCH = 2,
        EM_FRONTIER_TREASURY_ENTRY_RESULT_CLOSED = 3,
        EM_FRONTIER_TREASURY_ENTRY_RESULT_FULL = 4,
    }

    public enum EmFrontierTreasuryOpenResult
    {
        EM_FRONTIER_TREASURY_OPEN_RESULT_SUCCEED = 0,
        EM_FRONTIER_TREASURY_OPEN_RESULT_OPENED = 1,
        EM_FRONTIER_TREASURY_OPEN_RESULT_TIME_LIMIT = 2,
        EM_FRONTIER_TREASURY_OPEN_RESULT_POWER_LIMIT = 3,
    }

    /// <summary>
    /// Tells how a single bid went, whereas EmFrontierTreasuryAuctionResult tells how the auction
    /// ended. Both have 0 for success, so the number alone does not show which one it is.
    /// </summary>
    public enum EmFrontierTreasuryOutBidResult
    {
        EM_FRONTIER_TREASURY_OUTBID_SUCCEED = 0,
        EM_FRONTIER_TREASURY_OUTBID_LOWER = 1,
        EM_FRONTIER_TREASURY_OUTBID_LACK_GOLD = 2,
        EM_FRONTIER_TREASURY_OUTBID_FORBID = 3,
        EM_FRONTIER_TREASURY_OUTBID_STATE_ERROR = 4,
    }

    public enum EmFrontierTreasuryAuctionResult
    {
        EM_FRONTIER_TREASURY_AUCTION_RESULT_SUCCEED = 0,
        EM_FRONTIER_TREASURY_AUCTION_RESULT_NO_PAY = 1,
        EM_FRONTIER_TREASURY_AUCTION_RESULT_ROLL = 2,
    }

    /// <summary>
    /// State of one auction; EmFrontierTreasuryState is that of the treasury as a whole. The
    /// numbers clash: 2 is a roll here and the auction phase there.
    /// </summary>
    public enum EmFrontierTreasuryAuctionState
    {
        EM_FRONTIER_TREASURY_AUCTION_STATE_CLOSED = 0,
        EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING = 1,
        EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL = 2,
        EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT = 3,
    }

    public enum EmFrontierTreasuryPickupResult { EM_FRONTIER_TREASURY_PICKUP_SUCCEED = 0, EM_FRONTIER_TREASURY_PICKUP_BAG_FULL = 1 }

    public enum EmFrontierTreasuryState
    {
        EM_FRONTIER_TREASURY_STATE_CLOSED = 0,
        EM_FRONTIER_TREASURY_STATE_OPENED = 1,
        EM_FRONTIER_TREASURY_STATE_AUCTION = 2,
    }

    /// <summary>
    /// The prefix of the second member differs from the first, so a search for one prefix misses
    /// the other.
    /// </summary>
    public enum EmFrontierTreasuryMode { EM_FRONTIER_TREASURY_MODE_FRONTIER = 0, EM_FRONTIER_TREASURE_MODE_UNION = 1 }

    /// <summary>
    /// Replies are in CommerceOptResult under other numbers: listing, buying and selling are 5, 6
    /// and 7 here and come back as 7, 8 and 9. The two payment requests, 8 and 9, are answered by
    /// 10 and 11.
    /// </summary>
    public enum C2S_Commerce_Sub_Msg
    {
        CS_SHOP_BUY_ITEM = 0,
        CS_SHOP_REQUEST_PLUS_ITEM = 1,
        CS_SHOP_BUY_PLUS_ITEM = 2,
        CS_SHOP_REQUEST_GIFT = 3,
        CS_SHOP_PEEK_PAYED_REWARD = 4,
        CS_SHOP_COMMERCE_LIST = 5,
        CS_SHOP_COMMERCE_BUY = 6,
        CS_SHOP_COMMERCE_SELL = 7,
        CS_SHOP_PAY_PRODUCTS_REQ = 8,
        CS_SHOP_PAY_PRODUCT_ORDER_REQ = 9,
        CS_SHOP_SYNC_PAY_CONNECT_ID = 10,
    }

    /// <summary>
    /// Despite its name this tells kinds of server message apart, not degrees of success: 0 is one
    /// particular message, a completed item purchase. Details of a failure have to come from
    /// elsewhere in the message.
    /// </summary>
    public enum CommerceOptResult
    {
        SC_SHOP_BUY_ITEM_SUCCEED = 0,
        SC_SHOP_UPDATE_PLUS_ITEM = 1,
        SC_SHOP_BUY_PLUS_ITEM_SUCCEED = 2,
        SC_SHOP_RET_PEEK_PAYED_REWARD = 3,
        SC_SHOP_RET_LEVELING_LIST = 4,
        SC_SHOP_RET_LEVELING_PICK = 5,
        SC_SHOP_RET_PICK_WELFARE_CARD = 6,
        SC_SHOP_COMMERCE_LIST_DATA = 7,
        SC_SHOP_COMMERCE_BUY_RESULT = 8,
        SC_SHOP_COMMERCE_SELL_RESULT = 9,
        SC_SHOP_PAY_PRODUCTS_RSP = 10,
        SC_SHOP_PAY_PRODUCT_ORDER_RSP = 11,
        SC_SHOP_PAY_PRODUCT_RECIVE_NOT = 12,
        SC_SHOP_BUY_VIP_ITEM_SUC = 13,
    }

    public enum EmGoodsType { EM_GOODS_TYPE_VIRTUAL = 0, EM_GOODS_TYPE_REAL = 1, EM_GOODS_TYPE_MAX = 2 }

    /// <summary>
    /// Says how a purchase limit is counted; PayShopItem carries it in ruleType beside the counters
    /// it applies to. EM_PRODUCT_RULE_MAX_END is a bound and not a rule.
    /// </summary>
    public enum EmProductRule
    {
        EM_PRODUCT_RULE_NORMAL = 0,
        EM_PRODUCT_RULE_DAILY = 1,
        EM_PRODUCT_RULE_WEEK = 2,
        EM_PRODUCT_RULE_MONTH = 3,
        EM_PRODUCT_RULE_YEAR = 4,
        EM_PRODUCT_RULE_ONCE = 5,
        EM_PRODUCT_RULE_MAX_END = 6,
    }

    public enum EmLevelingResult
    {
        EM_LEVELING_RESULT_SUCCEED = 0,
        EM_LEVELING_RESULT_NOT_NUM = 1,
        EM_LEVELING_RESULT_NOT_EXISTS = 2,
        EM_LEVELING_RESULT_CONFIG_ERR = 3,
        EM_LEVELING_RESULT_BAG_FULL = 4,
    }

    public enum EmPayOrderResult
    {
        EM_PAY_ORDER_RESULT_SUCEED = 0,
        EM_PAY_ORDER_RESULT_ORDING = 1,
        EM_PAY_ORDER_RESULT_PURCHASED = 2,
        EM_PAY_ORDER_RESULT_DISCARD = 3,
        EM_PAY_ORDER_RESULT_PAYED = 4,
    }

    /// <summary>
    /// The values are neither in order nor without gaps, so look them up by name and do not use
    /// them as an index or loop over a range.
    /// </summary>
    public enum ShopBuyCountType
    {
        VIP_BUY_FUSIONSHOP_REFRESH = 10,
        VIP_BUY_EXPLOITSHOP_REFRESH = 11,
        VIP_BUY_ARENA_REFRESH = 15,
        VIP_BUY_CHALLENGE = 7,
    }

    public enum ShopType
    {
        SHOP_TYPE_NONE = 0,
        SHOP_TYPE_GOLD = 1,
        SHOP_TYPE_BINDGOLD = 2,
        SHOP_TYPE_AREAN = 3,
        SHOP_TYPE_GENIE = 4,
        SHOP_TYPE_COPPER = 5,
        SHOP_TYPE_CHIVALRY = 6,
        SHOP_TYPE_TOKEN = 7,
        SHOP_TYPE_CATALOG = 8,
        SHOP_TYPE_LUCKY = 9,
        SHOP_TYPE_WEDDING = 10,
        SHOP_TYPE_SPIRIT = 11,
        SHOP_TYPE_SLIVER = 12,
        MAX = 13,
    }

    /// <summary>
    /// Does not pair by number with SERVER_SUB_MSG: buying is 2 here and its success is 1 there,
    /// and retrieving is 3 here and 2 there.
    /// </summary>
    public enum CLIENT_SUB_MSG { CS_SUB_SHOP_REFRESH = 1, CS_SUB_SHOP_BUY = 2, CS_SUB_SHOP_RETRIEVE = 3 }
    public enum SERVER_SUB_MSG { SC_SUB_SHOP_BUY_SUC = 1, SC_SUB_SHOP_RETRIEVE = 2, SC_SUB_SHOP_REFRESH_STAT = 3 }

    public sealed class BorderAuctionInfo
    {
        public int index;
        public string auctionName = "";
        public int auctionPoint, profit, personNum;
    }

    /// <summary>
    /// A shop entry with its sale window and limits held as plain numbers. Nothing here checks
    /// onTime and offTime or compares sold with count, so the code that uses it has to.
    /// </summary>
    public sealed class PayGoodInfo
    {
        public string strId = "", name = "", introduce = "", goods = "";
        public int color, price, count, sold, dailyBuy, level, vip, discount, type;
        public long onTime, offTime;
        public int newGoods, myNum;
    }

    public sealed class BorderAuctionItem
    {
        public int index;
        /// <summary>
        /// Created with each entry, so it is not null at first and is not shared between entries;
        /// its content is still blank until filled.
        /// </summary>
        public PackDataViewBaseItem packItem = new();
        public int maxPrice;
    }

    /// <summary>Something that is sold for money outside the game. All lists hold the same one: never copy it.</summary>
    public sealed class PayShopItem
    {
        /// <summary>As the store and the publisher know it.</summary>
        public string productId = "";
        public float itemPrice;
        /// <summary>Bought in the present period, of how many; 0 for any number.</summary>
        public int curBuyNum, totalBuyNum;
        /// <summary>Bought ever.</summary>
        public int allNum;
        /// <summary>
        /// EM_GOODS_TYPE_VIRTUAL is 0, so an item whose type was never set passes as virtual.
        /// </summary>
        public EmGoodsType type;
        public string productName = "", productIcon = "";
        /// <summary>The percentage that is paid.</summary>
        public float discount;
        /// <summary>
        /// Fixes which period curBuyNum belongs to. When that period turns over, curBuyNum has to
        /// be reset from outside, as nothing here does it; allNum runs on regardless.
        /// </summary>
        public EmProductRule ruleType;
        /// <summary>What it is, what comes along each time, and what comes with the first one.</summary>
        public List<PackDataViewBaseItem> subItems = [], giveItems = [], firstItems = [];

        /// <summary>
        /// Worked out at each read, so it follows the counters without a refresh. With a limit of
        /// 3, a count of 2 is still open, while 3 or more is sold out. The test for 0 has to be
        /// there: without it an item without a limit would be sold out at once, since 0 &gt;= 0.
        /// </summary>
        public bool IsSoldOut => totalBuyNum != 0 && curBuyNum >= totalBuyNum;
    }

    public sealed class GoodInfo
    {
        public string strID = "";
        public int index, count, costNomal, costDiamond, buyFlag, showState;
        public float discount;
        public int shopType, subShopType1, subShopType2, limitLevel;
        /// <summary>
        /// Null until assigned, so check it before reading item details; the price and limit fields
        /// can be filled without it.
        /// </summary>
        public ItemInfo? ItemInfo;
    }
}
