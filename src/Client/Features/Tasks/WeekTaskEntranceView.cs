/*
 * Lists the role's weekly tasks and the rewards for their points, leads the player to a task and
 * claims a reward. OnOpen listens to the role's records and fills both lists; later changes run
 * FillTasks or FillRewards again, which sort a fresh list into _tasks or _rewards. A row only
 * hands back its index through Clicked, so GoTo and Take rely on those lists having the order that
 * is shown. A claim starts in Take and ends in OnRewardChange, tied together by its score.
 */
using System.Diagnostics.CodeAnalysis;

namespace Vela.Client;

/// <summary>The tasks of the week, and the rewards for their points. A page, for the panel that has a place for it.</summary>
public sealed class WeekTaskEntranceView : SubPanelLogic
{
    const string Score = "WeeklyTaskScore";
    const int Ready = 1, Taken = 2;

    List<TaskRecordItem> _tasks = [];
    List<WeeklyTaskScoreRewardRecordItem> _rewards = [];
    /// <summary>
    /// The claim under way. Take begins it with a score and OnRewardChange ends it with the same
    /// one, so a reward is announced only for a claim made here.
    /// </summary>
    OneRequest _take;

    public override void OnOpen(Args? args)
    {
        if (Role is { } role)
        {
            Listeners.Add(role.OnTaskAddCallback, OnTasksChange);
            Listeners.Add(role.OnTaskCompleteCallback, OnTasksChange);
            Listeners.Add(role.weeklyTaskScoreRewardRecordData, OnRewardChange);
            Listeners.Add(role, Score, ShowScore, now: true);
            Follow(FillTasks, role.OnTasksCleared);
        }
        // Also runs without a role: both lists are then filled with nothing.
        FillTasks();
        FillRewards();
    }

    void ShowScore(IGameSceneObject? role) => Write("Dec", Local("WeeklyTaskScoreShow", Role?.weeklyTaskScore ?? 0));

    void OnTasksChange(Args? args)
    {
        // Changes to tasks of other types, or arguments that aren't a single id, leave the list as
        // it is.
        if (args is [int task] && CRoleObject.GetTaskType(task) == TaskType.TaskTypes.TASK_TYPE_WEEKLY)
            FillTasks();
    }

    /// <summary>The server may tell more than once what was taken.</summary>
    void OnRewardChange(RecordMode mode, int score, WeeklyTaskScoreRewardRecordItem row)
    {
        // The state is tested first, so that a row which isn't taken yet can't end the claim. The
        // list below is filled again in either case, as the row's state decides its place and its
        // button.
        if (row.reward_state == Taken && _take.End(score) && WeeklyTaskScoreRewardData.GetTpl(score) is { } reward)
            RewardPanel.ShowAward(bTask: false, "", reward.RewardID);
        FillRewards();
    }

