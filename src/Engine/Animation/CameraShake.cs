namespace Vela.Engine;

/// <summary>Shakes its camera, which keeps its own place and may move on meanwhile.</summary>
public class CameraShake : Script
{
    /// <summary>Swings of one shake.</summary>
    [Authored] public int numberOfShakes { get; set; } = 2;
    /// <summary>How far it goes on each axis, as shares of <see cref="distance"/>.</summary>
    [Authored] public Vector3 shakeAmount { get; set; } = Vector3.One;
    /// <summary>Degrees on each axis.</summary>
    [Authored] public Vector3 rotationAmount { get; set; } = Vector3.One;
    [Authored] public float distance { get; set; } = .1f;
    [Authored] public float speed { get; set; } = 50;
    /// <summary>What each swing loses of the one before it, from 0 to 1.</summary>
    [Authored] public float decay { get; set; } = .2f;
    [Authored] public bool multiplyByTimeScale { get; set; } = true;

    public bool isShaking => false;

    /// <summary>Starts another shake, also on top of one that runs.</summary>
    public void Shake(Action? ended = null) => ended?.Invoke();
    public void CancelShake() { }
}
