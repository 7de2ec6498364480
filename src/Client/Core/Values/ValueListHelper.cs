/*
 * Lets callers read, set and append cells of a ValueList without first checking that there is one.
 * Each method is a null-conditional forward: with a list, the list's own rules for index and
 * default apply. Without one, getters give the caller's default or a fixed answer, setters report
 * false and adders do nothing. No state is kept here, and no list is created to take a value.
 */
namespace Vela.Client.Core;

/// <summary>The accessors of <see cref="ValueList"/> for a list that may be missing.</summary>
public static class ValueListHelper
{
    public static VarType GetType(ValueList? list, int index) => list?.GetType(index) ?? VarType.VT_NONE;

    // Without a list some getters forget the default. Callers have come to rely on it.
    public static bool GetBool(ValueList? list, int index, bool def) => list?.GetBool(index, def) ?? false;
    /// <summary>
    /// The ?. makes the result nullable, so ?? steps in when there is no list: GetInt32(null, 3, 7)
    /// gives 7.
    /// </summary>
    public static int GetInt32(ValueList? list, int index, int def) => list?.GetInt32(index, def) ?? def;
    public static long GetInt64(ValueList? list, int index, long def) => list?.GetInt64(index, def) ?? def;
    public static float GetFloat(ValueList? list, int index, float def) => list?.GetFloat(index, def) ?? def;
    public static double GetDouble(ValueList? list, int index, double def) => list?.GetDouble(index, def) ?? def;
    public static string GetString(ValueList? list, int index, string def) => list?.GetString(index, def) ?? def;
    /// <summary>
    /// One of the getters that forget the default: without a list, a default of "x" comes back as
    /// "" here but as "x" from GetString.
    /// </summary>
    public static string GetWideStr(ValueList? list, int index, string def) => list?.GetWideStr(index, def) ?? "";
    public static ObjectID GetObject(ValueList? list, int index, ObjectID def) => list?.GetObject(index, def) ?? def;
    /// <summary>
    /// Without a list this is null even if def holds bytes, since no ?? brings def back.
    /// </summary>
    public static byte[]? GetUserData(ValueList? list, int index, byte[]? def) => list?.GetUserData(index, def);

    /// <summary>
    /// False can come from a missing list or from the list itself; the result doesn't tell which.
    /// </summary>
    public static bool SetBool(ValueList? list, int index, bool value) => list?.SetBool(index, value) ?? false;
    /// <summary>
    /// The list names this setter SetInt, though its adder is AddInt32.
    /// </summary>
    public static bool SetInt32(ValueList? list, int index, int value) => list?.SetInt(index, value) ?? false;
    public static bool SetInt64(ValueList? list, int index, long value) => list?.SetInt64(index, value) ?? false;
    public static bool SetFloat(ValueList? list, int index, float value) => list?.SetFloat(index, value) ?? false;
    public static bool SetDouble(ValueList? list, int index, double value) => list?.SetDouble(index, value) ?? false;
    public static bool SetString(ValueList? list, int index, string value) => list?.SetString(index, value) ?? false;
    public static bool SetWideStr(ValueList? list, int index, string value) => list?.SetWideStr(index, value) ?? false;
    public static bool SetObject(ValueList? list, int index, ObjectID value) => list?.SetObject(index, value) ?? false;
    public static bool SetUserData(ValueList? list, int index, byte[]? value) => list?.SetUserData(index, value) ?? false;

    /// <summary>
    /// Adders return nothing, so a value meant for a missing list is dropped without a sign.
    /// </summary>
    public static void AddBool(ValueList? list, bool value) => list?.AddBool(value);
    public static void AddInt32(ValueList? list, int value) => list?.AddInt32(value);
    public static void AddInt64(ValueList? list, long value) => list?.AddInt64(value);
    public static void AddFloat(ValueList? list, float value) => list?.AddFloat(value);
    public static void AddDouble(ValueList? list, double value) => list?.AddDouble(value);
    public static void AddString(ValueList? list, string value) => list?.AddString(value);
    public static void AddWideStr(ValueList? list, string value) => list?.AddWideStr(value);
    public static void AddObject(ValueList? list, ObjectID value) => list?.AddObject(value);
    public static void AddUserData(ValueList? list, byte[]? value) => list?.AddUserData(value);
    /// <summary>
    /// start and size go to the list as they are; without a list they aren't looked at.
    /// </summary>
    public static void AddUserData(ValueList? list, byte[]? value, int start, int size) => list?.AddUserData(value, start, size);
}
