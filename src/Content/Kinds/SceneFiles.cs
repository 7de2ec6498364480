using System.Text;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// What the files of a scene hold, and how they are written: what the game's <see cref="GameScene"/>, <see cref="Region"/>,
/// <see cref="Tile"/> and <see cref="StaticUnit"/> read. Whoever adds a value there adds it here, in the same place.
/// </summary>
sealed class SceneFiles
{
    const int Columns = 10001, CameraTurn = 10031, Fog = 10032, Sky = 10012, SkyValues = 10046, Ambient = 660001, SunPlace = 10047, SunShown = 10048, SunShadow = 500001;
    const int Grading = 60005, Water = 10017, Lamps = 10021, LampColor = 10051, RoleLamp = 10022, Effects = 70000, CoolAndWarm = 70001;
    const int TileRange = 60001, MovingDistance = 10018, LoadingFactor = 10023, Preloaded = 20004, Heights = 20006, Grass = 2020;
    const int RegionScene = 10013, TileLightScale = 10007, TileSplats = 10006;
    const int UnitLayer = 10008, UnitType = 10009, UnitLightScale = 10006, UnitClass = 10020, UnitMerged = 20001, UnitOffset = 20002, UnitCenter = 40001;

    public required int Id { get; init; }
    /// <summary>Most of the scene's file. Its sizes must be worked out (<see cref="TerrainConfig.Derive"/>).</summary>
    public required TerrainConfig Config { get; init; }
    public SceneLight Light { get; init; } = new();
    /// <summary>What stands there. Each goes to all tiles that it reaches into.</summary>
    public List<SceneProp> Props { get; init; } = [];
    /// <summary>In tenths of a unit, along z and then x; none where nothing but the nav grid knows heights.</summary>
    public short[,]? HeightMap { get; set; }
    public SceneGrass? GrassData { get; set; }
    /// <summary>Values of effects on the picture, by their names.</summary>
    public Dictionary<string, byte[]> PictureEffects { get; } = [];
    public List<string> PreloadedPaths { get; } = [];
    /// <summary>How many pictures of baked light there are: "Scenes/ID/Lightmap/Lightmap-0" and so on.</summary>
    public int Lightmaps { get; set; }

    /// <summary>What differs from tile to tile, by the name that its ground has ("PerTile_0_0_1_-2").</summary>
    public Dictionary<string, SceneTile> Tiles { get; } = [];
    public SceneTile TileOf(string name) => Tiles.TryGetValue(name, out var tile) ? tile : Tiles[name] = new();

    /// <summary>Changes with what the game's classes begin with.</summary>
    public static string Format
    {
        get
        {
            var config = new TerrainConfig { reginRows = 1, reginColumns = 1 };
            config.Derive();
            return Convert.ToHexString(new SceneFiles { Id = 1, Config = config }.WriteScene());
        }
    }

