namespace Vela.Client;

/// <summary>What is open for a while just now, and how long still. When that is nothing, it knows something else to do.</summary>
public sealed class TimeLimitPanel : PanelLogic
{
    static ActivityRecordData? Activities => Role?.activityRecordData;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Tip"), () =>
        {
            if (Role?.GetActivityTips().FirstOrDefault() is not { } tip)
                return;
            Leave();
            Role.GoParam(tip.Args);
        });
    }

    /// <summary>The role sets out, so that nothing may hide the world.</summary>
    internal static void Leave()
    {
        UIManager.HidePanel(nameof(TimeLimitPanel));
        UIManager.HidePanel(nameof(EventEntrancePanel));
    }

    public override void OnOpen(Args? showParams)
    {
        Follow(Draw, Activities?.ActivityDelegate);
        Draw();
    }

    protected override void OnLeave() => TimerManager.ClearTimerWithPrefix(TimeLimitItem.Timers);

    /// <summary>Activities move up to other rows when one ends, so all count-downs begin anew.</summary>
    void Draw()
    {
        TimerManager.ClearTimerWithPrefix(TimeLimitItem.Timers);
        Child<LoopList>("scroll_Items").Show([.. (Activities?.GetTimeLimitActivityNum() ?? []).Select(static item => new TimeLimitParam(item.activityID, item.activityInfo!))],
            static (TimeLimitItem row, TimeLimitParam activity) => row.Open([activity]));
        var tip = Role?.GetActivityTips().FirstOrDefault();
        Write("txt_Tip", GetString(tip?.TipString ?? "EventTipNone", StringType.Null));
        Show("btn_Tip", tip is not null);
    }
}

public sealed record TimeLimitParam(int activityID, DailyActivityTpl dTpl);

/// <summary>Such an activity: what it is about, the way there, and the time that is left. It opens with its <see cref="TimeLimitParam"/>.</summary>
public sealed class TimeLimitItem : SubPanelLogic
{
    /// <summary>What the names of their timers begin with. The panel ends them.</summary>
    internal const string Timers = "ActivityCutDownTimer";

    TimeLimitParam? data;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Event"), OnClickEvent);
        BindButton(Child<Button>("btn_Join"), OnJoin);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [TimeLimitParam activity])
            return;
        data = activity;
        BindIcon(Child<UIImage>("Icon"), data.dTpl.sEventIcon);
        Write("Name", GetString(data.dTpl.sEventName, StringType.Null));
        CreatCutDown();
    }

    /// <summary>Until the first end that is still ahead.</summary>
    void CreatCutDown()
    {
        var now = UtilTools.GetLocalTotleSecond();
        var end = data!.dTpl.sEndTime.Split(',').Select(UtilTools.GetSecondByFormate).Where(end => end >= now).DefaultIfEmpty(now).Min();
        TimerManager.AddTimerCount($"{Timers}{data.activityID}", UtilTools.Lasting(end - now), (left, _) => Write("Info", Local("EventLeft", UtilTools.ConvertSecsToHMS(left))));
    }

    void OnClickEvent()
    {
        if (Role?.activityRecordData.GetActivityItemByID(data!.activityID, out var item) == true)
            UIManager.CreatePanel<EventIntroductionPanel>(true, [ActivityParam.Of(item)]);
    }

    void OnJoin()
    {
        if (Role?.JoinActivity(data!.dTpl) == true)
            TimeLimitPanel.Leave();
    }
}
