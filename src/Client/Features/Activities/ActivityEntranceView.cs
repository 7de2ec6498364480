using Vela.Client.Core;
using Vela.RedPoint;
using static Vela.Client.ActivityRules;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>The activities of the day, what can be joined first, and the bar that they fill with its rewards.</summary>
public sealed class ActivityEntranceView : SubPanelLogic
{
    public enum ChildEntranceType { DailyActivity = 1, LimitActivity, SoonActivity }

    const int Boxes = 5, Marks = 5, FirstMark = 2;

    static readonly (string Toggle, ActivityType Type)[] Tabs =
        [("toggle_Daily", ActivityType.EVENT_DAILY), ("toggle_Limit", ActivityType.EVENT_LIMIT), ("toggle_Soon", ActivityType.EVENT_SOON)];

    UICommonBind _names = null!;
    ActivityType curActivityType;
    OneRequest _request;

    static CRoleObject? Role => ObjectManager.mRole;
    static string Local(string key, params Args args) => GetString(key, StringType.CommonLocal, args);

    public override void OnInit()
    {
        _names = Get<UICommonBind>()!;
        foreach (var (toggle, type) in Tabs)
            BindToggle(_names.Get<UIToggle>(toggle), isOn =>
            {
                if (!isOn)
                    return;
                curActivityType = type;
                ShowActivities(fromTop: true);
            });
        BindEntry(_names.Get<Button>("btn_Now"), nameof(TimeLimitPanel));
        BindEntry(_names.Get<Button>("btn_Week"), nameof(WeekActivityPanel));
        BindEntry(_names.Get<Button>("Btn_AA"), "ActivityAppearancePanel");
    }

    /// <param name="args">A <see cref="ChildEntranceType"/>.</param>
    public override void OnOpen(Args? args)
    {
        Follow(ShowActivities, Role?.activityRecordData.ActivityDelegate, Role?.activityFuncRecordData.ActivityFuncDelegate);
        Follow(ShowBar, Role?.activityDegreeRecordData, Role?.ChangesOf("DailyActivityValue"));
        ShowBar();
        var tab = args is [int given] ? given : (int)ChildEntranceType.DailyActivity;
        if (tab >= 1 && tab <= Tabs.Length)
            _names.Get<UIToggle>(Tabs[tab - 1].Toggle)!.SwitchToggleOn();
    }

    void ShowActivities() => ShowActivities(fromTop: false);

    void ShowActivities(bool fromTop)
    {
        var activities = new List<ActivityParam>();
        foreach (var item in Role?.activityRecordData.GetActivityListByType(curActivityType) ?? [])
            if (ActivityParam.Of(item) is { } activity)
            {
                (activity.activityState, activity.SortPriority) = Stand(activity);
                activities.Add(activity);
            }
        activities.Sort(SortActivity);
        _names.Get<LoopList>("scroll_Events")!.Show(activities, ShowActivity, fromTop);
    }

    /// <summary>With a button for what can be joined; for all else with a word that says why not.</summary>
    void ShowActivity(UICommonBind row, ActivityParam activity)
    {
        var state = activity.activityState;
        BindIcon(row.Get<UIImage>("img_Icon"), activity.activityIcon);
        row.Get<Text>("txt_Name")!.text = activity.activityName;
        row.Get<Text>("txt_Dec")!.text = activity.activityDec2;
        row.Get<Text>("txt_EventValue")!.text = $"{activity.activeCur}/{activity.activeNumMax}";
        var canBuy = state == ActivityState.Complete && activity.JoinsToBuy > 0;
        row.Get<Text>("txt_Time")!.text = canBuy ? Local("745", activity.JoinsToBuy) : state != ActivityState.CanJoin ? "" : activity.joinLimit == -1 ? Local("283") : Local("DailyTimes", activity.JoinsLeft, activity.joinLimit);
        row.Get<Text>("txt_LvLimit")!.text = state switch
        {
            ActivityState.CanJoin => "",
            ActivityState.Complete => canBuy ? "" : LabelTool.GreenString(Local("DailyDone")),
            ActivityState.Close => Local("DailyOver"),
            _ => WhenOpen(activity),
        };
        for (var i = 0; i < Marks; i++)
            row.Get<SceneObject>($"sign_mark{i + 1}")!.SetActive(activity.activityMark == i + FirstMark);
        row.Get<SceneObject>("btn_Join")!.SetActive(state == ActivityState.CanJoin);
        row.Get<SceneObject>("redPoint")!.SetActive(activity.joinLimit != -1 && !RedPointControl.InRPBlockBox(BadgeOf(activity.activityID)));
        BindButton(row.Get<Button>("btn_Join"), () => Join(activity));
        row.Get<SceneObject>("btn_Buy")!.SetActive(canBuy);
        BindButton(row.Get<Button>("btn_Buy"), () => Join(activity)); // more is sold where it is joined
        BindButton(row.sceneObject.Get<Button>(), () => UIManager.CreatePanel<EventIntroductionPanel>(true, [activity]));
    }

