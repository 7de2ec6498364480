using Vela.Client;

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

public partial class Player
{
    [Deed]
    void SeeWhatCameOfIt(TaskDone done)
    {
        const double secondsToEnd = 1; // the last movement of the work
        if (HasClient && World.Tables.Get<FilmAfterData>().GetTemplate(done.Task, allowNull: true) is { Film: var film })
            World.After(secondsToEnd, () =>
            {
                if (HasClient && !IsDead && !WatchesFilm)
                    ShowFilm(film);
            });
    }
}
