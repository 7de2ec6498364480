using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class PlayerMainPanel // the tasks that the player follows
{
    const string TaskPool = PoolManagerUtils.PoolKey.Prefab_PMPTaskItem;

    /// <summary>By task, or by the key of an entry that is none; missing while the role isn't there.</summary>
    Dictionary<int, PmpTaskItem>? dicTaskItems;
    readonly TaskOrder _taskOrder = new();
    /// <summary>In which order they stood in the last scene: there they stay.</summary>
    static int[] _lastOrder = [];

    TaskOperateMenu TaskMenu => uileftMiddle.Get<TaskOperateMenu>("TaskBtns")!;

    partial void InitTask()
    {
        BindButton(uileftMiddle.Get<Button>("PreTaskBtn"), OnClickPreTaskBtn);
        BindButton(uileftMiddle.Get<Button>("ChapterItem"), static () => UIManager.CreatePanel<TaskPanel>());
    }

    partial void OpenTask()
    {
        if (Role is not { } role)
            return;
        dicTaskItems = [];
        Config.GetPreTask(OwnUid, out curPreTaskID, out curPreTaskTimeDown);
        role.ListenToTasks(OnTaskAdd, OnTaskChange, OnTaskComplete);
        role.OnTasksCleared.AppendCalls(ClearTasks);
        role.taskChapterRecordData.RegistCallback(OnTaskChapterCallback);
        foreach (var task in role.taskRecordData.GetData().Keys.OrderBy(static task => Array.IndexOf(_lastOrder, task) is >= 0 and var place ? place : int.MaxValue).ToArray())
            AddTask(task, isFirst: true);
        if (role.CurTreasureID != 0)
            OnTaskAdd(SpecialTaskType.Treasure, role.CurTreasureID, bFrist: true);
        foreach (var exam in role.examAnswerRecordData.GetData().Values)
            role.CheckExamState(exam, bFrist: true);
        LeadOn();
        SortTaskItems(); // whoever taps at once must not hit the entry that is there a frame later
        RefreshChapterItem();
    }

    partial void CloseTask()
    {
        if (dicTaskItems is null)
            return;
        foreach (var item in dicTaskItems.Values)
            TakeOff(item);
        dicTaskItems = null;
        foreach (var kind in (ReadOnlySpan<Type>)[typeof(PmpTaskItem), typeof(PmpTreasureTaskItem), typeof(PmpExamTaskItem), typeof(PmpTonightItem)])
            AssetManager.ClearPool(TaskPool + kind.Name);
        _lastOrder = [.. _taskOrder.Sort()];
        _taskOrder.Clear();
        LeavePreTask();
        HideTaskOperateMenu();
        if (Role is not { } role)
            return;
        role.StopListeningToTasks(OnTaskAdd, OnTaskChange, OnTaskComplete);
        role.OnTasksCleared.RemoveCalls(ClearTasks);
        role.taskChapterRecordData.UnRegistCallback(OnTaskChapterCallback);
    }

    void OnTaskAdd(Args? args)
    {
        if (args is [int task])
            AddTask(task, isFirst: !CRoleObject.IsNews(task));
    }

    static bool IsOpen(int task) => Role?.taskRecordData.GetTaskById(task).IsOpen == true;

    /// <param name="isFirst">The role has had it before: it doesn't set off for it.</param>
    void AddTask(int task, bool isFirst)
    {
        if (dicTaskItems is null || CRoleObject.GetTaskType(task) is TaskTypes.TASK_TYPE_WEEKLY or TaskTypes.TASK_TYPE_GRADE or TaskTypes.TASK_TYPE_PRACTICE or TaskTypes.TASK_TYPE_APPRENTIC || !IsOpen(task))
            return;
        RemoveItem(task);
        GenerateTaskItem<PmpTaskItem>(task)?.Open([task, isFirst]);
        DrawSoon(SortTaskItems);
        if (CRoleObject.GetTaskType(task) == TaskTypes.TASK_TYPE_MAIN)
            RefreshChapterItem();
        DrawSoon(LeadOn);
        AnnounceAfter(task);
    }

    /// <summary>Lists something that is no task, but has to be done as one.</summary>
    /// <param name="bFrist">It was there before the list.</param>
    public void OnTaskAdd(SpecialTaskType type, int id, bool bFrist)
    {
        if (dicTaskItems is null || Role is not { } role)
            return;
        OnTaskComplete(type, id);
        var key = role.GetSpecialTaskID(type, id);
        PmpTaskItem? item = type switch
        {
            SpecialTaskType.Treasure => GenerateTaskItem<PmpTreasureTaskItem>(key),
            SpecialTaskType.Exam => GenerateTaskItem<PmpExamTaskItem>(key),
            SpecialTaskType.Tonight => GenerateTaskItem<PmpTonightItem>(key),
            _ => null,
        };
        item.Alive()?.Open([id, bFrist]);
        DrawSoon(SortTaskItems);
    }

    /// <summary>Each kind has a pool of its own: an object keeps the class that it was given.</summary>
    T? GenerateTaskItem<T>(int key) where T : PmpTaskItem, new()
    {
        if (PoolManagerUtils.PopPrefab(TaskPool + typeof(T).Name, uileftMiddle.Get<SceneObject>("TaskListItem")) is not { } made)
            return null;
        var item = made.GetOrAdd<T>();
        item.Init();
        made.transform.AttachTo(uileftMiddle.Get<UIRect>("TaskItemParent"));
        dicTaskItems![key] = item;
        _taskOrder.Add(key, GetTaskSortWeight(key));
        return item;
    }

    /// <summary>Where the story has nothing for the role, one line says what comes next.</summary>
    void LeadOn()
    {
        uiRightTop.Show("Tonight", !CRoleObject.IsStoryStep(Role?.taskRecordData.GetMainTask().TaskTpl)); // one thing shines at a time
        if (dicTaskItems is null || Role is not { } role || PmpTonightItem.IsNeeded(role) == dicTaskItems.ContainsKey(role.GetSpecialTaskID(SpecialTaskType.Tonight, 0)))
            return;
        if (PmpTonightItem.IsNeeded(role))
            OnTaskAdd(SpecialTaskType.Tonight, 0, bFrist: true);
        else
            OnTaskComplete(SpecialTaskType.Tonight, 0);
    }

    void SortTaskItems()
    {
        var place = 0;
        foreach (var task in _taskOrder.Sort())
            dicTaskItems![task].transform.siblingIndex = place++;
    }

    /// <summary>The story stands last while it waits for a level, and what leads on after it first.</summary>
    static int GetTaskSortWeight(int task)
    {
        if (task == Role?.GetSpecialTaskID(SpecialTaskType.Tonight, 0))
            return -1;
        if (CRoleObject.GetTaskType(task) == TaskTypes.TASK_TYPE_SPECIAL)
            return 0;
        if (CRoleObject.GetTaskTpl<CTaskTpl>(task) is { } row)
            return row is MainTaskTpl { TaskType: SubType.TASK_RULE_UPGRADE_LEVEL } ? int.MaxValue : row.Weight;
        LogHelper.ErrorFormat("MainTaskTpl is error, task id : {0}", task);
        return 0;
    }

    void OnTaskChange(Args? args)
    {
        const int allDone = 34004, doneSound = 49;
        if (args is not [TaskRecordItem row] || dicTaskItems?.GetValueOrDefault(row.TaskID) is not { } item)
            return;
        item.OnTaskRefresh();
        DrawSoon(SortTaskItems);
        if (row.TaskStatus != TaskStatus.TASK_STATUS_DONE)
            return;
        if (row.TaskTpl is { ShowEffect: 1, IsAutoSubmit: 1 })
            SystemText.ShowEffectByID(allDone, 0, 0);
        SoundControl.PlayUIAudio(doneSound);
    }

    void OnTaskComplete(Args? args)
    {
        const int handedInSound = 134;
        if (args is not [int task] || dicTaskItems is null)
            return;
        TaskMenu.HideFor(task);
        DrawSoon(LeadOn);
        if (!RemoveItem(task))
            return; // it was marked as handed in before it went
        SoundControl.PlayUIAudio(handedInSound);
        ShowFirstCharge(task);
    }

    /// <summary>The server has taken tasks away. Nothing was done, so nothing is paid.</summary>
    void ClearTasks(Args? args)
    {
        foreach (var task in dicTaskItems?.Keys.Where(static key => CRoleObject.GetTaskType(key) != TaskTypes.TASK_TYPE_SPECIAL && !IsOpen(key)).ToArray() ?? [])
        {
            TaskMenu.HideFor(task);
            RemoveItem(task);
        }
        RefreshChapterItem();
        DrawSoon(LeadOn);
    }

    /// <summary>What was listed beside the tasks is over.</summary>
    public void OnTaskComplete(SpecialTaskType type, int id)
    {
        if (Role is { } role)
            RemoveItem(role.GetSpecialTaskID(type, id));
    }

    bool RemoveItem(int key)
    {
        if (dicTaskItems?.Remove(key, out var item) != true)
            return false;
        _taskOrder.Remove(key);
        item!.OnTaskComplete();
        TakeOff(item);
        return true;
    }

    static void TakeOff(PmpTaskItem item)
    {
        item.Close();
        PoolManagerUtils.PushPrefab(TaskPool, item.sceneObject);
    }

    /// <summary>Points at an entry that the player should see to.</summary>
    public void SetTaskGuideArr(bool b, Transform? trans)
    {
        var arrow = uileftMiddle.Get<SceneObject>("TaskGuideArr")!;
        // It stays beside the entry, wherever the list moves that.
        arrow.transform.SetParent(trans.Alive() ?? uileftMiddle.transform, keepWorld: false);
        arrow.SetActive(b);
    }

    /// <summary>What a click on a task does instead of going on with it.</summary>
    public void ChasngeTaskBtnAction(int taskID, Action action) => dicTaskItems?.GetValueOrDefault(taskID)?.ChangeBtnAction(action);

    /// <summary>Offers the ways to bring on a task that has several.</summary>
    public void ShowTaskOperateMenu(int taskID) => TaskMenu.Toggle(taskID, dicTaskItems?.GetValueOrDefault(taskID)?.transform);
    public void HideTaskOperateMenu() => TaskMenu.Hide();

    /// <summary>How much of the story's chapter is told; one whose reward waits comes first.</summary>
    void RefreshChapterItem()
    {
        if (Role is not { } role)
            return;
        var (chapter, percent) = (role.taskChapterRecordData.GetNotGetChapter(), 100);
        var isWaiting = chapter >= 0;
        if (!isWaiting && CRoleObject.GetTaskTpl<MainTaskTpl>(role.CurMainTask) is { } task)
            (chapter, percent) = (task.ChapterID, task.ChapterRate);
        var row = TaskChapterData.GetTpl(chapter);
        uileftMiddle.Show("ChapterItem", row is not null);
        if (row is null)
            return;
        uileftMiddle.Write("ChapterName", isWaiting ? Local("ChapterReward") : GetString(chapter, StringType.ChapterName));
        uileftMiddle.Write("ChapterDesc", GetString(chapter, StringType.ChapterDess));
        BindIcon(uileftMiddle.Get<UIImage>("ChapterPic"), row.Icon);
        uileftMiddle.Get<UISlider>("ChapterSlider")!.value = percent / 100f;
        uileftMiddle.Show("ChapterRP", percent == 100);
        uileftMiddle.Write("ChapterProgress", percent + "%");
    }

    void OnTaskChapterCallback(RecordMode mode, int chapter, TaskChapterRecordItem row) => RefreshChapterItem();
}
