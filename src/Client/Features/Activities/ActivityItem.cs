/*
 * Fills one row of the activity list from the ActivityParam that OnOpen receives. OnOpen writes
 * the fixed texts and then calls SetState, which turns activityState into a time text, a reason
 * text and at most one of two buttons. Both buttons lead to OnClickJoin, which works on the same
 * stored data. The row only reads activityState and SortPriority, so they must be set before it
 * opens.
 */
using Vela.RedPoint;
using static Vela.Client.ActivityRules;

namespace Vela.Client;

/// <summary>A row of the day's list. It opens with its <see cref="ActivityParam"/>: there is a button for what can be joined, and for all else a word that says why not.</summary>
public sealed class ActivityItem : SubPanelLogic
{
    /// <summary>
    /// sign_mark1 to sign_mark5 answer to activityMark 2 to 6; any other mark shows none.
    /// </summary>
    const int Marks = 5, FirstMark = 2;

    ActivityParam data = new();

    /// <summary>The badge of an activity. Whoever has gone there once doesn't need it any more.</summary>
    public static string BadgeOf(int activity) => $"ActivityItem_{activity}_RedPoint";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Join"), OnClickJoin);
        BindButton(Child<Button>("btn_Buy"), OnClickJoin); // more is sold where it is joined
        BindButton(Get<Button>(), () => UIManager.CreatePanel<EventIntroductionPanel>(true, [data]));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [ActivityParam activity])
            return;
        data = activity;
        BindIcon(Child<UIImage>("img_Icon"), data.activityIcon);
        Write("txt_Name", data.activityName);
        Write("txt_Dec", data.activityDec2);
        Show("Twice", PaysTwice(data.dTpl!, UtilTools.GetLocalDataTime().DayOfWeek));
        Write("txt_EventValue", $"{data.activeCur}/{data.activeNumMax}");
        for (var i = 0; i < Marks; i++)
            Show($"sign_mark{i + 1}", data.activityMark == i + FirstMark);
        SetState();
    }

    void SetState()
    {
        var state = data.activityState;
        var canBuy = state == ActivityState.Complete && data.JoinsToBuy > 0;
        // JoinsLeft includes bought joins, so the first number can exceed the limit: limit 3, two
        // bought and none used gives 5/3.
        Write("txt_Time", canBuy ? Local("745", data.JoinsToBuy) : state != ActivityState.CanJoin ? "" : data.joinLimit == -1 ? Local("283") : Local("DailyTimes", LabelTool.GreenString($"{data.JoinsLeft}/{data.joinLimit}")));
        Write("txt_LvLimit", state switch
        {
            ActivityState.CanJoin => "",
            ActivityState.Complete => canBuy ? "" : LabelTool.GreenString(Local("DailyDone")),
            ActivityState.Close => Local("DailyOver"),
            ActivityState.LevelLimit => data.SortPriority == 0 ? data.aTpl!.GetCondition() : Local("DailyOpenLevel", data.SortPriority),
            _ => WhenOpen(data.dTpl!),
        });
        Show("btn_Join", state == ActivityState.CanJoin);
        Show("btn_Buy", canBuy);
        Show("redPoint", data.joinLimit != -1 && !RedPointControl.InRPBlockBox(BadgeOf(data.activityID)));
    }

    internal static string WhenOpen(DailyActivityTpl row)
    {
        var now = UtilTools.GetLocalDataTime();
        // On a Friday, "0,6" gives 2 days to Sunday and 1 to Saturday; the smaller wins, so the
        // text says tomorrow.
        return GetDays(row, now) switch
        {
            0 => Local("DailyOpenTime", GetTime(row, now)),
            1 => Local("DailyOpenTomorrow"),
            var days => Local("DailyOpenDay", days),
        };
    }

    void OnClickJoin()
    {
        var role = Role;
        Instance.Get<RedPointControl>()?.AddRPBlockBox(BadgeOf(data.activityID));
        // JoinableRPNode follows this delegate and reads the block box, so the badge has to be in
        // there first.
        role?.activityRecordData.ActivityDelegate.ExecuteCalls([]);
        if (role?.JoinActivity(data.dTpl!) == true)
            UIManager.HidePanel(nameof(EventEntrancePanel));
    }
}
