namespace Vela.Client;

/// <summary>One picture made of several, row by row.</summary>
static class GrassAtlas
{
    const int Side = 1024, PixelSize = 4;

    /// <summary>Answers the part of each picture, from 0 to 1 and with the bottom at 0. Those that are missing or find no room have none.</summary>
    public static (Texture Picture, List<Rect> Parts) Make(List<Texture?> pictures)
    {
        var atlas = new Texture(Side, Side) { name = "Grass Atlas", Filter = TextureFilter.Smooth };
        var parts = new List<Rect>();
        var (x, y, rowHeight) = (0, 0, 0);
        foreach (var picture in pictures)
        {
            if (picture.Alive() is not { } own)
            {
                parts.Add(default);
                continue;
            }
            if (x + own.width > Side)
                (x, y, rowHeight) = (0, y + rowHeight, 0);
            if (own.width > Side || y + own.height > Side)
            {
                LogHelper.Error($"[Grass] no room for the picture {own.name}: {own.width} x {own.height}");
                parts.Add(default);
                continue;
            }
            for (var row = 0; row < own.height; row++)
                own.Pixels.AsSpan(row * own.width * PixelSize, own.width * PixelSize).CopyTo(atlas.Pixels.AsSpan(((y + row) * Side + x) * PixelSize));
            parts.Add(new((float)x / Side, 1 - (float)(y + own.height) / Side, (float)own.width / Side, (float)own.height / Side));
            x += own.width;
            rowHeight = Math.Max(rowHeight, own.height);
        }
        atlas.Changed();
        return (atlas, parts);
    }
}
