namespace Vela.Client;

/// <summary>
/// A data table. The class of the table "Item" is called <c>ItemData</c>; it is loaded once at start, initialised, and
/// only read from then on. Ask <see cref="TemplateManager.GetTemplateData{T}"/> for it.
/// </summary>
public abstract class TemplateData : DataAsset
{
    bool _isPrepared;

    /// <summary>Makes it ready for lookups. Who loads a table that somebody else has in use finds it ready: its rows don't enter its indexes twice.</summary>
    public void Prepare()
    {
        if (_isPrepared)
            return;
        _isPrepared = true;
        Init();
    }

    /// <summary>Builds what lookups need.</summary>
    public virtual void Init() { }
}

/// <summary>A table with its rows in the order of the data.</summary>
public abstract partial class TemplateTable<T> : TemplateData, IDecodedAsset where T : class, ITemplate, new()
{
    /// <summary>Nothing until the data was read.</summary>
    protected T[]? data { get; private set; }

    void IDecodedAsset.Decode(ReadOnlyMemory<byte> bytes, Func<string, Type, EngineObject?> assets) =>
        Take((T[])TemplateRows.Read(typeof(T), bytes, static count => new T[count]));

    void Take(T[] rows)
    {
        data = rows;
        InitTemplates();
    }

    /// <summary>Has each row derive what it keeps in another form; done when the rows were read.</summary>
    public void InitTemplates()
    {
        foreach (var row in data ?? [])
            row.Init();
    }

    public bool isEmpty => data is not { Length: > 0 };

    /// <summary>All rows, those with a repeated key too.</summary>
    public IEnumerable<T> GetData() => data ?? [];

    /// <inheritdoc cref="GetData"/>
    public T[] GetAll() => data ?? [];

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
