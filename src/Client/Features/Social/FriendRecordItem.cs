namespace Vela.Client;

/// <summary>What is known of another player: a friend, or one whom the player has met or asked about.</summary>
public sealed class FriendRecordItem : IRecordItem
{
    /// <summary>The server's row, for one of a record.</summary>
    public RecordItem Values { get; init; }

    /// <summary>The role's unique id.</summary>
    public string id = "";
    public string name = "", guildname = "", headIcon = "";
    public int level, vipLevel, job, sex, power, online, sumCharm;
    /// <summary>0 for one without a team.</summary>
    public int teamID;
}
