/*
 * Sends the client's payment requests and handles the server's answers. A purchase runs through
 * three methods: OnLogicShopOrder starts BuyingTimer and sends the order, OnMsgOrderCallBack ends
 * the wait and hands the order to PlatformUtils.PayOrder, and OnMsgBugSuccessCallBack books the
 * product once it is paid. The product list must have come before that, because the order's answer
 * is matched against the role's PayShop. Claiming a step's reward is a separate request with its
 * own answer.
 */
using System.Globalization;
using System.Text.Json;
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine.C2S_Commerce_Sub_Msg;
using static Vela.Client.MessageDefine.CommerceOptResult;

namespace Vela.Client;

public static partial class MessageHandler // paying. The account's token is among these messages: never log them
{
    public enum PayRebateType { NONE, OLD, NEW }

    public static string mCurChargeOrder = "", mCurOrderId = "";
    /// <summary>Gold that a payment gives back, and by which rule.</summary>
    public static int backGoldNums;
    public static PayRebateType payRebateType;

    internal const string BuyingTimer = "BuyingTimerCountDown";

    /// <summary>
    /// The message's number goes first and its arguments follow, so claiming step 2 sends the
    /// number of CS_SHOP_PEEK_PAYED_REWARD and then 2.
    /// </summary>
    static void SendPayment(C2S_Commerce_Sub_Msg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, [(int)what, .. args]);

    public static void SyncPaymentConnectID() => SendPayment(CS_SHOP_SYNC_PAY_CONNECT_ID, UtilTools.IntParse(PayManager.mConnectId));
    public static void OnLogicGetShopList() => SendPayment(CS_SHOP_PAY_PRODUCTS_REQ);
    public static void OnLogicGetFirstCharge(int index) => SendPayment(CS_SHOP_PEEK_PAYED_REWARD, index);

    /// <summary>Orders a product, one at a time. Nothing else can be tapped until the server has answered, or the time for it is over.</summary>
    public static void OnLogicShopOrder(string shopId)
    {
        // The running timer is itself the lock: a second order returns here before anything is
        // sent.
        if (TimerManager.IsHaveTimer(BuyingTimer))
            return;
        TimerManager.AddTimerCount(BuyingTimer, GameConfigManager.GetIntVal("BuyingCountDown"), static (left, _) =>
        {
            // Ends the wait when no answer has ended it sooner; until then each call shows the
            // loading text with what is left.
            if (left < 1)
                EndWait(BuyingTimer);
            else
                UIManager.OpenUILoadingPanel(Local("SystemPrompt_Buying", left), 0);
        });
        SendPayment(CS_SHOP_PAY_PRODUCT_ORDER_REQ, shopId, PayManager.mToken);
    }

    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_PAY_PRODUCTS_RSP)]
    static void OnMsgGetShopProducts(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole?.payShop is not { } shop)
            return;
        shop.Take(new(args, first: 1));
        // Asks the store for each id once: products a, b and gifts b, c give a, b, c.
        PayManager.RequestIAPProducts([.. shop.Products.Select(static item => item.productId), .. shop.Gifts.Select(static item => item.productId).Except(shop.Products.Select(static item => item.productId))]);
    }

    /// <summary>The publisher takes the player through the payment of an order that the server knows.</summary>
    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_PAY_PRODUCT_ORDER_RSP)]
    static void OnMsgOrderCallBack(int id, ValueList args, object? context)
    {
        const int paidAlready = 100032, refused = 100033;
        EndWait(BuyingTimer);
        var answer = new ValueReader(args, first: 1);
        var result = (EmPayOrderResult)answer.Int();
        // The tuple is evaluated from left to right, so its order is the order of values in the
        // message and must not be changed alone.
        var (order, product, extra, price, realName) = (answer.Text(), answer.Text(), answer.Text(), answer.Float(), answer.Int());
        // An order also stops here when the role is gone or the shop does not list the product;
        // unless the result is "payed", the player then sees the "refused" text.
        if (result != EmPayOrderResult.EM_PAY_ORDER_RESULT_SUCEED || ObjectManager.mRole is not { } role || role.payShop.Find(product) is not { } item)
        {
            SystemText.ShowNoneSystemText(result == EmPayOrderResult.EM_PAY_ORDER_RESULT_PAYED ? paidAlready : refused, null);
            return;
        }
        var keys = new Dictionary<string, object?> { ["realname"] = realName };
        if (extra.Length > 0)
            keys["extra"] = extra;
        PlatformUtils.PayOrder(order, product, item.productName, item.itemPrice, 1, role.mstrUid, role.Name, Config.mCurServerInfo?.ID ?? "", Config.mCurServerInfo?.Name ?? "",
            Config.gameId.ToString(CultureInfo.InvariantCulture), price, keys, null);
    }

    /// <summary>The money has arrived, and what was bought is on its way.</summary>
    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_PAY_PRODUCT_RECIVE_NOT)]
    static void OnMsgBugSuccessCallBack(int id, ValueList args, object? context)
    {
        const int method = 4;
        var (product, order) = (args.GetString(3, ""), args.GetString(10, ""));
        // The names in the JSON come from this expression, the last one from the constant itself,
        // so renaming "method" would change what is emitted.
        PlatformUtils.EmitSDKEvnet(JsonSerializer.Serialize(new { productId = product, orderId = order, method }));
        ObjectManager.mRole?.SendSDKEvent(product);
        // Raises the number bought and tells the shop's listeners, which redraws the open pages
        // without asking for a new list.
        ObjectManager.mRole?.payShop.Book(product);
    }

    [Reply(SERVER_CUSTOMMSG_COMMERCE, SC_SHOP_RET_PEEK_PAYED_REWARD)]
    static void OnMsgGetFirstPayRewardResult(int id, ValueList args, object? context)
    {
        // A missing value reads as 0 and shows nothing. The panel's step does not change here but
        // through the award record.
        if (args.GetInt32(1, 0) == 1)
            Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox("", Local("FirstPayPanel_PopupDesc01"), PromptType.Style.OK, null, sureText: "573"));
    }
}
