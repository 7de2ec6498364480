namespace Vela.Engine;

public enum ScrollMovement { Unrestricted, Elastic, Clamped }

/// <summary>
/// Moves content that is larger than itself by dragging, wheel and code. Where it can't go on, the view that it lies in moves.
/// </summary>
public class ScrollView : Script, IDragReady, IDragBegin, IDrag, IDragEnd, IScroll
{
    Vector2 _grip, _contentAtGrip, _last;

    [Authored] public UIRect? content { get; set; }
    /// <summary>What the content is seen through; without one, its own rectangle.</summary>
    [Authored] public UIRect? viewport { get; set; }
    [Authored] public bool horizontal { get; set; } = true;
    [Authored] public bool vertical { get; set; } = true;
    [Authored] public ScrollMovement movement { get; set; } = ScrollMovement.Elastic;
    /// <summary>Seconds in which content pulled too far comes most of its way back.</summary>
    [Authored] public float elasticity { get; set; } = .1f;
    [Authored] public bool inertia { get; set; } = true;
    /// <summary>What is left of the speed after one second.</summary>
    [Authored] public float decelerationRate { get; set; } = .135f;
    /// <summary>Units for each step of the wheel.</summary>
    [Authored] public float scrollSensitivity { get; set; } = 60;

    /// <summary>Units a second.</summary>
    public Vector2 velocity { get; set; }
    public bool isDragging { get; private set; }

    public Signal<Vector2> onValueChanged { get; } = new();
    public Signal<PointerEvent> onDragBegin { get; } = new();
    public Signal<PointerEvent> onDrag { get; } = new();
    public Signal<PointerEvent> onDragEnd { get; } = new();

    private protected UIRect View => viewport.Alive() ?? (UIRect)transform;

    /// <summary>The content as seen in the view, where it is larger; otherwise what it is held in.</summary>
    private protected virtual Rect ContentInView
    {
        get
        {
            if (content.Alive() is not { } c)
                return View.rect;
            var own = c.rect;
            var (at, scale) = (c.localPosition, c.localScale);
            var min = new Vector2(at.X + own.X * scale.X, at.Y + own.Y * scale.Y);
            var size = own.Size * new Vector2(scale.X, scale.Y);
            // Content smaller than the view stays where its pivot holds it.
            var spare = Vector2.Max(View.size - size, Vector2.Zero);
            min -= spare * c.pivot;
            return new(min.X, min.Y, size.X + spare.X, size.Y + spare.Y);
        }
    }

    bool Moves(int axis) => axis == 0 ? horizontal : vertical;

