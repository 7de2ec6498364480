using System.Globalization;

namespace Vela.Engine;

/// <summary>How characters look from some place of a text on.</summary>
record struct TextLook(float Size, FontStyle Style, Color Color, bool HasColor);

/// <summary>
/// Reads the tags of a text: color, size, b and i with their ends, and quad, which leaves a gap for a picture.
/// Anything else in angle brackets is text like any other.
/// </summary>
struct TextMarkup(TextLook start)
{
    static readonly Dictionary<string, Color> Named = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White, ["black"] = Color.Black, ["grey"] = Color.Grey, ["gray"] = Color.Grey, ["red"] = Color.Red,
        ["green"] = Color.FromBytes(0, 128, 0), ["lime"] = Color.Green, ["blue"] = Color.Blue, ["yellow"] = Color.FromBytes(255, 235, 4),
        ["cyan"] = new(0, 1, 1), ["magenta"] = new(1, 0, 1), ["orange"] = Color.FromBytes(255, 165, 0), ["purple"] = Color.FromBytes(128, 0, 128),
    };
    static readonly Dictionary<string, Color>.AlternateLookup<ReadOnlySpan<char>> ByName = Named.GetAlternateLookup<ReadOnlySpan<char>>();

    // What each open tag put aside, to come back at its end.
    [System.Runtime.CompilerServices.InlineArray(32)]
    struct Kept { TextLook _first; }
    Kept _kept;
    int _open;

    public TextLook Look { get; private set; } = start;

    /// <summary>The length of the tag at the start of this text, or 0. A gap comes with its width.</summary>
    public int Read(ReadOnlySpan<char> text, out float gap)
    {
        gap = 0;
        if (text.IndexOf('>') is not (> 1 and < 128 and var end))
            return 0;
        var tag = text[1..end];
        if (tag[0] == '/')
        {
            if (tag[1..] is not ("color" or "size" or "b" or "i"))
                return 0;
            if (_open > 0)
                Look = _kept[--_open];
            return end + 1;
        }
        if (tag.StartsWith("quad"))
        {
            gap = Number(tag, "width=", 1) * Number(tag, "size=", Look.Size);
            return end + 1;
        }
        var look = Look;
        if (tag is "b") look.Style |= FontStyle.Bold;
        else if (tag is "i") look.Style |= FontStyle.Italic;
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..], CultureInfo.InvariantCulture, out var size)) look.Size = Math.Clamp(size, 1, 256);
        else if (tag.StartsWith("color=") && TryColor(tag[6..], out var color)) (look.Color, look.HasColor) = (color, true);
        else return 0;
        if (_open == 32)
            return 0;
        _kept[_open++] = Look;
        Look = look;
        return end + 1;
    }

    static bool TryColor(ReadOnlySpan<char> value, out Color color)
    {
        value = value.Trim('"');
        if (!(value.StartsWith("#") ? Color.TryParse(value, out color) : ByName.TryGetValue(value, out color)))
            return false;
        if (Text.Tones.TryGetValue(color.Packed | 0xFF000000, out var tone))
            color = tone with { A = color.A };
        return true;
    }

    static float Number(ReadOnlySpan<char> tag, ReadOnlySpan<char> name, float missing)
    {
        // " size=" and not the end of another name
        for (var at = tag.IndexOf(name); at > 0; at = tag.IndexOf(name))
        {
            var isWhole = tag[at - 1] == ' ';
            tag = tag[(at + name.Length)..];
            if (!isWhole)
                continue;
            var length = tag.IndexOfAnyExceptInRange('.', '9');
            return float.TryParse(length < 0 ? tag : tag[..length], CultureInfo.InvariantCulture, out var value) ? value : missing;
        }
        return missing;
    }
}
