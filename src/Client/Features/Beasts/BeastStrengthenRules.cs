namespace Vela.Client;

/// <summary>How far gear of beasts comes with what it is fed.</summary>
public static class BeastStrengthenRules
{
    public const int NothingChosen = 150017, TooMany = 130012;

    /// <summary>What one thing gives: all that was put into it, and what it is worth itself, twice if that is paid for.</summary>
    public static long Gives(long totalExp, int smeltExp, bool isDouble) => totalExp + smeltExp * (isDouble ? 2L : 1);

    /// <summary>The gold that doubles it. What was strengthened itself costs nothing.</summary>
    public static int Gold(long totalExp, int gold) => totalExp <= 0 ? gold : 0;

    /// <summary>The level towards which this much leads, whatever the piece has already; never beyond the last one.</summary>
    public static int Towards(BeastStrConfigData levels, int color, int level, long exp)
    {
        long needed = 0;
        do
        {
            if (levels.NeedOf(color, level + 1) < 0)
                break;
            needed += levels.NeedOf(color, level++);
        } while (exp > needed);
        return level;
    }

    /// <summary>What a piece still takes until its last level.</summary>
    public static long Missing(BeastStrConfigData levels, int color, int level, long exp)
    {
        long missing = 0;
        for (; levels.NeedOf(color, level + 1) >= 0; level++)
            missing += levels.NeedOf(color, level);
        return Math.Max(missing - exp, 0);
    }

    /// <summary>The level that a piece reaches, and what is left on the way to the next; nothing at the last one.</summary>
    public static (int Level, long Exp) Reach(BeastStrConfigData levels, int color, int level, long exp)
    {
        for (; levels.NeedOf(color, level + 1) >= 0; level++)
        {
            var need = levels.NeedOf(color, level);
            if (exp < need)
                return (level, exp);
            exp -= need;
        }
        return (level, 0);
    }
}
