using Look = Vela.Client.AssemblerControl.AssembleRoleForCustom;

namespace Vela.Client;

/// <summary>
/// Plays films. Whoever asks for one adds to <see cref="onCGCompleteCallbacks"/> right afterwards, and hears once that it is over, however it
/// ended; only a film whose place another one took says nothing. It sleeps while there is none.
/// </summary>
public sealed partial class SequenceControl : Script
{
    /// <summary>What a film is asked for with; the comments tell the arguments.</summary>
    public enum CGMode
    {
        /// <summary>The first part, then how actors look.</summary>
        LocalCG,
        /// <summary>The task, whose row names the film.</summary>
        TaskCG,
        Test,
        /// <summary>One row; what follows it doesn't.</summary>
        Single,
        /// <summary>A list of rows.</summary>
        SpecialCG,
        /// <summary>As <see cref="LocalCG"/>.</summary>
        SceneCG,
        /// <summary>The first part, then job and sex of both partners.</summary>
        MarriedCG,
    }

    public const string sequenceCameraTag = "SequenceCamera", CGTotalTimer = "CGTotalTimer";

    readonly Queue<FilmRequest> _waiting = new();
    /// <summary>They have nothing to show, and end in the next frame: their askers are still busy.</summary>
    readonly List<FilmRequest> _empty = [];
    readonly FilmStage _stage = new();
    FilmRequest? _film, _latest;
    /// <summary>The timeline that plays or has played last; its object shows until the next one does.</summary>
    Timeline? _movie;
    SceneObject? _shown;

    /// <summary>A film plays that has taken another one's place. Further ones wait for its end, and the world is silent.</summary>
    public bool isTotlePlaying { get; private set; }

    /// <summary>Of the film that was asked for last, or of the one that ends just now.</summary>
    public UserDelegate onCGCompleteCallbacks => (_latest ??= new(CGMode.Test)).Over;

    /// <summary>The film has sounds of its own; music waits.</summary>
    public bool bHasSound { get; set; }

    /// <summary>The part that shows.</summary>
    public TplCG? curCGInfo { get; private set; }

    /// <summary>The player sees a film or the words before it, and doesn't play.</summary>
    public static bool IsShowing => Instance.Get<SequenceControl>() is { enabled: true } films && (films._stage.IsSet || films._film is { HasWord: true });

    bool IsMoviePlaying => _movie.Alive() is { isPlaying: true };

    protected override void Created()
    {
        Instance.Set(this);
        SetSequenceDelegate(Instance.Get<SequenceDelegate>()!);
        enabled = false;
    }

    // Asking

    public void StartCG(CGMode mode, Args args)
    {
        var film = _latest = new(mode);
        Fill(film, args);
        enabled = true;
        if (film.Rows.Count == 0)
        {
            LogHelper.Warning($"[CG] there is no film for {mode} {args.ElementAtOrDefault(0)}");
            _empty.Add(film);
        }
        else if (isTotlePlaying)
            _waiting.Enqueue(film);
        else
            Begin(film);
    }

    static void Fill(FilmRequest film, Args args)
    {
        switch (film.Mode)
        {
            case CGMode.LocalCG or CGMode.SceneCG or CGMode.MarriedCG when args is [int id, ..]:
                film.Rows = Parts(id);
                break;
            case CGMode.TaskCG when args is [int task, ..]:
                film.Rows = Parts(CRoleObject.GetTaskTpl<CTaskTpl>(task)?.CG ?? 0);
                break;
            case CGMode.Single when args is [TplCG row, ..]:
                film.Rows = [row];
                break;
            case CGMode.SpecialCG when args is [List<TplCG> rows, ..]:
                film.Rows = rows;
                break;
        }
        if (film.Mode is CGMode.LocalCG or CGMode.SceneCG)
            foreach (var look in args.Skip(1))
                film.Actors.AddRange(look is Look one ? [one] : look as IEnumerable<Look> ?? []);
        else if (film.Mode == CGMode.MarriedCG && args is [_, int job1, int sex1, int job2, int sex2])
            film.Couple = (job1 % 10, sex1, job2 % 10, sex2);
    }

    static List<TplCG> Parts(int id) => TemplateManager.GetTemplateData<CGData>()?.GetCGList(id, []) ?? [];

    /// <summary>It takes the place of the one that is on, whose asker hears nothing. The last picture stays until there is a new one.</summary>
    void Begin(FilmRequest film)
    {
        isTotlePlaying = IsMoviePlaying;
        LeaveMovie();
        _film?.End();
        TimerManager.Destroy(CGTotalTimer);
        SetSequenceDelegate(Instance.Get<SequenceDelegate>()!);
        (_film, curCGInfo) = (film, null);
        film.Load();
        ShowWord(film);
        if (film.LongestTime > 0)
            TimerManager.AddTimerRepeat(CGTotalTimer, film.LongestTime, _ => StopAllCG(true));
        ObjectManager.mRole?.StopForFilm();
    }

