/*
 * Sends the requests for team adventures and hands the server's answers to the role. The public
 * methods go through SendAdventure, which puts the number of the sub-message before the arguments;
 * OnMsgTeamIntanceZonesCallback reads index 0 of an answer and picks the role's method by it.
 * Starting is the request that depends on the scene: it is sent from a normal one, and elsewhere a
 * text is shown instead.
 */
namespace Vela.Client;

public static partial class MessageHandler // adventures of teams
{
    /// <param name="type">A <see cref="TeamInstanceType"/>.</param>
    /// <param name="bTeam">With the whole team, or alone.</param>
    public static void OnRequestInstanceZoneStart(int type, int id, bool bTeam)
    {
        // Whether the team comes along is sent as 1 or 2, not as a truth value: true becomes
        // together, false becomes alone. InstanceZoneTeamPanel passes false from btn_Join and true
        // from btn_Team.
        const int together = 1, alone = 2, notFromHere = 3101;
        if (GameSceneManager.bInNormalScene())
            SendAdventure(C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, type, id, bTeam ? together : alone);
        else
            SystemText.ShowNoneSystemText(notFromHere, null);
    }

    /// <summary>Answers whether the role comes along.</summary>
    /// <param name="type">0 agrees, 1 refuses.</param>
    public static void OnRequestInstanceZoneQuit(int type) => SendAdventure(C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_AGREE, type);
    /// <summary>Leaves the adventure.</summary>
    public static void OnRequestInstanceZoneGiveup() => SendAdventure(C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_QUIT);
    /// <param name="type">0 pays with copper, 1 with gold.</param>
    public static void OnRequestInstanceZoneEncourage(int type) => SendAdventure(C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_BUY_ENCOURAGE, type);
    /// <summary>
    /// Takes no kind of payment, unlike OnRequestInstanceZoneEncourage; the sub-message goes out
    /// without arguments.
    /// </summary>
    public static void OnRequestInstanceZoneOneKey() => SendAdventure(C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ONE_KEY_ENCOURAGE);
    /// <summary>Buys one more adventure of a kind for today.</summary>
    public static void OnRequestInstanceBuyTime(int type) => SendAdventure(C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_BUY_CHALLENGE, type);

    /// <summary>
    /// The arguments are spread behind the number, so starting type 1 with id 5 alone sends the
    /// number of the entry message, then 1, 5 and 2.
    /// </summary>
    static void SendAdventure(C2S_TeamInstance_Sub_Msg message, params Args arguments) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, [(int)message, .. arguments]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE)]
    static void OnMsgTeamIntanceZonesCallback(int id, ValueList args, object? context)
    {
        // The values behind the sub-message begin here; the role's methods get the whole list and
        // this index to start from.
        const int first = 1;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((S2C_TeamInstance_Sub_Msg)args.GetInt32(0, 0))
        {
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE:
                role.OnMsgTeamMebJoinInInstanceZone(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_FAILED:
                role.OnMsgEndInstance(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD:
                role.OnMsgAccountInstance(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS:
                role.OnMsgRefreshStageInfo(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_INFO:
                role.OnMsgStartTeamInstanceZone(args, first);
                break;
            // A refusal carries nothing that is read here, and HideTeamSet is static, yet it still
            // runs only while there is a role because of the check above.
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_MEM_REFUSE:
                CRoleObject.HideTeamSet();
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_GRADE:
                role.OnMsgShowTeamInstanceZoneGrade(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_HURT:
                role.OnMsgRefreshDamageInfo(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_DEALY_QUIT:
                role.OnMsgInstanceDelayQuit(args, first);
                break;
            // Shares its method with the delayed start of a vault in OnMsgSingleCoppyCallback, so
            // a change to OnMsgInstanceDelayStart touches both kinds of adventure.
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_DEALY_NPC:
                role.OnMsgInstanceDelayStart(args, first);
                break;
            case S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MEMBER_AGREE:
                role.OnMsgInstanceTeamConfirm(args, first);
                break;
        }
    }
}
