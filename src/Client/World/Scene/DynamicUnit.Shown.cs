namespace Vela.Client;

public sealed partial class DynamicUnit // what is seen of its steps
{
    /// <summary>Farther than this it was put somewhere, and doesn't glide there.</summary>
    const float FarthestStep = 2;

    Vector3 _placeBefore;
    Quaternion _turnBefore;

    /// <summary>So far from its place it is seen, and turned so far, in radians: where many fight, each has room.</summary>
    public Vector3 Aside { get; private set; }
    /// <inheritdoc cref="Aside"/>
    public float Turned { get; private set; }

    internal void ShowAside(Vector3 aside, float turned)
    {
        const float least = .005f;
        if (aside.X * aside.X + aside.Z * aside.Z < least * least)
            aside = Vector3.Zero;
        else if (!IsSame(ref _rises, aside))
            aside.Y = _rise = SampleHeight(position + aside, interpolation: true, ignoreBlockHeight: true) - SampleHeight(position, interpolation: true, ignoreBlockHeight: true);
        else
            aside.Y = _rise;
        (Aside, Turned) = (aside, Math.Abs(turned) < least ? 0 : turned);
    }

    /// <summary>Whoever stands isn't measured again in each frame: the place and the way aside that were, and what was found there.</summary>
    (Vector3 From, Vector3 Aside) _rises, _ways;
    float _rise;
    Vector3 _free;

    /// <summary>So far aside as one can walk from a place near it; before a rock he goes half as far, or along it, but not into the role.</summary>
    internal Vector3 FreeAside(Vector3 from, Vector3 aside, Vector3 role)
    {
        if (IsSame(ref _ways, aside, from))
            return _free;
        foreach (var way in (ReadOnlySpan<Vector3>)[aside, aside / 2, new(aside.Z, 0, -aside.X), new(-aside.Z, 0, aside.X)])
            if ((way == aside || MathUtils.Distance2D(from + way, role) >= MathUtils.Distance2D(from, role)) && NavGrid.CheckBarrierBySegmentInWorld(from, from + way))
                return _free = way;
        return _free = Vector3.Zero;
    }

    bool IsSame(ref (Vector3 From, Vector3 Aside) before, Vector3 aside, Vector3? from = null)
    {
        const float near = .03f;
        aside.Y = 0;
        var now = (From: from ?? position, Aside: aside);
        if (Vector3.DistanceSquared(before.From, now.From) < near * near && Vector3.DistanceSquared(before.Aside, now.Aside) < near * near)
            return true;
        before = now;
        return false;
    }

    void Place(Vector3 place, Quaternion turn)
    {
        if (ins.Alive()?.transform is not { } root)
            return;
        root.position = place + Aside;
        root.rotation = Turned == 0 ? turn : Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turned) * turn;
    }

    /// <summary>A frame: it is seen between its last two steps, so it moves evenly at any frame rate.</summary>
    public void ShowBetweenSteps()
    {
        if (isStatic || !visible)
            return;
        if (Vector3.DistanceSquared(_placeBefore, position) < FarthestStep * FarthestStep)
            Place(Vector3.Lerp(_placeBefore, position, Clock.FixedShare), Quaternion.Slerp(_turnBefore, rotation, Clock.FixedShare));
        else
            Place(position, rotation);
    }
}

public sealed partial class GameScene
{
    public void ShowBetweenSteps()
    {
        ElbowRoom.Update();
        foreach (var unit in dynamicUnits)
            unit.ShowBetweenSteps();
    }
}
