/*
 * Sums bytes in pieces: Update carries the running value from call to call, Final inverts it
 * without ending the sum, and Reset begins another.
 */
namespace Vela.ResMan;

/// <summary>The checksum of zip and png files.</summary>
public sealed class CRC32
{
    const uint Start = uint.MaxValue, Polynomial = 0xEDB88320;

    /// <summary>
    /// Each byte's eight shifts are done beforehand, so Update needs one lookup.
    /// </summary>
    static readonly uint[] Table = [.. Enumerable.Range(0, 256).Select(static n => RemainderOf((uint)n))];

    uint mHash = Start;

    static uint RemainderOf(uint value)
    {
        for (var bit = 0; bit < 8; bit++)
            value = (value & 1) == 0 ? value >> 1 : value >> 1 ^ Polynomial;
        return value;
    }

    public void Reset() => mHash = Start;

    public void Update(byte[] bytes, int count)
    {
        var hash = mHash;
        foreach (var one in bytes.AsSpan(0, count))
            hash = Table[(byte)(hash ^ one)] ^ hash >> 8;
        mHash = hash;
    }

    public uint Final() => ~mHash;
}
