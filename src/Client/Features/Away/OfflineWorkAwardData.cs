namespace Vela.Client;

/// <summary>What a role of some levels brings home when it hunts without its player.</summary>
public sealed class OfflineWorkAwardTpl : ITemplate<int>
{
    public int ID;
    public short MinLevel, MaxLevel;
    /// <summary>Experience for each minute.</summary>
    public long ExpMin;
    /// <summary>The reward that shows what it can find.</summary>
    public int ShowReward;
    /// <summary>Whom it fights, with "," between them.</summary>
    public string Foes = "";

    public int GetKey() => ID;
}

public sealed class OfflineWorkAwardData : TemplateDict<int, OfflineWorkAwardTpl>
{
    public OfflineWorkAwardTpl? GetTpl(int level) => Query(row => row.MinLevel <= level && level <= row.MaxLevel);
}
