/*
 * Turns a line of text into a call of a method marked with CommandAttribute. The constructor files
 * the marked methods under the first word of their form; Run looks that word up, settles on a
 * player, fills the parameters by their types and invokes the method. A line that doesn't fit ends
 * in an ArgumentException.
 */
using System.Globalization;
using System.Reflection;

namespace Vela.Server;

/// <summary>What a scenario, a tester or a player can have done by a line of text. See <see cref="CommandAttribute"/>.</summary>
public sealed class ServerConsole
{
    readonly World _world;
    /// <summary>
    /// Sorted, so the list in the error text comes in order of the words; case doesn't matter.
    /// </summary>
    readonly SortedDictionary<string, (MethodInfo Method, string Form)> _commands = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Two forms with the same first word, whatever their case, make Add throw here.
    /// </summary>
    internal ServerConsole(World world)
    {
        _world = world;
        foreach (var (method, mark) in Marks.Find<CommandAttribute>())
            _commands.Add(mark.Form.Split(' ')[0], (method, mark.Form));
    }

    /// <summary>Runs a line for a player, or for the one who plays here, and answers what came of it.</summary>
    /// <exception cref="ArgumentException">The line makes no sense; the text says why.</exception>
    public string Run(string line, Player? player = null)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || !_commands.TryGetValue(words[0], out var command))
            throw new ArgumentException($"\"{line}\" is none of: {string.Join(", ", _commands.Values.Select(static c => c.Form))}");
        var (method, form) = command;
        player ??= _world.Players.FirstOrDefault(static p => p.HasClient);
        // A static command that asks for no Player still runs in an empty world.
        if (player is null && (!method.IsStatic || method.GetParameters().Any(static parameter => parameter.ParameterType == typeof(Player))))
            throw new ArgumentException("nobody is in the world");
        var rest = new Queue<string>(words.Skip(1));
        var arguments = new List<object?>();
        // Only parameters other than Player, World and string[] use up one word each: for (Player,
        // int, int = 1), the rest "5" gives the player, 5 and 1.
        foreach (var parameter in method.GetParameters())
        {
            if (parameter.ParameterType == typeof(Player))
                arguments.Add(player);
            else if (parameter.ParameterType == typeof(World))
                arguments.Add(_world);
            else if (parameter.ParameterType == typeof(string[]))
            {
                arguments.Add(rest.ToArray());
                rest.Clear();
            }
            else if (rest.TryDequeue(out var word))
                arguments.Add(Parse(word, parameter.ParameterType, form));
            else if (parameter.HasDefaultValue)
                arguments.Add(parameter.DefaultValue);
            else
                throw new ArgumentException(form);
        }
        if (rest.Count > 0)
            throw new ArgumentException(form);
        // Without DoNotWrapExceptions, a command's own ArgumentException would arrive inside a
        // TargetInvocationException.
        return method.Invoke(method.IsStatic ? null : player, BindingFlags.DoNotWrapExceptions, null, [.. arguments], null) as string ?? "";
    }

    static object Parse(string word, Type kind, string form)
    {
        try
        {
            return Convert.ChangeType(word, kind, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            // For an int, "abc" fails by its format and "99999999999" by overflow.
            throw new ArgumentException($"\"{word}\" should be a number: {form}");
        }
    }
}
