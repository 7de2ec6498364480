namespace Vela.Client;

/// <summary>Random numbers that depend on the seed alone: the same seed grows the same grass on every device.</summary>
public sealed class Rand
{
    uint _x, _y, _z, _w;

    public Rand(uint seed) => SetSeed(seed);

    public void SetSeed(uint seed)
    {
        _x = seed;
        _y = Next(_x);
        _z = Next(_y);
        _w = Next(_z);

        static uint Next(uint word) => unchecked(word * 1812433253 + 1);
    }

    /// <summary>The seed until the first number is drawn, afterwards only a part of the state.</summary>
    public uint GetSeed() => _x;

    public uint Get()
    {
        var t = _x ^ _x << 11;
        (_x, _y, _z) = (_y, _z, _w);
        return _w = _w ^ _w >> 19 ^ t ^ t >> 8;
    }

    /// <summary>From 0 to 1, both included.</summary>
    public float GetFloat() => GetFloatFromInt(Get());

    /// <summary>From -1 to 1, both included.</summary>
    public float GetSignedFloat() => GetFloat() * 2 - 1;

    public static float GetFloatFromInt(uint value) => (value & 0x7FFFFF) * 1.192093e-7f; // just above 1/2^23, so that 1 is reached
    public static byte GetByteFromInt(uint value) => (byte)(value >> 15);
}
