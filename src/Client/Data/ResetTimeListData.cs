namespace Vela.Client;

/// <summary>What is renewed at fixed times of the day. Some kinds share a number, as they are renewed together.</summary>
public enum ResetTimerTypes
{
    RESET_TYPES_NONE = 0,
    RESET_SMELT_SHOP = 1,
    RESET_SMELT_SHOP_TIMES = 2,
    RESET_CAMP_SHOP = 8,
    RESET_CAMP_SHOP_TIMES = 4,
    RESET_EXPLOIT_SHOP = 20,
    RESET_EXPLOIT_SHOP_TIMES = 21,
    RESET_ARENA_SHOP = 22,
    RESET_ARENA_SHOP_TIMES = 23,
    RESET_CHIVALRY_SHOP = 22,
    RESET_CHIVALRY_SHOP_TIMES = 23,
    RESET_TYPES_TOTAL = 24,
}

public sealed class ResetTimeListData : TemplateDict<int, ResetTimeListTpl>
{
    /// <summary>The times of day at which something is renewed.</summary>
    public string[]? GetRefreshTime(ResetTimerTypes type) => GetTemplate((int)type)?.Clock.Split(',');
}

public sealed class ResetTimeListTpl : ITemplate<int>
{
    public int ID;
    public string Name = "";
    /// <summary>Times of day between commas.</summary>
    public string Clock = "";

    public int GetKey() => ID;
}
