/*
 * Turns a source text into lines of placed characters, for drawing, measuring and finding carets.
 * Fill runs three passes, each needing the one before: ReadCharacters gives every char a kind,
 * advance and look, BreakLines sets X and cuts lines, PlaceLines stacks them and sums up Size.
 * Sizes and widths come in the caller's units and are multiplied by Scale, so results are in
 * pixels. The next Fill overwrites everything, as when Text tries several sizes for a best fit.
 */
namespace Vela.Engine;

/// <summary>What decides how a text breaks into lines.</summary>
readonly record struct TextSettings(Font Font, float Size, FontStyle Style, bool RichText, float LineSpacing, float Scale, float Width, float Indent = 0);

/// <summary>
/// Breaks a text into lines and places its characters, in pixels. There is one, used over and over: whoever fills it
/// takes what he needs before anyone else does.
/// </summary>
sealed class TextLayout
{
    public static readonly TextLayout Shared = new();

    public enum Kind : byte
    {
        Glyph,
        /// <summary>Part of a tag: no width, nothing to see.</summary>
        Nothing,
        Space,
        NewLine,
        /// <summary>Room for a picture.</summary>
        Gap,
    }

    /// <summary>
    /// One entry per char of the source, so an index here is also one into the text. X counts from
    /// the start of its line, without the shift for alignment. Glyph is null for tags, line ends
    /// and gaps.
    /// </summary>
    public struct Character
    {
        public Kind Kind;
        public float X, Advance;
        public Glyph? Glyph;
        public TextLook Look;
    }

    /// <summary>
    /// End is exclusive and takes in the line break or blanks that close the line; Width leaves
    /// blanks at the end out. Top and Size stay 0 until PlaceLines.
    /// </summary>
    public record struct Line(int Start, int End, float Width, float Top, float Size);

    Character[] _characters = new Character[64];
    readonly List<Line> _lines = [];

    public ReadOnlySpan<Character> Characters => _characters.AsSpan(0, Count);
    public int Count { get; private set; }
    public List<Line> Lines => _lines;

    /// <summary>Size of the whole text in pixels.</summary>
    public Vector2 Size { get; private set; }

    public void Fill(ReadOnlySpan<char> text, in TextSettings s)
    {
        Count = text.Length;
        // The array only grows, so entries from Count on may be left over from a longer text.
        if (_characters.Length < Count)
            _characters = new Character[Math.Max(Count, _characters.Length * 2)];
        ReadCharacters(text, s);
        // The .01 keeps rounding from breaking a text that is given exactly its own width. The
        // indent is held to half the width: width 100, indent 80 and scale 2 give 100 of 200
        // pixels.
        BreakLines(text, MathF.Max(s.Width, 0) * s.Scale + .01f, MathF.Round(Math.Min(s.Indent, Math.Max(s.Width, 0) / 2) * s.Scale));
        PlaceLines(s);
    }

