/*
 * Builds four basic meshes in code, so that no model file is needed for them. A property makes its
 * mesh when first read and then keeps it, so a change to a returned mesh shows wherever that shape
 * is used. The flat shapes list their corners by hand, while the cube and the sphere reckon
 * theirs; all of them end in Make, which fills the mesh.
 */
namespace Vela.Engine;

/// <summary>Simple bodies, each made once and shared by all who draw it.</summary>
public static class Shapes
{
    /// <summary>Sides of length 1 around the origin.</summary>
    public static Mesh Cube => field ??= MakeCube();

    /// <summary>Faces backwards, as seen by one who looks along z.</summary>
    public static Mesh Quad => field ??= Make("Quad", [new(-.5f, -.5f, 0), new(-.5f, .5f, 0), new(.5f, .5f, 0), new(.5f, -.5f, 0)],
        [new(0, 0), new(0, 1), new(1, 1), new(1, 0)], [0, 1, 2, 0, 2, 3]);

    /// <summary>Ten by ten units of even ground.</summary>
    public static Mesh Plane => field ??= Make("Plane", [new(-5, 0, -5), new(-5, 0, 5), new(5, 0, 5), new(5, 0, -5)],
        [new(0, 0), new(0, 1), new(1, 1), new(1, 0)], [0, 1, 2, 0, 2, 3]);

    /// <summary>A ball of diameter 1.</summary>
    public static Mesh Sphere => field ??= MakeSphere(around: 16, up: 10);

    static Mesh Make(string name, ReadOnlySpan<Vector3> positions, ReadOnlySpan<Vector2> uv, ReadOnlySpan<uint> corners)
    {
        var mesh = new Mesh { name = name };
        mesh.Positions.Set(positions);
        mesh.Uv.Set(uv);
        mesh.SetTriangles(corners);
        return mesh;
    }

    static Mesh MakeCube()
    {
        var positions = new List<Vector3>();
        var uv = new List<Vector2>();
        var corners = new List<uint>();
        // The front face at z = -.5 is turned about the origin into all six places.
        foreach (var turn in new[] { new Vector3(0, 0, 0), new(0, 90, 0), new(0, 180, 0), new(0, 270, 0), new(90, 0, 0), new(-90, 0, 0) })
        {
            // Faces share no corners, so each has the whole uv square: the third starts at 8 and
            // gets 8, 9, 10 and 8, 10, 11.
            var first = (uint)positions.Count;
            foreach (var (x, y) in new[] { (0, 0), (0, 1), (1, 1), (1, 0) })
            {
                positions.Add(Vector3.Transform(new(x - .5f, y - .5f, -.5f), Rotation.FromEuler(turn)));
                uv.Add(new(x, y));
            }
            corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return Make("Cube", [.. positions], [.. uv], [.. corners]);
    }

    static Mesh MakeSphere(int around, int up)
    {
        var positions = new List<Vector3>();
        var uv = new List<Vector2>();
        var corners = new List<uint>();
        // Both loops include their end: the last column lies where the first does but has u = 1,
        // so the texture closes without running backwards.
        for (var i = 0; i <= up; i++)
            for (var j = 0; j <= around; j++)
            {
                // Height runs from 0 at the bottom pole to pi at the top.
                var (height, turn) = (MathF.PI * i / up, MathF.Tau * j / around);
                positions.Add(new Vector3(MathF.Sin(height) * MathF.Cos(turn), -MathF.Cos(height), MathF.Sin(height) * MathF.Sin(turn)) / 2);
                uv.Add(new((float)j / around, (float)i / up));
            }
        for (var i = 0; i < up; i++)
            for (var j = 0; j < around; j++)
            {
                // A row holds around + 1 points: with 16 around, i = 1 and j = 2 give a = 19 and
                // above = 36.
                var a = (uint)(i * (around + 1) + j);
                var above = a + (uint)around + 1;
                corners.AddRange([a, above, above + 1, a, above + 1, a + 1]);
            }
        var mesh = Make("Sphere", [.. positions], [.. uv], [.. corners]);
        // The centre is the origin, so a point's direction from there is its normal.
        mesh.Normals.Set([.. positions.Select(static p => Vector3.Normalize(p))]);
        return mesh;
    }
}
