namespace Vela.Client;

/// <summary>On very wide screens the world leaves room at the sides, where the device may have its camera.</summary>
public sealed class CamViewHAdapter : Script
{
    /// <summary>None for the camera on the same object.</summary>
    [Authored] public Camera? target { get; set; }
    /// <summary>Screens wider than so many times their height get margins.</summary>
    [Authored] public float marginLimitRate { get; set; } = 2;
    // Shares of the screen's width.
    [Authored] public float marginLeftSize { get; set; } = .0541f;
    [Authored] public float marginRightSize { get; set; } = .0418f;

    Vector2 _screen;

    /// <summary>Windows change their size.</summary>
    protected override void Frame()
    {
        if (_screen == new Vector2(Screen.width, Screen.height))
            return;
        _screen = new(Screen.width, Screen.height);
        AdaptCamera();
    }

    public void AdaptCamera()
    {
        if ((target.Alive() ?? Get<Camera>()) is { } camera)
            camera.viewport = ViewOf(Screen.width, Screen.height);
    }

    internal Rect ViewOf(float width, float height) =>
        width / height > marginLimitRate ? new(marginLeftSize, 0, 1 - marginLeftSize - marginRightSize, 1) : new(0, 0, 1, 1);
}
