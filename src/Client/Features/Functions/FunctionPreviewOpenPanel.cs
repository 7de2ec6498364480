namespace Vela.Client;

/// <summary>
/// Tells of a function that has just opened, and then where it is from now on. Opened with its row, the place, and what to do at the end.
/// It lies in nobody's way.
/// </summary>
public sealed class FunctionPreviewOpenPanel : PanelLogic
{
    const string TimeKey_FunctionPreviewOpenPanel = nameof(TimeKey_FunctionPreviewOpenPanel);
    const float ShownSeconds = 1.5f, FlightSeconds = 1.5f;
    const float SmallScale = .6f;

    UIRect _sign = null!;
    Vector2 _signPlace;
    UIRect? moveTargetPos;
    Action? closeCallback;

    public override void OnInit()
    {
        _sign = Child<UIRect>("RectFunction");
        _signPlace = _sign.anchoredPosition;
        BindButton(Child<Button>("ImgBG"), OnClickMaskBtn, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams) => OnRefresh(showParams);

    public override void OnRefresh(Args? showParams)
    {
        (moveTargetPos, closeCallback) = (showParams?.ElementAtOrDefault(1) as UIRect, showParams?.ElementAtOrDefault(2) as Action);
        Tween.KillAll(_sign);
        (_sign.anchoredPosition, _sign.localScale) = (_signPlace, Vector3.One);
        if (showParams is [ActivateFunctionTpl { Way: { } way }, ..])
        {
            BindIcon(_sign.sceneObject.GetInChildren<UIImage>(), way.SpriteName);
            Write("TxtFunction", GetString(way.ID, StringType.FuncName));
        }
        Show("ImgBG", true);
        TimerManager.AddDelayTimer(TimeKey_FunctionPreviewOpenPanel, ShownSeconds, _ => ActivityNewFuncEffect());
    }

    protected override void OnStepAside() => TimerManager.Rest(TimeKey_FunctionPreviewOpenPanel, IsAside);

    /// <summary>Whoever has seen enough need not wait.</summary>
    public void OnClickMaskBtn() => ActivityNewFuncEffect();

    public void ActivityNewFuncEffect()
    {
        TimerManager.Destroy(TimeKey_FunctionPreviewOpenPanel);
        Show("ImgBG", false);
        _sign.MoveTo(moveTargetPos.Alive()?.middle ?? _sign.position, FlightSeconds).OnEnd(HideSelf);
        _sign.ScaleTo(SmallScale, FlightSeconds);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(TimeKey_FunctionPreviewOpenPanel);
        closeCallback?.Invoke();
        closeCallback = null;
    }
}
