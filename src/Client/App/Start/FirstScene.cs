namespace Vela.Client;

/// <summary>What is there before anything else: the cameras, the clock of all timers, and the object that starts the client.</summary>
public static class FirstScene
{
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
}
