using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Vela.Client;

/// <summary>Flat maps of texts as JSON objects.</summary>
public static class JsonUtil
{
    /// <summary>Without blanks, and in plain characters only: all others are escaped.</summary>
    public static string DictionaryToJsonParams(IEnumerable<KeyValuePair<string, string?>> map)
    {
        var json = new StringBuilder("{");
        foreach (var (key, value) in map)
        {
            AppendText(json.Append(json.Length > 1 ? "," : ""), key);
            AppendText(json.Append(':'), value ?? "");
        }
        return json.Append('}').ToString();
    }

    static void AppendText(StringBuilder json, string text)
    {
        json.Append('"');
        foreach (var c in text)
        {
            var shortForm = "\"\\\t\n\r\b\f".IndexOf(c);
            if (shortForm >= 0)
                json.Append('\\').Append("\"\\tnrbf"[shortForm]);
            else if (c is < ' ' or > '~')
                json.Append($"\\u{(int)c:X4}");
            else
                json.Append(c);
        }
        json.Append('"');
    }

    /// <summary>Each member's value as text. Inner objects and lists are not read. Throws for text that is no JSON object.</summary>
    public static Dictionary<string, string> JsonParamsToDictionary(string json)
    {
        using var document = JsonDocument.Parse(json);
        var map = new Dictionary<string, string>();
        foreach (var member in document.RootElement.EnumerateObject())
            map[member.Name] = Text(member.Value);
        return map;
    }

    /// <summary>The same for text from outside: nothing when it is no JSON object.</summary>
    public static Dictionary<string, string>? ReadParams(string json)
    {
        try
        {
            return json == "" ? null : JsonParamsToDictionary(json);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <summary>A value as people read it.</summary>
    public static string Text(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => value.GetString()!,
        JsonValueKind.Number => value.TryGetInt64(out var whole) ? whole.ToString() : value.GetDouble().ToString(),
        JsonValueKind.True => "True",
        JsonValueKind.False => "False",
        JsonValueKind.Null => "",
        _ => $"JSON {value.ValueKind}",
    };

    /// <summary>A member's value as text; without <paramref name="missing"/> it must be there.</summary>
    public static string TextOf(this JsonElement of, string key, string? missing = null) =>
        missing is null || of.TryGetProperty(key, out _) ? Text(of.GetProperty(key)) : missing;

    /// <summary>A member's whole number, which may be written as text.</summary>
    public static int NumberOf(this JsonElement of, string key) => int.Parse(of.TextOf(key), CultureInfo.InvariantCulture);

    /// <summary>
    /// Reads what a server sent. An empty text and a document of another kind are ignored. An error is logged and ends the
    /// reading: what was read until then stays.
    /// </summary>
    public static void ReadDocument(string content, JsonValueKind kind, string what, Action<JsonElement> read)
    {
        if (content == "")
            return;
        try
        {
            using var document = JsonDocument.Parse(content);
            if (document.RootElement.ValueKind == kind)
                read(document.RootElement);
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or FormatException or InvalidOperationException or ArgumentException or OverflowException)
        {
            LogHelper.Error($"The {what} can't be read to its end: {e.Message}");
        }
    }
}
