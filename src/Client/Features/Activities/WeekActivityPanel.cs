namespace Vela.Client;

/// <summary>An hour of the week's calendar, and the activity that each day has then: a row of <see cref="DailyActivityData"/>, or 0.</summary>
public sealed class WeekCalendarTpl : ITemplate<int>
{
    public int ID;
    [TemplateStrPool] public string sTimes = "";
    public int Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday;

    public int GetKey() => ID;

    /// <summary>From Monday to Sunday.</summary>
    internal int[] Days => [Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday];
}

public sealed class WeekCalendarData : TemplateDict<int, WeekCalendarTpl>
{
    public static WeekCalendarTpl? GetTpl(int id) => TemplateManager.GetTemplateData<WeekCalendarData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>
/// The calendar: hours from above, and beside them what the days from Monday to Sunday have. What is the same on all days stands there once.
/// A tap tells more.
/// </summary>
public sealed class WeekActivityPanel : PanelLogic
{
    static readonly DayOfWeek[] Week =
        [DayOfWeek.Monday, DayOfWeek.Tuesday, DayOfWeek.Wednesday, DayOfWeek.Thursday, DayOfWeek.Friday, DayOfWeek.Saturday, DayOfWeek.Sunday];

    public override void OnInit() => BindButton(Child<Button>("btn_Close"), HideSelf);

    public override void OnOpen(Args? showParams)
    {
        Follow(Draw, Role?.activityRecordData.ActivityDelegate); // at midnight, too
        Draw();
    }

    void Draw()
    {
        for (var i = 0; i < Week.Length; i++)
            Show(Child<UICommonBind>($"gameobject_WeekItem{i + 1}"), new(0, GetString((int)Week[i], StringType.Day).Trim(), Week[i]));
        WeekCalendarTpl[] hours = [.. TemplateManager.GetTemplateData<WeekCalendarData>()?.GetData() ?? []];
        Child<LoopList>("scroll_Items").Show([.. hours.Where(static hour => !IsSame(hour))], (row, hour) =>
        {
            ShowHead(row, hour, hours);
            foreach (var (i, activity) in hour.Days.Index())
                Show(row.Get<UICommonBind>($"Day{i + 1}")!, new(activity, "", Week[i]));
        });
        Child<LoopList>("EachDay").Show([.. hours.Where(IsSame)], (row, hour) =>
        {
            row.Write("Hours", GetStringOrText(hour.sTimes));
            Show(row, new(hour.Monday, "", null));
        });
    }

    static bool IsSame(WeekCalendarTpl hour) => hour.Days.Distinct().Count() == 1;

    /// <summary>Rows of the same hours have one head.</summary>
    static void ShowHead(UICommonBind row, WeekCalendarTpl hour, WeekCalendarTpl[] hours)
    {
        const float Gap = 4;
        WeekCalendarTpl[] headed = [.. hours.Where(other => other.sTimes == hour.sTimes && !IsSame(other))];
        var head = row.Get<UIRect>("Head")!;
        row.Write("Hours", GetStringOrText(hour.sTimes));
        head.sceneObject.SetActive(headed[0] == hour);
        head.SetSize(1, headed.Length * (((UIRect)row.transform).size.Y + Gap) - Gap);
    }

    static void Show(UICommonBind view, WeekActivityParam cell) => UIManager.ViewOn<WeekActivityItem>(view.sceneObject).Open([cell]);
}

/// <param name="Content">The name of a day.</param>
/// <param name="weekDay">None for what each day has.</param>
public sealed record WeekActivityParam(int activityID, string Content, DayOfWeek? weekDay);

/// <summary>A cell of the calendar. It opens with its <see cref="WeekActivityParam"/>.</summary>
public sealed class WeekActivityItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        if (args is not [WeekActivityParam cell])
            return;
        var row = DailyActivityData.GetTpl(cell.activityID);
        SetState(cell.weekDay);
        Write("txt_Content", row is null ? cell.Content : GetString(row.sEventName, StringType.Null));
        Show("img_Icon", row is not null);
        BindIcon(Child<UIImage>("img_Icon"), row?.sEventIcon);
        // Of what the role knows nothing yet, the name is enough.
        var about = Role?.activityRecordData.GetActivityItemByID(cell.activityID, out var item) == true ? ActivityParam.Of(item) : null;
        var button = Child<Button>("btn_Item");
        button.interactable = about is not null;
        BindButton(button, () => UIManager.CreatePanel<EventIntroductionPanel>(true, [about]));
    }

    void SetState(DayOfWeek? weekDay) => Show("mark_curDay", weekDay == UtilTools.GetLocalDataTime().DayOfWeek);
}
