using System.Text.RegularExpressions;

namespace Vela.Client;

public static partial class ChatModule // links and colours in what players write
{
    /// <summary>
    /// Others write these lines, and not always with this game: of their markup, links stay that are whole, and colours, which
    /// end with the line. Letters of another size, pictures and signs of the system are the game's own.
    /// </summary>
    public static string CleanMarkup(string text)
    {
        for (var before = ""; before != text;) // what stood between the halves of a tag may have hidden it
            (before, text) = (text, CleanOnce(text));
        return text;
    }

    static string CleanOnce(string text)
    {
        var open = 0;
        text = Markup().Replace(text, tag =>
        {
            if (tag.Groups["link"].Success)
                return tag.Value;
            if (tag.Groups["color"].Success)
                open++;
            else if (!tag.Groups["end"].Success || --open < 0)
            {
                open = Math.Max(open, 0);
                return "";
            }
            return tag.Value;
        });
        return text + string.Concat(Enumerable.Repeat("</color>", open));
    }

    /// <summary>What a player has typed is words only: links and colours come from the game.</summary>
    static string WithoutMarkup(string text)
    {
        for (var before = ""; before != text;)
            (before, text) = (text, AnyTag().Replace(text, ""));
        return text;
    }

    /// <summary>The same while the player writes: the link that the game has put there stays.</summary>
    internal static string WithoutTypedMarkup(string text) => mUrlList.Find(one => text.Contains(one.mText)) is { mText: var link }
        ? WithoutMarkup(text.Replace(link, LinkPlace.ToString())).Replace(LinkPlace.ToString(), link)
        : WithoutMarkup(text);

    [GeneratedRegex(@"</?(?:color|size|quad|url|b|i)\b[^<>]*>")]
    private static partial Regex AnyTag();

    /// <summary>The letters that the player sees of a line with coloured words.</summary>
    public static string WithoutColors(string text) => ColorTag().Replace(text, "");

    [GeneratedRegex("<color=#(?:[0-9A-Fa-f]{8}|[0-9A-Fa-f]{6})>|</color>")]
    private static partial Regex ColorTag();

    [GeneratedRegex(@"(?<link><url=[^<>]*>[^<>]*</url>)|(?<color><color=#(?:[0-9A-Fa-f]{8}|[0-9A-Fa-f]{6})>)|(?<end></color>)|</?(?:color|size|quad|url|b|i)\b[^<>]*>|\p{Cc}")]
    private static partial Regex Markup();
}
