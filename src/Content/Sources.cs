using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Vela.Engine;

namespace Vela.Content;

/// <summary>
/// What recipes may ask for beside their own files: entries of the looks, and the game's classes. Each batch notes what it
/// asked for, by name, and is made anew when the print of one of these changes, or of the game's code that its recipe names.
/// </summary>
sealed class Sources(IEnumerable<SourceFile> looks)
{
    readonly ConcurrentDictionary<string, string> _prints = new();

    public LookEntries Looks { get; } = new(looks);

    /// <summary>Changes with anything of these names.</summary>
    public string PrintOf(IEnumerable<string> asked) => Short(string.Join('\n', asked.Select(name => _prints.GetOrAdd(name, PrintOf))));

    public static string ClassName(string name) => "class " + name;

    string PrintOf(string asked)
    {
        if (asked.Split(' ') is not ["class", var name])
            return Looks.PrintOf(asked);
        var text = new StringBuilder();
        if (Classes.Find(name, typeof(object)) is { } type)
            Describe(type, text, []);
        return Short(text.ToString());
    }

    /// <summary>All that decides how values of a class are written.</summary>
    static void Describe(Type type, StringBuilder to, HashSet<Type> seen)
    {
        to.Append(type).Append(' ');
        if (!seen.Add(type))
            return;
        if (type.IsEnum)
            to.AppendJoin(' ', Enum.GetNames(type));
        foreach (var part in type.IsArray ? [type.GetElementType()!] : type.GetGenericArguments())
            Describe(part, to, seen);
        if (type.Namespace?.StartsWith(nameof(System), StringComparison.Ordinal) == true || type.IsEnum || type.IsArray)
            return;
        for (var above = type.BaseType; above is not null; above = above.BaseType)
            to.Append(above).Append(' ');
        if (seen.Count > 1 && typeof(EngineObject).IsAssignableFrom(type))
            return; // only referred to
        foreach (var member in TypeModel.For(type).Members)
        {
            to.Append('\n').Append(member.Name).Append(' ');
            Describe(member.ValueType, to, seen);
        }
    }

    public static string Short(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)), 0, 16);
}
