/*
 * Turns one scene recipe, with the hand edits lying beside it, into the files that the game loads
 * for that scene. Make reads the element tree, builds a SceneFiles that holds config and light,
 * and then lets the helpers for ground, water, grass, mood, grid and lighting work from it. They
 * share one growing list of things, so the order of the steps decides both the numbers of things
 * and what each step can see. The scene file and the region files are written only once those
 * steps are through. AddDrawn stands apart: helpers such as SceneWater call it to make a template
 * around a mesh.
 */
using System.Text;
using System.Text.Json.Nodes;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Scenes: "scenes/Town.xml" makes the files of the scene with this <c>id</c>: how it is lit, its <c>ground</c> (see
/// <see cref="SceneGround"/>) with <c>grass</c>, where one can walk, and what stands there. <c>prop</c> puts a template
/// <c>at</c> a place; <c>scatter</c> puts a <c>count</c> of templates, chosen and turned by chance, <c>from</c> one distance
/// <c>to</c> another from its place, where the ground is wild. A <c>block</c> is the ground that a thing covers: a radius, or width and depth.
/// <c>regions</c> of the scene along each side are loaded one by one.
/// </summary>
public sealed class SceneRecipe : Recipe
{
    public const int RegionSize = 160;
    public const int TileSize = 32;
    /// <summary>
    /// The sun is placed by turning (0, 0, -500) with its own rotation, so it stands this far from
    /// the origin, against the direction in which it looks.
    /// </summary>
    const float SunDistance = 500;

    public override string Folder => "scenes";

    /// <summary>What hands changed lies beside the recipe, and is made with it.</summary>
    public override string GroupOf(SourceFile file) => file.Path.EndsWith(SceneHands.Suffix, StringComparison.Ordinal) ? file.Path[..^SceneHands.Suffix.Length] : file.Path;

    public override bool UsesAssets => true;
    /// <summary>
    /// Joins the formats of the helpers, so this text changes as soon as one of them writes its
    /// data differently. A helper with a format of its own belongs in this sum.
    /// </summary>
    public override string Follows { get; } = MeshFormat + SceneGrid.Format + SceneFiles.Format + SceneGrowth.Format + SceneMood.Format;

    public override void Make(Batch batch)
    {
        // The recipe is expected first in its group and the hand edits second. If the edits come
        // first, there is no recipe to make.
        var file = batch.Files[0];
        var look = batch.Look;
        if (file.Path.EndsWith(SceneHands.Suffix, StringComparison.Ordinal))
            throw new ContentException(file, 1, "the recipe that it belongs to is gone");
        var scene = new Unfolding(look, "scene", "sun", "sky", "fog", "ambient", "values", "ground", "flat", "lake", "rise", "path", "brook", "ridge", "ledge", "grass", "prop", "scatter", "sea", "way", "effect").Read(file);
        // The cast cuts off fractions, and a missing id counts as 0, so .5 and no id at all are
        // both refused.
        var id = (int)scene.Take("id", 0f);
        if (id <= 0)
            throw scene.Error("it needs the \"id\" that its row in the table Scene has");
        var files = new SceneFiles { Id = id, Config = ConfigOf(scene), Light = LightOf(scene) };
        var (config, props) = (files.Config, files.Props);
        var hands = batch.Files.Count > 1 ? SceneHands.Read(batch.Files[1].Text, batch.Files[1].Path) : new();
        var ground = new SceneGround(Child(scene, "ground"), config.sceneWidth, hands);
        // Things appear in this order, and a lake without water is a hole.
        foreach (var (i, lake) in ground.Lakes.Index())
            props.Add(new(props.Count + 1, SceneWater.Make(batch, ground, lake, $"Scenes/{id}/Water/{i}"), new(lake.At.X, ground.WaterLevel, lake.At.Y), 0, 1, MathF.Max(lake.Size.X, lake.Size.Y), 200, []));
        // Runs in the order of the file after the lakes are listed, so a scatter keeps its
        // distance from lakes and from what stands above it in the recipe, not from what follows.
        foreach (var child in scene.Children)
            if (child.Kind is "prop" or "scatter")
                AddProps(child, ground, props);
        // Drawn before the surfaces of the brooks join the list, while the grass below is given
        // the list with them.
        batch.Add($"Textures/Map/{id}.png", nameof(Texture), SceneMap.Draw(ground, props, look));
        foreach (var (i, brook) in ground.Brooks.Index())
            props.AddRange(SceneBrook.Make(batch, ground, brook, $"Scenes/{id}/Brook/{i}", props.Count + 1));
        if (Child(scene, "grass") is { } grass)
            files.GrassData = SceneGrowth.Make(grass, ground, props, config);
        foreach (var (_, _, name, middle) in files.Regions().SelectMany(files.TilesOf))
            batch.Add($"Scenes/{id}/Model/Ter/{name}.asset", nameof(Mesh), Bytes(ground.MakeTile(middle, config.tileSize)));
        foreach (var sea in scene.Children.Where(static c => c.Kind == "sea"))
            SceneWater.MakeSea(batch, files, ground, sea);
        SceneMood.Read(scene, files.PictureEffects);
        files.HeightMap = ground.Heights(config);
        SceneLayers.Make(batch, files, ground);
        batch.AddPlain($"Scenes/{id}/NavGrid.bytes", SceneGrid.Make(batch, files, ground, hands, scene.Children.FindAll(static c => c.Kind == "way")).Write());
        SceneLighting.Make(batch, files, ground);
        // Has to come after the steps that fill the files object, such as effects and height map,
        // as it writes what is there by now.
        var product = batch.AddPlain($"Scenes/{id}/Scene.bytes", files.WriteScene());
        if (files.GrassData is not null)
            product.Mention(SceneGrowth.Picture + ".png", scene.Place);
        if (files.Light.Flare.Length > 0)
            product.Mention($"Textures/Flares/{files.Light.Flare}.flare", scene.Place);
        // AddProps looks at "path" through the attributes directly, so this is where it is taken,
        // ahead of the check for unread attributes.
        foreach (var child in scene.Children)
            foreach (var path in child.Take("path", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
                product.Mention(path + ".prefab", child.Place);
        // Attributes must be taken before this point, so a step that reads the recipe can't move
        // below it.
        scene.CheckAllRead();
        foreach (var child in scene.Children)
            child.CheckAllRead();
        foreach (var region in files.Regions())
            batch.Add($"Scenes/{id}/Regions/{region.X}_{region.Y}_Region.bytes", nameof(TextAsset), files.WriteRegion(region));
    }

    /// <summary>Sizes and distances as all scenes have them, changed by what <c>values</c> says of any field of the game's class.</summary>
    static TerrainConfig ConfigOf(Element scene)
    {
        var regions = (int)scene.Take("regions", 1f);
        // Leaves 1, 3, 5, 7 and 9. The remainder of -1 is -1 and not 0, so negative odd numbers
        // are caught by the range.
        if (regions % 2 == 0 || regions is < 1 or > 9)
            throw scene.Error("\"regions\" along each side are an odd number up to 9");
        var config = new TerrainConfig
        {
            weather = 0, regionSize = RegionSize, tileSize = TileSize, reginRows = regions, reginColumns = regions, defaultTerrainHeight = 0,
            cameraPosition = new(0, 10, -10), cameraFarClip = 1000, tileCullingDistance = 130, dynamiCullingDistance = 60, pointLightColor = new(1, .78f, .5f),
            skyboxScale = new(Child(scene, "sky")?.Take("turning", 1f) ?? 1, 0, 0),
        };
        foreach (var values in scene.Children.Where(static c => c.Kind == "values"))
            foreach (var name in values.Attributes.Keys.ToArray())
            {
                // Finds public fields only, and the case of the letters counts: "tilesize" is
                // refused where "tileSize" is found.
                var field = typeof(TerrainConfig).GetField(name) ?? throw new ContentException(values.PlaceOf(name), $"scenes have no value \"{name}\"");
                // The type of the field decides how the text is read. Whole numbers lose their
                // fraction, 2.9 becoming 2, and a bool is true for exactly "true", so "True" gives
                // false.
                field.SetValue(config, field.FieldType == typeof(float) ? values.Take(name, 0f)
                    : field.FieldType == typeof(int) ? (int)values.Take(name, 0f)
                    : field.FieldType == typeof(bool) ? values.Take(name) == "true"
                    : field.FieldType == typeof(Vector3) ? new Vector3(values.Take(name, 3, []))
                    : field.FieldType == typeof(Vector4) ? new Vector4(values.Take(name, 4, []))
                    : field.FieldType == typeof(Color) ? ColorOf(values, name, "")
                    : throw new ContentException(values.PlaceOf(name), $"\"{name}\" is nothing that can be written here"));
            }
        // Comes after the overrides, so that what is derived rests on the changed fields.
        config.Derive();
        return config;
    }

    static SceneLight LightOf(Element scene)
    {
        var (sun, ambient, fog, sky) = (Child(scene, "sun"), Child(scene, "ambient"), Child(scene, "fog"), Child(scene, "sky"));
        var turn = Rotation.FromEuler(new Vector3(sun?.Take("turn", 3, [38, -150, 0]) ?? [38, -150, 0]));
        // A missing element and a missing attribute can differ. A fog without distances reaches
        // from 60 to 220, but no fog element gives 0 and 0; likewise a sun without "flare" gets
        // Evening, and no sun gets none.
        return new()
        {
            Sun = ColorOf(sun, "color", "#FFDBAD"),
            SunTurn = turn,
            SunPlace = Vector3.Transform(new(0, 0, -SunDistance), turn),
            SunStrength = sun?.Take("strength", 1.1f) ?? 1.1f,
            Flare = sun?.Take("flare", "Evening") ?? "",
            FlareBrightness = sun?.Take("glare", .8f) ?? .8f,
            Above = ColorOf(ambient, "sky", "#8C99BF"),
            Sides = ColorOf(ambient, "sides", "#807380"),
            Below = ColorOf(ambient, "ground", "#4D4540"),
            Fog = ColorOf(fog, "color", "#C9B7B0"),
            FogFrom = fog?.Take("from", 60f) ?? 0,
            FogTo = fog?.Take("to", 220f) ?? 0,
            Sky = sky?.Take("material", "Materials/Sky/Evening") ?? "",
        };
    }

    /// <summary>A template with one mesh. Answers its path.</summary>
    internal static string AddDrawn(Batch batch, string path, Mesh mesh, string material, string place, Action<Product>? addMore = null, params JsonNode[] parts)
    {
        var product = batch.Add(path + ".prefab");
        product.Add("mesh", nameof(Mesh), Bytes(mesh));
        addMore?.Invoke(product);
        // A material with "#" is a part of this same product, which addMore has to add under that
        // name; any other is looked up as a need of the product.
        var own = material.StartsWith('#') ? product.Name + material : product.Need(material, place);
        var renderer = new JsonObject { ["class"] = nameof(MeshRenderer), ["mesh"] = product.Name + "#mesh", ["sharedMaterials"] = new JsonArray(own), ["castsShadows"] = false };
        // A JSON node can have only one parent, so callers must pass fresh parts for each
        // template.
        var json = new JsonObject { ["objects"] = new JsonArray(new JsonObject { ["name"] = Path.GetFileName(path), ["parts"] = new JsonArray([renderer, .. parts]) }) };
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
        // A deck is asked for by the mere presence of the attribute, whatever its value.
        var (height, reach, seen, block, deck) = (element.Take("height", 0f), element.Take("reach", 0f), element.Take("seen", 120f), element.Take("block", 0, []), element.Take("deck") is not null);
        var kind = Enum.TryParse<StaticUnitType>(element.Take("class", nameof(StaticUnitType.Defaul)), ignoreCase: true, out var known) ? known : throw element.Error("things are Small, Medium, Large or NoCulling");
        if (element.Kind == "prop")
        {
            // A single prop takes the first path and stands exactly where it is told, without the
            // checks for wild ground and distance that a scatter makes.
            Add(at, paths[0], element.Take("turn", 0f), element.Take("scale", 1f));
            return;
        }
        // The same seed gives the same places. A refused try draws two numbers and a successful
        // one five, so adding, dropping or reordering draws moves everything that follows.
        var random = new Random((int)element.Take("seed", 1f));
        var (from, to, apart) = (element.Take("from", 0f), element.Take("to", 30f), element.Take("apart", 2f));
        var scales = element.Take("scale", 2, [.8f, 1.25f]);
        var count = (int)element.Take("count", 10f);
        // Tries are limited to 20 for each thing, 200 for a count of 10, so crowded ground ends
        // with fewer things and no error instead of an endless loop.
        for (var tries = count * 20; count > 0 && tries > 0; tries--)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            // The root evens out the area: from 0 to 30, a draw of .25 gives the root of 225,
            // which is 15, and the circle of half the radius does hold a quarter of the area.
            var distance = MathF.Sqrt(float.Lerp(from * from, to * to, random.NextSingle())); // as many on each patch of ground
            var place = at + new Vector2(sin, cos) * distance;
            // Keeps one unit from the rim and measures from the middle of the new thing: with
            // "apart" 2, a neighbour of radius 1.5 refuses anything nearer than 3.5. Things just
            // placed by this scatter count too.
            if (MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) > ground.Size / 2 - 1 || !ground.IsWild(place, 1.15f) ||
                props.Exists(p => Vector2.Distance(new(p.At.X, p.At.Z), place) < apart + p.Radius))
                continue;
            Add(place, paths[random.Next(paths.Length)], random.NextSingle() * 360, float.Lerp(scales[0], scales[1], random.NextSingle()));
            count--;
        }

        // Numbers start at 1 and follow the length of the list, so things may only be appended.
        // The second coordinate of the place becomes Z, and "height" is added to that of the
        // ground.
        void Add(Vector2 place, string path, float turn, float scale) =>
            props.Add(new(props.Count + 1, path, new(place.X, ground.HeightAt(place.X, place.Y) + height, place.Y), turn, scale, reach, seen, block) { Class = kind, IsDeck = deck, IsScattered = element.Kind == "scatter" });
    }

    /// <summary>
    /// Answers the first of its kind, or null where the scene has none, which callers meet with
    /// defaults.
    /// </summary>
    static Element? Child(Element scene, string kind) => scene.Children.Find(c => c.Kind == kind);

    static Color ColorOf(Element? element, string attribute, string otherwise)
    {
        var text = element?.Take(attribute) ?? otherwise;
        // Without an element there is no place to report, so a fallback passed along with null has
        // to be a readable colour.
        return Color.TryParse(text, out var color) ? color : throw element!.Error($"\"{text}\" is no colour");
    }
}
