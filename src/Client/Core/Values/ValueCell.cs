namespace Vela.Client.Core;

/// <summary>
/// A cell of a <see cref="ValueList"/>. Messages bring thousands, each read once: it becomes a <see cref="Value"/> only when somebody asks for that.
/// </summary>
readonly struct ValueCell
{
    sealed class Kind(VarType type)
    {
        public readonly VarType Type = type;
    }

    static readonly Kind Flag = new(VarType.VT_BOOL), Int = new(VarType.VT_INT32), Long = new(VarType.VT_INT64), Float = new(VarType.VT_F32), Double = new(VarType.VT_F64), Id = new(VarType.VT_OBJECT);

    /// <summary>The kind of a plain number, a plain text, or the value.</summary>
    readonly object _held;
    /// <summary>The plain number; 1 for a wide text.</summary>
    readonly long _bits;

    ValueCell(object held, long bits) => (_held, _bits) = (held, bits);

    public ValueCell(Value value) : this(value, 0) { }
    public ValueCell(bool value) : this(Flag, value ? 1 : 0) { }
    public ValueCell(int value) : this(Int, value) { }
    public ValueCell(long value) : this(Long, value) { }
    public ValueCell(float value) : this(Float, BitConverter.SingleToInt32Bits(value)) { }
    public ValueCell(double value) : this(Double, BitConverter.DoubleToInt64Bits(value)) { }
    public ValueCell(string value, bool isWide) : this(value, isWide ? 1 : 0) { }
    public ValueCell(ObjectID value) : this(Id, (long)value.m_nSerial << 32 | value.m_nIdent) { }

    public VarType Type => _held switch
    {
        Kind kind => kind.Type,
        string => _bits == 0 ? VarType.VT_STRING : VarType.VT_WIDESTR,
        _ => Value!.ValueType,
    };

    /// <summary>None while the cell is plain.</summary>
    public Value? Value => _held as Value;

    // None for a cell of another kind, and for a value.
    public bool? Bool => _held == Flag ? _bits != 0 : null;
    public int? Int32 => _held == Int ? (int)_bits : null;
    public long? Int64 => _held == Long ? _bits : null;
    public float? Single => _held == Float ? BitConverter.Int32BitsToSingle((int)_bits) : null;
    public double? Real => _held == Double ? BitConverter.Int64BitsToDouble(_bits) : null;
    public ObjectID? Object => _held == Id ? new ObjectID((uint)_bits, (uint)(_bits >> 32)) : null;
    /// <summary>Of either kind.</summary>
    public string? Text => _held as string;
    public string? WideText => _bits == 0 ? null : Text;

    public Value ToValue() => Type switch
    {
        _ when Value is { } value => value,
        VarType.VT_BOOL => BooleanValue.Of(Bool!.Value),
        VarType.VT_INT32 => IntValue.Of(Int32!.Value),
        VarType.VT_INT64 => LongValue.Of(Int64!.Value),
        VarType.VT_F32 => FloatValue.Of(Single!.Value),
        VarType.VT_F64 => DoubleValue.Of(Real!.Value),
        VarType.VT_STRING => StringValue.Of(Text!),
        VarType.VT_WIDESTR => WideStrValue.Of(Text!),
        _ => ObjectValue.Of(Object!.Value),
    };
}
