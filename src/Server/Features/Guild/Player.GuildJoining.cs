/*
 * Brings a player into a guild by founding one, by asking to join or by accepting an invitation.
 * All three pass WhyNoGuild, which gives the notice for the first thing in the way, or null. An
 * application puts the player on the guild's list of applicants, while an invitation waits in
 * _invitedTo until the client answers it. Founding also has scripted players apply later, through
 * timers. The commands reach similar states from a command line, without that gate.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // finds a guild, or founds one
{
    const double SecondsToFriends = 20;

    /// <summary>Where it was last invited to.</summary>
    Guild? _invitedTo;

    /// <summary>Its client looks at the moment, too.</summary>
    [Entering]
    void ForgetGuildOfTheFuture()
    {
        // Only a rest that is over is wiped. One still running keeps its date, and WhyNoGuild goes
        // on answering TooSoon.
        if (HasRestedFromGuild)
            Object.Set("QuitGuildDate", 0L);
    }

    /// <summary>
    /// The constant is in hours and IsOver counts seconds: 24 becomes 86,400.
    /// </summary>
    bool HasRestedFromGuild => World.IsOver(Object.Long("QuitGuildDate"), World.Guilds.Constant("QuitGuildCD") * 3600L);

    /// <summary>The notice that says why it can't join any guild now; none when it can.</summary>
    int? WhyNoGuild() =>
        Guild is not null ? GuildNotice.HasGuild
        : !IsOpen(CRoleObject.AFMFunction.AFM_GUILD_FUNCTION) ? GuildNotice.NotOpen
        : !HasRestedFromGuild ? GuildNotice.TooSoon
        : null;

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_CREATE)]
    void OnFoundGuild(ValueList args)
    {
        var (name, flag, declaration) = (args.GetWideStr(1, ""), args.GetInt32(2, 0), args.GetWideStr(3, ""));
        // Each check runs only if those before it found nothing, so the player hears one reason:
        // first the player's own state, then the name, then the declaration and flag. An empty
        // declaration is refused.
        if ((WhyNoGuild() ?? WhyNotNamed(name) ?? (declaration.Length > 0 && IsFit(declaration, "UnionDeclarationNum") && IsFlag(flag) ? null : GuildNotice.TextBad)) is { } reason)
        {
            // HasGuild is about the player, so it carries the player's name; the other notices
            // carry the name asked for.
            Notify(reason, new WideStr(reason == GuildNotice.HasGuild ? Name : name));
            TellOfGuild(SC_GUILD_CREATE_RESULT, 0, new WideStr(name), 0);
            return;
        }
        // Payment is the last thing that can fail, so a refused name or text costs no gold.
        if (!AddMoney(CapitalType.CAPITAL_GOLD, -World.Guilds.Constant("CreateUnionCost")))
        {
            Notify(GuildNotice.NoGold);
            TellOfGuild(SC_GUILD_CREATE_RESULT, 0, new WideStr(name), 0);
            return;
        }
        // Building types 1 to 4 all start at level 1, so that level lookups have something to find
        // from the first day.
        var guild = new Guild
        {
            Name = name, Flag = flag, Declaration = declaration, Founded = World.Milliseconds / 1000,
            Buildings = Enumerable.Range(1, 4).ToDictionary(static type => (GuildBuildingType)type, static _ => 1),
        };
        var founder = GuildMember.Of(this);
        // Set before the guild is added to the world, so that it is never listed without a leader.
        founder.Position = GuildPosition.MASTER;
        guild.Members.Add(founder);
        World.Guilds.Add(guild);
        // The founder may have asked to join other guilds, and those requests are void now.
        World.Guilds.ForgetApplicant(founder.Uid);
        guild.Note(GuildLogType.GLT_GUILD_NEWS, GuildNotice.LogFounded, Name);
        SetGuild(guild);
        TellOfGuild(SC_GUILD_CREATE_RESULT, 1, new WideStr(name), 0);
        TellGuild();
        // Every player in the world hears of it, the founder too. Name and Object are the
        // founder's here, not those of the player being told.
        foreach (var player in World.Players.ToArray())
            player.TellOfGuild(SC_GUILD_CREATED_BORADCAST, new WideStr(Name), Object.Int("VipLevel"), new WideStr(name), 0);
        BringFriends(guild, 3);
    }

    /// <summary>
    /// The name is checked for its form and length before it is looked up among the existing
    /// guilds.
    /// </summary>
    int? WhyNotNamed(string name) =>
        !Names.IsAllowedForGuild(name) || name.Length > World.Guilds.Constant("UnionNameNum") ? GuildNotice.NameBad
        : World.Guilds.Find(name) is not null ? GuildNotice.NameTaken : null;

    /// <summary>Others read it: no markup, and no longer than this constant says.</summary>
    bool IsFit(string text, string longest) => text.Length <= World.Guilds.Constant(longest) && !text.AsSpan().ContainsAny('<', '>') && !text.Any(char.IsControl);

    /// <summary>
    /// A flag is an index into the comma-separated icons: with 12 of them, 0 to 11 are valid.
    /// </summary>
    bool IsFlag(int flag) => flag >= 0 && flag < ConstantText("GuildIcons").Split(',').Length;

    /// <summary>Scripted players without a guild hear of one, and ask to join one after the other.</summary>
    void BringFriends(Guild guild, int count)
    {
        // One timer for each friend, 20 seconds apart: a count of 3 fires after 20, 40 and 60
        // seconds.
        for (var i = 1; i <= count; i++)
            World.After(SecondsToFriends * i, () =>
            {
                // The friend is picked when the timer fires, not before: by then the guild may be
                // empty or somebody may have joined another. Those who have already applied are
                // passed over, so each timer brings a different one.
                if (guild.Members.Count > 0 && WithoutGuild(guild) is { } friend)
                    guild.AddApplicant(friend);
            });
    }

    /// <summary>A scripted player who could ask to join, here or away.</summary>
    ScriptedPlayer? WithoutGuild(Guild guild) =>
        World.Players.Concat(World.Residents).OfType<ScriptedPlayer>().FirstOrDefault(other => other.Guild is null && !guild.Applicants.Exists(one => one.Uid == other.Uid));

    /// <summary>Somebody asks to join the player's guild.</summary>
    [Command("applicant")]
    static string AddApplicantByLine(Player player)
    {
        var guild = player.Guild ?? throw new ArgumentException("you are in no guild");
        var asks = player.WithoutGuild(guild) ?? throw new ArgumentException("all have a guild");
        guild.AddApplicant(asks);
        return asks.Name;
    }

    /// <summary>The player becomes a member as if it had long been one.</summary>
    [Command("guild NAME…")]
    static void JoinByLine(Player player, string[] name)
    {
        // Runs even without a name, in which case the command does no more than take the player
        // out of its guild.
        player.World.Guilds.Forget(player.Uid);
        if (name.Length > 0 && !(player.World.Guilds.Find(string.Join(' ', name)) ?? throw new ArgumentException("there is no such guild")).LetIn(GuildMember.Of(player)))
            throw new ArgumentException("it is full");
        // A joining time of 0 lets the member count as settled at once, so it can vote on the
        // leader without waiting.
        if (player.Membership is { } member)
            member.Joined = 0;
    }

    // Letters

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_APPLY_JOIN)]
    void OnApply(ValueList args)
    {
        var name = args.GetWideStr(1, "");
        var guild = World.Guilds.Find(name);
        // The player's own state is tested before the guild's, and Full only once the guild is
        // found.
        var reason = WhyNoGuild() ?? (guild is null ? GuildNotice.NotThere : guild.IsFull ? GuildNotice.Full : null);
        if (reason is not null)
            Notify(reason.Value, new WideStr(reason == GuildNotice.HasGuild ? Name : name));
        // The client gets a result either way, 1 or 0, besides the notice.
        TellOfGuild(SC_GUILD_APPLY_RESULT, reason is null ? 1 : 0, new WideStr(name));
        if (reason is not null)
            return;
        Notify(GuildNotice.Invited, new WideStr(name)); // whoever asks from the chat sees no list
        guild!.AddApplicant(this);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_CANCEL_APPLY_JOIN)]
    void OnTakeBack(ValueList args)
    {
        var (name, uid) = (args.GetWideStr(1, ""), Object.Text("Uid"));
        // Matched by Uid, so a changed name doesn't matter. It is true only if the guild exists
        // and a request was really removed, which is why the lookups below can't give null.
        var wasThere = World.Guilds.Find(name) is { } guild && guild.Applicants.RemoveAll(applicant => applicant.Uid == uid) > 0;
        TellOfGuild(SC_GUILD_CANCEL_APPLY, wasThere ? 1 : 0, new WideStr(name));
        if (!wasThere)
            return;
        World.Guilds.Find(name)!.Changed();
        World.Guilds.Find(name)!.TellApplicants();
    }

    // Invitations

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_INVITE_JOIN_GUILD)]
    void OnInvite(ValueList args)
    {
        var name = args.GetWideStr(1, "");
        if (GuildWith(GuildPriv.GUILD_PRIV_RATIFY) is not { } guild)
            return;
        // Only World.Players is searched; residents who are away can't be invited.
        var other = World.Players.FirstOrDefault(player => player.Name == name);
        // Success is reported by the same notice as failure. The name shown is the guild's if it
        // is full, otherwise the invited player's.
        Notify(other is null ? GuildNotice.NotThere : other.Guild is not null ? GuildNotice.HasGuild : guild.IsFull ? GuildNotice.Full : GuildNotice.Invited, new WideStr(other is { Guild: null } && guild.IsFull ? guild.Name : name));
        if (other is not { Guild: null } || guild.IsFull)
            return;
        // Nobody sits at a client to accept, so the guild is told to expect this player.
        if (!other.HasClient)
            guild.Expect(other);
        if (other.Hears(this))
            other.Invite(Name, guild);
    }

    void Invite(string by, Guild guild)
    {
        // One invitation is remembered at a time; a newer one replaces it.
        _invitedTo = guild;
        TellOfGuild(SC_GUILD_INVITE_JOIN_GUILD, new WideStr(by), new WideStr(guild.Name));
    }

    /// <summary>The leader of a guild invites the player.</summary>
    [Command("invitation NAME…")]
    static void InviteByLine(Player player, string[] name)
    {
        var guild = player.World.Guilds.Find(string.Join(' ', name)) ?? throw new ArgumentException("there is no such guild");
        // Nothing is tested here, as OnAcceptInvitation checks the player when the answer comes.
        player.Invite(guild.Leader.Name, guild);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_INVITE_JOIN_GUILD_RSP)]
    void OnAcceptInvitation(ValueList args)
    {
        var guild = _invitedTo;
        // Cleared before anything is tested, so an invitation can be answered only once, even if
        // joining fails.
        _invitedTo = null;
        // The guild may have lost all its members since the invitation.
        if (guild is null || guild.Members.Count == 0)
            return;
        // Tested again in full, because OnInvite only saw that the player had no guild, and that
        // may have changed. LetIn then has the last word on room.
        if (WhyNoGuild() is { } reason)
            Notify(reason, new WideStr(Name));
        else if (!guild.LetIn(GuildMember.Of(this)))
            Notify(GuildNotice.Full, new WideStr(guild.Name));
    }

    /// <summary>It goes on under another name.</summary>
    [Deed]
    void RenameInGuild(Renaming renaming) => World.Guilds.Rename(this, renaming.Before);
}
