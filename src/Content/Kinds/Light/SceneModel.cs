using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>What a template looks like where it stands: its renderers in the order in which the game finds them.</summary>
sealed class SceneModel
{
    /// <summary>Surfaces that light passes are no obstacle to it.</summary>
    const int FirstClearQueue = 2501;

    public sealed record Part(Mesh Mesh, Matrix4x4 Place, bool IsSolid, string Material);

    /// <summary>There is nothing to it but its looks.</summary>
    public bool IsStill { get; }

    /// <summary>With nothing for those that draw no mesh, such as sparks.</summary>
    public List<Part?> Parts { get; } = [];

    public SceneModel(SceneObject template)
    {
        var renderers = new List<Renderer>();
        template.GetAll(renderers, children: true, inactive: true);
        var components = new List<Component>();
        template.GetAll(components, children: true, inactive: true);
        IsStill = components.TrueForAll(static c => c is Transform or MeshRenderer);
        foreach (var renderer in renderers)
            Parts.Add(renderer is MeshRenderer { mesh: { } mesh } ? new(mesh, PlaceOf(renderer.transform), renderer.sharedMaterial is not { } material || QueueOf(material) < FirstClearQueue, renderer.sharedMaterials is [{ } only] ? only.name : "") : null);
    }

    static int QueueOf(Material material) => material.renderQueue >= 0 ? material.renderQueue : Shader.Find(material.shader)?.RenderQueue ?? 0;

    static Matrix4x4 PlaceOf(Transform transform) => transform.LocalToWorld;

    /// <summary>The corners of all solid triangles, placed in the world.</summary>
    public List<Vector3> Solid(in Matrix4x4 place)
    {
        var corners = new List<Vector3>();
        foreach (var part in Parts)
            if (part is { IsSolid: true })
            {
                var toWorld = part.Place * place;
                var positions = part.Mesh.Positions.Items;
                for (var i = 0; i < part.Mesh.SubMeshCount; i++)
                    foreach (var corner in part.Mesh.Triangles(i))
                        corners.Add(Vector3.Transform(positions[(int)corner], toWorld));
            }
        return corners;
    }
}
