using Vela.Skill;

namespace Vela.Client;

/// <summary>
/// The player's own role. Each scene has a new one: what must outlast it is static. Features extend the class in files of
/// their own; here is the order of its life, with a hook for each feature that takes part.
/// </summary>
public partial class CRoleObject : CGameObject
{
    public delegate void OnRoleReadyDelegate(Args? args);

    const int ServerTimeDelay = 10, FastBuyDelay = 30;

    [OfGame] static bool bFirstEnterScene = true;

    /// <summary>Called at the end of the next ready sequence. Features add to it, and take themselves out when they are called.</summary>
    public static OnRoleReadyDelegate? OnRoleReadyCallBack { get; set; }
    /// <summary>The story of a new role is told.</summary>
    public static bool bCreateRoleCg { get; set; }

    bool _waitsForMainPanel;

    /// <summary>The server knows that it is ready.</summary>
    public bool IsRoleReady { get; private set; }
    /// <summary>It had its model once.</summary>
    public bool bRoleResReady { get; private set; }
    public PlayerMainPanel? mPlayerMainPanel { get; private set; }
    public RoleControl? mRoleControl { get; private set; }
    public AudioSource? mAudioSource { get; private set; }
    /// <summary>The player hears the world from where the role stands.</summary>
    public AudioListener? al { get; private set; }
    /// <summary>New things may be offered for use at once.</summary>
    public bool mbShowaFastUse { get; set; }

    /// <summary>Gets whether the role fights.</summary>
    static readonly Args Fights = [true], Rests = [false];
    public UserDelegate onFightStateChange { get; } = new();
    /// <summary>A function opened to the role.</summary>
    public UserDelegate onFunctionOpen { get; } = new();

    // It comes

    public override void on_add_object()
    {
        ObjectManager.mRole = this;
        ServerCustom.RegistRoleCallBack();
        RegistTableChange();
        RegistViewListeners();
        InitSocial();
        InitLoadMainRoleCallBack();
        UIManager.visibleCount = 0;
        if (!UIManager.HasPanel<SystemText>())
            UIManager.CreatePanel<SystemText>();
        base.on_add_object();
        try
        {
            ClearSafeAreas();
            if (mDynamicUnit is { } body)
            {
                body.moveListener = MoveState;
                body.AsMainUint();
            }
            if (HasGuide)
                RegistGuideEvents();
            RegistTaskEventCallback();
            RefreshDynamicGrid();
        }
        catch (Exception e)
        {
            LogHelper.Error("CRoleObject->on_add_object " + e);
        }
    }

    static bool HasGuide => GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle && !GameSceneManager.IsSecretScene();

    partial void InitSocial();
    partial void InitLoadMainRoleCallBack();
    partial void ClearSafeAreas();
    partial void RegistGuideEvents();
    partial void RegistTaskEventCallback();

    protected override void CreateState(bool flag)
    {
        if (flag && mVisualTrans.Alive()?.sceneObject is { } root)
        {
            if (root.Get<RoleControl>() is { } old)
                EngineObject.DestroyNow(old);
            mRoleControl = root.Add<RoleControl>();
            InitRoleArrow();
            mAudioSource = root.Add<AudioSource>();
            InitAIBehavior(AIIdle);
        }
        base.CreateState(flag);
    }

    protected override void AddBoxCollider()
    {
        MakeTouchable();
        if (mFBX.Alive()?.Get<BoxCollider>() is { } box)
            box.enabled = false; // touches go through the own role
    }

    public override void OnAssembleReady(SceneObject? model)
    {
        base.OnAssembleReady(model);
        FollowSteps(model);
        LoopWeather.SetTarget(model.Alive()?.transform);
        bRoleResReady = true;
        CheckClientIsReady();
    }

    // It gets ready

    /// <summary>Goes on once scene and model are there, whichever came last.</summary>
    public void CheckClientIsReady()
    {
        LogHelper.InfoFormat("{0} Begin  CheckClientIsReady mRoleReady: {1} bRoleResReady: {2}  GameSceneManager.mbSceneLoaded: {3}",
            this, IsRoleReady, bRoleResReady, GameSceneManager.mbSceneLoaded);
        if (IsRoleReady || _waitsForMainPanel || !bRoleResReady || !GameSceneManager.mbSceneLoaded)
            return;
        GameResource.ResourceManager.UnloadUnusedAssets();
        _waitsForMainPanel = true;
        if (!UIManager.HasPanel<PlayerMainPanel>())
            UIManager.CreatePanel<PlayerMainPanel>();
        if (Clock.Stepped) // by hand a frame may last as long as it likes
            UIManager.CallPanelFunc<PlayerMainPanel>(ClientIsReady, null);
        else
            UIManager.CallPanelFunc<PlayerMainPanel>((panel, args) => Instance.Get<FrameDriver>()?.StartRoutine(BecomeReady(panel, args)), null);
    }

