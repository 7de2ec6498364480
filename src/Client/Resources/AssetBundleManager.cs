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

/// <summary>A bundle that is wanted, and the number of its holders.</summary>
public sealed class AssetBundleData(int id) : RefCountData((ulong)id)
{
    Bundle? _bundle;

    /// <summary>Whether it stands in the list of released bundles.</summary>
    internal bool IsReleased;

    public int GetBundleId() => id;

    /// <summary>Nothing before it is open, and when it can't be had.</summary>
    public Bundle? GetAssetBundle() => _bundle;
    public void SetAssetBundle(Bundle? bundle) => _bundle = bundle ?? _bundle;

    /// <summary>Closes it. What was loaded from it stays with those who hold it, or goes at once.</summary>
    public void Unload(bool unloadAllLoadedObjects)
    {
        _bundle?.Unload(unloadAllLoadedObjects);
        _bundle = null;
    }

    public bool TimeOut => ElapsedMilliseconds > ResourceConfig.BUNDLE_TIME_OUT;
}

/// <summary>A bundle that is being opened, and then the bundle.</summary>
public sealed class AssetBundleLoadHandle(int id, bool withNeeds) : ResourceHandleBase
{
    Bundle? _bundle;

    internal int BundleId => id;

    /// <summary>Whether the bundles that it needs are held too.</summary>
    internal bool WithNeeds => withNeeds;

    /// <summary>Hands the bundle over: whoever reads it owes the unload, and the handle forgets it.</summary>
    public Bundle? assetBundle
    {
        get
        {
            var found = _bundle;
            _bundle = null;
            return found;
        }
    }

    internal void Finish(Bundle? bundle) => (_bundle, progress, isDone) = (bundle, 1, true);

    /// <summary>Gives the load up, also one that has ended.</summary>
    public void Clear()
    {
        if (!isInterrupt && (assetBundle is not null || !isDone))
            AssetBundleManager.Instance.GiveBack(this);
        isInterrupt = true;
        isDone = false;
    }
}

/// <summary>
/// Opens bundles together with those that they need, and closes them some time after their last use. Whoever can wait has
/// a worker do it; who can't gets a bundle whose contents are read with its first asset.
/// </summary>
public sealed class AssetBundleManager : ResourceSingleton<AssetBundleManager>
{
    readonly Dictionary<int, AssetBundleData> _wanted = [];
    readonly RequestLoaderForAssetBundle<AssetBundleLoadRequest, AssetBundleData> _loader = new();

    /// <summary>Those whose bundles are still being opened.</summary>
    readonly List<AssetBundleLoadHandle> _waiting = [];

    /// <summary>The first released first; each stands here once.</summary>
    readonly Queue<AssetBundleData> _released = [];

    protected override bool Init()
    {
        ResourceUpdater.Instance.RegisterUpdater(Update);
        return true;
    }

    public override bool UnInit()
    {
        ResourceUpdater.Instance.UnRegisterUpdater(Update);
        foreach (var data in _wanted.Values)
            data.Unload(unloadAllLoadedObjects: false);
        return base.UnInit();
    }

    /// <summary>The bundle of the asset with this path hash; it has one more holder now, and so has each bundle it needs.</summary>
    public Bundle? Load(ulong pathHash) => LoadAssetBundleDataWithDepend(ResourceMainfest.GetBundleID(pathHash))?.GetAssetBundle();

    /// <summary>The same in the coming frames; nothing for an unknown path.</summary>
    public AssetBundleLoadHandle? LoadAsync(ulong pathHash) =>
        ResourceMainfest.GetBundleID(pathHash) is >= 0 and var id ? LoadAssetBundleDataWithDependAsync(id) : null;

    /// <summary>Takes back what one <see cref="Load"/> held.</summary>
    public void Unload(ulong pathHash) => UnloadAssetBundleDataWithDepend(ResourceMainfest.GetBundleID(pathHash));

    /// <summary>Nothing, and nothing held, when it can't be had. Where one that it needs is missing, it comes without that.</summary>
    public AssetBundleData? LoadAssetBundleDataWithDepend(int id)
    {
        Hold(id, Open);
        if (BundleOf(id) is not null)
            return _wanted[id];
        UnloadAssetBundleDataWithDepend(id);
        return null;
    }

    /// <summary>The same in the coming frames. The handle has ended already when all is open; else its callback tells the end.</summary>
    public AssetBundleLoadHandle LoadAssetBundleDataWithDependAsync(int id)
    {
        Hold(id, OpenLater);
        return Follow(new(id, withNeeds: true));
    }

