using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>A table whose rows are found by their key: a number or a text. Of rows with the same key the first counts.</summary>
public abstract class TemplateDict<K, T> : TemplateTable<T> where K : notnull where T : class, ITemplate<K>, new()
{
    // One kind of dictionary for all tables: the start would have to load one for each row class.
    readonly Dictionary<K, object> _rows = [];

    public override void Init()
    {
        if (data is not { } rows)
            return;
        _rows.Clear();
        _rows.EnsureCapacity(rows.Length);
        for (var i = 0; i < rows.Length; i++)
        {
            var key = rows[i].GetKey();
            if (_rows.TryAdd(key, rows[i]))
                OnRowFinished(rows[i]);
            else
                LogHelper.Warning($"Dumplicated key {key} at {typeof(T).Name} template, row {i + 1}");
        }
        OnFinished();
    }

    public bool HasTemplate(K? entry) => entry is not null && _rows.ContainsKey(entry);

    /// <summary>The row of a key. A missing one is worth a warning unless <paramref name="allowNull"/> says that it may be.</summary>
    public T? GetTemplate(K? entry, bool allowNull = false)
    {
        if (entry is null)
            return null;
        return _rows.TryGetValue(entry, out var row) ? Unsafe.As<T>(row) : Missing(entry, allowNull || entry.Equals(""));
    }

    /// <summary>The first row that passes.</summary>
    public T? Query(Func<T, bool> func)
    {
        foreach (var row in _rows.Values)
            if (func((T)row))
                return (T)row;
        return null;
    }

    public T[] QueryAll(Func<T, bool> func) => [.. _rows.Values.Cast<T>().Where(func)];

    public void Visit(Action<T> func)
    {
        foreach (var row in _rows.Values)
            func((T)row);
    }
}
