/*
 * Sends the player's requests in the guild battle and hands the server's messages about it to the
 * role. SendPlunder builds the outgoing messages; OnMsgInBattle takes the sub-message from
 * position 0 and lets a handler of CRoleObject read the rest. What the handlers store is shown by
 * panels such as PlunderBattlePanel, which follow the role's delegates.
 */
using static Vela.Client.MessageDefine.C2S_Plunder_Logic_Sub_Msg;
using static Vela.Client.MessageDefine.S2C_Plunder_Logic_Sub_Msg;

namespace Vela.Client;

public static partial class MessageHandler // the fight of two guilds for a city
{
    /// <summary>
    /// The sub-message must stand first, with its arguments after it. The result is that of
    /// SendCustom.
    /// </summary>
    static bool SendPlunder(C2S_Plunder_Logic_Sub_Msg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, [(int)what, .. arguments]);

    public static bool OnLogicBattleCarryFlag(ObjectID flag) => SendPlunder(C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_CARRY_FLAG, flag);
    public static bool OnLogicBattlePlantFlag() => SendPlunder(C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_PLANT_FLAG);
    public static bool OnLogicExitGuildBattle() => SendPlunder(C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_LEAVE);
    /// <summary>Asks for the ranking of both sides.</summary>
    public static bool OnLogicGuildBattleDetail() => SendPlunder(C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_DETAIL);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PLUNDER_BATTLE_LOGIC)]
    static void OnMsgInBattle(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        // Starts behind the sub-message. A single handler runs for each message, so it reads from
        // the first argument on.
        var rest = new ValueReader(args, 1);
        switch ((S2C_Plunder_Logic_Sub_Msg)args.GetInt32(0, 0))
        {
            case S2C_PLUNDER_LOGIC_SUB_MSG_STATE: role.OnMsgGuildBattleStart(rest); break;
            // Static, yet it too runs only while there is a role, because of the check above.
            case S2C_PLUNDER_LOGIC_SUB_MSG_CUT_SHORT: CRoleObject.OnMsgGuildBattleOverTip(rest); break;
            case S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA: role.OnMsgGuildBattleCampInfo(rest); break;
            case S2C_PLUNDER_LOGIC_SUB_MSG_MAP_PERSONAL_DATA: role.OnMsgGuildBattlePersonInfo(rest); break;
            // Both rankings, the one asked for and the statistics, go through one handler.
            case S2C_PLUNDER_LOGIC_SUB_MSG_DETAIL or S2C_PLUNDER_LOGIC_SUB_MSG_STAT_RANKING: role.OnMsgGuildBattleRankDetail(rest); break;
            case S2C_PLUNDER_LOGIC_SUB_MSG_LOCATION_TEAM: role.OnMsgGuildBattleTeamPoint(rest); break;
            case S2C_PLUNDER_LOGIC_SUB_MSG_LOCATION_FLAG: role.OnMsgGuildBattleFlagPoint(rest); break;
            case S2C_PLUNDER_LOGIC_SUB_MSG_STAT_RESULT: role.OnMsgGuildBattleResult(rest); break;
            case S2C_PLUNDER_LOGIC_SUB_MSG_ENEMY_LOCATION: role.OnMsgGuildBattleEnemyPoint(rest); break;
        }
    }

    /// <summary>That somebody has come to a fight needs no answer.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PLUNDER_BATTLE)]
    static void OnMsgOutBattle(int id, ValueList args, object? context) { }
}
