/*
 * Shows two tabs in one list: the rewards for the score of the day, with a button to take them,
 * and the rewards for places. The rows for the day come from the ArenaPanel set as arenaPanel, and
 * what is reached or taken from the role's arenaScoreInfo. A press sends the claim; the new score
 * then reaches ArenaPanel, which calls RefreshDailyScorePart to free the next claim and redraw.
 */
namespace Vela.Client;

/// <summary>What the score of the day brings, to be taken here, and what each place of the ladder brings every evening.</summary>
public sealed class ArenaRankRewardPanel : SubPanelLogic
{
    enum RankType { Daily, Histroy, Max }

    List<Action> actionList = [];
    /// <summary>
    /// Max is no tab, so the first choice of Daily isn't taken for a repeat.
    /// </summary>
    RankType curType = RankType.Max;
    RankRewardTpl[] histroyRewards = [];
    OneRequest _take;

    internal ArenaPanel? arenaPanel { get; set; }

    static CRoleObject.ArenaScoreInfo? Score => Role?.arenaScoreInfo;

    public override void OnInit()
    {
        base.OnInit();
        histroyRewards = TemplateManager.GetTemplateData<RankRewardData>()?.GetAll() ?? [];
        BindButton(Get<Button>(), Close, ButtonAniType.none);
        BindButton(Child<Button>("Btn_Close2"), Close);
        actionList = BindTab([Tab("Daily", () => Choose(RankType.Daily)), Tab("Histroy", () => Choose(RankType.Histroy))], Child<Image>("Select"), Child<Text>("SelectText"));
        actionList[0]();
    }

    ToggleTab Tab(string name, Action chosen) => new() { btnTab = Child<Button>(name), m_TabText = Child<Text>($"{name}Text"), m_ToggleAction = chosen };

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        ShowRewards(); // its rows went with it
    }

    public void RefreshDailyScorePart()
    {
        // Done whatever tab is shown, so a claim answered while the other one is open doesn't
        // block the next.
        _take.End();
        if (curType == RankType.Daily && IsOpened)
            ShowRewards();
    }

    void Choose(RankType type)
    {
        if (curType == type)
            return;
        curType = type;
        if (IsOpened)
            ShowRewards();
    }

    void ShowRewards()
    {
        var list = Child<LoopList>("UILoopVerticalScroll");
        if (curType == RankType.Histroy)
            list.Show(histroyRewards, ShowPlace, of: curType);
        else if (Score is not null && arenaPanel.Alive() is { } arena)
        {
            // OrderBy is stable, so rows of the same group keep their order from one sort to the
            // next.
            SortDailyRewards(arena);
            list.Show(arena.listDailyRewards, ShowScore, of: curType);
        }
    }

    static bool IsTaken(ArenaScoreRewardTpl reward) => Score?.GetRewards.Contains(reward.ID) == true;
    /// <summary>
    /// Without a score the comparison with null is false, so nothing counts as reached.
    /// </summary>
    static bool IsReached(ArenaScoreRewardTpl reward) => Score?.CurScore >= reward.Score;

    /// <summary>What can be taken, then what is still to be earned, then the rest.</summary>
    static void SortDailyRewards(ArenaPanel arena) =>
        arena.listDailyRewards = [.. arena.listDailyRewards.OrderBy(static reward => IsTaken(reward) ? 2 : IsReached(reward) ? 0 : 1)];

    void ShowScore(UICommonBind bind, ArenaScoreRewardTpl reward)
    {
        const string taken = "73", notYet = "441", take = "72";
        bind.Write("RankText", Local("68", reward.Score));
        var button = bind.Get<Button>("Button")!;
        button.sceneObject.SetActive(true);
        button.interactable = !IsTaken(reward) && IsReached(reward);
        bind.Write("ButtonText", Local(IsTaken(reward) ? taken : IsReached(reward) ? take : notYet));
        ShowItems(bind, reward.Reward);
        BindButton(button, () =>
        {
            if (!_take.Begin(reward.ID))
                return;
            MessageHandler.GetArenaScoreReward(reward.ID);
            // The answer to a claim sets CurScore to 0 through OnGetArenaDailyReward, so the real
            // score has to be asked for right after it.
            MessageHandler.GetArenaScore();
        });
    }

    static void ShowPlace(UICommonBind bind, RankRewardTpl reward)
    {
        bind.Write("RankText", Local("69", PlacesOf(reward)));
        bind.Show("Button", false);
        ShowItems(bind, reward.Reward);
    }

    /// <summary>
    /// Places 1 to 1 give 1, 4 to 10 give 4-10, and an upper place of -1 puts text 71 after the
    /// dash.
    /// </summary>
    internal static string PlacesOf(RankRewardTpl reward) =>
        reward.LowerRank == reward.UpperRank ? reward.LowerRank.ToString() : $"{reward.LowerRank}-{(reward.UpperRank == -1 ? Local("71") : reward.UpperRank)}";

    static void ShowItems(UICommonBind row, int reward) => row.Get<ItemRow>("Items")!.Show(UtilsItem.ConvertToList(reward, 1, 1, 1, 1));
}
