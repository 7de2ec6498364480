using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>For what a role gets a title, and for how long. Whatever isn't 0 counts.</summary>
public sealed class TitleGoalTpl : ITemplate<int>
{
    public int ID;
    /// <summary>To reach this level, to win against this NPC, to hand in this task, to come to this scene.</summary>
    public int Level, Npc, Task, Scene;
    /// <summary>So many tasks of one day.</summary>
    public int DayTasks;
    /// <summary>1 for another name.</summary>
    public int Renamed;
    /// <summary>0 for ever.</summary>
    public int Seconds;

    public int GetKey() => ID;
}

public sealed class TitleGoalData : TemplateDict<int, TitleGoalTpl>;

/// <summary>The player has another name.</summary>
public readonly record struct Renaming(string Before);

public partial class Player // its titles
{
    const string TitleRecord = DataViewRecordNameDefine.TitleRecordName;
    const int TitleEnd = 2, EquipTitle = 0;
    /// <summary>Of scripted players: on the first grounds there are names enough to read.</summary>
    const int LevelToBeProud = 10;

    // Title, state, and in seconds when it ends and when it came.
    [Schema]
    static void DeclareTitles(ServerSchema schema) => schema.AddRecord(TitleRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD);

    [Entering]
    void PrepareTitles()
    {
        EndTitles();
        if (!HasClient && Level >= LevelToBeProud && Object.Int("CurTitle") == 0)
            WearByChance();
    }

    /// <summary>Scripted players wear something, and the same each time.</summary>
    void WearByChance()
    {
        var titles = World.Tables.Get<TitleItemData>().QueryAll(static _ => true);
        if (Name.Sum(static letter => letter) % (titles.Length + 1) is var place && place < titles.Length)
            Object.Set("CurTitle", titles[place].ID);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TITLE, EquipTitle)]
    void OnEquipTitle(ValueList args)
    {
        if (Record(TitleRecord).FindRow(args.GetInt32(1, 0)) < 0)
            return;
        Object.Set("CurTitle", args.GetInt32(1, 0));
        Did(new Trying("title"));
    }

    /// <param name="seconds">0 for ever. One that is there already begins anew.</param>
    public void GiveTitle(int title, int seconds)
    {
        var (titles, now) = (Record(TitleRecord), World.Milliseconds / 1000);
        var end = seconds == 0 ? 0 : now + seconds;
        if (titles.FindRow(title) is >= 0 and var row)
        {
            if (titles.GetRow(row)!.GetInt64(TitleEnd, 0) != 0)
                titles.SetInt64(row, TitleEnd, end);
        }
        else
            titles.AddRow(title, 0, end, now);
        UpdateAttributes();
    }

    /// <summary>It has no right to it any more.</summary>
    public void TakeTitle(int title)
    {
        Own<RunOut>().Titles.Remove(title);
        if (Record(TitleRecord).FindRow(title) is not (>= 0 and var row))
            return;
        DropTitle(row);
        if (Room is not null)
            UpdateAttributes();
    }

    void DropTitle(int row)
    {
        var titles = Record(TitleRecord);
        if (Object.Int("CurTitle") == titles.GetRow(row)!.GetInt32(0, 0))
            Object.Set("CurTitle", 0);
        titles.DeleteRow(row);
    }

    /// <summary>Those whose time is over go.</summary>
    [EachSecond]
    void EndTitles()
    {
        var (titles, now, runOut) = (Record(TitleRecord), World.Milliseconds / 1000, Own<RunOut>());
        var back = runOut.TakeBack(runOut.Titles, World);
        var hasChanged = back.Length > 0;
        foreach (var (title, end) in back)
            if (titles.FindRow(title) < 0)
                titles.AddRow(title, 0, end, now);
        for (var row = titles.GetRowCount() - 1; row >= 0; row--)
        {
            if (titles.GetRow(row)!.GetInt64(TitleEnd, 0) is var end && (end == 0 || end > now))
                continue;
            runOut.Add(runOut.Titles, titles.GetRow(row)!.GetInt32(0, 0), end);
            DropTitle(row);
            hasChanged = true;
        }
        if (hasChanged && Room is not null)
            UpdateAttributes();
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfTitles()
    {
        var titles = Record(TitleRecord);
        for (var row = 0; row < titles.GetRowCount(); row++)
            if (World.Tables.Get<TitleItemData>().GetTemplate(titles.GetRow(row)!.GetInt32(0, 0), allowNull: true) is { } title)
                yield return World.Tables.Get<TitlePackData>().GetTemplate(title.PropID, allowNull: true);
    }

    // What brings them

    void Earn(Func<TitleGoalTpl, bool> isDone)
    {
        foreach (var goal in World.Tables.Get<TitleGoalData>().QueryAll(isDone))
            if (goal.Seconds > 0 || Record(TitleRecord).FindRow(goal.ID) < 0)
                GiveTitle(goal.ID, goal.Seconds);
    }

    [Deed]
    void EarnTitles(Victory victory) => Earn(goal => goal.Npc != 0 && goal.Npc == (victory.Loser as Npc)?.Kind.ID);

    [Deed]
    void EarnTitles(Growth growth) => Earn(goal => goal.Level != 0 && goal.Level <= growth.Level);

    [Deed]
    void EarnTitles(Visit visit) => Earn(goal => goal.Scene != 0 && goal.Scene == visit.Room.Kind.ID);

    [Deed]
    void EarnTitles(Renaming renaming) => Earn(static goal => goal.Renamed != 0);

    [Deed]
    void EarnTitles(TaskDone done) =>
        Earn(goal => goal.Task == done.Task || goal.DayTasks != 0 && (int)CRoleObject.GetTaskType(done.Task) == DailyTasks && goal.DayTasks == CountOf(DailyTasks));

    [Command("title ID [SECONDS]")]
    void TitleByLine(int title, int seconds = 0)
    {
        if (!World.Tables.Get<TitleItemData>().HasTemplate(title))
            throw new ArgumentException($"there is no title {title}");
        GiveTitle(title, seconds);
    }
}
