using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vela.Engine;

/// <summary>Has code compiled before its first use, so that no frame waits for it.</summary>
public sealed class Precompiler
{
    const BindingFlags All = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    const int MostThreads = 4;

    readonly HashSet<Type> _seen = [];

    /// <summary>Goes through these assemblies on threads of its own, to be done before anybody has logged in. On the stepped clock nobody waits for a frame.</summary>
    /// <param name="first">Classes whose static values take long to make. They must not be objects of the scene.</param>
    public static void Start(Type[] first, params Assembly[] assemblies)
    {
        if (!Clock.Stepped)
            for (int share = 0, shares = Math.Clamp(Environment.ProcessorCount / 2, 1, MostThreads); share < shares; share++)
            {
                var (own, all) = (share, shares);
                new Thread(() => new Precompiler().Prepare(own == 0 ? first : [], assemblies, own, all)) { IsBackground = true, Priority = ThreadPriority.BelowNormal, Name = nameof(Precompiler) }.Start();
            }
    }

    /// <summary>Its share of all classes is every so many-th.</summary>
    void Prepare(Type[] first, Assembly[] assemblies, int share, int shares)
    {
        var start = Stopwatch.GetTimestamp();
        foreach (var type in first)
            Try(type, static type => RuntimeHelpers.RunClassConstructor(type.TypeHandle));
        foreach (var assembly in assemblies)
            foreach (var type in assembly.GetTypes().Where((_, i) => i % shares == share))
                Try(type, PrepareWithModel);
        Log.Info($"[Precompiler] {string.Join(", ", assemblies.Select(static assembly => assembly.GetName().Name))}, share {share + 1} of {shares}: {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s");
    }

    /// <summary>What fails here fails again, and is told, where the game uses it.</summary>
    static void Try(Type type, Action<Type> prepare)
    {
        try
        {
            prepare(type);
        }
        catch (Exception e)
        {
            Log.Info($"[Precompiler] {type}: {e.Message}");
        }
    }

    void PrepareWithModel(Type type)
    {
        Prepare(type);
        if (type is not { IsAbstract: false, ContainsGenericParameters: false } || !typeof(EngineObject).IsAssignableFrom(type))
            return;
        foreach (var member in TypeModel.For(type).Members) // what reads and copies such an object
        {
            Prepare(member.GetType());
            Prepare(Codec.For(member.ValueType).GetType());
        }
    }

    void Prepare(Type type)
    {
        if (type.ContainsGenericParameters || typeof(Delegate).IsAssignableFrom(type) || !_seen.Add(type))
            return;
        var arguments = type.IsGenericType ? Array.ConvertAll(type.GetGenericArguments(), static a => a.TypeHandle) : null;
        foreach (var method in type.GetMethods(All).Concat<MethodBase>(type.GetConstructors(All)))
        {
            if (method.IsAbstract || method.ContainsGenericParameters)
                continue;
            RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
            foreach (var local in method.GetMethodBody()?.LocalVariables ?? [])
                PrepareGeneric(local.LocalType);
        }
        foreach (var field in type.GetFields(All))
            PrepareGeneric(field.FieldType);
        if (type.BaseType is { } parent)
            PrepareGeneric(parent);
    }

    /// <summary>Generic classes for objects share their code; each for our own values has its own.</summary>
    void PrepareGeneric(Type type)
    {
        if (type.IsGenericType && type.GetGenericArguments().Any(static a => a is { IsValueType: true, IsPrimitive: false }))
            Prepare(type);
    }
}
