namespace Vela.GameResource;

/// <summary>Where the game's assets come from, and the way to them by path.</summary>
public static class ResourceManager
{
    /// <summary>Starts anew with the content that came with the game; packages are added by <see cref="AutoMount"/>.</summary>
    public static void Init()
    {
        Classes.Register(typeof(ResourceManager).Assembly);
        // They work in the order of their first use. What one waits for should end before it in the same frame.
        _ = AssetBundleManager.Instance;
        _ = ResourceDataManager.Instance;
        _ = ResourcePoolManager.Instance;
        if (ResourceConfig.loadFrom != ResourceLoadFrom.Bundle)
            return;
        ResourceMainfest.ReadAgain();
        PhysFS.Deinitialize();
        if (!PhysFS.Initialize() || !AutoMount(AppPaths.Content))
            LogHelper.Error($"[ResourceManager] no content in {AppPaths.Content}");
    }

    /// <summary>Forgets all that is loaded. Objects made of it stay.</summary>
    public static void UnInit()
    {
        ResourcePoolManager.Instance.UnInit();
        ResourceDataManager.Instance.UnInit();
        AssetBundleManager.Instance.UnInit();
        ResourceMainfest.Forget();
        PhysFS.Deinitialize();
    }

    /// <summary>
    /// Adds a folder or package at its place in the search order: patches (the latest first), what came with the game,
    /// further content (the latest first), folders. What stands further ahead replaces files of the same name behind it.
    /// </summary>
    public static bool AutoMount(string path)
    {
        if (!Directory.Exists(path) && !File.Exists(path))
            return false;
        var mounted = PhysFS.GetSearchPath();
        if (mounted.Contains(path))
            return true;
        if (RankOf(path) is not { } rank)
        {
            LogHelper.Warning($"[ResourceManager] {path} is skipped: that is no name of a package");
            return false;
        }
        if (PackageIndex.FindLie(path) is { } lie)
        {
            LogHelper.Warning($"[ResourceManager] {path} is skipped: {lie}");
            return false;
        }
        var before = rank.Group == Group.Others ? null : mounted.FirstOrDefault(entry => RankOf(entry) is { } other && rank.IsBefore(other));
        LogHelper.Info(before is null ? $"Mount: {path}" : $"Mount: {path} before {before}");
        var done = before is null ? PhysFS.AddToSearchPath(path, append: true) : PhysFS.AddToSearchPathBefore(path, before);
        if (!done)
            LogHelper.Warning($"[ResourceManager] {path} is skipped: it is no package, or only a part of one");
        return done;
    }

    /// <summary>Adds a folder or package ahead of another, or of all, without asking where it belongs.</summary>
    public static bool Mount(string path, string beforePath = "")
    {
        LogHelper.Info(beforePath.Length == 0 ? $"Mount: {path}" : $"Mount: {path} before {beforePath}");
        return beforePath.Length == 0 ? PhysFS.AddToSearchPath(path, append: false) : PhysFS.AddToSearchPathBefore(path, beforePath);
    }

    enum Group { Patch, Base, Further, Others }

    readonly record struct Rank(Group Group, int Version)
    {
        /// <summary>Of equal ones a patch or further content goes behind the older, a base package ahead of it.</summary>
        public bool IsBefore(Rank other) => Group < other.Group || Group == other.Group && (Group == Group.Base || Version > other.Version);
    }

    /// <summary>Nothing for a package whose name doesn't say what it must.</summary>
    static Rank? RankOf(string path)
    {
        var name = Path.GetFileName(path);
        if (path.EndsWith(".apk", StringComparison.Ordinal) || path.EndsWith(".obb", StringComparison.Ordinal) || name == ResourceConfig.NAME_BUNDLE_DIR + ".pkg")
            return new(Group.Base, 0);
        if (!path.EndsWith(".pkg", StringComparison.Ordinal))
            return new(Group.Others, 0);
        if (name.StartsWith("abp.", StringComparison.Ordinal))
            return ABPkgInfo.ParseFromPath(path) is { } patch ? new(Group.Patch, patch.patchTo) : null;
        if (name.StartsWith("dlc.", StringComparison.Ordinal))
            return DLCPkgInfo.ParseFromPath(path) is { } further ? new(Group.Further, further.patchVersionCode) : null;
        return new(Group.Others, 0);
    }

    /// <summary>0 or -2 when a package holds the file, -1 when none does.</summary>
    public static int IsAssetExist(string name) => (int)PhysFS.GetFileInfo(name, out _, out _);

    public static ulong PathToHash(string path) => ResourceMainfest.GetPathHash(path);
    public static string? HashToPath(ulong hash) => ResourceMainfest.GetHashPath(hash);

