/*
 * Shows one of three pages beside the fight, each with a count-down of its own. OnOpen picks the
 * page from its first argument and the time from its second, or falls back on what is known when
 * they are missing. Counting starts only once the server's time is known: the page's start action
 * waits in _start until OnTimeKnown runs it. The health of both sides comes through the role's
 * callback, whichever page shows, and the panel with both sides reads it from here.
 */
namespace Vela.Client;

/// <summary>Beside the fight of two teams: how long until it begins, how long until the next floor, and how both sides are.</summary>
public sealed class TeamArenaSidePanel : SubPanelLogic
{
    const string PrepareTimer = "TeamArenaPrepareCutDownTimer", StepTimer = "TeamArenaStepCutDownTimer", FightTimer = "TeamArenaFightCutDownTimer";

    UICommonBind bind_Prepare = null!, bind_Step = null!, bind_Fight = null!;
    TeamArenaState state;
    /// <summary>
    /// Only the last one is kept, so a page that was replaced while waiting doesn't start its
    /// count.
    /// </summary>
    Action? _start; // of the page that waits for the server's time
    /// <summary>
    /// The first is a number of seconds left; the other two are seconds of the day and go through
    /// SecondsUntil before they are counted.
    /// </summary>
    long prepareCountDown, stepCountDown, endTime;

    /// <summary>What is left of both sides, as shares; it lasts while another page shows.</summary>
    public float hpLeft { get; private set; }
    public float hpRight { get; private set; }
    int liveNum_Left, liveNum_Right;

    public override void OnInit()
    {
        base.OnInit();
        (bind_Prepare, bind_Step, bind_Fight) = (Child<UICommonBind>("page_Prepare"), Child<UICommonBind>("page_Step"), Child<UICommonBind>("page_Fight"));
        BindButton(bind_Prepare.Get<Button>("Btn_Close"), ExitTeamArena);
        BindButton(bind_Step.Get<Button>("Btn_Close"), ExitTeamArena);
        BindButton(bind_Fight.Get<Button>("btn_Tab"), ShowTabPanel);
        Role?.OnTeamArenaHPChanged.AppendCalls(OnFightInfoChanged);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        state = args is [TeamArenaState wanted, ..] ? wanted : TeamArenaState.Prepare; // something else had its place for a while
        // Read by way of its text, as the callers pass int as well as long. Null means that no
        // time was given.
        var time = args is [_, { } number, ..] && long.TryParse(number.ToString(), out var read) ? read : (long?)null;
        // The state must be set by now. Each call stops its page's old timer and shows the page
        // only if it is the wanted one.
        ShowPage(bind_Prepare, TeamArenaState.Prepare, PrepareTimer);
        ShowPage(bind_Step, TeamArenaState.StepWait, StepTimer);
        ShowPage(bind_Fight, TeamArenaState.Fight, FightTimer);
        Follow(ShowFloor, Role?.ChangesOf("MultiArenaFloor"));
        ShowFloor();
        switch (state)
        {
            case TeamArenaState.Prepare:
                // Opened without a time, it counts what is left of the first count-down and
                // doesn't begin anew.
                prepareCountDown = time ?? CRoleObject.SecondsUntilTeamArena;
                WhenTimeIsKnown(StartPrepare);
                break;
            case TeamArenaState.StepWait:
                stepCountDown = time ?? stepCountDown;
                bind_Step.Write("txt_StepCutdown", "");
                WhenTimeIsKnown(StartStep);
                break;
            case TeamArenaState.Fight:
                // An empty list doesn't match the pattern, so both sides fall to 0 until the next
                // message about their health.
                OnFightInfoChanged([]);
                // The time given comes first, then the one the panel with both sides was told,
                // then the one from before.
                endTime = time ?? UIManager.GetPanelScript<TeamArenaTabPanel>()?.endTime ?? endTime;
                WhenTimeIsKnown(StartFight);
                break;
        }
    }

