namespace Vela.Client;

/// <summary>How far the client is on the road into the world.</summary>
public enum EmGameState
{
    EM_GAME_STATE_NONE = 0,
    /// <summary>Asks the list server.</summary>
    EM_GAME_STATE_LISTING = 1,
    EM_GAME_STATE_CONNECTING = 2,
    EM_GAME_STATE_LOGINING = 3,
    /// <summary>Logged in, in the world or before it.</summary>
    EM_GAME_STATE_GAMING = 4,
}

public enum EmLogicType
{
    EM_LOGIC_TYPE_LOGIN = 0,
    EM_LOGIC_TYPE_GAME = 1,
}

public interface IUpdater
{
    /// <param name="nTick">Milliseconds since the last frame.</param>
    void Update(int nTick);
}

/// <summary>
/// Ties the client's logic together: <c>Instance.Get&lt;Game&gt;()</c>. It reads constants when it is made, so it
/// must not be touched before the tables are loaded.
/// </summary>
public sealed partial class Game
{
    const int UsualNetTimeOut = 5000, UsualNetTimeOutCount = 4;

    readonly GameCore m_gameCore = new();
    readonly List<IUpdater> m_curUpdater = [], m_removesUpdater = [];
    readonly Dictionary<EmLogicType, LogicBase> m_dictLogics = [];
    readonly EventListeners _listeners = new();
    double _lastStep; // when its updaters had run

    public Game()
    {
        NetTimeOut = Constant("NET_HB_TIME_OUT", UsualNetTimeOut);
        NetMaxTimeOutCount = Constant("NET_HB_CONTINUE_COUNT", UsualNetTimeOutCount);
        // The login comes last: in events of both, the hub acts first.
        OnInitlizeSysEvents();
        var login = new LogicLogin();
        AddLogic(login);
        login.Initilize(this);
        PerTimerCounter.Start();
    }

    static int Constant(string id, int usual) => GameConfigManager.GetIntVal(id) is > 0 and var value ? value : usual;

    void OnInitlizeSysEvents()
    {
        _listeners.Add<SysEventUnHandleMsg>(OnEventUhandleMsg);
        _listeners.Add<SysEventNetErrMessage>(OnEventNetErr);
        _listeners.Add<SysEventServerTerinate>(OnEventServerTerminate);
        _listeners.Add<SysEventServerMsgTracert>(OnEventServerMsgTracert);
        _listeners.Add<SysEventServerEntryScene>(OnEntryScene);
        _listeners.Add<SysEventServerExitScene>(OnExitScene);
        _listeners.Add<GameEventTerminate>(OnGameTerminate);
    }

    public IGameCore GetCore() => m_gameCore;
    public IGameLogger? Logger { get; set; }
    public EmGameState GameState { get; set; }
    /// <summary>Intervals on the game's own time, in milliseconds.</summary>
    public TimerCounter PerTimerCounter { get; } = new();
    /// <summary>Milliseconds.</summary>
    public int NetTimeOut { get; set; }
    public int NetMaxTimeOutCount { get; set; }
    public bool ShowFps { get; set; }
    public bool ShowNetFps { get; set; }
    public bool ShowCGFps { get; set; }
    public string ServerNetInfo { get; set; } = "";

    public bool AddLogic(LogicBase logic) => m_dictLogics.TryAdd(logic.GetLogicType(), logic);
    public LogicBase? RemoveLogic(EmLogicType type) => m_dictLogics.Remove(type, out var logic) ? logic : null;
    public LogicBase? GetLogic(EmLogicType type) => m_dictLogics.GetValueOrDefault(type);
    public T? GetLogic<T>(EmLogicType type) where T : LogicBase => (T?)GetLogic(type);

    public void OnReleaseLogic()
    {
        foreach (var logic in m_dictLogics.Values)
            logic.Release();
        m_dictLogics.Clear();
    }

    /// <summary>Hears and does nothing any more, as at the end of a test: usually the hub lasts as long as the process.</summary>
    public void Release()
    {
        OnReleaseLogic();
        _listeners.Clear();
        m_gameCore.ResetGame();
    }

    public void AddUpdater(IUpdater updater) => m_curUpdater.Add(updater);
    /// <summary>It goes before the next frame.</summary>
    public void RemoveUpdater(IUpdater updater) => m_removesUpdater.Add(updater);

    /// <summary>One frame.</summary>
    /// <param name="nTick">Milliseconds since the last one.</param>
    public void Step(int nTick)
    {
        ProfilerSampler.BeginSample("messages of the server");
        EventAsyncHelper.OnUpdate();
        m_gameCore.Update();
        ProfilerSampler.EndSample();
        foreach (var updater in m_removesUpdater)
            m_curUpdater.Remove(updater);
        m_removesUpdater.Clear();
        for (var i = 0; i < m_curUpdater.Count; i++) // those that come meanwhile run, too
        {
            ProfilerSampler.BeginSample(m_curUpdater[i]);
            m_curUpdater[i].Update(nTick);
            ProfilerSampler.EndSample();
        }
        _lastStep = Clock.RealTime;
        PerTimerCounter.Tick(nTick);
    }

    /// <summary>The one way back to a clean login: whoever holds something of the session listens to its event.</summary>
    public void TerminateGame() => SharedEvent.Fire<GameEventTerminate>();

    void OnGameTerminate(GameEventTerminate e)
    {
        GameState = EmGameState.EM_GAME_STATE_NONE;
        m_gameCore.ResetGame();
    }

    public void TraceLog(EmLogType type, string format, params Args args) => TraceLog((int)type, format, args);
    public void TraceLog(int nLogType, string format, params Args args) => Logger?.TraceLog(nLogType, format, args);

    void OnEventUhandleMsg(SysEventUnHandleMsg e) =>
        TraceLog(EmLogType.EM_LOG_WARNING, "[OnEventUhandleMsg] Net:{0} MsgId:{1}", e.NetId, e.MsgId);

    void OnEventNetErr(SysEventNetErrMessage e) => TraceLog(EmLogType.EM_LOG_DEBUG, "[OnEventNetTip] {0}", e.Msg);

    public string GetDeviceUID() => Config.GetMacAddress();
    public int GetPlatform() => PlatformInfo.GetCurPlatform();
    public int GetLocalNumberVersion() => Config.packageInfo.versionCode;

    /// <summary>Where the role stands, for a server that takes it up again: scene, x, y, z and the direction in radians.</summary>
    public string GetLastRoleInfo()
    {
        if (ObjectManager.mRole is not { } role)
            return "";
        var (place, direction) = (Vector3.Zero, 0f);
        if (role.mVisualTrans.Alive() is { } body)
            (place, direction) = (body.position, float.DegreesToRadians(body.eulerAngles.Y));
        else if (role.mDataObject is { } data)
            (place, direction) = (new Vector3(data.GetDestX(), data.GetDestY(), data.GetDestZZ()), data.GetOrient());
        return FormattableString.Invariant($"{GameSceneManager.sceneID},{place.X},{place.Y},{place.Z},{direction}");
    }
}
