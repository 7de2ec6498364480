using Vela.Engine;

namespace Vela.Content;

/// <summary>A file of the content folder.</summary>
public sealed class SourceFile(string path, string fullPath, string hash)
{
    /// <summary>As people name it: "content/bag/tables/Item.tsv".</summary>
    public string Path => path;
    /// <summary>Without the feature and the folder of its kind: "Item.tsv".</summary>
    public string Inner { get; } = string.Join('/', path.Split('/').Skip(3));
    public string Hash => hash;
    public string Text => File.ReadAllText(fullPath);
    public byte[] Bytes => File.ReadAllBytes(fullPath);
}

/// <summary>Something wrong in a file that people write.</summary>
public sealed class ContentException(string place, string message) : Exception($"{place}: {message}")
{
    public ContentException(SourceFile file, int line, string message) : this($"{file.Path}:{line}", message) { }
}

/// <summary>
/// A kind of recipe: takes the files of one folder of every feature, "content/FEATURE/FOLDER", and makes assets of them.
/// Each class of this kind is found at start. Recipes of several files run at once, so they share nothing that changes.
/// </summary>
public abstract class Recipe
{
    public abstract string Folder { get; }

    /// <summary>Files with the same answer are made together, in the order of their paths. Usually each stands alone.</summary>
    public virtual string GroupOf(SourceFile file) => file.Path;

    /// <summary>A folder of every feature whose files are read for all recipes of this kind: all are made anew when one changes.</summary>
    public virtual string? SharedFolder => null;

    /// <summary>
    /// Changes with the game's code that has a hand in the result, which is then made anew. What a batch asks for by name
    /// (looks, classes) counts by itself.
    /// </summary>
    public virtual string Follows => "";

    /// <summary>Changes with the way in which the game turns and writes meshes.</summary>
    protected static string MeshFormat
    {
        get
        {
            var mesh = new Mesh { BindPoses = [Matrix4x4.Identity], Far = new() };
            mesh.Positions.Set([default, Vector3.Transform(Vector3.One, Rotation.FromEuler(10, 20, 30)), Vector3.UnitX]);
            mesh.Colors.Set([default, Color.Lerp(Color.White, Color.Black, .3f).Packed, default]);
            mesh.BoneWeights.Set([new(0), new(0), new(0)]);
            mesh.SetTriangles([0, 1, 2]);
            using var file = new MemoryStream();
            mesh.Write(file);
            return Convert.ToHexString(file.ToArray());
        }
    }

    /// <summary>It looks at what others make (<see cref="Batch.Load"/>), and so comes after all that don't.</summary>
    public virtual bool UsesAssets => false;

    public abstract void Make(Batch batch);
}

/// <summary>What is made together: the files, and the assets that come of them.</summary>
public sealed class Batch
{
    internal Batch(string group, IReadOnlyList<SourceFile> files, IReadOnlyList<SourceFile> shared, Sources sources)
    {
        (Group, Files, Shared, _sources) = (group, files, shared, sources);
        Look = new(sources.Looks, Asked);
    }

    readonly Sources _sources;

    internal List<Product> Products { get; } = [];
    /// <summary>What it asked for beside its files, by name.</summary>
    internal SortedSet<string> Asked { get; } = new(StringComparer.Ordinal);

    public string Group { get; }
    public IReadOnlyList<SourceFile> Files { get; }
    public IReadOnlyList<SourceFile> Shared { get; }
    public Look Look { get; }

    /// <summary>Something that other recipes made, by its path with suffix, and "#" before a further part: for those that come after them. Nothing where there is none.</summary>
    public T? Load<T>(string path) where T : EngineObject
    {
        var name = AssetName.Of(path);
        lock (Asked)
            Asked.Add(Sources.FileName(name.Split('#')[0]));
        return _sources.Load(name, typeof(T)) as T;
    }

    /// <summary>Adds a file with one asset, that the game loads by this path (with its suffix).</summary>
    public void Add(string path, string kind, byte[] data) => Add(path).Add("", kind, data);

    /// <summary>Adds a file whose assets follow.</summary>
    public Product Add(string path)
    {
        var product = new Product(path, this);
        Products.Add(product);
        return product;
    }

    /// <summary>Adds a file that the game reads as it is, by its own means.</summary>
    public Product AddPlain(string path, byte[] data)
    {
        var product = new Product(path, this) { Plain = data };
        Products.Add(product);
        return product;
    }
}

/// <summary>A file of the finished content: assets that are loaded together, with what they need of others.</summary>
public sealed class Product(string path, Batch batch)
{
    internal List<(string Name, string Kind, byte[] Data)> Assets { get; } = [];
    internal List<Link> Links { get; } = [];
    internal byte[]? Plain { get; init; }
    /// <summary>What others may mention beside the assets.</summary>
    internal List<string> Names { get; } = [];

    public string Name { get; } = AssetName.Of(path);

    /// <summary>Adds a further asset below the first one's name; others name it with "#" between.</summary>
    public void Add(string part, string kind, byte[] data) => Assets.Add((AssetName.Root + path + (part == "" ? "" : "#" + part), kind, data));

    /// <summary>A class that data may name; the result then follows how it is written.</summary>
    internal Type? FindClass(string name, Type kind)
    {
        batch.Asked.Add(Sources.ClassName(name));
        return Classes.Find(name, kind);
    }

    /// <summary>The same for a value of a class: sprites go by their own name, other assets by path.</summary>
    public string Need(Type type, string asset, string place) => Need(type == typeof(Engine.Sprite) ? Kinds.AtlasRecipe.PathOf(asset) : asset, place);

    /// <summary>Notes that an asset of another file is needed. One that doesn't exist is reported with this place.</summary>
    public string Need(string asset, string place)
    {
        var target = AssetName.Of(asset);
        if (target.Split('#')[0] != Name)
            Links.Add(new(target, place, LoadsWith: true));
        return target;
    }

    /// <summary>Notes that the game will load an asset by itself: it only has to be there.</summary>
    public void Mention(string asset, string place) => Links.Add(new(AssetName.Of(asset), place, LoadsWith: false));
}

/// <summary>An asset that is needed, and where a person wrote so.</summary>
public readonly record struct Link(string Target, string Place, bool LoadsWith);

/// <summary>How assets are called in packages. What lies beside them, below "assets/", keeps its name as it is.</summary>
public static class AssetName
{
    public const string Root = "assets/data/";
    public const string Suffix = ".ab";

    /// <summary>"UI/Panel/BagPanel.prefab" becomes "assets/data/ui/panel/bagpanel.prefab".</summary>
    public static string Of(string path) => path.StartsWith("assets/", StringComparison.Ordinal) ? path : Root + path.ToLowerInvariant().Replace('\\', '/');
}
