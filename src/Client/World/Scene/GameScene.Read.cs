/*
 * Reads a scene from a binary stream into terrainConfig, the shared Atmosphere values, the sun's
 * objects, the terrain data and the grass database. Read calls the steps in the order in which the
 * file holds their data, and they share one reader, so a step that reads too much or too little
 * spoils all that follow. Many blocks are optional: Follows asks for a block's number, and where
 * it is missing the code goes on to the next. Later steps also build on values of earlier ones,
 * such as the sizes from ReadLayout. Only when all have run does the scene become mainScene.
 */
namespace Vela.Client;

public sealed partial class GameScene // its file: how it is laid out and lit
{
    const int GrassSamplesPerTile = 64;
    const int MostRegionsPerSide = 9, UsualSamplesPerSide = 2048, UsualLightmaps = 64; // a broken file must not ask for much more than it holds

    public bool readCompalte { get; private set; }
    /// <summary>Whoever loaded the scene lets it begin to show.</summary>
    public bool loadTerrainTextureComplate { get; set; }
    /// <summary>The box around all of the scene.</summary>
    public Bounds bounds { get; private set; }
    /// <summary>Pictures of baked light.</summary>
    public int lightmapCount { get; private set; }
    public TerrainData? terrainData { get; private set; }
    /// <summary>None without grass.</summary>
    public DetailDataBase? detailDatabase { get; private set; }
    /// <summary>How the scene changes the picture, by the name of the effect.</summary>
    public Dictionary<string, byte[]> peConfig { get; } = [];
    /// <summary>Models that are loaded before anything is shown, if somebody asks for that.</summary>
    public List<string> preloadUnitAssetPathList { get; } = [];
    /// <summary>Things of this scene that the next one may have, too.</summary>
    readonly List<int> shareIds = [];

    /// <summary>
    /// The first is the visible sun with its flare, and may be missing; the second carries the
    /// light and is made with every read.
    /// </summary>
    SceneObject? sunIns, sunLightObj;

    /// <summary>Its light; none before it is read.</summary>
    public Light? Sun => sunLightObj.Alive()?.Get<Light>();

    /// <summary>Reads the file, lights the world by it, and makes this the scene that is shown.</summary>
    public GameScene Read(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        return Read(file, pos: 0);
    }

    /// <inheritdoc cref="Read(byte[])"/>
    /// <param name="pos">Where the scene begins; the reader stands there already.</param>
    public GameScene Read(BinaryReader br, long pos)
    {
        // The stream belongs to the caller, so it stays open when this reader is disposed of.
        using var file = new SceneFileReader(br.BaseStream, leaveOpen: true);
        (terrainConfig, sceneLoadUnitTick) = (new(), 0);
        ReadLayout(file);
        ReadFog(file);
        ReadSky(file);
        ReadAmbient(file);
        ReadSun(file);
        ReadWater(file);
        ReadLamps(file);
        ReadBaseGround(file);
        ReadDistances(file);
        ReadHeights(file);
        ReadGrass(file);
        // Its value is not used, but must be read past.
        if (file.Follows(20180313))
            file.ReadInt32();
        // These come last, so a file that throws on the way leaves mainScene as it was and
        // readCompalte unset by this call.
        terrainConfig.navGridId = sceneID;
        mainScene = this;
        readCompalte = true;
        return this;
    }

