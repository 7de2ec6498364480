using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vela.Engine;

/// <summary>Has code compiled before its first use, so that no frame waits for it.</summary>
public sealed class Precompiler
{
    const BindingFlags All = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    readonly HashSet<Type> _seen = [];

    /// <summary>Goes through these assemblies on a thread of its own. On the stepped clock nobody waits for a frame.</summary>
    /// <param name="first">Classes whose static values take long to make. They must not be objects of the scene.</param>
    public static void Start(Type[] first, params Assembly[] assemblies)
    {
        if (!Clock.Stepped)
            new Thread(() => new Precompiler().Prepare(first, assemblies)) { IsBackground = true, Name = nameof(Precompiler) }.Start();
    }

    void Prepare(Type[] first, Assembly[] assemblies)
    {
        foreach (var type in first)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var assembly in assemblies)
            foreach (var type in assembly.GetTypes())
            {
                Prepare(type);
                if (type is { IsAbstract: false, ContainsGenericParameters: false } && typeof(EngineObject).IsAssignableFrom(type))
                    TypeModel.For(type);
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
            try
            {
                RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
            }
            catch (Exception e) when (e is PlatformNotSupportedException or InvalidProgramException or TypeLoadException or ArgumentException)
            {
                // It says so again where it is called, if it ever is.
            }
            foreach (var local in method.GetMethodBody()?.LocalVariables ?? [])
                PrepareCollection(local.LocalType);
        }
        foreach (var field in type.GetFields(All))
            PrepareCollection(field.FieldType);
    }

    /// <summary>Collections of objects are compiled with the runtime; those of our values aren't.</summary>
    void PrepareCollection(Type type)
    {
        if (type.IsGenericType && type.GetGenericArguments().Any(static a => a is { IsValueType: true, IsPrimitive: false }))
            Prepare(type);
    }
}
