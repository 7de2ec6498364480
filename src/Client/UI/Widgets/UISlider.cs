namespace Vela.Client;

/// <summary>
/// A bar that can run over its end and begin anew, as one of experience does when levels pass. It moves smoothly if its
/// layout says so.
/// </summary>
public class UISlider : Slider
{
    Routine? _moving;
    /// <summary>Whole laps below the last value that it was given, and that value.</summary>
    int m_lastTar;
    float m_curTar;

    [Authored] public bool SmoothSlider { get; set; }
    /// <summary>Seconds of a smooth move.</summary>
    [Authored] public float smoothDuration { get => SmoothSlider ? field : 0; set; } = .5f;
    /// <summary>Whether it takes values from the present lap on, and up to its start.</summary>
    [Authored] public bool Right { get; set; } = true;
    /// <inheritdoc cref="Right"/>
    [Authored] public bool Left { get; set; } = true;

    public UserDelegate OnSmoothMoveComplete { get; } = new();
    /// <summary>A smooth move began.</summary>
    public UserDelegate OnsmoothMoveUpdate { get; } = new();

    /// <summary>Setting it moves there, also over several laps: 2.35 ends at 0.35 of a bar that reaches to 1.</summary>
    public override float value
    {
        get => base.value;
        set
        {
            var lapStart = m_lastTar * maxValue;
            if (!Left && value <= lapStart || !Right && value >= lapStart)
                return;
            StopRoutine(_moving);
            m_curTar = value;
            if (!SmoothSlider || !IsActive)
            {
                InitValue(value);
                return;
            }
            _moving = StartRoutine(MoveTo(value - lapStart));
            OnsmoothMoveUpdate.ExecuteCalls(null);
        }
    }

    /// <summary>Moves to a value counted from the start of the present lap: beyond the maximum, laps pass; below the minimum, they come back.</summary>
    IEnumerator MoveTo(float targetValue)
    {
        var start = base.value;
        for (var elapsed = 0f; elapsed < smoothDuration;)
        {
            elapsed += Clock.Delta;
            var at = start + (targetValue - start) * Math.Min(elapsed / smoothDuration, 1);
            if (at > maxValue || at < minValue)
                m_lastTar = LapsBelow(m_curTar);
            Set(ShownAt(at));
            yield return null;
        }
        m_lastTar = LapsBelow(m_curTar);
        Set(ShownAt(targetValue));
        OnSmoothMoveComplete.ExecuteCalls(null);
    }

    float ShownAt(float at) => RemainderValue(at) + (at < minValue ? maxValue : 0);

    /// <summary>Exactly two laps are one, and a full bar.</summary>
    int LapsBelow(float value) => value > maxValue && maxValue > 0 ? (int)MathF.Ceiling(value / maxValue) - 1 : 0;

    /// <summary>Shows a value at once.</summary>
    public void InitValue(float value)
    {
        m_lastTar = LapsBelow(value);
        Set(RemainderValue(value));
    }

    /// <summary>What is left of a value after whole laps. After exactly some, the bar is full. A bar that reaches below 0 has no laps there.</summary>
    public float RemainderValue(float value) => value < 0 && value >= minValue ? value : maxValue <= 0 ? 0 : value > 0 && value % maxValue == 0 ? maxValue : value % maxValue;

    /// <summary>Goes back to the start of the first lap.</summary>
    public void StopMove()
    {
        Forget();
        Set(0);
    }

    void Forget()
    {
        StopRoutine(_moving);
        (m_lastTar, m_curTar) = (0, 0);
    }

    protected override void Disabled()
    {
        base.Disabled();
        Forget();
    }
}
