namespace Vela.GameResource;

/// <summary>Which bundle holds the asset of a path, and which other bundles that one needs.</summary>
public static class ResourceMainfest
{
    // All bundle names begin with this folder and end with this suffix; paths of assets don't have them.
    const string Root = "assets/data/", Suffix = ".ab";

    static readonly Dictionary<ulong, string> Texts = [];

    /// <summary>What one reading of the manifest gave. A new one takes its place as a whole.</summary>
    sealed class Content
    {
        public readonly List<string> Names = [];
        public readonly Dictionary<string, int> Ids = [];
        public readonly Dictionary<ulong, int> ByAsset = [];
        public readonly GraphLinkList<int, int> Needs = new();
    }

    static Content _content = new();
    static bool _loaded;

    /// <summary>Bundles to be kept open from the start; -1 for unknown names.</summary>
    static readonly List<int> PreloadBundles = [];

    /// <summary>The bundle that lists all others.</summary>
    public static string GetMainManifestFile() => "assets/" + ResourceConfig.NAME_BUNDLE_DIR;

    /// <summary>Reads the manifest unless that was done.</summary>
    public static void LoadMainfest()
    {
        if (!_loaded && ResourceConfig.loadFrom == ResourceLoadFrom.Bundle)
            ReloadMainfest();
    }

    /// <summary>
    /// Reads the manifest, as after packages were added. Bundles keep their ids. A package whose manifest is broken can't be
    /// trusted with the rest: it goes, and the one behind it counts.
    /// </summary>
    public static void ReloadMainfest()
    {
        var file = GetMainManifestFile();
        while (PhysFS.Exists(file))
        {
            if (ReadMainfest(file) is { } content)
            {
                (_content, _loaded) = (content, true);
                return;
            }
            var package = PhysFS.GetRealDir(file);
            if (package == AppPaths.Content)
                return;
            LogHelper.Warning($"[ResourceMainfest] {package} is skipped: its manifest is broken");
            PhysFS.RemoveFromSearchPath(package);
        }
        LogHelper.Error($"[ResourceMainfest] no manifest: there is no bundle {file}");
    }

    static Content? ReadMainfest(string file)
    {
        var bundle = AssetBundleManager.Instance.LoadAssetBundle(file);
        var manifest = (BundleManifest?)bundle?.Load(BundleManifest.AssetName, typeof(BundleManifest));
        bundle?.Unload();
        if (manifest != null && manifest.bundles.Length == manifest.dependencies.Length)
            return Build(manifest);
        LogHelper.Error($"[ResourceMainfest] no manifest in the bundle {file}");
        return null;
    }

    /// <summary>The next question reads the manifest anew: other packages are there. Until then the old one counts.</summary>
    internal static void ReadAgain() => _loaded = false;

    internal static void Forget()
    {
        ReadAgain();
        _content = new();
        PreloadBundles.Clear();
    }

    static Content? Build(BundleManifest manifest)
    {
        var content = new Content();
        content.Names.AddRange(_content.Names);
        for (var id = 0; id < content.Names.Count; id++)
            content.Ids[content.Names[id]] = id;
        var ids = new int[manifest.bundles.Length];
        for (var i = 0; i < ids.Length; i++)
        {
            var name = manifest.bundles[i];
            if (!content.Ids.TryGetValue(name, out ids[i]))
            {
                content.Ids[name] = ids[i] = content.Names.Count;
                content.Names.Add(name);
            }
            if (!content.ByAsset.TryAdd(GetAssetHash(name), ids[i]))
            {
                LogHelper.Error($"[ResourceMainfest] the manifest is refused: {name} stands in it twice");
                return null;
            }
        }
        for (var i = 0; i < ids.Length; i++)
            foreach (var needed in manifest.dependencies[i])
                if (needed != i && (uint)needed < (uint)ids.Length)
                    content.Needs.Add(ids[i], ids[needed]);
        // Bundles are opened with all that they need, so none may need itself.
        var state = new Dictionary<int, bool>();
        foreach (var id in ids)
            if (NeedsItself(content, id, state))
            {
                LogHelper.Error($"[ResourceMainfest] the manifest is refused: {content.Names[id]} needs itself");
                return null;
            }
        return content;
    }

