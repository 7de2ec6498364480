namespace Vela.Client.Tests.World;

/// <summary>What changes the picture of the world: without a screen, as only switches and values count here.</summary>
public class PictureTests
{
    Camera _eye = null!;
    PPManager _manager = null!;

    /// <summary>A main camera as the game has it.</summary>
    internal static Camera Eye()
    {
        new SceneObject("Cooker").Add<CookShaders>();
        var eye = new SceneObject("Eye") { tag = "MainCamera" }.Add<Camera>();
        eye.sceneObject.Add<PPManager>();
        return eye;
    }

    [SetUp]
    public void Open()
    {
        _eye = Eye();
        _manager = _eye.Get<PPManager>()!;
    }

    [TearDown]
    public void Close()
    {
        EngineObject.DestroyNow(_eye.sceneObject);
        EngineObject.DestroyNow(CookShaders.Instance!.sceneObject);
        Screen.Resize(1280, 720);
    }

    [TestCase(1f, 1920, 1080)]
    [TestCase(.7f, 1344, 756)]
    [TestCase(.6f, 1152, 648)]
    [TestCase(0f, 192, 108)]
    [TestCase(3f, 1920, 1080)]
    public void TheWorldIsDrawnAsLargeAsTheScaleSays(float scale, int width, int height)
    {
        Screen.Resize(1920, 1080);
        _manager.ResolutionScale = scale;
        _manager.CheckRenderTarget();
        Assert.That((_manager.rtColor!.width, _manager.rtDepth!.height, _manager.ResolutionScale), Is.EqualTo((width, height, scale)));
        _eye.target = new(640, 360);
        _manager.CheckRenderTarget();
        Assert.That((_manager.ResolutionWidth, _manager.ResolutionHeight), Is.EqualTo((640, 360)), "its own target counts alone");
    }

    static VarParamData Values()
    {
        var values = new VarParamData();
        values.SetFloat("broken", 2.5f);
        values.SetFloat("more", 3.5f);
        values.SetInt("whole", 7);
        return values;
    }

    [Test]
    public void NumbersAreReadAsEitherKind()
    {
        var values = Values();
        Assert.That((values.GetInt("broken"), values.GetInt("more"), values.GetFloat("whole"), values.GetColor("none"), values.GetVector("none")), Is.EqualTo((2, 4, 7f, Color.Black, Vector4.Zero)));
        Assert.Throws<InvalidCastException>(() => values.GetColor("whole"));
    }

    [Test]
    public void EffectsShareTheirValues()
    {
        var (first, second) = (new PPColorAdjust(), new PPColorAdjust { _ColorAdjustParam = new(9) });
        first.varData.SetVector("_ColorAdjustParam", new(1, 2, 3, 4));
        first.Clone(second);
        Assert.That((second._ColorAdjustParam, second._BaseColor), Is.EqualTo((new Vector4(1, 2, 3, 4), Color.Black)));
        first.varData.SetColor("_BaseColor", Color.Red);
        Assert.That(second.varData.GetColor("_BaseColor"), Is.EqualTo(Color.Red));
    }

    T Pass<T>(Material compose, bool on = true) where T : PEBase, new()
    {
        var pass = _eye.sceneObject.GetOrAdd<T>();
        pass.enabled = on;
        Assert.That(pass.OnPostProcessing(_eye, _manager.rtColor!, _manager.rtDepth!, false, compose, []), Is.SameAs(_manager.rtColor));
        return pass;
    }

    [Test]
    public void APassThatIsOffLeavesThePictureAtOnce()
    {
        var compose = new Material("PP/Compose");
        Pass<PPColorAdjust>(compose);
        Pass<PPVignetting>(compose);
        Pass<PPTopGradual>(compose);
        Assert.That(compose.keywords, Is.EquivalentTo(new[] { "_ENABLE_COLOR_ADJUST", "_ENABLE_VIGNETTING", "_ENABLE_TOPGRADUAL" }));
        Pass<PPVignetting>(compose, on: false);
        Assert.That(compose.HasKeyword("_ENABLE_VIGNETTING"), Is.False);
        Assert.That(Pass<PPBloom>(compose).enabled, Is.False, "it ends itself");
        Assert.That(compose.keywords, Has.Count.EqualTo(2));
    }

