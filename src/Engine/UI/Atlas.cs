namespace Vela.Engine;

/// <summary>Where a picture lies in the interface's pages. The whole part of a horizontal coordinate is the page.</summary>
sealed class AtlasArea
{
    public Rect Corners;
}

/// <summary>Pages that pictures and glyphs of the whole interface share, so that they draw together.</summary>
sealed class Atlas
{
    public static Atlas? Current => null;
    public AtlasArea AddGlyph(byte[] pixels, int width, int height) => new();
}
