using SkiaSharp;

namespace Vela.Engine;

[Flags]
public enum FontStyle { Normal, Bold, Italic, BoldItalic }

/// <summary>
/// Letters of a family that the system has. What it lacks, such as Chinese, comes from others of the system, so every
/// character draws everywhere.
/// </summary>
public class Font : Asset
{
    /// <summary>Chinese and Latin letters of one design, to which the layouts are made.</summary>
    const string UsualFamily = "Noto Sans CJK SC";
    /// <summary>Where it is missing, the nearest of these without serifs: first those that have Chinese letters, too.</summary>
    static readonly string[] Nearest =
        ["Noto Sans SC", "Source Han Sans SC", "Source Han Sans CN", "Noto Sans CJK JP", "Microsoft YaHei", "PingFang SC", "WenQuanYi Micro Hei", "WenQuanYi Zen Hei", "Noto Sans", "Open Sans", "Arial", "Liberation Sans", "DejaVu Sans"];

    /// <summary>Line height and the part of it above the baseline, for each unit of size: the same for all fonts, so that layouts are.</summary>
    internal const float LineHeight = 1.2f, Ascent = .98f;

    // Styles are numbers here: code that was compiled ahead makes an object of each to compare it.
    readonly Dictionary<(int Size, int Style, int Outline), GlyphSet> _sets = [];
    readonly Dictionary<(int Character, int Style), SKTypeface> _others = [];
    readonly SKTypeface?[] _faces = new SKTypeface?[4];

    public static Font Default { get; } = new();

    /// <summary>Raised after glyphs have moved in their texture; texts follow by themselves.</summary>
    public static Signal<Font> TextureRebuilt { get; } = new();

    /// <summary>A family of the system; empty for the usual one.</summary>
    [Authored] public string family { get; set; } = "";

    /// <summary>Opens the usual family, for which all fonts of the system are looked through: any thread may do so before the first text.</summary>
    public static void GetReady()
    {
        using var letters = new SKFont(Default.Face(FontStyle.Normal));
        letters.MeasureText("a");
    }

    /// <summary>How far a character moves the next one on.</summary>
    public float Advance(char character, float size, FontStyle style = FontStyle.Normal) => Set(size, style, 0)[character].Advance;

    internal GlyphSet Set(float size, FontStyle style, float outline)
    {
        var key = (Math.Clamp((int)MathF.Round(size), 1, 256), (int)style, (int)MathF.Round(outline * 4));
        if (!_sets.TryGetValue(key, out var set))
            _sets[key] = set = new(this, key.Item1, style, key.Item3 / 4f);
        return set;
    }

    /// <summary>The face that has a character: the font's own, or another of the system.</summary>
    internal SKTypeface FaceFor(int character, FontStyle style)
    {
        var own = Face(style);
        if (Has(own, character))
            return own;
        if (!_others.TryGetValue((character, (int)style), out var other))
            _others[(character, (int)style)] = other = FromNearest(character, style) ?? SKFontManager.Default.MatchCharacter(null, StyleOf(style), ["zh-Hans"], character) ?? own;
        return other;
    }

    SKTypeface Face(FontStyle style) => _faces[(int)style] ??= SKFontManager.Default.MatchFamily(family.Length > 0 ? family : UsualFamily, StyleOf(style))
        ?? FromNearest('a', style)
        ?? SKFontManager.Default.MatchFamily(null, StyleOf(style))
        ?? SKTypeface.Default;

    static bool Has(SKTypeface face, int character)
    {
        using var letters = new SKFont(face);
        return letters.ContainsGlyph(character);
    }

    static SKTypeface? FromNearest(int character, FontStyle style)
    {
        foreach (var name in Nearest)
            if (SKFontManager.Default.MatchFamily(name, StyleOf(style)) is { } face && Has(face, character))
                return face;
        return null;
    }

    /// <summary>What to tell who doesn't have it; nothing where it is installed.</summary>
    public static string? Lacks => SKFontManager.Default.FontFamilies.Contains(UsualFamily) ? null
        : $"The font {UsualFamily} is missing. Texts stand in another one, and some may not fit their places.";

