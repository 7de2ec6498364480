/*
 * Lists the day's activities by tab and shows the day's points on a bar with reward boxes. A
 * toggle sets curActivityType and calls ShowActivities, which builds, rates and sorts the entries.
 * OnOpen follows the records behind both halves, draws the bar at once and switches on a tab,
 * whose handler fills the list.
 */
using static Vela.Client.ActivityRules;

namespace Vela.Client;

/// <summary>The activities of the day, what can be joined first, and the bar that they fill with its rewards.</summary>
public sealed class ActivityEntranceView : SubPanelLogic
{
    /// <summary>
    /// Starts at 1 because OnOpen takes one off to index Tabs; the order of both must match.
    /// </summary>
    public enum ChildEntranceType { DailyActivity = 1, LimitActivity, SoonActivity }

    const int Boxes = 5;

    static readonly (string Toggle, ActivityType Type)[] Tabs =
        [("toggle_Daily", ActivityType.EVENT_DAILY), ("toggle_Limit", ActivityType.EVENT_LIMIT), ("toggle_Soon", ActivityType.EVENT_SOON)];

    ActivityType curActivityType;

    public override void OnInit()
    {
        foreach (var (toggle, type) in Tabs)
            BindToggle(Child<UIToggle>(toggle), isOn =>
            {
                // The toggle that goes off reports too, and must not overwrite the type just
                // chosen.
                if (!isOn)
                    return;
                curActivityType = type;
                ShowActivities();
            });
        BindEntry(Child<Button>("btn_Now"), nameof(TimeLimitPanel));
        BindEntry(Child<Button>("btn_Week"), nameof(WeekActivityPanel));
        BindEntry(Child<Button>("Btn_AA"), "ActivityAppearancePanel");
    }

    /// <param name="args">A <see cref="ChildEntranceType"/>.</param>
    public override void OnOpen(Args? args)
    {
        Follow(ShowActivities, Role?.activityRecordData.ActivityDelegate, Role?.activityFuncRecordData.ActivityFuncDelegate);
        Follow(ShowBar, Role?.activityDegreeRecordData, Role?.ChangesOf("DailyActivityValue"));
        ShowBar();
        var tab = args is [int given] ? given : (int)ChildEntranceType.DailyActivity;
        // A value of 2 picks toggle_Limit; one outside 1 to 3 switches no tab.
        if (tab >= 1 && tab <= Tabs.Length)
            Child<UIToggle>(Tabs[tab - 1].Toggle).SwitchToggleOn();
    }

    void ShowActivities()
    {
        var activities = new List<ActivityParam>();
        // Items for which ActivityParam.Of gives null are left out.
        foreach (var item in Role?.activityRecordData.GetActivityListByType(curActivityType) ?? [])
            if (ActivityParam.Of(item) is { } activity)
            {
                (activity.activityState, activity.SortPriority) = Stand(activity);
                activities.Add(activity);
            }
        activities.Sort(SortActivity);
        Child<LoopList>("scroll_Events").Show(activities, static (ActivityItem row, ActivityParam activity) => row.Open([activity]), of: curActivityType);
    }

    // The bar

    void ShowBar()
    {
        if (Role is not { } role)
            return;
        var bar = Child<UISlider>("slider_EventValue");
        var most = role.activityDegreeRecordData.GetMaxValue();
        // No rewards give a maximum of 0, so the bar stays empty instead of dividing by it; points
        // beyond the maximum stop at 1.
        bar.value = most == 0 ? 0 : Math.Clamp(role.activityValue / (float)most, 0, 1);
        Write("txt_curActivityValue", role.activityValue.ToString());
        var rewards = role.activityDegreeRecordData.GetData().Values.OrderBy(static reward => reward.value).ToArray();
        // The boxes are filled only when there is exactly one reward for each; otherwise they stay
        // as they are.
        if (rewards.Length != Boxes)
            return;
        var (start, width) = (bar.sceneObject.rect!.anchoredPosition.X, bar.sceneObject.rect.rect.Width);
        for (var i = 0; i < Boxes; i++)
        {
            var box = Child<UICommonBind>($"ActivityValueItem{i + 1}");
            // Each box stands where the bar reaches its points: with start 10, width 400 and a
            // maximum of 100, a reward at 25 sits at 110.
            box.sceneObject.rect!.anchoredPosition = box.sceneObject.rect.anchoredPosition with { X = start + width * rewards[i].value / most };
            UIManager.ViewOn<ActivityValueItem>(box.sceneObject).Open([new ActivityValueParam(rewards[i].value, (MessageDefine.DailyActAwdState)rewards[i].state)]);
        }
    }
}
