using System.Net;
using System.Text.Json.Nodes;
using Vela.Client;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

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
    public void WhoeverFallsSilentLeavesTheWorld()
    {
        Play("Ann");
        var bob = Play("Bob");
        _clients.Remove(bob); // it hangs
        Run(60);
        Assert.That(_server.World.Players.Count(static player => player.HasClient), Is.EqualTo(2));
        Run(60);
        Assert.That(_server.World.Players.Where(static player => player.HasClient).Select(static player => player.Name), Is.EqualTo(new[] { "Ann" }));
    }

    [Test]
    public void WhoeverAsksALotGetsTheRestOfItLater()
    {
        ClientLink? link = null;
        using var listener = SocketNetwork.Current.Listen(IPAddress.Loopback, 0, socket => link = new ClientLink(socket));
        using var client = new TestClient(listener.Port);
        var heard = new List<uint>();
        link!.Received += message =>
        {
            heard.Add(((MessageClientTracert)message).TraceType);
            Thread.Sleep(60);
        };
        for (var i = 0u; i < 6; i++)
            client.Requester.OnTracert(i);
        link.Process();
        Assert.That(heard, Has.Count.InRange(1, 2));
        for (var i = 0; i < 5; i++)
            link.Process();
        Assert.That(heard, Is.EqualTo(new uint[] { 0, 1, 2, 3, 4, 5 }));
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

    [TestCase("""{ "VT_INT32": { "Level": "high" } }""")]
    [TestCase("""{ "VT_INT32": 5 }""")]
    [TestCase("""{ "records": [], "containers": 1 }""")]
    [TestCase("null")]
    public void ARoleThatCannotBeReadIsSaidToBeMissing(string state)
    {
        const int noSuchRole = 21123;
        Play("Ann");
        StopServer();
        var file = Directory.GetFiles(_folder, "*.json").Single();
        var account = JsonNode.Parse(File.ReadAllText(file))!;
        account["Roles"]![0]!["State"] = JsonNode.Parse(state);
        File.WriteAllText(file, account.ToJsonString());
        StartServer();
        var ann = LogIn("Ann");
        Assert.That(ann.Roles, Is.EqualTo(new[] { "Ann" }));
        ann.Requester.OnChooseRole("Ann");
        Run();
        Assert.That(ann.Error, Is.EqualTo(noSuchRole));
        _errors.Clear();
    }
}
