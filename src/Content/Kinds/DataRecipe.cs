/*
 * Turns one authored JSON file into one asset. Make parses the text, takes out the class name, and
 * hands the rest to LinkMembers, which walks the JSON side by side with the class's members.
 * LinkMembers and Link call each other for nested values, so each string is judged by the type its
 * member has, and a new tree is built on the way. Failures surface as ContentException with the
 * file or place.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Assets that are all authored values, such as materials, in JSON that names their <c>class</c>:
/// "data/Materials/Model.mat" goes to the path "Materials/Model.mat". Other assets are given by path.
/// </summary>
public sealed class DataRecipe : Recipe
{
    public override string Folder => "data";

    public override void Make(Batch batch)
    {
        var file = batch.Files[0];
        try
        {
            var json = JsonNode.Parse(file.Text, documentOptions: new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true })!.AsObject();
            var name = (string?)json["class"] ?? throw new ContentException(file, 1, "which \"class\" is it?");
            // Only a filled "effectEvents" asks for sound; a missing or empty list passes.
            if (name == nameof(Vela.Skill.DSkillData) && json["effectEvents"] is JsonArray { Count: > 0 } && json["audioEvents"] is not JsonArray { Count: > 0 })
                throw new ContentException(file, 1, "this skill is seen but not heard: it has \"effectEvents\" and no \"audioEvents\"");
            // The name is passed to product.Add on its own; left in, LinkMembers would copy it
            // into the bytes.
            json.Remove("class");
            var product = batch.Add(file.Inner);
            var type = product.FindClass(name, typeof(Asset)) ?? throw new ContentException(file, 1, $"there is no asset class {name}");
            product.Add("", name, JsonSerializer.SerializeToUtf8Bytes(LinkMembers(json, type, product, file.Path)));
        }
        catch (JsonException e)
        {
            // JsonException counts lines from zero, hence the one added.
            throw new ContentException(file, (int)(e.LineNumber ?? 0) + 1, e.Message);
        }
    }

    /// <summary>Gives the assets that a value of this class names their full names.</summary>
    /// <param name="own">Finds what "#Name" is in the same file.</param>
    public static JsonNode? Link(JsonNode? json, Type type, Product product, string place, Func<string, Type, string?>? own = null)
    {
        switch (json)
        {
            case JsonValue value when typeof(EngineObject).IsAssignableFrom(type) && value.TryGetValue<string>(out var asset):
                // An empty string stays empty. "Materials/Model.mat" goes through Need, while
                // "#Name" or ".Name" goes to own, or stays as written if own is null, as when Make
                // calls.
                return asset.Length == 0 ? asset : asset[0] is not ('#' or '.') ? product.Need(type, asset, place) : own is null ? asset : own(asset, type);
            case JsonArray array when (type.IsArray ? type.GetElementType() : type.GetGenericArguments().FirstOrDefault()) is { } item:
                return new JsonArray([.. array.Select(i => Link(i, item, product, place, own))]);
            case JsonObject o when type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>):
                return new JsonObject(o.Select(p => KeyValuePair.Create(p.Key, Link(p.Value, type.GetGenericArguments()[1], product, place, own))));
            case JsonObject o:
                // An inner "class" narrows the member's type before its members are looked up.
                return LinkMembers(o, (string?)o["class"] is { } name ? product.FindClass(name, type) ?? throw new ContentException(place, $"there is no {type.Name} {name}") : type, product, place, own);
            default:
                // A JsonNode can have only one parent, so values are cloned into the new tree.
                return json?.DeepClone();
        }
    }

    /// <summary>
    /// A member that the type lacks throws even if its value is null; an inner "class" is copied
    /// unchecked.
    /// </summary>
    static JsonObject LinkMembers(JsonObject json, Type type, Product product, string place, Func<string, Type, string?>? own = null) =>
        new(json.Select(p => KeyValuePair.Create(p.Key, p.Key == "class" ? p.Value?.DeepClone() : Link(p.Value, TypeModel.For(type).Find(p.Key)?.ValueType
            ?? throw new ContentException(place, $"{type.Name} has no value \"{p.Key}\""), product, place, own))));
}
