using Vela.Client;

namespace Vela.GameResource;

/// <summary>Something that is kept as long as it has holders.</summary>
public abstract class RefCountData(ulong id)
{
    double _lastUsed = Clock.RealTime;

    public ulong Id => id;
    public ulong RefCount { get; private set; }
    public bool IsRefZero => RefCount == 0;

    /// <summary>Since the number of holders last changed.</summary>
    public long ElapsedMilliseconds => (long)((Clock.RealTime - _lastUsed) * 1000);

    public void AddRef(ulong holders = 1)
    {
        RefCount += holders;
        _lastUsed = Clock.RealTime;
    }

    public void Release()
    {
        if (RefCount == 0)
            return;
        RefCount--;
        _lastUsed = Clock.RealTime;
    }
}

/// <summary>An open bundle and the number of its holders.</summary>
public sealed class AssetBundleData(int id, Bundle bundle) : RefCountData((ulong)id)
{
    public Bundle Bundle => bundle;

    /// <summary>Whether it stands in the list of released bundles.</summary>
    internal bool IsReleased;

    public bool TimeOut => ElapsedMilliseconds > ResourceConfig.BUNDLE_TIME_OUT;
}

/// <summary>A bundle that is being opened, and then the bundle.</summary>
public sealed class AssetBundleLoadHandle : ResourceHandleBase
{
    public Bundle? assetBundle { get; internal set; }
}

/// <summary>
/// Opens bundles together with those that they need, and closes them some time after their last use. Opening reads
/// nothing: that is done by whoever loads an asset, on a worker if it can wait.
/// </summary>
public sealed class AssetBundleManager : ResourceSingleton<AssetBundleManager>
{
    readonly Dictionary<int, AssetBundleData> _open = [];

    /// <summary>The first released first; each stands here once.</summary>
    readonly Queue<AssetBundleData> _released = [];

    /// <summary>Gets a bundle that no package holds, and tells the name of the file that it came to.</summary>
    public static Func<string, string?>? RepairBundle { get; set; }

    protected override bool Init()
    {
        ResourceUpdater.Instance.RegisterUpdater(Update);
        return true;
    }

    public override bool UnInit()
    {
        ResourceUpdater.Instance.UnRegisterUpdater(Update);
        foreach (var data in _open.Values)
            data.Bundle.Unload();
        return base.UnInit();
    }

    /// <summary>The bundle of the asset with this path hash; it has one more holder now, and so has each bundle it needs.</summary>
    public Bundle? Load(ulong pathHash) => LoadAssetBundleDataWithDepend(ResourceMainfest.GetBundleID(pathHash))?.Bundle;

    /// <summary>The same. As opening reads nothing, the handle has ended already; nothing for an unknown path.</summary>
    public AssetBundleLoadHandle? LoadAsync(ulong pathHash) =>
        ResourceMainfest.GetBundleID(pathHash) < 0 ? null : new() { assetBundle = Load(pathHash), progress = 1, isDone = true };

    /// <summary>Takes back what one <see cref="Load"/> held.</summary>
    public void Unload(ulong pathHash) => UnloadAssetBundleDataWithDepend(ResourceMainfest.GetBundleID(pathHash));

    public AssetBundleData? LoadAssetBundleDataWithDepend(int id)
    {
        var needs = ResourceMainfest.GetDepends(id);
        for (var i = needs.Length - 1; i >= 0; i--)
            if (LoadAssetBundleDataWithDepend(needs[i]) is null)
            {
                // What was taken so far goes back, so that the next try begins anew.
                while (++i < needs.Length)
                    UnloadAssetBundleDataWithDepend(needs[i]);
                return null;
            }
        var data = LoadAssetBundleData(id);
        if (data is null)
            foreach (var needed in needs)
                UnloadAssetBundleDataWithDepend(needed);
        return data;
    }

