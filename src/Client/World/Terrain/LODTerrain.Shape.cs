/*
 * Samples the scene's height map into a tile's corners, derives their normals, and keeps a
 * separate store of normals by position. BuildGeometry fills the vertices first, then
 * RecalculatNormals runs CalculateNormal for each corner, which looks around through
 * GetNearbyVertice and, past a border, into the linked neighbour tiles. Border normals thus follow
 * what the neighbours hold at that moment; a later change there doesn't reach them. The store of
 * side normals is static, so tiles share it until ClearSideNormals.
 */
using System.Globalization;

namespace Vela.Client;

public sealed partial class LODTerrain // its shape, out of the heights of the scene
{
    /// <summary>Normals on the edges of tiles, by their place.</summary>
    static readonly Dictionary<string, Vector3> sideNormals = [];

    /// <summary>Takes the scene's heights at full detail.</summary>
    public void BuildGeometry()
    {
        if (lodTerrainData is not { } data || GameScene.mainScene?.terrainData is not { } heights)
            return;
        mesh = mesh.Alive() ?? new();
        // Must run before vertices is replaced: it copies only while vertices is empty, and so
        // saves the uvs of a mesh made beforehand.
        TakeWholeMesh(); // the rest of it stays
        var (w, h) = (data.segmentsW, data.segmentsH);
        var config = data.terrainConfig;
        var place = transform.position;
        // A fresh array, since the old one may be the flat corners that other tiles share.
        vertices = new Vector3[(w + 1) * (h + 1)];
        for (var i = 0; i <= h; i++)
            for (var j = 0; j <= w; j++)
            {
                var (x, z) = (((float)j / w - .5f) * data.size.X, ((float)i / h - .5f) * data.size.Z);
                // With 512 samples over a width of 256, a world x of -128 gives column 0 and 128
                // gives 512. Tiles that meet at a border read the same sample there, so no gap
                // opens.
                var column = (int)MathF.Round(heights.heightmapResolution / (float)config.sceneWidth * (config.sceneWidth * .5f + x + place.X));
                var row = (int)MathF.Round(heights.heightmapResolution / (float)config.sceneHeight * (config.sceneHeight * .5f + z + place.Z));
                vertices[i * (w + 1) + j] = new(x, heights.GetHeight(column, row), z);
            }
        RecalculatNormals();
        mesh.Positions.Set(vertices);
        mesh.Normals.Set(normals);
        if (sceneObject.Get<MeshCollider>().Alive() is { } solid)
            solid.mesh = mesh; // its new shape
    }

    public void RecalculatNormals()
    {
        var (w, h) = (lodTerrainData!.segmentsW, lodTerrainData.segmentsH);
        normals = new Vector3[(w + 1) * (h + 1)];
        for (var iz = 0; iz <= h; iz++)
            for (var ix = 0; ix <= w; ix++)
                normals[iz * (w + 1) + ix] = CalculateNormal(ix, iz);
    }

    public Vector3 GetVertice(int segmentWIndex, int segmentHIndex, bool worldSpace) =>
        vertices[segmentWIndex + segmentHIndex * (lodTerrainData!.segmentsW + 1)] + (worldSpace ? transform.position : default);

    /// <summary>The next corner into a direction, which may lie on another tile; false where there is none.</summary>
    public bool GetNearbyVertice(int segmentWIndex, int segmentHIndex, Vector2 dir, out Vector3 value, bool worldSpace)
    {
        value = default;
        var (w, h) = (lodTerrainData!.segmentsW, lodTerrainData.segmentsH);
        // Border corners exist on both tiles, so a step across skips the twin: with w = 16, column
        // -1 becomes 15 on the left tile, not 16. This takes steps of one and neighbours with
        // equal segments.
        var (column, side, owner) = (segmentWIndex + (int)dir.X, 0, this);
        if (column < 0)
            (column, side, owner) = (w - 1, -1, left);
        else if (column > w)
            (column, side, owner) = (1, 1, right);
        // A diagonal needs the side tile too: without left, bot_left is not asked.
        if (owner is null)
            return false;
        var row = segmentHIndex + (int)dir.Y;
        if (row < 0)
            (row, owner) = (h - 1, bot == null ? null : side switch { < 0 => bot_left, 0 => bot, _ => bot_right });
        else if (row > h)
            (row, owner) = (1, top == null ? null : side switch { < 0 => top_left, 0 => top, _ => top_right });
        if (owner is null || owner.vertices.Length == 0)
            return false;
        value = owner.GetVertice(column, row, worldSpace);
        return true;
    }

    /// <summary>Across the corner's six neighbours; where one is missing it counts as flat.</summary>
    public Vector3 CalculateNormal(int ix, int iz)
    {
        // World space, because each tile's corners lie around its own middle.
        var middle = GetVertice(ix, iz, worldSpace: true);
        Vector3 To(int x, int z) => GetNearbyVertice(ix, iz, new(x, z), out var value, worldSpace: true) ? value - middle : default;
        var (e0, e1, e2, e3, e4, e5) = (To(-1, -1), To(0, -1), To(-1, 0), To(1, 0), To(0, 1), To(1, 1));
        var sum = Vector3.UnitY + Vector3.Cross(e0, e1) + Vector3.Cross(e1, e2) + Vector3.Cross(e3, e5) + Vector3.Cross(e5, e4) +
            Vector3.Cross(e4, e2) + Vector3.Cross(e2, e0) + Vector3.Cross(e0, e1);
        // On level ground with corners 2 apart the sum has Y = -19; the minus turns it upward.
        return -Vector3.Normalize(sum);
    }

    /// <summary>Another estimate, out of the heights of all eight neighbours.</summary>
    public Vector3 CalculateNormal2(int ix, int iz)
    {
        var own = GetVertice(ix, iz, worldSpace: false).Y;
        float Height(int x, int z) => GetNearbyVertice(ix, iz, new(x, z), out var value, worldSpace: false) ? value.Y : own;
        var (gx, gz) = (0f, 0f);
        for (var i = -1; i <= 1; i++)
            for (var j = -1; j <= 1; j += 2)
                (gx, gz) = (gx + (2 - Math.Abs(i)) * j * Height(j, i), gz + (2 - Math.Abs(i)) * j * Height(i, j));
        // A rise of 1 per column gives gx = (1 + 2 + 1) * 2 = 8, hence a slant of 45 degrees.
        return Vector3.Normalize(new(-gx, 8, -gz));
    }

    /// <summary>
    /// Invariant, so that the key is the same under any culture. Places match only when their
    /// floats print alike.
    /// </summary>
    static string SideKey(float x, float z) => string.Create(CultureInfo.InvariantCulture, $"{x}_{z}");

    public static void ClearSideNormals() => sideNormals.Clear();
    public static bool HasSideNormal(float x, float z) => sideNormals.ContainsKey(SideKey(x, z));
    /// <summary>The first one for a place stays.</summary>
    public static void AddSideNormal(float x, float z, Vector3 normal) => sideNormals.TryAdd(SideKey(x, z), normal);
    /// <summary>
    /// An unknown place gives the zero vector; HasSideNormal tells the difference.
    /// </summary>
    public static Vector3 GetSideNormal(float x, float z) => sideNormals.GetValueOrDefault(SideKey(x, z));
}
