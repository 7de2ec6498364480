namespace Vela.Client;

/// <summary>A pooled plain object that begins anew when it leaves its pool.</summary>
public interface IObject
{
    void Reset();
}

/// <summary>A pool of whatever kind.</summary>
public abstract class Pools
{
    /// <summary>It ends with the scene.</summary>
    public bool isdestory;

    public virtual int GetSize() => 0;
    public virtual void Dispose() { }
    public virtual void Clear() { }

    /// <summary>What waits, by name.</summary>
    public virtual List<string>? GetList() => null;
}

/// <summary>Used objects wait for the next one who needs one: first in, first out.</summary>
public class ObjectPools<T> : Pools where T : class
{
    protected Queue<T>? mPools { get; private set; }

    public virtual void Create(bool destory) => (isdestory, mPools) = (destory, []);

    /// <summary>The one that comes next; it stays.</summary>
    public virtual T? PeekItem() => Created()?.TryPeek(out var next) == true ? next : null;

    public virtual T? PopItem()
    {
        if (Created() is not { } waiting)
            return null;
        if (!waiting.TryDequeue(out var item))
            return InstantiateItem();
        if (item is not EngineObject)
            (item as IObject)?.Reset();
        return item;
    }

    public virtual void PushItem(T? item)
    {
        if (item is null || mPools is null)
            return;
        if (mPools.Contains(item))
            LogHelper.InfoFormat("{0} already exists : {1}", this, item);
        else
            mPools.Enqueue(item);
    }

    public virtual T? InstantiateItem() => Activator.CreateInstance<T>();

    public override int GetSize() => mPools?.Count ?? 0;
    public override List<string>? GetList() => mPools?.Select(static item => item.GetType().FullName!).ToList();
    public override void Clear() => mPools?.Clear();
    public override void Dispose() => mPools = null;

    Queue<T>? Created()
    {
        if (mPools is null)
            LogHelper.Warning("Pools is not Create");
        return mPools;
    }
}

/// <summary>Copies of one template, apart from the pools of <see cref="AssetManager"/>.</summary>
public class PrefabPools : ObjectPools<SceneObject>
{
    SceneObject? mPrefab;

    public void CreatePrefab(SceneObject prefab, bool destory)
    {
        mPrefab = prefab;
        Create(destory);
    }

    public void UpdatePrefab(SceneObject prefab) => mPrefab = prefab;

    public override SceneObject? InstantiateItem()
    {
        if (mPrefab == null)
            return null;
        var made = EngineObject.Copy(mPrefab);
        if (PoolManagerUtils.poolmanager != null)
            made.transform.AttachTo(PoolManagerUtils.poolmanager.transform);
        made.SetActive(true);
        return made;
    }

    public override List<string>? GetList() => mPools?.Select(static o => o.name).ToList();

    public override void Dispose()
    {
        mPrefab = null;
        foreach (var waiting in mPools ?? [])
            EngineObject.Destroy(waiting);
        base.Dispose();
    }
}
