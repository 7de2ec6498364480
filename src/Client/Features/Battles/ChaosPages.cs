/*
 * Holds the pages around the chaos battle: the entrance, the ranking, the reward at the end and a
 * list of what scores bring. ChaosEntrancePanel shows the day's remaining entries and sends the
 * application, alone or as a team. ChaosRankPanel sends a request and fills its list when
 * chaosBattleRankDelegate answers. ChaosRewardPanel works its reward out locally in RewardFor,
 * from the score and the role's record of fallen bosses, and sends the exit by button or
 * countdown. BattlePreAwardPanel builds pooled rows from the same score table that RewardFor
 * reads.
 */
namespace Vela.Client;

/// <summary>The way into the chaos battle: how often one can still go today, from which level on, and alone or with the own team.</summary>
public sealed class ChaosEntrancePanel : PanelLogic
{
    /// <summary>
    /// ChaosBattle is the key of this battle in the role's crossBattleRecordData; Target goes along
    /// when a new team is created.
    /// </summary>
    const int ChaosBattle = 907, Target = 401;

    /// <summary>
    /// Begins with the team because OnOpen switches tog_Team on, so choice and toggle agree even
    /// before a toggle reports a change.
    /// </summary>
    DesperateApplyType _selectedDesperateApplyType = DesperateApplyType.CHAOS_APPLY_TYPE_TEAM;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Match"), Apply);
        BindButton(Child<Button>("btn_Shop"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.SpiritShop]));
        foreach (var (toggle, type) in (ReadOnlySpan<(string, DesperateApplyType)>)[("tog_Single", DesperateApplyType.CHAOS_APPLY_TYPE_ONE), ("tog_Team", DesperateApplyType.CHAOS_APPLY_TYPE_TEAM)])
            Child<UIToggle>(toggle).onValueChanged.Add(isOn =>
            {
                // The toggle that goes off reports too. Ignoring it keeps the choice from
                // depending on which of the two reports last.
                if (isOn)
                    _selectedDesperateApplyType = type;
            });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Without a role or a row for the activity the page opens, but its times, level and
        // rewards are not filled in.
        if (Role is not { } role || DailyActivityData.GetTplByFunRec((int)CRoleObject.AFMFunction.AFM_CHAOS_BATTLE) is not { } activity)
            return;
        Follow(() => ShowTimes(role, activity), role.crossBattleRecordData);
        ShowTimes(role, activity);
        Write("txt_LVLimit", Good(activity.LimitLevel.ToString(), role.mLevel >= activity.LimitLevel));
        Child<UIToggle>("tog_Team").isOn = true;
        Child<ItemRow>("root_Reward").Show(activity.ItemsID);
    }

    static string Good(string text, bool isGood) => isGood ? LabelTool.GreenString(text) : LabelTool.RedString(text);

    /// <summary>
    /// What is left is the limit plus bought entries less those used, held between 0 and the limit.
    /// With a limit of 2, one bought and two used, it shows "1/2"; with one bought and none used
    /// the 3 is cut to 2. No record for today means the full limit.
    /// </summary>
    void ShowTimes(CRoleObject role, DailyActivityTpl activity)
    {
        var left = activity.EventLimit;
        if (role.crossBattleRecordData.GetData().TryGetValue(ChaosBattle, out var today))
            left = Math.Clamp(today.buyTimes + activity.EventLimit - today.jionTimes, 0, activity.EventLimit);
        Write("txt_TimeLimit", $"{Good(left.ToString(), left > 0)}/{activity.EventLimit}");
    }

    /// <summary>
    /// Going alone is sent directly. A role with a team goes through GoToChaosBattle; a teamID of
    /// 0, or no role at all, leads to the offer to create a team.
    /// </summary>
    void Apply()
    {
        if (_selectedDesperateApplyType == DesperateApplyType.CHAOS_APPLY_TYPE_ONE)
            MessageHandler.OnMatchChaos(DesperateApplyType.CHAOS_APPLY_TYPE_ONE);
        else if (Role is { teamID: not 0 } role)
            role.GoToChaosBattle();
        else
            SystemPrompt.ShowMsgBox("", Local("578"), PromptType.Style.CANCEL_OK, _ =>
            {
                HideSelf(); // the team's own page comes
                MessageHandler.OnLogicTeamCreate(Target);
            }, sureText: "573");
    }
}

