using Vela.RedPoint;
using static Vela.Client.ActivityRules;

namespace Vela.Client;

/// <summary>A row of the day's list. It opens with its <see cref="ActivityParam"/>: there is a button for what can be joined, and for all else a word that says why not.</summary>
public sealed class ActivityItem : SubPanelLogic
{
    const int Marks = 5, FirstMark = 2;

    ActivityParam data = new();
    UICommonBind _names = null!;

    /// <summary>The badge of an activity. Whoever has gone there once doesn't need it any more.</summary>
    public static string BadgeOf(int activity) => $"ActivityItem_{activity}_RedPoint";

    public override void OnInit()
    {
        base.OnInit();
        _names = Get<UICommonBind>()!;
        BindButton(_names.Get<Button>("btn_Join"), OnClickJoin);
        BindButton(_names.Get<Button>("btn_Buy"), OnClickJoin); // more is sold where it is joined
        BindButton(Get<Button>(), () => UIManager.CreatePanel<EventIntroductionPanel>(true, [data]));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [ActivityParam activity])
            return;
        data = activity;
        BindIcon(_names.Get<UIImage>("img_Icon"), data.activityIcon);
        _names.Get<Text>("txt_Name")!.text = data.activityName;
        _names.Get<Text>("txt_Dec")!.text = data.activityDec2;
        _names.Get<SceneObject>("Twice")!.SetActive(PaysTwice(data.dTpl!, UtilTools.GetLocalDataTime().DayOfWeek));
        _names.Get<Text>("txt_EventValue")!.text = $"{data.activeCur}/{data.activeNumMax}";
        for (var i = 0; i < Marks; i++)
            _names.Get<SceneObject>($"sign_mark{i + 1}")!.SetActive(data.activityMark == i + FirstMark);
        SetState();
    }

    void SetState()
    {
        var state = data.activityState;
        var canBuy = state == ActivityState.Complete && data.JoinsToBuy > 0;
        _names.Get<Text>("txt_Time")!.text = canBuy ? Local("745", data.JoinsToBuy) : state != ActivityState.CanJoin ? "" : data.joinLimit == -1 ? Local("283") : Local("DailyTimes", LabelTool.GreenString($"{data.JoinsLeft}/{data.joinLimit}"));
        _names.Get<Text>("txt_LvLimit")!.text = state switch
        {
            ActivityState.CanJoin => "",
            ActivityState.Complete => canBuy ? "" : LabelTool.GreenString(Local("DailyDone")),
            ActivityState.Close => Local("DailyOver"),
            ActivityState.LevelLimit => data.SortPriority == 0 ? data.aTpl!.GetCondition() : Local("DailyOpenLevel", data.SortPriority),
            _ => WhenOpen(data.dTpl!),
        };
        _names.Get<SceneObject>("btn_Join")!.SetActive(state == ActivityState.CanJoin);
        _names.Get<SceneObject>("btn_Buy")!.SetActive(canBuy);
        _names.Get<SceneObject>("redPoint")!.SetActive(data.joinLimit != -1 && !RedPointControl.InRPBlockBox(BadgeOf(data.activityID)));
    }

    internal static string WhenOpen(DailyActivityTpl row)
    {
        var now = UtilTools.GetLocalDataTime();
        return GetDays(row, now) switch
        {
            0 => Local("DailyOpenTime", GetTime(row, now)),
            1 => Local("DailyOpenTomorrow"),
            var days => Local("DailyOpenDay", days),
        };
    }

    void OnClickJoin()
    {
        var role = ObjectManager.mRole;
        Instance.Get<RedPointControl>()?.AddRPBlockBox(BadgeOf(data.activityID));
        role?.activityRecordData.ActivityDelegate.ExecuteCalls([]);
        if (role?.JoinActivity(data.dTpl!) == true)
            UIManager.HidePanel(nameof(EventEntrancePanel));
    }
}
