using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What is open for a while just now, and how long still.</summary>
public sealed class TimeLimitPanel : PanelLogic
{
    const string Ticks = "TimeLimitPanelTicks";

    /// <summary>The texts in sight, with the second of the day at which their activity ends.</summary>
    readonly Dictionary<Text, long> _ends = [];

    static CRoleObject? Role => ObjectManager.mRole;

    public override void OnInit() => BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);

    public override void OnOpen(Args? showParams)
    {
        Follow(Draw, Role?.activityRecordData.ActivityDelegate);
        TimerManager.AddTimerCount(Ticks, 0, (_, _) => Tick());
        Draw();
    }

    protected override void OnLeave() => TimerManager.Destroy(Ticks);

    void Draw()
    {
        _ends.Clear();
        uiComBind!.Get<LoopList>("scroll_Items")!.Show(Role?.activityRecordData.GetTimeLimitActivityNum() ?? [], ShowActivity);
        Tick();
    }

    void ShowActivity(UICommonBind row, ActivityRecordItem item)
    {
        if (ActivityParam.Of(item) is not { } activity)
            return;
        BindIcon(row.Get<UIImage>("Icon"), activity.activityIcon);
        row.Get<Text>("Name")!.text = activity.activityName;
        _ends[row.Get<Text>("Info")!] = EndOf(activity.dTpl!, UtilTools.GetLocalTotleSecond());
        BindButton(row.Get<Button>("btn_Event"), () => UIManager.CreatePanel<EventIntroductionPanel>(true, [activity]));
        BindButton(row.Get<Button>("btn_Join"), () =>
        {
            if (Role?.JoinActivity(activity.dTpl!) == true)
                HideSelf();
        });
    }

    /// <summary>The first end that is still ahead.</summary>
    static long EndOf(DailyActivityTpl row, int now) => row.sEndTime.Split(',').Select(UtilTools.GetSecondByFormate).Where(end => end >= now).DefaultIfEmpty(now).Min();

    void Tick()
    {
        var now = UtilTools.GetLocalTotleSecond();
        foreach (var (text, end) in _ends)
            text.text = GetString("EventLeft", StringType.CommonLocal, [UtilTools.ConvertSecsToHMS((int)Math.Max(end - now, 0))]);
    }
}
