using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Vela.Content;

/// <summary>
/// What layouts and pictures share, from the files in the "look" folders: named values (<c>value</c>), which "@name"
/// stands for in any attribute; sets of attributes (<c>style</c>); and elements made of others (<c>define</c>).
/// </summary>
sealed class LookEntries
{
    readonly Dictionary<string, LookEntry> _entries = [];
    readonly ContentException? _error;

    public LookEntries(IEnumerable<SourceFile> files)
    {
        try
        {
            foreach (var file in files)
                foreach (var element in Xml.Read(file).Elements())
                {
                    var name = element.Attribute("name")?.Value ?? throw Xml.Error(file, element, "it needs a name");
                    var kind = element.Name.LocalName;
                    if (kind is not ("value" or "style" or "define"))
                        throw Xml.Error(file, element, $"a look holds value, style and define, not {kind}");
                    if (!_entries.TryAdd($"{kind} {name}", new(element, file)))
                        throw Xml.Error(file, element, $"there is a {kind} \"{name}\" already");
                }
        }
        catch (ContentException e)
        {
            _error = e;
        }
    }

    public LookEntry? Find(string asked) => _error is null ? _entries.GetValueOrDefault(asked) : throw _error;
    public string PrintOf(string asked) => _error is null && _entries.TryGetValue(asked, out var entry) ? entry.Print : "";
}

/// <summary>A value, style or definition, which all recipes share.</summary>
public sealed partial class LookEntry
{
    internal LookEntry(XElement element, SourceFile file)
    {
        (Element, File) = (element, file);
        _ = element.DescendantNodesAndSelf().Count(); // some nodes come to be only when asked for, and soon many threads will ask
        var text = element.ToString();
        Parameters = [.. ParameterName().Matches(text).Select(static m => m.Groups[1].Value).Distinct()];
        Print = Sources.Short($"{Xml.Place(file, element)} {text}");
    }

    public XElement Element { get; }
    public SourceFile File { get; }
    /// <summary>The attributes that it asks for by "{attribute}".</summary>
    public string[] Parameters { get; }
    internal string Print { get; }

    [GeneratedRegex(@"\{([A-Za-z]\w*)[=}]")]
    private static partial Regex ParameterName();
}

/// <summary>The look, as one batch asks for it.</summary>
public sealed partial class Look
{
    readonly LookEntries _entries;
    readonly ISet<string> _asked;

    internal Look(LookEntries entries, ISet<string> asked) => (_entries, _asked) = (entries, asked);

    public LookEntry? Style(string name) => Find("style " + name);
    public LookEntry? Definition(string name) => Find("define " + name);

    LookEntry? Find(string entry)
    {
        _asked.Add(entry);
        return _entries.Find(entry);
    }

    /// <summary>
    /// Puts in what was given for "{attribute}", and what "@name" stands for. Nothing when the whole text is an attribute
    /// that wasn't given.
    /// </summary>
    public string? Fill(string text, string place, IReadOnlyDictionary<string, string> given)
    {
        if (text.Contains('{'))
        {
            if (Parameter().Match(text) is { Success: true } only && only.Length == text.Length && !only.Groups[2].Success && !given.ContainsKey(only.Groups[1].Value))
                return null;
            for (var before = ""; before != text;) // what stands for a missing one may name another
            {
                before = text;
                text = Parameter().Replace(text, match => given.GetValueOrDefault(match.Groups[1].Value, match.Groups[2].Value));
            }
        }
        return !text.Contains('@') ? text : NamedValue().Replace(text, match =>
            Fill(Value(match.Groups[1].Value) ?? throw new ContentException(place, $"there is no value {match}"), place, given)!);
    }

    [GeneratedRegex(@"(?<![\w@])@([A-Za-z][\w.]*)")]
    private static partial Regex NamedValue();

    string? Value(string name) => Find("value " + name) is not { } entry ? null
        : entry.Element.Attribute("is")?.Value ?? throw Xml.Error(entry.File, entry.Element, "what \"is\" it?");

    [GeneratedRegex(@"\{([A-Za-z]\w*)(?:=([^{}]*))?\}")]
    private static partial Regex Parameter();
}

static class Xml
{
    public static XElement Read(SourceFile file)
    {
        try
        {
            return XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new ContentException(file, e.LineNumber, e.Message);
        }
    }

    public static int Line(XObject at) => ((IXmlLineInfo)at).LineNumber;
    public static string Place(SourceFile file, XObject at) => $"{file.Path}:{Line(at)}";
    public static ContentException Error(SourceFile file, XObject at, string message) => new(file, Line(at), message);
}
