/*
 * Takes a snapshot of a task's progress from the role and shows it as a row with one reward and a
 * button or sign chosen by status. The row doesn't follow the role: newer progress needs a new
 * parameter and another open.
 */
namespace Vela.Client;

/// <summary>A task of a grade, and how far the role is with it.</summary>
public sealed record ImmortalGradeTaskParam(TaskList taskInfo, string taskDec, string taskProgress, TaskStatus taskStatus)
{
    public static ImmortalGradeTaskParam Of(CRoleObject role, TaskList task)
    {
        var (description, progress) = ("", "");
        // The call hands back the status and fills both texts through the references.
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
        if (args is not [ImmortalGradeTaskParam param] || Role is not { } role)
            return;
        var task = param.taskInfo.TaskId;
        Write("txt_TaskDec", param.taskDec);
        Write("txt_TaskProgress", param.taskProgress);
        // The four statuses tested here exclude each other, so at most one of these buttons and
        // signs is visible; a task in progress with a LinkEnable other than 0 has none.
        Show("btn_Go", param.taskStatus == TaskStatus.TASK_STATUS_DOING && param.taskInfo.LinkEnable == 0);
        Show("btn_GetReward", param.taskStatus == TaskStatus.TASK_STATUS_DONE);
        Show("tip_GetReward", param.taskStatus == TaskStatus.TASK_STATUS_SUBMITTED);
        Show("tip_UnOpen", param.taskStatus == TaskStatus.TASK_STATUS_MAX);
        Child<ItemRow>("root_Reward").Show(role.GetTaskRewardList(task)?.Take(1).ToArray() ?? []);
        BindButton(Child("btn_Go").Get<Button>(), () =>
        {
            // Leave is read at the click, so it may be set after the row has opened.
            Leave();
            role.DoTask(task, bAutoDoMain: false);
        });
        BindButton(Child("btn_GetReward").Get<Button>(), () => MessageHandler.OnLogicTaskSubmit(task, 0));
    }
}
