/*
 * Lets callers use a VarList that may be null, by forwarding each call only if there is a list.
 * With one, its cells convert on reading and change kind on setting as usual. Without one, getters
 * give the default or a fixed answer, setters give false and adders have no effect. The class
 * holds no state and doesn't fetch a list from the pool.
 */
namespace Vela.Client.Core;

/// <summary>The accessors of <see cref="VarList"/> for a list that may be missing.</summary>
public static class VarListHelper
{
    /// <summary>
    /// VT_NONE has three sources: no list, no such cell, or a cell without kind.
    /// </summary>
    public static VarType GetType(VarList? list, int index) => list?.GetType(index) ?? VarType.VT_NONE;

    // Without a list some getters forget the default. Callers have come to rely on it.
    public static bool GetBool(VarList? list, int index, bool def) => list?.GetBool(index, def) ?? false;
    /// <summary>
    /// def covers a missing list here and a missing cell inside the list. A cell that can't be
    /// converted still gives 0, not def.
    /// </summary>
    public static int GetInt32(VarList? list, int index, int def) => list?.GetInt32(index, def) ?? def;
    public static long GetInt64(VarList? list, int index, long def) => list?.GetInt64(index, def) ?? def;
    public static float GetFloat(VarList? list, int index, float def) => list?.GetFloat(index, def) ?? def;
    public static double GetDouble(VarList? list, int index, double def) => list?.GetDouble(index, def) ?? def;
    public static string GetString(VarList? list, int index, string def) => list?.GetString(index, def) ?? def;
    /// <summary>
    /// Gives "" without a list, but def when the list is there and the cell is missing.
    /// </summary>
    public static string GetWideStr(VarList? list, int index, string def) => list?.GetWideStr(index, def) ?? "";
    public static ObjectID GetObject(VarList? list, int index, ObjectID def) => list?.GetObject(index, def) ?? def;
    /// <summary>
    /// Null without a list, whatever def is; with a list, def is used for a missing cell.
    /// </summary>
    public static byte[]? GetUserData(VarList? list, int index, byte[]? def) => list?.GetUserData(index, def);

    /// <summary>
    /// False without a list or for an index outside it; in both cases nothing is stored.
    /// </summary>
    public static bool SetBool(VarList? list, int index, bool value) => list?.SetBool(index, value) ?? false;
    public static bool SetInt32(VarList? list, int index, int value) => list?.SetInt(index, value) ?? false;
    public static bool SetInt64(VarList? list, int index, long value) => list?.SetInt64(index, value) ?? false;
    public static bool SetFloat(VarList? list, int index, float value) => list?.SetFloat(index, value) ?? false;
    public static bool SetDouble(VarList? list, int index, double value) => list?.SetDouble(index, value) ?? false;
    public static bool SetString(VarList? list, int index, string value) => list?.SetString(index, value) ?? false;
    public static bool SetWideStr(VarList? list, int index, string value) => list?.SetWideStr(index, value) ?? false;
    public static bool SetObject(VarList? list, int index, ObjectID value) => list?.SetObject(index, value) ?? false;
    /// <summary>
    /// The list stores a copy, so the caller may go on using the array.
    /// </summary>
    public static bool SetUserData(VarList? list, int index, byte[]? value) => list?.SetUserData(index, value) ?? false;

    public static void AddBool(VarList? list, bool value) => list?.AddBool(value);
    public static void AddInt(VarList? list, int value) => list?.AddInt(value);
    public static void AddInt64(VarList? list, long value) => list?.AddInt64(value);
    public static void AddFloat(VarList? list, float value) => list?.AddFloat(value);
    public static void AddDouble(VarList? list, double value) => list?.AddDouble(value);
    public static void AddString(VarList? list, string value) => list?.AddString(value);
    public static void AddWideStr(VarList? list, string value) => list?.AddWideStr(value);
    public static void AddObject(VarList? list, ObjectID value) => list?.AddObject(value);
    /// <summary>
    /// The list keeps this very array, so later changes to it show in the cell. The overload with
    /// start and size stores a copy of that part.
    /// </summary>
    public static void AddUserData(VarList? list, byte[]? value) => list?.AddUserData(value);
    public static void AddUserData(VarList? list, byte[]? value, int start, int size) => list?.AddUserData(value, start, size);
}
