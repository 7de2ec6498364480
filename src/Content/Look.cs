using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Vela.Content;

/// <summary>
/// What layouts and pictures share, from the files in the "look" folders: named values (<c>value</c>), which "@name"
/// stands for in any attribute; sets of attributes (<c>style</c>); and elements made of others (<c>define</c>).
/// </summary>
public sealed partial class Look
{
    readonly Dictionary<string, string> _values = [];
    readonly Dictionary<string, Entry> _styles = [], _definitions = [];

    /// <summary>A style or definition, and the attributes it asks for by "{attribute}".</summary>
    public sealed record Entry(XElement Element, SourceFile File)
    {
        public string[] Parameters { get; } = [.. ParameterName().Matches(Element.ToString()).Select(static m => m.Groups[1].Value).Distinct()];
    }

    public Look(IEnumerable<SourceFile> files)
    {
        foreach (var file in files)
            foreach (var element in Xml.Read(file).Elements())
            {
                var name = element.Attribute("name")?.Value ?? throw Xml.Error(file, element, "it needs a name");
                var isNew = element.Name.LocalName switch
                {
                    "value" => _values.TryAdd(name, element.Attribute("is")?.Value ?? throw Xml.Error(file, element, "what \"is\" it?")),
                    "style" => _styles.TryAdd(name, new(element, file)),
                    "define" => _definitions.TryAdd(name, new(element, file)),
                    var other => throw Xml.Error(file, element, $"a look holds value, style and define, not {other}"),
                };
                if (!isNew)
                    throw Xml.Error(file, element, $"there is a {element.Name} \"{name}\" already");
            }
    }

    public Entry? Style(string name) => _styles.GetValueOrDefault(name);
    public Entry? Definition(string name) => _definitions.GetValueOrDefault(name);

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
            Fill(_values.GetValueOrDefault(match.Groups[1].Value) ?? throw new ContentException(place, $"there is no value {match}"), place, given)!);
    }

    [GeneratedRegex(@"(?<![\w@])@([A-Za-z][\w.]*)")]
    private static partial Regex NamedValue();

    [GeneratedRegex(@"\{([A-Za-z]\w*)[=}]")]
    private static partial Regex ParameterName();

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
