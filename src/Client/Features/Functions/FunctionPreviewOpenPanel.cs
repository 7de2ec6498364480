namespace Vela.Client;

/// <summary>
/// Shows a function that has just opened, and then where it is from now on. Opened with its row, the place, and what to do at the end, which
/// is told whether the player could see it: a page, a talk or a fight ends it.
/// </summary>
public sealed class FunctionPreviewOpenPanel : PanelLogic
{
    const string TimeKey_FunctionPreviewOpenPanel = nameof(TimeKey_FunctionPreviewOpenPanel);
    const float ShownSeconds = 1.5f, FlightSeconds = 1.5f;
    /// <summary>Who had it before him so long has read it.</summary>
    const float ReadSeconds = 1;
    /// <summary>It begins larger than a button.</summary>
    const float FirstScale = 1.9f;

    UICommonBind uiBind = null!;
    Transform? moveTargetPos;
    Action<bool>? closeCallback;
    bool _flies, _isCutOff;
    double _opened;

    Transform Flying => uiBind.Get<UIRect>("RectFunction")!;

    public override Button? EscapeButton => uiBind.Alive()?.Get<Button>("ImgBG");

    public override void OnInit()
    {
        uiBind = uiComBind!;
        BindButton(uiBind.Get<Button>("ImgBG"), OnClickMaskBtn, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        (moveTargetPos, closeCallback, _flies, _isCutOff) = (showParams?.ElementAtOrDefault(1) as Transform, showParams?.ElementAtOrDefault(2) as Action<bool>, false, false);
        _opened = Clock.RealTime;
        if (GiveWay(ScreenUse.Story | ScreenUse.Guide | ScreenUse.Fight))
            return; // something else came while it was loading
        if (showParams?.FirstOrDefault() is ActivateFunctionTpl { Way: { } way })
        {
            BindIcon(uiBind.Get<UIImage>("ImgFunction"), way.SpriteName);
            uiBind.Get<UIText>("TxtFunction")!.text = TextManager.GetString(way.ID, TextManager.StringType.FuncName);
        }
        SystemText.LeaveStage(ShownSeconds + FlightSeconds); // one celebration after the other
        uiBind.Get<Button>("ImgBG")!.sceneObject.SetActive(true);
        (Flying.localPosition, Flying.localScale) = (Vector3.Zero, new(FirstScale));
        TimerManager.AddDelayTimer(TimeKey_FunctionPreviewOpenPanel, ShownSeconds, _ => ActivityNewFuncEffect());
    }

    protected override void Frame() => GiveWay(ScreenUse.Story | ScreenUse.Fight);

    bool GiveWay(ScreenUse others)
    {
        if (!UIManager.IsMainPanelCovered && (UIManager.ScreenUse & others) == 0)
            return false;
        _isCutOff = true;
        HideSelf();
        return true;
    }

    /// <summary>Whoever has seen enough need not wait.</summary>
    public void OnClickMaskBtn() => ActivityNewFuncEffect();

    public void ActivityNewFuncEffect()
    {
        if (_flies)
            return;
        _flies = true;
        TimerManager.Destroy(TimeKey_FunctionPreviewOpenPanel);
        uiBind.Get<Button>("ImgBG")!.sceneObject.SetActive(false);
        Flying.ScaleTo(1, FlightSeconds);
        if (moveTargetPos.Alive() is { } target)
            Flying.MoveTo(MiddleOf(target), FlightSeconds).OnEnd(HideSelf);
        else
            HideSelf();
    }

    /// <summary>Buttons are held by a corner.</summary>
    static Vector3 MiddleOf(Transform target)
    {
        if (target is not UIRect rect)
            return target.position;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return (corners[0] + corners[2]) / 2;
    }

    /// <summary>Also when something else took its place: the button must come in any case.</summary>
    protected override void OnLeave()
    {
        TimerManager.Destroy(TimeKey_FunctionPreviewOpenPanel);
        Tween.KillAll(Flying);
        if (closeCallback is not { } done)
            return;
        closeCallback = null;
        var isSeen = !_isCutOff || Clock.RealTime >= _opened + ReadSeconds;
        AsyncTrigger.CreateFrameTrigger(1, _ => done(isSeen)); // the next function may want this panel
    }
}
