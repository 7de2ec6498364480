using System.Globalization;
using System.Security.Cryptography;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.C2S_Commerce_Sub_Msg;
using static Vela.Client.MessageDefine.CommerceOptResult;
using static Vela.Client.MessageDefine.EmPayOrderResult;

namespace Vela.Server;

/// <summary>Something that is sold for money.</summary>
public sealed class PayProductTpl : ITemplate<string>
{
    public string ID = "";
    public float Price;
    /// <summary>The percentage that is paid.</summary>
    public float Discount = 100;
    public EmGoodsType Type;
    /// <summary>"ITEM:NUMBER" with "," between them: what it is, what comes along each time, and what with the first one.</summary>
    public string Items = "", Along = "", First = "";
    /// <summary>How many can be bought, 0 for any number, and in which time.</summary>
    public int Limit;
    public EmProductRule Rule;
    public string Name = "", Icon = "";
    /// <summary>1 for the pages where it stands: "Top up", and "Gifts". One on neither is sold by a special activity.</summary>
    public int IsProduct, IsGift;

    public string GetKey() => ID;
}

public sealed class PayProductData : TemplateDict<string, PayProductTpl>;

/// <summary>The player has paid for something.</summary>
public readonly record struct Payment(PayProductTpl Product, float Price);

public partial class Player // paying
{
    const string PayRecord = PayRecordData.Table;
    const double SecondsToNextPayment = .5;
    const int OrderSeconds = 15 * 60;

    bool _awaitsPayment;

    // Order, day it was placed and day it was paid, product, what it brought and what came along, and the price.
    [Schema]
    static void DeclarePayments(ServerSchema schema) => schema.AddRecord(PayRecord, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_FLOAT);

    void TellPayment(CommerceOptResult what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_COMMERCE, [(int)what, .. arguments]);

    /// <summary>How often it has bought a product, ever or in the time of its rule.</summary>
    int Bought(PayProductTpl product, bool isEver)
    {
        var (paid, count, today) = (Record(PayRecord), 0, World.Date);
        for (var row = 0; row < paid.GetRowCount(); row++)
            if (paid.GetRow(row)!.GetString(3, "") == product.ID
                && (isEver || IsNow(product.Rule, DateOnly.ParseExact(paid.GetRow(row)!.GetString(2, ""), "yyyy-MM-dd", CultureInfo.InvariantCulture), today)))
                count++;
        return count;
    }

    static bool IsNow(EmProductRule rule, DateOnly day, DateOnly today) => rule switch
    {
        EmProductRule.EM_PRODUCT_RULE_DAILY => day == today,
        EmProductRule.EM_PRODUCT_RULE_WEEK => Monday(day) == Monday(today),
        EmProductRule.EM_PRODUCT_RULE_MONTH => (day.Year, day.Month) == (today.Year, today.Month),
        EmProductRule.EM_PRODUCT_RULE_YEAR => day.Year == today.Year,
        _ => true,
    };

