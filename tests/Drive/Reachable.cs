using System.Buffers;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;
using Vela.Client.Core;

namespace Vela.Drive;

/// <summary>
/// All objects that the program can still reach, and by which way: tells what memory is made of, and who holds what should
/// be gone. It begins at the static fields of the game, and finds the shortest way to each object.
/// </summary>
public sealed class Reachable
{
    /// <summary>What the runtime holds of the program itself, and what only watches: not the game's.</summary>
    static readonly Type[] PassedBy = [typeof(MemberInfo), typeof(Assembly), typeof(Module), typeof(Thread), typeof(Reachable), typeof(Soak)];

    readonly record struct Held(object What, int Holder, FieldInfo? Field);

    static readonly Dictionary<Type, FieldInfo[]> FieldsOf = [];
    static readonly Dictionary<Type, bool> Leading = [];
    static readonly Dictionary<Type, string> Names = [];
    readonly List<Held> _all = [];
    readonly bool _hasServer;
    readonly HashSet<object> _seen = new(ReferenceEqualityComparer.Instance);

    /// <param name="server">None to look at the client alone.</param>
    public Reachable(Server.GameServer? server = null)
    {
        _hasServer = server is not null;
        foreach (var field in Roots())
            Look(field.GetValue(null), field.FieldType, -1, field);
        Look(server, typeof(object), -1, null);
        for (var at = 0; at < _all.Count; at++) // it grows meanwhile
            Follow(_all[at].What, at);
    }

    static IEnumerable<FieldInfo> Roots() =>
        from type in Types()
        where !type.ContainsGenericParameters
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        where !field.IsLiteral && LeadsOn(field.FieldType)
        select field;

    /// <summary>Those of the game, also the generic ones that its classes derive from, and the listeners of each event.</summary>
    static IEnumerable<Type> Types()
    {
        // Rooms that the library keeps for the next who asks are the game's as well.
        var all = new HashSet<Type> { typeof(ArrayPool<byte>), ArrayPool<byte>.Shared.GetType(), typeof(ArrayPool<uint>), ArrayPool<uint>.Shared.GetType() };
        foreach (var assembly in (Assembly[])[typeof(FirstScene).Assembly, typeof(SceneObject).Assembly, typeof(Server.GameServer).Assembly])
            foreach (var type in assembly.GetTypes())
                for (var of = type; of is not null && of.Namespace?.StartsWith("Vela") == true && all.Add(of); of = of.BaseType)
                    if (of.IsSubclassOf(typeof(BaseEvent)) && !of.ContainsGenericParameters)
                        all.Add(typeof(Events<>).MakeGenericType(of));
        return all;
    }

    /// <param name="declared">Of the place that has it: a value lies in its holder, unless that keeps any object there.</param>
    void Look(object? what, Type declared, int holder, FieldInfo? field)
    {
        if (what is null)
            return;
        if (declared.IsValueType)
            Follow(what, holder, field);
        else if (!Array.Exists(PassedBy, type => type.IsInstanceOfType(what)) && (_hasServer || what.GetType().Assembly != typeof(Server.GameServer).Assembly) && _seen.Add(what))
            _all.Add(new(what, holder, field));
    }

    void Follow(object what, int at, FieldInfo? outer = null)
    {
        if (what is string)
            return;
        if (what is Array list)
        {
            if (list.Rank == 1 && list.GetType().GetElementType() is { } element && LeadsOn(element))
                for (var i = 0; i < list.Length; i++)
                    Look(list.GetValue(i), element, at, null);
            return;
        }
        if (!FieldsOf.TryGetValue(what.GetType(), out var fields))
            FieldsOf[what.GetType()] = fields = [.. Fields(what.GetType())];
        foreach (var field in fields)
            Look(field.GetValue(what), field.FieldType, at, outer ?? field);
    }

    static IEnumerable<FieldInfo> Fields(Type type)
    {
        for (var of = type; of is not null; of = of.BaseType)
            foreach (var field in of.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (LeadsOn(field.FieldType))
                    yield return field;
    }

    /// <summary>Whether a value of this type is or has an object.</summary>
    static bool LeadsOn(Type type)
    {
        if (!type.IsValueType)
            return !type.IsPointer && !type.IsByRef;
        if (type.IsPrimitive || type.IsEnum || type.IsByRefLike)
            return false;
        if (!Leading.TryGetValue(type, out var leads))
        {
            Leading[type] = false;
            Leading[type] = leads = Fields(type).Any();
        }
        return leads;
    }

    /// <summary>Bytes of one object by itself.</summary>
    static long SizeOf(object what)
    {
        var layout = what.GetType().TypeHandle.Value; // begins with the size of an element and that of the whole
        var length = what switch { string text => text.Length, Array list => list.Length, _ => 0 };
        return (Marshal.ReadInt32(layout, 4) + (length == 0 ? 0 : (long)length * (ushort)Marshal.ReadInt16(layout)) + 7) & ~7;
    }

    /// <summary>How many objects and bytes there are of each type in each place, and the way to the last of them.</summary>
    public Dictionary<string, (int Count, long Bytes, string Way)> ByPlace()
    {
        const int stepsTold = 6;
        var last = new Dictionary<string, (int Count, long Bytes, int At)>();
        for (var at = 0; at < _all.Count; at++)
        {
            ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(last, $"{NameOf(_all[at].What.GetType())} in {Way(at, 1)}", out _);
            place = (place.Count + 1, place.Bytes + SizeOf(_all[at].What), at);
        }
        return last.ToDictionary(static place => place.Key, place => (place.Value.Count, place.Value.Bytes, Way(place.Value.At, stepsTold)));
    }

    /// <summary>The ways to all that is so.</summary>
    public IEnumerable<string> WaysTo(Func<object, bool> wanted) =>
        Enumerable.Range(0, _all.Count).Where(at => wanted(_all[at].What)).Select(at => Way(at, int.MaxValue));

    /// <summary>From the object back to the static field that begins the way.</summary>
    string Way(int at, int steps)
    {
        var way = new StringBuilder();
        for (; at >= 0 && steps-- > 0; at = _all[at].Holder)
        {
            var held = _all[at];
            if (held.Field is null)
            {
                steps++; // an element of a list
                continue;
            }
            way.Append(way.Length == 0 ? "" : " < ").Append(NameOf(held.Field.DeclaringType!)).Append('.').Append(held.Field.Name);
            if (held.Holder >= 0 && _all[held.Holder].What is Asset asset)
                way.Append($" of \"{asset.name}\"");
        }
        return way.ToString();
    }

    static string NameOf(Type type)
    {
        if (Names.TryGetValue(type, out var name))
            return name;
        name = type.IsArray ? NameOf(type.GetElementType()!) + "[]"
            : (type.DeclaringType is { } outer && !type.IsGenericParameter ? outer.Name.Split('`')[0] + "." : "") + type.Name.Split('`')[0] +
              (type.IsGenericType ? $"<{string.Join(", ", type.GetGenericArguments().Select(NameOf))}>" : "");
        return Names[type] = name;
    }
}