    void ReadCharacters(ReadOnlySpan<char> text, in TextSettings s)
    {
        var markup = new TextMarkup(new(s.Size, s.Style, Color.White, false));
        var set = s.Font.Set(s.Size * s.Scale, s.Style, 0);
        for (var i = 0; i < text.Length; i++)
        {
            ref var c = ref _characters[i];
            c = new() { Look = markup.Look };
            if (text[i] == '<' && s.RichText && markup.Read(text[i..], out var gap) is > 0 and var length)
            {
                c.Kind = gap > 0 ? Kind.Gap : Kind.Nothing;
                c.Advance = MathF.Round(gap * s.Scale);
                // The rest of the tag gets entries without width, which keeps indices in step: in
                // "<b>A" the letter stays at 3.
                for (var end = i + length - 1; i < end;)
                    _characters[++i] = new() { Kind = Kind.Nothing, Look = markup.Look };
                set = s.Font.Set(markup.Look.Size * s.Scale, markup.Look.Style, 0);
                continue;
            }
            switch (text[i])
            {
                case '\n': c.Kind = Kind.NewLine; continue;
                case '\r' or '\u200b' or '\ufe0f': c.Kind = Kind.Nothing; continue;
            }
            var code = (int)text[i];
            // The first half of a surrogate pair carries the glyph, the second is an empty entry.
            if (char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1]))
            {
                code = char.ConvertToUtf32(text[i], text[i + 1]);
                _characters[++i] = new() { Kind = Kind.Nothing, Look = markup.Look };
            }
            c.Glyph = set[code];
            c.Advance = c.Glyph.Advance;
            c.Kind = text[i] is ' ' or '\t' ? Kind.Space : Kind.Glyph;
        }
    }

    /// <param name="indent">Where lines begin that go on with the one before.</param>
    void BreakLines(ReadOnlySpan<char> text, float width, float indent)
    {
        _lines.Clear();
        var (start, breakAt) = (0, -1);
        float x = 0, shown = 0, shownAtBreak = 0; // how far characters reach, without blanks at the end
        for (var i = 0; i < Count; i++)
        {
            ref var c = ref _characters[i];
            // Unlike a wrapped line, the one after a line break starts at 0 and not at the indent.
            if (c.Kind == Kind.NewLine)
            {
                c.X = x;
                _lines.Add(new(start, i + 1, shown, 0, 0));
                (start, breakAt, x, shown) = (i + 1, -1, 0, 0);
                continue;
            }
            // Blanks move the pen but never cause a break, so they may reach past the width.
            if (c.Kind is Kind.Nothing or Kind.Space)
            {
                c.X = x;
                x += c.Advance;
                continue;
            }
            if (i > start && CanBreakBefore(text, i))
                (breakAt, shownAtBreak) = (i, shown);
            // Asking for shown > 0 puts at least one character on each line, however narrow, so
            // the loop moves on. With advances of 10 and width 35, "ab cd" overflows at c (30 +
            // 10): the line becomes 0 to 3 with width 20, and c starts the next.
            if (x + c.Advance > width && shown > 0)
            {
                // A word too long for a line of its own breaks anywhere.
                var (next, length) = breakAt > start ? (breakAt, shownAtBreak) : (i, shown);
                _lines.Add(new(start, next, length, 0, 0));
                (start, breakAt, x, shown) = (next, -1, indent, 0);
                // Goes back to the break, as characters after it need a new X; the loop's i++
                // lands on next.
                i = next - 1;
                continue;
            }
            c.X = x;
            x += c.Advance;
            shown = x;
        }
        // Added even when empty, so there is at least one line, which Text's caret code relies on.
        _lines.Add(new(start, Count, shown, 0, 0));
    }

    /// <summary>After blanks and hyphens, and between Chinese characters, but never so that a line begins with a closing mark or ends with an opening one.</summary>
    bool CanBreakBefore(ReadOnlySpan<char> text, int i)
    {
        // Looks past tags, so that a blank before "<b>" still allows a break after it.
        var before = i - 1;
        while (before > 0 && _characters[before].Kind == Kind.Nothing)
            before--;
        if (_characters[i].Kind == Kind.Gap || _characters[before].Kind is Kind.Space or Kind.Gap || text[before] is '-' or '/')
            return true;
        // One wide neighbour is enough, so a line may also break between a Latin word and a
        // Chinese character.
        if (!IsWide(text[i]) && !IsWide(text[before]))
            return false;
        return !"，。、；：？！）」』】》〉”’…—,.;:?!)]}%".Contains(text[i]) && !"（「『【《〈“‘([{".Contains(text[before]);
    }

    static bool IsWide(char c) => c is >= '\u2e80' and <= '\ud7ff' or >= '\uf900' and <= '\ufaff' or >= '\ufe30' and <= '\uff60' or '，' or '。';

    void PlaceLines(in TextSettings s)
    {
        float top = 0, width = 0, height = 0;
        for (var n = 0; n < _lines.Count; n++)
        {
            var line = _lines[n];
            var size = 0f;
            for (var i = line.Start; i < line.End; i++)
                if (_characters[i].Kind != Kind.Nothing)
                    size = Math.Max(size, _characters[i].Look.Size);
            // Happens when a line holds nothing but tags or is empty, like the last one after a
            // closing line break.
            if (size == 0)
                size = s.Size;
            size *= s.Scale;
            _lines[n] = line with { Top = top, Size = size };
            // Line spacing counts between lines only: two lines of size 10 with spacing 2 are 30
            // times LineHeight high, not 40.
            height = top + size * Font.LineHeight;
            top += size * Font.LineHeight * s.LineSpacing;
            width = Math.Max(width, line.Width);
        }
        Size = new(width, height);
    }
}
