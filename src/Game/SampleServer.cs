using System.Net;
using System.Net.Sockets;
using Vela.Client;
using Vela.Engine;
using Vela.Server;

namespace Vela.Desktop;

/// <summary>
/// The sample server inside the game: after each of the game's frames it does what was asked of it. Of several games on
/// one machine the first has it; when that one ends, the next takes over.
/// </summary>
[RunOrder(1000)]
sealed class SampleServer : Script
{
    const int ListPort = 7081, GamePort = 7079, UsualAccountPort = 7080, MostAccountPorts = 20;
    const double SecondsBetweenLooks = 2, SecondsToAnswer = 4, MostOfFrame = .1;

    string _folder = "", _packages = "";
    int _downloadSpeed;
    GameServer? _server;
    double _nextLook;
    /// <summary>Seconds that are left to answer. Of a long frame only its beginning counts, as the answer may lie here unread.</summary>
    double _patience = double.MaxValue;
    ListServerSocket? _asked;

    /// <param name="packages">What players may download; there needn't be such a folder.</param>
    /// <param name="downloadSpeed">Bytes a second; 0 for as many as this machine can.</param>
    public static void Start(string folder, string packages, int downloadSpeed)
    {
        PlatformUtils.HasServerHere = true;
        var host = new SceneObject(nameof(SampleServer));
        host.KeepAcrossScenes();
        var server = host.Add<SampleServer>();
        (server._folder, server._packages, server._downloadSpeed) = (folder, packages, downloadSpeed);
        if (IsFree(ListPort))
            server.Open();
        else
            server.AskWhoIsThere();
    }

    /// <summary>Another game has the port, or some other program does, and then nobody can log in.</summary>
    void AskWhoIsThere()
    {
        _patience = SecondsToAnswer;
        _asked = new(ListServer.Question, (result, _, _, _, _, _) =>
        {
            if (result != EmListServerResult.EM_RESULT_SUCCESS)
                return;
            _patience = double.MaxValue;
            LogHelper.Info("Another game on this machine has the sample server: this one joins it.");
        });
        _asked.Connect(IPAddress.Loopback.ToString(), ListPort);
    }

    /// <summary>Told over the login, where the player wonders.</summary>
    void TellOfStranger()
    {
        if (UIManager.GetPanelScript<LoginPanel>() is not { isShowing: true })
            return;
        _patience = double.MaxValue;
        _asked!.Disconnect();
        var text = TextManager.Local("PortTaken", ListPort);
        LogHelper.Error(text);
        SystemPrompt.ShowMsgBox("47", text);
    }

    void Open()
    {
        // Any other program may have the usual port of the accounts, which only this game has to know.
        for (var port = UsualAccountPort; _server is null && port < UsualAccountPort + MostAccountPorts; port += port == UsualAccountPort ? 2 : 1)
            try
            {
                _server = new GameServer(new ServerSettings { Folder = _folder, Packages = _packages, ListPort = ListPort, GamePort = GamePort, ScriptedPlayers = 6, AccountPort = port, ClosedServer = "4", WelcomesNewcomers = true });
                _server.Downloads.Speed = _downloadSpeed;
                Config.OwnUcServer = port == UsualAccountPort ? "" : _server.WebAddress;
            }
            catch (Exception e) when (e is SocketException or HttpListenerException)
            {
                LogHelper.Warning($"The sample server can't take the ports {ListPort} and {port}: {e.Message}");
            }
    }

    static bool IsFree(int port)
    {
        try
        {
            using var probe = new TcpListener(IPAddress.Loopback, port);
            probe.Start();
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    protected override void Frame()
    {
        _server?.Step();
        _patience -= Math.Min(Clock.RealDelta, MostOfFrame);
        if (_patience < 0)
            TellOfStranger();
        if (_server is not null || Clock.RealTime < _nextLook)
            return;
        _nextLook = Clock.RealTime + SecondsBetweenLooks;
        if (!IsFree(ListPort))
            return;
        _patience = double.MaxValue;
        Open();
    }

    protected override void Quit() => _server?.Dispose();
}
