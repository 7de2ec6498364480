/*
 * Carries the traffic of the chaos battle: requests leave through SendChaos, and
 * OnMsgChaosCallBack hands each reply to the role. The two directions share _refusesChaos, which
 * remembers a "no" so that a match which starts in spite of it is cancelled at once. The apply
 * type is kept on the role from the request on, because a cancellation has to name it again.
 */
using static Vela.Client.MessageDefine.C2S_Sub_Match_Msg;
using static Vela.Client.MessageDefine.S2C_Sub_Match_Msg;

namespace Vela.Client;

public static partial class MessageHandler // the chaos battle: teams of three against each other and against bosses
{
    /// <summary>
    /// Puts the sub-message before its arguments in one list and returns what SendCustom returns.
    /// </summary>
    static bool SendChaos(C2S_Sub_Match_Msg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CHAOS_BATTLE, [(int)what, .. arguments]);

    /// <summary>The player's answer to the last question was no.</summary>
    static bool _refusesChaos;

    public static void OnMatchChaos(DesperateApplyType type)
    {
        // A new application overrides an earlier "no", which would otherwise cancel this match as
        // soon as it succeeds.
        _refusesChaos = false;
        SendChaos(C2S_SUB_MSG_REQUEST_APPLY, (int)type);
        if (ObjectManager.mRole is { } role)
            role.desperateApplyType = type;
    }

    /// <summary>
    /// Names the type stored by OnMatchChaos. Without a role the team type is sent.
    /// </summary>
    public static void OnCancelMatchChaos() => SendChaos(C2S_SUB_MSG_CANCE_APPLY, (int)(ObjectManager.mRole?.desperateApplyType ?? DesperateApplyType.CHAOS_APPLY_TYPE_TEAM));
    /// <summary>Whether the player goes with the team.</summary>
    public static void OnTeamMemberAgreeChaos(MemberAgreeStatus answer)
    {
        // A "yes" clears the mark as well, so the latest answer counts.
        _refusesChaos = answer == MemberAgreeStatus.MEMBER_AGREE_STATUS_NO;
        SendChaos(C2S_SUB_MSG_AGREE_APPLY, (int)answer);
    }

    /// <summary>Asks whether all of the team are ready for the battle.</summary>
    public static bool OnCheckTeamMemberState() => SendChaos(C2S_SUB_MSG_CHECK_TEAMMATE_STATUS);
    public static void OnExitChaos() => SendChaos(C2S_SUB_MSG_REQUEST_LEAVE_ROOM);
    public static void OnChaosBattleCallHelp(ChaosBattleHelpType kind) => SendChaos(C2S_SUB_MSG_REQUEST_HELP, (int)kind);
    public static void OnRequestChaosRankInfo() => SendChaos(C2S_SUB_MSG_REQUEST_RANK);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY)]
    static void OnMsgChaosCallBack(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        var rest = new ValueReader(args, 1);
        switch ((S2C_Sub_Match_Msg)args.GetInt32(0, 0))
        {
            case S2C_SUB_MSG_APPLY_SUCCESS:
                role.OnChaosMatchStarted();
                // Example: the player refuses, which sets the mark, and then APPLY_SUCCESS
                // arrives. The role first handles the start, then the cancel request goes out. The
                // mark stays set until the next question, application or "yes".
                if (_refusesChaos)
                    OnCancelMatchChaos(); // the last one has agreed before the server heard of it
                break;
            case S2C_SUB_MSG_APPLY_CANCE: role.OnChaosMatchEnded(); break;
            case S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY:
                // The player hasn't answered this question yet, so a "no" to the one before must
                // not count.
                _refusesChaos = false;
                role.OnChaosMatchReady();
                break;
            // The reader moves on with each read, and C# evaluates arguments from left to right:
            // the name precedes the status in the message.
            case S2C_SUB_MSG_APPLY_RESPONSE_MEMBER_STATUS: role.OnChaosMatchMemberStateCallBack(rest.WideText(), (MemberAgreeStatus)rest.Int()); break;
            case S2C_SUB_MSG_APPLY_TEAMMATE_STATUS:
                // A negative result is followed by the member's name and status. For a positive
                // one nothing more is read, and fixed values are passed.
                if ((TeammateStatusResult)rest.Int() == TeammateStatusResult.TEAMMATE_STATUS_RESULT_NO)
                    role.OnChaosTeammateStateCallBack(TeammateStatusResult.TEAMMATE_STATUS_RESULT_NO, rest.WideText(), (MemberAgreeStatus)rest.Int());
                else
                    role.OnChaosTeammateStateCallBack(TeammateStatusResult.TEAMMATE_STATUS_RESULT_YES, "", MemberAgreeStatus.MEMBER_AGREE_STATUS_YES);
                break;
            case S2C_SUB_MSG_CAMP_MATE_HELP:
                // The message has the name first but the role's method takes it last, so it is
                // read into a local before the kind.
                var caller = rest.WideText();
                role.OnChaosCallHelp((ChaosBattleHelpType)rest.Int(), caller);
                break;
            case S2C_SUB_MSG_BOSS_POS: role.OnChaosBossRefresh(rest.Text(), rest.Rows(static row => new Vector2(row.Float(), row.Float()))); break;
            case S2C_SUB_MSG_SCORE_RANK: role.OnChaosRankRefresh(rest.Rows(ChaosRankParam.Read)); break;
        }
    }

    /// <summary>Tells how it stands with somebody who was asked along.</summary>
    public static void ShowStatusTip(int type, string name)
    {
        const int withoutName = 3;
        // Types without a key, such as 1, show nothing. Type 3 has a text without a place for the
        // name, so it gets no arguments.
        if (type switch { 2 => "SysInfo268", withoutName => "SysInfo17434", 4 => "SysInfo266", 5 => "SysInfo269", 6 => "DPAddMember", 7 => "DPLeaveMember", 8 => "DPInRoom", 9 => "SysInfo159", _ => null } is { } key)
            SystemText.ShowNoneSystemText(Local(key, type == withoutName ? [] : [name]), 2);
    }
}
