namespace Vela.Client;

/// <summary>How many? One less, one more, the least, the most, or any number on a pad of digits: the element <c>howMany</c>.</summary>
public sealed class HowMany : UIBase
{
    Action<int>? _changed, _refused;

    [Authored] public Button? least { get; set; }
    [Authored] public Button? less { get; set; }
    [Authored] public Button? entry { get; set; }
    [Authored] public Text? number { get; set; }
    [Authored] public Button? more { get; set; }
    [Authored] public Button? most { get; set; }

    public int Value { get; private set; }
    public int Least { get; private set; }
    public int Most { get; private set; }

    /// <param name="changed">Hears the number at once and whenever it changes, to write what it costs.</param>
    /// <param name="refused">Hears a number beyond the most, to say why not so many.</param>
    public void Begin(int least, int most, int value, Action<int> changed, Action<int>? refused = null)
    {
        (_changed, _refused) = (changed, refused);
        SetRange(least, most);
        Set(value);
    }

    /// <summary>The player has more or less now; the number stays within the new bounds.</summary>
    public void SetRange(int least, int most)
    {
        (Least, Most) = (least, Math.Max(least, most));
        if (Value != Math.Clamp(Value, Least, Most))
            Set(Value);
    }

    public void Set(long value)
    {
        if (value > Most)
            _refused?.Invoke(int.CreateSaturating(value));
        Value = (int)Math.Clamp(value, Least, Most);
        number!.text = Value.ToString();
        less!.ShowReady(Value > Least);
        least!.ShowReady(Value > Least);
        more!.ShowReady(Value < Most);
        most!.ShowReady(Value < Most);
        _changed?.Invoke(Value);
    }

    protected override void Created()
    {
        BindButton(least, () => Set(Least), ButtonAniType.none);
        BindButton(less, () => Set(Value - 1), ButtonAniType.none);
        BindButton(more, () => Set(Value + 1L), ButtonAniType.none);
        BindButton(most, () => Set(Most), ButtonAniType.none);
        BindButton(entry, () => NumInputPanel.ShowInputPanel(Least, Most, Value, Set));
    }
}
