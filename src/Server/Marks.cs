using System.Reflection;
using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

// A feature marks its methods, wherever they stand; they are gathered once at start. Those for a player are either
// methods of Player or static ones that take it first.

/// <summary>Declares properties and records that clients are to know of: (<see cref="Protocol.ServerSchema"/>).</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SchemaAttribute : Attribute;

/// <summary>
/// Handles a request of a player in the world: (player, <see cref="ValueList"/>). What it throws is logged, and the game
/// goes on.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class RequestAttribute(CustomHeader id) : Attribute
{
    public CustomHeader Id => id;
}

/// <summary>
/// Makes a player's feature ready: (player). It runs each time the player enters a scene, before anyone is told, and
/// gives a role what it hasn't yet: containers, records, properties.
/// </summary>
/// <param name="order">Lower runs first.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EnteringAttribute(int order = 0) : Attribute
{
    public int Order => order;
}

/// <summary>The player's client has the scene ready and hears the features' messages from now on: (player).</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ReadyAttribute : Attribute;

/// <summary>
/// A day begins for the player: (player). At midnight for those who are in the world, for others when they come back; then it runs
/// before their client is told anything.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class NewDayAttribute : Attribute;

/// <summary>Hears of all deeds of one kind, whoever does them: (player, deed). See <see cref="Player.Did"/>.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DeedAttribute : Attribute;

/// <summary>
/// A line of the console, "name ARGUMENT [ARGUMENT]": the words go to the method's arguments, the last of which may have
/// defaults or take all words that are left. An argument of the kind Player is the one who gives the line. The method may answer a text.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(string form) : Attribute
{
    public string Form => form;
}

static class Marks
{
    /// <summary>The methods of this program with a mark, in an order that is always the same.</summary>
    public static IEnumerable<(MethodInfo Method, T Mark)> Find<T>() where T : Attribute =>
        from type in typeof(Marks).Assembly.GetTypes()
        orderby type.FullName
        from method in type.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly)
        from mark in method.GetCustomAttributes<T>(inherit: false)
        select (method, mark);

    public static IEnumerable<(T Mark, TCall Call)> Calls<T, TCall>() where T : Attribute where TCall : Delegate =>
        Find<T>().Select(static marked => (marked.Mark, marked.Method.CreateDelegate<TCall>()));
}
