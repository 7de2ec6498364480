namespace Vela.Server;

/// <summary>
/// A guild. All its public properties are stored, so a feature that keeps something for the guild adds a part of this class
/// with properties of its own, and says <see cref="Kept.Changed"/>. The same goes for <see cref="GuildMember"/>.
/// </summary>
public sealed partial class Guild : Kept
{
    const int LongestLog = 200, PositionCount = 5;
    const double SecondsToTellLog = 1; // much happens at once

    public string Name { get; set; } = "";
    /// <summary>Its place in the constant "GuildIcons".</summary>
    public int Flag { get; set; }
    /// <summary>For members, and for all who might become some.</summary>
    public string Notice { get; set; } = "";
    public string Declaration { get; set; } = "";
    /// <summary>In seconds.</summary>
    public long Founded { get; set; }
    public long Funds { get; set; }
    public List<GuildMember> Members { get; set; } = [];
    public List<GuildMember> Applicants { get; set; } = [];
    public Dictionary<GuildBuildingType, int> Buildings { get; set; } = [];
    /// <summary>Its own titles by <see cref="GuildPosition"/>; empty ones have the usual name.</summary>
    public string[] Titles { get; set; } = ["", "", "", "", ""];
    /// <summary>The newest last.</summary>
    public List<GuildLogLine> Log { get; set; } = [];

    /// <summary>The day on which members were last sent away, and how many on that day.</summary>
    public int SentAwayOn { get; set; }
    public int SentAway { get; set; }
    public int SentAwayToday => SentAwayOn == World.Today ? SentAway : 0;

    protected internal override bool IsSound => Name.Length > 0 && Members.Count > 0 && Titles.Length == PositionCount;

    internal Guilds All { get; set; } = null!;
    World World => All.World;

    /// <summary>The level of the guild is that of its main house.</summary>
    public int Level => BuildingLevel(GuildBuildingType.BUILD_BUILDING_TYPE_MAIN_HOUSE);
    public int BuildingLevel(GuildBuildingType type) => Buildings.GetValueOrDefault(type);
    public GuildMember Leader => Members.MinBy(static member => member.Position)!;
    public int Power => Members.Sum(static member => member.Power);
    public int MostMembers => All.Constant("GuildMostMembers", Level - 1);
    public bool IsFull => Members.Count >= MostMembers;

    public GuildMember? Find(string name) => Members.Find(member => member.Name == name);

    /// <summary>The members who are in the world.</summary>
    public IEnumerable<Player> Present => World.Players.Where(player => player.Guild == this);

    /// <summary>Tells all members who are there.</summary>
    public void Tell(SCGuildMsg what, params Args arguments)
    {
        foreach (var player in Present.ToArray())
            player.TellOfGuild(what, arguments);
    }

    /// <summary>Notes down what happened.</summary>
    /// <param name="notice">A row of <see cref="SystemInfoData"/>.</param>
    /// <param name="parts">Numbers, names and keys of texts: what belongs into it.</param>
    public void Note(GuildLogType type, int notice, params ReadOnlySpan<object> parts)
    {
        if (Log.Count >= LongestLog)
            Log.RemoveAt(0);
        Log.Add(new() { Type = type, Notice = notice, Time = World.Milliseconds / 1000, Parts = string.Join(',', parts.ToArray()) });
        Changed();
        if (_hasNews)
            return;
        _hasNews = true;
        World.After(SecondsToTellLog, TellLog);
    }

    bool _hasNews;

    /// <summary>Those who read the log see how it goes on.</summary>
    void TellLog()
    {
        _hasNews = false;
        foreach (var player in Present.ToArray())
            player.TellLog();
    }

    /// <summary>Notes it down, and says it in the guild's channel.</summary>
    public void Announce(GuildLogType type, int notice, params ReadOnlySpan<string> names)
    {
        Note(type, notice, [.. names]);
        Tell(SCGuildMsg.SC_GUILD_SYSTEM_INFO, [notice, .. names.ToArray().Select(static name => new WideStr(name))]);
    }

    /// <summary>Gives to the funds or, below 0, takes from them, and tells all. False when there isn't enough.</summary>
    public bool AddFunds(long amount)
    {
        if (Funds + amount < 0)
            return false;
        Funds += amount;
        Changed();
        foreach (var player in Present.ToArray())
            player.TellFunds();
        return true;
    }
}

/// <summary>Somebody in a guild, or who would like to be; how the player was when last seen.</summary>
public sealed partial class GuildMember
{
    /// <summary>Lasts when the name changes. Empty for those whom nobody plays and who never come.</summary>
    public string Uid { get; set; } = "";
    public string Name { get; set; } = "";
    public string Photo { get; set; } = "";
    public int Level { get; set; }
    public int Job { get; set; }
    public int Sex { get; set; }
    public int Power { get; set; }
    public int Vip { get; set; }
    public GuildPosition Position { get; set; } = GuildPosition.GUILDER;
    /// <summary>What it has earned for the guild in all.</summary>
    public int Merit { get; set; }
    /// <summary>In seconds.</summary>
    public long LastSeen { get; set; }

    internal static GuildMember Of(Player player)
    {
        var member = new GuildMember();
        member.Follow(player.Profile);
        return member;
    }

    internal void Follow(Profile player)
    {
        var o = player.Object;
        (Uid, Name, Photo) = (o.Text("Uid"), player.Name, o.Text("HeadPhoto"));
        (Level, Job, Sex, Power, Vip) = (player.Level, o.Int("Job"), o.Int("Sex"), o.Int("BattleAbility"), o.Int("VipLevel"));
        if (player.LastSeen > 0)
            LastSeen = player.LastSeen;
    }
}

public sealed class GuildLogLine
{
    public GuildLogType Type { get; set; }
    public int Notice { get; set; }
    public long Time { get; set; }
    public string Parts { get; set; } = "";
}
