using System.Numerics;
using System.Text;
using System.Text.Json.Nodes;
using SkiaSharp;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>What the ground of a scene is made of: a picture with its relief for each layer, and one that tells where which lies.</summary>
static class SceneLayers
{
    static readonly string[] Kinds = ["grass", "earth", "sand", "rock"];
    /// <summary>How often each repeats along a tile. They differ, or the eye would find the pattern.</summary>
    static readonly float[] Repeats = [5, 6, 4, 3];

    public static void Make(Batch batch, SceneFiles files, SceneGround ground)
    {
        var (layers, fromAfar) = (new List<Splat>(), new List<Vector4[]>());
        foreach (var (i, kind) in Kinds.Index())
        {
            var key = Splat.KeyOfTexturePath($"{files.Id}_{kind}");
            var (picture, relief, small) = GroundPainter.Paint(kind, ground.ColorsOf(kind), files.Id + i);
            batch.Add(key + ".tga", nameof(Texture), picture);
            batch.Add(key + "_nmp.png", nameof(Texture), relief);
            layers.Add(new() { key = key, tilingOffset = new(Repeats[i], Repeats[i], 0, 0) });
            fromAfar.Add(small);
        }
        files.Config.baseSplat = layers[0];
        foreach (var (_, _, name, _) in files.Regions().SelectMany(files.TilesOf))
            files.TileOf(name).Layers.AddRange(layers);
        var shares = Blend(files.Config, ground);
        batch.Add($"Scenes/{files.Id}/Splatsmap.png", nameof(Texture), Write(shares, files.Config.splatsmapControlTextureSize, SKAlphaType.Unpremul));
        AddFarGround(batch, files, ground, shares, fromAfar);
    }

    static byte[] Write(SKColor[] pixels, int side, SKAlphaType alpha)
    {
        if (alpha == SKAlphaType.Unpremul)
            return TextureRecipe.ToPng(pixels, side);
        using var picture = new SKBitmap(new SKImageInfo(side, side, SKColorType.Rgba8888, alpha));
        picture.Pixels = pixels;
        using var data = picture.Encode(SKEncodedImageFormat.Jpeg, 88);
        return data.ToArray();
    }

    /// <summary>One coarse mesh for each region, and one picture for all of them.</summary>
    static void AddFarGround(Batch batch, SceneFiles files, SceneGround ground, SKColor[] shares, List<Vector4[]> layers)
    {
        var config = files.Config;
        var picture = $"Scenes/{files.Id}/Textures/CombinTerrain.jpg";
        batch.Add(picture, nameof(Texture), Write(FromAfar(config, shares, layers), FarSide(config), SKAlphaType.Opaque));
        foreach (var region in files.Regions())
        {
            var path = $"Scenes/{files.Id}/Prefabs/CombinTer/{region.X}_{region.Y}CombinTer";
            var half = (config.reginColumns - 1) / 2;
            SceneRecipe.AddDrawn(batch, path, ground.MakeFar(new Vector2(region.X, region.Y) * config.regionSize, config.regionSize), "#material", "", product =>
            {
                var material = new JsonObject
                {
                    ["shader"] = "Scene/TerrainCombine", ["keywords"] = new JsonArray("CUT_OUT"), ["textures"] = new JsonObject { ["_MainTex"] = product.Need(picture, batch.Files[0].Path) },
                    ["textureScales"] = new JsonObject { ["_MainTex"] = new JsonArray(1f / config.reginColumns, 1f / config.reginRows, (region.X + half) / (float)config.reginColumns, (region.Y + half) / (float)config.reginRows) },
                };
                product.Add("material", nameof(Material), Encoding.UTF8.GetBytes(material.ToJsonString()));
            });
        }
    }

    static int FarSide(TerrainConfig config) => config.reginColumns > 1 ? 2048 : 1024;

    /// <summary>The layers laid over each other as the shader of the ground does it, each pixel some decimetres wide.</summary>
    static SKColor[] FromAfar(TerrainConfig config, SKColor[] shares, List<Vector4[]> layers)
    {
        var (side, size, cell, rim) = (FarSide(config), config.splatsmapControlTextureSize, TerrainConfig.TILE_PIXEL + config.splatsmapControlTexturePadding * 2, config.splatsmapControlTexturePadding);
        var tiles = config.sceneWidth / config.tileSize;
        var pixels = new SKColor[side * side];
        Parallel.For(0, side, y =>
        {
            for (var x = 0; x < side; x++)
            {
                var at = new Vector2(x + .5f, y + .5f) / side * tiles;
                var (column, row) = ((int)at.X, (int)at.Y);
                var within = at - new Vector2(column, row);
                var share = Between(within * TerrainConfig.TILE_PIXEL + new Vector2(column * cell + rim - .5f, row * cell + rim - .5f), (u, v) =>
                {
                    var p = shares[(size - 1 - v) * size + u];
                    return new Vector4(p.Red, p.Green, p.Blue, p.Alpha) / 255;
                });
                var (grounds, high) = (new Vector4[4], new Vector4());
                for (var i = 0; i < 4; i++)
                {
                    const int small = GroundPainter.SmallSide;
                    var place = within * Repeats[i];
                    grounds[i] = layers[i][(small - 1 - (int)(place.Y % 1 * small)) * small + (int)(place.X % 1 * small)];
                    high[i] = share[i] * 1.6f + grounds[i].W * Math.Min(share[i] * 8, 1);
                }
                var top = Math.Max(Math.Max(high.X, high.Y), Math.Max(high.Z, high.W)) - .3f;
                high = Vector4.Max(high - new Vector4(top), Vector4.Zero);
                high /= Vector4.Dot(high, Vector4.One);
                var color = (grounds[0] * high.X + grounds[1] * high.Y + grounds[2] * high.Z + grounds[3] * high.W) * 255;
                pixels[(side - 1 - y) * side + x] = new((byte)color.X, (byte)color.Y, (byte)color.Z);
            }
        });
        return pixels;
    }

    static Vector4 Between(Vector2 at, Func<int, int, Vector4> pixel)
    {
        var (x, y) = ((int)at.X, (int)at.Y);
        var (u, v) = (at.X - x, at.Y - y);
        return Vector4.Lerp(Vector4.Lerp(pixel(x, y), pixel(x + 1, y), u), Vector4.Lerp(pixel(x, y + 1), pixel(x + 1, y + 1), u), v);
    }

    /// <summary>A cell for each tile, whose rim repeats what lies beside it, so that no tile reads of its neighbour's cell.</summary>
    static SKColor[] Blend(TerrainConfig config, SceneGround ground)
    {
        var (size, rim, tile) = (config.splatsmapControlTextureSize, config.splatsmapControlTexturePadding, config.tileSize);
        var cell = TerrainConfig.TILE_PIXEL + rim * 2;
        var pixels = new SKColor[size * size];
        Parallel.For(0, config.sceneHeight / tile * cell, y =>
        {
            for (var x = 0; x < config.sceneWidth / tile * cell; x++)
            {
                Vector2 At(int column, int row) => new(column / cell * tile + (column % cell - rim + .5f) / TerrainConfig.TILE_PIXEL * tile, row / cell * tile + (row % cell - rim + .5f) / TerrainConfig.TILE_PIXEL * tile);
                var shares = ground.SharesAt(At(x, y) - new Vector2(config.sceneWidth, config.sceneHeight) / 2) * 255;
                pixels[(size - 1 - y) * size + x] = new((byte)shares.X, (byte)shares.Y, (byte)shares.Z, (byte)shares.W);
            }
        });
        return pixels;
    }
}
