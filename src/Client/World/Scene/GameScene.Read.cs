namespace Vela.Client;

public sealed partial class GameScene // its file: how it is laid out and lit
{
    public bool readCompalte { get; private set; }
    /// <summary>The box around all of the scene.</summary>
    public Bounds bounds { get; private set; }
    public int lightmapCount { get; private set; }
    /// <summary>Made when somebody asks: what is played walks over the nav grid.</summary>
    public TerrainData terrainData => field ??= new(terrainConfig);

    SceneObject? sunIns, sunLightObj;

    /// <summary>Reads the file, lights the world by it, and makes this the scene that is shown.</summary>
    public GameScene Read(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        terrainConfig = new();
        ReadLayout(file);
        ReadFog(file);
        ReadSky(file);
        ReadAmbient(file);
        ReadSun(file);
        ReadColors(file);
        ReadDistances(file);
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
        if (config.regionSize <= 0 || config.tileSize <= 0 || config.reginColumns <= 0 || config.reginRows <= 0)
            throw new InvalidDataException("a scene without extent");
        config.Derive();
        var half = new Vector3(config.sceneWidth, 0, config.sceneHeight) / 2;
        bounds = new(-half, half with { Y = config.maxTerrainHeight });
        (config.cameraPosition, config.cameraFarClip) = (file.ReadVector3(), file.ReadSingle());
        if (file.Follows(10031))
            config.cameraLocalEulerAngles = file.ReadVector3();
        if (file.Follows(33111)) // things that several scenes share
            file.Skip(file.ReadCount() * sizeof(int));
        if (file.Follows(60003))
            file.ReadInt32();
        if (file.Follows(60004))
            file.Skip(6 * sizeof(float));
        else if (file.Follows(60005))
            (config.ambientColor, config.diffuseColor, config.specularColor) = (file.ReadVector4(), file.ReadVector4(), file.ReadVector4());
    }

    static void ReadFog(SceneFileReader file)
    {
        if (!file.Follows(10032))
            return;
        Atmosphere.fog = file.ReadBoolean();
        Atmosphere.fogMode = (FogMode)file.ReadInt32();
        Atmosphere.fogColor = file.ReadColor();
        (Atmosphere.fogDensity, Atmosphere.fogStart, Atmosphere.fogEnd) = (file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
    }

    void ReadSky(SceneFileReader file)
    {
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
        if (file.Follows(10045)) // the sky goes with the eye in any case
            file.ReadBoolean();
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
            var sky = EngineObject.Copy(loaded);
            AssetManager.Unload(loaded);
            var values = terrainConfig.skyboxScale;
            sky.SetFloat("_RotationSpeed", values.X);
            sky.SetFloat("_FogDensity", values.Y);
            sky.SetFloat("_FogHeightScale", values.Z);
            Atmosphere.sky = sky;
        }
        if (Camera.Main is { } camera)
            camera.clear = CameraClear.Sky;
    }

    static void ReadAmbient(SceneFileReader file)
    {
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
        var (place, turn, isShown) = (Vector3.Zero, Rotation.FromEuler(50, 10, 0), true);
        if (file.Follows(10047))
        {
            (place, turn) = (file.ReadVector3(), file.ReadQuaternion());
            file.ReadString(); // the flare of a lens, with its colour, strength and fading
            file.Skip(6 * sizeof(float));
        }
        if (file.Follows(10048))
            isShown = file.ReadBoolean();
        if (isShown && AssetManager.Load("Prefabs/Other/sun", AssetManager.TYPERES.ETE_PREFAB) is SceneObject template)
        {
            sunIns = EngineObject.Copy(template);
            AssetManager.Unload(template);
            sunIns.name = "sun";
            sunIns.transform.AttachTo(SceneRoot);
            (sunIns.transform.position, sunIns.transform.rotation) = (place, turn);
        }
        if (file.Follows(660002))
            file.ReadInt32();
        sunLightObj = new("sunLight");
        sunLightObj.transform.AttachTo(SceneRoot);
        var light = sunLightObj.Add<Light>();
        light.color = file.ReadVector4();
        sunLightObj.transform.rotation = file.ReadQuaternion();
        light.intensity = file.ReadSingle();
        if (file.Follows(500001))
            light.shadows = (ShadowKind)file.ReadInt32();
        (light.shadowStrength, light.shadowBias) = (file.ReadSingle(), file.ReadSingle());
        sunLightObj.SetActive(file.ReadSingle() > 0);
        file.ReadSingle();
    }

    /// <summary>Water, lights around the role and the colours of the picture: nothing here shows them yet, but they stand in the way.</summary>
    static void ReadColors(SceneFileReader file)
    {
        if (file.Follows(10010))
        {
            file.Skip(12 * sizeof(float));
            file.ReadString();
            file.ReadString();
        }
        SkipNumbers(10017, 6);
        file.Skip(12 * sizeof(float));
        SkipNumbers(10021, 3);
        if (file.Follows(10051))
            file.Skip(sizeof(bool) + 3 * sizeof(float));
        SkipNumbers(10022, 8);
        if (file.Follows(70000))
            for (var left = file.ReadCount(); left > 0; left--)
            {
                file.ReadString();
                file.Skip(file.ReadInt32());
            }
        SkipNumbers(70001, 8);
        file.SkipSplat();

        void SkipNumbers(int tag, int count)
        {
            if (file.Follows(tag))
                file.Skip(count * sizeof(float));
        }
    }

    void ReadDistances(SceneFileReader file)
    {
        var config = terrainConfig;
        unitIdCount = Math.Max(file.ReadInt32(), 1);
        config.tileCullingDistance = file.ReadSingle();
        if (file.Follows(60001))
            file.ReadInt32();
        (config.cullingBaseDistance, config.unitCullingDistance) = (file.ReadSingle(), file.ReadSingle());
        if (file.Follows(10018))
            config.dynamiCullingDistance = file.ReadSingle();
        if (file.Follows(10023))
            config.tileLoadingFactor = file.ReadSingle();
        if (file.Follows(10024))
            file.ReadSingle();
        if (file.Follows(20003))
            for (var left = file.ReadCount(); left > 0; left--)
            {
                file.ReadInt32();
                file.ReadString();
            }
        if (file.Follows(20004))
            for (var left = file.ReadCount(entrySize: 1); left > 0; left--)
                file.ReadString();
        lightmapCount = file.ReadInt32();
        // What follows are heights and grass for those who change the scene.
    }
}
