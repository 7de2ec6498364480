using static Vela.Client.Core.OuterDataType;
using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

/// <summary>What only the server knows of a task: what counts for it, and what comes after it.</summary>
public sealed class TaskGoalTpl : ITemplate<int>
{
    public int ID;
    /// <summary>A kind of NPC, and another one that counts as well.</summary>
    public int Npc, Also;
    /// <summary>What has to be used.</summary>
    public string Item = "";
    /// <summary>What has to be tried: the name of a <see cref="Trying"/>.</summary>
    public string Deed = "";
    public int Next;
    /// <summary>A task beside the story that comes with the next one.</summary>
    public int Beside;
    /// <summary>One that comes on the way to the level which this task asks for, when half of the experience is there; at the latest with the next one.</summary>
    public int Halfway;
    /// <summary>One of the story that has to be done before somebody offers this one.</summary>
    public int After;
    /// <summary>Of a task for the guild: from this level on nobody is asked for it any more.</summary>
    public int Outgrown;
    /// <summary>A kind of NPC that minds when something is gathered for it, and strikes.</summary>
    public int Angers;
    /// <summary>A place to which the player is brought when it is done.</summary>
    [TemplateReference(typeof(TargetPositionData))] public int Brings;

    public int GetKey() => ID;
}

public sealed class TaskGoalData : TemplateDict<int, TaskGoalTpl>;

public partial class Player // its tasks
{
    const string Tasks = DataViewRecordNameDefine.TaskRecordId, TasksDone = DataViewRecordNameDefine.TaskCompleteRecordId,
        TaskCounts = DataViewRecordNameDefine.TaskConfigRecId, Chapters = DataViewRecordNameDefine.TaskChapterRec,
        Bonuses = DataViewRecordNameDefine.TaskBonusRec, Treasure = "TreasureTaskID", HadToday = "TasksHadToday", BeatenEarly = "BeatenBeforeTheStory";
    const int TaskColumn = 0, StatusColumn = 1, ProgressColumn = 2, CountColumn = 1, RewardColumn = 2;
    const int RewardWaits = 1, RewardTaken = 2;
    const int DailyTasks = (int)TaskTypes.TASK_TYPE_DAILY, GuildTasks = (int)TaskTypes.TASK_TYPE_GUILD, FirstTreasure = 10010000;
    internal const string UntakenLetter = "16007";
    /// <summary>From here on no new hunts come.</summary>
    const int LastGround = 27;
    const float TalkDistance = 12, PlaceDistance = 6;