/// <summary>All who fight in a chaos battle, the best first.</summary>
public sealed class ChaosRankPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Stands until a ranking arrives, and ShowRanking takes it away only if that has entries.
        Show("tip_NoRank", true);
        if (Role is not { } role)
            return;
        // Listens before asking, so that the answer cannot come too early to be heard.
        Listeners.Add(role.chaosBattleRankDelegate, ShowRanking);
        MessageHandler.OnRequestChaosRankInfo();
    }

    /// <summary>
    /// The list is shown in the order in which it arrives; nothing is sorted here.
    /// </summary>
    void ShowRanking(Args? args)
    {
        if (args is not [List<ChaosRankParam> ranking])
            return;
        Show("tip_NoRank", ranking.Count == 0);
        Child<LoopList>("scroll_Rank").Show(ranking, static (ChaosRankItem row, ChaosRankParam fighter) => row.Open([fighter]));
    }
}

/// <summary>A fighter: where from, of which team, and what has come of it.</summary>
public sealed class ChaosRankItem : SubPanelLogic
{
    const int Medals = 3;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ChaosRankParam fighter])
            return;
        BindPhoto(Child<UIImage>("img_Icon"), fighter.roleName, fighter.icon, fighter.job, fighter.sex);
        BindIcon(Child<UIImage>("img_Sex"), UtilTools.GetSexIcon(fighter.sex));
        if (ChaosBattlePlayerBornPosData.GetTpl(fighter.teamNo) is { } team)
            BindIcon(Child<UIImage>("img_Team"), team.sHeadIcon);
        Write("txt_Name", fighter.roleName);
        Write("txt_Server", Local("871", "", fighter.serverID));
        Write("txt_Lv", fighter.level.ToString());
        Write("txt_Score", fighter.teamScore.ToString());
        Write("txt_KillInfo", $"{fighter.killNum}/{fighter.deadNum}/{fighter.assistNum}");
        // Rank 4 writes "4" and hides the medal; up to rank 3 the text is emptied and the medal
        // shown. Both are set each time, so a row opened for another fighter keeps nothing of the
        // last one.
        Write("txt_Rank", fighter.rank > Medals ? fighter.rank.ToString() : "");
        var medal = Child<UIImage>("img_Rank");
        medal.sceneObject.SetActive(fighter.rank <= Medals);
        if (fighter.rank <= Medals)
            BindIcon(medal, fighter.rank switch { 1 => "common_image_1st_01", 2 => "common_image_2nd_01", _ => "common_image_3rd_01" });
    }
}

/// <summary>What a chaos battle has brought. Opened with the score; soon after the role leaves.</summary>
public sealed class ChaosRewardPanel : PanelLogic
{
    const string InstanceRewardTimer = nameof(InstanceRewardTimer);
    const int SecondsToRead = 5;

