namespace Vela.Client;

/// <summary>Moves the waves of water that has a material of its own, and knows where it lies.</summary>
public sealed class WaterScript : Script
{
    static readonly List<WaterScript> Shown = [];

    [Authored] public Vector4 waveSpeed { get; set; } = new(2, 2, -2, -2);
    public float time { get; private set; }

    protected override void Enabled() => Shown.Add(this);
    protected override void Disabled() => Shown.Remove(this);

    protected override void Frame()
    {
        if (sceneObject.Get<MeshRenderer>()?.sharedMaterial is not { } material)
            return;
        time += Clock.Delta;
        material.SetVector("_WaveOffset", WaterMesh.OffsetOf(waveSpeed, material.GetFloat("_WaveScale"), time));
    }

    /// <summary>The height of the water at a place; none away from all.</summary>
    public static float? SurfaceAt(Vector3 place)
    {
        foreach (var water in Shown)
            if (water.sceneObject.Get<MeshRenderer>()?.bounds is { } box && place.X >= box.Min.X && place.X <= box.Max.X && place.Z >= box.Min.Z && place.Z <= box.Max.Z)
                return box.Max.Y;
        return null;
    }
}