    [TestCase(10f, 10f)]
    [TestCase(.01f, .05f)]
    public void WhatIsNearerThanALensCanSeeIsNotDividedByZero(float focus, float distance)
    {
        Screen.Resize(1344, 756);
        _manager.CheckRenderTarget();
        _eye.sceneObject.Add<PPBokeh>()._FocusDistance = focus;
        var material = Pass<PPBokeh>(new("PP/Compose")).material!;
        Assert.That(material.GetFloat("_Distance"), Is.EqualTo(distance));
        Assert.That(float.IsFinite(material.GetFloat("_LensCoeff")), Is.True);
        Assert.That((material.GetFloat("_MaxCoC"), material.GetFloat("_RcpAspect")), Is.EqualTo((6f / 378, .5625f)).Within(.0001f));
    }

    [Test]
    public void RaysComeFromASunThatIsInSight()
    {
        var compose = new Material("PP/Compose");
        Pass<PPSunShafts>(compose);
        Assert.That(compose.keywords, Is.Empty, "there is no sun");
        var sun = new SceneObject("sun");
        _ = new GameScene(); // only the next scene is looked through again
        sun.transform.position = new(0, 0, 50);
        var pass = _eye.Get<PPSunShafts>()!;
        pass._RadialBlurIterations = 7;
        Pass<PPSunShafts>(compose);
        Assert.That((compose.keywords[0], compose.GetVector("_SunColor").X, pass._RadialBlurIterations), Is.EqualTo(("_ENABLE_SUNSHAFTS_SCREEN", 1.15f, 2)));
        sun.transform.position = new(400, 0, 50);
        Pass<PPSunShafts>(compose);
        Assert.That(compose.keywords, Is.Empty, "its rays end before the picture begins");
        sun.transform.position = new(0, 0, -50);
        Pass<PPSunShafts>(compose);
        Assert.That(compose.GetVector("_SunColor"), Is.EqualTo(Vector4.Zero), "it stands behind the eye");
        EngineObject.DestroyNow(sun);
        Pass<PPSunShafts>(compose);
        Assert.That(compose.keywords, Is.Empty);
    }

    [Test]
    public void HazeFollowsTheViewAndGoesWithItsScene()
    {
        var fog = _eye.sceneObject.Add<Fog>();
        (fog.fogStart, fog.fogEnd, fog.enableHeightFog) = (80, 80, false);
        fog.ForceUpdate();
        Assert.That((fog.customFogParams.W, fog.customHeightFogParams.Z, fog.customHeightFogParams.W), Is.EqualTo((0f, 0f, 0f)));
        Assert.That((ShaderValues.HasKeyword("ENABLE_FOG_LINEAR"), _eye.backgroundColor), Is.EqualTo((true, fog.linearFogColor)));
        fog.enabled = false;
        Assert.That((ShaderValues.HasKeyword("ENABLE_FOG_LINEAR"), ShaderValues.GetFloat("_LMMul")), Is.EqualTo((false, 1f)));
    }

