using System.Reflection;

namespace Vela.Client;

/// <summary>
/// Marks a static method of a panel that says what a link opens it with. It gets what the link's row names and what the caller has,
/// such as a thing, and returns nothing when the panel can't be opened now; then it has told the player why.
/// A panel without one gets what the row names.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class WayInAttribute : Attribute
{
    public delegate Args? Arguments(Args usual, Args given);

    static readonly Dictionary<string, Arguments?> Known = [];

    /// <summary>What leads there, for panels that ask for the number of a thing.</summary>
    internal static object? ThingOf(Args given) => given is [ItemInfo thing, ..] ? thing.strID : given.FirstOrDefault();

    internal static Arguments? Of(string panel)
    {
        if (!Known.TryGetValue(panel, out var way))
            Known[panel] = way = Classes.Find(panel, typeof(PanelLogic))?.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.DeclaredOnly)
                .SingleOrDefault(static method => method.IsDefined(typeof(WayInAttribute)))?.CreateDelegate<Arguments>();
        return way;
    }
}
