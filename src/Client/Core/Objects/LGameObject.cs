/*
 * Keeps an object's properties and record tables by name, answers typed queries on them and passes
 * changes on to one listener. Typed setters wrap their value and go through Set to SetProp, where
 * a property is stored; typed getters go through Query. Table calls look up the GameTable by name
 * and leave the work to it, while its callbacks come back through the OnTable methods, which add
 * the object as sender. Property and table news both end in Tell. Reset leaves the emptied
 * property dictionary on a shared stack, from which Expect takes it for the next object.
 */
using System.Runtime.InteropServices;

namespace Vela.Client.Core;

/// <summary>
/// The client's copy of an object that the server owns: the scene, an object in it, a view or an item in a view.
/// Main thread only.
/// </summary>
public class LGameObject : IGameObject, ITableDataListener
{
    IGameObjectDataListener? m_dataListener;
    bool m_bEnableDataListener = true;
    string m_strIdent = "";
    ObjectID m_perID;
    /// <summary>
    /// Holds whatever SetHash was given. Nothing here computes it from the ident, so SetIdent alone
    /// leaves the former hash in place.
    /// </summary>
    uint m_nHasValue;
    readonly Dictionary<string, GameTable> m_tables = [];
    /// <summary>
    /// Not readonly, because Expect and Reset swap the whole dictionary. The values in it belong to
    /// this object, which releases them when they are replaced or on Reset.
    /// </summary>
    Dictionary<string, Value> m_props = [];

    /// <summary>Room of objects that have left: beasts come and go all the time.</summary>
    static readonly Stack<Dictionary<string, Value>> Spare = [];
    /// <summary>
    /// Bounds the memory kept: with 64 dictionaries waiting, Reset leaves the next one to the
    /// garbage collector.
    /// </summary>
    const int MostSpare = 64;

    public string Ident => m_strIdent;

    /// <summary>So many properties come at once.</summary>
    public void Expect(int properties)
    {
        // Only an object without properties may swap, or it would lose them. A spare has been
        // cleared but keeps its capacity, so refilling it seldom has to grow it.
        if (m_props.Count == 0 && Spare.TryPop(out var spare))
            m_props = spare;
        m_props.EnsureCapacity(Math.Max(properties, 0)); // a garbled message may count below nothing
    }

    public bool SetProp(string name, Value val)
    {
        if (string.IsNullOrEmpty(name))
            return false;
        // One lookup finds or makes the slot. The reference holds only until the dictionary
        // changes, so nothing may add a property between here and the write to it.
        ref var stored = ref CollectionsMarshal.GetValueRefOrAddDefault(m_props, name, out var known);
        // Setting the very object that is stored already must skip the release, which would give
        // up the value that is about to be kept.
        if (known && stored != val)
        {
            // A refusal leaves the old value in place and val with the caller. Only a known name
            // gets here, so no empty slot stays behind.
            if (stored!.ValueType != val.ValueType)
            {
                LogHelper.Exception(new InvalidCastException($"set prop failed, prop type not match(name:{name} type:{stored.ValueType})"));
                return false;
            }
            stored.Release();
        }
        stored = val;

        // Told last, once the slot is written: a listener can then query the new value, or set
        // further properties although that may move the slot.
        if (known)
            Tell((name, val), static (listener, me, it) => listener.OnPropValueChanged(me, it.name, it.val));
        else
            Tell((name, val), static (listener, me, it) => listener.OnPropAdd(me, it.name, it.val));
        return true;
    }

    public VarType GetPropType(string name) => QueryProp(name)?.ValueType ?? VarType.VT_NONE;
    public bool FindProp(string name) => m_props.ContainsKey(name);
    public Value? QueryProp(string name) => m_props.TryGetValue(name, out var value) ? value : null;

    public bool QueryPropBool(string strName, ref bool result) => Query(strName, ref result, static value => value.GetBool());
    public bool QueryPropInt(string strName, ref int result) => Query(strName, ref result, static value => value.GetInt32());
    public bool QueryPropInt64(string strName, ref long result) => Query(strName, ref result, static value => value.GetInt64());
    public bool QueryPropFloat(string strName, ref float result) => Query(strName, ref result, static value => value.GetFloat());
    public bool QueryPropDouble(string strName, ref double result) => Query(strName, ref result, static value => value.GetDouble());
    public bool QueryPropString(string strName, ref string result) => Query(strName, ref result, static value => value.GetString());
    public bool QueryPropWideStr(string strName, ref string result) => Query(strName, ref result, static value => value.GetWideStr());
    public bool QueryPropObject(string strName, ref ObjectID result) => Query(strName, ref result, static value => value.GetObject());

