namespace Vela.Engine;

/// <summary>A stick on the screen: an area that takes a finger, and a knob that follows it. Found by its object's name.</summary>
public class Joystick : Script, IPointerDown, IDrag, IPointerUp
{
    [Authored] public UIRect? knob { get; set; }
    /// <summary>The ring around the knob; it comes to where the finger lands.</summary>
    [Authored] public UIRect? ring { get; set; }
    /// <summary>Units from the middle at which the stick is pushed fully.</summary>
    [Authored] public float radius { get; set; } = 70;
    /// <summary>Share of the radius that counts as not pushed.</summary>
    [Authored] public float deadZone { get; set; } = .1f;

    public static Joystick? Find(string name) => null;

    /// <summary>From -1 to 1 each.</summary>
    public Vector2 axis { get; private set; }
    /// <summary>Degrees from the right, counter-clockwise, from -180 to 180.</summary>
    public float angle => MathF.Atan2(axis.Y, axis.X) * 180 / MathF.PI;
    /// <summary>The finger that holds it, or -1.</summary>
    public int finger { get; private set; } = -1;

    /// <summary>Lets go of the finger.</summary>
    public void EndTouch() { }

    public virtual void PointerDown(PointerEvent e) { }
    public virtual void Drag(PointerEvent e) { }
    public virtual void PointerUp(PointerEvent e) { }
}
