/*
 * Defines the sub-message numbers for the OPA activities, such as total login, exchange, limited
 * shop, ranking and prize wheel, along with the ADC pair and two classes for lottery data. In the
 * OPA message enums the info message is 1 in both directions, while the ADC enums start at 0.
 * Beyond the info message, equal numbers do not promise a matching request and reply, so handlers
 * should switch on the enum for their own direction. The lottery classes are plain mutable field
 * holders without validation.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum C2S_OPATotalLoginMsg { C2S_OPA_TOTAL_LOGIN_MSG_INFO = 1, C2S_OPA_TOTAL_LOGIN_MSG_RECEIVE = 2 }

    /// <summary>
    /// Receiving a reward is request 2, but its success is 3 here; 2 here reports a changed reward
    /// state.
    /// </summary>
    public enum S2C_OPATotalLoginMsg
    {
        S2C_OPA_TOTAL_LOGIN_MSG_INFO = 1,
        S2C_OPA_TOTAL_LOGIN_MSG_REWARD_STATE_CHANGED = 2,
        S2C_OPA_TOTAL_LOGIN_MSG_REWARD_SUCCESS = 3,
    }

    public enum ADCC2SMsg { ADC_C2S_REQUEST_INFO = 0, ADC_C2S_TAKE_AWARD = 1 }
    public enum ADCS2CMsg { ADC_S2C_ACTIVE_INFO = 0, ADC_S2C_TAKE_REWARD_SUC = 1 }
    public enum C2S_OPAExpRateMsg { C2S_OPA_EXP_RATE_MSG_INFO = 1 }
    public enum S2C_OPAExpRateMsg { S2C_OPA_EXP_RATE_MSG_INFO = 1 }
    public enum C2S_OPAExchangeMsg { C2S_OPA_EXCHANGE_MSG_INFO = 1, C2S_OPA_EXCHANGE_MSG_EXCHANGE = 2 }

    public enum S2C_OPAExchangeMsg
    {
        S2C_OPA_EXCHANGE_MSG_INFO = 1,
        S2C_OPA_EXCHANGE_MSG_EXCHANGE_RESULT = 2,
        S2C_OPA_EXCHANGE_MSG_LIMIT_SERVER_NUM = 3,
    }

    public enum C2S_OPAGuildMsg { C2S_OPA_GUILD_MSG_INFO = 1, C2S_OPA_GUILD_MSG_RECIVE_REWARD = 2 }
    public enum S2C_OPAGuildMsg { S2C_OPA_GUILD_MSG_INFO = 1, S2C_OPA_GUILD_MSG_UPDATE_DATA = 2 }
    public enum C2S_OPALimitBossMsg { C2S_OPA_LIMIT_MSG_INFO = 1 }
    public enum S2C_OPALimitBossMsg { S2C_OPA_LIMIT_BOSS_MSG_INFO = 1, S2C_OPA_LIMIT_BOSS_MSG_UPDATE_BOSS = 2 }

    public enum C2S_OPALimitShopMsg
    {
        C2S_OPA_LIMIT_SHOP_MSG_SHOP_INFO = 1,
        C2S_OPA_LIMIT_SHOP_MSG_BUY = 2,
        C2S_OPA_LIMIT_SHOP_MSG_RMB_BUY = 3,
    }

    /// <summary>
    /// 2 pairs a purchase with its result, but 3 does not pair: it is RMB_BUY in the C2S enum and
    /// RESET here.
    /// </summary>
    public enum S2C_OPALimitShopMsg
    {
        S2C_OPA_LIMIT_SHOP_MSG_SHOP_INFO = 1,
        S2C_OPA_LIMIT_SHOP_MSG_BUY_RESULT = 2,
        S2C_OPA_LIMIT_SHOP_MSG_RESET = 3,
    }

    public enum C2S_OPALimitChargeMsg { C2S_OPA_LIMIT_CHARGE_MSG_INFO = 1, C2S_OPA_LIMIT_CHARGE_MSG_BUY = 2 }
    public enum S2C_OPALimitChargeMsg { S2C_OPA_LIMIT_CHARGE_MSG_INFO = 1 }
    public enum C2S_OPAMakeMoneyMsg { C2S_OPA_MAKE_MONEY_MSG_INFO = 1, C2S_OPA_MAKE_MONEY_MSG_EXEC = 2 }

    /// <summary>
    /// The exec request is 2, while 2 here is a record and success is 3.
    /// </summary>
    public enum S2C_OPAMakeMoneyMsg
    {
        S2C_OPA_MAKE_MONEY_MSG_INFO = 1,
        S2C_OPA_MAKE_MONEY_MSG_RECORD = 2,
        S2C_OPA_MAKE_MONEY_MSG_SUCCESS = 3,
        S2C_OPA_MAKE_MONEY_MSG_CHARGE_UPDATE = 4,
    }

    public enum C2S_OPAWeddingRankMsg
    {
        C2S_OPA_WEDDING_RANK_MSG_INFO = 1,
        C2S_OPA_WEDDING_RANK_MSG_RECIVE_REWARD = 2,
        C2S_OPA_WEDDING_RANK_MSG_REQUEST_RANK = 3,
    }

    /// <summary>
    /// Numbers line up with the requests: 2 is the reward and its result, 3 is the rank query and
    /// its data. The general rank enums below do not keep this order.
    /// </summary>
    public enum S2C_OPAWeddingRankMsg
    {
        S2C_OPA_WEDDING_RANK_MSG_INFO = 1,
        S2C_OPA_WEDDING_RANK_MSG_RECEIVED_RESULT = 2,
        S2C_OPA_WEDDING_RANK_MSG_RANK = 3,
    }

    public enum C2S_OPAGotoMsg { C2S_OPA_GOTO_MSG_INFO = 1 }
    public enum S2C_OPAGotoMsg { S2C_OPA_GOTO_MSG_INFO = 1 }
    public enum C2S_OPAOpenServerMsg { C2S_OPA_OPEN_SERVER_MSG_INFO = 1 }
    public enum S2C_OPAOpenServerMsg { S2C_OPA_OPEN_SERVER_MSG_INFO = 1 }
    /// <summary>
    /// The values are identifiers, not draw counts: TEN is 2, so casting to int does not give the
    /// number of draws.
    /// </summary>
    public enum OPALotteryWay { OPA_LOTTERY_WAY_ONE = 1, OPA_LOTTERY_WAY_TEN = 2 }
    public enum OPAPrizeType { OPA_PRIZE_TYPE_NORMAL = 1, OPA_PRIZE_TYPE_GOLD_RATE = 2 }
    public enum C2S_OPAPrizeWheelMsg { C2S_OPA_PRIZE_WHEEL_MSG_INFO = 1, C2S_OPA_PRIZE_WHEEL_MSG_LOTTERY = 2 }

    /// <summary>
    /// A lottery request is 2, but its result is 4; 2 here is the lottery record, so reading a
    /// reply by the request's number would confuse the two.
    /// </summary>
    public enum S2C_OPAPrizeWheelMsg
    {
        S2C_OPA_PRIZE_WHEEL_MSG_INFO = 1,
        S2C_OPA_PRIZE_WHEEL_MSG_LOTTERY_RECORD = 2,
        S2C_OPA_PRIZE_WHEEL_MSG_BONUS_NUM = 3,
        S2C_OPA_PRIZE_WHEEL_MSG_LOTTERY_RESULT = 4,
    }

    public enum C2S_OPARankMsg
    {
        C2S_OPA_RANK_MSG_INFO = 1,
        C2S_OPA_RANK_MSG_RECIVE_REWARD = 2,
        C2S_OPA_RANK_MSG_QUERY_RANK = 3,
        C2S_OPA_RANK_MSG_RANK_AND_VALUE = 4,
    }

    /// <summary>
    /// Values 2 and 3 are crossed against C2S_OPARankMsg: the rank query is 3 there and its data 2
    /// here, while the reward request is 2 there and its result 3 here. INFO and RANK_AND_VALUE
    /// keep 1 and 4 on both sides.
    /// </summary>
    public enum S2C_OPARankMsg
    {
        S2C_OPA_RANK_MSG_INFO = 1,
        S2C_OPA_RANK_MSG_RANK_DATA = 2,
        S2C_OPA_RANK_MSG_RECEIVED_RESULT = 3,
        S2C_OPA_RANK_MSG_RANK_AND_VALUE = 4,
    }

    public enum C2S_OPATotalMsg { C2S_OPA_TOTAL_MSG_INFO = 1, C2S_OPA_TOTAL_MSG_RECEIVE_REWARD = 2 }

    /// <summary>
    /// Besides the info message, 2 updates the reward state and 3 the total value; the total has no
    /// request of its own in C2S_OPATotalMsg.
    /// </summary>
    public enum S2C_OPATotalMsg
    {
        S2C_OPA_TOTAL_MSG_INFO = 1,
        S2C_OPA_TOTAL_MSG_UPDATE_REWARD_STATE = 2,
        S2C_OPA_TOTAL_MSG_UPDATE_TOTAL_VALUE = 3,
    }

    public enum C2S_OPAFestiveExchangeMsg { C2S_OPA_FESTIVE_EXCHANGE_MSG_INFO = 1, C2S_OPA_FESTIVE_EXCHANGE_MSG_EXCHANGE = 2 }
    public enum S2C_OPAFestiveExchangeMsg { S2C_OPA_FESTIVE_EXCHANGE_MSG_INFO = 1, S2C_OPA_FESTIVE_EXCHANGE_MSG_EXCHANGE_RESULT = 2 }

    /// <summary>
    /// The strings start empty and type starts at 0, a number that neither OPALotteryWay nor
    /// OPAPrizeType names.
    /// </summary>
    public sealed class LotteryRecordItem
    {
        public string name = "";
        public int type;
        public string getRewardInfo = "";
    }

    /// <summary>
    /// The three integers are plain ints with no enum check by the compiler, so swapping
    /// lotteryType and rewardType compiles silently; assign them by name. All three default to 0,
    /// which leaves an unset index looking like the first zero-based position.
    /// </summary>
    public sealed class LotteryRewardItem
    {
        public int lotteryType, index, rewardType;
        public string rewardData = "";
    }
}
