using System.Collections.Frozen;
using System.Reflection;

namespace Vela.Server;

// A feature marks its methods, wherever they stand; they are gathered once at start. Those for a player are either
// methods of Player or static ones that take it first.

/// <summary>Declares properties and records that clients are to know of: (<see cref="Protocol.ServerSchema"/>).</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SchemaAttribute : Attribute;

/// <summary>A message to handle, by its id and by what its first argument says it is about.</summary>
public interface IMessageMark
{
    int Id { get; }
    /// <summary>None for all that no other method takes.</summary>
    int? Sub { get; }
}

/// <summary>
/// Handles a request of a player in the world: (player, <see cref="ValueList"/>). What it throws is logged, and the game
/// goes on. Features share an id by naming the first argument, too, a number or a value of an enum.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class RequestAttribute(CustomHeader id, object? sub = null) : Attribute, IMessageMark
{
    public int Id => (int)id;
    public int? Sub { get; } = sub is null ? null : Convert.ToInt32(sub);
}

/// <summary>
/// What a scripted player does about a message that would go to its client: (scripted player, the message's arguments).
/// The first argument may be named as in <see cref="RequestAttribute"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ScriptedAnswerAttribute(CallbackDefine id, object? sub = null) : Attribute, IMessageMark
{
    public int Id => (int)id;
    public int? Sub { get; } = sub is null ? null : Convert.ToInt32(sub);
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
/// The player has left the world, to choose another role or for good: (player). It has no scene any more; what changes now is stored.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LeavingAttribute : Attribute;

/// <summary>
/// Looks once a second at what has ended, for somebody who is in the world: (player). A timer until then would hold whoever has left.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EachSecondAttribute : Attribute;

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
/// What a feature adds to a role's attributes: (player), answers any number of <see cref="BasePropTpl"/>. Whoever changes them calls
/// <see cref="Player.UpdateAttributes"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PacksAttribute : Attribute;

/// <summary>Declares a kind of things: (), answers <see cref="Things"/>.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ThingsAttribute : Attribute;

/// <summary>
/// A line of the console, "name ARGUMENT [ARGUMENT]": the words go to the method's arguments, the last of which may have
/// defaults or take all words that are left. An argument of the kind Player is the one who gives the line. The method may answer a text.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(string form) : Attribute
{
    public string Form => form;
}

/// <summary>The methods that handle messages, by what they are marked with.</summary>
sealed class MessageHandlers<TMark, TCall> where TMark : Attribute, IMessageMark where TCall : Delegate
{
    readonly FrozenDictionary<(int Id, int? Sub), TCall> _calls = Marks.Find<TMark>().GroupBy(static marked => (marked.Mark.Id, marked.Mark.Sub)).ToFrozenDictionary(
        static marked => marked.Key,
        static marked => marked.ToArray() is [var (method, _)]
            ? method.CreateDelegate<TCall>()
            : throw new InvalidOperationException($"{string.Join(" and ", marked.Select(static one => $"{one.Method.DeclaringType!.Name}.{one.Method.Name}"))} handle the same message"));

    public TCall? Find(int id, int? sub) => sub is not null && _calls.TryGetValue((id, sub), out var call) ? call : _calls.GetValueOrDefault((id, null));
}

static class Marks
{
    /// <summary>All marked methods of this program by their marks. To look for them takes longer than a frame has, so it is done once.</summary>
    static readonly ILookup<Type, (MethodInfo Method, Attribute Mark)> Methods =
        (from type in typeof(Marks).Assembly.GetTypes()
         orderby type.FullName
         from method in type.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly)
         from Attribute mark in method.GetCustomAttributes(inherit: false)
         select (method, mark)).ToLookup(static marked => marked.mark.GetType());

    /// <summary>Those with one mark, in an order that is always the same.</summary>
    public static IEnumerable<(MethodInfo Method, T Mark)> Find<T>() where T : Attribute => Methods[typeof(T)].Select(static marked => (marked.Method, (T)marked.Mark));

    public static IEnumerable<(T Mark, TCall Call)> Calls<T, TCall>() where T : Attribute where TCall : Delegate =>
        Find<T>().Select(static marked => (marked.Mark, marked.Method.CreateDelegate<TCall>()));
}
