using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.RedPoint;

/// <summary>Something beside the story waits to be handed in.</summary>
public sealed class TaskBranchPNode : RedPointNode
{
    TaskRecordData? _tasks;

    public override void SetListeners()
    {
        base.SetListeners();
        _tasks = ObjectManager.mRole?.taskRecordData;
        _tasks?.RegistCallback(OnTaskChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _tasks?.UnRegistCallback(OnTaskChange);
        _tasks = null;
    }

    void OnTaskChange(RecordMode mode, int task, TaskRecordItem row)
    {
        if (TaskRecordData.IsBranch(task) || !row.Values.IsValid()) // all are gone
            Evaluate();
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _tasks?.GetBranckTaskItems().Exists(static row => row.TaskStatus == TaskStatus.TASK_STATUS_DONE) == true;
    }
}

/// <summary>The bonus for many tasks of a kind waits. When it comes, the player is taken to it.</summary>
public abstract class TaskBonusRPNode(TaskTypes kind, TaskPanel.SubUIType tab) : RedPointNode
{
    const int Ready = 1;

    TaskBonusRecordData? _bonuses;

    public override void SetListeners()
    {
        base.SetListeners();
        _bonuses = ObjectManager.mRole?.taskBonusRecordData;
        _bonuses?.RegistCallback(OnTaskBonusChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _bonuses?.UnRegistCallback(OnTaskBonusChange);
        _bonuses = null;
    }

    void OnTaskBonusChange(RecordMode mode, int key, TaskBonusRecordItem row)
    {
        if (key != (int)kind && key != 0) // 0: all are gone
            return;
        var wasRed = ShowRed;
        OnEvaluate();
        if (ShowRed && !wasRed && !UIManager.HasPanel<TaskPanel>())
            Notices.Ask(NoticeKind.Happened, () => UIManager.CreatePanel<TaskPanel>(true, [(int)tab]), () => ShowRed && !UIManager.HasPanel<TaskPanel>(), $"{nameof(TaskPanel)} {tab}");
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _bonuses?.GetBonusById((int)kind).State == Ready;
    }
}

public sealed class TaskDailyRPNode() : TaskBonusRPNode(TaskTypes.TASK_TYPE_DAILY, TaskPanel.SubUIType.Daily);
public sealed class TaskGuildRPNode() : TaskBonusRPNode(TaskTypes.TASK_TYPE_GUILD, TaskPanel.SubUIType.Guild);

/// <summary>A reward for the points of the week waits.</summary>
public sealed class WeeklyTaskScoreRPNode : RedPointNode
{
    WeeklyTaskScoreRewardRecordData? _rewards;

    public override void SetListeners()
    {
        base.SetListeners();
        _rewards = ObjectManager.mRole?.weeklyTaskScoreRewardRecordData;
        _rewards?.RegistCallback(ChangeCallback);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _rewards?.UnRegistCallback(ChangeCallback);
        _rewards = null;
    }

    void ChangeCallback(RecordMode mode, int score, WeeklyTaskScoreRewardRecordItem row) => Evaluate();

    public override void OnEvaluate()
    {
        const int ready = 1;
        base.OnEvaluate();
        ShowRed = _rewards?.GetItemList().Exists(static row => row.reward_state == ready) == true;
    }
}
