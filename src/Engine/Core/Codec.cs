/*
 * Turns the JSON values of a template into typed values, and copies such values when an object is
 * copied. Codec.For picks one codec per type and keeps it in a table shared by all threads. The
 * members of a TypeModel call that codec, boxed or typed, and the codecs of arrays, lists,
 * dictionaries and nullables go through Codec<T>.Of for what they contain. DataCodec closes the
 * circle by asking TypeModel for the members of a class, so nested data is handled level by level.
 */
using System.Collections.Concurrent;
using System.Text.Json;

namespace Vela.Engine;

/// <summary>How values of one type are read from a template and copied with an object.</summary>
abstract class Codec
{
    static readonly ConcurrentDictionary<Type, Codec> Known = new();

    public abstract object? ReadBoxed(JsonElement value, TemplateContext context);
    public abstract object? CopyBoxed(object? value);

    /// <summary>
    /// Two threads may both run Make for a new type, but GetOrAdd hands both the one that was
    /// stored. A type that Make refuses is not stored and throws again on the next call.
    /// </summary>
    public static Codec For(Type type) => Known.GetOrAdd(type, static t => Make(t));

    /// <summary>
    /// The order matters: the last line takes whatever is left as plain data, so each special kind
    /// must be caught before it. Codecs for contents are not made here but looked up on first use,
    /// which lets a class hold a list of its own kind without endless recursion.
    /// </summary>
    static Codec Make(Type t)
    {
        if (Plain(t) is { } plain)
            return plain;
        if (t.IsEnum)
            return New(typeof(EnumCodec<>), t);
        if (typeof(EngineObject).IsAssignableFrom(t))
            return New(typeof(ReferenceCodec<>), t);
        if (t.IsArray)
            return New(typeof(ArrayCodec<>), t.GetElementType()!);
        if (t.IsGenericType && t.GetGenericTypeDefinition() == typeof(List<>))
            return New(typeof(ListCodec<>), t.GetGenericArguments());
        if (t.IsGenericType && t.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return New(typeof(DictionaryCodec<,>), t.GetGenericArguments());
        if (Nullable.GetUnderlyingType(t) is { } inner)
            return New(typeof(NullableCodec<>), inner);
        if (typeof(Delegate).IsAssignableFrom(t) || t.IsPointer || t == typeof(object))
            throw new NotSupportedException($"{t} can't be authored.");
        return New(typeof(DataCodec<>), t);
    }

    static Codec New(Type generic, params Type[] arguments) => (Codec)Activator.CreateInstance(generic.MakeGenericType(arguments))!;

    static Codec? Plain(Type t)
    {
        // A number, true or an object where text is expected gives its JSON source, so 1.50
        // becomes "1.50".
        if (t == typeof(string)) return new PlainCodec<string?>(static e => e.ValueKind == JsonValueKind.Null ? null : e.ValueKind == JsonValueKind.String ? e.GetString() : e.GetRawText());
        if (t == typeof(bool)) return new PlainCodec<bool>(static e => e.ValueKind == JsonValueKind.Number ? e.GetInt32() != 0 : e.GetBoolean());
        if (t == typeof(int)) return new PlainCodec<int>(static e => e.GetInt32());
        if (t == typeof(float)) return new PlainCodec<float>(static e => e.GetSingle());
        if (t == typeof(long)) return new PlainCodec<long>(static e => e.GetInt64());
        if (t == typeof(double)) return new PlainCodec<double>(static e => e.GetDouble());
        if (t == typeof(uint)) return new PlainCodec<uint>(static e => e.GetUInt32());
        if (t == typeof(ulong)) return new PlainCodec<ulong>(static e => e.GetUInt64());
        if (t == typeof(short)) return new PlainCodec<short>(static e => e.GetInt16());
        if (t == typeof(ushort)) return new PlainCodec<ushort>(static e => e.GetUInt16());
        if (t == typeof(byte)) return new PlainCodec<byte>(static e => e.GetByte());
        if (t == typeof(sbyte)) return new PlainCodec<sbyte>(static e => e.GetSByte());
        // Takes the first UTF-16 unit and ignores the rest; an empty text throws.
        if (t == typeof(char)) return new PlainCodec<char>(static e => e.GetString()![0]);
        if (t == typeof(Vector2)) return new PlainCodec<Vector2>(static e => new(N(e, 0), N(e, 1)));
        if (t == typeof(Vector3)) return new PlainCodec<Vector3>(static e => new(N(e, 0), N(e, 1), N(e, 2)));
        if (t == typeof(Vector4)) return new PlainCodec<Vector4>(static e => new(N(e, 0), N(e, 1), N(e, 2), N(e, 3)));
        // Three numbers are angles in degrees, four are the components x, y, z, w: [0, 90, 0] is a
        // quarter turn about y.
        if (t == typeof(Quaternion)) return new PlainCodec<Quaternion>(static e => e.GetArrayLength() == 3 ? Rotation.FromEuler(N(e, 0), N(e, 1), N(e, 2)) : new(N(e, 0), N(e, 1), N(e, 2), N(e, 3)));
        if (t == typeof(Rect)) return new PlainCodec<Rect>(static e => new(N(e, 0), N(e, 1), N(e, 2), N(e, 3)));
        if (t == typeof(Bounds)) return new PlainCodec<Bounds>(static e => new(new(N(e, 0), N(e, 1), N(e, 2)), new(N(e, 3), N(e, 4), N(e, 5))));
        // An array holds channels from 0 to 1, not bytes, with alpha 1 if left out: [1, 0, 0]
        // equals "#F00".
        if (t == typeof(Color)) return new PlainCodec<Color>(static e => e.ValueKind == JsonValueKind.Array
            ? new(N(e, 0), N(e, 1), N(e, 2), e.GetArrayLength() > 3 ? N(e, 3) : 1)
            : Color.TryParse(e.GetString(), out var c) ? c : throw new FormatException($"\"{e}\" is no colour."));
        if (t == typeof(CurveKey)) return new PlainCodec<CurveKey>(static e => e.GetArrayLength() == 2 ? new(N(e, 0), N(e, 1)) : new(N(e, 0), N(e, 1), N(e, 2), N(e, 3)));
        return null;
    }

    /// <summary>
    /// Throws if the array is too short; surplus numbers are never looked at.
    /// </summary>
    static float N(JsonElement e, int i) => e[i].GetSingle();
}

abstract class Codec<T> : Codec
{
    /// <summary>
    /// Looked up once per T, which spares the typed path the table and the boxing. If For throws
    /// here, the runtime wraps it in a TypeInitializationException.
    /// </summary>
    public static readonly Codec<T> Of = (Codec<T>)For(typeof(T));

