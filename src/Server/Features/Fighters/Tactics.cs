namespace Vela.Server;

/// <summary>How somebody whom nobody plays takes part in a battle. Without anything named here it fights whoever comes near.</summary>
public sealed class Tactics
{
    /// <summary>From 0 to 1: a good one strikes sooner, chooses its skills better, and drinks in time.</summary>
    public float Skill { get; init; } = .5f;

    /// <summary>What it has of the gear that its level could wear: 1 for a whole suit.</summary>
    public float Gear { get; init; } = 1;

    /// <summary>How far it sees enemies.</summary>
    public float Sight { get; init; } = 14;

    /// <summary>What goes before any fight, such as a flag that it can take. True while it is at it.</summary>
    public Predicate<ScriptedPlayer>? Errand { get; init; }

    /// <summary>Which of the enemies in sight it goes for. Usually it is the nearest whom nobody fights yet; more than two upon one player are a heap.</summary>
    public Func<ScriptedPlayer, IEnumerable<Actor>, Actor?> Choose { get; init; } = static (fighter, enemies) =>
    {
        const int most = 2;
        const float wayForOne = 6, wayForLike = 3;
        return enemies.Where(enemy => enemy is not Player || enemy.Foe == fighter || fighter.Rivals(enemy).Count() < most)
            .MinBy(enemy => fighter.DistanceTo(enemy) + wayForOne * fighter.Rivals(enemy).Count() + wayForLike * fighter.Rivals(enemy).Count(fighter.HasJobOf));
    };

    /// <summary>Where it goes while no enemy is in sight; it stays where it is when there is no such place.</summary>
    public Func<ScriptedPlayer, Vector2?>? Aim { get; init; }

    /// <summary>Where it gets up when it has fallen, after <see cref="SecondsAsDead"/>. Without such a place it stays down.</summary>
    public Func<ScriptedPlayer, Vector2>? Base { get; init; }
    public float SecondsAsDead { get; init; } = 8;
}
