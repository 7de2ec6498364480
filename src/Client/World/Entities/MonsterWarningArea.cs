/*
 * Loads the ring once on creation and hangs a copy of it under its own object. Loading is
 * asynchronous, so SetWarningArea notes the wanted state in _isShown, and the callback applies it
 * when the copy arrives.
 */
namespace Vela.Client;

/// <summary>A ring on the ground under a beast that one had better not disturb.</summary>
public sealed class MonsterWarningArea : Script
{
    const string Ring = "EModel_Warning_02";
    const float AboveGround = .3f;

    SceneObject? mIns;
    bool _isShown = true;

    protected override void Created() => AssetManager.LoadAsync(ResourceDefine.ModelEffectPath + Ring, AssetManager.TYPERES.ETE_PREFAB, args =>
    {
        if (args is not [SceneObject template])
            return;
        if (this.IsAlive())
        {
            mIns = Copy(template);
            mIns.transform.AttachTo(transform);
            mIns.transform.localPosition = new(0, AboveGround, 0);
            mIns.SetLayerRecursively(sceneObject.layer);
            mIns.SetActive(_isShown);
        }
        // Reached also when this script has gone meanwhile, so that the template is released
        // either way.
        AssetManager.Unload(template);
    });

    protected override void Enabled() => SetWarningArea(true); // models are used again

    public void SetWarningArea(bool show)
    {
        _isShown = show;
        mIns.Alive()?.SetActive(show);
    }
}
