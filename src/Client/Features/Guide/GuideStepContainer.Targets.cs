namespace Vela.Client;

public sealed partial class GuideStepContainer // what the player has to press or to move
{
    const float Lookup = .2f, FoundDelay = .02f;
    const int ListenFrames = 5;

    /// <summary>Takes back what tells this step that its target was used.</summary>
    Action? _stopListening;

    // Something in a panel

    void OnTargetPanelOpen(PanelLogic? panel, Args? args)
    {
        if (panel == null || _currentStepTpl is not { } step)
            return;
        _waits = false;
        if (step.Type == GuideType.StaticUIGuide)
        {
            if (panel.sceneObject.FindChild(step.ComponentPath) is { rect: { } target })
                Found(step, target);
            return;
        }
        if (step.CallbackArgs.Split(',') is not { Length: 2 or 4 } way)
            return;
        Repeat(FindDynamicTimerKey, Lookup, () =>
        {
            if (!panel.IsAlive() || FindEntry(panel.sceneObject.FindChild(step.ComponentPath), way) is not { rect: { } target })
                return;
            Stop(FindDynamicTimerKey);
            Found(step, target);
        });
    }

    /// <summary>Goes down from a list: to a child by its place, and from there by a path, once or twice. Any of them may still have to come.</summary>
    static SceneObject? FindEntry(SceneObject? list, string[] way)
    {
        for (var i = 0; i < way.Length && list is not null; i += 2)
        {
            var place = UtilTools.IntParse(way[i]);
            list = place >= 0 && place < list.transform.childCount ? list.transform.GetChild(place).sceneObject : null;
            if (way[i + 1].Length > 0)
                list = list?.FindChild(way[i + 1]);
        }
        return list;
    }

    void Found(GuideStepTpl step, UIRect target)
    {
        if (step.Force == 1)
            SetForceClickTarget(target);
        Delay(SetEffectDelayTimerKey, FoundDelay, () => AsyncTrigger.CreateFrameTrigger(ListenFrames, _ => SetStepOverBtn(target)));
    }

    /// <summary>Its use completes the step: a press on its button, or a change of its toggle.</summary>
    void SetStepOverBtn(UIRect target)
    {
        if (_currentStepTpl is null || !target.IsAlive())
            return;
        if (target.sceneObject.GetInChildren<Button>() is { } button)
            Listen(button);
        else if (target.sceneObject.GetInChildren<Toggle>() is { } toggle)
        {
            toggle.onValueChanged.Add(OnStepOver);
            _stopListening = () => toggle.onValueChanged.Remove(OnStepOver);
        }
        else
        {
            var temporary = target.sceneObject.Add<UIButton>();
            LogHelper.Info(target.name + "Do Not Have Button! Add a Temp Button Component!");
            Listen(temporary);
            _stopListening += () => EngineObject.Destroy(temporary);
        }
    }

    void Listen(Button button)
    {
        button.onClick.Add(OnStepOver);
        _stopListening = () => button.onClick.Remove(OnStepOver);
    }

    /// <summary>Leaves the player nothing but this target.</summary>
    void SetForceClickTarget(UIRect target)
    {
        var step = _currentStepTpl!;
        if (!UIManager.HasPanel<GuidePanel>())
            UIManager.CreatePanel<GuidePanel>();
        UIManager.AddGuidePanel();
        foreach (var panel in (ReadOnlySpan<string>)[step.NotLimitPanel, step.PanelScript])
            if (UIManager.AddGuideNotHidePanel(panel) is { Length: > 0 } added)
                guideNotClosePanel.Add(added);
        UIManager.HidePanelByGuide();
        _target = target;
        OnGuidePanel(WaitSetForceClickTarget);
    }

    UIRect? _target;

    void WaitSetForceClickTarget(PanelLogic panel, Args? args) => With(panel, (guide, step) =>
    {
        UIManager.HidePanelByGuide(); // what waited with it for the end of a talk
        guide.SetForceGuideTarget(_target, step.GuideID, step.Force == 1);
    });

