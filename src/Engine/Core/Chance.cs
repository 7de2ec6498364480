namespace Vela.Engine;

/// <summary>The game's one source of chance: with a fixed seed, a run repeats. Main thread only.</summary>
public static class Chance
{
    static Random _random = new();

    public static void Seed(int seed) => _random = new Random(seed);

    /// <summary>A number between the two, both included.</summary>
    public static float Range(float min, float max) => min + (max - min) * (_random.Next((1 << 24) + 1) / (float)(1 << 24));

    /// <summary>A whole number from <paramref name="min"/> up to, but without, <paramref name="end"/>.</summary>
    public static int Range(int min, int end) => end <= min ? min : _random.Next(min, end);
}
