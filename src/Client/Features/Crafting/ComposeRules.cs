namespace Vela.Client;

/// <summary>What can be made, and of what. Panel, badge and server ask here.</summary>
public static class ComposeRules
{
    const int Everybody = ItemInfo.AnyClass;

    /// <summary>Whether somebody has come far enough for a recipe.</summary>
    public static bool Knows(ItemCompose recipe, int level, int trainState) =>
        level >= recipe.Level && level >= recipe.VisibleLevel && trainState >= recipe.TrainStateLevel;

    /// <summary>The recipe that makes an item, or else the first that takes it.</summary>
    public static ItemCompose? For(string item, List<ItemCompose> recipes) =>
        recipes.Find(recipe => recipe.ID.ToString() == item) ?? recipes.Find(recipe => Array.Exists(recipe.Items, cost => cost.Id == item));

    /// <summary>How often all costs can be paid: as often as the one that runs out first. 0 without any.</summary>
    public static int Limit(IEnumerable<(long Owned, int Need)> costs)
    {
        var limit = -1L;
        foreach (var (owned, need) in costs)
        {
            var times = need == 0 ? 0 : owned / need;
            limit = limit < 0 ? times : Math.Min(limit, times);
        }
        return (int)Math.Clamp(limit, 0, int.MaxValue);
    }

    /// <summary>How many pieces are taken of those that are bound to the role, and of the others. The others go first.</summary>
    public static (int Bound, int Free) Split(int need, int bound, int free, bool takesBound) =>
        (takesBound ? Math.Min(bound, Math.Max(0, need - free)) : 0, Math.Min(free, need));

    /// <summary>Whether an item is for a job, or for all.</summary>
    public static bool IsForJob(ItemInfo item, int job) => item.iClasslimit is 0 or Everybody || item.iClasslimit == job;

    // Gear

    /// <summary>The places of a rule: how many pieces, and the chance in percent.</summary>
    public static (int Count, int Rate)[] Places(EquipForging rule) =>
        [.. rule.GenerateRule.Split(';').Select(static entry => entry.Split(':')).Where(static entry => entry.Length > 1).Select(static entry => (UtilTools.IntParse(entry[0]), UtilTools.IntParse(entry[1])))];

    public static int Least(EquipForging rule) => Places(rule).FirstOrDefault().Count;
    public static int Most(EquipForging rule) => Places(rule).Select(static place => place.Count).DefaultIfEmpty().Max();
    public static int Rate(EquipForging rule, int count) => Places(rule).FirstOrDefault(place => place.Count == count).Rate;

    /// <summary>Whether a piece may go in.</summary>
    public static bool IsMatch(EquipItemInfo piece, EquipForging rule, EquipItemInfo target) =>
        rule.EquipTypeLimit.Split(',').Contains(piece.strEquipType)
        && piece.star == rule.SrcStar && piece.iColorLevel == rule.SrcColor
        && piece.EquipStep == (rule.StepLimit == 0 ? target.EquipStep : rule.StepLimit)
        && (target.iClasslimit == Everybody || piece.iClasslimit == Everybody || target.iClasslimit == piece.iClasslimit);

    /// <summary>Positions whose worn piece may go in first.</summary>
    public static int[] WornPositions(EquipForging rule) => rule.SrcEquipPos.Length == 0 ? [] : TemplateUtilTools.FormatIntDot(rule.SrcEquipPos);
}