    /// <summary>
    /// Shared path of the typed getters. A missing property and one whose value is null both answer
    /// false without a log entry; a read that fails with InvalidCastException is logged as well.
    /// </summary>
    bool Query<T>(string name, ref T result, Func<Value, T> read)
    {
        if (QueryProp(name) is not { IsNull: false } value)
            return false;
        try
        {
            // If read throws, the assignment does not happen, so the caller's default survives.
            result = read(value);
            return true;
        }
        catch (InvalidCastException e)
        {
            LogHelper.ErrorFormat("query prop value exception(name:{0} ex:{1})", name, e);
            return false;
        }
    }

    public bool SetPropBool(string strName, bool value) => Set(strName, BooleanValue.Of(value));
    public bool SetPropInt(string strName, int value) => Set(strName, IntValue.Of(value));
    public bool SetPropInt64(string strName, long value) => Set(strName, LongValue.Of(value));
    public bool SetPropFloat(string strName, float value) => Set(strName, FloatValue.Of(value));
    public bool SetPropDouble(string strName, double value) => Set(strName, DoubleValue.Of(value));
    public bool SetPropString(string strName, string value) => Set(strName, StringValue.Of(value));
    public bool SetPropWideStr(string strName, string value) => Set(strName, WideStrValue.Of(value));
    public bool SetPropObject(string strName, ObjectID value) => Set(strName, ObjectValue.Of(value));

    /// <summary>
    /// Shared path of the typed setters, which make a new value for each call. SetProp takes
    /// ownership only when it answers true, so a refused value, for an empty name or another kind
    /// than the stored one, has to be released here.
    /// </summary>
    bool Set(string name, Value value)
    {
        if (SetProp(name, value))
            return true;
        value.Release();
        return false;
    }

    public int GetPropList(ValueList result)
    {
        // Properties are never removed singly, only all together by Reset, so the dictionary
        // yields them in the order they were added. A list that held 2 names before gets 3 more
        // from an object with 3 properties, and the answer is 5.
        foreach (var name in m_props.Keys)
            result.AddString(name);
        return result.GetCount();
    }

    public int GetPropCount() => m_props.Count;

    public bool AddTable(string name, GameTable record)
    {
        if (string.IsNullOrEmpty(name))
            return false;
        m_tables[name] = record;
        // Set before the news goes out, so that what a listener changes in the table during
        // OnTableAdd is reported too. Rows the table brings along are not announced one by one.
        record.Listener = this;
        Tell(record, static (listener, me, table) => listener.OnTableAdd(me, table));
        return true;
    }

    public GameTable? GetTable(string name) => m_tables.TryGetValue(name, out var table) ? table : null;
    /// <summary>
    /// A missing table counts 0 columns and rows, just as an empty one does; FindTable tells the
    /// two apart.
    /// </summary>
    public int GetTableCols(string name) => GetTable(name)?.GetColCount() ?? 0;
    public int GetTableRows(string name) => GetTable(name)?.GetRowCount() ?? 0;
    public bool FindTable(string name) => m_tables.ContainsKey(name);
    public VarType GetTableColType(string name, int col) => GetTable(name)?.GetColType(col) ?? VarType.VT_NONE;
    /// <summary>
    /// A missing table answers -1, since 0 is a valid row.
    /// </summary>
    public int FindTableRowCI(string name, int col, Value key, int begRow) => GetTable(name)?.FindRow(col, key, begRow, ignoreCase: true) ?? -1;
    public int FindTableRow(string name, int col, Value key, int begRow) => GetTable(name)?.FindRow(col, key, begRow, ignoreCase: false) ?? -1;

    /// <summary>
    /// Null when the table or the row is not there, so callers need no check of their own
    /// beforehand.
    /// </summary>
    public Value? QueryTableData(string name, int row, int col) => GetTable(name)?.GetRow(row)?.GetValue(col);
    public bool QueryTableBool(string name, int row, int col, ref bool result) => GetTable(name)?.GetBool(row, col, ref result) ?? false;
    public bool QueryTableInt(string name, int row, int col, ref int result) => GetTable(name)?.GetInt(row, col, ref result) ?? false;
    public bool QueryTableInt64(string name, int row, int col, ref long result) => GetTable(name)?.GetInt64(row, col, ref result) ?? false;
    public bool QueryTableFloat(string name, int row, int col, ref float result) => GetTable(name)?.GetFloat(row, col, ref result) ?? false;
    public bool QueryTableDouble(string name, int row, int col, ref double result) => GetTable(name)?.GetDouble(row, col, ref result) ?? false;
    public bool QueryTableString(string name, int row, int col, ref string result) => GetTable(name)?.GetString(row, col, ref result) ?? false;
    public bool QueryTableWideStr(string name, int row, int col, ref string result) => GetTable(name)?.GetWideStr(row, col, ref result) ?? false;
    public bool QueryTableObject(string name, int row, int col, ref ObjectID result) => GetTable(name)?.GetObject(row, col, ref result) ?? false;

