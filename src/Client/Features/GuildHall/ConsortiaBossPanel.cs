/*
 * Lists the rows of GuildBossData as cards and tells how far the guild's fight is. OnOpen lets in
 * only a role whose boss activity is open or in preparation, draws the cards, listens for the boss
 * info and then asks the server for it. The answer comes to OnGuildBossInfos, which draws the
 * cards again and starts the countdown of the phase. A second timer waits for the activity itself
 * and frees the button to the hall. Go reads phase, boss state and activity to decide whether the
 * role sets off or only gets a text.
 */
using static Vela.Client.GuildBoss;

namespace Vela.Client;

/// <summary>The bosses among which the guild chooses one to fight, and how far it is with that.</summary>
public sealed class ConsortiaBossPanel : PanelLogic
{
    const string ConsortiaBossPanelTimeKey = "ConsortiaBossPanelTimeKey", TimeCount = "ConsortiaBossDownCountTime";
    /// <summary>Of the fight: its row in <see cref="DailyActivityData"/>, and the function that leads there.</summary>
    const int FightDays = 30, FightFunction = 67;
    const int NeedsGuild = 130024, NotNow = 150009, BeatenAlready = 150021;

    GuildBossTpl[] datas = [];
    UIText txt_tips = null!;
    GuildBoss activeStateType = GUILD_BOSS_NONE;
    /// <summary>
    /// Ends of the phases, compared with GetLocalTotleSecond: time2 for the closed phase before the
    /// fight, time3 for the fight's start, time4 for its end. The last two stay 0 when
    /// DailyActivityData has no row for the fight.
    /// </summary>
    long time2, time3, time4;

    /// <summary>What the server has told of those that are open to the guild.</summary>
    public List<GuildBossInfo> bossOpenList { get; private set; } = [];
    public BossState bossState { get; private set; } = BossState.GUILD_BOSS_NONE;

    public override void OnInit()
    {
        base.OnInit();
        txt_tips = Child<UIText>("Txt_tips");
        time2 = GameConfigManager.GetIntVal("GuildBossMatchTime");
        if (DailyActivityData.GetTplByFunRec(FightFunction) is { } fight)
            (time3, time4) = (UtilTools.GetTotleSecondsByTime(fight.sStartTime), UtilTools.GetTotleSecondsByTime(fight.sEndTime));
        BindButton(Child<Button>("Btn_go"), Go);
        BindButton(transform.Find("BG/Button")!.Get<Button>(), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role || role.GetActivityState(GuildActivityMode.Boss) is not (GuildActivityState.Open or GuildActivityState.Prepare))
        {
            // Without a role the question gives null, which isn't true, so that case gets
            // NeedsGuild as well.
            SystemText.ShowNoneSystemText(Role?.IsJionGuild() == true ? NotNow : NeedsGuild, null);
            HideSelf();
            return;
        }
        datas = TemplateManager.GetTemplateData<GuildBossData>()?.GetData().ToArray() ?? [];
        ShowBosses();
        RefreshUI();
        // The listener has to stand before the request goes out, or an answer could come with
        // nobody to hear it.
        Listeners.Add(role.guildBossInfoCallback, OnGuildBossInfos);
        MessageHandler.OnLogicGuildInfo();
    }

    /// <summary>
    /// Back to no phase and no bosses: the next opening starts with locked cards, and Go does
    /// nothing until the server has answered.
    /// </summary>
    protected override void OnLeave()
    {
        (activeStateType, bossState, bossOpenList) = (GUILD_BOSS_NONE, BossState.GUILD_BOSS_NONE, []);
        txt_tips.text = "";
        TimerManager.Destroy(TimeCount);
        TimerManager.Destroy(ConsortiaBossPanelTimeKey);
    }

    void ShowBosses() => Child<LoopList>("ScrollRect").Show(datas, (ConsortiaBossItem card, GuildBossTpl boss) =>
    {
        if (card.bossID != boss.ID)
            card.Open([boss.ID]); // only then: its figure would come anew
        card.Refresh(bossOpenList.Find(info => info.BossID == boss.ID) is { } known ? [known, bossState] : []);
    });

    // How far it is

