/*
 * Fills the window that tells what the cities bring. Three top tabs lead to ShowResults, the
 * ranking and ShowLand, and the ranking has its own tabs, which lead to ShowRanks. Each page
 * clears the list and adds rows through AddReward, which takes them from a pool and puts reward
 * cells in them. battleRewardList and battleRewardNorList remember both for ClearRewards.
 */
using static Vela.Client.PoolManagerUtils.PoolKey;

namespace Vela.Client;

public sealed partial class UnionBattlePanel // what a city brings
{
    /// <summary>
    /// Two for each of three cities, as ShowRanks splits the number.
    /// </summary>
    const int RankTabs = 6;

    static readonly (string Button, string Mark)[] TopTabs = [("Friend", "FirstTabSelect"), ("Guild", "SecTabSelect"), ("Guild2", "ThirdTabSelect")];

    readonly List<SceneObject> battleRewardList = [];
    readonly RewardCells battleRewardNorList = new();
    UICommonBind rewardPart = null!;
    List<Action> rewardTabAction = [], rewardRankTabAction = [];

    void InitRewards()
    {
        rewardPart = Child<UICommonBind>("ReawardPopWindows");
        BindButton(Child<Button>("Btn_Reward"), OpenRewards);
        BindButton(rewardPart.Get<Button>("Btn_Close2"), () => rewardPart.sceneObject.SetActive(false));
        // Matched to TopTabs by index, so both must keep the same order. The second page is filled
        // by its first ranking tab, which ShowPlaces chooses.
        Action[] pages = [ShowResults, () => ShowPlaces(first: true), ShowLand];
        rewardTabAction = BindTab([.. TopTabs.Select((tab, i) => RewardTab(tab.Button, tab.Mark, pages[i]))]);
        rewardRankTabAction = BindTab([.. Enumerable.Range(1, RankTabs).Select(tab => RewardTab($"RankTab{tab}", $"RankSelected{tab}", () => ShowRanks(tab)))]);
    }

    ToggleTab RewardTab(string button, string mark, Action show) => new() { btnTab = rewardPart.Get<Button>(button), m_ActiveObj = rewardPart.Get<SceneObject>(mark), m_ToggleAction = show };

    void OpenRewards()
    {
        rewardPart.sceneObject.SetActive(true);
        rewardTabAction[0]();
    }

    static string City(string id) => Local($"CityName{id}");

    /// <summary>For both guilds, won or lost.</summary>
    void ShowResults()
    {
        ShowPlaces(first: false);
        ClearRewards();
        // An ID joins city and result with an underscore: 2_1 is city 2 with result 1. IDs of
        // another shape are passed over.
        foreach (var row in TemplateManager.GetTemplateData<PlunderResultRewardData>()?.GetData() ?? [])
            if (row.ID.Split('_') is [var city, var result])
                AddReward(Local($"BattleRewardResult{result}", City(city)), row.RewardID);
    }

    /// <summary>For the guild that holds it.</summary>
    void ShowLand()
    {
        ShowPlaces(first: false);
        ClearRewards();
        foreach (var row in TemplateManager.GetTemplateData<PlunderCityData>()?.GetData() ?? [])
            AddReward(Local("BattleRewardCatch", City(row.ID.ToString())), row.RewardID, row.GuildCapital);
    }

    void ShowPlaces(bool first)
    {
        rewardPart.Show("TopTabPage", first);
        if (first)
            rewardRankTabAction[0]();
    }

    /// <summary>For each who fought, by the place: a tab for each city and result.</summary>
    void ShowRanks(int tab)
    {
        ClearRewards();
        // Odd tabs give result 1 and even ones 2, two tabs to a city: tab 3 gives 4 / 2 = 2 and 4
        // % 2 + 1 = 1, tab 6 gives city 3 and result 2.
        var (city, result) = ((tab + 1) / 2, (tab + 1) % 2 + 1);
        // A RankingUpper of -1 marks a range without an end, whose text names the lower place
        // alone.
        foreach (var row in PlunderPersonalRewardData.GetRewards(city, result))
            AddReward(row.RankingUpper == -1 ? Local($"BattleRankEndReward{result}", City(city.ToString()), row.RankingLower)
                : Local($"BattleRankReward{result}", City(city.ToString()), row.RankingLower, row.RankingUpper), row.RewardID);
    }

    void AddReward(string text, int reward, int guildMoney = 0)
    {
        var row = PoolManagerUtils.PopPrefab(Prefab_BattleRewardItem, rewardPart.Get<SceneObject>("BaseRewardItem"))!;
        row.transform.AttachTo(rewardPart.Get<UIScroll>("UILoopVerticalScroll")!.content!);
        row.SetActive(true);
        battleRewardList.Add(row);
        row.FindChild<Text>("Text")!.text = text;
        var items = row.FindChild<UIScroll>("UIScroll")!.content!;
        // The guild's money comes apart from the reward id, so it gets a cell of its own before
        // the others; 0 adds none.
        if (guildMoney != 0)
            battleRewardNorList.Add(new() { itemInfo = UtilsItem.GetGuildMoneyInfo(), stackNumber = guildMoney }, items, named: false);
        foreach (var piece in UtilsItem.ConvertToList(reward, 1, 1, 1, 1))
            battleRewardNorList.Add(piece, items, named: false);
    }

    void ClearRewards()
    {
        // The cells leave first, so that a row taken from the pool again comes without old
        // rewards.
        battleRewardNorList.Clear();
        foreach (var row in battleRewardList)
            PoolManagerUtils.PushPrefab(Prefab_BattleRewardItem, row);
        battleRewardList.Clear();
    }
}