    /// <summary>Behind the loading screen: to make the main panel was one frame's work, to fill it is another's.</summary>
    IEnumerator BecomeReady(PanelLogic panel, Args? args)
    {
        yield return null;
        if (panel.IsAlive())
            ClientIsReady(panel, args);
        yield return null;
        GC.Collect(1); // what is new, in a frame of its own; the runtime looks through the rest beside the game, and when asked for that it sometimes stops everything
    }

    void ClientIsReady(PanelLogic panel, Args? args)
    {
        if (ObjectManager.mRole != this)
            return; // left meanwhile
        mPlayerMainPanel = panel as PlayerMainPanel;
        if (UIManager.GetPanelScript<PlayerHeadPanel>() is null)
            UIManager.CreateHUDPanel<PlayerHeadPanel>();
        if (UIManager.GetPanelScript<HurtTextPanel>() is null)
            UIManager.CreatePanel<HurtTextPanel>();
        Instance.Get<FirstPersonCameraControl>()?.InitCamera();
        CheckPlayCG();
        UIManager.ShowSnapshotPanel();
        CreateSkillArea();
        OnRoleReady();
        AutoCrossMap();
    }

    partial void CheckPlayCG();
    partial void CreateSkillArea();
    partial void AutoCrossMap();

    /// <summary>In this order. One that fails is logged, and the others go on: the player gets into the world.</summary>
    static readonly Action<CRoleObject, string>[] ReadySteps =
    [
        static (r, _) => r.HearTheWorld(),
        static (r, _) => r.PlayBGSound(bStopBgSound: false),
        static (_, _) => GameCommand.ClientReady(),
        static (r, _) => r.IsRoleReady = true,
        static (r, _) => r.OnPropHPChange("HP"),
        static (r, _) => r.WelcomePlayer(),
        static (r, _) => r.ChatIsReady(),
        static (r, _) => r.SubmitRoleInfo(),
        static (r, _) => r.OnSyncServerTime(),
        static (r, _) => r.UpdateFuncTips(),
        static (r, _) => r.OnRoleReadyJade(),
        static (r, _) => r.OnRoleReadyHeroCompose(),
        static (r, _) => r.OnRoleReadyOpa(),
        static (r, _) => r.OnRoleReadyQuiz(),
        static (r, _) => r.OnRoleReadyTask(),
        static (r, _) => r.InitFunctionOpen(),
        static (r, _) => r.InitRedPacket(),
        static (r, _) => r.InitBlessings(),
        static (r, _) => r.InitTitle(),
        static (r, _) => r.InitBuff(),
        static (r, _) => r.InitAchievement(),
        static (r, _) => r.InitFuncNpcSelctor(),
        static (r, _) => r.InitFlashSale(),
        static (r, _) => UtilTools.CorrectionTime.AppendCalls(r.FirstSyncServerTime),
        static (r, _) => r.InitGuild(),
        static (r, _) => r.CheckGuideStep(),
        static (r, _) => r.InitAuction(),
        static (_, _) => TellVisiblePlayers(),
        static (r, _) => r.mbShowaFastUse = !GameSceneManager.bInCrossScene(),
        static (r, _) => r.InitTimedActivities(),
        static (r, _) => r.InitPackage(),
        static (r, _) => r.InitMount(),
        static (r, _) => r.NoteRebirths(),
        static (r, _) => r.InitFashion(),
        static (r, _) => UIManager.CallPanelFunc<PlayerMainPanel>(r.OnCallPlayerMainViewPanel, [GameSceneManager.GetSceneMode()]),
        static (r, _) => r.OnRoleReadyTeam(),
        static (r, _) => r.OnRoleReadyDeath(),
        static (r, _) => r.OnRoleReadyMasters(),
        static (r, _) => r.OfferReturnToChallenge(),
        static (_, _) => OnRoleReadyCallBack?.Invoke(null),
        static (_, _) => Instance.Get<DSkillControl>()!.AddEventListener(),
        static (r, _) => r.Read("CurHateTarget", ref r.mCurHateTarget),
        static (r, _) => r.QueryBossState(),
        static (r, _) => r.QueryShops(),
        static (r, _) => r.QueryProducts(),
        static (r, _) => r.OnInitRedPoint(),
        static (_, _) => LogHelper.Info("End OnRoleReady"),
        static (r, _) => Instance.Get<FrameDriver>()?.CheckFps(r.mPlayerMainPanel),
        static (r, _) => r.EnterFirst(),
        static (r, _) => r.IntroduceDevice(),
    ];

