namespace Vela.Client;

/// <summary>Eats its object away by the alpha of its picture, and switches it off.</summary>
public sealed class AlphaCutoffControler : Script
{
    const string Cutoff = "_Cutoff";

    Renderer? mRender;
    float mFactor;

    /// <summary>From nothing to all of it.</summary>
    [Authored] public Curve mAnimationCurve { get; set; } = Curve.Line(0, 0, 1, 1);
    /// <summary>Seconds.</summary>
    [Authored] public float mCurveTimes { get; set; } = 1;

    protected override void Created() => mRender = Get<Renderer>();

    protected override void Frame()
    {
        if (mRender.Alive() is not { } renderer)
            return;
        mFactor += Clock.Delta;
        var share = Math.Clamp(mFactor / mCurveTimes, 0, 1);
        SetAlphaCutoff(renderer, mAnimationCurve.Evaluate(share));
        if (share < 1)
            return;
        sceneObject.SetActive(false);
        Destroy(this);
    }

    /// <summary>Only of this one: others share its material.</summary>
    void SetAlphaCutoff(Renderer renderer, float fAlphaCutoff) => renderer.sceneObject.GetOrAdd<MaterialLayers>().Lay(this, Cutoff, fAlphaCutoff);

    public static float GetAlphaCutoff(Material? mat) => mat.Alive()?.GetFloat(Cutoff) ?? 0;

    protected override void Destroyed() => Get<MaterialLayers>()?.TakeOff(this);
}
