/*
 * Changes heights, layer weights and grass counts around a point, by a square grid of strengths.
 * Load has to come first: it makes that grid from a picture and sets the size, and GetStrength
 * hands it to the painting methods. These read the ground, move its values by a step or towards a
 * target, and write them back; only stamping copies a block as it is. The tool decides what
 * PaintHeightmap does, while layers and grass have methods of their own. Undo is not kept here, so
 * a caller records the ground before it paints.
 */
using System.Runtime.InteropServices;

namespace Vela.Client;

public enum LODTerrainTool
{
    None = -1, PaintHeight, SetHeight, SmoothHeight, Slope, PaintTexture, CleanTexture, PaintDetail, CleanDetail, PlaceTree, TerrainSettings,
    /// <summary>
    /// TerrainToolCount is 10 and the tools behind it go on from 11, so it is no upper bound for
    /// them.
    /// </summary>
    TerrainToolCount, NavGridSurface, NavGridUserData, IroningHeight, HeightStamp,
}

/// <summary>Changes heights, layers and grass of the ground under a round or any other shape, once with each call.</summary>
public sealed partial class Brush : IDisposable
{
    /// <summary>
    /// Row by row, at iy * size + ix. Its length must fit size, so Load replaces both together.
    /// </summary>
    float[] strength = [1];
    Texture? m_Brush;
    TerrainData? terrainData;
    readonly List<int> _coveredTileKeys = [];

    /// <summary>Along a side, in metres.</summary>
    public int size { get; private set; } = 32;
    /// <summary>
    /// Multiplies the strength of each sample for heights and layers; for grass, a fifth of it is
    /// the count to reach.
    /// </summary>
    public float strengthen { get; set; } = 1;
    public LODTerrainTool tool { get; set; } = LODTerrainTool.PaintHeight;
    /// <summary>Towards which heights go, and weights of a layer.</summary>
    public float targetHeight { get; set; }
    /// <summary>
    /// The weight a painted layer goes to. For grass it scales how far one call moves the counts.
    /// </summary>
    public float targetAlpha { get; set; } = 1;
    /// <summary>The slope goes towards it.</summary>
    public Plane slopePlane { get; set; }
    public Vector3 stampHeightSrc { get; set; }
    public Vector3 stampHeightDest { get; set; }
    /// <summary>
    /// Read by coveredTiles and the preview only. The painting methods take their own position, so
    /// a caller has to keep the two equal.
    /// </summary>
    public Vector3 place { get; set; }
    public Texture? texture => m_Brush;

    /// <summary>Takes its shape from how opaque a picture is; false without one.</summary>
    public bool Load(Texture? brush, int newSize)
    {
        if (brush is null)
        {
            (strength, size, m_Brush) = ([1], 1, null);
            return false;
        }
        // Compares picture and size only: pixels changed within the same texture are not read
        // again.
        if (m_Brush == brush && size == newSize)
            return true;
        (m_Brush, size) = (brush, newSize);
        strength = new float[size * size];
        for (var i = 0; i < size; i++)
            for (var j = 0; j < size; j++)
                strength[i * size + j] = size <= 3 ? 1 : AlphaAt(brush, (j + .5f) / size, i / (float)size);
        return true;
    }

    static float AlphaAt(Texture picture, float u, float v)
    {
        // Pixel centres lie at halves, hence the .5: u = .5 in a picture 64 wide gives 31.5, an
        // even blend of columns 31 and 32. 1 - v turns the picture over, so v = 0 reads the last
        // row of pixels.
        var (x, y) = (Math.Clamp(u * picture.width - .5f, 0, picture.width - 1), Math.Clamp((1 - v) * picture.height - .5f, 0, picture.height - 1));
        var (column, row) = ((int)x, (int)y);
        float At(int c, int r) => picture.Pixels[(Math.Min(r, picture.height - 1) * picture.width + Math.Min(c, picture.width - 1)) * 4 + 3] / 255f;
        return float.Lerp(float.Lerp(At(column, row), At(column + 1, row), x - column), float.Lerp(At(column, row + 1), At(column + 1, row + 1), x - column), y - row);
    }

    /// <summary>
    /// As uint a negative index becomes huge, so one comparison covers both ends.
    /// </summary>
    public float GetStrength(int ix, int iy) => (uint)ix < (uint)size && (uint)iy < (uint)size ? strength[iy * size + ix] : 0;

    /// <summary>The keys of the tiles under it.</summary>
    public List<int> coveredTiles
    {
        get
        {
            // The same list is filled again at each read; a caller that wants to keep the keys has
            // to copy them.
            _coveredTileKeys.Clear();
            if (GameScene.mainScene is not { } scene)
                return _coveredTileKeys;
            // Probes are at most a tile apart, so no tile between them is missed, and Math.Min
            // puts the last one right on the rim: size 100 with tiles of 64 probes -50, 14 and 50.
            var (half, step) = (size / 2f, Math.Min(scene.terrainConfig.tileSize, size));
            for (var z = -half; ; z = Math.Min(z + step, half))
            {
                for (var x = -half; ; x = Math.Min(x + step, half))
                {
                    if (scene.GetTileAt(place + new Vector3(x, 0, z)) is { } tile && !_coveredTileKeys.Contains(tile.key))
                        _coveredTileKeys.Add(tile.key);
                    if (x >= half)
                        break;
                }
                if (z >= half)
                    break;
            }
            return _coveredTileKeys;
        }
    }

