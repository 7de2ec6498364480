namespace Vela.GameResource;

/// <summary>What a caller keeps of an operation that goes on.</summary>
public abstract class ResourceHandleBase
{
    public bool isDone { get; internal set; }
    public float progress { get; internal set; }

    /// <summary>The caller gave it up.</summary>
    public bool isInterrupt { get; protected set; }

    /// <summary>Runs once, when the operation ended, well or not.</summary>
    public Action? callback { get; set; }
}

/// <summary>A load that goes on, and its result.</summary>
public sealed class ResourceLoadHandle : ResourceHandleBase
{
    EngineObject? _asset;

    /// <summary>Hands the asset over: whoever reads it owes the <see cref="ResourceManager.Unload"/>, and the handle forgets it.</summary>
    public EngineObject? asset
    {
        get
        {
            var found = _asset;
            _asset = null;
            return found;
        }
        internal set => _asset = value;
    }

    /// <summary>Gives the load up, also one that has ended.</summary>
    public void Clear()
    {
        ResourceManager.Unload(asset);
        isInterrupt = true;
        isDone = false;
    }
}

/// <summary>A scene that is being opened.</summary>
public sealed class SceneLoadHandle : ResourceHandleBase
{
    public bool success { get; internal set; }
}

/// <summary>A loaded asset and the number of its holders.</summary>
public sealed class ResourceData(ulong pathHash, EngineObject loaded, Type loadedAs) : RefCountData(pathHash)
{
    public EngineObject asset => loaded;
    public Type type => loadedAs;

    /// <summary>Its place among the released ones, when it is one.</summary>
    internal readonly LinkedListNode<ResourceData> Released = new(null!);
}

/// <summary>All loaded assets by their path. Released ones stay a while, in case they are wanted again.</summary>
public sealed class ResourceDataManager : ResourceSingleton<ResourceDataManager>
{
    readonly Dictionary<ulong, ResourceData> _byPath = [];
    readonly Dictionary<int, ResourceData> _byAsset = [];
    readonly RequestLoader<ResourceLoadRequest, ResourceData> _loader = new(), _loaderSec = new();

    /// <summary>The first released first.</summary>
    readonly LinkedList<ResourceData> _released = [];

    protected override bool Init()
    {
        ResourceUpdater.Instance.RegisterUpdater(_loader.Update);
        ResourceUpdater.Instance.RegisterUpdater(_loaderSec.Update);
        return true;
    }

    public override bool UnInit()
    {
        ResourceUpdater.Instance.UnRegisterUpdater(_loader.Update);
        ResourceUpdater.Instance.UnRegisterUpdater(_loaderSec.Update);
        return base.UnInit();
    }

    /// <summary>Loads at once. An asset that is loaded already is given as it is, whatever the type asked for.</summary>
    public EngineObject? Load(ulong pathHash, Type type)
    {
        if (TakeLoaded(pathHash) is { } loaded)
            return loaded;
        if (AssetBundleManager.Instance.Load(pathHash) is not { } bundle)
            return null;
        if (bundle.Load(bundle.Name, type) is { } asset)
            return Take(Add(new(pathHash, asset, type)));
        AssetBundleManager.Instance.Unload(pathHash);
        return null;
    }

    public EngineObject? TakeLoaded(ulong pathHash) => _byPath.TryGetValue(pathHash, out var data) ? Take(data) : null;

    /// <summary>Loads in the coming frames, or answers within this call when the asset is loaded already.</summary>
    public ResourceLoadHandle LoadAsync(ulong pathHash, Type type, ResourceLoadHandle? handle, LoadingPriority priority) =>
        LoadAsync(_loader, pathHash, type, handle, priority);

    /// <summary>The same in a queue of its own, which neither waits for the other nor holds it up. The log tells whether an asset that is known was asked for as the same type.</summary>
    public ResourceLoadHandle LoadAsyncSec(ulong pathHash, Type type, ResourceLoadHandle? handle, LoadingPriority priority)
    {
        if ((_byPath.GetValueOrDefault(pathHash)?.type ?? _loaderSec.TryGetRequest(pathHash)?.AssetType) is { } known)
            LogHelper.Debug((known == type).ToString());
        return LoadAsync(_loaderSec, pathHash, type, handle, priority);
    }

    ResourceLoadHandle LoadAsync(RequestLoader<ResourceLoadRequest, ResourceData> loader, ulong pathHash, Type type, ResourceLoadHandle? handle, LoadingPriority priority)
    {
        handle ??= new();
        if (TakeLoaded(pathHash) is { } loaded)
        {
            handle.asset = loaded;
            handle.isDone = true;
            handle.callback?.Invoke();
            return handle;
        }
        var request = loader.TryGetRequest(pathHash);
        if (request is null)
        {
            request = new(pathHash, type);
            request.OnLoadDone += Finish;
            loader.PushRequst(request, priority);
        }
        request.AddLoadHandle(handle);
        return handle;
    }

    /// <summary>A scene is a template. It takes the place of all that wasn't to be kept, or comes beside it.</summary>
    public SceneLoadHandle LoadSceneAsync(ulong pathHash, bool additive, SceneLoadHandle? handle, LoadingPriority priority)
    {
        var opened = handle ?? new();
        var load = new ResourceLoadHandle();
        load.callback = () =>
        {
            var template = load.asset as SceneObject;
            if (template != null)
            {
                if (!additive)
                    SceneObject.DestroyScene();
                EngineObject.Copy(template);
                Unload(template);
            }
            (opened.isDone, opened.progress, opened.success) = (true, 1, template != null);
            opened.callback?.Invoke();
        };
        LoadAsync(pathHash, typeof(SceneObject), load, priority);
        return opened;
    }

