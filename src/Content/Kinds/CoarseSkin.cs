/*
 * Thins a mesh by collapsing edges, the cheapest first, until no step below the allowed cost is
 * left. Shrinking gives each corner a Quadric, the sum of squared distances from the planes of its
 * triangles and rims, in a space of place and colour together. Its constructor fills these and
 * queues the first steps, Run takes steps from the queue and Move carries them out and queues new
 * ones, and Corners then holds the remaining triangles. Corners only ever go into existing ones,
 * so Of can copy colours, uv and bone weights from the whole mesh without blending.
 */
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Leaves out what nobody sees of a figure that is far away: corners go one after the other, each into a neighbour, as long as
/// neither shape nor colour moves by more than a trifle.
/// </summary>
static class CoarseSkin
{
    /// <summary>A change from black to white counts as a decimetre.</summary>
    const double ColorWeight = .1;
    /// <summary>
    /// Three for the place, three for the colour.
    /// </summary>
    const int Dimensions = 6;
    /// <summary>
    /// The first two are cosines: a triangle may turn by about 72 degrees in one step, and two
    /// whose normals are more than about 134 degrees apart count as folded onto each other. The
    /// last is the least height of a triangle, in the unit of the positions.
    /// </summary>
    const float LeastTurn = .3f, Folded = -.7f, Thinnest = .004f;

    /// <summary>None where nothing would be left.</summary>
    /// <param name="tolerance">In metres.</param>
    public static Mesh? Of(Mesh whole, double tolerance)
    {
        // Costs are squared distances, so the tolerance is squared as well: .01 allows a cost of
        // .0001.
        var skin = new Shrinking(whole, tolerance * tolerance);
        skin.Run();
        var corners = skin.Corners;
        if (corners.Count == 0)
            return null;
        // Corners that no triangle uses any more drop out and the rest close up in their old
        // order: if 2, 5 and 9 are kept, they become 0, 1 and 2. All columns are chosen by this
        // one list, so their rows still match.
        var kept = corners.Distinct().Order().ToArray();
        var places = kept.Index().ToDictionary(static k => k.Item, static k => (uint)k.Index);
        T[] Choose<T>(MeshColumn<T> column) where T : unmanaged
        {
            var all = column.Items.ToArray();
            return all.Length == 0 ? [] : [.. kept.Select(i => all[i])];
        }
        var mesh = new Mesh { BindPoses = whole.BindPoses, bounds = whole.bounds };
        mesh.Positions.Set(Choose(whole.Positions));
        mesh.Colors.Set(Choose(whole.Colors));
        mesh.Uv.Set(Choose(whole.Uv));
        mesh.BoneWeights.Set(Choose(whole.BoneWeights));
        mesh.SetTriangles([.. corners.Select(corner => places[corner])]);
        return mesh;
    }

    /// <summary>How far a place with a colour lies from the planes that met in a corner, in squares.</summary>
    sealed class Quadric
    {
        /// <summary>
        /// The sum of all planes in the form x·A·x + 2b·x + c. Adding two quadrics adds their
        /// coefficients, so a corner keeps the planes of all that went into it at no further size.
        /// </summary>
        readonly double[] _a = new double[Dimensions * Dimensions], _b = new double[Dimensions];
        double _c;

        public void Add(Quadric other)
        {
            for (var i = 0; i < _a.Length; i++)
                _a[i] += other._a[i];
            for (var i = 0; i < Dimensions; i++)
                _b[i] += other._b[i];
            _c += other._c;
        }

        /// <summary>The distance from a plane through a place along two directions, at right angles and of length one; any others when there is only one.</summary>
        public void AddPlane(double[] place, double[] along, double[] across)
        {
            double DotOf(double[] a, double[] b) => a.Zip(b, static (x, y) => x * y).Sum();
            var (pa, pc) = (DotOf(place, along), DotOf(place, across));
            for (var i = 0; i < Dimensions; i++)
            {
                // Takes the share along both directions out of the identity; what is left measures
                // only the way off the plane. For a plane through the origin along x and y, the
                // point (5, 7, .01) with no colour costs .01² = .0001. A direction of zeros takes
                // nothing out, which makes it the distance from a line.
                for (var j = 0; j < Dimensions; j++)
                    _a[i * Dimensions + j] += (i == j ? 1 : 0) - along[i] * along[j] - across[i] * across[j];
                _b[i] += pa * along[i] + pc * across[i] - place[i];
            }
            _c += DotOf(place, place) - pa * pa - pc * pc;
        }

        public double At(double[] place)
        {
            var sum = _c;
            for (var i = 0; i < Dimensions; i++)
            {
                sum += 2 * _b[i] * place[i];
                for (var j = 0; j < Dimensions; j++)
                    sum += place[i] * _a[i * Dimensions + j] * place[j];
            }
            return sum;
        }
    }

