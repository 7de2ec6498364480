using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // death
{
    [Test]
    public void WhoFallsBehindTheLoadingScreenIsAskedAllTheSame()
    {
        var ann = LogIn("Ann");
        ann.Requester.OnCreateRole(0, "Ann", 1, 1, 0);
        Run();
        ann.Requester.OnChooseRole("Ann");
        Run();
        Assert.That(Find("Ann").IsArriving, "nobody attacks her yet");
        _server.World.Console.Run("die", Find("Ann"));
        Run();
        ann.TakeCustoms();
        ann.Requester.OnReady();
        Run();
        Assert.That(ann.TakeCustoms().Any(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, ..]));
        Assert.That(Find("Ann").IsArriving, Is.False);
    }
}
