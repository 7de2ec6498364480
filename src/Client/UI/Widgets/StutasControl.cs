namespace Vela.Client;

/// <summary>Hides an object as soon as it would show: its own, if no other is named.</summary>
public class StutasControl : Script
{
    [Authored] public SceneObject? go { get; set; }

    protected override void Enabled() => (go.Alive() ?? sceneObject).SetActive(false);
}
