using Vela.Client;

namespace Vela.Server.Tests;

public partial class GameTests // what the machine does to a game
{
    [Test]
    public void AClockThatIsSetBackBlocksNothing()
    {
        const int draughts = 7;
        Play("Ann");
        var ann = Find("Ann");
        ann.CoolDown(draughts, 5000);
        Assert.That(ann.IsRested(draughts), Is.False);
        _server.World.SecondsAhead = -3600;
        Assert.That(ann.IsRested(draughts));
    }
}
