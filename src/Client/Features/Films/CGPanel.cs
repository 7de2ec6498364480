using System.Globalization;

namespace Vela.Client;

/// <summary>What lies over a film: the way out of it, and the word screen before it.</summary>
public sealed partial class CGPanel : PanelLogic
{
    const string WordTweemTimer = "WordTweemTimer", WordSoundTimer = "WordSoundTimer";
    const float FadeSeconds = 1;

    Button _skip = null!;
    UIImage _black = null!;
    SceneObject? _word;

    public override void OnInit()
    {
        _skip = uiComBind!.Get<Button>("Skip")!;
        _black = uiComBind!.Get<UIImage>("WordPart")!;
        _black.sceneObject.SetActive(false);
        ShowSkip(false);
    }

    public override void OnOpen(Args? showParams) => BindButton(_skip, static () => Instance.Get<SequenceControl>()?.StopAllCG(false));

    public void ShowSkip(bool show) => _skip.sceneObject.SetActive(show);

    /// <summary>The screen turns black and shows some words; then the film may begin.</summary>
    /// <param name="word">The words' name and for how many seconds they are shown, "NAME,SECONDS"; empty for none.</param>
    public void FadeIn(string word, Action callback)
    {
        ClearWord();
        _black.sceneObject.SetActive(true);
        _black.color = Color.Black.WithAlpha(0);
        _black.ColorTo(Color.Black, FadeSeconds).OnEnd(() =>
        {
            UIManager.ShowLoadingPanel(false);
            if (Instance.Get<FirstPersonCameraControl>() is { } view)
                view.CameraRender = false;
            if (word.Length == 0)
                callback();
            else
                ShowWord(word, callback);
        });
    }

    void ShowWord(string word, Action callback)
    {
        var (name, seconds) = word.Split(',') is [var first, var last, ..] ? (first, UtilTools.FloatParse(last)) : (word, 0);
        AssetManager.LoadAsync(ResourceDefine.MovieWordPath + name, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template])
            {
                callback();
                return;
            }
            var words = this.IsAlive() && isShowing ? Copy(template) : null;
            AssetManager.Unload(template);
            if (words is null)
                return;
            _word = words;
            words.transform.AttachTo(_black.transform);
            words.SetActive(true);
            TimerManager.AddDelayTimer(WordTweemTimer, seconds, _ =>
            {
                ClearWord();
                callback();
            });
        });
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

    void FadeOut()
    {
        Tween.KillAll(_black);
        _black.sceneObject.SetActive(true);
        _black.color = Color.Black;
        _black.ColorTo(Color.Black.WithAlpha(0), FadeSeconds).OnEnd(() => _black.sceneObject.SetActive(false));
        if (Instance.Get<FirstPersonCameraControl>() is { } view)
            view.CameraRender = true;
    }

    protected override void OnLeave()
    {
        ClearWord();
        Tween.KillAll(_black);
        _black.sceneObject.SetActive(false);
    }
}
