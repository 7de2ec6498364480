namespace Vela.Client;

/// <summary>
/// Follows the login step by step: how long each takes, and how it ends. The player sees the step on the overlay.
/// Callers note steps only when the launch asks for it: see <see cref="Config.useLoginLog"/>.
/// </summary>
public sealed class LoginLogicLog
{
    public enum LogType
    {
        LimitMemory = 0,
        Login_sdk = 1,
        Login_web = 2,
        Login_list_srv = 3,
        Login_game_srv = 4,
        Login_msg_version = 5,
        Login_create_role_begin = 6,
        Login_Select_role_begin = 7,
        Login_entry_scene = 8,
        Login_user = 9,
        Login_net_broken = 10,
        Login_ExitRole = 11,
        Login_ExitRoleSuccess = 12,
        Login_ExitRoleStatus1 = 13,
        Login_ExitRoleStatus2 = 14,
        Login_ServerErrorCode = 15,
        SocketClose = 16,
        GvoiceError = 17,
        None = 18,
    }

    public sealed class LoginLogicLogInfo
    {
        public LogType lastLogType = LogType.None, logType = LogType.None;
        /// <summary>In ticks: when the step began, or how long it took while it is reported.</summary>
        public long phaseCostTime = Now;
        /// <inheritdoc cref="phaseCostTime"/>
        public long costTime;
        public int result;
        public string platform = "";
        public string time = "";
        public Dictionary<string, string> extraData = [];
    }

    const int LongestSeconds = 10;

    static LoginLogicLog? _instance;

    public LoginLogicLogInfo log { get; } = new();
    public bool bStartLog { get; private set; } = true;

    public static LoginLogicLog GetInstance() => _instance ??= new();

    static long Now => Clock.Steady.Ticks;

    /// <param name="isContinued">The step belongs to the login that is measured already.</param>
    public void StartLog(LogType type, Dictionary<string, string>? extraData = null, bool isContinued = false, bool noUI = false, bool noAnalytics = false)
    {
        bStartLog = true;
        (log.lastLogType, log.logType) = (log.logType, type);
        log.result = 0;
        log.platform = PlatformUtils.sdkChannelInfo;
        log.extraData = extraData ?? [];
        log.time = Clock.Now.ToString("G");
        log.phaseCostTime = Now - log.phaseCostTime;
        if (!isContinued)
            log.costTime = Now;
        if (!noUI)
            PostToUILoadingPanel();
        if (!noAnalytics)
            PostToShenCe(isStart: true);
        log.phaseCostTime = Now;
    }

    /// <summary>Ends whatever step runs. A broken connection ends only with the next one.</summary>
    public void EndLog(LogType type, int result, Dictionary<string, string>? extraData = null)
    {
        if (!bStartLog || log.logType == LogType.Login_net_broken && type != LogType.Login_net_broken)
            return;
        bStartLog = false;
        log.logType = type;
        log.costTime = Now - log.costTime;
        log.phaseCostTime = Now - log.phaseCostTime;
        log.time = Clock.Now.ToString("G");
        log.result = result;
        log.extraData = extraData ?? [];
        UIManager.HideUILoadingPanel(false);
        PostToShenCe(isStart: false);
        log.phaseCostTime = Now;
    }

    public void PostToUILoadingPanel() => UIManager.OpenUILoadingPanel(GetLogTypeName(""), LongestSeconds);

    /// <summary>For the player; without a name, that of the step that runs.</summary>
    public string GetLogTypeName(string name) => Config.GetUdpateLangage("str" + (name != "" ? name : log.logType.ToString()));

    public void PostToShenCe(bool isStart)
    {
        var data = new Dictionary<string, string> { ["LogTime"] = log.time, ["LogPhaseTime"] = Milliseconds(log.phaseCostTime) };
        if (isStart)
            data["LogLastType"] = log.lastLogType.ToString();
        else
            data["LogCostTime"] = Milliseconds(log.costTime);
        data["LogName"] = Config.GetUdpateLangage(isStart ? "strLogin_LogStart" : "strLogin_LogEnd") + GetLogTypeName("");
        foreach (var (key, value) in log.extraData)
            if (key != "Password")
                data[key] = value;
        PlatformUtils.TrackSensorsAnalytics(log.logType.ToString(), data);
    }

    static string Milliseconds(long ticks) => $"{ticks / TimeSpan.TicksPerMillisecond}ms";
}