    public byte[] WriteScene()
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file, Encoding.UTF8);
        var c = Config;
        to.Write(Id);
        to.Write(c.regionSize);
        to.Write(c.tileSize);
        to.Write(60001);
        to.Write(c.gridCountPerUnit);
        Write(to, c.defaultTerrainHeight, c.maxTerrainHeight);
        to.Write(Columns);
        to.Write(c.reginColumns);
        to.Write(c.reginRows);
        Write(to, c.cameraPosition);
        to.Write(c.cameraFarClip);
        to.Write(CameraTurn);
        Write(to, c.cameraLocalEulerAngles);
        to.Write(Grading);
        Write(to, c.ambientColor, c.diffuseColor, c.specularColor);
        WriteLight(to);
        to.Write(Water);
        Write(to, c.waterSpecRange, c.waterSpecStrength);
        Write(to, c.sunLightDir);
        Write(to, new float[12]);
        to.Write(Lamps);
        Write(to, c.pointLightRangeMax, c.pointLightRangeMin, c.pointLightIntensity);
        to.Write(LampColor);
        to.Write(c.enablePointLight);
        Write(to, c.pointLightColor.R, c.pointLightColor.G, c.pointLightColor.B);
        to.Write(RoleLamp);
        Write(to, c.rolePointLightPostion);
        Write(to, c.rolePointLightColor.R, c.rolePointLightColor.G, c.rolePointLightColor.B, c.rolePointLightRange, c.rolePointLightIntensity);
        to.Write(Effects);
        to.Write(PictureEffects.Count);
        foreach (var (name, values) in PictureEffects)
        {
            to.Write(name);
            WriteBlock(to, values);
        }
        to.Write(CoolAndWarm);
        Write(to, c.coolColor, c.warmColor);
        Write(to, c.baseSplat);
        to.Write(Props.Count == 0 ? 0 : Props.Max(static p => p.Id));
        to.Write(c.tileCullingDistance);
        if (c.tileRange >= 0)
        {
            to.Write(TileRange);
            to.Write(c.tileRange);
        }
        Write(to, c.cullingBaseDistance, c.unitCullingDistance);
        to.Write(MovingDistance);
        to.Write(c.dynamiCullingDistance);
        to.Write(LoadingFactor);
        to.Write(c.tileLoadingFactor);
        to.Write(Preloaded);
        to.Write(PreloadedPaths.Count);
        foreach (var path in PreloadedPaths)
            to.Write(path);
        to.Write(Lightmaps);
        for (var i = 0; i < Lightmaps; i++)
            to.Write("Lightmap-" + i);
        if (HeightMap is { } heights)
            WriteHeights(to, heights);
        if (GrassData is { } grass)
        {
            to.Write(Grass);
            WriteBlock(to, grass.Atlas);
            WriteBlock(to, grass.Patches);
            Write(to, grass.Strength, grass.Amount, grass.Speed);
        }
        return file.ToArray();
    }

    void WriteLight(BinaryWriter to)
    {
        var (c, l) = (Config, Light);
        if (l.FogTo > 0)
        {
            to.Write(Fog);
            to.Write(true);
            to.Write((int)FogMode.Linear);
            Write(to, l.Fog.R, l.Fog.G, l.Fog.B, .01f, l.FogFrom, l.FogTo);
        }
        if (l.Sky.Length > 0)
        {
            to.Write(Sky);
            to.Write(1);
            to.Write(l.Sky);
        }
        to.Write(13001);
        to.Write(c.enableTerrain);
        to.Write(10041);
        to.Write(c.weather);
        if (l.Sky.Length > 0)
        {
            to.Write(SkyValues);
            Write(to, c.skyboxScale);
        }
        to.Write(Ambient);
        to.Write((int)AmbientMode.ThreeWay);
        Write(to, l.Above, l.Above, l.Sides, l.Below);
        to.Write(1f);
        if (l.Flare.Length > 0)
        {
            to.Write(SunPlace);
            Write(to, l.SunPlace);
            Write(to, l.SunTurn);
            to.Write(l.Flare);
            Write(to, l.FlareColor);
            Write(to, l.FlareBrightness, l.FlareFading);
        }
        to.Write(SunShown);
        to.Write(l.Flare.Length > 0);
        Write(to, l.Sun);
        Write(to, l.SunTurn);
        to.Write(l.SunStrength);
        to.Write(SunShadow);
        to.Write((int)ShadowKind.Soft);
        Write(to, 1, .05f, 1, 0); // strength and bias of its shadow; it is on
    }

    static void WriteHeights(BinaryWriter to, short[,] heights)
    {
        to.Write(Heights);
        to.Write(heights.GetLength(0));
        to.Write(heights.GetLength(1));
        foreach (var height in heights)
            to.Write(height);
    }

    // Regions

    /// <summary>All regions, along x and z from the middle one.</summary>
    public IEnumerable<(int X, int Y)> Regions()
    {
        var (columns, rows) = ((Config.reginColumns - 1) / 2, (Config.reginRows - 1) / 2);
        for (var y = -rows; y <= rows; y++)
            for (var x = -columns; x <= columns; x++)
                yield return (x, y);
    }

    /// <summary>The tiles of a region: within it, from the middle one, with the name of the ground and the middle in the world.</summary>
    public IEnumerable<(int X, int Y, string Name, Vector2 Middle)> TilesOf((int X, int Y) region)
    {
        var half = Config.tileCountPerSide / 2;
        for (var y = -half; y < Config.tileCountPerSide - half; y++)
            for (var x = -half; x < Config.tileCountPerSide - half; x++)
                yield return (x, y, $"PerTile_{region.X}_{region.Y}_{x}_{y}", new Vector2(region.X, region.Y) * Config.regionSize + new Vector2(x, y) * Config.tileSize);
    }

    public byte[] WriteRegion((int X, int Y) region)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file, Encoding.UTF8);
        to.Write(RegionScene);
        to.Write(Id);
        to.Write(region.X);
        to.Write(region.Y);
        to.Write(Lightmaps);
        var reach = Config.tileSize / 2f;
        foreach (var (x, y, name, middle) in TilesOf(region))
        {
            var here = Props.FindAll(p => MathF.Abs(p.At.X - middle.X) <= reach + p.Reach && MathF.Abs(p.At.Z - middle.Y) <= reach + p.Reach);
            to.Write("Tile");
            to.Write(x);
            to.Write(y);
            Write(to, 0, 0, 0);
            to.Write(false);
            to.Write(0);
            to.Write(here.Count);
            foreach (var prop in here)
                Write(to, prop);
            var tile = Tiles.GetValueOrDefault(name);
            to.Write(tile?.Light is not null);
            if (tile?.Light is { } light)
            {
                to.Write(light.lightmapIndex);
                to.Write(TileLightScale);
                to.Write(light.scale);
                Write(to, light.lightmapTilingOffset);
            }
            if (tile?.Layers is not { Count: > 0 } layers)
                continue;
            to.Write(TileSplats);
            to.Write(layers.Count);
            foreach (var layer in layers)
                Write(to, layer);
        }
        return file.ToArray();
    }

    static void Write(BinaryWriter to, SceneProp prop)
    {
        to.Write("GameObject");
        to.Write(prop.Id);
        to.Write(prop.Path);
        if (prop.Layer != 0)
        {
            to.Write(UnitLayer);
            to.Write(prop.Layer);
        }
        if (prop.Kind != 0)
        {
            to.Write(UnitType);
            to.Write(prop.Kind);
            to.Write(prop.KindData);
        }
        to.Write(0); // what else it needs
        to.Write(prop.Light.Count);
        foreach (var light in prop.Light)
        {
            to.Write(light.rendererChildIndex);
            to.Write(light.lightmapIndex);
            to.Write(UnitLightScale);
            to.Write(light.scale);
            Write(to, light.lightmapTilingOffset);
        }
        to.Write(prop.Light.Count == 0 ? 0 : prop.Light[0].size);
        Write(to, prop.At);
        Write(to, Rotation.FromEuler(0, prop.Turn, 0));
        Write(to, prop.Scale, prop.Scale, prop.Scale);
        if (prop.Class != StaticUnitType.Defaul)
        {
            to.Write(UnitClass);
            to.Write((int)prop.Class);
        }
        if (prop.ShownBy >= 0 || prop.Shows.Length > 0)
        {
            to.Write(UnitMerged);
            to.Write(prop.ShownBy);
            to.Write(prop.Shows.Length > 0);
            if (prop.Shows.Length > 0)
            {
                to.Write(prop.Shows.Length);
                foreach (var id in prop.Shows)
                    to.Write(id);
            }
        }
        to.Write(prop.Seen);
        if (prop.SeenFarther != 0)
        {
            to.Write(UnitOffset);
            to.Write(prop.SeenFarther);
        }
        to.Write(UnitCenter);
        Write(to, prop.Center ?? prop.At);
        Write(to, 0, 0);
    }

    // Values

    static void Write(BinaryWriter to, Splat layer)
    {
        to.Write(layer.key);
        Write(to, layer.tilingOffset.X, layer.tilingOffset.Y);
        to.Write((short)MathF.Round(layer.tilingOffset.Z * Splat.StepsPerOffset));
        to.Write((short)MathF.Round(layer.tilingOffset.W * Splat.StepsPerOffset));
        to.Write(layer.rotation);
    }

    static void WriteBlock(BinaryWriter to, byte[] bytes)
    {
        to.Write(bytes.Length);
        to.Write(bytes);
    }

    static void Write(BinaryWriter to, Vector3 v) => Write(to, v.X, v.Y, v.Z);
    static void Write(BinaryWriter to, Vector4 v) => Write(to, v.X, v.Y, v.Z, v.W);
    static void Write(BinaryWriter to, Quaternion q) => Write(to, q.X, q.Y, q.Z, q.W);

    static void Write(BinaryWriter to, params ReadOnlySpan<Color> colors)
    {
        foreach (var color in colors)
            Write(to, (Vector4)color);
    }

    static void Write(BinaryWriter to, params ReadOnlySpan<float> numbers)
    {
        foreach (var number in numbers)
            to.Write(number);
    }
}

