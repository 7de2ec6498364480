namespace Vela.Engine;

public enum TweenStyle { Once, Loop, PingPong }

/// <summary>
/// A movement that comes with a layout or an effect. It plays while it is enabled and switches itself off at the end.
/// Kinds of it say what a factor from 0 to 1 means.
/// </summary>
public abstract class UITweener : Script
{
    float _wait;

    [Authored] public Ease ease { get; set; } = Ease.Linear;
    /// <summary>Takes the place of <see cref="ease"/>.</summary>
    [Authored] public Curve? curve { get; set; }
    [Authored] public TweenStyle style { get; set; }
    [Authored] public float duration { get; set; } = 1;
    /// <summary>Seconds before it starts from its beginning.</summary>
    [Authored] public float delay { get; set; }
    /// <summary>Goes on while game time stands still or runs slow.</summary>
    [Authored] public bool ignoresTimeScale { get; set; }

    public event Action? Finished;

    /// <summary>The share of the time, from 0 at the start to 1 at the end.</summary>
    public float factor { get; private set; }
    public bool isForward { get; private set; } = true;

    /// <summary>Shows the state at a factor, which some eases take beyond 0 and 1 for a moment.</summary>
    protected internal abstract void OnUpdate(float factor, bool isFinished);

    public virtual void SetStartToCurrentValue() { }
    public virtual void SetEndToCurrentValue() { }

    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);

    /// <summary>Goes on from where it is, to the end or back.</summary>
    public void Play(bool forward)
    {
        isForward = forward;
        enabled = true;
        Sample(false);
    }

    /// <summary>Shows the beginning: the end, if it plays backward.</summary>
    public void ResetToBeginning()
    {
        factor = isForward ? 0 : 1;
        _wait = delay;
        Sample(false);
    }

    void Sample(bool isFinished) => OnUpdate(curve?.Evaluate(factor) ?? ease.At(factor), isFinished);

    /// <summary>What comes later isn't seen before.</summary>
    protected internal override void FirstFrame()
    {
        _wait = delay;
        if (delay > 0)
            Sample(false);
    }

    protected internal override void Frame()
    {
        var delta = ignoresTimeScale ? Clock.RealDelta : Clock.Delta;
        if (_wait > 0)
        {
            _wait -= delta;
            if (_wait > 0)
                return;
            delta = -_wait;
        }
        var next = factor + (isForward ? delta : -delta) / Math.Max(duration, 1e-3f);
        if (next is >= 0 and <= 1)
        {
            factor = next;
            Sample(false);
            return;
        }
        switch (style)
        {
            case TweenStyle.Once:
                factor = Math.Clamp(next, 0, 1);
                enabled = false; // first, so that the calls may start it again
                Sample(true);
                Finished?.Invoke();
                return;
            case TweenStyle.Loop:
                factor = next - MathF.Floor(next);
                break;
            default:
                isForward = !isForward;
                factor = Math.Clamp(next > 1 ? 2 - next : -next, 0, 1);
                break;
        }
        Sample(false);
    }
}

/// <summary>Moves its object: a rectangle against its anchors, others within their parent.</summary>
public class TweenPosition : UITweener
{
    [Authored] public Vector3 from { get; set; }
    [Authored] public Vector3 to { get; set; }

    Vector3 Value
    {
        get => transform is UIRect r ? new(r.anchoredPosition, 0) : transform.localPosition;
        set
        {
            if (transform is UIRect r) r.anchoredPosition = new(value.X, value.Y);
            else transform.localPosition = value;
        }
    }

    public override void SetStartToCurrentValue() => from = Value;
    public override void SetEndToCurrentValue() => to = Value;
    protected internal override void OnUpdate(float factor, bool isFinished) => Value = from + (to - from) * factor;
}

public class TweenScale : UITweener
{
    [Authored] public Vector3 from { get; set; } = Vector3.One;
    [Authored] public Vector3 to { get; set; } = Vector3.One;

    public override void SetStartToCurrentValue() => from = transform.localScale;
    public override void SetEndToCurrentValue() => to = transform.localScale;
    protected internal override void OnUpdate(float factor, bool isFinished) => transform.localScale = from + (to - from) * factor;
}

/// <summary>Turns its object by angles in degrees, in full turns too.</summary>
public class TweenRotation : UITweener
{
    [Authored] public Vector3 from { get; set; }
    [Authored] public Vector3 to { get; set; }

    public override void SetStartToCurrentValue() => from = transform.localEulerAngles;
    public override void SetEndToCurrentValue() => to = transform.localEulerAngles;
    protected internal override void OnUpdate(float factor, bool isFinished) => transform.localEulerAngles = from + (to - from) * factor;
}

/// <summary>Fades its object: the whole group if it is one, else its own graphic.</summary>
public class TweenAlpha : UITweener
{
    [Authored] public float from { get; set; } = 1;
    [Authored] public float to { get; set; } = 1;

    float Value
    {
        get => Get<CanvasGroup>()?.alpha ?? Get<UIGraphic>()?.color.A ?? 1;
        set
        {
            if (Get<CanvasGroup>() is { } group) group.alpha = value;
            else if (Get<UIGraphic>() is { } graphic) graphic.color = graphic.color.WithAlpha(value);
        }
    }

    public override void SetStartToCurrentValue() => from = Value;
    public override void SetEndToCurrentValue() => to = Value;
    protected internal override void OnUpdate(float factor, bool isFinished) => Value = Math.Clamp(from + (to - from) * factor, 0, 1);
}
