using System.Diagnostics;
using Vela.Client.Core.Net;
using Vela.Drive;
using Vela.GameResource;

namespace Vela.Client.Tests.Login;

/// <summary>
/// The client as it starts, without a window, with the sample server behind a network that the test spoils. The test
/// is the player: it does what the screens do, and answers the boxes.
/// </summary>
sealed class LoginGame : IDisposable
{
    readonly SocketNetwork _networkBefore = SocketNetwork.Current;
    readonly LogLevel _logBefore = LogHelper.logLevel;
    /// <summary>What the log says of servers and accounts that the tests make fail.</summary>
    static readonly string[] Told = ["net connect failed", "login server error", "no login over", "ERROR !!!!! code"];

    static readonly DateTime Morning = new(2030, 1, 1);

    /// <summary>The client of an earlier test stands at its login screen.</summary>
    static bool _waits;

    /// <summary>What it has loaded, but for sounds: later tests needn't read and decode it again.</summary>
    static readonly HashSet<ulong> Kept = [];

    readonly List<string> _errors = [];
    readonly bool _isLive, _goesOn;

    /// <param name="isLive">Over TCP and in real time.</param>
    /// <param name="goesOn">With the client of the test before, as a player who logs out and in again: to start one takes longer than most tests.</param>
    public LoginGame(ServerSettings? settings = null, bool isLive = false, bool goesOn = false)
    {
        (_isLive, _goesOn) = (isLive, goesOn);
        if (!goesOn)
            EndWaiting();
        Log.Received += Hear;
        SocketNetwork.Current = Network = new RoughNetwork(isLive ? new TcpNetwork() : new MemoryNetwork());
        if (_waits)
            Clock.StepOn(Morning);
        else
            Clock.UseSteps(Morning);
        Server = new GameServer(settings ?? new ServerSettings { ListPort = 0 });
        Config.OwnUcServer = Server.WebAddress;
        if (!_waits)
            Start();
        _waits = false;
        if (isLive)
            Clock.UseRealTime();
    }

    void Start()
    {
        AssetManager.UnInit(); // what other tests have loaded
        TemplateManager.UnInit();
        FirstScene.Create();
        RunUntil(static () => UIManager.HasPanel<LoginPanel>() && Instance.Get<GuideUI>() is null);
    }

    void Hear(string text, string stack, LogMessageKind kind)
    {
        if (kind == LogMessageKind.Exception || kind == LogMessageKind.Error && !Told.Any(text.Contains))
            lock (_errors)
                _errors.Add(kind == LogMessageKind.Exception ? stack : text);
    }

    /// <summary>Errors since the last call, for tests that make some.</summary>
    public string[] TakeErrors()
    {
        lock (_errors)
        {
            var taken = _errors.ToArray();
            _errors.Clear();
            return taken;
        }
    }

    public RoughNetwork Network { get; }
    public GameServer Server { get; }
    /// <summary>Another one, to which roles can go.</summary>
    public GameServer? FightServer { get; set; }
    /// <summary>The servers say nothing.</summary>
    public bool IsQuiet { get; set; }
    public Game Hub => Instance.Get<Game>()!; // made once the tables are there
    public LogicLogin Login => Hub.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!;

    public LoginLauncher.LoginStage Stage => Instance.Get<LoginLauncher>()?.stage ?? LoginLauncher.LoginStage.None;
    /// <summary>The name of the role in the world; empty outside.</summary>
    public string InWorldAs
    {
        get
        {
            var name = "";
            Hub.GetCore().GetCurrentPlayer()?.QueryPropWideStr("Name", ref name);
            return Instance.Get<LoginLauncher>() is null ? name : "";
        }
    }

    // Time

    public void Run(double seconds)
    {
        var end = Clock.RealTime + seconds;
        while (Clock.RealTime < end)
            Frame();
    }

    public void RunUntil(Func<bool> reached, double seconds = 20)
    {
        const double patience = 120; // a busy machine takes its time
        var end = Clock.RealTime + (Clock.Stepped ? seconds : patience);
        while (!reached())
        {
            if (Clock.RealTime >= end)
                Assert.Fail($"it never came: {Stage}, {Hub.GameState}, \"{Box}\", \"{Waiting}\"");
            Frame();
        }
    }

    void Frame()
    {
        if (_isLive && !Clock.Stepped)
            Thread.Sleep(1);
        Network.Deliver();
        Loop.Frame(.03f);
        if (IsQuiet)
            return;
        Server.Step();
        FightServer?.Step();
    }

    // What the player sees and does

