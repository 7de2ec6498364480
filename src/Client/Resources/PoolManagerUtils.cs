using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>Repeated parts of the interface, such as rows and cells, and plain objects, from pools that go by a name.</summary>
public static partial class PoolManagerUtils
{
    /// <summary>Without it everything is made anew and destroyed after use.</summary>
    public static bool enablePool = true;

    /// <summary>Objects of the scene that are made by <see cref="PrefabPools"/> come below this one.</summary>
    public static SceneObject? poolmanager;

    static readonly Dictionary<string, Pools> mPools = [];

    public static void Init()
    {
        InitPrefabPools();
        InitObjectPools();
    }

    public static void InitPrefabPools() => ResetPrefabPools();
    public static void InitObjectPools() => CreateObjectPools<PromptType>(PoolKey.Object_PromptType, destory: false);

    public static bool HasPool(string key) => AssetManager.HasPool(key);

    /// <summary>One that was given back, or else a copy of the template.</summary>
    public static SceneObject? PopPrefab(string key, SceneObject? prefab = null) =>
        enablePool ? Spawn(key, prefab) : prefab == null ? null : EngineObject.Copy(prefab);
    public static SceneObject? PopPrefab(string key, string path) => Spawn(key, path);

    public static void PushPrefab(string key, SceneObject? o, DespawnType type = DespawnType.Inactive) =>
        Despawn(o, enablePool ? type : DespawnType.Destroy);

    /// <summary>Pools of templates come by themselves with the first use.</summary>
    public static void CreatePrefabPool(string key, SceneObject prefab, bool destroy = true) { }

    /// <summary>The scene is left: the pools of templates end.</summary>
    public static void ResetPrefabPools() => ClearAssets();

    /// <summary>Makes a pool of plain objects unless there is one.</summary>
    /// <param name="destory">It ends with the scene.</param>
    public static void CreateObjectPools<T>(string key, bool destory) where T : class
    {
        if (GetPools<T>(key) is not null)
            return;
        var pool = new ObjectPools<T>();
        pool.Create(destory);
        mPools[key] = pool;
    }

    public static ObjectPools<T>? GetPools<T>(string key) where T : class => mPools.GetValueOrDefault(key) as ObjectPools<T>;

    /// <summary>A used object or else a new one; none without a pool.</summary>
    public static T? PopObject<T>(string key) where T : class => GetPools<T>(key)?.PopItem();

    public static void PushObject<T>(string key, T value) where T : class
    {
        if (GetPools<T>(key) is { } pool)
            pool.PushItem(value);
        else
            LogHelper.WarningFormat("{0} pool is not found", key);
    }

    /// <summary>The scene is left: the pools of plain objects end that were made for it.</summary>
    public static void ResetPools()
    {
        foreach (var (key, pool) in mPools)
            if (pool.isdestory)
            {
                pool.Dispose();
                mPools.Remove(key);
            }
    }
}
