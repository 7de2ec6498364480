using Vela.GameResource;

namespace Vela.Client;

public static partial class AssetManager // spawned objects come from the pool of their key, and go back to it
{
    public static bool HasPool(string key) => ResourceManager.HasPool(key);

    /// <summary>Ends a pool. What is still out in the world is destroyed when it is given back.</summary>
    public static void ClearPool(string key) => ResourceManager.ClearPool(key);

    /// <summary>One that waits in the pool, or else a copy of the template.</summary>
    /// <param name="needMsg">The parts that are an <see cref="ICallback"/> hear when it goes back and when it comes again.</param>
    public static SceneObject? Spawn(string key, SceneObject? template, Vector3 pos = default, bool needMsg = false)
    {
        if (string.IsNullOrEmpty(key) || template == null)
        {
            LogHelper.Error("[Spawn] is error, key or template is null");
            return null;
        }
        var spawned = ResourceManager.Spawn(key, template, pos);
        if (spawned == null)
            LogHelper.ErrorFormat("[AssetMananger] Spawn is error, key : {0}", key);
        return Bear(spawned, needMsg);
    }

    /// <summary>The same with the template at a path, which is loaded at once if need be.</summary>
    public static SceneObject? Spawn(string key, string path, Vector3 pos = default, bool needMsg = false)
    {
        if (string.IsNullOrEmpty(key) || string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[Spawn] is error, key or path is null");
            return null;
        }
        var spawned = ResourceManager.Spawn(key, template: null, pos); // what waits needs no path
        if (spawned == null)
        {
            var name = NameOf(path, TYPERES.ETE_PREFAB);
            spawned = ResourceManager.Spawn(name, key, pos);
            if (spawned == null)
                LogHelper.ErrorFormat("[AssetMananger] Spawn is error, path : {0}, key : {1}", name, key);
        }
        return Bear(spawned, needMsg);
    }

    /// <summary>
    /// The same in the coming frames, or within this call when the key has a pool. The callback always runs; it gets null
    /// when there is no such template. False when there is no path or key.
    /// </summary>
    public static bool SpawnAsync(string path, string key, AssetCallBack? callBack, LoadingPriority priority = LoadingPriority.Normal,
        Vector3 pos = default, bool needMsg = false) =>
        SpawnAsync(path, key, callBack, static (spawned, callBack) => callBack?.Invoke([spawned]), priority, pos, needMsg);

    /// <summary>The same for what comes and goes all the time: a static callback gets what it needs by <paramref name="with"/>, and nothing is made when one waits in the pool.</summary>
    public static bool SpawnAsync<T>(string path, string key, T with, Action<SceneObject?, T> callBack, LoadingPriority priority = LoadingPriority.Normal,
        Vector3 pos = default, bool needMsg = false)
    {
        if (string.IsNullOrEmpty(key) || string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[SpawnAsync] is error, key or path is null");
            callBack(null, with);
            return false;
        }
        var name = NameOf(path, TYPERES.ETE_PREFAB);
        try
        {
            if (ResourceManager.Spawn(key, template: null, pos) is { } waiting)
            {
                waiting.SetActive(true);
                callBack(Bear(waiting, needMsg), with);
            }
            else
                SpawnLater(name, key, with, callBack, priority, pos, needMsg);
        }
        catch (Exception e) // the callback's own, when it ran within this call
        {
            LogHelper.ErrorFormat("[AssetMananger] SpawnAsync is error, path : {0}, key : {1}, exception : {2}", name, key, e);
        }
        return true;
    }

    static void SpawnLater<T>(string name, string key, T with, Action<SceneObject?, T> callBack, LoadingPriority priority, Vector3 pos, bool needMsg)
    {
        var handle = new ResourceSpawnHandle();
        handle.callback = () =>
        {
            var spawned = Bear(handle.gameObject, needMsg);
            if (spawned == null)
                LogHelper.ErrorFormat("[AssetMananger] SpawnAsync is error, path : {0}, key : {1}, ", name, key);
            callBack(spawned, with);
        };
        ResourceManager.SpawnAsync(name, key, handle, (GameResource.LoadingPriority)priority, pos);
    }

    /// <summary>Gives an object back to its pool. One that came from none is destroyed.</summary>
    public static void Despawn(SceneObject? gameObject, DespawnType despawnType = DespawnType.Inactive)
    {
        if (gameObject == null)
            return;
        UIEvents.ForgetPress(gameObject.transform);
        SwitchAnimators(gameObject, on: false);
        gameObject.Get<CallbackContainer>()?.InvokeCallbackRecycle();
        ResourceManager.Despawn(gameObject, (GameResource.DespawnType)despawnType);
    }

    static SceneObject? Bear(SceneObject? spawned, bool needMsg)
    {
        if (spawned == null)
            return null;
        SwitchAnimators(spawned, on: true);
        if (!needMsg)
            return spawned;
        if (spawned.Get<CallbackContainer>() is { } known)
            known.InvokeCallbackBorn();
        else
        {
            var parts = new List<ICallback>();
            spawned.GetAll(parts, children: true);
            spawned.Add<CallbackContainer>().SetCallback([.. parts]);
        }
        return spawned;
    }

    static void SwitchAnimators(SceneObject o, bool on)
    {
        var animators = ListPool<Animator>.Get();
        o.GetAll(animators, children: true, inactive: true);
        foreach (var animator in animators)
            animator.enabled = on;
        ListPool<Animator>.Recycle(animators);
    }
}