    /// <summary>
    /// The setters answer false for a missing table and never create one. They send no news
    /// themselves: that comes from the table through the OnTable methods below.
    /// </summary>
    public bool SetTableBool(string name, int row, int col, bool value) => GetTable(name)?.SetBool(row, col, value) ?? false;
    public bool SetTableInt(string name, int row, int col, int value) => GetTable(name)?.SetInt(row, col, value) ?? false;
    public bool SetTableInt64(string name, int row, int col, long value) => GetTable(name)?.SetInt64(row, col, value) ?? false;
    public bool SetTableFloat(string name, int row, int col, float value) => GetTable(name)?.SetFloat(row, col, value) ?? false;
    public bool SetTableDouble(string name, int row, int col, double value) => GetTable(name)?.SetDouble(row, col, value) ?? false;
    public bool SetTableString(string name, int row, int col, string value) => GetTable(name)?.SetString(row, col, value) ?? false;
    public bool SetTableWideStr(string name, int row, int col, string value) => GetTable(name)?.SetWideStr(row, col, value) ?? false;
    public bool SetTableObject(string name, int row, int col, ObjectID value) => GetTable(name)?.SetObject(row, col, value) ?? false;

    public void GetTableList(ValueList result)
    {
        foreach (var name in m_tables.Keys)
            result.AddString(name);
    }

    public string GetIdent() => m_strIdent;

    public void SetIdent(string value)
    {
        // An empty ident is ignored and the former one stays, so an ident cannot be taken back
        // this way.
        if (!string.IsNullOrEmpty(value))
            m_strIdent = value;
    }

    public ObjectID GetObjId() => m_perID;
    public void SetObjId(ObjectID id) => m_perID = id;
    public uint GetHash() => m_nHasValue;
    public void SetHash(uint hash) => m_nHasValue = hash;

    public void SetDataListener(IGameObjectDataListener? listener) => m_dataListener = listener;
    public IGameObjectDataListener? GetDataListener() => m_dataListener;
    public void EnableDataListener(bool bEnable) => m_bEnableDataListener = bEnable;
    public bool IsEnableDataListener() => m_bEnableDataListener;

    /// <summary>Empties the object without telling anyone; it keeps its ids and its listener.</summary>
    public void Reset()
    {
        // Each table is detached before it is cleared, or its clearing would be passed on to the
        // listener.
        foreach (var table in m_tables.Values)
        {
            table.Listener = null;
            table.Clear();
        }
        // The values must be released while the dictionary still lists them; after Clear nobody
        // could reach them.
        foreach (var value in m_props.Values)
            value.Release();
        m_tables.Clear();
        m_props.Clear();
        if (Spare.Count < MostSpare)
            Spare.Push(m_props);
        // Needed even when the stack was full: once pushed, the old dictionary belongs to the next
        // object that calls Expect, and two objects would otherwise share their properties.
        m_props = [];
    }

    public void OnTableNewRow(GameTable table, int nRow) =>
        Tell((table, nRow), static (listener, me, it) => listener.OnTableNewRow(me, it.table, it.nRow));

    public void OnTableRemovRow(GameTable table, int nRow) =>
        Tell((table, nRow), static (listener, me, it) => listener.OnTableRemovRow(me, it.table, it.nRow));

    public void OnTableValueChanged(GameTable table, int nRow, int nCol) =>
        Tell((table, nRow, nCol), static (listener, me, it) => listener.OnTableValueChanged(me, it.table, it.nRow, it.nCol));

    public void OnTableClear(GameTable table) =>
        Tell(table, static (listener, me, table) => listener.OnTableClear(me, table));

    /// <summary>
    /// The news travels in the argument what, so the callers' lambdas can be static and need no
    /// closure for each change.
    /// </summary>
    void Tell<T>(T what, Action<IGameObjectDataListener, LGameObject, T> how)
    {
        // Tested for each change, so switching the listener off holds back later news only, and
        // nothing is made up for when it is switched on again.
        if (!m_bEnableDataListener || m_dataListener == null)
            return;
        try
        {
            how(m_dataListener, this, what);
        }
        catch (Exception e) // a listener's mistake must not keep the rest of a message from the object
        {
            LogHelper.Exception(e);
        }
    }
}
