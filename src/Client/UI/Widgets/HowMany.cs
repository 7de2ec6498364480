namespace Vela.Client;

/// <summary>How many? One less, one more, the least, the most, or any number: the element <c>howMany</c>. Where there is little room, it can do without some of its buttons.</summary>
public sealed class HowMany : UIBase
{
    Action<int>? _changed;
    Action<long>? _refused;
    int? _typedLeast;
    int _typedMost;

    [Authored] public Button? least { get; set; }
    [Authored] public Button? less { get; set; }
    /// <summary>A field to type in, or a button that opens the pad of digits.</summary>
    [Authored] public Selectable? entry { get; set; }
    [Authored] public Button? more { get; set; }
    [Authored] public Button? most { get; set; }
    /// <summary>By how much the outer buttons change the number; with 0 they go all the way.</summary>
    [Authored] public int leap { get; set; }

    public int Value { get; private set; }
    public int Least { get; private set; }
    public int Most { get; private set; }

    /// <param name="changed">Hears the number now and whenever it changes, to write what it costs.</param>
    /// <param name="refused">Hears a number beyond the most, to say why not so many.</param>
    /// <param name="typedMost">The most that the pad of digits takes, where the player is told why it can't be so many.</param>
    /// <param name="typedLeast">The least that it takes, where the player is told why it can't be so few.</param>
    public void Begin(int least, int most, int value, Action<int>? changed = null, Action<long>? refused = null, int typedMost = 0, int? typedLeast = null)
    {
        (_changed, _refused, _typedMost, _typedLeast) = (changed, null, typedMost, typedLeast);
        (Least, Most, Value) = (least, Math.Max(least, most), int.MinValue);
        Set(value);
        _refused = refused;
    }

    /// <summary>There is more or less to choose from now. The number stays, as far as it can.</summary>
    public void SetRange(int least, int most)
    {
        (Least, Most) = (least, Math.Max(least, most));
        Show(Math.Clamp(Value, Least, Most));
    }

    public void Set(long value)
    {
        if (!this.IsAlive())
            return; // the pad of digits is still there
        if (value > Most)
            _refused?.Invoke(value);
        Show((int)Math.Clamp(value, Least, Most));
    }

    void Show(int value)
    {
        var isNew = Value != value;
        Value = value;
        if (entry.Alive() is InputField field)
            field.text = value.ToString();
        else
            entry!.GetInChildren<Text>(inactive: true)!.text = value.ToString();
        foreach (var (button, helps) in new[] { (least, value > Least), (less, value > Least), (more, value < Most), (most, value < Most) })
            button.Alive()?.ShowReady(helps);
        if (isNew)
            _changed?.Invoke(value);
    }

    protected override void Created()
    {
        BindButton(least, () => Set(leap > 0 ? Value - leap : Least), ButtonAniType.none);
        BindButton(less, () => Set(Value - 1), ButtonAniType.none);
        BindButton(more, () => Set(Value + 1L), ButtonAniType.none);
        BindButton(most, () => Set(leap > 0 ? (long)Value + leap : Most), ButtonAniType.none);
        if (entry.Alive() is InputField field)
            field.onEndEdit.Add(typed => Set(long.TryParse(typed, out var number) ? number : Least));
        else
            BindButton(entry.Alive() as Button, () => NumInputPanel.ShowInputPanel(_typedLeast ?? Least, _typedMost > 0 ? _typedMost : Most, Value, Type));
    }

    void Type(long value)
    {
        if (value < Least && value >= _typedLeast && this.IsAlive())
            Show((int)value);
        else
            Set(value);
    }
}
