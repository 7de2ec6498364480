using System.Text.Json;
using System.Text.Json.Nodes;
using SkiaSharp;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Sprites of the interface, drawn in XML. All files "sprites/common.xml" make the atlas of the sprites whose names begin
/// with "common_"; what shows a sprite gives only its name. Those that hang over heads in the world lie in "sprites/HUD.xml",
/// whatever they are called: "HUD:flag". <c>material</c> on the first element draws the atlas in a way of its own.
/// </summary>
public sealed class AtlasRecipe : Recipe
{
    /// <summary>Sprites are drawn finer than layouts count, for windows larger than those are made for.</summary>
    const int Density = 2;
    const int SheetSize = 1024, Gap = 2;

    public override string Folder => "sprites";
    public override bool UsesAssets => true;
    public override string GroupOf(SourceFile file) => Path.GetFileNameWithoutExtension(file.Path);

    /// <summary>Where a sprite lies, by its name.</summary>
    public static string PathOf(string sprite) =>
        sprite.Split(':') is [var atlas, var name] ? PathOf(atlas, name) : PathOf(sprite.Split('_')[0], sprite);

    static string PathOf(string atlas, string name) => $"UI/Atlas/{atlas}Atlas.prefab#{name}";

    sealed record Picture(string Name, SKBitmap Bitmap, float[] Border)
    {
        public readonly int Width = Bitmap.Width, Height = Bitmap.Height;
        public int Sheet;
        public SKPointI At;
    }

    /// <summary>A head and what it stands on, made of the bodies that models are made of: it lies before all that is drawn.</summary>
    const string Bust = "bust";

    static Element? TakeBust(Element picture)
    {
        var bust = picture.Children.Find(static part => part.Kind == Bust);
        return bust is not null && picture.Children.Remove(bust) ? bust : picture.Children.Select(TakeBust).FirstOrDefault(static found => found is not null);
    }

    public override void Make(Batch batch)
    {
        var look = batch.Look;
        var pictures = new Dictionary<string, Picture>();
        (string Name, string Place)? material = null;
        foreach (var file in batch.Files)
        {
            var sprites = new Unfolding(look, [.. Painter.Shapes, .. ModelMesh.Shapes, "sprites", "sprite", Bust]).Read(file);
            if (sprites.PlaceOf("material") is var from && sprites.Take("material") is { } own)
                material = (own, from);
            sprites.CheckAllRead();
            foreach (var sprite in sprites.Children)
            {
                var place = sprite.PlaceOf("name");
                var name = sprite.Take("name") ?? throw sprite.Error("it needs a name");
                if (name.Split('_')[0] != batch.Group && batch.Group != UISpriteManager.HudAtlas)
                    throw new ContentException(place, $"{name} belongs in a file {name.Split('_')[0]}.xml");
                var size = sprite.Take("size", 2, [64, 64]);
                var bust = TakeBust(sprite);
                var picture = new Picture(name, Painter.Paint(sprite, (int)size[0], (int)size[1], Density), sprite.Take("border", 4, [0, 0, 0, 0]));
                if (sprite.PlaceOf("of") is var model && sprite.Take("of") is { } path)
                {
                    float[] at = [.. sprite.Take("figure", 3, []).Select(static part => part * Density)];
                    var turn = sprite.Take("turn", 1, [FacePainter.HalfTurned])[0];
                    if (at.Length > 0 && batch.Load<Mesh>(path + ".asset#skin") is { } worn)
                        FacePainter.Paint(picture.Bitmap, worn, at, turn);
                    else if (batch.Load<SceneObject>(path + ".prefab") is not { } template)
                        throw new ContentException(model, $"there is no {path}");
                    else if (at.Length > 0)
                        FacePainter.Paint(picture.Bitmap, template, at, turn);
                    else
                        FacePainter.Paint(picture.Bitmap, template);
                }
                if (bust is not null)
                    FacePainter.Paint(picture.Bitmap, bust);
                sprite.CheckAllRead();
                if (!pictures.TryAdd(name, picture))
                    throw new ContentException(place, $"there is a sprite {name} already");
            }
        }
        var product = batch.Add($"UI/Atlas/{batch.Group}Atlas.prefab");
        var map = new JsonObject();
        foreach (var name in pictures.Keys)
            map[name] = product.Need(PathOf(batch.Group, name), "");
        var atlas = new JsonObject { ["class"] = nameof(SpriteAtlas), ["spriteMap"] = map };
        if (material is { } drawn)
            atlas["alphaChanelMaterial"] = product.Need(drawn.Name, drawn.Place);
        product.Add("", nameof(SceneObject), Json(new JsonObject
        {
            ["objects"] = new JsonArray(new JsonObject
            {
                ["name"] = batch.Group + "Atlas",
                ["parts"] = new JsonArray(atlas),
            }),
        }));
        var sheets = Pack(pictures.Values);
        for (var i = 0; i < sheets.Count; i++)
            product.Add($"sheet{i}", nameof(Texture), sheets[i]);
        foreach (var (name, picture) in pictures)
            product.Add(name, nameof(Sprite), Json(new JsonObject
            {
                ["texture"] = $"{product.Name}#sheet{picture.Sheet}",
                ["area"] = new JsonArray(picture.At.X, picture.At.Y, picture.Width, picture.Height),
                ["border"] = new JsonArray(picture.Border[0] * Density, picture.Border[3] * Density, picture.Border[2] * Density, picture.Border[1] * Density),
                ["density"] = Density,
            }));
    }

    static byte[] Json(JsonObject json) => JsonSerializer.SerializeToUtf8Bytes(json);

    /// <summary>Lays the pictures out in rows, the tallest first, and gives a png for each sheet that they fill.</summary>
    static List<byte[]> Pack(IEnumerable<Picture> pictures)
    {
        int x = Gap, y = Gap, row = 0, sheet = 0;
        foreach (var picture in pictures.OrderByDescending(static p => p.Height).ThenBy(static p => p.Name, StringComparer.Ordinal))
        {
            if (x > Gap && x + picture.Width + Gap > SheetSize)
                (x, y, row) = (Gap, y + row + Gap, 0);
            if (y > Gap && y + picture.Height + Gap > SheetSize)
                (x, y, row, sheet) = (Gap, Gap, 0, sheet + 1);
            (picture.Sheet, picture.At) = (sheet, new(x, y));
            x += picture.Width + Gap;
            row = Math.Max(row, picture.Height);
        }
        return [.. pictures.GroupBy(static p => p.Sheet).OrderBy(static g => g.Key).Select(static g => DrawSheet([.. g]))];
    }

    static byte[] DrawSheet(Picture[] pictures)
    {
        var (width, height) = (pictures.Max(static p => p.At.X + p.Width) + Gap, pictures.Max(static p => p.At.Y + p.Height) + Gap);
        using var sheet = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColors.Transparent);
        using var replace = new SKPaint { BlendMode = SKBlendMode.Src };
        foreach (var picture in pictures)
        {
            // The rim goes on by a pixel, so that a sprite drawn larger doesn't fade at its edges.
            foreach (var (dx, dy) in new[] { (-1, -1), (1, -1), (-1, 1), (1, 1), (-1, 0), (1, 0), (0, -1), (0, 1), (0, 0) })
                canvas.DrawBitmap(picture.Bitmap, picture.At.X + dx, picture.At.Y + dy, SKSamplingOptions.Default, replace);
            picture.Bitmap.Dispose();
        }
        canvas.Flush();
        return TextureRecipe.ToPng(sheet);
    }
}
