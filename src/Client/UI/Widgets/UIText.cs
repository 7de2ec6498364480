using System.Collections.Frozen;

namespace Vela.Client;

/// <summary>The client's own text. Layouts may give it a key of their texts instead of a text.</summary>
public class UIText : Text
{
    /// <summary>Full red, blue or purple can't be read on our dark panels, and full green shouts.</summary>
    static UIText() => Tones = new (string Named, string Shown)[]
    {
        ("#FF0000", "#FF7463"), ("#FF0005", "#FF7463"), ("#0036FF", "#7FAAFF"), ("#0871FE", "#5AA2FF"), ("#9B20D0", "#C77BF2"), ("#00FF00", "#6FE27C"), ("#777777", "#9CA2AC"),
        ("#00D734", "#79C77D"), ("#3F4747", "#9BA6BC"), ("#1E3D7C", "#8FB0EE"), ("#33FF00", "#6FE27C"), ("#FF2C2C", "#FF7463"),
    }.ToFrozenDictionary(static tone => Of(tone.Named).Packed, static tone => Of(tone.Shown));

    static Color Of(string text) => Color.TryParse(text, out var color) ? color : Color.White;

    public delegate string OnQueryString(string key);
    public delegate void OnRegistCallBack(UIText text);
    public delegate void OnUnRegistCallBack(UIText text);

    /// <summary>Finds the text of a key, and gives back what is none.</summary>
    public static OnQueryString? moQuery { get; set; }
    /// <summary>Told of every text that comes into play, and of those that go.</summary>
    public static OnRegistCallBack? registCallBack { get; set; }
    public static OnUnRegistCallBack? unRegistCallBack { get; set; }

    [Authored] public string m_UIString { get; set; } = "";
    /// <summary>Whether what it is given is looked up too.</summary>
    [Authored] public bool bTransferred { get; set; }

    public override string text
    {
        get => base.text;
        set => base.text = bTransferred && !string.IsNullOrEmpty(value) && value != base.text && moQuery is { } query ? query(value) : value;
    }

    protected override void Enabled()
    {
        if (bTransferred && m_UIString.Length > 0 && moQuery is { } query)
        {
            base.text = query(m_UIString);
            if (ReferenceEquals(base.text, m_UIString)) // a text of the table may be equal to its key, but not the same
                Missing.Report($"[Text] layouts have no text {m_UIString} (asked for by {name})");
        }
        registCallBack?.Invoke(this);
        base.Enabled();
    }

    protected override void Disabled()
    {
        unRegistCallBack?.Invoke(this);
        base.Disabled();
    }
}
