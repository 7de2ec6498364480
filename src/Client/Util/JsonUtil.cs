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
}
