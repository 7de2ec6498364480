/*
 * Collects positions, colours and bone weights in parallel lists, one entry of each per vertex,
 * and turns them into a mesh at the end. Box and Cone append through Add, which keeps the three
 * lists equally long, and return the builder so that calls can be chained. Build leaves the lists
 * filled, so building again after more parts gives a mesh with the earlier ones too.
 */
namespace Vela.Engine.Tests;

/// <summary>Puts small models together from boxes and cones, each part with a colour and a bone.</summary>
sealed class ModelBuilder
{
    readonly List<Vector3> _positions = [];
    readonly List<uint> _colors = [];
    readonly List<BoneWeight> _weights = [];
    readonly List<uint> _corners = [];

    /// <summary>
    /// The factor top scales X and Z of the vertices above the middle: 1 leaves a box, 0 draws its
    /// upper face into a point.
    /// </summary>
    public ModelBuilder Box(Vector3 center, Vector3 size, Color color, int bone = 0, float top = 1)
    {
        var first = (uint)_positions.Count;
        foreach (var p in Shapes.Cube.Positions.Items)
            Add(center + p * size * (p.Y > 0 ? new Vector3(top, 1, top) : Vector3.One), color, bone);
        foreach (var corner in Shapes.Cube.Triangles())
            _corners.Add(first + corner);
        return this;
    }

    public ModelBuilder Cone(Vector3 foot, float radius, float height, Color color, int sides = 7, float top = 0, float turn = 0)
    {
        for (var i = 0; i < sides; i++)
        {
            // Sides share no vertices: the second starts at 4 and uses 4, 5, 6 and 4, 6, 7. With
            // top 0 both upper points coincide and the first triangle has no area.
            var first = (uint)_positions.Count;
            var (a, b) = (Around(i, sides, turn), Around(i + 1, sides, turn));
            Add(foot + a * radius, color, 0);
            Add(foot + a * radius * top + Vector3.UnitY * height, color, 0);
            Add(foot + b * radius * top + Vector3.UnitY * height, color, 0);
            Add(foot + b * radius, color, 0);
            _corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return this;
    }

    static Vector3 Around(int i, int sides, float turn) => new(MathF.Cos(turn + MathF.Tau * i / sides), 0, MathF.Sin(turn + MathF.Tau * i / sides));

    void Add(Vector3 at, Color color, int bone)
    {
        _positions.Add(at);
        _colors.Add(color.Packed);
        _weights.Add(new(bone));
    }

    public Mesh Build(Matrix4x4[]? bindPoses = null)
    {
        var mesh = new Mesh();
        mesh.Positions.Set([.. _positions]);
        mesh.Colors.Set([.. _colors]);
        mesh.SetTriangles([.. _corners]);
        if (bindPoses is null)
            return mesh;
        // Without bind poses the bone numbers given to Box are left out of the mesh.
        mesh.BoneWeights.Set([.. _weights]);
        mesh.BindPoses = bindPoses;
        return mesh;
    }
}
