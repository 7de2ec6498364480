namespace Vela.Client;

public sealed partial class DetailDataBase // the mesh of a patch
{
    /// <summary>The most corners that a mesh may have: what is denser is thinned out evenly.</summary>
    public const int kClampedVertexCount = 50000;
    const int QuadCorners = 4, QuadIndices = 6;
    const float Spread = .5f, Below = .02f;
    const int FirstAlike = 6; // numbers of neighbouring seeds: grass would stand in rows

    /// <summary>Spreads parts of a whole evenly over eight by eight samples.</summary>
    public static readonly float[] kDitherTable =
    [
        1, 49, 13, 61, 4, 52, 16, 64, 33, 17, 45, 29, 36, 20, 48, 32, 9, 57, 5, 53, 12, 60, 8, 56, 41, 25, 37, 21, 44, 28, 40, 24,
        3, 51, 15, 63, 2, 50, 14, 62, 35, 19, 47, 31, 34, 18, 46, 30, 11, 59, 7, 55, 10, 58, 6, 54, 43, 27, 39, 23, 42, 26, 38, 22,
    ];

    readonly Rand m_Random = new(0);

    /// <summary>
    /// The grass of a patch that stands in one way; none where nothing of it grows. All corners of a tuft lie at its foot, and
    /// the tangent says where each goes: to the side, up, how much it moves, and where in the wave it begins. It looks alike
    /// however often it is made.
    /// </summary>
    /// <param name="size">Of the scene.</param>
    /// <param name="density">The share of it that grows.</param>
    /// <param name="into">A mesh to be written anew.</param>
    public Mesh? BuildMesh(int patchX, int patchY, Vector3 size, int lightmapIndex, DetailRenderMode renderMode, float density, Mesh? into = null)
    {
        var patch = GetPatch(patchX, patchY);
        var tufts = CountTufts(patch, renderMode, density);
        if (tufts > kClampedVertexCount / QuadCorners)
        {
            density *= (float)kClampedVertexCount / QuadCorners / tufts;
            tufts = Math.Min(CountTufts(patch, renderMode, density), kClampedVertexCount / QuadCorners);
        }
        if (tufts == 0)
            return null;
        var mesh = into.Alive() ?? new() { name = "Grass" };
        GenerateMesh(mesh, patch, patchX, patchY, size, renderMode, density, tufts);
        return mesh;
    }

    /// <summary>The kind of a layer, when it is drawn in this way.</summary>
    KDetailPrototype? KindOf(DetailPatch patch, int layer, DetailRenderMode renderMode) =>
        (uint)patch.layerIndices[layer] < (uint)m_DetailPrototypes.Count && m_DetailPrototypes[patch.layerIndices[layer]] is { IsQuad: true } kind &&
        kind.renderMode == renderMode && renderMode < DetailRenderMode.kDetailMeshLit ? kind : null;

    /// <summary>How many tufts of one layer stand at a sample.</summary>
    int Tufts(ushort[] counts, int layer, int x, int z, float density)
    {
        var count = counts[GetIndex(x, z)] >> 4 * layer & 15;
        return count == 0 ? 0 : (int)(count * density + (kDitherTable[(x & 7) * 8 + (z & 7)] - .5f) / 64);
    }

    int CountTufts(DetailPatch patch, DetailRenderMode renderMode, float density)
    {
        if (patch.IsEmpty() || density <= 0)
            return 0;
        var (sum, counts) = (0, patch.numberOfObjects);
        for (var layer = 0; layer < patch.layerIndices.Count; layer++)
            if (KindOf(patch, layer, renderMode) is not null)
                for (var z = 0; z < m_PatchSamples; z++)
                    for (var x = 0; x < m_PatchSamples; x++)
                        sum += Tufts(counts, layer, x, z, density);
        return sum;
    }

