using static Vela.Client.MessageDefine;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>The way into the chaos battle: how often one can still go today, from which level on, and alone or with the own team.</summary>
public sealed class ChaosEntrancePanel : PanelLogic
{
    const int ChaosBattle = 907, Target = 401;

    DesperateApplyType _selectedDesperateApplyType = DesperateApplyType.CHAOS_APPLY_TYPE_TEAM;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
        BindButton(uiComBind.Get<Button>("btn_Match"), Apply);
        BindButton(uiComBind.Get<Button>("btn_Shop"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.SpiritShop]));
        foreach (var (toggle, type) in (ReadOnlySpan<(string, DesperateApplyType)>)[("tog_Single", DesperateApplyType.CHAOS_APPLY_TYPE_ONE), ("tog_Team", DesperateApplyType.CHAOS_APPLY_TYPE_TEAM)])
            uiComBind.Get<UIToggle>(toggle)!.onValueChanged.Add(isOn =>
            {
                if (isOn)
                    _selectedDesperateApplyType = type;
            });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (ObjectManager.mRole is not { } role || DailyActivityData.GetTplByFunRec((int)CRoleObject.AFMFunction.AFM_CHAOS_BATTLE) is not { } activity)
            return;
        Follow(() => ShowTimes(role, activity), role.crossBattleRecordData);
        ShowTimes(role, activity);
        uiComBind!.Get<UIText>("txt_LVLimit")!.text = Good(activity.LimitLevel.ToString(), role.mLevel >= activity.LimitLevel);
        uiComBind.Get<UIToggle>("tog_Team")!.isOn = true;
        uiComBind.Get<ItemRow>("root_Reward")!.Show(activity.ItemsID);
    }

    static string Good(string text, bool isGood) => isGood ? LabelTool.GreenString(text) : LabelTool.RedString(text);

    void ShowTimes(CRoleObject role, DailyActivityTpl activity)
    {
        var left = activity.EventLimit;
        if (role.crossBattleRecordData.GetData().TryGetValue(ChaosBattle, out var today))
            left = Math.Clamp(today.buyTimes + activity.EventLimit - today.jionTimes, 0, activity.EventLimit);
        uiComBind!.Get<UIText>("txt_TimeLimit")!.text = $"{Good(left.ToString(), left > 0)}/{activity.EventLimit}";
    }

    void Apply()
    {
        if (_selectedDesperateApplyType == DesperateApplyType.CHAOS_APPLY_TYPE_ONE)
            MessageHandler.OnMatchChaos(DesperateApplyType.CHAOS_APPLY_TYPE_ONE);
        else if (ObjectManager.mRole is { teamID: not 0 } role)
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
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        uiComBind!.Get<SceneObject>("tip_NoRank")!.SetActive(true);
        if (ObjectManager.mRole is not { } role)
            return;
        Listeners.Add(role.chaosBattleRankDelegate, ShowRanking);
        MessageHandler.OnRequestChaosRankInfo();
    }

    void ShowRanking(Args? args)
    {
        if (args is not [List<ChaosRankParam> ranking])
            return;
        uiComBind!.Get<SceneObject>("tip_NoRank")!.SetActive(ranking.Count == 0);
        ShowRows<ChaosRankItem>(uiComBind.Get<LoopList>("scroll_Rank"), uiComBind.Get<SceneObject>("prefab_ChaosRankItem"), ranking.Count, (row, index) => row.Open([ranking[index]]));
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
        var row = Get<UICommonBind>()!;
        void Write(string label, string text) => row.Get<UIText>(label)!.text = text;
        BindPhoto(row.Get<UIImage>("img_Icon"), fighter.roleName, fighter.icon, fighter.job, fighter.sex);
        BindIcon(row.Get<UIImage>("img_Sex"), UtilTools.GetSexIcon(fighter.sex));
        if (ChaosBattlePlayerBornPosData.GetTpl(fighter.teamNo) is { } team)
            BindIcon(row.Get<UIImage>("img_Team"), team.sHeadIcon);
        Write("txt_Name", fighter.roleName);
        Write("txt_Server", GetString("871", StringType.CommonLocal, ["", fighter.serverID]));
        Write("txt_Lv", fighter.level.ToString());
        Write("txt_Score", fighter.teamScore.ToString());
        Write("txt_KillInfo", $"{fighter.killNum}/{fighter.deadNum}/{fighter.assistNum}");
        Write("txt_Rank", fighter.rank > Medals ? fighter.rank.ToString() : "");
        var medal = row.Get<UIImage>("img_Rank")!;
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
        BindButton(uiComBind!.Get<Button>("btn_Continue"), MessageHandler.OnExitChaos);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [int score, ..])
            return;
        uiComBind!.Get<UIText>("txt_Score")!.text = score.ToString();
        rewardItems.Clear();
        foreach (var piece in RewardFor(score, ObjectManager.mRole?.chaosBossKillRecordData.GetData().Values.Select(static boss => (boss.bossid, boss.bossnum)) ?? []))
            rewardItems.Add(piece, uiComBind.Get<SceneObject>("root_Rewards")!.transform);
        TimerManager.AddTimerCount(InstanceRewardTimer, SecondsToRead, (left, _) =>
        {
            uiComBind.Get<UIText>("txt_countDown")!.text = GetString("174", StringType.CommonLocal, [left]);
            if (left > 0)
                return;
            TimerManager.Destroy(InstanceRewardTimer);
            MessageHandler.OnExitChaos();
        });
    }

    public override void PlayOpenAnimation() => uiComBind!.Get<SceneObject>("TweenRoot")!.transform.Settle();

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        rewardItems.Clear();
        TimerManager.Destroy(InstanceRewardTimer);
    }

    /// <summary>For the score, and for each boss as often as it has fallen. Without a row for the score there is none.</summary>
    public static List<PackDataViewBaseItem> RewardFor(int score, IEnumerable<(string Id, int Times)> bosses)
    {
        if (TemplateManager.GetTemplateData<ChaosBattleScoreRewardData>()?.GetTplByScore(score) is not { } row)
            return [];
        var rewards = UtilsItem.ConvertToList(row.RewardID, 1, 1, 1, 1);
        foreach (var (id, times) in bosses)
            if (int.TryParse(id, out var number) && ChaosBattleBossInfoData.GetTpl(number) is { } boss)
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
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        CreateRankRewards();
    }

    protected override void OnLeave()
    {
        foreach (var row in _rows)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RankReward, row);
        _rows.Clear();
    }

    void CreateRankRewards()
    {
        OnLeave();
        foreach (var band in (TemplateManager.GetTemplateData<ChaosBattleScoreRewardData>()?.GetData() ?? []).OrderBy(static band => band.ID))
        {
            if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RankReward, uiComBind!.Get<SceneObject>("prefab_RankReward")) is not { } row)
                return;
            row.transform.AttachTo(uiComBind.Get<UIScroll>("root_Scroll")!.content!);
            row.SetActive(true);
            _rows.Add(row);
            UIManager.ViewOn<BattlePreAwardItem>(row).Open([band]);
        }
    }
}

/// <summary>What scores between two are worth.</summary>
public sealed class BattlePreAwardItem : SubPanelLogic
{
    const int AnyScore = 99999999;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ChaosBattleScoreRewardTpl band])
            return;
        var row = Get<UICommonBind>()!;
        row.Get<UIText>("txt_Title")!.text = band.MaxScore < AnyScore
            ? GetString("874", StringType.CommonLocal, [band.MinScore, band.MaxScore]) : GetString("875", StringType.CommonLocal, [band.MinScore]);
        row.Get<ItemRow>("root_rewards")!.Show(band.RewardID);
    }
}
