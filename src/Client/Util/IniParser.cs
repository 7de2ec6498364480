namespace Vela.Client;

/// <summary>
/// An INI file: "[section]" lines and "key=value" lines, in upper or lower case alike. A key may come several times;
/// the first one counts, <see cref="GetAllValues"/> gives all. What is missing or makes no sense gives the caller's default.
/// </summary>
public sealed class IniParser
{
    readonly Dictionary<string, List<string>> _values = new(StringComparer.OrdinalIgnoreCase);

    public IniParser() { }

    public IniParser(string file, string commentDelimiter)
    {
        CommentDelimiter = commentDelimiter;
        TheFile = file;
    }

    /// <summary>What a line of comment starts with.</summary>
    public string CommentDelimiter { get; set; } = ";";

    /// <summary>The file that is loaded; setting it loads another one. Null when there is none.</summary>
    public string? TheFile
    {
        get;
        set
        {
            field = null;
            _values.Clear();
            if (!File.Exists(value))
                return;
            Load(File.ReadLines(value));
            field = value;
        }
    }

    void Load(IEnumerable<string> lines)
    {
        var section = "";
        foreach (var line in lines.Select(line => line.Trim()))
        {
            if (CommentDelimiter != "" && line.StartsWith(CommentDelimiter, StringComparison.Ordinal))
                continue;
            if (line.StartsWith('[') && line.Contains(']'))
                section = line[1..line.IndexOf(']')].Trim();
            else if (line.Split('=', 2, StringSplitOptions.TrimEntries) is [var key, var value])
                Add(Name(section, key), value is ['"', .. var quoted, '"'] ? quoted : value);
        }
    }

    void Add(string name, string value)
    {
        if (_values.TryGetValue(name, out var values))
            values.Add(value);
        else
            _values.Add(name, [value]);
    }

    static string Name(string section, string key) => section.StartsWith('[') ? section + key : $"[{section}]{key}";

    public List<string>? GetAllValues(string section, string key) => _values.GetValueOrDefault(Name(section, key));

    public bool TryGetValue(string section, string key, out string? value) => (value = GetAllValues(section, key)?[0]) != null;

    public string GetValue(string section, string key, string defaultValue) =>
        TryGetValue(section, key, out var value) ? value! : defaultValue;

    public string this[string section, string key] => GetValue(section, key, "");

    public int GetInteger(string section, string key, int defaultValue, int min, int max) =>
        double.TryParse(this[section, key], out var value) ? (int)Math.Min(Math.Max(value, min), max) : defaultValue;

    public double GetDouble(string section, string key, double defaultValue, double min, double max) =>
        double.TryParse(this[section, key], out var value) ? Math.Min(Math.Max(value, min), max) : defaultValue;

    /// <summary>Only "0" and what starts with f is false.</summary>
    public bool GetBoolean(string section, string key, bool defaultValue) =>
        TryGetValue(section, key, out var value) ? value is not ("0" or ['f' or 'F', ..]) : defaultValue;
}