    void ReadLayout(SceneFileReader file)
    {
        var config = terrainConfig;
        sceneID = file.ReadInt32();
        config.regionSize = file.ReadInt32();
        config.tileSize = file.ReadInt32();
        if (file.Follows(60001))
            config.gridCountPerUnit = file.ReadInt32();
        (config.defaultTerrainHeight, config.maxTerrainHeight) = (file.ReadSingle(), file.ReadSingle());
        if (file.Follows(10001))
            (config.reginColumns, config.reginRows) = (file.ReadInt32(), file.ReadInt32());
        // Checked before anything is sized by these numbers. The longer side may have 2048
        // samples, or more if the file is long enough for a square of two-byte samples: regions of
        // 512 with 1 sample per unit pass with 4 a side, while 5 a side make 2560 and need a file
        // of 13,107,200 bytes. The product is taken in double, as it could overflow an int.
        if (config.tileSize <= 0 || config.regionSize < config.tileSize || config.gridCountPerUnit <= 0 || config.reginColumns <= 0 || config.reginRows <= 0 ||
            Math.Max(config.reginColumns, config.reginRows) > MostRegionsPerSide ||
            (double)config.regionSize * config.gridCountPerUnit * Math.Max(config.reginColumns, config.reginRows) > Math.Max(UsualSamplesPerSide, Math.Sqrt(file.BaseStream.Length / sizeof(short))))
            throw new InvalidDataException($"{config.reginColumns} x {config.reginRows} regions of {config.regionSize}, tiles of {config.tileSize}");
        // Must follow the check and come before the scene's width and height are used below.
        config.Derive();
        LogHelper.Debug($"region size: {config.regionSize} tile size: {config.tileSize} grid resolution:{config.gridResolution} height map resolution:{config.tileHeightmapResolution} sceneHeightmapResolution:{config.sceneHeightmapResolution}");
        // The scene lies around the origin: a width of 1024 reaches from -512 to 512 in x, while
        // its height begins at 0.
        var half = new Vector3(config.sceneWidth, 0, config.sceneHeight) / 2;
        bounds = new(-half, half with { Y = config.maxTerrainHeight });
        (config.cameraPosition, config.cameraFarClip) = (file.ReadVector3(), file.ReadSingle());
        if (file.Follows(10031))
            config.cameraLocalEulerAngles = file.ReadVector3();
        if (file.Follows(33111))
        {
            var shared = file.ReadArray<int>();
            // Except gives each new id once, so an id that the file repeats, or that is listed
            // already, is not added again.
            shareIds.AddRange(shared.Except(shareIds));
            LogHelper.Debug("share ins count : " + shared.Length);
        }
        ClearUnusedShareIns();
        if (file.Follows(60003))
            config.bumpCount = file.ReadInt32();
        // Two forms of the same place in the file: the first is passed over, 24 bytes, and the
        // colours then keep their defaults.
        if (file.Follows(60004))
            file.Skip(6 * sizeof(float));
        else if (file.Follows(60005))
            (config.ambientColor, config.diffuseColor, config.specularColor) = (file.ReadVector4(), file.ReadVector4(), file.ReadVector4());
    }

