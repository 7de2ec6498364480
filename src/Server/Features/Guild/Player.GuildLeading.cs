/*
 * Answers the requests by which members run their guild: letting applicants in, giving out ranks,
 * sending away, handing over, leaving, dissolving, and changing its texts, titles, name and flag.
 * Argument 0 carries the number of the request, so what a handler reads for itself begins at 1.
 * Handlers that need a right get the guild from GuildWith and stop when it gives none; FindBelow
 * adds the test that the asker outranks the member named. Changes go into the shared Guild, the
 * asker hears the result through TellOfGuild, and guild.Tell and guild.Announce address the guild.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.GuildPriv;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Server;

public partial class Player // leads a guild, or leaves it
{
    /// <summary>
    /// IsRested and CoolDown must get the same number, or the rest that one starts is not seen by
    /// the other.
    /// </summary>
    const int CallForMembers = 206; // a kind of rest

    // Who may join

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_APPLY_LIST)]
    void OnApplicants(ValueList args)
    {
        if (GuildWith(GUILD_PRIV_RATIFY) is not { } guild)
            return;
        // The list goes out flat: first the number of applicants, then the fields of each in turn.
        // Being online is looked up by name among the players of the world at this moment.
        TellOfGuild(SC_GUILD_APPLY_LIST, [guild.Applicants.Count, .. guild.Applicants.SelectMany(applicant => new GuildApplyMemberUnit
        {
            name = applicant.Name, sex = applicant.Sex, level = applicant.Level, jobPosition = applicant.Job, fight = applicant.Power, headIcon = applicant.Photo,
            vipLevel = applicant.Vip, online = World.Players.Any(player => player.Name == applicant.Name) ? 1 : 0,
        }.Write())]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_ACCEPT_APPLY)]
    void OnAcceptApplicant(ValueList args)
    {
        var name = args.GetWideStr(1, "");
        if (GuildWith(GUILD_PRIV_RATIFY) is not { } guild)
            return;
        var applicant = guild.Applicants.Find(one => one.Name == name);
        // LetIn may still refuse somebody who is on the list. The notice then names the guild if
        // it is full, or else the applicant, who has a guild already.
        if (applicant is null || !guild.LetIn(applicant))
        {
            // A name that is not on the list, such as one that another officer has just dealt
            // with, gets the plain 0 and no notice.
            if (applicant is not null)
                Notify(guild.IsFull ? GuildNotice.Full : GuildNotice.HasGuild, new WideStr(guild.IsFull ? guild.Name : name));
            TellOfGuild(SC_GUILD_ACCEPT_RESULT, 0);
            return;
        }
        // The last value is how long the newcomer has been away, in whole hours: LastSeen is in
        // seconds, so 7300 seconds give 2.
        TellOfGuild(SC_GUILD_ACCEPT_RESULT, 1, (int)applicant.Position, new WideStr(name), applicant.Sex, applicant.Level, applicant.Job, 0, applicant.Merit, applicant.Power,
            World.Players.Any(player => player.Name == name) ? 1 : 0, (int)((World.Milliseconds / 1000 - applicant.LastSeen) / 3600));
        guild.TellInfo(); // clients count the newcomer by themselves, too
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_REFUSE_APPLY)]
    void OnRefuseApplicant(ValueList args)
    {
        var name = args.GetWideStr(1, "");
        if (GuildWith(GUILD_PRIV_RATIFY) is not { } guild)
            return;
        // The number of removed entries shows whether there was anything to refuse. A second
        // refusal of the same name removes none and is answered with 0.
        var isDone = guild.Applicants.RemoveAll(applicant => applicant.Name == name) > 0;
        TellOfGuild(SC_GUILD_REFUSE_RESULT, isDone ? 1 : 0, new WideStr(name));
        if (!isDone)
            return;
        guild.Changed();
        guild.TellApplicants();
        // The list is settled by now, so an applicant who is not among the players only misses the
        // message.
        if (World.Players.FirstOrDefault(player => player.Name == name) is not { } applicant)
            return;
        applicant.Notify(GuildNotice.Refused, new WideStr(guild.Name));
        applicant.TellOfGuild(SC_GUILD_CANCEL_APPLY, 1, new WideStr(guild.Name));
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_AUTO_AGREE)]
    void OnOpenDoor(ValueList args)
    {
        // Only a 1 as first argument lets all in; any other value, or none, turns that off.
        if (GuildWith(GUILD_PRIV_RATIFY) is not { } guild)
            return;
        (guild.TakesAll, guild.LowestLevel, guild.HighestLevel, guild.LowestPower) = (args.GetInt32(1, 0) == 1, args.GetInt32(2, 0), args.GetInt32(3, 0), args.GetInt32(4, 0));
        guild.Changed();
        // The answer is the settings as they now stand. OnGuildSettings reads nothing from args,
        // so it can be handed those of this request.
        OnGuildSettings(args);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_GUILD_SET_INFO)]
    void OnGuildSettings(ValueList args)
    {
        if (Guild is { } guild)
            TellOfGuild(SC_GUILD_SET_INFO, new WideStr(guild.Name), guild.TakesAll ? 1 : 0, guild.LowestLevel, guild.HighestLevel, guild.LowestPower, 0, 0, 0);
    }

    // Who is what

    /// <summary>Whom the request names, if the player has the right and stands above.</summary>
    GuildMember? FindBelow(ValueList args, GuildPriv right) =>
        GuildWith(right)?.Find(args.GetWideStr(1, "")) is { } member && Outranks(member) ? member : null;

    /// <summary>
    /// Both requests do the same work, and the position in argument 2 decides the new rank. The
    /// kind of request only chooses the number of the answer.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_PROMOTION)]
    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_DEMOTION)]
    void OnAppoint(ValueList args)
    {
        var position = (GuildPosition)args.GetInt32(2, 0);
        var answer = args.GetInt32(0, 0) == (int)CS_GUILD_PROMOTION ? SC_GUILD_PROMOTION : SC_GUILD_DEMOTION;
        // Smaller numbers stand higher, with MASTER above ELDERS. The new position must therefore
        // be greater than the asker's own: nobody can raise another to the own rank or above it.
        if (FindBelow(args, GUILD_PRIV_SET_POSITION) is not { } member || !Enum.IsDefined(position) || position <= Membership!.Position)
        {
            TellOfGuild(answer, 0, new WideStr(args.GetWideStr(1, "")), 0);
            return;
        }
        // Giving a member the rank it already has is answered as a success, but leaves no line in
        // the log and sends no notice.
        if (member.Position != position)
        {
            Guild!.Appoint(member, position);
            Guild.Note(GuildLogType.GLT_POSITION_CHANGE, GuildNotice.LogAppointed, Name, member.Name, TitleOf(position));
            World.PersonById(member.Uid)?.Hear(GuildNotice.Appointed, Name);
        }
        TellOfGuild(answer, 1, new WideStr(member.Name), (int)position);
    }

    /// <summary>The guild's own title, or the key of the usual one.</summary>
    string TitleOf(GuildPosition position) => Guild!.Titles[(int)position] is { Length: > 0 } title ? title : $"GuildTitle{(int)position}";

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_FIRE)]
    void OnSendAway(ValueList args)
    {
        // Null stands for each kind of refusal from here on. The daily limit sets it, too, after
        // its own notice, so that all refusals share one answer below.
        var member = FindBelow(args, GUILD_PRIV_FIRE);
        if (member is not null && Guild!.SentAwayToday >= World.Guilds.Constant("GuildFireMemberLimit"))
        {
            Notify(GuildNotice.FiredEnough);
            member = null;
        }
        if (member is null)
        {
            TellOfGuild(SC_GUILD_FIRE_RESULT, 0, new WideStr(args.GetWideStr(1, "")));
            return;
        }
        // Day and count are written together. The right side is worked out first, so SentAwayToday
        // is read before either of the two fields changes.
        var guild = Guild!;
        (guild.SentAwayOn, guild.SentAway) = (World.Today, guild.SentAwayToday + 1);
        guild.Announce(GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogFired, Name, member.Name);
        // The player is looked up before Remove, because the search goes by player.Guild, and is
        // kept for the notice that follows the removal.
        var player = World.Players.FirstOrDefault(player => player.Guild == guild && player.Name == member.Name);
        TellOfGuild(SC_GUILD_FIRE_RESULT, 1, new WideStr(member.Name));
        guild.Remove(member);
        player?.Notify(GuildNotice.SentAway, new WideStr(guild.Name));
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_CAPTAIN_TRANSFER)]
    void OnHandOver(ValueList args)
    {
        // Only the leader may hand over, and only to a member ranked below MASTER and no lower
        // than ELDERS. An unfit or unknown successor gets the same NoRight as an asker who does
        // not lead.
        if (Membership is not { Position: GuildPosition.MASTER } leader || Guild!.Find(args.GetWideStr(1, "")) is not { Position: > GuildPosition.MASTER and <= GuildPosition.ELDERS } next)
        {
            Notify(Guild is null ? GuildNotice.NoGuild : GuildNotice.NoRight);
            TellOfGuild(SC_GUILD_CAPTAIN_TRANSFER, 0, new WideStr(""), 0);
            return;
        }
        // The two swap ranks. The successor's old one has to be kept here, as the first Appoint
        // overwrites it: when an elder takes over, the old leader becomes an elder.
        var position = next.Position;
        Guild.Appoint(next, GuildPosition.MASTER);
        Guild.Appoint(leader, position);
        Guild.EndVote();
        Guild.Announce(GuildLogType.GLT_POSITION_CHANGE, GuildNotice.LogLeader, Name, next.Name);
        // The position in the answer is the one that the old leader has now, not the new leader's.
        TellOfGuild(SC_GUILD_CAPTAIN_TRANSFER, 1, new WideStr(next.Name), (int)position);
        Guild.TellInfo();
    }

    // How one goes

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_QUIT)]
    void OnLeaveGuild(ValueList args)
    {
        if (Guild is not { } guild || Membership is not { } member)
            return;
        // A leader can't simply go, as the guild would be left without one. Handing over or
        // dissolving is the way out.
        if (member.Position == GuildPosition.MASTER)
        {
            Notify(GuildNotice.MustHandOver);
            TellOfGuild(SC_GUILD_QUIT_RESULT, 0);
            return;
        }
        // The moment of leaving is kept on the role, in seconds; OnEndGuild sets the same property
        // for a leader who dissolves the guild.
        Object.Set("QuitGuildDate", World.Milliseconds / 1000);
        guild.Announce(GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogLeft, Name);
        guild.Remove(member);
        TellOfGuild(SC_GUILD_QUIT_RESULT, 1);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_DISMISS)]
    void OnEndGuild(ValueList args)
    {
        if (Membership is not { Position: GuildPosition.MASTER })
        {
            Notify(Guild is null ? GuildNotice.NoGuild : GuildNotice.NoRight);
            return;
        }
        // A recent leader has to wait before dissolving the guild. This comes before anything is
        // changed, so a refusal leaves no trace.
        if (Guild!.IsLeaderNew)
        {
            Notify(GuildNotice.LeaderNew);
            return;
        }
        Object.Set("QuitGuildDate", World.Milliseconds / 1000);
        Guild.End();
        TellOfGuild(SC_GUILD_DISMISS_RESULT, 1);
    }

    // Its words and signs

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_NOTICE)]
    void OnWriteNotice(ValueList args)
    {
        // IsTextFit tells the player itself when the text is bad, so there is nothing left to say
        // here.
        if (GuildWith(GUILD_PRIV_ANNOUNCEMENT) is not { } guild || !IsTextFit(args.GetWideStr(1, "")))
            return;
        guild.Notice = args.GetWideStr(1, "");
        guild.Note(GuildLogType.GLT_GUILD_NEWS, GuildNotice.LogNotice, Name);
        guild.Tell(SC_GUILD_NOTICE_RESULT, 1, new WideStr(guild.Notice));
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_DECLARATION)]
    void OnWriteDeclaration(ValueList args)
    {
        if (GuildWith(GUILD_PRIV_CHANGE_DECLARATION) is not { } guild || !IsTextFit(args.GetWideStr(1, "")))
            return;
        guild.Declaration = args.GetWideStr(1, "");
        guild.Note(GuildLogType.GLT_GUILD_NEWS, GuildNotice.LogDeclaration, Name);
        guild.Tell(SC_GUILD_DECLARATION_RESULT, 1, new WideStr(guild.Declaration));
        // The declaration goes out twice, as a result with a leading 1 and as a broadcast with the
        // text alone.
        guild.Tell(SC_GUILD_DECLARATION_BROADCAST, new WideStr(guild.Declaration));
    }

    bool IsTextFit(string text)
    {
        if (IsFit(text, "UnionDeclarationNum"))
            return true;
        Notify(GuildNotice.TextBad);
        return false;
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_EDIT_POSITION)]
    void OnEditTitles(ValueList args)
    {
        if (GuildWith(GUILD_PRIV_EDIT_POSITION) is not { } guild)
            return;
        // The title of position 0 is argument 1, and so on. The length comes from the present
        // titles, so surplus arguments are ignored and missing ones become empty.
        var titles = guild.Titles.Select((_, position) => args.GetWideStr(position + 1, "")).ToArray();
        // Titles must differ, but any number may be empty. "A", "B", "A" and an empty one have 2
        // different among 3 filled ones and are refused. One bad title refuses the whole set.
        if (titles.Any(title => !IsFit(title, "UnionNameNum") || title.Contains(',')) || titles.Where(static title => title.Length > 0).Distinct().Count() < titles.Count(static title => title.Length > 0))
            Notify(GuildNotice.TextBad);
        else
            guild.Titles = titles;
        guild.Changed();
        // This follows a refusal, too; guild.Titles then still holds the old set.
        guild.TellInfo();
    }

    /// <summary>Costs a card.</summary>
    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_CHANGE_NAME)]
    void OnRenameGuild(ValueList args)
    {
        // The constant reads "item,count": the first part names the thing to pay with, the second
        // says how many.
        var (name, cost) = (args.GetWideStr(1, ""), ConstantText("ENV_VALUE_CHANGE_GUILD_NAME_CARD").Split(','));
        if (GuildWith(GUILD_PRIV_CHANGE_NAME) is not { } guild)
            return;
        // The order matters: Take runs only when the name has passed, so a bad name costs nothing.
        // Once Take has succeeded the price is gone, and no later step may refuse.
        if ((WhyNotNamed(name) ?? (Take(cost[0], int.Parse(cost[1])) ? null : TooFewThings)) is { } reason)
        {
            Notify(reason, new WideStr(name));
            return;
        }
        guild.Rename(name);
        guild.Announce(GuildLogType.GLT_GUILD_NEWS, GuildNotice.LogRenamed, Name, name);
        guild.TellInfo();
        Notify(GuildNotice.Renamed, new WideStr(name));
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_CHANGE_IDENTIFYING)]
    void OnChangeFlag(ValueList args)
    {
        var flag = args.GetInt32(1, 0);
        // Choosing the flag that the guild already has ends here without an answer or a line in
        // the log.
        if (GuildWith(GUILD_PRIV_CHANGE_DECLARATION) is not { } guild || !IsFlag(flag) || flag == guild.Flag)
            return;
        guild.Flag = flag;
        guild.Note(GuildLogType.GLT_GUILD_NEWS, GuildNotice.LogFlag, Name);
        guild.Tell(SC_GUILD_IDENTIFYING_RESULT, flag);
        TellOfGuild(SS_GUILD_CHANGE_GUILD_SYSMBOL, 1);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_SEND_RECRUIT_INFO)]
    void OnCallForMembers(ValueList args)
    {
        // A player who is silenced can't call, and neither can one whose last call is too recent.
        if (GuildWith(GUILD_PRIV_RECRUIT) is not { } guild || SilentSeconds > 0 || !IsRested(CallForMembers))
            return;
        // The constant is in seconds and the rest in milliseconds: 60 becomes 60000.
        CoolDown(CallForMembers, World.Guilds.Constant("GuildHiringRest") * 1000);
        BringFriends(guild, 1);
    }
}