    /// <summary>The way to the hall is open while the activity is.</summary>
    void RefreshUI()
    {
        if (Role is not { } role)
            return;
        // Prepare counts as open here. Go is stricter: in the phase GUILD_BOSS_START it wants Open
        // itself and otherwise says text 678.
        var isOpen = role.GetActivityState(GuildActivityMode.Boss) is not (GuildActivityState.NonOpen or GuildActivityState.End);
        Child<Button>("Btn_go").interactable = isOpen;
        Child<Button>("Btn_go").ShowReady(isOpen ? null : Local("NotYet"));
        Write("Txt_Time", "");
        TimerManager.CountDown(ConsortiaBossPanelTimeKey, isOpen ? 0 : CRoleObject.GetActivityTimeDown(GuildActivityMode.Boss), left =>
        {
            Write("Txt_Time", UtilTools.ConvertSecsToHours(left));
            if (left == 0)
                RefreshUI();
        });
    }

    /// <param name="args">The bosses that are open, how far the guild is, until when, and how the chosen one is.</param>
    public void OnGuildBossInfos(Args? args)
    {
        // All four values must fit in number and type, or nothing changes. The long only has to be
        // there; the countdowns take their ends from time2 to time4.
        if (args is not [List<GuildBossInfo> bosses, GuildBoss phase, long, BossState state])
            return;
        (bossOpenList, activeStateType, bossState) = (bosses, phase, state);
        ShowBosses();
        ShowPhase();
    }

    void ShowPhase()
    {
        // Not every phase starts a countdown of its own, so an old one would go on writing over
        // the text.
        TimerManager.Destroy(TimeCount);
        switch (activeStateType)
        {
            case GUILD_BOSS_START_SET or GUILD_BOSS_READY: CountDownTo(time3, "854"); break;
            case GUILD_BOSS_START or GUILD_BOSS_WILL_END: CountDownTo(time4, "855"); break;
            // Must stand before the plain GUILD_BOSS_CLOSE, which would take this case too. On a
            // day of the fight, with time2 at 72000 and the clock at 71400, it counts down 600
            // seconds; from 72000 on, the case below applies.
            case GUILD_BOSS_CLOSE when UtilTools.ActivityIsCurDay(FightDays) && time2 > UtilTools.GetLocalTotleSecond(): CountDownTo(time2, "853"); break;
            case GUILD_BOSS_CLOSE: txt_tips.text = Local("852"); break;
        }
    }

    void CountDownTo(long second, string text) => TimerManager.AddTimerCount(TimeCount, UtilTools.Lasting(second - UtilTools.GetLocalTotleSecond()), (left, _) =>
    {
        if (left > 0)
        {
            txt_tips.text = Local(text, UtilTools.ConvertSecsToHours(left));
            return;
        }
        TimerManager.Destroy(TimeCount); // or it would go through all phases, one a second
        // The panel goes on by itself when a countdown ends: closed becomes GUILD_BOSS_START_SET
        // and counts to time3, that becomes GUILD_BOSS_START and counts to time4, and that becomes
        // closed, where it stops.
        activeStateType = activeStateType switch
        {
            GUILD_BOSS_CLOSE => GUILD_BOSS_START_SET,
            GUILD_BOSS_START_SET or GUILD_BOSS_READY => GUILD_BOSS_START,
            GUILD_BOSS_START or GUILD_BOSS_WILL_END => GUILD_BOSS_CLOSE,
            var phase => phase,
        };
        if (activeStateType == GUILD_BOSS_CLOSE)
            txt_tips.text = Local("852"); // until the server says more
        else
            ShowPhase();
    });

    void Go()
    {
        var isBeaten = bossState == BossState.GUILD_BOSS_BE_KILLED;
        switch (activeStateType)
        {
            case GUILD_BOSS_START when !isBeaten && Role?.GetActivityState(GuildActivityMode.Boss) == GuildActivityState.Open:
                HideSelf();
                // The mode is kept for the arrival: CheckStationFindRoad reads it in the hall and
                // leads the role on to the boss.
                Role.OnClickEnterStationBtn(GuildActivityMode.Boss);
                break;
            case GUILD_BOSS_START when !isBeaten:
                SystemText.ShowNoneSystemText("678", 2);
                break;
            case GUILD_BOSS_START or GUILD_BOSS_WILL_END when isBeaten:
                SystemText.ShowNoneSystemText(BeatenAlready, null);
                break;
            // Before the next case, which takes the closed phase on any day. That one repeats the
            // line of the panel, with the time left as last written.
            case GUILD_BOSS_CLOSE when !UtilTools.ActivityIsCurDay(FightDays):
                SystemText.ShowNoneSystemText("852", 2);
                break;
            case GUILD_BOSS_CLOSE or GUILD_BOSS_START_SET or GUILD_BOSS_READY:
                SystemText.ShowNoneSystemText(txt_tips.text, 2);
                break;
        }
    }
}
