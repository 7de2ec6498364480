/*
 * Shows the boss of the day in a panel with his state, countdown, rewards and damage ranking, and
 * a button that leads to him. OnOpen attaches its listeners, fills the panel with placeholders and
 * what the role already knows, then asks the server; the answers come back through OnBaseInfo and
 * OnRanking. Both read their data from the role and ignore the arguments. OnLeave stops the
 * countdown and clears the figure.
 */
using static Vela.Client.WorldBossActiveStatus;

namespace Vela.Client;

/// <summary>The world's boss of the day: how he is, what he brings, who struck hardest, and the way to him.</summary>
public sealed class WorldBossPanel : PanelLogic
{
    const string TimeKey = "WorldBossTimeDown", Unknown = "???";

    List<Action> tabActions = [];
    /// <summary>
    /// ID of the boss whose figure is on show, 0 for none; it keeps Draw from building the same
    /// figure again with each answer.
    /// </summary>
    int _figure;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Go"), OnGo, coolTime: 1);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        tabActions = BindTab([Tab("UIToggle1", "WorldBossRewardPanel"), Tab("UIToggle2", "RankPanel")]);
    }

    /// <summary>
    /// Relies on a naming rule: the button "UIToggle1" needs a child "UIToggle1On" for its active
    /// look.
    /// </summary>
    ToggleTab Tab(string button, string page) => new() { btnTab = Child<Button>(button), m_TabPanel = Child(page), m_ActiveObj = Child(button + "On") };

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // OnLeave has cleared the figure, so the next Draw must build it even for the same boss.
        _figure = 0;
        Listeners.Add(role.QueryActivityBaseInfo, OnBaseInfo);
        Listeners.Add(role.QueryDemageRankInfo, OnRanking);
        Listeners.Add(role.QueryDemageSelfRankInfo, OnRanking);
        Follow(static () => MessageHandler.OnLogicWorldBossBaseInfo(), UtilTools.CorrectionTime); // at midnight, too
        ShowBoss(null); // until the server has said how he is
        ShowTime(null);
        ShowRewards(role.GetCurBossInfo());
        OnRanking(null);
        tabActions[0]();
        MessageHandler.OnLogicWorldBossBaseInfo();
    }

    void OnBaseInfo(Args? args) => Draw();

    void Draw()
    {
        var boss = Role?.GetCurBossInfo();
        ShowBoss(boss);
        ShowTime(boss);
        ShowRewards(boss);
        // Only the figure is skipped here; the texts above are written each time.
        if (boss is null || boss.tplBoss.ID == _figure)
            return;
        _figure = boss.tplBoss.ID;
        BossFigure.Show(Child<UISceneBox>("MidView"), _figure);
    }

    /// <summary>
    /// Has three cases: no boss gives question marks and a full bar, a boss without maxHp gives the
    /// values of his template, and otherwise the live ones count. A live level of 4 is shown as 5,
    /// and 250 of 1000 hp fills a quarter of the bar.
    /// </summary>
    void ShowBoss(WorldBossInfo? boss)
    {
        Child<Button>("Btn_Go").interactable = boss is not null;
        var isKnown = boss?.maxHp >= 1;
        Write("Txt_BossName", boss is null ? Unknown : GetString(boss.tplBoss.ID, StringType.NpcName));
        Write("Txt_Lv", Local("31", boss is null ? Unknown : isKnown ? boss.level + 1 : boss.tplBoss.OrgLevel));
        Write("TextHp", boss is null ? $"{Unknown}/{Unknown}" : isKnown ? $"{boss.hp}/{boss.maxHp}" : $"{boss.tplBoss.OrgHp}/{boss.tplBoss.OrgHp}");
        Child<Slider>("Fill").value = isKnown ? (float)boss!.hp / boss.maxHp : 1;
    }

    void ShowTime(WorldBossInfo? boss)
    {
        var isOpen = boss?.state == STATE_WBOSS_ACTIVE_OPEN;
        // Counts to the end while he is open, to the start while he is still to come, and is 0
        // once he is over. With a start of 1000 and 600 to last, an open boss at 1200 has 400
        // left, and one not yet open at 700 has 300 to go. The boss comes from the role, so Role!
        // holds when he is open.
        var left = boss is null || boss.bEnd && !isOpen ? 0 : UtilTools.Lasting(boss.tplBoss.StartTime + (isOpen ? Role!.activityRemainTime : 0) - UtilTools.GetLocalTotleSecond());
        Show("TimeDown", left >= 1);
        Write("Txt_Time", Local(left < 1 ? "588" : isOpen ? "62" : "61"));
        TimerManager.CountDown(TimeKey, left, seconds => Write("TimeDown", UtilTools.ConvertSecsToHours(seconds)));
    }

    void ShowRewards(WorldBossInfo? boss)
    {
        Child<ItemRow>("KillRewardParent").Show(boss is null ? 0 : WorldBossAwardData.GetLastKillReward(boss.tplBoss.ID, boss.level));
        // Without a boss, isDefault asks for the default list, so that the page has awards before
        // the server answers.
        var awards = WorldBossAwardData.GetRankAwards(boss?.tplBoss.ID ?? 0, boss?.level ?? 0, isDefault: boss is null);
        Child<LoopList>("RewardParent").Show(awards, static (row, award) =>
        {
            // Ranks 1 to 1 become "1", ranks 4 to 10 become "4-10".
            row.Write("Txt_Rank", award.MinRank == award.MaxRank ? award.MinRank.ToString() : $"{award.MinRank}-{award.MaxRank}");
            row.Get<ItemRow>("Content")!.Show(award.WinReward);
        });
    }

    void OnRanking(Args? args)
    {
        var ranking = Role?.DemageRankList ?? [];
        Show("Img_Empty", ranking.Count == 0);
        Child<LoopList>("Rank").Show(ranking, static (row, info) =>
        {
            row.Write("Txt_rank", info.rank.ToString());
            row.Write("Txt_name", info.name);
            row.Write("Txt_hurt", UtilTools.ConvertNumber(info.hitNum));
        });
        // Without a role the comparison with null is false, so the own row is hidden, as it is for
        // rank 0.
        Show("Image_Me", Role?.MyDemageRank > 0);
        Write("Txt_PlayerName", Role?.Name ?? "");
        Write("Txt_Rank", $"{Role?.MyDemageRank}");
        Write("Txt_Hurt", UtilTools.ConvertNumber(Role?.MyDemageHit ?? 0));
    }

    void OnGo()
    {
        if (Role is not { } role || role.GetCurBossInfo() is not { } boss)
            return;
        // Sent even when he turns out not to be open, so the role's state is asked for again with
        // each try.
        MessageHandler.OnLogicWorldBossOpenState();
        if (boss.state != STATE_WBOSS_ACTIVE_OPEN)
        {
            // One text for a boss who is over, another for any other state that isn't open; the
            // panel stays open in both cases.
            SystemText.ShowNoneSystemText(boss is { bEnd: true, state: STATE_WBOSS_ACTIVE_CLOSE } ? "597" : "218", 2);
            return;
        }
        // In the boss's own scene the role goes there directly; from elsewhere the server has to
        // move it first.
        if (GameSceneManager.sceneID == boss.tplBoss.SceneID)
            role.GotoWorldBoss();
        else
            MessageHandler.OnLogicWorldBossTransmit(boss.tplBoss.SceneID);
        HideSelf();
    }

    protected override void OnLeave()
    {
        // Without this the countdown would go on writing to a panel that has been left.
        TimerManager.Destroy(TimeKey);
        BossFigure.Clear(Child<UISceneBox>("MidView"));
    }
}
