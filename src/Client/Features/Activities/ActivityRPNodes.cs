using static Vela.Client.ActivityRules;

namespace Vela.RedPoint;

/// <summary>A reward for the points of the day waits.</summary>
public sealed class ActivityRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.activityDegreeRecordData];

    protected override bool IsRed(CRoleObject role) =>
        role.activityDegreeRecordData.GetData().Values.Any(static reward => reward.state == (int)MessageDefine.DailyActAwdState.DAILY_ACTIVITY_AWARD_STATE_EXIST);
}

/// <summary>An activity can be joined, and the player hasn't been there yet.</summary>
public abstract class JoinableRPNode(ActivityType type) : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.activityRecordData.ActivityDelegate];

    protected override bool IsRed(CRoleObject role) => role.activityRecordData.GetActivityListByType(type).Exists(item =>
        Invites(item) && !RedPointControl.InRPBlockBox(ActivityItem.BadgeOf(item.activityID)) && item.canJoin);

    protected virtual bool Invites(ActivityRecordItem item) => true;
}

public sealed class DailyActivityRPNode() : JoinableRPNode(ActivityType.EVENT_DAILY)
{
    /// <summary>What can be joined any number of times is no news.</summary>
    protected override bool Invites(ActivityRecordItem item) => item.limitTimes != -1;
}

public sealed class LimitActivityRPNode() : JoinableRPNode(ActivityType.EVENT_LIMIT);
