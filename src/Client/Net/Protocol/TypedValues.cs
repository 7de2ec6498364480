namespace Vela.Client.Core.Protocol;

/// <summary>Values that travel behind a byte for their kind, a <see cref="VarType"/>.</summary>
public static class TypedValues
{
    /// <summary>Adds values to the list; false when one is missing or of no kind that may be here.</summary>
    /// <param name="boolBytes">How wide a boolean is: 1, 4, or 0 where there may be none.</param>
    public static bool Load(LoadArchive ar, ValueList into, int count, int boolBytes)
    {
        const int leastBytes = 2; // a garbled message may count more than it holds
        into.Expect(Math.Clamp(count, 0, (ar.GetLength() - ar.GetOffset()) / leastBytes));
        for (var i = 0; i < count; i++)
        {
            var tag = 0;
            if (!ar.ReadInt8(ref tag))
                return false;
            var type = (VarType)tag;
            if (type == VarType.VT_BOOL ? boolBytes == 0 : type is < VarType.VT_INT32 or > VarType.VT_OBJECT)
                return false;
            if (!Load(ar, into, type, boolBytes))
                return false;
        }
        return true;
    }

    static bool Load(LoadArchive ar, ValueList into, VarType type, int boolBytes)
    {
        var (number, text, id) = (0, "", ObjectID.zero);
        var (big, single, real) = (0L, 0f, 0d);
        switch (type)
        {
            case VarType.VT_BOOL when boolBytes == 1 ? ar.ReadInt8(ref number) : ar.ReadInt32(ref number): into.AddBool(number != 0); return true;
            case VarType.VT_INT32 when ar.ReadInt32(ref number): into.AddInt32(number); return true;
            case VarType.VT_INT64 when ar.ReadInt64(ref big): into.AddInt64(big); return true;
            case VarType.VT_F32 when ar.ReadFloat(ref single): into.AddFloat(single); return true;
            case VarType.VT_F64 when ar.ReadDouble(ref real): into.AddDouble(real); return true;
            case VarType.VT_STRING when ar.ReadString(ref text): into.AddString(text); return true;
            case VarType.VT_WIDESTR when ar.ReadWideStr(ref text): into.AddWideStr(text); return true;
            case VarType.VT_OBJECT when ar.ReadObject(ref id): into.AddObject(id); return true;
            default: return false;
        }
    }

    /// <summary>Writes all values of the list; a kind that may not be here raises.</summary>
    public static void Store(StoreArchive ar, ValueList values, int boolBytes)
    {
        for (var i = 0; i < values.GetCount(); i++)
        {
            var type = values.GetType(i);
            ar.WriteUInt8((uint)type);
            switch (type)
            {
                case VarType.VT_BOOL when boolBytes == 1: ar.WriteInt8(values.GetBool(i, false) ? 1 : 0); break;
                case VarType.VT_BOOL when boolBytes == 4: ar.WriteInt32(values.GetBool(i, false) ? 1 : 0); break;
                case VarType.VT_INT32: ar.WriteInt32(values.GetInt32(i, 0)); break;
                case VarType.VT_INT64: ar.WriteInt64(values.GetInt64(i, 0)); break;
                case VarType.VT_F32: ar.WriteFloat(values.GetFloat(i, 0)); break;
                case VarType.VT_F64: ar.WriteDouble(values.GetDouble(i, 0)); break;
                case VarType.VT_STRING: ar.WriteString(values.GetString(i, "")); break;
                case VarType.VT_WIDESTR: ar.WriteWideStr(values.GetString(i, "")); break;
                case VarType.VT_OBJECT: ar.WriteObject(values.GetObject(i, default)); break;
                default: throw new InvalidCastException($"var type not support when store data: {type}");
            }
        }
    }
}
