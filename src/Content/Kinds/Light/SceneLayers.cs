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
    /// <summary>A floor keeps its pattern, which is that of the details seen from close by.</summary>
    const float FloorRepeats = 5;

    public static void Make(Batch batch, SceneFiles files, SceneGround ground)
    {
        var (layers, pictures) = (new List<Splat>(), new List<byte[]>());
        foreach (var (i, kind) in Kinds.Index())
        {
            var key = Splat.KeyOfTexturePath($"{files.Id}_{kind}");
            var laid = kind switch { "rock" => null, "earth" => ground.Paving, _ => ground.Floor };
            var (picture, relief) = GroundPainter.Paint(laid ?? (ground.IsSnow ? kind switch { "grass" => "snow", "earth" => "trodden", _ => kind } : kind), ground.ColorsOf(kind), files.Id + i);
            batch.Add(key + ".tga", nameof(Texture), picture);
            batch.Add(key + "_nmp.png", nameof(Texture), relief);
            var repeats = laid is null ? Repeats[i] : FloorRepeats;
            layers.Add(new() { key = key, tilingOffset = new(repeats, repeats, 0, 0) });
            pictures.Add(picture);
        }
        files.Config.baseSplat = layers[0];
        foreach (var (_, _, name, _) in files.Regions().SelectMany(files.TilesOf))
            files.TileOf(name).Layers.AddRange(layers);
        var shares = Blend(files.Config, ground);
        var control = TextureRecipe.ToPng(shares, files.Config.splatsmapControlTextureSize);
        batch.Add($"Scenes/{files.Id}/Splatsmap.png", nameof(Texture), control);
        batch.Add(DetailOf(files), nameof(Texture), Details(pictures[0], pictures[1], pictures[3]));
        AddFarGround(batch, files, ground, FarPicture.Draw(files.Config, control, pictures, layers));
    }

    static string DetailOf(SceneFiles files) => $"Scenes/{files.Id}/Textures/GroundDetail.png";

    /// <summary>How light each place of three grounds is beside the whole of it, in red, green and blue.</summary>
    static byte[] Details(params byte[][] grounds)
    {
        const int side = 256;
        var pixels = new SKColor[side * side];
        var shades = Array.ConvertAll(grounds, static ground =>
        {
            using var whole = SKBitmap.Decode(ground);
            using var small = whole.Resize(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Unpremul), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            var light = Array.ConvertAll(small.Pixels, static p => p.Red * .3f + p.Green * .59f + p.Blue * .11f);
            var mean = light.Average();
            return Array.ConvertAll(light, l => (byte)Math.Clamp(l / mean * 127.5f, 0, 255));
        });
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = new(shades[0][i], shades[1][i], shades[2][i]);
        return TextureRecipe.ToPng(pixels, side);
    }

    /// <summary>One coarse mesh for each region, and one picture for all of them.</summary>
    static void AddFarGround(Batch batch, SceneFiles files, SceneGround ground, byte[] seen)
    {
        var config = files.Config;
        var picture = $"Scenes/{files.Id}/Textures/CombinTerrain.jpg";
        batch.Add(picture, nameof(Texture), seen);
        foreach (var region in files.Regions())
        {
            var path = $"Scenes/{files.Id}/Prefabs/CombinTer/{region.X}_{region.Y}CombinTer";
            var half = (config.reginColumns - 1) / 2;
            SceneRecipe.AddDrawn(batch, path, ground.MakeFar(new Vector2(region.X, region.Y) * config.regionSize, config.regionSize), "#material", "", product =>
            {
                var material = new JsonObject
                {
                    ["shader"] = "Scene/TerrainCombine", ["keywords"] = new JsonArray("CUT_OUT"), ["textures"] = new JsonObject { ["_MainTex"] = product.Need(picture, batch.Files[0].Path), ["_DetailTex"] = product.Need(DetailOf(files), batch.Files[0].Path) },
                    ["textureScales"] = new JsonObject { ["_MainTex"] = new JsonArray(1f / config.reginColumns, 1f / config.reginRows, (region.X + half) / (float)config.reginColumns, (region.Y + half) / (float)config.reginRows) },
                };
                product.Add("material", nameof(Material), Encoding.UTF8.GetBytes(material.ToJsonString()));
            });
        }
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
