using System.Collections.Concurrent;
using System.Reflection;

namespace Vela.Engine;

/// <summary>
/// A value that comes with a template and goes along with a copy. In plain data classes and data assets every public
/// field is authored without saying so. Kinds: numbers, texts, enumerations, vectors, colours, curves, references to
/// objects, components and assets, plain data classes, and arrays, lists and dictionaries of all these.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>A method that can be called by its name, by animation events and the like: with no argument or one object.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OperationAttribute(string? name = null) : Attribute
{
    public string? Name => name;
}

/// <summary>When a class of scripts has its hooks: lower runs first, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute(int order) : Attribute
{
    public int Order => order;
}

/// <summary>The classes that data may name. Only these are ever made from a name, never any class there is.</summary>
public static class Classes
{
    static readonly ConcurrentDictionary<string, Type> ByName = new();
    static readonly HashSet<Assembly> Known = [];

    static Classes() => Register(typeof(Classes).Assembly);

    /// <summary>Takes in all components, assets and authored data classes of an assembly.</summary>
    public static void Register(Assembly assembly)
    {
        lock (Known)
        {
            if (!Known.Add(assembly))
                return;
            foreach (var type in assembly.GetTypes())
                if (type is { IsAbstract: false, IsGenericTypeDefinition: false } &&
                    (typeof(EngineObject).IsAssignableFrom(type) || typeof(IAuthoredData).IsAssignableFrom(type)))
                    ByName[type.Name] = type;
        }
    }

    /// <summary>Gives a name to another class, or to none, and tells which had it: for stand-ins.</summary>
    public static Type? Exchange(string name, Type? type)
    {
        ByName.TryRemove(name, out var before);
        if (type is not null)
            ByName[name] = type;
        return before;
    }

    public static Type? Find(string name, Type kind) =>
        ByName.TryGetValue(name, out var type) && kind.IsAssignableFrom(type) ? type : null;

    /// <summary>All classes of a kind, in no order.</summary>
    public static IEnumerable<Type> All(Type kind) => ByName.Values.Where(kind.IsAssignableFrom);
}

/// <summary>Marks plain data classes that a template may choose by name where a field's class has several kinds.</summary>
public interface IAuthoredData;

[Flags]
enum ScriptHooks { None, Frame = 1, LateFrame = 2, FixedStep = 4, App = 8 }

/// <summary>What the engine knows of a class: how to make it, its authored members, its hooks and operations.</summary>
sealed class TypeModel
{
    const BindingFlags All = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly ConcurrentDictionary<Type, TypeModel> Models = new();

    readonly Dictionary<string, Member> _byName = [];

    public readonly Type Type;
    public readonly Func<object> Create;
    public readonly Member[] Members;
    public readonly Dictionary<string, Action<object, object?>> Operations = [];
    public readonly ScriptHooks Hooks;
    public readonly int RunOrder;

    public static TypeModel For(Type type) => Models.TryGetValue(type, out var model) ? model : Models.GetOrAdd(type, new TypeModel(type));

    TypeModel(Type type)
    {
        Type = type;
        Create = type.IsAbstract || type.IsValueType || type.GetConstructor(Type.EmptyTypes) is null
            ? () => Activator.CreateInstance(type) ?? throw new MissingMethodException(type.Name)
            : (Func<object>)typeof(TypeModel).GetMethod(nameof(Make), BindingFlags.Static | BindingFlags.NonPublic)!
                .MakeGenericMethod(type).CreateDelegate(typeof(Func<object>));
        var line = new List<Type>();
        for (var t = type; t is not null && t != typeof(object) && t != typeof(ValueType); t = t.BaseType)
            line.Insert(0, t);
        var members = new List<Member>();
        foreach (var t in line)
        {
            if (t == typeof(EngineObject) && typeof(Component).IsAssignableFrom(type))
                continue; // a component is named by its object
            var plain = !typeof(Component).IsAssignableFrom(t) && t != typeof(EngineObject) && !t.IsDefined(typeof(System.Runtime.CompilerServices.CompilerGeneratedAttribute));
            foreach (var field in t.GetFields(All))
                if (field.IsDefined(typeof(AuthoredAttribute)) || plain && field is { IsPublic: true, IsInitOnly: false })
                    members.Add(new FieldMember(field));
            foreach (var property in t.GetProperties(All))
                if (property.IsDefined(typeof(AuthoredAttribute), inherit: false) && property.GetIndexParameters().Length == 0)
                    members.Add(Member.For(type, property));
            foreach (var method in t.GetMethods(All))
                if (method.GetCustomAttribute<OperationAttribute>() is { } operation)
                    Operations[operation.Name ?? method.Name] = Caller(method);
        }
        Members = [.. members];
        foreach (var member in members)
            _byName[member.Name] = member;
        RunOrder = type.GetCustomAttribute<RunOrderAttribute>()?.Order ?? 0;
        if (typeof(Script).IsAssignableFrom(type))
            Hooks = Has(nameof(Script.Frame), ScriptHooks.Frame) | Has(nameof(Script.LateFrame), ScriptHooks.LateFrame) |
                    Has(nameof(Script.FixedStep), ScriptHooks.FixedStep) | Has(nameof(Script.Paused), ScriptHooks.App) |
                    Has(nameof(Script.Focus), ScriptHooks.App) | Has(nameof(Script.Quit), ScriptHooks.App);
    }

