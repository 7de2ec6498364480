/*
 * Checks buying from the price rules up to the shop pages and the dialog, with the server as the
 * last judge. Offer puts a single good before the player, Press and Shown work the dialog, and
 * calls to MessageHandler go past it to see what the server itself refuses. Setting IsQuiet holds
 * answers back, to show what happens while they are late. The last class plays the server's part
 * itself, so goods arrive just when the test sends them.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Features;

/// <summary>Prices and numbers at the edge, news that come late, and what the server doesn't sell.</summary>
public class ShopTests : InWorldTests
{
    const string Draught = "200001", Whetstone = "200021", Coat = "12010001";
    const int Copper = (int)MessageDefine.ShopType.SHOP_TYPE_COPPER, Gold = (int)MessageDefine.ShopType.SHOP_TYPE_GOLD;
    /// <summary>
    /// These are the goods' numbers within their shop, not item ids, and they mean something only
    /// together with the shop.
    /// </summary>
    const int DraughtAt = 1, GreatDraughtAt = 2, StudyAt = 6, CoatAt = 9, GemForVipAt = 8;

    /// <summary>
    /// A panel that exists but is hidden counts as no dialog. It is looked up anew at each use, so
    /// null also tells that a purchase has closed it.
    /// </summary>
    static ItemBuyPanel? Dialog => UIManager.GetPanelScript<ItemBuyPanel>() is { isShowing: true } panel ? panel : null;

    /// <summary>
    /// The tests read the goods and the purse right away, so they wait until the first lists have
    /// come.
    /// </summary>
    [SetUp]
    public void Wait() => _game.RunUntil(() => Role.mShopGoods.ContainsKey(ShopPage.GoldShop));

    void Offer(ShopGoodItemParam good)
    {
        UIManager.CreatePanel<ItemBuyPanel>(true, [good]);
        _game.RunUntil(static () => Dialog is not null);
    }

    static void Press(string button) => Dialog!.uiComBind!.Get<Button>(button)!.onClick.Raise();
    static string Shown(string text) => Dialog!.uiComBind!.Get<Text>(text)!.text;

    /// <summary>
    /// 7 at 80 percent is 5.6: the list shows 6, the purse pays 5. Discounts above 100 and those
    /// that are no number count as 100. The last total is far beyond an int, so the sum has to be
    /// made in a long.
    /// </summary>
    [ChangesNothing]
    [TestCase(10, 100, 3, 30, 10)]
    [TestCase(100, 80, 3, 240, 80)]
    [TestCase(7, 80, 1, 5, 6, Description = "a list rounds up, the purse pays whole coins")]
    [TestCase(1000, 33.3f, 1, 333, 333)]
    [TestCase(10, 120, 1, 10, 10, Description = "no discount makes a thing dearer")]
    [TestCase(10, float.NaN, 1, 10, 10)]
    [TestCase(2_000_000_001, 100, 999, 1_998_000_000_999, 2_000_000_001)]
    public void PricesAreExact(int price, float discount, int count, long total, long shown) =>
        Assert.That((ShopRules.Price(price, discount, count), ShopRules.ShownPrice(price, discount)), Is.EqualTo((total, shown)));

    /// <summary>
    /// The smaller of stock and purse decides: 35 copper at 10 each pays for three, and 100 would
    /// pay for ten but five are there. No stock means 0 even after adding, and 999 is the most at
    /// once.
    /// </summary>
    [TestCase(5, 35, "btn_Max", 3)]
    [TestCase(5, 100, "btn_Max", 5)]
    [TestCase(5, 3, "btn_Max", 1, Description = "one shows what it costs")]
    [TestCase(0, 100, "btn_Add", 0)]
    [TestCase(9999, 20_000_000_000, "btn_Max", 999)]
    public void TheNumberKeepsToStockAndPurse(int stock, long purse, string button, int number)
    {
        // Adds the difference, so the purse holds exactly the wanted sum whatever the role began
        // with.
        Do(() => ServerRole.AddMoney(CapitalType.CAPITAL_COPPER, purse - Role.moneyData.MCopper));
        Offer(new() { limitNum = stock, costPrice = 10, discount = 100, capitalType = CapitalType.CAPITAL_COPPER });
        Press(button);
        Assert.That(Shown("txt_ItemNum"), Is.EqualTo(number.ToString()));
    }

    [Test]
    public void AQuickSecondClickBuysNothingMore()
    {
        Offer(new(Role.mShopGoods[ShopPage.TSilverShop].Single(static good => good.index == DraughtAt)));
        var buy = Dialog!.uiComBind!.Get<Button>("btn_Buy")!;
        // Both clicks come before the clock runs, when no answer can have arrived. The button
        // itself must be off after the first one, and 988 copper is the price of a single
        // purchase.
        for (var click = 0; click < 2; click++)
            if (buy.interactable)
                buy.onClick.Raise();
        _game.Run(1);
        Assert.That((Dialog is null, Role.GetItemCountByItemId(Draught), Role.moneyData.MCopper), Is.EqualTo((true, 6, 988)));
    }

    [Test]
    public void TheServerSellsOnlyWhatTheRoleMayHaveAndCanPay()
    {
        // With gold in the purse, the gem can't be refused for want of money.
        Do(() => ServerRole.AddMoney(CapitalType.CAPITAL_GOLD, 500));
        var before = (Role.moneyData.MCopper, Role.moneyData.MGold, ServerRole.Bag.Items.Count());
        // The requests go past the dialog's limits. 84 draughts at 12 copper come to 1008, just
        // over the 1000 at hand, and the largest int tests that the total doesn't wrap round into
        // something affordable. Shop 99 and number 99 don't exist.
        foreach (var (shop, good, count) in ((int, int, int)[])
            [(Copper, DraughtAt, 0), (Copper, DraughtAt, -5), (Copper, DraughtAt, 84), (Copper, DraughtAt, int.MaxValue), (Copper, GreatDraughtAt, 1), (Copper, StudyAt, 2), (Copper, 99, 1), (99, 1, 1), (Gold, GemForVipAt, 1)])
            Do(() => MessageHandler.OnLogicBuyShop(shop, good, count), .1);
        Assert.That((Role.moneyData.MCopper, Role.moneyData.MGold, ServerRole.Bag.Items.Count()), Is.EqualTo(before));

        Do(() => MessageHandler.OnLogicBuyShop(Copper, CoatAt, 1));
        // The second coat is refused, so 240 copper is paid once and 760 is left.
        Do(() => MessageHandler.OnLogicBuyShop(Copper, CoatAt, 1));
        Assert.That((Role.moneyData.MCopper, ServerRole.Bag.Items.Count(static item => item.Text("Config") == Coat)), Is.EqualTo((760, 1)), "there is one a day");
    }

    [Test]
    public void AnyShopThatHasATableSellsItsGoods()
    {
        const int silver = (int)MessageDefine.ShopType.SHOP_TYPE_SLIVER, honour = (int)MessageDefine.ShopType.SHOP_TYPE_AREAN;
        Do(() => ServerRole.AddMoney(CapitalType.CAPITAL_TSILVER, 100));
        UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.SilverShop]);
        // The page is filled only after it has been opened, and an entry may be there before its
        // goods are, so the wait asks for at least one.
        _game.RunUntil(static () => Role.mShopGoods.GetValueOrDefault(ShopPage.SiliverShop) is { Count: > 0 });
        var good = Role.mShopGoods[ShopPage.SiliverShop][0];
        Do(() => MessageHandler.OnLogicBuyShop(silver, good.index, 1));
        Assert.That((Role.GetItemCountByItemId(good.strID), Role.moneyData.MTSilver), Is.EqualTo((1, 100L - good.costNomal)));
        Do(() => MessageHandler.OnLogicQueryShop(honour)); // its feature brings the goods
    }

    /// <summary>Shops 98 and 99 share a page, and sell the same under the same number.</summary>
    [Test]
    public void AShopIsNotTakenForAnotherOneOfItsPage()
    {
        // Sends a list with a single good. The number says how many goods the message claims to
        // hold, which need not be true.
        void List(int shop, int number, int stock) =>
            Do(() => ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, 2, shop, 0, 0, 0, number, 1, Draught, 0, stock, 10, 0, 100f, 0), .1);
        List(98, 1, 5);
        List(99, int.MaxValue, 7); // more than it names
        // News for shop 98 while the page holds the goods of 99. Both use number 1, so without a
        // look at the shop the 7 would become a 4.
        Do(() => ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, 1, 98, 1, Draught, 4, 1), .1);
        Assert.That(Role.mShopGoods[ShopPage.OtherShop].Select(static good => (good.shopType, good.count)), Is.EqualTo(new[] { (99, 7) }));
        List(98, 1, 4);
        // Asked for the whole page, the role gives the goods of both shops, each with its own
        // stock.
        Assert.That(Role.GetShopGoods(ShopPage.OtherShop, 0, 0)!.Select(static good => (good.shopType, good.count)), Is.EqualTo(new[] { (98, 4), (99, 7) }));
    }

    [Test]
    public void WhoeverComesForAThingIsOfferedIt()
    {
        UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.TSilverShop, Whetstone]);
        _game.RunUntil(static () => Dialog is not null);
        Assert.That(Shown("txt_Name"), Does.Contain("Whetstone"));
        Dialog!.HideSelf();
        // The goods come in a second time, and the wish that opened the dialog must have been used
        // up by then.
        Do(() => MessageHandler.OnLogicQueryShop(Copper));
        Assert.That(Dialog, Is.Null, "once is enough");
    }

    /// <summary>This shop is asked for its goods only when its page opens, and the thing isn't on its first tab.</summary>
    [Test]
    public void WhoeverComesForAThingFindsItsTabWhenTheGoodsComeLate()
    {
        _game.IsQuiet = true;
        UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.BindGoldShop, "300101"]);
        // Two seconds without an answer: the wish must neither fail nor be forgotten while there
        // are no goods to look through.
        _game.Run(2);
        Assert.That(Dialog, Is.Null);
        _game.IsQuiet = false;
        _game.RunUntil(static () => Dialog is not null);
        Assert.That(Shown("txt_Name"), Does.Contain("Ruby"));
    }

    [Test]
    public void ARoleWithoutDraughtsOrdersSomeOnce()
    {
        ServerRole.Take(Draught, Role.GetItemCountByItemId(Draught));
        Do(() => ServerRole.Object.Set("HP", 50L), .5);
        _game.IsQuiet = true;
        // About three chances to order pass without an answer. One order of 120 copper leaves 880;
        // a repeated one would leave less.
        _game.Run(3); // it asks itself each second
        _game.IsQuiet = false;
        _game.Run(1);
        Assert.That(Role.moneyData.MCopper, Is.EqualTo(880));
    }

    [TestCase(1, "again for 20 gold?", true)]
    [TestCase(2, "no more", false)]
    public void TheServerOffersOneMoreTurn(int made, string text, bool canBuy)
    {
        // The fourth value is the number of turns already bought. After one, another is offered
        // for 20 gold; after two, there is nothing to decide and the cancel button is gone.
        Do(() => ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BUY_INFO, 15, 20, made, 2, 3), 1);
        var box = UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!;
        Assert.That(box.Get<Text>("content")!.text, Does.Contain(text));
        Assert.That(box.Get<Button>("cancel")!.sceneObject.activeInHierarchy, Is.EqualTo(canBuy));
        Do(box.Get<Button>("sure")!.onClick.Raise);
    }

    /// <summary>Shelves that are empty can be filled for gold: once a day without VIP.</summary>
    [Test]
    public void EmptyShelvesAreFilledForGold()
    {
        const int honour = (int)MessageDefine.ShopType.SHOP_TYPE_AREAN;
        const string insight = "200003";
        // Looks the good up anew each time, since an answer from the server may have replaced the
        // list.
        MessageDefine.GoodInfo Insight() => Role.mShopGoods[ShopPage.OtherShop].Single(static good => good.strID == insight);
        // Empties the shelf by buying the full count on it, then asks for a refill. The order
        // matters: the goods must be known before they can be counted and bought.
        void BuyAll()
        {
            Do(() => MessageHandler.OnLogicQueryShop(honour));
            Do(() => MessageHandler.OnLogicBuyShop(honour, Insight().index, Insight().count));
            Assert.That(Insight().count, Is.Zero);
            Do(() => MessageHandler.OnLogicRefreshShop(honour), 1);
        }
        Do(() => ServerRole.Object.Set("Level", 20));
        Do(() => ServerRole.AddMoney(CapitalType.CAPITAL_AREAN, 1000));
        // Brings the gold to exactly 50, so that the one refill for 20 leaves 30.
        Do(() => ServerRole.AddMoney(CapitalType.CAPITAL_GOLD, 50 - Role.moneyData.MGold));
        BuyAll();
        Do(UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise, 1);
        Assert.That((Insight().count, Role.moneyData.MGold), Is.EqualTo((5, 30L)));
        BuyAll();
        Assert.That(UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Text>("content")!.text, Does.Contain("no more"));
        // Sends the request as if the player had agreed, although the prompt offered nothing. The
        // limit must hold on the server too, so shelf and gold stay as they are.
        Do(() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BUY_INFO, [(int)MessageDefine.ShopBuyCountType.VIP_BUY_ARENA_REFRESH, honour]));
        Assert.That((Insight().count, Role.moneyData.MGold), Is.EqualTo((0, 30L)), "whoever asks all the same gets nothing");
    }
}

/// <summary>Another server answers when it likes, or not at all.</summary>
public class ShopsElsewhereTests : OwnServerTests
{
    /// <summary>Two shops sell the same for money of their own, and the other one's goods are known already.</summary>
    [Test]
    public void WhoeverIsLedToAShopPaysWithItsMoney()
    {
        const string draught = "200001";
        // Takes the first number for which the shop's own rule knows a good, so the test doesn't
        // depend on how the shop is laid out. A shop without any would fail here.
        void SellDraughts(MessageDefine.ShopType shop) =>
            Say(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, 2, (int)shop, 0, 0, 0, 1, Enumerable.Range(1, 999).First(number => ShopRules.Of((int)shop).Rule!(number) is not null), draught, 0, 5, 10, 0, 100f, 0);
        Tell(() => ServerRole.Object.Set("Level", 60));
        SellDraughts(MessageDefine.ShopType.SHOP_TYPE_GENIE);
        UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.AreanShop, draught]);
        // The other shop's draughts are known already and fit the wish by their id. A second
        // passes to show that they don't open the dialog.
        _game.Run(1);
        Assert.That(UIManager.HasPanel<ItemBuyPanel>(), Is.False);
        SellDraughts(MessageDefine.ShopType.SHOP_TYPE_AREAN);
        _game.RunUntil(UIManager.HasPanel<ItemBuyPanel>);
        // The icon has to be that of the shop the player was led to, even though the other one
        // sent its goods first.
        Assert.That(UIManager.GetPanelScript<ShopPanel>()!.uiComBind!.Get<UIImage>("img_CapitalIcon")!.spriteName, Is.EqualTo(UtilsItem.GetCapitalIcon(CapitalType.CAPITAL_AREAN)));
    }

    [Test]
    public void TheMarketIsAskedForItsPricesWheneverBuyingOrSellingOpens()
    {
        Do("function 13");
        Do("function 14");
        UIManager.CreatePanel<TradingPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<TradingPanel>() is { isShowing: true });
        var names = UIManager.GetPanelScript<TradingPanel>()!.uiComBind!;
        names.Get<Button>("CommerceTab")!.onClick.Raise();
        foreach (var (page, times) in new[] { ("tog_Sell", 2), ("tog_Buy", 3) })
        {
            names.Get<UICommonBind>("CommerceView")!.Get<UIToggle>(page)!.SwitchToggleOn();
            _game.Run(.3);
            // The count runs on from the start. One request has gone out before the loop, so
            // choosing Sell makes it two and going back to Buy makes it three.
            Assert.That(Times("CLIENT_CUSTOMMSG_COMMERCE ["), Is.EqualTo(times));
        }
    }
}