    /// <summary>How far the content must go back so that it fills the view.</summary>
    Vector2 WayBack(Vector2 moved)
    {
        if (movement == ScrollMovement.Unrestricted)
            return default;
        var (view, c) = (View.rect, ContentInView);
        var back = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Moves(axis))
                continue;
            var (min, max) = (c.Min[axis] + moved[axis], c.Max[axis] + moved[axis]);
            if (min > view.Min[axis] + .001f) back[axis] = view.Min[axis] - min;
            else if (max < view.Max[axis] - .001f) back[axis] = view.Max[axis] - max;
        }
        return back;
    }

    /// <summary>From 0 (left, bottom) to 1 (right, top).</summary>
    public virtual Vector2 normalizedPosition
    {
        get
        {
            var (view, c) = (View.rect, ContentInView);
            var hidden = c.Size - view.Size;
            return new(hidden.X > .01f ? (view.X - c.X) / hidden.X : 0, hidden.Y > .01f ? (view.Y - c.Y) / hidden.Y : 1);
        }
        set
        {
            var (view, c) = (View.rect, ContentInView);
            MoveContent(view.Min - value * Vector2.Max(c.Size - view.Size, Vector2.Zero) - c.Min);
        }
    }

    public float horizontalNormalizedPosition { get => normalizedPosition.X; set => normalizedPosition = normalizedPosition with { X = value }; }
    public float verticalNormalizedPosition { get => normalizedPosition.Y; set => normalizedPosition = normalizedPosition with { Y = value }; }

    public virtual void StopMovement() => velocity = default;

    private protected virtual void MoveContent(Vector2 way)
    {
        if (content.Alive() is { } c && way != Vector2.Zero)
            c.anchoredPosition += way;
    }

    /// <summary>The content moved under the finger without being dragged.</summary>
    private protected void KeepGrip(Vector2 way)
    {
        _contentAtGrip += way;
        _last += way;
    }

    /// <summary>A touch stops what glides, also the views around.</summary>
    public virtual void DragReady(PointerEvent e)
    {
        for (var view = this; view is not null; view = view.Outer)
            view.StopMovement();
    }

    /// <summary>The view that this one lies in. What pops up over a view lies in none.</summary>
    ScrollView? Outer
    {
        get
        {
            for (Transform t = transform; t.parent is { } above && t is not UIRect { Canvas.overrideSorting: true }; t = above)
                if (above.sceneObject.Get<ScrollView>() is { IsActive: true } view)
                    return view;
            return null;
        }
    }

    /// <summary>The next one around it that moves along an axis.</summary>
    ScrollView? OuterAlong(int axis)
    {
        var view = Outer;
        while (view is not null && !view.Moves(axis))
            view = view.Outer;
        return view;
    }

    /// <summary>Whether there is more to see on the side that a move along an axis would show.</summary>
    bool HasMore(int axis, float way)
    {
        if (!Moves(axis))
            return false;
        var (view, c) = (View.rect, ContentInView);
        return movement == ScrollMovement.Unrestricted || (way > 0 ? c.Min[axis] < view.Min[axis] - .5f : c.Max[axis] > view.Max[axis] + .5f);
    }

    /// <summary>There is nothing to scroll to: whoever presses something in it, and moves a little, has pressed it.</summary>
    internal bool ShowsAll => !HasMore(0, 1) && !HasMore(0, -1) && !HasMore(1, 1) && !HasMore(1, -1);

    public virtual void DragBegin(PointerEvent e)
    {
        var pulled = e.position - e.pressPosition;
        var axis = MathF.Abs(pulled.X) > MathF.Abs(pulled.Y) ? 0 : 1;
        if (!HasMore(axis, pulled[axis]) && UIEvents.HandOver(e, OuterAlong(axis)?.sceneObject))
            return;
        if (e.button != PointerButton.Left || content.Alive() is not { } c || !View.ScreenToLocal(e.position, e.pressCamera, out _grip))
            return;
        StopMovement();
        _contentAtGrip = c.anchoredPosition;
        isDragging = true;
        onDragBegin.Raise(e);
    }

    public virtual void Drag(PointerEvent e)
    {
        if (!isDragging || content.Alive() is not { } c || !View.ScreenToLocal(e.position, e.pressCamera, out var at))
            return;
        var way = _contentAtGrip + (at - _grip) - c.anchoredPosition;
        way = new(horizontal ? way.X : 0, vertical ? way.Y : 0);
        var back = WayBack(way);
        way += back;
        if (movement == ScrollMovement.Elastic)
            way -= new Vector2(Rubber(back.X, View.size.X), Rubber(back.Y, View.size.Y));
        MoveContent(way);
        onDrag.Raise(e);
    }

    /// <summary>The further it is pulled, the less it follows.</summary>
    static float Rubber(float pulled, float view) =>
        view <= 0 ? 0 : (1 - 1 / (MathF.Abs(pulled) * .55f / view + 1)) * view * MathF.Sign(pulled);

    public virtual void DragEnd(PointerEvent e)
    {
        if (!isDragging)
            return;
        isDragging = false;
        onDragEnd.Raise(e);
    }

    public virtual void Scroll(PointerEvent e)
    {
        var outer = OuterAlong(e.scroll.Y != 0 ? 1 : 0);
        // A wheel that only turns up and down also moves what lies across, if nothing around it goes up and down.
        var steps = vertical ? e.scroll with { Y = -e.scroll.Y } : new(e.scroll.X != 0 || outer is not null ? -e.scroll.X : e.scroll.Y, 0);
        var way = new Vector2(horizontal ? steps.X : 0, vertical ? steps.Y : 0) * scrollSensitivity;
        way += WayBack(way);
        if (way.Length() < .5f && outer is not null)
        {
            outer.Scroll(e);
            return;
        }
        StopMovement();
        MoveContent(way);
    }

    protected internal override void LateFrame()
    {
        if (content.Alive() is not { } c)
            return;
        var time = Clock.RealDelta;
        if (isDragging)
        {
            // Slower fingers are told in fewer frames, so the speed settles over some of them.
            if (inertia && time > 0)
                velocity = Vector2.Lerp(velocity, (c.anchoredPosition - _last) / time, Math.Min(time * 10, 1));
        }
        else
            Glide(time);
        if (c.anchoredPosition == _last)
            return;
        _last = c.anchoredPosition;
        Moved();
    }

    /// <summary>The content lies somewhere else than in the last frame.</summary>
    private protected virtual void Moved()
    {
        if (onValueChanged.Count > 0)
            onValueChanged.Raise(normalizedPosition);
    }

    void Glide(float time)
    {
        var back = WayBack(default);
        if (velocity == Vector2.Zero && back == Vector2.Zero)
            return;
        var (way, speed) = (Vector2.Zero, velocity);
        for (var axis = 0; axis < 2; axis++)
        {
            if (back[axis] != 0)
            {
                // Pulled too far: what is left of the way shrinks evenly, whatever the frame rate.
                var share = movement == ScrollMovement.Elastic && elasticity > 0 ? 1 - MathF.Exp(-time * 1.5f / elasticity) : 1;
                way[axis] = MathF.Abs(back[axis]) < .5f ? back[axis] : back[axis] * share;
                speed[axis] = 0;
            }
            else if (speed[axis] != 0)
            {
                speed[axis] = inertia && Moves(axis) ? speed[axis] * MathF.Pow(decelerationRate, time) : 0;
                if (MathF.Abs(speed[axis]) < 1)
                    speed[axis] = 0;
                way[axis] = speed[axis] * time;
            }
        }
        velocity = speed;
        if (movement == ScrollMovement.Clamped)
            way += WayBack(way);
        MoveContent(way);
    }

    protected override void Disabled()
    {
        isDragging = false;
        StopMovement();
    }
}
