using System.Text;

namespace Vela.Client.Tests;

/// <summary>Data tables with the few rows that a test needs.</summary>
static class TestTables
{
    /// <summary>A table from the names of its columns and its rows: [["ID","Price"],[7,100]].</summary>
    public static T Make<T>(string json) where T : TemplateData, new()
    {
        var table = new T();
        ((IDecodedAsset)table).Decode(Encoding.UTF8.GetBytes(json), (_, _) => null);
        table.Init();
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
