/*
 * Runs the stages as a chain of callbacks: each Start method begins a stage, and its callback
 * posts the end code and starts the next. The version stage has to come first, since it fills the
 * Config values that later stages read. Version and config stages are scripts added to this object
 * for as long as they run, while the package stage gets an object of its own. The chain ends in
 * OnGameEntry, which runs the game and destroys this object.
 */
using Vela.GameResource;

namespace Vela.Client;

/// <summary>
/// Brings the game up to date, one stage after the other: which versions there are, the app itself, the files of the
/// start, the packages. Then the game is entered. Each stage asks the player by itself when something fails.
/// </summary>
public sealed class Updater : Script
{
    /// <summary>
    /// The start-up screen sits on another object than the launch, so it outlasts this and can
    /// still show the messages of the stages.
    /// </summary>
    protected override void FirstFrame()
    {
        if (SceneObject.Find(Config.LaunchName) is { } launch)
            DestroyNow(launch);
        StartVersionUpdate();
    }

    static void Post(RemoteLogUploader.LogCode code) => UploadUtils.PostRemoteLog(code);
    static void Show(string key) => Instance.Get<GuideUI>()?.ShowInfo(Config.GetUdpateLangage(key), bUpdatePart: false);

    void StartVersionUpdate()
    {
        Post(RemoteLogUploader.LogCode.VERSION_START);
        LogHelper.Info("Start Config Update");
        var stage = sceneObject.Add<VersionUpdater>();
        StartRoutine(stage.LoadVersionData(succ =>
        {
            Destroy(stage);
            OnVersionUpdateCallback(succ);
        }, forceQuery: false));
    }

    /// <summary>
    /// False means that the version data was unreadable or held a bad number, so leaving is the
    /// only button. If the player already left during the request, this isn't called at all.
    /// </summary>
    void OnVersionUpdateCallback(bool succ)
    {
        if (succ)
        {
            Post(RemoteLogUploader.LogCode.VERSION_END);
            StartAppUpdate();
            return;
        }
        var text = Config.GetUdpateLangage("VersionError");
        LogHelper.Error(text);
        Instance.Get<GuideUI>()?.ShowMsgBox(1, text, Config.GetUdpateLangage("ExitBtn"), "", GameWindow.Quit, null);
    }

    void StartAppUpdate()
    {
        Post(RemoteLogUploader.LogCode.APP_UPDATE_START);
        AppUpdater.CheckAppVersion(OnAppUpdateCallback);
    }

    void OnAppUpdateCallback()
    {
        LogHelper.Info("App Update Success ! Then Start Config Update");
        Post(RemoteLogUploader.LogCode.APP_UPDATE_END);
        StartConfigUpdate();
    }

    void StartConfigUpdate()
    {
        Show("CheckConfigUpdater");
        Post(RemoteLogUploader.LogCode.CONFIG_UPDATE_START);
        var stage = sceneObject.Add<ConfigUpdater>();
        StartRoutine(stage.LoadConfigFiles(() =>
        {
            Destroy(stage);
            OnConfigUpdateCallback();
        }));
    }

    void OnConfigUpdateCallback()
    {
        LogHelper.Info("Config Update Success ! Then Start AB Update");
        Post(RemoteLogUploader.LogCode.CONFIG_UPDATE_END);
        StartABUpdate();
    }

    /// <summary>
    /// Packages are looked for only when assets come from bundles and the update method is Launch.
    /// Otherwise the callback runs directly with true, and the game is entered with what is there.
    /// </summary>
    void StartABUpdate()
    {
        if (Config.mbVerifyVersion)
        {
            OnABUpdateCallback(true);
            return;
        }
        Show("CheckABUpdate");
        Post(RemoteLogUploader.LogCode.AB_UPDATE_START);
        if (Config.assetLoadFrom == ResourceLoadFrom.Bundle && Config.resourceUpdateMethod == ResourceUpdateMethod.Launch)
            StartRoutine(new SceneObject("GameeUpdater").Add<GameUpdater>().StartUpdate(OnABUpdateCallback));
        else
            OnABUpdateCallback(true);
    }

    /// <summary>
    /// Entering the game hangs on this call: with false no GameEntry is made and the chain stops
    /// here.
    /// </summary>
    void OnABUpdateCallback(bool succ)
    {
        if (!succ)
        {
            LogHelper.Error("AB Update Error");
            return;
        }
        LogHelper.Info("AB Update Success !");
        Show("Loading");
        Post(RemoteLogUploader.LogCode.AB_UPDATE_END);
        var entry = new SceneObject(nameof(GameEntry)).Add<GameEntry>();
        entry.Init(() => OnGameEntry(entry));
    }

    void OnGameEntry(GameEntry entry)
    {
        LogHelper.Info(">>>>>>>>> OnGameRun >>>>>>>>");
        entry.Run();
        // Comes last, as it takes away the object that this script itself belongs to.
        DestroyNow(sceneObject);
    }
}
