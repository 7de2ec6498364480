namespace Vela.Client.Core;

public static class Tools
{
    const float FloatStep = 1f / (1 << 23);
    const double DoubleStep = 1d / (1L << 52);

    /// <summary>Hash of an ident, letter case included.</summary>
    public static uint GetHashValueCase(string? text)
    {
        uint hash = 0;
        foreach (var unit in text ?? "")
            hash = hash * 5 + unit;
        return hash;
    }

    /// <summary>An id made of a name; none without one.</summary>
    public static ObjectID genObjectId(string? name) => new(GetHashValueCase(name), GetHashValueCase(name));

    public static bool FloatEqual(float a, float b) => b - FloatStep < a && a < b + FloatStep;
    public static bool DoubleEqual(double a, double b) => b - DoubleStep < a && a < b + DoubleStep;
}
