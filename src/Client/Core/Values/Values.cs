/*
 * Defines the typed cells, one class for each kind of content, with a shared life: Create supplies
 * an object, Of fills it, and Release resets it and passes it to Destory. Value<TKind, T> carries
 * this for the kinds with a plain content, where TKind names the class to create and give back.
 * The null and byte cells derive from Value directly, as one has no content and the other copies
 * its array.
 */
namespace Vela.Client.Core;

/// <summary>What the kinds share: a content that is handed on as it is and reset when the value is released.</summary>
public abstract class Value<TKind, T>(VarType type, T initial) : Value(type) where TKind : Value<TKind, T>
{
    /// <summary>
    /// Kept so that Release can restore it; for texts it is "", so a released text cell doesn't
    /// hold null.
    /// </summary>
    readonly T _initial = initial;
    protected T m_value = initial;

    public override object? Content => m_value;

    public static TKind Of(T value)
    {
        var made = Create<TKind>();
        made.m_value = value;
        return made;
    }

    public override Value Clone() => Of(m_value);

    public override void Release()
    {
        // The reset comes before GiveBack, so the object is handed over without its old content.
        m_value = _initial;
        GiveBack();
    }

    /// <summary>
    /// Hands the object over as TKind. WideStrValue, whose TKind is StringValue, overrides this to
    /// go back as its own class.
    /// </summary>
    protected virtual void GiveBack() => Destory((TKind)this);
}

public sealed class NullValue() : Value(VarType.VT_NONE)
{
    public override Value Clone() => Create<NullValue>();
    public override void Release() => Destory(this);
}

public sealed class BooleanValue() : Value<BooleanValue, bool>(VarType.VT_BOOL, false)
{
    public override bool GetBool() => m_value;
    public override void SetBool(bool value) => m_value = value;
}

public sealed class IntValue() : Value<IntValue, int>(VarType.VT_INT32, 0)
{
    public override int GetInt32() => m_value;
    public override void SetInt32(int value) => m_value = value;
}

public sealed class LongValue() : Value<LongValue, long>(VarType.VT_INT64, 0)
{
    public override long GetInt64() => m_value;
    public override void SetInt64(long value) => m_value = value;
}

public sealed class FloatValue() : Value<FloatValue, float>(VarType.VT_F32, 0)
{
    public override float GetFloat() => m_value;
    public override void SetFloat(float value) => m_value = value;
}

public sealed class DoubleValue() : Value<DoubleValue, double>(VarType.VT_F64, 0)
{
    public override double GetDouble() => m_value;
    public override void SetDouble(double value) => m_value = value;
}

public class StringValue : Value<StringValue, string>
{
    public StringValue() : this(VarType.VT_STRING) { }
    protected StringValue(VarType type) : base(type, "") { }

    public override string GetString() => m_value;
    public override void SetString(string value) => m_value = value;
}

/// <summary>Travels as UTF-16; to a reader it is a text like any other, so it answers the plain getter too.</summary>
public sealed class WideStrValue() : StringValue(VarType.VT_WIDESTR)
{
    /// <summary>
    /// Hides the inherited Of, which would create a StringValue. Clone is overridden below for the
    /// same reason: the inherited one calls the inherited Of.
    /// </summary>
    public new static WideStrValue Of(string value)
    {
        var made = Create<WideStrValue>();
        made.m_value = value;
        return made;
    }

    public override string GetWideStr() => m_value;
    public override void SetWideStr(string value) => m_value = value;
    public override Value Clone() => Of(m_value);
    protected override void GiveBack() => Destory(this);
}

public sealed class ObjectValue() : Value<ObjectValue, ObjectID>(VarType.VT_OBJECT, ObjectID.zero)
{
    public override ObjectID GetObject() => m_value;
    public override void SetObject(ObjectID value) => m_value = value;
}

public sealed class ByteValue() : Value(VarType.VT_DATA)
{
    byte[]? _bytes;

    public static ByteValue Of(byte[]? value, int offset, int count)
    {
        var made = Create<ByteValue>();
        made.SetUserData(value, offset, count);
        return made;
    }

    public override object? Content => _bytes;
    /// <summary>
    /// The held array itself, so a change to it shows in this cell.
    /// </summary>
    public override byte[]? GetUserData() => _bytes;

    public override void SetUserData(byte[]? value, int offset, int count)
    {
        // Given the very array it holds, the cell keeps it whole, whatever offset and count say.
        if (value != null && value == _bytes)
            return;
        // Copies, so later changes to the caller's array don't reach the cell: offset 2 and count
        // 3 take bytes 2 to 4. A count of 0 or less stores null, and a range outside the array
        // throws.
        _bytes = value != null && count > 0 ? value.AsSpan(offset, count).ToArray() : null;
    }

    public override Value Clone() => Of(_bytes, 0, _bytes?.Length ?? 0);

    public override void Release()
    {
        _bytes = null;
        Destory(this);
    }
}
