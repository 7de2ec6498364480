namespace Vela.Client;

/// <summary>Shakes its object now and again, so that the player looks at it.</summary>
public class UIShake : Script
{
    const int Swings = 10;

    Tween? _shaking;

    /// <summary>Seconds of one shake.</summary>
    [Authored] public float duration { get; set; } = 1;
    /// <summary>In degrees.</summary>
    [Authored] public float strengthValue { get; set; } = 10;
    /// <summary>Seconds until the next shake: some time between these.</summary>
    [Authored] public float minInterval { get; set; } = 10;
    /// <inheritdoc cref="minInterval"/>
    [Authored] public float maxInterval { get; set; } = 30;

    // Objects of one name shake side by side.
    string timeName => $"UIShake_{name}_{InstanceId}";

    public void Shake()
    {
        _shaking = transform.ShakeRotation(duration, Vector3.UnitZ * strengthValue, Swings, fades: false)
            .For(this) // pressed as a button, the object ends the movements of its place
            .OnEnd(() => TimerManager.AddTimer(timeName, Chance.Range(minInterval, maxInterval), _ => Shake()));
    }

    protected override void Enabled() => Shake();

    /// <summary>It comes back to rest, or it would hang askew from then on.</summary>
    protected override void Disabled()
    {
        _shaking?.Kill(complete: true);
        TimerManager.Destroy(timeName);
    }
}
