/*
 * Sends the requests for the market and for changing money, and handles their replies. A market
 * message carries its sub-message number first, so its handlers read their values from position 1,
 * while the exchange messages have no such number and start at 0. Both trade replies go through
 * IsRefused, which calls the role's trade listeners and reports a failure. Only a purchase then
 * shows what was gained; a finished exchange is passed on through onExchangeSuccess, which
 * ExchangePanel listens to.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine.C2S_Commerce_Sub_Msg;
using static Vela.Client.MessageDefine.CommerceOptResult;

namespace Vela.Client;

public static partial class MessageHandler // the market, and changing money
{
    public static readonly UserDelegate onExchangeSuccess = new();

    /// <summary>
    /// The numbers arrive in the reply and are cast as they are, so they must stay equal to the
    /// server's. Codes 1 to 6 have a message for the player; 7 and 1024 are only logged.
    /// </summary>
    public enum EmCommerceResult
    {
        EM_COMMERCE_RESULT_SUCCEED = 0,
        EM_COMMERCE_RESULT_INVAILD_ID = 1,
        EM_COMMERCE_RESULT_PURCHASE_OVER = 2,
        EM_COMMERCE_RESULT_SALE_OVER = 3,
        EM_COMMERCE_RESULT_LACK_MONEY = 4,
        EM_COMMERCE_RESULT_LACK_ITEM = 5,
        EM_COMMERCE_RESULT_BAG_FULL = 6,
        EM_COMMERCE_RESULT_NOT_OPEN_LEVEL = 7,
        EM_COMMERCE_RESULT_UNKOWN = 1024,
    }

    /// <summary>The first reason has this message, the others those behind it.</summary>
    const int FirstRefusal = 140007;

    static void AskMarket(C2S_Commerce_Sub_Msg what, params Args more) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, [(int)what, .. more]);

    /// <summary>Asks for the prices, and hears of each change from then on.</summary>
    public static void OnRequestCommerceList() => AskMarket(CS_SHOP_COMMERCE_LIST);
    /// <param name="id">The item.</param>
    public static void OnRequestBuyCommerceItem(string id, int num) => AskMarket(CS_SHOP_COMMERCE_BUY, id, num);
    /// <param name="id">Of a stack in the bag.</param>
    public static void OnRequestSellCommerceItem(string id, int num) => AskMarket(CS_SHOP_COMMERCE_SELL, id, num);

    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_COMMERCE_LIST_DATA)]
    static void OnMsgCommerceList(int id, ValueList args, object? context) => ObjectManager.mRole?.OnGetCommerceList(args, 1);

    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_COMMERCE_BUY_RESULT)]
    static void OnMsgCommerceBought(int id, ValueList args, object? context)
    {
        if (!IsRefused(args))
            RewardPanel.ShowAward(false, "", [new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(args.GetString(2, ""), 0), stackNumber = args.GetInt32(3, 0) }]);
    }

    /// <summary>
    /// Calls IsRefused for its side effects and drops the answer, as a successful sale shows no
    /// reward.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_COMMERCE_SELL_RESULT)]
    static void OnMsgCommerceSold(int id, ValueList args, object? context) => IsRefused(args);

    static bool IsRefused(ValueList args)
    {
        // Runs before the result is looked at, so listeners hear of refusals as well as successes.
        ObjectManager.mRole?.onTradedCallBack.ExecuteCalls([]);
        var result = (EmCommerceResult)args.GetInt32(1, 0);
        // The codes and messages run in step: 1 gives 140007 + 1 - 1 = 140007, and 6, a full bag,
        // gives 140012.
        if (result is >= EmCommerceResult.EM_COMMERCE_RESULT_INVAILD_ID and <= EmCommerceResult.EM_COMMERCE_RESULT_BAG_FULL)
            SystemText.ShowNoneSystemText(FirstRefusal + (int)result - 1, null);
        else if (result != EmCommerceResult.EM_COMMERCE_RESULT_SUCCEED)
            LogHelper.DebugFormat("Error:{0}", result);
        return result != EmCommerceResult.EM_COMMERCE_RESULT_SUCCEED;
    }

    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_BUY_VIP_ITEM_SUC)]
    static void OnMsgVipItemBought(int id, ValueList args, object? context) => RewardPanel.ShowAward(false, "", UtilsItem.ConvertToList(args.GetInt32(1, 0), 1, 1, 1, 1));

    // Changing money

    /// <param name="exchangeId">A row of <see cref="CapitalExchangeData"/>.</param>
    /// <param name="num">How much is given.</param>
    public static void OnLogicExchange(int exchangeId, long num) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_EXCHANGE_CAPITAL, [exchangeId, num]);

    [Reply(SERVER_CUSTOMMSG_CAPITAL_EXCHANGE_SUC)]
    static void OnMsgExchangeSuccess(int id, ValueList args, object? context) => onExchangeSuccess.ExecuteCalls([args.GetInt32(0, 0), args.GetInt32(1, 0)]);
}
