namespace Vela.Server;

public sealed partial class Npc // not all of them like to fight
{
    /// <summary>Kinds of behaviour in the table, beside the usual one.</summary>
    const int RunsAway = 1, Sleeps = 2, Charges = 3;
    const float Fright = 5.5f, Flight = 8, Earshot = 4.5f;
    const double SecondsToBreathe = 1.3;

    /// <summary>No blow meets whoever does nothing but run away: one has to get hold of it.</summary>
    internal bool HasToBeCaught => CanFight && Kind.AITemplate == RunsAway;

    bool IsCaught()
    {
        const float grasp = 1.6f;
        if (Room!.Players.FirstOrDefault(player => IsPrey(player) && DistanceTo(player) < grasp) is not { } player)
            return false;
        Die(player);
        return true;
    }

    /// <summary>It keeps away from players, and has to take a breath after each flight.</summary>
    void RunAway()
    {
        if (IsMoving)
            return;
        if (Room!.Players.Where(IsPrey).MinBy(DistanceTo) is { } player && DistanceTo(player) < Fright)
        {
            UsualSpeed = Kind.RunSpeed > 0 ? Kind.RunSpeed : RunningSpeed;
            WalkTo(Escape(Direction(player.Place, Place) + (World.Random.NextSingle() - .5f) * 2));
            _nextThought = World.Time + SecondsToBreathe + Flight / Speed;
        }
        else if (World.Time >= _nextStroll)
        {
            UsualSpeed = WalkingSpeed;
            Stroll();
        }
    }

    /// <summary>Away, but neither into a wall nor farther from home than it goes.</summary>
    Vector2 Escape(float direction)
    {
        foreach (var turn in (ReadOnlySpan<float>)[0, .8f, -.8f, 1.5f, -1.5f, 2.2f, -2.2f])
        {
            var (sin, cos) = MathF.SinCos(direction + turn);
            var end = Room!.Ground.Reach(Place, Place + new Vector2(sin, cos) * Flight);
            if (DistanceTo(end) > Flight / 2 && (Kind.ChaseRange == 0 || Vector2.Distance(end, _home) < Kind.ChaseRange))
                return end;
        }
        return _home;
    }

    /// <summary>It cries out, and those who sleep beside it are awake.</summary>
    void WakeOthers(Player by)
    {
        foreach (var other in Room!.Actors.OfType<Npc>())
            if (other._prey is null && !other.IsDead && other.Kind.AITemplate == Sleeps && DistanceTo(other) < Earshot)
                other._prey = by;
    }
}
