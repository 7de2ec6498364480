namespace Vela.Client;

public partial class UIImage // a half or a quarter of a picture is laid out, and the rest is its mirror image
{
    static readonly List<GraphicVertex> Triangles = [];

    void DrawMirror(GraphicMesh mesh)
    {
        if (!IsActive || type == ImageType.Filled || m_MirrorType == MirrorType.None || mesh.Count == 0)
            return;
        Triangles.Clear();
        mesh.GetTriangles(Triangles);
        for (var axis = 0; axis < 2; axis++)
        {
            if (m_MirrorType != MirrorType.Quarter && m_MirrorType != (axis == 0 ? MirrorType.Horizontal : MirrorType.Vertical))
                continue;
            if (type == ImageType.Tiled)
                MirrorTiles(axis);
            else
                MirrorHalf(axis, type == ImageType.Sliced ? GetAdjustedBorders() : default);
        }
        mesh.SetTriangles(Triangles);
    }

    /// <summary>The sprite's border in units: left, bottom, right, top. Where the rectangle is too small for them, they share it.</summary>
    Vector4 GetAdjustedBorders()
    {
        var border = (overrideSprite?.border ?? default) / density;
        for (var axis = 0; axis < 2; axis++)
            if (border[axis] + border[axis + 2] is > 0 and var both && both > rect.size[axis])
            {
                border[axis] *= rect.size[axis] / both;
                border[axis + 2] *= rect.size[axis] / both;
            }
        return border;
    }

    /// <summary>Squeezes the picture into the half on the left or below, but for its border there, and adds the other half.</summary>
    void MirrorHalf(int axis, Vector4 border)
    {
        const float near = .001f;
        var (start, middle, kept) = (rect.rect.Min[axis], rect.rect.Center[axis], border[axis]);
        for (int i = 0, count = Triangles.Count; i < count; i++)
        {
            var corner = Triangles[i];
            ref var at = ref axis == 0 ? ref corner.position.X : ref corner.position.Y;
            if (at - start > kept + near)
                at = (at + start) / 2;
            at = Math.Min(at, middle); // a border wider than the half
            Triangles[i] = corner;
            if (middle - at > 1) // those on the line belong to both halves
                at = 2 * middle - at;
            Triangles.Add(corner);
        }
    }

    /// <summary>Turns every other tile over.</summary>
    void MirrorTiles(int axis)
    {
        if (overrideSprite is not { } s)
            return;
        var (start, tile, inner) = (rect.rect.Min[axis], s.area.Size[axis] / density, s.InnerUv);
        for (var i = 0; i < Triangles.Count; i += 3)
        {
            if ((int)MathF.Floor((GetCenter(axis, i) - start) / tile) % 2 == 0)
                continue;
            for (var n = i; n < i + 3; n++)
            {
                var corner = Triangles[n];
                var over = Vector2.Zero;
                over[axis] = inner[axis] + inner[axis + 2] - 2 * corner.uv0[axis];
                corner.uv0 += over;
                corner.uv1 += over;
                Triangles[n] = corner;
            }
        }
    }

    static float GetCenter(int axis, int triangle)
    {
        var (a, b, c) = (Triangles[triangle].position[axis], Triangles[triangle + 1].position[axis], Triangles[triangle + 2].position[axis]);
        return (Math.Min(a, Math.Min(b, c)) + Math.Max(a, Math.Max(b, c))) / 2;
    }
}
