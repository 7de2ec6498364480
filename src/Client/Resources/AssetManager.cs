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

    // Where scripts and edited assets lie.
    public const string PATH_LUA_DIR_NAME = "Scripts/Lua", PATH_ASSET_EDITOR_DIR_NAME = "Assets/Data";

    public static string GetTypeSuffix(TYPERES eType) => (uint)eType < Suffixes.Length ? Suffixes[(int)eType] : "";

    /// <summary>The kind of a suffix, written without its point and in exactly this case.</summary>
    public static TYPERES GetTypeSuffix(string strType) =>
        strType.Length > 0 && Array.IndexOf(Suffixes, "." + strType) is > 0 and var type ? (TYPERES)type : TYPERES.ETE_UNDEFINE;

    static AssetUpdater? updater;

    /// <summary>Starts with the content that came with the game. Packages that were added before are gone.</summary>
    public static void Init()
    {
        if (updater == null)
            updater = new SceneObject("AssetUpdater").Add<AssetUpdater>();
        ResourceConfig.PATH_LUA_DIR_NAME = PATH_LUA_DIR_NAME;
        ResourceConfig.PATH_ASSET_EDITOR_DIR_NAME = PATH_ASSET_EDITOR_DIR_NAME;
        ResourceManager.Init();
    }

    public static void UnInit()
    {
        EngineObject.Destroy(updater.Alive()?.sceneObject);
        updater = null;
        UISpriteManager.UnLoadAll();
        ResourceManager.UnInit();
    }

    /// <summary>The work of a frame: what waits to be loaded comes a step further.</summary>
    public static void Update() => ResourceUpdater.Instance.LateUpdate();

    /// <summary>New loads start only on every so many frames.</summary>
    public static void SetLoadResFramePer(int frameNum) => ResourceConfig.loadResFramePer = frameNum;

    /// <summary>For the start, which calls it when asked to; the figures are left to the developer.</summary>
    public static void ShowProfiler() { }

    /// <summary>Has loaded for good what the game's constants name: what is asked for at once during play. False when they name nothing.</summary>
    public static bool PreLoadBundle()
    {
        if (!ResourceMainfest.LoadPreLoadAssetBundleConfig(GameConfigManager.GetStrVal("PreLoadAB")))
            return false;
        AssetBundleManager.Instance.LoadPreLoadAssetBundleAsync();
        return true;
    }

    /// <summary>The game has no scripts: there is never such a file.</summary>
    public static byte[]? LoadFile(string name)
    {
        LogHelper.ErrorFormat("Cant open lua file {0}.", name);
        return null;
    }

    public static ulong GetPathHash(string path) => ResourceManager.PathToHash(path);

    /// <summary>Whether the content has it. Nothing is loaded, and nothing is said when it isn't there.</summary>
    public static bool Has(string path, TYPERES assetType)
    {
        ResourceMainfest.LoadMainfest();
        return ResourceMainfest.GetBundleID(GetPathHash(path + GetTypeSuffix(assetType))) >= 0;
    }

    /// <summary>Loads at once, which may take a while. Give it back with <see cref="Unload"/>.</summary>
    public static EngineObject? Load(string path, TYPERES assetType)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[Load] is error, path is empty");
            return null;
        }
        var name = NameOf(path, assetType);
        var asset = ResourceManager.Load<EngineObject>(name);
        if (asset == null)
            LogHelper.ErrorFormat("[AssetMananger] Load is error, path : {0}", name);
        return asset;
    }

    /// <summary>
    /// Loads in the coming frames, or within this call what is loaded already. The callback always runs; it gets null
    /// when there is no such asset. False when there is no path.
    /// </summary>
    public static bool LoadAsync(string path, TYPERES assetType, AssetCallBack? callback, LoadingPriority priority = LoadingPriority.Normal) =>
        LoadAsync(path, assetType, callback, static (asset, callback) => callback?.Invoke([asset]), priority);

    /// <summary>The same for what is asked for all the time: a static callback gets what it needs by <paramref name="with"/>, and nothing is made when the asset is there.</summary>
    public static bool LoadAsync<T>(string path, TYPERES assetType, T with, Action<EngineObject?, T> callback, LoadingPriority priority = LoadingPriority.Normal)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogHelper.Error("[LoadAsync] is error, path is empty");
            callback(null, with);
            return false;
        }
        var name = NameOf(path, assetType);
        try
        {
            if (ResourceManager.TakeLoaded(name) is { } loaded)
                callback(loaded, with);
            else
                LoadLater(name, with, callback, priority);
        }
        catch (Exception e) // the callback's own, when it ran within this call
        {
            LogHelper.ErrorFormat("[AssetMananger] LoadAsync is error, path : {0}, exception : {1}", name, e);
        }
        return true;
    }

    static void LoadLater<T>(string name, T with, Action<EngineObject?, T> callback, LoadingPriority priority)
    {
        var handle = new ResourceLoadHandle();
        handle.callback = () =>
        {
            var asset = handle.asset;
            if (asset == null)
                LogHelper.ErrorFormat("[AssetMananger] LoadAsync is error, path : {0}", name);
            callback(asset, with);
        };
        ResourceManager.LoadAsync<EngineObject>(name, handle, (GameResource.LoadingPriority)priority);
    }

    static readonly Dictionary<(string Path, TYPERES Type), string> Names = [];

    /// <summary>The whole name of an asset that is about to be used.</summary>
    static string NameOf(string path, TYPERES assetType)
    {
        if (!Names.TryGetValue((path, assetType), out var name))
            Names[(path, assetType)] = name = path + GetTypeSuffix(assetType);
        DLCTrace.TraceAsset(name);
        return name;
    }

    /// <summary>Gives back one holding of an asset that was loaded here.</summary>
    public static void Unload(EngineObject? asset) => ResourceManager.Unload(asset);

    /// <summary>Unloads all that nobody holds, and the pools of which nothing is out in the world.</summary>
    public static void UnloadUnusedAssets() => ResourceManager.UnloadUnusedAssets();

    /// <summary>Ends all pools and unloads all that nobody holds.</summary>
    public static void ClearAssets() => ResourceManager.ClearAssets();

    /// <summary>Opens a scene in place of the current one, or beside it.</summary>
    public static SceneLoadHandle LoadScene(string path, bool additive, LoadingPriority priority = LoadingPriority.Normal) =>
        ResourceManager.LoadSceneAsync(path + GetTypeSuffix(TYPERES.ETE_SCENE), additive, new(), (GameResource.LoadingPriority)priority);
}
