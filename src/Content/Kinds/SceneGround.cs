using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// The ground of a scene: hills of chance around a <c>height</c>, changed by what the element holds. <c>flat</c> makes it
/// even within a <c>radius</c>, <c>lake</c> digs to a <c>depth</c> (with 0 it only lays water over what is low) and may have an <c>uneven</c> shore, <c>rise</c> lifts it <c>from</c> a distance <c>to</c>
/// another, and <c>path</c> wears a way through <c>points</c>.
/// </summary>
sealed partial class SceneGround
{
    /// <summary>Between the corners of the ground.</summary>
    const int Step = 2;
    const float Jitter = .32f, Steep = .9f;

    sealed record Flat(Vector2 At, float Radius, float Up);
    sealed record Lake(Vector2 At, Vector2 Size, float Depth, float Uneven)
    {
        public bool Digs => Depth > 0;
    }
    sealed record Worn(Vector2[] Points, float Width);

    readonly List<Flat> _flats = [];
    readonly List<Lake> _lakes = [];
    readonly List<Worn> _paths = [];
    readonly float _height, _hills, _riseFrom, _riseTo, _rise;
    readonly int _seed, _corners;
    readonly Color[] _grass, _earth, _sand, _rock, _water;
    readonly Vector3[] _positions;
    readonly SceneHands _hands;

    public SceneGround(Element? element, int size, SceneHands hands)
    {
        _hands = hands;
        Size = size;
        _corners = size / Step + 1;
        _height = element?.Take("height", 2f) ?? 0;
        _hills = element?.Take("hills", 1.5f) ?? 0;
        _seed = (int)(element?.Take("seed", 1f) ?? 1);
        Color[] Take(string attribute, string usual) => [.. (element?.Take(attribute) ?? usual).Split(' ').Select(word =>
            Color.TryParse(word, out var color) ? color : throw element!.Error($"\"{word}\" is no colour"))];
        IsSnow = element?.Take("snow") == "true";
        Floor = element?.Take("floor");
        Paving = element?.Take("paving") ?? Floor;
        foreach (var laid in new[] { Floor, Paving })
            if (laid is not (null or "boards" or "slabs" or "tiles" or "setts"))
                throw element!.Error($"{laid} can't be laid: there are boards, slabs, tiles and setts");
        _grass = Take("grass", "#6B8C54 #8F9E57");
        _earth = Take("earth", "#B8946B #A88560");
        _sand = Take("sand", "#CCB885 #BFA878");
        _rock = Take("rock", "#8C808C #A0959B");
        _water = Take("water", "#4D8580 #0D263D");
        if (element?.Take("glints", 2, []) is [var down, var around])
            Glints = Vector3.Transform(-Vector3.UnitZ, Rotation.FromEuler(new(down, around, 0)));
        foreach (var child in element?.Children ?? [])
        {
            var at = new Vector2(child.Take("at", 2, [0, 0]));
            if (child.Kind == "flat")
                _flats.Add(new(at, child.Take("radius", 10f), child.Take("up", 0f)));
            else if (child.Kind == "lake")
                _lakes.Add(new(at, new(child.Take("size", 2, [10, 10])), child.Take("depth", 2f), child.Take("uneven", 0f)));
            else if (child.Kind == "rise")
                (_riseFrom, _riseTo, _rise) = (child.Take("from", size * .4f), child.Take("to", size * .5f), child.Take("height", 12f));
            else if (child.Kind == "path")
                _paths.Add(new([.. child.Take("points", 0, []).Chunk(2).Select(static p => new Vector2(p[0], p[^1]))], child.Take("width", 3f)));
            else
                TakeForm(child, at);
            child.CheckAllRead();
        }
        element?.CheckAllRead();
        _positions = MakeCorners();
    }

    public int Size { get; }

    /// <summary>Snow lies where grass would be, in its colours.</summary>
    public bool IsSnow { get; }

    /// <summary>What is laid in a house in place of grass, earth and sand: boards, slabs, tiles or setts. None outside.</summary>
    public string? Floor { get; }

    /// <summary>What paths are laid with; outside most are of earth.</summary>
    public string? Paving { get; }

    /// <inheritdoc cref="SceneHands.GrownAt"/>
    public ushort? GrownAt(int x, int z) => _hands.GrownAt(x, z);

    /// <summary>Lakes fill up to a little below the usual ground.</summary>
    public float WaterLevel => _height - .55f;

    public IEnumerable<(Vector2 At, Vector2 Size)> Lakes => _lakes.Select(static l => (l.At, l.Size));
    public IEnumerable<(Vector2[] Points, float Width)> Paths => _paths.Select(static p => (p.Points, p.Width));

    /// <summary>Low ground there lies under water.</summary>
    public bool IsLake(Vector2 at) => _lakes.Exists(l => ((at - l.At) / l.Size).Length() < 1.3f) || BrookAt(at) > 0;

