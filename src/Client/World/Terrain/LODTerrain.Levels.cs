namespace Vela.Client;

public sealed partial class LODTerrain // its levels of detail, whose edges fit to coarser neighbours
{
    int oldlodLevel = -1, leftLodLevel, rightLodLevel, topLodLevel, botLodLevel;
    /// <summary>The one that was made beforehand, while another is shown.</summary>
    Mesh? _made;

    /// <summary>Its mesh follows the level of detail. Otherwise it stays whole.</summary>
    public bool enableLOD { get; set; }
    /// <summary>0 is the finest.</summary>
    public int lodLevel { get; set; }
    /// <summary>The next frame makes the mesh anew in any case.</summary>
    public bool FocusUpdateLod { get; set; }

    public void UpdateLOD()
    {
        if (!enableLOD)
            return;
        var isNew = LodDirty(); // remembers the neighbours in any case
        if (lodLevel == oldlodLevel && !FocusUpdateLod && !isNew)
            return;
        oldlodLevel = lodLevel;
        UpdateLodMesh();
    }

    /// <summary>Whether a neighbour took another level since the last question.</summary>
    public bool LodDirty() => IsOther(left, ref leftLodLevel) | IsOther(right, ref rightLodLevel) | IsOther(top, ref topLodLevel) | IsOther(bot, ref botLodLevel);

    static bool IsOther(LODTerrain? neighbour, ref int known)
    {
        if (neighbour is null || neighbour.lodLevel == known)
            return false;
        known = neighbour.lodLevel;
        return true;
    }

    bool IsCoarser(LODTerrain? neighbour) => neighbour is not null && neighbour.lodLevel > lodLevel;

    /// <summary>The sides on which all corners count, as <see cref="TerrainIndexGenerator"/> has them.</summary>
    public int GetEdgeMask() =>
        (IsCoarser(left) ? 0 : TerrainIndexGenerator.kDirectionLeftFlag) | (IsCoarser(right) ? 0 : TerrainIndexGenerator.kDirectionRightFlag) |
        (IsCoarser(top) ? 0 : TerrainIndexGenerator.kDirectionUpFlag) | (IsCoarser(bot) ? 0 : TerrainIndexGenerator.kDirectionDownFlag);

    public bool NeighborDifferenLevel() => GetEdgeMask() != TerrainIndexGenerator.kDirectionDirectNeighbourMask;

    /// <summary>Leaves corners out as the level says. They come column by column.</summary>
    public void GenerateLODMesh(int level, int edgeMask, out Vector3[] levelVertices, out Vector3[] levelNormals, out Vector2[] levelUvs, out int[] levelTriangles)
    {
        var detail = terrainConfig!.terrainLODConfig;
        levelTriangles = TerrainIndexGenerator.GetTriangles(edgeMask, detail.lodPatchSize[level]);
        TakeWholeMesh();
        levelVertices = Choose(vertices, level);
        levelNormals = Choose(normals, level);
        levelUvs = Choose(uvs, level);
    }

    T[] Choose<T>(ReadOnlySpan<T> whole, int level)
    {
        var detail = terrainConfig!.terrainLODConfig;
        var (segments, step, full) = (detail.lodSegments[level], detail.lodSteps[level], lodTerrainData!.segmentsW);
        if (whole.Length == 0)
            return [];
        var chosen = new T[(segments + 1) * (segments + 1)];
        for (var x = 0; x <= segments; x++)
            for (var z = 0; z <= segments; z++)
                chosen[x * (segments + 1) + z] = whole[step * (x + z * (full + 1))];
        return chosen;
    }

    /// <summary>In play nobody needed its corners so far.</summary>
    void TakeWholeMesh()
    {
        if (vertices.Length == 0 && mesh.Alive() is { } whole)
            (vertices, normals, uvs) = (whole.Positions.Items.ToArray(), whole.Normals.Items.ToArray(), whole.Uv.Items.ToArray());
    }

    public void UpdateLodMesh()
    {
        if (!enableLOD || mesh == null || terrainRenderer.Alive() is not { } renderer)
            return;
        FocusUpdateLod = false;
        var whole = _made = _made.Alive() ?? mesh;
        var mask = GetEdgeMask();
        var level = Math.Min(lodLevel, terrainConfig!.terrainLODConfig.lodSegments.Length - 1);
        var before = renderer.mesh;
        if (level == 0 && mask == TerrainIndexGenerator.kDirectionDirectNeighbourMask)
            renderer.mesh = whole;
        else
        {
            GenerateLODMesh(level, mask, out var corners, out var directions, out var places, out var indices);
            var shown = new Mesh { name = "Mesh Lod " + level };
            shown.Positions.Set(corners);
            shown.Uv.Set(places);
            shown.Uv2.Set(places);
            shown.SetTriangles(Array.ConvertAll(indices, static i => (uint)i));
            shown.Normals.Set(directions);
            shown.Colors.Set(Choose(whole.Colors.Items, level));
            renderer.mesh = shown;
        }
        if (before != whole)
            EngineObject.DestroyNow(before);
    }

    void DropLevels()
    {
        if (_made != null && terrainRenderer.Alive()?.mesh is { } shown && shown != _made)
            EngineObject.DestroyNow(shown);
        _made = null;
    }
}