/// <summary>Sun, sky and haze of a scene.</summary>
sealed record SceneLight
{
    public Color Sun { get; init; } = Color.White;
    public Quaternion SunTurn { get; init; } = Quaternion.Identity;
    public float SunStrength { get; init; } = 1;
    /// <summary>What the lens makes of the sun, in "Textures/Flares"; with none there is no sun to be seen.</summary>
    public string Flare { get; init; } = "";
    public Vector3 SunPlace { get; init; }
    public Color FlareColor { get; init; } = Color.White;
    public float FlareBrightness { get; init; } = .8f;
    public float FlareFading { get; init; } = .05f;
    /// <summary>A material.</summary>
    public string Sky { get; init; } = "";
    public Color Above { get; init; } = Color.Grey;
    public Color Sides { get; init; } = Color.Grey;
    public Color Below { get; init; } = Color.Grey;
    public Color Fog { get; init; } = Color.Grey;
    public float FogFrom { get; init; }
    /// <summary>0 for clear air.</summary>
    public float FogTo { get; init; }
}

/// <summary>What <see cref="DetailDataBase"/> reads, and how the wind moves it.</summary>
sealed record SceneGrass(byte[] Atlas, byte[] Patches, float Strength = .11f, float Amount = .3f, float Speed = 5);

