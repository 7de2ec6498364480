/*
 * Paints a rounded tile with a letter in memory and hands its pixels to GameWindow.SetIcon, which
 * ignores them unless the window is already open.
 */
using SkiaSharp;
using Vela.Engine;

namespace Vela.Desktop;

/// <summary>The game's sign in the task bar: the first letter of its name, lit from above.</summary>
static class Emblem
{
    const int Size = 128;
    const string Letter = "M0 0 H38 V4 C31 4 29 7 31 13 L55 78 L76 15 C78 8 75 4 68 4 V0 H98 V4 C89 4 85 8 82 16 L52 101 H47 L14 13 C11 6 8 4 0 4 Z";

    public static void Show()
    {
        // SetIcon reads four bytes a pixel, red first, in rows without gaps.
        using var picture = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true, Color = new(0x23, 0x20, 0x33) };
        canvas.Clear();
        canvas.DrawRoundRect(4, 4, Size - 8, Size - 8, 26, 26, paint);
        using var letter = SKPath.ParseSvgPathData(Letter);
        // The 98 by 101 outline, scaled by .95, covers about 17 to 110 across and 18 to 114 down.
        canvas.Translate(17, 18);
        canvas.Scale(.95f);
        paint.Shader = SKShader.CreateLinearGradient(new(0, 0), new(0, 101), [new(0xFF, 0xF6, 0xDA), new(0xF3, 0xD3, 0x92), new(0xC7, 0x8F, 0x45)], SKShaderTileMode.Clamp);
        canvas.DrawPath(letter, paint);
        canvas.Flush();
        GameWindow.SetIcon(picture.GetPixelSpan(), Size);
    }
}