    public abstract T Read(JsonElement value, TemplateContext context);
    public virtual T Copy(T value) => value;

    public override object? ReadBoxed(JsonElement value, TemplateContext context) => Read(value, context);
    /// <summary>
    /// Null must be stopped here, since unboxing it to a value type would throw.
    /// </summary>
    public override object? CopyBoxed(object? value) => value is null ? null : Copy((T)value);
}

sealed class PlainCodec<T>(Func<JsonElement, T> read) : Codec<T>
{
    public override T Read(JsonElement value, TemplateContext context) => read(value);
    /// <summary>
    /// The value needs no change, so the same box goes back instead of being unboxed and boxed
    /// anew.
    /// </summary>
    public override object? CopyBoxed(object? value) => value;
}

sealed class EnumCodec<T> : Codec<T> where T : struct, Enum
{
    /// <summary>
    /// Numbers are taken even if no name belongs to them. Text may list several names with commas,
    /// which combines their bits; an unknown name throws.
    /// </summary>
    public override T Read(JsonElement value, TemplateContext context) => value.ValueKind == JsonValueKind.Number
        ? (T)Enum.ToObject(typeof(T), value.GetInt64())
        : Enum.Parse<T>(value.GetString()!, ignoreCase: true);
}

sealed class NullableCodec<T> : Codec<T?> where T : struct
{
    public override T? Read(JsonElement value, TemplateContext context) =>
        value.ValueKind == JsonValueKind.Null ? null : Codec<T>.Of.Read(value, context);
}

/// <summary>"#3" is object 3 of the same template, "#3:2" its third component; any other text names an asset.</summary>
sealed class ReferenceCodec<T> : Codec<T?> where T : EngineObject
{
    /// <summary>
    /// Null and empty text both mean no reference. The cast throws if the resolved object is not a
    /// T.
    /// </summary>
    public override T? Read(JsonElement value, TemplateContext context) =>
        value.GetString() is { Length: > 0 } name ? (T?)context.Resolve(name, typeof(T)) : null;

