namespace Vela.Engine;

/// <summary>
/// Shows text, with tags if wished: color, size, b, i, and quad for a gap. Its mesh has four corners for every
/// character of the source, tags included: upper left, upper right, lower right, lower left.
/// </summary>
public class Text : UIGraphic, ILayoutElement
{
    (float Width, float Scale, int Version, Vector2 Size) _measured = (0, 0, -1, default);
    // For each character, where letters have a rim or a shadow.
    readonly List<(Glyph? Letter, Glyph? Rim)> _rims = [];
    int _version;

    [Authored] public virtual string text { get; set { value ??= ""; if (field != value) { field = value; Changed(); } } } = "";
    [Authored] public Font? font { get; set { if (field != value) { field = value; Changed(); } } }
    [Authored] public float fontSize { get; set { if (field != value) { field = value; Changed(); } } } = 24;
    [Authored] public FontStyle fontStyle { get; set { if (field != value) { field = value; Changed(); } } }
    [Authored] public Alignment alignment { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>From line to line, as a share of the usual way.</summary>
    [Authored] public float lineSpacing { get; set { if (field != value) { field = value; Changed(); } } } = 1;
    /// <summary>Whether tags mean something.</summary>
    [Authored] public bool richText { get; set { if (field != value) { field = value; Changed(); } } } = true;
    /// <summary>Breaks lines at the rectangle's width.</summary>
    [Authored] public bool wrap { get; set { if (field != value) { field = value; Changed(); } } } = true;
    /// <summary>Leaves out lines that don't fit the rectangle's height.</summary>
    [Authored] public bool truncate { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>Takes the largest size, between the two below, that fits the rectangle.</summary>
    [Authored] public bool bestFit { get; set { if (field != value) { field = value; Changed(); } } }
    [Authored] public float minSize { get; set { if (field != value) { field = value; Changed(); } } } = 10;
    [Authored] public float maxSize { get; set { if (field != value) { field = value; Changed(); } } } = 40;
    /// <summary>Where lines begin that go on with the one before.</summary>
    [Authored] public float hangingIndent { get; set { if (field != value) { field = value; Changed(); } } }
    /// <summary>A rim around the letters; clear for none.</summary>
    [Authored] public Color outlineColor { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = Color.Clear;
    [Authored] public float outlineWidth { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = 1;
    [Authored] public Color shadowColor { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = Color.Clear;
    [Authored] public Vector2 shadowOffset { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = new(1, -1);

    /// <summary>What colours in tags look like, by <see cref="Color.Packed"/>, where a design needs other ones than its texts name.</summary>
    public static IReadOnlyDictionary<uint, Color> Tones { get; set; } = System.Collections.Frozen.FrozenDictionary<uint, Color>.Empty;

    internal override bool HasPageCoordinates => true;

    Font Letters => font.Alive() ?? Font.Default;

    /// <summary>Glyphs are drawn as large as they appear on the screen.</summary>
    float Scale => canvas?.scaleFactor ?? 1;

    void Changed()
    {
        _version++;
        SetLayoutDirty();
        SetVerticesDirty();
    }

    /// <summary>The size that a text would take here, at most so wide.</summary>
    public Vector2 Measure(string text, float maxWidth = float.PositiveInfinity)
    {
        var scale = Scale;
        var layout = TextLayout.Shared;
        layout.Fill(text, new(Letters, fontSize, fontStyle, richText, lineSpacing, scale, maxWidth, hangingIndent));
        return layout.Size / scale;
    }

    /// <summary>The size of the text itself; layouts ask for it several times in a row.</summary>
    Vector2 MeasureOwn(float width)
    {
        if (_measured.Width != width || _measured.Scale != Scale || _measured.Version != _version)
            _measured = (width, Scale, _version, Measure(text, width));
        return _measured.Size;
    }

    public virtual float minWidth => 0;
    public virtual float minHeight => 0;
    public virtual float preferredWidth => MeasureOwn(float.PositiveInfinity).X;
    public virtual float preferredHeight => MeasureOwn(wrap ? rect.size.X : float.PositiveInfinity).Y;
    public virtual float flexibleWidth => -1;
    public virtual float flexibleHeight => -1;
    public virtual int layoutPriority => 0;

    protected internal override void RectChanged()
    {
        base.RectChanged();
        if (wrap)
            SetLayoutDirty();
    }

    /// <summary>Where a character lies in the glyph texture, to draw more of it, such as underlines.</summary>
    public Rect GlyphArea(char character) => Letters.Set(fontSize * Scale, fontStyle, 0)[character].Place()?.Corners ?? default;

    /// <summary>Where the lines of the text lie, in pixels from the upper left corner: whole ones, so that letters stay crisp.</summary>
    readonly record struct Placing(TextLayout Text, float Scale, Rect Box, float Top, int Lines, Alignment Alignment)
    {
        /// <summary>The pen at the start of a line, on its baseline.</summary>
        public Vector2 PenOf(TextLayout.Line line) => new(
            MathF.Round((Box.Width * Scale - line.Width) * ((int)Alignment % 3) * .5f),
            MathF.Round(Top + line.Top + line.Size * Font.Ascent));

        /// <summary>From pixels to the rectangle's space.</summary>
        public Vector2 ToLocal(float x, float down) => new(Box.Left + x / Scale, Box.Top - down / Scale);
    }

    Placing LayOut(string source)
    {
        var scale = Scale;
        var box = rect.rect;
        var layout = TextLayout.Shared;
        var settings = new TextSettings(Letters, fontSize, fontStyle, richText, lineSpacing, scale, wrap ? box.Width : float.PositiveInfinity, hangingIndent);
        if (bestFit)
            settings = settings with { Size = FittingSize(source, settings, box.Size) };
        layout.Fill(source, settings);
        var lines = layout.Lines.Count;
        var height = layout.Size.Y;
        if (truncate)
            while (lines > 1 && height > box.Height * scale + 1)
            {
                lines--;
                height = layout.Lines[lines - 1].Top + layout.Lines[lines - 1].Size * Font.LineHeight;
            }
        return new(layout, scale, box, MathF.Round((box.Height * scale - height) * ((int)alignment / 3) * .5f), lines, alignment);
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        _rims.Clear();
        var source = text;
        if (source.Length == 0)
            return;
        var placing = LayOut(source);
        for (var n = 0; n < placing.Lines; n++)
        {
            var line = placing.Text.Lines[n];
            var pen = placing.PenOf(line);
            for (var i = line.Start; i < line.End; i++)
                AddCharacter(mesh, placing.Text.Characters[i], pen, placing);
        }
    }

    /// <summary>Where a caret before a character stands: its left edge and the height of the line.</summary>
    internal Rect PlaceOf(int index)
    {
        var placing = LayOut(text);
        var lines = placing.Text.Lines;
        var n = lines.Count - 1;
        while (n > 0 && lines[n].Start > index)
            n--;
        var x = 0f;
        if (index < placing.Text.Count && index < lines[n].End)
            x = placing.Text.Characters[Math.Max(index, 0)].X;
        else if (placing.Text.Count > lines[n].Start)
            x = placing.Text.Characters[placing.Text.Count - 1] is var last ? last.X + last.Advance : 0;
        var pen = placing.PenOf(lines[n]);
        var bottom = placing.ToLocal(pen.X + x, pen.Y + lines[n].Size * (Font.LineHeight - Font.Ascent));
        return new(bottom.X, bottom.Y, 0, lines[n].Size * Font.LineHeight / placing.Scale);
    }

    /// <summary>The place between characters that is nearest to a point.</summary>
    internal int IndexAt(Vector2 local)
    {
        var placing = LayOut(text);
        var lines = placing.Text.Lines;
        var n = 0;
        while (n < lines.Count - 1 && local.Y < placing.ToLocal(0, placing.PenOf(lines[n]).Y + lines[n].Size * (Font.LineHeight - Font.Ascent)).Y)
            n++;
        var x = (local.X - placing.Box.Left) * placing.Scale - placing.PenOf(lines[n]).X;
        var i = lines[n].Start;
        while (i < lines[n].End && placing.Text.Characters[i] is var c && c.Kind != TextLayout.Kind.NewLine && c.X + c.Advance / 2 < x)
            i++;
        return i;
    }

    float FittingSize(string source, TextSettings settings, Vector2 room)
    {
        var (low, high) = ((int)minSize, (int)maxSize);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            TextLayout.Shared.Fill(source, settings with { Size = middle });
            var size = TextLayout.Shared.Size / settings.Scale;
            if (size.X <= room.X + .5f && size.Y <= room.Y + .5f) low = middle;
            else high = middle - 1;
        }
        return low;
    }

    void AddCharacter(GraphicMesh mesh, in TextLayout.Character c, Vector2 pen, in Placing placing)
    {
        var scale = placing.Scale;
        var (left, bottom, width, height) = (0f, 0f, 0f, 0f);
        Rect uv = default;
        if (c is { Kind: TextLayout.Kind.Glyph, Glyph: { } g })
        {
            (left, bottom, width, height) = (g.Left, g.Bottom, g.Width, g.Height);
            uv = g.Place()?.Corners ?? default;
        }
        else if (c.Kind == TextLayout.Kind.Gap)
            (width, height) = (c.Advance, c.Look.Size * scale);
        var min = placing.ToLocal(pen.X + c.X + left, pen.Y - bottom);
        var max = min + new Vector2(width, height) / scale;
        var paint = !c.Look.HasColor ? color : c.Look.Color.WithAlpha(c.Look.Color.A * color.A);
        if (c.Kind == TextLayout.Kind.Gap)
            paint = Color.Clear;
        WriteLetter(mesh.AddQuad(), min, max, paint, uv);
        if (HasRims)
            _rims.Add((c.Glyph, c.Glyph is not { } letter || outlineColor.A == 0 ? c.Glyph : Letters.Set(c.Look.Size * scale, c.Look.Style, outlineWidth * scale)[letter.Character]));
    }

    bool HasRims => outlineColor.A > 0 && outlineWidth > 0 || shadowColor.A > 0;

    protected override void BuildBelow(ReadOnlySpan<GraphicVertex> letters, GraphicMesh below)
    {
        if (!HasRims)
            return;
        var scale = Scale;
        if (shadowColor.A > 0)
            AddRims(letters, below, shadowColor, shadowOffset, scale);
        if (outlineColor.A > 0)
            AddRims(letters, below, outlineColor, default, scale);
    }

    /// <summary>Lays wider glyphs under the letters, wherever effects have moved these.</summary>
    void AddRims(ReadOnlySpan<GraphicVertex> letters, GraphicMesh below, Color paint, Vector2 offset, float scale)
    {
        for (var i = 0; i < _rims.Count && i * 4 < letters.Length; i++)
        {
            var (letter, rim) = _rims[i];
            if (letter is null || rim is null || rim.Width == 0)
                continue;
            ref readonly var corner = ref letters[i * 4 + 3];
            var min = new Vector2(corner.position.X, corner.position.Y) + offset + new Vector2(rim.Left - letter.Left, rim.Bottom - letter.Bottom) / scale;
            var max = min + new Vector2(rim.Width, rim.Height) / scale;
            WriteLetter(below.AddQuad(), min, max, paint.WithAlpha(paint.A * corner.color.A), rim.Place()?.Corners ?? default);
        }
    }

    static void WriteLetter(Span<GraphicVertex> quad, Vector2 min, Vector2 max, Color paint, Rect uv)
    {
        quad[0] = new() { position = new(min.X, max.Y, 0), color = paint, uv0 = new(uv.Left, uv.Top) };
        quad[1] = new() { position = new(max, 0), color = paint, uv0 = new(uv.Right, uv.Top) };
        quad[2] = new() { position = new(max.X, min.Y, 0), color = paint, uv0 = new(uv.Right, uv.Bottom) };
        quad[3] = new() { position = new(min, 0), color = paint, uv0 = new(uv.Left, uv.Bottom) };
    }
}
