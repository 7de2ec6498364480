namespace Vela.Engine;

public enum PointerButton { Left, Right, Middle }
public enum MoveDirection { Left, Up, Right, Down }

/// <summary>A graphic under a pointer.</summary>
public readonly record struct PointerHit(SceneObject SceneObject, CanvasRaycaster Raycaster, Camera? Camera);

/// <summary>What a mouse or finger does. One object goes along from press to release, and over the next: keep none for later.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger as <see cref="Touch.fingerId"/> counts it; the mouse has one while its left button is down.</summary>
    public int id { get; internal set; }
    public PointerButton button { get; internal set; }
    /// <summary>Pixels from the lower left of the screen.</summary>
    public Vector2 position { get; set; }
    /// <summary>Moved since the last event.</summary>
    public Vector2 delta { get; set; }
    public Vector2 pressPosition { get; set; }
    /// <summary>Steps of the wheel.</summary>
    public Vector2 scroll { get; set; }
    /// <summary>Clicks in quick succession on one object.</summary>
    public int clickCount { get; internal set; }
    public bool isDragging { get; internal set; }

    /// <summary>What lies under the pointer now, and what lay there at the press.</summary>
    public PointerHit? hit { get; internal set; }
    public PointerHit? pressHit { get; internal set; }
    /// <summary>The object that took the press, and the one that is dragged.</summary>
    public SceneObject? pressed { get; set; }
    public SceneObject? dragged { get; set; }

    public Camera? pressCamera => pressHit?.Camera.Alive();
    public Camera? enterCamera => hit?.Camera.Alive();

    /// <summary>The object that a release over it would click.</summary>
    internal SceneObject? Clicked;
    internal double ClickTime;
    internal bool IsHeld;
    internal readonly List<SceneObject> Entered = [];
}

/// <summary>
/// Any of the interfaces below. A hit object's event goes to the nearest object, from it upward, that takes it;
/// entering and leaving is told to all of them.
/// </summary>
public interface IEventTarget;
public interface IPointerDown : IEventTarget { void PointerDown(PointerEvent e); }
public interface IPointerUp : IEventTarget { void PointerUp(PointerEvent e); }
/// <summary>Pressed and let go over the same object.</summary>
public interface IPointerClick : IEventTarget { void PointerClick(PointerEvent e); }
public interface IPointerEnter : IEventTarget { void PointerEnter(PointerEvent e); }
public interface IPointerExit : IEventTarget { void PointerExit(PointerEvent e); }
/// <summary>Pressed where a drag would move it, whatever else takes the press.</summary>
public interface IDragReady : IEventTarget { void DragReady(PointerEvent e); }
public interface IDragBegin : IEventTarget { void DragBegin(PointerEvent e); }
public interface IDrag : IEventTarget { void Drag(PointerEvent e); }
public interface IDragEnd : IEventTarget { void DragEnd(PointerEvent e); }
/// <summary>Something dragged was let go over it.</summary>
public interface IDrop : IEventTarget { void Drop(PointerEvent e); }
public interface IScroll : IEventTarget { void Scroll(PointerEvent e); }
public interface ISelect : IEventTarget { void Select(); }
public interface IDeselect : IEventTarget { void Deselect(); }
/// <summary>Each frame while it is selected.</summary>
public interface IUpdateSelected : IEventTarget { void UpdateSelected(); }
public interface ISubmit : IEventTarget { void Submit(); }
public interface ICancel : IEventTarget
{
    /// <summary>Whether there is anything to cancel; otherwise the key is left to others.</summary>
    bool CanCancel => true;
    void Cancel();
}
public interface IMove : IEventTarget { void Move(MoveDirection direction); }

/// <summary>A base for components that want to hear of everything: each event has a method to override.</summary>
public abstract class EventTrigger : Script, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit, IDragBegin, IDrag, IDragEnd,
    IDrop, IScroll, ISelect, IDeselect, IUpdateSelected, ISubmit, ICancel, IMove
{
    public virtual void PointerDown(PointerEvent e) { }
    public virtual void PointerUp(PointerEvent e) { }
    public virtual void PointerClick(PointerEvent e) { }
    public virtual void PointerEnter(PointerEvent e) { }
    public virtual void PointerExit(PointerEvent e) { }
    public virtual void DragBegin(PointerEvent e) { }
    public virtual void Drag(PointerEvent e) { }
    public virtual void DragEnd(PointerEvent e) { }
    public virtual void Drop(PointerEvent e) { }
    public virtual void Scroll(PointerEvent e) { }
    public virtual void Select() { }
    public virtual void Deselect() { }
    public virtual void UpdateSelected() { }
    public virtual void Submit() { }
    public virtual void Cancel() { }
    public virtual void Move(MoveDirection direction) { }
}
