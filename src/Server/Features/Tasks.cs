/*
 * Carries a player's tasks from acceptance to reward. An accepted task is a row with its status
 * and progress; kills, levels and talks raise the progress through Progress, which marks the row
 * done, and HandIn then deletes it, pays and accepts what comes next. Finished tasks that aren't
 * daily go into a second record, and a third counts daily ones handed in and is emptied when the
 * day changes. PrepareTasks sets this up on entering, and OnTaskRequest brings in what the client
 * asks for.
 */
using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine;
using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

/// <summary>What only the server knows of a task: whom to kill for it, and what comes after it.</summary>
public sealed class TaskGoalTpl : ITemplate<int>
{
    /// <summary>
    /// The ID of the task itself, by which CountVictory and HandIn look this up. A task without an
    /// entry gains nothing from kills and has no successor.
    /// </summary>
    public int ID;
    /// <summary>A kind of NPC.</summary>
    public int Npc;
    /// <summary>
    /// 0 stands for no further task, since Accept ignores it; the same holds for Beside.
    /// </summary>
    public int Next;
    /// <summary>A task beside the story that comes with the next one.</summary>
    public int Beside;

    public int GetKey() => ID;
}

public sealed class TaskGoalData : TemplateDict<int, TaskGoalTpl>;

public partial class Player // its tasks
{
    const string Tasks = DataViewRecordNameDefine.TaskRecordId, TasksDone = DataViewRecordNameDefine.TaskCompleteRecordId,
        TaskCounts = DataViewRecordNameDefine.TaskConfigRecId, TaskDay = "TaskDay";
    /// <summary>
    /// The first three are columns of the task record, and CountColumn belongs to the daily counts.
    /// They must keep the order in which DeclareTasks declares the columns and AddRow fills them.
    /// </summary>
    const int TaskColumn = 0, StatusColumn = 1, ProgressColumn = 2, CountColumn = 1;
    const float TalkDistance = 12;

