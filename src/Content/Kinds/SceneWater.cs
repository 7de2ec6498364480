using System.Text;
using System.Text.Json.Nodes;
using SkiaSharp;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>The surface of a lake, with a picture of how deep it is.</summary>
static class SceneWater
{
    const int Pixels = 128;
    const float DeepEnough = 2.2f, Shore = .2f; // the part of the picture's range for ground above the water

    /// <summary>Answers the path of its template.</summary>
    public static string Make(Batch batch, SceneGround ground, (Vector2 At, Vector2 Size) lake, string path)
    {
        var half = lake.Size * .95f; // the shore lies within
        var mesh = new Mesh();
        mesh.Positions.Set([new(-half.X, 0, -half.Y), new(-half.X, 0, half.Y), new(half.X, 0, half.Y), new(half.X, 0, -half.Y)]);
        mesh.Uv.Set([new(0, 0), new(0, 1), new(1, 1), new(1, 0)]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return Make(batch, ground, mesh, part => lake.At + half * (part * 2 - Vector2.One), path);
    }

    /// <summary>Where two surfaces meet, they lie over each other, and each place is drawn by one of them. Masks of the interface have the lower bits.</summary>
    static JsonObject Once()
    {
        const int ownBit = 128;
        return new()
        {
            ["_Stencil"] = ownBit, ["_StencilReadMask"] = ownBit, ["_StencilWriteMask"] = ownBit,
            ["_StencilComp"] = (int)Compare.NotEqual, ["_StencilOp"] = (int)StencilAction.Replace,
        };
    }

    /// <summary>A surface of any shape.</summary>
    /// <param name="placeOf">Where a point of its picture lies in the scene.</param>
    public static string Make(Batch batch, SceneGround ground, Mesh mesh, Func<Vector2, Vector2> placeOf, string path) =>
        SceneRecipe.AddDrawn(batch, path, mesh, "#material", "", product =>
        {
            product.Add("depth", nameof(Texture), Depth(ground, ground.WaterLevel, placeOf, Shore));
            var material = new JsonObject { ["shader"] = "Standard/Water", ["textures"] = new JsonObject { ["_DeepTex"] = product.Name + "#depth" }, ["floats"] = Once() };
            var (shallow, deep) = ground.WaterColors;
            material["vectors"] = new JsonObject { ["_ShallowColor"] = Numbers(shallow), ["_DeepColor"] = Numbers(deep) };
            if (ground.Mirrored is { } sky)
                material["vectors"]!["_horizonColor"] = Numbers(sky);
            if (ground.Glints is { } way)
                material["vectors"]!["_SunLightDir"] = new JsonArray(way.X, way.Y, way.Z, 0);
            (material["floats"]!["_WaterSpecStrength"], material["floats"]!["_WaveScale"], material["floats"]!["_Shore"]) = (ground.Glints is null ? .25f : .9f, .02f, Shore);
            product.Add("material", nameof(Material), Encoding.UTF8.GetBytes(material.ToJsonString()));
        }, new JsonObject { ["class"] = nameof(Client.WaterScript), ["waveSpeed"] = new JsonArray(.35f, .25f, -.3f, -.2f) });

    static JsonArray Numbers(Color color) => [color.R, color.G, color.B, 1];

    static byte[] Depth(SceneGround ground, float level, Func<Vector2, Vector2> placeOf, float shore)
    {
        using var depth = new SKBitmap(Pixels, Pixels);
        for (var y = 0; y < Pixels; y++)
            for (var x = 0; x < Pixels; x++)
            {
                var place = placeOf(new((x + .5f) / Pixels, 1 - (y + .5f) / Pixels));
                var deep = (byte)(Math.Clamp(float.Lerp(shore, 1, (level - ground.HeightAt(place.X, place.Y)) / DeepEnough), 0, 1) * 255);
                depth.SetPixel(x, y, new(deep, deep, deep));
            }
        return TextureRecipe.ToPng(depth);
    }

    /// <summary>Lays water over whole tiles: <c>sea</c> names the corners of an area, and a <c>height</c> where it isn't that of the lakes.</summary>
    public static void MakeSea(Batch batch, SceneFiles files, SceneGround ground, Element sea)
    {
        var (from, to, size) = (new Vector2(sea.Take("from", 2, [0, 0])), new Vector2(sea.Take("to", 2, [0, 0])), files.Config.tileSize);
        var height = sea.Take("height", ground.WaterLevel);
        var (low, high) = (Vector2.Min(from, to), Vector2.Max(from, to));
        foreach (var region in files.Regions())
            foreach (var (x, y, _, middle) in files.TilesOf(region))
            {
                if (Vector2.Clamp(middle, low, high) != middle)
                    continue;
                var path = $"Scenes/{files.Id}/{region.X}_{region.Y}/{x}_{y}Water";
                batch.Add(path + "Depth.png", nameof(Texture), Depth(ground, height, part => middle + (part - new Vector2(.5f)) * size, 0));
                batch.Add(path + ".bytes", nameof(TextAsset), Write(new() { height = height, depthMapPath = path + "Depth", waterVisibleDepth = DeepEnough }));
            }
    }

    /// <summary>As the game's <see cref="Client.WaterData"/> reads it.</summary>
    static byte[] Write(Client.WaterData water)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        to.Write(water.ambienceSamplerID);
        to.Write(water.height);
        foreach (var speed in (float[])[water.waveSpeed.X, water.waveSpeed.Y, water.waveSpeed.Z, water.waveSpeed.W, water.waveScale])
            to.Write(speed);
        foreach (var part in (float[])[water.horizonColor.R, water.horizonColor.G, water.horizonColor.B, water.horizonColor.A, water.waterVisibleDepth, water.waterDiffValue])
            to.Write(part);
        foreach (var path in (string[])[water.depthMapPath, water.colorControlPath, water.waterBumpMapPath])
            to.Write(path);
        return file.ToArray();
    }
}
