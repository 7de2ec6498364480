namespace Vela.Client.Core;

/// <summary>
/// Ordered cells of mixed kinds: a row of a record table, the arguments of a message.
/// A cell keeps the kind it was added with. The list owns its values; whoever takes a list releases it once.
/// </summary>
public sealed class ValueList
{
    readonly List<ValueCell> m_Values = [];
    bool _isFree;

    /// <summary>Grows with each owner, so that whoever still holds the list of an earlier one can tell.</summary>
    public int Use { get; private set; }

    /// <summary>An empty list from the pool.</summary>
    public static ValueList Get()
    {
        var list = PoolMgr<ValueList>.Instance().Create();
        list._isFree = false;
        return list;
    }

    /// <summary>Gives the values and then the list back to their pools.</summary>
    public void Release()
    {
        if (_isFree)
        {
            // Twice in the pool, it would serve two owners at once.
            LogHelper.Error("a value list was released twice");
            return;
        }
        Clear();
        (_isFree, Use) = (true, Use + 1);
        PoolMgr<ValueList>.Instance().Destory(this);
    }

    public void Clear()
    {
        foreach (var cell in m_Values)
            cell.Value?.Release();
        m_Values.Clear();
        AskedBehind = null;
    }

    /// <summary>So many more cells will come: thousands of them would make it grow again and again.</summary>
    public void Expect(int cells) => m_Values.EnsureCapacity(m_Values.Count + cells);

    public int GetCount() => m_Values.Count;
    public VarType GetType(int index) => (uint)index < (uint)m_Values.Count ? m_Values[index].Type : VarType.VT_NONE;
    /// <summary>The cell itself, still owned by the list.</summary>
    public Value? GetValue(int index) => (uint)index < (uint)m_Values.Count ? ValueAt(index) : null;

    Value ValueAt(int index)
    {
        var cell = m_Values[index];
        if (cell.Value is { } known)
            return known;
        var value = cell.ToValue();
        m_Values[index] = new(value);
        return value;
    }

    /// <summary>The last cell that somebody wanted to read and that isn't there.</summary>
    public int? AskedBehind { get; private set; }

    // The default stands in for a missing cell only. A cell of another kind raises.
    public bool GetBool(int index, bool def) => index < m_Values.Count ? m_Values[index].Bool ?? ValueAt(index).GetBool() : Missing(index, def);
    public int GetInt32(int index, int def) => index < m_Values.Count ? m_Values[index].Int32 ?? ValueAt(index).GetInt32() : Missing(index, def);
    public long GetInt64(int index, long def) => index < m_Values.Count ? m_Values[index].Int64 ?? ValueAt(index).GetInt64() : Missing(index, def);
    public float GetFloat(int index, float def) => index < m_Values.Count ? m_Values[index].Single ?? ValueAt(index).GetFloat() : Missing(index, def);
    public double GetDouble(int index, double def) => index < m_Values.Count ? m_Values[index].Real ?? ValueAt(index).GetDouble() : Missing(index, def);
    public string GetString(int index, string def) => index < m_Values.Count ? m_Values[index].Text ?? ValueAt(index).GetString() : Missing(index, def);
    public string GetWideStr(int index, string def) => index < m_Values.Count ? m_Values[index].WideText ?? ValueAt(index).GetWideStr() : Missing(index, def);
    public ObjectID GetObject(int index, ObjectID def) => index < m_Values.Count ? m_Values[index].Object ?? ValueAt(index).GetObject() : Missing(index, def);
    /// <summary>The cell's own array, not a copy.</summary>
    public byte[]? GetUserData(int index, byte[]? def) => index < m_Values.Count ? ValueAt(index).GetUserData() : Missing(index, def);

    T Missing<T>(int index, T def)
    {
        AskedBehind = index;
        return def;
    }

