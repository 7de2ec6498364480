using System.Net;
using Vela.Bench;
using Vela.Client.Core;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Client.Tests;

/// <summary>A client's hub and a small game server in one process, over connections in memory and on stepped time.</summary>
public class HubTests
{
    const int Port = 7001;

    SocketNetwork _before = null!;
    SocketListener _listener = null!;
    LogLines _log = null!;
    readonly List<IDisposable> _listeners = [];
    readonly List<string> _heard = [];

    RandomWorld _world = null!;
    IGameSocket _serverSocket = null!;
    ClientLink? _link;
    int _schemasSent;

    GameNetwork _net = null!;
    GameCore _core = null!;

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        _before = SocketNetwork.Current;
        SocketNetwork.Current = new MemoryNetwork();
        _listener = SocketNetwork.Current.Listen(IPAddress.Loopback, Port, Accept);
        _log = new LogLines();
        _schemasSent = 0;
        _world = new RandomWorld(seed: 1, message => _link?.Send(message));

        _core = new GameCore();
        _net = new GameNetwork(128, 1024);
        _net.SetProcesser(new NetDataProcesser(4096, new ServerMsgFactory()) { Dispatcher = _core });
        _core.SetMainNet(_net);

        // What the login does.
        Listen<SysEventServerSetEncode>(_ => _core.GetMainRequester().OnRetEncode());
        Listen<SysEventServerMsgVersion>(_ => _core.GetMainRequester().OnLogin("ann", "secret", "0", "device", 3));
        Listen<SysEventServerLoginSucceed>(_ => _core.GetMainRequester().OnChooseRole(_core.GetRole(0)!.Name));
    }

    [TearDown]
    public void Stop()
    {
        _net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: true);
        _core.ResetGame();
        _listeners.ForEach(listener => listener.Dispose());
        _listeners.Clear();
        _heard.Clear();
        _listener.Dispose();
        _log.Dispose();
        SocketNetwork.Current = _before;
        Clock.UseRealTime();
    }

    void Listen<T>(Action<T> listener)
    {
        Events<T>.AddListener(listener);
        _listeners.Add(new Listener<T>(listener));
    }

    sealed class Listener<T>(Action<T> listener) : IDisposable
    {
        public void Dispose() => Events<T>.RemoveListener(listener);
    }

    void Accept(IGameSocket socket)
    {
        _serverSocket = socket;
        var link = new ClientLink(socket);
        link.Opened += () =>
        {
            link.Send(new MessageServerSetEncode());
            link.Send(new MessageServerMsgVersion { BeatInterval = 10, CheckInterval = 60, BeatType = 1 });
        };
        link.Received += message => Answer(link, message);
        link.Closed += () => _link = null;
        _link = link;
    }

    void Answer(ClientLink link, ClientMessage message)
    {
        _heard.Add(message.GetType().Name["MessageClient".Length..]);
        switch (message)
        {
            case MessageClientLogin login:
                Assert.That((login.Account, login.Password, login.Platform), Is.EqualTo(("ann", "secret", 3)));
                if (!_world.Schema.IsKnownTo(login))
                {
                    _schemasSent++;
                    link.SendBatch(_world.Schema.Messages);
                }
                link.Send(new MessageServerLoginSucceed { Roles = [new RoleData { Name = "Ann", Para = "Sex,1;Job,1" }] });
                break;
            case MessageClientChooseRole choice:
                Assert.That(choice.RoleName, Is.EqualTo("Ann"));
                link.SendBatch(_world.Enter());
                break;
        }
    }

    void Frame(float seconds = 0.03f)
    {
        Clock.Step(seconds);
        _link?.Process();
        _core.Update();
        _link?.Process();
    }

    void Login()
    {
        Assert.That(_net.Connect("server", Port, 0));
        for (var i = 0; i < 5; i++)
            Frame();
        Assert.That(_heard, Is.EqualTo(new[] { "RetEncode", "Login", "ChooseRole" }));
        AssertSameWorld();
    }

    void AssertSameWorld()
    {
        Assert.That(RandomWorld.Describe(_core), Is.EqualTo(_world.ToString()));
        Assert.That(_log.Take(), Is.Empty);
    }

    [Test]
    public void TheClientLogsInAndItsWorldFollowsTheServers()
    {
        Login();
        Assert.That(_core.GetCurrentPlayer()!.GetObjId(), Is.EqualTo(RandomWorld.Player));
        for (var i = 0; i < 2000; i++)
        {
            _world.Change();
            if (i % 20 == 0)
            {
                Frame();
                AssertSameWorld();
            }
        }
    }

    [Test]
    public void AfterALineCutInAMessageTheWorldIsRightAgain()
    {
        Login();
        var schemas = _schemasSent;
        for (var i = 0; i < 5; i++)
        {
            _serverSocket.Send([(int)GlobalServerMsg.SERVER_REMOVE_OBJECT, 1, 0, 0, 0, FrameCodecMark]); // the player goes, it would say
            _link!.Close();
            for (var missed = 0; missed < 50; missed++)
                _world.Change();
            Frame();
            _heard.Clear();
            Login();
        }
        Assert.That(_schemasSent, Is.EqualTo(schemas), "the client names the schemas that it has");
    }

    const byte FrameCodecMark = Const.MESSAGE_END_SUFFIX;
}
