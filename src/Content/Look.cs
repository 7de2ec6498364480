using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Vela.Content;

/// <summary>
/// What layouts and pictures share, from the files in the "look" folders: named values (<c>value</c>), which "@name"
/// stands for in any attribute; sets of attributes (<c>style</c>); elements made of others (<c>define</c>); and what a
/// feature adds (<c>add</c>) to where another one has room for it.
/// </summary>
sealed class LookEntries
{
    public const string Added = "add ";

    readonly Dictionary<string, List<LookEntry>> _entries = [];
    readonly ContentException? _error;

    public LookEntries(IEnumerable<SourceFile> files)
    {
        try
        {
            foreach (var file in files)
                foreach (var element in Xml.Read(file).Elements())
                {
                    var kind = element.Name.LocalName;
                    if (kind is not ("value" or "style" or "define" or "add"))
                        throw Xml.Error(file, element, $"a look holds value, style, define and add, not {kind}");
                    var name = element.Attribute(kind == "add" ? "to" : "name")?.Value ?? throw Xml.Error(file, element, kind == "add" ? "add \"to\" what?" : "it needs a name");
                    if (!_entries.TryGetValue($"{kind} {name}", out var entries))
                        _entries[$"{kind} {name}"] = entries = [];
                    else if (kind != "add")
                        throw Xml.Error(file, element, $"there is a {kind} \"{name}\" already");
                    if (kind == "define" && element.Elements().Count() != 1)
                        throw Xml.Error(file, element, $"the definition \"{name}\" holds one element, which may hold others");
                    entries.Add(new(element, file));
                }
        }
        catch (ContentException e)
        {
            _error = e;
        }
    }

    /// <summary>There may be several of what is added, in the order of their files; of anything else there is one at most.</summary>
    public IReadOnlyList<LookEntry> Find(string asked) => _error is null ? _entries.GetValueOrDefault(asked) ?? [] : throw _error;
    public string PrintOf(string asked) => _error is null && _entries.TryGetValue(asked, out var entries) ? string.Join(' ', entries.Select(static entry => entry.Print)) : "";

    /// <summary>All that is added, by the names under which recipes ask for it.</summary>
    public IEnumerable<(string Name, LookEntry Entry)> Additions =>
        _entries.Where(static entry => entry.Key.StartsWith(Added, StringComparison.Ordinal)).Select(static entry => (entry.Key, entry.Value[0]));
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

    public LookEntry? Style(string name) => Find("style " + name).FirstOrDefault();
    public LookEntry? Definition(string name) => Find("define " + name).FirstOrDefault();
    public IReadOnlyList<LookEntry> Additions(string to) => Find(LookEntries.Added + to);

    IReadOnlyList<LookEntry> Find(string entry)
    {
        _asked.Add(entry);
        return _entries.Find(entry);
    }

    /// <summary>
    /// Puts in what was given for "{attribute}", and what "@name" stands for. Nothing when the whole text is an attribute
    /// that wasn't given.
    /// </summary>
    public string? Fill(string text, string place, IReadOnlyDictionary<string, (string Value, string Place)> given)
    {
        if (text.Contains('{'))
        {
            if (Parameter().Match(text) is { Success: true } only && only.Length == text.Length && !only.Groups[2].Success && !given.ContainsKey(only.Groups[1].Value))
                return null;
            for (var before = ""; before != text;) // what stands for a missing one may name another
            {
                before = text;
                text = Parameter().Replace(text, match => given.TryGetValue(match.Groups[1].Value, out var found) ? found.Value : match.Groups[2].Value);
            }
        }
        return !text.Contains('@') ? text : NamedValue().Replace(text, match =>
            Fill(Value(match.Groups[1].Value) ?? throw new ContentException(place, $"there is no value {match}"), place, given)!);
    }

    /// <summary>Where a person wrote what "{attribute}" stands for; nothing for a text without one.</summary>
    public static string? PlaceOf(string text, IReadOnlyDictionary<string, (string Value, string Place)> given) =>
        Parameter().Match(text) is { Success: true } match && given.TryGetValue(match.Groups[1].Value, out var found) ? found.Place : null;

    [GeneratedRegex(@"(?<![\w@])@([A-Za-z][\w.]*)")]
    private static partial Regex NamedValue();

    string? Value(string name) => Find("value " + name) is not [var entry] ? null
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
