namespace Vela.Engine;

/// <summary>Soft noise of three sizes that goes on over its edges. The sky reads its clouds here: reckoning them for each pixel takes far longer.</summary>
static class SkyClouds
{
    const int Side = 512;
    static readonly (int Waves, float Share)[] Sizes = [(16, .6f), (38, .3f), (90, .1f)];

    static readonly byte[] Pixels = Draw();

    static Texture? _picture;

    public static Texture Picture => _picture = _picture.Alive() ?? new(Side, Side, Pixels) { name = nameof(SkyClouds), Repeat = true };

    /// <summary>Has a worker draw them, before there is a sky.</summary>
    public static void DrawAhead() => ThreadPool.UnsafeQueueUserWorkItem(static _ => _ = Pixels.Length, null);

    static byte[] Draw()
    {
        var random = new Random(3);
        var sum = new float[Side * Side];
        foreach (var (waves, share) in Sizes)
        {
            var grains = new float[waves * waves];
            foreach (ref var grain in grains.AsSpan())
                grain = random.NextSingle() * share;
            for (var y = 0; y < Side; y++)
            {
                var (low, high, up) = Between(y, waves);
                for (var x = 0; x < Side; x++)
                {
                    var (left, right, aside) = Between(x, waves);
                    sum[y * Side + x] += float.Lerp(float.Lerp(grains[low * waves + left], grains[low * waves + right], aside),
                        float.Lerp(grains[high * waves + left], grains[high * waves + right], aside), up);
                }
            }
        }
        var pixels = new byte[Side * Side * 4];
        for (var i = 0; i < sum.Length; i++)
            pixels.AsSpan(i * 4, 4).Fill((byte)(sum[i] * 255));
        return pixels;
    }

    /// <summary>The two grains that a pixel lies between, and how near the second one is.</summary>
    static (int From, int To, float Part) Between(int pixel, int waves)
    {
        var at = (float)pixel * waves / Side;
        var part = at - (int)at;
        return ((int)at, ((int)at + 1) % waves, part * part * (3 - 2 * part));
    }
}
