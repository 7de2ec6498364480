namespace Vela.Client;

/// <summary>
/// A step of a guide that runs: it tells the player what to do and waits until that is done. It ends when the server, which hears of it,
/// takes it away.
/// </summary>
public sealed partial class GuideStepContainer
{
    // Timers, each followed by the guide's number.
    public const string CheckRoleReady = "CheckRoleReady", RepeatGuideKey = "RepeatGuide", GuideDelayTimerKey = "GuideDelayTime", DelaySubmitTimerKey = "DelaySubmitTimerKey",
        SetEffectDelayTimerKey = "SetEffectDelayTimerKey", FindDynamicTimerKey = "FindDynamicTimerKey", JoyCheckDelayTimerKey = "JoyCheckDelayTimerKey",
        CheckRotateCameraOver = "CheckRotateCameraOver", CheckScaleCameraOver = "CheckScaleCameraOver";

    static readonly string[] Timers =
    [
        CheckRoleReady, RepeatGuideKey, GuideDelayTimerKey, DelaySubmitTimerKey, SetEffectDelayTimerKey, FindDynamicTimerKey, JoyCheckDelayTimerKey,
        CheckRotateCameraOver, CheckScaleCameraOver,
    ];

    const float ReadyCheck = .5f, IntroductionSeconds = 5;

    readonly int _guide;
    readonly Action mGuideOverCallBack;

    /// <summary>None once the step has ended.</summary>
    GuideStepTpl? _currentStepTpl;
    OneRequest _report;

    /// <summary>The panels that this step itself has put on the list of those that the guide leaves alone.</summary>
    readonly List<string> guideNotClosePanel = [];

    /// <summary>Until it begins, and until its panel is open, the player is free, and that may be for hours.</summary>
    public bool HoldsPlayer => _currentStepTpl is { HoldsPlayer: true } && !_waits;
    bool _waits = true;

    static CRoleObject? Role => ObjectManager.mRole;

    /// <param name="over">Tells the server that the player has done it.</param>
    public GuideStepContainer(GuideStepTpl step, Action over)
    {
        (_currentStepTpl, _guide, mGuideOverCallBack) = (step, step.GuideID, over);
        if (IsTime)
            CreateGuide();
        else
            Repeat(CheckRoleReady, ReadyCheck, () =>
            {
                if (!IsTime)
                    return;
                Stop(CheckRoleReady);
                CreateGuide();
            });
    }

    /// <summary>Whoever has risen reads that first, and what it has brought: a guide may be about just that.</summary>
    bool IsTime => Role is { IsRoleReady: true } && (_currentStepTpl is not { Index: 1 } || !SystemText.HasLevel && !PlayerMainPanel.HasNewSkill);

    void Repeat(string timer, float seconds, Action tick) => TimerManager.AddTimerRepeat(timer + _guide, seconds, _ =>
    {
        if (_currentStepTpl is not null) // a timer that was just destroyed may fire once more
            tick();
    });

    void Delay(string timer, float seconds, Action then) => TimerManager.AddDelayTimer(timer + _guide, seconds, _ =>
    {
        if (_currentStepTpl is not null)
            then();
    });

    void Stop(string timer) => TimerManager.Destroy(timer + _guide);

    // It begins

    void CreateGuide()
    {
        if (_currentStepTpl is not { } step)
            return;
        _waits = false;
        UIManager.OnPanelClose.AppendCalls(OnStepReset);
        if (step.RepeatGuide != 0)
            Repeat(RepeatGuideKey, step.RepeatGuide, () => OnGuidePanel(ShowTargetAgain));
        if (step.EffectIndex > 0)
            OnGuidePanel(SetGuideEffect);
        if (step.Content != 0)
            OnGuidePanel(step is { PanelScript: "", ComponentPath: "" } ? OnIntroduction : OnGuidePanelOpen2);
        Delay(GuideDelayTimerKey, step.Delay, StartKind);
    }

    /// <summary>Opens the guide's panel, which may have to wait for a film or a talk, and calls back once it shows.</summary>
    static void OnGuidePanel(UIManager.OnCallView call)
    {
        if (!UIManager.HasPanel<GuidePanel>())
            UIManager.CreatePanel<GuidePanel>();
        UIManager.CallPanelFunc<GuidePanel>(call, null);
    }

    void ShowTargetAgain(PanelLogic panel, Args? args) => With(panel, static (guide, _) => guide.ShowForceTargetEff(bAuto: true));
    void SetGuideEffect(PanelLogic panel, Args? args) => With(panel, static (guide, step) => guide.SetEffect(step.EffectIndex));
    void OnGuidePanelOpen2(PanelLogic panel, Args? args) => With(panel, static (guide, step) => guide.SetContent(
        step.Content, UtilTools.ParseVector3(step.TextPos), step.Anchors, UtilTools.ParseVector3(step.ArrowPos), UtilTools.ParseVector3(step.ArrowRotate)));

