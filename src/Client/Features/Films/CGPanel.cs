namespace Vela.Client;

/// <summary>What lies over a film: the way out of it, the word screen before it, and the card of a boss.</summary>
public sealed partial class CGPanel : PanelLogic
{
    const string WordTweemTimer = "WordTweemTimer", WordSoundTimer = "WordSoundTimer";
    const float FadeSeconds = 1;

    Button _skip = null!;
    UIImage _black = null!;
    SceneObject _boss = null!;
    SceneObject? _word;
    Action? _whenRead;

    public override void OnInit()
    {
        _skip = Child<Button>("Skip");
        _black = Child<UIImage>("WordPart");
        _boss = Child("BossPart");
        _black.sceneObject.SetActive(false);
        HideBossInfo();
        ShowSkip(false);
    }

    public override void OnOpen(Args? showParams) => BindButton(_skip, static () => Instance.Get<SequenceControl>()?.StopAllCG(false));

    /// <summary>It may have to wait for another panel until the film is over.</summary>
    internal static void OpenFor(FilmRequest film, Action<CGPanel>? then = null)
    {
        UIManager.CreatePanel<CGPanel>();
        UIManager.CallPanelFunc<CGPanel>((panel, _) =>
        {
            var screen = (CGPanel)panel;
            if (!film.IsOver)
            {
                screen.ShowSkip(film.CanBeSkipped);
                then?.Invoke(screen);
            }
            else if (!SequenceControl.IsShowing)
                screen.HideSelf();
        }, null);
    }

    public void ShowSkip(bool show) => _skip.sceneObject.SetActive(show);

    /// <summary>The screen turns black and shows some words; then the film may begin.</summary>
    /// <param name="word">The words' name and for how many seconds they are shown, "NAME,SECONDS"; empty for none.</param>
    public void FadeIn(string word, Action callback)
    {
        ClearWord();
        Tween.KillAll(_black);
        _whenRead = callback;
        _black.sceneObject.SetActive(true);
        _black.color = Color.Black.WithAlpha(0);
        _black.ColorTo(Color.Black, FadeSeconds).OnEnd(() =>
        {
            UIManager.ShowLoadingPanel(false);
            if (Instance.Get<FirstPersonCameraControl>() is { } view)
                view.CameraRender = false;
            if (word.Length == 0)
                Read();
            else
                ShowWord(word);
        });
    }

    void ShowWord(string word)
    {
        var (name, seconds) = word.Split(',') is [var first, var last, ..] ? (first, UtilTools.FloatParse(last)) : (word, 0);
        var next = _whenRead;
        AssetManager.LoadAsync(ResourceDefine.MovieWordPath + name, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template])
            {
                if (_whenRead == next)
                    Read();
                return;
            }
            var words = _whenRead == next ? Copy(template) : null; // else nobody waits for them any more
            AssetManager.Unload(template);
            if (words is null)
                return;
            _word = words;
            words.transform.AttachTo(_black.transform);
            words.SetActive(false); // what moves in it begins now
            words.SetActive(true);
            if (words.GetInChildren<SoundEvent>() is { soundIds: [var sound, ..] } heard)
                TimerManager.AddDelayTimer(WordSoundTimer, heard.fireTime, _ =>
                {
                    if (Instance.Get<SequenceControl>() is { } films)
                        films.bHasSound = true;
                    SoundControl.PlayObjectAudio(words, sound, bCGAudio: true);
                });
            TimerManager.AddDelayTimer(WordTweemTimer, seconds, _ =>
            {
                ClearWord();
                Read();
            });
        });
    }

    /// <summary>The film begins, also when the panel was taken away before the end of its words.</summary>
    void Read()
    {
        var next = _whenRead;
        _whenRead = null;
        next?.Invoke();
    }

    void ClearWord()
    {
        TimerManager.Destroy(WordTweemTimer);
        TimerManager.Destroy(WordSoundTimer);
        Destroy(_word);
        _word = null;
    }

    /// <summary>The black gives the picture free.</summary>
    public static void OnCGOver()
    {
        if (!UIManager.HasPanel<CGPanel>())
            UIManager.CreatePanel<CGPanel>();
        UIManager.CallPanelFunc<CGPanel>(static (panel, _) => ((CGPanel)panel).FadeOut(), null);
    }

    public bool IsBlack => _black.sceneObject.activeSelf;

    void FadeOut()
    {
        ClearWord();
        Tween.KillAll(_black);
        _black.sceneObject.SetActive(true);
        _black.color = Color.Black;
        _black.ColorTo(Color.Black.WithAlpha(0), FadeSeconds).OnEnd(() => _black.sceneObject.SetActive(false));
        if (Instance.Get<FirstPersonCameraControl>() is { } view)
            view.CameraRender = true;
    }

    /// <summary>Who it is that the player sees.</summary>
    public void ShowBossInfo(string npcId)
    {
        _black.sceneObject.SetActive(false);
        foreach (var (child, kind) in new[] { ("Title", StringType.CGNpcTitle), ("Name", StringType.CGNpcName), ("History", StringType.CGNpcHistory) })
            Write(child, GetString(npcId, kind));
        _boss.SetActive(true);
    }

    public void HideBossInfo() => _boss.SetActive(false);

    protected override void OnLeave()
    {
        HideBossInfo();
        ClearWord();
        Tween.KillAll(_black);
        _black.sceneObject.SetActive(false);
        Read();
    }
}
