using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>A task on the main screen: a click goes on with it, and some set off by themselves.</summary>
public class PmpTaskItem : SubPanelLogic
{
    const string TASKAUTODOTIMERKEY = "TaskAutoDoTimerKey";
    const float AfterOthers = .2f;
    const int Highlight = 34032;

    CTaskTpl? task;
    SceneObject? taskEff;
    string timeKey = "";
    bool _isPointedAt;

    public override void OnInit()
    {
        base.OnInit();
        ChangeBtnAction(() =>
        {
            Role?.SentAt = Clock.RealTime;
            OnClickTaskBtn();
        });
    }

    /// <param name="args">The task, and whether the role had it before the list was there.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [int id, bool isFirst])
        {
            LogHelper.Error("TaskItem OpenParam Error");
            Close();
            return;
        }
        task = CRoleObject.GetTaskTpl<CTaskTpl>(id);
        Show("", ""); // the entry may have been another task's
        if (task is { AutoPathFinding: > 0 } own && !isFirst && Role is { doingGuides.Count: 0 })
        {
            timeKey = TASKAUTODOTIMERKEY + id;
            SetOffAfter(own, own.AutoPathFinding + AfterOthers);
        }
        if (task is { TaskType: SubType.TASK_RULE_BULL })
            Follow(Describe, Role?.bullPosCallBack, Role?.bullTimerCallBack);
        Follow(Describe, Role?.taskConfigRecordData); // how many there were today
        RefreshUI();
    }

    void SetOffAfter(CTaskTpl own, float seconds) => TimerManager.AddTimerRepeat(timeKey, seconds, _ =>
    {
        if (SequenceControl.IsShowing || UIManager.HasPanel<TaskPanel>()) // setting off would close it
        {
            SetOffAfter(own, 1);
            return;
        }
        StopTimer();
        if (Role is { doingGuides.Count: 0 } role && role.CheckAuToDoTask(own))
            OnClickTaskBtn();
    });

    protected virtual void RefreshUI()
    {
        if (task is null)
            return;
        BindIcon(Child<UIImage>("TaskIcon"), Role!.GetTaskFlagStr(task.ID));
        Lead(CRoleObject.IsStoryStep(task));
        if (task.ShowGuideEff == 1)
            PointAt(true);
        OnTaskRefresh();
    }

    /// <summary>One entry shines and says "Go": the way on is seen at once.</summary>
    protected void Lead(bool leads)
    {
        BindIcon(Child<Button>("BtnFunc").Get<UIImage>(), leads ? "task_rowstory" : "task_row");
        foreach (var part in (ReadOnlySpan<string>)["Glow", "Go"])
            Show(part, leads);
        Show("Take", false);
    }

    void Describe()
    {
        if (task is null || Role is not { } role || !role.taskRecordData.GetTaskById(task.ID).Values.IsValid())
            return;
        var (title, description) = ("", "");
        role.GenerateTaskDes(task.ID, ref title, ref description);
        Show(title, description);
    }

    public virtual void OnTaskRefresh()
    {
        if (task is null || Role is not { } role)
            return;
        var row = role.taskRecordData.GetTaskById(task.ID);
        if (!row.Values.IsValid())
        {
            LogHelper.Error("The taskrecord isn't contain:" + task.ID);
            return;
        }
        var before = Child<UIText>("TextDesc").text;
        Describe();
        Show("Take", !CRoleObject.IsStoryStep(task) && row.TaskStatus == TaskStatus.TASK_STATUS_DONE && role.GetTaskEndParams(task.ID) is null); // else somebody waits to hear of it
        if (task.TaskType == SubType.TASK_RULE_KILL_NPC && role.GetTaskProgress(row) is var progress && progress > 0 && progress < task.Count && before.Length > 0 && Child<UIText>("TextDesc").text != before)
            SystemText.ShowDownTip(Child<UIText>("TextDesc").text, bRight: false);
    }

    protected void Show(string title, string description)
    {
        Write("TaskTitle", title);
        Write("TextDesc", description);
    }

    /// <summary>It leaves the list because it is done.</summary>
    public virtual void OnTaskComplete() { }

    protected virtual void OnClickTaskBtn()
    {
        if (task is null)
            return;
        StopTimer();
        Role?.DoTask(task.ID, bAutoDoMain: true);
    }

    public void ChangeBtnAction(Action action) => BindButton(Child<Button>("BtnFunc"), action);

    void StopTimer()
    {
        if (timeKey.Length > 0)
            TimerManager.Destroy(timeKey);
        timeKey = "";
    }

    /// <summary>Has the player look here: it shines, and the list's arrow shows it.</summary>
    protected void PointAt(bool on)
    {
        if (on || _isPointedAt) // the arrow may be at another one
            Role?.mPlayerMainPanel.Alive()?.SetTaskGuideArr(on, on ? transform : null);
        _isPointedAt = on;
        if (!on)
            DestroyEffect();
        else if (taskEff != null)
            taskEff.SetActive(true);
        else
            UtilTools.InstantiateUIEffect(Child("EffRoot"), Highlight, 1, Vector3.Zero, 1, effect =>
            {
                taskEff = effect;
                if (!_isPointedAt) // it was long in coming
                    DestroyEffect();
            });
    }

    void DestroyEffect()
    {
        if (taskEff != null)
            Instance.Get<DEffectControl>()?.DestroyEffect(Highlight, taskEff);
        taskEff = null;
    }

    public override void OnClose()
    {
        base.OnClose();
        PointAt(false);
        StopTimer();
        task = null;
    }
}