    /// <summary>Opens one bundle by itself, or counts a further holder.</summary>
    public AssetBundleData? LoadAssetBundleData(int id)
    {
        HoldOne(id, Open);
        if (BundleOf(id) is not null)
            return _wanted[id];
        ReleaseOne(id);
        return null;
    }

    /// <inheritdoc cref="LoadAssetBundleData"/>
    public AssetBundleLoadHandle? LoadAssetBundleDataAsync(int id, bool needHandle)
    {
        HoldOne(id, OpenLater);
        return needHandle ? Follow(new(id, withNeeds: false)) : null;
    }

    /// <summary>Counts a holder for a bundle and, first, for each that it needs; as often as there are ways to it.</summary>
    void Hold(int id, Action<AssetBundleData> open)
    {
        for (var entry = ResourceMainfest.GetDependFirst(id); entry >= 0; entry = ResourceMainfest.GetDependNext(entry))
            Hold(ResourceMainfest.GetDependValue(entry), open);
        HoldOne(id, open);
    }

    void HoldOne(int id, Action<AssetBundleData> open)
    {
        var file = ResourceMainfest.GetBundleFileName(id);
        if (file == "")
            return;
        DLCManager.TraceDlcInfo(file);
        if (!_wanted.TryGetValue(id, out var data))
            _wanted[id] = data = new(id);
        data.AddRef();
        if (data.GetAssetBundle() is null)
            open(data);
    }

    void Open(AssetBundleData data) => data.SetAssetBundle(LoadAssetBundle(ResourceMainfest.GetBundleFileName(data.GetBundleId())));

    void OpenLater(AssetBundleData data)
    {
        if (_loader.TryGetRequest(data.Id) is not null)
            return;
        var request = new AssetBundleLoadRequest(data);
        request.OnLoadDone += request =>
        {
            if (request.asset is null)
                LogHelper.Error("[AssetBundleManager]Invalid resource data.");
            else if (_wanted.GetValueOrDefault(data.GetBundleId()) != data)
                data.Unload(unloadAllLoadedObjects: false); // it took so long that it was given up
        };
        _loader.PushRequst(request);
    }

    Bundle? BundleOf(int id) => _wanted.GetValueOrDefault(id)?.GetAssetBundle();

    AssetBundleLoadHandle Follow(AssetBundleLoadHandle handle)
    {
        if (!TryFinish(handle))
            _waiting.Add(handle);
        return handle;
    }

    bool TryFinish(AssetBundleLoadHandle handle)
    {
        if (IsOpening(handle.BundleId, handle.WithNeeds))
            return false;
        var bundle = BundleOf(handle.BundleId);
        if (bundle is null)
            GiveBack(handle);
        handle.Finish(bundle);
        return true;
    }

    bool IsOpening(int id, bool withNeeds)
    {
        if (withNeeds)
            for (var entry = ResourceMainfest.GetDependFirst(id); entry >= 0; entry = ResourceMainfest.GetDependNext(entry))
                if (IsOpening(ResourceMainfest.GetDependValue(entry), withNeeds: true))
                    return true;
        return _wanted.GetValueOrDefault(id)?.GetAssetBundle() is null && _loader.TryGetRequest((ulong)id) is not null;
    }

    /// <summary>Takes back what a handle holds.</summary>
    internal void GiveBack(AssetBundleLoadHandle handle)
    {
        if (handle.WithNeeds)
            UnloadAssetBundleDataWithDepend(handle.BundleId);
        else
            ReleaseOne(handle.BundleId);
    }

    /// <summary>A bundle by its file in the packaged tree, apart from all others: whoever asked closes it.</summary>
    public Bundle? LoadAssetBundle(string path)
    {
        var bundle = Find(path);
        if (bundle is null && DLCManager.TryResolveBundle(path, out var repaired))
            bundle = Find(path, repaired);
        return bundle;
    }

    /// <summary>The bundle in a file of the packaged tree, its own or the one that was got in its place.</summary>
    internal static Bundle? Find(string path, string? repaired = null)
    {
        var name = path.EndsWith(".ab", StringComparison.Ordinal) ? ResourceMainfest.GetAssetName(path) : path;
        var source = repaired ?? DLCManager.FindRepaired(path) ?? path;
        return PhysFS.GetFileInfo(source, out var file, out var offset) switch
        {
            PhysFSFileState.DirectAccess => new(name, file, offset),
            PhysFSFileState.Compressed => new(name, () => Unpack(source)),
            _ => null,
        };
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
        if (!_wanted.ContainsKey(id))
            return;
        for (var entry = ResourceMainfest.GetDependFirst(id); entry >= 0; entry = ResourceMainfest.GetDependNext(entry))
            UnloadAssetBundleDataWithDepend(ResourceMainfest.GetDependValue(entry));
        ReleaseOne(id);
    }

