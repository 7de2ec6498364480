namespace Vela.Client;

/// <summary>Colours by their names.</summary>
public static class ColorDefine
{
    public static readonly Color Black = Color.Black, White = Color.White, Grey = Color.Grey, Red = Color.Red, Green = Color.Green, Blue = Color.Blue,
        Cyan = new(0, 1, 1), Yellow = Color.FromBytes(255, 235, 4), Orange = Color.FromBytes(231, 174, 6), Orange2 = Color.FromBytes(234, 204, 167),
        Orange3 = Color.FromBytes(226, 166, 63), Green1 = Color.FromBytes(111, 211, 77);

    // Numbers that fly up from what was won run from a light top to a dark bottom.
    public static readonly Color CopperTop = Color.FromBytes(249, 238, 142), CopperBottom = Color.FromBytes(196, 154, 54),
        silverTop = Color.FromBytes(255, 251, 220), silverBottom = Color.FromBytes(255, 218, 72),
        ExpTop = Color.FromBytes(149, 249, 142), ExpBottom = Color.FromBytes(64, 196, 54);
}
