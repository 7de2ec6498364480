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
}
