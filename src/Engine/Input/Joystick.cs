namespace Vela.Engine;

/// <summary>
/// A stick on the screen: its object's graphic takes a finger, and a knob follows that. Found by its object's name.
/// </summary>
public class Joystick : Script, IPointerDown, IDrag, IPointerUp
{
    static readonly List<Joystick> Known = [];

    Vector2 _middle, _ringHome;

    [Authored] public UIRect? knob { get; set; }
    /// <summary>Lies around the knob and comes to where the finger lands.</summary>
    [Authored] public UIRect? ring { get; set; }
    /// <summary>Units from the middle at which the stick is pushed fully.</summary>
    [Authored] public float radius { get; set; } = 70;
    /// <summary>Share of the radius that counts as not pushed.</summary>
    [Authored] public float deadZone { get; set; } = .1f;

    /// <summary>The stick of a name, inactive ones too.</summary>
    public static Joystick? Find(string name)
    {
        foreach (var stick in Known)
            if (stick.name == name)
                return stick;
        return null;
    }

    /// <summary>From -1 to 1 each: right, up.</summary>
    public Vector2 axis { get; private set; }
    /// <summary>Degrees from the right, counter-clockwise, from -180 to 180.</summary>
    public float angle => MathF.Atan2(axis.Y, axis.X) * 180 / MathF.PI;
    /// <summary>The finger that holds it, as <see cref="Touch.fingerId"/> counts, or -1.</summary>
    public int finger { get; private set; } = -1;

    public virtual void PointerDown(PointerEvent e)
    {
        if (finger >= 0 || e.button != PointerButton.Left || !((UIRect)transform).ScreenToLocal(e.position, e.pressCamera, out _middle))
            return;
        finger = e.id;
        if (ring.Alive() is { } r)
            r.localPosition = new(_middle, r.localPosition.Z);
        Push(default);
    }

    public virtual void Drag(PointerEvent e)
    {
        if (e.id == finger && ((UIRect)transform).ScreenToLocal(e.position, e.pressCamera, out var at))
            Push(at - _middle);
    }

    public virtual void PointerUp(PointerEvent e)
    {
        if (e.id == finger)
            EndTouch();
    }

    void Push(Vector2 way)
    {
        var length = way.Length();
        if (length > radius)
            way *= radius / length;
        axis = length < radius * deadZone ? default : way / radius;
        if (knob.Alive() is { } k)
            k.localPosition = new((ring.Alive() is { } r && k.parent == r ? default : _middle) + way, k.localPosition.Z);
    }

    /// <summary>Lets go of the finger; the stick springs back.</summary>
    public void EndTouch()
    {
        finger = -1;
        _middle = _ringHome;
        if (ring.Alive() is { } r)
            r.localPosition = new(_ringHome, r.localPosition.Z);
        Push(default);
    }

    protected override void Created()
    {
        Known.Add(this);
        if (ring.Alive() is { } r)
            _ringHome = new(r.localPosition.X, r.localPosition.Y);
    }

    protected override void Disabled() => EndTouch();
    protected override void Destroyed() => Known.Remove(this);
}