    static bool NeedsItself(Content content, int id, Dictionary<int, bool> finished)
    {
        if (finished.TryGetValue(id, out var done))
            return !done;
        finished[id] = false;
        for (var entry = content.Needs.GetFirstID(id); content.Needs.GetValueByID(entry, out var needed); entry = content.Needs.GetNextID(entry))
            if (NeedsItself(content, needed, finished))
                return true;
        finished[id] = true;
        return false;
    }

    /// <summary>The number of a path without its first and last characters; <see cref="GetHashPath"/> leads back to the whole text.</summary>
    public static ulong GetPathHash(string? path, int left = 0, int right = 0)
    {
        var hash = ResourceHash.FNVHashForPath(path, left, right);
        if (path is not null)
            Texts.TryAdd(hash, path);
        return hash;
    }

    /// <summary>The path hash of the asset in a bundle.</summary>
    public static ulong GetAssetHash(int bundleId) => GetAssetHash(_content.Names[bundleId]);
    static ulong GetAssetHash(string bundleName) => GetPathHash(bundleName, Root.Length, Suffix.Length);

    public static string? GetHashPath(ulong hash) => Texts.GetValueOrDefault(hash);

    /// <summary>For an asset the name of its bundle, else the text that the number was made of.</summary>
    public static string? GetPathName(ulong hash) => GetBundleID(hash) is >= 0 and var id ? _content.Names[id] : GetHashPath(hash);

    /// <summary>The bundle that holds the asset of a path, or -1.</summary>
    public static int GetBundleID(ulong pathHash) => _content.ByAsset.GetValueOrDefault(pathHash, -1);
    public static int GetBundleID(string bundleName) => _content.Ids.GetValueOrDefault(bundleName, -1);
    public static string GetBundleFileName(int id) => (uint)id < (uint)_content.Names.Count ? _content.Names[id] : "";

    /// <summary>0 for a bundle that was downloaded, 1 for one that came with the game, -1 for others.</summary>
    public static int IsBundleStreamedOrCached(string bundleName) =>
        File.Exists(ResourceConfig.GetLocalABPath(bundleName)) ? 0
        : PlatformUtils.IsFileStreamed($"{ResourceConfig.NAME_BUNDLE_DIR}/{bundleName}") ? 1 : -1;

    // A walk over all bundles that one needs, directly or through others: from entry to entry, until there is none (-1).

    public static int GetDependFirst(int bundleId) => _content.Needs.GetFirstID(bundleId);
    public static int GetDependNext(int entry) => _content.Needs.GetNextID(entry);

    /// <summary>The bundle that an entry stands for.</summary>
    public static int GetDependValue(int entry) => _content.Needs.GetValueByID(entry, out var bundleId) ? bundleId : -1;

    /// <summary>The name of the asset in its bundle.</summary>
    internal static string GetAssetName(string bundleName) => bundleName[..^Suffix.Length];

    /// <summary>Adds bundles, with commas between, to those that stay open.</summary>
    public static bool LoadPreLoadAssetBundleConfig(string? text)
    {
        if (string.IsNullOrEmpty(text) || ResourceConfig.loadFrom != ResourceLoadFrom.Bundle)
            return false;
        foreach (var name in text.Split(','))
        {
            PreloadBundles.Add(GetBundleID(name));
            if (PreloadBundles[^1] < 0)
                LogHelper.Error($"[ResourceMainfest] there is no bundle {name} to be kept open");
        }
        return true;
    }

    public static List<int> GetPreloadBundleList() => PreloadBundles;
}
