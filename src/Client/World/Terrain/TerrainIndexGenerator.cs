/*
 * Builds index lists for square patches whose corners are numbered column by column. GetTriangles
 * sets the patch size, lays strips along the coarser sides, then the corners beside them, and
 * fills the rest with plain quads. Each step appends to one array and returns the next free index.
 * The size lives in a static field that V reads, so the public Add methods work with whatever size
 * was set last.
 */
namespace Vela.Client;

/// <summary>
/// The triangles of a square piece of ground. Where the neighbour is coarser, its edge takes every second corner only, as the
/// neighbour has them, so that no gap opens between the two. Main thread only.
/// </summary>
public static class TerrainIndexGenerator
{
    public const int kDirectionLeft = 0, kDirectionRight = 1, kDirectionUp = 2, kDirectionDown = 3;
    public const int kDirectionLeftUp = 0, kDirectionRightUp = 1, kDirectionLeftDown = 2, kDirectionRightDown = 3;
    /// <summary>
    /// Each flag is 1 shifted by its side's number, as Has tests it: up is 2, so its flag is 4.
    /// Masks are made of flags, while direction arguments take the plain numbers.
    /// </summary>
    public const int kDirectionLeftFlag = 1, kDirectionRightFlag = 2, kDirectionUpFlag = 4, kDirectionDownFlag = 8, kDirectionDirectNeighbourMask = 15;

    const int InQuad = 6;

    /// <summary>Corners along a side.</summary>
    static int kPatchSize = 17;

    /// <summary>A corner by its column along x and its row along z.</summary>
    static int V(int x, int y) => x * kPatchSize + y;

    static bool Has(int mask, int direction) => (mask & 1 << direction) != 0;

    /// <param name="edgeMask">The sides on which all corners count.</param>
    /// <returns>Unused places at the end are 0.</returns>
    public static int[] GetTriangles(int edgeMask, int patchSize)
    {
        kPatchSize = patchSize;
        // Room for one quad per corner, more than is needed: 17 corners along a side take at most
        // 16 * 16 * 6 = 1536 of 1734 places. The zeros left over make triangles without area.
        var triangles = new int[patchSize * patchSize * InQuad];
        var index = 0;
        for (var direction = kDirectionLeft; direction <= kDirectionDown; direction++)
            if (!Has(edgeMask, direction))
                index = AddSliverTriangles(triangles, index, direction, edgeMask);
        for (var corner = kDirectionLeftUp; corner <= kDirectionRightDown; corner++)
            if (!Has(edgeMask, SideX(corner)) || !Has(edgeMask, SideY(corner)))
                index = AddSliverCorner(triangles, index, corner, edgeMask);
        // Leaves out the outer squares that strips and corners fill. With 17 corners, x runs from
        // 0 to 15 between full sides and from 1 to 14 between coarser ones.
        var (minX, maxX) = (Has(edgeMask, kDirectionLeft) ? 0 : 1, patchSize - (Has(edgeMask, kDirectionRight) ? 1 : 2));
        var (minY, maxY) = (Has(edgeMask, kDirectionDown) ? 0 : 1, patchSize - (Has(edgeMask, kDirectionUp) ? 1 : 2));
        for (var y = minY; y < maxY; y++)
            for (var x = minX; x < maxX; x++)
                index = AddQuad(triangles, index, x, y);
        return triangles;
    }

    /// <summary>
    /// Corner numbers overlap side numbers, so a corner has to be split into its two sides before
    /// the mask can be asked.
    /// </summary>
    static int SideX(int corner) => corner is kDirectionLeftUp or kDirectionLeftDown ? kDirectionLeft : kDirectionRight;
    static int SideY(int corner) => corner is kDirectionLeftUp or kDirectionRightUp ? kDirectionUp : kDirectionDown;

