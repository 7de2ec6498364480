using System.Numerics;
using System.Text;
using System.Text.Json.Nodes;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Scenes: "scenes/Town.xml" makes the files of the scene with this <c>id</c>: how it is lit, its <c>ground</c> (see
/// <see cref="SceneGround"/>) with <c>grass</c>, where one can walk, and what stands there. <c>prop</c> puts a template
/// <c>at</c> a place; <c>scatter</c> puts a <c>count</c> of templates, chosen and turned by chance, <c>from</c> one distance
/// <c>to</c> another from its place, where the ground is wild. A <c>block</c> keeps people out: a radius, or width, depth and height.
/// </summary>
public sealed class SceneRecipe : Recipe
{
    public const int RegionSize = 160;
    const int TileSize = 32, TilesPerSide = RegionSize / TileSize;

    public override string Folder => "scenes";
    public override string Follows { get; } = MeshFormat + SceneWalk.Format;

    public override void Make(Batch batch)
    {
        var file = batch.Files[0];
        var look = batch.Look;
        var scene = new Unfolding(look, "scene", "sun", "sky", "fog", "ambient", "ground", "flat", "lake", "rise", "path", "grass", "prop", "scatter").Read(file);
        var id = (int)scene.Take("id", 0f);
        if (id <= 0)
            throw scene.Error("it needs the \"id\" that its row in the table Scene has");
        var regions = (int)scene.Take("regions", 1f);
        var ground = new SceneGround(Child(scene, "ground"), regions * RegionSize);
        var props = new List<SceneProp>();
        foreach (var child in scene.Children)
            if (child.Kind is "prop" or "scatter")
                AddProps(child, ground, props);
        batch.Add($"Textures/Map/{id}.png", nameof(Texture), SceneMap.Draw(ground, props, look));
        foreach (var (i, lake) in ground.Lakes.Index())
            props.Add(new(props.Count + 1, SceneWater.Make(batch, ground, lake, $"Scenes/{id}/Water/{i}"), new(lake.At.X, ground.WaterLevel, lake.At.Y), 0, 1, MathF.Max(lake.Size.X, lake.Size.Y), 200, []));
        var grass = Child(scene, "grass");
        var (tufts, grassSeen) = ((int)(grass?.Take("count", 300f) ?? 0), grass?.Take("seen", 45f) ?? 0);
        foreach (var middle in Tiles(regions))
        {
            var name = $"PerTile_{middle.Region.X}_{middle.Region.Y}_{middle.Tile.X}_{middle.Tile.Y}";
            batch.Add($"Scenes/{id}/Model/Ter/{name}.asset", nameof(Mesh), Bytes(ground.MakeTile(middle.Place, TileSize)));
            if (ground.MakeGrass(middle.Place, TileSize, tufts, props.Count) is { } tuftMesh)
                props.Add(new(props.Count + 1, AddDrawn(batch, $"Scenes/{id}/Grass/{name}", tuftMesh, "Materials/Grass.mat", scene.Place), new(middle.Place.X, 0, middle.Place.Y), 0, 1, 0, grassSeen, []));
        }
        var product = batch.AddPlain($"Scenes/{id}/Scene.bytes", WriteScene(scene, id, regions, props.Count));
        batch.AddPlain($"Scenes/{id}/NavGrid.bytes", SceneWalk.Make(ground, props).Write());
        foreach (var child in scene.Children)
            foreach (var path in child.Take("path", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
                product.Mention(path + ".prefab", child.Place);
        scene.CheckAllRead();
        foreach (var child in scene.Children)
            child.CheckAllRead();
        foreach (var region in Tiles(regions).Select(static t => t.Region).Distinct())
            batch.Add($"Scenes/{id}/Regions/{region.X}_{region.Y}_Region.bytes", nameof(TextAsset), WriteRegion(id, region.X, region.Y, props));
    }

    /// <summary>All tiles with their places in their region and in the world.</summary>
    static IEnumerable<((int X, int Y) Region, (int X, int Y) Tile, Vector2 Place)> Tiles(int regions)
    {
        for (var regionY = -(regions - 1) / 2; regionY <= (regions - 1) / 2; regionY++)
            for (var regionX = -(regions - 1) / 2; regionX <= (regions - 1) / 2; regionX++)
                for (var y = -(TilesPerSide / 2); y < TilesPerSide - TilesPerSide / 2; y++)
                    for (var x = -(TilesPerSide / 2); x < TilesPerSide - TilesPerSide / 2; x++)
                        yield return ((regionX, regionY), (x, y), new(regionX * RegionSize + x * TileSize, regionY * RegionSize + y * TileSize));
    }

    /// <summary>A template with one mesh. Answers its path.</summary>
    internal static string AddDrawn(Batch batch, string path, Mesh mesh, string material, string place, Action<Product>? addMore = null)
    {
        var product = batch.Add(path + ".prefab");
        product.Add("mesh", nameof(Mesh), Bytes(mesh));
        addMore?.Invoke(product);
        var own = material.StartsWith('#') ? product.Name + material : product.Need(material, place);
        var renderer = new JsonObject { ["class"] = nameof(MeshRenderer), ["mesh"] = product.Name + "#mesh", ["sharedMaterials"] = new JsonArray(own), ["castsShadows"] = false };
        var json = new JsonObject { ["objects"] = new JsonArray(new JsonObject { ["name"] = Path.GetFileName(path), ["parts"] = new JsonArray(renderer) }) };
        product.Add("", nameof(SceneObject), Encoding.UTF8.GetBytes(json.ToJsonString()));
        return path;
    }

    static byte[] Bytes(Mesh mesh)
    {
        using var file = new MemoryStream();
        mesh.Write(file);
        return file.ToArray();
    }

    static void AddProps(Element element, SceneGround ground, List<SceneProp> props)
    {
        var paths = element.Attributes.GetValueOrDefault("path").Value?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? throw element.Error("which template?");
        var at = new Vector2(element.Take("at", 2, [0, 0]));
        var (height, reach, seen, block) = (element.Take("height", 0f), element.Take("reach", 0f), element.Take("seen", 120f), element.Take("block", 0, []));
        if (element.Kind == "prop")
        {
            Add(at, paths[0], element.Take("turn", 0f), element.Take("scale", 1f));
            return;
        }
        var random = new Random((int)element.Take("seed", 1f));
        var (from, to, apart) = (element.Take("from", 0f), element.Take("to", 30f), element.Take("apart", 2f));
        var scales = element.Take("scale", 2, [.8f, 1.25f]);
        var count = (int)element.Take("count", 10f);
        for (var tries = count * 20; count > 0 && tries > 0; tries--)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var distance = MathF.Sqrt(float.Lerp(from * from, to * to, random.NextSingle())); // as many on each patch of ground
            var place = at + new Vector2(sin, cos) * distance;
            if (MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) > ground.Size / 2 - 1 || !ground.IsWild(place, 1.15f) ||
                props.Exists(p => Vector2.Distance(new(p.At.X, p.At.Z), place) < apart + p.Radius))
                continue;
            Add(place, paths[random.Next(paths.Length)], random.NextSingle() * 360, float.Lerp(scales[0], scales[1], random.NextSingle()));
            count--;
        }

        void Add(Vector2 place, string path, float turn, float scale) =>
            props.Add(new(props.Count + 1, path, new(place.X, ground.HeightAt(place.X, place.Y) + height, place.Y), turn, scale, reach, seen, block));
    }

    static byte[] WriteScene(Element scene, int id, int regions, int lastId)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file, Encoding.UTF8);
        to.Write(id);
        to.Write(RegionSize);
        to.Write(TileSize);
        Write(to, 0f, 200f); // heights of the ground: usual and highest
        to.Write(10001);
        to.Write(regions);
        to.Write(regions);
        Write(to, 0, 10, -10, 1000); // the camera's place, and how far it sees
        if (Child(scene, "fog") is { } fog)
        {
            to.Write(10032);
            to.Write(true);
            to.Write((int)FogMode.Linear);
            Write(to, ColorOf(fog, "color", "#C9B7B0")[..3]);
            Write(to, .01f, fog.Take("from", 60f), fog.Take("to", 220f));
        }
        if (Child(scene, "sky") is { } sky)
        {
            to.Write(10012);
            to.Write(1);
            to.Write(sky.Take("material", "Materials/Sky/Evening"));
            to.Write(10046);
            Write(to, sky.Take("turning", 1f), 0, 0);
        }
        var ambient = Child(scene, "ambient");
        to.Write(660001);
        to.Write((int)AmbientMode.ThreeWay);
        var above = ColorOf(ambient, "sky", "#8C99BF");
        Write(to, above);
        Write(to, above);
        Write(to, ColorOf(ambient, "sides", "#807380"));
        Write(to, ColorOf(ambient, "ground", "#4D4540"));
        Write(to, 1);
        to.Write(10048);
        to.Write(false); // no sun to be seen
        var sun = Child(scene, "sun");
        Write(to, ColorOf(sun, "color", "#FFDBAD"));
        var turn = Rotation.FromEuler(new Vector3(sun?.Take("turn", 3, [38, -150, 0]) ?? [38, -150, 0]));
        Write(to, turn.X, turn.Y, turn.Z, turn.W, sun?.Take("strength", 1.1f) ?? 1.1f);
        to.Write(500001);
        to.Write((int)ShadowKind.Soft);
        Write(to, 1, .05f, 1, 0); // shadow strength and bias; it is on
        Write(to, new float[12]);
        to.Write(""); // no picture on the ground
        Write(to, 1, 1);
        to.Write((short)0);
        to.Write((short)0);
        Write(to, 0);
        to.Write(lastId);
        Write(to, 130, 1, 10); // how far the ground and what stands there is seen
        to.Write(10018);
        Write(to, 60); // and what moves
        to.Write(0); // lightmaps
        return file.ToArray();
    }

    static byte[] WriteRegion(int sceneId, int column, int row, List<SceneProp> props)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file, Encoding.UTF8);
        to.Write(10013);
        to.Write(sceneId);
        to.Write(column);
        to.Write(row);
        to.Write(0); // lightmaps
        for (var y = -(TilesPerSide / 2); y < TilesPerSide - TilesPerSide / 2; y++)
            for (var x = -(TilesPerSide / 2); x < TilesPerSide - TilesPerSide / 2; x++)
            {
                var middle = new Vector2(column * RegionSize + x * TileSize, row * RegionSize + y * TileSize);
                var here = props.FindAll(p => MathF.Abs(p.At.X - middle.X) <= TileSize / 2f + p.Reach && MathF.Abs(p.At.Z - middle.Y) <= TileSize / 2f + p.Reach);
                to.Write("Tile");
                to.Write(x);
                to.Write(y);
                Write(to, 0, 0, 0);
                to.Write(false);
                to.Write(0);
                to.Write(here.Count);
                foreach (var prop in here)
                    WriteProp(to, prop);
                to.Write(false); // no lightmap
            }
        return file.ToArray();
    }

    static void WriteProp(BinaryWriter to, SceneProp prop)
    {
        to.Write("GameObject");
        to.Write(prop.Id);
        to.Write(prop.Path);
        to.Write(0); // what else it needs
        to.Write(0); // lightmap places
        to.Write(0);
        var turn = Rotation.FromEuler(0, prop.Turn, 0);
        Write(to, prop.At.X, prop.At.Y, prop.At.Z, turn.X, turn.Y, turn.Z, turn.W, prop.Scale, prop.Scale, prop.Scale);
        Write(to, prop.Seen);
        Write(to, prop.At.X, prop.At.Y, prop.At.Z, 0, 0);
    }

    static Element? Child(Element scene, string kind) => scene.Children.Find(c => c.Kind == kind);

    static float[] ColorOf(Element? element, string attribute, string otherwise)
    {
        var text = element?.Take(attribute) ?? otherwise;
        return Color.TryParse(text, out var c) ? [c.R, c.G, c.B, c.A] : throw element!.Error($"\"{text}\" is no colour");
    }

    static void Write(BinaryWriter to, params ReadOnlySpan<float> numbers)
    {
        foreach (var number in numbers)
            to.Write(number);
    }
}

/// <summary>Something that stands in a scene. Tiles that it reaches into show it.</summary>
/// <param name="Block">Where nobody walks: nothing, a radius, or width and depth, and the height if it is closed up to there.</param>
sealed record SceneProp(int Id, string Path, Vector3 At, float Turn, float Scale, float Reach, float Seen, float[] Block)
{
    public float Radius => Block.Length == 0 ? 0 : Block.Take(2).Max() * Scale * (Block.Length == 1 ? 1 : .5f);
    /// <summary>Of its roof above the ground; 0 for things that one can look through.</summary>
    public float Height => Block.Length > 2 ? Block[2] * Scale : 0;

    public bool IsIn(Vector2 place)
    {
        if (Block.Length == 0)
            return false;
        var way = (place - new Vector2(At.X, At.Z)) / Scale;
        if (Block.Length == 1)
            return way.Length() < Block[0];
        var (sin, cos) = MathF.SinCos(Turn * MathF.PI / 180);
        return MathF.Abs(way.X * cos - way.Y * sin) < Block[0] / 2 && MathF.Abs(way.X * sin + way.Y * cos) < Block[1] / 2;
    }
}
