namespace Vela.Client;

/// <summary>What comes next for a pair of wings.</summary>
/// <param name="IsStep">They have all levels of their step.</param>
/// <param name="IsLast">Nothing comes any more.</param>
/// <param name="Costs">As <see cref="UtilTools.ReadCosts"/> takes them; may be empty.</param>
public readonly record struct WingNext(bool IsStep, bool IsLast, string Costs);

/// <summary>How wings grow. Panel, badge and server ask here.</summary>
public static class WingRules
{
    public static WingNext Next(int step, int level, WingStepConfigData steps, WingLevelConfigData levels, int lastStep, int lastLevel)
    {
        if (steps.GetTemplate(step, allowNull: true) is not { } row)
            return new(false, IsLast: true, "");
        if (level >= row.MaxWingLevel)
            return step < lastStep && steps.GetTemplate(step + 1, allowNull: true) is { } nextStep ? new(true, false, Join(nextStep.sConsumeItem)) : new(true, IsLast: true, "");
        return level < lastLevel && levels.GetTemplate(level + 1, allowNull: true) is { } next ? new(false, false, Join(next.sConsumeCapital, next.sConsumeItem)) : new(false, IsLast: true, "");
    }

    static string Join(params IEnumerable<string> costs) => string.Join(',', costs.Where(static text => text.Length > 0)).Replace(';', ',');

    /// <summary>The stars of a level: those gained since the step began.</summary>
    public static int Stars(int step, int level, WingStepConfigData steps) => level - (steps.GetTemplate(step - 1, allowNull: true)?.MaxWingLevel ?? 0);
}
