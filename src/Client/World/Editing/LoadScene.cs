using Vela.GameResource;

namespace Vela.Client;

/// <summary>
/// Shows a scene by its number, without a login and a server. Somebody or a camera goes through it, and a menu changes how
/// it is seen.
/// </summary>
public sealed class LoadScene : Script
{
    public enum LoadType { Resource, Bundle }

    const float FarthestPointed = 50;
    const int BestQuality = 3;

    public int sceneID { get; private set; }
    public LoadType loadType { get; set; }
    /// <summary>Another folder with the game's files.</summary>
    public string localDir { get; set; } = "";
    public bool isZip { get; set; } = true;
    /// <summary>What stands in the field.</summary>
    public string _sceneID { get; set; } = "1001";
    public int quality { get; private set; } = 1;
    public bool showAllTiles { get; private set; }
    public bool showMenu { get; set; } = true;
    public GameScene? scene { get; private set; }
    public bool finishInit { get; private set; }
    public SceneInputControl? inputCtrl { get; private set; }
    /// <summary>Whoever goes through the scene. Without one, the camera does.</summary>
    public SceneObject? targetAvater { get; set; }
    /// <summary>Where the pointer is on the ground.</summary>
    public bool hited { get; private set; }
    public Vector3 hitPoint { get; private set; }
    /// <summary>Asked before the menu lets the scene go: false keeps it.</summary>
    public Func<bool>? mayLeave { get; set; }
    /// <summary>Called when a scene is there.</summary>
    public Action<GameScene>? OnSceneLoaded { get; set; }

    protected override void FirstFrame()
    {
        inputCtrl = sceneObject.Get<SceneInputControl>();
        if (inputCtrl.Alive() is { } input)
            input.targetCamera = Camera.Main;
        Configure();
        finishInit = true;
    }

    /// <summary>What the start of the game does before there is a login.</summary>
    void Configure()
    {
        if (localDir.Length > 0)
            AppPaths.Data = localDir;
        Config.SetWordsInfo(PlatformUtils.GetStreamedConfig("Local/Config/InitString.txt") ?? "");
        if (!Config.Init("platform"))
            throw new InvalidDataException("the settings of the launch can't be read");
        ResourceConfig.loadFrom = loadType == LoadType.Bundle ? ResourceLoadFrom.Bundle : ResourceLoadFrom.Resource;
        AssetManager.Init();
        SystemSetting.Init();
        quality = Math.Clamp((int)SystemSetting.ImageQuality, 1, BestQuality);
        LogHelper.Info("load scene init, set ResourceConfig.mstrStreamedABRootPath:" + ResourceConfig.mstrStreamedABRootPath);
        LogHelper.Info("load scene init, set ResourceConfig.localABRootPath:" + ResourceConfig.localABRootPath);
        LogHelper.Info("load scene init, set ResourceConfig.loadFrom:" + ResourceConfig.loadFrom);
        if (AssetManager.Load("Prefabs/Other/ShaderCooker", AssetManager.TYPERES.ETE_PREFAB) is SceneObject shaders)
            Copy(shaders);
    }

    /// <summary>Takes the place of the scene that is shown.</summary>
    public void Load(int id)
    {
        DestroyScene();
        sceneID = id;
        Config.sceneABPath = "scenes/" + id;
        AssetManager.LoadSceneData($"Scenes/{id}/{(isZip ? "Scene" : "Scene_Unzip")}", args =>
        {
            scene = args is [GameScene loaded] ? loaded : null;
            if (scene is not null)
                OnSceneLoaded?.Invoke(scene);
        });
    }

    public void DestroyScene()
    {
        scene?.Destroy();
        scene = null;
        AssetManager.UnloadUnusedAssets();
        Statistic.Clear();
    }

    protected override void Frame()
    {
        if (!finishInit || Camera.Main is not { } camera)
            return;
        scene?.UpdateView(targetAvater.Alive()?.transform.position ?? camera.transform.position, camera.transform.forward);
        (hited, hitPoint) = (false, default);
        if (scene is not null && scene.RaycastTerrain(camera.ScreenRay(Input.mousePosition), FarthestPointed, out var point, -1))
            (hited, hitPoint) = (true, point);
    }

    /// <summary>Its part of a tool's overlay: a button that opens the menu, and that.</summary>
    public void Draw(Overlay overlay)
    {
        if (overlay.Button("Menu", showMenu))
            showMenu = !showMenu;
        if (!showMenu)
            return;
        _sceneID = overlay.Field(_sceneID);
        if (overlay.Button("加载场景") && int.TryParse(_sceneID, out var id) && MayLeave())
            Load(id);
        if (scene is null)
            return;
        if (overlay.Button("销毁场景") && MayLeave())
        {
            DestroyScene();
            return;
        }
        if (overlay.Button("显示所有切片", showAllTiles))
        {
            showAllTiles = !showAllTiles;
            (scene.terrainConfig.enableCulling, scene.terrainConfig.isShowAll) = (!showAllTiles, showAllTiles);
        }
        if (!overlay.Button($"渲染品质 :{quality} ++"))
            return;
        quality = quality % BestQuality + 1;
        SystemSetting.ImageQuality = (GameQuality)quality;
        scene.UpdateCullingDis(null);
        scene.UpdateImageEffectQuality([(GameQuality)quality]);
    }

    bool MayLeave() => scene is null || mayLeave?.Invoke() != false;

    protected override void Destroyed() => scene?.Destroy();
}
