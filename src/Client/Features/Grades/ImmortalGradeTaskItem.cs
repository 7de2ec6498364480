namespace Vela.Client;

/// <summary>A task of a grade, and how far the role is with it.</summary>
public sealed record ImmortalGradeTaskParam(TaskList taskInfo, string taskDec, string taskProgress, TaskStatus taskStatus)
{
    public static ImmortalGradeTaskParam Of(CRoleObject role, TaskList task)
    {
        var (description, progress) = ("", "");
        var status = role.GenerateTaskProgress(task.TaskId, ref description, ref progress);
        return new(task, description, progress, status);
    }
}

public sealed class ImmortalGradeTaskItem : SubPanelLogic
{
    /// <summary>Closes the panel before the role walks off.</summary>
    internal Action Leave { private get; set; } = static () => { };

    public override void OnOpen(Args? args)
    {
        if (args is not [ImmortalGradeTaskParam param] || ObjectManager.mRole is not { } role)
            return;
        var (names, task) = (Get<UICommonBind>()!, param.taskInfo.TaskId);
        names.Get<Text>("txt_TaskDec")!.text = param.taskDec;
        names.Get<Text>("txt_TaskProgress")!.text = param.taskProgress;
        void Switch(string name, bool shown) => names.Get<SceneObject>(name)!.SetActive(shown);
        Switch("btn_Go", param.taskStatus == TaskStatus.TASK_STATUS_DOING && param.taskInfo.LinkEnable == 0);
        Switch("btn_GetReward", param.taskStatus == TaskStatus.TASK_STATUS_DONE);
        Switch("tip_GetReward", param.taskStatus == TaskStatus.TASK_STATUS_SUBMITTED);
        Switch("tip_UnOpen", param.taskStatus == TaskStatus.TASK_STATUS_MAX);
        names.Get<ItemRow>("root_Reward")!.Show(role.GetTaskRewardList(task)?.Take(1).ToArray() ?? []);
        BindButton(names.Get<SceneObject>("btn_Go")!.Get<Button>(), () =>
        {
            Leave();
            role.DoTask(task, bAutoDoMain: false);
        });
        BindButton(names.Get<SceneObject>("btn_GetReward")!.Get<Button>(), () => MessageHandler.OnLogicTaskSubmit(task, 0));
    }
}
