namespace Vela.GameResource;

/// <summary>
/// Keeps objects that were given back for whoever spawns one of the same key next: rows, plates and effects come and go without
/// being made anew. All of a key are copies of the first template that it was asked for with.
/// </summary>
public sealed class ResourcePoolManager : ResourceSingleton<ResourcePoolManager>
{
    /// <summary>Its count is that of the objects out in the world.</summary>
    sealed class ResourcePool(ulong keyHash) : RefCountData(keyHash)
    {
        public SceneObject? Template;
        /// <summary>Loaded for this pool, and given back with it.</summary>
        public bool OwnsTemplate;
        public readonly Queue<SceneObject> Parked = new();
        /// <summary>Its place among those in which something waits.</summary>
        public LinkedListNode<ResourcePool>? Place;
        public bool HasEnded;
    }

    static readonly Vector3 FarAway = new(-6666, -88888, -6666);

    readonly Dictionary<ulong, ResourcePool> _pools = [];
    readonly Dictionary<SceneObject, ResourcePool> _poolOf = new(ReferenceEqualityComparer.Instance);
    readonly RequestLoader<ResourceSpawnRequest, SceneObject> _loader = new();

    /// <summary>The one that something was given back to last comes last.</summary>
    readonly LinkedList<ResourcePool> _lastParked = [];
    SceneObject? _inactiveParent, _invisibleParent;
    int _parked;

    protected override bool Init()
    {
        ParentFor(DespawnType.Inactive);
        ParentFor(DespawnType.Invisible);
        ResourceUpdater.Instance.RegisterUpdater(_loader.Update);
        return true;
    }

    public bool HasPool(ulong keyHash) => _pools.ContainsKey(keyHash);

    /// <summary>One that waits, or else a copy of the template at the path, which is loaded at once if need be.</summary>
    public SceneObject? Spawn(ulong pathHash, ulong keyHash, Vector3 pos = default)
    {
        if (Spawn(keyHash, null, pos) is { } spawned)
            return spawned;
        if (ResourceDataManager.Instance.Load(pathHash, typeof(SceneObject)) is not SceneObject template)
            return null;
        var pool = PoolOf(keyHash);
        (pool.Template, pool.OwnsTemplate) = (template, true);
        return Spawn(pool, pos);
    }

    /// <summary>One that waits, or else a copy of the template. Without one, only what the pool can give by itself.</summary>
    public SceneObject? Spawn(ulong keyHash, SceneObject? template, Vector3 pos = default)
    {
        if (template == null)
            return _pools.TryGetValue(keyHash, out var known) ? Spawn(known, pos) : null;
        var pool = PoolOf(keyHash);
        if (pool.Template == null) // also when it went with the panel that it was in
            (pool.Template, pool.OwnsTemplate) = (template, false);
        return Spawn(pool, pos);
    }

    /// <summary>
    /// Spawns in the coming frames, or within this call when the key has a pool. All who ask for a path meanwhile share its load.
    /// </summary>
    public ResourceSpawnHandle SpawnAsync(ulong pathHash, ulong keyHash, ResourceSpawnHandle? handle, LoadingPriority priority, Vector3 pos = default)
    {
        handle ??= new();
        if (Spawn(keyHash, null, pos) is { } spawned)
        {
            handle.Finish(spawned);
            handle.callback?.Invoke();
            return handle;
        }
        var request = _loader.TryGetRequest(pathHash);
        if (request is null)
            _loader.PushRequst(request = new(pathHash, priority), priority);
        request.AddSpawnHandle(handle, keyHash, pos);
        return handle;
    }

    ResourcePool PoolOf(ulong keyHash)
    {
        if (!_pools.TryGetValue(keyHash, out var pool))
            _pools[keyHash] = pool = new(keyHash);
        return pool;
    }

