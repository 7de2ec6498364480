namespace Vela.Client;

/// <summary>How steps of strengthening add up to the level that players see.</summary>
public static class StrengthenRules
{
    public const int StepsPerShownLevel = 3;

    /// <summary>The share of the next shown level that is paid already: from 0, never quite 1.</summary>
    /// <param name="cost">What it costs to reach a step.</param>
    public static float Progress(int level, Func<int, long> cost)
    {
        var start = level - level % StepsPerShownLevel;
        long paid = 0, total = 0;
        for (var step = start + 1; step <= start + StepsPerShownLevel; step++)
        {
            var amount = cost(step);
            total += amount;
            if (step <= level)
                paid += amount;
        }
        return total == 0 ? 0 : (float)((double)paid / total);
    }
}
