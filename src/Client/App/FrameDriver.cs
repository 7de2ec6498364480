namespace Vela.Client;

/// <summary>Where the login begins anew.</summary>
public enum EmRestState { STATE_LOGIN, STATE_CREATE_ROLE, STATE_CHOOSE_ROLE }

/// <summary>
/// Runs the game from the login screen on: steps everything in each frame, in one order, and leads between login, choice
/// of a role and world. Features fill the hooks that are declared here without a body.
/// </summary>
public sealed partial class FrameDriver : Script
{
    readonly EventListeners _listeners = new();
    Game _game = null!;
    Transform? cgCamera;
    bool bOriScene;

    public SoundControl? mSoundControl { get; private set; }
    /// <summary>The camera that the world was last shown to.</summary>
    public Transform? mMineCamera { get; private set; }
    /// <summary>The account had no role when it logged in.</summary>
    public bool isNewCreateRole { get; private set; }
    /// <summary>The server has taken up a lost connection once in this run.</summary>
    public bool isContinueGame { get; private set; }
    /// <summary>A cutscene plays.</summary>
    public bool inCG { get; private set; }
    /// <summary>Whole milliseconds of this frame.</summary>
    public int nTick { get; private set; }

    protected override void Created() => Instance.Set(this);

    // The start

    /// <summary>Each step is one frame's work.</summary>
    public IEnumerator StartGame()
    {
        RoleState.Keep();
        CreateCameras();
        yield return null;
        StartHub();
        if (SceneObject.Find("FirstPersonCamera") is { } eye)
        {
            eye.Add<FirstPersonCameraControl>();
            eye.Add<DontDestroy>();
        }
        StartControls();
        yield return null;
        UIManager.Init();
        CreateLoginLauncher(LoginLauncher.LoginStage.LoginRole);
        InitManager();
        InitPlatform();
    }

    void CreateCameras()
    {
        CreateFrom("Prefabs/Other/ShaderCooker", null);
        if (SceneObject.Find("FirstPersonCamera") is { } eye && CreateFrom("Prefabs/Other/MainCamera", eye.transform) is { } camera)
        {
            camera.Add<CamViewHAdapter>();
            InitPictureEffects(camera);
        }
    }

    static SceneObject? CreateFrom(string path, Transform? parent)
    {
        if (AssetManager.Load(path, AssetManager.TYPERES.ETE_PREFAB) is not SceneObject template)
            return null;
        var made = EngineObject.Copy(template);
        made.SetActive(true);
        made.transform.AttachTo(parent);
        return made;
    }

    /// <summary>The main camera is there.</summary>
    partial void InitPictureEffects(SceneObject mainCamera);

    void StartHub()
    {
        _game = Instance.Get<Game>()!;
        _game.GameTip = new GameTipWindow();
        _game.Logger = new EngineLogger();
        _listeners.Add<GameEventTerminate>(OnGameTerminate);
        _listeners.Add<GameEventLoginSucceed>(OnLoginSuccessed);
        _listeners.Add<GameEventLoginContinuing>(OnLoginContinuing);
        _listeners.Add<GameEventServerQueueFull>(OnEventServerQueue);
        _listeners.Add<ClientEventNetBroken>(static _ => UIManager.HidePanel(Queue)); // the place in it was that of the line
        _listeners.Add<SysEventServerEntryScene>(static _ => UIManager.HidePanel(Queue)); // whoever is in waits no longer, even if nobody says so
    }

    void StartControls()
    {
        var controls = new SceneObject("GameControl");
        controls.Add<DontDestroy>();
        mSoundControl = controls.Add<SoundControl>();
        controls.Add<TouchControl>();
        controls.Add<WeatherControl>();
        AddRoadControl(controls);
        AddSequenceControl(controls);
        AddDialogControl(controls);
        InitSkills();
        InitEffects();
        InitAssembler();
        InitLockTarget();
        InitVoice();
        InitSpecialScreen();
    }

    partial void AddRoadControl(SceneObject controls);
    partial void AddSequenceControl(SceneObject controls);
    partial void AddDialogControl(SceneObject controls);
    partial void InitSkills();
    partial void InitEffects();
    partial void InitAssembler();
    partial void InitLockTarget();
    partial void InitVoice();
    partial void InitSpecialScreen();
    partial void InitPlatform();

    void InitManager()
    {
        GameSceneManager.Initialize();
        ObjectManager.Initialize();
        Instance.Get<ViewSystem>()!.Initialize();
        ActivityManager.Initialize();
        InitWordFilter();
    }

    partial void InitWordFilter();

    // Each frame

    protected override void Frame()
    {
        var start = Clock.RealTime;
        ProfilerSampler.BeginSample("skills");
        UpdateSkills();
        ProfilerSampler.EndSample();
        ProfilerSampler.BeginSample("figures put together");
        UpdateAssembler();
        ProfilerSampler.EndSample();
        UpdateChat();
        nTick = (int)(Clock.Delta * 1000);
        _game.Step(nTick);
        UpdateIdleState();
        ProfilerSampler.BeginSample("view of the world");
        UpdateView();
        ProfilerSampler.EndSample();
        CountFrame();
        KeepFrameTime(start);
    }

    partial void UpdateSkills();
    partial void UpdateAssembler();
    partial void UpdateChat();

    /// <summary>The world is shown around the role, or before the camera of a cutscene that plays in it.</summary>
    void UpdateView()
    {
        var isInWorld = false;
        var eye = Vector3.Zero;
        FindEye(ref isInWorld, ref eye);
        if (!isInWorld)
            return;
        var movie = inCG && bOriScene ? cgCamera.Alive() : null;
        mMineCamera = movie ?? Camera.Main.Alive()?.transform;
        if (mMineCamera.Alive() is { } camera)
            ShowWorld(movie?.position ?? eye, camera.forward);
    }

