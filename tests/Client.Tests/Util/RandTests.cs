/*
 * Pins the random numbers to their seed, the floats to the low bits, and the noise to its
 * symmetry, smoothness and range. The tests share no state.
 */
namespace Vela.Client.Tests.Util;

public class RandTests
{
    [Test]
    public void TheSeedAloneDecides()
    {
        var rand = new Rand(0);
        Assert.That(rand.Get(), Is.EqualTo(1900725526));
        Assert.That(rand.GetSeed(), Is.EqualTo(1));
        var following = rand.Get();
        // With seed 0 set again and its first number dropped, the next must repeat the earlier
        // second one, so nothing but the seed may carry over.
        rand.SetSeed(0);
        rand.Get();
        Assert.That(rand.Get(), Is.EqualTo(following));
    }

    /// <summary>
    /// 0x7FFFFF has the low 23 bits set and gives 1; 0xFF800000 has just the upper nine set and
    /// gives 0.
    /// </summary>
    [TestCase(0u, 0f)]
    [TestCase(0x7FFFFFu, 1f)]
    [TestCase(0xFF800000u, 0f)]
    public void OnlyTheLowBitsMakeTheFloat(uint value, float expected) => Assert.That(Rand.GetFloatFromInt(value), Is.EqualTo(expected));

    [Test]
    public void NoiseIsSmoothMirroredAndStaysInItsRange()
    {
        Assert.That(PerlinNoise.Noise(700, 3), Is.Zero);
        Assert.That(PerlinNoise.Noise(-3.3f, 2.1f), Is.EqualTo(PerlinNoise.Noise(3.3f, -2.1f)).And.Not.Zero);
        float lowest = 1, highest = 0;
        for (var x = 0f; x < 300; x += 0.05f)
        {
            var here = PerlinNoise.NoiseNormalized(x, x * 0.7f);
            Assert.That(PerlinNoise.NoiseNormalized(x + 0.001f, x * 0.7f), Is.EqualTo(here).Within(0.003));
            (lowest, highest) = (Math.Min(lowest, here), Math.Max(highest, here));
        }
        Assert.That(lowest, Is.InRange(-0.05, 0.15));
        Assert.That(highest, Is.InRange(0.85, 1.05));
    }
}
