namespace Vela.GameResource;

/// <summary>An object that is being spawned.</summary>
public sealed class ResourceSpawnHandle : ResourceHandleBase
{
    SceneObject? _spawned;

    /// <summary>Hands the object over: whoever reads it owes the despawn, and the handle forgets it.</summary>
    public SceneObject? gameObject
    {
        get
        {
            var spawned = _spawned;
            _spawned = null;
            return spawned;
        }
    }

    public bool success { get; private set; }

    /// <summary>The instance id of the object.</summary>
    public int spawnID { get; private set; }

    internal void Finish(SceneObject? spawned)
    {
        if (spawned != null)
        {
            spawned.SetActive(true);
            spawnID = spawned.InstanceId;
        }
        (_spawned, success, isDone) = (spawned, spawned != null, true);
    }

    /// <summary>Gives the spawn up, also one that has ended.</summary>
    public void Clear()
    {
        ResourceManager.Despawn(gameObject, DespawnType.Destroy);
        isInterrupt = true;
        isDone = false;
    }
}

/// <summary>The load of a template for all who spawn from it meanwhile: each gets an object of its own pool, at its own place.</summary>
sealed class ResourceSpawnRequest(ulong pathHash, LoadingPriority priority) : RequestBase<SceneObject>(pathHash)
{
    readonly Queue<(ResourceSpawnHandle Handle, ulong KeyHash, Vector3 Position)> _waiting = new();
    readonly ResourceLoadHandle _template = new();

    public void AddSpawnHandle(ResourceSpawnHandle handle, ulong keyHash, Vector3 pos) => _waiting.Enqueue((handle, keyHash, pos));

    public override bool TryLoad()
    {
        ResourceDataManager.Instance.LoadAsync(Id, typeof(SceneObject), _template, priority);
        return base.TryLoad();
    }

    public override bool IsDone() => _template.isDone;

    public override bool LoadDone()
    {
        if (asset == null)
            asset = _template.asset as SceneObject;
        while (_waiting.TryDequeue(out var next))
        {
            if (!next.Handle.isInterrupt)
                next.Handle.Finish(asset == null ? null : ResourcePoolManager.Instance.Spawn(Id, next.KeyHash, next.Position));
            try
            {
                next.Handle.callback?.Invoke();
            }
            catch (Exception e) // the others wait for their object too
            {
                LogHelper.Error($"[ResourceSpawnRequest LoadHandleCallback] is error, e : {e}");
            }
            if (_waiting.Count > 0 && ResourceTimeControl.TimeOut())
                return false;
        }
        ResourceDataManager.Instance.Unload(asset); // each pool holds it for itself
        return base.LoadDone();
    }
}
