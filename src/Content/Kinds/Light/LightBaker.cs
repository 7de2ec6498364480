namespace Vela.Content.Kinds;

/// <summary>A lamp: where it hangs, how far it shines and how strongly, and the thing that is no obstacle to it.</summary>
readonly record struct Lamp(Vector3 At, float Reach, float Strength, int Owner);

/// <summary>
/// Works out how much of the lamps, the sky and the sun reaches each of many places of a scene: the red, green and blue of its
/// pictures of baked light. It looks at the scene from many sides instead of following rays, which takes a second or two.
/// </summary>
sealed class LightBaker(Vector3 sunWay)
{
    const int Suns = 12, Skies = 28;
    /// <summary>Half of the width of the sun, which makes its shadows soft: as a part of the distance.</summary>
    const float SunSize = .035f;
    /// <summary>What comes back from the ground and from things reaches into every corner.</summary>
    const float Returned = .3f;
    /// <summary>As the shader has it where red is full.</summary>
    const float BrightestLamp = 2;

    /// <summary>A thing with its part of the list of triangles, in a ball.</summary>
    readonly record struct Thing(int Id, int First, int End, Vector3 Middle, float Radius);

    readonly List<Vector3> _corners = [];
    readonly List<Thing> _things = [];
    readonly List<Vector3> _places = [], _normals = [];
    readonly List<float> _depths = [];
    int _ground;

    public List<Lamp> Lamps { get; } = [];

    /// <summary>Something in the way of light: three corners for each triangle.</summary>
    /// <param name="id">0 for the ground, which is added first. Hills don't stand in the way of the sun, or valleys would lie in the dark from the afternoon on.</param>
    public void AddSolid(IReadOnlyList<Vector3> corners, int id)
    {
        if (id == 0)
            _ground = corners.Count;
        if (corners.Count == 0)
            return;
        var middle = corners.Aggregate(Vector3.Zero, static (sum, p) => sum + p) / corners.Count;
        if (id > 0)
            _things.Add(new(id, _corners.Count, _corners.Count + corners.Count, middle, corners.Max(p => Vector3.Distance(p, middle))));
        _corners.AddRange(corners);
    }

    /// <summary>A place whose light is wanted. Answers its number.</summary>
    /// <param name="normal">None for one that is lit from all sides.</param>
    /// <param name="depth">It lies so deep within a thing that is no obstacle to it.</param>
    public int AddPlace(Vector3 place, Vector3 normal, float depth = 0)
    {
        _depths.Add(depth);
        _places.Add(place);
        _normals.Add(normal);
        return _places.Count - 1;
    }

