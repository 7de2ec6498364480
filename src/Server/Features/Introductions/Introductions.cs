namespace Vela.Server;

/// <summary>A task by which people show the player something that a level brings. Those of one level come in the order of the table.</summary>
public sealed class TaskQueueTpl : ITemplate<int>
{
    /// <summary>The task.</summary>
    public int ID;
    public int Level;
    /// <summary>1: it comes before all others, and a place in the list is kept for it.</summary>
    public byte IsFirst;

    public int GetKey() => ID;
}

public sealed class TaskQueueData : TemplateDict<int, TaskQueueTpl>;

/// <summary>The player has used something that the game offers, by the name that <see cref="TaskGoalTpl.Deed"/> has for it.</summary>
public readonly record struct Trying(string What);

public partial class Player // people who show it what there is to do, one thing after the other
{
    const int MostIntroductions = 3, MostTales = 2;
    /// <summary>What is introduced up to this level may come.</summary>
    const string IntroducedLevel = "IntroducedLevel";
    /// <summary>Seconds before somebody speaks up, and until the next one does.</summary>
    const double FirstPause = 3, NextPause = 14;

    /// <summary>Deeds that no message to the server shows: the client tells of them.</summary>
    static readonly string[] ToldByClient = ["photo", "skill", "stronger", "game1", "game2", "game3", "hand"];

    bool _isIntroducing;

    [Schema]
    static void DeclareIntroductions(ServerSchema schema) => schema.KeepProperty(IntroducedLevel);

    [Deed]
    void HearOfMore(Growth growth)
    {
        if (OpensQuietly)
            return;
        Object.Set(IntroducedLevel, Math.Max(Object.Int(IntroducedLevel), growth.Level));
        Introduce(FirstPause);
    }

    [Deed]
    void HearOfMore(TaskDone task) => Introduce(FirstPause);

    [Ready]
    void HearOfMore() => Introduce(NextPause);

    void Introduce(double pause)
    {
        if (_isIntroducing || !HasClient || NextIntroduction == 0)
            return;
        _isIntroducing = true;
        World.After(pause, () =>
        {
            _isIntroducing = false;
            if (!IsReady || NextIntroduction is not (not 0 and var next))
                return;
            if (Object.Int("FightState") != 1 && Room!.Run is null)
                Accept(next);
            Introduce(NextPause);
        });
    }

    IEnumerable<int> TasksBeside => Enumerable.Range(0, Record(Tasks).GetRowCount()).Select(row => Record(Tasks).GetRow(row)!.GetInt32(TaskColumn, 0))
        .Where(static task => CRoleObject.GetTaskType(task) == TaskType.TaskTypes.TASK_TYPE_BRANCH);

    /// <summary>What people show, and whatever follows it: the other tasks beside the story are tales of its own.</summary>
    HashSet<int> Introductions => [.. World.Tables.Get<TaskQueueData>().GetAll().SelectMany(row => Chain(row.ID))];

    /// <summary>A tale beside the story begins, or waits with whoever tells it until another one is through.</summary>
    void AcceptTale(int task)
    {
        if (FirstUntold(task) == task && HasRoomForTale)
            Accept(task);
    }

    bool HasRoomForTale
    {
        get
        {
            var shown = Introductions;
            return TasksBeside.Count(task => !shown.Contains(task)) < MostTales;
        }
    }

    /// <summary>A tale that has waited; 0 for none.</summary>
    int NextTale => !HasRoomForTale ? 0 : World.Tables.Get<TaskGoalData>().GetAll().Where(goal => (goal.Halfway | goal.Beside) != 0 && Record(TasksDone).FindRow(goal.ID) >= 0)
        .SelectMany(static goal => (int[])[goal.Halfway, goal.Beside]).Where(task => !World.Tables.Get<TaskQueueData>().HasTemplate(task)).Select(ToTell).FirstOrDefault(static task => task != 0);

