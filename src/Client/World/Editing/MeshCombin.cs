namespace Vela.Client;

/// <summary>
/// Makes one mesh of that of its object and those of the children right below, a part with a material of its own for each. The places in
/// lightmaps stay, and are kept a second time, so that it may be done again when more comes to it.
/// </summary>
public sealed class MeshCombin : Component
{
    /// <summary>The object's own mesh was made here before.</summary>
    public bool rootChanged { get; set; }

    public void Combin()
    {
        var parts = new List<MeshRenderer>();
        if (sceneObject.Get<MeshRenderer>().Alive() is { } own)
            parts.Add(own);
        for (var i = 0; i < transform.childCount; i++)
            if (transform.GetChild(i).sceneObject.Get<MeshRenderer>().Alive() is { } part)
                parts.Add(part);
        // One that lacks its mesh or its material would shift the materials of all after it.
        foreach (var part in parts.FindAll(static p => p.mesh == null || p.sharedMaterial == null))
        {
            LogHelper.Error(part.sceneObject.name + " missing mesh filter or mesh renderer.");
            parts.Remove(part);
        }
        if (parts.Count == 0)
            return;
        foreach (var part in parts)
        {
            if (part.mesh!.Normals.Count == 0)
                LogHelper.Info("请计算模型的Normals:" + part.sceneObject.name);
            if (part.mesh.Tangents.Count == 0)
                LogHelper.Info("请计算模型的Tangents:" + part.sceneObject.name);
        }
        var combined = MeshUtils.Combine([.. parts.Select(p => (p.mesh!, p.transform.LocalToWorld * transform.WorldToLocal, IsCombined: p.transform == transform && rootChanged))]);
        // One for each sub-mesh: where a part has fewer, its last one goes on.
        var materials = parts.SelectMany(static p => Enumerable.Range(0, p.mesh!.SubMeshCount).Select(i => p.sharedMaterials[Math.Min(i, p.sharedMaterials.Length - 1)])).ToArray();
        rootChanged |= parts[0].transform == transform;
        var shown = sceneObject.GetOrAdd<MeshRenderer>();
        (shown.mesh, shown.sharedMaterials) = (combined, materials);
    }
}

public static class MeshUtils
{
    /// <summary>The rectangle of a mesh's places in lightmaps, with 0, 0: left, bottom, width and height.</summary>
    public static Vector4 CalculaMesUV2Rect(Mesh mesh)
    {
        var (min, max) = (Vector2.Zero, Vector2.Zero);
        foreach (var place in mesh.Uv2.Items)
            (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        return new(min, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>One mesh of several, each placed by its matrix, with the triangles of each in sub-meshes of their own.</summary>
    public static Mesh Combine(IReadOnlyList<(Mesh Mesh, Matrix4x4 Place, bool IsCombined)> parts)
    {
        var combined = new Mesh();
        var count = parts.Sum(static p => p.Mesh.Positions.Count);
        var positions = combined.Positions.Write(count);
        var (normals, tangents) = (new Vector3[count], new Vector4[count]);
        var (uv, uv2, uv3, colors) = (new Vector2[count], new Vector2[count], new Vector2[count], new uint[count]);
        var (first, subMesh) = (0, 0);
        foreach (var (mesh, place, isCombined) in parts)
        {
            var size = mesh.Positions.Count;
            var turn = Matrix4x4.Invert(place, out var back) ? Matrix4x4.Transpose(back) : place; // uneven sizes bend normals the other way
            for (var i = 0; i < size; i++)
                positions[first + i] = Vector3.Transform(mesh.Positions.Items[i], place);
            for (var i = 0; i < mesh.Normals.Count; i++)
                normals[first + i] = Vector3.Normalize(Vector3.TransformNormal(mesh.Normals.Items[i], turn));
            for (var i = 0; i < mesh.Tangents.Count; i++)
            {
                var tangent = mesh.Tangents.Items[i];
                tangents[first + i] = isCombined ? tangent : new(Vector3.TransformNormal(new(tangent.X, tangent.Y, tangent.Z), place), 0);
            }
            mesh.Uv.Items.CopyTo(uv.AsSpan(first));
            var light = mesh.Uv2.Count > 0 ? mesh.Uv2.Items : mesh.Uv.Items;
            light.CopyTo(uv2.AsSpan(first));
            (isCombined && mesh.Uv3.Count > 0 ? mesh.Uv3.Items : light).CopyTo(uv3.AsSpan(first));
            colors.AsSpan(first, size).Fill(Color.White.Packed);
            mesh.Colors.Items.CopyTo(colors.AsSpan(first));
            for (var i = 0; i < mesh.SubMeshCount; i++)
            {
                var corners = combined.WriteTriangles(mesh.Triangles(i).Length, subMesh++);
                for (var corner = 0; corner < corners.Length; corner++)
                    corners[corner] = mesh.Triangles(i)[corner] + (uint)first;
            }
            first += size;
        }
        if (parts.Any(static p => p.Mesh.Normals.Count > 0)) // without any, faces are flat
            combined.Normals.Set(normals);
        if (parts.Any(static p => p.Mesh.Tangents.Count > 0))
            combined.Tangents.Set(tangents);
        combined.Colors.Set(colors);
        combined.Uv.Set(uv);
        combined.Uv2.Set(uv2);
        combined.Uv3.Set(uv3);
        return combined;
    }
}