    /// <summary>The strip along a side, but for its corners.</summary>
    public static int AddSliverTriangles(int[] triangles, int index, int direction, int edgeMask)
    {
        var last = kPatchSize - 1;
        // Takes two squares at a time, so the patch size must be odd. The two squares at either
        // end are left to AddSliverCorner: with 17 corners, i goes from 2 to 12. On a coarser left
        // side, i = 2 uses edge corners 2 and 4 with 20 further in, and passes over 3.
        for (var i = 2; i < kPatchSize - 3; i += 2)
            if (Has(edgeMask, direction))
                index = direction switch
                {
                    kDirectionLeft => AddQuad(triangles, index, 0, i),
                    kDirectionRight => AddQuad(triangles, index, last - 1, i),
                    kDirectionUp => AddQuad(triangles, index, i, last - 1),
                    _ => AddQuad(triangles, index, i, 0),
                };
            else
                index = direction switch
                {
                    kDirectionLeft => Add(triangles, index, [V(1, i), V(0, i), V(1, i + 1), V(0, i), V(0, i + 2), V(1, i + 1), V(0, i + 2), V(1, i + 2), V(1, i + 1)]),
                    kDirectionRight => Add(triangles, index, [V(last - 1, i), V(last - 1, i + 1), V(last, i), V(last, i), V(last - 1, i + 1), V(last, i + 2), V(last, i + 2), V(last - 1, i + 1), V(last - 1, i + 2)]),
                    kDirectionUp => Add(triangles, index, [V(i, last), V(i + 1, last - 1), V(i, last - 1), V(i + 1, last - 1), V(i, last), V(i + 2, last), V(i + 2, last), V(i + 2, last - 1), V(i + 1, last - 1)]),
                    _ => Add(triangles, index, [V(i, 0), V(i, 1), V(i + 1, 1), V(i + 1, 1), V(i + 2, 0), V(i, 0), V(i + 2, 0), V(i + 1, 1), V(i + 2, 1)]),
                };
        return index;
    }

    /// <summary>A fan around the corner next to the outermost one, where two sides of different kinds meet.</summary>
    public static int AddSliverCorner(int[] triangles, int index, int direction, int edgeMask)
    {
        // Signs that point from the patch's corner inwards. The cases below are laid out for
        // left-down, and these mirror them to the others.
        var (inX, inY) = (SideX(direction) == kDirectionLeft ? 1 : -1, SideY(direction) == kDirectionDown ? 1 : -1);
        var (xc, yc) = (inX > 0 ? 1 : kPatchSize - 2, inY > 0 ? 1 : kPatchSize - 2);
        var (xe, xi, ye, yi) = (xc - inX, xc + inX, yc - inY, yc + inY);
        var middle = V(xc, yc);
        var first = index;
        // The odd corner of an edge is used only if that side is full: at left-down, V(0, 1)
        // appears just in the second case. GetTriangles doesn't ask for corners between two full
        // sides, as quads cover those.
        index = (Has(edgeMask, SideX(direction)), Has(edgeMask, SideY(direction))) switch
        {
            (false, false) => Add(triangles, index, [middle, V(xe, yi), V(xc, yi), V(xi, ye), middle, V(xi, yc), middle, V(xe, ye), V(xe, yi), middle, V(xi, ye), V(xe, ye)]),
            (true, false) => Add(triangles, index, [middle, V(xe, ye), V(xe, yc), V(xi, ye), middle, V(xi, yc), middle, V(xi, ye), V(xe, ye)]),
            _ => Add(triangles, index, [V(xc, yi), middle, V(xe, yi), middle, V(xe, ye), V(xe, yi), V(xe, ye), middle, V(xc, ye)]),
        };
        // Mirroring along one axis turns the triangles over and along both turns them back, so
        // only these two corners need the flip.
        if (direction is kDirectionLeftUp or kDirectionRightDown)
            for (var i = first; i < index; i += 3)
                FlipTriangle(triangles, i);
        return index;
    }

    public static int AddQuad(int[] triangles, int index, int xBase, int yBase) => Add(triangles, index,
        [V(xBase, yBase), V(xBase, yBase + 1), V(xBase + 1, yBase + 1), V(xBase, yBase), V(xBase + 1, yBase + 1), V(xBase + 1, yBase)]);

    static int Add(int[] triangles, int index, ReadOnlySpan<int> corners)
    {
        corners.CopyTo(triangles.AsSpan(index));
        return index + corners.Length;
    }

    /// <summary>Has it face the other way.</summary>
    public static void FlipTriangle(int[] triangles, int index) => (triangles[index], triangles[index + 1]) = (triangles[index + 1], triangles[index]);
}
