namespace Vela.Client;

/// <summary>A list of rows under the name that their XML bears.</summary>
public class MyList<T> : List<T>;

/// <summary>Rows from other sources than the built content: for tools that take in tables.</summary>
public abstract partial class TemplateTable<T>
{
    public void Build(TextAsset text) => BuildString(text.text);

    /// <summary>From XML as <see cref="PluginXmlUtil"/> writes a list of rows.</summary>
    public void BuildString(string text) => Take([.. (MyList<T>?)PluginXmlUtil.Deserialize(typeof(MyList<T>), text) ?? []]);

    /// <summary>From lines "key=value", where "[n]" is a new line, for rows with these two columns. Without any "=" each line is both.</summary>
    public void BuildIni(string text)
    {
        var hasPairs = text.Contains('=');
        Take(text.Split("\r\n", StringSplitOptions.RemoveEmptyEntries)
            .Select(line => hasPairs ? line.Split('=', 2, StringSplitOptions.RemoveEmptyEntries) : [line, line])
            .Where(parts => parts.Length == 2)
            .Select(parts => NewRow(("Key", parts[0]), ("Value", hasPairs ? parts[1].Replace("[n]", "\n") : parts[1]))).ToArray());
    }

    /// <summary>From lines "id=text", where "\n" is a new line: how the string pool is written down.</summary>
    public void BuildDict(string text) =>
        Take(text.Split('\n')
            .Select(line => line.Split('=', 2))
            .Where(parts => parts is [{ Length: > 0 }, _])
            .Select(parts => NewRow(("ID", int.Parse(parts[0])), ("Content", parts[1].Replace("\\n", "\n")))).ToArray());

    static T NewRow(params (string Column, object Value)[] cells)
    {
        var row = new T();
        var columns = TemplateRows.Columns(typeof(T));
        foreach (var (column, value) in cells)
            columns[column].Set(row, value);
        return row;
    }
}