    public bool SetBool(int index, bool value) => Set(index, new(value), value, static (cell, value) => cell.SetBool(value));
    public bool SetInt(int index, int value) => Set(index, new(value), value, static (cell, value) => cell.SetInt32(value));
    public bool SetInt64(int index, long value) => Set(index, new(value), value, static (cell, value) => cell.SetInt64(value));
    public bool SetFloat(int index, float value) => Set(index, new(value), value, static (cell, value) => cell.SetFloat(value));
    public bool SetDouble(int index, double value) => Set(index, new(value), value, static (cell, value) => cell.SetDouble(value));
    public bool SetString(int index, string value) => Set(index, new(value, isWide: false), value, static (cell, value) => cell.SetString(value));
    public bool SetWideStr(int index, string value) => Set(index, new(value, isWide: true), value, static (cell, value) => cell.SetWideStr(value));
    public bool SetObject(int index, ObjectID value) => Set(index, new(value), value, static (cell, value) => cell.SetObject(value));
    public bool SetUserData(int index, byte[]? value)
    {
        GetValue(index)?.SetUserData(value);
        return (uint)index < (uint)m_Values.Count;
    }

    /// <summary>False without such a cell.</summary>
    bool Set<T>(int index, ValueCell plain, T value, Action<Value, T> set)
    {
        if ((uint)index >= (uint)m_Values.Count)
            return false;
        var cell = m_Values[index];
        if (cell.Value is null && cell.Type == plain.Type)
            m_Values[index] = plain;
        else
            set(ValueAt(index), value);
        return true;
    }

    public void AddBool(bool value) => m_Values.Add(new(value));
    public void AddInt32(int value) => m_Values.Add(new(value));
    public void AddInt64(long value) => m_Values.Add(new(value));
    public void AddFloat(float value) => m_Values.Add(new(value));
    public void AddDouble(double value) => m_Values.Add(new(value));
    public void AddString(string value) => m_Values.Add(new(value, isWide: false));
    public void AddWideStr(string value) => m_Values.Add(new(value, isWide: true));
    public void AddObject(ObjectID value) => m_Values.Add(new(value));
    public void AddUserData(byte[]? value) => AddUserData(value, 0, value?.Length ?? 0);
    public void AddUserData(byte[]? value, int start, int size) => m_Values.Add(new(ByteValue.Of(value, start, size)));

    /// <summary>Adds a value by its exact type, and the cells of a list one by one; false for a type that no cell has, such as an enumeration.</summary>
    public bool AddBoxed(object? value)
    {
        switch (value)
        {
            case bool flag: AddBool(flag); return true;
            case int number: AddInt32(number); return true;
            case long number: AddInt64(number); return true;
            case float number: AddFloat(number); return true;
            case double number: AddDouble(number); return true;
            case string text: AddString(text); return true;
            case WideStr text: AddWideStr(text.Content); return true;
            case ObjectID id: AddObject(id); return true;
            case byte[] bytes: AddUserData(bytes); return true;
            case ValueList cells: Copy(cells); return true;
            default: return false;
        }
    }

    /// <summary>Adds an empty cell of a kind; false for a number that no value has.</summary>
    public bool Add(VarType type)
    {
        switch (type)
        {
            case VarType.VT_BOOL: AddBool(false); return true;
            case VarType.VT_INT32: AddInt32(0); return true;
            case VarType.VT_INT64: AddInt64(0); return true;
            case VarType.VT_F32: AddFloat(0); return true;
            case VarType.VT_F64: AddDouble(0); return true;
            case VarType.VT_STRING: AddString(""); return true;
            case VarType.VT_WIDESTR: AddWideStr(""); return true;
            case VarType.VT_OBJECT: AddObject(ObjectID.zero); return true;
            case VarType.VT_DATA: AddUserData(null); return true;
            default: return false;
        }
    }

    public ValueList Clone()
    {
        var copy = Get();
        copy.Copy(this);
        return copy;
    }

    /// <summary>Appends copies of all cells of another list; false when it has none.</summary>
    public bool Copy(ValueList src) => Copy(src, 0, src.GetCount());

    public bool Copy(ValueList src, int start, int count)
    {
        if (start >= src.GetCount())
            return false;
        var end = (int)Math.Min(src.GetCount(), (long)start + count);
        Expect(end - start);
        for (var i = start; i < end; i++)
            m_Values.Add(src.m_Values[i].Value is { } value ? new(value.Clone()) : src.m_Values[i]);
        return true;
    }
}
