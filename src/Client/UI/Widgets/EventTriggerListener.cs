namespace Vela.Client;

/// <summary>Hands what pointers do to an object on to whoever wants to hear it. In a list it leaves drags and the wheel to that.</summary>
public class EventTriggerListener : EventTrigger
{
    public delegate void CallDelegate(SceneObject go, PointerEvent? e);

    public CallDelegate? onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect, onDrag;

    /// <summary>The listener of an object, switched on.</summary>
    public static EventTriggerListener RegisterListener(SceneObject go)
    {
        var listener = go.GetOrAdd<EventTriggerListener>();
        listener.enabled = true;
        return listener;
    }

    /// <summary>It hears nothing until it is registered again.</summary>
    public static void UnregisterListener(SceneObject go)
    {
        if (go.Get<EventTriggerListener>() is { } listener)
            listener.enabled = false;
    }

    public override void PointerClick(PointerEvent e) => onClick?.Invoke(sceneObject, e);
    public override void PointerDown(PointerEvent e) => onDown?.Invoke(sceneObject, e);
    public override void PointerEnter(PointerEvent e) => onEnter?.Invoke(sceneObject, e);
    public override void PointerExit(PointerEvent e) => onExit?.Invoke(sceneObject, e);
    public override void PointerUp(PointerEvent e) => onUp?.Invoke(sceneObject, e);
    public override void Drag(PointerEvent e) => onDrag?.Invoke(sceneObject, e);

    public override void DragBegin(PointerEvent e)
    {
        if (onDrag is null)
            UIEvents.HandOver(e, UIEvents.TakerOf<IDrag>(Above));
    }

    public override void Scroll(PointerEvent e) => UIEvents.RaiseUpward<IScroll, PointerEvent>(Above, e, static (t, p) => t.Scroll(p));

    SceneObject? Above => transform.parent.Alive()?.sceneObject;

    public override void Select() => onSelect?.Invoke(sceneObject, null);
    public override void UpdateSelected() => onUpdateSelect?.Invoke(sceneObject, null);
}
