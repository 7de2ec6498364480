using static Vela.Client.StrongerPanel;

namespace Vela.Client;

/// <summary>Marks a static method, (<see cref="CRoleObject"/>) to int, that tells the guide how far a kind of growth has come. Each feature has its own.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class GrowthAttribute(ActivityType type) : Attribute
{
    public ActivityType Type => type;
}

/// <summary>How the guide rates a role.</summary>
public static class Growth
{
    public const int Low = 1, Middle = 2, High = 3;

    static readonly Dictionary<ActivityType, Func<CRoleObject, int>> Measures = typeof(Growth).Assembly.GetTypes()
        .SelectMany(static type => type.GetMethods(System.Reflection.BindingFlags.Static | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.DeclaredOnly))
        .Select(static method => (Method: method, Mark: (GrowthAttribute?)Attribute.GetCustomAttribute(method, typeof(GrowthAttribute))))
        .Where(static marked => marked.Mark is not null)
        .ToDictionary(static marked => marked.Mark!.Type, static marked => marked.Method.CreateDelegate<Func<CRoleObject, int>>());

    /// <summary>0 for what the game doesn't have yet.</summary>
    public static int Of(CRoleObject role, int type) => Measures.GetValueOrDefault((ActivityType)type)?.Invoke(role) ?? 0;

    public static int Rate(double share) => share < .4 ? Low : share < .8 ? Middle : High;

    /// <summary>Others of that level have far more.</summary>
    public static bool IsLow(CRoleObject role, ActivityType type) =>
        PromotePowerData.GetPowerByLevel(role.mLevel, (int)type) is > 0 and var wanted && Rate((double)Of(role, (int)type) / wanted) == Low;

    /// <summary>How many percent of all one is ahead of. None without a place.</summary>
    public static double? Beaten(int rank, int total)
    {
        const int likely = 5000; // while nobody has counted
        return rank < 1 ? null : rank == 1 ? 100 : (1 - (double)rank / (total < 1 ? likely : total)) * 100;
    }

    [Growth(ActivityType.EquipEnhance)] static int Strengthening(CRoleObject role) => UtilsItem.GetTotalStrLv();
    [Growth(ActivityType.GemMount)] static int Gems(CRoleObject role) => UtilsItem.GetTotalJewelLv();
    [Growth(ActivityType.EquipWear)] static int Gear(CRoleObject role) => UtilsItem.GetTotalPower();
    [Growth(ActivityType.Train)] static int Training(CRoleObject role) => role.trainStateLevel;
}

public partial class CRoleObject // what the guide measures
{
    [Growth(ActivityType.Wing)] static int WingGrowth(CRoleObject role) => role.ReadInt("WingLevel") + role.ReadInt("WingStep") - 1;
}
