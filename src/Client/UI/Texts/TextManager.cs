namespace Vela.Client;

/// <summary>
/// Turns keys into the texts that the player reads. Whoever shows a text may pass a key or a finished text: what the
/// table doesn't have comes back as it is.
/// </summary>
public static partial class TextManager
{
    /// <summary>Texts ready to be shown, of the table below.</summary>
    static readonly Dictionary<(StringType, string), string> Ready = [];
    static LocalStringData? _readyFrom;

    public static string GetString(string key, StringType type) => Find(key, type) ?? Missed(key, type);
    public static string GetString(int key, StringType type) => GetString(key.ToString(), type);

    /// <summary>A shared text, with its values.</summary>
    public static string Local(string key, params Args values) => GetString(key, StringType.CommonLocal, values);
    public static string Local(int key, params Args values) => Local(key.ToString(), values);

    /// <summary>The text of a key, or of another one that stands in for it.</summary>
    public static string GetStringWithDefaut(string key, string defaultKey, StringType type) => Find(key, type) ?? Find(defaultKey, type) ?? Missed(key, type);
    public static string GetStringWithDefaut(int key, int defaultKey, StringType type) => GetStringWithDefaut(key.ToString(), defaultKey.ToString(), type);

    /// <summary>For texts that a game may leave out.</summary>
    public static string? GetStringIfAny(string key, StringType type) => Find(key, type);
    public static bool HasString(string key, StringType type) => Find(key, type) is not null;

    /// <summary>For what is as often a finished text, such as a name, as a key: a text without a row is no fault.</summary>
    public static string GetStringOrText(string text) => Find(text, StringType.CommonLocal) ?? text;

    /// <summary>All texts as they are written, by their row keys.</summary>
    public static Dictionary<string, string> GetAllNameString() =>
        TemplateManager.GetTemplateData<LocalStringData>()?.GetAll().DistinctBy(static row => row.ID).ToDictionary(static row => row.ID, static row => row.Name) ?? [];

    static string? Find(string key, StringType type)
    {
        var table = TemplateManager.GetTemplateData<LocalStringData>();
        if (!ReferenceEquals(table, _readyFrom))
        {
            _readyFrom = table;
            Ready.Clear();
        }
        if (Ready.TryGetValue((type, key), out var ready))
            return ready;
        var id = StringValue[(int)type] + key;
        if (table is null || (table.GetTemplate(id, allowNull: true)?.Name ?? OwnTexts.Find(id)) is not { } written)
            return null;
        var text = HandleSpecialString(written);
        if (!written.Contains(ItemToken)) // the names of items may come later
            Ready[(type, key)] = text;
        return text;
    }

    static string Missed(string key, StringType type)
    {
        if (_readyFrom != null && (type != StringType.CommonLocal || IsKey(key)))
            Missing.Report($"[Text] there is no text {StringValue[(int)type]}{key}");
        return key;
    }

    /// <summary>Common texts are asked for with finished sentences too.</summary>
    static bool IsKey(string text) => text.Length > 0 && text.All(static c => char.IsAsciiLetterOrDigit(c) || c == '_');
}