    static object Make<T>() where T : new() => new T();

    public Member? Find(string name) => _byName.GetValueOrDefault(name);

    ScriptHooks Has(string hook, ScriptHooks flag)
    {
        var method = Type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .First(m => m.Name == hook && m.GetBaseDefinition().DeclaringType == typeof(Script));
        return method.DeclaringType == typeof(Script) ? ScriptHooks.None : flag;
    }

    static Action<object, object?> Caller(MethodInfo method) => method.GetParameters().Length switch
    {
        0 => (target, _) => method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, null, null),
        1 => (target, argument) => method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, [argument], null),
        _ => throw new InvalidOperationException($"Operation {method.DeclaringType?.Name}.{method.Name} takes more than one argument."),
    };
}

/// <summary>One authored value of a class.</summary>
abstract class Member(string name, Type valueType)
{
    public readonly string Name = name;
    public readonly Type ValueType = valueType;

    public abstract void Copy(object from, object to);
    public abstract void Read(object to, System.Text.Json.JsonElement value, TemplateContext context);
    public abstract object? Get(object from);

    public static Member For(Type owner, PropertyInfo property)
    {
        if (owner.IsValueType)
            return new BoxedPropertyMember(property);
        var kind = typeof(PropertyMember<,>).MakeGenericType(property.DeclaringType!, property.PropertyType);
        return (Member)Activator.CreateInstance(kind, property)!;
    }
}

sealed class PropertyMember<TOwner, TValue>(PropertyInfo property) : Member(property.Name, typeof(TValue)) where TOwner : class
{
    readonly Func<TOwner, TValue> _get = property.GetGetMethod(true)!.CreateDelegate<Func<TOwner, TValue>>();
    readonly Action<TOwner, TValue> _set = (property.GetSetMethod(true)
        ?? throw new InvalidOperationException($"{property.DeclaringType?.Name}.{property.Name} is authored but can't be set."))
        .CreateDelegate<Action<TOwner, TValue>>();
    readonly Codec<TValue> _codec = Codec<TValue>.Of;

    public override void Copy(object from, object to) => _set((TOwner)to, _codec.Copy(_get((TOwner)from)));
    public override void Read(object to, System.Text.Json.JsonElement value, TemplateContext context) => _set((TOwner)to, _codec.Read(value, context));
    public override object? Get(object from) => _get((TOwner)from);
}

sealed class FieldMember(FieldInfo field) : Member(field.Name, field.FieldType)
{
    readonly Codec _codec = Codec.For(field.FieldType);
    public override void Copy(object from, object to) => field.SetValue(to, _codec.CopyBoxed(field.GetValue(from)));
    public override void Read(object to, System.Text.Json.JsonElement value, TemplateContext context) => field.SetValue(to, _codec.ReadBoxed(value, context));
    public override object? Get(object from) => field.GetValue(from);
}

sealed class BoxedPropertyMember(PropertyInfo property) : Member(property.Name, property.PropertyType)
{
    readonly Codec _codec = Codec.For(property.PropertyType);
    public override void Copy(object from, object to) => property.SetValue(to, _codec.CopyBoxed(property.GetValue(from)));
    public override void Read(object to, System.Text.Json.JsonElement value, TemplateContext context) => property.SetValue(to, _codec.ReadBoxed(value, context));
    public override object? Get(object from) => property.GetValue(from);
}