    static string WhenOpen(ActivityParam activity)
    {
        var (row, now) = (activity.dTpl!, UtilTools.GetLocalDataTime());
        if (activity.activityState == ActivityState.LevelLimit)
            return activity.SortPriority == 0 ? activity.aTpl!.GetCondition() : Local("DailyOpenLevel", activity.SortPriority);
        return GetDays(row, now) switch
        {
            0 => Local("DailyOpenTime", GetTime(row, now)),
            1 => Local("DailyOpenTomorrow"),
            var days => Local("DailyOpenDay", days),
        };
    }

    /// <summary>The badge of an activity. Whoever has gone there once doesn't need it any more.</summary>
    public static string BadgeOf(int activity) => $"ActivityItem_{activity}_RedPoint";

    void Join(ActivityParam activity)
    {
        Instance.Get<RedPointControl>()?.AddRPBlockBox(BadgeOf(activity.activityID));
        Role?.activityRecordData.ActivityDelegate.ExecuteCalls([]);
        if (Role?.JoinActivity(activity.dTpl!) == true)
            UIManager.HidePanel(nameof(EventEntrancePanel));
    }

    // The bar

    void ShowBar()
    {
        _request.End();
        if (Role is not { } role)
            return;
        var bar = _names.Get<UISlider>("slider_EventValue")!;
        var most = role.activityDegreeRecordData.GetMaxValue();
        bar.value = most == 0 ? 0 : Math.Clamp(role.activityValue / (float)most, 0, 1);
        _names.Get<Text>("txt_curActivityValue")!.text = role.activityValue.ToString();
        var rewards = role.activityDegreeRecordData.GetData().Values.OrderBy(static reward => reward.value).ToArray();
        if (rewards.Length != Boxes)
            return;
        var (start, width) = (bar.sceneObject.rect!.anchoredPosition.X, bar.sceneObject.rect.rect.Width);
        for (var i = 0; i < Boxes; i++)
        {
            var box = _names.Get<UICommonBind>($"ActivityValueItem{i + 1}")!;
            box.sceneObject.rect!.anchoredPosition = box.sceneObject.rect.anchoredPosition with { X = start + width * rewards[i].value / most };
            ShowReward(box, rewards[i].value, (MessageDefine.DailyActAwdState)rewards[i].state);
        }
    }

    void ShowReward(UICommonBind box, int points, MessageDefine.DailyActAwdState state)
    {
        box.Get<Text>("txt_ActiviteValue")!.text = points.ToString();
        box.Get<SceneObject>("Mark_Comlete")!.SetActive(state == MessageDefine.DailyActAwdState.DAILY_ACTIVITY_AWARD_STATE_ACCEPTED);
        box.Get<SceneObject>("Canget")!.SetActive(state == MessageDefine.DailyActAwdState.DAILY_ACTIVITY_AWARD_STATE_EXIST);
        box.Get<SceneObject>("Take")!.SetActive(state == MessageDefine.DailyActAwdState.DAILY_ACTIVITY_AWARD_STATE_EXIST);
        BindButton(box.Get<Button>("Take"), () =>
        {
            if (_request.Begin())
                MessageHandler.OnRequestActivityReward(points);
        });
        if (DailyRewardData.GetTplByActivityValue(points) is { } reward)
            box.Get<ItemRow>("root_reward")!.Show(reward.RewardID);
    }
}
