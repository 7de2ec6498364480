namespace Vela.Client;

/// <summary>Colours by their names.</summary>
public static class ColorDefine
{
    public static readonly Color Black = Color.Black, White = Color.White, Grey = Color.Grey, Red = Color.Red, Green = Color.Green, Blue = Color.Blue,
        Cyan = new(0, 1, 1), Yellow = Color.FromBytes(255, 235, 4), Orange = Color.FromBytes(231, 174, 6), Orange2 = Color.FromBytes(234, 204, 167),
        Orange3 = Color.FromBytes(226, 166, 63), Green1 = Color.FromBytes(111, 211, 77);

    /// <summary>Words on a gold button, and the own name in a list.</summary>
    public static readonly Color OnGold = Color.FromBytes(42, 33, 19), OwnName = Color.FromBytes(0, 215, 52);

    /// <summary>A price that the player can't pay.</summary>
    public static readonly Color Lacking = Color.FromBytes(226, 96, 91);

    /// <summary>A number that says nothing yet.</summary>
    public static readonly Color Faint = Color.FromBytes(155, 166, 188);

    /// <summary>Lies over the picture of what isn't open yet.</summary>
    public static readonly Color Locked = new(.35f, .35f, .4f);

    /// <summary>The health of a boss, whose last line is red.</summary>
    public static readonly Color[] BossHealth = [Red, new(1, .37647f, 0), new(1, .58823f, 0), new(1, .8f, 0), new(1, .91764f, 0)];

    /// <summary>Who is about, on a map.</summary>
    public static readonly Color MapMonster = Color.FromBytes(232, 78, 68), MapVillager = Color.FromBytes(255, 214, 92), MapPlayer = Color.FromBytes(92, 166, 250),
        MapFriend = Color.FromBytes(110, 220, 120), MapErrand = Color.FromBytes(255, 236, 150);

    /// <summary>Whose something is in a battle.</summary>
    public static readonly Color OwnSide = Color.FromBytes(140, 192, 255), OtherSide = Color.FromBytes(255, 154, 138);

    // Numbers that fly up from what was won run from a light top to a dark bottom.
    public static readonly Color CopperTop = Color.FromBytes(249, 238, 142), CopperBottom = Color.FromBytes(196, 154, 54),
        silverTop = Color.FromBytes(255, 251, 220), silverBottom = Color.FromBytes(255, 218, 72),
        ExpTop = Color.FromBytes(149, 249, 142), ExpBottom = Color.FromBytes(64, 196, 54);
}
