namespace Vela.Client;

/// <summary>Of its switches one is on: the others go off. They belong to it while they are active, in the order in which they came.</summary>
public class UIToggleGroup : ToggleGroup
{
    public void RegisterToggle(UIToggle toggle) => Add(toggle);
    public void UnregisterToggle(UIToggle toggle) => Remove(toggle);

    /// <summary>Switches the others off.</summary>
    public void NotifyToggleOn(UIToggle? toggle)
    {
        if (toggle == null || !Members.Contains(toggle))
            throw new ArgumentException($"UIToggle {toggle.Alive()?.name} is not part of UIToggleGroup {name}");
        SwitchOthersOff(toggle, tell: true);
    }

    public bool AnyTogglesOn() => AnyOn;
    public IEnumerable<UIToggle> ActiveToggles() => Members.OfType<UIToggle>().Where(static t => t.isOn);

    public void SetAllTogglesOff()
    {
        var before = allowSwitchOff;
        allowSwitchOff = true;
        foreach (var toggle in Members.ToArray())
            toggle.isOn = false;
        allowSwitchOff = before;
    }

    /// <summary>
    /// The switch that is on, which tells so again; or else the one at an index, which is switched on. Beyond the last one it is
    /// the first, as it was.
    /// </summary>
    public UIToggle? GetToggleOn(int index)
    {
        var toggles = Members.OfType<UIToggle>().ToArray();
        if (Array.Find(toggles, static t => t.isOn) is { } on)
        {
            on.onValueChanged.Raise(true);
            return on;
        }
        if (index < 0 || index >= toggles.Length)
            return toggles.FirstOrDefault();
        toggles[index].isOn = true;
        return toggles[index];
    }
}
