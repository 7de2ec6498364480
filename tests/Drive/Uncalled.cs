namespace Vela.Drive;

/// <summary>
/// Watches what opens by itself, frame after frame: nothing of it may come in a fight, a talk or a film, over a page that somebody reads, or over a button
/// that the story asks for.
/// </summary>
sealed class Uncalled
{
    /// <summary>They lie over the world whatever happens there; and whoever brings a cart is asked a riddle, and whoever rings pulls a rope.</summary>
    static readonly string[] Always = ["MoneyTitlePanel", "BackgroundPanel", "SystemText", "HurtTextPanel", "PlayerHeadPanel", "PlayerMainPanel", "GuidePanel", "DeadPromptPanel", "AnswerPanel", "BellRopePanel"];
    /// <summary>What a fight leaves: after the last blow the player still counts as fighting for some seconds, as when he is told how it went.</summary>
    static readonly string[] OfFights = ["RollPanel"];
    /// <summary>What one has got shows on any page, also while the role fights behind it.</summary>
    static readonly string[] OverPages = ["RewardPanel", "CommonShowPanel", "CampRewardPanel", "OnLinePanel"];
    /// <summary>The server answers, and what it has allowed is loaded.</summary>
    const double SecondsToOpen = 2;
    const int FramesBetweenLooks = 5, FramesToPicture = 3;

    /// <summary>In a fight they are struck and steered with, and open nothing.</summary>
    static readonly Key[] OfFight =
        [Key.D1, Key.D2, Key.D3, Key.D4, Key.D5, Key.D6, Key.D7, Key.D8, Key.D9, Key.D0, Key.Tab, Key.Space, Key.W, Key.A, Key.S, Key.D, Key.C, Key.R, Key.F];

    readonly List<string> _found = [];
    readonly TextWriter _output;
    readonly Action<string> _takePicture;
    /// <summary>The panels that show, and of them those that nobody has asked for.</summary>
    readonly HashSet<string> _open = [], _uncalled = [];
    readonly Dictionary<string, string> _covered = [];
    readonly List<PointerHit> _hits = [];
    readonly List<UIGraphic> _words = [];
    ScreenUse _before;
    double _asked = double.MinValue;
    int _frames, _framesToPicture, _pictures;

    /// <param name="takePicture">Of a frame that was drawn.</param>
    public Uncalled(GameHost game, TextWriter output, Action<string> takePicture)
    {
        (_output, _takePicture) = (output, takePicture);
        game.Played += Look;
    }

    /// <summary>What has come where it shouldn't since the last time.</summary>
    public string[] TakeFound()
    {
        string[] found = [.. _found];
        _found.Clear();
        return found;
    }

    void Look()
    {
        if (_framesToPicture > 0 && --_framesToPicture == 0)
        {
            _takePicture($"uncalled-{++_pictures:00}.png");
            SceneDrawing.Paused = true;
        }
        if (ObjectManager.mRole is not { IsRoleReady: true })
        {
            _open.Clear();
            _uncalled.Clear();
            return;
        }
        HearPlayer();
        foreach (var row in TemplateManager.GetTemplateData<UiPanelData>()!.GetData())
            if (UIManager.GetPanelScript(row.ID) is not { isShowing: true, IsAside: false })
            {
                _open.Remove(row.ID);
                _uncalled.Remove(row.ID);
            }
            else if (_open.Add(row.ID))
                See(row);
        _before = UIManager.ScreenUse;
        if (++_frames % FramesBetweenLooks == 0)
            LookAtButtons();
    }

    /// <summary>A tap on a button, or on somebody in the world, opens what it likes.</summary>
    void HearPlayer()
    {
        if (Input.anyKeyDown && !OfFight.Any(Input.GetKeyDown))
            _asked = Clock.RealTime;
        if (!Input.GetMouseDown(PointerButton.Left) && !Input.GetMouseUp(PointerButton.Left))
            return;
        _hits.Clear();
        UIEvents.Raycast(Input.mousePosition, _hits);
        if (_hits is [var first, ..] ? first.SceneObject.GetInParent<Selectable>() is not null && PanelOf(first.SceneObject) is not nameof(TaskDialoguePanel) : (_before & ScreenUse.Fight) == 0)
            _asked = Clock.RealTime;
    }

    /// <summary>Something has just opened.</summary>
    void See(UiPanelTpl row)
    {
        if (UseOf(row) == ScreenUse.Story || row.LiesBeside && !Notices.Has(row.ID) || Clock.RealTime - _asked < SecondsToOpen || row.Layer <= UILayer.Bottom || Always.Contains(row.ID))
            return;
        _uncalled.Add(row.ID);
        if (OverPages.Contains(row.ID) && (_before & (ScreenUse.Page | ScreenUse.Window)) != 0)
            return;
        var isFight = (_before & UIManager.ScreenUse & ScreenUse.Fight) != 0 && row.IsResult == 0 && !_open.Overlaps(OfFights)
            && !_open.Overlaps(row.OpensOver.Split(' ')); // a film's own rope comes with the film
        var others = _open.Where(panel => panel != row.ID && !Always.Contains(panel) && !OfFights.Contains(panel) && UiPanelData.GetTpl(panel) is { } other && UseOf(other) != ScreenUse.Nothing && !row.OpensOver.Contains(panel)).ToArray();
        if (isFight || others.Length > 0)
            Tell($"{row.ID} opened by itself{(isFight ? " in a fight" : "")}{(others.Length == 0 ? "" : $" over {string.Join(", ", others)}")}");
    }

