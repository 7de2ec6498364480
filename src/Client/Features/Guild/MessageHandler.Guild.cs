/*
 * Turns what a player wants from guilds into messages to the server. The public methods pass a
 * sub-message number and their arguments to AskGuild, which sends them under the guild header. The
 * bool they return comes from GameCommand.SendCustom and says nothing of the server's verdict,
 * which arrives later in the reply handlers of this class. One piece of state is kept on the way:
 * the name of the guild whose flag was asked for, which the handler of the answer needs.
 */
using static Vela.Client.MessageDefine.CSGuildMsg;

namespace Vela.Client;

public static partial class MessageHandler // what members, and those who would like to be some, ask of a guild
{
    /// <summary>
    /// The sub-message number goes first and the arguments follow in the order given, so page 2 of
    /// the list leaves as [CS_GUILD_GUILD_LIST, 2]. No names are sent along: position alone tells
    /// the arguments apart.
    /// </summary>
    static bool AskGuild(CSGuildMsg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)what, .. arguments]);

    // To find one

    /// <param name="icon">The flag, see <see cref="CRoleObject.GetGuildIcon"/>.</param>
    public static bool OnLogicCreateGuild(string name, int icon, string declaration) => AskGuild(CS_GUILD_CREATE, new WideStr(name), icon, new WideStr(declaration));
    /// <param name="page">From 0 on; each has 15 guilds.</param>
    public static bool OnLogicQueryGuildList(int page) => AskGuild(CS_GUILD_GUILD_LIST, page);
    /// <summary>
    /// Names and texts go out as WideStr, wrapped either here or by the caller; keep to that in new
    /// requests.
    /// </summary>
    public static bool OnLogicSearchGuildListByName(WideStr name) => AskGuild(CS_GUILD_SEARCH, name);
    public static bool OnLogicThirdGuildInfo(string guild) => AskGuild(CS_GUILD_GET_OTHER_GUILD_INFO, new WideStr(guild));
    public static bool OnLogicApplyGuildByName(string guild) => AskGuild(CS_GUILD_APPLY_JOIN, new WideStr(guild));
    public static bool OnLogicCancelApplyGuildByName(WideStr guild) => AskGuild(CS_GUILD_CANCEL_APPLY_JOIN, guild);
    public static bool OnLogicRequestGuildOneKeyApply() => AskGuild(CS_GUILD_ONE_KEY_APPLY_JOIN);
    public static bool OnLogicInviteGuild(string player) => AskGuild(CS_GUILD_INVITE_JOIN_GUILD, new WideStr(player));
    /// <summary>Yes to the last invitation.</summary>
    public static bool OnLogicAgreeInviteGuild() => AskGuild(CS_GUILD_INVITE_JOIN_GUILD_RSP);

    // About it

    public static bool OnLogicQueryGuildInfo() => AskGuild(CS_GUILD_GUILD_INFO);
    /// <summary>
    /// The answer isn't read in this class: it goes through GuildListeners to
    /// guildMemberInfoCallBack, so whoever wants the members has to listen there.
    /// </summary>
    public static bool OnLogicQueryGuildMember() => AskGuild(CS_GUILD_MEMBER_LIST);
    public static bool OnLogicQueryGuildApplyMember() => AskGuild(CS_GUILD_APPLY_LIST);
    /// <param name="type">A <see cref="GuildLogType"/>.</param>
    public static bool OnLogicQueryGuildLog(int type) => AskGuild(CS_GUILD_LOG, type);
    public static bool OnLogicQueryGuildDonateLog() => AskGuild(CS_GUILD_LOG_DONATE);
    public static bool OnLogicRequestGuildNum(string guild) => AskGuild(CS_GUILD_GET_GUILD_NUM, new WideStr(guild));
    public static bool OnLogicRequestGuildBuildingInfo() => AskGuild(CS_GUILD_GET_GUILD_BUILDING);
    public static bool OnLogicRequestGuildSetInfo() => AskGuild(CS_GUILD_GET_GUILD_SET_INFO);

    /// <summary>Asks for a guild's flag.</summary>
    public static bool OnLogicRequestGuildShortName(string guild)
    {
        // Noted before sending, because the answer brings a flag without a name and OnGuildFlag
        // looks here to learn whose it is. There is room for one name, so a later request replaces
        // it.
        if (ObjectManager.mRole is { } role)
            role.FlagAskedFor = guild;
        return AskGuild(CS_GUILD_GET_GUILD_SYSMBOL, new WideStr(guild));
    }

    // To lead it

    public static bool OnLogicAcceptApplyMember(WideStr player) => AskGuild(CS_GUILD_ACCEPT_APPLY, player);
    public static bool OnLogicRefuseApplyMember(WideStr player) => AskGuild(CS_GUILD_REFUSE_APPLY, player);
    /// <summary>
    /// Four ints in a row, so the compiler won't notice a swap: (1, 30, 80, 5000) means agreement
    /// 1, levels 30 to 80 and power from 5000. Nothing checks here that the lowest level is below
    /// the highest.
    /// </summary>
    public static bool OnLogicSetAutoGuildMember(int agrees, int lowestLevel, int highestLevel, int lowestPower) => AskGuild(CS_GUILD_AUTO_AGREE, agrees, lowestLevel, highestLevel, lowestPower);
    public static bool OnLogicModifyGuildNotice(string notice) => AskGuild(CS_GUILD_NOTICE, new WideStr(notice));
    public static bool OnLogicQueryModifyGuildDeclaration(string declaration) => AskGuild(CS_GUILD_DECLARATION, new WideStr(declaration));
    public static bool OnLogicChangeGuildIdentifying(int icon) => AskGuild(CS_GUILD_CHANGE_IDENTIFYING, icon);
    /// <param name="position">A <see cref="GuildPosition"/>.</param>
    public static bool OnLogicUpJobGuildMember(WideStr member, int position) => AskGuild(CS_GUILD_PROMOTION, member, position);
    /// <summary>
    /// Sends the position as given, just as a promotion does; the answers to both end at the same
    /// listeners, guildMemberUpAndDownPositionCallBack.
    /// </summary>
    public static bool OnLogicDownJobGuildMember(WideStr member, int position) => AskGuild(CS_GUILD_DEMOTION, member, position);
    public static bool OnLogicKickedOutGuildMember(WideStr member) => AskGuild(CS_GUILD_FIRE, member);
    public static bool OnLogicHandOverLeader(WideStr member) => AskGuild(CS_GUILD_CAPTAIN_TRANSFER, member);
    public static bool OnLogicLeaveGuild() => AskGuild(CS_GUILD_QUIT);
    public static bool OnLogicRequestGuildDismiss() => AskGuild(CS_GUILD_DISMISS);
    /// <summary>A call for members has gone out: the next one has to wait.</summary>
    public static bool OnLogicRecruitSend() => AskGuild(CS_GUILD_SEND_RECRUIT_INFO);
    /// <param name="titles">By <see cref="GuildPosition"/>; empty ones have the usual name.</param>
    public static bool OnLogicEditPosition(string[] titles) => AskGuild(CS_GUILD_EDIT_POSITION, [.. titles.Select(static title => new WideStr(title))]);

    public static bool OnLogicRequestGuildRename(string name)
    {
        // The result is kept instead of returned at once, since the guild's info has to be asked
        // for after the rename, not before it.
        var isSent = AskGuild(CS_GUILD_CHANGE_NAME, new WideStr(name));
        // The query stands left of && so that it goes out even when the rename returned false; the
        // other way round it would be skipped. True needs both.
        return OnLogicQueryGuildInfo() && isSent;
    }

    /// <summary>
    /// The impeachment requests take no arguments: neither the guild nor its leader is named.
    /// </summary>
    public static bool OnLogicGuildImpeachSteta() => AskGuild(CS_GUILD_IMPEACH_STATE);
    public static bool OnLogicGuildImpeachStart() => AskGuild(CS_GUILD_IMPEACH_START);
    public static bool OnLogicGuildImpeachProgress() => AskGuild(CS_GUILD_IMPEACH_PROGRESS);
    public static bool OnLogicGuildImpeachRespond() => AskGuild(CS_GUILD_IMPEACH_RESPOND);
}
