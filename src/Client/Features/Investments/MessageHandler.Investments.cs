/*
 * Sends the requests for the three investments and shows what a claimed reward brought. Each
 * request is one custom message whose first value names the action, with an index or a tier after
 * it where one is needed. Nothing is returned to the caller: a reply handler opens the reward
 * panel once the claim has succeeded.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.CustomHeader;

namespace Vela.Client;

public static partial class MessageHandler // investments. What changes comes by properties and records
{
    public static void OnBuyVIPInvestment() => GameCommand.SendCustom(CLIENT_CUSTOMMSG_VIP_INVESTMENT, [(int)C2SVipInvestmentMsg.C2S_VIP_INVESTMENT_BUY]);
    public static void OnGetRewardVIPInvestment(int index) => GameCommand.SendCustom(CLIENT_CUSTOMMSG_VIP_INVESTMENT, [(int)C2SVipInvestmentMsg.C2S_VIP_INVESTMENT_GET_REWARD, index]);
    public static void OnBuyMCInvestment() => GameCommand.SendCustom(CLIENT_CUSTOMMSG_MONTH_INVESTMENT, [(int)C2SMonthInvestmentMsg.C2S_MONTH_INVESTMENT_BUY]);
    public static void OnGetRewardMCInvestment(int index) => GameCommand.SendCustom(CLIENT_CUSTOMMSG_MONTH_INVESTMENT, [(int)C2SMonthInvestmentMsg.C2S_MONTH_INVESTMENT_GET_REWARD, index]);
    /// <summary>
    /// The tier is the ID of a GoldInvestmentClientTpl and not its price.
    /// </summary>
    public static void OnBuyGoldInvestment(int tier) => GameCommand.SendCustom(CLIENT_CUSTOMMSG_GOLD_INVESTMENT, [(int)C2SGoldInvestmentMsg.C2S_GOLD_INVESTMENT_BUY, tier]);
    public static void OnGetRewardGoldInvestment(int index) => GameCommand.SendCustom(CLIENT_CUSTOMMSG_GOLD_INVESTMENT, [(int)C2SGoldInvestmentMsg.C2S_GOLD_INVESTMENT_GET_REWARD, index]);

    /// <summary>
    /// Here the value at index 1 goes through ConvertToList to become the shown items, while the
    /// other two replies take it as an amount of bound gold.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_VIP_INVESTMENT, S2CVipInvestmentMsg.S2C_VIP_INVESTMENT_GET_REWARD_SUCCESS)]
    static void OnMsgVIPInvestment(int id, ValueList args, object? context) => RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertToList(args.GetInt32(1, 0), 1, 1, 1, 1));

    [Reply(SERVER_CUSTOMMSG_MONTH_INVESTMENT, S2CMonthInvestmentMsg.S2C_MONTH_INVESTMENT_GET_REWARD_SUCCESS)]
    static void OnMsgMCInvestment(int id, ValueList args, object? context) => ShowBindGold(args.GetInt32(1, 0));

    [Reply(SERVER_CUSTOMMSG_GOLD_INVESTMENT, S2CGoldInvestmentMsg.S2C_GOLD_INVESTMENT_GET_REWARD_SUCCESS)]
    static void OnMsgGoldInvestment(int id, ValueList args, object? context) => ShowBindGold(args.GetInt32(1, 0));

    /// <summary>
    /// The reply holds just a number, so the entry is built from the capital type: 500 gives one
    /// entry with a stack of 500.
    /// </summary>
    static void ShowBindGold(int amount) =>
        RewardPanel.ShowAward(bTask: false, "", [new() { itemInfo = UtilsItem.GetCapitalItemInfo(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD), stackNumber = amount }]);
}
