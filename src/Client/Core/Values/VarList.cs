using System.Globalization;

namespace Vela.Client.Core;

/// <summary>A value that may change its kind and is read as whatever is asked for; what cannot be converted reads as nothing.</summary>
public sealed class VarData(VarType type, object? value)
{
    static readonly CultureInfo Plain = CultureInfo.InvariantCulture;

    public VarData() : this(VarType.VT_NONE, null) { }

    public VarType Type { get; private set; } = type;
    public bool IsNull => Type == VarType.VT_NONE;

    public VarData Clone() => new(Type, (value as byte[])?.Clone() ?? value);

    public bool GetBool() => Read(static value => Convert.ToBoolean(value, Plain));
    public int GetInt32() => Read(static value => Convert.ToInt32(value, Plain));
    public long GetInt64() => Read(static value => Convert.ToInt64(value, Plain));
    public float GetFloat() => Read(static value => Convert.ToSingle(value, Plain));
    public double GetDouble() => Read(static value => Convert.ToDouble(value, Plain));
    public string GetString() => Convert.ToString(value, Plain) ?? "";
    public string GetWideStr() => GetString();
    public ObjectID GetObject() => value is ObjectID id ? id : ObjectID.zero;
    /// <summary>A copy of the bytes.</summary>
    public byte[]? GetUserData() => (byte[]?)(value as byte[])?.Clone();

    public void Set(VarType newType, object? newValue)
    {
        Type = newType;
        value = newValue;
    }

    T Read<T>(Func<object, T> convert) where T : struct
    {
        try
        {
            return value == null ? default : convert(value);
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
        {
            return default;
        }
    }
}

/// <summary>
/// A list for values whose kind does not matter: unlike <see cref="ValueList"/> its cells convert
/// when read and take the kind of what is set.
/// </summary>
public sealed class VarList
{
    static readonly Queue<VarList> Free = new();

    readonly List<VarData> m_Values = [];

    public static VarList GetVarList() => Free.TryDequeue(out var kept) ? kept : new VarList();

    /// <summary>Empties the list and gives it back.</summary>
    public void Collect()
    {
        Clear();
        Free.Enqueue(this);
    }

    public void Clear() => m_Values.Clear();

    public int GetCount() => m_Values.Count;
    public VarType GetType(int index) => GetData(index)?.Type ?? VarType.VT_NONE;
    /// <summary>The cell itself.</summary>
    public VarData? GetData(int index) => index < m_Values.Count ? m_Values[index] : null;

    public bool GetBool(int index, bool def) => GetData(index)?.GetBool() ?? def;
    public int GetInt32(int index, int def) => GetData(index)?.GetInt32() ?? def;
    public long GetInt64(int index, long def) => GetData(index)?.GetInt64() ?? def;
    public float GetFloat(int index, float def) => GetData(index)?.GetFloat() ?? def;
    public double GetDouble(int index, double def) => GetData(index)?.GetDouble() ?? def;
    public string GetString(int index, string def) => GetData(index)?.GetString() ?? def;
    public string GetWideStr(int index, string def) => GetData(index)?.GetWideStr() ?? def;
    public ObjectID GetObject(int index, ObjectID def) => GetData(index)?.GetObject() ?? def;
    public byte[]? GetUserData(int index, byte[]? def) => GetData(index) is { } cell ? cell.GetUserData() : def;

    public bool SetBool(int index, bool value) => Set(index, VarType.VT_BOOL, value);
    public bool SetInt(int index, int value) => Set(index, VarType.VT_INT32, value);
    public bool SetInt64(int index, long value) => Set(index, VarType.VT_INT64, value);
    public bool SetFloat(int index, float value) => Set(index, VarType.VT_F32, value);
    public bool SetDouble(int index, double value) => Set(index, VarType.VT_F64, value);
    public bool SetString(int index, string value) => Set(index, VarType.VT_STRING, value);
    public bool SetWideStr(int index, string value) => Set(index, VarType.VT_WIDESTR, value);
    public bool SetObject(int index, ObjectID value) => Set(index, VarType.VT_OBJECT, value);
    public bool SetUserData(int index, byte[]? value) => Set(index, VarType.VT_DATA, value?.Clone());

    bool Set(int index, VarType type, object? value)
    {
        if ((uint)index >= (uint)m_Values.Count)
            return false;
        m_Values[index].Set(type, value);
        return true;
    }

    public void AddBool(bool value) => m_Values.Add(new(VarType.VT_BOOL, value));
    public void AddInt(int value) => m_Values.Add(new(VarType.VT_INT32, value));
    public void AddInt64(long value) => m_Values.Add(new(VarType.VT_INT64, value));
    public void AddFloat(float value) => m_Values.Add(new(VarType.VT_F32, value));
    public void AddDouble(double value) => m_Values.Add(new(VarType.VT_F64, value));
    public void AddString(string value) => m_Values.Add(new(VarType.VT_STRING, value));
    public void AddWideStr(string value) => m_Values.Add(new(VarType.VT_WIDESTR, value));
    public void AddObject(ObjectID value) => m_Values.Add(new(VarType.VT_OBJECT, value));
    /// <summary>Holds the array itself, not a copy.</summary>
    public void AddUserData(byte[]? value) => m_Values.Add(new(VarType.VT_DATA, value));

    public VarList Clone()
    {
        var copy = GetVarList();
        copy.Copy(this, 0, GetCount());
        return copy;
    }

    /// <summary>Appends copies of a part of another list; false when it has nothing there.</summary>
    public bool Copy(VarList src, int start, int count)
    {
        if (start >= src.GetCount())
            return false;
        foreach (var cell in src.m_Values.Skip(start).Take(count))
            m_Values.Add(cell.Clone());
        return true;
    }
}
