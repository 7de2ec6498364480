/*
 * Carries the messages of two-player matches between client and server. The OnLogic methods send a
 * custom message whose first number names the request; those for matches against other servers go
 * through SendCrossMatch. The OnMsg methods are bound to server replies by their Reply attributes,
 * switch on that same first number and hand the rest to the player's role. No state is kept here,
 * and without a role a reply is dropped.
 */
namespace Vela.Client;

public static partial class MessageHandler // matches of two
{
    public static void OnLogicEnterBeTop()
    {
        // Applying needs a role and a normal scene, otherwise nothing is sent; leaving has no such
        // condition.
        if (ObjectManager.mRole is not null && CRoleObject.CheckSceneNormal())
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BETOP_BATTLE, [(int)C2SCampaignBeTopBattleMsg.C2S_BETOP_BATTLE_SUB_MSG_APPLY]);
    }

    public static void OnLogicExitBeTop() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BETOP_BATTLE, [(int)C2SCampaignBeTopBattleMsg.C2S_BETOP_BATTLE_SUB_MSG_LEAVE]);

    // Against another server

    public static void OnLogicMatchBeTop(int sceneId) => SendCrossMatch(C2S_PVP_SubMsg.C2S_PVP_SUBMSG_REQUEST_APPLY, sceneId);
    public static void OnLogicCancelMatchBeTop() => SendCrossMatch(C2S_PVP_SubMsg.C2S_PVP_SUBMSG_CANCEL_APPLY);
    public static void OnLogicQuitMatchBeTop() => SendCrossMatch(C2S_PVP_SubMsg.C2S_PVP_SUBMSG_REQUEST_LEAVE);

    /// <summary>
    /// The request number goes first and the arguments are spread behind it: OnLogicMatchBeTop(7)
    /// sends [request, 7], while cancelling and quitting send the number alone.
    /// </summary>
    static void SendCrossMatch(C2S_PVP_SubMsg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CROSS_BATTLE_PVP, [(int)what, .. arguments]);

    /// <summary>
    /// Index 0 holds the sub-message, so the role's methods are told to read from 1 on.
    /// </summary>
    const int FirstOfMatch = 1;

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_BETOP_BATTLE)]
    public static void OnMsgBeTop(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((S2CCampaignBeTopBattleMsg)args.GetInt32(0, -1))
        {
            // Results from both kinds of match end in the same role method; bCross tells them
            // apart.
            case S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_RESULT: role.OnMsgBeTopResult(args, FirstOfMatch, bCross: false); break;
            case S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_READY: role.OnMsgBeTopReady(args, FirstOfMatch); break;
            case S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_BATTLE_END_TIME: role.OnMsgBeTopEnd(args, FirstOfMatch); break;
        }
    }

    /// <summary>Before the match.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CROSS_PVP, order: 1)]
    public static void OnMsgCrossPVP(int id, ValueList args, object? context)
    {
        // Two handlers share this reply, and each reads the first number through an enum of its
        // own. A number without a case here is passed over; one with a case in both would be acted
        // on twice.
        switch ((S2C_PVP_SubMsg)args.GetInt32(0, 0))
        {
            case S2C_PVP_SubMsg.S2C_PVP_SUBMSG_APPLY_COUNTDOWN: ObjectManager.mRole?.OnMsgBeTopMatchTime(args, FirstOfMatch); break;
            case S2C_PVP_SubMsg.S2C_PVP_SUBMSG_APPLY_CANCEL: ObjectManager.mRole?.OnMsgBeTopMatchCancel(); break;
        }
    }

    /// <summary>In the ring.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CROSS_PVP, order: 2)]
    public static void OnMsgCrossPVPBattle(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((ROOM_S2C_PVP_SUB_MSG)args.GetInt32(0, 0))
        {
            case ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_SHOW_READY_TIME: role.OnMsgBeTopReady(args, FirstOfMatch); break;
            case ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_SHOW_BATTLE_TIME: role.OnMsgBeTopEnd(args, FirstOfMatch); break;
            case ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_END_BATTLE_INFO: role.OnMsgBeTopResult(args, FirstOfMatch, bCross: true); break;
        }
    }

    /// <summary>The ways there and back.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CROSS_BATTLE)]
    public static void OnMsgCrossPVPRoom(int id, ValueList args, object? context)
    {
        switch ((CROSS_BATTLE_ENTER)args.GetInt32(0, 0))
        {
            case CROSS_BATTLE_ENTER.S2C_CROSS_BATTLE_ENTER_ROOM: ObjectManager.mRole?.OnMsgEnterRoom(args, FirstOfMatch); break;
            case CROSS_BATTLE_ENTER.S2C_CROSS_BATTLE_LEAVE_ROOM: ObjectManager.mRole?.OnMsgExitRoom(args, FirstOfMatch); break;
        }
    }
}
