/*
 * Builds the requests a client sends about special activities. SendCheckOPAData picks, by the
 * activity's kind, the method that asks for its data; the others fetch ranks, buy, exchange or
 * take rewards. Nearly all pass through SendOPA, and all leave under one custom header as kind,
 * wanted number, activity id and then extras. The returned bool is that of the send, not the
 * outcome: results come back later through OnMsgOPA, which updates the stored data and tells the
 * role. Only the prize wheel request touches shared state, emptying its record list and pool
 * first.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Requests about special activities: the kind, what is wanted, the activity, and what that needs.</summary>
public static partial class MessageHandler
{
    /// <summary>
    /// Sent as the single extra of OnLogicRequestOPARankList, so one query asks for 50 places.
    /// </summary>
    const int RanksAskedFor = 50;

    /// <summary>
    /// For callers that name the kind by its constant, as the prize wheel purchase does; the cast
    /// leads to the overload below.
    /// </summary>
    static bool SendOPA(OPActivityType type, Enum wanted, int id, params Args more) => SendOPA((int)type, wanted, id, more);

    /// <summary>
    /// Each kind has its own enum of wishes, hence the plain Enum, turned into its number here.
    /// That number means something only together with the kind. Extras follow the id in the order
    /// given: buying 3 of entry 2 in activity 7 sends kind, wish, 7, 2, 3.
    /// </summary>
    static bool SendOPA(int type, Enum wanted, int id, params Args more) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC, [type, Convert.ToInt32(wanted), id, .. more]);

    /// <summary>Asks for the data of an activity, by its kind.</summary>
    public static void SendCheckOPAData(int id, int type) => _ = (OPActivityType)type switch
    {
        OPACTIVITY_TYPE_TOTAL_CHARGE or OPACTIVITY_TYPE_TOTAL_CONSUME => OnLogicRequestOPATotalInfo(type, id),
        OPACTIVITY_TYPE_LIMIT_SHOP => OnLogicRequestOPALSInfo(type, id),
        OPACTIVITY_TYPE_TOTAL_LOGIN => OnLogicRequestOPATotalLoginInfo(type, id),
        OPACTIVITY_TYPE_EXCHANGE => OnLogicRequestOPAExInfo(type, id),
        OPACTIVITY_TYPE_OPEN_SERVER => OnLogicRequestOPAOpenServerInfo(type, id),
        OPACTIVITY_TYPE_LIMIT_CHARGE => OnLogicRequestOPALCInfo(type, id),
        OPACTIVITY_TYPE_MAKE_MONEY => OnLogicRequestOPAMakeMoneyInfo(type, id),
        OPACTIVITY_TYPE_LIMIT_BOSS => OnLogicRequestOPALBInfo(type, id),
        OPACTIVITY_TYPE_FESTIVE_EXCHANGE => OnLogicRequestOPATreatureInfo(type, id),
        OPACTIVITY_TYPE_PRIZE_WHEEL => OnLogicRequestOPAPrizeWheelInfo(type, id),
        OPACTIVITY_TYPE_ACCU_DAY_CHARGE => OnLogicRequestOPACCInfo(type, id),
        OPACTIVITY_TYPE_GUILD => OnLogicRequestOPAGuildInfo(type, id),
        OPACTIVITY_TYPE_EXP_RATE => OnLogicRequestOPADoubleExpInfo(type, id),
        OPACTIVITY_TYPE_GOTO => OnLogicRequestOPAGotoInfo(type, id),
        OPACTIVITY_TYPE_RANK_WEDDING => OnLogicRequestOPAMarryInfo(type, id),
        OPACTIVITY_TYPE_RETURN_CASH => RequestOpenPanel(type, id),
        var other => other.IsRace() && OnLogicRequestOPARankInfo(type, id),
    };

    /// <summary>
    /// Serves both total charge and total consume; only the type passed on tells them apart.
    /// </summary>
    public static bool OnLogicRequestOPATotalInfo(int type, int activityID) => SendOPA(type, C2S_OPATotalMsg.C2S_OPA_TOTAL_MSG_INFO, activityID);
    public static bool OnLogicRequestOPALSInfo(int type, int activityID) => SendOPA(type, C2S_OPALimitShopMsg.C2S_OPA_LIMIT_SHOP_MSG_SHOP_INFO, activityID);
    public static bool OnLogicRequestOPATotalLoginInfo(int type, int activityID) => SendOPA(type, C2S_OPATotalLoginMsg.C2S_OPA_TOTAL_LOGIN_MSG_INFO, activityID);
    public static bool OnLogicRequestOPAExInfo(int type, int activityID) => SendOPA(type, C2S_OPAExchangeMsg.C2S_OPA_EXCHANGE_MSG_INFO, activityID);
    /// <summary>
    /// Reached from the last arm of SendCheckOPAData, for kinds where IsRace holds. For a kind that
    /// is neither listed nor a race, nothing is sent.
    /// </summary>
    public static bool OnLogicRequestOPARankInfo(int type, int activityID) => SendOPA(type, C2S_OPARankMsg.C2S_OPA_RANK_MSG_INFO, activityID);
    /// <summary>
    /// The answer lists further activities, and TakeOPAData asks for those it does not hold yet, so
    /// one request can set off several.
    /// </summary>
    public static bool OnLogicRequestOPAOpenServerInfo(int type, int activityID) => SendOPA(type, C2S_OPAOpenServerMsg.C2S_OPA_OPEN_SERVER_MSG_INFO, activityID);
    public static bool OnLogicRequestOPALCInfo(int type, int activityID) => SendOPA(type, C2S_OPALimitChargeMsg.C2S_OPA_LIMIT_CHARGE_MSG_INFO, activityID);
    /// <summary>
    /// Only reads the state of the game; OnLogicRequestOPAMakeMoney is the one that plays it.
    /// </summary>
    public static bool OnLogicRequestOPAMakeMoneyInfo(int type, int activityID) => SendOPA(type, C2S_OPAMakeMoneyMsg.C2S_OPA_MAKE_MONEY_MSG_INFO, activityID);
    public static bool OnLogicRequestOPALBInfo(int type, int activityID) => SendOPA(type, C2S_OPALimitBossMsg.C2S_OPA_LIMIT_MSG_INFO, activityID);
    public static bool OnLogicRequestOPATreatureInfo(int type, int activityID) => SendOPA(type, C2S_OPAFestiveExchangeMsg.C2S_OPA_FESTIVE_EXCHANGE_MSG_INFO, activityID);

    /// <summary>Who has won, and what lies in the pool, comes anew with it.</summary>
    public static bool OnLogicRequestOPAPrizeWheelInfo(int type, int activityID)
    {
        (allLotteryRecordList, totalPoolGold) = ([], 0);
        // Sent after the reset, so that an answer can't be wiped by it. The refresh delegates are
        // not run here: listeners hear of the wheel again when records or the pool arrive.
        return SendOPA(type, C2S_OPAPrizeWheelMsg.C2S_OPA_PRIZE_WHEEL_MSG_INFO, activityID);
    }

    /// <summary>
    /// This kind numbers its messages by enums of its own, which is why OnMsgOPA compares its full
    /// data with a different constant, too.
    /// </summary>
    public static bool OnLogicRequestOPACCInfo(int type, int activityID) => SendOPA(type, ADCC2SMsg.ADC_C2S_REQUEST_INFO, activityID);
    public static bool OnLogicRequestOPAGuildInfo(int type, int activityID) => SendOPA(type, C2S_OPAGuildMsg.C2S_OPA_GUILD_MSG_INFO, activityID);
    public static bool OnLogicRequestOPADoubleExpInfo(int type, int activityID) => SendOPA(type, C2S_OPAExpRateMsg.C2S_OPA_EXP_RATE_MSG_INFO, activityID);
    public static bool OnLogicRequestOPAGotoInfo(int type, int activityID) => SendOPA(type, C2S_OPAGotoMsg.C2S_OPA_GOTO_MSG_INFO, activityID);
    public static bool OnLogicRequestOPAMarryInfo(int type, int activityID) => SendOPA(type, C2S_OPAWeddingRankMsg.C2S_OPA_WEDDING_RANK_MSG_INFO, activityID);

    /// <summary>What comes back of payments.</summary>
    public static bool RequestOpenPanel(int type, int id) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC, [type, 0, id]);
    /// <summary>
    /// Return cash uses bare numbers in place of an enum: 0 above asks for the panel's data, 1 here
    /// asks for the reward. The order of values is that of SendOPA, and OnMsgOPARebate handles the
    /// replies.
    /// </summary>
    public static bool GetRebateReward(int type, int activityId) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC, [type, 1, activityId]);

    /// <summary>
    /// Nothing is marked as taken here; the day's state changes when OnMsgOPATotalLogin reads it
    /// from a reply.
    /// </summary>
    public static bool OnLogicGetOPATotalLoginItem(int type, int activityID, int day) => SendOPA(type, C2S_OPATotalLoginMsg.C2S_OPA_TOTAL_LOGIN_MSG_RECEIVE, activityID, day);
    /// <summary>
    /// A dayIndex of 0 asks for today's own reward, as the right-hand rows of
    /// OPAContinuousChargeView do; its chests pass the key of their number of days. The goldIndex
    /// is the step of the amount in both cases.
    /// </summary>
    public static bool OnLogicBuyOPACCItem(int type, int activityID, int dayIndex, int goldIndex) => SendOPA(type, ADCC2SMsg.ADC_C2S_TAKE_AWARD, activityID, dayIndex, goldIndex);
    public static bool OnLogicBuyOPAExItem(int type, int activityID, int index, int count) => SendOPA(type, C2S_OPAExchangeMsg.C2S_OPA_EXCHANGE_MSG_EXCHANGE, activityID, index, count);
    public static bool OnLogicGetOPAGuildItem(int type, int activityID, int rType) => SendOPA(type, C2S_OPAGuildMsg.C2S_OPA_GUILD_MSG_RECIVE_REWARD, activityID, rType);
    /// <summary>
    /// Index comes before count. Both are plain ints, so swapping them compiles but asks for
    /// something else.
    /// </summary>
    public static bool OnLogicBuyOPALSItem(int type, int activityID, int index, int count) => SendOPA(type, C2S_OPALimitShopMsg.C2S_OPA_LIMIT_SHOP_MSG_BUY, activityID, index, count);

    // With money: the server asks the account service by the player's token.

    public static bool OnLogicRMBBuyOPALSItem(int type, int activityID, int index) => SendOPA(type, C2S_OPALimitShopMsg.C2S_OPA_LIMIT_SHOP_MSG_RMB_BUY, activityID, index, PayManager.mToken);
    /// <summary>
    /// The token stands where the ordinary purchase has its count, so no count goes out. It is read
    /// from PayManager at the moment of the call.
    /// </summary>
    public static bool OnLogicBuyOPALCItem(int type, int activityID, int index) => SendOPA(type, C2S_OPALimitChargeMsg.C2S_OPA_LIMIT_CHARGE_MSG_BUY, activityID, index, PayManager.mToken);

    public static bool OnLogicRequestOPAMakeMoney(int type, int activityID) => SendOPA(type, C2S_OPAMakeMoneyMsg.C2S_OPA_MAKE_MONEY_MSG_EXEC, activityID);
    public static bool OnLogicGetOPAMarryReward(int type, int activityID) => SendOPA(type, C2S_OPAWeddingRankMsg.C2S_OPA_WEDDING_RANK_MSG_RECIVE_REWARD, activityID);

    /// <summary>Asks for the place of the player's couple.</summary>
    public static bool OnLogicRequestMyRank(int type, int activityID) => SendOPA(type, C2S_OPAWeddingRankMsg.C2S_OPA_WEDDING_RANK_MSG_REQUEST_RANK, activityID);

    /// <param name="index">An <see cref="OPALotteryWay"/>.</param>
    public static bool OnLogicBuyOPAPrizeWheelItem(int activityID, int index) => SendOPA(OPACTIVITY_TYPE_PRIZE_WHEEL, C2S_OPAPrizeWheelMsg.C2S_OPA_PRIZE_WHEEL_MSG_LOTTERY, activityID, index);

    public static bool OnLogicRequestOPARankReward(int type, int activityID) => SendOPA(type, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD, activityID);
    /// <summary>
    /// The answer is not stored with the activity's data: OnMsgOPARankServer hands it unread to the
    /// role.
    /// </summary>
    public static bool OnLogicRequestOPARankList(int type, int activityID) => SendOPA(type, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK, activityID, RanksAskedFor);
    /// <summary>
    /// Asks for the player's own rank and value, which do end up in the stored OPARankData.
    /// </summary>
    public static bool OnLogicRequestOPARankState(int type, int activityID) => SendOPA(type, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE, activityID);
    public static bool OnLogicBuyOPATotalItem(int type, int activityID, int index) => SendOPA(type, C2S_OPATotalMsg.C2S_OPA_TOTAL_MSG_RECEIVE_REWARD, activityID, index);

    /// <summary>
    /// The closing 1 stands where OnLogicBuyOPAExItem sends its count, so each call asks for one
    /// exchange.
    /// </summary>
    public static bool OnLogicRequestOPATreatureExchange(int type, int activityID, int index) =>
        SendOPA(type, C2S_OPAFestiveExchangeMsg.C2S_OPA_FESTIVE_EXCHANGE_MSG_EXCHANGE, activityID, index, 1);
}
