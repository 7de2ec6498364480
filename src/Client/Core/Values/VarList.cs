/*
 * Holds loosely typed values: VarData is one cell, a kind with a boxed value, and VarList is a
 * growing row of them. Setting a cell replaces kind and value together, and reading converts the
 * value to the type asked for. A list comes from a pool through GetVarList and goes back through
 * Collect, after which the caller should let go of it. Bytes need care, as some paths copy the
 * array and others share it.
 */
using System.Globalization;

namespace Vela.Client.Core;

/// <summary>A value that may change its kind and is read as whatever is asked for; what cannot be converted reads as nothing.</summary>
public sealed class VarData(VarType type, object? value)
{
    /// <summary>
    /// Conversions don't depend on the machine's language: the text "1.5" reads as 1.5 even where a
    /// comma marks decimals.
    /// </summary>
    static readonly CultureInfo Plain = CultureInfo.InvariantCulture;

    /// <summary>
    /// Null for a cell without kind and for a data cell without bytes.
    /// </summary>
    object? m_value = value;

    public VarData() : this(VarType.VT_NONE, null) { }

    /// <summary>A copy with its own bytes.</summary>
    public VarData(VarData from) : this(from.Type, (from.m_value as byte[])?.Clone() ?? from.m_value) { }

    public VarType Type { get; private set; } = type;
    public VarType GetVarType() => Type;
    /// <summary>
    /// Goes by the kind, not the content: a data cell whose bytes are null isn't null by this test.
    /// </summary>
    public bool IsNull => Type == VarType.VT_NONE;

    public VarData Clone() => new(this);

    /// <summary>Takes kind and value over; bytes are then shared.</summary>
    public void Assign(VarData from) => Set(from.Type, from.m_value);

    /// <summary>
    /// A number is true unless it is 0. A text must be "true" or "false" in any case; "1" as text
    /// fails to convert and reads as false.
    /// </summary>
    public bool GetBool() => Read(static value => Convert.ToBoolean(value, Plain));
    /// <summary>
    /// Rounds fractions to the nearest whole number and halves to the even one: 2.5 gives 2 and 3.5
    /// gives 4. The text "12" gives 12, but "12.5" is no whole number and gives 0.
    /// </summary>
    public int GetInt32() => Read(static value => Convert.ToInt32(value, Plain));
    public long GetInt64() => Read(static value => Convert.ToInt64(value, Plain));
    public float GetFloat() => Read(static value => Convert.ToSingle(value, Plain));
    public double GetDouble() => Read(static value => Convert.ToDouble(value, Plain));
    public string GetString() => Convert.ToString(m_value, Plain) ?? "";
    public string GetWideStr() => GetString();
    /// <summary>
    /// No conversion here: a cell of another kind gives zero, even if its text looks like an id.
    /// </summary>
    public ObjectID GetObject() => m_value is ObjectID id ? id : ObjectID.zero;
    /// <summary>A copy of the bytes.</summary>
    public byte[]? GetUserData() => (byte[]?)(m_value as byte[])?.Clone();

    public void SetBool(bool value) => Set(VarType.VT_BOOL, value);
    public void SetInt32(int value) => Set(VarType.VT_INT32, value);
    public void SetInt64(long value) => Set(VarType.VT_INT64, value);
    public void SetFloat(float value) => Set(VarType.VT_F32, value);
    public void SetDouble(double value) => Set(VarType.VT_F64, value);
    public void SetString(string value) => Set(VarType.VT_STRING, value);
    public void SetWideStr(string value) => Set(VarType.VT_WIDESTR, value);
    public void SetObject(ObjectID value) => Set(VarType.VT_OBJECT, value);
    /// <summary>Keeps a copy of the bytes.</summary>
    public void SetUserData(byte[]? value) => Set(VarType.VT_DATA, value?.Clone());

    /// <summary>
    /// Kind and value change together, so that Type keeps describing what m_value holds. An array
    /// is stored as it comes; copying is up to the caller.
    /// </summary>
    void Set(VarType type, object? value) => (Type, m_value) = (type, value);

