/*
 * Drives the arena's main panel: it shows the role, up to three opponents, the chances left, the
 * rest after a fight and the chests for the score of the day. OnOpen first listens to the role's
 * callbacks and then sends the requests, whose answers come back through CRoleObject to the
 * Refresh methods. The opponents are asked for once the role's own model has loaded. Two timers
 * count down the pause between changes of opponents and the rest after a fight. The rewards and
 * the report are sub-panels, which OnLeave closes.
 */
using static Vela.Client.AssemblerControl;
using static Vela.Client.CRoleObject;

namespace Vela.Client;

/// <summary>The ladder: the role's own place, three others whom it may challenge, and what the score of the day brings.</summary>
public sealed class ArenaPanel : PanelLogic
{
    const string refreshTimer = "ChallengeRefreshTimer", challageTimeDown = "COOLDOWN_ARENA_CHALLENGE";
    const string Ranking = "arena_rank_list";
    const int Opponents = 3, MostSteps = 10, SecondsToRefresh = 3;
    const string OpenChest = "common_Btn_xiangkai_01", ShutChest = "common_Btn_xiangbi_01";

    /// <summary>A place for somebody whom the role may challenge.</summary>
    sealed record Slot(UICommonBind Card, UISceneBox Model);

    UISceneBox myModel = null!;
    Slot[] _slots = [];
    ArenaRankRewardPanel? arenaRankRewardPanel;
    ArenaFightResultPanel? fightReslutPanel;
    ArenaScoreRewardTpl[] dailyRewards = [];
    /// <summary>
    /// Score of the last row in dailyRewards, set by RefreshSliderPart; 0 until then, which
    /// RefreshScorePart checks before it divides.
    /// </summary>
    int maxDailyScore;
    /// <summary>
    /// False from a change of opponents until EndRefresh, so that no second change starts
    /// meanwhile.
    /// </summary>
    bool canRefresh = true;
    float curCD, totalCD;
    OneRequest _challenge;

    /// <summary>The same rewards in the order of the list: those that can be taken come first.</summary>
    internal List<ArenaScoreRewardTpl> listDailyRewards { get; set; } = [];

