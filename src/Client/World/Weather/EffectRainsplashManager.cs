namespace Vela.Client;

/// <summary>Boxes of drops that burst on the ground or the water.</summary>
public sealed class EffectRainsplashManager : Script
{
    [Authored] public int numberOfParticles { get; set; } = 700;
    /// <summary>Metres along each side of a box.</summary>
    [Authored] public float areaSize { get; set; } = 40;
    /// <summary>Half the width of a splash, and by how much some are wider.</summary>
    [Authored] public float flakeWidth { get; set; } = .4f;
    [Authored] public float flakeRandom { get; set; } = .1f;
    [Authored] public Mesh?[] preGennedMeshes { get; set; } = [];

    int preGennedIndex;

    public Mesh? GetPreGennedMesh() => preGennedMeshes.Length == 0 ? null : preGennedMeshes[preGennedIndex++ % preGennedMeshes.Length].Alive();

    /// <summary>Splashes by chance, flat on the ground and all turned alike.</summary>
    public Mesh CreateMesh(Random random)
    {
        const float least = .1f, most = 2;
        var side = Vector3.Normalize(new(float.Lerp(least, most, random.NextSingle()), 0, float.Lerp(least, most, random.NextSingle())));
        var across = Vector3.Normalize(Vector3.Cross(side, Vector3.UnitY));
        var quads = new Quads(numberOfParticles);
        for (var i = 0; i < numberOfParticles; i++)
        {
            var at = new Vector3(areaSize * (random.NextSingle() - .5f), 0, areaSize * (random.NextSingle() - .5f));
            var width = flakeWidth + random.NextSingle() * flakeRandom;
            quads.Add(at - side * width, at + side * width, at + side * width + across * width * 2, at - side * width + across * width * 2, new(random.NextSingle(), random.NextSingle()));
        }
        return quads.Make();
    }
}

/// <summary>One box of splashes. Their shader lets them burst.</summary>
public sealed class EffectRainsplashBox : Script
{
    protected override void FirstFrame()
    {
        transform.localRotation = Quaternion.Identity;
        if (Get<MeshRenderer>() is { } splashes && transform.parent.Alive()?.Get<EffectRainsplashManager>() is { } manager)
            splashes.mesh = manager.GetPreGennedMesh();
    }
}
