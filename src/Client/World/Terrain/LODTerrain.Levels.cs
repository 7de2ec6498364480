namespace Vela.Client;

public sealed partial class LODTerrain // its levels of detail, whose edges fit to coarser neighbours
{
    const int MostSpare = 64;

    /// <summary>Corners of one level and one set of edges: all tiles of a scene share them.</summary>
    static readonly Dictionary<(int Mask, int Side), uint[]> Triangles = [];
    /// <summary>Meshes of tiles that show their whole one again, for others to write into.</summary>
    static readonly Stack<Mesh> Spare = [];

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
        levelVertices = Chosen<Vector3>(vertices, level);
        levelNormals = Chosen<Vector3>(normals, level);
        levelUvs = Chosen<Vector2>(uvs, level);
    }

    /// <summary>In play nobody needed its corners so far.</summary>
    void TakeWholeMesh()
    {
        if (vertices.Length == 0 && mesh.Alive() is { } whole)
            (vertices, normals, uvs) = (whole.Positions.Items.ToArray(), whole.Normals.Items.ToArray(), whole.Uv.Items.ToArray());
    }

    T[] Chosen<T>(ReadOnlySpan<T> whole, int level) where T : unmanaged
    {
        var chosen = new MeshColumn<T>();
        Choose(whole, level, chosen);
        return chosen.Items.ToArray();
    }

    void Choose<T>(ReadOnlySpan<T> whole, int level, MeshColumn<T> into) where T : unmanaged
    {
        var detail = terrainConfig!.terrainLODConfig;
        var (segments, step, full) = (detail.lodSegments[level], detail.lodSteps[level], lodTerrainData!.segmentsW);
        var chosen = into.Write(whole.Length == 0 ? 0 : (segments + 1) * (segments + 1));
        for (var i = 0; i < chosen.Length; i++)
            chosen[i] = whole[step * (i / (segments + 1) + i % (segments + 1) * (full + 1))];
    }

    static uint[] TrianglesOf(int mask, int side)
    {
        if (!Triangles.TryGetValue((mask, side), out var corners))
            Triangles[(mask, side)] = corners = Array.ConvertAll(TerrainIndexGenerator.GetTriangles(mask, side), static i => (uint)i);
        return corners;
    }

    public void UpdateLodMesh()
    {
        if (!enableLOD || mesh == null || terrainRenderer.Alive() is not { } renderer)
            return;
        FocusUpdateLod = false;
        var whole = _made = _made.Alive() ?? mesh;
        var mask = GetEdgeMask();
        var level = Math.Min(lodLevel, terrainConfig!.terrainLODConfig.lodSegments.Length - 1);
        if (level == 0 && mask == TerrainIndexGenerator.kDirectionDirectNeighbourMask || whole.Positions.Items.Length != Corners * Corners) // of another shape it has no levels
        {
            GiveBack(renderer.mesh);
            renderer.mesh = whole;
            return;
        }
        var shown = renderer.mesh.Alive() is { } own && own != whole ? own : Spare.TryPop(out var spare) ? spare : new() { name = "Mesh Lod" };
        Choose(vertices.Length > 0 ? vertices : whole.Positions.Items, level, shown.Positions);
        Choose(vertices.Length > 0 ? normals : whole.Normals.Items, level, shown.Normals);
        Choose(vertices.Length > 0 ? uvs : whole.Uv.Items, level, shown.Uv);
        shown.Uv2.Set(shown.Uv.Items);
        Choose(whole.Colors.Items, level, shown.Colors);
        shown.SetTriangles(TrianglesOf(mask, terrainConfig.terrainLODConfig.lodPatchSize[level]));
        renderer.mesh = shown;
    }

    void GiveBack(Mesh? shown)
    {
        if (shown == null || shown == _made)
            return;
        if (Spare.Count < MostSpare)
            Spare.Push(shown);
        else
            EngineObject.DestroyNow(shown);
    }

    void DropLevels()
    {
        if (_made != null && terrainRenderer.Alive() is { } renderer)
        {
            GiveBack(renderer.mesh);
            renderer.mesh = null;
        }
        _made = null;
    }
}
