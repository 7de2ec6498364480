namespace Vela.Client;

/// <summary>
/// A switch that can refuse to be switched on, show something while it is off too, and tell again what it is already.
/// Tabs, filters and check boxes are made of it.
/// </summary>
public class UIToggle : Toggle
{
    public enum ToggleTransition { None, Fade }

    /// <summary>True refuses.</summary>
    public delegate bool OnValueChangeHandler();

    [Authored] public ToggleTransition toggleTransition { get; set; } = ToggleTransition.Fade;
    /// <summary>Shown while off.</summary>
    [Authored] public UIGraphic?[] graphic2 { get; set { field = value; ShowMarks(instant: true); } } = [];
    /// <summary>Clicks don't switch it: they raise <see cref="onDisableClick"/>.</summary>
    [Authored] public bool disable { get; set; }
    [Authored] public bool UseCustomClickSound { get; set; }
    [Authored] public string CustomClickSound { get; set; } = "";

    public Signal onDisableClick { get; } = new();
    public OnValueChangeHandler? onValueChangeHandler { get; set; }

    bool IsRefused => onValueChangeHandler?.Invoke() == true;

    public void Set(bool value) => Set(value, sendCallback: true);

    /// <summary>Only switching on can be refused.</summary>
    public override void Set(bool value, bool sendCallback)
    {
        if (!value || !IsRefused)
            base.Set(value, sendCallback);
    }

    /// <summary>Changes the group, or with <paramref name="setMemberValue"/> false only takes part in another one for now.</summary>
    public void SetToggleGroup(UIToggleGroup? newGroup, bool setMemberValue)
    {
        if (setMemberValue)
        {
            group = newGroup;
            return;
        }
        group.Alive()?.Remove(this);
        if (IsActive)
            newGroup.Alive()?.Add(this);
    }

    /// <summary>Shows the marks of its state.</summary>
    public void PlayEffect(bool instant)
    {
        Show(graphic, isOn, instant);
        Show(graphic2, !isOn, instant);
    }

    protected override void ShowMarks(bool instant) => PlayEffect(instant || toggleTransition == ToggleTransition.None);

    public void InternalToggle()
    {
        if (IsInteractable)
            isOn = !isOn;
    }

    /// <summary>Switches it on. One that is on tells so again.</summary>
    public void SwitchToggleOn() => Switch(true);
    /// <summary>Switches it off, which can be refused here. One that is off tells so again.</summary>
    public void SwitchToggleOff() => Switch(false);

    void Switch(bool on)
    {
        if (IsRefused)
            return;
        if (isOn == on)
            onValueChanged.Raise(on);
        else
            isOn = on;
    }

    public override void PointerClick(PointerEvent e)
    {
        if (disable)
            onDisableClick.Raise();
        else if (e.button == PointerButton.Left)
            InternalToggle();
    }

    public override void Submit() => InternalToggle();
}
