using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // what happens as its tasks come, change and end
{
    const int FirstFunctionNpc = 200;

    /// <summary>Those in the scene who have to do with the story, by their kind.</summary>
    readonly Dictionary<int, CNpcObject> taskActiveGo = [];
    int curMainTaskNpc, curMainTask, lastMainTask;
    /// <summary>Those it has, as they were told last: the server may take them away without a word about each.</summary>
    readonly Dictionary<int, TaskStatus> _tasks = [];

    /// <summary>The tasks that it had when the last scene was ready, or has got since. The server sends all of them anew with each scene, and may do so at any time; none before the first one.</summary>
    static HashSet<int>? _heardOf;

    /// <summary>For such a task it may leave what it does.</summary>
    internal static bool IsNews(int task) => _heardOf?.Contains(task) != true;

    /// <summary>It follows the story by itself.</summary>
    public bool bAutoTask { get; private set; }
    /// <summary>The task of the story; 0 for none.</summary>
    public int CurMainTask => curMainTask;

    /// <summary>Gets the task's number.</summary>
    public UserDelegate OnTaskAddCallback { get; } = new();
    /// <summary>Gets the task's <see cref="TaskRecordItem"/>.</summary>
    public UserDelegate OnTaskChangeCallback { get; } = new();
    /// <summary>Gets the task's number.</summary>
    public UserDelegate OnTaskCompleteCallback { get; } = new();
    /// <summary>Gets a kind of tasks, a number, and how much its bonus is.</summary>
    public UserDelegate OnTaskBonusCallback { get; } = new();
    /// <summary>The server has taken tasks away, without a word about each.</summary>
    public UserDelegate OnTasksCleared { get; } = new();
    /// <summary>Somebody else matters to the story now.</summary>
    public event Action? OnMainTaskNpcChange;

    /// <summary>For those who show tasks: what the first three callbacks tell.</summary>
    public void ListenToTasks(UserDelegate.OnCallBack added, UserDelegate.OnCallBack changed, UserDelegate.OnCallBack completed)
    {
        OnTaskAddCallback.AppendCalls(added);
        OnTaskChangeCallback.AppendCalls(changed);
        OnTaskCompleteCallback.AppendCalls(completed);
    }

    /// <inheritdoc cref="ListenToTasks"/>
    public void StopListeningToTasks(UserDelegate.OnCallBack added, UserDelegate.OnCallBack changed, UserDelegate.OnCallBack completed)
    {
        OnTaskAddCallback.RemoveCalls(added);
        OnTaskChangeCallback.RemoveCalls(changed);
        OnTaskCompleteCallback.RemoveCalls(completed);
    }

    partial void RegistTaskEventCallback()
    {
        taskRecordData.RegistCallback(OnTaskRecordChange);
        ObjectManager.ObjAddOrRemoveChange.AppendCalls(OnAddGo);
    }

    partial void UnRegistTaskEventCallback()
    {
        taskRecordData.UnRegistCallback(OnTaskRecordChange);
        ObjectManager.ObjAddOrRemoveChange.RemoveCalls(OnAddGo);
    }

    /// <summary>The world is left.</summary>
    public static void ClearTaskInfo() => (CurFindRoleTaskID, BStartExam, _heardOf) = (0, false, null);

    void OnTaskRecordChange(RecordMode mode, int taskID, TaskRecordItem item)
    {
        switch (mode)
        {
            case RecordMode.ADD: OnAddTask(taskID); break;
            case RecordMode.REMOVE: OnTaskComplete(taskID); break;
            case RecordMode.UPDATE when !item.Values.IsValid(): OnClearTasks(); break;
            case RecordMode.UPDATE: OnTaskChange(taskID); break;
        }
    }

    void OnClearTasks()
    {
        foreach (var task in _tasks.Keys.Where(task => !taskRecordData.HasKey(task)).ToArray())
        {
            _tasks.Remove(task);
            RemoveTask(task);
            CheckSceneNpc(task, false);
        }
        if (curMainTask != 0 && !_tasks.ContainsKey(curMainTask))
        {
            lastMainTask = curMainTask; // the next one may follow
            EndMainTask();
        }
        OnTasksCleared.ExecuteCalls(null);
    }

    /// <summary>Nobody matters to the story until its next task.</summary>
    void EndMainTask()
    {
        SetTaskNpcActive(false);
        (curMainTaskNpc, curMainTask) = (0, 0);
        OnMainTaskNpcChange?.Invoke();
        SpecialCullingManager.CreateAllSpecStaticUnit(GameSceneManager.sceneID); // some are only there for the story
    }

    public void OnAddTask(int taskID)
    {
        var status = taskRecordData.GetTaskById(taskID).TaskStatus;
        if (status == TaskStatus.TASK_STATUS_SUBMITTED)
            return; // it only tells that it was done
        _tasks[taskID] = status;
        if (GetTaskTpl<CTaskTpl>(taskID) is { } task)
        {
            if (GetTaskType(taskID) == TaskTypes.TASK_TYPE_MAIN)
                BeginMainTask(task);
            if (TaskHintData.Of(taskID) is not null)
                TaskHint.Prepare();
        }
        if (IsRoleReady)
        {
            if (IsNews(taskID))
            {
                ShowTip(taskID);
                ShowChapter(taskID);
            }
            CheckSceneNpc(taskID, true);
            CheckTaskIsAdd(taskID, 0);
        }
        OnTaskAddCallback.ExecuteCalls([taskID]);
        if (IsRoleReady)
            _heardOf?.Add(taskID);
    }

    /// <summary>Somebody may say a word about a task that is new.</summary>
    static void ShowTip(int taskID)
    {
        if (GetTaskTpl<CTaskTpl>(taskID) is { TaskTip: not 0 and var tip })
            TaskTipPanel.ShowTaskTip(tip);
    }

    void BeginMainTask(CTaskTpl task)
    {
        if (GetTaskParams(task.ID, false) is [var npc, ..])
            curMainTaskNpc = TemplateUtilTools.IntParse(npc);
        curMainTask = task.ID;
        SetTaskNpcActive(true);
        SpecialCullingManager.CreateAllSpecStaticUnit(GameSceneManager.sceneID);
        OnMainTaskNpcChange?.Invoke();
        if (task.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            bAutoTask = false; // there are many ways to grow: the player chooses
        const double patience = 10;
        var hasOtherThings = Clock.RealTime > _waitsSince + patience; // it has found something else to do
        if (IsNews(task.ID))
            WhenAllIsTold(() => // the one before may go just after it
            {
                if (hasOtherThings)
                    OnLevelChangeTask();
                else if (lastMainTask != 0)
                    GoOnWithStory();
            });
        _waitsSince = task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL ? double.PositiveInfinity : Math.Min(_waitsSince, Clock.RealTime);
    }

    /// <summary>When the story began to wait for a level.</summary>
    double _waitsSince = double.PositiveInfinity;

    /// <summary>A new level fetches only those from what they do who are led through the story anyway.</summary>
    partial void OnLevelChangeTask()
    {
        if (CheckAutoDoTask())
            GoOnWithStory();
    }

    /// <summary>The story goes on by itself, where it can. Whoever hasn't begun it yet is left alone, and whoever is away misses nothing.</summary>
    void GoOnWithStory()
    {
        var isElsewhere = GameSceneManager.GetSceneMode() != SceneMode.Normal || GameSceneManager.bInJailScene();
        if (bAutoTask || HuntsAlone || isElsewhere || taskCompleteRecordData.GetData().Count == 0)
            return;
        if (taskRecordData.GetMainTask() is not { TaskTpl: { } task } || task.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            return;
        bAutoTask = true;
        DoTask(task.ID, true);
    }

    partial void FindTask(ref Action action)
    {
        if (CheckAutoDoTask())
            action = AutoDoTask;
    }

    /// <summary>Whether there is a task that the role can do by itself, while it isn't grown up.</summary>
    public bool CheckAutoDoTask()
    {
        if (mLevel >= GameConfigManager.GetIntVal("AutoHandUpDelLvMax"))
            return false;
        if (taskRecordData.GetMainTask() is var main && main.Values.IsValid())
        {
            if (main.TaskTpl is not { } task)
            {
                LogHelper.ErrorFormat("MainTaskTpl is error, task id : {0}", main.TaskID);
                return false;
            }
            if (CanDoAlone(task))
                return true;
        }
        var daily = taskConfigRecordData.GetTaskCompleteCount(TaskTypes.TASK_TYPE_DAILY);
        if (daily == 0 || daily < TaskBonusData.GetMaxTimes((int)TaskTypes.TASK_TYPE_DAILY) && HasOneToDoAlone(TaskTypes.TASK_TYPE_DAILY))
            return true;
        var guild = taskConfigRecordData.GetTaskCompleteCount(TaskTypes.TASK_TYPE_GUILD);
        return IsJionGuild() && (guild == 0 || guild < TaskBonusData.GetMaxTimes((int)TaskTypes.TASK_TYPE_GUILD) && HasOneToDoAlone(TaskTypes.TASK_TYPE_GUILD));
    }

    static bool CanDoAlone(CTaskTpl task) => task.TaskType is not (SubType.TASK_RULE_UPGRADE_LEVEL or SubType.TASK_RULE_SUBMIT_EQUIP);

    bool HasOneToDoAlone(TaskTypes type) => taskRecordData.GetTaskList(type) is [{ TaskTpl: { } first }, ..] && first.TaskType != SubType.TASK_RULE_SUBMIT_EQUIP;

    public void OnTaskChange(int taskID)
    {
        var row = taskRecordData.GetTaskById(taskID);
        var isSame = _tasks.GetValueOrDefault(taskID, TaskStatus.TASK_STATUS_MAX) == row.TaskStatus; // each cell is told by itself
        if (_tasks.ContainsKey(taskID))
            _tasks[taskID] = row.TaskStatus;
        ShowMoment(row);
        if (!isSame && row is { TaskStatus: TaskStatus.TASK_STATUS_DONE, TaskTpl.TaskTip: not 0 })
            UIManager.HidePanel(nameof(TaskTipPanel)); // it said how to begin
        if (row.TaskStatus == TaskStatus.TASK_STATUS_SUBMITTED)
            OnTaskComplete(taskID);
        else if (!isSame && row.TaskStatus == TaskStatus.TASK_STATUS_DONE && row.TaskTpl is { IsAutoSubmit: 1 } task && (!HuntsAlone || GetTaskEndParams(taskID) is null)) // the hunt isn't left for somebody who waits
            OnChangeTaskStage(GetTaskParams(taskID, false), task, row.TaskStatus);
        CheckTaskIsAdd(taskID, (int)row.TaskStatus);
        if (row.TaskStatus == TaskStatus.TASK_STATUS_DONE && GetTaskTpl<CTaskTpl>(taskID) is { TaskType: SubType.TASK_RULE_GATHER } gathering && gathering.GetTaskCount() > 1)
            TakeThingsAway(taskID);
        OnTaskChangeCallback.ExecuteCalls([row]);
    }

    /// <summary>A task was handed in, or is gone.</summary>
    public void OnTaskComplete(int taskID)
    {
        var isFirst = _tasks.Remove(taskID); // it is marked as handed in, and goes later
        _heardOf?.Remove(taskID);
        RemoveTask(taskID);
        TakeThingsAway(taskID);
        if (GetTaskType(taskID) == TaskTypes.TASK_TYPE_MAIN)
            lastMainTask = taskID;
        if (taskID == curMainTask) // the next one may have come first
            EndMainTask();
        if (GetTaskTpl<CTaskTpl>(taskID) is { } task)
        {
            if (task.TaskType == SubType.TASK_RULE_BULL)
                HideRoleArrow();
            if (isFirst && task.IsAutoSubmit == 1 && GameSceneManager.GetSceneMode() == SceneMode.Normal)
                UseHangUp(HangUpType.Stop);
            if (isFirst && task.IsShowReward == 1)
                RewardPanel.ShowAward(bTask: true, "", UtilsItem.ConvertToList(task.RewardID, 1, 1, 1, 1));
        }
        OnTaskCompleteCallback.ExecuteCalls([taskID]);
    }

    void OnAddGo(Args? args)
    {
        if (args is not [CNpcObject { mNpcInfo: { NpcType: >= FirstFunctionNpc, TaskIDMin: not 0 } info } npc, bool added])
            return;
        if (added)
            taskActiveGo.TryAdd(info.ID, npc);
        else
            taskActiveGo.Remove(info.ID);
    }

    /// <summary>Whoever the story is about comes into sight, or goes.</summary>
    public void SetTaskNpcActive(bool b)
    {
        if (taskActiveGo.TryGetValue(curMainTaskNpc, out var npc))
            npc.mDynamicUnit?.ActiveDynaUnit(b);
    }

    /// <summary>What has to be gathered, or fought among those who have the same task, is only there during the task.</summary>
    public void CheckSceneNpc(int taskID, bool b)
    {
        if (PlaceOfThings(taskID) is not { } place)
            return;
        if (b)
            SpecialCullingManager.AddeSpecStaticUnit(place);
        else
            SpecialCullingManager.DelSpecStaticUnit(place);
    }

    int? PlaceOfThings(int taskID) =>
        GetTaskTpl<CTaskTpl>(taskID) is { TaskType: SubType.TASK_RULE_GATHER } or { TaskType: SubType.TASK_RULE_KILL_NPC, IsGroup: 1 } && GetTaskParams(taskID, true) is [var npc, ..]
            ? TemplateUtilTools.IntParse(npc) : null;

    /// <summary>Nothing more is there for these hands, unless another task wants it, too.</summary>
    void TakeThingsAway(int taskID)
    {
        if (PlaceOfThings(taskID) is { } place && !_tasks.Keys.Any(other => other != taskID && IsUnderWay(other) && PlaceOfThings(other) == place))
            CheckSceneNpc(taskID, false);
    }

    bool IsUnderWay(int taskID) => taskRecordData.GetTaskById(taskID).TaskStatus == TaskStatus.TASK_STATUS_DOING;

    public bool CheckIsMainTaskNpc(CNpcObject obj) => curMainTaskNpc != 0 && obj.mDataObject is not null && obj.mNpcInfo?.ID == curMainTaskNpc;

    partial void OnRoleReadyTask()
    {
        var rows = taskRecordData.GetData().Values.ToArray();
        foreach (var row in rows)
        {
            if (_heardOf?.Contains(row.TaskID) == false)
                ShowTip(row.TaskID); // it has come while the scene was loading
            CheckSceneNpc(row.TaskID, true);
            CheckTaskIsAdd(row.TaskID, (int)row.TaskStatus);
        }
        _heardOf = [.. rows.Select(static row => row.TaskID)];
        CheckDailyAndGuildTask();
    }

    /// <summary>The first tasks of the day, and of the guild, come by themselves.</summary>
    public void CheckDailyAndGuildTask()
    {
        AcceptFirst(TaskTypes.TASK_TYPE_DAILY, "AutoAcceptDailyTaskLevel", allowed: true);
        AcceptFirst(TaskTypes.TASK_TYPE_GUILD, "AutoAcceptGuildTaskLevel", IsJionGuild());
    }

    void AcceptFirst(TaskTypes type, string levelKey, bool allowed)
    {
        if (allowed && mLevel >= GameConfigManager.GetIntVal(levelKey) && taskRecordData.GetTaskList(type).Count == 0 && taskConfigRecordData.GetTaskCompleteCount(type) == 0)
            MessageHandler.OnLogicTaskAccept(TaskOptWay.TASK_OPT_WAY_BY_TYPE, [(int)type]);
    }
}

public partial class FrameDriver
{
    partial void ClearTasks() => CRoleObject.ClearTaskInfo();
}
