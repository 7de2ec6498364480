using System.Text.RegularExpressions;

namespace Vela.Client;

public static partial class UtilTools // what texts stand for
{
    /// <summary>The texts of all values, one after the other.</summary>
    public static string StringBuilder(params Args? args) => TemplateUtilTools.StringBuilder(args);
    public static string FormatWith(string format, params Args args) => string.Format(format, args);

    // Numbers; the default stands for a text that is none

    public static int IntParse(string? value, int defaultValue = 0) => TemplateUtilTools.IntParse(value, defaultValue);
    public static short ShortParse(string? value, short defaultValue = 0) => short.TryParse(value, out var number) ? number : defaultValue;
    public static ushort UShortParse(string? value, ushort defaultValue = 0) => ushort.TryParse(value, out var number) ? number : defaultValue;
    public static long LongParse(string? value, long defaultValue = 0) => long.TryParse(value, out var number) ? number : defaultValue;
    public static float FloatParse(string? value, float defaultValue = 0) => TemplateUtilTools.FloatParse(value, defaultValue);

    /// <summary>"true" or "false" however written, or a number, of which only 1 is true.</summary>
    public static bool BoolParse(string? text, bool defaultValue = false) =>
        bool.TryParse(text, out var value) ? value : int.TryParse(text, out var number) ? number == 1 : defaultValue;

    public static bool IsNumeric(string value) => NumberForm().IsMatch(value);

    [GeneratedRegex(@"^[+-]?\d*[.]?\d*$")]
    private static partial Regex NumberForm();

    // Lists and pairs

    public static string[] Split(string src, char p) => src.Split(p);
    public static bool isEmpty(string? src) => string.IsNullOrEmpty(src);

    /// <summary>The parts between commas without empty ones. Of no text, one empty part.</summary>
    public static string[] FormatStringDot(string? value) => TemplateUtilTools.FormatStringDot(value);

