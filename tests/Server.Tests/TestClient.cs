/*
 * Drives the real client core without any display, so that tests can act as a player and look at
 * what the server told them. Messages from the network come to OnMessage, which notes errors,
 * queue positions and custom commands and then passes each message on to the core that keeps the
 * mirror. Nothing runs by itself: the owner has to call Update regularly, and Dispose at the end.
 */
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Server.Tests;

/// <summary>A client that is only its connection and its mirror of the server's objects.</summary>
sealed class TestClient : INetMessageDispatcher, IClientNetCallee, IDisposable
{
    const double SecondsBetweenSigns = 20;

    readonly GameNetwork _net = new(128, 1024);
    readonly GameCore _core = new();
    readonly List<Args> _customs = [];
    double _lastSign = Clock.RealTime;

    /// <summary>
    /// Callee and dispatcher are set before connecting, so that no event or message is missed. A
    /// refused connection fails the test right here.
    /// </summary>
    public TestClient(int port)
    {
        _net.SetCallee(this);
        _net.SetProcesser(new NetDataProcesser(4096, new ServerMsgFactory()) { Dispatcher = this });
        _core.SetMainNet(_net);
        Assert.That(_net.Connect("127.0.0.1", port, 0));
    }

    /// <summary>
    /// The last code received; it isn't reset when a later request succeeds.
    /// </summary>
    public int Error { get; private set; }
    public int QueuePosition { get; private set; }
    public bool IsOpen { get; private set; }
    public Requester Requester => _core.GetMainRequester();
    public IEnumerable<string> Roles => Enumerable.Range(0, _core.GetRoleCount()).Select(i => _core.GetRole(i)!.Name);

    /// <summary>
    /// Throws until a role has entered the world, which gives a clearer failure than a null would.
    /// </summary>
    public IGameSceneObject Me => _core.GetCurrentPlayer() ?? throw new InvalidOperationException("not in the world");
    public IGameScene? Scene => _core.GetCurrentScene();
    /// <summary>
    /// Evaluated anew each time it is enumerated, so it follows the scene. It needs a scene and
    /// fails before there is one.
    /// </summary>
    public IEnumerable<IGameSceneObject> Others => Scene!.GetObjectList().Cast<IGameSceneObject>().Where(obj => obj != _core.GetCurrentPlayer());
    public IGameView View(int id) => _core.GetView(id.ToString())!;
    public Vector2 Place => new(Me.GetPosiX(), Me.GetPosiZ());

    /// <summary>
    /// The core goes first, which may open or close the connection. Then a sign of life is sent if
    /// the connection is open and 20 seconds have passed since the last.
    /// </summary>
    public void Update()
    {
        _core.Update();
        if (!IsOpen || Clock.RealTime < _lastSign + SecondsBetweenSigns)
            return;
        _lastSign = Clock.RealTime;
        Requester.OnHeatBeat();
    }

    public void Send(CustomHeader command, params Args arguments) => Requester.OnCustom((int)command, arguments);
    /// <summary>
    /// Goes past the Requester, so a test can send bytes that are no proper message.
    /// </summary>
    public void SendBytes(ReadOnlySpan<byte> message) => _net.Send(message);

    /// <summary>The features' commands since the last call: id, then arguments.</summary>
    public Args[] TakeCustoms()
    {
        // Copied before the list is cleared, as the same list goes on collecting.
        var taken = _customs.ToArray();
        _customs.Clear();
        return taken;
    }

    public void OnMessage(int nNetId, int nMsgId, IMessage msg)
    {
        switch (msg)
        {
            case MessageServerErrorCode error:
                Error = error.ErrorCode;
                break;
            case MessageServerQueue queue:
                QueuePosition = queue.Position;
                break;
            case MessageServerCustom custom:
                // Flattened to the command's id followed by its arguments as plain objects, so
                // that tests can compare them by index.
                _customs.Add([custom.Cmd, .. Enumerable.Range(0, custom.Args.GetCount()).Select(i => Boxed(custom.Args.GetValue(i)!))]);
                break;
        }
        _core.OnMessage(nNetId, nMsgId, msg);
    }

    /// <summary>
    /// Types not named here are read as text.
    /// </summary>
    public static object? Boxed(Value value) => value.ValueType switch
    {
        VarType.VT_INT32 => value.GetInt32(),
        VarType.VT_INT64 => value.GetInt64(),
        VarType.VT_F32 => value.GetFloat(),
        VarType.VT_F64 => value.GetDouble(),
        VarType.VT_OBJECT => value.GetObject(),
        _ => value.GetString(),
    };

    public void OnNetConnected(IClientNetwork net) => IsOpen = true;
    public void OnNetConnectFailed(IClientNetwork net, int nErrCode, string strErrMsg) { }
    /// <summary>
    /// Also ends the signs of life, and is how tests see that the server has cut a client off.
    /// </summary>
    public void OnNetClosed(IClientNetwork net, EmSocketReason reason, int nErrCode) => IsOpen = false;
    public void OnNetLog(IClientNetwork net, string msg) { }

    public void Dispose() => _net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: true);
}
