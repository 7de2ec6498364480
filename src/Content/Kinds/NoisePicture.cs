using SkiaSharp;

namespace Vela.Content.Kinds;

/// <summary>
/// Soft noise that goes on over its edges, other in each colour, for shaders to read: <c>noise</c> tells how many waves fit across, and how
/// many times finer ones are laid over them.
/// </summary>
static class NoisePicture
{
    public static SKBitmap Paint(int width, int height, int waves, int finer, int seed)
    {
        var bitmap = new SKBitmap(width, height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                byte At(int color) => (byte)(Value((float)x / width, (float)y / height, waves, finer, seed * 4 + color) * 255);
                bitmap.SetPixel(x, y, new(At(0), At(1), At(2)));
            }
        return bitmap;
    }

    static float Value(float x, float y, int waves, int finer, int seed)
    {
        var (sum, all, weight) = (0f, 0f, 1f);
        for (; finer >= 0; finer--, waves *= 2, weight /= 2)
            (sum, all) = (sum + Soft(x * waves, y * waves, waves, seed + finer * 16) * weight, all + weight);
        return sum / all;
    }

    static float Soft(float x, float y, int waves, int seed)
    {
        var (left, bottom) = ((int)x, (int)y);
        var (right, top) = ((left + 1) % waves, (bottom + 1) % waves);
        float Grain(int i, int j) => new Random(seed * 1000003 + j * 1009 + i).NextSingle();
        var part = new Vector2(x - left, y - bottom);
        part *= part * (new Vector2(3) - 2 * part);
        return float.Lerp(float.Lerp(Grain(left, bottom), Grain(right, bottom), part.X), float.Lerp(Grain(left, top), Grain(right, top), part.X), part.Y);
    }
}
