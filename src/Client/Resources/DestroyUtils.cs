namespace Vela.Client;

/// <summary>Gives back what was spawned or loaded, whoever holds it.</summary>
public static class DestroyUtils
{
    /// <summary>Has those who merge the meshes of figures give back here what they kept for it.</summary>
    public static void Init() => CharacterCombineControl.DestroyCache = CharacterCombineCustom.DestroyCache = AssetDestroy;
    public static void Release() => CharacterCombineControl.DestroyCache = CharacterCombineCustom.DestroyCache = null;

    /// <summary>Destroys an object of the scene; anything else stays.</summary>
    public static void GameDestory(EngineObject? obj, bool bCacheObject = false, string? poolName = null) =>
        AssetManager.Despawn(obj as SceneObject, AssetManager.DespawnType.Destroy);

    /// <summary>Gives back a loaded asset.</summary>
    public static void AssetDestroy(EngineObject? obj) => AssetManager.Unload(obj);
}

/// <summary>Switches objects of pools on and off.</summary>
public static class PoolManagerHelper
{
    /// <summary>Parts of panels are left alone: their panel switches them.</summary>
    public static void SetActive(SceneObject obj, bool state)
    {
        if (obj.tag != "SubItemLogic")
            obj.SetActive(state);
    }

    public static bool activeInHierarchy(SceneObject obj) => obj.activeInHierarchy;
}
