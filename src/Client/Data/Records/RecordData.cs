using System.Diagnostics.CodeAnalysis;

namespace Vela.Client;

public enum RecordMode { ADD, REMOVE, UPDATE, Clear }

/// <summary>A row came, goes or changed. A table that was cleared is an update without a row.</summary>
public delegate void RecordCallbac<T1, T2>(RecordMode mode, T1? itemKey, T2? ItemData);

/// <summary>
/// The view of a record table that the server keeps for the player: its rows by their keys, always up to date. It fills
/// from the rows that come after it was bound. Of rows with the same key the first counts.
/// </summary>
/// <param name="columns">A row needs at least so many cells; others are ignored.</param>
/// <param name="newItem">Makes the item that names a row's cells.</param>
/// <param name="keyColumn">Where the key stands: a number or a text, as its type says.</param>
/// <param name="missingKey">The key of a row whose cell can't be read.</param>
public abstract class RecordData<T1, T2>(int columns, Func<RecordItem, T2> newItem, int keyColumn = 0, T1? missingKey = default) : IRecordListener, IChanging
    where T1 : notnull where T2 : IRecordItem
{
    /// <summary>In the order in which they came, also after some have gone.</summary>
    readonly OrderedDictionary<T1, T2> _rows = [];
    readonly CallList<RecordCallbac<T1, T2>> _callbacks = new();

    /// <summary>How many cells a row needs.</summary>
    public int GetCols() => columns;

    public bool HasKey(T1 key) => _rows.ContainsKey(key);

    /// <summary>The row of a key; an empty one, or nothing where items are objects, when there is none.</summary>
    public T2? GetValue(T1 key) => _rows.GetValueOrDefault(key);

    /// <summary>All rows, live, to be read only.</summary>
    public OrderedDictionary<T1, T2> GetData() => _rows;
    public OrderedDictionary<T1, T2> GetAllData() => _rows;

    /// <summary>It hears of later changes only: read the present rows yourself.</summary>
    public void RegistCallback(RecordCallbac<T1, T2> callback) => _callbacks.Add(callback);
    public void UnRegistCallback(RecordCallbac<T1, T2> callback) => _callbacks.Remove(callback);

    public Action Follow(Action changed)
    {
        RecordCallbac<T1, T2> callback = (_, _, _) => changed();
        RegistCallback(callback);
        return () => UnRegistCallback(callback);
    }

    public virtual T1 GetKey(GameTable table, int nRow)
    {
        if (typeof(T1) == typeof(int))
        {
            var number = (int)(object)missingKey!;
            table.GetInt(nRow, keyColumn, ref number);
            return (T1)(object)number;
        }
        if (typeof(T1) == typeof(long))
        {
            var number = (long)(object)missingKey!;
            table.GetInt64(nRow, keyColumn, ref number);
            return (T1)(object)number;
        }
        var text = missingKey as string ?? "";
        table.GetString(nRow, keyColumn, ref text);
        return (T1)(object)text;
    }

    protected virtual bool LoadRowData([MaybeNullWhen(false)] out T2 item, GameTable table, int nRow)
    {
        var row = table.GetRow(nRow);
        item = row?.GetCount() >= GetCols() ? newItem(new(row)) : default;
        return item is not null && item.Values.IsValid();
    }

    protected void SendCallBack(RecordMode mode, T1? itemKey, T2? itemData)
    {
        foreach (var callback in _callbacks)
        {
            try
            {
                callback(mode, itemKey, itemData);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
    }

    public virtual void OnRecordAdd(CGameObject obj, GameTable table) => table.KeyOf = (rows, row) => GetKey(rows, row);

    public virtual void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        var key = GetKey(table, nRow);
        if (LoadRowData(out var item, table, nRow) && _rows.TryAdd(key, item))
            SendCallBack(RecordMode.ADD, key, item);
        OnRowSet(key);
        OnChanged();
    }

    /// <summary>A row came, or one of its cells changed, and the callbacks have heard of it.</summary>
    protected virtual void OnRowSet(T1 key) { }

    /// <summary>The table was cleared, and the callbacks have heard of it.</summary>
    protected virtual void OnCleared() { }

    /// <summary>A row came, changed or went, or all are gone, and the callbacks have heard of it.</summary>
    protected virtual void OnChanged() { }

    public virtual void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        var key = GetKey(table, nRow);
        // The cell of the key may have changed since the row came.
        var row = table.GetRow(nRow);
        if (!_rows.TryGetValue(key, out var item) || item.Values.m_pValues != row)
            foreach (var (held, other) in _rows)
                if (other.Values.m_pValues == row)
                    key = held;
        if (_rows.Remove(key, out item))
            SendCallBack(RecordMode.REMOVE, key, item);
        OnChanged();
    }

    public virtual void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        var key = GetKey(table, nRow);
        if (_rows.TryGetValue(key, out var item))
            SendCallBack(RecordMode.UPDATE, key, item);
        OnRowSet(key);
        OnChanged();
    }

    public virtual void OnRecordClear(CGameObject obj, GameTable table)
    {
        var stay = Enumerable.Range(0, table.GetRowCount()).Join(_rows, table.GetRow, static row => row.Value.Values.m_pValues, static (_, row) => row).ToArray();
        _rows.Clear();
        foreach (var (key, item) in stay)
            _rows.Add(key, item);
        SendCallBack(RecordMode.UPDATE, default, default);
        OnCleared();
        OnChanged();
    }

    public virtual void OnRecordRemoved(CGameObject obj, string strName) => _rows.Clear();

    /// <summary>The role goes, and its rows with it: a panel that opens just now must not read them.</summary>
    public virtual void OnUnRegist(CGameObject obj, string strName) => _rows.Clear();
}
