/*
 * Shows a chapter's title as two pictures on quads, and closes itself after five seconds. Show
 * starts both loads, and Reveal waits until both have answered, so the five seconds count from
 * then and not from the opening. Each opening has its own number, by which late answers to an
 * earlier one are recognised. Loaded materials are kept until the panel leaves, and are released
 * there together with the timers.
 */
namespace Vela.Client;

/// <summary>The title of a chapter, for some seconds. Opened with the chapter's number.</summary>
public sealed class ChapterOpenPanel : PanelLogic
{
    const string CloseTimer = "ChapterOpenPanelDoClose", DepthTimer = "ChangeUIDepth", Sound = "Snd_UI_27";
    const float ShownSeconds = 5, DepthSeconds = .1f;

    readonly List<EngineObject> _loaded = [];
    SceneObject EffectRoot = null!;
    MeshRenderer chapterTitle = null!, chapterDesc = null!;
    /// <summary>
    /// Loads answered for the current opening, failed ones included, and the number of that
    /// opening.
    /// </summary>
    int _arrived, _opened;
    bool _isInFilm;

    internal static bool IsSeen => UIManager.GetPanelScript<ChapterOpenPanel>() is { isShowing: true, IsAside: false };

    public override void OnInit()
    {
        EffectRoot = Child("EffectRoot");
        (chapterTitle, chapterDesc) = (Child<MeshRenderer>("diyizhang"), Child<MeshRenderer>("diyizhang (1)"));
        chapterTitle.mesh = chapterDesc.mesh = Shapes.Quad;
        EffectRoot.Get<UIDepth>()!.MatchCanvas = Get<Canvas>();
    }

    public override void OnOpen(Args? showParams) => Show(showParams);
    public override void OnRefresh(Args? showParams) => Show(showParams);

    void Show(Args? showParams)
    {
        if (showParams is not [int chapter, ..])
            return;
        // Remembered at opening, because Frame closes only titles that began during a film; one
        // opened outside it runs its full time.
        _isInFilm = SequenceControl.IsShowing;
        SoundControl.PlayObjectAudio(Camera.Main.Alive()?.sceneObject, Sound, bCGAudio: false);
        (_arrived, _opened) = (0, _opened + 1);
        // Chapter 3 loads zj_03 for the title and zj_03_1 for the description.
        var path = $"{ResourceDefine.ChapterPicPath}zj_{chapter:D2}";
        Load(path, chapterTitle);
        Load(path + "_1", chapterDesc);
    }

    /// <summary>It is no title for what follows a film.</summary>
    protected override void Frame()
    {
        if (isShowing && _isInFilm && !SequenceControl.IsShowing)
            HideSelf();
    }

    /// <summary>
    /// The closing timer rests while the panel is aside, so the title keeps its remaining seconds
    /// for when it is seen.
    /// </summary>
    protected override void OnStepAside() => TimerManager.Rest(CloseTimer, IsAside);

    void CloseLater()
    {
        TimerManager.AddDelayTimer(CloseTimer, ShownSeconds, _ => HideSelf());
        OnStepAside(); // it may not be seen now
    }

    void Load(string path, MeshRenderer shownOn)
    {
        var opened = _opened;
        AssetManager.LoadAsync(path, AssetManager.TYPERES.ETE_MAT, args =>
        {
            var material = args is [Material loaded] ? loaded : null;
            // If chapter 3 follows chapter 2 before its pictures arrive, those carry the old
            // number: they are unloaded at once and don't count towards the new title.
            if (!this.IsAlive() || !isShowing || opened != _opened)
            {
                AssetManager.Unload(material);
                return;
            }
            if (material is not null)
                _loaded.Add(material);
            // A failed load leaves its quad without a picture but still counts, so the other half
            // is shown and the panel still closes.
            shownOn.sharedMaterials = material is null ? [] : [material];
            if (++_arrived == 2)
                Reveal();
        });
    }

    void Reveal()
    {
        EffectRoot.Get<ReplayTweenOnEnable>()!.enabled = true;
        CloseLater();
        // What it draws finds its place among the panels once it is there.
        var depth = EffectRoot.Get<UIDepth>()!;
        depth.enabled = false;
        TimerManager.AddDelayTimer(DepthTimer, DepthSeconds, _ =>
        {
            if (depth.IsAlive())
                depth.enabled = true;
        });
    }

    /// <summary>Shows an effect instead.</summary>
    public void PlayerEffect2(Args? args)
    {
        if (args is not [SceneObject effect, ..])
            return;
        effect.transform.AttachTo(EffectRoot.transform);
        CloseLater();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(CloseTimer);
        TimerManager.Destroy(DepthTimer);
        // The quads let go of the materials before these are unloaded, so that nothing draws with
        // a released one.
        chapterTitle.sharedMaterials = chapterDesc.sharedMaterials = [];
        foreach (var material in _loaded)
            AssetManager.Unload(material);
        _loaded.Clear();
    }
}
