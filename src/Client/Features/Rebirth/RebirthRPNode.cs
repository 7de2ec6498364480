using static Vela.Client.TaskType;

namespace Vela.RedPoint;

/// <summary>The role has a task that leads to its next rebirth.</summary>
public sealed class RebirthRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.OnTaskAddCallback, role.OnTaskCompleteCallback, role.OnTasksCleared, role.ChangesOf("Job")];

    protected override bool IsRed(CRoleObject role) => RebirthMainData.GetTpl(role.RebirthLevel + 1) is { } next
        && next.Tasks.Any(task => CRoleObject.GetTaskType(task) == TaskTypes.TASK_TYPE_BRANCH && role.taskRecordData.HasKey(task));
}
