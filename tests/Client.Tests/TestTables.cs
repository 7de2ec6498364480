using System.Text.Json;

namespace Vela.Client.Tests;

/// <summary>Data tables with the few rows that a test needs.</summary>
static class TestTables
{
    /// <summary>A table from the names of its columns and its rows: [["ID","Price"],[7,100]].</summary>
    public static T Make<T>(string json, Func<string, int>? str2Id = null) where T : TemplateData, new()
    {
        var cells = JsonSerializer.Deserialize<JsonElement[][]>(json)!;
        var table = new T();
        var row = typeof(T);
        while (!row.IsGenericType)
            row = row.BaseType!;
        row = row.GetGenericArguments()[^1];
        var columns = cells[0].Select(static name => name.GetString()!).ToArray();
        var known = TemplateRows.Columns(row);
        object? Value(JsonElement cell, int i) => cell.ValueKind == JsonValueKind.Null ? null : known[columns[i]].Parse(cell.ToString());
        var data = TemplateRows.Write(row, columns, [.. cells.Skip(1).Select(values => values.Select(Value).ToArray())], str2Id ?? (static _ => 0));
        ((IDecodedAsset)table).Decode(data, static (_, _) => null);
        table.Prepare();
        return table;
    }

    /// <summary>The same, found by <see cref="TemplateManager.GetTemplateData{T}"/> until <see cref="TemplateManager.UnInit"/>.</summary>
    public static T Load<T>(string json) where T : TemplateData, new()
    {
        var table = Make<T>(json);
        TemplateManager.Add(table);
        return table;
    }
}
