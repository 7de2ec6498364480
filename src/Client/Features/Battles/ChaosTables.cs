using static Vela.Client.TemplateManager;

namespace Vela.Client;

/// <summary>A boss of the chaos battle: it comes when so many beasts have fallen.</summary>
public sealed class ChaosBattleBossInfoTpl : ITemplate<int>
{
    /// <summary>That of the NPC.</summary>
    public int ID;
    public int RewardID;
    /// <summary>The beasts that have fallen when the stage ends and the boss comes, and when it begins.</summary>
    public int TriggerKillNum, LastNum;
    /// <summary>How many of them come.</summary>
    public int CreateNum;

    /// <summary>Its place among all stages, from 0.</summary>
    public int level { get; internal set; }

    public int GetKey() => ID;
}

public sealed class ChaosBattleBossInfoData : TemplateDict<int, ChaosBattleBossInfoTpl>
{
    List<ChaosBattleBossInfoTpl>? bossInfos;

    public static ChaosBattleBossInfoTpl? GetTpl(int boss) => GetTemplateData<ChaosBattleBossInfoData>()?.GetTemplate(boss, allowNull: true);

    /// <summary>All stages, the first one first.</summary>
    public IReadOnlyList<ChaosBattleBossInfoTpl> Stages
    {
        get
        {
            if (bossInfos is not { Count: > 0 })
            {
                bossInfos = [.. GetData().OrderBy(static row => row.TriggerKillNum)];
                foreach (var (place, row) in bossInfos.Index())
                    row.level = place;
            }
            return bossInfos;
        }
    }

    /// <summary>The stage after so many victories: the last one where none fits.</summary>
    public ChaosBattleBossInfoTpl? GetCurLevel(int kills) => Stages.LastOrDefault(row => row.LastNum <= kills && kills < row.TriggerKillNum) ?? Stages.LastOrDefault();
}

/// <summary>A team of the chaos battle, by its number.</summary>
public sealed class ChaosBattlePlayerBornPosTpl : ITemplate<int>
{
    public int Id;
    [TemplateStrPool] public string sHeadIcon = "";
    /// <summary>A place of the field: in <see cref="TargetPositionData"/>, and its name.</summary>
    public int FindPathPoint;

    public int GetKey() => Id;
}

public sealed class ChaosBattlePlayerBornPosData : TemplateDict<int, ChaosBattlePlayerBornPosTpl>
{
    public static ChaosBattlePlayerBornPosTpl? GetTpl(int team) => GetTemplateData<ChaosBattlePlayerBornPosData>()?.GetTemplate(team, allowNull: true);
}

/// <summary>What a score is worth.</summary>
public sealed class ChaosBattleScoreRewardTpl : ITemplate<int>
{
    public int ID, MinScore, MaxScore, RewardID;

    public int GetKey() => ID;
}

public sealed class ChaosBattleScoreRewardData : TemplateDict<int, ChaosBattleScoreRewardTpl>
{
    public ChaosBattleScoreRewardTpl? GetTplByScore(int score) => Query(row => row.MinScore <= score && score <= row.MaxScore);
}

/// <summary>A beast of the field, and the score that it brings.</summary>
public sealed class ChaosBattleFindPathTpl : ITemplate<int>
{
    public int ID, NpcId, AddScore;

    public int GetKey() => ID;
}

public sealed class ChaosBattleFindPathData : TemplateDict<int, ChaosBattleFindPathTpl>
{
    public static ChaosBattleFindPathTpl? GetTpl(int id) => GetTemplateData<ChaosBattleFindPathData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>One of the own team.</summary>
public readonly record struct ChaosTeammateRecordItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(column: 0, missing: "");
    public string name => Values.GetWideStr(column: 1, missing: "");
    public double team_id => Values.GetDouble(column: 2, missing: 0);
    public long hp => Values.GetInt64(column: 3, missing: 0);
    public long maxhp => Values.GetInt64(column: 4, missing: 0);
    public float pos_x => Values.GetFloat(column: 5, missing: 0);
    public float pos_z => Values.GetFloat(column: 6, missing: 0);
    /// <summary>1 while he is there.</summary>
    public int state => Values.GetInt32(column: 7, missing: 0);
    public int job => Values.GetInt32(column: 8, missing: 0);
    public int level => Values.GetInt32(column: 9, missing: 0);
    public string head => Values.GetString(column: 10, missing: "");
}

public sealed class ChaosTeammateRecordData() : RecordData<string, ChaosTeammateRecordItem>(columns: 11, static values => new(values))
{
    /// <summary>Somebody has come, has changed or is gone.</summary>
    public UserDelegate onChaosTeammateRecordChanged { get; } = new();

    public ChaosTeammateRecordItem? GetItem(string uid) => HasKey(uid) ? GetValue(uid) : null;
    public List<ChaosTeammateRecordItem> GetItems() => [.. GetData().Values];

    public ChaosTeammateRecordItem? GetItemByName(string name)
    {
        foreach (var mate in GetData().Values)
            if (mate.name == name)
                return mate;
        return null;
    }

    protected override void OnChanged() => onChaosTeammateRecordChanged.ExecuteCalls([]);
}

/// <summary>How many of a boss the own team has struck down.</summary>
public readonly record struct ChaosBossKillRecordItem(RecordItem Values) : IRecordItem
{
    public string bossid => Values.GetString(column: 0, missing: "");
    public int bossnum => Values.GetInt32(column: 1, missing: 0);
}

public sealed class ChaosBossKillRecordData() : RecordData<string, ChaosBossKillRecordItem>(columns: 2, static values => new(values))
{
    /// <summary>A boss has fallen, or one is forgotten.</summary>
    public UserDelegate onBossKilledRecordChanged { get; } = new();

    public ChaosBossKillRecordItem? GetItem(string bossid) => HasKey(bossid) ? GetValue(bossid) : null;
    public OrderedDictionary<string, ChaosBossKillRecordItem> GetItems() => GetData();

    protected override void OnChanged() => onBossKilledRecordChanged.ExecuteCalls([]);
}

public partial class CRoleObject // what it keeps of a chaos battle
{
    [RoleTable(DataViewRecordNameDefine.ChaosTeammateRecordData)]
    public ChaosTeammateRecordData chaosTeammateRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.ChaosBossKillRecordData)]
    public ChaosBossKillRecordData chaosBossKillRecordData { get; } = new();
}

public sealed partial class PlayerHeadInfoItem
{
    static partial void FindChaosSign(int team, ref string sprite) => sprite = ChaosBattlePlayerBornPosData.GetTpl(team)?.sHeadIcon ?? "";
}
