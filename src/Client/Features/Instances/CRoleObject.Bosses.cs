/*
 * Keeps what the role knows of the world's bosses and passes it on to listeners. The opening
 * message clears the old ranking and asks for the bosses; the answer fills curActivityInfo, and
 * damage messages fill the ranking and the own place. State is stored before a delegate runs, so
 * listeners may read the properties. GetCurBossInfo picks the boss to show from that state and the
 * table. Besides this, position checks around bosses switch PK mode and the fight display as the
 * role comes and goes.
 */
using static Vela.Client.WorldBossActiveStatus;

namespace Vela.Client;

public partial class CRoleObject // bosses
{
    /// <summary>The world's bosses, as the server told last; none before, and none after a fight.</summary>
    public List<WorldBossInfo>? curActivityInfo { get; private set; }
    /// <summary>Seconds for which such a boss may be fought.</summary>
    public int activityRemainTime => GameConfigManager.GetIntVal("WorldBossActivityTime");
    /// <summary>0 for none.</summary>
    public int MyDemageRank { get; private set; }
    public long MyDemageHit { get; private set; }
    /// <summary>Who has struck hardest first.</summary>
    public List<DemageRankInfo> DemageRankList { get; } = [];

    public UserDelegate QueryActivityBaseInfo { get; } = new();
    /// <summary>Gets the ranking or, when nobody fights any more, nothing.</summary>
    public UserDelegate QueryDemageRankInfo { get; } = new();
    /// <summary>Gets the own place and damage.</summary>
    public UserDelegate QueryDemageSelfRankInfo { get; } = new();
    /// <summary>Gets all bosses by their numbers; those of a scene; a boss with its seconds; those of the pool.</summary>
    public UserDelegate SceneBossInfoCallBack { get; } = new();
    public UserDelegate PartSceneBossInfoCallBack { get; } = new();
    public UserDelegate BossStateChangeCallBack { get; } = new();
    public UserDelegate CrossBossInfoCallBack { get; } = new();
    public UserDelegate CrossBossCollectCallBack { get; } = new();
    /// <summary>Gets who found what.</summary>
    public UserDelegate BossDropInfoCallback { get; } = new();

    // The world's boss

    public void OnMsgWorldBossOpen()
    {
        DemageRankList.Clear();
        (MyDemageHit, MyDemageRank) = (0, 0);
        MessageHandler.OnLogicWorldBossBaseInfo();
    }

    public void OnMsgWorldBossBaseInfo(ValueList args, int index)
    {
        curActivityInfo = [];
        // The cells are read in the order written, which must stay that of the message. A row is
        // read whole before its scene is looked up, so one without a table row is dropped without
        // upsetting the next.
        foreach (var told in new ValueReader(args, index).Rows(static row => (Scene: row.Int(), Killer: row.WideText(), State: (WorldBossActiveStatus)row.Int(), Most: row.Long(), Health: row.Long(), Level: row.Int())))
            if (GetBossClientData(told.Scene) is { } boss)
                curActivityInfo.Add(new() { tplBoss = boss, killerName = told.Killer, state = told.State, maxHp = told.Most, hp = told.Health, level = told.Level });
        QueryActivityBaseInfo.ExecuteCalls([]);
    }

    public static NpcWorldBossTpl? GetBossClientData(int scene) => TemplateManager.GetTemplateData<NpcWorldBossData>()?.GetTemplate(scene, allowNull: true);

    /// <summary>The one to show now: whoever can be fought, else the one of this hour, else the next.</summary>
    public WorldBossInfo? GetCurBossInfo() => ChooseBoss(curActivityInfo ?? [], [.. TemplateManager.GetTemplateData<NpcWorldBossData>()?.GetAll() ?? []], UtilTools.GetLocalTotleSecond(), activityRemainTime);

    /// <param name="now">The second of the day.</param>
    internal static WorldBossInfo? ChooseBoss(IEnumerable<WorldBossInfo> told, IReadOnlyList<NpcWorldBossTpl> all, int now, int length)
    {
        // Takes the first in order of start that is open, within its time or yet to come. With a
        // length of 1800 and starts at 36000 and 72000, neither open, 37000 gives the first, 40000
        // the second, and 80000 leaves the loop empty-handed.
        foreach (var boss in told.OrderBy(static boss => boss.tplBoss.StartTime))
        {
            var start = boss.tplBoss.StartTime;
            if (boss.state == STATE_WBOSS_ACTIVE_OPEN)
                return boss;
            // Written to the told boss itself: true while its time runs though its state isn't
            // open.
            boss.bEnd = start <= now && now < start + length;
            if (boss.bEnd || start >= now)
                return boss;
        }
        // Reached when nothing was told or all are over. The table gives the next start or, after
        // the last of the day, its first row. It is searched in its own order, so rows have to be
        // sorted by StartTime. This info carries tplBoss alone.
        return (all.FirstOrDefault(boss => boss.StartTime > now) ?? all.FirstOrDefault()) is { } next ? new() { tplBoss = next } : null;
    }

