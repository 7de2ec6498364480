using Vela.Client;

namespace Vela.GameResource;

/// <summary>Where assets are looked for and how they are called there.</summary>
public static class ResourceManager
{
    static readonly Dictionary<string, EngineObject> Loaded = [];
    static readonly HashSet<int> Opened = [];
    static BundleManifest? _manifest;
    static string? _root;

    public static void Init()
    {
        Classes.Register(typeof(ResourceManager).Assembly);
        _root ??= FindContent();
    }

    public static T? Load<T>(string path) where T : EngineObject
    {
        Init();
        var name = $"assets/data/{path.ToLowerInvariant().Replace('\\', '/')}";
        if (Loaded.TryGetValue(name, out var asset) && asset.IsAlive())
            return asset as T;
        if (_root is null || !File.Exists(Path.Combine(_root, name + ".ab")))
            return null;
        if (_manifest == null)
            _manifest = (BundleManifest?)Bundle.Open(Path.Combine(_root, "assets/bundle"))?.Load(BundleManifest.AssetName, typeof(BundleManifest));
        if (_manifest == null)
            return null;
        foreach (var needed in _manifest.dependencies[Array.IndexOf(_manifest.bundles, name + ".ab")])
            if (Opened.Add(needed))
                Bundle.Open(Path.Combine(_root, _manifest.bundles[needed]));
        asset = Bundle.Open(Path.Combine(_root, name + ".ab"))?.Load(name, typeof(EngineObject));
        if (asset is null)
            return null;
        Loaded[name] = asset;
        return asset as T;
    }

    /// <summary>The folder that the content builder filled: the nearest one above the program.</summary>
    static string? FindContent()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
            if (Directory.Exists(Path.Combine(folder, ".cache", "content")))
                return Path.Combine(folder, ".cache", "content");
        return null;
    }
}
