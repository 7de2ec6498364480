namespace Vela.Client;

/// <summary>What a band of the frontier's ranking brings. Bands are numbered without gaps.</summary>
public sealed class BorderRankRewards : ITemplate<int>
{
    public int ID, MinRank, MaxRank;
    /// <summary>The number of a reward.</summary>
    [TemplateStrPool] public string GlobalRankRewards = "";

    /// <summary>"1", or "4-10".</summary>
    public string Ranks => MinRank == MaxRank ? MinRank.ToString() : $"{MinRank}-{MaxRank}";
    public int GetKey() => ID;
}

public sealed class BorderRankRewardsData : TemplateDict<int, BorderRankRewards>
{
    public static BorderRankRewards? BandOf(int rank) =>
        TemplateManager.GetTemplateData<BorderRankRewardsData>()?.GetAll().FirstOrDefault(band => band.MinRank <= rank && rank <= band.MaxRank);
}

/// <summary>A card that explains something of the frontier: keys of its title and its text.</summary>
public sealed class BorderHelpTpl : ITemplate<int>
{
    public int ID;
    public string Title = "", Desc = "";

    public int GetKey() => ID;
}

public sealed class BorderHelpData : TemplateDict<int, BorderHelpTpl>;

/// <summary>Rewards by a text.</summary>
public sealed class Reward : ITemplate<string>
{
    public string ID = "", RewardID = "";
    [TemplateStrPool] public string Capitals = "", Exp = "", Items = "";

    public string GetKey() => RewardID;
}

public sealed class BattleRewardData : TemplateDict<string, Reward>;

/// <summary>The hours of a battle in which players drop out by and by: "60,10;120,5", a time and how many are left.</summary>
public sealed class MeleeBattleTimeTpl : ITemplate<int>
{
    public int ID;
    public string BossRefreshTime = "", PrepareEndTime = "", EndTime = "", Eliminate = "";

    public List<string> meliminateTimeList { get; } = [];
    public List<string> meliminateNumList { get; } = [];

    void ITemplate.Init()
    {
        foreach (var step in Eliminate.Split(';'))
            if (step.Split(',') is [var time, var number, ..]) // what isn't whole is no step
            {
                meliminateTimeList.Add(time);
                meliminateNumList.Add(number);
            }
    }

    public int GetKey() => ID;
}

public sealed class MeleeBattleTimeData : TemplateDict<int, MeleeBattleTimeTpl>;

public readonly record struct MeleeRecordItem(RecordItem Values) : IRecordItem
{
    public int score => Values.GetInt32(column: 1, missing: 0);
    public int kill => Values.GetInt32(column: 2, missing: 0);
    public int dead => Values.GetInt32(column: 3, missing: 0);
    public int assist => Values.GetInt32(column: 4, missing: 0);
}

/// <summary>What players have reached in such a battle.</summary>
public sealed class MeleeRecordData() : RecordData<int, MeleeRecordItem>(columns: 5, static values => new(values));

public partial class CRoleObject
{
    public MeleeRecordData meleeRecordData { get; } = new();
}
