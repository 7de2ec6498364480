using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>Repeated parts of the interface, such as rows and cells, from pools that go by a name.</summary>
public static class PoolManagerUtils
{
    public static bool HasPool(string key) => AssetManager.HasPool(key);

    /// <summary>One that was given back, or else a copy of the template.</summary>
    public static SceneObject? PopPrefab(string key, SceneObject? prefab) => Spawn(key, prefab);
    public static SceneObject? PopPrefab(string key, string path) => Spawn(key, path);

    public static void PushPrefab(string key, SceneObject? o, DespawnType type = DespawnType.Inactive) => Despawn(o, type);

    /// <summary>The scene is left: what waits in pools is dropped.</summary>
    public static void ResetPrefabPools() => GameResource.ResourceManager.ClearAssets();
}
