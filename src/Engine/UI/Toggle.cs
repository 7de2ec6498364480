/*
 * Keeps an on/off value, shows it by fading marks, and lets a group hold its toggles to one at a
 * time. Clicks go through Submit to isOn, and that and SetIsOnSilently end in Set, which applies
 * the group's rule, updates the marks and then raises the signal. SwitchOthersOff calls back into
 * Set on the other members. A toggle is in its group's list only while active: Enabled adds it,
 * Disabled takes it out.
 */
namespace Vela.Engine;

/// <summary>On or off.</summary>
public class Toggle : Selectable, IPointerClick, ISubmit
{
    bool _isOn;

    [Authored] public virtual bool isOn { get => _isOn; set => Set(value, tell: true); }
    /// <summary>Shown while on.</summary>
    [Authored] public UIGraphic?[] graphic { get; set { field = value; ShowMarks(instant: true); } } = [];

    [Authored]
    public ToggleGroup? group
    {
        get;
        set
        {
            if (field == value)
                return;
            field.Alive()?.Remove(this);
            field = value;
            // Must come before switching others off: they ask AnyOn whether they may go off, and
            // it finds this toggle only as a member.
            Join();
            if (_isOn && IsActive && field.Alive() is { } g)
                g.SwitchOthersOff(this, tell: true);
        }
    }

    public Signal<bool> onValueChanged { get; } = new();

    public void SetIsOnSilently(bool value) => Set(value, tell: false);

    public virtual void Set(bool value, bool tell)
    {
        if (_isOn == value)
            return;
        // Stored before the group is asked, since AnyOn reads it: a toggle going on lets the
        // others go off, and one going off no longer counts itself.
        _isOn = value;
        if (IsActive && group.Alive() is { } g)
        {
            _isOn |= !g.allowSwitchOff && !g.AnyOn; // the last one stays on
            if (_isOn)
                g.SwitchOthersOff(this, tell);
        }
        ShowMarks(instant: false);
        // Others switched off by this change have raised their signals by now.
        if (tell && IsAttached)
            onValueChanged.Raise(_isOn);
    }

    protected virtual void ShowMarks(bool instant) => Show(graphic, _isOn, instant);

    /// <summary>What lies on a control fades with it: marks that are hidden stay so.</summary>
    protected override void ShowState(SelectionState shown, bool instant)
    {
        base.ShowState(shown, instant);
        ShowMarks(instant);
    }

    protected void Show(UIGraphic?[] marks, bool shown, bool instant)
    {
        // Marks of an inactive toggle take their final alpha at once.
        foreach (var mark in marks)
            mark.Alive()?.FadeAlpha(shown ? 1 : 0, instant || !IsActive ? 0 : .1f);
    }

    void Join()
    {
        if (IsActive)
            group.Alive()?.Add(this);
    }

    protected override void Enabled()
    {
        base.Enabled();
        Join();
        ShowMarks(instant: true);
    }

    protected override void Disabled()
    {
        group.Alive()?.Remove(this);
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

/// <summary>Switching one of its toggles on switches the others off. Only active ones belong to it.</summary>
public class ToggleGroup : Script
{
    readonly List<Toggle> _members = [];

    /// <summary>Whether the one that is on may be switched off.</summary>
    [Authored] public bool allowSwitchOff { get; set; }

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<Toggle> Members => _members;
    public bool AnyOn => _members.Exists(static t => t.isOn);

    public void Add(Toggle toggle)
    {
        // Join runs both on enabling and on a change of group, so a toggle may come twice.
        if (!_members.Contains(toggle))
            _members.Add(toggle);
    }

    public void Remove(Toggle toggle) => _members.Remove(toggle);

    public void SwitchOthersOff(Toggle one, bool tell)
    {
        // Goes over a copy, because listeners may enable, disable or regroup toggles, and changing
        // a list during foreach throws.
        foreach (var toggle in _members.ToArray())
            if (toggle != one && toggle.isOn)
            {
                if (tell) toggle.isOn = false;
                else toggle.SetIsOnSilently(false);
            }
    }
}
