using SkiaSharp;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>Pictures that are loaded by path, drawn in XML: each <c>texture</c> goes to the <c>folder</c> of the file, under its <c>name</c>.</summary>
public class TextureRecipe : Recipe
{
    public override string Folder => "textures";

    public override void Make(Batch batch)
    {
        var root = new Unfolding(batch.Look, [.. Painter.Shapes, "textures", "texture"]).Read(batch.Files[0]);
        var folder = root.Take("folder") ?? throw root.Error("which folder do they go to?");
        foreach (var texture in root.Children)
        {
            var name = texture.Take("name") ?? throw texture.Error("it needs a name");
            var size = texture.Take("size", 2, [128, 128]);
            using var bitmap = texture.Take("noise", 2, []) is [var waves, var finer]
                ? NoisePicture.Paint((int)size[0], (int)size[1], (int)waves, (int)finer, seed: name.Length) : Painter.Paint(texture, (int)size[0], (int)size[1]);
            if (texture.PlaceOf("of") is var place && texture.Take("of") is { } model)
                FacePainter.Paint(bitmap, batch.Load<SceneObject>(model + ".prefab") ?? throw new ContentException(place, $"there is no {model}"), texture.Take("figure", 3, [0, 0, bitmap.Width]), above: texture.Take("above", FacePainter.LittleAbove));
            texture.CheckAllRead();
            batch.Add($"{folder.TrimEnd('/')}/{name}.png", nameof(Texture), ToPng(bitmap));
        }
    }

    /// <summary>A large square, packed quickly. Its alpha may mean something else: colours keep their value where it is 0.</summary>
    public static byte[] ToPng(SKColor[] pixels, int side)
    {
        var bytes = new byte[pixels.Length * 4];
        for (var i = 0; i < pixels.Length; i++)
            (bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2], bytes[i * 4 + 3]) = (pixels[i].Red, pixels[i].Green, pixels[i].Blue, pixels[i].Alpha);
        const int quick = 3;
        unsafe
        {
            fixed (byte* p = bytes)
            {
                using var pixmap = new SKPixmap(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)p);
                using var data = pixmap.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, quick));
                return data!.ToArray();
            }
        }
    }

    public static byte[] ToPng(SKBitmap bitmap)
    {
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}

/// <summary>Pictures with a model in them, which has to be made before: <c>of</c> names it, and <c>figure</c> says where it stands.</summary>
public sealed class PortraitRecipe : TextureRecipe
{
    public override string Folder => "portraits";
    public override bool UsesAssets => true;
}
