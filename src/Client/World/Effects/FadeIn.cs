/*
 * Counts itself in ModelBlur from its first frame until it is destroyed, and meanwhile lowers the
 * alpha of its material, then destroys material, mesh and object together.
 */
namespace Vela.Client;

/// <summary>An image that somebody left behind: it fades, and is gone.</summary>
public sealed class FadeIn : Script
{
    const float Strongest = .5f;

    /// <summary>Seconds.</summary>
    public float lifeCycle { get; set; } = 2;

    float startTime;
    /// <summary>
    /// Set once counted, so that one destroyed before its first frame takes nothing off the count.
    /// </summary>
    bool _counts;
    MeshRenderer? meshRenderer;
    Material? mat;

    protected override void FirstFrame()
    {
        _counts = true;
        ModelBlur.AddSampleNum();
        startTime = Clock.Time;
        meshRenderer = Get<MeshRenderer>();
        mat = meshRenderer.Alive()?.sharedMaterial; // nobody else has it
        if (mat == null)
            enabled = false;
    }

    protected override void Frame()
    {
        var elapsed = Clock.Time - startTime;
        if (elapsed > lifeCycle)
        {
            DestroyNow(mat);
            DestroyNow(meshRenderer.Alive()?.mesh);
            // A quarter sine, slow at first: with 2 seconds, alpha is .5 at the start, about .35
            // after one, 0 at the end.
            DestroyNow(sceneObject);
        }
        else if (mat.Alive() is { } look && look.vectors.ContainsKey("_Color"))
            look.color = look.color with { A = Strongest * MathF.Sin((lifeCycle - elapsed) / lifeCycle * MathF.PI / 2) };
    }

    protected override void Destroyed()
    {
        if (_counts)
            ModelBlur.DelSampleNum();
    }
}
