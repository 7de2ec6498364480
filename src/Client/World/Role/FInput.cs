/*
 * Turns clicks on interface buttons into key presses that last one frame: a KeyBinding's click
 * adds its keyCode to a set, GetKeyDown looks there, and LateFrame empties it. Bindings reach
 * FInput through the static ins, which Created sets; while that is missing, registrations and
 * clicks are dropped, not queued.
 */
namespace Vela.Client;

/// <summary>Keys that buttons of the interface stand for.</summary>
public enum UIKeyCode { None, Button1 = 30, Button2, Button3 }

public enum UIAction { PressAndClick, Select }

/// <summary>Tells which of those keys went down in this frame.</summary>
[RunOrder(1000)]
public sealed class FInput : Script
{
    readonly Dictionary<UIKeyCode, KeyBinding> _bound = [];
    readonly HashSet<UIKeyCode> _pressed = [];

    public static FInput? ins { get; private set; }

    protected override void Created() => ins = this;

    /// <summary>
    /// One button for each key: a later one with the same keyCode takes the earlier one's place.
    /// </summary>
    public void OnKeyBinding(KeyBinding button) => _bound[button.keyCode] = button;
    public void OnKeyRemove(KeyBinding button) => _bound.Remove(button.keyCode);
    public void OnKeyDown(UIKeyCode key) => _pressed.Add(key);
    public bool GetKeyDown(UIKeyCode key) => _pressed.Contains(key);
    public void Reset() => _pressed.Clear();

    protected override void LateFrame() => Reset();
}

/// <summary>Makes a button one of the keys.</summary>
public sealed class KeyBinding : Script, IPointerClick
{
    [Authored] public UIKeyCode keyCode { get; set; }
    [Authored] public UIAction action { get; set; }

    protected override void FirstFrame() => FInput.ins.Alive()?.OnKeyBinding(this);

    public void PointerClick(PointerEvent e)
    {
        if (action == UIAction.PressAndClick)
            FInput.ins.Alive()?.OnKeyDown(keyCode);
    }
}
