using Vela.RedPoint;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>A row of the day's activities. Opened with its <see cref="ActivityParam"/> and the badge that its own one lights.</summary>
public sealed class ActivityItem : SubPanelLogic
{
    const int Marks = 5, FirstMark = 2;

    UICommonBind _names = null!;
    string rpUniqueFlag = "", rpParentUniqueFlag = "";

    static string Local(string key, params Args args) => GetString(key, StringType.CommonLocal, args);

    public override void OnInit() => _names = Get<UICommonBind>()!;

    public override void OnOpen(Args? args)
    {
        if (args is not [ActivityParam activity, string parent])
            return;
        _names.Get<Text>("txt_Name")!.text = activity.activityName;
        _names.Get<Text>("txt_Dec")!.text = activity.activityDec2;
        _names.Get<Text>("txt_EventValue")!.text = activity.activeNumMax == 0 ? "" : Local("DailyActivity", activity.activeCur, activity.activeNumMax);
        BindIcon(_names.Get<UIImage>("img_Icon"), activity.activityIcon);
        for (var i = 0; i < Marks; i++)
            _names.Get<SceneObject>($"sign_mark{i + 1}")!.SetActive(activity.activityMark == i + FirstMark);
        SetBadge(activity, parent);
        SetState(activity);
        BindButton(Get<Button>(), () => UIManager.CreatePanel<EventIntroductionPanel>(true, [activity]));
        BindButton(_names.Get<Button>("btn_Join"), () => Join(activity));
    }

    void SetBadge(ActivityParam activity, string parent)
    {
        RemoveBadge();
        (rpUniqueFlag, rpParentUniqueFlag) = (BadgeOf(activity.activityID), parent);
        var badge = _names.Get<SceneObject>("redPoint")!;
        badge.SetActive(false);
        Instance.Get<RedPointControl>()?.AddDynamicRPNode(rpUniqueFlag, CRoleObject.AFMFunction.NONE_FUNCTION_TYPE, badge, parent);
        Instance.Get<RedPointControl>()?.SetDynamicRPNode(rpUniqueFlag, activity is { activityState: ActivityState.CanJoin, joinLimit: not -1 });
    }

    public static string BadgeOf(int activity) => $"ActivityItem_{activity}_RedPoint";

    /// <summary>A button for what can be joined; for all else a word that says why not.</summary>
    void SetState(ActivityParam activity)
    {
        var (state, wait) = (activity.activityState, activity.SortPriority);
        _names.Get<SceneObject>("btn_Join")!.SetActive(state == ActivityState.CanJoin);
        _names.Get<SceneObject>("sign_Complete")!.SetActive(state == ActivityState.Complete);
        _names.Get<SceneObject>("sign_End")!.SetActive(state == ActivityState.Close);
        _names.Get<SceneObject>("sign_LvLimit")!.SetActive(state is ActivityState.LevelLimit or ActivityState.TimeLimit);
        _names.Get<Text>("txt_Time")!.text = state != ActivityState.CanJoin ? "" : activity.joinLimit == -1 ? Local("283") : Local("DailyTimes", activity.JoinsLeft, activity.joinLimit);
        _names.Get<Text>("txt_LvLimit")!.text = state switch
        {
            ActivityState.LevelLimit => wait == 0 ? activity.aTpl!.GetCondition() : Local("DailyOpenLevel", wait),
            ActivityState.TimeLimit when ActivityRules.GetDays(activity.dTpl!, UtilTools.GetLocalDataTime()) is > 0 and var days => days == 1 ? Local("DailyOpenTomorrow") : Local("DailyOpenDay", days),
            ActivityState.TimeLimit => Local("DailyOpenTime", ActivityRules.GetTime(activity.dTpl!, UtilTools.GetLocalDataTime())),
            _ => "",
        };
    }

    void Join(ActivityParam activity)
    {
        Instance.Get<RedPointControl>()?.HideRPNode(rpUniqueFlag);
        if (ObjectManager.mRole?.JoinActivity(activity.dTpl!) == true)
            UIManager.HidePanel(nameof(EventEntrancePanel));
    }

    void RemoveBadge()
    {
        if (rpUniqueFlag.Length > 0)
            Instance.Get<RedPointControl>()?.DelDynamicRPNode(rpUniqueFlag, CRoleObject.AFMFunction.NONE_FUNCTION_TYPE, rpParentUniqueFlag);
        rpUniqueFlag = "";
    }

    protected override void OnLeave() => RemoveBadge();
}
