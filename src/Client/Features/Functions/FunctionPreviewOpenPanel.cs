namespace Vela.Client;

/// <summary>
/// Tells in one line of a function that has just opened, and then where it is from now on. Opened with its row, the place, and what to do at the
/// end; several at once come with a row and a place more for each. It lies in nobody's way, and whatever comes between ends it.
/// </summary>
public sealed class FunctionPreviewOpenPanel : PanelLogic
{
    const string TimeKey_FunctionPreviewOpenPanel = nameof(TimeKey_FunctionPreviewOpenPanel);
    const float ShownSeconds = 1.5f, FlightSeconds = 1.5f;
    const float SignWidth = 60, SmallScale = .6f;

    UICommonBind uiBind = null!;
    Action? closeCallback;
    bool _flies;
    /// <summary>One for each function, and where it flies.</summary>
    readonly List<(SceneObject Sign, Transform? Target)> _signs = [];

    public override void OnInit()
    {
        uiBind = uiComBind!;
        BindButton(uiBind.Get<Button>("ImgBG"), OnClickMaskBtn, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        closeCallback = showParams?.ElementAtOrDefault(2) as Action;
        _flies = false;
        ClearSigns();
        var names = new List<string>();
        Add(showParams?.ElementAtOrDefault(0), showParams?.ElementAtOrDefault(1));
        for (var i = 3; i + 1 < (showParams?.Length ?? 0); i += 2)
            Add(showParams![i], showParams[i + 1]);
        for (var i = 0; i < _signs.Count; i++)
            _signs[i].Sign.transform.localPosition += new Vector3((i - (_signs.Count - 1) / 2f) * SignWidth, 0, 0);
        uiBind.Get<UIText>("TxtFunction")!.text = string.Join(", ", names);
        uiBind.Get<Button>("ImgBG")!.sceneObject.SetActive(true);
        TimerManager.AddDelayTimer(TimeKey_FunctionPreviewOpenPanel, ShownSeconds, _ => ActivityNewFuncEffect());

        void Add(object? function, object? place)
        {
            if (function is not ActivateFunctionTpl { Way: { } way })
                return;
            var template = uiBind.Get<UIRect>("RectFunction")!;
            var sign = Copy(template.sceneObject, template.parent!);
            sign.SetActive(true);
            BindIcon(sign.GetInChildren<UIImage>(), way.SpriteName);
            _signs.Add((sign, place as Transform));
            names.Add(TextManager.GetString(way.ID, TextManager.StringType.FuncName));
        }
    }

    protected override void Frame()
    {
        if (UIManager.IsMainPanelCovered || (UIManager.ScreenUse & (ScreenUse.Story | ScreenUse.Fight)) != 0)
            HideSelf();
    }

    /// <summary>Whoever has seen enough need not wait.</summary>
    public void OnClickMaskBtn() => ActivityNewFuncEffect();

    public void ActivityNewFuncEffect()
    {
        if (_flies)
            return;
        _flies = true;
        uiBind.Get<Button>("ImgBG")!.sceneObject.SetActive(false);
        foreach (var (sign, target) in _signs)
        {
            sign.transform.MoveTo(target.Alive() is { } place ? MiddleOf(place) : sign.transform.position, FlightSeconds).OnEnd(HideSelf);
            sign.transform.ScaleTo(SmallScale, FlightSeconds);
        }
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

    void ClearSigns()
    {
        foreach (var (sign, _) in _signs)
            SceneObject.Destroy(sign);
        _signs.Clear();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(TimeKey_FunctionPreviewOpenPanel);
        ClearSigns();
        closeCallback?.Invoke();
        closeCallback = null;
    }
}
