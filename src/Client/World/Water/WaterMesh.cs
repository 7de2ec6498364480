namespace Vela.Client;

/// <summary>What all that floats has in common: a flat grid, and waves that wander.</summary>
static class WaterMesh
{
    /// <summary>Cells side by side, around the middle.</summary>
    public static void BuildGeometry(Mesh mesh, int segmentsW, int segmentsH, float side)
    {
        var row = segmentsW + 1;
        var vertices = mesh.Positions.Write(row * (segmentsH + 1));
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new(((float)(i % row) / segmentsW - .5f) * side, 0, ((float)(i / row) / segmentsH - .5f) * side);
        var triangles = mesh.WriteTriangles(segmentsW * segmentsH * 6);
        for (var i = 0; i < segmentsW * segmentsH; i++)
        {
            var corner = (uint)(i / segmentsW * row + i % segmentsW);
            var above = corner + (uint)row;
            ((uint[])[corner, above, above + 1, corner, above + 1, corner + 1]).CopyTo(triangles[(i * 6)..]);
        }
    }

    public static void BuildUVs(Mesh mesh, int segmentsW, int segmentsH)
    {
        var uvs = mesh.Uv.Write((segmentsW + 1) * (segmentsH + 1));
        for (var i = 0; i < uvs.Length; i++)
            uvs[i] = new((float)(i % (segmentsW + 1)) / segmentsW, 1 - (float)(i / (segmentsW + 1)) / segmentsH);
    }

    /// <summary>How far the waves have come, from 0 to 1: then they are where they began.</summary>
    public static Vector4 OffsetOf(Vector4 speed, float scale, float time)
    {
        var way = speed * scale * time;
        return way - new Vector4(MathF.Floor(way.X), MathF.Floor(way.Y), MathF.Floor(way.Z), MathF.Floor(way.W));
    }
}
