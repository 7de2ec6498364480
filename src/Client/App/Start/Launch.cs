namespace Vela.Client;

/// <summary>
/// The first code of the client: opens the log, reads the settings of the launch, shows the start-up screen, gets the
/// phone ready, and then has the <see cref="Updater"/> go on. The values are those of the first scene.
/// </summary>
public sealed class Launch : Script
{
    const float SplashSeconds = .1f, LogoSeconds = 4.4f;

    /// <summary>The settings are in the file of this name.</summary>
    [Authored] public string platformConfig { get; set; } = "platform";
    [Authored] public bool useWriteListLogin { get; set; }
    /// <summary>The settings come from <see cref="platformObj"/>, not from the file.</summary>
    [Authored] public bool usePlatformObject { get; set; }
    [Authored] public Platform? platformObj { get; set; }
    /// <summary>Said to the version server in place of the app's own identifier.</summary>
    [Authored] public string simPackageName { get; set; } = "";
    [Authored] public int simVersionCode { get; set; } = -1;
    /// <summary>For developers: what the resource layer holds shows as objects of the scene.</summary>
    [Authored] public bool showProfiler { get; set; }

    GuideUI? _guide;

    protected override void Created()
    {
        sceneObject.name = Config.LaunchName;
        new SceneObject().Add<AppLifeCircle>();
    }

    protected override void FirstFrame() => StartRoutine(Start());

    IEnumerator Start()
    {
        LogAgent.InitLogHelper();
        CrashReport.Start();
        CheckLaunchParam();
        InitEnv();
        InitLaunchUI();
        bool splashFinished = false, initFinished = false;
        StartRoutine(Splash(() => splashFinished = true));
        StartRoutine(InitSystem(() => initFinished = true));
        while (!splashFinished || !initFinished)
            yield return null;
        UploadUtils.PostRemoteLog(RemoteLogUploader.LogCode.LAUNCH_ENGINE);
        CheckAndLaunch();
    }

    void CheckLaunchParam()
    {
        if (simPackageName == "")
            simPackageName = HostBridge.PackageName;
        Config.usePlatformObject = usePlatformObject;
        Config.useWriteListLogin = useWriteListLogin;
        Config.simPackageName = simPackageName;
        Config.simVersionCode = simVersionCode;
    }

    void InitEnv()
    {
        Config.SetWordsInfo(PlatformUtils.GetStreamedConfig("Local/Config/InitString.txt") ?? "");
        var isGood = usePlatformObject && platformObj.Alive() is { } settings ? Config.Init(settings) : Config.Init(platformConfig);
        if (!isGood)
        {
            GameWindow.Quit(); // rather than an empty window; the log says why
            throw new InvalidDataException("init config failed!");
        }
        AssetManager.Init();
        if (showProfiler)
            AssetManager.ShowProfiler();
    }

    void InitLaunchUI()
    {
        _guide = new SceneObject("UpdateUI").Add<GuideUI>();
        _guide.CreateBackPanel();
    }

    IEnumerator Splash(Action onfinish)
    {
        yield return Wait.Seconds(SplashSeconds);
        _guide.Alive()?.OnPreGame();
        onfinish();
    }

    IEnumerator InitSystem(Action onfinish)
    {
        var wait = true;
        PlatformUtils.Init(result =>
        {
            LogHelper.DebugFormat("Platform Native Init Result:{0} .", result);
            wait = false;
        });
        while (wait)
            yield return null;
        new SceneObject(nameof(GameHelper)).Add<GameHelper>();
        yield return null; // the start-up screen fills in this one
        SystemSetting.Init();
        onfinish();
    }

    /// <summary>Goes on as soon as there is a network; until then the player is asked to try again.</summary>
    void CheckAndLaunch()
    {
        LogHelper.Debug("Start Check Network");
        if (PlatformUtils.networkReachability != 0)
        {
            LogHelper.Debug("Finish Check Network And Start Game....");
            StartGame();
            return;
        }
        var text = Config.GetUdpateLangage("netError");
        LogHelper.Error(text);
        _guide.Alive()?.ShowMsgBox(1, text, Config.GetUdpateLangage("ReTryBtn"), "", CheckAndLaunch, null);
    }

    void StartGame()
    {
        _guide.Alive()?.ShowInfo(Config.GetUdpateLangage("PreLoad"), bUpdatePart: false);
        new SceneObject(nameof(Updater)).Add<Updater>();
    }

    /// <summary>For editions that begin with their logos.</summary>
    public IEnumerator ShowLogo()
    {
        if (_guide.Alive() is { } guide)
            yield return guide.ShowLogo(LogoSeconds);
    }
}

/// <summary>Settings of the launch as a part of the first scene.</summary>
public sealed class Platform : DataAsset
{
    public string bdm = "";
    public ConfigLoadFrom configLoadFrom;
    public GameResource.ResourceLoadFrom assetLoadFrom;
    public ResourceUpdateMethod resourceUpdateMethod = ResourceUpdateMethod.Launch;
    public LogLevel logLevel = LogLevel.Info;
    public bool enableLimitMemory;
    public bool useLoginLog;
}