    Vector3[] MakeCorners()
    {
        var random = new Random(_seed);
        var positions = new Vector3[_corners * _corners];
        for (var i = 0; i < positions.Length; i++)
        {
            var (column, row) = (i % _corners, i / _corners);
            var isRim = column == 0 || row == 0 || column == _corners - 1 || row == _corners - 1;
            var place = new Vector2(column, row) * Step - new Vector2(Size / 2f);
            var aside = new Vector2(random.NextSingle() - .5f, random.NextSingle() - .5f) * (2 * Jitter * Step); // or the ground would look woven
            place = isRim ? place : OntoWall(place) ?? place + aside;
            positions[i] = new(place.X, Math.Max(Shape(place) + _hands.HeightAt(place), 0), place.Y);
        }
        return positions;
    }

    float Shape(Vector2 at)
    {
        var hills = (Noise(at * .045f) - .5f) * 2.4f + (Noise(at * .13f + new Vector2(40)) - .5f) * .8f;
        var y = _height + hills * _hills;
        foreach (var flat in _flats)
            y = float.Lerp(_height + flat.Up, y, Smooth((Vector2.Distance(at, flat.At) - flat.Radius) / (flat.Radius * .8f + 3)));
        const float bank = .35f;
        foreach (var lake in _lakes.Where(static lake => lake.Digs)) // first all banks: where two lakes meet, one would fill the other
            y = float.Lerp(WaterLevel + bank, y, Smooth((Away(at, lake) - 1.45f) / .8f));
        foreach (var lake in _lakes.Where(static lake => lake.Digs))
            y -= (1 - Smooth(Away(at, lake))) * (lake.Depth + bank);
        if (_rise > 0)
            y += MathF.Pow(Math.Max(at.Length() - _riseFrom, 0) / (_riseTo - _riseFrom), 1.6f) * _rise * (.55f + .9f * Noise(at * .09f + new Vector2(90)));
        return Math.Max(ShapeForms(at, y), 0);
    }

    /// <summary>From the middle of a lake, where 1 is its rim, where the bank begins to fall.</summary>
    float Away(Vector2 at, Lake lake) => ((at - lake.At) / lake.Size).Length() + (Noise(at * .17f + new Vector2(11)) - .5f) * lake.Uneven;

    static float Smooth(float part)
    {
        part = Math.Clamp(part, 0, 1);
        return part * part * (3 - 2 * part);
    }

    /// <summary>From 0 to 1, without corners.</summary>
    public float Noise(Vector2 at)
    {
        var (x, y) = (MathF.Floor(at.X), MathF.Floor(at.Y));
        var (u, v) = (Smooth(at.X - x), Smooth(at.Y - y));
        return float.Lerp(float.Lerp(Chance((int)x, (int)y), Chance((int)x + 1, (int)y), u), float.Lerp(Chance((int)x, (int)y + 1), Chance((int)x + 1, (int)y + 1), u), v);
    }

    float Chance(int x, int y)
    {
        var hash = (uint)(x * 374761393 + y * 668265263 + _seed * 1274126177);
        hash = (hash ^ hash >> 13) * 1274126177;
        return ((hash ^ hash >> 16) & 0xffff) / 65535f;
    }

    /// <summary>Corners stand a little aside, so a place may lie in the next square: most lie in their own.</summary>
    static readonly (int, int)[] Around = [(0, 0), (0, -1), (-1, 0), (0, 1), (1, 0), (-1, -1), (1, -1), (-1, 1), (1, 1)];

    /// <summary>The height of the ground as it is drawn.</summary>
    public float HeightAt(float x, float z)
    {
        var (column, row) = ((int)((x + Size / 2f) / Step), (int)((z + Size / 2f) / Step));
        var at = new Vector2(x, z);
        foreach (var (dc, dr) in Around)
        {
            var (c, r) = (column + dc, row + dr);
            if (c < 0 || r < 0 || c >= _corners - 1 || r >= _corners - 1)
                continue;
            var (a, b, d, e) = (_positions[r * _corners + c], _positions[(r + 1) * _corners + c], _positions[(r + 1) * _corners + c + 1], _positions[r * _corners + c + 1]);
            if ((HeightIn(at, a, b, d) ?? HeightIn(at, a, d, e)) is { } height)
                return height;
        }
        return Shape(at);
    }

    /// <summary>In tenths of a unit, along z and then x, as the scene's file has them.</summary>
    public short[,] Heights(TerrainConfig config)
    {
        var samples = config.sceneHeightmapResolution;
        var heights = new short[samples, samples];
        for (var z = 0; z < samples; z++)
            for (var x = 0; x < samples; x++)
                heights[z, x] = (short)MathF.Floor(HeightAt(x * Size / (float)samples - Size / 2f, z * Size / (float)samples - Size / 2f) * 10);
        return heights;
    }

    static float? HeightIn(Vector2 at, Vector3 a, Vector3 b, Vector3 c)
    {
        const float rim = -.0001f;
        var whole = (b.Z - c.Z) * (a.X - c.X) + (c.X - b.X) * (a.Z - c.Z);
        var u = ((b.Z - c.Z) * (at.X - c.X) + (c.X - b.X) * (at.Y - c.Z)) / whole;
        var v = ((c.Z - a.Z) * (at.X - c.X) + (a.X - c.X) * (at.Y - c.Z)) / whole;
        return u >= rim && v >= rim && u + v <= 1 - rim ? a.Y * u + b.Y * v + c.Y * (1 - u - v) : null;
    }

