namespace Vela.Engine;

public enum Transition { None, Color, Sprite }
public enum SelectionState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>Colours that a control's graphic takes on by its state.</summary>
public class StateColors
{
    public Color Normal = Color.White, Highlighted = new(.93f, .93f, .93f), Pressed = new(.75f, .75f, .75f), Selected = Color.White;
    /// <summary>Captions fade with their button, but stay readable.</summary>
    public Color Disabled = new(1, 1, 1, .5f);
    public float FadeSeconds = .1f;
}

/// <summary>Sprites that a control's image takes on by its state; without one it shows its own.</summary>
public class StateSprites
{
    public Sprite? Highlighted, Pressed, Selected, Disabled;
}

/// <summary>Anything that can be pointed at, pressed and selected.</summary>
public class Selectable : Script, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, ISelect, IDeselect, IMove
{
    bool _isOver, _isPressed, _isSelected, _isFaded;

    [Authored]
    public virtual bool interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            InteractableChanged();
        }
    } = true;

    /// <summary>It looks switched off, and yet can be pressed, to tell why not now.</summary>
    public bool looksOff
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (IsActive)
                ShowState(ShownState, instant: false);
        }
    }

    [Authored] public Transition transition { get; set; } = Transition.Color;
    [Authored] public StateColors colors { get; set; } = new();
    [Authored] public StateSprites sprites { get; set; } = new();
    /// <summary>What shows the state; without one, the graphic on its object.</summary>
    [Authored] public UIGraphic? targetGraphic { get; set; }

    // Where the arrow keys lead.
    [Authored] public Selectable? selectOnUp { get; set; }
    [Authored] public Selectable? selectOnDown { get; set; }
    [Authored] public Selectable? selectOnLeft { get; set; }
    [Authored] public Selectable? selectOnRight { get; set; }

    public Image? image => targetGraphic.Alive() as Image;

    /// <summary>Active, and neither it nor a group above is switched off.</summary>
    public virtual bool IsInteractable => IsActive && interactable && CanvasGroup.AllowsControls(transform);

    /// <summary>Whether it looks as if it took clicks.</summary>
    protected virtual bool LooksInteractable => IsInteractable;

    public SelectionState state => !LooksInteractable ? SelectionState.Disabled
        : _isPressed ? SelectionState.Pressed
        : _isSelected ? SelectionState.Selected
        : _isOver ? SelectionState.Highlighted : SelectionState.Normal;

    SelectionState ShownState => looksOff ? SelectionState.Disabled : state;

    /// <summary>Takes the keys.</summary>
    public void Focus() => UIEvents.Select(sceneObject);

    /// <summary>Shows a state; <paramref name="instant"/> without a fade.</summary>
    protected virtual void ShowState(SelectionState shown, bool instant)
    {
        if (targetGraphic.Alive() is not { } graphic)
            return;
        if (transition == Transition.Color)
        {
            var seconds = instant ? 0 : colors.FadeSeconds;
            graphic.FadeColor(shown switch
            {
                SelectionState.Highlighted => colors.Highlighted,
                SelectionState.Pressed => colors.Pressed,
                SelectionState.Selected => colors.Selected,
                SelectionState.Disabled => colors.Disabled,
                _ => colors.Normal,
            }, seconds);
            if (_isFaded != (shown == SelectionState.Disabled))
            {
                _isFaded = !_isFaded;
                ShowLetters();
                FadeWhatLiesOn(transform, graphic, _isFaded ? colors.Disabled.WithAlpha(MathF.Sqrt(colors.Disabled.A)) : Color.White, seconds);
            }
        }
        else if (transition == Transition.Sprite && graphic is Image picture)
            picture.overrideSprite = shown switch
            {
                SelectionState.Highlighted => sprites.Highlighted,
                SelectionState.Pressed => sprites.Pressed,
                SelectionState.Selected => sprites.Selected,
                SelectionState.Disabled => sprites.Disabled,
                _ => null,
            };
    }

    /// <summary>Dark letters can't be read on a faded button: they are light meanwhile.</summary>
    List<(Text Text, Color Ink)>? _dark;

    void ShowLetters()
    {
        if (_isFaded)
        {
            var texts = new List<Text>();
            sceneObject.GetAll(texts, children: true, inactive: true);
            _dark = [.. texts.Where(static text => text.color is { R: < .4f, G: < .4f, B: < .4f, A: > .5f }).Select(static text => (text, text.color))];
            foreach (var (text, _) in _dark)
                text.color = Color.White;
            return;
        }
        foreach (var (text, ink) in _dark ?? [])
            if (text.IsAlive() && text.color == Color.White) // else it has got another colour meanwhile
                text.color = ink;
        _dark = null;
    }

    static void FadeWhatLiesOn(Transform control, UIGraphic faded, Color color, float seconds)
    {
        for (var i = 0; i < control.childCount; i++)
            if (control.GetChild(i) is var child && child.sceneObject.Get<Selectable>() is null)
            {
                if (child.sceneObject.Get<UIGraphic>() is { } graphic && graphic != faded)
                    graphic.FadeColor(color, seconds);
                FadeWhatLiesOn(child, faded, color, seconds);
            }
    }

    internal void InteractableChanged()
    {
        if (!IsActive)
            return;
        if (!LooksInteractable && UIEvents.selected == sceneObject)
            UIEvents.Select(null);
        ShowState(ShownState, instant: false);
    }

    void Show(ref bool part, bool now)
    {
        part = now;
        if (IsActive)
            ShowState(ShownState, instant: false);
    }

    protected override void Created() => targetGraphic = targetGraphic.Alive() ?? Get<UIGraphic>();

    protected override void Enabled() => ShowState(ShownState, instant: true);

    protected override void Disabled()
    {
        _isOver = _isPressed = false;
        if (_isSelected)
            UIEvents.Select(null);
        _isSelected = false;
        ShowState(SelectionState.Normal, instant: true);
        if (transform is UIRect place)
            UIEvents.ControlGone(place);
    }

    public virtual void PointerDown(PointerEvent e)
    {
        if (e.button != PointerButton.Left)
            return;
        if (IsInteractable)
            Focus();
        Show(ref _isPressed, true);
    }

    public virtual void PointerUp(PointerEvent e)
    {
        if (e.button == PointerButton.Left)
            Show(ref _isPressed, false);
    }

    public virtual void PointerEnter(PointerEvent e) => Show(ref _isOver, true);
    public virtual void PointerExit(PointerEvent e) => Show(ref _isOver, false);
    public virtual void Select() => Show(ref _isSelected, true);
    public virtual void Deselect() => Show(ref _isSelected, false);

    public virtual void Move(MoveDirection direction)
    {
        var next = direction switch
        {
            MoveDirection.Up => selectOnUp,
            MoveDirection.Down => selectOnDown,
            MoveDirection.Left => selectOnLeft,
            _ => selectOnRight,
        };
        if (next.Alive() is { IsInteractable: true })
            next!.Focus();
    }
}

public class Button : Selectable, IPointerClick, ISubmit
{
    public Signal onClick { get; } = new();

    /// <summary>Whose next click isn't meant until then.</summary>
    static int _rests;
    static double _restsUntil;

    /// <summary>For a moment it takes no clicks, whatever its owner makes of <see cref="Selectable.interactable"/> meanwhile. It looks as always.</summary>
    public bool isResting { get; set; }

    /// <summary>The same, but only against the second click of a hasty hand: once another control is pressed, the next one is meant.</summary>
    public void Rest(float seconds) => (_rests, _restsUntil) = (sceneObject.InstanceId, Clock.RealTime + seconds);

    internal static void EndRest(SceneObject pressed)
    {
        if (pressed.InstanceId != _rests)
            _rests = 0;
    }

    public override bool IsInteractable => !isResting && (sceneObject.InstanceId != _rests || Clock.RealTime >= _restsUntil) && base.IsInteractable;
    protected override bool LooksInteractable => base.IsInteractable;

    public virtual void PointerClick(PointerEvent e)
    {
        if (e.button == PointerButton.Left && IsInteractable)
            onClick.Raise();
    }

    public virtual void Submit()
    {
        if (IsInteractable)
            onClick.Raise();
    }
}
