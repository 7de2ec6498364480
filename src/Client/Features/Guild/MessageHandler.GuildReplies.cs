/*
 * Receives what the server tells of guilds and passes it to the role, the chat or the screen.
 * Messages with a handler of their own are bound by header and sub-message number;
 * OnMsgGuildInfoCallBack is bound to the header alone and serves those listed in GuildListeners.
 * Place 0 of a guild message holds its number and the data starts at 1. After several changes the
 * handlers ask the server for fresh figures instead of working them out. Flags depend on
 * FlagAskedFor, which the request sets and the answer clears.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Client;

public static partial class MessageHandler // what the server tells of guilds
{
    /// <summary>Of the data's messages.</summary>
    const int GuildNotThere = 618206;

    /// <summary>Answers that those who asked read themselves.</summary>
    static readonly Dictionary<SCGuildMsg, Func<CRoleObject, UserDelegate>> GuildListeners = new()
    {
        [SC_GUILD_CREATE_RESULT] = static role => role.createGuildCallBack,
        [SC_GUILD_SEARCH_RESULT] = static role => role.searchGuildCallBack,
        [SC_GUILD_APPLY_RESULT] = static role => role.applyJoinGuildCallBack,
        [SC_GUILD_CANCEL_APPLY] = static role => role.applyQuitGuildCallBack,
        [SC_GUILD_ACCEPT_RESULT] = static role => role.guildAcceptApplyerCallBack,
        [SC_GUILD_REFUSE_RESULT] = static role => role.guildRefuseApplyerCallBack,
        [SC_GUILD_MEMBER_LIST] = static role => role.guildMemberInfoCallBack,
        [SC_GUILD_APPLY_LIST] = static role => role.guildApplyerListCallBack,
        [SC_GUILD_NOTICE_RESULT] = static role => role.guildNoticeModifyCallBack,
        [SC_GUILD_QUIT_RESULT] = static role => role.quitGuildSuccessCallBack,
        [SC_GUILD_FIRE_RESULT] = static role => role.guildFireMemberCallBack,
        [SC_GUILD_PROMOTION] = static role => role.guildMemberUpAndDownPositionCallBack,
        [SC_GUILD_DEMOTION] = static role => role.guildMemberUpAndDownPositionCallBack,
        [SC_GUILD_SHOP_LIST] = static role => role.guildShopListCallBack,
        [SC_GUILD_BUY_ITEM_RESULT] = static role => role.guildBuyShopItemCallBack,
        [SC_GUILD_CAPTAIN_TRANSFER] = static role => role.guildCaptainTransferCallBack,
        [SC_GUILD_LOG_DONATE] = static role => role.guildDonateLogCallBack,
        [SC_GUILD_DECLARATION_RESULT] = static role => role.guildDeclarationCallBack,
    };

    /// <summary>Further handlers name what they are for: [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_LOG)].</summary>
    [Reply(SERVER_CUSTOMMSG_GUILD)]
    static void OnMsgGuildInfoCallBack(int id, ValueList args, object? context)
    {
        var what = (SCGuildMsg)args.GetInt32(0, 0);
        // Numbers without an entry, such as those with handlers of their own, end here. The table
        // holds functions instead of the delegates themselves, so the listeners are looked up on
        // the present role when the answer comes.
        if (ObjectManager.mRole is not { } role || !GuildListeners.TryGetValue(what, out var listeners))
            return;
        // Both texts are stored before the listeners run, so that a listener reading guildInfo
        // finds the new one. That takes a result of 1 at place 1; the text is at 2. For other
        // answers the switch yields an unused "" and changes nothing.
        if (role.guildInfo is { } info && args.GetInt32(1, 0) == 1)
            _ = what switch
            {
                SC_GUILD_NOTICE_RESULT => info.Announcement = args.GetWideStr(2, ""),
                SC_GUILD_DECLARATION_RESULT => info.declaration = args.GetWideStr(2, ""),
                _ => "",
            };
        // Listeners get the whole message and the place to start from, so they read the result at
        // 1 again for themselves.
        listeners(role).ExecuteCalls([args, 1]);
    }

    /// <summary>A line at the side of the screen.</summary>
    static void TellOfGuild(string key, params Args arguments) => SystemText.ShowNoneSystemText(Local(key, arguments), 2);

    /// <summary>A line in the channel of the guild.</summary>
    static void SayInGuild(string text) => ChatModule.SendToChannelBySystem(ChatType.Guild, text, bPMP: true);

    // How the guild stands

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_GUILD_INFO)]
    static void OnGuildInfo(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildInfo([args, 1]);

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_SET_INFO)]
    static void OnGuildSetInfo(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildSetInfo([args, 1]);

    /// <summary>
    /// Two messages share one reader, so their data has to keep the same layout from place 1 on.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_NUM_VALUE)]
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_GUILD_NUM_INFO)]
    static void OnGuildNumbers(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildNumInfo([args, 1]);

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_BUILDING_INFO)]
    static void OnGuildBuildings(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildBuildInfo([args, 1]);

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_LOG)]
    static void OnGuildLog(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildLogList(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_NEW_APPLY)]
    static void OnGuildApplicants(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildApplyState(args.GetInt32(1, 0));

    /// <summary>The answer doesn't say whose flag it is: that of the guild that was asked for last, else the own one.</summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_GUILD_SYSMBOL)]
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_IDENTIFYING_RESULT)]
    static void OnGuildFlag(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        // The name is copied before FlagAskedFor is cleared below; the comparison further down
        // still needs it.
        var (flag, guild) = (args.GetInt32(1, 0), role.FlagAskedFor);
        // Only the answer to a request uses up the name. SC_GUILD_IDENTIFYING_RESULT counts as
        // news of the own flag: it empties the local copy and leaves a pending request its name.
        if (args.GetInt32(0, 0) == (int)SC_GUILD_GUILD_SYSMBOL)
            role.FlagAskedFor = "";
        else
            guild = "";
        // For a member of "Oak" who asked for "Elm", flag 7 goes to the listeners and the own flag
        // stays as it is. Had he asked for "Oak", or for none, 7 would become the own flag.
        if (guild.Length == 0 || guild == role.mstrGuildName)
            role.SetGuildFlag(flag);
        else
            role.guildSysmbolCallback.ExecuteCalls([flag, ""]);
    }

    /// <summary>The guild that was asked for is gone, so its flag won't come either.</summary>
    [Reply(SERVER_CUSTOMMSG_SYSINFO, sub: GuildNotThere)]
    static void OnGuildGone(int id, ValueList args, object? context)
    {
        // Left standing, the name would make the next flag answer count as that of the vanished
        // guild.
        if (ObjectManager.mRole is { } role)
            role.FlagAskedFor = "";
        UIManager.HidePanel(nameof(GuildInfoPanel));
    }

    /// <summary>
    /// With no role the ?. skips the arguments too, so the message isn't even parsed.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_OTHER_GUILD_INFO)]
    static void OnThirdGuild(int id, ValueList args, object? context) => ObjectManager.mRole?.guildThirdInfoCallback.ExecuteCalls([ThirdGuildInfo.Read(args, 1)]);

    /// <summary>
    /// Comes under a header of its own, without a sub-message number in the binding, yet is read
    /// from 1 as well. ToList finishes the reading before the listeners are called, and they share
    /// that one list.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_VIRTUALREC_ADD)]
    static void OnMsgGuildListCallBack(int id, ValueList args, object? context) => ObjectManager.mRole?.guildListItemAddCallbBack.ExecuteCalls([GuildListUnit.ReadAll(args, 1).ToList()]);

    // What changes it

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_DONATE_RESULT)]
    static void OnDonated(int id, ValueList args, object? context)
    {
        // Any result but 1 ends without a word. After a success the guild's info is asked for
        // anew, as nothing but the result is read from this message.
        if (args.GetInt32(1, 0) != 1)
            return;
        TellOfGuild("GuildDonated");
        OnLogicQueryGuildInfo();
    }

    /// <summary>
    /// Place 1 holds the count and the goods follow from 2. The count is held to what is there: a
    /// count of 5 in a message of 6 values gives 4 goods, places 2 to 5, and a negative one gives
    /// none. Math.Max matters for messages of fewer than 2 values: Math.Clamp throws when its upper
    /// bound lies below the lower.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SS_GUILD_TOMOROW_SHOP_LIST)]
    static void OnGoodsOfTomorrow(int id, ValueList args, object? context) =>
        ObjectManager.mRole?.guildTShopListCallBack.ExecuteCalls([Enumerable.Range(2, Math.Clamp(args.GetInt32(1, 0), 0, Math.Max(args.GetCount() - 2, 0))).Select(at => args.GetString(at, "")).ToList()]);

    [Reply(SERVER_CUSTOMMSG_GUILD, SS_GUILD_BUILDING_LEVEL_UP)]
    static void OnBuildingAnswer(int id, ValueList args, object? context)
    {
        var result = (GuildBuildingErr)args.GetInt32(1, 0);
        if (result == GuildBuildingErr.BUILD_LVUP_RET_SUCCESS)
        {
            // Buildings and numbers are asked for only after a success; the line below is shown
            // for failures too.
            OnLogicRequestGuildBuildingInfo();
            AskForNumbers();
        }
        // The name of the enum member is the key of the text, so renaming one in GuildBuildingErr
        // changes which text is looked up. A number without a member gives its digits as key.
        TellOfGuild(result.ToString());
    }

    /// <summary>
    /// The request needs a guild's name; with no role it goes out with an empty one.
    /// </summary>
    static void AskForNumbers() => OnLogicRequestGuildNum(ObjectManager.mRole?.mstrGuildName ?? "");

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_BUILDING_LVUP_BROADCAST)]
    static void OnBuildingRaised(int id, ValueList args, object? context) =>
        ObjectManager.mRole?.OnGuildBuildLvup((GuildBuildingType)args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetInt32(3, 0));

    [Reply(SERVER_CUSTOMMSG_GUILD, SS_GUILD_SIGN_IN_SUC)]
    static void OnSignedIn(int id, ValueList args, object? context)
    {
        ObjectManager.mRole?.ShowGuildSignReward();
        GreetGuild();
    }

    /// <summary>Whoever has signed in says good evening to the others.</summary>
    static void GreetGuild()
    {
        // The setting lists keys of texts, parted by commas, and chance picks one. Split returns
        // at least one part, so there is something to pick from; the index stays in range as long
        // as Chance.Range leaves out its upper end.
        var greetings = GameConfigManager.GetStrVal("GuildSignText").Split(',');
        var text = Local(greetings[Chance.Range(0, greetings.Length)], ObjectManager.mRole?.Name ?? "");
        // The text is drawn once and used for both calls, so the player's own chat shows the same
        // greeting that the guild gets.
        ChatModule.SendToChannel(ChatType.Guild, text);
        ChatModule.SendSelf(ChatType.Guild, partner: "", text);
    }

    [Reply(SERVER_CUSTOMMSG_GUILD, SS_GUILD_CHANGE_GUILD_SYSMBOL)]
    static void OnFlagChanged(int id, ValueList args, object? context)
    {
        if (args.GetInt32(1, 0) != 1)
            return;
        AskForNumbers();
        TellOfGuild("GuildModiShortNameSucc");
    }

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_SKILL_LIST)]
    static void OnGuildSkills(int id, ValueList args, object? context) => ObjectManager.mRole?.SetGuildSkillInfo(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_SKILL_OPERATE_RET)]
    static void OnGuildSkillRaised(int id, ValueList args, object? context)
    {
        if (args.GetInt32(1, 0) != 1)
            return;
        var skill = args.GetInt32(2, 0);
        // Place 2 names the skill and 3 brings its new value. The role is updated first, then the
        // guild's numbers are asked for.
        ObjectManager.mRole?.OnGuildSKillChange(skill, args.GetInt32(3, 0));
        AskForNumbers();
        // The skill's number also serves as the key to its name among the PassiveSkillName texts.
        TellOfGuild("306", GetString(skill, StringType.PassiveSkillName));
    }

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_SALARY_INFO)]
    static void OnSalaryInfo(int id, ValueList args, object? context) => ObjectManager.mRole?.OnGuildSalaryCount(args.GetInt32(1, 0), args.GetInt32(2, 0));

    /// <summary>
    /// Up to two awards, at places 1 and 2. One that is 0 or missing is left out: 501 and 0 show
    /// just what 501 converts to.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_SALARY_TAKE_SUC)]
    static void OnSalaryTaken(int id, ValueList args, object? context) =>
        RewardPanel.ShowAward(bTask: false, "", [.. new[] { args.GetInt32(1, 0), args.GetInt32(2, 0) }.Where(static award => award > 0).SelectMany(static award => UtilsItem.ConvertToList(award, 1, 1, 1, 1))]);

    // What goes round

    /// <summary>Somebody has founded a guild: whoever reads it can ask to join.</summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_CREATED_BORADCAST)]
    static void OnGuildFounded(int id, ValueList args, object? context)
    {
        // The order is the founder's name at 1, his VIP value at 2 and the guild at 3. The guild
        // is used twice, in the news and in the link, where it tells whom to ask.
        var guild = args.GetWideStr(3, "");
        var news = Local("286", ChatModule.GenerateVipName(args.GetInt32(2, 0), args.GetWideStr(1, "")), guild);
        // The "{0}" is added after Local has filled in its own places, so it is still there for
        // AddUrl to put the link text into.
        ChatModule.AddUrl(UrlAddWay.AddToChatPanel, ChatUrl.UrlType.JoinGuild, news + "{0}", ChatModule.GenerateUrl([(int)ChatUrl.UrlType.JoinGuild, guild]), Local("287"), JoinColor, ChatType.World);
    }

    internal const string JoinColor = TextColors.Link;

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_DECLARATION_BROADCAST)]
    static void OnDeclarationChanged(int id, ValueList args, object? context) => SayInGuild(Local("429", args.GetWideStr(1, "")));

    /// <summary>
    /// Place 1 selects the text and what follows from 2 fills it: a message of 5 values gives
    /// places 2, 3 and 4. Math.Max keeps the count from going below zero, at which Enumerable.Range
    /// throws.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_SYSTEM_INFO)]
    static void OnGuildSystemInfo(int id, ValueList args, object? context) =>
        SayInGuild(CRoleObject.ParseGuildCommonInfo(args.GetInt32(1, 0), [.. Enumerable.Range(2, Math.Max(args.GetCount() - 2, 0)).Select(at => UtilTools.GetVarList(args, at))]));

    [Reply(SERVER_CUSTOMMSG_GUILD, SC_GUILD_INVITE_JOIN_GUILD)]
    static void OnInvitedToGuild(int id, ValueList args, object? context)
    {
        // Passed to the prompt as okParam, so that a later invitation can recognise a prompt of
        // this kind on the screen.
        const string isInvitation = "GuildInvitation";
        if (ObjectManager.mRole is not { } invited || invited.IsJionGuild())
            return;
        var question = Local("AgreeInviteGuild", args.GetWideStr(1, ""), args.GetWideStr(2, ""));
        // With a question from "Oak" open and "Elm" inviting next, a yes to the old text would
        // count for "Elm"; so the new question is asked at once. With another prompt, or none, it
        // goes to Notices.Ask, along with a check that the player still has no guild.
        if (SystemPrompt.Current is { okParam: isInvitation })
            Notices.AskNow(Ask); // a yes names no guild: the server takes it for the last
        else
            Notices.Ask(NoticeKind.Asked, Ask, static () => ObjectManager.mRole?.IsJionGuild() == false);

        void Ask() => SystemPrompt.ShowMsgBox("GuildTitle", question, PromptType.Style.CANCEL_OK, static _ =>
        {
            // Checked when the player says yes, not when the invitation comes, since things may
            // change while the question waits. A closed guild function gives a line instead, and
            // the yes is sent only if CheckQuitCD allows it.
            if (ObjectManager.mRole?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_GUILD_FUNCTION, showTip: false) == false)
                TellOfGuild("862");
            else if (CRoleObject.CheckQuitCD())
                OnLogicAgreeInviteGuild();
        }, isInvitation, sureText: "573");
    }

    // Another leader

    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_STATE)]
    static void OnImpeachment(int id, ValueList args, object? context) => ObjectManager.mRole?.SetImpeachState(args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetInt32(3, 0));

    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_PROGRESS)]
    static void OnImpeachmentGoesOn(int id, ValueList args, object? context) =>
        ObjectManager.mRole?.SetImpeachProgress(args.GetWideStr(1, ""), args.GetWideStr(2, ""), args.GetInt32(3, 0), args.GetInt32(4, 0), args.GetInt32(5, 0));

    /// <summary>
    /// These answers are told apart by their number alone, so place 0 selects the text. The last
    /// arm stands for GUILD_IMPEACH_RETURN_NO_PRIV: a further message bound here without an arm of
    /// its own would be reported as a missing right.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_BE_NOT)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_THIS)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_CAPTAIN_OL)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_MEMBER_NOT)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_START_SUCCEED)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_POLL_REPEAT)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_POLL_SUCCEED)]
    [Reply(SERVER_CUSTOMMSG_GUILD, GUILD_IMPEACH_RETURN_NO_PRIV)]
    static void OnImpeachmentAnswer(int id, ValueList args, object? context) => TellOfGuild((SCGuildMsg)args.GetInt32(0, 0) switch
    {
        GUILD_IMPEACH_RETURN_BE_NOT => "104",
        GUILD_IMPEACH_RETURN_THIS => "105",
        GUILD_IMPEACH_RETURN_CAPTAIN_OL => "106",
        GUILD_IMPEACH_RETURN_MEMBER_NOT => "107",
        GUILD_IMPEACH_RETURN_START_SUCCEED => "108",
        GUILD_IMPEACH_RETURN_POLL_REPEAT => "109",
        GUILD_IMPEACH_RETURN_POLL_SUCCEED => "110",
        _ => "GuildImpeachNoRight",
    });
}
