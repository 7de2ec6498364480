using System.Numerics;
using System.Text;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Scenes on even ground: "scenes/Town.xml" makes the scene file of the scene with its "id", and a file for each
/// of its regions with what stands there. <c>prop</c> puts a template <c>at</c> a place; <c>scatter</c> puts a <c>count</c>
/// of templates, chosen and turned by chance, <c>from</c> one distance <c>to</c> another from its place.
/// </summary>
public sealed class SceneRecipe : Recipe
{
    const int RegionSize = 160, TileSize = 32, TilesPerSide = RegionSize / TileSize;

    public override string Folder => "scenes";
    public override string SharedFolder => "look";

    /// <summary>Something that stands in the scene; tiles that it reaches into show it.</summary>
    sealed record Prop(int Id, string Path, Vector3 At, float Turn, float Scale, float Reach, float Seen);

    public override void Make(Batch batch)
    {
        var file = batch.Files[0];
        var scene = new Unfolding(new(batch.Shared), "scene", "sun", "fog", "ambient", "prop", "scatter").Read(file);
        var id = (int)scene.Take("id", 0f);
        if (id <= 0)
            throw scene.Error("it needs the \"id\" that its row in the table Scene has");
        var regions = (int)scene.Take("regions", 1f);
        var props = new List<Prop>();
        foreach (var child in scene.Children)
            if (child.Kind is "prop" or "scatter")
                AddProps(child, props);
        var product = batch.AddPlain($"Scenes/{id}/Scene.bytes", WriteScene(scene, id, regions, props.Count));
        foreach (var child in scene.Children)
            foreach (var path in child.Take("path", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
                product.Mention(path + ".prefab", child.Place);
        scene.CheckAllRead();
        foreach (var child in scene.Children)
            child.CheckAllRead();
        for (var x = 0; x < regions; x++)
            for (var y = 0; y < regions; y++)
            {
                var (column, row) = (x - (regions - 1) / 2, y - (regions - 1) / 2);
                batch.Add($"Scenes/{id}/Regions/{column}_{row}_Region.bytes", nameof(TextAsset), WriteRegion(id, column, row, props));
            }
    }

    static void AddProps(Element element, List<Prop> props)
    {
        var paths = element.Attributes.GetValueOrDefault("path").Value?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? throw element.Error("which template?");
        var at = element.Take("at", 2, [0, 0]);
        var (height, reach, seen) = (element.Take("height", 0f), element.Take("reach", 0f), element.Take("seen", 120f));
        if (element.Kind == "prop")
        {
            props.Add(new(props.Count + 1, paths[0], new(at[0], height, at[1]), element.Take("turn", 0f), element.Take("scale", 1f), reach, seen));
            return;
        }
        var random = new Random((int)element.Take("seed", 1f));
        var (from, to) = (element.Take("from", 0f), element.Take("to", 30f));
        var scales = element.Take("scale", 2, [.8f, 1.25f]);
        for (var left = (int)element.Take("count", 10f); left > 0; left--)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var distance = MathF.Sqrt(float.Lerp(from * from, to * to, random.NextSingle())); // as many on each patch of ground
            props.Add(new(props.Count + 1, paths[random.Next(paths.Length)], new(at[0] + sin * distance, height, at[1] + cos * distance),
                random.NextSingle() * 360, float.Lerp(scales[0], scales[1], random.NextSingle()), reach, seen));
        }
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
        to.Write(13001);
        to.Write(false); // the ground is a prop
        var ambient = Child(scene, "ambient");
        to.Write(660001);
        to.Write((int)AmbientMode.ThreeWay);
        var sky = ColorOf(ambient, "sky", "#8C99BF");
        Write(to, sky);
        Write(to, sky);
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
        Write(to, 100, 1, 10); // how far tiles and units are seen
        to.Write(0); // lightmaps
        return file.ToArray();
    }

    static byte[] WriteRegion(int sceneId, int column, int row, List<Prop> props)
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

    static void WriteProp(BinaryWriter to, Prop prop)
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