    [Schema]
    static void DeclareTasks(ServerSchema schema)
    {
        // Progress is declared as text, which is why Progress parses and formats it.
        schema.AddRecord(Tasks, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
        schema.AddRecord(TasksDone, OUTER_TYPE_DWORD);
        schema.AddRecord(TaskCounts, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    /// <summary>A new role gets the beginning of the story; each day has tasks of its own.</summary>
    [Entering]
    void PrepareTasks()
    {
        var (tasks, done) = (Record(Tasks), Record(TasksDone));
        // Only a role with neither open nor finished tasks starts the story, at the lowest ID.
        // Once a story task is handed in, its row in the second record prevents a new start.
        if (tasks.GetRowCount() + done.GetRowCount() == 0 && World.Tables.Get<MainTaskData>().GetAll()?.MinBy(static task => task.ID) is { } first)
            Accept(first.ID);
        // Whole days by the world's clock. The number is kept on the player both to notice a new
        // day and to vary the daily task in AcceptDaily.
        var today = (int)(World.Milliseconds / TimeSpan.MillisecondsPerDay);
        if (Object.Int(TaskDay) != today)
            Record(TaskCounts).Clear();
        Object.Set(TaskDay, today);
    }

    /// <summary>
    /// Silently ignores 0, a task already held and an ID without a template, so callers needn't
    /// check. It doesn't look at finished tasks.
    /// </summary>
    void Accept(int task)
    {
        if (task == 0 || FindRow(Record(Tasks), task) >= 0 || CRoleObject.GetTaskTpl<CTaskTpl>(task) is not { } info)
            return;
        Record(Tasks).AddRow(task, (int)TaskStatus.TASK_STATUS_DOING, "0");
        // The level may already be high enough, and without this the task would wait for the next
        // level-up.
        if (info.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            ReachLevel();
    }

    /// <summary>Adds to the progress of all tasks that it counts for.</summary>
    void Progress(Func<CTaskTpl, bool> counts, int to = -1)
    {
        var tasks = Record(Tasks);
        for (var row = 0; row < tasks.GetRowCount(); row++)
        {
            var cells = tasks.GetRow(row)!;
            if (cells.GetInt32(StatusColumn, 0) != (int)TaskStatus.TASK_STATUS_DOING || CRoleObject.GetTaskTpl<CTaskTpl>(cells.GetInt32(TaskColumn, 0)) is not { } task || !counts(task))
                continue;
            // Without a target, one is added; with one, progress is set to it. For a count of 5,
            // "4" becomes 5 and the task is done; for a level task with count 20, level 30 is
            // stored as 20.
            var progress = Math.Min(to < 0 ? int.Parse(cells.GetString(ProgressColumn, "0")) + 1 : to, task.Count);
            tasks.SetString(row, ProgressColumn, progress.ToString());
            if (progress >= task.Count)
                tasks.SetInt(row, StatusColumn, (int)TaskStatus.TASK_STATUS_DONE);
        }
    }

    void CountVictory(Npc loser) => Progress(task => task.TaskType == SubType.TASK_RULE_KILL_NPC && World.Tables.Get<TaskGoalData>().GetTemplate(task.ID, allowNull: true)?.Npc == loser.Kind.ID);
    void ReachLevel() => Progress(static task => task.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL, Level);

    /// <summary>Whether the player stands before an NPC of that kind, or nobody is asked for.</summary>
    bool IsWith(string npc) => npc.Length == 0 || Room!.Actors.OfType<Npc>().Any(other => other.Kind.ID.ToString() == npc && Vector2.Distance(other.Place, Place) < TalkDistance);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG)]
    void OnTaskRequest(ValueList args)
    {
        // Handled apart because its second argument is text, while the requests below carry a task
        // ID there.
        if (args.GetInt32(0, 0) == (int)C2S_Task_SubMsg.C2S_TASK_SUBMSG_GATHER)
        {
            Gather(args.GetString(1, ""));
            return;
        }
        var what = args.GetInt32(1, 0);
        switch ((C2S_Task_SubMsg)args.GetInt32(0, 0))
        {
            // Only daily tasks can be asked for, and the server picks which; story tasks come from
            // PrepareTasks and HandIn.
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_ACCEPT when (TaskTypes)args.GetInt32(2, 0) == TaskTypes.TASK_TYPE_DAILY:
                AcceptDaily();
                break;
            // The "is var" part only names the NPC, and IsWith does the testing. The task must
            // also name that same NPC as its start.
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_DIALOG_END when args.GetString(2, "") is var npc && IsWith(npc):
                Progress(task => task.ID == what && task.TaskType == SubType.TASK_RULE_DIALOGUE && task.sStartParams == npc);
                break;
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_SUBMIT:
                HandIn(what, isDouble: args.GetInt32(2, 0) == 1);
                break;
        }
    }

    /// <summary>One of the day, as long as there are some left.</summary>
    void AcceptDaily()
    {
        const int kind = (int)TaskTypes.TASK_TYPE_DAILY;
        var counts = Record(TaskCounts);
        var done = FindRow(counts, kind) is >= 0 and var row ? counts.GetRow(row)!.GetInt32(CountColumn, 0) : 0;
        var all = World.Tables.Get<DailyTaskData>().QueryAll(task => task.AcceptMinLevel <= Level);
        // Nothing is accepted at the limit, without a configured limit (comparing with null is
        // false), or while one of these tasks is held. Otherwise the day shifts the choice and
        // each one done moves it on: with 5 tasks on day 20001, none done picks index 1, and two
        // done picks index 3.
        if (all.Length > 0 && done < World.Tables.Get<TaskConfigData>().GetTemplate(kind, allowNull: true)?.LimitNum && !all.Any(task => FindRow(Record(Tasks), task.ID) >= 0))
            Accept(all[(done + Object.Int(TaskDay)) % all.Length].ID);
    }

    void HandIn(int id, bool isDouble)
    {
        var tasks = Record(Tasks);
        // The task must be held and done, and the player must be near the NPC that ends it, if it
        // names one.
        if (FindRow(tasks, id) is not (>= 0 and var row) || tasks.GetRow(row)!.GetInt32(StatusColumn, 0) != (int)TaskStatus.TASK_STATUS_DONE ||
            CRoleObject.GetTaskTpl<CTaskTpl>(id) is not { } task || !IsWith(task.sEndParams))
            return;
        // Bound gold is tried first and gold only if that fails. This stands after the other
        // checks so that nobody pays for a refused task; if neither suffices, the task stays and
        // can still be handed in for the single reward.
        if (isDouble && (task.ExpDoubleCost == 0 || !AddMoney(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD, -task.ExpDoubleCost) && !AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -task.ExpDoubleCost)))
            return;
        // Must go before AcceptDaily runs, which gives no new task while a daily one is still
        // held.
        tasks.DeleteRow(row);
        for (var times = isDouble ? 2 : 1; times > 0; times--)
            GiveReward(task.RewardID);
        if (CRoleObject.GetTaskType(id) == TaskTypes.TASK_TYPE_DAILY)
        {
            // Counted first, because AcceptDaily reads the count for both limit and choice: with a
            // limit of 3, the third one handed in brings no fourth. Daily tasks return here and
            // never enter the finished ones, so they can come again.
            CountTask((int)TaskTypes.TASK_TYPE_DAILY);
            AcceptDaily();
            return;
        }
        Record(TasksDone).AddRow(id);
        if (World.Tables.Get<TaskGoalData>().GetTemplate(id, allowNull: true) is not { } goal)
            return;
        Accept(goal.Next);
        Accept(goal.Beside);
    }

    void CountTask(int kind)
    {
        // The row exists only after the first task of the day, because PrepareTasks clears the
        // record.
        var counts = Record(TaskCounts);
        if (FindRow(counts, kind) is >= 0 and var row)
            counts.SetInt(row, CountColumn, counts.GetRow(row)!.GetInt32(CountColumn, 0) + 1);
        else
            counts.AddRow(kind, 1);
    }

    /// <summary>Gives up all tasks and begins with one.</summary>
    [Command("task ID")]
    void BeginTaskByLine(int task)
    {
        // Deletes the first row until none is left. Finished tasks stay recorded, and an unknown
        // ID leaves the player without any open task.
        for (var tasks = Record(Tasks); tasks.GetRowCount() > 0;)
            tasks.DeleteRow(0);
        Accept(task);
    }
}
