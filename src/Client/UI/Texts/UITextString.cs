/*
 * Reads keys and values from an XML file into a static map when Instance is first used, and again
 * with each ReLoadFile. GetUIText looks a key up there and turns bracket markup into tags; an
 * unknown key comes back itself, with a warning.
 */
using System.Text.RegularExpressions;
using System.Xml;

namespace Vela.Client;

/// <summary>The texts of layouts from their source file, for tools that have no tables.</summary>
public sealed partial class UITextString
{
    static readonly Dictionary<string, string> uiTextTempMap = [];

    public static UITextString Instance => field ??= new();

    UITextString() => ReLoadFile();

    /// <summary>Reads the file again. Where it is broken, what stands before that counts.</summary>
    public void ReLoadFile()
    {
        uiTextTempMap.Clear();
        try
        {
            var file = new XmlDocument();
            // The whole file is parsed first, so malformed XML leaves the map empty. A repeated
            // key or a comment between entries stops only the loop below, and the entries before
            // it stay.
            file.Load(Path.Combine(AppPaths.Data, "Data/Configs/Sources/UiString.xml"));
            if (file.SelectSingleNode("//Object") is { } root)
                foreach (XmlElement entry in root.ChildNodes)
                    uiTextTempMap.Add(entry.GetAttribute("Key"), entry.GetAttribute("Value"));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or XmlException or InvalidCastException or ArgumentException)
        {
            Log.Warning(e.Message);
        }
    }

    public string GetUIText(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return "";
        if (!uiTextTempMap.TryGetValue(key, out var text))
        {
            Log.Warning($"Can't found config id {key}.");
            return key;
        }
        // The bare "[color]" closes a colour here, just as "[/color]" does.
        return ColorTag().Replace(text.Replace("[n]", "\n").Replace("[color]", "</color>").Replace("[/color]", "</color>"), "<$1>");
    }

    [GeneratedRegex(@"\[(color=#(?:\w{8}|\w{6}))]")]
    private static partial Regex ColorTag();
}
