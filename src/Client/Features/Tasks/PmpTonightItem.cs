using static Vela.Client.ActivityRules;
using static Vela.Client.CRoleObject;

namespace Vela.Client;

/// <summary>Once the story is told, this line leads on: to what counts most today, and when all of that is done, to what the role lacks most.</summary>
public sealed class PmpTonightItem : PmpTaskItem
{
    const int HowFar = 0;

    DailyActivityTpl? _activity;

    /// <summary>The story has no task for this role, which knows the events of the day.</summary>
    internal static bool IsNeeded(CRoleObject role) =>
        !role.taskRecordData.GetMainTask().Values.IsValid() && role.CheckFuncActivity(AFMFunction.AFM_DAILY_ACTIVITY, showTip: false) && GameSceneManager.GetSceneMode() == SceneMode.Normal;

    /// <summary>What pays twice today comes first, then what is open only now, then whatever brings most points at once. What the tasks list already isn't told twice.</summary>
    internal static ActivityParam? MostOfToday(CRoleObject role) =>
        new[] { ActivityType.EVENT_LIMIT, ActivityType.EVENT_DAILY }.SelectMany(role.activityRecordData.GetActivityListByType).Select(ActivityParam.Of).OfType<ActivityParam>()
            .Where(static activity => activity.activeCur < activity.activeNumMax && (AFMFunction)activity.activityFunc is not (AFMFunction.AFM_DAILY_TASK or AFMFunction.AFM_TREASUER_TASK)
                && WhyNot(activity.dTpl!) is null && Stand(activity).State == ActivityState.CanJoin)
            .OrderByDescending(static activity => PaysTwice(activity.dTpl!, UtilTools.GetLocalDataTime().DayOfWeek)).ThenByDescending(static activity => activity.activityType).ThenByDescending(static activity => activity.activeNum).FirstOrDefault();

    /// <summary>The kind of growth that is furthest behind others of that level.</summary>
    static int WeakestGrowth(CRoleObject role) => (TemplateManager.GetTemplateData<PromoteActivityData>()?.GetSubTypeItems(HowFar, 0) ?? [])
        .Select(item => (item.Type, Wanted: PromotePowerData.GetPowerByLevel(role.mLevel, item.Type))).Where(static growth => growth.Wanted > 0)
        .OrderBy(growth => (double)Growth.Of(role, growth.Type) / growth.Wanted).FirstOrDefault().Type;

    public override void OnOpen(Args? args)
    {
        Follow(RefreshUI, Role?.activityRecordData.ActivityDelegate, Role?.activityFuncRecordData.ActivityFuncDelegate, Role?.ChangesOf("Level"));
        RefreshUI();
    }

    protected override void RefreshUI()
    {
        if (Role is not { } role)
            return;
        BindIcon(Child<UIImage>("TaskIcon"), "task_tonight");
        Lead(true); // in the story's place
        _activity = null;
        if (MostOfToday(role) is { } activity)
        {
            _activity = activity.dTpl;
            Show(Local("Tonight", activity.activityName), activity.activityDec2);
        }
        else
            Show(Local("TonightStronger"), WeakestGrowth(role) is > 0 and var growth ? GetString($"{HowFar}0{growth}", StringType.PromoteSubName) : "");
    }

    protected override void OnClickTaskBtn()
    {
        if (_activity is { } activity)
            Role?.JoinActivity(activity);
        else
            UIManager.CreatePanel<StrongerPanel>(true, [HowFar, 0]);
    }
}