    // Heights

    /// <param name="dir">How much, and whether up or down.</param>
    public void PaintHeightmap(TerrainData heights, Vector3 at, float dir)
    {
        if (tool == LODTerrainTool.HeightStamp)
        {
            StampHeightmap(heights, stampHeightSrc, stampHeightDest, at);
            return;
        }
        // Smooth reads its neighbours from here, so this must be set before ApplyBrush runs.
        terrainData = heights;
        var (half, toWorld) = (size / 2, heights.heightmapResolution / 2);
        var middle = heights.WorldPostionToIndex(at);
        var (left, bottom) = ((int)middle.X - half, (int)middle.Y - half);
        if (heights.GetHeights(left, bottom, size, size) is not { } block)
            return;
        for (var z = 0; z < size; z++)
            for (var x = 0; x < size; x++)
                block[z, x] = Whole(tool == LODTerrainTool.Slope
                    ? float.Lerp(block[z, x], HeightOfSlope(left + x - toWorld, bottom + z - toWorld) ?? block[z, x], GetStrength(x, z))
                    : ApplyBrush(block[z, x], GetStrength(x, z) * dir * strengthen, left + x, bottom + z));
        // Written after the loop, so that Smooth does not meet heights this call has already
        // changed.
        heights.SetHeights(left, bottom, block);
    }

    /// <summary>
    /// Solves the plane's equation for Y. An upright plane gives no finite height and yields null,
    /// as does one below -100; the caller then keeps the old height.
    /// </summary>
    float? HeightOfSlope(float x, float z)
    {
        const float lowest = -100;
        var height = -(slopePlane.D + slopePlane.Normal.X * x + slopePlane.Normal.Z * z) / slopePlane.Normal.Y;
        return height >= lowest && float.IsFinite(height) ? height : null;
    }

    /// <summary>Heights are kept in tenths, rounded down: without this, each stroke would lower the ground a little.</summary>
    static float Whole(float height) => MathF.Round(height * 10) / 10 + .001f;

    public float ApplyBrush(float height, float brushStrength, int x, int y) => tool switch
    {
        LODTerrainTool.PaintHeight => height + brushStrength,
        LODTerrainTool.SetHeight or LODTerrainTool.IroningHeight => Towards(height, brushStrength, targetHeight),
        LODTerrainTool.SmoothHeight => float.Lerp(height, Smooth(x, y), brushStrength),
        _ => height,
    };

    /// <summary>
    /// Stops at the target: from 3 towards 5 by 3 gives 5. The step must not be negative, or the
    /// value moves away.
    /// </summary>
    static float Towards(float value, float step, float target) => value < target ? Math.Min(value + step, target) : Math.Max(value - step, target);

    /// <summary>The mean of a sample and those around it.</summary>
    public float Smooth(int x, int y)
    {
        // Weights are 1 for the middle, 4 for the sides and 4 * .75 for the corners, 8 together.
        var sum = 0f;
        for (var dz = -1; dz <= 1; dz++)
            for (var dx = -1; dx <= 1; dx++)
                sum += terrainData!.GetHeight(x + dx, y + dz) * (dx != 0 && dz != 0 ? .75f : 1);
        return sum / 8;
    }

    /// <summary>Copies heights from beside: the source goes with the brush, as far from it as the two anchors are.</summary>
    public void StampHeightmap(TerrainData heights, Vector3 source, Vector3 destination, Vector3 at)
    {
        // With anchors at 10 and 30 and the brush at 35, the source becomes 15.
        source -= destination - at;
        var half = new Vector3(size / 2, 0, size / 2);
        var (low, high) = (heights.WorldPostionToIndex(source - half), heights.WorldPostionToIndex(source + half));
        var aside = heights.WorldPostionToIndex(at) - heights.WorldPostionToIndex(source);
        if (high.X > low.X && high.Y > low.Y && heights.GetHeights((int)low.X, (int)low.Y, (int)(high.X - low.X), (int)(high.Y - low.Y)) is { } block)
            heights.SetHeights((int)(low.X + aside.X), (int)(low.Y + aside.Y), block);
    }

    // Layers