    readonly RewardCells rewardItems = new();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Continue"), MessageHandler.OnExitChaos);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [int score, ..])
            return;
        // The score comes from the opener, so the reward can be drawn before any change of the
        // role's own score is reported.
        ShowReward(score);
        Follow(ShowLateReward, Role?.ChangesOf("ChaosBattleScore"), Role?.chaosBossKillRecordData);
        // The last tick, at 0, sends the same exit as the button.
        TimerManager.CountDown(InstanceRewardTimer, SecondsToRead, left =>
        {
            Write("txt_countDown", Local("174", left));
            if (left == 0)
                MessageHandler.OnExitChaos();
        });
    }

    public override void PlayOpenAnimation() => Child("TweenRoot").transform.Settle();

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    /// <summary>
    /// Clears the cells first, because a late change draws the whole reward again and would
    /// otherwise add to the old one. Without a role only the score counts.
    /// </summary>
    void ShowReward(int score)
    {
        Write("txt_Score", score.ToString());
        rewardItems.Clear();
        foreach (var piece in RewardFor(score, Role?.chaosBossKillRecordData.GetData().Values.Select(static boss => (boss.bossid, boss.bossnum)) ?? []))
            rewardItems.Add(piece, Child("root_Rewards").transform);
    }

    /// <summary>The last fall may be told after the end. A score that is taken back was reached all the same.</summary>
    void ShowLateReward()
    {
        // With 120 on show, a score that drops to 0 changes nothing, while one that rises to 150
        // draws the reward anew.
        if (Role?.ChaosBattleScore is > 0 and var score)
            ShowReward(score);
    }

    protected override void OnLeave()
    {
        rewardItems.Clear();
        // A panel closed before the countdown ends must not send an exit afterwards.
        TimerManager.Destroy(InstanceRewardTimer);
    }

    /// <summary>For the score, and for each boss as often as it has fallen. Without a row for the score there is none.</summary>
    public static List<PackDataViewBaseItem> RewardFor(int score, IEnumerable<(string Id, int Times)> bosses)
    {
        if (TemplateManager.GetTemplateData<ChaosBattleScoreRewardData>()?.GetTplByScore(score) is not { } row)
            return [];
        var rewards = UtilsItem.ConvertToList(row.RewardID, 1, 1, 1, 1);
        // The record holds boss ids as text and the table is keyed by number, so an id that is no
        // number is skipped, as is one without a row or with no falls. A boss that fell 3 times
        // has its reward list built with 3 and merged into the same list that is returned.
        foreach (var (id, times) in bosses)
            if (times > 0 && int.TryParse(id, out var number) && ChaosBattleBossInfoData.GetTpl(number) is { } boss)
                UtilsItem.CombineList(rewards, UtilsItem.ConvertToList(boss.RewardID, times, times, times, times));
        return rewards;
    }
}

/// <summary>What scores of the chaos battle bring.</summary>
public sealed class BattlePreAwardPanel : PanelLogic
{
    readonly List<SceneObject> _rows = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        CreateRankRewards();
    }

    /// <summary>
    /// Also serves CreateRankRewards as its first step, so that opening again does not double the
    /// rows.
    /// </summary>
    protected override void OnLeave()
    {
        foreach (var row in _rows)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RankReward, row);
        _rows.Clear();
    }

    void CreateRankRewards()
    {
        OnLeave();
        // Sorted by ID, so the order on the page does not hang on the order in the table.
        foreach (var band in (TemplateManager.GetTemplateData<ChaosBattleScoreRewardData>()?.GetData() ?? []).OrderBy(static band => band.ID))
        {
            if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RankReward, Child("prefab_RankReward")) is not { } row)
                return;
            row.transform.AttachTo(Child<UIScroll>("root_Scroll").content!);
            row.SetActive(true);
            _rows.Add(row);
            UIManager.ViewOn<BattlePreAwardItem>(row).Open([band]);
        }
    }
}

/// <summary>What scores between two are worth.</summary>
public sealed class BattlePreAwardItem : SubPanelLogic
{
    /// <summary>
    /// A MaxScore from here on counts as having no upper end.
    /// </summary>
    const int AnyScore = 99999999;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ChaosBattleScoreRewardTpl band])
            return;
        // A band from 100 to 200 names both ends through text "874"; one whose MaxScore is
        // 99999999 names only its MinScore, through "875".
        Write("txt_Title", band.MaxScore < AnyScore
            ? Local("874", band.MinScore, band.MaxScore) : Local("875", band.MinScore));
        Child<ItemRow>("root_rewards").Show(band.RewardID);
    }
}