    public override void OnInit()
    {
        base.OnInit();
        myModel = Child<UISceneBox>("Box_Role1");
        // Box_Role1 is the role itself, so opponent 1 stands in Box_Role2 and opponent 3 in
        // Box_Role4.
        _slots = [.. Enumerable.Range(1, Opponents).Select(i => new Slot(Child<UICommonBind>($"Img_OpponentInfo{i}"), Child<UISceneBox>($"Box_Role{i + 1}")))];
        BindButton(Child<Button>("CoinIcon"), static () =>
            Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetItemInfo("CapitalBattleSoul", 0), ShowTip.OpenType.None));
        // The order here ties row i to the chest Step i + 1; the sorted order is kept apart in
        // listDailyRewards.
        dailyRewards = TemplateManager.GetTemplateData<ArenaScoreRewardData>()?.GetAll() ?? [];
        listDailyRewards = [.. dailyRewards];
        AddRewardView();
    }

    ArenaRankRewardPanel AddRewardView()
    {
        // Made once and then reused. arenaPanel has to be set before the sub-panel draws the daily
        // rewards, since it reads listDailyRewards from there.
        if (arenaRankRewardPanel.Alive() is { } known)
            return known;
        arenaRankRewardPanel = Child("ReawardView").Add<ArenaRankRewardPanel>();
        arenaRankRewardPanel.arenaPanel = this;
        arenaRankRewardPanel.Init();
        return arenaRankRewardPanel;
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(GameSceneManager.mSceneChanged, OnExitCallback);
        foreach (var slot in _slots)
            slot.Card.sceneObject.SetActive(false); // until somebody is there
        if (Role is { } role)
        {
            Listeners.Add(role.getArenaInfoCallback, RefreshBaseInfo);
            Listeners.Add(role.getChallengeObjInfoCallback, RefreshChallengeObjInfo);
            Listeners.Add(role.refreshChallengeNumLeftCallback, RefreshChallengeNumLeft);
            Listeners.Add(role.arenaScoreCallback, RefreshScorePart);
            Listeners.Add(role.arenaBuyTimeCallback, OnBuyTimes);
            Listeners.Add(role.arenaFightResultDataChangeCallback, _ => Show("ReportNews", true));
            Follow(ShowCoolDown, role.skillCDData);
        }
        MessageHandler.GetArenaInfo();
        MessageHandler.GetArenaScore();
        LoadMyModel();
        ShowCoolDown();
        // Hidden until something calls for them, such as ArenaMidView when no opponent comes or
        // ReportNews when somebody has challenged the role.
        foreach (var part in (ReadOnlySpan<string>)["ArenaMidView", "CD", "ReportNews", "ReawardView", "BattlefieldReportView"])
            Show(part, false);
        BindButtons();
    }

    void BindButtons()
    {
        BindButton(Child<Button>("Help"), static () => UIManager.CreatePanel<SystemTips>(true, [Local("ArenaPanel_Desc001"), Local("ArenaPanel_Desc002")]));
        BindExit(Child<Button>("Btn_ArenaShop"), nameof(ShopPanel), ShopEnum.AreanShop);
        BindExit(Child<Button>("Btn_RankingList"), nameof(RankPanel), Ranking);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_ChangeOpponent"), ChangeOpponents);
        BindButton(Child<Button>("Btn_Plus"), static () => MessageHandler.OnLogicRequsetBuyTimes());
        BindButton(Child<Button>("Btn_Reward"), ShowRewards);
        for (var step = 1; step <= MostSteps; step++)
            if (ChildIfAny<Button>($"Step{step}").Alive() is { } chest)
                BindButton(chest, ShowRewards);
        BindButton(Child<Button>("Btn_Report"), ShowReport);
    }

    void ShowRewards() => AddRewardView().Open();

    void ShowReport()
    {
        if (fightReslutPanel == null)
        {
            fightReslutPanel = Child("BattlefieldReportView").Add<ArenaFightResultPanel>();
            fightReslutPanel.Init();
        }
        Show("ReportNews", false);
        fightReslutPanel.Open();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(refreshTimer);
        TimerManager.Destroy(challageTimeDown);
        // The timer that would have ended the pause is gone by now, so the button is freed here
        // for the next opening.
        EndRefresh();
        foreach (var box in _slots.Select(static slot => slot.Model).Prepend(myModel))
            Instance.Get<AssemblerControl>()!.DestoryUIModel(box, LoadModelEnum.Default, destroyRoot: true);
        fightReslutPanel.Alive()?.Close();
        arenaRankRewardPanel.Alive()?.Close();
    }

    /// <summary>The fight begins, or the player has gone elsewhere.</summary>
    void OnExitCallback(Args? args)
    {
        if (args is [true, ..])
            HideSelf();
    }

    // The role itself

    /// <summary>The others are asked for once it stands there.</summary>
    void LoadMyModel()
    {
        // Without a look nothing is loaded, and the request for opponents in the callback isn't
        // sent either.
        if (Role?.GetAssemblerInfo() is not { } look)
            return;
        look.wingId = 0;
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(LoadModelEnum.Default, LEVELSTAGE, 1, myModel, look, static _ => MessageHandler.GetChallengeObjInfos(), isChangeRot: true);
    }

    void RefreshBaseInfo(Args? args)
    {
        if (args is not [ArenaInfo info] || Role is not { } role)
            return;
        Write("Txt_Fight", info.fightPower.ToString());
        Write("Txt_Rank", info.ranking.ToString());
        BindIcon(Child<UIImage>("Image_Icon"), UtilTools.GetJobIconSpriteName(role.job));
        Write("Txt_Name", role.Name);
        Write("Txt_Level", Local("11", role.mLevel));
        ShowChances(info.challengeNumTotel);
    }

    void ShowChances(int left) => Write("Tex_ChallengeNum", left.ToString());

    void RefreshChallengeNumLeft(Args? args)
    {
        if (args is not [int left])
            return;
        // OnRefreshChallengeNum only passes the number on; writing it here keeps
        // GetLeftArenaChance in step with the label.
        if (Role?.arenaInfo is { } info)
            info.challengeNumTotel = left;
        ShowChances(left);
    }

    void OnBuyTimes(Args? args)
    {
        // Btn_Plus only asks for the terms; they arrive here, and the purchase itself is sent from
        // this box.
        if (args is [int first, int second, int third])
            SystemPrompt.ShowMsgBox("", Local("367", first, second, Role?.vipLevel ?? 0, third), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicBuyTimes(), sureText: "573");
    }

    // The others

    void ChangeOpponents()
    {
        if (!canRefresh)
            return;
        canRefresh = false;
        Child<Button>("Btn_ChangeOpponent").interactable = false;
        // Frame works out the fill from these, while the timer below drives the number and the end
        // of the pause.
        curCD = totalCD = SecondsToRefresh;
        MessageHandler.GetChallengeObjInfos();
        // Writes (3s) at once instead of waiting for the first tick.
        OnRefreshHandler(SecondsToRefresh);
        Show("CD", true);
        TimerManager.CountDown(refreshTimer, SecondsToRefresh, OnRefreshHandler);
    }

    void OnRefreshHandler(int left)
    {
        if (!this.IsAlive())
            return;
        Write("TxtCD", $"({left}s)");
        if (left == 0)
            EndRefresh();
    }

    void EndRefresh()
    {
        canRefresh = true;
        Show("CD", false);
        Child<Button>("Btn_ChangeOpponent").interactable = true;
    }

    protected override void Frame()
    {
        if (curCD <= 0)
            return;
        curCD -= Clock.Delta;
        // The share that is left: 1.5 of 3 seconds fills half. The last step can push curCD below
        // 0, hence the Max.
        Child<UIImage>("CD").fillAmount = Math.Max(0, curCD / totalCD);
    }

    void RefreshChallengeObjInfo(Args? args)
    {
        // Take comes before OrderBy: the first three received are kept and then sorted by place,
        // so 12, 5, 9 fill the slots as 5, 9, 12.
        var opponents = (args ?? []).OfType<ArenaChallengeObjInfo>().Take(Opponents).OrderBy(static one => one.ranking).ToArray();
        Show("ArenaMidView", opponents.Length == 0);
        for (var i = 0; i < _slots.Length; i++)
            if (i < opponents.Length)
                Show(_slots[i], opponents[i]);
            else
            {
                // With two opponents the third slot is emptied, so nobody from an earlier list
                // stays there.
                Instance.Get<AssemblerControl>()!.DestoryUIModel(_slots[i].Model, LoadModelEnum.Default, destroyRoot: true);
                _slots[i].Card.sceneObject.SetActive(false);
            }
    }

    void Show(Slot slot, ArenaChallengeObjInfo opponent)
    {
        var card = slot.Card;
        card.sceneObject.SetActive(true);
        card.Write("Tex_Name", opponent.name);
        card.Write("Tex_Value", opponent.fightPower.ToString());
        card.Write("Tex_RankValue", opponent.ranking.ToString());
        card.Write("Tex_OpponentInfo", Local("11", opponent.level));
        BindIcon(card.Get<UIImage>("Img_OccupationIcon"), UtilTools.GetJobIconSpriteName(opponent.career));
        BindButton(card.Get<Button>("Btn_Challenge"), () => Challenge(opponent), ButtonAniType.none);
        if (opponent.modelInfo.Look is not { } look)
            return;
        look.wingId = 0;
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(LoadModelEnum.Default, LEVELSTAGE, 1, slot.Model, look, null, isChangeRot: true);
    }

    void Challenge(ArenaChallengeObjInfo opponent)
    {
        if (Role is not { } role || !CheckSceneNormal())
            return;
        // During the rest a press offers to pay instead of challenging; otherwise _challenge.Begin
        // decides whether the request goes out.
        if (role.skillCDData.GetSkillCd(MessageHandler.ArenaRest) > 0)
            NeedClearCD();
        else if (_challenge.Begin(opponent.name))
            MessageHandler.ChallengeSomeone(opponent.name);
    }

    // The rest after a fight

    void ShowCoolDown()
    {
        // Runs on opening and again through Follow on skillCDData, so the text keeps up with a
        // rest that changes meanwhile.
        var left = Role?.skillCDData.GetSkillCd(MessageHandler.ArenaRest) ?? 0;
        Show("Txt_CD", left > 0);
        TimerManager.CountDown(challageTimeDown, left, OnCountDownHandler);
    }

    void OnCountDownHandler(int left)
    {
        // The rest is read again at each tick, because it can be cleared before the countdown has
        // run out; a missing role compares as false and ends it too.
        if (left >= 1 && Role?.skillCDData.GetSkillCd(MessageHandler.ArenaRest) > 0)
        {
            Write("Txt_CD", Local("ArenaRest", UtilTools.TimeFormatWithoutHour(left)));
            return;
        }
        Show("Txt_CD", false);
        TimerManager.Destroy(challageTimeDown);
    }

    /// <summary>Whoever doesn't want to wait pays, with bound gold first.</summary>
    static void NeedClearCD()
    {
        if (TemplateManager.GetTemplateData<ArenaConfigData>()?.GetTemplate(1) is not { ClearCDFee: var fee })
            return;
        SystemPrompt.ShowMsgBox(Local("47"), Local("368", fee), PromptType.Style.CANCEL_OK, _ =>
        {
            // Checked when the box is answered, since the gold may have changed while it was open.
            if (Role?.HaveEnoughGold(fee) == true)
                MessageHandler.ClearArenaCD();
        }, sureText: "573");
    }

    // The score of the day

    void RefreshScorePart(Args? args)
    {
        if (args is not [ArenaScoreInfo score])
            return;
        arenaRankRewardPanel.Alive()?.RefreshDailyScorePart();
        // Has to run before the two lines below, which divide by maxDailyScore and print it. With
        // 30 of 120 the slider stands at 0.25; 150 of 120 is capped at 1, though the text still
        // says 150/120.
        RefreshSliderPart(score);
        Child<UISlider>("Slider").value = maxDailyScore == 0 ? 0 : Math.Min((float)score.CurScore / maxDailyScore, 1);
        Write("TextProgress", maxDailyScore == 0 ? "" : $"{score.CurScore}/{maxDailyScore}");
    }

    void RefreshSliderPart(ArenaScoreInfo score)
    {
        const float tilt = 20, seconds = .5f;
        const int times = 100;
        for (var i = 0; i < dailyRewards.Length; i++)
        {
            var reward = dailyRewards[i];
            // Taken before the check for a step, so the maximum is known even if the last chest is
            // missing. This relies on the last row having the highest score.
            if (i == dailyRewards.Length - 1)
                maxDailyScore = reward.Score;
            if (ChildIfAny<Button>($"Step{i + 1}").Alive() is not { } step)
                continue;
            Write($"StepText{i + 1}", reward.Score.ToString());
            var chest = step.Get<UIImage>()!;
            // A refresh begins with a still chest; a swing left running would go on turning one
            // whose reward has been taken.
            Tween.KillAll(chest);
            chest.transform.localEulerAngles = Vector3.Zero;
            var isTaken = score.GetRewards.Contains(reward.ID);
            BindIcon(chest, isTaken ? OpenChest : ShutChest);
            // A reward that is reached but not taken swings: half a second from 0 to -20 degrees,
            // then between -20 and 20, so the loop starts where the first turn ended.
            if (!isTaken && score.CurScore >= reward.Score)
                Tween.Value(0f, -tilt, seconds, angle => chest.transform.localEulerAngles = new(0, 0, angle)).For(chest).OnEnd(() =>
                    Tween.Value(-tilt, tilt, seconds, angle => chest.transform.localEulerAngles = new(0, 0, angle)).For(chest).Loops(times, swing: true));
        }
    }
}
