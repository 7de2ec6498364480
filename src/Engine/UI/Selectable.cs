namespace Vela.Engine;

public enum Transition { None, Color, Sprite }
public enum SelectionState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>Colours that a control's graphic takes on by its state.</summary>
public class StateColors
{
    public Color Normal = Color.White, Highlighted = new(1.08f, 1.08f, 1.08f), Pressed = new(.78f, .78f, .78f), Selected = Color.White;
    public Color Disabled = new(.78f, .78f, .78f, .5f);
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
    [Authored] public virtual bool interactable { get; set; } = true;
    [Authored] public Transition transition { get; set; } = Transition.Color;
    [Authored] public StateColors colors { get; set; } = new();
    [Authored] public StateSprites sprites { get; set; } = new();
    /// <summary>What shows the state; without one, the graphic on its object.</summary>
    [Authored] public UIGraphic? targetGraphic { get; set; }

    // Where the arrow keys lead; without any of them, to the nearest in that direction.
    [Authored] public Selectable? selectOnUp { get; set; }
    [Authored] public Selectable? selectOnDown { get; set; }
    [Authored] public Selectable? selectOnLeft { get; set; }
    [Authored] public Selectable? selectOnRight { get; set; }

    public Image? image => targetGraphic as Image;

    /// <summary>Active, and neither it nor a group above is switched off.</summary>
    public virtual bool IsInteractable => interactable;

    public SelectionState state { get; private set; }

    public void Focus() => UIEvents.Select(sceneObject);

    /// <summary>Shows a state; <paramref name="instant"/> without a fade.</summary>
    protected virtual void ShowState(SelectionState shown, bool instant) { }

    public virtual void PointerDown(PointerEvent e) { }
    public virtual void PointerUp(PointerEvent e) { }
    public virtual void PointerEnter(PointerEvent e) { }
    public virtual void PointerExit(PointerEvent e) { }
    public virtual void Select() { }
    public virtual void Deselect() { }
    public virtual void Move(MoveDirection direction) { }
}

public class Button : Selectable, IPointerClick, ISubmit
{
    public Signal onClick { get; } = new();

    public virtual void PointerClick(PointerEvent e) { }
    public virtual void Submit() { }
}
