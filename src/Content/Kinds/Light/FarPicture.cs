/*
 * Draws the ground of a scene tile by tile with one flat material and pastes the tiles into a
 * square picture, handed back as JPEG bytes. All of Draw runs as a single job on the thread of
 * HiddenDrawing, so no other Draw changes the static settings of TerrainBake halfway, and the
 * caller waits for the bytes. Between tiles only the part of the control picture that the material
 * reads is moved.
 */
using SkiaSharp;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>All ground of a scene in one picture: what is seen of it far away, and all of it at the lowest quality.</summary>
static class FarPicture
{
    const int MostOfTile = 300, Side = 2048, Quality = 88;

    /// <param name="control">Which layer lies where.</param>
    public static byte[] Draw(TerrainConfig config, byte[] control, List<byte[]> pictures, List<Splat> layers) => HiddenDrawing.Do(() =>
    {
        var tiles = config.sceneWidth / config.tileSize;
        TerrainBake.Init();
        // Side bounds the whole and MostOfTile each tile: 4 tiles across get 300 pixels each and
        // make 1200, 10 get 204 and make 2040.
        TerrainBake.size = Math.Min(Side / tiles, MostOfTile);
        TerrainBake.mapsCount = 1;
        var terrain = LODTerrain.CreateTerrainGameObject(new(config));
        terrain.BuildMaterial();
        var material = terrain.matrial!;
        material.shader = "Scene/TerrainFlat";
        var used = new List<Texture> { Texture.FromFile(control)! };
        material.SetTexture("_Control", used[0]);
        foreach (var (i, layer) in layers.Index())
        {
            var picture = Texture.FromFile(pictures[i])!;
            (picture.Repeat, picture.Filter) = (true, TextureFilter.Smooth);
            used.Add(picture);
            material.SetTexture("_Splat" + i, picture);
            material.SetVector($"_Splat{i}_ST", new(layer.tilingOffset.X, layer.tilingOffset.Y, 0, 0));
        }
        using var whole = new SKBitmap(new SKImageInfo(tiles * TerrainBake.size, tiles * TerrainBake.size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        for (var row = 0; row < tiles; row++)
            for (var column = 0; column < tiles; column++)
            {
                var (size, rim) = ((float)config.splatsmapControlTextureSize, config.splatsmapControlTexturePadding);
                var cell = TerrainConfig.TILE_PIXEL + rim * 2;
                // Scale and offset pick the cell of this tile without its rim.
                material.SetVector("_Control_ST", new(TerrainConfig.TILE_PIXEL / size, TerrainConfig.TILE_PIXEL / size, (column * cell + rim) / size, (row * cell + rim) / size));
                var index = TerrainBake.Bake(terrain, TerrainBake.size);
                var drawn = TerrainBake.GetMap(index).Read();
                TerrainBake.Cancel(index);
                // Tiles count from the bottom, rows of a bitmap from the top: of 4, row 0 goes to
                // 3.
                Put(drawn, whole, column, tiles - 1 - row);
                EngineObject.DestroyNow(drawn);
            }
        // Every tile is drawn with these, so they can go only after the last.
        foreach (var texture in used)
            EngineObject.DestroyNow(texture);
        EngineObject.DestroyNow(terrain.sceneObject);
        TerrainBake.Init();
        using var data = whole.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return data.ToArray();
    });

    static void Put(Texture tile, SKBitmap whole, int column, int row)
    {
        const int pixel = 4;
        var to = whole.GetPixelSpan();
        // Goes row by row, as a row of the tile is only a part of one in the whole: at 256 pixels
        // a tile, column 2 starts 2048 bytes in.
        for (var y = 0; y < tile.height; y++)
            tile.Pixels.AsSpan(y * tile.width * pixel, tile.width * pixel).CopyTo(to[((row * tile.height + y) * whole.RowBytes + column * tile.width * pixel)..]);
    }
}
