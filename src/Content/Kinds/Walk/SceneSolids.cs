using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// What rays meet in a scene: the ground and the water as they are, the planks of what one walks on, and a lid over each of the simple
/// bodies that stand in the way. Lids are as much wider than the bodies as people need, so one ray tells of a whole cell.
/// </summary>
sealed class SceneSolids(Batch batch, SceneGround ground)
{
    /// <summary>People step over lower things.</summary>
    public const float Knee = .4f;
    const float Head = 1.8f, BodyRadius = .3f;
    const float Thin = 1, Brushed = .1f; // people come closer to a post or a trunk
    const float Smallest = .3f; // a firefly, a berry
    const float Plank = .4f; // narrower ones are rails and posts
    const float Overlap = 1.12f; // between planks are gaps
    const float ShortestRail = 1, BesideRail = .22f, PastRail = .5f;
    const float RoomWidth = 1.6f, RoomHeight = 2; // of a house, or a rock of that size

    readonly List<Vector3> _decks = [], _lids = [], _rooms = [], _water = [];
    readonly Dictionary<string, List<Vector3[]>> _bodies = [];

    public void Add(SceneProp prop)
    {
        if (prop.Path.StartsWith("Scenes/", StringComparison.Ordinal))
        {
            AddWater(prop);
            return;
        }
        var toWorld = prop.ToWorld;
        var bodies = BodiesOf(prop.Path).ConvertAll(body => Array.ConvertAll(body, corner => Vector3.Transform(corner, toWorld)));
        if (prop.IsDeck)
        {
            var planks = bodies.FindAll(body => NarrowerSide(body, prop.Turn) > Plank);
            planks.ForEach(AddPlank);
            foreach (var body in bodies)
                if (NarrowerSide(body, prop.Turn) <= Plank)
                    AddRail(body, planks);
            return;
        }
        var fillsRoom = false;
        foreach (var body in bodies)
        {
            var box = BoxOf(body);
            var foot = ground.HeightAt(box.Center.X, box.Center.Z);
            if (box.Max.Y < foot + Knee || box.Min.Y > foot + Head || Math.Max(box.Size.X, Math.Max(box.Size.Y, box.Size.Z)) < Smallest)
                continue;
            AddLid(body, box.Max.Y, NarrowerSide(body, prop.Turn) < Thin ? Brushed : BodyRadius);
            fillsRoom |= box.Max.Y > foot + RoomHeight && NarrowerSide(body, prop.Turn) > RoomWidth;
        }
        if (fillsRoom)
            foreach (var body in bodies)
                if (NarrowerSide(body, prop.Turn) > RoomWidth)
                    _rooms.AddRange(body);
    }

    /// <summary>The scene's own, made beside it.</summary>
    void AddWater(SceneProp prop)
    {
        var place = prop.ToWorld;
        foreach (var (_, kind, data) in batch.Products.Find(p => p.Name == AssetName.Of(prop.Path + ".prefab"))?.Assets ?? [])
            if (kind == nameof(Mesh) && Mesh.FromFile(data) is { } mesh)
                foreach (var corner in mesh.Triangles())
                    _water.Add(Vector3.Transform(mesh.Positions.Items[(int)corner], place));
    }

    /// <summary>A cell counts when its middle lies on the deck, and is measured at its low corner: a plank goes there along its own slope.</summary>
    void AddPlank(Vector3[] body)
    {
        var (slope, largest) = (Vector3.UnitY, 0f);
        for (var i = 0; i < body.Length; i += 3)
            if (Vector3.Cross(body[i + 1] - body[i], body[i + 2] - body[i]) is { Y: > 0 } across && across.Length() > largest)
                (slope, largest) = (Vector3.Normalize(across), across.Length());
        var aside = new Vector3(-.5f, (slope.X + slope.Z) / 2 / slope.Y, -.5f);
        var middle = BoxOf(body).Center;
        foreach (var corner in body)
            _decks.Add(middle + (corner - middle) * Overlap + aside);
    }

    /// <summary>
    /// Nobody steps over a rail where the deck is near the ground: a lid lies on the cells beyond it, as those on the deck stay free.
    /// Where the rail is higher than people, they walk below.
    /// </summary>
    void AddRail(Vector3[] body, List<Vector3[]> planks)
    {
        var (box, flat) = (BoxOf(body), new Vector3(1, 0, 1));
        var foot = ground.HeightAt(box.Center.X, box.Center.Z);
        if (planks.Count == 0 || box.Max.Y < foot + Knee || box.Min.Y > foot + Head)
            return;
        var start = body.MaxBy(corner => ((corner - box.Center) * flat).LengthSquared());
        var along = (box.Center - start) * flat * 2;
        if (along.Length() < ShortestRail)
            return;
        var outside = (box.Center - BoxOf(planks.MinBy(plank => ((BoxOf(plank).Center - box.Center) * flat).LengthSquared())!).Center) * flat;
        outside = Vector3.Normalize(outside - along * (Vector3.Dot(outside, along) / along.LengthSquared()));
        var past = Vector3.Normalize(along) * PastRail; // a cell at its end lies half beside it
        (start, along) = (start - past, along + past * 2);
        var near = start + outside * BesideRail - new Vector3(.5f, 0, .5f); // cells are measured at their low corner
        var corners = new[] { near, near + along, near + along + outside, near + outside };
        var looksUp = Vector3.Cross(along, outside).Y > 0;
        foreach (var i in looksUp ? new[] { 0, 1, 2, 0, 2, 3 } : [0, 2, 1, 0, 3, 2])
            _lids.Add(corners[i] with { Y = box.Max.Y });
    }

