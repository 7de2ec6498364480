/*
 * Ties a player to its guild and keeps the client informed of it. On entering, PrepareGuild looks
 * the guild up by Uid, and SetGuild stores it and copies its level, name and the player's position
 * to the player's object. TellGuild sends the first state once the client is ready, and the small
 * Tell methods it uses serve later changes and requests as well. Guild is null for players without
 * one, so a method that uses Guild! relies on a check made before it.
 */
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Server;

/// <summary>What players are told of guilds: rows of <see cref="SystemInfoData"/>.</summary>
static class GuildNotice
{
    public const int NoGuild = 618001, NoRight = 618002, HigherRank = 618003, NameTaken = 618004, NameBad = 618005, Full = 618006, HasGuild = 618007, NoGold = 618008,
        TooSoon = 618009, FiredEnough = 618010, MustHandOver = 618011, TextBad = 618012, Newcomer = 618013, LeaderNew = 618014, NotOpen = 618015;

    // Lines of the log
    public const int LogFounded = 618101, LogJoined = 618102, LogLeft = 618103, LogFired = 618104, LogAppointed = 618105, LogLeader = 618106, LogNotice = 618107,
        LogDeclaration = 618108, LogFlag = 618109, LogImpeached = 618110, LogRenamed = 618111;

    public const int Welcome = 618201, SentAway = 618202, Ended = 618203, Refused = 618204, Invited = 618205, NotThere = 618206, Renamed = 618207, Appointed = 618208;
}

public partial class Player // its guild, and what its client knows of it
{
    const int GuildsPerPage = 15, MembersPerMessage = 50;

    /// <summary>None without one.</summary>
    public Guild? Guild { get; private set; }

    /// <summary>The player's own row in its guild.</summary>
    public GuildMember? Membership => Guild?.Members.Find(member => member.Uid == Object.Text("Uid"));

    /// <summary>
    /// The player's guild, if its position has this right. Otherwise the player is told, and the request is over:
    /// if (GuildWith(GuildPriv.GUILD_PRIV_FIRE) is not { } guild) return;
    /// </summary>
    public Guild? GuildWith(GuildPriv right)
    {
        // A membership implies a guild, so the result isn't null here. The notice below tells
        // having no guild apart from lacking the right.
        if (Membership is { } member && HasRight(member, right))
            return Guild;
        Notify(Guild is null ? GuildNotice.NoGuild : GuildNotice.NoRight);
        return null;
    }

    /// <summary>
    /// A position without a row in the table has no rights, since null isn't equal to true.
    /// </summary>
    internal bool HasRight(GuildMember member, GuildPriv right) => World.Tables.Get<GuildPositionConfigData>().GetTemplate((int)member.Position)?.Has(right) == true;

    /// <summary>Whether another member is below the player, who is told if not.</summary>
    public bool Outranks(GuildMember other)
    {
        // A lower value is a higher rank. Equals don't outrank each other, and without a
        // membership the comparison with null is false, so both end in the notice.
        if (Membership?.Position < other.Position)
            return true;
        Notify(GuildNotice.HigherRank, new WideStr(other.Name));
        return false;
    }

    public void TellOfGuild(SCGuildMsg what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD, [(int)what, .. arguments]);

    // It comes and goes

    /// <summary>It may have joined, been sent away or lost its guild while it was away.</summary>
    [Entering]
    internal void PrepareGuild() => SetGuild(World.Guilds.Of(Object.Text("Uid")));

    /// <summary>Now its power is known, too.</summary>
    [Entering(50)]
    void ShowToGuild() => Membership?.Follow(Profile);

    internal void SetGuild(Guild? guild)
    {
        // What was read belongs to the old guild; with null, TellLog sends nothing until the
        // player opens a log again.
        if (guild != Guild)
            _reads = null;
        // Has to come before the position is set, since Membership looks in Guild; without a row
        // there the position is -1.
        Guild = guild;
        Object.Set("GuildLevel", guild?.Level ?? 0);
        Object.Set("GuildPosition", (int?)Membership?.Position ?? -1);
        NameGuild(guild?.Name ?? "");
        if (guild is null)
            RemoveTasks(static kind => kind == TaskType.TaskTypes.TASK_TYPE_GUILD);
        // Asked when Guild already has its new value, so MayEnter meets the player as it is now.
        if (Room?.Run is { } run && !run.MayEnter(this))
            run.Leave(this); // it was in the hall
    }

