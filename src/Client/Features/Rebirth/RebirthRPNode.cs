using static Vela.Client.TaskType;

namespace Vela.RedPoint;

/// <summary>The role has a task that leads to its next rebirth.</summary>
public sealed class RebirthRPNode : RedPointNode
{
    CRoleObject? _role;
    /// <summary>The one that came or changed last.</summary>
    int taskID;

    public override void SetListeners()
    {
        base.SetListeners();
        if ((_role = ObjectManager.mRole) is not { } role)
            return;
        role.OnTaskAddCallback.AppendCalls(OnTaskAdd);
        role.OnTaskCompleteCallback.AppendCalls(OnTaskComplete);
        role.OnTasksCleared.AppendCalls(OnTasksCleared);
        BindPropManager.BindProp(role, "Job", OnReborn);
        ShowRed = HasTask(role);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        if (_role is not { } role)
            return;
        role.OnTaskAddCallback.RemoveCalls(OnTaskAdd);
        role.OnTaskCompleteCallback.RemoveCalls(OnTaskComplete);
        role.OnTasksCleared.RemoveCalls(OnTasksCleared);
        BindPropManager.UnBindProp(role, "Job", OnReborn);
        _role = null;
    }

    void OnTaskAdd(Args? args) => OnTask(args);
    void OnTaskComplete(Args? args) => OnTask(args);
    void OnTasksCleared(Args? args) => OnReborn(null);

    void OnTask(Args? args)
    {
        if (args is not [int task, ..] || CheckRebirth(task) == -1)
            return;
        taskID = task;
        Evaluate();
    }

    /// <summary>The last task ends without another one that would put the badge out.</summary>
    void OnReborn(Client.Core.IGameSceneObject? role)
    {
        taskID = 0;
        ShowRed = _role is not null && HasTask(_role);
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (CheckRebirth(taskID) is not -1 and var answer)
            ShowRed = answer == 1;
    }

    /// <summary>-1 for a task of another kind, which says nothing; otherwise 1 if the role has one of its next rebirth.</summary>
    public int CheckRebirth(int task) => CRoleObject.GetTaskType(task) != TaskTypes.TASK_TYPE_BRANCH ? -1 : _role is not null && HasTask(_role) ? 1 : 0;

    static bool HasTask(CRoleObject role) => RebirthMainData.GetTpl(role.RebirthLevel + 1) is { } next && next.Tasks.Any(task => role.taskRecordData.HasKey(task));
}