    /// <summary>
    /// A destroyed object is copied as null. One with a CopyTarget is replaced by that target, so
    /// the copy refers to it and not to the source; otherwise both refer to the same object.
    /// </summary>
    public override T? Copy(T? value) => value is null || value.IsDestroyed ? null : (T?)value.CopyTarget ?? value;
}

sealed class ArrayCodec<T> : Codec<T[]?>
{
    public override T[]? Read(JsonElement value, TemplateContext context)
    {
        if (value.ValueKind == JsonValueKind.Null)
            return null;
        var items = new T[value.GetArrayLength()];
        var i = 0;
        foreach (var item in value.EnumerateArray())
            items[i++] = Codec<T>.Of.Read(item, context);
        return items;
    }

    /// <summary>
    /// The new array gets each element through its own codec, so nested arrays and data are copied
    /// too, not shared.
    /// </summary>
    public override T[]? Copy(T[]? value) => value is null ? null : Array.ConvertAll(value, static v => Codec<T>.Of.Copy(v));
}

sealed class ListCodec<T> : Codec<List<T>?>
{
    public override List<T>? Read(JsonElement value, TemplateContext context)
    {
        if (value.ValueKind == JsonValueKind.Null)
            return null;
        var items = new List<T>(value.GetArrayLength());
        foreach (var item in value.EnumerateArray())
            items.Add(Codec<T>.Of.Read(item, context));
        return items;
    }

    public override List<T>? Copy(List<T>? value) => value?.ConvertAll(static v => Codec<T>.Of.Copy(v));
}

/// <summary>Written as an object, with the keys as its names.</summary>
sealed class DictionaryCodec<K, V> : Codec<Dictionary<K, V>?> where K : notnull
{
    public override Dictionary<K, V>? Read(JsonElement value, TemplateContext context)
    {
        if (value.ValueKind == JsonValueKind.Null)
            return null;
        var items = new Dictionary<K, V>();
        foreach (var item in value.EnumerateObject())
        {
            // JSON names are always text, so other keys are converted: "12" becomes 12 for an int
            // key. Key types that Convert can't make from text throw.
            var key = typeof(K).IsEnum ? Enum.Parse(typeof(K), item.Name, true) : Convert.ChangeType(item.Name, typeof(K));
            // Set by index and not with Add, so of names that give the same key, such as "Red" and
            // "red" for an enumeration, the last wins.
            items[(K)key] = Codec<V>.Of.Read(item.Value, context);
        }
        return items;
    }

    /// <summary>
    /// Passing the comparer on keeps lookups alike in the copy, for instance those that ignore
    /// case.
    /// </summary>
    public override Dictionary<K, V>? Copy(Dictionary<K, V>? value) =>
        value?.ToDictionary(static p => Codec<K>.Of.Copy(p.Key), static p => Codec<V>.Of.Copy(p.Value), value.Comparer);
}

/// <summary>A plain data class or structure by its authored members; "class" chooses among several kinds.</summary>
sealed class DataCodec<T> : Codec<T?>
{
    public override T? Read(JsonElement value, TemplateContext context)
    {
        // This is null for a class, but a structure with all its fields zero.
        if (value.ValueKind == JsonValueKind.Null)
            return default;
        var type = typeof(T);
        // Find accepts only registered classes that fit T, so a template can't have just any type
        // made. Where T is abstract or an interface, "class" is needed, as Create would throw.
        if (value.TryGetProperty("class", out var named))
            type = Classes.Find(named.GetString()!, type) ?? throw new FormatException($"There is no {typeof(T).Name} called \"{named}\".");
        var model = TypeModel.For(type);
        // Stays an object until the end: for a structure this is one box that the members write
        // into, and a variable of type T would miss their changes.
        var data = model.Create();
        context.ReadMembers(model, data, value);
        return (T)data;
    }

    public override T? Copy(T? value)
    {
        if (value is null || value is IImmutable)
            return value;
        // The class of the value itself counts, not T, so a derived object in a list of its base
        // keeps its class and all its members. Each member is copied by its own codec; an object
        // reached through two members becomes two copies, unless it is IImmutable.
        var model = TypeModel.For(value.GetType());
        var copy = model.Create();
        foreach (var member in model.Members)
            member.Copy(value, copy);
        return (T)copy;
    }
}

/// <summary>Marks data that never changes once read, so that copies share it.</summary>
public interface IImmutable;