    /// <summary>Where the role stands, once it is in a loaded scene.</summary>
    partial void FindEye(ref bool isInWorld, ref Vector3 eye);
    partial void ShowWorld(Vector3 eye, Vector3 forward);

    /// <summary>Waits when the settings want frames to last some time.</summary>
    static void KeepFrameTime(double start)
    {
        const double longest = .02;
        var rest = Math.Min(SystemSetting.cpuFrameLock, longest) - (Clock.RealTime - start);
        if (SystemSetting.cpuFrameLock > 0 && rest > 0 && !Clock.Stepped)
            Thread.Sleep((int)(rest * 1000));
    }

    protected override void FixedStep() => MoveUnits();

    protected override void LateFrame()
    {
        AsyncTrigger.UpdateFrameTrigger();
        UpdateRedPoints();
    }

    partial void MoveUnits();
    partial void UpdateRedPoints();

    /// <summary>A cutscene begins.</summary>
    /// <param name="bOriScene">It plays in the scene that is there.</param>
    public void EntryCG(Transform? cgCamera, bool bOriScene)
    {
        if (cgCamera == null)
            return;
        (this.cgCamera, inCG, this.bOriScene) = (cgCamera, true, bOriScene);
    }

    public void ExitCG() => (cgCamera, inCG, bOriScene) = (null, false, false);

    // Login, choice of a role, world

    public void CreateLoginLauncher(LoginLauncher.LoginStage stage)
    {
        if (Instance.Get<LoginLauncher>() is null)
            new SceneObject(nameof(LoginLauncher)).Add<LoginLauncher>().Init();
        Instance.Get<LoginLauncher>()!.ChangeStage(stage);
    }

    /// <summary>The world begins.</summary>
    public void DestroyLoginLauncher()
    {
        if (Instance.Get<LoginLauncher>() is { } launcher)
            EngineObject.DestroyNow(launcher.sceneObject);
    }

    void OnGameTerminate(GameEventTerminate e)
    {
        ClearGamingState();
        Restart(EmRestState.STATE_LOGIN);
    }

    void OnLoginSuccessed(GameEventLoginSucceed e)
    {
        if (e.IsAutoChooseRole)
            return;
        var count = e.RoleCount; // the event object may be used again meanwhile
        ClearGamingState();
        isNewCreateRole = count < 1;
        if (_game.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)?.CheckConnectFightServer() == true)
        {
            isNewCreateRole = false;
            Restart(EmRestState.STATE_LOGIN);
        }
        else
            Restart(count > 0 ? EmRestState.STATE_CHOOSE_ROLE : EmRestState.STATE_CREATE_ROLE);
        LoginSteps.End(LoginLogicLog.LogType.Login_user, 1);
    }

    void OnLoginContinuing(GameEventLoginContinuing e)
    {
        isContinueGame = true;
        Config.isNorLogin = false;
        MessageHandler.EndWait(MessageHandler.BuyingTimer);
        MessageHandler.EndWait(MessageHandler.DrawTimer); // the server tells what was won when the role is back
        SyncPayment();
    }

    partial void SyncPayment();

    const string Queue = "LineUpPanel";

    static void OnEventServerQueue(GameEventServerQueueFull e)
    {
        if (e.position >= 1)
            UIManager.CreatePanel(Queue, true, false, [e.position]);
        else
            UIManager.HidePanel(Queue);
    }

    /// <summary>The world is left. The account's roles stay: the player may choose the next one.</summary>
    public void ClearGamingState()
    {
        ClearRedPoints();
        UIManager.ClearAllPanel();
        TimerManager.ClearTimer();
        ClearChat();
        ClearOperations();
        ClearTasks();
        Events<SysEventServerExitScene>.Fire(null);
        ClearRoads();
        ClearActivities();
        FastFunctionManager.Init();
        GameSceneManager.Release();
        ObjectManager.Release();
        Instance.Get<ViewSystem>()!.Release();
        ClearVoice();
        RoleState.End();
        (Config.bSetCrashReportInfo, CrashReport.UserId) = (false, ""); // the next role gets its own
    }

    partial void ClearRedPoints();
    partial void ClearChat();
    partial void ClearOperations();
    partial void ClearTasks();
    partial void ClearRoads();
    partial void ClearActivities();
    partial void ClearVoice();

    public void Restart(EmRestState state)
    {
        InitManager();
        Instance.Get<LoginLauncher>()?.ChangeStage(LoginLauncher.LoginStage.None);
        CreateLoginLauncher(state switch
        {
            EmRestState.STATE_CREATE_ROLE => LoginLauncher.LoginStage.CreateRole,
            EmRestState.STATE_CHOOSE_ROLE => LoginLauncher.LoginStage.ChooseRole,
            _ => LoginLauncher.LoginStage.LoginRole,
        });
    }

    // The end

    protected override void Paused(bool paused)
    {
        ResetBright();
        bReduceFps = false;
    }

    protected override void Quit()
    {
        ResetBright();
        ChatModule.WriteAll();
    }

    protected override void Destroyed()
    {
        _listeners.Clear();
        LeaveScene();
        UIManager.ClearAllPanel();
        TimerManager.ClearTimer();
        var kept = new List<DontDestroy>();
        SceneObject.FindAll(kept);
        foreach (var o in kept)
            if (o.IsAlive() && o.sceneObject != sceneObject)
                EngineObject.DestroyNow(o.sceneObject);
        UnInitAnimators();
        UnInitAssembler();
        ResetBright();
        Instance.Clean<FrameDriver>();
    }

    /// <summary>The scene's content is let go, as the run ends.</summary>
    partial void LeaveScene();
    partial void UnInitAnimators();
    partial void UnInitAssembler();
}