    [Schema]
    static void DeclareTasks(ServerSchema schema)
    {
        schema.AddRecord(Tasks, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
        schema.KeepProperty(HadToday);
        schema.KeepProperty(BeatenEarly);
        schema.AddRecord(TasksDone, OUTER_TYPE_DWORD);
        schema.AddRecord(TaskCounts, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(Chapters, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(Bonuses, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    /// <summary>A new role gets the beginning of the story, and whoever had come to its end what has been told since.</summary>
    [Entering]
    void PrepareTasks()
    {
        var (tasks, done) = (Record(Tasks), Record(TasksDone));
        RemoveTasks(IsNoLongerTold);
        if (tasks.GetRowCount() + done.GetRowCount() == 0 && World.Tables.Get<MainTaskData>().GetAll().MinBy(static task => task.ID) is { } first)
            Accept(first.ID);
        else if (!Holds(TaskTypes.TASK_TYPE_MAIN) && World.Tables.Get<MainTaskData>().Query(task => done.FindRow(task.ID) >= 0 && Goal(task.ID) is { Next: > 0 } goal && done.FindRow(goal.Next) < 0) is { } last)
            Accept(Goal(last.ID)!.Next);
    }

    /// <summary>Whoever has such a task from an older game could never finish it, and people would wait with others.</summary>
    bool IsNoLongerTold(int task) => CRoleObject.GetTaskType(task) switch
    {
        TaskTypes.TASK_TYPE_MAIN => !World.Tables.Get<MainTaskData>().HasTemplate(task),
        TaskTypes.TASK_TYPE_BRANCH => !World.Tables.Get<NormalTaskData>().HasTemplate(task),
        _ => false,
    };

    /// <summary>What the last day's tasks have earned comes by mail, if the player hasn't taken it.</summary>
    [NewDay]
    void RenewTasks()
    {
        foreach (var kind in (ReadOnlySpan<int>)[DailyTasks, GuildTasks])
            PostRewards(EndBonuses(kind), UntakenLetter, GrowthOf(kind));
        Object.Set(HadToday, "");
        Record(TaskCounts).Clear();
        Record(Bonuses).Clear();
        // Whoever plays on past midnight hasn't to ask for the first ones.
        if (HasClient && Level >= Constant("AutoAcceptDailyTaskLevel"))
            AcceptNext(TaskTypes.TASK_TYPE_DAILY);
        if (HasClient && Guild is not null && Level >= Constant("AutoAcceptGuildTaskLevel"))
            AcceptNext(TaskTypes.TASK_TYPE_GUILD);
    }

    void Accept(int task)
    {
        if (CRoleObject.GetTaskType(task) == TaskTypes.TASK_TYPE_SPECIAL)
            BeginTreasure(task - FirstTreasure);
        if (task == 0 || Record(Tasks).FindRow(task) >= 0 || CRoleObject.GetTaskTpl<CTaskTpl>(task) is not { } info)
            return;
        Record(Tasks).AddRow(task, (int)TaskStatus.TASK_STATUS_DOING, "0");
        if (info.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            ReachLevel();
        if (info.TaskType == SubType.TASK_RULE_EQUIP_STREN_LVL)
            ReachStrength();
        if (info.TaskType == SubType.TASK_RULE_PLAY_CG)
            SeeWhereItIs(); // it may stand there already
        if (info.TaskType == SubType.TASK_RULE_KILL_NPC && Goal(task) is { Npc: > 0 and var foe } && IsStorysFoe(task, foe) && HasBeatenEarly(foe))
            Progress(other => other.ID == task);
        BeginTrying(task);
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
            var progress = Math.Min(to < 0 ? int.Parse(cells.GetString(ProgressColumn, "0")) + 1 : to, task.Count);
            tasks.SetString(row, ProgressColumn, progress.ToString());
            if (progress < task.Count)
                continue;
            tasks.SetInt(row, StatusColumn, (int)TaskStatus.TASK_STATUS_DONE);
            if (task.ID == _hunt)
                EndHunt(won: true);
        }
    }

    TaskGoalTpl? Goal(int task) => World.Tables.Get<TaskGoalData>().GetTemplate(task, allowNull: true);

    /// <summary>The story, or any task, has the role beat such an NPC now.</summary>
    internal bool IsSentTo(Npc npc, bool isByStory = true)
    {
        var tasks = Record(Tasks);
        return Enumerable.Range(0, tasks.GetRowCount()).Select(row => tasks.GetRow(row)!).Any(task => task.GetInt32(StatusColumn, 0) == (int)TaskStatus.TASK_STATUS_DOING &&
            task.GetInt32(TaskColumn, 0) is var id && (!isByStory || CRoleObject.GetTaskType(id) == TaskTypes.TASK_TYPE_MAIN) && Goal(id)?.Npc == npc.Kind.ID);
    }

    /// <summary>The story asks for him alone, later on.</summary>
    bool IsStorysFoe(int task, int npc) => Goal(task)?.Npc == npc && World.Tables.Get<MainTaskData>().GetTemplate(task, allowNull: true) is { TaskType: SubType.TASK_RULE_KILL_NPC, Count: 1 };

    bool HasBeatenEarly(int npc) => Object.Text(BeatenEarly).Split(',').Contains(npc.ToString());

    /// <summary>Whoever meets a foe of the story before his time is known for it, and needn't beat him again.</summary>
    [Deed]
    void BeatEarly(Victory victory)
    {
        if (victory.Loser is Npc { Kind.ID: var kind } && !HasBeatenEarly(kind) &&
            World.Tables.Get<MainTaskData>().Query(task => IsStorysFoe(task.ID, kind)) is { } told && Record(Tasks).FindRow(told.ID) < 0 && Record(TasksDone).FindRow(told.ID) < 0)
            Object.Set(BeatenEarly, $"{Object.Text(BeatenEarly)},{kind}");
    }

    [Deed]
    void CountVictory(Victory victory) => Progress(task => task.TaskType == SubType.TASK_RULE_KILL_NPC && victory.Loser is Npc { Kind.ID: var kind } && Goal(task.ID) is { } goal && (goal.Npc == kind || goal.Also == kind));

    [Deed]
    void CountUse(Use use)
    {
        for (var i = 0; i < use.Count; i++)
            Progress(task => task.TaskType == SubType.TASK_RULE_USEITEM_NUM && Goal(task.ID)?.Item == use.Item);
    }

    void ReachPlace()
    {
        ReachFilm();
        Progress(task => task.TaskType == SubType.TASK_RULE_PATHFINDING && IsAt(TemplateUtilTools.IntParse(task.sStartParams)));
    }

    bool IsAt(int place) => World.Tables.Get<TargetPositionData>().GetTemplate(place, allowNull: true) is { } target &&
        target.SceneID == Room!.Kind.ID && Vector2.Distance(new(target.PosX, target.PosZ), Place) < PlaceDistance;

    /// <summary>Who has grown enough gets the first task of the day at once.</summary>
    void ReachLevel()
    {
        ReachHalf();
        Progress(static task => task.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL, Level);
        if (Level >= Constant("AutoAcceptDailyTaskLevel") && CountOf(DailyTasks) == 0)
            AcceptNext(TaskTypes.TASK_TYPE_DAILY);
    }

    /// <summary>A long level has something new in its middle.</summary>
    void ReachHalf()
    {
        if (Object.Long("PlayerExp") * 2 < ExpFor(Level))
            return;
        var tasks = Record(Tasks);
        for (var row = tasks.GetRowCount() - 1; row >= 0; row--)
            if (tasks.GetRow(row)!.GetInt32(TaskColumn, 0) is var held && Goal(held) is { Halfway: > 0 } goal && CRoleObject.GetTaskTpl<CTaskTpl>(held)?.Count == Level + 1)
                AcceptTale(goal.Halfway);
    }

    [Deed]
    void ReachHalf(Victory victory) => ReachHalf();

    /// <summary>A task or, where it is done, the next one of its row that isn't; 0 for none. Steps are put in between later, and what comes after them is paid only once.</summary>
    int FirstUntold(int task)
    {
        while (Record(TasksDone).FindRow(task) >= 0)
            task = Goal(task)?.Next ?? 0;
        return task;
    }

    [Deed]
    void ReachLevel(Growth growth)
    {
        ReachLevel();
        RenewHunt();
    }

    /// <summary>Whoever has left the ground of the day's hunt behind before it began gets another one.</summary>
    void RenewHunt()
    {
        const int levelsOfGround = 4;
        var (tasks, offers) = (Record(Tasks), Array.FindAll(OfDay(TaskTypes.TASK_TYPE_DAILY), task => Level > LastGround || task.AcceptMinLevel >= Level - levelsOfGround));
        if (Array.TrueForAll(offers, HasHadToday))
            return;
        for (var row = tasks.GetRowCount() - 1; row >= 0; row--)
            if (tasks.GetRow(row)!.GetInt32(TaskColumn, 0) is var held && CRoleObject.GetTaskType(held) == TaskTypes.TASK_TYPE_DAILY &&
                tasks.GetRow(row)!.GetString(ProgressColumn, "0") == "0" && !Array.Exists(offers, task => task.ID == held))
            {
                tasks.DeleteRow(row);
                AcceptNext(TaskTypes.TASK_TYPE_DAILY);
            }
    }

    bool HasHadToday(CTaskTpl task) => Object.Text(HadToday).Split(',').Contains(task.ID.ToString());

    /// <summary>Whether the player stands before an NPC of that kind, or nobody is asked for.</summary>
    bool IsWith(string npc) => npc.Length == 0 || Room!.Actors.OfType<Npc>().Any(other => other.Kind.ID.ToString() == npc && Vector2.Distance(other.Place, Place) < TalkDistance);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG)]
    void OnTaskRequest(ValueList args)
    {
        if (args.GetInt32(0, 0) == (int)C2S_Task_SubMsg.C2S_TASK_SUBMSG_GATHER)
        {
            Gather(args.GetString(1, ""));
            return;
        }
        var what = args.GetInt32(1, 0);
        switch ((C2S_Task_SubMsg)args.GetInt32(0, 0))
        {
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_ACCEPT when IsOfDay((TaskTypes)args.GetInt32(2, 0)):
                AcceptNext((TaskTypes)args.GetInt32(2, 0));
                break;
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_DIALOG_END when args.GetString(2, "") is var npc && IsWith(npc):
                Progress(task => task.ID == what && task.TaskType == SubType.TASK_RULE_DIALOGUE && task.sStartParams == npc);
                break;
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_SUBMIT:
                HandIn(what, isDouble: args.GetInt32(2, 0) == 1);
                break;
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_CHAP_REWARD:
                TakeChapterReward(what);
                break;
            case C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_BONUS:
                TakeBonus(what);
                break;
        }
    }

    int CountOf(int kind) => Record(TaskCounts).FindRow(kind) is >= 0 and var row ? Record(TaskCounts).GetRow(row)!.GetInt32(CountColumn, 0) : 0;

    /// <summary>Those of the day and of the guild come one after the other, as long as there are some left.</summary>
    static bool IsOfDay(TaskTypes kind) => kind is TaskTypes.TASK_TYPE_DAILY or TaskTypes.TASK_TYPE_GUILD;

    void AcceptNext(TaskTypes kind)
    {
        var (done, all) = (CountOf((int)kind), OfDay(kind));
        if (all.Length > 0 && World.Tables.Get<TaskConfigData>().GetTemplate((int)kind, allowNull: true)?.LimitNum is { } most && done < most && !Holds(kind))
        {
            // The newest grounds come first. Whoever knows all of them goes on where the last day has ended. Nothing comes twice, as long as there is something else.
            var first = done + Object.Int(LastDay) * (most + 1);
            var order = Level <= LastGround ? all.Reverse().ToArray() : [.. all.Select((_, i) => all[(first + i) % all.Length])];
            Accept((Array.Find(order, task => !HasHadToday(task)) ?? order[0]).ID);
        }
    }

    bool Holds(TaskTypes kind)
    {
        var tasks = Record(Tasks);
        return Enumerable.Range(0, tasks.GetRowCount()).Any(row => CRoleObject.GetTaskType(tasks.GetRow(row)!.GetInt32(TaskColumn, 0)) == kind);
    }

    /// <summary>What the player may be asked for: on the grounds of its level, not on all that it has outgrown.</summary>
    CTaskTpl[] OfDay(TaskTypes kind)
    {
        bool IsForRole(CTaskTpl task) => task.AcceptMinLevel <= Level;
        return kind == TaskTypes.TASK_TYPE_DAILY ? TasksOfDay(World.Tables, Level)
            : Guild is null ? [] : World.Tables.Get<GuildTaskData>().QueryAll(task => IsForRole(task) && (Goal(task.ID) is not { Outgrown: > 0 and var level } || level > Level));
    }

    /// <summary>As many kinds as a day has tasks, so that none comes twice. Whoever has seen all grounds has almost as many again, and another day brings others.</summary>
    internal static CTaskTpl[] TasksOfDay(Tables tables, int level)
    {
        const int ofDay = 6, ofAll = 11;
        return [.. tables.Get<DailyTaskData>().QueryAll(task => task.AcceptMinLevel <= level).OrderBy(static task => task.AcceptMinLevel).TakeLast(level > LastGround ? ofAll : ofDay)];
    }

    void HandIn(int id, bool isDouble)
    {
        var tasks = Record(Tasks);
        if (tasks.FindRow(id) is not (>= 0 and var row) || tasks.GetRow(row)!.GetInt32(StatusColumn, 0) != (int)TaskStatus.TASK_STATUS_DONE ||
            CRoleObject.GetTaskTpl<CTaskTpl>(id) is not { } task || !IsWith(task.sEndParams))
            return;
        if (isDouble && (task.ExpDoubleCost == 0 || PayGold(task.ExpDoubleCost) is null))
            return;
        if (CRoleObject.GetTaskType(id) == TaskTypes.TASK_TYPE_WEEKLY)
        {
            HandInOfWeek(row, task);
            return;
        }
        tasks.DeleteRow(row);
        var kind = CRoleObject.GetTaskType(id);
        var rate = kind switch
        {
            TaskTypes.TASK_TYPE_DAILY => World.Tables.Get<DailyTaskRewardRateData>().GetTemplate(Level, allowNull: true),
            TaskTypes.TASK_TYPE_GUILD => GuildTaskRate,
            _ => null,
        };
        // The reward may bring a level, and with it the next one: this one is done by then.
        if (IsOfDay(kind))
            Object.Set(HadToday, $"{Object.Text(HadToday)},{id}");
        else if (kind != TaskTypes.TASK_TYPE_TEAMOFFER)
            Record(TasksDone).AddRow(id);
        GiveReward(task.RewardID, isDouble ? 2 : 1, rate, isShown: false); // the next talk may begin at once
        if (IsOfDay(kind))
        {
            CountTask((int)kind);
            Did(new TaskDone(id));
            AcceptNext(kind);
            return;
        }
        if (kind == TaskTypes.TASK_TYPE_TEAMOFFER)
        {
            CountTask((int)kind);
            Did(new TaskDone(id));
            return;
        }
        Did(new TaskDone(id));
        if (World.Tables.Get<TaskChapterData>().Query(chapter => chapter.LastTaskID == id) is { } told)
            Record(Chapters).AddRow(told.ID, id, RewardWaits);
        if (Goal(id) is not { } goal)
            return;
        AcceptTale(goal.Halfway);
        Accept(FirstUntold(goal.Next));
        if (!World.Tables.Get<TaskQueueData>().HasTemplate(goal.Beside)) // that comes when its time has come
            AcceptTale(goal.Beside);
        if (World.Tables.Get<TargetPositionData>().GetTemplate(goal.Brings, allowNull: true) is { } place)
            Enter(World.Room(place.SceneID), new(place.PosX, place.PosZ));
    }

    void TakeChapterReward(int chapter)
    {
        var chapters = Record(Chapters);
        if (chapters.FindRow(chapter) is not (>= 0 and var row) || chapters.GetRow(row)!.GetInt32(RewardColumn, 0) != RewardWaits)
            return;
        GiveReward(World.Tables.Get<TaskChapterData>().GetTemplate(chapter)!.RewardID, isTold: false);
        chapters.SetInt(row, RewardColumn, RewardTaken);
    }

    void CountTask(int kind)
    {
        Record(TaskCounts).Count(kind, CountColumn);
        UpdateBonus(kind);
    }

    /// <summary>A bonus that wasn't taken waits, and the next one waits behind it.</summary>
    void UpdateBonus(int kind)
    {
        var (bonuses, done) = (Record(Bonuses), CountOf(kind));
        if (NextBonus(kind, 0) is null)
            return;
        var row = bonuses.RowOf(kind);
        var before = bonuses.GetRow(row)!;
        if (before.GetInt32(RewardColumn, 0) == RewardWaits)
            return;
        var next = NextBonus(kind, before.GetInt32(CountColumn, 0) + 1);
        bonuses.SetInt(row, CountColumn, Math.Min(done, next?.Condition ?? done));
        bonuses.SetInt(row, RewardColumn, done >= next?.Condition ? RewardWaits : 0);
    }

    TaskBonusTpl? NextBonus(int kind, int done) => World.Tables.Get<TaskBonusData>().Query(bonus => bonus.TaskType == kind && bonus.Condition >= done);

    /// <summary>The bonus that waits counts as taken from now on; none when there is none.</summary>
    TaskBonusTpl? EndBonus(int kind)
    {
        var bonuses = Record(Bonuses);
        if (bonuses.FindRow(kind) is not (>= 0 and var row) || bonuses.GetRow(row)!.GetInt32(RewardColumn, 0) != RewardWaits ||
            NextBonus(kind, bonuses.GetRow(row)!.GetInt32(CountColumn, 0)) is not { } bonus)
            return null;
        bonuses.SetInt(row, RewardColumn, RewardTaken);
        if (CountOf(kind) >= NextBonus(kind, bonus.Condition + 1)?.Condition)
            UpdateBonus(kind); // the next one is earned already: there may be no further task today
        return bonus;
    }

    IEnumerable<int> EndBonuses(int kind)
    {
        while (EndBonus(kind) is { } bonus)
            yield return bonus.ID;
    }

    /// <summary>The tasks of the day bring more with each level after the tenth, and so does what many of them bring.</summary>
    float GrowthOf(int kind) => kind == (int)TaskTypes.TASK_TYPE_DAILY ? Math.Max(1, Level / 10f) : 1;

    void TakeBonus(int kind)
    {
        if (EndBonus(kind) is not { } bonus)
            return;
        var growth = GrowthOf(kind);
        GiveReward(bonus.ID, rate: new() { ExpRate = growth, CapitalRate = growth }, isShown: false); // the bonus has a show of its own
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TASK_MSG, (int)S2C_Task_SumMsg.S2C_TASK_SUMMSG_SHOW_BONUS, kind, bonus.Condition,
            Amounts(World.Tables.Get<RewardData>().GetTemplate(bonus.ID)!.Capitals, growth).Values.First());
    }

    internal bool HasTreasure => Object.Int(Treasure) != 0;

    /// <summary>Gives it the map to a row of <see cref="TreasureTaskData"/>, in place of another one.</summary>
    internal void BeginTreasure(int map) => Object.Set(Treasure, map);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_HUNT_TREASURE)]
    void OnDugOut(ValueList args)
    {
        var id = Object.Int(Treasure);
        if (id == 0 || args.GetInt32(1, 0) != id || !IsAt(World.Tables.Get<TreasureTaskData>().GetTemplate(id)!.TargetPosition))
            return;
        Object.Set(Treasure, 0);
        GiveReward(FirstTreasure + id, isTold: false); // the client shows it by its number
        Did(new Join(DailyActivities.Treasure));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_HUNT_TREASURE, (int)SC_TreasureSubMsgID.SC_HUNT_TREASURE_COLLECT_FINISH, FirstTreasure + id);
    }

    /// <summary>Gives up all tasks but those of the week and begins with one.</summary>
    [Command("task ID")]
    void BeginTaskByLine(int task)
    {
        RemoveTasks(static kind => kind != TaskTypes.TASK_TYPE_WEEKLY);
        BeginTreasure(0);
        Accept(task);
    }

    void RemoveTasks(Predicate<TaskTypes> which) => RemoveTasks((int task) => which(CRoleObject.GetTaskType(task)));

    void RemoveTasks(Predicate<int> which)
    {
        var tasks = Record(Tasks);
        for (var row = tasks.GetRowCount() - 1; row >= 0; row--)
            if (which(tasks.GetRow(row)!.GetInt32(TaskColumn, 0)))
                tasks.DeleteRow(row);
    }

    /// <summary>Takes one more.</summary>
    [Command("beside ID")]
    void AddTaskByLine(int task) => Accept(task);

    [Command("finish ID")]
    void FinishTaskByLine(int id) => Progress(task => task.ID == id, int.MaxValue);
}