    static byte[] Block(bool on, float fogEnd)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        to.Write(on);
        to.Write(2);
        to.Write(9); // nobody knows this kind: it has no value
        to.Write("_pOther");
        to.Write((int)ParamKind.Float);
        to.Write("_pFogEnd");
        to.Write(fogEnd);
        return file.ToArray();
    }

    [Test]
    public void QualitySwitchAndSceneDecideTogether()
    {
        const string constants = """
            [["ID","sValue"],["PostEffect_All","Fog,PPColorAdjust,PPVignetting,PPTopGradual,Nobody"],["PostEffect_AtPrefab","Fog"],
             ["Quality_PostEffect_Low","PPColorAdjust"],["Quality_PostEffect_High","PPColorAdjust,PPVignetting,PPTopGradual"]]
            """;
        TestTables.Load<GameConstClientData>(constants);
        GameConfigManager.postEffectsForAll = GameConfigManager.postEffectsForDefaultOn = GameConfigManager.postEffectsForSuperLow = null;
        GameConfigManager.postEffectsForLow = GameConfigManager.postEffectsForMiddle = GameConfigManager.postEffectsForHigh = null;
        _eye.sceneObject.GetOrAdd<Fog>().varData.SetFloat("_pFogDensity", 1); // in the scene before
        var scene = new GameScene();
        scene.peConfig["Fog"] = Block(true, 200);
        scene.peConfig["PPColorAdjust"] = scene.peConfig["PPVignetting"] = Block(true, 0);
        scene.peConfig["PPTopGradual"] = Block(false, 0);
        scene.LoadPostEffectConfig();
        string On(GameQuality quality, bool isOn)
        {
            scene.ActivePostEffect(quality, isOn);
            return string.Join(' ', scene.peComponentList.Select(static e => e is { enabled: true } ? e.GetType().Name : "-"));
        }
        Assert.Multiple(() =>
        {
            Assert.That(On(GameQuality.HIGH, true), Is.EqualTo("Fog PPColorAdjust PPVignetting - -"));
            Assert.That(On(GameQuality.LOW, true), Is.EqualTo("Fog PPColorAdjust - - -"));
            Assert.That(On(GameQuality.NONE, true), Is.EqualTo("Fog - - - -"));
            Assert.That(On(GameQuality.HIGH, false), Is.EqualTo("Fog - - - -"));
            Assert.That(_manager.PostProcessList!.Select(static e => e!.GetType().Name), Is.EqualTo(new[] { "PPColorAdjust", "PPVignetting", "PPTopGradual" }));
        });
        scene.terrainConfig.tileCullingFactor = .8f;
        scene.UpdateFog();
        Assert.That((_eye.Get<Fog>()!.fogEnd, _eye.Get<Fog>()!.fogDensity), Is.EqualTo((160f, 0f)).Within(.01f));
        scene.Destroy();
        Assert.That((_manager.enabled, _eye.Get<Fog>()!.enabled, GameConfigManager.postEffectsForAll!.Count), Is.EqualTo((false, false, 5)));
        Assert.That(new GameScene().postEffectsList, Has.Count.EqualTo(5), "the game's own list is as it was");
        TemplateManager.UnInit();
    }

    [TestCase(true)]
    [TestCase(false)]
    public void FiguresAreStrongerOnlyWhereThePictureLosesItsColours(bool losesThem)
    {
        var colors = _eye.sceneObject.Add<PPColorAdjust>();
        colors.SetVarData();
        (colors.enabled, _manager.PostProcessList) = (losesThem, [colors]);
        _eye.sceneObject.Add<FadingColors>().Watch(static () => true);
        Loop.Frame(1);
        Assert.That(ShaderValues.GetFloat("_FigureColors") > 0, Is.EqualTo(losesThem));
    }

    [Test]
    public void TheFirstOfShadersWithOneNameCounts()
    {
        using var log = new LogLines();
        var waiting = new SceneObject("Waiting");
        waiting.SetActive(false);
        var cooker = waiting.Add<CookShaders>();
        cooker.SetShaders([Shader.Find("PP/Compose"), null, Shader.Find("PP/Compose")]);
        waiting.SetActive(true);
        Assert.That((CookShaders.Find("PP/Compose"), CookShaders.Find("Standard/Sky"), CookShaders.Find("Nobody's")), Is.EqualTo((Shader.Find("PP/Compose"), Shader.Find("Standard/Sky"), (Shader?)null)));
        Assert.That(log.Take(), Is.SupersetOf(new[] { "2 : PP/Compose", "CookShaders find & Shader find \"Nobody's\" failed!" }));
        var done = false;
        cooker.InitData(() => done = true);
        for (var i = 0; i < 4; i++)
            Loop.Frame(.1f);
        Assert.That(done, Is.True);
        EngineObject.DestroyNow(waiting);
        new SceneObject("Cooker").Add<CookShaders>();
    }

    [Test]
    public void EveryEffectFindsItsShadersAndReadsWhatItWrites()
    {
        using var log = new LogLines();
        foreach (var type in PEBase.All)
        {
            var effect = (PEBase)_eye.sceneObject.Add(type);
            effect.SetVarData();
            effect.LoadParams();
            Assert.That(effect.matParams, Is.SameAs(effect.matParams), type.Name);
        }
        Assert.That(log.Take().Where(static line => line.Contains("failed") || line.Contains("Missing")), Is.Empty);
    }

    [Test]
    public void ValuesThatCannotBeDrawnAreBroughtBack()
    {
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            throw new InvalidOperationException(problem);
        _eye.target = new(64, 64);
        var sun = new SceneObject("sun");
        _ = new GameScene();
        var (glow, rays, shade) = (_eye.sceneObject.Add<AdvanceBloom>(), _eye.sceneObject.Add<SunShafts>(), _eye.sceneObject.Add<SSAO>());
        (int, int, int, int, float) Drawn(int iterations, int downsampling)
        {
            (glow.bloomBlurIterations, rays.radialBlurIterations, shade.m_Downsampling, shade.m_Blur, shade.m_Radius) = (iterations, iterations, downsampling, downsampling, downsampling);
            _eye.Render();
            return (glow.bloomBlurIterations, rays.radialBlurIterations, shade.m_Downsampling, shade.m_Blur, shade.m_Radius);
        }
        Assert.That(Drawn(0, 0), Is.EqualTo((1, 1, 1, 0, .05f)));
        Assert.That(Drawn(12, 9), Is.EqualTo((10, 4, 6, 4, 1f)));
        EngineObject.DestroyNow(sun);
        GameWindow.Close();
    }

    [Test]
    public void ALaterCameraCanDrawOverTheWorldBeforeBothAreShown()
    {
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            throw new InvalidOperationException(problem);
        Screen.Resize(64, 64);
        (_eye.clear, _eye.backgroundColor, _eye.cullingMask, _manager.ResolutionScale) = (CameraClear.Color, Color.Blue, 1, .5f);
        var above = new SceneObject("Above").Add<Camera>();
        (above.depth, above.clear, above.cullingMask) = (1, CameraClear.Depth, 2);
        above.transform.position = new(0, 0, -2);
        var thing = new SceneObject("Thing") { layer = 1 }.Add<MeshRenderer>();
        (thing.mesh, thing.sharedMaterial) = (Shapes.Quad, new("Debug/Lines") { color = Color.Red });
        var transfer = above.sceneObject.Add<PPTransfer>();
        string Seen(bool stopped)
        {
            _manager.StopRender(stopped);
            Loop.Frame(.02f);
            var pixels = Screen.Capture().Pixels;
            return string.Concat(new[] { (64 * 32 + 32) * 4, (64 * 3 + 3) * 4 }.Select(at => pixels[at] > 128 ? 'R' : pixels[at + 2] > 128 ? 'B' : '-'));
        }
        transfer.SetManager(_manager);
        Assert.That((Seen(false), Seen(true)), Is.EqualTo(("RB", "RB")));
        transfer.enabled = false;
        Assert.That(Seen(false), Is.EqualTo("RB"), "each brings its own picture to the screen again");
        EngineObject.DestroyNow(above.sceneObject);
        EngineObject.DestroyNow(thing.sceneObject);
        GameWindow.Close();
    }
}
