namespace Vela.Client;

/// <summary>
/// A data table. The class of the table "Item" is called <c>ItemData</c>; it is loaded once at start, initialised, and
/// only read from then on. Ask <see cref="TemplateManager.GetTemplateData{T}"/> for it.
/// </summary>
public abstract class TemplateData : DataAsset
{
    /// <summary>Builds what lookups need.</summary>
    public virtual void Init() { }
}

/// <summary>A table with its rows in the order of the data.</summary>
public abstract partial class TemplateTable<T> : TemplateData, IDecodedAsset where T : class, ITemplate, new()
{
    /// <summary>Nothing until the data was read.</summary>
    protected T[]? data { get; private set; }

    void IDecodedAsset.Decode(ReadOnlyMemory<byte> bytes, Func<string, Type, EngineObject?> assets) => Take(TemplateRows.Read(typeof(T), bytes.Span));

    void Take(IReadOnlyList<object> rows)
    {
        data = new T[rows.Count];
        for (var i = 0; i < data.Length; i++)
        {
            data[i] = (T)rows[i];
            data[i].Init();
        }
    }

    /// <summary>For a table's own indexes: each row that lookups can find, in order.</summary>
    protected virtual void OnRowFinished(T template) { }

    /// <summary>After the last row.</summary>
    protected virtual void OnFinished() { }

    protected static T? Missing<K>(K entry, bool allowNull)
    {
        if (!allowNull)
            LogHelper.Warning($"Can't find data with {entry} at {typeof(T).FullName} template");
        return null;
    }
}
