namespace Vela.Client;

public enum PlatformLoginMethod
{
    /// <summary>The game's own account form.</summary>
    PASSWORD,
    /// <summary>The publisher's.</summary>
    THIRDPARTY,
}

public enum PlatformPayMethod { DEVELOP, IAP, THIRDPARTY }

/// <summary>
/// The one place where the client talks to the phone: by static methods of the phone's classes, see
/// <see cref="HostBridge"/>. Their later results arrive here as messages by name.
/// </summary>
public sealed partial class PlatformUtils : Script
{
    const float SecondsBetweenLooks = 3;

    public static PlatformUtils? instance { get; private set; }
    public static PlatformLoginMethod loginMethod { get; private set; }
    public static PlatformPayMethod payMethod { get; private set; }
    /// <summary>The name of the channel that sells the game.</summary>
    public static string sdkChannelInfo { get; private set; } = "";
    /// <summary>The account that the publisher told last.</summary>
    public static SDKThirdUserInfo currentSDKUser { get; } = new();

    public static event Action? onNetworkReachabilityChange;

    public IPlatformHandler? handler { get; set; }

    Action<bool>? _initialized;
    int _lastReachability;
    float _sinceLook;

    /// <summary>Once for each run. The callback comes when the publisher's part is ready, or has failed to be.</summary>
    public static void Init(Action<bool>? onFinish)
    {
        if (instance != null)
            return;
        var bridge = new SceneObject(nameof(PlatformUtils));
        bridge.KeepAcrossScenes();
        instance = bridge.Add<PlatformUtils>();
        instance._initialized = onFinish;
        currentSDKUser.Clean();
        loginMethod = (PlatformLoginMethod)Sdk<int>("getSDKLoginType");
        payMethod = (PlatformPayMethod)Sdk<int>("getSDKPayType");
        sdkChannelInfo = JsonUtil.ReadParams(Sdk<string>("getSDKChannelInfo"))?.GetValueOrDefault("channelName") ?? "";
        InitSDK();
        HideSplash();
        InitEventAnalysis();
    }

    /// <summary>Where the steps of the start and login are reported.</summary>
    static void InitEventAnalysis()
    {
        Config.bEventAnalysis = HostBridge.Has(HostBridge.AppUtils, "eventAnalysis"); // most phones haven't: nothing to warn of
        LogHelper.InfoFormat("Config.bEventAnalysis : {0}", Config.bEventAnalysis);
        Config.saUrl = "";
        if (Config.bEventAnalysis)
            return;
        if (JsonUtil.ReadParams(GetVersionJson())?.GetValueOrDefault("saUrl") is { } address)
            Config.saUrl = address.StartsWith("http", StringComparison.Ordinal) ? address : "";
        else if (UploadUtils.HostOf(Config.bdmConfig) is { } host)
            Config.saUrl = host + "/sa/1.gif";
    }

    /// <summary>The game's server runs on this machine: nothing else has to be reached.</summary>
    public static bool HasServerHere { get; set; }

    /// <summary>0 none, 1 by the phone's carrier, 2 by a local network. While content is being repaired it counts as 1.</summary>
    public static int networkReachability => Config.GetCurRepairDLCLevel() >= 1 ? 1 : HasServerHere ? (int)Reachability.Network : (int)Device.Reachability;

    protected override void Frame()
    {
        _sinceLook += Clock.RealDelta;
        if (_sinceLook < SecondsBetweenLooks)
            return;
        _sinceLook = 0;
        var now = networkReachability;
        if (now == _lastReachability)
            return;
        _lastReachability = now;
        onNetworkReachabilityChange?.Invoke();
    }

    // What the phone sends. The payloads may hold a token, so they are never logged.

    [Operation]
    void OnInitSDKResult(string json)
    {
        LogHelper.Debug("OnInitSDKResult");
        if (_initialized is not { } initialized)
            return;
        _initialized = null;
        initialized(IsGood(json));
        LogHelper.Debug("OnInitSDKResult was taken");
    }

    [Operation]
    void OnLoginResult(string json)
    {
        LogHelper.Info("Platform handler: " + (handler is null ? " null " : " has value"));
        Listener?.OnLoginResult(json);
    }

    [Operation] void OnLogoutResult(string json) => Listener?.OnLogoutResult(json);
    [Operation] void OnChangeAccountResult(string json) => Listener?.OnChangeAccountResult(json);
    [Operation] void OnPayResult(string json) => Listener?.OnPayResult(json);
    [Operation] void OnExitSDKResult(string json) => Listener?.OnExitSDKResult(json);
    [Operation] void OnRealNameResult(string json) => Listener?.OnRealNameResult(json);

    IPlatformHandler? Listener
    {
        get
        {
            if (handler is null)
                LogHelper.Error("The phone answers before the game listens: the answer is lost");
            return handler;
        }
    }

    static bool IsGood(string json) => JsonUtil.ReadParams(json)?.GetValueOrDefault("result") == "0";
}

/// <summary>The game's side of what the publisher's part answers.</summary>
public interface IPlatformHandler
{
    void OnLoginResult(string json);
    void OnLogoutResult(string json);
    void OnChangeAccountResult(string json);
    void OnPayResult(string json);
    void OnExitSDKResult(string json);
    void OnRealNameResult(string json);
}

/// <summary>An account of the publisher.</summary>
public sealed class SDKThirdUserInfo
{
    public string uid { get; set; } = "";
    /// <summary>Lets its holder in: it must never reach a log.</summary>
    public string token { get; private set; } = "";
    /// <summary>For the game server.</summary>
    public string ext { get; private set; } = "";

    public void Clean() => uid = token = ext = "";

    public void Load(Dictionary<string, string> map)
    {
        uid = map.GetValueOrDefault("uid", "");
        token = map.GetValueOrDefault("token", "");
        ext = map.GetValueOrDefault("ext", "");
    }
}

public static class PlatformInfo
{
    public const int Android = 2;

    /// <summary>The channel of the last change of accounts.</summary>
    public static string curPlatform { get; set; } = "";

    /// <summary>As the game server counts them.</summary>
    public static int GetCurPlatform() => Android;

    public static string GetPlatformSprite(int osType) => osType switch { 1 => "ios", 2 => "anzhuo", 3 => "wp", _ => "" };
}
