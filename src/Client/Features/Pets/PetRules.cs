namespace Vela.Client;

/// <summary>What pets may do. Badge, button and server ask the same.</summary>
public static class PetRules
{
    /// <summary>So long a pet rests that has fallen.</summary>
    public const int RestSeconds = 60;

    /// <summary>Places of the two kinds for pills, and for skills.</summary>
    public const int StrongPills = 2, OtherPills = 6, MostSkills = 16;

    /// <summary>Whole seconds between two moments in milliseconds.</summary>
    public static long SecondsBetween(long from, long to) => to / 1000 - from / 1000;

    /// <summary>It can't learn more than its master could teach it.</summary>
    public static bool IsTooStrong(int level, int roleLevel, int difference) => level > roleLevel + difference;
}
