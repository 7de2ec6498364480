namespace Vela.Client;

/// <summary>Lets its object live on when the scene changes.</summary>
public sealed class DontDestroy : Script
{
    protected override void Created() => sceneObject.KeepAcrossScenes();
}
