namespace Vela.Engine;

/// <summary>The picture that the window shows, in pixels. It may be smaller than the window, which then stretches it.</summary>
public static class Screen
{
    public static int width { get; private set; } = 1280;
    public static int height { get; private set; } = 720;

    /// <summary>Taller windows stretch a picture of this height.</summary>
    internal static int MaxHeight { get; private set; } = int.MaxValue;

    /// <summary>Raised on the main thread after the size changed.</summary>
    public static event Action? Resized;

    /// <summary>Draws in this size from now on. When the window changes, the picture takes its shape but grows no higher.</summary>
    public static void SetResolution(int newWidth, int newHeight)
    {
        MaxHeight = newHeight;
        Resize(newWidth, newHeight);
    }

    /// <summary>The picture as it was last drawn, or a part of it in pixels. Call it after the frame's end.</summary>
    public static Texture Capture(Rect? part = null) => GameWindow.Picture.Read(part);

    public static void Resize(int newWidth, int newHeight)
    {
        if ((width, height) == (newWidth, newHeight) || newWidth <= 0 || newHeight <= 0)
            return;
        (width, height) = (newWidth, newHeight);
        Resized?.Invoke();
    }
}
