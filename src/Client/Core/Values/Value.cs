namespace Vela.Client.Core;

/// <summary>
/// One datum of the game server or for it: a property, a cell of a record row, an argument of a message.
/// Each kind answers its own getter and setter only; nothing is converted, not even between integer widths.
/// Values are pooled: whoever takes one releases it once.
/// </summary>
public abstract class Value(VarType type)
{
    public VarType ValueType { get; } = type;
    public bool IsNull => ValueType == VarType.VT_NONE;
    /// <summary>For whoever only wants to know whether two values are equal.</summary>
    public virtual object? Content => null;

    public static T Create<T>() where T : Value => PoolMgr<T>.Instance().Create();
    public static void Destory<T>(T value) where T : Value => PoolMgr<T>.Instance().Destory(value);

    /// <summary>A value of the same kind and content, for the caller to release.</summary>
    public abstract Value Clone();

    /// <summary>Resets the value and gives it back to its pool.</summary>
    public abstract void Release();

    public virtual bool GetBool() => throw NoGet();
    public virtual int GetInt32() => throw NoGet();
    public virtual long GetInt64() => throw NoGet();
    public virtual float GetFloat() => throw NoGet();
    public virtual double GetDouble() => throw NoGet();
    public virtual string GetString() => throw NoGet();
    public virtual string GetWideStr() => throw NoGet();
    public virtual ObjectID GetObject() => throw NoGet();
    /// <summary>The value's own array, not a copy.</summary>
    public virtual byte[]? GetUserData() => throw NoGet();

    public virtual void SetBool(bool value) => throw NoSet();
    public virtual void SetInt32(int value) => throw NoSet();
    public virtual void SetInt64(long value) => throw NoSet();
    public virtual void SetFloat(float value) => throw NoSet();
    public virtual void SetDouble(double value) => throw NoSet();
    public virtual void SetString(string value) => throw NoSet();
    public virtual void SetWideStr(string value) => throw NoSet();
    public virtual void SetObject(ObjectID value) => throw NoSet();
    /// <summary>Stores a copy of the bytes.</summary>
    public void SetUserData(byte[]? value) => SetUserData(value, 0, value?.Length ?? 0);
    public virtual void SetUserData(byte[]? value, int offset, int count) => throw NoSet();

    InvalidCastException NoGet() => new($"type not match, couldn't get value, type is:{ValueType}");
    InvalidCastException NoSet() => new($"type not match, couldn't set value, type is:{ValueType}");
}