    void OnRoleReady()
    {
        foreach (var step in ReadySteps)
            Guard(this, step, "");
    }

    void HearTheWorld()
    {
        if (al == null && mVisualTrans.Alive()?.sceneObject is { } root)
            al = root.Add<AudioListener>();
        if (al != null)
            al.turnsWith = Camera.Main.Alive()?.transform;
        if (Instance.Get<FirstPersonCameraControl>() is not { } view)
            return;
        view.enabled = true;
        view.ChangeAL(al);
    }

    void EnterFirst()
    {
        if (!Config.isFirstEnter)
            return;
        Config.isFirstEnter = false;
        AsyncTrigger.CreateFrameTrigger(FastBuyDelay, _ => OnFirstHandler());
    }

    void IntroduceDevice()
    {
        if (Config.ms_bInitToken)
            return;
        Config.ms_bInitToken = true;
        SendToken();
        InitPrivateChat();
    }

    void WelcomePlayer()
    {
        if (bFirstEnterScene && !bCreateRoleCg)
        {
            PlatformUtils.ShowForum();
            bFirstEnterScene = false;
        }
        if (Config.isNorLogin)
            return;
        LogHelper.Debug("发送重新推送消息");
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CONTINUE_ON_READY, []);
        Config.isNorLogin = true;
    }

    /// <summary>The server sends no more players than the device can show. It is not asked for a role that leaves just now.</summary>
    internal static void TellVisiblePlayers()
    {
        if (Instance.Get<Game>()?.GetCore().GetCurrentPlayer() is not null)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SET_VISUAL_PLAYERS, [Math.Max(GameConfigManager.GetIntVal("Quality_ScreenRole_Min"), SystemSetting.ScreenCount - 10)]);
    }

    partial void ChatIsReady();
    partial void SubmitRoleInfo();
    partial void UpdateFuncTips();
    partial void OnRoleReadyJade();
    partial void OnRoleReadyHeroCompose();
    partial void OnRoleReadyOpa();
    partial void OnRoleReadyQuiz();
    partial void OnRoleReadyTask();
    partial void InitFunctionOpen();
    partial void InitRedPacket();
    partial void InitBlessings();
    partial void InitTitle();
    partial void InitAchievement();
    partial void InitFuncNpcSelctor();
    partial void InitFlashSale();
    partial void InitGuild();
    partial void CheckGuideStep();
    partial void InitAuction();
    partial void InitTimedActivities();
    partial void InitPackage();
    partial void InitMount();
    partial void NoteRebirths();
    partial void InitFashion();
    partial void OnRoleReadyTeam();
    partial void OnRoleReadyDeath();
    partial void OnRoleReadyMasters();
    partial void OfferReturnToChallenge();
    partial void QueryBossState();
    partial void QueryShops();
    partial void QueryProducts();
    partial void OnInitRedPoint();
    partial void OnFirstHandler();
    partial void SendToken();
    partial void InitPrivateChat();

    /// <summary>The main screen gets ready after the role.</summary>
    void OnCallPlayerMainViewPanel(PanelLogic panel, Args? args)
    {
        if (panel is not PlayerMainPanel main)
            return;
        main.OnRoleReady();
        GameSceneManager.scene?.ResetStaticInitsCheckPos();
        UIManager.HidePanel(nameof(DownloadPanel));
        if (!GameSceneManager.bInBattleGuideScene() && (!DLCManager.IsClientDLCCompleted || DownloadAward.Waits))
            DownloadPanel.Show(maxsize: false);
    }

    // The clock

    /// <summary>Until the server has answered, nobody knows its time.</summary>
    public void OnSyncServerTime()
    {
        const float secondsBetweenLooks = 5;
        UtilTools.SynTimer = false;
        AsyncTrigger.CreateFrameTrigger(ServerTimeDelay, static _ => AskForTime());
        TimerManager.AddTimerRepeat(nameof(UtilTools.MayHaveSlept), secondsBetweenLooks, static _ =>
        {
            if (UtilTools.MayHaveSlept())
                AskForTime();
        });
    }

    static void AskForTime() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GET_SERVERTIME, []);

    void FirstSyncServerTime(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(FirstSyncServerTime);
        SetLocalPush();
        CorrectDeathGiftTime();
    }

    partial void SetLocalPush();
    partial void CorrectDeathGiftTime();

    // It listens

    /// <summary>What belongs together comes in several messages: this calls at the frame's end, when all of them were heard, if the role is still there.</summary>
    public void WhenAllIsTold(Action then) => AsyncTrigger.CreateFrameTrigger(1, _ =>
    {
        if (ObjectManager.mRole == this)
            then();
    });

    // It goes

    public override void OnRemoveObjectBefore(bool bImmediatelyDelete)
    {
        ServerCustom.UnRegistRoleCallBack();
        CoroutineBehavior.StopAllCoroutineTask(); // the role's own
        if (al != null)
            EngineObject.Destroy(al);
        al = null;
        DestroySkillArea();
        Instance.Get<FirstPersonCameraControl>()?.ResetAL();
        HideRoleArrow();
        mPlayerMainPanel.Alive()?.OnRoleRemove();
        Instance.Get<DSkillControl>()!.RemoveEventListener();
        UtilTools.CorrectionTime.RemoveCalls(FirstSyncServerTime);
        UnInitFunctionOpen();
        ClearGuild();
        OnRoleRemoveJade();
        OnRoleRemoveHeroCompose();
        OnRoleRemoveOpa();
        UnRegistTaskEventCallback();
        OnRoleRemoveQuiz();
        RemoveDoors();
        UnInitTitle();
        UnInitAchievement();
        UnIntFuncNpcSelector();
        UIManager.HideAllPanel(all: true);
        UnInitFlashSale();
        ClearSocial();
        ReleasePackage();
        UnInitMount();
        UnInitFashion();
        UnRegistTableChange();
        UnRegistViewListeners();
        ClearCheckPositions();
        if (HasGuide)
            UnRegistGuideEvents();
        RemoveRedPoints();
        Instance.Get<LockTargetControl>()!.ClearLockTarget();
        Config.bRevived = false;
        LeaveForNextScene();
        UnInitAIBehavior();
        FollowSteps(null);
        base.OnRemoveObjectBefore(bImmediatelyDelete);
    }

    partial void DestroySkillArea();
    partial void UnInitFunctionOpen();
    partial void ClearGuild();
    partial void OnRoleRemoveJade();
    partial void OnRoleRemoveHeroCompose();
    partial void OnRoleRemoveOpa();
    partial void UnRegistTaskEventCallback();
    partial void OnRoleRemoveQuiz();
    partial void RemoveDoors();
    partial void UnInitTitle();
    partial void UnInitAchievement();
    partial void UnIntFuncNpcSelector();
    partial void UnInitFlashSale();
    partial void ClearSocial();
    partial void ReleasePackage();
    partial void UnInitMount();
    partial void UnInitFashion();
    partial void ClearCheckPositions();
    partial void UnRegistGuideEvents();
    partial void RemoveRedPoints();

    public override void OnRemoveObject()
    {
        base.OnRemoveObject();
        LoopWeather.SetTarget(null);
        (mRoleControl, mAudioSource, IsRoleReady) = (null, null, false);
    }

    // What the server does with it

    public override void OnLocation()
    {
        if (mDataObject is null)
            return;
        base.OnLocation();
        AutoSameMap();
    }

    partial void AutoSameMap();

    protected override void OnFightState()
    {
        base.OnFightState();
        ShowOwnRing();
        mPlayerMainPanel.Alive()?.RefreshWorship();
        onFightStateChange.ExecuteCalls(IsInFight ? Fights : Rests);
    }

    /// <summary>One has to see the ground, also when the role fights by itself or has only just come. Whoever flies over such a foe is safe.</summary>
    internal bool MeetsGreatFoe => !IsInFly && MeetsFoe(LockTargetControl.IsGreat);

    /// <summary>Whoever is nearer is upon the role, or at least a matter of its fight.</summary>
    internal const float UponIt = 4, InItsFight = 12;

    /// <summary>Somebody like this is near enough to fight with.</summary>
    internal bool MeetsFoe(Predicate<CGameObject> isMeant)
    {
        foreach (var other in ObjectManager.CanBeAttackObjects)
            if (!other.IsDead && isMeant(other) && MathUtils.Distance2D(other.Position, Position) < InItsFight && CampManager.IsFoe(this, other))
                return true;
        return false;
    }
}
