namespace Vela.Client.Core;

/// <summary>Kind of a typed value. The numbers are also the tags that the protocol writes before a typed argument.</summary>
public enum VarType : byte
{
    VT_NONE = 0,
    VT_BOOL = 1,
    VT_INT32 = 2,
    VT_INT64 = 3,
    VT_F32 = 4,
    VT_F64 = 5,
    /// <summary>Text sent as 8-bit bytes.</summary>
    VT_STRING = 6,
    /// <summary>Text sent as UTF-16 units.</summary>
    VT_WIDESTR = 7,
    VT_OBJECT = 8,
    /// <summary>A number kept free by the protocol: no value is of this kind.</summary>
    VT_POINTER = 9,
    VT_DATA = 10,
    VT_COUNT = 11,
}

public static class VarTypeHelper
{
    /// <summary>Whether the protocol knows the number, be there values of that kind or not.</summary>
    public static bool IsValid(int type) => type is > (int)VarType.VT_NONE and < (int)VarType.VT_COUNT;

    /// <summary>The name behind a number; nothing for one without.</summary>
    public static string? GetString(int type) => (uint)type <= (uint)VarType.VT_COUNT ? ((VarType)type).ToString() : null;
}