    static UICommonBind? Overlay => UIManager.GetPanelScript<UILoadingPanel>() is { isShowing: true } panel ? panel.uiComBind : null;

    static string? Shown(string part, string text) =>
        Overlay?.Get<SceneObject>(part) is { activeInHierarchy: true } ? Overlay.Get<Text>(text)!.text : null;

    /// <summary>The question that shows.</summary>
    public string? Box => Shown("SystemPart", "content");
    /// <summary>What the client waits for, as it says.</summary>
    public string? Waiting => Shown("LoadingPart", "Text");

    /// <summary>Reads what the overlay asks, and presses a button.</summary>
    public void Answer(bool yes)
    {
        Run(.5);
        Overlay!.Get<Button>(yes ? "sure" : "cancel")!.onClick.Raise();
    }

    /// <summary>Takes this game's server, whatever the login screen remembers.</summary>
    void ChooseServer() => Config.mCurServerInfo = new ServerInfo { ID = "1", Name = "Test", IP = "127.0.0.1", Port = Server.ListPort };

    public void LogIn(string name, string password)
    {
        ChooseServer();
        var stage = Login.StageLoginGame;
        (stage.UserName, stage.Password, stage.LoginString) = (name, password, "");
        (stage.ServerIP, stage.ServerPort) = (Config.mCurServerInfo!.IP, Config.mCurServerInfo.Port);
        Login.IsChargeLogin = false;
        Login.StartWith(stage);
    }

    /// <summary>Answers what the login says when it can't begin.</summary>
    public (EmLoginResult Result, string Code)? LogInOverWeb(string url, string name, string password, bool isPublishers = false)
    {
        ChooseServer();
        (EmLoginResult, string)? refused = null;
        Login.LoginCB = (result, code) => refused = (result, code);
        var stage = Login.StageLoginWeb;
        (stage.Url, stage.bThirdLogin) = (url, isPublishers);
        (stage.UserName, stage.Password, stage.UID, stage.Token) = (name, password, name, password);
        Login.IsChargeLogin = true;
        Login.StartWith(stage);
        for (var watch = Stopwatch.StartNew(); refused == null && Stage == LoginLauncher.LoginStage.LoginRole; Thread.Sleep(1)) // the web keeps its own time
        {
            Assert.That(watch.Elapsed.TotalSeconds, Is.LessThan(120), "no answer");
            Frame();
        }
        return refused;
    }

    public void CreateRole(string name, int job = 1)
    {
        Assert.That(Hub.GetCore().GetMainRequester().OnCreateRole(Hub.GetCore().GetRoleCount(), name, job, 1, 0));
        (Login.IsNewRoleEntry, Login.SelectedRole, Login.IsAutoEntrySelectedRole) = (true, name, true);
        Config.isCreateLogin = true;
    }

    public void ChooseRole(string name)
    {
        Assert.That(Hub.GetCore().GetMainRequester().OnChooseRole(name));
        (Login.SelectedRole, Login.IsAutoEntrySelectedRole) = (name, true);
    }

    public void EnterWorld(string account, string role, int job = 1)
    {
        LogIn(account, "pw");
        RunUntil(() => Stage == LoginLauncher.LoginStage.CreateRole);
        CreateRole(role, job);
        RunUntil(() => InWorldAs == role);
    }

    public void Dispose()
    {
        try
        {
            if (_goesOn)
                LogOut();
        }
        finally
        {
            Server.Dispose();
            FightServer?.Dispose();
            if (!_waits)
                End();
            (SocketNetwork.Current, Config.OwnUcServer) = (_networkBefore, "");
            LogHelper.logLevel = _logBefore;
            Clock.UseRealTime();
            Log.Received -= Hear;
        }
        LookForErrors();
    }

    public void LookForErrors() => Assert.That(TakeErrors(), Is.Empty);

    void LogOut()
    {
        var assets = ResourceDataManager.Instance;
        foreach (var path in assets.GetResourcePathList().Where(path => assets._GetResourceData(path)!.asset is not AudioClip && Kept.Add(path)).ToArray())
            assets.Load(path, typeof(EngineObject));
        Hub.TerminateGame();
        RunUntil(static () => UIManager.GetPanelScript<LoginPanel>() is { isShowing: true });
        _waits = _errors.Count == 0;
    }

    /// <summary>Before a test that starts a client itself.</summary>
    public static void EndWaiting()
    {
        if (_waits)
            End();
        _waits = false;
    }

    static void End()
    {
        Kept.Clear();
        FirstScene.End();
    }
}
