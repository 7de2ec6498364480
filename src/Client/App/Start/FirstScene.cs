using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>What is there before anything else: the cameras, the clock of all timers, and the object that starts the client.</summary>
public static class FirstScene
{
    /// <summary>Has a thread gather the classes, shaders, settings and letters that the first frames ask for, while the window opens.</summary>
    public static void Prepare() => new Thread(static () =>
    {
        Classes.Register(typeof(FirstScene).Assembly);
        RuntimeHelpers.RunClassConstructor(typeof(Shader).TypeHandle);
        PlatformUtils.GetJsonConfig<Config.PackageInfo>("{}");
        Font.GetReady();
    }) { IsBackground = true, Name = nameof(FirstScene) }.Start();

    public static Launch Create()
    {
        var timers = new SceneObject(nameof(TimerManager));
        timers.KeepAcrossScenes();
        timers.Add<TimerManager>();

        // The camera of the world goes below this one, when there is a world.
        new SceneObject("FirstPersonCamera").KeepAcrossScenes();

        UIManager.MakeCameras();
        return new SceneObject().Add<Launch>();
    }

    /// <summary>Ends the client with all that it knows, so that another can start in this program.</summary>
    public static void End()
    {
        Instance.Get<FrameDriver>()?.ClearGamingState();
        (Instance.Find(typeof(Game)) as Game)?.Release();
        var objects = new List<Transform>();
        SceneObject.FindAll(objects, inactive: true);
        foreach (var o in objects)
            if (o.IsAlive())
                EngineObject.DestroyNow(o.sceneObject);
        Loop.Restart();
        Input.Reset();
        TemplateManager.UnInit();
        AssetManager.UnInit();
        BindPropManager.Clear();
        ChatModule.privateChatCallBack.ClearCalls();
        Instance.ClearAll();
        LogAgent.DeinitLogHelper();
        Preferences.Close();
    }
}
