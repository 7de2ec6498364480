namespace Vela.Client;

/// <summary>The rules of the arena: row 1.</summary>
public sealed class ArenaTpl : ITemplate<int>
{
    public int id, buychancelimit, freechance, clearcdfee, rankrewardtime;
    /// <summary>As it stands in the table: empty once the row is there.</summary>
    public string chancefee = "";
    string[] chanceFeeArray = [];

    public int ID => id;
    /// <summary>How many chances a role can buy on one day, and how many it has anyway.</summary>
    public int BuyChanceLimit => buychancelimit;
    public int FreeChance => freechance;
    /// <summary>What it costs to fight on at once.</summary>
    public int ClearCDFee => clearcdfee;
    /// <summary>What the first chance costs, the second, and so on.</summary>
    public string[] ChanceFee => chanceFeeArray;
    /// <summary>The hour at which places are rewarded.</summary>
    public int RankRewardTime => rankrewardtime;

    public int GetKey() => id;

    public void Init()
    {
        chanceFeeArray = chancefee.Length == 0 ? [""] : chancefee.Split(',', StringSplitOptions.RemoveEmptyEntries);
        chancefee = "";
    }
}

public sealed class ArenaConfigData : TemplateDict<int, ArenaTpl>;

/// <summary>What the score of a day brings. The key is the score; rewards are claimed by id.</summary>
public sealed class ArenaScoreRewardTpl : ITemplate<int>
{
    public int id, score, reward;

    public int ID => id;
    public int Score => score;
    public int Reward => reward;

    public int GetKey() => score;
}

public sealed class ArenaScoreRewardData : TemplateDict<int, ArenaScoreRewardTpl>;

/// <summary>What places among those who beat the boss of an area bring.</summary>
public sealed class AreaBossRankRewardTpl : ITemplate<int>
{
    public int _ID;
    public string _RewardID = "", _BossID = "";
    /// <summary>The best and the last place.</summary>
    public int _RankingLower, _RankingUpper;

    public int GetKey() => _ID;
}

public sealed class AreaBossRankRewardData : TemplateDict<int, AreaBossRankRewardTpl>
{
    public List<AreaBossRankRewardTpl> GetAreaBossRewards(string bossId) => [.. GetData().Where(row => row._BossID == bossId)];
}
