/*
 * Turns the badge elements of a batch into one JSON list in which a badge's children stand before
 * it. Make first runs through all files, with Read checking each element and giving a Badge; only
 * then does it link them, since a badge may light one that stands further on or in another file.
 * The XML points upwards, from a badge to those it lights, while the product points downwards,
 * from a parent to its children. Whatever breaks a rule throws with its place in the XML, before
 * the list is added to the product.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Xml.Linq;
using Vela.Client;
using Vela.Engine;
using Vela.RedPoint;

namespace Vela.Content.Kinds;

/// <summary>
/// Badges, which each feature lists in files of its own. A badge names those that it lights, so that nobody has to
/// touch the list of a badge that many features light. All files together make the tree of the client.
/// </summary>
public sealed class BadgeRecipe : Recipe
{
    public override string Folder => "badges";
    public override string GroupOf(SourceFile file) => "badges";

    /// <summary>By which layouts mention a badge, so that one that isn't there is an error.</summary>
    internal static string NameOf(string flag) => "badge " + flag;

    /// <summary>
    /// The serializer skips public fields and writes enums as numbers unless told otherwise; here
    /// fields are written too, and enums by name.
    /// </summary>
    static readonly JsonSerializerOptions Json = new() { IncludeFields = true, Converters = { new JsonStringEnumConverter() } };

    sealed record Badge(RedPointData Data, string[] Lights, string Place);

    public override void Make(Batch batch)
    {
        var product = batch.Add("Configs/RPDataList.asset");
        product.FindClass(nameof(RedPointDataList), typeof(Asset));
        var badges = new OrderedDictionary<string, Badge>();
        foreach (var file in batch.Files)
            foreach (var xml in Xml.Read(file).Elements())
            {
                var badge = Read(file, xml, product);
                if (!badges.TryAdd(badge.Data.uniqueFlag, badge))
                    throw Xml.Error(file, xml, $"{badge.Data.uniqueFlag} stands at {badges[badge.Data.uniqueFlag].Place} already");
            }
        foreach (var badge in badges.Values)
            foreach (var parent in badge.Lights)
            {
                var data = (badges.GetValueOrDefault(parent) ?? throw new ContentException(badge.Place, $"there is no badge {parent}")).Data;
                // The link turns round here: when "mail" lights "main", it is main whose children
                // gain "mail". Children stand in the order in which the badges were read.
                data.children = [.. data.children, badge.Data.uniqueFlag];
            }
        product.Names.AddRange(badges.Keys.Select(NameOf));
        // Those that are lit by others come after them: one step of the tree then reaches the top.
        var order = new List<RedPointData>();
        // Badges that Add has entered. One in here but not yet in the order still waits for its
        // children, so meeting it again means a circle: if a and b light each other, a waits for
        // b, b asks for a, and a is refused.
        var open = new HashSet<Badge>();
        foreach (var badge in badges.Values)
            Add(badge);
        product.Add("", nameof(RedPointDataList), JsonSerializer.SerializeToUtf8Bytes(new { RPDataList = order }, Json));

        void Add(Badge badge)
        {
            // Must come before the test on open, or a badge that lights two others, and so is
            // reached through both, would pass for a circle.
            if (order.Contains(badge.Data))
                return;
            if (!open.Add(badge))
                throw new ContentException(badge.Place, $"{badge.Data.uniqueFlag} lights itself");
            foreach (var child in badge.Data.children)
                Add(badges[child]);
            order.Add(badge.Data);
        }
    }

    static Badge Read(SourceFile file, XElement xml, Product product)
    {
        if (xml.Name.LocalName != "badge")
            throw Xml.Error(file, xml, $"<{xml.Name.LocalName}> is no badge");
        var data = new RedPointData { rpKind = RedPointKind.RedPointNode };
        var lights = Array.Empty<string>();
        foreach (var attribute in xml.Attributes())
            switch (attribute.Name.LocalName)
            {
                case "flag":
                    data.uniqueFlag = attribute.Value;
                    break;
                case "kind":
                    data.rpKind = Value<RedPointKind>(attribute);
                    break;
                case "function":
                    data.funcKind = Value<CRoleObject.AFMFunction>(attribute);
                    break;
                case "lights":
                    lights = attribute.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                    break;
                default:
                    throw Xml.Error(file, attribute, $"a badge has no \"{attribute.Name}\"; it has flag, kind, function and lights");
            }
        if (data.uniqueFlag == "")
            throw Xml.Error(file, xml, "a badge needs its flag");
        // Stands after the loop so that the kind is also checked when none was written and
        // RedPointNode stayed. The class is looked up by the name of the enum's member.
        if (product.FindClass(data.rpKind.ToString(), typeof(RedPointNode)) is null)
            throw Xml.Error(file, xml, $"there is no class {data.rpKind} yet");
        return new(data, lights, Xml.Place(file, xml));

        // TryParse also accepts numbers, even those that no member has; IsDefined turns these
        // away.
        T Value<T>(XAttribute attribute) where T : struct, Enum => Enum.TryParse<T>(attribute.Value, out var value) && Enum.IsDefined(value) ? value
            : throw Xml.Error(file, attribute, $"{attribute.Value} is no {typeof(T).Name}");
    }
}
