/*
 * Trades goods for silver at a rate that moves with World.Market, and exchanges one currency for
 * another. The request handlers read the arguments and leave buying and selling to BuyGoods and
 * SellGoods, which make all their checks before they change anything and return the code that the
 * client is told. Two tallies follow a trade: the role's own record, which holds the daily limits
 * and is emptied on a new day, and World.Market, which is told of purchases as positive counts and
 * of sales as negative ones.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.C2S_Commerce_Sub_Msg;
using static Vela.Client.MessageDefine.CommerceOptResult;
using static Vela.Client.MessageHandler.EmCommerceResult;

namespace Vela.Server;

public partial class Player // trades at the market, and changes money
{
    const string MarketRecord = DataViewRecordNameDefine.CommerceRecordData;
    /// <summary>
    /// Column numbers in the market record, where column 0 is the good. They must keep the order of
    /// DeclareMarket and of the new row in CountToday.
    /// </summary>
    const int BoughtGoods = 1, SoldGoods = 2;

    /// <summary>It has asked for the prices in this scene.</summary>
    internal bool WatchesMarket { get; private set; }

    // The good, how many were bought today, and how many sold.
    [Schema]
    static void DeclareMarket(ServerSchema schema) => schema.AddRecord(MarketRecord, OUTER_TYPE_STRING, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    /// <summary>
    /// Watching starts anew on each entry: it stays off until the client asks for the prices again.
    /// </summary>
    [Entering]
    void PrepareMarket()
    {
        WatchesMarket = false;
        _ = Record(MarketRecord);
        if (HasClient)
            _ = World.Market; // its prices move from now on
    }

    [NewDay]
    void RenewMarket() => Record(MarketRecord).Clear();

    /// <summary>
    /// A good without a row hasn't been traded today and counts as 0.
    /// </summary>
    int CountedToday(string good, int column) => Record(MarketRecord).FindText(0, good) is >= 0 and var row ? Record(MarketRecord).GetRow(row)!.GetInt32(column, 0) : 0;

    /// <summary>
    /// Adds to the good's row, or makes one with the other column at 0, so a good bought and sold
    /// on one day has both tallies in one row.
    /// </summary>
    void CountToday(string good, int column, int count)
    {
        var record = Record(MarketRecord);
        if (record.FindText(0, good) is >= 0 and var row)
            record.SetInt(row, column, record.GetRow(row)!.GetInt32(column, 0) + count);
        else
            record.AddRow(good, column == BoughtGoods ? count : 0, column == SoldGoods ? count : 0);
    }

    /// <summary>
    /// Null for text that is no number as well as for a number without a row; both trades answer
    /// that with EM_COMMERCE_RESULT_INVAILD_ID.
    /// </summary>
    CommerceItemTpl? MarketGood(string id) => int.TryParse(id, out var number) ? World.Tables.Get<CommerceItemData>().GetTemplate(number, allowNull: true) : null;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, CS_SHOP_COMMERCE_LIST)]
    void OnAskForPrices(ValueList args)
    {
        WatchesMarket = true;
        TellPrices();
    }

    internal void TellPrices()
    {
        var goods = World.Tables.Get<CommerceItemData>().GetData().ToArray();
        // After the two leading values come pairs of id and rate, so two goods make 2 + 2 * 2 = 6
        // values.
        TellPayment(SC_SHOP_COMMERCE_LIST_DATA, [World.Market.NextMove, goods.Length, .. goods.SelectMany(good => (object?[])[good.ID.ToString(), World.Market.RateOf(good.ID)])]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, CS_SHOP_COMMERCE_BUY)]
    void OnBuyGoods(ValueList args)
    {
        var (id, count) = (args.GetString(1, ""), args.GetInt32(2, 0));
        var result = BuyGoods(id, count);
        TellPayment(SC_SHOP_COMMERCE_BUY_RESULT, result == EM_COMMERCE_RESULT_SUCCEED ? [(int)result, id, count] : [(int)result]);
    }

    MessageHandler.EmCommerceResult BuyGoods(string id, int count)
    {
        if (!IsOpen(CRoleObject.AFMFunction.AFM_COMMERCE))
            return EM_COMMERCE_RESULT_NOT_OPEN_LEVEL;
        if (MarketGood(id) is not { } good || count < 1)
            return EM_COMMERCE_RESULT_INVAILD_ID;
        // With a limit of 10 and 7 bought today, 3 still pass and 4 don't.
        if (count > good.PurchaseAbleNum - CountedToday(id, BoughtGoods))
            return EM_COMMERCE_RESULT_PURCHASE_OVER;
        // Room is checked before paying, as the result of Give below isn't looked at.
        if (RoomFor(id) < count)
            return EM_COMMERCE_RESULT_BAG_FULL;
        // Paying is the last check because it is also the first change: a refusal further up
        // leaves nothing to give back.
        if (!AddMoney(MoneyRecordData.CapitalType.CAPITAL_TSILVER, -TradeRules.BuyPrice(good.ItemPrice, World.Market.RateOf(good.ID), count)))
            return EM_COMMERCE_RESULT_LACK_MONEY;
        Give(id, count, isTold: false); // the client shows it
        CountToday(id, BoughtGoods, count);
        World.Market.Count(good.ID, count);
        Did(new Trying("market"));
        return EM_COMMERCE_RESULT_SUCCEED;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, CS_SHOP_COMMERCE_SELL)]
    void OnSellGoods(ValueList args) => TellPayment(SC_SHOP_COMMERCE_SELL_RESULT, (int)SellGoods(args.GetString(1, ""), args.GetInt32(2, 0)));

    MessageHandler.EmCommerceResult SellGoods(string uniqueId, int count)
    {
        if (!IsOpen(CRoleObject.AFMFunction.AFM_COMMERCE))
            return EM_COMMERCE_RESULT_NOT_OPEN_LEVEL;
        // Selling names a stack in the bag by its unique id, not a good; the good follows from the
        // stack's Config.
        if (FindInBag(uniqueId) is not { } stack || count < 1 || count > stack.Int("Amount"))
            return EM_COMMERCE_RESULT_LACK_ITEM;
        var id = stack.Text("Config");
        if (MarketGood(id) is not { } good)
            return EM_COMMERCE_RESULT_INVAILD_ID;
        if (count > good.SaleAbleNum - CountedToday(id, SoldGoods))
            return EM_COMMERCE_RESULT_SALE_OVER;
        Take(stack, count);
        // SellPrice is for one piece and is multiplied here, while BuyPrice takes the count
        // itself.
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_TSILVER, TradeRules.SellPrice(good.ItemPrice, World.Market.RateOf(good.ID), Constant("ENV_VALUE_COFC_SALE_REBATE")) * count);
        CountToday(id, SoldGoods, count);
        World.Market.Count(good.ID, -count);
        Did(new Trying("market"));
        return EM_COMMERCE_RESULT_SUCCEED;
    }

    /// <summary>The prices move now, or that of one good becomes so many percent dearer than usual.</summary>
    [Command("prices [GOOD] [PERCENT]")]
    void MovePrices(int good = 0, int percent = 0)
    {
        // Without a good all prices move. Otherwise "prices 7 20" sets good 7 to 0.2, and leaving
        // out the percentage sets it to 0.
        if (good == 0)
            World.Market.Move();
        else
            World.Market.Set(MarketGood(good.ToString())?.ID ?? throw new ArgumentException($"the market has no {good}"), percent / 100f);
    }

    // Changing money

    [Request(CustomHeader.CLIENT_CUSTOMMSG_EXCHANGE_CAPITAL)]
    void OnExchange(ValueList args)
    {
        var amount = args.GetInt64(1, 0);
        // An unknown exchange or an amount outside 1 to int.MaxValue gets no answer.
        if (World.Tables.Get<CapitalExchangeData>().GetTemplate(args.GetInt32(0, 0), allowNull: true) is not { } row || amount < 1 || amount > int.MaxValue)
            return;
        var (given, gained) = (MoneyOf(row.SrcCapital), MoneyOf(row.DesCapital));
        if (!AddMoney(given, -amount))
        {
            Notify(TooLittleMoney);
            return;
        }
        // The rate is what one unit given brings: 100 at a rate of 10 become 1000.
        AddMoney(gained, amount * row.ExchangeRate);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CAPITAL_EXCHANGE_SUC, (int)given, (int)gained);

        static MoneyRecordData.CapitalType MoneyOf(string name) => UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name));
    }
}