    /// <summary>The same between semicolons.</summary>
    public static string[] FormatStringDot1(string? value) => isEmpty(value) ? [""] : value!.Split(';', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>"a;3,b;5,a;2" gives 5 for both a and b. The others read the same with other separators.</summary>
    public static Dictionary<string, int> FormatKeyNumber(string? value) => FormatKeyNumber(value, [','], [';']);
    public static Dictionary<string, int> FormatKeyNumberDot(string? value) => FormatKeyNumber(value, [','], [';']);

    /// <summary>"a:3,b:5"</summary>
    public static Dictionary<string, int> FormatKeyNumberDot2(string? value) => FormatKeyNumber(value, [','], [':']);

    /// <summary>"a:3;b:5"</summary>
    public static Dictionary<string, int> FormatKeyNumberDot3(string? value) => FormatKeyNumber(value, [';'], [':']);

    /// <summary>"a,3;b,5"</summary>
    public static Dictionary<string, int> FormatKeyNumberDot4(string? value) => FormatKeyNumber(value, [';'], [',']);

    public static Dictionary<string, int> FormatKeyNumber(string? value, char[] first, char[] second) => TemplateUtilTools.FormatKeyNumber(value ?? "", first, second);

    /// <summary>The text of each key. The first one of a key counts.</summary>
    public static Dictionary<string, string> FormatKeyString(string? value, char[] splt1, char[] splt2)
    {
        var texts = new Dictionary<string, string>();
        foreach (var part in (value ?? "").Split(splt1, StringSplitOptions.RemoveEmptyEntries))
            if (part.Split(splt2, StringSplitOptions.RemoveEmptyEntries) is [var key, var text, ..])
                texts.TryAdd(key, text);
        return texts;
    }

    /// <summary>Pairs from "x1,y1,x2,y2", one in each row; nothing when one number is left over.</summary>
    public static int[,]? ParseInts(string? str)
    {
        if (isEmpty(str) || str!.Split(',') is not { } parts || parts.Length % 2 != 0)
            return null;
        var pairs = new int[parts.Length / 2, 2];
        for (var i = 0; i < parts.Length; i++)
            pairs[i / 2, i % 2] = int.Parse(parts[i]);
        return pairs;
    }

    // Places and areas: "x,y,z"; zero for a text with another count of numbers

    public static Vector2 ParseVector2(string? str) => Fields(str) is [var x, var y] ? new(float.Parse(x), float.Parse(y)) : default;

    /// <summary>Further numbers are ignored.</summary>
    public static Vector3 ParseVector3(string? str) => Fields(str) is [_, _, _, ..] parts ? Vector(parts) : default;

    public static bool TryParseVector3(string? str, out Vector3 vector) => TemplateUtilTools.TryParseVector3(str ?? "", out vector);

    public static Vector4 ParseVector4(string? str) =>
        Fields(str) is [var x, var y, var z, var w] ? new(float.Parse(x), float.Parse(y), float.Parse(z), float.Parse(w)) : default;

    /// <summary>Always two places; the second is zero when the text holds only one.</summary>
    public static Vector3[] Parse2Vector3(string? str) => Fields(str) switch
    {
        { Length: 3 } parts => [Vector(parts), default],
        { Length: 6 } parts => [Vector(parts), Vector(parts.AsSpan(3))],
        _ => [default, default],
    };

    /// <summary>"x,y,z;x,y,z"; a number that is none counts as 0, a place without three is left out.</summary>
    public static List<Vector3> FormatStringVector3(string? value)
    {
        var places = new List<Vector3>();
        foreach (var place in (value ?? "").Split(';'))
            if (place.Split(',', StringSplitOptions.RemoveEmptyEntries) is [var x, var y, var z, ..])
                places.Add(new(FloatParse(x), FloatParse(y), FloatParse(z)));
        return places;
    }

    public static string Vector3String(Vector3 v) => $"{v.X},{v.Y},{v.Z}";

    /// <param name="rot">Degrees.</param>
    /// <param name="size">Width and height.</param>
    public static Rectangle2D ParseRect(string? pos, float rot, string? size) =>
        Fields(size) is [var width, var height] ? new(ParseVector2(pos), MathUtils.Rad3Deg(rot), float.Parse(width), float.Parse(height)) : default;

    public static Cricle2D ParseCricle(string? pos, string? radius) => isEmpty(radius) ? default : new(ParseVector2(pos), float.Parse(radius!));

    static string[] Fields(string? text) => (text ?? "").Split(',');
    static Vector3 Vector(ReadOnlySpan<string> parts) => new(float.Parse(parts[0]), float.Parse(parts[1]), float.Parse(parts[2]));

    // Markup

    const string ColorStart = "<color=#";

    /// <summary>What stands in "[url=...]" of a link that is closed; else empty.</summary>
    public static string GetUrlValue(string text) => Link().Match(text).Groups[1].Value;

    [GeneratedRegex(@"\[url=([^]]*)\].*?\[/url\]", RegexOptions.Singleline)]
    private static partial Regex Link();

    /// <summary>Takes away links without a text of their own.</summary>
    public static string RemoveUrl(string text) => text.Replace($"[url={GetUrlValue(text)}][/url]", "");

    /// <summary>The digits of the first colour.</summary>
    public static string GetColorValue(string text) => FirstColor().Match(text).Groups[1].Value;

    [GeneratedRegex("<color=#([^>]*)>")]
    private static partial Regex FirstColor();

    /// <summary>Gives colours of eight digits another alpha, up to the first one of another length.</summary>
    /// <param name="alpha">Two digits.</param>
    public static string ReplaceAlphaString(string text, string alpha)
    {
        const int Rgb = 6, Rgba = 8;
        if (alpha.Length != 2)
            return text;
        for (var at = text.IndexOf(ColorStart); at >= 0; at = text.IndexOf(ColorStart, at))
        {
            at += ColorStart.Length;
            if (text.IndexOf('>', at) != at + Rgba)
                break;
            text = text[..(at + Rgb)] + alpha + text[(at + Rgba)..];
        }
        return text;
    }
}