    static SKFontStyle StyleOf(FontStyle style) => style switch
    {
        FontStyle.Bold => SKFontStyle.Bold,
        FontStyle.Italic => SKFontStyle.Italic,
        FontStyle.BoldItalic => SKFontStyle.BoldItalic,
        _ => SKFontStyle.Normal,
    };
}

/// <summary>A character in one size and style. Measures are pixels from the pen on the baseline, y upward.</summary>
sealed class Glyph(GlyphSet set, int character, SKTypeface face, ushort number)
{
    public readonly int Character = character;
    public readonly SKTypeface Face = face;
    public readonly ushort Number = number;
    public int Advance, Left, Bottom, Width, Height;
    public Font Font => set.Font;
    /// <summary>Where it lies in the interface's pages, once it was drawn there.</summary>
    public AtlasArea? Area;

    /// <summary>Draws it into the interface's pages if it isn't there yet.</summary>
    public AtlasArea? Place() => Area ?? (Width > 0 && Atlas.Current is { } atlas ? Area = set.Draw(this, atlas) : null);
}

/// <summary>All glyphs of one font in one size, style and width of outline.</summary>
sealed class GlyphSet(Font font, int size, FontStyle style, float outline)
{
    public Font Font => font;
    readonly Glyph?[] _latin = new Glyph?[256];
    readonly Dictionary<int, Glyph> _others = [];

    public Glyph this[int character]
    {
        get
        {
            if ((uint)character < 256)
                return _latin[character] ??= Make(character);
            if (!_others.TryGetValue(character, out var glyph))
                _others[character] = glyph = Make(character);
            return glyph;
        }
    }

    SKFont Pen(SKTypeface face) => new(face, size)
    {
        Edging = SKFontEdging.Antialias,
        Hinting = SKFontHinting.Slight,
        Subpixel = false,
        // Faces that have no such style of their own are thickened and slanted.
        Embolden = style.HasFlag(FontStyle.Bold) && !face.IsBold,
        SkewX = style.HasFlag(FontStyle.Italic) && !face.IsItalic ? -.2f : 0,
    };

    SKPaint Paint() => new()
    {
        IsAntialias = true,
        Color = SKColors.White,
        Style = outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
        StrokeWidth = outline * 2,
        StrokeJoin = SKStrokeJoin.Round,
    };

    Glyph Make(int character)
    {
        if (character < 256 && char.IsControl((char)character))
            character = ' ';
        var face = font.FaceFor(character, style);
        using var pen = Pen(face);
        var glyph = new Glyph(this, character, face, pen.GetGlyph(character));
        using var paint = Paint();
        Span<float> widths = stackalloc float[1];
        Span<SKRect> bounds = stackalloc SKRect[1];
        pen.GetGlyphWidths([glyph.Number], widths, bounds, paint);
        glyph.Advance = (int)MathF.Round(widths[0]);
        var b = bounds[0];
        if (b.Width <= 0 || b.Height <= 0)
            return glyph;
        glyph.Left = (int)MathF.Floor(b.Left);
        glyph.Bottom = -(int)MathF.Ceiling(b.Bottom);
        glyph.Width = (int)MathF.Ceiling(b.Right) - glyph.Left;
        glyph.Height = -glyph.Bottom - (int)MathF.Floor(b.Top);
        return glyph;
    }

    public unsafe AtlasArea Draw(Glyph glyph, Atlas atlas)
    {
        using var pen = Pen(glyph.Face);
        using var paint = Paint();
        var pixels = new byte[glyph.Width * glyph.Height];
        fixed (byte* p = pixels)
        {
            using var surface = SKSurface.Create(new SKImageInfo(glyph.Width, glyph.Height, SKColorType.Alpha8, SKAlphaType.Premul), (nint)p, glyph.Width);
            using var text = SKTextBlob.Create(BitConverter.GetBytes(glyph.Number), SKTextEncoding.GlyphId, pen, new SKPoint(-glyph.Left, glyph.Bottom + glyph.Height));
            surface.Canvas.DrawText(text, 0, 0, paint);
            surface.Flush();
        }
        return atlas.AddGlyph(glyph, pixels);
    }
}
