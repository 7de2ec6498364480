namespace Vela.Client;

/// <summary>What elves that belong together bring.</summary>
public static class MindRules
{
    /// <summary>So many positions of a suit bring something together.</summary>
    public static readonly int[] Tiers = [2, 3, 5];

    /// <summary>How far each tier has come: as far as its weakest elf, when the best of all take part.</summary>
    public static int[] SuitLevels(IEnumerable<int> levels)
    {
        int[] best = [.. levels.OrderDescending()];
        return Array.ConvertAll(Tiers, tier => best.ElementAtOrDefault(tier - 1));
    }

    /// <summary>The colour of a level from a list such as "0,#777777;3,#6CC17A": the first whose bound isn't below it.</summary>
    public static string ColorOf(string colors, int level, string otherwise)
    {
        foreach (var entry in colors.Split(';'))
            if (entry.Split(',') is [var bound, var color] && int.TryParse(bound, out var highest) && highest >= level)
                return color;
        return otherwise;
    }

    public static string SuitColor(int level, string content) => $"<color={ColorOf(GameConfigManager.GetStrVal("MindSuitColor"), level, TextColors.PlainSuit)}>{content}</color>";
    public static string PropColor(int level, string content) => $"<color={ColorOf(GameConfigManager.GetStrVal("MindPropColor"), level, TextColors.PlainProperty)}>{content}</color>";
}
