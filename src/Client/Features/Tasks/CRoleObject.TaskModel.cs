using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // what the tables and the server say of its tasks
{
    const int TasksPerType = 100000, SpecialTasksPerType = 10000;

    public int specialTaskID => 10000000;

    public static TaskTypes GetTaskType(int taskID) => (TaskTypes)(Math.Abs(taskID) / TasksPerType);

    /// <summary>The story goes on with it now, unless it only waits for a level.</summary>
    public static bool IsStoryStep(CTaskTpl? task) => task is MainTaskTpl { TaskType: not TaskType.SubType.TASK_RULE_UPGRADE_LEVEL };

    /// <summary>The key of an entry among the tasks that is none.</summary>
    public int GetSpecialTaskID(SpecialTaskType type, int id) => specialTaskID + (int)type * SpecialTasksPerType + id;

    /// <summary>The row of a task; none for kinds without rows.</summary>
    public static T? GetTaskTpl<T>(int taskID) where T : CTaskTpl => GetTaskType(taskID) switch
    {
        TaskTypes.TASK_TYPE_MAIN => Row<MainTaskData, MainTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_BRANCH => Row<NormalTaskData, CTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_DAILY => Row<DailyTaskData, CTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_TEAMOFFER => Row<OfferTaskData, CTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_CONVOY => Row<ConvoyTaskData, CTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_GUILD => Row<GuildTaskData, CTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_BULL => Row<BullTaskData, CTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_WEEKLY => Row<WeeklyTaskData, WeeklyTaskTpl>(taskID),
        TaskTypes.TASK_TYPE_GRADE => Row<FairyOrderTaskData, FairyOrderTaskTpl>(taskID),
        _ => null,
    } as T;

    static CTaskTpl? Row<TTable, TRow>(int id) where TTable : TemplateDict<int, TRow> where TRow : CTaskTpl, new() =>
        TemplateManager.GetTemplateData<TTable>()?.GetTemplate(id);

    /// <summary>All is done, and it waits to be handed in.</summary>
    public bool CheckTaskStage(int taskID) => taskRecordData.GetTaskById(taskID).TaskStatus == TaskStatus.TASK_STATUS_DONE;

    /// <summary>Where its present part leads; none when that is nowhere.</summary>
    /// <param name="b">Where its first part leads, in any case.</param>
    public string[]? GetTaskParams(int taskID, bool b) =>
        GetTaskTpl<CTaskTpl>(taskID) is { } task ? SplitParams(b || !CheckTaskStage(taskID) ? task.sStartParams : task.sEndParams) : null;

    public string[]? GetTaskEndParams(int taskID) => GetTaskTpl<CTaskTpl>(taskID) is { } task ? SplitParams(task.sEndParams) : null;

    static string[]? SplitParams(string text) => text.Length == 0 ? null : text.Split(',');

    /// <summary>The <see cref="TargetPositionTpl"/> that its present part leads to; -1 for none.</summary>
    public int GetTargetPosId(int taskID) => GetTaskParams(taskID, false) is [var first, ..] ? TemplateUtilTools.IntParse(first) : -1;
}
