namespace Vela.Client;

/// <summary>A switch that can refuse to be switched on.</summary>
public class UIToggle : Toggle
{
    /// <summary>True refuses.</summary>
    public delegate bool OnValueChangeHandler();

    public OnValueChangeHandler? onValueChangeHandler { get; set; }

    public override bool isOn
    {
        get => base.isOn;
        set
        {
            if (!value || onValueChangeHandler?.Invoke() != true)
                base.isOn = value;
        }
    }

    /// <summary>Switches it on or off; where it is so already, its listeners hear that again.</summary>
    public void SwitchToggleOn() => Switch(true);
    /// <inheritdoc cref="SwitchToggleOn"/>
    public void SwitchToggleOff() => Switch(false);

    void Switch(bool on)
    {
        if (onValueChangeHandler?.Invoke() == true)
            return;
        if (base.isOn == on)
            onValueChanged.Raise(on);
        else
            base.isOn = on;
    }
}
