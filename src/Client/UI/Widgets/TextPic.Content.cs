using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Vela.Client;

public partial class TextPic // what a line holds
{
    /// <summary>Other players write these texts: no picture covers more than a few lines.</summary>
    const float LargestPicture = 64;

    readonly record struct Face(int Index, string Name, Vector2 Size);

    /// <summary>The text as it is drawn, with the words of the links only; their places are noted.</summary>
    public string GetOutputText(string content)
    {
        m_HrefInfos.Clear();
        return Resolve(content, m_HrefInfos);
    }

    static string Resolve(string content, List<HrefInfo>? links)
    {
        content = Picture().Replace(content, static tag => IsFace(tag.Value) ? tag.Value : "");
        var drawn = new StringBuilder();
        var from = 0;
        foreach (Match link in Link().Matches(content))
        {
            drawn.Append(content, from, link.Index - from);
            links?.Add(new(link.Groups[1].Value, drawn.Length * 4, (drawn.Length + link.Groups[2].Length) * 4 - 1));
            drawn.Append(link.Groups[2].ValueSpan);
            from = link.Index + link.Length;
        }
        return drawn.Append(content, from, content.Length - from).ToString();
    }

    /// <summary>Any other picture could be anything that the game has.</summary>
    static bool IsFace(string tag) => FaceTag().Match(tag) is { Success: true } face && Number(face.Groups[4].Value) <= LargestPicture / 10;

    static IEnumerable<Face> FacesIn(string drawn)
    {
        foreach (Match tag in FaceTag().Matches(drawn))
            yield return new(tag.Index, tag.Groups[1].Value, Vector2.Min(new(Number(tag.Groups[2].Value), Number(tag.Groups[3].Value)), new(LargestPicture)));
    }

    static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>
    /// The size that a content takes in a bubble at most <paramref name="orgWidth"/> wide, with lines
    /// <paramref name="orgHeight"/> high and faces <paramref name="expressSize"/> wide.
    /// </summary>
    public static void GetPicTextContent(Text text, string content, float orgWidth, float orgHeight, float expressSize, ref float fWidth, ref float fHeight, float offset = 0)
    {
        var drawn = Resolve(content, null);
        var plain = Picture().Replace(drawn, "");
        var pictures = Picture().Count(drawn);
        fWidth += text.Measure(plain.Replace("\u3000\u3000\u3000", "")).X + pictures * (expressSize + 1) + offset + 1;
        // Words don't fill their lines to the end, so there may be more of them than the width says.
        var (line, all) = (text.Measure("").Y, text.Measure(drawn, orgWidth).Y);
        var lines = Math.Max(MathF.Ceiling(fWidth / orgWidth), 1 + MathF.Round((all - line) / (line * text.lineSpacing)));
        fHeight = lines * orgHeight;
        fWidth = Math.Min(fWidth, orgWidth);
    }

    [GeneratedRegex("<quad[^>]*>")]
    private static partial Regex Picture();

    [GeneratedRegex(@"<quad name=(b_\w{1,3}|common_chattag_\w+|welfare_vipsign_\d+) sizex=(\d*\.?\d+)%? sizey=(\d*\.?\d+)%? width=(\d*\.?\d+)%? />")]
    private static partial Regex FaceTag();

    // Each link ends at its own end, however many there are in a line.
    [GeneratedRegex("<url=([^>]*)>(.*?)</url>", RegexOptions.Singleline)]
    private static partial Regex Link();
}
