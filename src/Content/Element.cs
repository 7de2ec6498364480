using System.Globalization;
using System.Xml.Linq;

namespace Vela.Content;

/// <summary>An element of a recipe, with all that styles and definitions gave it.</summary>
public sealed class Element(string kind, string place)
{
    public string Kind => kind;

    /// <summary>Where a person wrote it.</summary>
    public string Place => place;

    public Dictionary<string, (string Value, string Place)> Attributes { get; } = [];
    public List<Element> Children { get; } = [];

    /// <summary>Where children go that the user of a definition adds, if that was said.</summary>
    internal (Element Parent, int Index)? Slot { get; set; }

    public string PlaceOf(string attribute) => Attributes.TryGetValue(attribute, out var found) ? found.Place : place;

    /// <summary>The value of an attribute, which then counts as read; see <see cref="CheckAllRead"/>.</summary>
    public string? Take(string attribute) => Attributes.Remove(attribute, out var found) ? found.Value : null;

    public string Take(string attribute, string otherwise) => Take(attribute) ?? otherwise;

    public float Take(string attribute, float otherwise) => Take(attribute, 1, [otherwise])[0];

    /// <summary>Numbers with blanks or commas between; a single one stands for all.</summary>
    public float[] Take(string attribute, int count, float[] otherwise)
    {
        var at = PlaceOf(attribute);
        return Take(attribute) is not { } text ? otherwise : Numbers(text, count)
            ?? throw new ContentException(at, $"{attribute} takes {count} numbers, not \"{text}\"");
    }

