using System.Text.Json;

namespace Vela.Client;

/// <summary>An answer of the account service: a code, and an object with what was asked for.</summary>
readonly struct WebReply
{
    public const string Good = "10000";

    readonly JsonElement _root;

    WebReply(JsonElement root) => _root = root;

    /// <summary>None when the text is no JSON object.</summary>
    public static WebReply? Read(string text)
    {
        try
        {
            using var document = JsonDocument.Parse(text);
            return document.RootElement.ValueKind == JsonValueKind.Object ? new WebReply(document.RootElement.Clone()) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>A number or a text; empty when there is none.</summary>
    public string Code => Text(_root, "code") ?? "";
    public JsonElement Object => _root.TryGetProperty("obj", out var obj) ? obj : default;

    /// <summary>A member as text; nothing when it is missing or null.</summary>
    public static string? Text(JsonElement obj, string name) =>
        obj.TryGetProperty(name, out var value) && value.ValueKind != JsonValueKind.Null ? value.ToString() : null;
}
