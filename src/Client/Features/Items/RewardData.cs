namespace Vela.Client;

/// <summary>What a reward holds: names or ids, each with a colon and an amount, separated by commas.</summary>
public sealed class RewardTpl : ITemplate<int>
{
    public int ID;
    [TemplateStrPool] public string Capitals = "", Items = "", Exp = "";
    /// <summary>Money for the guild.</summary>
    public int GuildCapital;

    public int GetKey() => ID;
}

public sealed class RewardData : TemplateDict<int, RewardTpl>;
