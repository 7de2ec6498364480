/*
 * Sends the player's team wishes to the server and acts on what the server tells about teams. Most
 * senders go through SendTeam, which puts the number of the message first; invitations,
 * applications and their answers have headers of their own. Two Reply methods serve the same
 * command and switch on the number at place 0, each passing over what it has no case for. What
 * arrives goes on to the role or to a panel, and questions wait in Notices with a condition that
 * says whether they still make sense.
 */
namespace Vela.Client;

public static partial class MessageHandler // teams
{
    /// <summary>A team for two, which doesn't look for others.</summary>
    public const int CoupleTarget = 202;

    // What the player wants

    /// <param name="typeId">What the team is for, a row of <see cref="TeamTypeData"/>; 0 for nothing special.</param>
    public static bool OnLogicTeamCreate(int typeId) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE, typeId);
    public static bool OnLogicTeamRemoveMember(string name) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_KICKOUT, WideStr.Make(name));
    public static bool OnLogicTeamDestroy() => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY);
    public static bool OnLogicTeamLeave() => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_LEAVE);
    public static bool OnLogicTeamSetLeader(string name) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CHANGE_CAPTAIN, WideStr.Make(name));

    /// <param name="state">1: whoever wants to join is let in without a question.</param>
    public static bool OnLogicTeamAutoJoin(int state) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_AUTO_JOIN, state);
    /// <summary>
    /// A message with the same number comes in at ShowTeamInfo, which gives it to the role to read
    /// the target from.
    /// </summary>
    public static bool OnLogicTeamInfo() => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO);
    public static bool OnLogicTeamSetObjectID(int typeId) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_OBJECT_ID, typeId);
    public static bool OnLogicTeamSetLevelLimit(int lowest, int highest) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_LIMIT_LEVEL, lowest, highest);

    /// <summary>Has the server look for a team, or for members of the role's own.</summary>
    /// <param name="state">1 begins, 0 ends it.</param>
    public static bool OnLogicTeamAutoMatch(int state, int typeId) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH, state, typeId);
    /// <summary>
    /// The list comes in under the same number and is shown only if TeamPanel is open by then.
    /// </summary>
    public static bool OnLogicTeamGetList(int typeId) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_LIST, typeId);
    public static bool OnLogicTeamMatchTeamInfo() => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_MATCH_TEAM_INFO);

    /// <param name="state">1: the role follows its leader.</param>
    public static bool OnLogicTeamSetFollow(int state) => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_SET_TEAM_FOLLOW, state);
    public static bool OnLogicTeamGetRecommand() => SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQUEST_RECOMMAND_LIST);

    public static bool OnLogicTeamInvite(string name) => SendTeamRequest(TeamRequestType.InviteTeam, name);

    /// <summary>Asks the leader of another team to be let in.</summary>
    internal static bool OnLogicTeamApply(string leader) => SendTeamRequest(TeamRequestType.JoinTeam, leader);

    /// <summary>
    /// Both directions share this header and differ only in the type: 1 asks to join the named
    /// leader's team, 2 invites the named player.
    /// </summary>
    static bool SendTeamRequest(TeamRequestType type, string name) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST, [(int)type, WideStr.Make(name)]);

    /// <param name="type">A <see cref="TeamRequestType"/>.</param>
    /// <param name="state">1 agrees.</param>
    public static bool OnLogicTeamRequestAnswer(int type, string name, int state) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_ANSWER, [type, WideStr.Make(name), state]);

    /// <summary>
    /// The arguments follow the number in the order given: OnLogicTeamSetLevelLimit(10, 60) sends
    /// the number, 10, 60.
    /// </summary>
    internal static bool SendTeam(SubTeamMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAM, [(int)message, .. arguments]);

    // What the server tells. Each handler takes its own messages of the command.

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TEAM, 0)]
    static void on_confirm_invite_team(int id, ValueList args, object? context)
    {
        switch ((SubTeamMsg)args.GetInt32(0, 0))
        {
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQ_ADD_TEAM:
                // Place 1 is the TeamRequestType, which decides the list the player waits in. Sex
                // and job stand after power here, unlike in ReadPlayers.
                ObjectManager.mRole?.TeamReqAdd(args.GetInt32(1, 0), new()
                {
                    name = args.GetWideStr(2, ""), level = args.GetInt32(3, 0), power = args.GetInt32(4, 0), sex = args.GetInt32(5, 0), job = args.GetInt32(6, 0),
                });
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQUEST_RECOMMAND_LIST:
                // Players recommended after the panel was closed are dropped.
                if (UIManager.GetPanelScript<TeamInviteListPanel>() is { isShowing: true } panel)
                    panel.ShowRecommandList(ReadPlayers(args));
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_FULL_FOR_INS:
                // Leads to a question only for a leader in a normal scene whose team has a target
                // of 1 or more.
                ObjectManager.mRole?.OnTeamMemberChanged(null);
                break;
        }
    }

    /// <summary>
    /// Starts at 1 to skip the number of the message. The reads happen in the order written, so
    /// these assignments follow the order of the values in the message; moving one would put values
    /// into the wrong fields.
    /// </summary>
    static List<MemeberInfo> ReadPlayers(ValueList args) => new ValueReader(args, first: 1).Rows(static player => new MemeberInfo
    {
        name = player.WideText(), level = player.Int(), job = player.Int(), sex = player.Int(), power = player.Int(), headIcon = player.Text(),
    });

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TEAM, 1)]
    static void ShowTeamInfo(int id, ValueList args, object? context)
    {
        switch ((SubTeamMsg)args.GetInt32(0, 0))
        {
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE:
                ShowMyTeam();
                CallForCompanions(args.GetInt32(1, 0));
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_JOIN_TEAM_RESULT:
                ShowMyTeam();
                // The chat is closed after joining, whether or not ShowMyTeam opened a panel.
                if (UIManager.HasPanel<ChatPanel>())
                    UIManager.HidePanel(nameof(ChatPanel));
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO:
                ObjectManager.mRole?.ShowTeamInfo(id, args, context);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_OBJECT_ID:
                AskToStay(args.GetInt32(1, 0));
                break;
            // Both carry teams for the same panel; ShowTeamDetailInfo looks at the number again to
            // tell them apart.
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_LIST or SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_MATCH_TEAM_INFO:
                ShowTeamDetailInfo(args);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CONVENE:
                AskToCome();
                break;
        }
    }

    static void ShowMyTeam()
    {
        // Neither opens a second panel nor disturbs a role in the team arena.
        if (!UIManager.HasPanel<MyTeamPanel>() && ObjectManager.mRole is not { IsInTeamArena: true })
            UIManager.CreatePanel<MyTeamPanel>();
    }

    static void CallForCompanions(int target)
    {
        const int mostLevel = 600;
        // No call goes out for a team without a target, for a couple, or for a target without a
        // row. The "{0}" is added after Local has done its formatting, so it stays in the chat
        // text as it is.
        if (target is not (0 or CoupleTarget) && TeamTypeData.GetTpl(target) is { } row)
            ChatModule.AddTeamChat(Local(row.InviteStr.ToString(), GetString(target, StringType.TeamSubName), row.LimitLevel, mostLevel) + "{0}", ChatType.TeamInvite);
    }

    /// <summary>The leader has given the team another target: whoever doesn't like it may go.</summary>
    static void AskToStay(int target)
    {
        // The leader isn't asked. HasLeader goes along as the condition, as the role may have left
        // the team or come to lead it before the question is shown.
        if (TeamTypeData.GetTpl(target) is not null && ObjectManager.mRole is { } role && !role.MyselfIsTeamLeader())
            Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("", Local("571", GetString(target, StringType.TeamSubName)), PromptType.Style.CANCEL_OK,
                static _ => OnLogicTeamLeave(), sureText: "572", cancelText: "Cancel"), HasLeader);
    }

    static void AskToCome()
    {
        // Checked now and again by Notices, for the same reason as in AskToStay. Agreeing has the
        // main panel act on the leader's position, if role and panel are still there.
        if (HasLeader())
            Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox("LeaderSummon", Local("LeaderSummonDes"), PromptType.Style.CANCEL_OK,
                static _ => ObjectManager.mRole?.mPlayerMainPanel.Alive()?.TeamLeaderPosChanged(null)), HasLeader);
    }

    /// <summary>
    /// True only for a member who doesn't lead. Without a role, or when the role isn't in the
    /// team's record, it is false.
    /// </summary>
    static bool HasLeader() => ObjectManager.mRole is { } role && role.QueryMemByName(role.Name) is { IsLeader: false };

    static void ShowTeamDetailInfo(ValueList args)
    {
        // The teams begin behind the number of the message.
        const int first = 1;
        if (UIManager.GetPanelScript<TeamPanel>() is not { isShowing: true } panel)
            return;
        // The number picks the reader: the asked-for list goes to ShowTeamList, and what is told
        // about matching to ShowTeamLeaderAndMemeberNum.
        if (args.GetInt32(0, 0) == (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_LIST)
            panel.ShowTeamList(args, first);
        else
            panel.ShowTeamLeaderAndMemeberNum(args, first);
    }
}