    sealed class Shrinking
    {
        readonly double _mostCost;
        readonly Vector3[] _positions;
        readonly double[][] _places;
        readonly Quadric[] _quadrics;
        /// <summary>
        /// The triangles at each corner. A triangle lies in the sets of all its three corners, with
        /// the same order of corners in each, and AddTriangles and Move must keep it so.
        /// </summary>
        readonly HashSet<(uint A, uint B, uint C)>[] _around;
        /// <summary>
        /// Goes up whenever a corner takes part in a move, which makes the steps queued earlier for
        /// it outdated.
        /// </summary>
        readonly int[] _versions;
        readonly PriorityQueue<(uint From, uint To, int Version), double> _steps = new();

        public Shrinking(Mesh mesh, double mostCost)
        {
            // The order matters from here: AddRims reads the triangles that AddTriangles enters,
            // and Offer needs quadrics that hold both faces and rims. Colours and bone weights
            // must be there for every position.
            _mostCost = mostCost;
            _positions = mesh.Positions.Items.ToArray();
            var colors = mesh.Colors.Items.ToArray();
            _places = [.. _positions.Select((p, i) => new[]
            {
                p.X, p.Y, p.Z, (colors[i] & 255) / 255.0 * ColorWeight, (colors[i] >> 8 & 255) / 255.0 * ColorWeight, (colors[i] >> 16 & 255) / 255.0 * ColorWeight,
            })];
            _quadrics = [.. _positions.Select(static _ => new Quadric())];
            _around = [.. _positions.Select(static _ => new HashSet<(uint, uint, uint)>())];
            _versions = new int[_positions.Length];
            AddTriangles(mesh);
            AddRims();
            for (var i = 0u; i < _positions.Length; i++)
                Offer(i);
        }

        /// <summary>What is left, three for each triangle.</summary>
        public List<uint> Corners
        {
            get
            {
                var corners = new List<uint>();
                foreach (var (a, b, c) in _around.SelectMany(static triangles => triangles).Distinct())
                    corners.AddRange([a, b, c]);
                return corners;
            }
        }

        void AddTriangles(Mesh mesh)
        {
            // Corners that lie at one place count as one, or the ends of bodies would come apart.
            var (first, weights) = (new Dictionary<(Vector3, uint, BoneWeight), uint>(), mesh.BoneWeights.Items.ToArray());
            var one = new uint[_positions.Length];
            // The first corner with a given position, colour and bone weights stands for all like
            // it. Uv isn't compared, so the first one's is kept; corners that follow other bones
            // stay apart.
            for (var i = 0u; i < one.Length; i++)
                one[i] = first.TryGetValue((_positions[i], mesh.Colors.Items[(int)i], weights[i]), out var known) ? known : first[(_positions[i], mesh.Colors.Items[(int)i], weights[i])] = i;
            var all = mesh.Triangles();
            for (var i = 0; i < all.Length; i += 3)
            {
                var (a, b, c) = (one[all[i]], one[all[i + 1]], one[all[i + 2]]);
                // Joining corners can leave a triangle with only two different ones, which has no
                // plane.
                if (a == b || b == c || c == a)
                    continue;
                foreach (var corner in (uint[])[a, b, c])
                    _around[corner].Add((a, b, c));
                // The plane runs through colour as well as space, so on a flat face with an even
                // gradient a move costs nothing, while a sudden change of colour does cost.
                var along = Direction(_places[a], _places[b], null);
                var across = Direction(_places[a], _places[c], along);
                foreach (var corner in (uint[])[a, b, c])
                    _quadrics[corner].AddPlane(_places[a], along, across);
            }
        }

        /// <summary>Where a body is open, or a sheet as thin as a feather, its rim stays in its place: it counts as the edge of a wall.</summary>
        void AddRims()
        {
            var triangles = _around.SelectMany(static t => t).Distinct().ToArray();
            Vector3 UpOf((uint A, uint B, uint C) t) => Vector3.Normalize(Vector3.Cross(_positions[t.B] - _positions[t.A], _positions[t.C] - _positions[t.A]));
            var edges = new Dictionary<(uint, uint), Vector3>();
            foreach (var triangle in triangles)
                foreach (var edge in ((uint, uint)[])[(triangle.A, triangle.B), (triangle.B, triangle.C), (triangle.C, triangle.A)])
                    edges[edge] = UpOf(triangle);
            foreach (var (a, b, c) in triangles)
                foreach (var (from, to) in ((uint, uint)[])[(a, b), (b, c), (c, a)])
                {
                    var up = UpOf((a, b, c));
                    // Neighbours wound the same way run along their common edge in opposite
                    // directions, hence the lookup with the ends swapped. The edge is a rim if
                    // nothing lies beyond it, or if what does is folded back.
                    if (edges.TryGetValue((to, from), out var beyond) && Vector3.Dot(up, beyond) > Folded)
                        continue;
                    var along = Direction(_places[from], _places[to], null);
                    // The wall stands on the edge, upright to the triangle. A corner can slide
                    // along a straight rim for nothing, but leaving it inwards by .02 adds .0004
                    // for each such wall.
                    double[] across = [up.X, up.Y, up.Z, 0, 0, 0];
                    _quadrics[from].AddPlane(_places[from], along, across);
                    _quadrics[to].AddPlane(_places[from], along, across);
                }
        }

