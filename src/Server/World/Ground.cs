using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Server;

/// <summary>Where one can stand in a scene: the cells on which clients walk.</summary>
public sealed class Ground
{
    const float Step = .4f;
    const int FarthestRing = 60;

    readonly NavGridCells _cells;

    public Ground(int resource) => _cells = NavGridCells.Read(NavGrid.ReadPacked($"assets/data/scenes/{resource}/navgrid.bytes.ab"));

    public bool CanStand(Vector2 place)
    {
        _cells.Find(new(place.X, 0, place.Y), out var x, out var z);
        foreach (var surface in _cells.Column(x, z))
            if (surface.surfaceType is SurfaceType.Ground or SurfaceType.Roof or SurfaceType.Water)
                return true;
        return false;
    }

    /// <summary>Whether one stands there with dry feet: on the ground, a deck or a bridge.</summary>
    public bool IsDry(Vector2 place)
    {
        _cells.Find(new(place.X, 0, place.Y), out var x, out var z);
        foreach (var surface in _cells.Column(x, z))
            if (surface.surfaceType is SurfaceType.Ground or SurfaceType.Roof)
                return true;
        return false;
    }

    /// <summary>Whether the scene reaches as far as that.</summary>
    public bool IsInside(Vector2 place)
    {
        _cells.Find(new(place.X, 0, place.Y), out var x, out var z);
        return !_cells.Column(x, z).IsEmpty;
    }

    /// <summary>The place or, where nobody can stand, one beside it; the middle of the scene for one far outside.</summary>
    public Vector2 Nearest(Vector2 place, bool dry = false)
    {
        for (var ring = 0; ring <= FarthestRing; ring++)
            for (var i = 0; i < ring * 6 + 1; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / (ring * 6 + 1));
                if (place + new Vector2(sin, cos) * (ring * Step) is var beside && (dry ? IsDry(beside) : CanStand(beside)))
                    return beside;
            }
        return Vector2.Zero;
    }

    /// <summary>The cells of a straight line, as a row of <see cref="MapCollisionData"/> has them: two side by side, so that nobody slips through.</summary>
    public string CellsOf(Vector2 from, Vector2 to)
    {
        var cells = new HashSet<string>();
        var aside = Vector2.Normalize(new(from.Y - to.Y, to.X - from.X)) * (_cells.CellSize.X * .7f);
        var steps = (int)MathF.Ceiling(Vector2.Distance(from, to) / Step);
        for (var i = 0; i <= steps; i++)
            foreach (var place in (ReadOnlySpan<Vector2>)[Vector2.Lerp(from, to, (float)i / steps), Vector2.Lerp(from, to, (float)i / steps) + aside])
            {
                _cells.Find(new(place.X, 0, place.Y), out var x, out var z);
                if (!_cells.Column(x, z).IsEmpty)
                    cells.Add($"{x},{z},0");
            }
        return string.Join(';', cells);
    }

    /// <summary>How far one gets on the straight way, and with <paramref name="dry"/> without getting wet.</summary>
    public Vector2 Reach(Vector2 from, Vector2 to, bool dry = false)
    {
        var steps = (int)MathF.Ceiling(Vector2.Distance(from, to) / Step);
        var reached = from;
        for (var i = 1; i <= steps; i++)
        {
            var next = Vector2.Lerp(from, to, (float)i / steps);
            if (!(dry ? IsDry(next) : CanStand(next)))
                break;
            reached = next;
        }
        return reached;
    }

    /// <summary>Where to go straight to at first, for whoever wants to get somewhere with dry feet; nothing where that is too far around.</summary>
    public Vector2? Around(Vector2 from, Vector2 to)
    {
        const float stride = 2;
        const int most = 1200;
        if (IsStraight(to))
            return to;
        var (open, known) = (new PriorityQueue<(int X, int Z), float>(), new Dictionary<(int X, int Z), ((int X, int Z) Before, float Way)> { [default] = default });
        open.Enqueue(default, 0);
        while (known.Count < most && open.TryDequeue(out var here, out _))
        {
            if (Vector2.Distance(At(here), to) < stride)
            {
                while (here != default && !IsStraight(At(here)))
                    here = known[here].Before;
                return here == default ? null : At(here);
            }
            for (var side = 0; side < 9; side++)
            {
                var next = (X: here.X + side % 3 - 1, Z: here.Z + side / 3 - 1);
                var way = known[here].Way + Vector2.Distance(At(here), At(next));
                if (known.TryGetValue(next, out var other) && other.Way <= way || !IsDry(At(next)) || !IsDry((At(here) + At(next)) / 2))
                    continue;
                known[next] = (here, way);
                open.Enqueue(next, way + Vector2.Distance(At(next), to));
            }
        }
        return null;

        Vector2 At((int X, int Z) place) => from + stride * new Vector2(place.X, place.Z);
        bool IsStraight(Vector2 place) => Vector2.Distance(Reach(from, place, dry: true), place) < Step;
    }
}
