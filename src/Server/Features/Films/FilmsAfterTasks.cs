using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

/// <summary>What a player sees when a task is done.</summary>
public sealed class FilmAfterTpl : ITemplate<int>
{
    /// <summary>The task.</summary>
    public int ID;
    public int Film;

    public int GetKey() => ID;
}

public sealed class FilmAfterData : TemplateDict<int, FilmAfterTpl>;

/// <summary>How a boss enters: the film that a player sees who hunts him and comes near for the first time.</summary>
public sealed class FilmBeforeTpl : ITemplate<int>
{
    /// <summary>The task.</summary>
    public int ID;
    public int Film, Scene;
    public float X, Z, Near = 12;

    public int GetKey() => ID;
}

public sealed class FilmBeforeData : TemplateDict<int, FilmBeforeTpl>;

public partial class Player
{
    /// <summary>Kept with the films of scenes, which have small numbers.</summary>
    void MeetBoss()
    {
        bool IsHere(FilmBeforeTpl film) => film.Scene == Room!.Kind.ID && Vector2.Distance(new(film.X, film.Z), Place) < film.Near;
        bool IsDue(FilmBeforeTpl film) => Record(Tasks).FindRow(film.ID) is >= 0 and var row && Record(Tasks).GetRow(row)!.GetInt32(StatusColumn, 0) == (int)TaskStatus.TASK_STATUS_DOING;
        if (!HasClient || IsDead || WatchesFilm
            || World.Tables.Get<FilmBeforeData>().QueryAll(film => IsHere(film) && IsDue(film) && Record(FilmRecord).FindRow(film.Film) < 0) is not [var film, ..])
            return;
        Record(FilmRecord).AddRow(film.Film);
        ShowFilm(film.Film);
    }

    [Deed]
    void SeeWhatCameOfIt(TaskDone done)
    {
        const double secondsToEnd = 1, secondsAfterTalk = .1; // the last movement of the work; whoever has talked may be off at once
        if (HasClient && World.Tables.Get<FilmAfterData>().GetTemplate(done.Task, allowNull: true) is { Film: var film })
            World.After(CRoleObject.GetTaskTpl<CTaskTpl>(done.Task) is { sEndParams.Length: > 0 } ? secondsAfterTalk : secondsToEnd, () =>
            {
                if (HasClient && !IsDead && !WatchesFilm)
                    ShowFilm(film);
            });
    }
}
