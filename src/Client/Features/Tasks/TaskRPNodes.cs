using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.RedPoint;

/// <summary>Something beside the story waits to be handed in.</summary>
public sealed class TaskBranchPNode : RoleRPNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        Listeners.Add(Role?.taskRecordData, OnTaskChange);
    }

    void OnTaskChange(RecordMode mode, int task, TaskRecordItem row)
    {
        if (TaskRecordData.IsBranch(task) || !row.Values.IsValid()) // all are gone
            Evaluate();
    }

    protected override bool IsRed(CRoleObject role) => role.taskRecordData.GetBranckTaskItems().Exists(static row => row.TaskStatus == TaskStatus.TASK_STATUS_DONE);
}

/// <summary>The bonus for many tasks of a kind waits. When it comes, the player is taken to it.</summary>
public abstract class TaskBonusRPNode(TaskTypes kind, TaskPanel.SubUIType tab) : RoleRPNode
{
    const int Ready = 1;

    public override void SetListeners()
    {
        base.SetListeners();
        Listeners.Add(Role?.taskBonusRecordData, OnTaskBonusChange);
        OnEvaluate(); // in each scene: what waits already is no news
    }

    void OnTaskBonusChange(RecordMode mode, int key, TaskBonusRecordItem row)
    {
        if (key != 0 && key != (int)kind) // 0: all are gone, or were written anew
            return;
        var wasRed = ShowRed;
        OnEvaluate();
        if (ShowRed && !wasRed && !UIManager.HasPanel<TaskPanel>())
            Notices.Ask(NoticeKind.Happened, () => UIManager.CreatePanel<TaskPanel>(true, [(int)tab]), () => ShowRed && !UIManager.HasPanel<TaskPanel>(), $"{nameof(TaskPanel)} {tab}");
    }

    protected override bool IsRed(CRoleObject role) => role.taskBonusRecordData.GetBonusById((int)kind).State == Ready;
}

public sealed class TaskDailyRPNode() : TaskBonusRPNode(TaskTypes.TASK_TYPE_DAILY, TaskPanel.SubUIType.Daily);
public sealed class TaskGuildRPNode() : TaskBonusRPNode(TaskTypes.TASK_TYPE_GUILD, TaskPanel.SubUIType.Guild);

/// <summary>A reward for the points of the week waits.</summary>
public sealed class WeeklyTaskScoreRPNode : RoleRPNode
{
    const int Ready = 1;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.weeklyTaskScoreRewardRecordData];
    protected override bool IsRed(CRoleObject role) => role.weeklyTaskScoreRewardRecordData.GetItemList().Exists(static row => row.reward_state == Ready);
}
