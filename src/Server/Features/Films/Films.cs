using static Vela.Client.Core.OuterDataType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

/// <summary>The player has seen a film to its end, or skipped it.</summary>
public readonly record struct FilmSeen(int Film);

public partial class Player // the films that it sees
{
    const string FilmRecord = DataViewRecordNameDefine.PlayCGRecord, Newcomer = "IsNewcomer";
    /// <summary>Whoever doesn't report the end of a film can be attacked again, and may still report it. Who still walks after a moment sees another one instead.</summary>
    const double LongestFilm = 120, SecondsToStand = 3;
    /// <summary>The player sees where it is before anybody explains it.</summary>
    const double SecondsToLook = 1.5;

    /// <summary>The film that the server has asked its client for; 0 for none.</summary>
    int _film;
    int _filmsAsked;
    double _filmBegan;
    bool _filmIsLong;

    [Schema]
    static void DeclareFilms(ServerSchema schema)
    {
        schema.AddRecord(FilmRecord, OUTER_TYPE_DWORD);
        schema.KeepProperty(Newcomer);
    }

    /// <summary>Films and guides show it the game. All others know that already.</summary>
    public bool IsNewcomer => Object.Int(Newcomer) == 1;

    [Entering]
    void PrepareFilms()
    {
        var seen = Record(FilmRecord);
        if (!IsNewcomer && seen.GetRowCount() == 0)
            foreach (var film in World.Tables.Get<SceneCGData>().QueryAll(static film => film.IsLoop == 0))
                seen.AddRow(film.SceneId);
    }

    /// <summary>The scene that it has come to begins with a film.</summary>
    bool SeesFilmOfScene => World.Tables.Get<SceneCGData>().GetTemplate(Room!.Kind.ID, allowNull: true) is { } film &&
        (film.IsLoop != 0 || Record(FilmRecord).FindRow(film.SceneId) < 0);

    /// <summary>The end of the film of a scene that was left meanwhile says nothing of this one.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_RECORD_PLAY_CG_SCENE)]
    void OnSceneFilmSeen(ValueList args)
    {
        if (!IsReady)
            return;
        if (Record(FilmRecord).FindRow(Room!.Kind.ID) < 0)
            Record(FilmRecord).AddRow(Room.Kind.ID);
        World.After(SecondsToLook, BeginNextGuide);
    }

    /// <summary>Whoever watches a film can't be attacked.</summary>
    public void ShowFilm(int film)
    {
        (_film, _filmBegan, _filmIsLong) = (film, World.Time, false);
        var asked = ++_filmsAsked;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PLYA_CG, film.ToString());
        World.After(LongestFilm, () =>
        {
            if (asked == _filmsAsked)
                _filmIsLong = true;
        });
    }

    public bool WatchesFilm => _film != 0 && !_filmIsLong;

    /// <summary>Its player listens to somebody, or watches a film that the client shows by itself, and neither walks nor strikes: beasts leave it alone.</summary>
    public bool IsListening => World.Time < _listensUntil && !IsMoving && !Strikes;

    double _listensUntil;

    [Entering]
    void StopListening() => _listensUntil = 0;

    /// <summary>False when the client has told something else.</summary>
    bool HearWhetherItListens(string told)
    {
        if (told is not (CRoleObject.Listens or CRoleObject.ListensNoMore))
            return false;
        _listensUntil = told == CRoleObject.Listens ? World.Time + LongestFilm : 0;
        return true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PLAY_CG_DONE)]
    void OnFilmSeen(ValueList args)
    {
        if (_film == 0 || args.GetString(0, "") != _film.ToString())
            return;
        var film = _film;
        _film = 0;
        Did(new FilmSeen(film));
    }

    /// <summary>Whoever has lost the line in a film comes back to it.</summary>
    [Ready]
    void ComeBackToFilm()
    {
        _film = 0;
        SeeWhereItIs();
    }

    /// <summary>Whoever stands at the place of a film needn't take a step for it.</summary>
    void SeeWhereItIs() => World.After(SecondsToLook, () =>
    {
        if (IsReady && HasClient && !IsDead && !WatchesFilm)
            ReachFilm();
    });

    /// <summary>A task shows a film where the player comes to its place: its first parameter is the place, its second the film. Whoever flies lands first: after the film he would still hang there.</summary>
    void ReachFilm()
    {
        if (WatchesFilm && World.Time < _filmBegan + SecondsToStand)
            return;
        _film = 0;
        if (IsFlying)
            return;
        var tasks = Record(Tasks);
        for (var row = 0; row < tasks.GetRowCount(); row++)
            if (tasks.GetRow(row)!.GetInt32(StatusColumn, 0) == (int)TaskStatus.TASK_STATUS_DOING && FilmOf(tasks.GetRow(row)!.GetInt32(TaskColumn, 0)) is var (place, film) && IsAt(place))
            {
                ShowFilm(film);
                return;
            }
        MeetBoss();
    }

    static (int Place, int Film)? FilmOf(int task) =>
        CRoleObject.GetTaskTpl<CTaskTpl>(task) is { TaskType: TaskType.SubType.TASK_RULE_PLAY_CG } info && info.sStartParams.Split(',') is [var place, var film]
            ? (TemplateUtilTools.IntParse(place), TemplateUtilTools.IntParse(film)) : null;

    [Deed]
    void FinishFilmTask(FilmSeen seen) => Progress(task => FilmOf(task.ID)?.Film == seen.Film);

    [Command("film ID")]
    void FilmByLine(int film) => ShowFilm(film);
}
