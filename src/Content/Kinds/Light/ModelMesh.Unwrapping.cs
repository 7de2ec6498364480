/*
 * Cuts the surface of a mesh into flat pieces and gives each corner a place in a square from 0 to
 * 1. Unwrap has FindPieces group the triangles, copies their corners so that no two pieces share
 * one, and swaps the new lists in; LayOut then packs the pieces and appends to _lightPlaces in the
 * order of _positions, one place for each corner.
 */
namespace Vela.Content.Kinds;

sealed partial class ModelMesh // its surface laid out flat, so that baked light has a place for each spot of it
{
    /// <summary>Free room around each piece, in metres: neighbours would shine into it.</summary>
    const float Rim = .3f;
    /// <summary>
    /// Least cosine between two normals that still count as one plane, an angle of about 2.6
    /// degrees.
    /// </summary>
    const float Even = .999f;

    readonly List<Vector2> _lightPlaces = [];

    /// <summary>Parts the surface into even pieces, each with corners of its own, and puts them side by side.</summary>
    public void Unwrap()
    {
        var pieces = FindPieces();
        var (positions, colors, corners, flat, pieceOf) = (new List<Vector3>(), new List<uint>(), new List<uint>(), new List<Vector2>(), new List<int>());
        foreach (var (number, triangles) in pieces.Index())
        {
            var normal = NormalOf(triangles[0]);
            // Another axis is taken for floors and ceilings, where the cross product with UnitY
            // would shrink to nothing and have no direction.
            var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(normal.Y) > .9f ? Vector3.UnitX : Vector3.UnitY, normal));
            var up = Vector3.Cross(normal, right);
            // Starts empty for each piece: a corner is shared within a piece but copied between
            // them, so a cube with 8 corners ends up with 24.
            var known = new Dictionary<uint, uint>();
            foreach (var triangle in triangles)
                for (var i = triangle; i < triangle + 3; i++)
                {
                    if (!known.TryGetValue(_corners[i], out var corner))
                    {
                        known[_corners[i]] = corner = (uint)positions.Count;
                        var p = _positions[(int)_corners[i]];
                        positions.Add(p);
                        colors.Add(_colors[(int)_corners[i]]);
                        flat.Add(new(Vector3.Dot(p, right), Vector3.Dot(p, up)));
                        pieceOf.Add(number);
                    }
                    corners.Add(corner);
                }
        }
        // Only now, since the loop and NormalOf read the old lists, and the numbers in the pieces
        // point into the old _corners.
        Replace(_positions, positions);
        Replace(_colors, colors);
        Replace(_corners, corners);
        LayOut(flat, pieceOf, pieces.Count);
    }

    static void Replace<T>(List<T> old, List<T> by)
    {
        old.Clear();
        old.AddRange(by);
    }

    Vector3 NormalOf(int triangle)
    {
        var a = _positions[(int)_corners[triangle]];
        return Vector3.Normalize(Vector3.Cross(_positions[(int)_corners[triangle + 1]] - a, _positions[(int)_corners[triangle + 2]] - a));
    }

    /// <summary>Triangles that share a side and lie in one plane, by the places of their first corners in the list.</summary>
    List<List<int>> FindPieces()
    {
        var bySide = new Dictionary<(Vector3, Vector3), List<int>>();
        // Compares places in whole millimetres instead of corner numbers, so triangles with
        // separate corners at the same spot still count as neighbours.
        Vector3 At(int corner) => Vector3.Round(_positions[(int)_corners[corner]] * 1000);
        for (var i = 0; i < _corners.Count; i++)
        {
            // The next corner wraps around within its triangle: after 5 comes 3.
            var (a, b) = (At(i), At(i / 3 * 3 + (i + 1) % 3));
            // Kept both ways round, as neighbours may run along their common side in opposite
            // directions.
            foreach (var side in ((Vector3, Vector3)[])[(a, b), (b, a)])
                if (!bySide.TryAdd(side, [i / 3 * 3]))
                    bySide[side].Add(i / 3 * 3);
        }
        var (pieces, seen) = (new List<List<int>>(), new HashSet<int>());
        for (var first = 0; first < _corners.Count; first += 3)
        {
            if (!seen.Add(first))
                continue;
            var (piece, normal) = (new List<int> { first }, NormalOf(first));
            // The piece grows while it is walked, until no neighbour is left to add. Each is
            // measured against the first triangle, not the one beside it, so a gentle curve can't
            // creep into one piece.
            for (var i = 0; i < piece.Count; i++)
                for (var side = 0; side < 3; side++)
                    foreach (var next in bySide[(At(piece[i] + side), At(piece[i] + (side + 1) % 3))])
                        if (!seen.Contains(next) && Vector3.Dot(NormalOf(next), normal) > Even && seen.Add(next))
                            piece.Add(next);
            pieces.Add(piece);
        }
        return pieces;
    }

    /// <summary>Puts the pieces in rows of a square, the highest first.</summary>
    void LayOut(List<Vector2> flat, List<int> pieceOf, int count)
    {
        var (min, max) = (new Vector2[count], new Vector2[count]);
        Array.Fill(min, new(float.MaxValue));
        Array.Fill(max, new(float.MinValue));
        for (var i = 0; i < flat.Count; i++)
            (min[pieceOf[i]], max[pieceOf[i]]) = (Vector2.Min(min[pieceOf[i]], flat[i]), Vector2.Max(max[pieceOf[i]], flat[i]));
        var sizes = Enumerable.Range(0, count).Select(i => max[i] - min[i] + new Vector2(Rim)).ToArray();
        // A tenth more than the area of all, for gaps, but no narrower than the widest piece.
        // Needs at least one piece, as Max throws on none.
        var side = Math.Max(MathF.Sqrt(sizes.Sum(static s => s.X * s.Y) * 1.1f), sizes.Max(static s => s.X));
        var corners = new Vector2[count];
        var (at, rowHeight) = (Vector2.Zero, 0f);
        foreach (var i in Enumerable.Range(0, count).OrderByDescending(i => sizes[i].Y))
        {
            // The small allowance keeps rounding from pushing a piece that just fits into a new
            // row.
            if (at.X + sizes[i].X > side * 1.0001f)
                (at, rowHeight) = (new(0, at.Y + rowHeight), 0);
            corners[i] = at;
            (at.X, rowHeight) = (at.X + sizes[i].X, Math.Max(rowHeight, sizes[i].Y));
        }
        // Rows may end up higher than the square was guessed. Six sides of a 1 m cube take 1.3
        // each: side is 3.34, two fit in a row, and three rows make the whole 3.9.
        var whole = Math.Max(side, at.Y + rowHeight);
        // Half the rim goes before each piece and half stays behind it. One divisor for both axes
        // keeps the shapes true.
        for (var i = 0; i < flat.Count; i++)
            _lightPlaces.Add((flat[i] - min[pieceOf[i]] + corners[pieceOf[i]] + new Vector2(Rim / 2)) / whole);
    }
}
