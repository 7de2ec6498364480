namespace Vela.Client;

/// <summary>Goes round a body at a fixed distance. One finger turns it.</summary>
public sealed class TFirstPersonCameraControl : Script
{
    public GameObjectUnit? target { get; set; }
    /// <summary>Degrees in each frame in which the finger moves.</summary>
    [Authored] public float xSpeed { get; set; } = 2;
    [Authored] public float zoomMax { get; set; } = 8;
    /// <summary>To the side of the way to the middle.</summary>
    [Authored] public float offset { get; set; }
    /// <summary>The middle, as seen from the body.</summary>
    [Authored] public Vector3 pointOffset { get; set; }

    float x, y;

    public Vector3 centerPoint { get; private set; }

    public void SetPose(Vector3 angles)
    {
        (x, y) = (angles.Y, angles.X);
        CalDistance();
    }

    public void CalDistance()
    {
        if (target is null)
            return;
        centerPoint = target.position + pointOffset;
        transform.rotation = Rotation.FromEuler(y, x, 0);
        transform.position = centerPoint + Vector3.Transform(new(offset, 0, -zoomMax), transform.rotation);
    }

    protected override void LateFrame()
    {
        if (target is null || Input.touchCount != 1 || Input.GetTouch(0) is not { phase: TouchPhase.Moved } touch)
            return;
        x += xSpeed * Math.Sign(touch.deltaPosition.X);
        CalDistance();
    }
}
