/*
 * Packs walk marks into the bits of one int: red 1, yellow 2, walled 4, and green when neither red
 * nor yellow is set. The setters return the new value and leave storing it to the caller.
 */
namespace Vela.Client;

public sealed partial class TerrainConfig // marks of where one can walk, as authors see and set them
{
    const int Red = 1, Yellow = 2, Walled = 4;

    public enum WalkMakerEditorType { RedGrid, GreenGrid, YellowGrid }

    public static readonly Color gridRedColor = Color.FromBytes(136, 0, 64), gridGreenColor = Color.FromBytes(0, 146, 27),
        gridBlurColor = Color.FromBytes(46, 154, 254), gridLightBlurColor = Color.FromBytes(129, 218, 245),
        gridYellowColor = Color.FromBytes(150, 140, 0), gridPinkColor = Color.FromBytes(255, 192, 203);

    public bool editorWalkData;
    public WalkMakerEditorType walkMakerEditorType = WalkMakerEditorType.GreenGrid;

    public static int GetWalkMarkForR(int value) => value == Red ? 1 : 0;
    public static int GetWalkMarkForG(int value) => (value & (Red | Yellow)) == 0 ? 1 : 0;
    public static int GetWalkMarkForY(int value) => (value & (Red | Yellow)) == Yellow ? 1 : 0;
    public static int GetWalkMarkForW(int value) => (value & Walled) == Walled ? 1 : 0;
    public static int SetWalkMarkForR(int value) => Red;
    /// <summary>
    /// Drops red and yellow but keeps the wall: 6 becomes 4, which reads as green and as walled.
    /// </summary>
    public static int SetWalkMarkForG(int value) => value & Walled;
    /// <summary>
    /// &amp; binds before |, so 5 becomes 4 and then 6: red goes, the wall stays.
    /// </summary>
    public static int SetWalkMarkForY(int value) => value & ~Red | Yellow;
    public static int SetWalkMarkForW(int value) => value | Walled;
}