    /// <summary>Paints a layer on one tile.</summary>
    /// <param name="insertIndex">The slot that it takes where all are in use; -1 for none.</param>
    public void PaintSplatsmap(LODTerrain terrain, Vector3 at, Splat splat, int insertIndex)
    {
        if (terrain.lodTerrainData is not { } data || terrain.tile is not { scene.terrainData: { } ground } tile)
            return;
        var layer = Array.FindIndex(data.splats, known => known is null || known.key == splat.key);
        if (layer < 0)
        {
            // Only the slot changes hands. The weights stay, so the new layer shows where the old
            // one did until a further call paints it.
            if (insertIndex >= 0)
                data.splats[Math.Min(insertIndex, data.splats.Length - 1)] = splat;
            return;
        }
        data.splats[layer] = splat;
        var corner = at - new Vector3(size, 0, size) / 2;
        var painted = new HashSet<(int, int)>(); // a pixel is as wide as a metre, and must not be painted twice
        for (var iy = 0; iy < size; iy++)
            for (var ix = 0; ix < size; ix++)
            {
                // Points beyond this tile are left to the call for their own tile. The upper
                // bounds are exclusive, so a point on a shared edge is painted once. painted.Add
                // stands last, to mark only pixels that are really painted.
                var point = corner + new Vector3(ix, 0, iy);
                if (point.X < tile.bounds.Min.X || point.Z < tile.bounds.Min.Z || point.X >= tile.bounds.Max.X || point.Z >= tile.bounds.Max.Z ||
                    !ground.GetSplatsmapTexurePixelIndex(point, out var x, out var y, out var color) || !painted.Add((x, y)))
                    continue;
                var shares = (Vector4)color;
                shares[layer] = ApplyBrush(shares[layer], GetStrength(ix, iy) * strengthen);
                ground.SetSplatsmapPixel(x, y, Normalize(layer, shares, data.splats.Length));
            }
        ground.ApplySplats();
    }

    public float ApplyBrush(float value, float brushStrength) => Towards(value, brushStrength, targetAlpha);

    /// <summary>Has the other layers make room, so that all together are 1.</summary>
    public static Color Normalize(int splatIndex, Color color, int splatCount)
    {
        Span<float> shares = [color.R, color.G, color.B, color.A];
        // Channels beyond the layers in use stay as they are.
        MakeRoom(splatIndex, shares[..Math.Min(splatCount, 4)]);
        return new(shares[0], shares[1], shares[2], shares[3]);
    }

    /// <summary>The same for a map of shares along z, x and the layers.</summary>
    public static void Normalize(int x, int y, int splatIndex, float[,,] alphamap) =>
        MakeRoom(splatIndex, MemoryMarshal.CreateSpan(ref alphamap[y, x, 0], alphamap.GetLength(2)));

    /// <summary>
    /// Scales the others to fill what the kept share leaves: .6, .3, .2 with the first kept becomes
    /// .6, .24, .16. If the others have next to nothing, they become 0 and the kept one 1, which
    /// avoids dividing by almost zero; a layer that is alone thus cannot be lowered.
    /// </summary>
    static void MakeRoom(int kept, Span<float> shares)
    {
        const float least = .01f;
        var others = -shares[kept];
        foreach (var share in shares)
            others += share;
        for (var i = 0; i < shares.Length; i++)
            if (i != kept)
                shares[i] = others > least ? shares[i] * (1 - shares[kept]) / others : 0;
        if (others <= least)
            shares[kept] = 1;
    }

    // Grass

    public void PaintDetail(DetailDataBase? database, Vector3 at, int detailIndex, bool erase)
    {
        if (database is null || GameScene.mainScene?.terrainConfig is not { } config || detailIndex >= database.m_DetailPrototypes.Count)
            return;
        var (side, metres) = (database.GetResolution(), new Vector2(config.sceneWidth, config.sceneHeight));
        // The ground is centred on the origin: at 256 of 1024 metres with 512 cells a side, the
        // cell is 384.
        var (middleX, middleZ) = ((int)((at.X / metres.X + .5f) * side), (int)((at.Z / metres.Y + .5f) * side));
        var (halfX, halfZ) = (side / config.sceneWidth * (size / 2), side / config.sceneHeight * (size / 2));
        // Cut off at the border: middle 2 with half 16 starts at 0 and is 18 wide.
        var (fromX, fromZ) = (Math.Clamp(middleX - halfX, 0, side - 1), Math.Clamp(middleZ - halfZ, 0, side - 1));
        var (width, height) = (Math.Clamp(middleX + halfX, 0, side) - fromX, Math.Clamp(middleZ + halfZ, 0, side) - fromZ);
        if (width <= 0 || height <= 0)
            return;
        if (database.GetLayer(fromX, fromZ, width, height, detailIndex) is not { } counts)
            return;
        var target = erase ? 0 : strengthen / 5;
        // Random rounding: 2.3 becomes 3 in about three of ten cases, else 2, so weak strokes
        // still add up instead of being rounded away. size * x / width leads from a cell back to a
        // sample of the brush.
        for (var x = 0; x < width; x++)
            for (var z = 0; z < height; z++)
                counts[x, z] = Math.Clamp((int)MathF.Round(float.Lerp(counts[x, z], target, targetAlpha * GetStrength(size * x / width, size * z / height)) - .5f + Chance.Range(0f, 1f)), 0, 15);
        database.SetLayer(fromX, fromZ, width, height, detailIndex, counts);
    }
}
