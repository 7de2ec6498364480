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

        var ui = new SceneObject("UI");
        ui.KeepAcrossScenes();
        AddCamera(ui, "HUDCamera", GameLayer.Mask_HUD, depth: 10);
        AddCamera(ui, "UICamera", GameLayer.Mask_UI | GameLayer.Mask_UIEffect | GameLayer.Mask_UIModel, depth: 20);
        return new SceneObject().Add<Launch>();
    }

    static void AddCamera(SceneObject parent, string name, int mask, float depth)
    {
        var eye = new SceneObject(name) { tag = name };
        eye.transform.SetParent(parent.transform);
        var camera = eye.Add<Camera>();
        camera.clear = CameraClear.Depth;
        camera.cullingMask = mask;
        camera.orthographic = true;
        camera.depth = depth;
    }
}
