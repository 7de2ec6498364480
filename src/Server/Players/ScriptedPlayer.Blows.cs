namespace Vela.Server;

public sealed partial class ScriptedPlayer // minds the marks on the ground
{
    const float FarthestStep = 9;

    /// <summary>It holds its breath until the blow has fallen.</summary>
    internal void KeepStill(float seconds)
    {
        const double breath = .3;
        _nextThought = World.Time + seconds + breath;
        Stand();
    }

    /// <summary>It sees a mark below its feet, and mostly gets out in time.</summary>
    internal void StepOut(Predicate<Vector2> isSafe, float seconds)
    {
        const double quickest = .3, slowest = 1.6;
        _nextThought = World.Time + seconds;
        World.After(quickest + (slowest - quickest) * World.Random.NextDouble(), () =>
        {
            if (IsDead || Room is null)
                return;
            for (var way = 1f; way <= FarthestStep; way++)
                for (var direction = 0f; direction < MathF.Tau; direction += MathF.Tau / 12)
                    if (Place + new Vector2(MathF.Sin(direction), MathF.Cos(direction)) * way is var place && isSafe(place))
                    {
                        WalkTo(place);
                        return;
                    }
        });
    }
}
