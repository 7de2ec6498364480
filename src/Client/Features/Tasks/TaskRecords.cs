using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>A task that the role has.</summary>
public readonly record struct TaskRecordItem(RecordItem Values) : IRecordItem
{
    public int TaskID => Values.GetInt32(column: 0, missing: 0);
    /// <summary>The last one for a task that the role hasn't.</summary>
    public TaskStatus TaskStatus => (TaskStatus)Values.GetInt32(column: 1, missing: (int)TaskStatus.TASK_STATUS_MAX);
    /// <summary>The role has it, and hasn't handed it in yet.</summary>
    public bool IsOpen => TaskStatus is TaskStatus.TASK_STATUS_DOING or TaskStatus.TASK_STATUS_DONE;
    /// <summary>How far it is: a number, which may stand behind another one and a colon.</summary>
    public string curProgress => Values.GetString(column: 2, missing: "");
    public CTaskTpl? TaskTpl => CRoleObject.GetTaskTpl<CTaskTpl>(TaskID);
}

/// <summary>The tasks that the role has now.</summary>
public sealed class TaskRecordData() : RecordData<int, TaskRecordItem>(columns: 3, values => new(values))
{
    /// <summary>Tasks of the week and of grades stay when they were handed in; of the others such a row only tells that.</summary>
    IEnumerable<TaskRecordItem> Valid => GetData().Values.Where(static row => row.Values.IsValid() &&
        (row.TaskStatus != TaskStatus.TASK_STATUS_SUBMITTED || CRoleObject.GetTaskType(row.TaskID) is TaskTypes.TASK_TYPE_WEEKLY or TaskTypes.TASK_TYPE_GRADE));

    public TaskRecordItem GetTaskById(int id) => GetValue(id);
    public List<TaskRecordItem> GetTaskList(TaskTypes taskTypes) => [.. Valid.Where(row => CRoleObject.GetTaskType(row.TaskID) == taskTypes)];
    public TaskRecordItem GetMainTask() => GetTaskList(TaskTypes.TASK_TYPE_MAIN).FirstOrDefault();
    public TaskRecordItem GetTaskBySubType(SubType subType) => Valid.FirstOrDefault(row => row.TaskTpl?.TaskType == subType);
    public bool ContainTask(TaskTypes taskTypes) => Valid.Any(row => row.TaskTpl is { } task && CRoleObject.GetTaskType(task.ID) == taskTypes);

    public bool HasAny() => Valid.Any();

    /// <summary>All that have no place of their own.</summary>
    public List<TaskRecordItem> GetBranckTaskItems() =>
        [.. Valid.Where(static row => IsBranch(row.TaskID) && (row.TaskStatus == TaskStatus.TASK_STATUS_DONE || !IsOfPupil(row.TaskID)))];

    public static bool IsBranch(int task) => CRoleObject.GetTaskType(task) is not
        (TaskTypes.TASK_TYPE_MAIN or TaskTypes.TASK_TYPE_DAILY or TaskTypes.TASK_TYPE_GUILD or TaskTypes.TASK_TYPE_WEEKLY or TaskTypes.TASK_TYPE_GRADE);

    /// <summary>It stands on the page of masters while it is done.</summary>
    static bool IsOfPupil(int task) => CRoleObject.GetTaskType(task) is TaskTypes.TASK_TYPE_PRACTICE or TaskTypes.TASK_TYPE_APPRENTIC;
}

public readonly record struct TaskCompleteRecordItem(RecordItem Values) : IRecordItem
{
    public int taskId => Values.GetInt32(column: 0, missing: 0);
}

/// <summary>The tasks that were handed in.</summary>
public sealed class TaskCompleteRecordData() : RecordData<int, TaskCompleteRecordItem>(columns: 1, values => new(values))
{
    public bool CheckTaskComplete(int id) => HasKey(id);
}

public readonly record struct TaskConfigRecordItem(RecordItem Values) : IRecordItem
{
    public int TaskType => Values.GetInt32(column: 0, missing: 0);
    public int TaskCount => Values.GetInt32(column: 1, missing: 0);
}

/// <summary>How many tasks of each kind were done today, or since whenever they are counted.</summary>
public sealed class TaskConfigRecordData() : RecordData<int, TaskConfigRecordItem>(columns: 2, values => new(values))
{
    public int GetTaskCompleteCount(TaskTypes type) => HasKey((int)type) ? GetValue((int)type).TaskCount : 0;
}

public readonly record struct TaskChapterRecordItem(RecordItem Values) : IRecordItem
{
    public int ChapterID => Values.GetInt32(column: 0, missing: 0);
    public int TaskID => Values.GetInt32(column: 1, missing: 0);
    /// <summary>1: its reward waits. 2: it was taken.</summary>
    public int State => Values.GetInt32(column: 2, missing: 0);
}

public sealed class TaskChapterRecordData() : RecordData<int, TaskChapterRecordItem>(columns: 3, values => new(values))
{
    public TaskChapterRecordItem GetChapterById(int id) => GetValue(id);

    /// <summary>A chapter whose reward waits; -1 without one.</summary>
    public int GetNotGetChapter()
    {
        foreach (var row in GetData().Values)
            if (row.State == 1)
                return row.ChapterID;
        return -1;
    }
}

public readonly record struct TaskBonusRecordItem(RecordItem Values) : IRecordItem
{
    public int TaskType => Values.GetInt32(column: 0, missing: 0);
    public int Condition => Values.GetInt32(column: 1, missing: 0);
    /// <summary>2: the bonus was taken.</summary>
    public int State => Values.GetInt32(column: 2, missing: 0);
}

public sealed class TaskBonusRecordData() : RecordData<int, TaskBonusRecordItem>(columns: 3, values => new(values))
{
    public TaskBonusRecordItem GetBonusById(int id) => GetValue(id);
}

/// <summary>A reward for the points of the week.</summary>
public readonly record struct WeeklyTaskScoreRewardRecordItem(RecordItem Values) : IRecordItem
{
    public int score => Values.GetInt32(column: 0, missing: 0);
    /// <summary>1: it waits. 2: it was taken.</summary>
    public int reward_state => Values.GetInt32(column: 1, missing: 0);
}

public sealed class WeeklyTaskScoreRewardRecordData() : RecordData<int, WeeklyTaskScoreRewardRecordItem>(columns: 2, values => new(values))
{
    public List<WeeklyTaskScoreRewardRecordItem> GetItemList() => [.. GetData().Values];
    public WeeklyTaskScoreRewardRecordItem? GetItem(int id) => HasKey(id) ? GetValue(id) : null;
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.WeeklyTaskScoreRewardRec)]
    public WeeklyTaskScoreRewardRecordData weeklyTaskScoreRewardRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.TaskRecordId)]
    public TaskRecordData taskRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.TaskCompleteRecordId)]
    public TaskCompleteRecordData taskCompleteRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.TaskConfigRecId)]
    public TaskConfigRecordData taskConfigRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.TaskChapterRec)]
    public TaskChapterRecordData taskChapterRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.TaskBonusRec)]
    public TaskBonusRecordData taskBonusRecordData { get; } = new();
}
