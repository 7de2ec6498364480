namespace Vela.Server;

/// <summary>Who goes together. The game that has the server may end while others play on: in the next one they find each other again.</summary>
public sealed class KeptTeam : Kept
{
    /// <summary>By their ids, the leader first.</summary>
    public List<string> Members { get; set; } = [];
    public int Target { get; set; }
    public int LowestLevel { get; set; } = 1;
    public int HighestLevel { get; set; } = Team.LastLevel;
    public bool LetsIn { get; set; }

    protected internal override bool IsSound => Members.Count is > 0 and <= Team.MostMembers;

    /// <summary>Nobody has come back to it in this server yet.</summary>
    internal bool Waits { get; set; } = true;
}
