namespace Vela.Client;

/// <summary>
/// A bar that can run over its end and begin anew, as one of experience does when levels pass, and that moves smoothly if its
/// layout says so.
/// </summary>
public class UISlider : Slider
{
    Routine? _moving;
    float _target; // within the present lap, or beyond it
    int _laps;

    [Authored] public bool SmoothSlider { get; set; }
    /// <summary>Seconds of a smooth move.</summary>
    [Authored] public float smoothDuration { get => SmoothSlider ? field : 0; set; } = .5f;
    /// <summary>Whether it takes values above the laps it has run, and below.</summary>
    public bool Right { get; set; } = true;
    /// <inheritdoc cref="Right"/>
    public bool Left { get; set; } = true;

    public UserDelegate OnSmoothMoveComplete { get; } = new();
    /// <summary>A smooth move began.</summary>
    public UserDelegate OnsmoothMoveUpdate { get; } = new();

    /// <summary>Setting it moves there, also over several laps: 2.35 ends at 0.35 of a bar that reaches to 1.</summary>
    public override float value
    {
        get => base.value;
        set
        {
            var ran = _laps * maxValue;
            if (!Left && value <= ran || !Right && value >= ran)
                return;
            StopRoutine(_moving);
            if (!SmoothSlider || !IsActive)
            {
                InitValue(value);
                return;
            }
            _target = value - ran;
            _moving = StartRoutine(MoveSmoothly(LapsIn(value)));
            OnsmoothMoveUpdate.ExecuteCalls(null);
        }
    }

    IEnumerator MoveSmoothly(int laps)
    {
        var start = base.value;
        for (var time = Clock.Delta; time < smoothDuration; time += Clock.Delta)
        {
            Set(RemainderValue(start + (_target - start) * time / smoothDuration));
            yield return null;
        }
        _laps = laps;
        Set(RemainderValue(_target));
        _moving = null;
        OnSmoothMoveComplete.ExecuteCalls(null);
    }

    /// <summary>Shows a value at once.</summary>
    public void InitValue(float value)
    {
        _laps = LapsIn(value);
        Set(RemainderValue(value));
    }

    int LapsIn(float value) => value > maxValue && maxValue > 0 ? (int)(value / maxValue) : 0;

    /// <summary>What is left of a value after whole laps. After exactly some, the bar is full.</summary>
    public float RemainderValue(float value)
    {
        if (maxValue <= 0)
            return 0;
        var rest = value % maxValue;
        return rest == 0 && value > 0 ? maxValue : rest < 0 ? rest + maxValue : rest;
    }

    public void StopMove()
    {
        StopRoutine(_moving);
        _laps = 0;
        Set(0);
    }

    protected override void Disabled()
    {
        base.Disabled();
        StopRoutine(_moving);
        _laps = 0;
    }
}
