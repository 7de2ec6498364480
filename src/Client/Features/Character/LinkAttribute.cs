using System.Reflection;

namespace Vela.Client;

/// <summary>
/// Marks a static method that a link calls where others open a panel: <see cref="FuncRecTpl.UIPanel"/> then has this name instead.
/// The method gets the number in the row's Params, 0 without one.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LinkAttribute(string name) : Attribute
{
    static readonly Dictionary<string, Action<int>> Known = (
        from type in typeof(LinkAttribute).Assembly.GetTypes()
        from method in type.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.DeclaredOnly)
        where method.IsDefined(typeof(LinkAttribute), inherit: false)
        select (method.GetCustomAttribute<LinkAttribute>()!.Name, Call: method.CreateDelegate<Action<int>>())).ToDictionary(static link => link.Name, static link => link.Call);

    public string Name => name;

    internal static Action<int>? Of(string name) => Known.GetValueOrDefault(name);
}
