using Vela.Client;

namespace Vela.GameResource;

/// <summary>
/// Keeps objects that were given back for whoever spawns one of the same key next: rows, plates and effects come and go without
/// being made anew. All of a key are copies of the first template that it was asked for with.
/// </summary>
public sealed class ResourcePoolManager : ResourceSingleton<ResourcePoolManager>
{
    sealed class ResourcePool
    {
        public SceneObject? Template;
        /// <summary>Loaded for this pool, and given back with it.</summary>
        public bool OwnsTemplate;
        public readonly Queue<SceneObject> Parked = new();
        /// <summary>Objects out in the world.</summary>
        public int Out;
        public bool HasEnded;
    }

    static readonly Vector3 FarAway = new(-6666, -88888, -6666);

    readonly Dictionary<ulong, ResourcePool> _pools = [];
    readonly Dictionary<SceneObject, ResourcePool> _poolOf = new(ReferenceEqualityComparer.Instance);
    /// <summary>The one that something was given back to last comes last.</summary>
    readonly List<ResourcePool> _lastParked = [];
    SceneObject? _inactiveParent, _invisibleParent;
    int _parked;

    protected override bool Init()
    {
        ParentFor(DespawnType.Inactive);
        ParentFor(DespawnType.Invisible);
        return true;
    }

    public bool HasPool(ulong keyHash) => _pools.ContainsKey(keyHash);

    /// <summary>One that was given back, or else a copy of the template.</summary>
    /// <param name="owned">The template was loaded for this call.</param>
    public SceneObject? Spawn(ulong keyHash, SceneObject? template, Vector3 pos, bool owned = false)
    {
        if (!_pools.TryGetValue(keyHash, out var pool))
        {
            if (template == null)
                return null;
            _pools[keyHash] = pool = new();
        }
        if (pool.Template == null)
            (pool.Template, pool.OwnsTemplate) = (template, owned);
        else if (owned)
            ResourceDataManager.Instance.Unload(template);
        if (Take(pool) is not { } spawned)
            return null;
        pool.Out++;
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
        return pool.Template != null ? EngineObject.Copy(pool.Template) : null;
    }

    /// <summary>Takes an object back. One that was not spawned here, or whose pool has ended, is destroyed.</summary>
    public void Despawn(SceneObject? spawned, DespawnType type)
    {
        if (spawned == null)
            return;
        if (_poolOf.Remove(spawned, out var pool))
            pool.Out--;
        if (type == DespawnType.Destroy || pool is not { HasEnded: false })
        {
            EngineObject.Destroy(spawned);
            return;
        }
        if (_parked > ResourceConfig.MAX_POOL_COUNT && _lastParked.Count > 0)
            Empty(_lastParked[0]);
        spawned.transform.SetParent(ParentFor(type), keepWorld: false);
        pool.Parked.Enqueue(spawned);
        _parked++;
        _lastParked.Remove(pool);
        _lastParked.Add(pool);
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
        _lastParked.Remove(pool);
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
                pool.Out--;
            }
        foreach (var (keyHash, pool) in _pools.ToArray())
            if (pool.Out == 0)
                ClearPool(keyHash);
    }

    public override bool UnInit()
    {
        foreach (var keyHash in _pools.Keys.ToArray())
            ClearPool(keyHash);
        EngineObject.Destroy(_inactiveParent);
        EngineObject.Destroy(_invisibleParent);
        return base.UnInit();
    }
}
