using Vela.GameResource;

namespace Vela.Client;

/// <summary>Takes the result of a load or spawn as its one element; the element is null when it failed.</summary>
public delegate void AssetCallBack(Args? args);

/// <summary>Loads, spawns and returns assets by path, without suffix, for the whole client. Main thread only.</summary>
public static partial class AssetManager
{
    public enum TYPERES
    {
        ETE_UNDEFINE,
        ETE_CONFIG_TXT,
        ETE_CONFIG_XML,
        ETE_CONFIG_INI,
        ETE_CONFIG_BYTES,
        ETE_PREFAB,
        ETE_FBX,
        ETE_MAT,
        ETE_TEXTURE2D_PNG,
        ETE_TEXTURE2D_TGA,
        ETE_TEXTURE2D_JPG,
        ETE_TEXTURE2D_BMP,
        ETE_SCENE,
        ETE_ACTION,
        ETE_MUSIC_OGG,
        ETE_MUSIC_WAV,
        ETE_FONT,
        ETE_ANIM,
        ETE_ANIMCON,
        ETE_MUSIC_MP3,
        ETE_FLARE,
        ETE_MESH,
        ETE_LUA,
        ETE_ANIM_OVERRIDECON,
        ETE_TEXTURE2D_EXR,
        ETE_MAX,
    }

    public enum LoadingPriority { Low, Normal, High }

    public enum DespawnType
    {
        Destroy,
        /// <summary>Waits for its next use, inactive.</summary>
        Inactive,
        /// <summary>Waits for its next use, active but out of sight.</summary>
        Invisible,
    }

    static readonly string[] Suffixes =
    [
        "", ".txt", ".xml", ".ini", ".bytes", ".prefab", "", ".mat", ".png", ".tga", ".jpg", ".bmp", ".scene", ".asset",
        ".ogg", ".wav", "", ".anim", ".controller", ".mp3", ".flare", ".mesh", ".lua", ".overrideController", ".exr", "",
    ];

    public static string GetTypeSuffix(TYPERES eType) => (uint)eType < Suffixes.Length ? Suffixes[(int)eType] : "";

    /// <summary>The kind of a suffix, written without its point and in exactly this case.</summary>
    public static TYPERES GetTypeSuffix(string strType) =>
        strType.Length > 0 && Array.IndexOf(Suffixes, "." + strType) is > 0 and var type ? (TYPERES)type : TYPERES.ETE_UNDEFINE;

    static AssetUpdater? _updater;

    /// <summary>Starts with the content that came with the game. Packages that were added before are gone.</summary>
    public static void Init()
    {
        if (_updater == null)
            _updater = new SceneObject("AssetUpdater").Add<AssetUpdater>();
        ResourceManager.Init();
    }

    public static void UnInit()
    {
        EngineObject.Destroy(_updater.Alive()?.sceneObject);
        _updater = null;
        ResourceManager.UnInit();
    }

    /// <summary>The work of a frame: what waits to be loaded comes a step further.</summary>
    public static void Update() => ResourceUpdater.Instance.LateUpdate();

    /// <summary>Loads at once, which may take a while. Give it back with <see cref="Unload"/>.</summary>
    public static EngineObject? Load(string path, TYPERES assetType)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[Load] is error, path is empty");
            return null;
        }
        var name = path + GetTypeSuffix(assetType);
        var asset = ResourceManager.Load<EngineObject>(name);
        if (asset == null)
            LogHelper.ErrorFormat("[AssetMananger] Load is error, path : {0}", name);
        return asset;
    }

    /// <summary>
    /// Loads in the coming frames, or within this call what is loaded already. The callback always runs; it gets null
    /// when there is no such asset. False when there is no path.
    /// </summary>
    public static bool LoadAsync(string path, TYPERES assetType, AssetCallBack? callback, LoadingPriority priority = LoadingPriority.Normal)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[LoadAsync] is error, path is empty");
            callback?.Invoke([null]);
            return false;
        }
        var name = path + GetTypeSuffix(assetType);
        var handle = new ResourceLoadHandle();
        handle.callback = () =>
        {
            var asset = handle.asset;
            if (asset == null)
                LogHelper.ErrorFormat("[AssetMananger] LoadAsync is error, path : {0}", name);
            callback?.Invoke([asset]);
        };
        ResourceManager.LoadAsync<EngineObject>(name, handle, (GameResource.LoadingPriority)priority);
        return true;
    }

    /// <summary>Gives back one holding of an asset that was loaded here.</summary>
    public static void Unload(EngineObject? asset) => ResourceManager.Unload(asset);

    // Spawned objects come from the pool of their key, and go back to it when they are despawned.

    static ResourcePoolManager Pools => ResourcePoolManager.Instance;

    public static bool HasPool(string key) => Pools.HasPool(ResourceHash.HashOfKey(key));

    public static SceneObject? Spawn(string key, SceneObject? template, Vector3 pos = default, bool needMsg = false)
    {
        if (!string.IsNullOrEmpty(key) && template != null)
            return Pools.Spawn(ResourceHash.HashOfKey(key), template, pos);
        LogHelper.Error("[Spawn] is error, key or template is null");
        return null;
    }

    public static SceneObject? Spawn(string key, string path, Vector3 pos = default, bool needMsg = false)
    {
        if (string.IsNullOrEmpty(key) || string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[Spawn] is error, key or path is null");
            return null;
        }
        return Pools.Spawn(ResourceHash.HashOfKey(key), null, pos) ?? SpawnLoaded(key, Load(path, TYPERES.ETE_PREFAB), pos);
    }

    public static bool SpawnAsync(string path, string key, AssetCallBack? callBack, LoadingPriority priority = LoadingPriority.Normal,
        Vector3 pos = default, bool needMsg = false)
    {
        if (string.IsNullOrEmpty(key) || string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[SpawnAsync] is error, key or path is null");
            callBack?.Invoke([null]);
            return false;
        }
        if (Pools.Spawn(ResourceHash.HashOfKey(key), null, pos) is not { } waiting)
            return LoadAsync(path, TYPERES.ETE_PREFAB, args => callBack?.Invoke([SpawnLoaded(key, args![0], pos)]), priority);
        callBack?.Invoke([waiting]);
        return true;
    }

    static SceneObject? SpawnLoaded(string key, object? template, Vector3 pos) =>
        template is SceneObject loaded ? Pools.Spawn(ResourceHash.HashOfKey(key), loaded, pos, owned: true) : null;

    public static void Despawn(SceneObject? gameObject, DespawnType despawnType = DespawnType.Inactive) =>
        Pools.Despawn(gameObject, (GameResource.DespawnType)despawnType);
}
