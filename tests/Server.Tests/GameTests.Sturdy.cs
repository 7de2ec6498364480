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

    [Test]
    public void APlayerHearsOnceThatTheRoleCannotBeStored()
    {
        const int notice = 91;
        var ann = Play("Ann");
        var inTheWay = Directory.CreateDirectory(Directory.GetFiles(_folder, "*.json").Single() + ".new"); // stands where the new state should go
        ann.TakeCustoms();
        Run(200);
        Assert.That(ann.TakeCustoms().Count(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, notice]), Is.EqualTo(1));
        Assert.That(_errors, Has.Count.GreaterThan(1).And.All.Contains("can't be stored"));
        _errors.Clear();
        inTheWay.Delete();
    }
}