    /// <summary>How much of a path lies there, from 0 to 1.</summary>
    public float PathAt(Vector2 at)
    {
        var most = 0f;
        foreach (var path in _paths)
            for (var i = 0; i + 1 < path.Points.Length; i++)
            {
                var (from, way) = (path.Points[i], path.Points[i + 1] - path.Points[i]);
                var nearest = from + way * Math.Clamp(Vector2.Dot(at - from, way) / way.LengthSquared(), 0, 1);
                most = Math.Max(most, 1 - Smooth((Vector2.Distance(at, nearest) - path.Width * .35f) / (path.Width * .35f)));
            }
        return most;
    }

    /// <summary>How near a lake is: 0 away from all, 1 from its rim on.</summary>
    float ShoreAt(Vector2 at)
    {
        var nearest = BrookAt(at);
        foreach (var lake in _lakes)
            nearest = Math.Max(nearest, lake.Digs ? 1 - Smooth((Away(at, lake) - .82f) * 4) : Vector2.Clamp(at, lake.At - lake.Size, lake.At + lake.Size) == at ? BeachAt(at) : 0);
        return nearest;
    }

    /// <summary>From 1 by the water to 0 a little above it.</summary>
    float BeachAt(Vector2 at) => 1 - Smooth((HeightAt(at.X, at.Y) - WaterLevel - .2f) / .5f);

    /// <summary>How much it rises over a unit of length.</summary>
    public float SlopeAt(float x, float z) =>
        new Vector2(HeightAt(x + .7f, z) - HeightAt(x - .7f, z), HeightAt(x, z + .7f) - HeightAt(x, z - .7f)).Length() / 1.4f;

    /// <summary>Away from water and from the middle of even places, grass grows where no path is.</summary>
    public bool IsGrassy(Vector2 at) => ShoreAt(at) < .25f && _hands.GroundAt(at, SceneRecipe.TileSize) is not { X: < .5f } && !_flats.Exists(f => Vector2.Distance(f.At, at) < f.Radius * .25f);

    public Color[] GrassColors => _grass;

    /// <summary>Where it is shallow, and where it is deep.</summary>
    public (Color Shallow, Color Deep) WaterColors => (_water[0], _water[Math.Min(1, _water.Length - 1)]);

    /// <summary>What lakes mirror of the sky; without a third colour of theirs that of the scene.</summary>
    public Color? Mirrored => _water is [_, _, var sky, ..] ? sky : null;

    /// <summary>Where the light comes from that glitters on lakes, if not from the sun: <c>glints</c> turns it as a sun.</summary>
    public Vector3? Glints { get; }

    /// <summary>Trees grow there.</summary>
    public bool IsWild(Vector2 at, float away) =>
        ShoreAt(at) == 0 && SlopeAt(at.X, at.Y) < Steep && PathAt(at) < .05f && !_flats.Exists(f => Vector2.Distance(f.At, at) < f.Radius * away) &&
        !_ledges.Exists(l => Vector2.Distance(l.At, at) < l.Radius); // who lands there would vanish behind a tree

    /// <summary>The piece of ground around a place.</summary>
    public Mesh MakeTile(Vector2 middle, int size)
    {
        var mesh = new Mesh();
        var side = size / Step + 1;
        var (column, row) = ((int)(middle.X + Size / 2f - size / 2f) / Step, (int)(middle.Y + Size / 2f - size / 2f) / Step);
        var positions = mesh.Positions.Write(side * side);
        var normals = mesh.Normals.Write(side * side);
        var colors = mesh.Colors.Write(side * side);
        var places = mesh.Uv.Write(side * side);
        for (var i = 0; i < positions.Length; i++)
        {
            var at = (row + i / side) * _corners + column + i % side;
            positions[i] = _positions[at] - new Vector3(middle.X, 0, middle.Y);
            normals[i] = NormalOf(at);
            colors[i] = TintAt(_positions[at], new(at)).Packed; // neighbours agree on their rim
            places[i] = new(positions[i].X / size + .5f, positions[i].Z / size + .5f);
        }
        mesh.Uv2.Set(mesh.Uv.Items);
        mesh.SetTriangles(Squares(side));
        return mesh;
    }

    /// <summary>Away from the ground around a corner.</summary>
    Vector3 NormalOf(int corner)
    {
        var (row, column) = (corner / _corners * _corners, corner % _corners);
        var along = _positions[row + Math.Min(column + 1, _corners - 1)] - _positions[row + Math.Max(column - 1, 0)];
        var ahead = _positions[Math.Min(row / _corners + 1, _corners - 1) * _corners + column] - _positions[Math.Max(row / _corners - 1, 0) * _corners + column];
        return Vector3.Normalize(Vector3.Cross(ahead, along));
    }
}
