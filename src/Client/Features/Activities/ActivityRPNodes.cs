using Vela.Client;
using static Vela.Client.ActivityRules;

namespace Vela.RedPoint;

/// <summary>A reward for the points of the day waits.</summary>
public sealed class ActivityRPNode : RedPointNode
{
    ActivityDegreeRecordData? _rewards;

    public override void SetListeners()
    {
        base.SetListeners();
        _rewards = ObjectManager.mRole?.activityDegreeRecordData;
        _rewards?.ActivityDegreeChange.AppendCalls(OnActivityDegreeChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _rewards?.ActivityDegreeChange.RemoveCalls(OnActivityDegreeChange);
        _rewards = null;
    }

    void OnActivityDegreeChange(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _rewards?.GetData().Values.Any(static reward => reward.state == (int)MessageDefine.DailyActAwdState.DAILY_ACTIVITY_AWARD_STATE_EXIST) == true;
    }
}

/// <summary>An activity can be joined, and the player hasn't dismissed it.</summary>
public abstract class JoinableRPNode(ActivityType type) : RedPointNode
{
    ActivityRecordData? _activities;

    public override void SetListeners()
    {
        base.SetListeners();
        _activities = ObjectManager.mRole?.activityRecordData;
        _activities?.ActivityDelegate.AppendCalls(OnActivityChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _activities?.ActivityDelegate.RemoveCalls(OnActivityChange);
        _activities = null;
    }

    void OnActivityChange(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _activities?.GetActivityListByType(type).Exists(item => Invites(item) && !RedPointControl.InRPBlockBox(ActivityItem.BadgeOf(item.activityID)) && item.canJoin) == true;
    }

    protected virtual bool Invites(ActivityRecordItem item) => true;
}

public sealed class DailyActivityRPNode() : JoinableRPNode(ActivityType.EVENT_DAILY)
{
    /// <summary>What can be joined any number of times is no news.</summary>
    protected override bool Invites(ActivityRecordItem item) => item.limitTimes != -1;
}

public sealed class LimitActivityRPNode() : JoinableRPNode(ActivityType.EVENT_LIMIT);