    void Finish(RequestBase<ResourceData> request)
    {
        var data = request.asset;
        if (data is null)
            LogHelper.Warning($"[ResourceDataManager]Invalid resource data. id : {ResourceMainfest.GetHashPath(request.Id)}");
        else
            data = Add(data);
        var load = (ResourceLoadRequest)request;
        load.HandOut(() => data is null ? null : Take(data));
        if (data is { IsRefZero: true })
            Park(data); // all had given it up
        load.Tell();
    }

    /// <summary>Enters an asset. One that was loaded meanwhile by another way counts instead.</summary>
    ResourceData Add(ResourceData data)
    {
        if (_byPath.TryGetValue(data.Id, out var known))
        {
            AssetBundleManager.Instance.Unload(data.Id); // each record holds its bundle once
            return known;
        }
        _byPath[data.Id] = data;
        _byAsset[data.asset.InstanceId] = data;
        return data;
    }

    EngineObject Take(ResourceData data)
    {
        data.AddRef();
        Unpark(data);
        return data.asset;
    }

    /// <summary>Gives one holding of an asset back.</summary>
    public void Unload(EngineObject? asset)
    {
        if (asset is null)
            return;
        if (!_byAsset.TryGetValue(asset.InstanceId, out var data))
        {
            LogHelper.Error($"[ResourceDataManager]Failed to unload unknown asset({asset.name})");
            return;
        }
        if (_released.Count > ResourceConfig.MAX_ASSET_COUNT)
            Unload(_released.First!.Value);
        if (_GetResourceData(data.Id) != data) // it was given back once too often, and has just gone
        {
            LogHelper.Error($"[ResourceDataManager]Failed to get resource data for asset({asset.name})");
            return;
        }
        data.Release();
        if (data.IsRefZero)
            Park(data);
    }

    void Park(ResourceData data)
    {
        Unpark(data);
        data.Released.Value = data;
        _released.AddLast(data.Released);
    }

    void Unpark(ResourceData data)
    {
        if (data.Released.List is not null)
            _released.Remove(data.Released);
    }

    void Unload(ResourceData data)
    {
        Unpark(data);
        _byPath.Remove(data.Id);
        _byAsset.Remove(data.asset.InstanceId);
        // Objects made of a template may go on using what it refers to.
        (data.asset as Asset)?.Unload();
        AssetBundleManager.Instance.Unload(data.Id);
    }

    /// <summary>Unloads all that nobody holds.</summary>
    public void UnloadUnusedAssets()
    {
        foreach (var data in _byPath.Values.Where(static d => d.IsRefZero).ToArray())
            Unload(data);
    }

    /// <summary>The path hashes of all loaded assets.</summary>
    public IReadOnlyCollection<ulong> GetResourcePathList() => _byPath.Keys;

    /// <summary>What is known of a loaded asset; nothing when it isn't loaded.</summary>
    public AssetProfileInfo? GetProfileInfo(ulong pathHash) => _byPath.GetValueOrDefault(pathHash) is not { } data ? null : new(
        data.asset.name, ResourceMainfest.GetPathName(pathHash) ?? "", data.type, data.RefCount,
        AssetBundleManager.Instance._GetAssetBundleData(ResourceMainfest.GetBundleID(pathHash))?.GetAssetBundle()?.Size ?? 0);

    public ResourceData? _GetResourceData(ulong pathHash) => _byPath.GetValueOrDefault(pathHash);
}

/// <summary>The load of one asset for all who asked for it meanwhile. Its bundles are opened while it waits its turn; a worker reads and decodes it.</summary>
sealed class ResourceLoadRequest(ulong pathHash, Type type) : RequestBase<ResourceData>(pathHash)
{
    readonly List<ResourceLoadHandle> _handles = [];
    readonly AssetBundleLoadHandle? _bundle = AssetBundleManager.Instance.LoadAsync(pathHash);
    Bundle? _opened;
    Operation? _operation;

    public Type AssetType => type;

    public void AddLoadHandle(ResourceLoadHandle handle) => _handles.Add(handle);

    public override bool TryLoad() => _bundle is not null && base.TryLoad();

    public override bool IsDone()
    {
        if (_operation is null && _bundle is { isDone: true, assetBundle: { } bundle })
        {
            _opened = bundle;
            _operation = bundle.LoadLater(bundle.Name, type);
        }
        return _operation?.Done ?? _bundle is not { isDone: false };
    }

    public override bool LoadDone()
    {
        var loaded = _operation?.Result as EngineObject;
        if (loaded is not null && loaded == null) // somebody else got it meanwhile, and had it thrown away
            loaded = _opened!.Load(_opened.Name, type);
        if (loaded is not null)
            asset = new(Id, loaded, type);
        else if (_operation is not null)
            AssetBundleManager.Instance.Unload(Id);
        return base.LoadDone();
    }

    /// <summary>Ends all handles. Each that wasn't given up takes the asset for itself, before one of the others can have it thrown away.</summary>
    public void HandOut(Func<EngineObject?> take)
    {
        foreach (var handle in _handles)
            if (!handle.isInterrupt)
            {
                handle.asset = take();
                handle.isDone = true;
            }
    }

    /// <summary>Calls back in order.</summary>
    public void Tell()
    {
        foreach (var handle in _handles)
        {
            try
            {
                handle.callback?.Invoke();
            }
            catch (Exception e) // the others wait for their asset too
            {
                LogHelper.Error($"[ResourceLoadRequest LoadHandleCallback] is error, e : {e}");
            }
        }
    }
}