    static void ReadFog(SceneFileReader file)
    {
        // Atmosphere is shared, so without this block the fog values already set there stay.
        if (!file.Follows(10032))
            return;
        Atmosphere.fog = file.ReadBoolean();
        Atmosphere.fogMode = (FogMode)file.ReadInt32();
        Atmosphere.fogColor = file.ReadColor();
        (Atmosphere.fogDensity, Atmosphere.fogStart, Atmosphere.fogEnd) = (file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
    }

    void ReadSky(SceneFileReader file)
    {
        // Stays empty unless the file asks for the global skybox. The path comes first and the
        // scale some blocks later, so it is kept until ShowSky can use both.
        var path = "";
        if (file.Follows(10012))
        {
            terrainConfig.useGlobalSkybox = file.ReadInt32() == 1;
            if (terrainConfig.useGlobalSkybox)
                path = file.ReadString();
            else if (Camera.Main is { } camera)
                camera.clear = CameraClear.Color;
        }
        if (file.Follows(13001))
            terrainConfig.enableTerrain = file.ReadBoolean();
        if (file.Follows(10041))
            terrainConfig.weather = file.ReadInt32();
        if (file.Follows(10045)) // it goes with the eye in any case
            terrainConfig.skyboxFollow = file.ReadBoolean();
        if (!file.Follows(10046))
            return;
        terrainConfig.skyboxScale = file.ReadVector3();
        if (path.Length > 0)
            ShowSky(path);
    }

    void ShowSky(string path)
    {
        if (AssetManager.Load(path, AssetManager.TYPERES.ETE_MAT) is Material loaded)
        {
            // The values below are set on a copy, so that the loaded material keeps its own and
            // can be given back at once.
            var sky = EngineObject.Copy(loaded);
            AssetManager.Unload(loaded);
            var values = terrainConfig.skyboxScale;
            sky.SetFloat("_RotationSpeed", values.X);
            sky.SetFloat("_FogDensity", values.Y);
            sky.SetFloat("_FogHeightScale", values.Z);
            Atmosphere.sky = sky;
        }
        // The camera is switched to the sky even if the material could not be loaded.
        if (Camera.Main is { } camera)
            camera.clear = CameraClear.Sky;
    }

    static void ReadAmbient(SceneFileReader file)
    {
        // Without the number there is a single colour here, and the mode, the other colours and
        // the intensity stay as they were.
        if (!file.Follows(660001))
        {
            Atmosphere.ambientLight = file.ReadVector4();
            return;
        }
        Atmosphere.ambientMode = (AmbientMode)file.ReadInt32();
        (Atmosphere.ambientLight, Atmosphere.ambientSky) = (file.ReadVector4(), file.ReadVector4());
        (Atmosphere.ambientEquator, Atmosphere.ambientGround) = (file.ReadVector4(), file.ReadVector4());
        Atmosphere.ambientIntensity = file.ReadSingle();
    }

    void ReadSun(SceneFileReader file)
    {
        // These stand in for block 10047 where the file has none.
        var (place, turn, isShown) = (Vector3.Zero, Rotation.FromEuler(50, 10, 0), true);
        var (flare, color, brightness, fadeSpeed) = ("50mmZoom", Color.White, .8f, .05f);
        if (file.Follows(10047))
        {
            (place, turn) = (file.ReadVector3(), file.ReadQuaternion());
            (flare, color, brightness, fadeSpeed) = (file.ReadString(), file.ReadVector4(), file.ReadSingle(), file.ReadSingle());
        }
        // This decides only over the visible sun; the light below is read and made in any case.
        if (file.Follows(10048))
            isShown = file.ReadBoolean();
        if (isShown && AssetManager.Load("Prefabs/Other/sun", AssetManager.TYPERES.ETE_PREFAB) is SceneObject template)
        {
            sunIns = EngineObject.Copy(template);
            AssetManager.Unload(template);
            sunIns.name = "sun";
            sunIns.transform.AttachTo(SceneRoot);
            (sunIns.transform.position, sunIns.transform.rotation) = (place, turn);
            if (sunIns.Get<LensFlare>() is { } lens)
                ShowFlare(lens, flare, color, brightness, fadeSpeed);
        }
        if (file.Follows(660002))
            file.ReadInt32();
        sunLightObj = new("sunLight");
        sunLightObj.transform.AttachTo(SceneRoot);
        var light = sunLightObj.Add<Light>();
        // The reads must keep this order: colour, rotation, intensity, then shadows. The kind of
        // shadow is optional, its strength and bias are not.
        light.color = file.ReadVector4();
        sunLightObj.transform.rotation = file.ReadQuaternion();
        light.intensity = file.ReadSingle();
        if (file.Follows(500001))
            light.shadows = (ShadowKind)file.ReadInt32();
        (light.shadowStrength, light.shadowBias) = (file.ReadSingle(), file.ReadSingle());
        // Here a number serves as a switch: above 0 the light is on.
        sunLightObj.SetActive(file.ReadSingle() > 0);
        file.ReadSingle();
    }

    static void ShowFlare(LensFlare lens, string name, Color color, float brightness, float fadeSpeed)
    {
        const float least = .01f;
        // If the flare can't be loaded, the lens keeps the one it has. A brightness of .8 leaves
        // the lens on, one of .005 turns it off.
        if (AssetManager.Load("Textures/Flares/" + name, AssetManager.TYPERES.ETE_FLARE) is Flare loaded)
        {
            lens.flare = EngineObject.Copy(loaded);
            AssetManager.Unload(loaded);
        }
        (lens.color, lens.brightness, lens.fadeSpeed, lens.enabled) = (color, brightness, fadeSpeed, brightness >= least);
    }

    void ReadWater(SceneFileReader file)
    {
        if (file.Follows(10010)) // as it was kept before
        {
            file.Skip(12 * sizeof(float));
            file.ReadString();
            file.ReadString();
        }
        var config = terrainConfig;
        if (file.Follows(10017))
            (config.waterSpecRange, config.waterSpecStrength, config.sunLightDir) = (file.ReadSingle(), file.ReadSingle(), file.ReadVector4());
        // Another 48 bytes without a number of their own, passed over in every file.
        file.Skip(12 * sizeof(float));
    }

    void ReadLamps(SceneFileReader file)
    {
        var config = terrainConfig;
        if (file.Follows(10021))
            (config.pointLightRangeMax, config.pointLightRangeMin, config.pointLightIntensity) = (file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
        if (file.Follows(10051))
        {
            file.ReadBoolean(); // they shine through baked light
            (config.enablePointLight, config.pointLightColor) = (false, file.ReadColor());
        }
        if (file.Follows(10022))
            (config.rolePointLightPostion, config.rolePointLightColor, config.rolePointLightRange, config.rolePointLightIntensity) =
                (file.ReadVector3(), file.ReadColor(), file.ReadSingle(), file.ReadSingle());
        // Emptied even if no block follows, so effects from an earlier read don't linger. If a
        // name comes twice, the later entry wins.
        peConfig.Clear();
        if (file.Follows(70000))
            for (var left = file.ReadCount(); left > 0; left--)
                peConfig[file.ReadString()] = file.ReadBlock();
        if (file.Follows(70001))
            (config.coolColor, config.warmColor) = (file.ReadVector4(), file.ReadVector4());
    }

    void ReadBaseGround(SceneFileReader file)
    {
        // The splat is read in any case to keep the reader in step; its textures load only in play
        // and with terrain enabled, which ReadSky has read by now.
        terrainConfig.baseSplat = file.ReadSplat();
        if (isPlaying && terrainConfig.enableTerrain)
            terrainConfig.baseSplat.Load();
    }

    void ReadDistances(SceneFileReader file)
    {
        var config = terrainConfig;
        // New figures count on from here: after 40 the next id is 41. A 0 in the file becomes 1,
        // so the next is 2.
        unitIdCount = file.ReadInt32() is not 0 and var last ? last : 1;
        config.tileCullingDistance = file.ReadSingle();
        if (file.Follows(60001)) // stands further up, too, for something else
            config.tileRange = file.ReadInt32();
        (config.cullingBaseDistance, config.unitCullingDistance) = (file.ReadSingle(), file.ReadSingle());
        if (file.Follows(10018))
            config.dynamiCullingDistance = file.ReadSingle();
        if (file.Follows(10023))
            config.tileLoadingFactor = file.ReadSingle();
        if (file.Follows(10024))
            file.ReadSingle();
        // These pairs are read only to get past them.
        if (file.Follows(20003))
            for (var left = file.ReadCount(); left > 0; left--)
            {
                file.ReadInt32();
                file.ReadString();
            }
        // An entry may be as short as one byte, since an empty string is just its length.
        if (file.Follows(20004))
            for (var left = file.ReadCount(entrySize: 1); left > 0; left--)
                preloadUnitAssetPathList.Add(file.ReadString());
        lightmapCount = file.ReadInt32();
        // LoadLightmap makes an array of this size. Up to 64 always pass; more only if at least as
        // many bytes are left, so 100 need 100 bytes.
        if (lightmapCount < 0 || lightmapCount > Math.Max(UsualLightmaps, file.BaseStream.Length - file.BaseStream.Position))
            throw new InvalidDataException($"{lightmapCount} lightmaps");
        if (file.Follows(10008))
            file.ReadInt32();
        // The names are not kept, because LoadLightmap builds its paths from the scene's id and an
        // index. A file may also end before them.
        for (var left = file.IsAtEnd ? 0 : lightmapCount; left > 0; left--)
            file.ReadString();
    }

    void ReadHeights(SceneFileReader file)
    {
        // Needs the scene's id and size, the lamps' colour and lightmapCount, so it can't come
        // before ReadDistances is done.
        DescribeLightmaps();
        var config = terrainConfig;
        terrainData = new(config.sceneHeightmapResolution, config.maxTerrainHeight, config.defaultTerrainHeight, config);
        if (file.Follows(TerrainData.HeightsTag))
            terrainData.ReadHeights(file);
        if (config.enableTerrain)
            terrainData.LoadSplatsmap(sceneID);
    }

    void ReadGrass(SceneFileReader file)
    {
        // Then detailDatabase stays null, and UpdateGrowth draws no grass.
        if (file.IsAtEnd)
            return;
        detailDatabase = new();
        // The whole side is counted in samples: 2 rows of regions with 8 tiles a side give 2 x 8 x
        // 64 = 1024.
        detailDatabase.SetDetailResolution(terrainConfig.reginRows * terrainConfig.tileCountPerSide * GrassSamplesPerTile, GrassSamplesPerTile);
        // The first number that follows settles the layout and ends the search. 2016 has only the
        // grass itself, 2017 adds three waving values after it, and from 2018 on an atlas comes
        // before it.
        for (var version = 2016; version <= 2020; version++)
        {
            if (!file.Follows(version))
                continue;
            if (version >= 2018)
                detailDatabase.ReadAtlas(file.ReadBlock());
            detailDatabase.Read(file.ReadPart(), version);
            if (version >= 2017)
                (detailDatabase.WavingGrassStrength, detailDatabase.WavingGrassAmount, detailDatabase.WavingGrassSpeed) = (file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
            return;
        }
    }
}
