/*
 * Shows one activity and lets the role join it. OnOpen has Draw follow the role's level and the
 * activity records, then hands its argument to OnRefresh, which stores it and draws; later news
 * redraws the stored activity. Draw takes the state from ActivityRules.Stand, and that decides the
 * level line, the reason text and which of two buttons appears. Both buttons run Join.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>What an activity is about, when and for whom it is open, and what it brings. Opened with its <see cref="ActivityParam"/>.</summary>
public sealed class EventIntroductionPanel : PanelLogic
{
    ActivityParam? data;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Join"), Join);
        BindButton(Child<Button>("Before"), Join);
    }

    public override void OnOpen(Args? showParams)
    {
        Follow(Draw, Role?.ChangesOf("Level"), Role?.activityRecordData.ActivityDelegate);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Arguments of another shape leave the stored activity and the picture as they are.
        if (showParams is not [ActivityParam activity])
            return;
        data = activity;
        Draw();
    }

    void Draw()
    {
        if (data is not { dTpl: not null } activity)
            return;
        BindIcon(Child<UIImage>("img_EventIcon"), activity.activityIcon);
        Write("txt_EventName", activity.activityName);
        Write("txt_EventType", Local("PeopleLimit", activity.memberLimitDec));
        Write("txt_EventTime", Local("TimeLimit", activity.timeLimit));
        Write("txt_EventDec", Local("EventIntroduction", activity.activityDec));
        Child<ItemRow>("root_Rewards").Show(activity.activityRewardID);
        var (state, level) = ActivityRules.Stand(activity);
        var isTooYoung = state == ActivityState.LevelLimit;
        // An aTpl of Type 1 words its own condition; otherwise, also without an aTpl, the level
        // text is used. A role that is too young sees the level that Stand returned, others the
        // activity's own limit.
        Write("txt_EventLevel", activity.aTpl is not { Type: 1 } function ? Local("LevelLimit", isTooYoung ? TextColors.LevelTooLow : TextColors.LevelReached, isTooYoung ? level : activity.levelLimit)
            : isTooYoung ? LabelTool.RedString(function.GetCondition()) : function.GetCondition());
        Write("Why", state switch
        {
            ActivityState.TimeLimit => Local("EventOpens", ActivityItem.WhenOpen(activity.dTpl)),
            ActivityState.Close => Local("DailyOver"),
            _ => "",
        });
        var before = state == ActivityState.TimeLimit ? Before(activity.dTpl.sBefore) : "";
        var isBefore = before.Length > 0;
        // Has to come after the first writing of Why, because it replaces the opening hour with
        // the text for the current step.
        if (isBefore)
            Write("Why", GetString(before + "Now", StringType.Null));
        Show("Before", isBefore);
        Write("BeforeText", isBefore ? GetString(before, StringType.Null) : "");
        Show("btn_Join", !isBefore);
        var join = Child<Button>("btn_Join");
        if (state == ActivityState.LevelLimit)
            join.ShowReady(level > 0 ? Local("FuncOpenLv", level) : Local("NotYet"));
        else if (state == ActivityState.Complete && activity.JoinsToBuy == 0) // more is sold where it is joined
            join.ShowReady(Local("NoneLeftToday"));
        else
            join.ShowReady(state is ActivityState.CanJoin or ActivityState.Complete);
    }

    /// <summary>What one can do now, of all that goes on until it opens.</summary>
    static string Before(string hours)
    {
        var now = UtilTools.GetLocalDataTime().ToString("HH:mm", CultureInfo.InvariantCulture);
        // Entries have to be in ascending order with two-digit hours, since they are compared as
        // text. The tilde sorts after the space, so the current minute counts: at 19:30, "19:00
        // a,19:30 b,20:00 c" gives b. Before the first entry the result is empty.
        return hours.Split(',').LastOrDefault(hour => string.CompareOrdinal(hour, now + "~") < 0)?.Split(' ')[^1] ?? "";
    }

    void Join()
    {
        // A join that does not succeed leaves both panels open.
        if (data?.dTpl is not { } row || Role?.JoinActivity(row) != true)
            return;
        HideSelf();
        UIManager.HidePanel(nameof(EventEntrancePanel));
    }
}