    /// <summary>Opens one bundle by itself, or counts a further holder.</summary>
    public AssetBundleData? LoadAssetBundleData(int id)
    {
        if (!_open.TryGetValue(id, out var data))
        {
            if (ResourceMainfest.GetBundleFileName(id) is not { Length: > 0 } name || LoadAssetBundle(name) is not { } bundle)
                return null;
            _open[id] = data = new(id, bundle);
        }
        data.AddRef();
        return data;
    }

    /// <summary>A bundle by its file in the packaged tree, apart from all others: whoever asked closes it.</summary>
    public Bundle? LoadAssetBundle(string path)
    {
        var name = path.EndsWith(".ab", StringComparison.Ordinal) ? ResourceMainfest.GetAssetName(path) : path;
        switch (PhysFS.GetFileInfo(path, out var file, out var offset))
        {
            case PhysFSFileState.DirectAccess:
                return new(name, file, offset);
            case PhysFSFileState.Compressed:
                return new(name, () => Unpack(path));
            default:
                if (RepairBundle?.Invoke(path) is { } repaired && PhysFS.GetFileInfo(repaired, out file, out offset) == PhysFSFileState.DirectAccess)
                    return new(name, file, offset);
                LogHelper.Warning($"[AssetBundleManager] no package holds {path}");
                return null;
        }
    }

    static byte[] Unpack(string path)
    {
        using var stream = new PhysFSFileStream(path, PhysFSFileMode.Read);
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    public void UnloadAssetBundleDataWithDepend(int id)
    {
        if (!_open.TryGetValue(id, out var data))
            return;
        var needs = ResourceMainfest.GetDepends(id);
        for (var i = needs.Length - 1; i >= 0; i--)
            UnloadAssetBundleDataWithDepend(needs[i]);
        data.Release();
        if (!data.IsRefZero || data.IsReleased)
            return;
        data.IsReleased = true;
        _released.Enqueue(data);
    }

    void Update()
    {
        // One in a frame: the longest released, unless someone took it again.
        if (!_released.TryPeek(out var data) || data.IsRefZero && !data.TimeOut)
            return;
        _released.Dequeue().IsReleased = false;
        if (data.IsRefZero)
            Close(data);
    }

    void Close(AssetBundleData data)
    {
        data.Bundle.Unload();
        if (_open.GetValueOrDefault((int)data.Id) == data)
            _open.Remove((int)data.Id);
    }

    /// <summary>Closes all bundles without holders at once, but for those of the assets named.</summary>
    public void UnloadUnusedAssets(IReadOnlyCollection<ulong> stillLoaded)
    {
        var kept = new HashSet<int>();
        foreach (var hash in stillLoaded)
            if (ResourceMainfest.GetBundleID(hash) is >= 0 and var id && kept.Add(id))
                foreach (var needed in ResourceMainfest.GetDepends(id))
                    kept.Add(needed);
        foreach (var data in _open.Values.Where(d => d.IsRefZero && !kept.Contains((int)d.Id)).ToArray())
            Close(data);
    }

    /// <summary>Opens for good what the list of <see cref="ResourceMainfest"/> names.</summary>
    public void LoadPreLoadAssetBundle()
    {
        foreach (var id in ResourceMainfest.GetPreloadBundleList())
            LoadAssetBundleData(id);
    }

    /// <inheritdoc cref="LoadPreLoadAssetBundle"/>
    public void LoadPreLoadAssetBundleAsync() => LoadPreLoadAssetBundle();

    /// <summary>What is known of an open bundle; nothing when it isn't open.</summary>
    public AssetBundleProfileInfo? GetProfileInfo(int id) => _open.TryGetValue(id, out var data) ? new(id, data.RefCount) : null;

    /// <summary>The ids of all open bundles.</summary>
    public IReadOnlyCollection<int> GetAssetBundleList() => _open.Keys;

    public AssetBundleData? _GetAssetBundleData(int id) => _open.GetValueOrDefault(id);
}
