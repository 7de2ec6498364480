namespace Vela.Client;

/// <summary>The grass gives way to what this is on.</summary>
public sealed class MoveOnGrass : Script
{
    const float Moved = .1f;

    public float radius { get; set; } = 2;
    public float strength { get; set; } = 35;
    /// <summary>Where it was when the grass was told.</summary>
    public Vector3 lastPos { get; private set; }

    protected override void Frame()
    {
        if (!DetailRenderer.dynamicDetail || GameScene.mainScene?.detailRenderer is not { } grass)
            return;
        var place = transform.position;
        if (Vector3.DistanceSquared(place, lastPos) <= Moved * Moved)
            return;
        grass.AddTurbulence(place, radius, strength);
        lastPos = place;
    }
}
