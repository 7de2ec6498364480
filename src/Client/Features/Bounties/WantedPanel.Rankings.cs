/*
 * Shows the two rankings beside the bounty lists. InitRankings binds a tab for each and, over each
 * ranking, two buttons that sort it. A tab asks the server through the role; the answer calls
 * ShowRanking, which switches the heads and runs the first sort button's action to fill the list.
 * Both rankings share one scroll list and one text for the empty case.
 */
namespace Vela.Client;

public sealed partial class WantedPanel // who sets most bounties, and who earns most
{
    const string Tabs = "Root/Rank/Left/Bottom/", Heads = "Root/Rank/Right/Middle/", OfPublishers = "WantedRank_Title", OfHunters = "RewardRank_Title";

    Text _noRank = null!;
    /// <summary>
    /// The actions of the two tabs; OnOpen runs the first, so the publishers are asked for at each
    /// opening.
    /// </summary>
    List<Action> _rankTabs = [];

    void InitRankings()
    {
        _noRank = Child<Text>("RankText_Null");
        // The heads are bound before the tabs, because the tabs' answers need the actions that
        // BindHead returns.
        var showPublishers = BindHead(OfPublishers, static role => role.wantedRankItemList, WantedRankItemData.ConpareToByWantedAmount, WantedRankItemData.ConpareToByAwardAmount,
            static row => new() { name = row.name, job = row.job, money = row.awardAmount, times = row.wantedTimesAmount }, "WantedRankItem_");
        var showHunters = BindHead(OfHunters, static role => role.rewardRankItemList, RewardRankItemData.ConpareToByWantedAmount, RewardRankItemData.ConpareToByAwardAmount,
            static row => new() { name = row.name, job = row.job, money = row.awardAmount, times = row.rewardTimesAmount }, "RewardItem_");
        const float rest = .8f;
        _rankTabs = BindTab(
        [
            Tab(Tabs + "Button1", rest, () => Role?.QueryWantedList((int)WantedLocalCallBackID.WantedRankList, count => ShowRanking(OfPublishers, "WantedPanel_Null_WantedRankList", count, showPublishers))),
            Tab(Tabs + "Button2", rest, () => Role?.QueryRewardList((int)WantedLocalCallBackID.RewardRankList, count => ShowRanking(OfHunters, "WantedPanel_Null_RewardRankList", count, showHunters))),
        ], ChildAt<Image>(Tabs + "Button1/Image"), ChildAt<Text>(Tabs + "Button1/TextSelected"));
    }

    ToggleTab Tab(string path, float rest, Action choose) =>
        new() { btnTab = ChildAt<Button>(path), m_TabText = ChildAt<Text>(path + "/Text"), m_ProtectTime = rest, m_ToggleAction = choose };

    /// <summary>The two buttons over a ranking put it in order; the answer shows it by the first.</summary>
    Action BindHead<T>(string head, Func<CRoleObject, List<T>> rowsOf, Comparison<T> byTimes, Comparison<T> byMoney, Func<T, WantedRankItemParam> describe, string rowName)
    {
        void Order(Comparison<T> by)
        {
            if (Role is not { } role)
                return;
            var rows = rowsOf(role);
            // Sorts the role's own list in place. Players who are equal may change places, since
            // List.Sort is not stable.
            rows.Sort(by);
            // The rows are copied with their index, so a later sort does not disturb what is
            // shown. Index 0 is written as place 1.
            Child<LoopList>("RankLoopScrollView").Show([.. rows.Index()], (WantedRankItem row, (int Index, T Player) entry) =>
            {
                row.name = $"{rowName}{entry.Index}";
                row.Open([describe(entry.Player), (entry.Index + 1).ToString()]);
            }, of: by);
        }
        const float rest = .2f;
        return BindTab([Tab($"{Heads}{head}/Num/Button", rest, () => Order(byTimes)), Tab($"{Heads}{head}/Award/Button", rest, () => Order(byMoney))],
            ChildAt<Image>($"{Heads}{head}/Image"), ChildAt<Text>($"{Heads}{head}/Text"))[0];
    }

    void ShowRanking(string head, string emptyText, int count, Action show)
    {
        // The answer may come after the panel was closed or destroyed.
        if (!this.IsAlive() || !isShowing)
            return;
        // At most one head shows, and none over an empty ranking.
        foreach (var one in new[] { OfPublishers, OfHunters })
            ChildAt(Heads + one).SetActive(one == head && count > 0);
        _noRank.sceneObject.SetActive(count < 1);
        _noRank.text = Local(emptyText);
        // Runs for an empty ranking too, so that the rows of the other one vanish.
        show();
    }
}
