namespace Vela.Client;

/// <summary>What stands where among achievements.</summary>
public static class AchievementRules
{
    /// <summary>Rewards that wait come first, then what is still to do, then what is over.</summary>
    public static int Rank(int state) => state switch { 1 => 0, 0 => 1, _ => 2 };

    /// <summary>Rewards of steps: those that the server doesn't know yet, those that wait, those to come, those that were taken.</summary>
    static int RankOfStep(int? state) => state switch { null => 0, 1 => 1, 0 => 2, _ => 3 };

    public static List<AchievePointAwardTpl> InOrder(IEnumerable<AchievePointAwardTpl> steps, int points, Func<int, int?> stateOf) =>
        [.. steps.OrderBy(step => RankOfStep(stateOf(step.ID))).ThenByDescending(step => points >= step.LimitPoint).ThenBy(static step => step.LimitPoint)];

    /// <summary>The points of the step on which the role stands: the first that it has not passed, or the last.</summary>
    public static int StepOf(IEnumerable<AchievePointAwardTpl> steps, int points) =>
        (steps.FirstOrDefault(step => step.LimitPoint >= points) ?? steps.LastOrDefault())?.LimitPoint ?? 0;

    // Groups open one after the other.

    /// <summary>The achievements of "Welfare" by their sub types.</summary>
    public static SortedDictionary<int, List<AchieveItemTpl>> WelfareGroups() =>
        new((AchieveItemData.GetAchieveItemsByMainType((int)MessageDefine.EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI) ?? []).GroupBy(static row => row.SubType).ToDictionary(static group => group.Key, static group => group.ToList()));

    /// <summary>The states of each group's achievements. One that the server doesn't know holds up nobody.</summary>
    public static int[][] StatesOf(IEnumerable<List<AchieveItemTpl>> groups, Func<AchieveItemTpl, int?> stateOf) =>
        [.. groups.Select(group => group.Select(row => stateOf(row) ?? (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED).ToArray())];

    /// <param name="states">The states of each group's achievements, in order.</param>
    public static bool IsOpen(IReadOnlyList<int[]> states, int group) => states.Take(group).All(IsOver);

    /// <summary>The first group that isn't over; the first of all when nothing is left.</summary>
    public static int FirstOpen(IReadOnlyList<int[]> states)
    {
        for (var i = 0; i < states.Count; i++)
            if (!IsOver(states[i]))
                return i;
        return 0;
    }

    static bool IsOver(int[] group) => Array.TrueForAll(group, static state => state == (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED);
}