    SceneObject? Spawn(ResourcePool pool, Vector3 pos)
    {
        if (Take(pool) is not { } spawned)
            return null;
        pool.AddRef();
        _poolOf[spawned] = pool;
        spawned.transform.position = pos;
        return spawned;
    }

    SceneObject? Take(ResourcePool pool)
    {
        while (pool.Parked.TryDequeue(out var waiting))
        {
            _parked--;
            if (waiting == null)
                continue;
            waiting.transform.SetParent(null, keepWorld: false);
            return waiting;
        }
        if (pool.Template == null)
            return null;
        var made = EngineObject.Copy(pool.Template);
        made.transform.rotation = Quaternion.Identity;
        return made;
    }

    /// <summary>Takes an object back. One that was not spawned here, or whose pool has ended, is destroyed.</summary>
    public void Despawn(SceneObject? spawned, DespawnType type)
    {
        if (spawned == null)
            return;
        if (_poolOf.Remove(spawned, out var pool))
            pool.Release();
        if (type == DespawnType.Destroy || pool is not { HasEnded: false })
        {
            EngineObject.Destroy(spawned);
            return;
        }
        if (_parked > ResourceConfig.MAX_POOL_COUNT && _lastParked.First is { Value: var oldest })
            Empty(oldest);
        spawned.transform.SetParent(ParentFor(type), keepWorld: false);
        pool.Parked.Enqueue(spawned);
        _parked++;
        Forget(pool);
        _lastParked.AddLast(pool.Place ??= new(pool));
    }

    void Forget(ResourcePool pool)
    {
        if (pool.Place is { List: not null } place)
            _lastParked.Remove(place);
    }

    Transform ParentFor(DespawnType type)
    {
        ref var parent = ref type == DespawnType.Inactive ? ref _inactiveParent : ref _invisibleParent;
        if (parent != null)
            return parent.transform;
        parent = new($"{type}Pool");
        parent.KeepAcrossScenes();
        parent.transform.position = FarAway;
        parent.SetActive(type != DespawnType.Inactive);
        return parent.transform;
    }

    void Empty(ResourcePool pool)
    {
        _parked -= pool.Parked.Count;
        Forget(pool);
        while (pool.Parked.TryDequeue(out var waiting))
            EngineObject.Destroy(waiting);
    }

    /// <summary>Ends a pool. What is still out in the world is destroyed when it is given back.</summary>
    public void ClearPool(ulong keyHash)
    {
        if (!_pools.Remove(keyHash, out var pool))
            return;
        pool.HasEnded = true;
        Empty(pool);
        if (pool.OwnsTemplate)
            ResourceDataManager.Instance.Unload(pool.Template);
    }

    /// <summary>Ends all pools of which nothing is out in the world.</summary>
    public void UnloadUnusedPool()
    {
        foreach (var (spawned, pool) in _poolOf.ToArray())
            if (spawned == null) // destroyed with the panel or the scene that it was in
            {
                _poolOf.Remove(spawned!);
                pool.Release();
            }
        foreach (var (keyHash, pool) in _pools.ToArray())
            if (pool.IsRefZero)
                ClearPool(keyHash);
    }

    /// <summary>Ends all pools.</summary>
    public void ClearPools()
    {
        foreach (var keyHash in _pools.Keys.ToArray())
            ClearPool(keyHash);
    }

    public IReadOnlyCollection<ulong> GetKeyHashList() => _pools.Keys;

    /// <summary>What is known of a pool; nothing when there is none.</summary>
    public PoolProfileInfo? GetProfileInfo(ulong keyHash) =>
        _pools.TryGetValue(keyHash, out var pool) ? new(pool.Template != null ? pool.Template.name : "", pool.RefCount) : null;

    public override bool UnInit()
    {
        ResourceUpdater.Instance.UnRegisterUpdater(_loader.Update);
        ClearPools();
        EngineObject.Destroy(_inactiveParent);
        EngineObject.Destroy(_invisibleParent);
        return base.UnInit();
    }
}
