/*
 * Reads and writes single properties of game objects by name. Readers start from a default and let
 * the query overwrite it; writers compare through those readers and call the object's setter only
 * for a difference. The type that a caller passes picks the stored kind, so it has to agree with
 * the declared one.
 */
namespace Vela.Server;

/// <summary>
/// Properties of the server's objects. Each keeps the kind that its clients read; a missing one reads as 0 or empty,
/// and setting what is there already tells nobody.
/// </summary>
public static class ObjectValues
{
    public static int Int(this IGameObject obj, string name)
    {
        var value = 0;
        obj.QueryPropInt(name, ref value);
        return value;
    }

    public static long Long(this IGameObject obj, string name)
    {
        var value = 0L;
        obj.QueryPropInt64(name, ref value);
        return value;
    }

    public static float Float(this IGameObject obj, string name)
    {
        var value = 0f;
        obj.QueryPropFloat(name, ref value);
        return value;
    }

    /// <summary>A plain or a wide text.</summary>
    public static string Text(this IGameObject obj, string name)
    {
        var value = "";
        obj.QueryPropString(name, ref value);
        return value;
    }

    /// <summary>
    /// FindProp comes first because a missing property reads as 0, too: setting 0 must still create
    /// it.
    /// </summary>
    public static void Set(this IGameObject obj, string name, int value)
    {
        if (!obj.FindProp(name) || obj.Int(name) != value)
            obj.SetPropInt(name, value);
    }

    /// <summary>
    /// Set("HP", 5) would pick the int overload; a long property needs 5L.
    /// </summary>
    public static void Set(this IGameObject obj, string name, long value)
    {
        if (!obj.FindProp(name) || obj.Long(name) != value)
            obj.SetPropInt64(name, value);
    }

    public static void Set(this IGameObject obj, string name, float value)
    {
        if (!obj.FindProp(name) || obj.Float(name) != value)
            obj.SetPropFloat(name, value);
    }

    public static void Set(this IGameObject obj, string name, string value)
    {
        if (!obj.FindProp(name) || obj.Text(name) != value)
            obj.SetPropString(name, value);
    }

    /// <summary>
    /// Has its own name since both kinds of text are the same C# string.
    /// </summary>
    public static void SetWide(this IGameObject obj, string name, string value)
    {
        if (!obj.FindProp(name) || obj.Text(name) != value)
            obj.SetPropWideStr(name, value);
    }

    /// <summary>
    /// A missing property counts from 0, even GuildPosition, which otherwise begins with -1.
    /// </summary>
    public static void Add(this IGameObject obj, string name, int value) => obj.Set(name, obj.Int(name) + value);
}
