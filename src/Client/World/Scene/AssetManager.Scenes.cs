using Vela.GameResource;

namespace Vela.Client;

public static partial class AssetManager // the files of scenes
{
    const int SceneChunk = 128;

    /// <summary>What the log says of a file that isn't there, is empty or is broken.</summary>
    readonly record struct FileTroubles(string Missing, string Empty, string Broken);

    static readonly FileTroubles RegionTroubles = new("地域文件丢失 : ", "地域件为空 : ", "地域文件读取失败,请检查地域文件是否损坏。文件:"),
        TerrainTroubles = new("地形文件丢失 : ", "地形文件为空 : ", "地形文件读取失败,请检查地域文件是否损坏。文件:");

    /// <summary>Reads the file of a scene into it, and its nav grid, at once. The callback gets no scene when the file can't be read.</summary>
    public static void LoadSceneData(string strScene, AssetCallBack? callback, GameScene? scene = null)
    {
        if (OpenScene(strScene, callback) is { } stream)
            UseSceneData(strScene, Unpack(stream), callback, scene);
    }

    /// <summary>The same without holding up the frame: a worker unpacks both files. Nothing comes of it when the scene is gone meanwhile.</summary>
    public static Operation? LoadSceneDataLater(string strScene, AssetCallBack? callback, GameScene scene)
    {
        if (OpenScene(strScene, callback) is not { } stream)
            return null;
        var grid = $"assets/data/{Config.sceneABPath}/navgrid.bytes.ab";
        var unpacking = Jobs.Run(() =>
        {
            NavGrid.ReadAhead(grid);
            return Unpack(stream);
        });
        unpacking.Completed += done =>
        {
            if (!scene.destroyed)
                UseSceneData(strScene, done.Result, callback, scene);
        };
        return unpacking;
    }

    /// <summary>The bytes, or what was wrong.</summary>
    static object Unpack(PakqStream stream)
    {
        try
        {
            using (stream)
                return stream.ReadAll();
        }
        catch (Exception e) // a broken file fails in its own way
        {
            return e;
        }
    }

    static void UseSceneData(string strScene, object? unpacked, AssetCallBack? callback, GameScene? scene)
    {
        DLCTrace.TraceAsset(Config.sceneABPath + "/Scene.bytes");
        var isOurs = scene is null;
        scene ??= new();
        try
        {
            scene.Read(unpacked as byte[] ?? throw (Exception)unpacked!);
            scene.loadTerrainTextureComplate = true;
        }
        catch (Exception e)
        {
            LogHelper.ErrorFormat("场景文件:{0} 读取失败,请检查场景文件是否损坏. what:{1}", strScene, e);
            MarkBroken("scene.bytes");
            if (isOurs)
                scene.Destroy();
            scene = null;
        }
        if (scene?.terrainConfig.navGridId > 0)
            NavGrid.LoadZipedNavGrid(scene.terrainConfig.navGridId);
        callback?.Invoke([scene]);
    }

    /// <summary>The package with this file of the current scene is to be looked after.</summary>
    internal static void MarkBroken(string name)
    {
        if (FindSceneFile(name) is { } file)
            DLCManager.MarkBroken(PhysFS.GetRealDir(file));
    }

    static PakqStream? OpenScene(string strScene, AssetCallBack? callback)
    {
        if (OpenScene(strScene) is { } stream)
            return stream;
        LogHelper.ErrorFormat("can not load & repair scene :{0} ", strScene);
        callback?.Invoke([null]);
        return null;
    }

    static PakqStream? OpenScene(string strScene) =>
        Config.assetLoadFrom != ResourceLoadFrom.Bundle ? new(Path.Combine(PlatformUtils.dataPath, $"Data/{strScene}.bytes"), "Scene.bytes", SceneChunk)
        : FindSceneFile("scene.bytes") is { } file ? new(file, SceneChunk) : null;

    /// <summary>The name of a file of the current scene in the packages; none when it can't be had.</summary>
    internal static string? FindSceneFile(string name)
    {
        var file = $"assets/data/{Config.sceneABPath}/{name}.ab";
        DLCManager.TraceDlcInfo(file);
        if (ResourceManager.IsAssetExist(file) != (int)PhysFSFileState.NotExists)
            return DLCManager.FindRepaired(file) ?? file;
        return !DLCManager.IsOnItsWay(GameSceneManager.sceneID) && DLCManager.TryResolveBundle(file, out var repaired) ? repaired : null; // nobody stands still for what comes anyway
    }

    /// <summary>Loads a region of a scene. The callback gets nothing when there is none, and what could be read of a broken one.</summary>
    /// <param name="scene">The current one, unless another is named.</param>
    public static bool LoadRegionData(string path, AssetCallBack? callback, GameScene? scene = null) => (scene ?? GameScene.mainScene) is { } owner &&
        LoadFile(path, callback, RegionTroubles, new Region(owner), static (region, bytes) => region.Read(bytes));

    /// <summary>The same for the heights of a scene and what its tiles are made of: for those who change it.</summary>
    public static bool LoadTerrainData(string path, GameScene scene, AssetCallBack? callback) =>
        scene.terrainData is { } data && LoadFile(path, callback, TerrainTroubles, data, static (terrain, bytes) => terrain.Read(bytes));

    /// <summary>The same for the ground of one tile. The callback gets the <see cref="LODTerrain"/> that was made of it.</summary>
    public static bool LoadLODTerrainData(string path, AssetCallBack? callback) =>
        LoadFile(path, args => callback?.Invoke(args is [LODTerrainData data] ? [LODTerrain.CreateTerrainGameObject(data)] : null),
            TerrainTroubles, new LODTerrainData(), static (tile, bytes) => tile.Read(bytes));

    /// <summary>The same for the water over a tile.</summary>
    public static bool LoadWaterData(string path, AssetCallBack? callback) =>
        LoadFile(path, callback, TerrainTroubles, new WaterData(), static (water, bytes) => water.Read(new(new MemoryStream(bytes))));

    static bool LoadFile<T>(string path, AssetCallBack? callback, FileTroubles troubles, T into, Action<T, byte[]> read) where T : class => LoadAsync(path, TYPERES.ETE_CONFIG_BYTES, args =>
    {
        var file = args is [TextAsset found] ? found : null;
        if (file is null or { bytes.Length: 0 })
        {
            LogHelper.Error((file is null ? troubles.Missing : troubles.Empty) + path);
            Unload(file);
            callback?.Invoke(null);
            return;
        }
        try
        {
            read(into, file.bytes);
        }
        catch (Exception e) // a broken file fails in its own way
        {
            LogHelper.Error($"{troubles.Broken}{path} {e}");
        }
        Unload(file);
        callback?.Invoke([into]);
    }, LoadingPriority.High);
}
