/*
 * Computes a CRC-32 piece by piece: Update takes block after block, Final reads the result without
 * changing the state, and Reset begins anew.
 */
namespace Vela.Client;

/// <summary>The checksum that packages (zip) and pictures (png) use, too.</summary>
public sealed class CRC32
{
    const uint Polynomial = 0xEDB88320;
    static readonly uint[] Table = [.. Enumerable.Range(0, 256).Select(static i => Entry((uint)i))];

    uint mHash = uint.MaxValue;

    static uint Entry(uint value)
    {
        for (var bit = 0; bit < 8; bit++)
            value = (value & 1) == 0 ? value >> 1 : value >> 1 ^ Polynomial;
        return value;
    }

    public void Reset() => mHash = uint.MaxValue;

    public void Update(byte[] bytes, int count)
    {
        var hash = mHash;
        // Table holds the outcome of eight shifts for each byte value, so one lookup replaces
        // Entry's loop.
        foreach (var part in bytes.AsSpan(0, count))
            hash = Table[(byte)(hash ^ part)] ^ hash >> 8;
        mHash = hash;
    }

    public uint Final() => ~mHash;
}