    public void GotoWorldBoss()
    {
        if (TargetPositionData.GetFristTplBySceneID(GameSceneManager.sceneID) is { } place)
            AutoMove(GameSceneManager.sceneID.ToString(), place.PosX, place.PosY, place.PosZ, 5, DelayToHangUp, 1.5f, AutoMoveMode.PLANE);
    }

    public void OnMsgActivitySettlement(ValueList args, int index)
    {
        // From here GetCurBossInfo goes by the table until the server tells of bosses again.
        curActivityInfo = null;
        UIManager.CreatePanel<ActivitySettlementPanel>(true, [new ActivityBossSettleData { rank = args.GetInt32(index, 0), hitNum = args.GetInt64(index + 1, 0), rewardID = args.GetInt32(index + 2, 0) }]);
    }

    public void OnMsgDemageRank(ValueList args, int index)
    {
        DemageRankList.Clear();
        // Places are numbered by position, so the rows must arrive with the hardest hitter first.
        // Listeners get this very list, which the next message changes under them.
        DemageRankList.AddRange(new ValueReader(args, index).Rows(static row => (Name: row.WideText(), Damage: row.Long())).Select(static (row, i) => new DemageRankInfo(i + 1, row.Name, row.Damage)));
        QueryDemageRankInfo.ExecuteCalls([DemageRankList]);
    }

    public void OnMsgDemageSelfRank(ValueList args, int index)
    {
        (MyDemageRank, MyDemageHit) = (args.GetInt32(index, 0), args.GetInt64(index + 1, 0));
        QueryDemageSelfRankInfo.ExecuteCalls([MyDemageRank, MyDemageHit]);
    }

    // Near a boss that many fight

    static readonly Dictionary<int, CheckPos> dicBossCheckPos = [];

    internal static void AddBossRankChecks(int npcId, Vector3 place, float radius)
    {
        // A second call for the same boss changes nothing: place and radius of the first stay
        // until it is removed.
        if (dicBossCheckPos.ContainsKey(npcId))
            return;
        var check = dicBossCheckPos[npcId] = new(OnGround(place), OnBossRankCheck, radius, null);
        CheckPosManager.Add(check);
    }

    internal static void RemoveBossRankChecks(int npcId)
    {
        if (!dicBossCheckPos.Remove(npcId, out var check))
            return;
        // The check leaves the manager first; if the role is still inside, Leave then ends the
        // visit, lest the state of the fight outlast the check.
        CheckPosManager.Remove(check);
        if (check.isEnter)
            check.Leave();
    }

    static void OnBossRankCheck(CheckPos check)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        if (check.isEnter)
        {
            if (GameSceneManager.CanSwitchPKMode())
                role.SwitchPKMode(PkT.PT_GUILD);
            UIManager.CallPanelFunc<PlayerMainPanel>(static (panel, _) => ((PlayerMainPanel)panel).OnEnterBossFight(), null);
        }
        else
        {
            if (GameSceneManager.CanSwitchPKMode())
                role.SwitchDefaultPKMode();
            role.mPlayerMainPanel.Alive()?.OnExitBossFight(null);
        }
    }
}

public static partial class SpecialCullingManager // those around whom a boss is fought
{
    /// <summary>
    /// The mid of the row becomes the key under which RemoveBossRankChecks must later find the
    /// check.
    /// </summary>
    static partial void AddBossRankChecks(TplSceneFuncNpc row, float radius) => CRoleObject.AddBossRankChecks(row.mid, new(row.x, row.y, row.z), radius);
    static partial void RemoveBossRankChecks(int npcId) => CRoleObject.RemoveBossRankChecks(npcId);
}

public partial class CNpcObject
{
    partial void OnAwardOver()
    {
        if (ObjectManager.mRole is not { } role)
            return;
        role.QueryDemageRankInfo.ExecuteCalls([]);
        // The second 0 is a long like the damage in OnMsgDemageSelfRank, so listeners find the
        // same types. Just the listeners are told; the stored ranking and damage stay.
        role.QueryDemageSelfRankInfo.ExecuteCalls([0, 0L]);
    }
}