        /// <summary>From one place to another, at a right angle to another direction.</summary>
        static double[] Direction(double[] from, double[] to, double[]? besides)
        {
            var way = new double[Dimensions];
            for (var i = 0; i < Dimensions; i++)
                way[i] = to[i] - from[i];
            if (besides is not null)
            {
                // Takes out the part that runs along the other direction, which must have length
                // one or be zeros: (3, 4) besides (1, 0) leaves (0, 4), and so (0, 1).
                var share = way.Zip(besides, static (x, y) => x * y).Sum();
                for (var i = 0; i < Dimensions; i++)
                    way[i] -= share * besides[i];
            }
            var length = Math.Sqrt(way.Sum(static x => x * x));
            return length < 1e-9 ? new double[Dimensions] : Array.ConvertAll(way, x => x / length);
        }

        IEnumerable<uint> Neighbours(uint corner) => _around[corner].SelectMany(static t => (uint[])[t.A, t.B, t.C]).Where(other => other != corner).Distinct();

        void Offer(uint from)
        {
            // Only the quadric of the corner that goes is asked, at the place where it would end.
            foreach (var to in Neighbours(from))
                if (_quadrics[from].At(_places[to]) is var cost && cost < _mostCost)
                    _steps.Enqueue((from, to, _versions[from] + _versions[to]), cost);
        }

        public void Run()
        {
            // Versions only grow, so an equal sum means that neither end has changed since the
            // step was queued. The counts are needed besides: a corner can lose its last triangle
            // through a move between two others, without a new version.
            while (_steps.TryDequeue(out var step, out _))
                if (step.Version == _versions[step.From] + _versions[step.To] && _around[step.From].Count > 0 && _around[step.To].Count > 0 && KeepsItsShape(step.From, step.To))
                    Move(step.From, step.To);
        }

        /// <summary>No triangle turns over or shrinks to a line, which would sparkle, and the body stays one.</summary>
        bool KeepsItsShape(uint from, uint to)
        {
            // An edge inside a closed surface has two common neighbours, one on a rim has one.
            // With a third, the collapse would press separate parts of the surface together.
            if (Neighbours(from).Intersect(Neighbours(to)).Count() > 2)
                return false;
            foreach (var (a, b, c) in _around[from])
            {
                // Triangles at both ends vanish in the move, so their shape doesn't matter.
                if (a == to || b == to || c == to)
                    continue;
                Vector3 At(uint corner) => _positions[corner == from ? to : corner];
                var before = Vector3.Cross(_positions[b] - _positions[a], _positions[c] - _positions[a]);
                var after = Vector3.Cross(At(b) - At(a), At(c) - At(a));
                var longest = Math.Max(Vector3.Distance(At(a), At(b)), Math.Max(Vector3.Distance(At(b), At(c)), Vector3.Distance(At(c), At(a))));
                // The cross product is twice the area, so divided by the longest side it gives the
                // height: with a side of .1 it must reach .0004. The turn is measured against the
                // triangle as it stands now, so several moves can add up to more.
                if (after.Length() < Thinnest * longest || Vector3.Dot(before, after) < LeastTurn * before.Length() * after.Length())
                    return false;
            }
            return true;
        }

        void Move(uint from, uint to)
        {
            // A copy, because the loop removes triangles from this very set.
            foreach (var triangle in _around[from].ToArray())
            {
                var (a, b, c) = triangle;
                foreach (var corner in (uint[])[a, b, c])
                    _around[corner].Remove(triangle);
                if (a == to || b == to || c == to)
                    continue;
                // Each corner keeps its position in the triple, so the triangle still faces the
                // same way.
                var moved = (a == from ? to : a, b == from ? to : b, c == from ? to : c);
                foreach (var corner in (uint[])[moved.Item1, moved.Item2, moved.Item3])
                    _around[corner].Add(moved);
            }
            // Quadric and versions must be up to date before new steps are queued. With the sum,
            // the costs of earlier moves count on, and many small ones can't drift past the limit
            // unnoticed.
            _quadrics[to].Add(_quadrics[from]);
            _versions[to]++;
            _versions[from]++;
            Offer(to);
            // Offer queued the steps away from this corner; these are the ones towards it, whose
            // earlier entries are outdated by the new version.
            foreach (var other in Neighbours(to))
                if (_quadrics[other].At(_places[to]) is var cost && cost < _mostCost)
                    _steps.Enqueue((other, to, _versions[other] + _versions[to]), cost);
        }
    }
}