    static ScreenUse UseOf(UiPanelTpl row) => row switch
    {
        { LiesBeside: true } or { Layer: <= UILayer.Bottom } => ScreenUse.Nothing,
        { Layer: > UILayer.Guide and < UILayer.System } or { Layer: >= UILayer.System, HidePlayerMainPanel: 1 } => ScreenUse.Story,
        _ => ScreenUse.Window,
    };

    void LookAtButtons()
    {
        Check("the talk", Finder.Find("TaskDialoguePanel/Button"));
        Check("the guide's frame", Finder.Find("GuidePanel/ClickTarget"));
        Check("the task's frame", Finder.Find("TaskHint/Frame"));
        if (UIManager.IsMainPanelCovered)
            return;
        var buttons = Finder.Find("PlayerMainPanel/InteractiveParent")?.transform;
        for (var i = 0; i < buttons?.childCount; i++)
            Check($"the story's button {i + 1}", buttons.GetChild(i).sceneObject, isOnMainScreen: true);
        if (ObjectManager.mRole!.taskRecordData.GetMainTask() is not { TaskTpl: { } task } || Finder.Find("PlayerMainPanel/TaskItemParent") is not { activeInHierarchy: true } list)
            return;
        var (title, text) = ("", "");
        ObjectManager.mRole.GenerateTaskDes(task.ID, ref title, ref text);
        for (var i = 0; i < list.transform.childCount; i++)
            if (list.transform.GetChild(i).sceneObject is var entry && Finder.TextOf(entry).Contains(title))
                Check("the story's task", entry, isOnMainScreen: true);
    }

    /// <summary>Whatever lies over its middle and wasn't asked for is told once.</summary>
    /// <param name="isOnMainScreen">What darkens all of that goes with one tap, and leaves everything as it was.</param>
    void Check(string what, SceneObject? button, bool isOnMainScreen = false)
    {
        var cover = button is { activeInHierarchy: true } ? CoverOf(button, !isOnMainScreen) : null;
        if (cover is null)
            _covered.Remove(what);
        else if (_covered.GetValueOrDefault(what) != cover)
            Tell($"{_covered[what] = cover} lies over {what}");
    }

    string? CoverOf(SceneObject button, bool byWholePage)
    {
        var place = Finder.PlaceOf(button);
        _hits.Clear();
        UIEvents.Raycast(place, _hits);
        if (_hits is [var first, ..] && PanelOf(first.SceneObject) is { } panel && _uncalled.Contains(panel))
            return byWholePage || first.SceneObject.rect is { } cover && cover.size.X < Canvas.Of(cover)!.Get<UIRect>()!.size.X ? panel : null;
        if (Finder.PathOf(button).Contains("InteractiveParent") // the list of tasks scrolls below others
            && _hits is [{ SceneObject: var part }, ..] && PanelOf(part) == nameof(PlayerMainPanel) && !part.transform.IsBelow(button.transform) && !button.transform.IsBelow(part.transform))
            return Finder.PathOf(part);
        _words.Clear();
        UIManager.GetPanelScript<SystemText>()?.sceneObject.GetAll(_words, children: true);
        foreach (var graphic in _words)
            if (graphic is Text { text.Length: > 0, enabled: true, color.A: > .1f } text && text.sceneObject.activeInHierarchy && IsSeen(text) && Covers(text.rect, place)
                && (text.sceneObject.GetInParent<RectMask>() is not { } window || Covers(window.rect, place)) // notices run through theirs
                && !Finder.PathOf(text.sceneObject).Contains("BrrrageParent")) // comments fly past
                return $"\"{text.text}\"";
        return null;
    }

    static bool IsSeen(Text text)
    {
        for (var at = text.transform; at is not null; at = at.parent)
            if (at.sceneObject.Get<CanvasGroup>() is { alpha: < .1f })
                return false;
        return true;
    }

    static bool Covers(UIRect part, Vector2 place)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        part.GetWorldCorners(corners);
        if (part.sceneObject.GetInParent<Canvas>()?.camera is not { } eye)
            return false;
        var (low, high) = (eye.WorldToScreen(corners[0]), eye.WorldToScreen(corners[2]));
        return place.X > low.X && place.X < high.X && place.Y > low.Y && place.Y < high.Y;
    }

    static string? PanelOf(SceneObject part) => part.GetInParent<PanelLogic>()?.panelName;

    void Tell(string what)
    {
        what = $"{what}; {Notices.Now}";
        _found.Add(what);
        _output.WriteLine($"{Clock.RealTime,7:0.0}  !! {what}");
        if (!GameWindow.IsOpen || !SceneDrawing.Paused)
            return;
        SceneDrawing.Paused = false; // what was never drawn finds its place first
        _framesToPicture = FramesToPicture;
    }
}
