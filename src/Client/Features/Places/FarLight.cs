namespace Vela.Client;

/// <summary>It is always that far away: whoever goes towards it sees it go, too.</summary>
public sealed class FarLight : Script
{
    Vector3? _home;

    [Authored] public float distance { get; set; } = 80;
    /// <summary>How high the water stands there.</summary>
    [Authored] public float water { get; set; }

    protected override void Frame()
    {
        if (ObjectManager.mRole is not { IsRoleReady: true } role)
            return;
        var home = _home ??= transform.position with { Y = water };
        var way = (home - role.Position) with { Y = 0 };
        var missing = distance - way.Length();
        var place = missing <= 0 ? home : home + Vector3.Normalize(way with { Z = Math.Max(way.Z, 1) }) * missing; // out to sea
        if (place != transform.position)
            transform.position = place;
    }
}