    /// <summary>Calls that waited for the panel may come when the step is over.</summary>
    void With(PanelLogic? panel, Action<GuidePanel, GuideStepTpl> what)
    {
        if (panel is GuidePanel guide && guide.IsAlive() && _currentStepTpl is { } step)
            what(guide, step);
    }

    void OnIntroduction(PanelLogic panel, Args? args) => With(panel, (guide, step) =>
    {
        if (Role is null)
        {
            guide.HideSelf();
            OnRemove();
            return;
        }
        guide.ShowIntroduce(step.Content, OnStepOver);
        guide.BindStepOverBtn(OnStepOver);
        Delay(DelaySubmitTimerKey, IntroductionSeconds, () =>
        {
            Report();
            Role?.AutoDoTask();
        });
    });

    void StartKind()
    {
        var step = _currentStepTpl!;
        if (step.PanelScript == UIManager.PlayerMainPanelName && UIManager.GetPanelScript<PlayerMainPanel>() is { } main)
        {
            main.CheckForGuide(step.Toggle1 == 1);
            main.CheckForGuide2(step.Toggle2 == 1);
            main.CheckForGuide3(step.GuideID);
        }
        if (step.Sound != 0)
            SoundControl.PlayUIAudio_TaskDialogue(step.Sound);
        switch (step.Type)
        {
            case GuideType.StaticUIGuide or GuideType.DynamicStaticUIGuide when step.PanelScript.Length > 0:
                _waits = true;
                UIManager.CallPanelFunc(step.PanelScript, null, OnTargetPanelOpen, null);
                break;
            case GuideType.UseStick:
                StartStick(step);
                break;
            case GuideType.UseSkill:
                StartSkill(step);
                break;
            case GuideType.RotateCamera:
                StartCamera(step, CheckRotateCameraOver, static guide => guide.RotateCameraGuide(), static view => view.Rotation);
                break;
            case GuideType.ScaleCamera:
                StartCamera(step, CheckScaleCameraOver, static guide => guide.ScaleCameraGuide(), static view => view.Distance);
                break;
            case GuideType.ImageGuide:
                OnGuidePanel(ShowImage);
                break;
        }
    }

    void ShowImage(PanelLogic panel, Args? args) => With(panel, (guide, step) =>
    {
        guide.BindStepOverBtn(OnStepOver);
        guide.BindGuideImage(step.CallbackArgs);
    });

    // It is done

    public void OnStepOver() => OnStepOverSubmit();
    public void OnStepOver(bool result) => OnStepOverSubmit();
    public void OnStepOver(Vector2 pos) => OnStepOverSubmit();

    /// <summary>The server has been told, or soon will be.</summary>
    bool IsReported => _report.IsWaiting || TimerManager.IsHaveTimer(DelaySubmitTimerKey + _guide);

    void OnStepOverSubmit()
    {
        if (_currentStepTpl is not { } step)
            return;
        if (step.DelaySubmit > 0)
            Delay(DelaySubmitTimerKey, step.DelaySubmit, Report);
        else
            Report();
    }

    /// <summary>Not twice at once: the other report would be taken for that of the next step. But the server may have missed one.</summary>
    void Report()
    {
        if (!_report.Begin())
            return;
        Stop(DelaySubmitTimerKey);
        mGuideOverCallBack();
    }

    /// <summary>Closing its panel may begin the guide anew, unless that was what the player had to do.</summary>
    public void OnStepReset(Args? args)
    {
        if (_currentStepTpl is not { DontReset: not 0 } step || args is not [string panel, ..] || panel != step.PanelScript)
            return;
        // The press that closed it is told to this step a little later, and a role that goes takes its steps along.
        AsyncTrigger.CreateFrameTrigger(0, _ =>
        {
            if (_currentStepTpl is not null && !IsReported)
                MessageHandler.OnLogicGuide(GuideMsg.GUIDE_RESET, step.GuideID);
        });
    }

    /// <summary>The server has taken the step away: all that it did to the screen ends.</summary>
    public void OnRemove()
    {
        if (_currentStepTpl is not { } step)
            return;
        _currentStepTpl = null;
        if (step.Force == 1)
            UIManager.DelGuidePanel();
        foreach (var panel in guideNotClosePanel)
            UIManager.DelGuideNotHidePanel(panel);
        _stopListening?.Invoke();
        _stopListening = null;
        UIManager.HidePanel(nameof(GuidePanel));
        UIManager.OnPanelClose.RemoveCalls(OnStepReset);
        foreach (var timer in Timers)
            Stop(timer);
    }
}
