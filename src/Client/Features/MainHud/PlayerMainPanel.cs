namespace Vela.Client;

/// <summary>
/// The screen that stays while the role walks the world. Its layout has a region for each side and corner; features find their
/// parts by name in the region's own <see cref="UICommonBind"/>. Here is the order in which they begin and end, with a hook for
/// each that has something on this screen.
/// </summary>
public partial class PlayerMainPanel : PanelLogic
{
    const float SceneTitleSeconds = 2;

    UICommonBind uiLeftTop = null!, uileftMiddle = null!, uiLeftBottom = null!, uiRightTop = null!, uiRightBottom = null!, uiMiddleBottom = null!, uiCenter = null!, uiTopMiddle = null!;

    /// <summary>The scene has a map to open.</summary>
    public bool bOpenMap { get; private set; } = true;

    /// <summary>For what must wait until the main screen of the next scene is ready. Those who are called take themselves out.</summary>
    public static UserDelegate onInitCallBack { get; } = new();

    // Once for each panel

    public override void OnInit()
    {
        base.OnInit();
        (uiLeftTop, uileftMiddle, uiLeftBottom) = (Region("LeftTop"), Region("LeftMiddle"), Region("LeftBottom"));
        (uiRightTop, uiRightBottom) = (Region("RightTop"), Region("RightBottom"));
        (uiMiddleBottom, uiCenter, uiTopMiddle) = (Region("MiddleBottom"), Region("Center"), Region("TopMiddle"));
        UIManager.m_joystick = sceneObject.FindChild("AnalogJoystick");
        ModiUIScale();
        InitTask();
        InitLeftTop();
        InitRightTop();
        InitLeftBottom();
        InitRightBottom();
        InitMidBottom();
        InitAutoFight();
        InitLeftTabs();
        InitTeam();
        InitBuffEffect();
        InitLevelShow();
        InitTargetHp();
        StartSpecialScreenFit();
    }

    UICommonBind Region(string name) => sceneObject.FindChild<UICommonBind>(name) ?? throw new InvalidOperationException($"the main screen has no {name}");

    partial void InitTask();
    partial void InitAutoFight();
    partial void InitLeftTabs();
    partial void InitTeam();
    partial void InitBuffEffect();
    partial void InitLevelShow();

    /// <summary>Has what lies at the sides keep clear of notches and holes.</summary>
    void StartSpecialScreenFit()
    {
        if (Instance.Get<SpecialScreen>() is not { } screen)
            return;
        if (SpecialScreen.BFitScreen)
            screen.AddToScreenFitDic(panelName, [uileftMiddle.sceneObject.rect], [uiRightBottom.sceneObject.rect]);
        if (SpecialScreen.BFitHole)
            screen.AddToScreenFitDic(panelName, [uiLeftTop.sceneObject.rect], [uiRightBottom.sceneObject.rect]);
        screen.OnScreenRotate();
    }

    void EndSpecialScreenFit() => Instance.Get<SpecialScreen>()?.ClearScreenFitDic(panelName);

    /// <summary>The ways up and away stand beside the bag and the menu; where there is more room below, they leave the view to the left free.</summary>
    static readonly Vector2 BesideBag = new(-178, -264), BelowBag = new(-22, -356);
    /// <summary>Such as one of 4:3.</summary>
    internal static bool IsHighScreen => UtilTools.GetModiUIScale() < .85f;

    /// <summary>On screens that are narrower than they were made for, the regions shrink; the corner with the clock keeps its size.</summary>
    void ModiUIScale()
    {
        var scale = new Vector3(UtilTools.GetModiUIScale()) { Z = 1 };
        foreach (var region in (ReadOnlySpan<Component>)[uiLeftTop, uileftMiddle, uiRightTop, uiRightBottom, uiMiddleBottom, uiCenter, uiTopMiddle])
            region.transform.localScale = scale;
        foreach (var region in (ReadOnlySpan<UICommonBind>)[uiRightBottom, uiCenter]) // buttons stand below the map, the name of a place beside the tasks
            region.sceneObject.rect!.SetSize(1, sceneObject.rect!.size.Y / scale.Y);
        foreach (var ways in (ReadOnlySpan<string>)["Ways", "WaysInAir"])
            uiRightBottom.Get<UIRect>(ways)!.anchoredPosition = IsHighScreen ? BelowBag : BesideBag;
        uiLeftBottom.Get<SceneObject>("TipParent")!.transform.localScale = scale; // it stands beside the stick
        if (UIManager.m_joystick.Alive() is { } stick)
            stick.transform.localScale = scale;
        FitBattlePart();
    }

    partial void FitBattlePart();

    /// <summary>The window has another shape.</summary>
    protected override void RectChanged()
    {
        if (uiTopMiddle == null) // not there yet
            return;
        ModiUIScale();
        DrawSoon(FitChat); // lines may break elsewhere
    }

