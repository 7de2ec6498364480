/*
 * Holds one frozen image with its opacity and timing until whoever fades it calls MineDestrpy,
 * which gives up object and mesh.
 */
namespace Vela.Client;

/// <summary>An image that somebody left behind, for whoever fades it.</summary>
public sealed class AfterImage(SceneObject ins, Mesh mesh, Material material, float alpha, float startTime, float duration)
{
    public SceneObject? _Ins { get; private set; } = ins;
    public Mesh? _Mesh { get; private set; } = mesh;
    public Material? _Material { get; private set; } = material;
    public float _Alpha => alpha;
    /// <summary>Seconds.</summary>
    public float _StartTime => startTime;
    /// <inheritdoc cref="_StartTime"/>
    public float _Duration => duration;

    public void MineDestrpy()
    {
        // The material stays on the object's renderer, to be reused or destroyed with it.
        BlurImage.GiveBack(_Ins);
        FrozenPose.GiveBack(_Mesh);
        (_Mesh, _Material, _Ins) = (null, null, null);
    }
}
