namespace Vela.Client;

/// <summary>How much closeness a level of a friendship takes.</summary>
public sealed class IntimacyLevelUp : ITemplate<int>
{
    public int Lv, Exp;

    public int GetKey() => Lv;
}

public sealed class IntimacyLevelUpData : TemplateDict<int, IntimacyLevelUp>
{
    /// <summary>Two friends can't come closer.</summary>
    public bool IsMaxIntimacy(int level, int exp)
    {
        IntimacyLevelUp? last = null;
        Visit(row => last = row.Lv > (last?.Lv ?? 0) ? row : last);
        return last is null || level >= last.Lv && exp >= last.Exp;
    }
}
