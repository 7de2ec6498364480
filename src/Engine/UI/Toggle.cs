namespace Vela.Engine;

/// <summary>On or off.</summary>
public class Toggle : Selectable, IPointerClick, ISubmit
{
    bool _isOn;

    [Authored] public virtual bool isOn { get => _isOn; set => Set(value, tell: true); }
    /// <summary>Shown while on.</summary>
    [Authored] public UIGraphic? graphic { get; set { field = value; ShowMark(instant: true); } }

    [Authored]
    public ToggleGroup? group
    {
        get;
        set
        {
            field.Alive()?.Members.Remove(this);
            field = value;
            Join();
        }
    }

    public Signal<bool> onValueChanged { get; } = new();

    public void SetIsOnSilently(bool value) => Set(value, tell: false);

    void Set(bool value, bool tell)
    {
        if (_isOn == value)
            return;
        _isOn = value;
        if (IsActive && group.Alive() is { } g)
        {
            if (_isOn) g.SwitchOthersOff(this, tell);
            else if (!g.allowSwitchOff && !g.AnyOn) _isOn = true; // the last one stays on
        }
        ShowMark(instant: false);
        if (tell && IsAttached)
            onValueChanged.Raise(_isOn);
    }

    void ShowMark(bool instant) => graphic.Alive()?.FadeAlpha(_isOn ? 1 : 0, instant || !IsActive ? 0 : .1f);

    void Join()
    {
        if (!IsActive || group.Alive() is not { } g || g.Members.Contains(this))
            return;
        g.Members.Add(this);
        if (_isOn)
            g.SwitchOthersOff(this, tell: true);
    }

    protected override void Enabled()
    {
        base.Enabled();
        Join();
        ShowMark(instant: true);
    }

    protected override void Disabled()
    {
        group.Alive()?.Members.Remove(this);
        base.Disabled();
    }

    public virtual void PointerClick(PointerEvent e)
    {
        if (e.button == PointerButton.Left)
            Submit();
    }

    public virtual void Submit()
    {
        if (IsInteractable)
            isOn = !isOn;
    }
}

/// <summary>Of its active toggles at most one is on.</summary>
public class ToggleGroup : Script
{
    internal readonly List<Toggle> Members = [];

    /// <summary>Whether the one that is on may be switched off.</summary>
    [Authored] public bool allowSwitchOff { get; set; }

    public bool AnyOn => Members.Exists(static t => t.isOn);

    internal void SwitchOthersOff(Toggle one, bool tell)
    {
        foreach (var toggle in Members.ToArray())
            if (toggle != one && toggle.isOn)
            {
                if (tell) toggle.isOn = false;
                else toggle.SetIsOnSilently(false);
            }
    }
}
