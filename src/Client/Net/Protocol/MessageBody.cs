namespace Vela.Client.Core.Protocol;

/// <summary>
/// A message's body on its way in or out: the message names each field once, and it is read or written.
/// Every step answers false when the bytes end too early.
/// </summary>
public readonly struct MessageBody
{
    readonly LoadArchive? _in;
    readonly StoreArchive? _out;

    public MessageBody(LoadArchive reader) => _in = reader;
    public MessageBody(StoreArchive writer) => _out = writer;

    public delegate bool ItemFields<T>(MessageBody body, ref T item);

    public bool IsIncoming => _in != null;
    public bool IsAtEnd => _in != null && _in.GetOffset() >= _in.GetLength();

    public bool UInt8(ref int value) => _in?.ReadInt8(ref value) ?? _out!.WriteInt8(value);
    public bool UInt8(ref uint value) => _in?.ReadUInt8(ref value) ?? _out!.WriteUInt8(value);
    public bool Int16(ref int value) => _in?.ReadInt16(ref value) ?? _out!.WriteInt16(value);
    public bool UInt16(ref uint value) => _in?.ReadUInt16(ref value) ?? _out!.WriteUInt16(value);
    public bool Int32(ref int value) => _in?.ReadInt32(ref value) ?? _out!.WriteInt32(value);
    public bool UInt32(ref uint value) => _in?.ReadUInt32(ref value) ?? _out!.WriteUInt32(value);
    public bool Float(ref float value) => _in?.ReadFloat(ref value) ?? _out!.WriteFloat(value);
    public bool Object(ref ObjectID value) => _in?.ReadObject(ref value) ?? _out!.WriteObject(value);

    public bool Flag(ref ObjectFlag value)
    {
        var number = (int)value;
        if (!UInt8(ref number))
            return false;
        value = (ObjectFlag)number;
        return true;
    }

    /// <summary>Text behind its length.</summary>
    public bool String(ref string value) => _in?.ReadString(ref value) ?? _out!.WriteString(value);
    public bool WideStr(ref string value) => _in?.ReadWideStr(ref value) ?? _out!.WriteWideStr(value);

    /// <summary>Text up to a zero.</summary>
    public bool StringNoLen(ref string value) => _in?.ReadStringNoLen(ref value) ?? _out!.WriteStringNoLen(value);
    public bool WideStrNoLen(ref string value) => _in?.ReadWideStrNoLen(ref value) ?? _out!.WriteWideStrNoLen(value);

    /// <summary>A name in a field of fixed width, cut to fit.</summary>
    public bool Name(ref string value)
    {
        const int width = (Const.ROLENAME_MAX_LENGTH + 1) * 2;
        return _in?.ReadUnicodeLen(ref value, width) ?? _out!.WriteUnicodeLen(value, width);
    }

    /// <summary>As many bytes as the array has.</summary>
    public bool Bytes(ref byte[] value) => _in?.ReadUserDataNoLen(ref value, value.Length) ?? _out!.WriteUserDataNoLen(value);

    /// <summary>Bytes behind their count, to be written only.</summary>
    public bool Block(byte[] value) => _out!.WriteUserData(value);

    /// <summary>Bytes whose first four count them all.</summary>
    public bool SelfCountedBytes(ref byte[] value)
    {
        if (_in == null)
            return _out!.WriteUserDataNoLen(value);
        uint count = 0;
        return _in.ReadUInt32(ref count) && _in.Seek(_in.GetOffset() - 4) && _in.ReadUserDataNoLen(ref value, (int)count);
    }

    /// <summary>A number or text behind the byte that names its kind.</summary>
    public bool Tagged(ref int value) => Tag(VarType.VT_INT32) && Int32(ref value);
    public bool Tagged(ref string value) => Tag(VarType.VT_STRING) && String(ref value);

    /// <summary>Values of any kinds, each behind the byte that names it.</summary>
    /// <param name="boolBytes">How wide a boolean is here; 0 where there may be none.</param>
    public bool Values(ValueList values, int count, int boolBytes)
    {
        if (_in != null)
            return TypedValues.Load(_in, values, count, boolBytes);
        TypedValues.Store(_out!, values, boolBytes);
        return true;
    }

    /// <summary>A list behind its 16-bit count. What comes in is added to the list.</summary>
    public bool List<T>(List<T> items, ItemFields<T> fields) where T : new()
    {
        var count = items.Count;
        return Int16(ref count) && Items(items, count, fields);
    }

    public bool Items<T>(List<T> items, int count, ItemFields<T> fields) where T : new()
    {
        for (var i = 0; i < count; i++)
        {
            var item = IsIncoming ? new T() : items[i];
            if (!fields(this, ref item))
                return false;
            if (IsIncoming)
                items.Add(item);
        }
        return true;
    }

    bool Tag(VarType expected)
    {
        var tag = (int)expected;
        return UInt8(ref tag) && tag == (int)expected;
    }
}