    void FillTasks()
    {
        // Tasks of the camp are left out before sorting, so the index given to a row is its place
        // in _tasks and not in the role's record.
        _tasks = InOrder((Role?.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_WEEKLY) ?? []).Where(static task => !WeeklyTaskData.IsOfCamp(task.TaskID)));
        Child<LoopList>("UITaskScroll").Show([.. _tasks.Index()], (TaskItem row, (int Index, TaskRecordItem Task) entry) =>
        {
            row.Clicked = GoTo;
            row.Open([entry.Task, entry.Index]);
        });
    }

    /// <summary>What was handed in comes last.</summary>
    public static List<TaskRecordItem> InOrder(IEnumerable<TaskRecordItem> tasks) =>
        [.. tasks.OrderBy(static task => task.TaskStatus == TaskStatus.TASK_STATUS_SUBMITTED).ThenBy(static task => task.TaskID)];

    void FillRewards()
    {
        _rewards = InOrder(Role?.weeklyTaskScoreRewardRecordData.GetItemList() ?? []);
        Child<LoopList>("UIAwardScroll").Show([.. _rewards.Index()], (AwardItem row, (int Index, WeeklyTaskScoreRewardRecordItem Reward) entry) =>
        {
            row.Clicked = Take;
            row.Open([entry.Reward, entry.Index]);
        });
    }

    /// <summary>What waits comes first, then what is still to come, then what was taken.</summary>
    public static List<WeeklyTaskScoreRewardRecordItem> InOrder(IEnumerable<WeeklyTaskScoreRewardRecordItem> rewards) =>
        [.. rewards.OrderBy(static row => row.reward_state switch { Ready => 0, Taken => 2, _ => 1 }).ThenBy(static row => row.score)];

    void GoTo(int index)
    {
        // The list may have become shorter since the row was drawn; a click beyond its end does
        // nothing.
        if (index < _tasks.Count)
            Role?.DoTask(_tasks[index].TaskID, bAutoDoMain: false);
    }

    void Take(int index)
    {
        // The order matters: the index is checked before it is used, and the request goes out only
        // if Begin accepts the score.
        if (index < _rewards.Count && _take.Begin(_rewards[index].score))
            MessageHandler.OnLogicRequestTaskReceiveWTSReward(_rewards[index].score);
    }

    /// <summary>Of what the game doesn't know, a row shows nothing. False for that.</summary>
    static bool ShowParts<T>(SubPanelLogic row, T? known, [NotNullWhen(true)] out T? found) where T : class
    {
        // Handing the value out lets the caller use it without a null check after true. The
        // children are switched both ways, so a row that was blank shows its parts again when it
        // is opened with something known.
        found = known;
        for (var i = 0; i < row.transform.childCount; i++)
            row.transform.GetChild(i).sceneObject.SetActive(known is not null);
        return known is not null;
    }

    /// <summary>A task. Opened with its row and its place.</summary>
    public sealed class TaskItem : SubPanelLogic
    {
        internal Action<int>? Clicked { get; set; }

        public override void OnOpen(Args? args)
        {
            if (args is not [TaskRecordItem row, int index] || !ShowParts(this, WeeklyTaskData.GetTpl(row.TaskID), out var task))
                return;
            var progress = Role?.GetTaskProgress(row) ?? 0;
            // Progress below the count is red, else green: 2 of 5 is red, 5 of 5 green.
            Write("Text_title", GetString(task.ID.ToString(), StringType.TaskDecs,
                [progress < task.Count ? LabelTool.RedString(progress.ToString()) : LabelTool.GreenString(progress.ToString()), task.Count]));
            Write("AwardNum", task.TaskStar.ToString());
            // Only a submitted task loses its button and shows "Done". One that is merely done
            // keeps the button, with the text for handing in.
            var isOver = row.TaskStatus == TaskStatus.TASK_STATUS_SUBMITTED;
            var go = Child<Button>("ButtonGo");
            go.sceneObject.SetActive(!isOver);
            go.sceneObject.FindChild<Text>("Text")!.text = Local(row.TaskStatus == TaskStatus.TASK_STATUS_DONE ? "WeekHandIn" : "WeekGo");
            BindButton(go, () => Clicked?.Invoke(index));
            Show("Done", isOver);
            BindIcon(Child<UIImage>("FuncPic"), task.sPic);
        }
    }

    /// <summary>What so many points bring. Opened with its row and its place.</summary>
    public sealed class AwardItem : SubPanelLogic
    {
        readonly RewardCells _cells = new();

        internal Action<int>? Clicked { get; set; }

        public override void OnOpen(Args? args)
        {
            // Comes before the check, so that a row opened with an unknown reward doesn't keep the
            // cells of the one before.
            _cells.Clear();
            if (args is not [WeeklyTaskScoreRewardRecordItem row, int index] || !ShowParts(this, WeeklyTaskScoreRewardData.GetTpl(row.score), out var reward))
                return;
            Write("Text_title", Local("WeeklyTaskScoreReward", reward.ID));
            var button = Child<Button>("ButtonGo");
            // Three cases: a ready reward has a button that works and a red point, a taken one has
            // no button, and any other has a button that can't be pressed.
            button.sceneObject.SetActive(row.reward_state != Taken);
            button.interactable = row.reward_state == Ready;
            BindButton(button, () => Clicked?.Invoke(index));
            Show("redPoint", row.reward_state == Ready);
            Show("Done", row.reward_state == Taken);
            foreach (var piece in UtilsItem.ConvertToList(reward.RewardID, 1, 1, 1, 1))
                _cells.Add(piece, Child("AwardList").transform, named: false);
        }

        protected override void OnLeave() => _cells.Clear();
    }
}

/// <summary>What so many points of a week bring.</summary>
public sealed class WeeklyTaskScoreRewardTpl : ITemplate<int>
{
    /// <summary>The points.</summary>
    public int ID;
    public int RewardID;

    public int GetKey() => ID;
}

/// <summary>
/// Keyed by points, so a record's score finds its reward directly. GetTpl gives null for an unknown
/// score, and GetTplList an empty list when there is no table.
/// </summary>
public sealed class WeeklyTaskScoreRewardData : TemplateDict<int, WeeklyTaskScoreRewardTpl>
{
    public static WeeklyTaskScoreRewardTpl? GetTpl(int id) => TemplateManager.GetTemplateData<WeeklyTaskScoreRewardData>()?.GetTemplate(id, allowNull: true);
    public static List<WeeklyTaskScoreRewardTpl> GetTplList() => [.. TemplateManager.GetTemplateData<WeeklyTaskScoreRewardData>()?.GetAll() ?? []];
}
