namespace Vela.Client;

public sealed partial class GameScene // how it changes the picture, by quality and the player's wish
{
    /// <summary>In case the constants name none.</summary>
    static readonly string[] UsualEffects = ["Fog", "PPSunShafts", "PPBokeh", "PPBloom", "PPTopGradual", "PPColorAdjust", "PPVignetting", "PPScreenBlur"],
        UsualForHigh = ["Fog", "PPSunShafts", "PPBloom", "PPTopGradual", "PPColorAdjust", "PPVignetting"],
        UsualForMiddle = ["Fog", "PPSunShafts", "PPTopGradual", "PPColorAdjust", "PPVignetting"],
        UsualForLow = ["Fog", "PPColorAdjust", "PPVignetting"],
        UsualForAll = ["Fog"];

    /// <summary>All effects that a scene may have, by the names of their classes.</summary>
    public List<string> postEffectsList { get; } = [];
    /// <summary>Neither quality nor the player's switch changes these.</summary>
    public List<string> turnOnPEInFirstRun { get; } = [];
    public List<string> postEffectsForSuperLowList { get; } = [];
    public List<string> postEffectsForLowList { get; } = [];
    public List<string> postEffectForMiddleList { get; } = [];
    public List<string> postEffectForHighList { get; } = [];
    /// <summary>What the scene's file switches on.</summary>
    public List<string> oriEnablePostEffectList { get; } = [];
    /// <summary>On the camera, for each name of <see cref="postEffectsList"/>; none where there is no such class.</summary>
    public List<PEBase?> peComponentList { get; } = [];
    public bool peConfigLoaded { get; private set; }

    public List<Camera> cameras { get; } = [];
    /// <summary>The one that shows the scene.</summary>
    public Camera? mainCamera { get; private set; }

    /// <summary>It begins with copies of the game's own lists.</summary>
    void TakePostEffectLists()
    {
        GameConfigManager.InitPostEffects();
        postEffectsList.AddRange(GameConfigManager.postEffectsForAll ?? []);
        turnOnPEInFirstRun.AddRange(GameConfigManager.postEffectsForDefaultOn ?? []);
        postEffectsForSuperLowList.AddRange(GameConfigManager.postEffectsForSuperLow ?? []);
        postEffectsForLowList.AddRange(GameConfigManager.postEffectsForLow ?? []);
        postEffectForMiddleList.AddRange(GameConfigManager.postEffectsForMiddle ?? []);
        postEffectForHighList.AddRange(GameConfigManager.postEffectsForHigh ?? []);
    }

    public void SetPostEffectList()
    {
        postEffectsList.AddRange(UsualEffects);
        turnOnPEInFirstRun.AddRange(UsualForAll);
        postEffectForHighList.AddRange(UsualForHigh);
        postEffectForMiddleList.AddRange(UsualForMiddle);
        postEffectsForLowList.AddRange(UsualForLow);
        postEffectsForSuperLowList.AddRange(UsualForAll);
    }

    /// <summary>Sees to it that the camera has a component for each effect, and the manager its passes.</summary>
    public void CheckPostEffectComponentAppend()
    {
        if (mainCamera.Alive() is not { } camera)
            return;
        var manager = camera.sceneObject.GetOrAdd<PPManager>();
        if (!manager.IsSupport())
            return;
        if (peComponentList.Count < postEffectsList.Count)
        {
            peComponentList.Clear();
            foreach (var name in postEffectsList)
                peComponentList.Add(EffectOn(camera, name));
            manager.PostProcessList = peComponentList.FindAll(static effect => effect.IsAlive() && effect.IsManaged());
        }
        manager.enabled = true;
    }

    static PEBase? EffectOn(Camera camera, string name)
    {
        if (PEBase.ClassOf(name) is not { } type)
            return null;
        if (camera.sceneObject.Get(type) is not PEBase effect)
            return (PEBase)camera.sceneObject.Add(type);
        effect.enabled = true;
        return effect;
    }

    void UpdatePicture()
    {
        LoadPostEffectConfig();
        if (PEBase.useDepthTick < 1 && mainCamera.Alive() is { keepsDepth: true } camera)
            camera.keepsDepth = false;
    }

