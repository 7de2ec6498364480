namespace Vela.Client;

/// <summary>
/// The rope of the bell that stopped: a film waits at each stroke until the player has pulled it. Opened with the number of the stroke;
/// 0 only brings the rope.
/// </summary>
public sealed class BellRopePanel : PanelLogic
{
    const int Strokes = 12;

    BellRope _rope = null!;
    Text _count = null!, _words = null!;
    SceneObject _hint = null!;
    int _stroke;
    /// <summary>The film waits; or somebody was quicker than the bell, and it needn't.</summary>
    bool _waits, _isPulled;

    public override void OnInit()
    {
        _rope = Child<BellRope>("Rope");
        (_count, _words, _hint) = (Child<Text>("Count"), Child<Text>("Words"), Child("Hint"));
        _rope.Pulled = Pull;
    }

    public override void OnOpen(Args? showParams)
    {
        (_count.text, _words.text, _isPulled) = ("", "", false);
        UIManager.GetPanelScript<CGPanel>()?.ShowSkip(false); // nobody else can ring it
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        _stroke = showParams is [int stroke, ..] ? stroke : 0;
        _hint.SetActive(_stroke is 1 or 2);
        if (_stroke == 0)
            return;
        _waits = true;
        Instance.Get<SequenceControl>()?.Pause();
        if (_isPulled)
            Pull();
    }

    protected override void Frame()
    {
        if (isShowing && !SequenceControl.IsShowing)
            HideSelf(); // the line is lost, or the film
    }

    void Pull()
    {
        _isPulled = !_waits;
        if (!_waits)
            return;
        _waits = false;
        _hint.SetActive(false);
        (_count.text, _words.text) = (Local($"BellRopeCount{_stroke}"), Local($"BellRopeWords{_stroke}"));
        foreach (var text in (ReadOnlySpan<Text>)[_count, _words])
        {
            text.color = text.color.WithAlpha(0);
            text.ColorTo(text.color.WithAlpha(1), .4f);
        }
        Instance.Get<SequenceControl>()?.Play();
        if (_stroke == Strokes)
            TimerManager.AddDelayTimer(nameof(BellRopePanel), 3, _ => HideSelf());
    }

    protected override void OnLeave()
    {
        _waits = false;
        TimerManager.Destroy(nameof(BellRopePanel));
        UIManager.GetPanelScript<CGPanel>()?.ShowSkip(true);
    }
}

/// <summary>Somebody drags it down, and the bell takes it up again.</summary>
public sealed class BellRope : Script, IPointerDown, IPointerUp, IDrag
{
    const float Far = 170, Farthest = 230, SecondsUp = 1.1f;

    Vector2 _rest, _grip;
    bool _isHeld, _hasRest;

    /// <summary>It was drawn far enough; once for each grip.</summary>
    public Action? Pulled { get; set; }
    /// <summary>Positions are measured in it.</summary>
    [Authored] public UIRect? canvas { get; set; }

    UIRect Rect => (UIRect)transform;

    protected override void FirstFrame() => (_rest, _hasRest) = (Rect.anchoredPosition, true);

    bool Find(PointerEvent e, out Vector2 at)
    {
        at = default;
        return canvas.Alive() is { } space && space.ScreenToLocal(e.position, e.pressCamera, out at);
    }

    public void PointerDown(PointerEvent e)
    {
        _isHeld = _hasRest && Find(e, out _grip);
        if (_isHeld)
            Tween.KillAll(Rect);
    }

    public void Drag(PointerEvent e)
    {
        if (!_isHeld || !Find(e, out var at))
            return;
        var down = Math.Clamp(_grip.Y - at.Y, 0, Farthest);
        Rect.anchoredPosition = _rest - new Vector2(0, down);
        if (down < Far)
            return;
        LetGo();
        Pulled?.Invoke();
    }

    public void PointerUp(PointerEvent e)
    {
        if (_isHeld)
            LetGo();
    }

    void LetGo()
    {
        _isHeld = false;
        Rect.AnchorYTo(_rest.Y, SecondsUp);
    }
}
