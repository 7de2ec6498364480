namespace Vela.Client;

public partial class CRoleObject // where it stands in a fight, so that the player sees both
{
    /// <summary>So far beside each other neither hides the other; and so near its foe it stands.</summary>
    const float Apart = 1.3f, BesideIt = 1.7f;
    /// <summary>Farther off one sees the foe over the role's head, or below its feet.</summary>
    const float HiddenBehind = 3.4f, HiddenBefore = 2.2f;

    /// <summary>It stands in the line of sight.</summary>
    internal bool Hides(CGameObject foe) =>
        SeenFrom(foe) is var (aside, behind) && Math.Abs(aside) < Apart * .8f && behind is > -HiddenBehind and < HiddenBefore;

    /// <summary>Where it goes to strike a foe: half a step to the side, as the eye sees it. Whoever is there already stays as far off as he is.</summary>
    /// <param name="fartherOff">So much farther from its middle one stands before a large body.</param>
    internal Vector3 PlaceToStrike(CGameObject foe, bool isThere, float fartherOff)
    {
        var near = BesideIt + fartherOff;
        if (SeenFrom(foe) is not var (aside, behind) || MathF.Sqrt(aside * aside + behind * behind) is var away && Math.Abs(aside) >= away * Apart / near)
            return foe.Position;
        var distance = isThere ? Math.Max(away, near) : near;
        var (side, depth) = (aside < 0 ? -Apart : Apart, MathF.CopySign(MathF.Sqrt(distance * distance - Apart * Apart), behind));
        var (right, ahead) = Sight!.Value;
        foreach (var way in (ReadOnlySpan<float>)[side, -side])
            if (AtGround(foe.Position + right * way + ahead * depth) is var place && CanWalkFrom(place) && NavGrid.CheckBarrierBySegmentInWorld(place, foe.Position))
                return place;
        return foe.Position;
    }

    /// <summary>How far it is seen beside a foe and behind it.</summary>
    (float Aside, float Behind)? SeenFrom(CGameObject foe) =>
        Sight is var (right, ahead) && Position - foe.Position is var way ? (Vector3.Dot(way, right), Vector3.Dot(way, ahead)) : null;

    /// <summary>To the right and ahead, as the player sees it, along the ground.</summary>
    internal static (Vector3 Right, Vector3 Ahead)? Sight =>
        Camera.Main is { transform.forward: { X: not 0 } or { Z: not 0 } } eye && Vector3.Normalize(eye.transform.forward with { Y = 0 }) is var ahead ? (new(ahead.Z, 0, -ahead.X), ahead) : null;
}
