namespace Vela.Engine;

[Flags]
public enum FontStyle { Normal, Bold, Italic, BoldItalic }

/// <summary>Letters by a family that the system has. What a family lacks, such as Chinese, comes from others.</summary>
public class Font : Asset
{
    public static Font Default { get; } = new();

    /// <summary>Raised after glyphs have moved in their texture; texts follow by themselves.</summary>
    public static Signal<Font> TextureRebuilt { get; } = new();

    [Authored] public string family { get; set; } = "";

    /// <summary>How far a character moves on, in units of the canvas.</summary>
    public float Advance(char character, float size, FontStyle style = FontStyle.Normal) => 0;
}

/// <summary>
/// Shows text, with tags if wished: colour, size, b, i, url and quad. Its mesh has four corners for every character
/// of the source, tags included.
/// </summary>
public class Text : UIGraphic, ILayoutElement
{
    [Authored] public virtual string text { get; set { value ??= ""; if (field != value) { field = value; SetAllDirty(); } } } = "";
    [Authored] public Font? font { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    [Authored] public float fontSize { get; set { if (field != value) { field = value; SetAllDirty(); } } } = 24;
    [Authored] public FontStyle fontStyle { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    [Authored] public Alignment alignment { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    [Authored] public float lineSpacing { get; set { if (field != value) { field = value; SetAllDirty(); } } } = 1;
    /// <summary>Whether tags mean something.</summary>
    [Authored] public bool richText { get; set { if (field != value) { field = value; SetAllDirty(); } } } = true;
    /// <summary>Breaks lines at the rectangle's width.</summary>
    [Authored] public bool wrap { get; set { if (field != value) { field = value; SetAllDirty(); } } } = true;
    /// <summary>Leaves out lines below the rectangle.</summary>
    [Authored] public bool truncate { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    /// <summary>Takes the largest size, between the two below, that fits the rectangle.</summary>
    [Authored] public bool bestFit { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    [Authored] public float minSize { get; set { if (field != value) { field = value; SetAllDirty(); } } } = 10;
    [Authored] public float maxSize { get; set { if (field != value) { field = value; SetAllDirty(); } } } = 40;
    /// <summary>A rim around the letters; clear for none.</summary>
    [Authored] public Color outlineColor { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = Color.Clear;
    [Authored] public float outlineWidth { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = 1;
    [Authored] public Color shadowColor { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = Color.Clear;
    [Authored] public Vector2 shadowOffset { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = new(1, -1);

    /// <summary>Raised with the address when a link is clicked.</summary>
    public Signal<string> onLink { get; } = new();

    /// <summary>The size that a text would take here, at most so wide.</summary>
    public Vector2 Measure(string text, float maxWidth = float.PositiveInfinity) => default;

    public virtual float minWidth => 0;
    public virtual float minHeight => 0;
    public virtual float preferredWidth => Measure(text).X;
    public virtual float preferredHeight => Measure(text, rect.size.X).Y;
    public virtual float flexibleWidth => -1;
    public virtual float flexibleHeight => -1;
    public virtual int layoutPriority => 0;
}
