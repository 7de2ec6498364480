using static Vela.Client.Core.OuterDataType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

/// <summary>What a pupil has to do for a task. Whatever isn't 0 counts.</summary>
public sealed class PupilGoalTpl : ITemplate<int>
{
    public int ID;
    /// <summary>So many beasts, tasks of the day, or flowers for the master.</summary>
    public int Victories, DayTasks, Flowers;

    public int Count => Victories + DayTasks + Flowers;

    public int GetKey() => ID;
}

public sealed class PupilGoalData : TemplateDict<int, PupilGoalTpl>;

/// <summary>The lessons for which a role was paid: a task that it has learned, or a task and the id of whom it has taught. However often two part and begin anew, each is paid once.</summary>
public sealed class PaidLessons : Kept
{
    /// <summary>In place of a task: there is nothing more to learn.</summary>
    internal const string All = "all";

    public HashSet<string> Lessons { get; set; } = [];

    internal bool Add(string lesson)
    {
        Changed();
        return Lessons.Add(lesson);
    }
}

public partial class Player // what a pupil does, and its master sees
{
    const string PupilTasks = DataViewRecordNameDefine.MATaskRecordId;
    const int PupilTask = 2, PupilDone = 3, PupilCount = 4;

    // Who does it, the name, the task, how far it is and how far it goes. A pupil has its own tasks there, a master those of the pupils.
    [Schema]
    static void DeclarePupilTasks(ServerSchema schema) => schema.AddRecord(PupilTasks, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    IEnumerable<int> OwnPupilTasks => Enumerable.Range(0, Record(PupilTasks).GetRowCount()).Where(row => Record(PupilTasks).GetRow(row)!.GetString(0, "") == Uid);

    bool IsDone(int row) => Record(PupilTasks).GetRow(row) is { } cells && cells.GetInt32(PupilDone, 0) >= cells.GetInt32(PupilCount, 0);

    private protected bool HasPupilTasks => OwnPupilTasks.Any();
    bool HasDonePupilTasks => OwnPupilTasks.All(IsDone);

    void BeginPupilTasks()
    {
        ForgetPupilTasks();
        foreach (var goal in World.Tables.Get<PupilGoalData>().QueryAll(static _ => true))
        {
            Record(PupilTasks).AddRow(Uid, new WideStr(Name), goal.ID, 0, goal.Count);
            Record(Tasks).AddRow(goal.ID, (int)TaskStatus.TASK_STATUS_DOING, "0");
        }
        Master?.ShowTasksOfPupils();
    }

    void ForgetPupilTasks()
    {
        foreach (var row in OwnPupilTasks.Reverse().ToArray())
        {
            if (Record(Tasks).FindRow(Record(PupilTasks).GetRow(row)!.GetInt32(PupilTask, 0)) is >= 0 and var task)
                Record(Tasks).DeleteRow(task);
            Record(PupilTasks).DeleteRow(row);
        }
    }

    void ShowTasksOfPupils()
    {
        var tasks = Record(PupilTasks);
        for (var row = tasks.GetRowCount() - 1; row >= 0; row--)
            if (tasks.GetRow(row)!.GetString(0, "") != Uid)
                tasks.DeleteRow(row);
        foreach (var pupil in Pupils.ToArray())
            foreach (var row in pupil.OwnPupilTasks.ToArray())
            {
                var cells = pupil.Record(PupilTasks).GetRow(row)!;
                tasks.AddRow(pupil.Uid, new WideStr(pupil.Name), cells.GetInt32(PupilTask, 0), cells.GetInt32(PupilDone, 0), cells.GetInt32(PupilCount, 0));
            }
    }

    void Practice(Func<PupilGoalTpl, bool> counts, int times = 1)
    {
        foreach (var row in OwnPupilTasks.ToArray())
            if (!IsDone(row) && World.Tables.Get<PupilGoalData>().GetTemplate(Record(PupilTasks).GetRow(row)!.GetInt32(PupilTask, 0)) is { } goal && counts(goal))
                Practice(row, goal, times);
    }

    void Practice(int row, PupilGoalTpl goal, int times)
    {
        var done = Math.Min(Record(PupilTasks).GetRow(row)!.GetInt32(PupilDone, 0) + times, goal.Count);
        Record(PupilTasks).SetInt(row, PupilDone, done);
        if (Record(Tasks).FindRow(goal.ID) is >= 0 and var task)
            Record(Tasks).SetString(task, ProgressColumn, done.ToString()); // it is paid here, so nobody has to hand it in
        var master = Master;
        if (master is not null)
            for (var seen = master.Record(PupilTasks).GetRowCount() - 1; seen >= 0; seen--)
                if (master.Record(PupilTasks).GetRow(seen) is { } cells && cells.GetString(0, "") == Uid && cells.GetInt32(PupilTask, 0) == goal.ID)
                    master.Record(PupilTasks).SetInt(seen, PupilDone, done);
        if (done < goal.Count || World.Tables.Get<MasterarptcTaskData>().GetTemplate(goal.ID.ToString()) is not { } rewards)
            return;
        if (Own<PaidLessons>().Add(rewards.AcceptTaskID))
            GiveReward(int.Parse(rewards.ApprenticeAward));
        if (master?.Own<PaidLessons>().Add($"{rewards.AcceptTaskID} {Uid}") != true)
            return;
        if (master is { HasClient: true, IsOnline: true })
            master.GiveReward(int.Parse(rewards.MasterAward), isShown: false); // he may be reading something else
        else
            master.PostReward(rewards.MasterAward, "16013", this);
    }

    /// <summary>Something further of any task. False when all are done.</summary>
    private protected bool PracticeAnything()
    {
        foreach (var row in OwnPupilTasks.ToArray())
            if (!IsDone(row))
            {
                Practice(row, World.Tables.Get<PupilGoalData>().GetTemplate(Record(PupilTasks).GetRow(row)!.GetInt32(PupilTask, 0))!, times: 1);
                return true;
            }
        return false;
    }

    [Deed]
    void Practice(Victory victory) => Practice(goal => goal.Victories != 0 && victory.Loser is Npc);

    [Deed]
    void Practice(TaskDone done) => Practice(goal => goal.DayTasks != 0 && (int)CRoleObject.GetTaskType(done.Task) == DailyTasks);

    [Deed]
    void Practice(Giving giving)
    {
        if (giving.To == Master)
            Practice(static goal => goal.Flowers != 0, giving.Count);
    }

    [Command("practice")]
    void PracticeByLine()
    {
        while (PracticeAnything()) { }
    }
}