    void ReleaseOne(int id)
    {
        if (!_wanted.TryGetValue(id, out var data))
            return;
        data.Release();
        if (!data.IsRefZero || data.IsReleased)
            return;
        data.IsReleased = true;
        _released.Enqueue(data);
    }

    void Update()
    {
        CloseReleased();
        _loader.Update();
        for (var i = 0; i < _waiting.Count;)
        {
            var handle = _waiting[i];
            if (!handle.isInterrupt && !TryFinish(handle))
            {
                i++;
                continue;
            }
            _waiting.RemoveAt(i);
            try
            {
                handle.callback?.Invoke();
            }
            catch (Exception e) // the others wait for their bundle too
            {
                LogHelper.Error($"[AssetBundleLoadRequest LoadHandleCallback] is error, e : {e}");
            }
        }
    }

    void CloseReleased()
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
        data.Unload(unloadAllLoadedObjects: false);
        if (_wanted.GetValueOrDefault(data.GetBundleId()) == data)
            _wanted.Remove(data.GetBundleId());
    }

    /// <summary>Closes all bundles without holders at once, but for those of the assets named.</summary>
    public void UnloadUnusedAssets(IReadOnlyCollection<ulong> stillLoaded)
    {
        var kept = new HashSet<int>();
        foreach (var hash in stillLoaded)
            if (ResourceMainfest.GetBundleID(hash) is >= 0 and var id && kept.Add(id))
                for (var entry = ResourceMainfest.GetDependFirst(id); entry >= 0; entry = ResourceMainfest.GetDependNext(entry))
                    kept.Add(ResourceMainfest.GetDependValue(entry));
        foreach (var data in _wanted.Values.Where(d => d.IsRefZero && !kept.Contains(d.GetBundleId())).ToArray())
            Close(data);
    }

    /// <summary>Opens for good what the list of <see cref="ResourceMainfest"/> names.</summary>
    public void LoadPreLoadAssetBundle()
    {
        foreach (var id in ResourceMainfest.GetPreloadBundleList())
            LoadAssetBundleData(id);
    }

    /// <summary>The same in the coming frames, with the assets in them: who asks for one at once later doesn't wait for it.</summary>
    public void LoadPreLoadAssetBundleAsync()
    {
        foreach (var id in ResourceMainfest.GetPreloadBundleList())
            if (id >= 0)
                ResourceDataManager.Instance.LoadAsync(ResourceMainfest.GetAssetHash(id), typeof(EngineObject), handle: null, LoadingPriority.Low);
    }

    /// <summary>What is known of a bundle; nothing when nobody wants it.</summary>
    public AssetBundleProfileInfo? GetProfileInfo(int id) => _wanted.TryGetValue(id, out var data) ? new(id, data.RefCount) : null;

    /// <summary>The ids of all bundles that are wanted or were a short time ago.</summary>
    public IReadOnlyCollection<int> GetAssetBundleList() => _wanted.Keys;

    public AssetBundleData? _GetAssetBundleData(int id) => _wanted.GetValueOrDefault(id);
}

/// <summary>The opening of one bundle. It is fetched if no package holds it, and a worker reads what is in it.</summary>
sealed class AssetBundleLoadRequest(AssetBundleData data) : RequestBase<AssetBundleData>(data.Id)
{
    readonly string _path = ResourceMainfest.GetBundleFileName(data.GetBundleId());
    Task<string?>? _repair;
    Operation? _opening;

    public override bool TryLoad()
    {
        if (data.GetAssetBundle() is null && !Open(AssetBundleManager.Find(_path)))
            _repair = DLCManager.Resolve(_path, DLCManager.GetRoleLevel);
        return base.TryLoad();
    }

    bool Open(Bundle? bundle)
    {
        _opening = bundle?.OpenLater();
        return bundle is not null;
    }

    public override bool IsDone()
    {
        if (_repair is { } repair && (repair.IsCompleted || Clock.Stepped)) // two runs by steps are alike
        {
            // Who couldn't wait may have opened it by now. A second one would take over its name, and the name would go with it.
            if (repair.Result is { } repaired && DLCManager.MountRepaired() && data.GetAssetBundle() is null)
                Open(AssetBundleManager.Find(_path, repaired));
            _repair = null;
        }
        return _repair is null && _opening is null or { Done: true };
    }

    public override bool LoadDone()
    {
        var bundle = _opening?.Result as Bundle;
        if (data.GetAssetBundle() is null)
            data.SetAssetBundle(bundle);
        else
            bundle?.Unload(); // someone couldn't wait and opened it meanwhile
        if (data.GetAssetBundle() is not null)
            asset = data;
        return base.LoadDone();
    }
}
