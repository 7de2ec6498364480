namespace Vela.Server;

public abstract partial class Actor // how near to a foe it fights
{
    /// <summary>Directions around a foe, the one it comes from first.</summary>
    static readonly float[] Around = [0, .7f, -.7f, 1.4f, -1.4f, 2.1f, -2.1f, 2.8f, -2.8f];

    /// <summary>Between the sides of two who fight: where they stand, and how far they reach. From afar it is more.</summary>
    private protected const float Gap = .5f;
    const float ArmsLength = 1.2f, FarGap = 4.6f, FarReach = 6;

    /// <summary>So far behind those at the foe one still reaches him.</summary>
    const float SecondRow = .6f;

    /// <summary>With a bow or a staff.</summary>
    private protected virtual bool FightsFromAfar => false;

    /// <summary>From its middle to its side.</summary>
    private protected virtual float Girth => .5f;

    /// <summary>From its middle to its nose or its tail: beside each other they need as much room.</summary>
    private protected virtual float Length => Math.Max(Girth, .7f);

    /// <summary>Between comrades who fight: nearer, one can't tell who strikes.</summary>
    private protected virtual float ElbowsAt(Actor foe) => 2.5f;

    /// <summary>It could strike from there.</summary>
    private protected bool Reaches(Actor foe, Vector2 from) => Vector2.Distance(from, foe.Place) <= Girth + foe.Girth + (FightsFromAfar ? FarReach : ArmsLength);

    /// <summary>Goes up to a foe, as near as both are wide, and to a side where nobody else stands. False when there is no way.</summary>
    private protected bool CloseInOn(Actor foe)
    {
        var spot = SpotAround(foe, EdgeOf(foe));
        if (MeetsOnTheWay(foe, spot)) // it stands on the other side: halfway around first
            spot = Beyond(foe, spot);
        if (!Approach(spot))
            return false;
        _goal = foe;
        return true;
    }

    private protected float EdgeOf(Actor foe) => Girth + foe.Girth + (FightsFromAfar ? FarGap : Gap);

    /// <summary>Whom it closes in on: he may come towards it, and nobody runs through anybody.</summary>
    Actor? _goal;

    bool IsAtEdgeOfGoal => _goal is { IsDead: false } foe && foe.Room == Room && DistanceTo(foe) <= EdgeOf(foe) && MeetsOnTheWay(foe, Destination);

    bool MeetsOnTheWay(Actor foe, Vector2 to)
    {
        var (way, there) = (to - Place, foe.Place - Place);
        var share = Math.Clamp(Vector2.Dot(there, way) / Math.Max(way.LengthSquared(), .01f), 0, 1);
        return share > 0 && Vector2.Distance(way * share, there) < Girth + foe.Girth - Gap / 2;
    }

    Vector2 Beyond(Actor foe, Vector2 spot)
    {
        const float step = 1.2f;
        var (from, to) = (Direction(foe.Place, Place), Direction(foe.Place, spot));
        var (sin, cos) = MathF.SinCos(from + (MathF.IEEERemainder(to - from, MathF.Tau) < 0 ? -step : step));
        return foe.Place + new Vector2(sin, cos) * EdgeOf(foe);
    }

    /// <summary>A place so far away where nobody stands.</summary>
    private protected Vector2 FreeSpot(float distance)
    {
        var from = World.Random.NextSingle() * MathF.Tau;
        foreach (var turn in Around)
        {
            var (sin, cos) = MathF.SinCos(from + turn);
            if (Room!.Ground.Reach(Place, Place + new Vector2(sin, cos) * distance) is var spot && !IsTaken(spot, this))
                return spot;
        }
        return Place;
    }

    /// <summary>Stays near a foe, and out of its way.</summary>
    private protected void HangBack(Actor foe)
    {
        const float back = 4, nearEnough = 6;
        if (Vector2.Distance(Destination, foe.Place) > nearEnough || IsTaken(Destination, foe))
            Approach(SpotAround(foe, back));
    }

    /// <summary>Where there is a fight, it turns to it, and keeps its eyes on its foe.</summary>
    private protected void KeepEyesOn(Actor fighter)
    {
        const float leastTurn = .5f;
        if (!IsMoving && MathF.Abs(MathF.IEEERemainder(Direction(Place, fighter.Place) - Object.GetOrient(), MathF.Tau)) > leastTurn)
            LookAt(fighter.Place);
    }

    /// <summary>It stands in its foe, or in somebody else who fights there.</summary>
    private protected bool IsCrowded(Actor foe) => StandsIn(foe) || IsTaken(Place, foe);

    private protected bool StandsIn(Actor foe) => DistanceTo(foe) < Girth + foe.Girth - Gap / 2;

    /// <summary>The direction from a foe in which it looks for a place first.</summary>
    private protected virtual float WayFrom(Actor foe) => Place == foe.Place ? Object.GetOrient() + MathF.PI : Direction(foe.Place, Place);

    private protected Vector2 SpotAround(Actor foe, float distance)
    {
        var from = WayFrom(foe);
        foreach (var turn in Around)
            foreach (var row in (ReadOnlySpan<float>)[0, SecondRow])
            {
                var (sin, cos) = MathF.SinCos(from + turn);
                if (foe.Place + new Vector2(sin, cos) * (distance + row) is var spot && Room!.Ground.CanStand(spot) && !IsTaken(spot, foe))
                    return spot;
            }
        if (this is Player && Reaches(foe, Place)) // no place is free, so it keeps its own
            return Place;
        return foe.Place + new Vector2(MathF.Sin(from), MathF.Cos(from)) * distance;
    }

    bool IsTaken(Vector2 spot, Actor foe)
    {
        foreach (var other in Room!.Actors)
            if (other != this && other != foe && !other.IsDead && other.Height == 0 && (other is Player || other.Object.Int("FightState") == 1)
                && Vector2.Distance(other.Destination, spot) < (this is Player && other is Player ? ElbowsAt(foe) : (Length + other.Length) * .8f))
                return true;
        return false;
    }
}
