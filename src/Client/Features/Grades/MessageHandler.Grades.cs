/*
 * Sends the requests for grade rewards and God Road ranks, and hands the server's replies to the
 * current role. Argument 0 tells the replies of one header apart; other replies, and those that
 * come while there is no role, are dropped.
 */
namespace Vela.Client;

public static partial class MessageHandler // grades, and the Keeper's chair
{
    /// <summary>
    /// The member is named S2C but belongs to ImmGradeC2SMsg; the reply is compared with its
    /// namesake in ImmGradeS2CMsg.
    /// </summary>
    public static bool OnImmortalGetReward(int grade) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_IMMORTAL_GRADE, [(int)ImmGradeC2SMsg.IGM_S2C_TAKE_REWARD, grade]);
    public static bool OnGetLastGodRoadRank() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GOD_ROAD, [(int)C2S_GOD_ROAD_SUBMSG.C2S_GOD_ROAD_SUBMSG_LAST_RANK]);
    public static bool OnGetCurGodRoadRank() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GOD_ROAD, [(int)C2S_GOD_ROAD_SUBMSG.C2S_GOD_ROAD_SUBMSG_CURS_RANK]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_IMMORTAL_GRADE)]
    static void OnMsgImmortGrade(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) == (int)ImmGradeS2CMsg.IGM_S2C_TAKE_REWARD)
            ObjectManager.mRole?.OnMsgImmortalGradeGetReward(args, 1);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GOD_ROAD)]
    static void OnMsgGodRoad(int id, ValueList args, object? context)
    {
        // Subtracting the enum values gives a plain number: 0 for the last ranking, and for the
        // current one its distance from that member.
        if ((S2C_GOD_ROAD_SUBMSG)args.GetInt32(0, 0) is var what and (S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_LAST_RANK_INFO or S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_CURS_RANK_INFO))
            ObjectManager.mRole?.OnRankInfoCallBack(what - S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_LAST_RANK_INFO, args, 1);
    }
}
