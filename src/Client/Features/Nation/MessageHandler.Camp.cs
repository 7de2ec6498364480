/*
 * Carries requests about the camps and their offices to the server and hands the replies to the
 * role. Each request is a custom message that begins with the number of a sub-command, followed by
 * its values; AskCamps and AskOffices put that number in front, and the two messages under Posts
 * do it themselves. Requests return nothing: answers arrive as messages of their own at the two
 * Reply methods, which choose a method of the role by the first value. A new request with an
 * answer therefore needs both a sender and a case.
 */
using static Vela.Client.MessageDefine.C2S_Nation_SubMsg;
using static Vela.Client.MessageDefine.CSNationOfficialModuleMsg;
using static Vela.Client.MessageDefine.SCNationOfficialMsg;

namespace Vela.Client;

public static partial class MessageHandler // the two camps and their offices
{
    /// <summary>Posts and notices share a command with the battles of guilds, which has no name of its own.</summary>
    const int Posts = 283;

    // The camps

    static void AskCamps(C2S_Nation_SubMsg what, params Args more) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMSG_NATION, [(int)what, .. more]);

    /// <summary>Asks how the camps stand.</summary>
    public static void OnLogicQueryCamp() => AskCamps(C2S_NATION_SUBMSG_CAMP_VALUE);
    /// <summary>Asks which camps can be chosen.</summary>
    public static void OnLogicQueryCampChoose() => AskCamps(C2S_NATION_SUBMSG_CAMP_SELECT);
    /// <param name="type">A row of <see cref="CampGiftData"/>.</param>
    public static void OnLogicSendCampGift(int type) => AskCamps(C2S_NATION_SUBMSG_CAMP_GIFT_OPEN, type);
    public static void OnLogicAcceptCampGift() => AskCamps(C2S_NATION_SUBMSG_CAMP_GIFT_ACCEPT);

    /// <summary>
    /// Receives what the server sends under the camps' command. The attribute ties the method to
    /// that command; the senders above don't call it.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_NATION)]
    static void OnMsgNationInfo(int id, ValueList args, object? context)
    {
        // The role keeps the answers, so a message that comes while there is none is dropped and
        // not kept for later.
        if (ObjectManager.mRole is not { } role)
            return;
        // The first value names the kind of reply. A number without a case is passed over in
        // silence.
        switch ((S2C_Nation_SubMsg)args.GetInt32(0, 0))
        {
            // The 1 is where the reply's own values begin, since place 0 holds the sub-command: of
            // [kind, a, b] the role reads from a on.
            case S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_VALUE: role.OnMsgCampValue(args, 1); break;
            case S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_SELECT: role.OnMsgCampChoose(args, 1); break;
            case S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_GIFT_DATA: role.OnMsgCampReward(args, 1); break;
            case S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_GIFT_GAVE: role.OnMsgAcceptCampRewardSuccess(args, 1); break;
            case S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_GIFT_THANKS: role.OnMsgThankGuild(args, 1); break;
        }
    }

    // The offices

    static void AskOffices(CSNationOfficialModuleMsg what, params Args more) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, [(int)what, .. more]);

    public static void OnLogicLookupApply() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_apply);
    public static void OnLogicApply() => AskOffices(CS_NATION_OFFICIAL_MODULE_apply);
    /// <summary>
    /// The candidate is named by his name, not by his place in the list. Names and free texts go
    /// through WideStr.Make throughout this class.
    /// </summary>
    public static void OnLogicVoteSelection(string name) => AskOffices(CS_NATION_OFFICIAL_MODULE_vote, WideStr.Make(name));
    /// <summary>
    /// The sub-command says more than the name: this is the king's grant, and OnLogicKingSkill2
    /// starts the country's fate. Each has a lookup of its own for its state.
    /// </summary>
    public static void OnLogicKingSkill1() => AskOffices(CS_NATION_OFFICIAL_MODULE_king_grant);
    public static void OnLogicHelpFlag(int place) => AskOffices(CS_NATION_OFFICIAL_MODULE_HELP_FLAG, place);
    public static void OnLogicLoopupCampInfo() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_state);
    /// <summary>
    /// Takes an office away by the holder's name, through the offices' command. OnLogicAppoint with
    /// an empty name does it by the number of the post, through Posts.
    /// </summary>
    public static void OnLogicRemoveOfficial(string name) => AskOffices(CS_NATION_OFFICIAL_MODULE_remove_appoint, WideStr.Make(name));
    public static void OnLogicLoopupKingSkill1State() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_grant_state);
    /// <summary>
    /// Asks about the role's own application, where OnLogicLookupApply asks for the applications as
    /// such. CampSelectionPanel sends both when it opens.
    /// </summary>
    public static void OnLogicLoopupApplyState() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_self_apply_state);
    public static void OnLogicKingSkill2() => AskOffices(CS_NATION_OFFICIAL_MODULE_start_country_fate);
    public static void OnLogicLoopupKingSkill2State() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_country_fate_state);
    public static void OnLogicLoopupOfficialNotice() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_official_notice);
    /// <summary>
    /// Not the same text as in OnLogicNotice, which sets a motto under Posts: the two have
    /// different commands and sub-commands.
    /// </summary>
    public static void OnLogicEditOfficialNotice(string content) => AskOffices(CS_NATION_OFFICIAL_MODULE_edit_official_notice, WideStr.Make(content));
    public static void OnLogicOfficialHistory() => AskOffices(CS_NATION_OFFICIAL_MODULE_lookup_official_opt_log);
    public static void OnLogicGetAuthority() => AskOffices(CS_NATION_OFFICIAL_MODULE_GET_AUTHORITY);
    public static void OnLogicOpenActivity(int activityId) => AskOffices(CS_NATION_OFFICIAL_MODULE_OPEN_ACTIVITY, activityId);
    public static void OnLogicQueryActivity() => AskOffices(CS_NATION_OFFICIAL_MODULE_QUERY_ACTIVITY);
    public static void OnLogicQueryOfficialCd() => AskOffices(CS_NATION_OFFICIAL_MODULE_QUERY_APPOINT_CD);

    /// <summary>What the officials may do: a list of its own, of posts and their rights.</summary>
    public static void OnLogicSetAuthority(Dictionary<ENationOfficialType, long> authorityDic)
    {
        var rights = ValueList.Get();
        // Writes pairs, the post as 32 bits and its right as 64. Two posts give four values: post,
        // right, post, right. Order and widths are the message's format, so neither can change on
        // this side alone.
        foreach (var (post, right) in authorityDic)
        {
            rights.AddInt32((int)post);
            rights.AddInt64(right);
        }
        // The list is released only after the send has returned; given back earlier, it could be
        // reused before the message is built from it.
        AskOffices(CS_NATION_OFFICIAL_MODULE_SET_AUTHORITY, rights);
        rights.Release();
    }

    /// <summary>Gives somebody an office; an empty name takes it from whoever has it.</summary>
    public static void OnLogicAppoint(string name, int pos) => GameCommand.SendCustom(Posts, [(int)C2S_Battle_Sub_Msg.MSG2_CS_GUILD_NATION_POSITION_APPOINT, pos, WideStr.Make(name)]);
    /// <summary>
    /// Carries no post number, unlike OnLogicAppoint, whose values are the post first and then the
    /// name.
    /// </summary>
    public static void OnLogicNotice(string notice) => GameCommand.SendCustom(Posts, [(int)C2S_Battle_Sub_Msg.MSG2_CS_GUILD_NATION_MOTTO_SET, WideStr.Make(notice)]);

    /// <summary>
    /// Receives the offices' replies in the same way as OnMsgNationInfo does the camps': nothing
    /// without a role, the kind at place 0, its values from place 1.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_NATION_OFFICIAL_MODULE)]
    static void OnMsgCampInfoCallBack(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((SCNationOfficialMsg)args.GetInt32(0, 0))
        {
            case SC_NATION_OFFICIAL_MODULE_apply_info: role.OnMsgRefreshApplyers(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_apply_result: role.OnMsgApplyCallBack(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_appoint_info: role.OnMsgOfficialInfoCallBack(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_state_info: role.OnMsgSelectionStateCallBack(args, 1); break;
            // The reply on the role's own application; the result of applying comes separately as
            // apply_result, with a method of its own.
            case SC_NATION_OFFICIAL_MODULE_self_apply_state: role.OnMsgApplySelectionCallBack(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_vote_result: role.OnMsgVoteCallBack(args, 1); break;
            // The start of the country's fate is handled under the name of a transport broadcast.
            case SC_NATION_OFFICIAL_MODULE_country_fate_start_cast: role.OnMsgTransportBroadcastCallBack(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_official_notice: role.OnMsgOfficialNotice(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_GET_AUTHORITY: role.OnMsgAuthority(args, 1); break;
            // This and the next two are different replies about activities, each with its own
            // reader. CURRENT_ACTIVITY is the one that goes to OnMsgAllCampActivity, not
            // LIST_ACTIVITY.
            case SC_NATION_OFFICIAL_MODULE_New_ACTIVITY: role.OnMsgCampActivity(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_CURRENT_ACTIVITY: role.OnMsgAllCampActivity(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_LIST_ACTIVITY: role.OnMsgCampActivityList(args, 1); break;
            case SC_NATION_OFFICIAL_MODULE_APPOINT_CD: role.OnMsgOfferCD(args, 1); break;
        }
    }
}