    void GenerateMesh(Mesh mesh, DetailPatch patch, int patchX, int patchY, Vector3 size, DetailRenderMode renderMode, float density, int tufts)
    {
        mesh.Clear();
        var corners = tufts * QuadCorners;
        var to = new Columns
        {
            Positions = mesh.Positions.Write(corners), Normals = mesh.Normals.Write(corners), Tangents = mesh.Tangents.Write(corners),
            Colors = mesh.Colors.Write(corners), Uv = mesh.Uv.Write(corners), Uv2 = mesh.Uv2.Write(corners), Triangles = mesh.WriteTriangles(tufts * QuadIndices),
        };
        var (counts, widest, highest) = (patch.numberOfObjects, 0f, 0f);
        for (var layer = 0; layer < patch.layerIndices.Count; layer++)
        {
            if (KindOf(patch, layer, renderMode) is not { } kind)
                continue;
            for (var z = 0; z < m_PatchSamples; z++)
                for (var x = 0; x < m_PatchSamples; x++)
                {
                    var count = Math.Min(Tufts(counts, layer, x, z, density), tufts - to.Count);
                    if (count == 0)
                        continue;
                    m_Random.SetSeed((uint)((patchX * m_PatchCount + patchY) * 1013 + z * m_PatchSamples + x));
                    for (var i = 0; i < FirstAlike; i++)
                        m_Random.Get();
                    var share = new Vector2(patchX + (float)x / m_PatchSamples, patchY + (float)z / m_PatchSamples) / m_PatchCount;
                    var low = new Vector3(size.X * share.X, 0, size.Z * share.Y);
                    for (; count > 0; count--)
                    {
                        var aside = new Vector2(m_Random.GetFloat(), m_Random.GetFloat());
                        if (density < 1) // first every other sample is thinned out: what stays spreads into its room, or it would stand in rows
                            aside = aside * 2 - new Vector2(Spread);
                        var foot = low + new Vector3(aside.X, 0, aside.Y) * Spread;
                        foot.Y = GroundAt(patch, x + aside.X, z + aside.Y, foot) - Below;
                        AddTuft(ref to, kind, foot, share, ref widest, ref highest);
                    }
                }
        }
        Widen(mesh, widest, highest);
    }

    /// <summary>Between the heights of a sample and its neighbours: on a slope tufts would hang in the air, or sink.</summary>
    static float GroundAt(DetailPatch patch, float x, float z, Vector3 place)
    {
        if (!patch.HasHeights)
            return GameScene.mainScene?.terrainData?.GetHeight((int)MathF.Round(place.X), (int)MathF.Round(place.Z)) ?? 0;
        var (left, low) = (MathF.Floor(x), MathF.Floor(z));
        float Row(float row) => float.Lerp(patch.GetHeight(left, row), patch.GetHeight(left + 1, row), x - left);
        return float.Lerp(Row(low), Row(low + 1), z - low);
    }

    /// <summary>The columns of a mesh while they are written.</summary>
    ref struct Columns
    {
        public Span<Vector3> Positions, Normals;
        public Span<Vector4> Tangents;
        public Span<uint> Colors, Triangles;
        public Span<Vector2> Uv, Uv2;
        /// <summary>Tufts so far.</summary>
        public int Count;
    }

    void AddTuft(ref Columns to, KDetailPrototype kind, Vector3 foot, Vector2 share, ref float widest, ref float highest)
    {
        var color = Color.Lerp(kind.dryColor, kind.healthyColor, PerlinNoise.NoiseNormalized(kind.noiseSpread * foot.X, kind.noiseSpread * foot.Z));
        var half = float.Lerp(kind.minWidth, kind.maxWidth, m_Random.GetFloat()) / 2;
        var high = float.Lerp(kind.minHeight, kind.maxHeight, m_Random.GetFloat());
        var wave = m_Random.GetFloat() * 255;
        (widest, highest) = (Math.Max(widest, half), Math.Max(highest, high));
        var first = to.Count * QuadCorners;
        for (var i = 0; i < QuadCorners; i++)
        {
            to.Positions[first + i] = foot;
            to.Normals[first + i] = Vector3.UnitY;
            to.Colors[first + i] = (kind.colors![i] * color).Packed;
            to.Uv[first + i] = kind.uvs![i];
            to.Uv2[first + i] = share;
        }
        (to.Tangents[first], to.Tangents[first + 1]) = (new(-half, 0, 0, 0), new(-half, high, 1, wave));
        (to.Tangents[first + 2], to.Tangents[first + 3]) = (new(half, high, 1, wave), new(half, 0, 0, 0));
        for (var i = 0; i < QuadIndices; i++)
            to.Triangles[to.Count * QuadIndices + i] = (uint)first + kind.triangles![i];
        to.Count++;
    }

    /// <summary>The shader draws the tufts around their feet.</summary>
    static void Widen(Mesh mesh, float widest, float highest)
    {
        var feet = mesh.bounds;
        var side = Math.Max(widest, highest);
        mesh.bounds = new(feet.Min - new Vector3(side, 0, side), feet.Max + new Vector3(side, highest, side));
    }
}
