namespace Vela.Client;

/// <summary>What is known of another player: a friend, or one whom the player has met or asked about.</summary>
public sealed class FriendRecordItem : IRecordItem
{
    /// <summary>The server's row, for one of a record.</summary>
    public RecordItem Values { get; init; }

    /// <summary>The role's unique id.</summary>
    public string id = "";
    public string name = "", guildname = "", guildUid = "", sign = "";
    /// <summary>A picture of the game's or the address of one; empty for the one of the job.</summary>
    public string headIcon = "";
    /// <summary>What the role calls a sworn friend.</summary>
    public string appellation = "";
    public int level, vipLevel, job, sex, power, type, online;
    /// <summary>When the player came or went last, in seconds.</summary>
    public long lastTime;

    // What has grown between the two
    public int relation, intimacyExp, dailyIntimacy, sendFlower, receiveFlower, dailyReceveFlower, hatred;
    public long sowrnAisTime, time;

    /// <summary>Flowers from everybody, and how much the player is liked.</summary>
    public int sumFlower, sumCharm;

    /// <summary>0 for one without a team.</summary>
    public int teamID;

    /// <summary>How the player looks; only a search for all brings it.</summary>
    public int weapon, cloth, hair, wing;
}