    /// <summary>Friends see it in their lists.</summary>
    internal void NameGuild(string name)
    {
        // An equal name is reason to stop only if the property is there: a player without a guild
        // still gets the empty one written once. Friends aren't told again when nothing has
        // changed.
        if (Object.Text("GuildName") == name && Object.FindProp("GuildName"))
            return;
        Object.SetWide("GuildName", name);
        TellFriends();
    }

    /// <summary>What a member hears unasked: here, when it joins, and each part again when it changes.</summary>
    [Ready]
    internal void TellGuild()
    {
        if (Guild is null)
            return;
        TellFunds();
        TellOfGuild(SC_GUILD_GUILD_SYSMBOL, Guild.Flag);
        TellBuildings();
        TellApplicants();
        TellSalary();
        TellGuildSkills();
        // TellInfo concerns the whole guild, not just this client, so it is done once for each
        // Player object; further calls send only the parts above.
        if (_guildKnows)
            return;
        _guildKnows = true;
        Guild.TellInfo();
    }

    bool _guildKnows; // that it has come

    /// <summary>The others see who is there.</summary>
    [Leaving]
    void LeaveGuildAlone() => Guild?.TellInfo();

    /// <summary>
    /// The message takes an int, so funds of 3,000,000,000 are sent as 2,147,483,647.
    /// </summary>
    internal void TellFunds() => TellOfGuild(SC_GUILD_GUILD_NUM_INFO, 0, (int)Math.Min(Guild!.Funds, int.MaxValue));

    internal void TellBuildings() => TellOfGuild(SC_GUILD_BUILDING_INFO, [.. Guild!.Buildings.SelectMany(static building => new object[] { (int)building.Key, building.Value })]);

    /// <summary>
    /// Only those who may ratify hear of it, and just whether anybody waits, not how many.
    /// </summary>
    internal void TellApplicants()
    {
        if (Membership is { } member && HasRight(member, GuildPriv.GUILD_PRIV_RATIFY))
            TellOfGuild(SC_GUILD_NEW_APPLY, Guild!.Applicants.Count > 0 ? 1 : 0);
    }

    /// <summary>
    /// A negative N takes from the funds, but not below 0, as AddFunds refuses that.
    /// </summary>
    [Command("funds N")]
    static void GiveFunds(Player player, long amount) => (player.Guild ?? throw new ArgumentException("you are in no guild")).AddFunds(amount);

    // It asks

