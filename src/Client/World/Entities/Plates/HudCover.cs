namespace Vela.Client;

/// <summary>What one reads and presses on the main screen, cards and calls included, as it lies on the canvas of the plates: no name is drawn below it.</summary>
sealed class HudCover
{
    /// <summary>Seconds after which it looks again: buttons come and go seldom.</summary>
    const float Lasts = .25f;
    /// <summary>What is wider lies over all of the picture.</summary>
    const float Widest = 600, Faint = .1f;

    readonly List<UIGraphic> _graphics = [];
    readonly List<UIRect> _told = [];
    /// <summary>What is larger than they are is cut there, such as the small map.</summary>
    readonly List<RectMask> _windows = [];
    readonly List<(Vector2 Low, Vector2 High)> _parts = [];
    double _until;

    public void Look(PlayerMainPanel? main, Canvas plates)
    {
        if (Clock.RealTime < _until)
            return;
        _until = Clock.RealTime + Lasts;
        _parts.Clear();
        if (main is not { isShowing: true } || UIManager.IsMainPanelCovered)
            return;
        var ground = (UIRect)plates.transform;
        _graphics.Clear();
        _windows.Clear();
        foreach (var part in (ReadOnlySpan<SceneObject?>)[main.sceneObject, SystemText.Announcements, Card<FastUseItemPanel>(), Card<GetTitlePanel>(), Card<TaskTipPanel>()])
        {
            part.Alive()?.GetAll(_windows, children: true);
            part.Alive()?.GetAll(_graphics, children: true);
        }
        foreach (var graphic in _graphics)
            if (graphic.enabled && graphic.rect.size is { X: < Widest, Y: < Widest } && IsSeen(graphic))
                Add(graphic.rect, plates, ground);
        _told.Clear();
        SystemText.CollectToldToAll(_told);
        foreach (var part in _told)
            Add(part, plates, ground);
        if (TaskTipPanel.IsSeen && UIManager.GetPanelScript<TaskTipPanel>() is { } tip)
            Add(tip.Card, plates, ground);
    }

    static SceneObject? Card<T>() where T : PanelLogic => UIManager.GetPanelScript<T>() is { isShowing: true, IsAside: false } card ? card.sceneObject : null;

    static bool IsSeen(UIGraphic graphic) => graphic switch
    {
        Text text => text.text.Length > 0,
        UIImage { noGraphics: true } => false,
        _ => graphic.color.A > Faint,
    };

    void Add(UIRect part, Canvas plates, UIRect ground)
    {
        if (!Find(part, plates, ground, out var low, out var high))
            return;
        foreach (var window in _windows)
            if (part.IsBelow(window.transform) && Find(window.rect, plates, ground, out var least, out var most))
                (low, high) = (Vector2.Max(low, least), Vector2.Min(high, most));
        if (low.X < high.X && low.Y < high.Y)
            _parts.Add((low, high));
    }

    static bool Find(UIRect part, Canvas plates, UIRect ground, out Vector2 low, out Vector2 high)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        part.GetWorldCorners(corners);
        var eye = Canvas.Of(part).Alive()?.camera;
        high = default;
        return ground.ScreenToLocal(OnScreen(corners[0], eye), plates.camera, out low) && ground.ScreenToLocal(OnScreen(corners[2], eye), plates.camera, out high);
    }

    static Vector2 OnScreen(Vector3 corner, Camera? eye) => (eye is null ? corner : eye.WorldToScreen(corner)) is var at ? new(at.X, at.Y) : default;

    public bool Covers(Vector2 low, Vector2 high)
    {
        foreach (var part in _parts)
            if (low.X < part.High.X && part.Low.X < high.X && low.Y < part.High.Y && part.Low.Y < high.Y)
                return true;
        return false;
    }

    /// <summary>How far something has to step towards the middle of the picture to lie on none of it; nothing where that doesn't help.</summary>
    public float StepIn(Vector2 low, Vector2 high)
    {
        var step = 0f;
        for (var i = 0; i < _parts.Count; i++)
            if (_parts[i] is var part && low.Y < part.High.Y && part.Low.Y < high.Y && low.X + step < part.High.X && part.Low.X < high.X + step)
            {
                var isLeft = part.Low.X + part.High.X < 0;
                step = isLeft ? part.High.X - low.X : part.Low.X - high.X;
                if (isLeft ? low.X + step > 0 : high.X + step < 0)
                    return 0;
                i = -1; // another one may be there
            }
        return step;
    }
}
