namespace Vela.Client;

/// <summary>
/// The client's single objects by their class. Plain objects are made when first asked for. Scripts register themselves
/// when they start; asked for earlier, there is none.
/// </summary>
public static class Instance
{
    static readonly Dictionary<Type, object?> Objects = [];

    public static T? Get<T>() where T : class
    {
        if (Objects.TryGetValue(typeof(T), out var held))
            return (held as T).Alive();
        if (IsScript(typeof(T)))
            return null;
        var made = Activator.CreateInstance<T>();
        Objects[typeof(T)] = made;
        return made;
    }

    /// <summary>What there is of a class; nothing is made.</summary>
    public static object? Find(Type type) => Objects.GetValueOrDefault(type).Alive();

    /// <summary>Kept under the class named here, not that of the object.</summary>
    public static void Set<T>(T? o) where T : class => Objects[typeof(T)] = o;

    public static void Clean<T>() where T : class => Objects.Remove(typeof(T));

    /// <summary>Whether there is an entry, even one that holds nothing.</summary>
    public static bool Contains<T>() where T : class => Objects.ContainsKey(typeof(T));

    /// <summary>Drops all plain objects; scripts stay.</summary>
    public static void CleanLogic() => Clean(static type => !IsScript(type));

    public static void Clean(Predicate<Type> dropped)
    {
        foreach (var type in Objects.Keys.ToArray())
            if (dropped(type))
                Objects.Remove(type);
    }

    public static void ClearAll() => Objects.Clear();

    /// <summary>Tells the log which classes have an entry.</summary>
    public static void Print()
    {
        foreach (var type in Objects.Keys)
            LogHelper.Info($"instance of {type}");
    }

    // A class that is a script only through a base of the client's own, such as a tip that is a panel, is made like the rest.
    static bool IsScript(Type type) => type.BaseType == typeof(Script);
}
