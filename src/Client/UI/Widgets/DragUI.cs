namespace Vela.Client;

/// <summary>Tells of swipes to the left and right; its element follows the finger a little.</summary>
public class DragUI : Script, IPointerDown, IPointerUp, IDragBegin, IDrag, IDragEnd
{
    Vector2 _start, _rest;

    /// <summary>Hears true for a swipe to the left.</summary>
    public Action<bool>? DragAction { get; set; }
    /// <summary>A swipe is so long, in pixels.</summary>
    [Authored] public float offsetDis { get; set; } = 100;
    /// <summary>How far the element follows.</summary>
    [Authored] public float moveDis { get; set; }

    UIRect rect => (UIRect)transform;

    protected override void FirstFrame() => _rest = rect.anchoredPosition;

    public void PointerDown(PointerEvent e) => _start = e.position;
    /// <summary>A button in it has taken the press.</summary>
    public void DragBegin(PointerEvent e) => _start = e.pressPosition;
    public void Drag(PointerEvent e) => CheckSwipe(e);

    public void PointerUp(PointerEvent e)
    {
        CheckSwipe(e);
        rect.anchoredPosition = _rest;
    }

    public void DragEnd(PointerEvent e) => _start = default;

    void CheckSwipe(PointerEvent e)
    {
        if (_start == default)
            return;
        var way = _start.X - e.position.X;
        var share = Math.Clamp(way / Math.Max(offsetDis, 1), -1, 1);
        if (moveDis != 0)
            rect.anchoredPosition = _rest with { X = _rest.X - moveDis * share };
        if (MathF.Abs(share) < 1 || DragAction is null)
            return;
        _start = default; // one swipe, one call
        DragAction(way > 0);
    }
}

/// <summary>An element to be dragged to its place, where it snaps in.</summary>
public class DragUIObj : Script, IPointerDown, IPointerUp, IDrag
{
    Vector2 _rest, _grip;
    bool _hasRest;

    /// <summary>Dropped where it belongs.</summary>
    public bool reachTarget { get; private set; }
    public Action? reachTargetAction { get; set; }
    /// <summary>Positions are measured in it.</summary>
    [Authored] public UIRect? canvas { get; set; }
    [Authored] public Vector3 target { get; set; } = new(99999, 99999, 0);
    /// <summary>From here on it snaps in.</summary>
    [Authored] public float nearDis { get; set; } = 5;

    UIRect rect => (UIRect)transform;
    Vector2 Goal => new(target.X, target.Y);

    protected override void FirstFrame() => (_rest, _hasRest) = (rect.anchoredPosition, true);

    /// <summary>Back to where it lay at first, to be dragged again.</summary>
    public void Restart()
    {
        reachTarget = false;
        if (_hasRest)
            rect.anchoredPosition = _rest;
        if (Get<UIGraphic>() is { } image)
            image.isHitTarget = true;
    }

    bool Find(PointerEvent e, out Vector2 at)
    {
        at = default;
        return canvas.Alive() is { } space && space.ScreenToLocal(e.position, e.pressCamera, out at);
    }

    public void PointerDown(PointerEvent e)
    {
        transform.SetAsLastSibling();
        if (Find(e, out var at))
            _grip = rect.anchoredPosition - at;
    }

    public void Drag(PointerEvent e)
    {
        if (!Find(e, out var at))
            return;
        at += _grip;
        rect.anchoredPosition = Vector2.Distance(at, Goal) < nearDis ? Goal : at;
    }

    public void PointerUp(PointerEvent e)
    {
        if (Vector2.Distance(rect.anchoredPosition, Goal) > nearDis)
        {
            rect.anchoredPosition = _rest;
            return;
        }
        reachTargetAction?.Invoke();
        reachTarget = true;
        if (Get<UIGraphic>() is { } image)
            image.isHitTarget = false;
    }
}
