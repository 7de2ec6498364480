namespace Vela.Server;

public sealed partial class Npc // not all of them like to fight
{
    /// <summary>Kinds of behaviour in the table, beside the usual one.</summary>
    const int RunsAway = 1, Sleeps = 2;
    const float Fright = 5.5f, Flight = 8, Earshot = 4.5f;
    const double SecondsToBreathe = 1.3;

    /// <summary>It keeps away from players, and has to take a breath after each flight.</summary>
    void RunAway()
    {
        if (IsMoving)
            return;
        if (Room!.Players.Where(IsPrey).MinBy(DistanceTo) is { } player && DistanceTo(player) < Fright)
        {
            UsualSpeed = Kind.RunSpeed > 0 ? Kind.RunSpeed : RunningSpeed;
            var (sin, cos) = MathF.SinCos(Direction(player.Place, Place) + (World.Random.NextSingle() - .5f) * 2);
            WalkTo(Place + new Vector2(sin, cos) * Flight);
            _nextThought = World.Time + SecondsToBreathe + Flight / Speed;
        }
        else if (World.Time >= _nextStroll)
        {
            UsualSpeed = WalkingSpeed;
            Stroll();
        }
    }

    /// <summary>It cries out, and those who sleep beside it are awake.</summary>
    void WakeOthers(Player by)
    {
        foreach (var other in Room!.Actors.OfType<Npc>())
            if (other._prey is null && !other.IsDead && other.Kind.AITemplate == Sleeps && DistanceTo(other) < Earshot)
                other._prey = by;
    }
}
