namespace Vela.Client;

public partial class PlayerMainPanel // the task that the player can look forward to
{
    const string PMPTASKITEMTIMERKEY = "pmppretaskitemtimerkey";

    int curPreTaskID, curPreTaskTimeDown;
    readonly RewardCells _nextTaskItem = new();

    SceneObject FutureTask => uileftMiddle.Get<SceneObject>("FutureTaskShow")!;
    static string OwnUid => Role?.mstrUid ?? "";

    /// <summary>What it waits for is the story.</summary>
    static void OnClickPreTaskBtn()
    {
        if (Role is { } role && role.taskRecordData.GetMainTask() is var main && main.Values.IsValid())
            role.DoTask(main.TaskID, bAutoDoMain: false);
    }

    /// <summary>Whom the announced task is about has fallen before his time: nobody looks forward to him any more.</summary>
    internal void HasBeaten(int npc)
    {
        if (Role?.GetTaskParams(curPreTaskID, true) is not [var foe, ..] || foe != npc.ToString())
            return;
        var beaten = -curPreTaskID;
        LeavePreTask();
        Config.SavePreTask(OwnUid, curPreTaskID = beaten, curPreTaskTimeDown = 0);
    }

    /// <summary>A new task may announce another one, or be the one that was announced.</summary>
    void AnnounceAfter(int task)
    {
        var announced = CRoleObject.GetTaskTpl<CTaskTpl>(task)?.PreTaskID ?? 0;
        if (curPreTaskID < 0 && (announced == 0 || announced == -curPreTaskID)) // he has fallen already
        {
            FutureTask.SetActive(false);
            return;
        }
        if (curPreTaskID != 0 && CRoleObject.GetTaskType(task) == CRoleObject.GetTaskType(curPreTaskID) && task >= curPreTaskID)
            ClosePreTask();
        if (announced != 0)
            AddPreTask(announced, announced == curPreTaskID ? curPreTaskTimeDown : GameConfigManager.GetIntVal("PreTaskTimeDown"));
        else if (curPreTaskID != 0)
            AddPreTask(curPreTaskID, curPreTaskTimeDown);
    }

    /// <param name="timedown">Seconds that it is announced for; 0 for as long as it takes.</param>
    void AddPreTask(int taskID, int timedown)
    {
        var task = CRoleObject.GetTaskTpl<CTaskTpl>(taskID);
        FutureTask.SetActive(task is not null);
        if (task is null)
            return;
        (curPreTaskID, curPreTaskTimeDown) = (taskID, timedown);
        FutureTask.transform.siblingIndex = 1;
        uileftMiddle.Write("PreTaskTitle", GetString(taskID, StringType.PreTaskName));
        uileftMiddle.Write("PreTaskDesc", GetString(taskID, StringType.PreTaskDesc));
        CountPreTask(timedown);
        ShowPreTaskItem(task.PreTaskItem);
    }

    void CountPreTask(int seconds)
    {
        var time = uileftMiddle.Get<UIText>("PreTaskTime")!;
        time.sceneObject.SetActive(seconds > 0);
        TimerManager.CountDown(PMPTASKITEMTIMERKEY, seconds, left =>
        {
            curPreTaskTimeDown = left;
            time.text = Local("RemainingTime", UtilTools.ConvertSecsToMinute(left));
            if (left > 0)
                return;
            UIManager.HidePanel(nameof(EquipTipsPanel));
            UIManager.HidePanel(nameof(ItemTipsPanel));
            ClosePreTask();
        });
    }

    /// <param name="list">"ITEM:COUNT" for everybody, or one for each job behind commas.</param>
    void ShowPreTaskItem(string list)
    {
        _nextTaskItem.Clear();
        var jobs = list.Split(',');
        if ((jobs.Length == 1 ? jobs[0] : jobs.ElementAtOrDefault(Role!.job - 1))?.Split(':') is not [var item, var count])
            return;
        foreach (var reward in UtilsItem.ConvertItemToList($"{item}:{count}"))
            _nextTaskItem.Add(reward, uileftMiddle.Get<UIRect>("ItemPoint")!, named: false);
    }

    void ClosePreTask()
    {
        (curPreTaskID, curPreTaskTimeDown) = (0, 0);
        LeavePreTask();
    }

    /// <summary>It is remembered for the next scene, and the next time.</summary>
    void LeavePreTask()
    {
        TimerManager.Destroy(PMPTASKITEMTIMERKEY);
        Config.SavePreTask(OwnUid, curPreTaskID, curPreTaskTimeDown);
        _nextTaskItem.Clear();
        FutureTask.SetActive(false);
    }
}
