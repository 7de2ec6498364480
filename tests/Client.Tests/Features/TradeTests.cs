/*
 * Tests trading at three levels: the bare arithmetic of TradeRules, whole trades between a client
 * and its server, and the tables behind the prices. TradeRulesTests needs no game. TradeTests has
 * a player in the world and acts through Do; purchases and sales get through only after Grow. What
 * counts in the end is the money, the bag and the stall records on the client's Role once the
 * server has answered.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Features;

public class TradeRulesTests
{
    /// <summary>
    /// In single precision 100 * 1.05 comes to 104.99999 and loses its fraction, while 100 * 1.15
    /// rounds back to 115. The third case shows when the part is dropped: 3 at half off is 1.5,
    /// three of them 4.5, so 4; cutting each piece first would give 3. The last total doesn't fit
    /// an int.
    /// </summary>
    [TestCase(100, .05f, 1, 104, Description = "1.05 is a little less in single precision")]
    [TestCase(100, .15f, 1, 115)]
    [TestCase(3, -.5f, 3, 4)]
    [TestCase(2_000_000_000, 0, 10, 20_000_000_000)]
    public void TheMarketDropsPartsOfACoin(int price, float rate, int count, long total) => Assert.That(TradeRules.BuyPrice(price, rate, count), Is.EqualTo(total));

    /// <summary>
    /// Five in a hundred of price times count, kept between 100 and 5000. 3000 gives 150, but .05f
    /// is a hair above .05, so rounding up would make 151. 100 gives 5 and is lifted to 100;
    /// 1,000,000 gives 50,000 and is cut to 5000.
    /// </summary>
    [TestCase(1000, 3, 150, Description = "not 151")]
    [TestCase(100, 1, 100)]
    [TestCase(1_000_000, 1, 5000)]
    [TestCase(2_000_000_000, 99, 5000)]
    public void AStallCostsAShareWithinBounds(int price, int count, int fee) => Assert.That(TradeRules.Fee(.05f, price, count, 100, 5000), Is.EqualTo(fee));

    /// <summary>
    /// The tax comes off the whole sum before the fraction is dropped: 999 * 0.92 is 919.08, so
    /// 919, while taxing piece by piece would give 3 * 306 = 918. A single coin would fall to 0 and
    /// is lifted to 1; a negative tax counts as none.
    /// </summary>
    [TestCase(333, 3, .1f - .02f, 919)]
    [TestCase(10, 1, .1f, 9)]
    [TestCase(1, 1, .1f, 1, Description = "nobody sells for nothing")]
    [TestCase(2_000_000_000, 2, .1f, 3_600_000_000)]
    [TestCase(10, 1, -.1f, 10, Description = "no right makes a tax a gift")]
    public void TheSellerGetsWhatTheTaxLeaves(int price, int count, float tax, long income) => Assert.That(TradeRules.Income(price, count, tax), Is.EqualTo(income));
}

/// <summary>Buying from other players and selling to them, the market, and changing money.</summary>
public class TradeTests : InWorldTests
{
    const long Finds = 4_000_003, Swords = 1_000_001;
    const string Fang = "200012", Honey = "225001";

    static TradingPanel Panel => UIManager.GetPanelScript<TradingPanel>()!;

    /// <summary>
    /// Without these functions the market turns the player away, as TheMarketStaysClosedToTheYoung
    /// and the first request in TheMarketRefusesAndNothingChanges show.
    /// </summary>
    void Grow()
    {
        foreach (var function in (int[])[13, 14])
            Do($"function {function}");
    }

    void Answer(params Args arguments) => Do(() => ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_AUCTION, arguments));

    /// <summary>
    /// One stall as eight values, in the order the client reads them. The 5 and the 2 become num
    /// and sellNum, so three are left; pack may carry color and stars as JSON.
    /// </summary>
    static object?[] Entry(long id, string item, int price, string pack = "") => [id, item, price, 5, 2, pack, 0L, 1];

    [Test]
    public void AnAnswerForSeveralKindsShowsOnlyTheOneThatWasAskedFor()
    {
        Do(() => MessageHandler.OnLogicAuctionInfo(Finds));
        Answer([1, 99, .. Entry(7, "200011", 3), .. Entry(8, "11010001", 30, """{"props":{"ColorLevel":2,"Star":2}}"""), .. Entry(9, Fang, 5), 10L, "200011"]); // more than there is, and the last one cut off
        // Stalls 7 and 9 are of the kind asked for and come into the list; the sword between them
        // lands under its own kind, with color and stars from its pack. The half entry leaves no
        // trace.
        Assert.That(Role.auctionItemList.Select(static item => (item.id, item.price, item.num - item.sellNum, item.color)), Is.EqualTo(new[] { (7L, 3, 3, 1), (9L, 5, 3, 1) }));
        Assert.That(Role.auctionItemDic[Swords].Select(static item => (item.color, item.star)), Is.EqualTo(new[] { (2, 2) }));
    }

    [Test]
    public void WhatNobodyTradesIsLeftOutAndLogged()
    {
        Do(() => MessageHandler.OnLogicAuctionInfo(Finds));
        Answer([1, 2, .. Entry(7, "200005", 3), .. Entry(9, Fang, 5)]);
        Assert.That(Role.auctionItemList.Select(static item => item.id), Is.EqualTo(new[] { 9L }));
        Assert.That(_game.TakeErrors(), Has.One.Contains("AuctionItem has no row 200005_3"));
    }

    [Test]
    public void TheMarketStaysClosedToTheYoung()
    {
        Do(() => UIManager.CreatePanel<TradingPanel>(), 1);
        Assert.That((UIManager.HasPanel<TradingPanel>(), TimerManager.IsHaveTimer("AuctionTimer")), Is.EqualTo((false, false)));
        Do(UIManager.GetPanelScript<SystemPrompt>()!.HideSelf);
    }

    [Test]
    public void ALineThatBreaksBeforeTheAnswerLosesAndDoublesNothing()
    {
        Grow();
        Do("money 2 100");
        Do(() => MessageHandler.OnLogicAuctionInfo(Finds));
        var tails = Role.auctionItemList.First(static item => item.price == 3);
        Do(() => MessageHandler.OnLogicBuyAuction(tails.id, 2), .05);
        _game.Network.Cut();
        _game.Run(2);
        _game.RunUntil(static () => Role is { IsRoleReady: true }, seconds: 60);
        _game.Run(1);
        // Holds whichever way the purchase went: 100 + 3 * 0 if it was lost, 94 + 3 * 2 if the
        // server had carried it out. Half a trade, such as money gone and nothing in the bag,
        // breaks the sum.
        Assert.That(Role.moneyData.MTSilver + 3 * Role.GetItemCountByItemId("200011"), Is.EqualTo(100));
        // The list is asked for again after the new login, because the market's own count must
        // agree with the bag too: 0 and 0, or 2 and 2.
        Do(() => MessageHandler.OnLogicAuctionInfo(Finds));
        Assert.That(Role.auctionItemList.First(static item => item.price == 3).sellNum, Is.EqualTo(Role.GetItemCountByItemId("200011")));
    }

    /// <summary>At first rare things only show themselves. The chat has a link to the market.</summary>
    [Test]
    public void TheSellerHearsWhenARareThingCanBeBought()
    {
        const string book = "200013";
        bool IsTold() => (ChatModule.GetShowList(ChatType.World) ?? []).Any(static line => line.text.Contains("<url=4,AuctionPanel>"));
        Grow();
        Do($"give {book} 1");
        Do("money 0 10000");
        Do(() => Role.PutOn(1, ServerRole.Bag.Items.Last(static thing => thing.Text("Config") == book).Text("UniqueID"), 30, 1));
        Assert.That((Role.auctionSellingRecordData.GetData().Count, IsTold()), Is.EqualTo((1, false)));
        // Ends the time in which rare things are merely on show. Until then the stall is in the
        // seller's record, but the chat has no line about it.
        Do("stalls shown");
        Assert.That(IsTold());
    }

    [Test]
    public void SevenOutOfTwoStacksAreTheBoundOnesFirst()
    {
        Grow();
        Do($"bound {Honey} 5");
        Do($"give {Honey} 4");
        Do(() => MessageHandler.OnRequestCommerceList());
        // The answer to OnRequestCommerceList fills serList, so the price can be worked out only
        // now, and for one piece before the first sale.
        var price = TradeRules.SellPrice(CommerceItemData.GetTpl(int.Parse(Honey))!.ItemPrice, Role.serList[Honey], 1);
        var sold = 7;
        foreach (var stack in Role.GetUIDsByItemId(Honey, sold))
        {
            // Nine are held, five bound and four not. The bound stack comes first and gives min(7,
            // 5) = 5, the other min(2, 4) = 2, which leaves one unbound stack of 2. Both requests
            // go out before the game runs again.
            var some = Math.Min(sold, stack.StackNumber);
            MessageHandler.OnRequestSellCommerceItem(stack.uniqueId, some);
            sold -= some;
        }
        _game.Run(.5);
        Assert.That((Role.GetPackageItemData().GetListByItemId(Honey).Select(static item => (item.bLock, item.StackNumber)).Single(), Role.moneyData.MTSilver, Role.commerceRecordData.GetValue(Honey).sellCount),
            Is.EqualTo(((false, 2), 7 * price, 7)));
    }

    [Test]
    public void TwoQuickTapsAreOneTrade()
    {
        Grow();
        Do("money 2 500");
        Do(() => UIManager.CreatePanel<TradingPanel>(), 1);
        Do(Panel.uiComBind!.Get<Button>("CommerceTab")!.onClick.Raise, 1);
        var pages = Panel.uiComBind.Get<UICommonBind>("CommerceView")!;
        var (buy, sell) = (pages.Get<SceneObject>("page_Buy")!.Get<UICommonBind>()!.Get<Button>("btn_BuyItem")!, pages.Get<SceneObject>("page_Sell")!.Get<UICommonBind>()!.Get<Button>("btn_BuyItem_Sell")!);
        for (var trade = 1; trade <= 2; trade++)
        {
            // The first press doesn't let the game run, so the second comes before the answer to
            // it. One piece per pair shows that the second was dropped, and the next round that
            // the button works again.
            buy.onClick.Raise();
            Do(buy.onClick.Raise);
            Assert.That(Role.GetItemCountByItemId(Honey), Is.EqualTo(trade));
        }
        Do(() => pages.Get<UIToggle>("tog_Sell")!.SwitchToggleOn());
        sell.onClick.Raise();
        Do(sell.onClick.Raise);
        Assert.That(Role.GetItemCountByItemId(Honey), Is.EqualTo(1));
        Do(Panel.HideSelf);
    }

    [Test]
    public void TheMarketRefusesAndNothingChanges()
    {
        Do($"give {Honey} 20");
        Do("money 2 100");
        var uid = Role.GetPackageItemData().GetListByItemId(Honey)[0].uniqueId;
        Do(() => MessageHandler.OnRequestBuyCommerceItem(Honey, 1)); // too young
        Grow();
        var draught = Role.GetPackageItemData().GetListByItemId("200001")[0].uniqueId;
        foreach (var (id, count) in ((string, int)[])[(Honey, 0), (Honey, -1), (Honey, 11), (Honey, int.MaxValue), (Honey, 9), ("200001", 1), ("honey", 1)])
            Do(() => MessageHandler.OnRequestBuyCommerceItem(id, count), .1);
        // Eleven are refused although twenty are held, and 21 because they aren't there; the
        // draught and the empty id are turned away as well.
        foreach (var (id, count) in ((string, int)[])[(uid, 0), (uid, -3), (uid, 11), (uid, 21), (draught, 1), ("", 1)])
            Do(() => MessageHandler.OnRequestSellCommerceItem(id, count), .1);
        Assert.That((Role.GetItemCountByItemId(Honey), Role.moneyData.MTSilver), Is.EqualTo((20, 100)));
    }

    [Test]
    public void ExchangingSpendsWhatItShows()
    {
        Do("money 1 30");
        Do(() => UIManager.CreatePanel<ExchangePanel>(true, [CapitalType.CAPITAL_COPPER]));
        var names = UIManager.GetPanelScript<ExchangePanel>()!.uiComBind!;
        void Give(int digit)
        {
            Do(names.Get<Button>("UIInputField")!.onClick.Raise);
            Do(() => UIManager.GetPanelScript<NumInputPanel>()!.Input(digit));
            Do(UIManager.GetPanelScript<NumInputPanel>()!.HideSelf);
        }
        Give(5);
        Assert.That((names.Get<Text>("Placeholder")!.text, names.Get<Text>("NextNum")!.text), Is.EqualTo(("5", "500")));
        // The panel is already open, so this switches it to silver and must forget the 5. The kind
        // comes as an int here and as an enum value above; boxed, these are different types, and
        // the panel has to read both.
        Do(() => UIManager.CreatePanel<ExchangePanel>(true, [(int)CapitalType.CAPITAL_TSILVER])); // as a link does
        Do(names.Get<Button>("sure")!.onClick.Raise);
        Assert.That(Role.moneyData.MGold, Is.EqualTo(30), "nothing is entered yet");
        Give(4);
        names.Get<Button>("sure")!.onClick.Raise();
        Do(names.Get<Button>("sure")!.onClick.Raise, 1);
        Assert.That((Role.moneyData.MGold, Role.moneyData.MTSilver, Role.moneyData.MCopper, UIManager.HasPanel<ExchangePanel>()), Is.EqualTo((26, 40, 1000, false)));
        foreach (var (row, amount) in ((int, long)[])[(4, 0), (4, -5), (4, 27), (99, 1), (4, long.MaxValue)])
            Do(() => MessageHandler.OnLogicExchange(row, amount), .1);
        Assert.That((Role.moneyData.MGold, Role.moneyData.MTSilver), Is.EqualTo((26, 40)));
    }

    /// <summary>Whoever buys something with one kind of money, sells it, and changes what it brings, must not have more than before.</summary>
    [Test]
    public void NobodyGetsRichByGoingRound()
    {
        var tables = _game.Server.World.Tables;
        var (items, tax) = (tables.Get<AuctionItemData>(), GameConfigManager.GetFloatVal("ENV_VALUE_AUCTION_TRANS_RATE"));
        int Rate(CapitalType from, CapitalType to) => Role.GetExchangeRatio((int)from, (int)to)!.ExchangeRate;
        var copperForSilver = Rate(CapitalType.CAPITAL_TSILVER, CapitalType.CAPITAL_COPPER);
        // One and a half times the lowest price, in whole coins (3 gives 4). Ninety-nine are sold
        // together and the sum divided by 99, so that the dropped fraction hardly counts and the
        // result is close to the best a seller can get.
        decimal Income(AuctionItemTpl row) => TradeRules.Income(row.TradPriceMin * 3 / 2, 99, tax) / 99m; // what scripted players pay at most
        Assert.Multiple(() =>
        {
            // The second number is how much copper a coin of that shop is worth, so that both
            // shops can be held against what the bag pays.
            foreach (var (shop, worth) in ((MessageDefine.ShopType, int)[])[(MessageDefine.ShopType.SHOP_TYPE_COPPER, 1), (MessageDefine.ShopType.SHOP_TYPE_SLIVER, copperForSilver)])
                foreach (var id in ((IShopRules)tables.Find(ShopRules.Of((int)shop).Table!)!).Rules.SelectMany(static rule => rule.sDropID.Split(',')))
                {
                    var good = tables.Get<ShopGoodData>().GetTemplate(id)!;
                    var info = UtilsItem.GetItemInfo(good.Item, good.Color)!;
                    var price = ShopRules.Price(good.Price, good.Discount) * worth;
                    Assert.That(info.iSellPrice, Is.LessThanOrEqualTo(price), $"{good.ID}, sold in the bag");
                    if (items.Find(good.Item, info.iColorLevel, tables.Get<EquipData>()) is { } row)
                        Assert.That(Income(row) * copperForSilver, Is.LessThanOrEqualTo(price), $"{good.ID}, sold to players");
                }
            foreach (var sample in tables.Get<AuctionSampleData>().GetData())
                Assert.That(Income(items.Find(sample.Item, sample.Color, tables.Get<EquipData>())!), Is.LessThanOrEqualTo(sample.Price), $"what {sample.Seller} sells: {sample.Item}");
            foreach (var good in tables.Get<CommerceItemData>().GetData())
                Assert.That(UtilsItem.GetItemInfo(good.ID.ToString(), 0)!.iSellPrice, Is.LessThan(TradeRules.BuyPrice(good.ItemPrice, TradeRules.LowestRate) * copperForSilver), $"the market's {good.ID}");
            // Gold changed by way of silver must not bring more copper than gold changed directly:
            // with 10 silver or 100 copper for a gold, a silver may bring 10 copper at most.
            Assert.That(Rate(CapitalType.CAPITAL_GOLD, CapitalType.CAPITAL_TSILVER) * copperForSilver, Is.LessThanOrEqualTo(Rate(CapitalType.CAPITAL_GOLD, CapitalType.CAPITAL_COPPER)));
        });
    }

    /// <summary>Each kind has a name, a picture and something to sell.</summary>
    [Test, ChangesNothing]
    public void ShelvesAreLabelled()
    {
        foreach (var row in TemplateManager.GetTemplateData<AuctionClientData>()!.GetAll())
            foreach (var kind in row.Kinds)
                Assert.That((UtilsProp.GetItemInfoByTradeCate(kind) is null, TextManager.Local($"{row.Str}{kind}").Length == 0), Is.EqualTo((false, false)), $"{kind}");
        // Pets are looked up in a table of their own. Other rows need an item that takes the row's
        // color; if there is none, null equals no color and the row fails.
        foreach (var row in TemplateManager.GetTemplateData<AuctionItemData>()!.GetAll())
            Assert.That(row.ItemType == (int)AuctionItemType.AIT_PET_ITEM ? PetConfigData.GetTpl(int.Parse(row.itemId)) is not null : UtilsItem.GetItemInfo(row.itemId, row.itemColor)?.iColorLevel == row.itemColor, row.ID);
    }

    [TestCase(0, false)]
    [TestCase(25, true, Description = "blue, with five stars")]
    public void APieceHasThePowerThatItsCardTellsAndStarsThatAddToTheGainAreNamed(int quality, bool hasStars)
    {
        const string sword = "11010001"; // she wears a plain one
        var piece = (EquipItemInfo)UtilsItem.GetItemInfo(sword, quality)!;
        var power = UtilsProp.GetEquipBattleAbility(piece);
        var told = UtilsItem.DescribeWorth(piece, power);
        Assert.That((told.Contains($" {power},"), told.Contains("stars")), Is.EqualTo((true, hasStars)));
    }
}