/// <summary>What one tile has for itself: baked light, and the layers of its ground, the scene's first.</summary>
sealed class SceneTile
{
    public LightmapPrototype? Light { get; set; }
    public List<Splat> Layers { get; } = [];
}

/// <summary>Something that stands in a scene. Tiles that it reaches into show it.</summary>
/// <param name="Block">The ground that it covers: nothing, a radius, or width and depth.</param>
sealed record SceneProp(int Id, string Path, Vector3 At, float Turn, float Scale, float Reach, float Seen, float[] Block)
{
    public StaticUnitType Class { get; init; }
    /// <summary>One of many that chance put there.</summary>
    public bool IsScattered { get; init; }

    public Matrix4x4 ToWorld => Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotation.FromEuler(0, Turn, 0)) * Matrix4x4.CreateTranslation(At);
    /// <summary>Distances count from here.</summary>
    public Vector3? Center { get; init; }
    public float SeenFarther { get; init; }
    public int Layer { get; init; }
    /// <summary>A light, an effect and the like, with what the game's class for it reads.</summary>
    public int Kind { get; init; }
    public byte[] KindData { get; init; } = [];
    /// <summary>Where the baked light of each renderer lies.</summary>
    public List<LightmapPrototype> Light { get; } = [];
    /// <summary>The thing that shows this one as a part of itself, and those that this one shows.</summary>
    public int ShownBy { get; init; } = -1;
    public int[] Shows { get; init; } = [];

    /// <summary>One walks on it, not around it.</summary>
    public bool IsDeck { get; init; }

    /// <summary>As seen from the thing itself.</summary>
    (float X, float Z) Turned(Vector2 place)
    {
        var way = (place - new Vector2(At.X, At.Z)) / Scale;
        var (sin, cos) = MathF.SinCos(Turn * MathF.PI / 180);
        return (way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }

    public float Radius => Block.Length == 0 ? 0 : Block.Take(2).Max() * Scale * (Block.Length == 1 ? 1 : .5f);
    public bool IsIn(Vector2 place)
    {
        if (Block.Length == 0)
            return false;
        var (x, z) = Turned(place);
        return Block.Length == 1 ? new Vector2(x, z).Length() < Block[0] : MathF.Abs(x) < Block[0] / 2 && MathF.Abs(z) < Block[1] / 2;
    }
}
