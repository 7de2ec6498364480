/*
 * Sends the player's requests for the flag battle and hands the server's messages about it to the
 * role. The battle exists in two forms, GENIE_BATTLE and CROSS_WASTE, each with a message channel
 * of its own. Messages of the second form are first translated into the sub-message values of the
 * first, so that OnMsgAsura can serve both. Waiting for a battle runs over a third channel,
 * BATTLE_APPLY. Without a role, incoming messages are dropped.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.C2S_GENIE_BATTLE_SUB_MSG;

namespace Vela.Client;

public static partial class MessageHandler // the battle for flags; that against other servers has the same numbers
{
    const int AsuraStarted = 130007, AsuraCancelled = 130008, NotInTeam = 131001, ServerCancelled = 150022;

    /// <summary>
    /// Worked out anew at each send from the current scene. Any mode other than GenieBattle selects
    /// the CROSS_WASTE channel, so the commands below count on being sent from inside one of the
    /// two battles.
    /// </summary>
    static CustomHeader AsuraCommand => GameSceneManager.GetSceneMode() == SceneMode.GenieBattle ? CLIENT_CUSTOMMSG_GENIE_BATTLE : CLIENT_CUSTOMMSG_CROSS_WASTE;

    /// <summary>Waits for a battle. Whoever is in a team can't, which the player is told.</summary>
    public static void OnLogicStartMatchAsura(BattleApplyType type)
    {
        if (ObjectManager.mRole is not { } role || !CRoleObject.CheckSceneNormal())
            return;
        if (role.teamID != 0)
        {
            SystemText.ShowNoneSystemText(NotInTeam, null);
            return;
        }
        SystemText.ShowNoneSystemText(AsuraStarted, null);
        // The sub-message comes first and its arguments follow, the order used by the other sends
        // here too. The player has been told of the start before any reply of the server.
        GameCommand.SendCustom(CLIENT_CUSTOMMSG_BATTLE_APPLY, [(int)C2S_BATTLE_APPLY_SUB_MSG.C2S_BATTLE_APPLY_SUB_MSG_BEGIN, (int)type]);
    }

    /// <summary>
    /// Unlike the start, this checks neither role nor scene, so a wait can be given up where a new
    /// one would be refused. PlayerMainPanel.CancelMatch passes the type that belongs to the kind
    /// of match.
    /// </summary>
    public static void OnLogicCancelMatchAsura(BattleApplyType type)
    {
        SystemText.ShowNoneSystemText(AsuraCancelled, null);
        GameCommand.SendCustom(CLIENT_CUSTOMMSG_BATTLE_APPLY, [(int)C2S_BATTLE_APPLY_SUB_MSG.C2S_BATTLE_APPLY_SUB_MSG_CANCEL, (int)type]);
    }

    public static void OnLogicAsuraCarryFlag(ObjectID flag) => GameCommand.SendCustom(AsuraCommand, [(int)C2S_GENIE_BATTLE_SUB_MSG_ACTIVE_FLAGE, flag]);
    public static void OnLogicExitAsura() => GameCommand.SendCustom(AsuraCommand, [(int)C2S_GENIE_BATTLE_SUB_MSG_REQUEST_LEAVE]);
    public static void OnLogicAsuraRank() => GameCommand.SendCustom(AsuraCommand, [(int)C2S_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK]);
    /// <param name="effectArg">A <see cref="GenieShowMapEffectType"/>: 1 calls to attack, 2 to defend.</param>
    public static void OnLogicAsuraCommand(int effectArg) => GameCommand.SendCustom(AsuraCommand, [(int)C2S_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT, effectArg]);

    /// <param name="type">A <see cref="BattleConfirmType"/>.</param>
    /// <param name="bInCross">Against other servers.</param>
    public static void OnLogicAsuraComfirm(int type, bool bInCross) =>
        GameCommand.SendCustom(bInCross ? CLIENT_CUSTOMMSG_CROSS_WASTE : CLIENT_CUSTOMMSG_GENIE_BATTLE, [(int)C2S_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY, type]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GENIE_BATTLE)]
    static void OnMsgAsuraBattle(int id, ValueList args, object? context)
    {
        // Position 0 holds the sub-message, so the reader for the handlers starts at 1.
        if (ObjectManager.mRole is { } role)
            OnMsgAsura(role, (S2C_GENIE_BATTLE_SUB_MSG)args.GetInt32(0, 0), new(args, 1), bInCross: false);
    }

    /// <summary>
    /// Translates CROSS_WASTE sub-messages by arithmetic. The run from PLAYER_POS to PLAYER_DATA
    /// sits one higher than in the other enum, so 1 is taken off; the run from COMM_KILL to
    /// UPPER_LEVEL_KILLER sits one lower, so 1 is added. CONFIRM_ENTRY and REWARD_INFO are matched
    /// by name, and the rest becomes 0. A value put into either enum within these runs shifts the
    /// others and sends messages to the wrong handler.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CROSS_WASTE)]
    static void OnMsgCrossAsuraBattle(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        var sub = (S2C_WASTE_SUB_MSG)args.GetInt32(0, -1);
        // The cancellation is dealt with before the translation, because OnMsgAsura has no case
        // for it.
        if (sub == S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_CANCEL_APPLY)
            OnMsgAsureCancel(role);
        else
            OnMsgAsura(role, sub switch
            {
                S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_CONFIRM_ENTRY => S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY,
                >= S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_PLAYER_POS and <= S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_PLAYER_DATA => (S2C_GENIE_BATTLE_SUB_MSG)(sub - 1),
                >= S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_COMM_KILL and <= S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_UPPER_LEVEL_KILLER => (S2C_GENIE_BATTLE_SUB_MSG)(sub + 1),
                S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_REWARD_INFO => S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_REWARD_INFO,
                _ => 0,
            }, new(args, 1), bInCross: true);
    }

    /// <summary>
    /// Each handler reads its own arguments from the reader. Just the confirmation needs to know
    /// which form of battle it belongs to, since its answer in OnLogicAsuraComfirm picks the
    /// channel by that flag and not by the scene. A sub-message without a case has no effect.
    /// </summary>
    static void OnMsgAsura(CRoleObject role, S2C_GENIE_BATTLE_SUB_MSG sub, ValueReader args, bool bInCross)
    {
        switch (sub)
        {
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_PLAYER_POS: role.OnMsgAsuraBattlePlayerInfo(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_SHOW_SCALE_BAR: role.OnMsgAsuraBattleProcess(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_SHOW_COUNT_DOWN_TIME: role.OnMsgAsuraBattleTime(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK: role.OnMsgAsuraRank(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_PLAYER_DATA: role.OnMsgAsuraSelfInfo(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_COMM_KILL: role.OnMsgAsuraKill(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_FLAGE_BE_HOLD: role.OnMsgAsureHold(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT: role.OnMsgAsuraCommand(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_FIRST_KILLER_NAME: role.OnMsgAsuraFirstKill(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_UPPER_LEVEL_KILLER: role.OnMsgAsuraKilled(args); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY: role.OnMsgAsuraMatchComfirm(args, bInCross); break;
            case S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_REWARD_INFO: role.OnMsgAsuraReward(args); break;
        }
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_BATTLE_APPLY)]
    static void OnMsgAsuraOutBattle(int id, ValueList args, object? context)
    {
        // Other sub-messages of this channel are ignored.
        if (args.GetInt32(0, 0) == (int)S2C_BATTLE_APPLY_SUB_MSG.S2C_BATTLE_APPLY_SUB_MSG_SHOW_CUTDOWN_TIME)
            ObjectManager.mRole?.OnMsgAsuraMatchTime(new(args, 1));
    }

    /// <summary>
    /// The server has ended the wait: the role's match time goes to 0, and the main panel, if it is
    /// alive, hides the display and stops its timer. No cancel request is sent back.
    /// </summary>
    static void OnMsgAsureCancel(CRoleObject role)
    {
        SystemText.ShowNoneSystemText(ServerCancelled, null);
        role.SetMatch(MatchBattleType.CrossAsura, 0);
        role.mPlayerMainPanel.Alive()?.HideAsuraMatch();
    }
}
