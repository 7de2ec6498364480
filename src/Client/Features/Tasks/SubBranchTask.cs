/*
 * Keeps a list of branch tasks in step with the role's records and shows the chosen one in the
 * task panel. Opening or clearing the tasks rebuilds the list through ListTasks, while the three
 * task handlers add, refill or remove single rows. dicTaskItems holds the rows in the order they
 * were added, and curTaskID names the chosen one, 0 for none. One mark is shared by the rows and
 * hangs on the chosen one, so rows have to be removed through TakeOff.
 */
using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>What the role does beside the story, in a list. What is done stands first.</summary>
public sealed class SubBranchTask : TaskPage
{
    readonly OrderedDictionary<int, SceneObject> dicTaskItems = [];
    int curTaskID;

    SceneObject Mark => Child("Select");

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        curTaskID = 0;
        _TaskPanel.RefreshTaskInfo(0, TaskTypes.TASK_TYPE_NONE);
        if (Role is not { } role)
            return;
        // Skipped when the page is open already, or a second opening would add the same handlers
        // again.
        if (!IsOpened)
            role.ListenToTasks(OnTaskAdd, OnTaskChange, OnTaskComplete);
        Follow(ListTasks, role.OnTasksCleared);
        ListTasks();
    }

    /// <summary>The one that is chosen stays so.</summary>
    void ListTasks()
    {
        // Leaves curTaskID as it is, which is how the choice can be found again among the new
        // rows.
        TakeAll();
        foreach (var row in Role!.taskRecordData.GetBranckTaskItems().OrderByDescending(static row => row.TaskStatus))
            AddItem(row.TaskID);
        if (dicTaskItems.ContainsKey(curTaskID))
            Choose(curTaskID);
        else
            ChooseFirst();
    }

    void ChooseFirst()
    {
        Show("EmptyGo", dicTaskItems.Count == 0);
        if (dicTaskItems.Count > 0)
        {
            // The first in order of adding: the sorted list puts done tasks there, but a task that
            // comes later is put at the end.
            Choose(dicTaskItems.GetAt(0).Key);
            return;
        }
        curTaskID = 0;
        _TaskPanel.RefreshTaskInfo(0, TaskTypes.TASK_TYPE_NONE);
    }

    void AddItem(int task)
    {
        var item = Copy(Child("TaskItem"), Child<UIRect>("Content"));
        item.SetActive(true);
        dicTaskItems[task] = item;
        Fill(task, item);
        BindButton(item.Get<Button>(), () => Choose(task), ButtonAniType.none);
        Show("EmptyGo", false);
    }

    static void Fill(int task, SceneObject item)
    {
        var isDone = Role?.CheckTaskStage(task) == true;
        item.FindChild("Img_jinxingzhong")!.SetActive(!isDone);
        item.FindChild("Ima_wancheng")!.SetActive(isDone);
        item.FindChild<UIText>("Text")!.text = GetString(task, StringType.TaskName);
    }

    /// <summary>
    /// The task must have a row in dicTaskItems, since the lookup throws without one.
    /// </summary>
    void Choose(int task)
    {
        curTaskID = task;
        _TaskPanel.RefreshTaskInfo(task, CRoleObject.GetTaskType(task));
        Mark.transform.AttachTo(dicTaskItems[task].transform);
        Mark.transform.SetAsFirstSibling();
        Mark.SetActive(true);
    }

    void OnTaskAdd(Args? args)
    {
        if (args is [int task] && !dicTaskItems.ContainsKey(task) && Role?.taskRecordData.GetBranckTaskItems().Exists(row => row.TaskID == task) == true)
            AddItem(task);
    }

    void OnTaskChange(Args? args)
    {
        if (args is not [TaskRecordItem row])
            return;
        OnTaskAdd([row.TaskID]); // some only come once they are done
        if (!dicTaskItems.TryGetValue(row.TaskID, out var item))
            return;
        Fill(row.TaskID, item);
        // A change also moves the choice to the task that changed, whatever was chosen before.
        Choose(row.TaskID);
    }

    void OnTaskComplete(Args? args)
    {
        if (args is not [int task] || !dicTaskItems.Remove(task, out var item))
            return;
        TakeOff(item);
        if (task == curTaskID)
            ChooseFirst();
    }

    void TakeOff(SceneObject item)
    {
        // The mark is a child of the chosen row and would be destroyed with it, so it goes back to
        // the page first.
        if (Mark.transform.parent == item.transform)
        {
            Mark.transform.AttachTo(transform);
            Mark.SetActive(false);
        }
        Destroy(item);
    }

    void TakeAll()
    {
        foreach (var item in dicTaskItems.Values)
            TakeOff(item);
        dicTaskItems.Clear();
    }

    public override void OnHide()
    {
        base.OnHide();
        TakeAll();
        Role?.StopListeningToTasks(OnTaskAdd, OnTaskChange, OnTaskComplete);
    }
}
