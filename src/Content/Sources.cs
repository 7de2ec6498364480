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
    readonly Dictionary<string, (ProductInfo Product, Bundle Bundle)> _finished = [];

    public LookEntries Looks { get; } = new(looks);

    /// <summary>Changes with anything of these names.</summary>
    public string PrintOf(IEnumerable<string> asked) => Short(string.Join('\n', asked.Select(name => _prints.GetOrAdd(name, PrintOf))));

    public static string ClassName(string name) => "class " + name;
    public static string FileName(string name) => "file " + name;

    /// <summary>Has assets found in what is finished. What wasn't made in this run lies in the folder.</summary>
    public void Open(IEnumerable<ProductInfo> products, string folder)
    {
        foreach (var product in products)
            if (!product.IsPlain)
                _finished.TryAdd(product.Name, (product, new(product.Name, () => product.Data ?? File.ReadAllBytes(Path.Combine(folder, product.FileName)))));
    }

    public void Close()
    {
        foreach (var (_, bundle) in _finished.Values)
            bundle.Unload();
    }

    public EngineObject? Load(string name, Type type) => _finished.TryGetValue(name.Split('#')[0], out var found) ? found.Bundle.Load(name, type) : null;

    string PrintOf(string asked)
    {
        if (asked.Split(' ') is ["file", var file])
            return _finished.TryGetValue(file, out var found) ? found.Product.Print : "";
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

    public static string Short(string text) => Short(Encoding.UTF8.GetBytes(text));
    public static string Short(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes), 0, 16);
}