    /// <summary>Nothing when the text holds anything else; a count of 0 takes as many as there are.</summary>
    public static float[]? Numbers(string text, int count)
    {
        var words = text.Split([' ', ',', '\n', '\r', '\t'], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length == 1 && count > 1 ? count : words.Length];
        for (var i = 0; i < numbers.Length; i++)
            if (!float.TryParse(words[Math.Min(i, words.Length - 1)], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        return count == 0 || numbers.Length == count ? numbers : null;
    }

    /// <summary>Reports an attribute that nobody asked for: most often it is misspelt.</summary>
    public void CheckAllRead()
    {
        foreach (var (name, (_, at)) in Attributes)
            throw new ContentException(at, $"<{kind}> has no use for \"{name}\"");
    }

    public ContentException Error(string message) => new(place, message);
}

/// <summary>
/// Unfolds the elements of a recipe. One of the plain kinds stays; any other stands for a definition of the look with its
/// name: then its attributes go to the definition's first element, or to where "{attribute}" or "{attribute=otherwise}"
/// stands in it, and its children to the definition's <c>slot</c>. <c>repeat="5"</c> makes five, counted by "{i}". <c>use</c> takes the name of the definition from its attribute <c>kind</c>.
/// <c>additions</c> stands for what the looks of all features <c>add</c> to its <c>name</c>.
/// </summary>
public sealed class Unfolding(Look look, params string[] plainKinds)
{
    const int MostDefinitionsDeep = 30;
    static readonly Dictionary<string, (string Value, string Place)> Nothing = [];
    static readonly string[] Texts = ["Text", "UIText", "HUDText", "TextPic"];

    public Element Read(SourceFile file) => Unfold(Xml.Read(file), file, Nothing, 0);

    /// <summary>What a definition of the look stands for; nothing without one.</summary>
    public Element? Make(string kind) => look.Definition(kind) is not { } definition ? null
        : Unfold(definition.Element.Elements().Single(), definition.File, Nothing, 1);

    Element Unfold(XElement xml, SourceFile file, IReadOnlyDictionary<string, (string Value, string Place)> given, int depth)
    {
        var own = Attributes(xml, file, given);
        var element = Start(xml, file, own, depth);
        foreach (var style in (own.Remove("style", out var styles) ? styles.Value : "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var set = look.Style(style) ?? throw new ContentException(styles.Place, $"there is no style \"{style}\"");
            foreach (var (name, value) in Attributes(set.Element, set.File, given))
                if (name != "name")
                    Set(element, name, value);
        }
        foreach (var (name, value) in own)
            Set(element, name, value);

        CheckColor(element, xml, file);
        if (element.Attributes.TryGetValue("text", out var words) && Kinds.TableRecipe.OtherForm(words.Value) is { } fault)
            throw Xml.Error(file, xml, fault);

        var (parent, index) = element.Slot ?? (element, element.Children.Count);
        element.Slot = null;
        foreach (var child in xml.Elements())
            if (child.Name.LocalName == "slot")
                element.Slot = (parent, index);
            else
                foreach (var made in Repeat(child, file, given, depth))
                {
                    parent.Children.Insert(index++, made);
                    element.Slot ??= made.Slot;
                }
        return element;
    }

    /// <summary>Colours of texts have names: a number is one that nobody finds when the colours change.</summary>
    static void CheckColor(Element element, XElement xml, SourceFile file)
    {
        if (xml.Attribute("color") is { Value: ['#', ..] } color && element.Attributes.TryGetValue("parts", out var parts) && parts.Value.Split(' ').Intersect(Texts).Any())
            throw Xml.Error(file, color, $"\"{color.Value}\" is a text's colour: take its name from the palette");
    }

    Element Start(XElement xml, SourceFile file, Dictionary<string, (string Value, string Place)> own, int depth)
    {
        var kind = xml.Name.LocalName;
        if (kind == "use")
            kind = own.Remove("kind", out var used) ? used.Value : throw Xml.Error(file, xml, "use which kind?");
        if (plainKinds.Contains(kind))
            return new(kind, Xml.Place(file, xml));
        var definition = look.Definition(kind)
            ?? throw Xml.Error(file, xml, $"there is no element <{kind}>, neither {string.Join(", ", plainKinds)} nor one defined in a look");
        if (depth > MostDefinitionsDeep)
            throw Xml.Error(file, xml, $"<{kind}> is made of itself");
        var body = definition.Element.Elements().Single();
        var element = Unfold(body, definition.File, own, depth + 1);
        foreach (var parameter in definition.Parameters)
            own.Remove(parameter);
        return element;
    }

    IEnumerable<Element> Repeat(XElement child, SourceFile file, IReadOnlyDictionary<string, (string Value, string Place)> given, int depth)
    {
        if (child.Name.LocalName == "additions")
        {
            foreach (var entry in look.Additions(child.Attribute("name")?.Value ?? throw Xml.Error(file, child, "it needs a name")))
                foreach (var added in entry.Element.Elements())
                    foreach (var made in Repeat(added, entry.File, Nothing, depth + 1))
                        yield return made;
            yield break;
        }
        if (child.Attribute("repeat") is not { } repeat)
        {
            yield return Unfold(child, file, given, depth);
            yield break;
        }
        var count = look.Fill(repeat.Value, Xml.Place(file, repeat), given);
        if (!int.TryParse(count, out var most))
            throw Xml.Error(file, repeat, $"\"{count}\" is no number");
        for (var i = 1; i <= most; i++)
            yield return Unfold(child, file, new Dictionary<string, (string Value, string Place)>(given) { ["i"] = (i.ToString(), Xml.Place(file, repeat)) }, depth);
    }

    /// <summary>Later values replace earlier ones; only parts add up.</summary>
    static void Set(Element element, string name, (string Value, string Place) value) =>
        element.Attributes[name] = name == "parts" && element.Attributes.TryGetValue(name, out var before) ? (before.Value + " " + value.Value, value.Place) : value;

    Dictionary<string, (string Value, string Place)> Attributes(XElement xml, SourceFile file, IReadOnlyDictionary<string, (string Value, string Place)> given)
    {
        var found = new Dictionary<string, (string, string)>();
        var text = string.Concat(xml.Nodes().OfType<XText>().Select(static t => t.Value)).Trim();
        if (text.Length > 0)
            Add("text", text, xml);
        foreach (var attribute in xml.Attributes())
            if (attribute.Name.LocalName != "repeat")
                Add(attribute.Name.LocalName, attribute.Value, attribute);
        return found;

        void Add(string name, string value, XObject at)
        {
            var place = Look.PlaceOf(value, given) ?? Xml.Place(file, at);
            if (look.Fill(value, place, given) is { } filled)
                found[name] = (filled, place);
        }
    }
}
