namespace Vela.Engine;

/// <summary>On or off.</summary>
public class Toggle : Selectable, IPointerClick, ISubmit
{
    [Authored] public virtual bool isOn { get; set; }
    /// <summary>Shown while on.</summary>
    [Authored] public UIGraphic? graphic { get; set; }
    [Authored] public ToggleGroup? group { get; set; }
    public Signal<bool> onValueChanged { get; } = new();

    public void SetIsOnSilently(bool value) => isOn = value;

    public virtual void PointerClick(PointerEvent e) { }
    public virtual void Submit() { }
}

/// <summary>Of its toggles at most one is on.</summary>
public class ToggleGroup : Script
{
    /// <summary>Whether the one that is on may be switched off.</summary>
    [Authored] public bool allowSwitchOff { get; set; }
}
