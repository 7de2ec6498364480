/*
 * Sends the requests about bosses and passes the server's answers on to the role. Where a header
 * covers several sub-messages, the number of the sub-message goes first and the arguments follow;
 * answers are laid out alike, with index 0 choosing the case and the rest going to a CRoleObject
 * method or to callbacks on the role. Entering the secret, abyss and pool scenes passes through
 * MayGoTo. Without a role there is nobody to tell, but OnMsgCrossBoss still stores the time and
 * count of collecting, which SecondsUntilSouls and others read from static fields.
 */
using static Vela.Client.CallbackDefine;

namespace Vela.Client;

public static partial class MessageHandler // bosses
{
    /// <summary>Points that can be collected, and the second at which they return.</summary>
    public static int crossBossCollectNum = 10;
    /// <summary>
    /// Renewed by OnMsgCrossBoss and measured against UtilTools.GetTotleSeconds: with 1000 here and
    /// 940 now, SecondsUntilSouls gives 60, and from 1000 on it gives 0.
    /// </summary>
    public static long crossBossCollectTime;

    public static bool OnLogicWorldBossTransmit(int scene) => SendWorldBoss(CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_TRANSMIT, scene);
    public static bool OnLogicWorldBossExit() => SendWorldBoss(CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_BACK_TO_LAST_SCENE);
    public static bool OnLogicWorldBossOpenState() => SendWorldBoss(CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_QUERY_ACTIVE_STATUS);
    public static bool OnLogicWorldBossBaseInfo() => SendWorldBoss(CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_QUERY_BASE_INFO);
    public static bool OnLogicWorldBossUpgrade() => SendWorldBoss(CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_BUY_ENCOURAGE_BUFF);
    static bool SendWorldBoss(CS_WORLD_BOSS_MSG message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, [(int)message, .. arguments]);