    // The sticks

    void StartStick(GuideStepTpl step)
    {
        var joy = Joystick.Find("stick");
        if (joy == null)
        {
            LogHelper.Debug("Cant Find Joystick");
            return;
        }
        if (step.Force == 1 && joy.knob.Alive() is { } knob)
            SetForceClickTarget(knob);
        OnGuidePanel(OnGuidePanelOpen);
        var joyOverDistance = UtilTools.FloatParse(step.CallbackArgs);
        Repeat(JoyCheckDelayTimerKey, Lookup, () =>
        {
            joy = joy.Alive() ?? Joystick.Find("stick");
            if (joy.Alive() is { knob: { } inner, ring: { } outer } stick && Math.Max(FlatDistance(inner, outer), PushOfKeys * stick.radius) > joyOverDistance)
                Done();
        });
    }

    /// <summary>Keys push the stick as far as it goes.</summary>
    static float PushOfKeys => new Vector2(Input.GetAxis("Horizontal"), Input.GetAxis("Vertical")).Length();

    /// <summary>In units of the layout.</summary>
    static float FlatDistance(UIRect inner, UIRect outer)
    {
        var apart = outer.InverseTransformPoint(inner.position) - outer.InverseTransformPoint(outer.position);
        return new Vector2(apart.X, apart.Y).Length();
    }

    void OnGuidePanelOpen(PanelLogic panel, Args? args) => With(panel, static (guide, _) => guide.StickGuide());

    /// <summary>Whoever holds it on is heard again when the server seems to have missed it. False while that isn't known.</summary>
    bool Done()
    {
        if (IsReported)
            return false;
        OnStepOverSubmit();
        return true;
    }

    void StartSkill(GuideStepTpl step)
    {
        if (step.PanelScript != UIManager.PlayerMainPanelName || UIManager.GetPanelScript<PlayerMainPanel>() is not { } main)
            return;
        if (main.sceneObject.FindChild(step.ComponentPath)?.Get<SkillJoystick>() is not { } skill)
        {
            LogHelper.Debug("Cant Find SkillJoystick On " + step.ComponentPath);
            return;
        }
        if (step.Force != 1)
        {
            LogHelper.Debug("Skill Guide Must Be Force");
            return;
        }
        SetForceClickTarget((UIRect)skill.transform);
        OnGuidePanel(OnGuidePanelOpen6);
        if (UtilTools.FloatParse(step.CallbackArgs) is not 0 and var skilljoyOverDistance)
            Repeat(JoyCheckDelayTimerKey, Lookup, () =>
            {
                if (skill.IsAlive() && skill.GetMoveOffset() > skilljoyOverDistance)
                    Done();
            });
        else
        {
            skill.onJoystickUpEvent += OnStepOver;
            _stopListening = () => skill.onJoystickUpEvent -= OnStepOver;
        }
    }

    void OnGuidePanelOpen6(PanelLogic panel, Args? args) => With(panel, static (guide, _) => guide.SetjoyState(true));

    // The camera

    /// <summary>The player turns it, or comes nearer or goes away, by more than the step's argument.</summary>
    void StartCamera(GuideStepTpl step, string timer, Action<GuidePanel> hint, Func<FirstPersonCameraControl, float> measure)
    {
        _showCameraHint = hint;
        OnGuidePanel(ShowCameraHint);
        var enough = UtilTools.FloatParse(step.CallbackArgs);
        float? start = null; // 0 is a view to the north
        Repeat(timer, Lookup, Check);
        Check();

        void Check()
        {
            if (Role is not { IsRoleReady: true } || Instance.Get<FirstPersonCameraControl>() is not { } view)
                return;
            start ??= measure(view);
            if (Math.Abs(measure(view) - start.Value) > enough && Done())
                start = null; // the view stays like that: another move is told again
        }
    }

    Action<GuidePanel>? _showCameraHint;

    void ShowCameraHint(PanelLogic panel, Args? args) => With(panel, (guide, _) => _showCameraHint?.Invoke(guide));
}
