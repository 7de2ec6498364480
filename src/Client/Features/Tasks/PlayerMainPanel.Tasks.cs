using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class PlayerMainPanel // the tasks that the player follows
{
    const string TaskPool = PoolManagerUtils.PoolKey.Prefab_PMPTaskItem;

    /// <summary>By task; none while the role isn't there.</summary>
    Dictionary<int, PmpTaskItem>? dicTaskItems;
    /// <summary>The tasks from top to bottom, each with its weight.</summary>
    readonly List<(int Task, int Weight)> listTaskIDs = [];

    partial void OpenTask()
    {
        if (ObjectManager.mRole is not { } role)
            return;
        dicTaskItems = [];
        role.OnTaskAddCallback.AppendCalls(OnTaskAdd);
        role.OnTaskChangeCallback.AppendCalls(OnTaskChange);
        role.OnTaskCompleteCallback.AppendCalls(OnTaskComplete);
        foreach (var task in role.taskRecordData.GetData().Keys.ToArray())
            AddTask(task, isFirst: true);
    }

    partial void CloseTask()
    {
        if (dicTaskItems is null)
            return;
        foreach (var item in dicTaskItems.Values)
            TakeOff(item);
        dicTaskItems = null;
        AssetManager.ClearPool(TaskPool);
        listTaskIDs.Clear();
        if (ObjectManager.mRole is not { } role)
            return;
        role.OnTaskAddCallback.RemoveCalls(OnTaskAdd);
        role.OnTaskChangeCallback.RemoveCalls(OnTaskChange);
        role.OnTaskCompleteCallback.RemoveCalls(OnTaskComplete);
    }

    void OnTaskAdd(Args? args)
    {
        if (args is [int task])
            AddTask(task, isFirst: false);
    }

    /// <param name="isFirst">The role had it before the list was there: it doesn't set off for it.</param>
    void AddTask(int task, bool isFirst)
    {
        if (dicTaskItems is null || CRoleObject.GetTaskType(task) is TaskTypes.TASK_TYPE_WEEKLY or TaskTypes.TASK_TYPE_GRADE)
            return;
        if (dicTaskItems.ContainsKey(task))
            OnTaskComplete([task]);
        if (PoolManagerUtils.PopPrefab(TaskPool, uileftMiddle.Get<SceneObject>("TaskListItem")) is not { } made)
            return;
        var item = made.GetOrAdd<PmpTaskItem>();
        item.Init();
        made.transform.AttachTo(uileftMiddle.Get<UIRect>("TaskItemParent"));
        dicTaskItems[task] = item;
        SortIn(task);
        item.Open([task, isFirst]);
    }

    void SortIn(int task)
    {
        var weight = GetTaskSortWeight(task);
        var after = listTaskIDs.FindIndex(other => other.Weight > weight);
        listTaskIDs.Insert(after < 0 ? listTaskIDs.Count : after, (task, weight));
        for (var i = 0; i < listTaskIDs.Count; i++)
            dicTaskItems![listTaskIDs[i].Task].transform.siblingIndex = i;
    }

    /// <summary>The story stands last while it waits for a level.</summary>
    static int GetTaskSortWeight(int task)
    {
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
        if (dicTaskItems.Remove(task, out var item))
        {
            TakeOff(item);
            listTaskIDs.RemoveAll(other => other.Task == task);
            SoundControl.PlayUIAudio(handedInSound);
        }
        ShowFirstCharge(task);
        if (CRoleObject.GetTaskTpl<CTaskTpl>(task) is { IsShowReward: 1 } row)
            RewardPanel.ShowAward(bTask: true, "", UtilsItem.ConvertToList(row.RewardID, 1, 1, 1, 1));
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
}
