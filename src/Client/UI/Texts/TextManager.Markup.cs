using System.Text.RegularExpressions;

namespace Vela.Client;

public static partial class TextManager
{
    const string ItemToken = "{#";

    /// <summary>
    /// Turns the markup of tables into that of text components: [n] for a new line, [color=#FF0000]…[/color], [quad …/] for a
    /// picture, and {#20001} for the name of an item in its colour.
    /// </summary>
    public static string HandleSpecialString(string text)
    {
        text = text.Replace("[n]", "\n").Replace("[color]", "</color>").Replace("[/color]", "</color>");
        return NameItems(ColorTag().Replace(text, "<$1>")).Replace("[quad", "<quad").Replace("/]", "/>");
    }

    static string NameItems(string text)
    {
        for (var at = 0; (at = text.IndexOf(ItemToken, at, StringComparison.Ordinal)) >= 0;)
        {
            var end = text.IndexOf('}', at);
            if (end < 0)
                break;
            var name = UtilsItem.GetColorName(text[(at + ItemToken.Length)..end], 0);
            text = text[..at] + name + text[(end + 1)..];
            at += name.Length;
        }
        return text;
    }

    [GeneratedRegex(@"\[(color=(?:#(?:\w{8}|\w{6})|\{\d}))]")]
    private static partial Regex ColorTag();
}
