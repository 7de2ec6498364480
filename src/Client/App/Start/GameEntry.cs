using Vela.Client.Core.Protocol;
using Vela.GameResource;

namespace Vela.Client;

/// <summary>From the start to the game: adds the packages, loads the tables, and begins with the login.</summary>
public sealed class GameEntry : Script
{
    /// <summary>So many loads begin in each frame while only the start-up screen shows.</summary>
    const int LoadsPerFrame = 64;

    /// <summary>A world brings some ten at once.</summary>
    const int NewShadersPerFrame = 2;

    readonly UtilsLoader _loader = new();

    public void Init(Action complete)
    {
        LogHelper.Info("=============== GameEntry Init ===============");
        PoolManagerUtils.Init();
        if (Config.assetLoadFrom == ResourceLoadFrom.Bundle)
            new SceneObject("__DLC").Add<DLCManager>();
        PrepareResource();
        OnResourceReady(complete);
    }

    static void PrepareResource()
    {
        if (Config.assetLoadFrom == ResourceLoadFrom.Resource)
            return;
        ResourceManager.AutoMount(Config.localABRootPath);
        ResourceManager.AutoMount(GetRootMount());
        foreach (var file in GameUpdater.GetExistedOBBFiles())
            ResourceManager.AutoMount(file);
        ResourceMainfest.ReloadMainfest();
    }

    /// <summary>The content that came with the game.</summary>
    public static string GetRootMount() => PlatformUtils.dataPath;

    void OnResourceReady(Action complete)
    {
        var usual = ResourceConfig.maxTryLoadNumPer;
        ResourceConfig.maxTryLoadNumPer = LoadsPerFrame;
        _loader.Clear();
        _loader.AddCall("TemplateManager", static done => TemplateManager.Init(done));
        _loader.AddCall("NoticeDataManager", static done => NoticeDataManager.Init(done));
        _loader.Call(() =>
        {
            ResourceConfig.maxTryLoadNumPer = usual;
            complete();
        });
    }

    public void Run()
    {
        if (!Config.bGameInitFailed)
            StartRoutine(Begin());
    }

    /// <summary>A part in each frame, as the start-up screen still shows.</summary>
    IEnumerator Begin()
    {
        TextManager.SetQueryString();
        UploadUtils.SetUploaderParam();
        LogAgent.UploadLog();
        if (!Clock.Stepped)
            SceneDrawing.NewShadersPerFrame = NewShadersPerFrame;
        // While the player logs in; first the classes that gather what others mark.
        Precompiler.Start([typeof(MessageFactory<ServerMessage>), typeof(ServerCustom), typeof(RoleDataView), typeof(CRoleObject), typeof(UtilsItem), typeof(LinkAttribute), typeof(Growth)],
            typeof(Precompiler).Assembly, typeof(GameEntry).Assembly);
        yield return null;
        var driver = new SceneObject(nameof(FrameDriver)).Add<FrameDriver>();
        driver.sceneObject.Add<DontDestroy>();
        driver.enabled = false; // until all that it steps is there
        for (var parts = driver.StartGame(); parts.MoveNext();)
            yield return null;
        driver.enabled = true;
        AssetManager.PreLoadBundle();
        SystemSetting.UpdateQuality(); // now that the constants and the cameras are there
        Destroy(sceneObject);
    }
}
