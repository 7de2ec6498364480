namespace Vela.Client;

/// <summary>Dragging over its element turns a model.</summary>
public class SpinWithMouse : Script, IPointerDown, IPointerUp, IDrag
{
    const float ShortPress = .5f;

    double _pressed;

    public Transform? Target { get; set; }
    /// <summary>Degrees for each pixel across.</summary>
    [Authored] public float Speed { get; set; } = .7f;
    /// <summary>Used by the screen that creates roles.</summary>
    public bool BCreateRole { get; set; }

    /// <summary>The model was turned by a drag so far.</summary>
    public Action<Vector2>? onDrag { get; set; }
    /// <summary>It was only touched.</summary>
    public Action? onPress { get; set; }

    public void PointerDown(PointerEvent e) => _pressed = Clock.RealTime;

    public void PointerUp(PointerEvent e)
    {
        if (Clock.RealTime - _pressed < ShortPress)
            onPress?.Invoke();
    }

    public void Drag(PointerEvent e)
    {
        // A figure that shows off is not disturbed.
        if (Target.Alive() is not { } target || target.sceneObject.GetInChildren<Animator>() is { } figure && figure.GetState().Tag == "SpeAttackTag")
            return;
        target.rotation = Rotation.FromEuler(0, -e.delta.X * Speed, 0) * target.rotation;
        onDrag?.Invoke(e.delta);
    }

    protected override void Destroyed() => (onDrag, onPress) = (null, null);
}
