/*
 * Sends the three requests of the team arena and turns the server's messages into calls on the
 * role. Unlike the ladder's handler, this one unpacks the values itself, so the slots each message
 * uses are fixed here. Value 0 chooses the case; the two messages that name fighters read them
 * through ReadFighters.
 */
using static Vela.Client.MessageDefine.MultiArenaC2SMsg;
using static Vela.Client.MessageDefine.MultiArenaS2CMsg;

namespace Vela.Client;

public static partial class MessageHandler // three against three
{
    /// <param name="type">1 alone, 2 with the team.</param>
    public static bool OnEnterArena(int type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, [(int)C2S_MULTI_ARENA_MSG_ENTRY_SCENE, type]);
    public static bool OnLeaveArena() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, [(int)C2S_MULTI_ARENA_MSG_LEAVE]);
    /// <param name="type">1 for yes.</param>
    public static bool OnFollowArena(int type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, [(int)C2S_MULTI_ARENA_MSG_CONFIRM_ENTRY, type]);

    /// <summary>
    /// Without a role the message is dropped, as its cases do nothing but call the role.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_MELTI_ARENA)]
    public static void OnMsgTeamArena(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((MessageDefine.MultiArenaS2CMsg)args.GetInt32(0, 0))
        {
            case S2C_MULTI_ARENA_MSG_BEFORE_ENTRY_TIME: role.OnStartTeamArenaReady(args.GetInt64(1, 0)); break;
            // Slot 1 is the number of fighters, 2 the end of the fight, 3 the role's own camp; the
            // fighters follow from 4.
            case S2C_MULTI_ARENA_MSG_WAR_METER_INFO: role.OnGetTeamArenaTabInfo(args.GetInt32(3, 0), args.GetInt64(2, 0), ReadFighters(args, first: 4, TeamArenaTabPlayerType.Normal)); break;
            // There is no end time here: slot 2 is a camp, and the fighters begin at 3.
            case S2C_MULTI_ARENA_MSG_WAR_END_INFO: role.OnGetTeamArenaResultInfo(args.GetInt32(2, 0), ReadFighters(args, first: 3, TeamArenaTabPlayerType.Result)); break;
            case S2C_MULTI_ARENA_MSG_NEXT_ROUND_TIME: role.OnStartStepCutDown(args.GetInt64(1, 0), args.GetInt32(2, 0)); break;
            case S2C_MULTI_ARENA_MSG_BATTLE_READY_TIME: role.OnStartFight(args.GetInt32(1, 0)); break;
            case S2C_MULTI_ARENA_MSG_REQUEST_ENTRY: role.OnMsgTeamArenaFollow(); break;
            case S2C_MULTI_ARENA_MSG_PLAYER_QUIT_SCENE: role.OnEndTeamArena(); break;
            case S2C_MULTI_ARENA_MSG_SHOW_HP_PERCENT: role.TeamArenaHPChanged(args.GetInt32(1, 0), args.GetFloat(2, 0), args.GetInt32(3, 0), args.GetFloat(4, 0)); break;
            case S2C_MULTI_ARENA_MSG_WAIT_QUIT: role.OnTeamArenaEnd(); break;
        }
    }

    /// <summary>
    /// Each read moves the row on by one value, and the initializer runs in written order, so its
    /// members must stay in the order of the message. A row has seven values with Normal and eight
    /// with Result; a wrong type would shift all rows after the first.
    /// </summary>
    static List<TeamArenaTabPlayerParam> ReadFighters(ValueList args, int first, TeamArenaTabPlayerType type) => new ValueReader(args, first).Rows(args.GetInt32(1, 0), row =>
    {
        var player = new TeamArenaTabPlayerParam { type = type, strID = row.Object().ToString(), CampID = row.Int(), Name = row.Text(), Job = row.Int(), Sex = row.Int(), Level = row.Int() };
        if (type == TeamArenaTabPlayerType.Normal)
            player.Power = row.Int();
        else
            (player.KillNum, player.Damage) = (row.Int(), row.Long());
        return player;
    });
}
