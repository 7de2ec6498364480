using System.Numerics;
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
            using var depth = new SKBitmap(Pixels, Pixels);
            for (var y = 0; y < Pixels; y++)
                for (var x = 0; x < Pixels; x++)
                {
                    var place = placeOf(new((x + .5f) / Pixels, 1 - (y + .5f) / Pixels));
                    var deep = (byte)(Math.Clamp(float.Lerp(Shore, 1, (ground.WaterLevel - ground.HeightAt(place.X, place.Y)) / DeepEnough), 0, 1) * 255);
                    depth.SetPixel(x, y, new(deep, deep, deep));
                }
            product.Add("depth", nameof(Texture), TextureRecipe.ToPng(depth));
            var material = new JsonObject { ["shader"] = "Standard/Water", ["textures"] = new JsonObject { ["_DeepTex"] = product.Name + "#depth" }, ["floats"] = Once() };
            (material["floats"]!["_WaterSpecStrength"], material["floats"]!["_WaveScale"], material["floats"]!["_Shore"]) = (.25f, .02f, Shore);
            product.Add("material", nameof(Material), Encoding.UTF8.GetBytes(material.ToJsonString()));
        }, new JsonObject { ["class"] = nameof(Client.WaterScript), ["waveSpeed"] = new JsonArray(.35f, .25f, -.3f, -.2f) });
}
