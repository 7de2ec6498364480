namespace Vela.Client;

/// <summary>The boss of a scene of its own, and the second of the day from which it may be fought.</summary>
public sealed class NpcWorldBossTpl : ITemplate<int>
{
    public int ID, PlayerLevel;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    public int StartTime, CGName;
    /// <summary>As it shows before the server has told more.</summary>
    public int OrgLevel, OrgHp;

    public int GetKey() => SceneID;
}

public sealed class NpcWorldBossData : TemplateDict<int, NpcWorldBossTpl>;

/// <summary>What places in a ranking bring.</summary>
public sealed record RankAward(int MinRank, int MaxRank, int WinReward, int FailedReward);

/// <summary>The rewards of a boss between two of its levels.</summary>
public sealed class RankAwards
{
    public int MinRank, MaxRank;
    /// <summary>For the last blow.</summary>
    public int LastHurtAward;
    /// <summary>"1-1:260201,2-3:260202": places with their rewards.</summary>
    public string Ranks = "";

    public IReadOnlyList<RankAward> RankAwardList => field ??=
    [
        .. from part in Ranks.Split(',', StringSplitOptions.RemoveEmptyEntries)
           let cells = part.Split('-', ':')
           where cells.Length == 3
           select new RankAward(UtilTools.IntParse(cells[0]), UtilTools.IntParse(cells[1]), UtilTools.IntParse(cells[2]), 0),
    ];

    public int RewardOf(int rank) => RankAwardList.FirstOrDefault(award => award.MinRank <= rank && rank <= award.MaxRank)?.WinReward ?? 0;
}

public sealed class WorldBossAwardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sRankAwards = "";

    public IReadOnlyList<RankAwards> RankAwards => field ??= TemplateRows.Inner<RankAwards>(sRankAwards);

    public int GetKey() => ID;
}

public sealed class WorldBossAwardData : TemplateDict<int, WorldBossAwardTpl>
{
    public RankAwards? Find(int bossId, int level) => GetTemplate(bossId, allowNull: true)?.RankAwards.FirstOrDefault(band => band.MinRank <= level && level <= band.MaxRank);

    /// <param name="isDefault">Those of the first boss there is.</param>
    public static IReadOnlyList<RankAward> GetRankAwards(int bossId, int level, bool isDefault) =>
        (isDefault ? TemplateManager.GetTemplateData<WorldBossAwardData>()?.GetAll() is [{ RankAwards: [var first, ..] }, ..] ? first : null : TemplateManager.GetTemplateData<WorldBossAwardData>()?.Find(bossId, level))?.RankAwardList ?? [];

    public static int GetLastKillReward(int bossId, int level) => TemplateManager.GetTemplateData<WorldBossAwardData>()?.Find(bossId, level)?.LastHurtAward ?? 0;
}

/// <summary>A boss that a player fights alone, and what the way there costs.</summary>
public sealed class BossCoppyConfigTpl : ITemplate<int>
{
    public int ID, OpenLv;
    [TemplateReference(typeof(NpcData))] public int NpcId;
    public int FreeChance;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    public int FightTime;
    /// <summary>"id:count".</summary>
    [TemplateStrPool] public string sConsumItem = "";
    /// <summary>Below this VIP level it costs <see cref="VipCost"/> besides; whoever lacks the item pays <see cref="TicketCost"/> for it.</summary>
    public int VipLevel, VipCost, TicketCost, RewardID;

    public int GetKey() => ID;
}

public sealed class BossCoppyConfigData : TemplateDict<int, BossCoppyConfigTpl>
{
    public static BossCoppyConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<BossCoppyConfigData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Who may enter a scene of bosses.</summary>
public sealed class EnterBossSceneConfigTpl : ITemplate<int>
{
    public const int Peace = 1, Chaos = 2, Abyss = 3;

    [TemplateReference(typeof(SceneData))] public int ID;
    /// <summary>VIP levels from which one may enter, and for nothing.</summary>
    public byte MinVipLevel, FreeVipLevel;
    public int ConsumeCapital;
    public byte FunctionId;
    /// <summary>One of the constants.</summary>
    public byte Mode;

    public int GetKey() => ID;
}

public sealed class EnterBossSceneConfigData : TemplateDict<int, EnterBossSceneConfigTpl>
{
    public static EnterBossSceneConfigTpl? GetTpl(int scene) => TemplateManager.GetTemplateData<EnterBossSceneConfigData>()?.GetTemplate(scene, allowNull: true);
    public static List<int> GetSceneListByMode(int mode) => [.. TemplateManager.GetTemplateData<EnterBossSceneConfigData>()?.GetAll()?.Where(row => row.Mode == mode).Select(static row => row.ID) ?? []];
    public static EnterBossSceneConfigTpl? GetTpl(int mode, int index) => GetSceneListByMode(mode) is var scenes && index < scenes.Count ? GetTpl(scenes[index]) : null;
}

public sealed class BossItem
{
    public int BossID, LevelLimit, AwardID;
    public string Position = "";
    /// <summary>That of the row.</summary>
    public int SceneID { get; set; }
}

/// <summary>The bosses of a scene.</summary>
public class SceneBossTpl : ITemplate<int>
{
    [TemplateReference(typeof(SceneData))] public int ID;
    /// <summary>1 for those of the open world; in the pool, its floor.</summary>
    public int Type;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sBossDataList = "";

    public IReadOnlyList<BossItem> BossDataList
    {
        get
        {
            if (field is null)
            {
                field = TemplateRows.Inner<BossItem>(sBossDataList);
                foreach (var boss in field)
                    boss.SceneID = ID;
            }
            return field;
        }
    }

    public int GetKey() => ID;
}

/// <summary>The bosses of a peaceful floor, and the hours at which they come.</summary>
public sealed class SecretBossTpl : SceneBossTpl
{
    [TemplateStrPool] public string sBornTime = "";
}

public abstract class BossListData<T> : TemplateDict<int, T> where T : SceneBossTpl, new()
{
    public List<BossItem> GetBossItems() => [.. (GetAll() ?? []).SelectMany(static row => row.BossDataList)];
    public List<BossItem> GetBossItems(byte type) => [.. (GetAll() ?? []).Where(row => row.Type == type).SelectMany(static row => row.BossDataList)];
    public IReadOnlyList<BossItem>? GetBossItems(int scene) => GetTemplate(scene, allowNull: true)?.BossDataList;
    public BossItem? GetBossItem(int bossId) => GetBossItems().Find(boss => boss.BossID == bossId);
}

/// <summary>Bosses of the open world, and of floors where players may fight each other.</summary>
public sealed class SceneBossData : BossListData<SceneBossTpl>;
/// <summary>Those of the peaceful floors.</summary>
public sealed class SecretBossData : BossListData<SecretBossTpl>;
public sealed class BeastSoulBossData : BossListData<SceneBossTpl>;

public sealed class WildnessStageAwardTpl : ITemplate<int>
{
    public int ID, Score;

    public int GetKey() => ID;
}

public sealed class WildnessStageAwardData : TemplateDict<int, WildnessStageAwardTpl>
{
    public int GetMaxStage() => GetAll() is [.., var last] ? last.ID : 0;
}