    /// <summary>Loads at once. Give it back with <see cref="Unload"/>.</summary>
    public static T? Load<T>(string path) where T : EngineObject => Load<T>(PathToHash(path));
    public static T? Load<T>(ulong pathHash) where T : EngineObject
    {
        ResourceMainfest.LoadMainfest();
        return ResourceDataManager.Instance.Load(pathHash, typeof(T)) as T;
    }

    /// <summary>One that is loaded already; nothing when it isn't. Give it back with <see cref="Unload"/>.</summary>
    public static EngineObject? TakeLoaded(string path) => ResourceDataManager.Instance.TakeLoaded(PathToHash(path));

    /// <summary>Loads in the coming frames; the callback of the handle tells the end.</summary>
    public static ResourceLoadHandle LoadAsync<T>(string path, ResourceLoadHandle? handle = null, LoadingPriority priority = LoadingPriority.Normal) where T : EngineObject =>
        LoadAsync<T>(PathToHash(path), handle, priority);
    public static ResourceLoadHandle LoadAsync<T>(ulong pathHash, ResourceLoadHandle? handle = null, LoadingPriority priority = LoadingPriority.Normal) where T : EngineObject
    {
        ResourceMainfest.LoadMainfest();
        return ResourceDataManager.Instance.LoadAsync(pathHash, typeof(T), handle, priority);
    }

    /// <summary>Opens a scene in the coming frames, in place of the current one or beside it.</summary>
    public static SceneLoadHandle LoadSceneAsync(string path, bool additive, SceneLoadHandle? handle = null, LoadingPriority priority = LoadingPriority.Normal)
    {
        ResourceMainfest.LoadMainfest();
        return ResourceDataManager.Instance.LoadSceneAsync(PathToHash(path), additive, handle, priority);
    }

    public static void Unload(EngineObject? asset) => ResourceDataManager.Instance.Unload(asset);

    /// <summary>Opens the bundle of an asset, with those that it needs, until <see cref="UnloadAssetBundle"/>.</summary>
    public static Bundle? LoadAssetBundle(string path) => AssetBundleManager.Instance.Load(ResourceHash.FNVHashForPath(path));
    public static void UnloadAssetBundle(string path) => AssetBundleManager.Instance.Unload(ResourceHash.FNVHashForPath(path));

    // Spawned objects come from the pool of their key, and go back to it when they are despawned.

    static ResourcePoolManager Pools => ResourcePoolManager.Instance;

    /// <summary>One that waits in the pool of the key, or else a copy of the template at the path.</summary>
    public static SceneObject? Spawn(string path, string key, Vector3 pos = default) => Spawn(PathToHash(path), ResourceHash.HashOfKey(key), pos);
    public static SceneObject? Spawn(ulong pathHash, ulong keyHash, Vector3 pos = default)
    {
        ResourceMainfest.LoadMainfest();
        return Pools.Spawn(pathHash, keyHash, pos);
    }

    /// <summary>The same with a template that the caller holds; without one, only what the pool has.</summary>
    public static SceneObject? Spawn(string key, SceneObject? template, Vector3 pos = default) => Pools.Spawn(ResourceHash.HashOfKey(key), template, pos);
    public static SceneObject? Spawn(ulong keyHash, SceneObject? template, Vector3 pos = default) => Pools.Spawn(keyHash, template, pos);

    /// <summary>Spawns in the coming frames, or within this call when the key has a pool; the callback of the handle tells the end.</summary>
    public static ResourceSpawnHandle SpawnAsync(string path, string key, ResourceSpawnHandle? handle = null, LoadingPriority priority = LoadingPriority.Normal, Vector3 pos = default) =>
        SpawnAsync(PathToHash(path), ResourceHash.HashOfKey(key), handle, priority, pos);
    public static ResourceSpawnHandle SpawnAsync(ulong pathHash, ulong keyHash, ResourceSpawnHandle? handle = null, LoadingPriority priority = LoadingPriority.Normal, Vector3 pos = default)
    {
        ResourceMainfest.LoadMainfest();
        return Pools.SpawnAsync(pathHash, keyHash, handle, priority, pos);
    }

    public static void Despawn(SceneObject? spawned, DespawnType type) => Pools.Despawn(spawned, type);
    public static bool HasPool(string key) => Pools.HasPool(ResourceHash.HashOfKey(key));
    public static void ClearPool(string key) => Pools.ClearPool(ResourceHash.HashOfKey(key));

    /// <summary>Unloads all that nobody holds, and the pools of which nothing is out in the world.</summary>
    public static void UnloadUnusedAssets()
    {
        Pools.UnloadUnusedPool();
        UnloadReleased();
    }

    /// <summary>Ends all pools and unloads all that nobody holds.</summary>
    public static void ClearAssets()
    {
        Pools.ClearPools();
        UnloadReleased();
    }

    static void UnloadReleased()
    {
        ResourceDataManager.Instance.UnloadUnusedAssets();
        AssetBundleManager.Instance.UnloadUnusedAssets(ResourceDataManager.Instance.GetResourcePathList());
    }
}
