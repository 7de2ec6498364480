using Vela.Client.Tests.Login;

namespace Vela.Client.Tests.App;

public class PaymentTests : InWorldTests
{
    const string Waiting = "BuyingTimerCountDown";

    static void Order(string? id, float price, Dictionary<string, object?>? more = null) =>
        PlatformUtils.PayOrder(id, "p6", "Sixty coins", price, 2, "7", "Ann", "1", "Test", "3", price, more, null);

    [Test]
    public void AnOrderTellsWhatIsBoughtAndByWhom()
    {
        var told = "";
        var usual = HostBridge.Exchange(HostBridge.SDKMiddleware, "pay", args => told = (string)args[0]!);
        Order("o1", .99f, new() { ["extra"] = "x", ["realname"] = 1, ["roleName"] = "Anna" });
        Assert.That(told, Is.EqualTo("""
            {"orderId":"o1","amount":"1.98","productId":"p6","productName":"Sixty coins","productPrice":"0.99","productCount":"2","sdkUid":"","sRemark":"","roleId":"7","roleName":"Anna","gameId":"3","serverId":"1","serverName":"Test","spayAmount":"0.99","extra":"x","realname":"1"}
            """));
        Order(" ", 6);
        HostBridge.Exchange(HostBridge.SDKMiddleware, "pay", usual);
        Assert.That(told, Does.Match("""^{"orderId":"20300101\d{10}","amount":"12","""));
    }

    [TestCase(true, "OnPayResult:0")]
    [TestCase(false, "OnPayResult:1")]
    public void NobodyWaitsOnceThePlayerHasAnswered(bool pays, string logged)
    {
        using var log = new LogLines();
        LogHelper.logLevel = LogLevel.Debug;
        TimerManager.AddTimerCount(Waiting, 30, static (_, _) => { });
        UIManager.OpenUILoadingPanel("…", 30);
        _game.Run(.5);
        Order(null, 6);
        var question = SystemPrompt.Current!;
        Assert.That(question.content, Does.Contain("Sixty coins for 12").And.Contain("no real money"));
        (pays ? question.callback_ok : question.callback_cancel)!(question);
        _game.Run(.3);
        Assert.That((UIManager.GetPanelScript<UILoadingPanel>()?.isShowing, TimerManager.IsHaveTimer(Waiting)), Is.EqualTo(((bool?)false, false)));
        Assert.That(log.Take(), Has.Member(logged));
    }
}
