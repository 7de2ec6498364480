/*
 * Turns a tree of elements into UTF-8 JSON with one flat list of objects, which refer to each
 * other by number. The constructor walks the tree, parents first, and makes an Item with its
 * components for each element. Write then binds and names all items before it writes the first,
 * since references may point forward. Attributes with a meaning of their own are taken out along
 * the way, and what is left over is set as values of the components or of the place. As this uses
 * up the attributes, Write is to be called once.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vela.Client;
using Vela.Engine;
using Vela.RedPoint;

namespace Vela.Content.Kinds;

/// <summary>
/// Writes unfolded elements as a template: an object for each, with its <c>parts</c>, whose authored values are attributes.
/// Objects of the interface take their places from anchors, margins and sizes, others from <c>at</c>, <c>turn</c> and <c>scale</c>.
/// </summary>
sealed class TemplateWriter
{
    sealed class Item(Element element, Item? parent, int number)
    {
        public readonly Element Element = element;
        public readonly Item? Parent = parent;
        /// <summary>
        /// Equals the index in _items, and so the place in the written list.
        /// </summary>
        public readonly int Number = number;
        public readonly List<Item> Children = [];
        /// <summary>
        /// The order counts: references give a part by its position here, and WriteObject writes
        /// the parts in the same order.
        /// </summary>
        public readonly List<Type> Parts = [];
        /// <summary>What a plain "bind" means: the last part that its definition gives it, or none for its rectangle.</summary>
        public Type? Main;
        /// <summary>
        /// Holds the authored name only after Bind; a search by name before that would miss it.
        /// </summary>
        public string Name = "Object";
        /// <summary>The names bound below it, if it keeps them.</summary>
        public JsonArray? Binds;
    }

    readonly Product _product;
    readonly List<Item> _items = [];
    readonly bool _isInterface;

    public TemplateWriter(Product product, Element root, bool isInterface)
    {
        (_product, _isInterface) = (product, isInterface);
        // PlaceType depends on _isInterface, which must be set by now. The results are dropped:
        // the calls are made for the product's sake.
        _product.FindClass(PlaceType.Name, PlaceType);
        _product.FindClass(nameof(UICommonBind), typeof(UICommonBind));
        Collect(root, null);
    }

    void Collect(Element element, Item? parent)
    {
        var item = new Item(element, parent, _items.Count);
        _items.Add(item);
        parent?.Children.Add(item);
        // Asked before Take uses the attribute up, so that errors can still point at it.
        var place = element.PlaceOf("parts");
        foreach (var part in element.Take("parts", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            item.Parts.Add(_product.FindClass(part, typeof(Component)) ?? throw new ContentException(place, $"there is no component {part}"));
        // With the parts "Image Button" and no main, a plain "bind" means the Button. This is
        // settled before UICommonBind is added below, so the added part never becomes the main
        // one.
        item.Main = element.Take("main") switch
        {
            null => item.Parts.LastOrDefault(),
            nameof(UIRect) => null,
            var main => FindPart(item, main, place),
        };
        // The root of an interface must keep names, so that the climb in Bind ends there at the
        // latest.
        if (_isInterface && parent is null && !item.Parts.Contains(typeof(UICommonBind)))
            item.Parts.Add(typeof(UICommonBind));
        // An array, even an empty one, marks the item as a keeper of names.
        if (item.Parts.Contains(typeof(UICommonBind)))
            item.Binds = [];
        foreach (var child in element.Children)
            Collect(child, item);
    }

    public byte[] Write()
    {
        // All items come first: a keeper is written before the objects below it, yet its list must
        // be complete by then, and "#Name" can point at any object.
        foreach (var item in _items)
            Bind(item);
        var objects = new JsonArray([.. _items.Select(WriteObject)]);
        return Encoding.UTF8.GetBytes(new JsonObject { ["objects"] = objects }.ToJsonString());
    }

    /// <summary>Enters an object with the nearest one above that keeps names.</summary>
    void Bind(Item item)
    {
        var attributes = item.Element.Attributes;
        // Copied into an array, as the loop removes and adds attributes. "bind" enters the main
        // part, "bind.Button" the Button.
        foreach (var (name, (tag, place)) in attributes.Where(static a => a.Key == "bind" || a.Key.StartsWith("bind.", StringComparison.Ordinal)).ToArray())
        {
            attributes.Remove(name);
            // An empty tag binds nothing, but its attribute is gone all the same and can't be
            // mistaken for a value later.
            if (tag.Length == 0)
                continue;
            // Without a name of its own, the object is called by its first tag: bind="Close" also
            // makes "#Close" find it.
            attributes.TryAdd("name", (tag, place));
            // The search begins at the parent, so a keeper within another is entered with the
            // outer one; only the root may enter itself.
            var keeper = item.Parent ?? item;
            while (keeper.Binds is null)
                keeper = keeper.Parent!;
            // A tag must be unique for its keeper only; another keeper may have the same one.
            if (keeper.Binds.Any(b => (string?)b!["tag"] == tag))
                throw new ContentException(place, $"\"{tag}\" is bound already");
            keeper.Binds.Add(new JsonObject { ["tag"] = tag, ["com"] = Reference(item, name == "bind" ? item.Main : FindPart(item, name[5..], place)) });
        }
        item.Name = item.Element.Take("name", item.Name);
    }

    /// <summary>
    /// Case doesn't matter here, unlike for the part names in SetMember.
    /// </summary>
    static Type FindPart(Item item, string name, string place) =>
        item.Parts.Find(p => p.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) ?? throw new ContentException(place, $"the element has no {name}");

    /// <summary>
    /// Part 0 is the place, and the parts count from 1: for object 4 with Image and Button, the
    /// Button is "#4:2". The part must be one of the item's own, or it would come out as 0.
    /// </summary>
    static string Reference(Item item, Type? part) => $"#{item.Number}:{(part is null ? 0 : item.Parts.IndexOf(part) + 1)}";

    JsonObject WriteObject(Item item)
    {
        var element = item.Element;
        var o = new JsonObject { ["name"] = item.Name };
        if (_isInterface)
            o["ui"] = true;
        if (item.Parent is { } parent)
            o["parent"] = parent.Number;
        if (element.Take("tag") is { } tag)
            o["tag"] = tag;
        if (element.Take("active") is "false" or "0")
            o["active"] = false;
        // The nearest layer on the way up counts. It is read without Take, because objects further
        // down still look for it; hence the loop over the attributes skips it.
        string? layer = null;
        for (var at = item; at is not null && layer is null; at = at.Parent)
            layer = at.Element.Attributes.GetValueOrDefault("layer").Value;
        if ((layer ?? (_isInterface ? "UI" : null)) is { } known)
            o["layer"] = known;
        // Must come before that loop, as it takes the attributes for placing, which would
        // otherwise be set as values.
        var place = _isInterface ? LayoutPlace.Write(element) : PlaceInSpace(element);
        var parts = item.Parts.Select(static p => new JsonObject { ["class"] = p.Name }).ToArray();
        foreach (var (name, (value, at)) in element.Attributes)
            if (name != "layer")
                SetMember(item, parts, place, name, value, at);
        // Binds exists only where UICommonBind is among the parts, so the index is valid.
        if (item.Binds is { } binds)
            parts[item.Parts.IndexOf(typeof(UICommonBind))]["units"] = binds;
        o["place"] = place;
        if (parts.Length > 0)
            o["parts"] = new JsonArray([.. parts]);
        return o;
    }

    static JsonObject PlaceInSpace(Element element)
    {
        var place = new JsonObject();
        // An attribute left out writes no member. "turn" has three numbers, although it goes to a
        // rotation.
        foreach (var (attribute, member) in new[] { ("at", "localPosition"), ("turn", "localRotation"), ("scale", "localScale") })
            if (element.Take(attribute, 3, []) is { Length: > 0 } numbers)
                place[member] = JsonSerializer.SerializeToNode(numbers);
        return place;
    }

    /// <summary>"fontSize", "Image.color" where several parts have it, "colors.Pressed" for values within a value.</summary>
    void SetMember(Item item, JsonObject[] parts, JsonObject place, string name, string value, string at)
    {
        var steps = name.Split('.');
        // A first step that names a part, in exact case, chooses it. Otherwise the first part that
        // has such a value gets it, and the place only when no part does.
        var index = steps.Length > 1 ? item.Parts.FindIndex(p => p.Name == steps[0]) : -1;
        if (index >= 0)
            steps = steps[1..];
        else
            index = item.Parts.FindIndex(p => TypeModel.For(p).Find(steps[0]) is not null);
        var (type, target) = index >= 0 ? (item.Parts[index], parts[index]) : (PlaceType, place);
        // Each step but the last goes one object deeper, and one that is there already is used
        // again: "colors.Normal" and "colors.Pressed" end up in the same "colors".
        for (var i = 0; i < steps.Length; i++)
        {
            var member = TypeModel.For(type).Find(steps[i])
                ?? throw new ContentException(at, $"nothing here has a value \"{name}\": the element is {string.Join(" + ", item.Parts.Prepend(PlaceType).Select(static p => p.Name))}");
            type = member.ValueType;
            if (i == steps.Length - 1)
            {
                target[steps[i]] = Convert(item, value, type, at);
                if (steps[i] == nameof(RedPointAgent.uniqueFlag) && value.Length > 0)
                    _product.Mention(BadgeRecipe.NameOf(value), at);
                // TableRecipe gives its product the same name for each row of FuncRec, which ties
                // the link to a row.
                if (steps[i] == nameof(StrongerLink.linkID))
                    _product.Mention(TableRecipe.NameOfWay(value), at);
            }
            else if (target[steps[i]] is JsonObject inner)
                target = inner;
            else
                target[steps[i]] = target = [];
        }
    }

    Type PlaceType => _isInterface ? typeof(UIRect) : typeof(Transform);

    /// <summary>
    /// How many numbers a text must have for each type; a quaternion is written with three.
    /// </summary>
    static readonly Dictionary<Type, int> NumbersIn = new()
    {
        [typeof(Vector2)] = 2, [typeof(Vector3)] = 3, [typeof(Vector4)] = 4, [typeof(Quaternion)] = 3, [typeof(Rect)] = 4,
    };

    /// <summary>
    /// The order of the cases matters: references and strings come before JSON, so a string that
    /// begins with "[" stays a text.
    /// </summary>
    JsonNode? Convert(Item item, string text, Type type, string place)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (typeof(EngineObject).IsAssignableFrom(type))
            return ConvertReference(item, text, type, place);
        if (type == typeof(string))
            return text.Replace("\\n", "\n");
        try
        {
            // References within the JSON come back to ConvertReference, so "#Name" works there
            // too.
            if (text.StartsWith('[') || text.StartsWith('{'))
                return DataRecipe.Link(JsonNode.Parse(text), type, _product, place, (name, kind) => ConvertReference(item, name, kind, place));
            if (type == typeof(bool))
                return text is "1" || text is not "0" && bool.Parse(text);
            // Several flags may stand with spaces between them: "Bold Italic" is parsed as
            // "Bold,Italic".
            if (type.IsEnum)
                return Enum.Parse(type, text.Replace(' ', ','), ignoreCase: true).ToString();
            // Parsed only as a check; the text itself is written.
            if (type == typeof(Color))
                return Color.TryParse(text, out _) ? text : throw new FormatException();
            if (NumbersIn.TryGetValue(type, out var count))
                return JsonSerializer.SerializeToNode(Element.Numbers(text, count) ?? throw new FormatException());
            if (type.IsPrimitive)
                return JsonSerializer.SerializeToNode(System.Convert.ChangeType(text, type, CultureInfo.InvariantCulture));
        }
        catch (Exception e) when (e is FormatException or ArgumentException or OverflowException or JsonException)
        {
            throw new ContentException(place, $"\"{text}\" is no {type.Name}");
        }
        // Each entry of an array or list goes through Convert again, so a list of references works
        // as well. With a comma anywhere only commas separate: "a b, c" has two entries, "a b c"
        // three. An empty text gives an empty list.
        var several = type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;
        return several is null
            ? throw new ContentException(place, $"a {type.Name} is written as JSON, {{…}} or […]")
            : new JsonArray([.. text.Split(text.Contains(',') ? ',' : ' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                .Select(t => Convert(item, t, several, place))]);
    }

    /// <summary>"#Name" is the nearest object of this layout with that name, "." the element itself; sprites go by their own name, other assets by path.</summary>
    string? ConvertReference(Item item, string text, Type type, string place)
    {
        // Empty means no object; the next line needs at least one character.
        if (text.Length == 0)
            return null;
        if (text != "." && text[0] != '#')
            return _product.Need(type, text, place);
        var target = text == "." ? item : Nearest(item, text[1..]) ?? throw new ContentException(place, $"nothing in this layout is called {text[1..]}");
        // An object as such is given by its number alone, without a part.
        if (type == typeof(SceneObject))
            return $"#{target.Number}";
        // Where the place itself fits the type, it is taken even if a part would fit too;
        // otherwise it is the first part that fits.
        return Reference(target, type.IsAssignableFrom(PlaceType) ? null : target.Parts.Find(type.IsAssignableFrom)
            ?? throw new ContentException(place, $"{text} has no {type.Name}"));
    }

    static Item? Nearest(Item from, string name)
    {
        // Looks below the element first, then below its parent, and so on upwards. In a list of
        // like rows, "#Label" thus finds the one in its own row.
        for (var at = from; at is not null; at = at.Parent)
            if (Below(at, name) is { } found)
                return found;
        return null;
    }

    static Item? Below(Item item, string name)
    {
        // Goes to the bottom of each child before the next one, so a match deep in the first child
        // comes before the second child itself.
        foreach (var child in item.Children)
            if ((child.Name == name ? child : Below(child, name)) is { } found)
                return found;
        return null;
    }
}
