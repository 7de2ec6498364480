using Vela.GameResource;

namespace Vela.Client;

public static partial class AssetManager // the files of scenes
{
    const int SceneChunk = 128;

    /// <summary>Reads the file of a scene into it, and its nav grid, at once. The callback gets no scene when the file can't be read.</summary>
    public static void LoadSceneData(string strScene, AssetCallBack? callback, GameScene? scene)
    {
        if (FindSceneFile("scene.bytes") is not { } file)
        {
            LogHelper.ErrorFormat("can not load & repair scene :{0} ", strScene);
            callback?.Invoke([null]);
            return;
        }
        try
        {
            using var stream = new PakqStream(file, SceneChunk);
            if (!stream.CanRead)
                throw new InvalidDataException("bad zip file.");
            var bytes = new byte[stream.Length];
            stream.ReadExactly(bytes);
            scene = (scene ?? new()).Read(bytes);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            LogHelper.ErrorFormat("场景文件:{0} 读取失败,请检查场景文件是否损坏. what:{1}", strScene, e);
            scene = null;
        }
        if (scene?.terrainConfig.navGridId > 0)
            NavGrid.LoadZipedNavGrid(scene.terrainConfig.navGridId);
        callback?.Invoke([scene]);
    }

    /// <summary>The name of a file of the current scene in the packages; none when it can't be had.</summary>
    internal static string? FindSceneFile(string name)
    {
        var file = $"assets/data/{Config.sceneABPath}/{name}.ab";
        return ResourceManager.IsAssetExist(file) == (int)PhysFSFileState.NotExists ? (DLCManager.TryResolveBundle(file, out var repaired) ? repaired : null) : file;
    }

    /// <summary>Loads a region of the current scene; the callback gets nothing when there is none.</summary>
    public static bool LoadRegionData(string path, AssetCallBack? callback) => LoadAsync(path, TYPERES.ETE_CONFIG_BYTES, args =>
    {
        if (args is not [TextAsset file])
        {
            callback?.Invoke(null);
            LogHelper.Error("地域文件丢失 : " + path);
            return;
        }
        var region = new Region();
        try
        {
            region.Read(file.bytes);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            LogHelper.Error($"地域文件读取失败,请检查地域文件是否损坏。文件:{path} {e}");
        }
        Unload(file);
        callback?.Invoke([region]);
    }, LoadingPriority.High);
}
