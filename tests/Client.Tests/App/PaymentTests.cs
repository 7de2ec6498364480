/*
 * Checks a payment from the client's order to the goods in the player's bag. The first two tests
 * call PlatformUtils.PayOrder directly and play the publisher through HostBridge. The others tap a
 * product through MessageHandler, look up the order in the server's PayOrders and call Pay
 * themselves. They move the world on with _game.Run, since answers arrive only while it runs.
 */
namespace Vela.Client.Tests.App;

public class PaymentTests : InWorldTests
{
    const string Waiting = "BuyingTimerCountDown";

    /// <summary>
    /// The price goes in twice, as the price of one piece and as the amount to pay, and the count
    /// is 2. So .99 gives the amount "1.98", while "spayAmount" stays "0.99".
    /// </summary>
    static void Order(string? id, float price, Dictionary<string, object?>? more = null) =>
        PlatformUtils.PayOrder(id, "p6", "Sixty coins", price, 2, "7", "Ann", "1", "Test", "3", price, more, null);

    [Test]
    public void AnOrderTellsWhatIsBoughtAndByWhom()
    {
        var told = "";
        // Exchange returns the handler that was there, which is put back below.
        var usual = HostBridge.Exchange(HostBridge.SDKMiddleware, "pay", args => told = (string)args[0]!);
        // An extra entry with a known name replaces the value in its place, so "Ann" becomes
        // "Anna". Others are added at the end, and the number 1 is sent as the text "1".
        Order("o1", .99f, new() { ["extra"] = "x", ["realname"] = 1, ["roleName"] = "Anna" });
        Assert.That(told, Is.EqualTo("""
            {"orderId":"o1","amount":"1.98","productId":"p6","productName":"Sixty coins","productPrice":"0.99","productCount":"2","sdkUid":"","sRemark":"","roleId":"7","roleName":"Anna","gameId":"3","serverId":"1","serverName":"Test","spayAmount":"0.99","extra":"x","realname":"1"}
            """));
        // A blank id is replaced by the date and ten digits, and 6 times 2 is sent as "12",
        // without decimals.
        Order(" ", 6);
        HostBridge.Exchange(HostBridge.SDKMiddleware, "pay", usual);
        Assert.That(told, Does.Match("""^{"orderId":"20300101\d{10}","amount":"12","""));
    }

    [Test]
    public void NobodyWaitsOnceThePlayerHasDeclined()
    {
        TimerManager.AddTimerCount(Waiting, 30, static (_, _) => { });
        UIManager.OpenUILoadingPanel("…", 30);
        _game.Run(.5);
        Order(null, 6);
        var question = SystemPrompt.Current!;
        Assert.That(question.content, Does.Contain("Sixty coins for 6").And.Contain("no real money"));
        question.callback_cancel!(question);
        _game.Run(.3);
        // The panel must exist and be hidden, as null would not equal false here.
        Assert.That((UIManager.GetPanelScript<UILoadingPanel>()?.isShowing, TimerManager.IsHaveTimer(Waiting)), Is.EqualTo(((bool?)false, false)));

        UIManager.OpenUILoadingPanel("Connecting", 0); // the line was lost during the payment
        // The wait for the payment is over, so its late result must not close a panel that was
        // opened for something else.
        HostBridge.Send("OnPayResult", """{"result":"0"}""");
        Assert.That(UIManager.GetPanelScript<UILoadingPanel>()!.isShowing);
        UIManager.HideUILoadingPanel(isUI: false);
    }

    // From the order to what was bought. The account service is the test.

    PayOrders Orders => _game.Server.World.PayOrders;
    static long Gold => Role.moneyData.GetMoneyValueByType((int)MoneyRecordData.CapitalType.CAPITAL_GOLD);

    /// <summary>
    /// Signs in an account, whose ticket goes with the order, and taps the product twice within one
    /// wait. The role stays the same whatever the account, so "bob" gives a ticket that doesn't fit
    /// the role.
    /// </summary>
    void Order(string product, string account = "ann")
    {
        Do("level 10", 0);
        PayManager.mToken = _game.Server.Accounts.GiveTicket(_game.Server.Accounts.Login(account, "pw")!);
        _game.Run(.5);
        MessageHandler.OnLogicShopOrder(product);
        MessageHandler.OnLogicShopOrder(product); // a second tap
        _game.Run(.5);
    }

    [Test]
    public void WhatIsPaidComesOnce()
    {
        Order("gold300");
        Assert.That((Gold, Orders.Of(Role.mstrUid).Length), Is.EqualTo((0L, 1)), "ordered, and not paid");
        var order = Orders.Of(Role.mstrUid)[0].Id;
        // The calls run from left to right: bob is refused, ann pays, and paying again is still
        // answered with true. That the second one delivers nothing shows only in the gold below.
        Assert.That((Orders.Pay(order, "bob"), Orders.Pay(order, "ann"), Orders.Pay(order, "ann")), Is.EqualTo((false, true, true)));
        _game.Run(2);
        // 300 bought, 15 along with it and 300 for the first purchase make 615; a second delivery
        // would raise the sum or the count of 1.
        Assert.That((Gold, Role.payShopTotalList["gold300"].allNum), Is.EqualTo((300 + 15 + 300L, 1)), "with what comes along, and with the first one");
    }

    [Test]
    public void APaymentWaitsForWhoeverLosesTheLine()
    {
        Order("weeklyStones");
        _game.Network.Cut();
        Orders.Pay(Orders.Of(Role.mstrUid)[0].Id, "ann");
        // The client notices the cut only after a while. Without waiting for NONE first, the next
        // condition could still be true from before the cut.
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_NONE);
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING && ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(2);
        Assert.That(Role.GetItemCountByItemId("300102"), Is.EqualTo(1));
    }

    [Test]
    public void NobodyWaitsForEverForAnAnswer()
    {
        Order("nothing");
        MessageHandler.OnLogicShopOrder("gold300");
        _game.Network.Cut(); // before the server hears of it
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING && ObjectManager.mRole is { IsRoleReady: true });
        // The timer is what ends the wait, since the order was lost with the line and no answer to
        // it can come.
        _game.RunUntil(static () => !TimerManager.IsHaveTimer(Waiting));
        _game.Run(.5);
        Assert.That(UIManager.GetPanelScript<UILoadingPanel>()?.isShowing, Is.Not.True);
    }

    [Test]
    public void WhatThereIsOnceIsOrderedOnce()
    {
        // The gift is already bought when the order is tried, so no order may be made, and the
        // gift must be gone from what is offered.
        Do("pay thirdGift", 0);
        Order("thirdGift");
        Assert.That((Orders.Of(Role.mstrUid).Length, Role.IsBuyGift("thirdGift"), Role.payGiftInfo.Exists(static gift => gift.productId == "thirdGift")), Is.EqualTo((0, true, false)));
    }

    [Test]
    public void NobodyOrdersForAnotherAccount()
    {
        Order("gold300", account: "bob");
        Assert.That(Orders.Of(Role.mstrUid), Is.Empty);
    }
}