    // In sight and out of it

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        UIManager.InitBackgroundPanel();
        UIManager.InitMoneyTitlePanel();
    }

    public override void OnHide()
    {
        base.OnHide();
        EndSpecialScreenFit();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        DestroyTakePhoto();
        EndShape();
        CloseMidBottom();
        CloseInteractive();
        CloseLeftTop();
        CloseRightTop();
        CloseTask();
        SwitchRightBottom(RightBottomShowType.None);
        UnInitBuffEffect();
        CloseLevelShow();
        CloseLeftBottom();
        UnInitTargetHp();
        EndSpecialScreenFit();
    }

    partial void CloseMidBottom();
    partial void CloseInteractive();
    partial void CloseLeftTop();
    partial void CloseTask();
    partial void UnInitBuffEffect();
    partial void CloseLevelShow();

    /// <summary>No panel covers it any more.</summary>
    public void ShowMainPanel()
    {
        ShowLevelOrFuncPre();
        SystemText.MakeWay();
        SystemText.ResumeLvUpEffect();
    }

    /// <summary>A panel covers it.</summary>
    public void HideMainPanel()
    {
        if (Role is not null)
            MoreActivities.SetActive(false); // a key has led to the page
        ShowLevelOrFuncPre();
        SystemText.MakeWay();
    }

    partial void ShowLevelOrFuncPre();

    protected override void Frame()
    {
        BuffRefreshUpdate();
        ShowPet();
        ShareRoomWithMore();
        FoldInFight();
    }

    partial void ShowPet();
    partial void BuffRefreshUpdate();

    // Once for each scene

    /// <summary>The role has come into a scene.</summary>
    public void OnRoleReady()
    {
        RegistCallback();
        RegistPlayerProp();
        CheckSceneTitle();
        ResetLeftTabs();
        OpenTask();
        OpenTeam();
        OnRoleReadyRightTop();
        SwitchSceneTeamOffer();
        InitFastUseItem();
        SwitchDefualtPKMode();
        RegistLevelShow();
        bOpenMap = GameSceneManager.GetMapAble();
        RegistLeftTopCallback();
        RegistAutoFight();
        RegistPoolAward();
        ForceRefreshMenuBtn();
        CheckTeamTabState();
        OnEnterSpecialAcitivty();
        OnSceneChangeChat();
        InitMsgPush();
        FollowBattleMatch();
        DrawBuffs();
        DrawWalk();
        onInitCallBack.ExecuteCalls([]);
    }

    partial void ResetLeftTabs();
    partial void OpenTask();
    partial void OpenTeam();
    partial void SwitchSceneTeamOffer();
    partial void InitFastUseItem();
    partial void SwitchDefualtPKMode();
    partial void RegistLevelShow();
    partial void RegistLeftTopCallback();
    partial void RegistAutoFight();
    partial void RegistPoolAward();
    partial void CheckTeamTabState();
    partial void OnEnterSpecialAcitivty();
    partial void OnSceneChangeChat();
    partial void InitMsgPush();
    partial void FollowBattleMatch();
    partial void DrawBuffs();
    partial void DrawWalk();

    /// <summary>The role leaves the scene; it is still there.</summary>
    public void OnRoleRemove()
    {
        UnRegistCallback();
        UnRegistPlayerProp();
        DestroyTakePhoto();
        CloseTask();
        CloseTeam();
        CloseChat();
        HideBattleTimeDown();
        CancelSlider();
        UnRegistLeftTopCallback();
        UnRegistAutoFight();
        OnExitSpecialAcitivty();
        OnRoleRemoveMidBottom();
        ClearAllBuffEffect();
        ResetDefaultOneRBShowType();
    }

    partial void DestroyTakePhoto();
    partial void CloseTeam();
    partial void CloseChat();
    partial void HideBattleTimeDown();
    partial void UnRegistLeftTopCallback();
    partial void UnRegistAutoFight();
    partial void OnExitSpecialAcitivty();
    partial void OnRoleRemoveMidBottom();

    /// <summary>Shows the name of a place that has a picture of it.</summary>
    void CheckSceneTitle()
    {
        TimerManager.Destroy(nameof(ShowSceneTitle)); // that of the last place may still wait
        if (SceneData.GetTpl(GameSceneManager.sceneID) is not { sTitleImage.Length: > 0 } row || uiCenter.Get<UIRawImage>("mapicon") is not { } title)
            return;
        BindRawImage(title, row.sTitleImage, _ =>
        {
            if (title.texture != null) // else it would be a white field
                ShowSceneTitle(title);
        });
    }

    /// <summary>After other large words: a role may rise on its way.</summary>
    void ShowSceneTitle(UIRawImage title)
    {
        const float untilNextLook = .5f;
        TimerManager.Destroy(nameof(ShowSceneTitle));
        if (title == null)
            return;
        if (SystemText.HasLargeWords)
        {
            TimerManager.AddTimerRepeat(nameof(ShowSceneTitle), untilNextLook, _ => ShowSceneTitle(title));
            return;
        }
        title.sceneObject.SetActive(true);
        SystemText.LeaveStage(SceneTitleSeconds);
        title.color = title.color.WithAlpha(0);
        Tween.KillAll(title);
        Tween.To(title, static t => t.color.A, static (t, alpha) => t.color = t.color.WithAlpha(alpha), 1, SceneTitleSeconds).OnEnd(() => title.sceneObject.SetActive(false));
    }

    /// <summary>The scene is left.</summary>
    public void OnSceneExit(Args? args) { }
}
