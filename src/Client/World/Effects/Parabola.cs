namespace Vela.Client;

/// <summary>Throws its object over an arc as soon as it starts.</summary>
public sealed class Parabola : Script
{
    /// <summary>How far the top of the arc lies above its beginning.</summary>
    public float mfOffsetY { get; set; } = 2;
    /// <summary>Seconds.</summary>
    public float mfTime { get; set; } = 1;
    public Ease mEaseType { get; set; } = Ease.InSine;
    /// <summary>From here…</summary>
    public Vector3 sunrise { get; set; }
    /// <summary>…to here.</summary>
    public Vector3 sunset { get; set; }
    /// <summary>It has landed; gets <see cref="mObj"/>.</summary>
    public Action<object?>? OnComplete { get; set; }
    public object? mObj { get; set; }
    public bool inited { get; private set; }

    protected override void FirstFrame()
    {
        inited = true;
        transform.position = sunrise;
        var top = ((sunrise + sunset) / 2) with { Y = sunrise.Y + mfOffsetY };
        var bend = 2 * top - (sunrise + sunset) / 2; // the curve then goes through the top
        var (from, to) = (sunrise, sunset);
        Tween.KillAll(this);
        Tween.Value(0f, 1, mfTime, share => transform.position = (1 - share) * (1 - share) * from + 2 * share * (1 - share) * bend + share * share * to)
            .For(this).Ease(mEaseType).OnEnd(() => OnComplete?.Invoke(mObj));
    }

    /// <summary>Throws it again, if it was thrown before.</summary>
    public void Reset()
    {
        if (inited)
            FirstFrame();
    }
}