    /// <summary>Over all low corners of cells that a body touches, or comes so close to.</summary>
    void AddLid(Vector3[] body, float height, float margin)
    {
        var (low, high) = (-1 - margin, margin);
        var rim = Around([.. body.SelectMany(p => new Vector2[] { new(p.X + low, p.Z + low), new(p.X + low, p.Z + high), new(p.X + high, p.Z + low), new(p.X + high, p.Z + high) })]);
        for (var i = 2; i < rim.Count; i++)
            foreach (var corner in new[] { rim[0], rim[i], rim[i - 1] }) // it looks up
                _lids.Add(new(corner.X, height, corner.Y));
    }

    /// <summary>The shortest line around points, from right to left as seen from above.</summary>
    static List<Vector2> Around(Vector2[] points)
    {
        Array.Sort(points, static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var line = new List<Vector2>();
        for (var half = 0; half < 2; half++, Array.Reverse(points))
        {
            var start = line.Count;
            foreach (var point in points)
            {
                while (line.Count >= start + 2 && Cross(line[^2], line[^1], point) <= 0)
                    line.RemoveAt(line.Count - 1);
                line.Add(point);
            }
            line.RemoveAt(line.Count - 1); // the other half begins with it
        }
        return line;
    }

    static float Cross(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    static Bounds BoxOf(Vector3[] corners) => corners.Aggregate(new Bounds(corners[0], corners[0]), static (box, p) => box.With(p));

    /// <summary>Of a body seen from above, along the sides of its thing.</summary>
    static float NarrowerSide(Vector3[] body, float turn)
    {
        var back = Rotation.FromEuler(0, -turn, 0);
        var size = BoxOf(Array.ConvertAll(body, corner => Vector3.Transform(corner, back))).Size;
        return Math.Min(size.X, size.Z);
    }

    // Models

    /// <summary>The bodies that a template is made of, each as the corners of its triangles. Leaves don't count.</summary>
    List<Vector3[]> BodiesOf(string path)
    {
        if (_bodies.TryGetValue(path, out var known))
            return known;
        var bodies = new List<Vector3[]>();
        if (batch.Load<SceneObject>(path + ".prefab") is { } template)
            foreach (var part in new SceneModel(template).Parts)
                if (part is { IsSolid: true })
                    AddBodies(batch.Load<Mesh>($"{path}.prefab#{part.Mesh.name}{ModelMesh.Solid}") ?? part.Mesh, part.Place, bodies);
        return _bodies[path] = bodies;
    }

    static void AddBodies(Mesh mesh, Matrix4x4 place, List<Vector3[]> bodies)
    {
        var positions = mesh.Positions.Items;
        var (spots, above) = (new Dictionary<Vector3, int>(), new List<int>()); // corners in one spot belong together
        int SpotOf(Vector3 position)
        {
            if (!spots.TryGetValue(position, out var spot))
            {
                spots[position] = spot = above.Count;
                above.Add(spot);
            }
            while (above[spot] != spot)
                spot = above[spot] = above[above[spot]];
            return spot;
        }
        var corners = new List<Vector3>();
        for (var i = 0; i < mesh.SubMeshCount; i++)
            foreach (var corner in mesh.Triangles(i))
                corners.Add(positions[(int)corner]);
        for (var i = 0; i < corners.Count; i++)
            above[SpotOf(corners[i])] = SpotOf(corners[i - i % 3]);
        bodies.AddRange(corners.Chunk(3).GroupBy(triangle => SpotOf(triangle[0])).Select(body => body.SelectMany(static triangle => triangle).Select(corner => Vector3.Transform(corner, place)).ToArray()));
    }

    // Colliders

    /// <summary>Has all of it stand in the engine's scene until it is destroyed.</summary>
    /// <param name="higher">By how much; the ground stays above 0.</param>
    public List<SceneObject> Stand(float higher) =>
    [
        Stand(GameLayer.Layer_Ground, [.. ground.Corners().Select(corner => corner with { Y = Math.Max(corner.Y + higher, -higher) })]),
        Stand(GameLayer.Layer_Building, [.. _decks.Select(corner => corner with { Y = corner.Y + higher })]),
        Stand(GameLayer.Layer_Water, [.. _water.Select(corner => corner with { Y = corner.Y + higher })]),
        Stand(GameLayer.Layer_NoStanding, [.. _lids]),
        Stand(GameLayer.Layer_Default, [.. _rooms]),
    ];

    public static SceneObject Stand(int layer, Vector3[] corners)
    {
        var mesh = new Mesh();
        mesh.Positions.Set(corners);
        mesh.SetTriangles([.. Enumerable.Range(0, corners.Length).Select(static i => (uint)i)]);
        var thing = new SceneObject("Solid") { layer = layer };
        thing.Add<MeshCollider>().mesh = mesh;
        return thing;
    }
}