    /// <summary>All bosses, or those of a scene.</summary>
    public static bool OnLogicQuerySceneBossInfo() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_BOSS_INFO, []);
    public static bool OnLogicQuerySceneBossInfo(int scene) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE_BOSS_INFO, [scene]);
    public static bool OnLogicQueryDropBroad() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DROP_BROAD, []);

    /// <summary>
    /// When MayGoTo refuses, the right side of &amp;&amp; is not evaluated: nothing is sent and the
    /// caller gets false.
    /// </summary>
    public static bool OnLogicVipBossTransmit(int scene) => MayGoTo(scene) && GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ENTER_SECRET_SCENE, [scene]);
    public static bool OnLogicVipBossExit() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_EXIT_SECRET_SCENE, []);
    public static bool OnLogicAbyssBossEnter(int scene) => MayGoTo(scene) && GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_NORTH_ABYSS, [(int)MessageDefine.NorthAbyssC2S.NAC_ENTER_SCENE, scene]);
    public static bool OnLogicAbyssBossExit() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_NORTH_ABYSS, [(int)MessageDefine.NorthAbyssC2S.NAC_EXIT_SCENE]);
    public static bool OnLogicPoolBossEnter(int scene) => MayGoTo(scene) && SendPool(CS_PoolBOSS_MSG.BS_C2S_ENTER_SCENE, scene);
    public static bool OnLogicPoolBossExit() => SendPool(CS_PoolBOSS_MSG.BS_C2S_EXIT_SCENE);
    public static bool OnLogicQueryPoolBoss(int scene) => SendPool(CS_PoolBOSS_MSG.BS_C2S_QUERY_BOSS_INFO, scene);
    public static bool OnLogicGetPoolBossReward(int scene) => SendPool(CS_PoolBOSS_MSG.BS_C2S_TAKE_REWARD, scene);
    public static bool OnLogicCrossCollect(ObjectID place) => SendPool(CS_PoolBOSS_MSG.BS_C2S_REQUEST_COLLECT, place);
    public static bool OnLogicCancelCrossCollect() => SendPool(CS_PoolBOSS_MSG.BS_C2S_GIVE_UP_COLLECT);
    /// <summary>Until the gathering place of the pool has more; 0 when it has some.</summary>
    internal static long SecondsUntilSouls => Math.Max(0, crossBossCollectTime - UtilTools.GetTotleSeconds());

    public static bool OnLogicEnterWFScene() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, [(int)C2S_CRAZY.WF_C2S_ENTRY_SCENE]);
    public static bool OnLogicLeaveWFScene() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, [(int)C2S_CRAZY.WF_C2S_EXIT_SCENE]);
    static bool SendPool(CS_PoolBOSS_MSG message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, [(int)message, .. arguments]);

    /// <summary>Bosses' scenes are entered from the open world; otherwise the player is told.</summary>
    static bool MayGoTo(int scene)
    {
        const int alreadyThere = 130022;
        // The text below is for a role that passes this test but already stands in the wanted
        // scene, so that no transfer to the same place is requested.
        if (ObjectManager.mRole is null || !CRoleObject.CheckSceneNormal())
            return false;
        if (scene != GameSceneManager.sceneID)
            return true;
        SystemText.ShowNoneSystemText(alreadyThere, null);
        return false;
    }

    [Reply(SERVER_CUSTOMMSG_WORLD_BOSS_ACTIVE)]
    static void OnMsgWorldBossCallBack(int id, ValueList args, object? context)
    {
        // Index 0 held the sub-message, so the role's methods are told to start reading at 1.
        const int first = 1;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((SC_WORLD_BOSS_MSG)args.GetInt32(0, -1))
        {
            case SC_WORLD_BOSS_MSG.SC_WORLD_BOSS_ACTIVE_OPEN: role.OnMsgWorldBossOpen(); break;
            case SC_WORLD_BOSS_MSG.SC_WORLD_BOSS_ACTIVE_ACTOR_AWARD: role.OnMsgActivitySettlement(args, first); break;
            case SC_WORLD_BOSS_MSG.SC_WORLD_BOSS_ACTIVE_BASE_INFO: role.OnMsgWorldBossBaseInfo(args, first); break;
            case SC_WORLD_BOSS_MSG.SC_WORLD_BOSS_ACTIVE_HURT_RANK: role.OnMsgDemageRank(args, first); break;
            case SC_WORLD_BOSS_MSG.SC_WORLD_BOSS_SELF_HURT_INFO: role.OnMsgDemageSelfRank(args, first); break;
        }
    }

    /// <summary>The boss of a guild is settled in the same way.</summary>
    [Reply(SERVER_CUSTOMMSG_GUILD_BOSS, S2CGuildBoss.GB_S2C_SETTLE_INFO)]
    static void OnGuildBossSettled(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgActivitySettlement(args, 1);

    [Reply(SERVER_CUSTOMMSG_BOSS_DAMAGE_LIST)]
    static void OnMsgWildBossDamageList(int id, ValueList args, object? context)
    {
        // In WorldBoss mode this message is ignored; OnMsgWorldBossCallBack has its own cases for
        // the ranking and the role's own damage.
        if (ObjectManager.mRole is not { } role || GameSceneManager.GetSceneMode() == SceneMode.WorldBoss)
            return;
        role.OnMsgDemageSelfRank(args, 0);
        // There is no sub-message number here: the role's own standing starts at 0 and the ranking
        // at 2, so the first two values belong to the former.
        role.OnMsgDemageRank(args, 2);
    }

    [Reply(SERVER_CUSTOMMSG_BOSS_INFO)]
    static void OnMsgWildBoss(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        var reader = new ValueReader(args, 1);
        switch ((SC_BOSS_MSG)args.GetInt32(0, 0))
        {
            case SC_BOSS_MSG.SC_SUBMSG_QUERY_BOSS_IN_SCENE:
                // Keyed by npcID, so if a boss comes twice the later row wins. Listeners get a
                // dictionary here but a list from PartSceneBossInfoCallBack, and have to read the
                // argument accordingly.
                var bosses = new Dictionary<int, WildBossInfo>();
                foreach (var boss in ReadBosses(reader, isWhole: true))
                    bosses[boss.npcID] = boss;
                role.SceneBossInfoCallBack.ExecuteCalls([bosses]);
                break;
            case SC_BOSS_MSG.SC_SUBMSG_BOSS_STATE_CHANGE:
                role.BossStateChangeCallBack.ExecuteCalls([UtilTools.IntParse(reader.Text()), reader.Int()]);
                break;
            case SC_BOSS_MSG.SC_SUBMSG_BOSS_QUERY_SCENE_INFO:
                role.PartSceneBossInfoCallBack.ExecuteCalls([ReadBosses(reader, isWhole: false)]);
                break;
        }
    }

    /// <summary>One without a number is nothing but that.</summary>
    static List<WildBossInfo> ReadBosses(ValueReader reader, bool isWhole)
    {
        // Fields are taken in the order they are sent: number as text, seconds left and, if
        // isWhole, scene and killer. The flag must suit the message, or fields would be left over
        // or sought where there are none.
        var bosses = reader.Rows(row =>
        {
            var boss = new WildBossInfo { npcID = UtilTools.IntParse(row.Text()) };
            // The lambda has to return something for the row, so a boss numbered 0 comes back
            // unfinished and is taken out by RemoveAll below.
            if (boss.npcID == 0)
                return boss;
            boss.remainSecond = row.Long();
            if (isWhole)
                (boss.sceneID, boss.killer) = (row.Int(), row.WideText());
            return boss;
        });
        bosses.RemoveAll(static boss => boss.npcID == 0);
        return bosses;
    }

    [Reply(SERVER_CUSTOMMSG_BEAST_SOUL)]
    static void OnMsgCrossBoss(int id, ValueList args, object? context)
    {
        // Time and count stand before the part that differs by sub-message. They are read ahead of
        // the switch so that both cases have them renewed, and so that ReadBosses finds the reader
        // at the first boss.
        var reader = new ValueReader(args, 1);
        (crossBossCollectTime, crossBossCollectNum) = (reader.Long(), reader.Int());
        switch ((SC_PoolBOSS_MSG)args.GetInt32(0, -1))
        {
            case SC_PoolBOSS_MSG.BS_S2C_RECEIVE_BOSS_INFO: ObjectManager.mRole?.CrossBossInfoCallBack.ExecuteCalls([ReadBosses(reader, isWhole: false)]); break;
            // No arguments go out: the new values are already in the static fields when listeners
            // are called.
            case SC_PoolBOSS_MSG.BS_S2C_SYNC_COLLECT_ITEM_INFO: ObjectManager.mRole?.CrossBossCollectCallBack.ExecuteCalls([]); break;
        }
    }

    /// <summary>
    /// The columns are read while the constructor's arguments are evaluated, from left to right, so
    /// the order of these calls is the order in the message and must change together with it.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_QUERY_DROP_BROAD)]
    static void OnMsgBossDropBroadCallback(int id, ValueList args, object? context) =>
        ObjectManager.mRole?.BossDropInfoCallback.ExecuteCalls([new ValueReader(args).Rows(static row =>
            new BossDropBroadInfo(row.Text(), row.Int(), row.Int(), row.WideText(), row.Int(), row.Int(), row.Text(), row.Text(), row.Int(), row.Int(), row.Long()))]);

    [Reply(SERVER_CUSTOMMSG_BOSS_BORN)]
    static void OnMsgBossBorn(int id, ValueList args, object? context) => Instance.Get<SequenceControl>()?.StartCG(SequenceControl.CGMode.LocalCG, [UtilTools.IntParse(args.GetString(0, ""))]);
}
