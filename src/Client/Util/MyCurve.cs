namespace Vela.Client;

/// <summary>How a text or icon flies over the screen, such as a hurt number or an item on its way to the bag.</summary>
public sealed class MyCurve : Script
{
    [Authored] public Vector2 startOffSet { get; set; }
    [Authored] public Vector2 endOffSet { get; set; }
    [Authored] public float MaxScale { get; set; } = 1;
    [Authored] public Curve positionCurve { get; set; } = new();
    [Authored] public Curve scaleCurve { get; set; } = new();
    [Authored] public Curve alphaCurve { get; set; } = new();

    /// <summary>Seconds of the flight.</summary>
    [Authored] public float time { get; set; } = 1;
    [Authored] public float scaleTime { get; set; } = 1;
}