    T Read<T>(Func<object, T> convert) where T : struct
    {
        try
        {
            return m_value == null ? default : convert(m_value);
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
        {
            // Text that is no number, a number too large for the target and a content without a
            // conversion end here. An int64 of 5000000000 read as int32 gives 0, not a cut-off
            // number.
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
    readonly List<VarData> m_Values = [];

    public static VarList GetVarList() => TObjectPool<VarList>.GetObject();

    /// <summary>Empties the list and gives it back.</summary>
    public void Collect()
    {
        // Emptied before it goes back, so the next user of the pooled object doesn't find old
        // cells, and Clone can append to it.
        Clear();
        TObjectPool<VarList>.FreeObject(this);
    }

    public void Clear() => m_Values.Clear();

    public int GetCount() => m_Values.Count;
    public VarType GetType(int index) => GetData(index)?.Type ?? VarType.VT_NONE;
    /// <summary>The cell itself.</summary>
    public VarData? GetData(int index) => index < m_Values.Count ? m_Values[index] : null;

    /// <summary>
    /// In these getters def stands for a missing cell only. A cell that is there but can't be
    /// converted gives the type's own default: "abc" read by GetInt32 with def 5 gives 0.
    /// </summary>
    public bool GetBool(int index, bool def) => GetData(index)?.GetBool() ?? def;
    public int GetInt32(int index, int def) => GetData(index)?.GetInt32() ?? def;
    public long GetInt64(int index, long def) => GetData(index)?.GetInt64() ?? def;
    public float GetFloat(int index, float def) => GetData(index)?.GetFloat() ?? def;
    public double GetDouble(int index, double def) => GetData(index)?.GetDouble() ?? def;
    public string GetString(int index, string def) => GetData(index)?.GetString() ?? def;
    public string GetWideStr(int index, string def) => GetData(index)?.GetWideStr() ?? def;
    public ObjectID GetObject(int index, ObjectID def) => GetData(index)?.GetObject() ?? def;
    /// <summary>
    /// Tests for the cell instead of using ??, which would turn a cell without bytes into def. Such
    /// a cell gives null.
    /// </summary>
    public byte[]? GetUserData(int index, byte[]? def) => GetData(index) is { } cell ? cell.GetUserData() : def;

    public bool SetBool(int index, bool value) => Set(index, new(VarType.VT_BOOL, value));
    public bool SetInt(int index, int value) => Set(index, new(VarType.VT_INT32, value));
    public bool SetInt64(int index, long value) => Set(index, new(VarType.VT_INT64, value));
    public bool SetFloat(int index, float value) => Set(index, new(VarType.VT_F32, value));
    public bool SetDouble(int index, double value) => Set(index, new(VarType.VT_F64, value));
    public bool SetString(int index, string value) => Set(index, new(VarType.VT_STRING, value));
    public bool SetWideStr(int index, string value) => Set(index, new(VarType.VT_WIDESTR, value));
    public bool SetObject(int index, ObjectID value) => Set(index, new(VarType.VT_OBJECT, value));
    public bool SetUserData(int index, byte[]? value) => Set(index, new(VarType.VT_DATA, value?.Clone()));

    bool Set(int index, VarData value)
    {
        // The cast turns a negative index into a huge number, so one comparison covers both ends.
        // Setting doesn't grow the list: index 3 in a list of 3 gives false.
        if ((uint)index >= (uint)m_Values.Count)
            return false;
        // Writes into the cell that is there instead of swapping it, so a VarData taken earlier
        // through GetData shows the new value.
        m_Values[index].Assign(value);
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

    /// <summary>
    /// Copies the part, unlike the overload that takes the whole array. A null array adds a cell
    /// without bytes; a range outside the array throws.
    /// </summary>
    public void AddUserData(byte[]? value, int start, int size) => AddUserData(value?.AsSpan(start, size).ToArray());

    /// <summary>Adds an empty cell of a kind; one without kind for a number that no value has.</summary>
    public bool Add(VarType type)
    {
        // The literals carry their type, as 0L or 0f, so that the boxed value fits the kind.
        // VT_POINTER and VT_COUNT fall to the last case and become VT_NONE cells, which still take
        // up a place.
        m_Values.Add(type switch
        {
            VarType.VT_BOOL => new(type, false),
            VarType.VT_INT32 => new(type, 0),
            VarType.VT_INT64 => new(type, 0L),
            VarType.VT_F32 => new(type, 0f),
            VarType.VT_F64 => new(type, 0d),
            VarType.VT_STRING or VarType.VT_WIDESTR => new(type, ""),
            VarType.VT_OBJECT => new(type, ObjectID.zero),
            VarType.VT_DATA => new(type, null),
            _ => new(),
        });
        return true;
    }

    public VarList Clone()
    {
        var copy = GetVarList();
        copy.Copy(this);
        return copy;
    }

    /// <summary>Appends copies of all cells of another list; false when it has none.</summary>
    public bool Copy(VarList src) => Copy(src, 0, src.GetCount());

    /// <summary>Appends copies of a part of another list; false when it has nothing there.</summary>
    public bool Copy(VarList src, int start, int count)
    {
        // An empty source gives false even for start 0. A start inside the source gives true, also
        // when count is 0 and nothing is added.
        if (start >= src.GetCount())
            return false;
        // Take stops at the end of the source: start 3 and count 10 on five cells add two. Cloning
        // gives each new cell its own bytes, so the lists don't affect each other.
        foreach (var cell in src.m_Values.Skip(start).Take(count))
            m_Values.Add(cell.Clone());
        return true;
    }
}
