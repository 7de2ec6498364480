using System.Globalization;

namespace Vela.Client;

/// <summary>
/// A property of another player as the server tells it. It can be read as any kind that its value fits; what it doesn't fit reads as
/// false, 0 or empty.
/// </summary>
public sealed class PlayerQueryInfo(string propName = "", VarType type = VarType.VT_NONE, object? value = null)
{
    public string propName = propName;
    public VarType type = type;
    public object? value = value;

    public VarType GetVarType() => type;
    public bool IsNull() => type == VarType.VT_NONE;

    public bool GetBool() => Read(false);
    public int GetInt32() => Read(0);
    public long GetInt64() => Read(0L);
    public float GetFloat() => Read(0f);
    public double GetDouble() => Read(0d);
    public string GetString() => Read("");
    public string GetWideStr() => GetString();

    T Read<T>(T missing)
    {
        if (value is null || type is VarType.VT_NONE or VarType.VT_COUNT)
            return missing;
        try
        {
            return (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException)
        {
            return missing;
        }
    }

    public void SetBool(bool v) => Set(VarType.VT_BOOL, v);
    public void SetInt32(int v) => Set(VarType.VT_INT32, v);
    public void SetInt64(long v) => Set(VarType.VT_INT64, v);
    public void SetFloat(float v) => Set(VarType.VT_F32, v);
    public void SetDouble(double v) => Set(VarType.VT_F64, v);
    public void SetString(string v) => Set(VarType.VT_STRING, v);
    public void SetWideStr(string v) => Set(VarType.VT_WIDESTR, v);

    void Set(VarType kind, object v) => (type, value) = (kind, v);
}
