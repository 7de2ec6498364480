/*
 * Lists the day's battles as cards and keeps each card up to date by itself. The panel turns a
 * fixed table of activities into parameters and redraws the list when the role's activities
 * change. A card shows either the time left until the battle ends, the time until it begins, or
 * the weekday on which it is next open. When its countdown runs out it calls ShowInfo again, which
 * works out the state afresh and starts the next countdown if there is one.
 */
namespace Vela.Client;

/// <summary>What a card of <see cref="BattleEntryPanel"/> shows.</summary>
public sealed class BattleEntryParam
{
    /// <summary>A row of <see cref="DailyActivityData"/>.</summary>
    public int activityID;
    public string bg = "";
    public ActivityParam? aParam;
}

/// <summary>The battles of the day: when each is, what it brings, and the way there.</summary>
public sealed class BattleEntryPanel : PanelLogic
{
    /// <summary>
    /// The cards appear in this order. An activity without a row in DailyActivityData gets no card.
    /// </summary>
    static readonly (int Activity, string Picture)[] Battles = [(38, "battle_bg1"), (10, "battle_bg2"), (39, "battle_bg4"), (34, "battle_bg3")];

    public override void OnInit() => BindButton(Child<Button>("btn_Close"), HideSelf);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(ShowBattleItems, Role?.activityRecordData.ActivityDelegate); // at midnight, too
        ShowBattleItems();
    }

    /// <summary>Those that the game has.</summary>
    void ShowBattleItems()
    {
        var battles = Battles.Where(static battle => DailyActivityData.GetTpl(battle.Activity) is not null).Select(static battle => new BattleEntryParam { activityID = battle.Activity, bg = battle.Picture }).ToArray();
        Child<LoopList>("scroll_Battles").Show(battles, static (BattleEntryItem card, BattleEntryParam battle) => card.Open([battle]));
    }
}

public sealed class BattleEntryItem : SubPanelLogic
{
    /// <summary>
    /// The weekdays take the numbers 0 to 6 among the strings of BattleEntryWeekDay, so TodayWord
    /// is the one right after them.
    /// </summary>
    const int DaysOfWeek = 7, TodayWord = 7, SpecialMark = 5, LevelTooLow = 150019;
    const string Begins = "753", Ends = "754", Join = "752";

    BattleEntryParam? _param;

    /// <summary>
    /// Holds the activity's number, so that cards count down side by side without stopping each
    /// other.
    /// </summary>
    string Timer => $"BattleItemTimer{_param?.activityID}";
    static string Coloured(string text, bool isOpen) => isOpen ? LabelTool.GreenString(text) : LabelTool.RedString(text);

    protected override void OnLeave() => TimerManager.Destroy(Timer);

    public override void OnOpen(Args? args)
    {
        // Without a parameter or a row nothing is bound, and the card stays as it was.
        if (args is not [BattleEntryParam param] || DailyActivityData.GetTpl(param.activityID) is not { } row)
            return;
        _param = param;
        param.aParam = ActivityParam.Of(row);
        BindButton(Child<Button>("btn_Help"), () => UIManager.CreatePanel<EventIntroductionPanel>(true, [param.aParam]));
        BindButton(Child<Button>("btn_Join"), () => Go(row));
        ShowInfo(row);
    }

    static void Go(DailyActivityTpl row)
    {
        if (Role is not { } role)
            return;
        // A level too low only gives a notice with the level needed; a link without a way does
        // nothing.
        if (role.mLevel < row.LimitLevel)
            SystemText.ShowNoneSystemText(LevelTooLow, [(int)row.LimitLevel]);
        else if (ActivateFunctionData.GetTpl(row.LinkID)?.Way is { } way)
        {
            UIManager.HidePanel(nameof(BattleEntryPanel));
            role.GoToEvent(way, []);
        }
    }

    void ShowInfo(DailyActivityTpl row)
    {
        // A redraw may find no time to count to, and the old countdown must not go on writing
        // then.
        TimerManager.Destroy(Timer);
        Write("txt_Name", _param!.aParam!.activityName);
        BindRawImage(Child<UIRawImage>("img_BG"), _param.bg, bSetNativeSize: false);
        Child<ItemRow>("scroll_Rewards").Show(row.ItemsID);
        // Sunday is 0 here, as in the lists that OpenDay reads.
        var today = (int)UtilTools.GetLocalDataTime().DayOfWeek;
        var (isToday, isOpen) = (UtilTools.ActivityIsCurDay(row.ID), UtilTools.ActivityIsOpen(row.ID));
        var hasTime = true;
        if (isOpen)
        {
            CreatCutDown(row, row.sEndTime, isOpen: true);
            Write("txt_TimeType", Coloured(Local(Ends), isOpen: true));
        }
        else
        {
            // The countdown starts only if the battle is held today, and gives false once today's
            // beginnings have passed.
            hasTime = isToday && CreatCutDown(row, row.sStartTime, isOpen: false);
            Write("txt_TimeType", Coloured(Local(Begins), isOpen: false));
        }
        // With the days "1,3,5": on Wednesday (3) before the beginning it is the word for today;
        // after the last beginning the search starts at 4 and finds 5. On Tuesday (2) it starts at
        // 2 and finds 3.
        Write("txt_BtnContent", isOpen ? Local(Join)
            : GetString(hasTime ? TodayWord : isToday ? OpenDay(row.sEventDate, today + 1) : OpenDay(row.sEventDate, today), StringType.BattleEntryWeekDay));
        Show("root_Time", hasTime);
        Child<Button>("btn_Join").interactable = isOpen;
        Show("mark_Tip", isOpen && row.EventMark == SpecialMark);
    }

    /// <summary>The first weekday from one on that a list such as "1,3,5" names; Sunday is 0, and so is none.</summary>
    public static int OpenDay(string days, int from)
    {
        var listed = days.Split(',');
        // Goes past Saturday and wraps round: for the list "3" from 4 on, day 10 gives 10 % 7 = 3,
        // the same weekday a week later.
        for (var day = from; day < from + DaysOfWeek; day++)
            if (listed.Contains((day % DaysOfWeek).ToString()))
                return day % DaysOfWeek;
        return 0;
    }

    /// <summary>Counts down to the next of some times of today, if one is still to come. A battle begins and ends with the second after it.</summary>
    bool CreatCutDown(DailyActivityTpl row, string times, bool isOpen)
    {
        const int none = -1;
        // Times already past come out negative and are dropped. Of -30, 120 and 3600 it takes 120;
        // if none is left, -1.
        var next = times.Split(',').Select(UtilTools.GetTimeWithoutWeekday).Where(static left => left >= 0).DefaultIfEmpty(none).Min();
        // Runs one second longer than the time left: for 120 it counts from 121 and shows one
        // less, so 0 can be seen before the card is redrawn.
        return next != none && TimerManager.AddTimerCount(Timer, next + 1, (left, _) =>
        {
            if (left < 1)
                ShowInfo(row);
            else
                Write("txt_Time", Coloured(UtilTools.ConvertSecsToHMS(left - 1), isOpen));
        });
    }
}
