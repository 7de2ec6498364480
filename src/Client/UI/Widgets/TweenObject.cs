namespace Vela.Client;

/// <summary>Carries its object over the ground to a point, at an even step in each frame, and is gone then.</summary>
public class TweenObject : Script
{
    const float Near = .5f;

    Vector3 mvAddDis;

    [Authored] public Vector3 mvTarget { get; set; }
    /// <summary>Units a second. It counts for the first frame, whose step is kept.</summary>
    [Authored] public float mfSpeed { get; set; } = 10;
    /// <summary>How much earlier it arrives.</summary>
    [Authored] public float mfStep { get; set; }

    protected override void Frame()
    {
        if (mvAddDis == Vector3.Zero && mvTarget != transform.position)
            mvAddDis = Vector3.Normalize(mvTarget - transform.position) * (Clock.Delta * mfSpeed);
        var left = Flat(mvTarget - transform.position);
        transform.position += mvAddDis;
        // After a slow first frame a step may be longer than what is left.
        if (left <= Flat(mvAddDis) || Flat(mvTarget - transform.position) <= mfStep + Near)
        {
            transform.position = mvTarget;
            Destroy(this);
            return;
        }
        if (GameScene.mainScene is { } scene)
            transform.position = transform.position with { Y = scene.SampleHeight(transform.position, interpolation: true) };
    }

    static float Flat(Vector3 way) => new Vector2(way.X, way.Z).Length();
}
