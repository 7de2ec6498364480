namespace Vela.Client;

public static partial class MathUtils
{
    /// <summary>Four bytes in one number, the first one highest.</summary>
    public static uint SpellInt(sbyte byteA, sbyte byteB, sbyte byteC, sbyte byteD) =>
        (uint)((byte)byteA << 24 | (byte)byteB << 16 | (byte)byteC << 8 | (byte)byteD);

    public static void SplitByte(uint uCode, out sbyte sCodeA, out sbyte sCodeB, out sbyte sCodeC, out sbyte sCodeD) =>
        (sCodeA, sCodeB, sCodeC, sCodeD) = ((sbyte)(uCode >> 24), (sbyte)(uCode >> 16), (sbyte)(uCode >> 8), (sbyte)uCode);

    public static void SplitShort(uint uCode, out short sHighCode, out short sLowCode) =>
        (sHighCode, sLowCode) = ((short)(uCode >> 16), (short)uCode);

    public static void SplitShort(ulong uCode, out int sHighCode, out short sMidCode, out short sLowCode) =>
        (sHighCode, sMidCode, sLowCode) = ((int)(uCode >> 32), (short)(uCode >> 16), (short)uCode);

    /// <summary>
    /// Adds the one or two places on the ground that a number holds: x and z of each in a byte, in steps of 4 from -128 to 124.
    /// A place with x or z at 0 is none.
    /// </summary>
    public static void ConvertPos(int iPos, List<Vector3> memberList)
    {
        for (var shift = 16; shift >= 0; shift -= 16)
        {
            var x = Field(shift + 8);
            var z = Field(shift);
            if (x != 0 && z != 0)
                memberList.Add(new(x, 0, z));
        }

        // The low six bits of a byte, with a sign.
        int Field(int shift) => (iPos >> shift << 26 >> 26) * 4;
    }
}
