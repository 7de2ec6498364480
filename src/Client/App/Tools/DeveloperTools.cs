namespace Vela.Client;

/// <summary>What those who make the game see over it: the role's damage a second, and buttons that take pictures of the world.</summary>
public sealed class DeveloperTools : Script
{
    readonly Overlay _overlay = new();

    public static void Open()
    {
        var tools = new SceneObject(nameof(DeveloperTools));
        tools.KeepAcrossScenes();
        tools.Add<DeveloperTools>();
    }

    protected override void Frame()
    {
        _overlay.Begin();
        if (ObjectManager.mRole is not null && Camera.Main is { } camera)
        {
            _overlay.Column(420, 8, 200);
            DrawDamage();
            (camera.sceneObject.Get<CopyScreen>() ?? camera.sceneObject.Add<CopyScreen>()).Draw(_overlay);
        }
        _overlay.End();
    }

    void DrawDamage()
    {
        MessageHandler.DPSCount();
        _overlay.Row(2);
        _overlay.Label($"DPS : {LabelTool.RedString($"{MessageHandler.dpsData?.dps ?? 0:0.#}")}");
        if (_overlay.Button("Again"))
            MessageHandler.InitDpsCount();
    }
}