    /// <summary>
    /// The task that comes next; 0 for none. A few at a time are enough, but with each level comes something of its own, whatever was
    /// left lying before.
    /// </summary>
    int NextIntroduction
    {
        get
        {
            if (NextTale is not 0 and var tale)
                return tale;
            var level = Object.Int(IntroducedLevel);
            var rows = World.Tables.Get<TaskQueueData>().QueryAll(row => row.Level <= level);
            var isNews = !rows.Any(row => row.Level == level && ToTell(row.ID) != row.ID);
            bool IsNews(TaskQueueTpl row) => isNews && row.Level == level;
            var beside = TasksBeside.Count();
            return rows.Where(row => ToTell(row.ID) != 0 && (IsNews(row) || beside < MostIntroductions - (row.IsFirst == 1 ? 0 : 1)))
                .OrderByDescending(IsNews).ThenByDescending(static row => row.IsFirst).ThenBy(static row => row.Level).Select(row => ToTell(row.ID)).FirstOrDefault();
        }
    }

    /// <summary>Where the player is with what somebody wants to show: the task to go on with; 0 when it has that one, or is through.</summary>
    int ToTell(int first)
    {
        var task = FirstUntold(first);
        return task == 0 || Record(Tasks).FindRow(task) >= 0 || CRoleObject.GetTaskType(task) != TaskType.TaskTypes.TASK_TYPE_BRANCH ? 0 : task;
    }

    /// <summary>A task and those that follow it.</summary>
    IEnumerable<int> Chain(int task)
    {
        for (; task != 0; task = Goal(task)?.Next ?? 0)
            yield return task;
    }

    /// <summary>For whoever begins in the middle: people have shown it all that comes up to this level.</summary>
    [Command("introduced LEVEL")]
    void KnowByLine(int level)
    {
        foreach (var task in World.Tables.Get<TaskQueueData>().QueryAll(row => row.Level <= level).SelectMany(row => Chain(row.ID)))
            if (Record(TasksDone).FindRow(task) < 0)
                Record(TasksDone).AddRow(task);
    }

    /// <summary>What the player has already need not be tried again.</summary>
    bool HasTried(string what) => what switch
    {
        "mail" => !Mails.Exists(static mail => mail.HoldsThings()),
        "friend" => Record(FriendsRecord).GetRowCount() > 0,
        "guild" => Guild is not null,
        "team" => Team is { Members.Count: > 1 },
        "pet" => Pets.Items.Any(),
        "beast" => Record(FightingBeasts).GetRowCount() > 0,
        "title" => Object.Int("CurTitle") != 0,
        "master" => Record(MasterRecord).GetRowCount() + Record(PupilRecord).GetRowCount() > 0,
        _ => false,
    };

    void BeginTrying(int task)
    {
        const string shyOne = "Mira";
        const double untilSheDares = 5;
        if (Goal(task)?.Deed is not { Length: > 0 } what)
            return;
        if (HasTried(what))
            Progress(other => other.ID == task, int.MaxValue);
        else if (what == "friend" && World.Person(shyOne) is { } other)
            World.After(untilSheDares, () =>
            {
                if (!HasTried(what))
                    other.AskToBeFriends(Name);
            });
    }

    /// <summary>A guild may have let it in while nobody played it.</summary>
    [Ready]
    void CountWhatCameMeanwhile() => Progress(task => Goal(task.ID)?.Deed is { Length: > 0 } what && HasTried(what), int.MaxValue);

    [Deed]
    void CountTrying(Trying tried) => Progress(task => Goal(task.ID)?.Deed == tried.What);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, C2S_Task_SubMsg.C2S_TASK_SUBMSG_USE_ITEM)]
    void OnTried(ValueList args)
    {
        if (args.GetString(2, "") is var what && !HearWhetherItListens(what) && ToldByClient.Contains(what))
            Did(new Trying(what));
    }
}
