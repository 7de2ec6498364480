/*
 * Sends the player's requests for sign-in, online time, level-up, fund and return gifts, and
 * handles the server's answers. Requests go out through Send and keep nothing here to match an
 * answer to them. Answers reach the methods marked with Reply by the header and message number
 * named there. A handler then stores a value on the role, calls the role's callbacks, shows a
 * text, or turns the item it was told of into a list for ShowGift.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.CustomHeader;

namespace Vela.Client;

public static partial class MessageHandler // gifts of the game. What was taken comes by records and properties
{
    const int FundBought = 100050;

    /// <summary>
    /// Puts the request's number in front of its arguments, so OnRequestSign(1, 5) sends the number
    /// of C2S_SIGN_IN_REGISTER, then 1, then 5. The header alone doesn't tell requests of one
    /// feature apart.
    /// </summary>
    static void Send(CustomHeader what, Enum request, params Args args) => GameCommand.SendCustom(what, [Convert.ToInt32(request), .. args]);

    public static void OnRequestSignInfo() => Send(CLIENT_CUSTOMMSG_SIGN_IN, CTSSignInMsg.C2S_SIGN_IN_REQUEST_VRESION_INFO);
    /// <param name="signType">1 to make up for a day.</param>
    public static void OnRequestSign(int signType, int day) => Send(CLIENT_CUSTOMMSG_SIGN_IN, CTSSignInMsg.C2S_SIGN_IN_REGISTER, signType, day);
    public static void OnRequestReSignTimes() => Send(CLIENT_CUSTOMMSG_SIGN_IN, CTSSignInMsg.C2S_SIGN_IN_GET_FILL_SIGNIN_TIMES);
    public static void OnRequestOnlineTime() => Send(CLIENT_CUSTOMMSG_ONLINE_GIFT, C2SOnLineGiftMsg.C2S_ONLINE_GIFT_REQ_ONLINE_TIME);
    public static void OnRequestOnlineGift(int onlineGiftIndex) => Send(CLIENT_CUSTOMMSG_ONLINE_GIFT, C2SOnLineGiftMsg.C2S_ONLINE_GIFT_GET_REWARD, onlineGiftIndex);
    public static void OnRequestLvGiftReward(int LvIndex) => Send(CLIENT_CUSTOMMSG_LEVEL_UP_GIFT, C2SLevelUpGiftMsg.C2S_LEVEL_UP_GIFT_GET_REWARD, LvIndex);
    public static void OnRequestBuyFund() => Send(CLIENT_CUSTOMMSG_FUND, C2SFundMsg.EM_CS_FUND_BUY_REQ);
    public static void OnRequestFundReward(int LvIndex) => Send(CLIENT_CUSTOMMSG_FUND, C2SFundMsg.EM_CS_FUND_DRAW_REQ, LvIndex);
    public static void OnRequestGetRegress() => Send(CLIENT_RETURN_REWARD, C2SReturnRewardMsg.C2S_RETURN_REWARD_GET_REQ);

    /// <summary>
    /// Position 0 isn't read by the handlers here; what they need starts at 1. Without a role or a
    /// callback on it the answer is dropped.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_SIGN_IN, STCSignInMsg.S2C_SIGN_IN_REPLY_VERSION_INFO)]
    static void OnMsgSignInfo(int id, ValueList args, object? context) => ObjectManager.mRole?.signInfoCallBack?.Invoke(args.GetInt32(1, 0), args.GetInt32(2, 0));

    /// <summary>
    /// The item is at 2 and its number at 3; an answer without a number counts as one item.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_SIGN_IN, STCSignInMsg.S2C_SIGN_IN_SUCCESS)]
    static void OnMsgSignSuccess(int id, ValueList args, object? context) => ShowGift(UtilsItem.ConvertToList(args.GetInt32(2, 0), args.GetInt32(3, 1), 1, 1, 1));

    [Reply(SERVER_CUSTOMMSG_SIGN_IN, STCSignInMsg.S2C_SING_IN_REPLY_FILL_SIGNIN_TIMES)]
    static void OnMsgFillSignTimes(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is { } role)
            role.filledSignTimes = args.GetInt32(1, 0);
    }

    [Reply(SERVER_CUSTOMMSG_ONLINE_GIFT, S2COnLineGiftMsg.S2C_ONLINE_GIFT_REV_ONLINE_TIME)]
    static void OnMsgOnlineTime(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        // Stored before the callbacks run, so a listener that reads the role finds the same
        // seconds as in its arguments.
        role.onlineSeconds = args.GetInt64(1, 0);
        role.onlineTimeCallBack.ExecuteCalls([role.onlineSeconds]);
    }

    [Reply(SERVER_CUSTOMMSG_ONLINE_GIFT, S2COnLineGiftMsg.S2C_ONLINE_GIFT_GET_REWARD)]
    static void OnMsgOnlineGiftSuccess(int id, ValueList args, object? context) => ShowGift(UtilsItem.ConvertToList(args.GetInt32(2, 0), 1, 1, 1, 1));

    /// <summary>
    /// The list is made with the job taken into account, unlike those of the sign-in, online, fund
    /// and return gifts.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_LEVEL_UP_GIFT, S2CLevelUpGiftMsg.S2C_LEVEL_UP_GIFT_GET_REWARD)]
    static void OnMsgLvGiftSuccess(int id, ValueList args, object? context) => ShowGift(UtilsItem.ConvertToListWithJob(args.GetInt32(2, 0), 1, 1, 1, 1));

    [Reply(SERVER_CUSTOMMSG_FUND, S2CFundMsg.EM_SC_FUND_BUY_RSP)]
    static void OnMsgBuyFundSuccess(int id, ValueList args, object? context) => SystemText.ShowNoneSystemText(FundBought, null);

    [Reply(SERVER_CUSTOMMSG_FUND, S2CFundMsg.EM_SC_FUND_DRAW_RSP)]
    static void OnMsgGetFundSuccess(int id, ValueList args, object? context) => ShowGift(UtilsItem.ConvertToList(args.GetInt32(2, 0), 1, 1, 1, 1));

    /// <summary>
    /// The item is at 1 here, not at 2 as in the other gift answers.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_RETURN_REWARD, S2CReturnRewardMsg.S2C_RETURN_REWARD_GET_REV)]
    static void OnMsgGetRegressSuccess(int id, ValueList args, object? context) => ShowGift(UtilsItem.ConvertToList(args.GetInt32(1, 0), 1, 1, 1, 1));

    static void ShowGift(List<PackDataViewBaseItem> gift) => RewardPanel.ShowAward(bTask: false, "", gift);
}
