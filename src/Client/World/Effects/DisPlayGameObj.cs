namespace Vela.Client;

/// <summary>Shows something a while after the scene has come.</summary>
public sealed class DisPlayGameObj : Script
{
    [Authored] public SceneObject? mTarget { get; set; }

    /// <summary>Seconds that are left: a constant of the game.</summary>
    float mfTime;

    protected override void FirstFrame() => mfTime = GameConfigManager.GetFloatVal("MaxDisPlayGameObjTime");

    protected override void Frame()
    {
        if (mfTime > 0)
        {
            mfTime -= Clock.Delta;
            return;
        }
        mTarget.Alive()?.SetActive(true);
        Destroy(this);
    }
}

/// <summary>Its mesh is drawn wherever one looks: for those that a shader moves about.</summary>
public sealed class DontCullWithFrustum : Script
{
    const float Endless = 100000;

    Mesh? _own;

    protected override void FirstFrame()
    {
        if (Get<MeshRenderer>() is not { mesh: { } shared } renderer || shared == null)
            return;
        renderer.mesh = _own = Copy(shared);
        _own.bounds = new(new Vector3(-Endless / 2), new Vector3(Endless / 2));
    }

    protected override void Destroyed() => DestroyNow(_own);
}