    /// <summary>Once for the scene: its effects take the values that its file has for them.</summary>
    public void LoadPostEffectConfig()
    {
        if (peConfigLoaded || TakeCamera() is not { } camera)
            return;
        if (postEffectsList.Count == 0)
            SetPostEffectList();
        CheckPostEffectComponentAppend();
        peConfigLoaded = true; // without support, too: there won't be any later
        if (!camera.sceneObject.Get<PPManager>()!.IsSupport())
            return;
        foreach (var (name, effect) in postEffectsList.Zip(peComponentList))
            if (effect.IsAlive())
                Load(name, effect);
        if (isPlaying)
            ActivePostEffect(SystemSetting.ImageQuality, SystemSetting.ImageEffectSwitch);
        UpdateFog();
        camera.Get<PPManager>()!.WarmUp(); // the loading screen still hides the world
        CookOnce();
    }

    static bool _isCooked;

    /// <summary>Behind the first loading screen, shaders are drawn with for the first time.</summary>
    static void CookOnce()
    {
        if (!_isCooked && isPlaying && CookShaders.Instance.Alive() is { } cooker)
            cooker.InitData(null);
        _isCooked = true;
    }

    void Load(string name, PEBase effect)
    {
        if (!peConfig.TryGetValue(name, out var block))
        {
            effect.enabled = turnOnPEInFirstRun.Contains(name);
            return;
        }
        using var file = new SceneFileReader(block);
        effect.enabled = file.ReadBoolean();
        if (effect.enabled)
            oriEnablePostEffectList.Add(name);
        effect.varData.Clear(); // it has those of the last scene
        for (var left = file.ReadCount(); left > 0; left--)
        {
            var kind = (ParamKind)file.ReadInt32();
            var property = file.ReadString();
            switch (kind)
            {
                case ParamKind.Int: effect.varData.SetInt(property, file.ReadInt32()); break;
                case ParamKind.Float: effect.varData.SetFloat(property, file.ReadSingle()); break;
                case ParamKind.Color: effect.varData.SetColor(property, file.ReadVector4()); break;
                case ParamKind.Vector: effect.varData.SetVector(property, file.ReadVector4()); break;
            }
        }
        effect.LoadParams();
    }

    /// <summary>Switches each effect as the quality, the player and the scene want it.</summary>
    public void ActivePostEffect(GameQuality quality, bool isOn)
    {
        if (mainCamera == null)
            return;
        CheckPostEffectComponentAppend();
        var allowed = quality switch
        {
            GameQuality.LOW => postEffectsForLowList,
            GameQuality.MIDDLE => postEffectForMiddleList,
            GameQuality.HIGH => postEffectForHighList,
            _ => postEffectsForSuperLowList,
        };
        if (peComponentList.Count != postEffectsList.Count)
            return;
        for (var i = 0; i < postEffectsList.Count; i++)
            if (peComponentList[i].Alive() is { } effect && postEffectsList[i] is var name && !turnOnPEInFirstRun.Contains(name))
                effect.enabled = isOn && allowed.Contains(name) && oriEnablePostEffectList.Contains(name);
    }

    public void UpdateImageEffectQuality(Args? args)
    {
        try
        {
            if (args is [GameQuality quality, ..])
                ActivePostEffect(quality, SystemSetting.ImageEffectSwitch);
        }
        catch (Exception e)
        {
            LogHelper.Error("GameScene-->ActivePostEffect :: " + e);
        }
    }

    public void UpdateImageEffectSwitch(bool isOn) => ActivePostEffect(SystemSetting.ImageQuality, isOn);

    /// <summary>Where the view is shorter, the haze comes nearer.</summary>
    public void UpdateFog()
    {
        if (mainCamera.Alive()?.Get<Fog>().Alive() is not { } fog)
            return;
        (fog.fogStart, fog.fogEnd) = (fog.defaultFogStart * terrainConfig.tileCullingFactor, fog.defaultFogEnd * terrainConfig.tileCullingFactor);
    }

    Camera? TakeCamera()
    {
        if (mainCamera == null && Camera.Main is { } camera)
            AddCamera(camera);
        return mainCamera.Alive();
    }

    public void AddCamera(Camera camera)
    {
        if (destroyed || cameras.Contains(camera))
            return;
        if (mainCamera == null)
        {
            mainCamera = camera;
            camera.far = terrainConfig.cameraFarClip;
        }
        camera.backgroundColor = Atmosphere.fogColor;
        cameras.Add(camera);
    }

    void EndPostEffects()
    {
        foreach (var effect in peComponentList)
            if (effect.IsAlive())
                effect.enabled = false;
        if (mainCamera.Alive()?.Get<PPManager>().Alive() is { } manager)
            manager.enabled = false;
        cameras.Clear();
        mainCamera = null;
    }
}
