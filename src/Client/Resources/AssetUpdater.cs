namespace Vela.Client;

/// <summary>Gives the resource layer its time in each frame, after all others.</summary>
public sealed class AssetUpdater : Script
{
    protected override void Created() => sceneObject.KeepAcrossScenes();
    protected override void LateFrame() => AssetManager.Update();
}
