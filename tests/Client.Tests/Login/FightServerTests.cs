/*
 * Moves a role between its home server and a second one for battles, and checks that it arrives,
 * returns, or can give up on the way. Both servers use one Store, so they know the same accounts
 * and roles. Open starts the second server and must run before Go, which needs its port.
 * WaitUntilIn then waits until a server and the client agree that the role is in.
 */
using Vela.Client.Core.Protocol;
using Vela.Drive;
using static Vela.Client.LoginLauncher.LoginStage;
using static Vela.Client.MessageDefine.CROSS_BATTLE_ENTER;

namespace Vela.Client.Tests.Login;

/// <summary>A server that has only battles knows the same roles. They go there, and come home.</summary>
public class FightServerTests
{
    Store _store = null!;
    LoginGame _game = null!;
    GameServer _there = null!;
    int _port;

    [SetUp]
    public void EnterWorld()
    {
        _game = new LoginGame(new ServerSettings { ListPort = 0, Store = _store = new() });
        _game.EnterWorld("ann", "Ann");
    }

    [TearDown]
    public void End()
    {
        // Ends both servers, which use the store, so the store goes last.
        _game.Dispose();
        _store.Dispose();
    }

    void Open(int mostPlayers = 1000)
    {
        // Counted before the new server starts, so that this index is its first port: with 2 open
        // before, it is Ports[2].
        var ports = _game.Network.Ports.Count;
        _game.FightServer = _there = new GameServer(new ServerSettings { ListPort = 0, Store = _store, MostPlayers = mostPlayers });
        _port = _game.Network.Ports[ports];
    }

    void Go() => _game.Login.ConnectFightServer("127.0.0.1", _port, "ticket", bSwith: true);

    /// <summary>
    /// The client's word alone isn't enough, as it may still name the role of the world that it is
    /// about to leave.
    /// </summary>
    void WaitUntilIn(GameServer server) => _game.RunUntil(() => server.World.Players.Any() && _game.InWorldAs == "Ann");

    [Test]
    public void ARoleGoesThereAndBack()
    {
        Open();
        var player = _game.Server.World.Players.First();
        _game.RunUntil(() => player.IsReady);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CROSS_BATTLE, (int)S2C_CROSS_BATTLE_ENTER_ROOM, $"127.0.0.1:{_port}", "ticket");
        player.Send(new MessageServerTerminate()); // said in the same breath, it is no longer for whoever goes
        SharedEvent.Fire<SysEventServerQueue, int>(1, static (queue, place) => queue.Position = place); // then it lets her in without a word
        WaitUntilIn(_there);
        _game.Run(5);
        Assert.That((_game.Server.World.Players.Any(), _game.Box, UIManager.HasPanel<LineUpPanel>()), Is.EqualTo((false, (string?)null, false)));
        Assert.That(_game.Login.ConnectGameServer(bSwith: true));
        WaitUntilIn(_game.Server);
        Assert.That(_there.World.Players, Is.Empty);
        // Time for a lost line to be taken up again, if the client wrongly tried.
        _game.Run(20);
        Assert.That((_game.InWorldAs, _game.Box), Is.EqualTo(("Ann", (string?)null)), "no line that was left is mended");
    }

    /// <summary>It may end the line as soon as it has sent everybody home, and let nobody in again.</summary>
    [Test]
    public void WhoeverIsSentHomeComesThere()
    {
        Open();
        Go();
        WaitUntilIn(_there);
        _game.Run(5);
        _there.World.Players.First().SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CROSS_BATTLE, (int)S2C_CROSS_BATTLE_LEAVE_ROOM);
        // From here on the battle server refuses her, so a client that mended its line there,
        // instead of going home, would be stuck.
        _there.Accounts.Login("ann", "pw")!.LockedUntil = long.MaxValue;
        // The message needs this moment to arrive before the line is cut.
        _game.Run(.2);
        _game.Network.Cut();
        WaitUntilIn(_game.Server);
        _game.Run(20);
        Assert.That((_game.InWorldAs, _game.Box), Is.EqualTo(("Ann", (string?)null)));
    }

    /// <summary>On the way there the loading screen covers everything else.</summary>
    [TestCase(nameof(LineUpPanel), "sure", Description = "it is full")]
    [TestCase(nameof(UILoadingPanel), "cancel", Description = "it is gone")]
    public void WhoeverCantComeThereMayLeave(string panel, string leave)
    {
        // With room for 0 players she must queue, which brings up LineUpPanel. In the other case
        // the dead line keeps her from getting that far.
        Open(mostPlayers: 0);
        if (panel == nameof(UILoadingPanel))
            _game.Network.Line = Line.Dead;
        Go();
        // None while the panel doesn't show, so it can be asked in each frame of the wait.
        Button? Way() => UIManager.GetPanelScript(panel) is { isShowing: true } shown ? shown.uiComBind!.Get<Button>(leave) : null;
        _game.RunUntil(() => Way() is { sceneObject.activeInHierarchy: true });
        // Gives the loading screen time to come up, as the button must be in reach even then.
        _game.Run(1);
        Assert.That(CloseKey.IsInReach(Way()!));
        Way()!.onClick.Raise();
        _game.RunUntil(() => _game.Stage == LoginRole);
    }

    [Test]
    public void ARoleIsChosenAtHomeWhereItsFightServerIsAnEmptyPlace()
    {
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == ChooseRole);
        // This text isn't empty though it names no host, so a check for an empty string alone
        // would let it through.
        _game.Hub.GetCore().GetRole(0)!.Serverinfo = ":0:";
        Assert.That(_game.Login.CheckConnectFightServer(), Is.False);
    }
}
