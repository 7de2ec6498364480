using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Vela.Server;

/// <summary>What is kept, as text and back. A value that can't be read is left out, and so is a row of a list or a table; the rest stays.</summary>
static class KeptText
{
    static readonly JsonSerializerOptions Options = new()
    {
        RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutWhatIsFound } },
    };

    /// <summary>What has no setter is found in other things.</summary>
    static void LeaveOutWhatIsFound(JsonTypeInfo type)
    {
        for (var i = type.Properties.Count - 1; i >= 0; i--)
            if (type.Properties[i] is { Set: null, AssociatedParameter: null })
                type.Properties.RemoveAt(i);
    }

    /// <summary>How each kind is written is found out once, which takes a while: by a thread beside the game, before the first save.</summary>
    public static void GetReady() => new Thread(static () =>
    {
        foreach (var type in typeof(Kept).Assembly.GetTypes())
            if (type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(Kept)) && type.GetConstructor(Type.EmptyTypes) is not null)
                try
                {
                    JsonSerializer.Deserialize(Write((Kept)Activator.CreateInstance(type)!), type, Options);
                }
                catch (Exception) // whatever an empty one fails by: nothing is kept here, and the game must not end by it
                {
                    // The way there is known all the same.
                }
    }) { IsBackground = true, Name = nameof(KeptText) }.Start();

    public static byte[] Write(Kept what) => JsonSerializer.SerializeToUtf8Bytes(what, what.GetType(), Options);

    /// <param name="leftOut">Gets what makes no sense.</param>
    /// <returns>Nothing when no sense is left.</returns>
    public static T? Read<T>(byte[] text, List<string> leftOut) where T : Kept
    {
        try
        {
            // Lists are read with nothing among their rows, so a text that has such a word is looked at more closely.
            if (text.AsSpan().IndexOf("null"u8) < 0 && JsonSerializer.Deserialize<T>(text, Options) is { IsSound: true } whole)
                return whole;
        }
        catch (Exception e) when (IsSenseless(e))
        {
            // The closer look tells what it is.
        }
        try
        {
            if (JsonNode.Parse(text) is { } node && Clean(node, typeof(T), "", leftOut) && node.Deserialize<T>(Options) is { IsSound: true } rest)
                return rest;
        }
        catch (Exception e) when (IsSenseless(e))
        {
            // It is no text of this kind at all.
        }
        leftOut.Add("all of it");
        return null;
    }

    static bool IsSenseless(Exception e) => e is JsonException or NotSupportedException or InvalidOperationException or FormatException or ArgumentException;

    /// <summary>Takes out what can't be read. False when that goes for the whole.</summary>
    static bool Clean(JsonNode? node, Type type, string place, List<string> leftOut)
    {
        var kind = Options.GetTypeInfo(type);
        if (kind.Kind == JsonTypeInfoKind.Object && node is JsonObject obj)
        {
            foreach (var property in kind.Properties)
                if (obj.TryGetPropertyValue(property.Name, out var value) && !(value is null && property.IsSetNullable) && !Clean(value, property.PropertyType, $"{place}.{property.Name}", leftOut))
                    obj.Remove(property.Name);
        }
        else if (kind.Kind == JsonTypeInfoKind.Enumerable && !type.IsArray && node is JsonArray rows) // the places of an array mean something
        {
            for (var i = rows.Count - 1; i >= 0; i--)
                if (!Clean(rows[i], kind.ElementType!, $"{place}[{i}]", leftOut))
                    rows.RemoveAt(i);
        }
        else if (kind.Kind == JsonTypeInfoKind.Dictionary && node is JsonObject entries)
            foreach (var (key, value) in entries.ToArray())
                if (!Clean(value, kind.ElementType!, $"{place}.{key}", leftOut))
                    entries.Remove(key);
                else if (!CanRead(new JsonObject { [key] = value!.DeepClone() }, type))
                {
                    leftOut.Add($"{place}.{key}");
                    entries.Remove(key);
                }
        if (node is not null && CanRead(node, type))
            return true;
        leftOut.Add(place.TrimStart('.'));
        return false;
    }

    static bool CanRead(JsonNode node, Type type)
    {
        try
        {
            return node.Deserialize(type, Options) is not null;
        }
        catch (Exception e) when (IsSenseless(e))
        {
            return false;
        }
    }
}