    /// <summary>Red, green and blue of each place.</summary>
    public byte[] Bake()
    {
        var corners = _corners.ToArray();
        var extent = corners.Max(static p => MathF.Max(MathF.Abs(p.X), MathF.Abs(p.Z)));
        var size = extent > 100 ? 3072 : 2048;
        var (sun, sky, skyWhole) = (new int[_places.Count], new int[_places.Count], new int[_places.Count]);
        var chance = new Random(1);
        var views = new List<(Vector3 Way, bool IsSun, Vector2 Shift)>();
        for (var i = 0; i < Suns; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f); // points that fill a disc evenly
            var away = SunSize * MathF.Sqrt((i + .5f) / Suns);
            var aside = Vector3.Normalize(Vector3.Cross(sunWay, Vector3.UnitY));
            views.Add((Vector3.Normalize(sunWay + aside * (sin * away) + Vector3.Cross(aside, sunWay) * (cos * away)), true, new(chance.NextSingle(), chance.NextSingle())));
        }
        for (var i = 0; i < Skies; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var down = .12f + .88f * (i + .5f) / Skies;
            var side = MathF.Sqrt(1 - down * down);
            views.Add((new(sin * side, -down, cos * side), false, new(chance.NextSingle(), chance.NextSingle())));
        }
        // Each view takes a large picture: a few at a time.
        Parallel.ForEach(views, new ParallelOptions { MaxDegreeOfParallelism = Math.Min(Environment.ProcessorCount, 8) }, () => (Sun: new LightView(size), Sky: new LightView(size / 2)), (view, _, pictures) =>
        {
            var drawn = view.IsSun ? pictures.Sun : pictures.Sky;
            drawn.Draw(corners.AsSpan(view.IsSun ? _ground : 0), view.Way, view.Shift);
            var reached = view.IsSun ? sun : sky;
            for (var i = 0; i < _places.Count; i++)
            {
                var facing = _normals[i] == default ? 1 : -Vector3.Dot(_normals[i], view.Way);
                if (facing <= .02f)
                    continue;
                var slope = MathF.Min(MathF.Sqrt(1 - MathF.Min(facing * facing, 1)) / facing, 4);
                var isLit = drawn.Reaches(_places[i] - view.Way * _depths[i], slope);
                // Whole numbers make the same sum in any order.
                var share = view.IsSun ? 1 : (int)(facing * 1000);
                if (isLit)
                    Interlocked.Add(ref reached[i], share);
                if (!view.IsSun)
                    Interlocked.Add(ref skyWhole[i], share);
            }
            return pictures;
        }, static _ => { });
        var lamps = LightOfLamps();
        var light = new byte[_places.Count * 3];
        for (var i = 0; i < _places.Count; i++)
        {
            light[i * 3] = (byte)(Math.Clamp(MathF.Sqrt(lamps[i] / BrightestLamp), 0, 1) * 255);
            light[i * 3 + 1] = (byte)((Returned + (1 - Returned) * (skyWhole[i] > 0 ? (float)sky[i] / skyWhole[i] : 1)) * 255);
            light[i * 3 + 2] = (byte)(sun[i] * 255 / Suns);
        }
        return light;
    }

    float[] LightOfLamps()
    {
        var light = new float[_places.Count];
        foreach (var lamp in Lamps)
        {
            var near = _things.FindAll(t => t.Id != lamp.Owner && Vector3.Distance(t.Middle, lamp.At) < t.Radius + lamp.Reach);
            Parallel.For(0, _places.Count / 4096 + 1, block =>
            {
                for (var i = block * 4096; i < Math.Min((block + 1) * 4096, _places.Count); i++)
                {
                    var way = lamp.At - _places[i];
                    var far = way.Length();
                    if (far >= lamp.Reach)
                        continue;
                    var facing = _normals[i] == default ? .5f : Vector3.Dot(_normals[i], way) / far;
                    var part = 1 - far / lamp.Reach;
                    var strength = lamp.Strength * part * part * Math.Clamp(facing * .8f + .2f, 0, 1);
                    if (strength > .004f && !near.Exists(t => Blocks(t, _places[i] + _normals[i] * .03f, lamp.At)))
                        light[i] += strength;
                }
            });
        }
        return light;
    }

    bool Blocks(Thing thing, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var nearest = from + way * Math.Clamp(Vector3.Dot(thing.Middle - from, way) / way.LengthSquared(), 0, 1);
        if (Vector3.DistanceSquared(nearest, thing.Middle) > thing.Radius * thing.Radius)
            return false;
        for (var i = thing.First; i < thing.End; i += 3)
            if (Crosses(from, way, _corners[i], _corners[i + 1], _corners[i + 2]))
                return true;
        return false;
    }

    static bool Crosses(Vector3 from, Vector3 way, Vector3 a, Vector3 b, Vector3 c)
    {
        var (ab, ac) = (b - a, c - a);
        var p = Vector3.Cross(way, ac);
        var whole = Vector3.Dot(ab, p);
        if (MathF.Abs(whole) < 1e-8f)
            return false;
        var u = Vector3.Dot(from - a, p) / whole;
        if (u is < 0 or > 1)
            return false;
        var q = Vector3.Cross(from - a, ab);
        var v = Vector3.Dot(way, q) / whole;
        if (v < 0 || u + v > 1)
            return false;
        return Vector3.Dot(ac, q) / whole is > .001f and < .999f;
    }
}
