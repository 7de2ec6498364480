namespace Vela.Client;

/// <summary>What one player asks of another: to be let into the team, or to come into it.</summary>
public enum TeamRequestType { JoinTeam = 1, InviteTeam = 2 }

/// <summary>A player who wants to join, has invited the role, or could be invited.</summary>
public sealed class MemeberInfo
{
    public int job, sex, level, power;
    public string name = "";
    public bool inTeam;
    public int vipLevel;
    public string headIcon = "";
}
