namespace Vela.Engine;

/// <summary>The picture that the window shows, in pixels. It may be smaller than the window, which then stretches it.</summary>
public static class Screen
{
    public static int width { get; private set; } = 1280;
    public static int height { get; private set; } = 720;

    static int _maxHeight = int.MaxValue;

    /// <summary>From now on the picture keeps the window's shape but grows no higher: taller windows stretch it.</summary>
    public static void LimitHeight(int pixels)
    {
        _maxHeight = pixels;
        Resize(width, height);
    }

    /// <summary>The picture as it was last drawn, or a part of it in pixels. Call it after the frame's end.</summary>
    public static Texture Capture(Rect? part = null)
    {
        SceneDrawing.CatchUp();
        return GameWindow.Picture.Read(part);
    }

    public static void Resize(int newWidth, int newHeight)
    {
        if (newHeight > _maxHeight)
            (newWidth, newHeight) = ((int)MathF.Ceiling((float)newWidth / newHeight * _maxHeight), _maxHeight);
        if (newWidth > 0 && newHeight > 0)
            (width, height) = (newWidth, newHeight);
    }
}