    void ShowFloor()
    {
        var floor = Local("397", Role?.teamArenaStep ?? 0);
        bind_Step.Write("txt_Step", floor);
        bind_Fight.Write("txt_CurStep", floor);
    }

    void ShowPage(UICommonBind page, TeamArenaState its, string timer)
    {
        TimerManager.Destroy(timer);
        page.sceneObject.SetActive(state == its);
    }

    public override void OnClose()
    {
        base.OnClose();
        Role?.OnTeamArenaHPChanged.RemoveCalls(OnFightInfoChanged);
        UtilTools.CorrectionTime.RemoveCalls(OnTimeKnown);
        foreach (var timer in (ReadOnlySpan<string>)[PrepareTimer, StepTimer, FightTimer])
            TimerManager.Destroy(timer);
    }

    // Times

    void WhenTimeIsKnown(Action start)
    {
        _start = start;
        UtilTools.WhenTimeIsKnown(OnTimeKnown);
    }

    void OnTimeKnown(Args? args)
    {
        // Taken off first, so that one wait starts its count once.
        UtilTools.CorrectionTime.RemoveCalls(OnTimeKnown);
        _start?.Invoke();
    }

    /// <summary>Until a second of the day. A fight may begin before midnight and end after it.</summary>
    internal static long SecondsUntil(long secondOfDay, long now)
    {
        const long day = 24 * 3600;
        // The difference is brought to within half a day either way. At 86000 with an end at 300
        // it is -85700, and a day more makes 700 seconds left. At 300 with an end at 86000 it is
        // 85700, and a day less makes -700: it ended 700 seconds ago.
        var left = (secondOfDay - now) % day;
        return left > day / 2 ? left - day : left < -day / 2 ? left + day : left;
    }

    /// <summary>
    /// At 0 or below a plain "0" is written, so the writers get only positive numbers.
    /// </summary>
    static void Count(string timer, UIText text, long seconds, Func<int, string> write) => TimerManager.CountDown(timer, seconds, left => text.text = left > 0 ? write(left) : "0");

    void StartPrepare() => Count(PrepareTimer, bind_Prepare.Get<UIText>("txt_PrepareCutDown")!, prepareCountDown, UtilTools.ConvertSecsToHours);
    void StartStep() => Count(StepTimer, bind_Step.Get<UIText>("txt_StepCutdown")!, SecondsUntil(stepCountDown, UtilTools.GetLocalTotleSecond()), static left => left.ToString());
    void StartFight() => Count(FightTimer, bind_Fight.Get<UIText>("txt_FightCutDown")!, SecondsUntil(endTime, UtilTools.GetLocalTotleSecond()), UtilTools.ConvertSecsToHours);

    // Both sides

    void OnFightInfoChanged(Args? args)
    {
        (liveNum_Left, hpLeft, liveNum_Right, hpRight) = args is [int own, float ownHealth, int enemies, float theirHealth] ? (own, ownHealth, enemies, theirHealth) : default;
        ShowSide("Left", liveNum_Left, hpLeft);
        ShowSide("Right", liveNum_Right, hpRight);
    }

    void ShowSide(string side, int alive, float health)
    {
        bind_Fight.Get<UISlider>($"slider_{side}HP")!.value = health;
        bind_Fight.Write($"txt_{side}MemNum", alive.ToString());
        // The cast drops the fraction: a share of 0.756 reads 75%.
        bind_Fight.Write($"txt_{side}HP", $"{(int)(health * 100)}%");
    }

    /// <summary>
    /// The panel replaces its list with what it is handed, so its own last list goes back to it;
    /// without the panel the list is empty.
    /// </summary>
    static void ShowTabPanel() =>
        UIManager.CreatePanel<TeamArenaTabPanel>(true, [TeamArenaTabType.Tab, UIManager.GetPanelScript<TeamArenaTabPanel>()?.members ?? []]);

    static void ExitTeamArena() =>
        SystemPrompt.ShowMsgBox(Local("435"), Local("436"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLeaveArena(), sureText: "573");
}
