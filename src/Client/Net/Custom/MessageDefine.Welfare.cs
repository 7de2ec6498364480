/*
 * Names the numbers for compensation, limited gifts, flash sales, draws, cards, investments,
 * sign-in and other welfare activities, and holds the data classes that describe their offers and
 * rewards. There is no logic: the classes are filled from outside and read as they are. Their
 * lists start empty and belong to the instance, so rewards can be added straight away and an offer
 * without rewards can be looped over without a null check. Many of the enums use the same small
 * numbers, so each value has to be read with the enum of its own activity.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    /// <summary>
    /// The kinds run from 0 to 10 with None kept outside at -1, so CompensateType_Max is both their
    /// count and an exclusive bound.
    /// </summary>
    public enum CompensateType
    {
        CompensateType_None = -1,
        CompensateType_ServantCopy = 0,
        CompensateType_ExpCopy = 1,
        CompensateType_DailyAnswer = 2,
        CompensateType_CopperCopy = 3,
        CompensateType_GuildTask = 4,
        CompensateType_DailyTask = 5,
        CompensateType_GuildAnswer = 6,
        CompensateType_TeamBoss = 7,
        CompensateType_TeamKnowledge = 8,
        CompensateType_DemonPalace = 9,
        CompensateType_StarsPalace = 10,
        CompensateType_Max = 11,
    }

    public enum CompensateGetType { CompensateGet_Copper = 0, CompensateGet_Trade_Sliver = 1 }

    /// <summary>
    /// Anything but 0 means that nothing was confirmed as received; a default value, though, reads
    /// as success, so do not test a result that has not arrived.
    /// </summary>
    public enum CompensateGetResult
    {
        CompensateGetResult_Succ = 0,
        CompensateGetResult_NoneReward = 1,
        CompensateGetResult_CapitalLack = 2,
        CompensateGetResult_BagSpace = 3,
        CompensateGetResult_UnKnown = 4,
    }

    public enum COMPENSATE_SERVER_CUSTOMMSG { COMPENSATE_SC_Tip = 0, COMPENSATE_SC_Detail = 1, COMPENSATE_SC_Result = 2 }

    public enum EmDeadSysResult
    {
        EM_DEAD_SYS_RESULT_SUCCEED = 0,
        EM_DEAD_SYS_RESULT_LACK_SLIVER = 1,
        EM_DEAD_SYS_RESULT_LIMIT_GIFT_EXPIRED = 2,
    }

    public enum EmMsgDeadCS { EM_MSG_CS_BUY_LIMIT_GIFT_REQ = 1 }
    public enum EmMsgDeadSC { EM_MSG_SC_BUY_LIMIT_GIFT_RSP = 1, EM_MSG_SC_BUY_LIMIT_GIFT_SYNC = 2 }

    public enum RushBuyErrCode
    {
        RUSH_BUY_ERR_SUCC = 0,
        RUSH_BUY_ERR_OUTD = 1,
        RUSH_BUY_ERR_NOTM = 2,
        RUSH_BUY_ERR_CAPI = 3,
        RUSH_BUY_ERR_DATA = 4,
        RUSH_BUY_ERR_AWAD = 5,
    }

    /// <summary>
    /// The default value 0 is a named state, RUSH_STATE_CBUY, so set the state explicitly before
    /// showing an offer.
    /// </summary>
    public enum RushState { RUSH_STATE_CBUY = 0, RUSH_STATE_OUTT = 1, RUSH_STATE_NOTN = 2 }
    public enum RushC2SSubMsg { C2S_SUBMSG_RUSH_BUY_ITEM = 0, C2S_SUBMSG_RUSH_ITEM_NOT_ENOUGH = 1 }
    public enum RushS2CSubMsg { S2C_SUBMSG_RUSH_BUY_RET = 0 }

    public enum GmccS2CMsg
    {
        GMCC_S2C_ADD_NOTICE = 0,
        GMCC_S2C_DELETE_NOTICE = 1,
        GMCC_S2C_PICK_PAYED_REBATE = 2,
        GMCC_S2C_PAYED_REBATE_NOTIFY = 3,
    }

    public enum CSDLCAward { DLC_GET_AWARD = 0 }
    /// <summary>
    /// Starts at 1, as does C2SLuckyDrawMsg, and the two are easy to mix up: 2 is a rune draw here
    /// and a draw of ten there.
    /// </summary>
    public enum LuckyDrawCategory { ITEM_DRAW = 1, RUNE_DRAW = 2 }
    public enum C2SLuckyDrawMsg { C2S_LUCKY_DRAW_ONE = 1, C2S_LUCKY_DRAW_TEN = 2 }
    public enum S2CLuckDrawMsg { S2C_LUCK_DRAW_SUCCESS = 1 }
    public enum RCAC2SMsg { RCA_C2S_REQUEST_INFO = 0, RCA_C2S_TAKE_CASH = 1 }
    public enum RCAS2CMsg { RCA_S2C_ACTIVE_INFO = 0, RCA_S2C_RETRUN_CASH_TIP = 1, RCA_S2C_TAKE_REWARD_SUC = 2 }
    /// <summary>
    /// The order follows the card's progress, from not bought to bought but not collected to
    /// collected, and a default value means not bought.
    /// </summary>
    public enum CardState { NoBuy = 0, NoGet = 1, Get = 2 }

    /// <summary>
    /// Replies in PrincessBlessCustomS2C have other numbers: the list of big rewards is asked for
    /// with 2 and comes as 1, and the configuration with 4 and comes as 2.
    /// </summary>
    public enum PrincessBlessCustomC2S
    {
        PBS_C2S_QUERY_BLESS = 0,
        PBS_C2S_APPLY_BLESS = 1,
        PBS_C2S_QUERY_BIG_REWARD_LIST = 2,
        PBS_C2S_GET_REWARDS = 3,
        PBS_C2S_QUERY_CONFIG = 4,
    }

    public enum PrincessBlessCustomS2C
    {
        PBS_S2C_BLESS_INFO = 0,
        PBS_S2C_BIG_REWARD_LIST = 1,
        PBS_S2C_CONFIG_INFO = 2,
        PBS_S2C_STATE_NOTICE = 3,
        PBS_S2C_APPLY_SUCCESS = 4,
    }

    public enum PrincessBlessActivityState
    {
        /// <summary>
        /// Kept apart from 0, which means known but not open, so "no answer yet" has to be set by
        /// hand; a default value says PB_ACT_STATE_UNOPEN.
        /// </summary>
        PB_ACT_STATE_UNKNOW = -1,
        PB_ACT_STATE_UNOPEN = 0,
        PB_ACT_STATE_APPLY = 1,
        PB_ACT_STATE_AWARD = 2,
        PB_ACT_STATE_CLOSE = 3,
    }

    public enum EmRoulettePickType { Free = 0, Pay = 1 }

    /// <summary>
    /// Several refusals are told apart here, so that the player can be given a reason; test for 0
    /// for success and do not treat the other values as one scale.
    /// </summary>
    public enum EmRouletteResult
    {
        EM_ROULETTE_RESULT_SUCCEED = 0,
        EM_ROULETTE_RESULT_NO_FREE = 1,
        EM_ROULETTE_RESULT_NO_CD = 2,
        EM_ROULETTE_RESULT_NO_GOLD = 3,
        EM_ROULETTE_RESULT_NO_SPACE = 4,
        EM_ROULETTE_RESULT_NO_OPEN = 5,
        EM_ROULETTE_RESULT_NO_CONFIG = 6,
        EM_ROULETTE_RESULT_ERROR = 7,
    }

    public enum EmMsgRouletteCS { EM_MSG_CS_ROULETTE_PICK = 1, EM_MSG_CS_ROULETTE_DISABLE_QUERY = 2 }
    /// <summary>
    /// The first two answer the requests of the same number in EmMsgRouletteCS; 3 has no request
    /// there.
    /// </summary>
    public enum EmMsgRouletteSC { EM_MSG_SC_ROULETTE_PICK = 1, EM_MSG_SC_ROULETTE_DISABLE_LIST = 2, EM_MSG_SC_ROULETTE_DISABLE_RESET = 3 }

    public enum EmCardType
    {
        EM_CARD_NONE = 0,
        EM_CARD_WEEK = 1,
        EM_CARD_MONTH = 2,
        EM_CARD_QUARTER = 3,
        EM_CARD_YEAR = 4,
        EM_CARD_FORERVER = 5,
        /// <summary>
        /// A bound and not a card; together with EM_CARD_NONE at 0 it leaves 1 to 5 as real cards.
        /// </summary>
        EM_CARD_MAX = 6,
    }

    public enum EmPickWelfareResult
    {
        EM_PICK_WELFARE_RESULT_SUCCEED = 0,
        EM_PICK_WELFARE_RESULT_NO_CARD = 1,
        EM_PICK_WELFARE_RESULT_PICKED = 2,
        EM_PICK_WELFARE_RESULT_FAILED = 3,
    }

    /// <summary>
    /// The VIP, month and gold investments use the same numbers, 1 to buy and 2 to collect, and
    /// their replies do as well. The sub-message alone does not show which investment is meant;
    /// that has to come from the message around it.
    /// </summary>
    public enum C2SVipInvestmentMsg { C2S_VIP_INVESTMENT_BUY = 1, C2S_VIP_INVESTMENT_GET_REWARD = 2 }
    public enum S2CVipInvestmentMsg { S2C_VIP_INVESTMENT_BUY_SUCCESS = 1, S2C_VIP_INVESTMENT_GET_REWARD_SUCCESS = 2 }
    public enum C2SMonthInvestmentMsg { C2S_MONTH_INVESTMENT_BUY = 1, C2S_MONTH_INVESTMENT_GET_REWARD = 2 }
    public enum S2CMonthInvestmentMsg { S2C_MONTH_INVESTMENT_BUY_SUCCESS = 1, S2C_MONTH_INVESTMENT_GET_REWARD_SUCCESS = 2 }
    public enum C2SGoldInvestmentMsg { C2S_GOLD_INVESTMENT_BUY = 1, C2S_GOLD_INVESTMENT_GET_REWARD = 2 }
    public enum S2CGoldInvestmentMsg { S2C_GOLD_INVESTMENT_BUY_SUCCESS = 1, S2C_GOLD_INVESTMENT_GET_REWARD_SUCCESS = 2 }
    /// <summary>
    /// Matches STCSignInMsg number for number, so a new request here should get its reply at the
    /// same place there if that is to stay true.
    /// </summary>
    public enum CTSSignInMsg { C2S_SIGN_IN_REQUEST_VRESION_INFO = 0, C2S_SIGN_IN_REGISTER = 1, C2S_SIGN_IN_GET_FILL_SIGNIN_TIMES = 2 }
    public enum STCSignInMsg { S2C_SIGN_IN_REPLY_VERSION_INFO = 0, S2C_SIGN_IN_SUCCESS = 1, S2C_SING_IN_REPLY_FILL_SIGNIN_TIMES = 2 }
    public enum C2SSevenDayMsg { C2S_SEVEN_DAY_LOGIN_GET_REWARD = 0 }
    public enum S2CSevenDayMsg { S2C_SEVEN_DAY_LOGIN_GET_REWARD = 0 }
    public enum C2SOnLineGiftMsg { C2S_ONLINE_GIFT_REQ_ONLINE_TIME = 0, C2S_ONLINE_GIFT_GET_REWARD = 1 }
    public enum S2COnLineGiftMsg { S2C_ONLINE_GIFT_REV_ONLINE_TIME = 0, S2C_ONLINE_GIFT_GET_REWARD = 1 }
    public enum C2SLevelUpGiftMsg { C2S_LEVEL_UP_GIFT_GET_REWARD = 0, C2S_GET_LEVEL_REWARD_REQUEST = 1 }
    public enum S2CLevelUpGiftMsg { S2C_LEVEL_UP_GIFT_GET_REWARD = 0, S2C_GET_LEVEL_REWARD_REPLY = 1 }
    public enum C2SFundMsg { EM_CS_FUND_BUY_REQ = 1, EM_CS_FUND_DRAW_REQ = 2 }
    public enum S2CFundMsg { EM_SC_FUND_BUY_RSP = 1, EM_SC_FUND_DRAW_RSP = 2 }
    public enum C2SReturnRewardMsg { C2S_RETURN_REWARD_GET_REQ = 0 }
    public enum S2CReturnRewardMsg { S2C_RETURN_REWARD_GET_REV = 0 }
    public enum C2SBlessMsg { C2S_BLESS_COPPER = 1, C2S_BLESS_EXP = 2 }
    public enum WishS2CMsg { WP_S2C_WISH_INFO = 0, WP_S2C_WISH_RESULT = 1, WP_S2C_WISH_STATE = 2, WP_S2C_REWARD_ITEM_LIST = 3 }

    public sealed class FlashSaleInfo
    {
        public int id, itemId, num;
        public long endTime;
        public int oriPrice, newPrice, buyNum, moneyType;
    }

    /// <summary>
    /// One step of a WelfareActivity. It holds picked as a number and bPicked as a flag in separate
    /// fields, and nothing keeps them in step, so whoever updates one has to consider the other.
    /// </summary>
    public sealed class ActivitySubItem
    {
        public int level;
        public string introduce = "";
        public int count, picked;
        public bool bPicked;
        public string awards = "";
        public bool bCanPick;
    }

    /// <summary>
    /// Groups the steps under one time window: onTime and offTime are held here, and the steps have
    /// none of their own.
    /// </summary>
    public sealed class WelfareActivity
    {
        public string name = "", introduce = "";
        public long onTime, offTime;
        public List<ActivitySubItem> ActivitySubItems = [];
    }

    public sealed class ActivityReturnInfo
    {
        /// <summary>
        /// Starts as CompensateType_ServantCopy, the member with value 0, and not as
        /// CompensateType_None. Set it whenever an entry is created, or the entry passes for that
        /// kind.
        /// </summary>
        public CompensateType type;
        public long costCopper;
        public int silverCost, num;
        public List<PackDataViewBaseItem> activityReturnList = [];
    }

    /// <summary>
    /// Data for time spent offline, with two level fields, lv and curlv, so that a change of level
    /// can be told by comparing them.
    /// </summary>
    public sealed class OfflineInfo
    {
        public int time, lv, curlv;
        public long exp;
        public int sellNum, totalNum;
        public List<PackDataViewBaseItem> rewardList = [];
    }

    public sealed class DeathGift
    {
        public string giftId = "";
        public List<PackDataViewBaseItem> itemsList = [];
        public int curPrice, prevPrice;
        /// <summary>
        /// Held as long while lastTime is int, so keep arithmetic that mixes the two in long to
        /// avoid overflow.
        /// </summary>
        public long endTime;
        public int lastTime;
    }
}
