namespace Vela.Client.Tests.Util;

public class ServerClockTests
{
    [TearDown]
    public void Live() => Clock.UseRealTime();

    [Test]
    public void TheGameCountsByTheServersTime()
    {
        const long ServerSeconds = 1_700_000_000;
        Clock.UseSteps(new DateTime(2001, 2, 3)); // a device that is decades behind
        var corrections = 0;
        UserDelegate.OnCallBack count = _ => corrections++;
        UtilTools.CorrectionTime.AppendCalls(count);
        UtilTools.CorrectLocalTime(ServerSeconds, pServerTicks: 5000);
        Clock.Step(2);

        Assert.That((UtilTools.GetTotleSeconds(), UtilTools.GetSconds(), UtilTools.ServerNowTicks()), Is.EqualTo((ServerSeconds + 2, ServerSeconds + 2, 7000L)));
        Assert.That(UtilTools.GetLocalDataTime().ToUniversalTime(), Is.EqualTo(DateTimeOffset.FromUnixTimeSeconds(ServerSeconds + 2).UtcDateTime));
        UtilTools.CorrectLocalTime(ServerSeconds, pServerTicks: 0);
        Assert.That((UtilTools.GetTotleSeconds(), corrections), Is.EqualTo((ServerSeconds, 2)));
        UtilTools.CorrectionTime.RemoveCalls(count);
    }
}
