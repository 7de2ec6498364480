namespace Vela.Client;

/// <summary>Shows one text after another, such as dots that become more.</summary>
public class TextAni : Script
{
    int _next;
    double _changed;

    /// <summary>Real seconds; 0 never changes.</summary>
    [Authored] public float timeInterval { get; set; }
    /// <summary>Keys of common texts.</summary>
    [Authored] public string[] strs { get; set; } = [];

    protected override void Frame()
    {
        if (timeInterval == 0 || Clock.RealTime - _changed <= timeInterval)
            return;
        RefreshText();
        _changed = Clock.RealTime;
    }

    public void RefreshText()
    {
        if (strs.Length == 0)
            return;
        if (Get<UIText>() is { } text)
            text.text = Local(strs[_next]);
        _next = (_next + 1) % strs.Length;
    }
}
