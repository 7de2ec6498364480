namespace Vela.Client;

/// <summary>Nobody has a shadow in its scene, for as long as something isn't to be seen there.</summary>
public sealed class LostShadows : Script
{
    bool? _areLost;

    [Authored] public SceneObject? until { get; set; }

    protected override void Frame()
    {
        var areLost = until.Alive()?.activeSelf != true;
        if (areLost == _areLost || GameSceneManager.scene?.Sun.Alive() is not { } sun)
            return;
        _areLost = DynamicUnit.AreShadowsLost = areLost;
        sun.shadows = areLost ? ShadowKind.None : ShadowKind.Soft;
    }

    protected override void Disabled() => (_areLost, DynamicUnit.AreShadowsLost) = (null, false); // the sun goes with the scene
}