    /// <summary>The order in which it turns the pages: guilds rise and fall meanwhile.</summary>
    IReadOnlyList<Guild> _listed = [];

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GUILD_LIST)]
    void OnGuildList(ValueList args)
    {
        // The limit keeps page * GuildsPerPage far from an overflow: 10,000 times 15 is 150,000.
        var (page, uid) = (Math.Clamp(args.GetInt32(1, 0), 0, 10_000), Object.Text("Uid"));
        // Page 0 takes a fresh ranking and later pages go on in the same one, so a guild whose
        // power changes meanwhile doesn't move between pages.
        if (page == 0 || _listed.Count == 0)
            _listed = World.Guilds.Ranked;
        // A listed guild may have lost its members since, and then its Leader would be null, so it
        // is passed over. Index runs before Skip, so the ranks count on: page 1 begins with 16.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_VIRTUALREC_ADD, ["guild_list", .. _listed.Where(static guild => guild.Members.Count > 0).Index().Skip(page * GuildsPerPage).Take(GuildsPerPage).SelectMany(place => new GuildListUnit
        {
            rank = place.Index + 1, guildName = place.Item.Name, level = place.Item.Level, captainName = place.Item.Leader.Name, captainLevel = place.Item.Leader.Level,
            num = place.Item.Members.Count, maxNum = place.Item.MostMembers, apply = place.Item.Applicants.Exists(applicant => applicant.Uid == uid) ? 1 : 0,
            declaration = place.Item.Declaration, guildPower = place.Item.Power, guildFlag = place.Item.Flag,
        }.Write())]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GUILD_INFO)]
    void OnGuildInfo(ValueList args) => TellGuildInfo();

    internal void TellGuildInfo()
    {
        if (Guild is not { } guild || Membership is not { } member)
            return;
        // The rank is the place in a fresh ranking, counted from 1; First throws if the guild
        // isn't among World.Guilds. The titles come last, as pairs of position and title.
        TellOfGuild(SC_GUILD_GUILD_INFO,
        [
            new WideStr(guild.Name), new WideStr(guild.Leader.Name), guild.Level, guild.Members.Count, guild.MostMembers, new WideStr(guild.Notice),
            guild.Members.Sum(static one => one.Merit), guild.Applicants.Count, (int)member.Position, World.Guilds.Ranked.Index().First(place => place.Item == guild).Index + 1,
            new WideStr(guild.Declaration), guild.Power, guild.SentAwayToday, guild.Founded, 0,
            .. guild.Titles.SelectMany(static (title, position) => new object[] { position, new WideStr(title) }),
        ]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_MEMBER_LIST)]
    void OnGuildMembers(ValueList args)
    {
        if (Guild is not { } guild)
            return;
        guild.Follow();
        // Collected once, so that each member needs a quick look-up and not a walk through the
        // players.
        var present = guild.Present.Select(static player => player.Name).ToHashSet();
        // 120 members go out as 50, 50 and 20, each message with the total and its own count.
        // Hours offline are cut down: 7199 seconds are 1.
        foreach (var part in guild.Members.Chunk(MembersPerMessage))
            TellOfGuild(SC_GUILD_MEMBER_LIST, [0, guild.Members.Count, part.Length, .. part.SelectMany(member => new GuildMemberUnit
            {
                guildPosition = (int)member.Position, name = member.Name, sex = member.Sex, level = member.Level, jobPosition = member.Job, maxContribution = member.Merit,
                fight = member.Power, vipLevel = member.Vip, headIcon = member.Photo, online = present.Contains(member.Name) ? 1 : 0,
                offlinehours = (int)((World.Milliseconds / 1000 - member.LastSeen) / 3600),
            }.Write())]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_LOG)]
    void OnGuildLog(ValueList args)
    {
        // Remembered beyond this answer: when Guild.TellLog calls TellLog later, lines of the same
        // type are sent.
        _reads = (GuildLogType)args.GetInt32(1, 0);
        TellLog();
    }

    /// <summary>What it has read of the guild's log; none when it hasn't looked yet.</summary>
    GuildLogType? _reads;

    internal void TellLog()
    {
        if (Guild is not { } guild || _reads is not { } type)
            return;
        // The whole log of that type goes out each time, not just the new lines.
        var lines = guild.Log.Where(line => type == GuildLogType.ALL || line.Type == type).ToArray();
        TellOfGuild(SC_GUILD_LOG, [lines.Length, .. lines.SelectMany(static line => new GuildLogUnit { type = line.Type, logID = line.Notice, time = line.Time, content = line.Parts }.Write())]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_GUILD_NUM)]
    void OnGuildFunds(ValueList args)
    {
        // TellFunds relies on a guild, so a request without one gets no answer.
        if (Guild is not null)
            TellFunds();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_GUILD_BUILDING)]
    void OnGuildBuildings(ValueList args)
    {
        if (Guild is not null)
            TellBuildings();
    }

    // Of any guild

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_GUILD_SYSMBOL)]
    void OnFlagOfGuild(ValueList args)
    {
        if (World.Guilds.Find(args.GetWideStr(1, "")) is { } guild)
            TellOfGuild(SC_GUILD_GUILD_SYSMBOL, guild.Flag);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_OTHER_GUILD_INFO)]
    void OnOtherGuild(ValueList args)
    {
        if (World.Guilds.Find(args.GetWideStr(1, "")) is not { } guild)
        {
            Notify(GuildNotice.NotThere, new WideStr(args.GetWideStr(1, "")));
            return;
        }
        // The declaration takes the place of an empty notice. A guild can have several vice
        // masters, of whom the first in the list is named.
        var info = new ThirdGuildInfo
        {
            guildName = guild.Name, captial = (int)Math.Min(guild.Funds, int.MaxValue), memberCount = guild.Members.Count, maxCount = guild.MostMembers, masterName = guild.Leader.Name,
            subMasterName = guild.Members.Find(static member => member.Position == GuildPosition.VICE_MASTER)?.Name ?? "", anounce = guild.Notice.Length > 0 ? guild.Notice : guild.Declaration,
            power = guild.Power, rank = World.Guilds.Ranked.Index().First(place => place.Item == guild).Index + 1,
            porperity = guild.Members.Sum(static member => member.Merit), health = guild.ShareSeen(days: 7), action = guild.ShareSeen(days: 1),
            townID = guild.Cities.FirstOrDefault(),
        };
        // The flags are listed by place with the name of the owner, so finding the guild's own
        // means going through them; slot 0 isn't written for a guild that has none.
        foreach (var (point, owner) in World.NightFlags.All)
            if (owner == guild.Name)
                info.dicFlag[0] = point;
        info.dicFlag[1] = 0; // each guild has one at most
        foreach (var (type, level) in guild.Buildings)
            info.dicBuild[type] = level;
        TellOfGuild(SC_GUILD_OTHER_GUILD_INFO, info.Write());
    }
}
