namespace Vela.Client.Core;

public static class BitUtils
{
    /// <summary>Takes the bits from the first to the last, counted from the lowest, out of the value and answers them.</summary>
    public static ushort RemoveBit(ref ushort value, int first, int last)
    {
        var mask = (1 << (last - first + 1)) - 1;
        var taken = (ushort)(value >> first & mask);
        value = (ushort)(value & ~(mask << first));
        return taken;
    }
}