    static DateOnly Monday(DateOnly day) => day.AddDays(-(((int)day.DayOfWeek + 6) % 7));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, CS_SHOP_PAY_PRODUCTS_REQ)]
    void OnAskForProducts(ValueList args) => TellProducts();

    /// <summary>What can be bought once a day can be bought again.</summary>
    [NewDay]
    void TellProducts()
    {
        var products = World.Tables.Get<PayProductData>().GetAll();
        TellPayment(SC_SHOP_PAY_PRODUCTS_RSP, [products.Length, .. products.SelectMany(Told)]);

        Args Told(PayProductTpl one) =>
        [
            one.ID, one.Price, one.Limit, (int)one.Type, Bought(one, isEver: true), Bought(one, isEver: false), one.Items, one.Along, one.First,
            one.IsProduct, new WideStr(one.Name), one.Icon, one.Discount, one.IsGift, (int)one.Rule,
        ];
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, CS_SHOP_SYNC_PAY_CONNECT_ID)]
    void OnPayAccount(ValueList args) { } // one account is enough here

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, CS_SHOP_PAY_PRODUCT_ORDER_REQ)]
    void OnOrder(ValueList args)
    {
        BookPayments(); // what is paid counts
        Order(args.GetString(1, ""), args.GetString(2, ""));
    }

    /// <summary>The player's client goes on with paying, or hears why it can't.</summary>
    internal void Order(string productId, string token)
    {
        var product = World.Tables.Get<PayProductData>().GetTemplate(productId, allowNull: true);
        var refusal = product is null ? EM_PAY_ORDER_RESULT_DISCARD : WhyNotOrder(product, token);
        if (product is null || refusal != EM_PAY_ORDER_RESULT_SUCEED)
        {
            TellPayment(SC_SHOP_PAY_PRODUCT_ORDER_RSP, (int)refusal);
            return;
        }
        var order = World.PayOrders.Add(new(RandomNumberGenerator.GetHexString(16, lowercase: true), _client!.Account!.Name, Uid, product.ID, product.Price * product.Discount / 100, World.Milliseconds / 1000));
        TellPayment(SC_SHOP_PAY_PRODUCT_ORDER_RSP, (int)EM_PAY_ORDER_RESULT_SUCEED, order.Id, order.Product, "", order.Price, 0);
        BookPayments();
    }

    /// <param name="token">That of the own account: it says who will pay.</param>
    EmPayOrderResult WhyNotOrder(PayProductTpl product, string token) =>
        _client?.Account is not { } account || World.Accounts?.OwnerOf(token) != account.Name || !IsOpen(CRoleObject.AFMFunction.AFM_SHOP_PAY) ? EM_PAY_ORDER_RESULT_DISCARD
        : product.Limit > 0 && Bought(product, isEver: false) >= product.Limit ? EM_PAY_ORDER_RESULT_PURCHASED
        : EM_PAY_ORDER_RESULT_SUCEED;

    /// <summary>What was paid while nobody was there comes now, and what is still to be paid as soon as it is.</summary>
    [Ready]
    internal void BookPayments()
    {
        var orders = World.PayOrders.Of(Uid).Where(order => Record(PayRecord).FindText(0, order.Id) < 0).ToArray();
        foreach (var order in orders)
            if (order.IsPaid && World.Tables.Get<PayProductData>().GetTemplate(order.Product, allowNull: true) is { } product)
                Book(order, product);
        if (_awaitsPayment || !orders.Any(order => !order.IsPaid && order.Placed + OrderSeconds > World.Milliseconds / 1000))
            return;
        _awaitsPayment = true;
        World.After(SecondsToNextPayment, () =>
        {
            _awaitsPayment = false;
            if (IsOnline)
                BookPayments();
        });
    }

    void Book(PayOrder order, PayProductTpl product)
    {
        const int skipped = 6;
        var along = string.Join(',', ((string[])[product.Along, Bought(product, isEver: true) == 0 ? product.First : ""]).Where(static list => list.Length > 0));
        string Day(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).LocalDateTime.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        Record(PayRecord).AddRow(order.Id, Day(order.Placed), World.Date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture), product.ID, product.Items, along, order.Price);
        TellPayment(SC_SHOP_PAY_PRODUCT_RECIVE_NOT, [0, 0, product.ID, .. Enumerable.Repeat((object)0, skipped), order.Id]);
        GiveThings(along.Length == 0 ? product.Items : $"{product.Items},{along}");
        Object.Set("TotalPay", Object.Float("TotalPay") + order.Price);
        AddVipExp(order.Price);
        Did(new Payment(product, order.Price));
    }

    /// <summary>Whoever pays treats the world: a red packet for all.</summary>
    [Deed]
    static void Treat(Player player, Payment payment)
    {
        const int copperForOne = 200, shares = 8;
        player.World.Leave(null, player.Name, Math.Max((int)payment.Price, 1) * copperForOne, shares, player.World.PacketText("35"));
    }

    /// <summary>Gold comes back for what was paid earlier.</summary>
    [Command("refund GOLD")]
    void Refund(int gold)
    {
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GMCC, (int)GmccS2CMsg.GMCC_S2C_PAYED_REBATE_NOTIFY, gold, (int)MessageHandler.PayRebateType.NEW);
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, gold);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GMCC, (int)GmccS2CMsg.GMCC_S2C_PICK_PAYED_REBATE, 0);
    }

    /// <summary>As if the account service had told of it.</summary>
    [Command("pay PRODUCT")]
    void PayByLine(string product)
    {
        if (World.Tables.Get<PayProductData>().GetTemplate(product, allowNull: true) is not { } row)
            throw new ArgumentException($"there is no product {product}");
        Book(new(RandomNumberGenerator.GetHexString(16, lowercase: true), "", Uid, product, row.Price * row.Discount / 100, World.Milliseconds / 1000), row);
    }
}