    static void ShowWord(FilmRequest film)
    {
        if (!film.HasWord)
        {
            film.WordIsOver = true;
            return;
        }
        var word = GetStringIfAny(film.Rows[0].Word, StringType.Null) ?? film.Rows[0].Word; // it may say itself what to show
        CGPanel.OpenFor(film, screen => screen.FadeIn(word, () => film.WordIsOver = true));
    }

    // Playing

    protected override void Frame()
    {
        for (; _empty.Count > 0; _empty.RemoveAt(0))
            Tell(_empty[0]);
        if (_film is { } film && _movie == null && film.IsReady() && film.WordIsOver)
            ShowNext(film);
        if (_film is null && _empty.Count == 0)
            enabled = false;
    }

    void ShowNext(FilmRequest film)
    {
        if (film.TakeNext() is not var (row, sequence))
        {
            CGComplete(film);
            return;
        }
        var before = _shown;
        (curCGInfo, _shown) = (row, sequence);
        sequence.SetActive(true);
        _stage.Show(sequence, row);
        if (film.IsFirst)
            _stage.Set(film);
        FilmCast.Dismiss(before);
        if (sequence.GetInChildren<Timeline>() is not { } movie)
            return; // the next frame goes on with what follows
        _movie = movie;
        movie.Ended += OnMovieEnded;
        movie.Play();
    }

    void OnMovieEnded(Timeline movie)
    {
        if (_movie != movie)
            return;
        _movie = null;
        if (_film is { } film)
            ShowNext(film);
    }

    /// <summary>Goes on after a pause.</summary>
    public void Play()
    {
        if (_movie.Alive() is { isPlaying: false } movie)
            movie.Play();
    }

    public void Pause()
    {
        if (IsMoviePlaying)
            _movie!.Pause();
    }

    // Ending

    /// <summary>Ends the film that is on; one that waits begins.</summary>
    /// <param name="resetCam">The world is drawn again, if nothing else follows.</param>
    public void StopAllCG(bool resetCam)
    {
        if (_film is { } film)
            CGComplete(film);
        if (resetCam && _film is null && Instance.Get<FirstPersonCameraControl>() is { } view)
            view.CameraRender = true;
    }

    /// <summary>Nothing follows what shows now. Those who wait with their films hear that they are over.</summary>
    public void ClearCGQuery()
    {
        _film?.DropRest();
        var dropped = _waiting.ToArray();
        _waiting.Clear();
        isTotlePlaying = IsMoviePlaying;
        curCGInfo = null;
        foreach (var film in dropped)
            Tell(film);
    }

    void CGComplete(FilmRequest film)
    {
        var fights = (curCGInfo ?? film.Rows[0]) is { IsEndHangup: 1 }; // the words before it may have been enough
        LeaveMovie();
        film.End();
        (_film, isTotlePlaying) = (null, false);
        TimerManager.Destroy(CGTotalTimer);
        UIManager.HidePanel(nameof(TaskDialoguePanel));
        Instance.Get<FrameDriver>()?.sceneObject.Get<SecretPassControl>().Alive()?.StopCG();
        if (_waiting.Count == 0)
        {
            FilmCast.Dismiss(_shown);
            (_shown, curCGInfo) = (null, null);
            _stage.Clear();
            if (fights)
                CRoleObject.ForceHangUp();
        }
        Tell(film);
        if (_film is not null)
            return;
        if (_waiting.TryDequeue(out var next))
            Begin(next);
        else
            ObjectManager.mRole?.FaceBoss(film.Boss);
    }

    /// <summary>They may ask for the next film.</summary>
    void Tell(FilmRequest film)
    {
        _latest = film;
        film.Over.ExecuteCalls([]);
        if (_latest == film)
            _latest = _waiting.LastOrDefault() ?? _film;
    }

    /// <summary>It stands still and is heard no more, and what it has switched is as before.</summary>
    void LeaveMovie()
    {
        SwitchBack();
        _movie.Alive()?.Pause();
        _movie = null;
        if (!bHasSound && !_hasMusic)
            return;
        (bHasSound, _hasMusic) = (false, false);
        SoundControl.RecoverBGVolume();
        ObjectManager.mRole?.PlayBGSound(bStopBgSound: true);
    }
}

public partial class FrameDriver
{
    partial void AddSequenceControl(SceneObject controls) => controls.Add<SequenceControl>();
}

public partial class SoundControl
{
    static partial void AskFilm(ref bool isTotlePlaying, ref bool bHasSound)
    {
        if (Instance.Get<SequenceControl>() is { } films)
            (isTotlePlaying, bHasSound) = (films.isTotlePlaying, films.bHasSound);
    }
}
