namespace Vela.Client;

/// <summary>What films take from the player while they show, and give back once: the picture of the world, the panels, the stick, the ears.</summary>
sealed class FilmStage
{
    /// <summary>Panels of films that stay open beside the guide.</summary>
    static readonly string[] BesideGuide = [nameof(TaskDialoguePanel), nameof(CGShowPanel)];

    readonly List<string> _addedBesideGuide = [];

    static CRoleObject? Role => ObjectManager.mRole;
    static FirstPersonCameraControl? View => Instance.Get<FirstPersonCameraControl>();

    /// <summary>A film shows.</summary>
    public bool IsSet { get; private set; }

    /// <summary>The film's first part begins.</summary>
    public void Set(FilmRequest film)
    {
        UIManager.HidePanel(nameof(TaskDialoguePanel));
        if (film.HasWord || UIManager.GetPanelScript<CGPanel>() is { IsBlack: true }) // another film had words
            CGPanel.OnCGOver();
        UIManager.ShowLoadingPanel(false);
        if (IsSet)
            ClearCards();
        else
            UIManager.VisibleCG(true);
        IsSet = true;
        CRoleObject.Distract(Distraction.Film, true);
        if (View.Alive() is { } view)
            view.CameraRender = false;
        CGPanel.OpenFor(film);
        foreach (var panel in BesideGuide)
            if (UIManager.AddGuideNotHidePanel(panel).Length > 0)
                _addedBesideGuide.Add(panel);
        if (Role is not { } role)
            return;
        role.UseHangUp(CRoleObject.HangUpType.Stop);
        role.StopAudio();
        role.JoyControl = false;
        role.AIStop();
    }

    /// <summary>What the film before this one has laid over the picture.</summary>
    static void ClearCards()
    {
        UIManager.GetPanelScript<CGPanel>()?.HideBossInfo();
        UIManager.HidePanel(nameof(CGShowPanel));
        UIManager.HidePanel(nameof(QTEPanel));
        UIManager.HidePanel(nameof(ChapterOpenPanel));
    }

    /// <summary>The next part is seen through its own camera.</summary>
    public void Show(SceneObject sequence, TplCG row)
    {
        UIManager.GetPanelScript<PlayerMainPanel>()?.CloseTakePhoto(bCheckScene: false);
        FilmCast.MoveChildObj(sequence);
        FilmCast.CloseFrameEvent(sequence);
        if (sequence.GetInChildren<Camera>() is not { } camera)
            return;
        if (row.IsSetLayer == 1)
            camera.cullingMask = (camera.cullingMask | GameLayer.defualtCullintMask | GameLayer.Mask_Dialogue) & ~(GameLayer.Mask_Player | GameLayer.Mask_NPC |
                GameLayer.Mask_Effect | GameLayer.Mask_Monster | GameLayer.Mask_Worship);
        camera.cullingMask &= ~GameLayer.Mask_Invisible; // whoever talked large in front a moment ago plays in it, too
        if (Camera.Main is { } main)
        {
            (camera.near, camera.far) = (main.near, main.far);
            (camera.depth, camera.compose, camera.resolutionScale) = (main.depth, main.compose, main.resolutionScale);
        }
        if (UIManager.hudCamera.Alive() is { } plates)
            plates.enabled = false;
        camera.sceneObject.tag = SequenceControl.sequenceCameraTag;
        if (View.Alive() is { } view)
        {
            var ears = camera.sceneObject.GetOrAdd<AudioListener>();
            view.CameraRender = false;
            view.ChangeAL(ears);
        }
        Instance.Get<FrameDriver>()?.EntryCG(camera.transform, row.IsOriScene == 1);
    }

    /// <summary>The player has the world again.</summary>
    public void Clear()
    {
        if (IsSet)
            UIManager.VisibleCG(false);
        else
            UIManager.HidePanel(nameof(CGPanel)); // the word screen came no further
        IsSet = false;
        CRoleObject.Distract(Distraction.Film, false);
        foreach (var panel in _addedBesideGuide)
            UIManager.DelGuideNotHidePanel(panel);
        _addedBesideGuide.Clear();
        if (GameSceneManager.scene is { } scene)
            scene.terrainConfig.enableCulling = true;
        if (UIManager.hudCamera.Alive() is { } plates)
            plates.enabled = true;
        if (View.Alive() is { } view)
        {
            view.CameraRender = true;
            view.ResetAL();
        }
        Instance.Get<FrameDriver>()?.ExitCG();
        if (Role is not { } role)
            return;
        role.JoyControl = true;
        role.GoOnAfterFilm();
    }
}
