namespace Vela.Client;

/// <summary>Follows the server's scene: enters, loads and leaves the client's own picture of it.</summary>
public static partial class GameSceneManager
{
    /// <summary>How far others are seen, as a rule and where guilds of several servers meet.</summary>
    public const float DEFAULTCULLINGDISTANCE = 32, CROSSGUILDCULLINGDISTANCE = 25;

    const int NoScene = -1, LastNationScene = 400, ScenesOfNation = 50;
    const float UsualViewField = 75, UsualFarClip = 250;
    /// <summary>Seconds of a frame behind the loading screen for what the server tells.</summary>
    const double TimeForMessages = .008;

    static readonly EventListeners Listeners = new();

    /// <summary>Nothing is being loaded.</summary>
    public static bool mbSceneLoaded { get; private set; } = true;
    /// <summary>The folder with the scene's files.</summary>
    public static string mstrSceneID { get; private set; } = "";
    /// <summary>-1 before the first scene.</summary>
    public static int sceneID { get; private set; } = NoScene;
    /// <summary>The scene that was left last.</summary>
    public static int lastSceneId { get; private set; }
    /// <summary>The nation to which the scene belongs on the server, and the one that its number stands for.</summary>
    public static int iNation { get; private set; }
    public static int miNation { get; private set; } = -1;
    /// <summary>What the server tells of the scene.</summary>
    public static IGameScene? mScene { get; private set; }
    public static GameScene? scene { get; private set; }

    /// <summary>For whoever wants to know when the server changes something of the scene. That it is there at all is no change.</summary>
    public static IChanging? ChangesOfScene(string property) => mScene?.GetDataListener() is not GameSceneListener listener ? null
        : new Changing<Action<string>>(call => listener.RegistPropChange(property, call), call => listener.UnRegistPropChange(property, call), static changed => _ => changed());

    /// <inheritdoc cref="BindPropManager.NewsOf"/>
    public static IChanging? NewsOfScene(string property) => ChangesOfScene(property) is { } changes ? new News(changes, () => ReadScene(property)) : null;

    /// <summary>0 for what the scene hasn't.</summary>
    public static int ReadScene(string property)
    {
        var value = 0;
        mScene?.QueryPropInt(property, ref value);
        return value;
    }
    /// <summary>Nobody stands in another's way in the scene that is being entered. Each entry begins without it.</summary>
    public static bool bCollideScene { get; set; }
    /// <summary>1 when the role won its last challenge, and 0 when it lost.</summary>
    public static int lastResult { get; set; }
    /// <summary>The role hasn't been anywhere yet.</summary>
    public static bool IsFirstEntryScene { get; private set; } = true;
    public static SceneMode mode { get; private set; }
    public static SceneType sceneType { get; private set; } = SceneType.Multiplayer;
    /// <summary>Told with true once a scene's data is there.</summary>
    public static UserDelegate mSceneChanged { get; } = new();

    /// <summary>How far the scene is loaded, from 0 to 1.</summary>
    public static float mfSceneProgress => mbSceneLoaded ? 1 : Math.Clamp(scene?.loadProgress ?? 0, 0, 1);

    /// <summary>From now on it follows.</summary>
    public static void Initialize()
    {
        Listeners.Clear();
        Listeners.Add<SysEventServerEntryScene>(OnServerEntryScene);
        Listeners.Add<SysEventServerExitScene>(OnServerExitScene);
    }

    public static void Release()
    {
        Listeners.Clear();
        WorldTime.Reset();
        Instance.Get<FirstPersonCameraControl>()?.Cover(FirstPersonCameraControl.WorldCover.Loading, false);
        DestroyScene();
        (mbSceneLoaded, mstrSceneID, sceneID, lastSceneId, miNation, mScene) = (false, "", NoScene, 0, -1, null);
        mSceneChanged.ClearCalls();
    }

    /// <summary>The files of the scene are being unpacked.</summary>
    static Operation? _unpacking;
    static (int Frame, double Start) _messages;
    /// <summary>The last frame in which they weren't there yet, and that in which the role left the scene before.</summary>
    static int _lastWait = -2, _left = -1;

    /// <summary>
    /// While the loading screen stands, all that a scene begins with is spread over frames: whoever is there comes bit by bit, and
    /// after the scene itself has been read.
    /// </summary>
    public static bool HasTimeForMessages()
    {
        if (Clock.Stepped || mbSceneLoaded)
            return true;
        if (_left == Clock.FrameCount) // to clear all away was work enough
            return false;
        if (_unpacking is { Done: false })
            _lastWait = Clock.FrameCount;
        if (Clock.FrameCount - _lastWait is 0 or 1) // in the frame after it, the scene is read
            return false;
        if (_messages.Frame == Clock.FrameCount)
            return Clock.RealTime - _messages.Start < TimeForMessages;
        _messages = (Clock.FrameCount, Clock.RealTime);
        return true;
    }

    // Entering

    static void OnServerEntryScene(SysEventServerEntryScene e)
    {
        LogHelper.Debug(">>> on_entry_scene begin");
        try
        {
            Enter();
        }
        catch (Exception ex)
        {
            LogHelper.Exception(ex);
        }
        LogHelper.Debug("<<< on_entry_scene end");
    }

    static void Enter()
    {
        Instance.Get<FrameDriver>()?.DestroyLoginLauncher();
        var game = Instance.Get<Game>()!;
        if (game.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN) is { } login)
            (login.GetAccountHandler().IsLogined, IsFirstEntryScene) = (true, false);
        mScene = game.GetCore().GetCurrentScene();
        ChangesOfScene("AttackType")?.Follow(ObjectManager.RefreshSides); // fights begin and end
        var id = 0;
        var load = mScene is { } server && server.QueryPropInt("ID", ref id) && ChangeTo(ClientSceneOf(server, id));
        Instance.Get<SequenceControl>()?.ClearCGQuery();
        ItemPickUp.SetPickupDistance(sceneID);
        Instance.Get<SoundControl>()?.StopMusicBack();
        UtilsLoader.ClearAnsycCalls();
        RankManager.Init();
        mode = GetSceneMode();
        sceneType = GetSceneType();
        Instance.Get<FirstPersonCameraControl>()?.Cover(FirstPersonCameraControl.WorldCover.Loading, load); // what is left of the old world isn't worth a picture
        if (load)
        {
            UIManager.ClearCachePanelList();
            var folder = "";
            mScene!.QueryPropString("Resource", ref folder);
            mstrSceneID = folder;
            Config.sceneABPath = "scenes/" + mstrSceneID;
            SceneInfoSet();
            var nation = iNation;
            mScene.QueryPropInt("Nation", ref nation);
            (iNation, bCollideScene) = (nation, false);
            LoadScene(later: !Clock.Stepped);
        }
        WorldTime.Reset();
    }

    /// <summary>Battles between servers have scenes of their own, whatever number the server gives them.</summary>
    static int ClientSceneOf(IGameScene server, int id)
    {
        LogHelper.InfoFormat("Begin on_entry_scene  sceneID: {0}, iRegionId: {1}", sceneID, id);
        var type = -1;
        if (server.FindProp("CrossBattleType"))
        {
            server.QueryPropInt("CrossBattleType", ref type);
            if (type != 0)
                return GetCrossBattleSceneID(type) is not 0 and var battle ? battle : id;
            type = -1;
        }
        if (!server.FindProp("BattleType"))
            return id;
        server.QueryPropInt("BattleType", ref type);
        return GetBattleSceneID(type);
    }

    public static int GetCrossBattleSceneID(int type) => type switch { 1 => 903, 3 => 901, 4 => 907, _ => 0 };
    public static int GetBattleSceneID(int type) => type switch { 0 => 900, 1 => 901, _ => 0 };

    /// <summary>Whether the scene must be loaded: not when a lost connection was taken up within it.</summary>
    static bool ChangeTo(int id)
    {
        if (id == sceneID && scene is not null && Instance.Get<FrameDriver>()?.isContinueGame == true)
        {
            ForgetEveryone();
            ChatModule.AskAgain();
            return false;
        }
        if (scene is not null) // the server didn't say that it ends, as between the lines of one place
            LeaveScene();
        sceneID = id;
        UIManager.ShowLoadingPanel(true);
        return true;
    }

    static void ForgetEveryone()
    {
        Guarded(EndFilms);
        OnLeaveScene();
        Instance.Get<DEffectControl>()?.Clear();
        scene?.RemvoeWillRemoveDynUnits();
        ObjectManager.RemovePlayerAll();
        (ObjectManager.mRole, ObjectManager.mPet) = (null, null);
    }

    /// <summary>The files of the place have been mended: it is loaded as when the role came, with all who are there by now.</summary>
    public static void OpenAgain()
    {
        ForgetEveryone();
        CallLoadScene(null);
        foreach (var there in mScene?.GetObjectList() ?? [])
            ObjectManager.CallAddObject(there.GetIdent());
    }

    static void SceneInfoSet()
    {
        if (Instance.Get<FirstPersonCameraControl>() is null)
            return;
        var row = Row;
        SetView(row?.iViewField ?? UsualViewField, row);
        if (Camera.Main is { } camera)
            camera.far = row?.FarClipPlane ?? UsualFarClip;
    }

    /// <summary>How the camera looks at the role in this scene.</summary>
    static partial void SetView(float viewField, SceneTpl? row);

    public static void CallLoadScene(Args? args) => LoadScene(later: false);

    static void LoadScene(bool later)
    {
        try
        {
            UISpriteManager.UnLoadUnseen();
            GameResource.ResourceManager.UnloadUnusedAssets();
            Texture.PackUnseen();
            mbSceneLoaded = false;
            LogHelper.Info("GameSceneManager::CallLoadScene before load mstrSceneID:" + mstrSceneID);
            DestroyScene();
            scene = new();
            if (later)
                _unpacking = AssetManager.LoadSceneDataLater($"Scenes/{mstrSceneID}/Scene", OnSceneDataLoadCompate, scene);
            else
                AssetManager.LoadSceneData($"Scenes/{mstrSceneID}/Scene", OnSceneDataLoadCompate, scene);
        }
        catch (Exception e)
        {
            LogHelper.Error("Load Scene catch error! 1 :" + e);
        }
    }

    static void OnSceneDataLoadCompate(Args? args)
    {
        LogHelper.Info("GameSceneManager::CallLoadScene end load mstrSceneID:" + mstrSceneID);
        if (args is not [GameScene])
        {
            SceneRepair.Ask();
            return;
        }
        if (scene is { } loading)
        {
            SystemSetting.imageQualityCallback.AppendCalls(loading.UpdateImageEffectQuality);
            SystemSetting.imageQualityCallback.AppendCalls(loading.UpdateVisibleStaticUnitPerFrameLimit);
            SystemSetting.imageQualityCallback.AppendCalls(loading.UpdateCullingDis);
            SystemSetting.imageEffectSwitchCallback = loading.UpdateImageEffectSwitch;
            loading.enableDynamicGrid = !bCollideScene;
            loading.sceneLoadCompleListener = OnSceneLoadComplete;
            loading.regionLostListener = OnRegionLost;
        }
        if (sceneID <= LastNationScene)
            miNation = sceneID / ScenesOfNation + 1;
        Instance.Get<WeatherControl>()?.SetWeather(GameScene.mainScene?.terrainConfig.weather ?? 0);
        mSceneChanged.ExecuteCalls([true]);
    }

    /// <summary>Nobody is led into a place with holes while it can be mended. Else it opens as it is, and where there never was a region, there is none.</summary>
    static void OnRegionLost(string path)
    {
        if (scene is not { } broken || mbSceneLoaded || !SceneRepair.IsPossible || !AssetManager.Has(path, AssetManager.TYPERES.ETE_CONFIG_BYTES))
            return;
        (broken.regionLostListener, broken.sceneLoadCompleListener) = (null, null);
        SceneRepair.Ask();
    }

    /// <summary>Everything near the role is there.</summary>
    static void OnSceneLoadComplete()
    {
        if (Row is { } row && Camera.Main is { } camera)
            camera.far = row.FarClipPlane;
        scene?.UpdateCullingDis([SystemSetting.ImageQuality]);
        mbSceneLoaded = true;
        SpecialCullingManager.CreateAllSpecStaticUnit(sceneID);
        ObjectManager.mRole?.CheckClientIsReady();
        LogHelper.InfoFormat("End  OnSceneLoadComplete  role.mstrIdent: {0}, RoleName: {1}", ObjectManager.mRole?.mstrIdent, ObjectManager.mRole?.Name);
    }

    /// <summary>The role was put far away: what is near now is loaded behind the loading screen.</summary>
    public static void LoctionReLoadScene()
    {
        if (scene is null)
            return;
        mbSceneLoaded = false;
        scene.ResetLoad();
    }

    // Leaving

    static void OnServerExitScene(SysEventServerExitScene e) => LeaveScene();

    static void LeaveScene()
    {
        if (sceneID == NoScene)
            return;
        LogHelper.Debug("on_exit_scene begin");
        _left = Clock.FrameCount;
        Guarded(EndFilms); // first, as whoever hears of it may hide the loading screen
        UIManager.ShowLoadingPanel(true);
        UIManager.ClearCachePanelList();
        lastSceneId = sceneID;
        (Atmosphere.ambientLight, Atmosphere.fog) = (Color.White, false);
        OnLeaveScene();
        (mstrSceneID, mbSceneLoaded) = ("", false);
        Guarded(ItemPickUp.DestroyAll);
        Guarded(static () => Instance.Get<CharacterCombineControl>()?.Clear());
        Guarded(static () =>
        {
            scene?.RemvoeWillRemoveDynUnits();
            ObjectManager.RemovePlayerAll();
            ClearSkills();
            SoundControl.ClearAudios();
            Instance.Get<WeatherControl>()?.ClearWeather();
            PoolManagerUtils.ResetPrefabPools();
            PoolManagerUtils.ResetPools();
        });
        Guarded(static () =>
        {
            DestroyScene();
            (ObjectManager.mRole, ObjectManager.mPet) = (null, null);
        });
        LogHelper.Debug("on_exit_scene end");
    }

    static void EndFilms()
    {
        if (Instance.Get<SequenceControl>() is not { } films)
            return;
        films.ClearCGQuery();
        films.StopAllCG(true);
    }

    /// <summary>No entity is left that a skill could belong to.</summary>
    static partial void ClearSkills();

    /// <summary>What ends with every scene, also when a lost connection is taken up in the same one.</summary>
    public static void OnLeaveScene()
    {
        WorldTime.Reset();
        Guarded(SecretPassControl.End);
        BindPropManager.Clear();
        Guarded(static () =>
        {
            if (UIManager.HasPanel<PlayerMainPanel>())
                UIManager.CallPanelFunc<PlayerMainPanel>(OnCallPlayerMainViewPanel, []);
        });
        UtilTools.UnInit();
        SystemText.DestroyNoneInfos(); // what still waits to be told belongs to this scene
        Instance.Get<SoundControl>()?.StopMusicBack();
    }

    /// <summary>Until then it follows the settings: a lost connection that is taken up leaves it as it is.</summary>
    static void DestroyScene()
    {
        if (scene is not { } left)
            return;
        SystemSetting.imageQualityCallback.RemoveCalls(left.UpdateVisibleStaticUnitPerFrameLimit);
        SystemSetting.imageQualityCallback.RemoveCalls(left.UpdateCullingDis);
        SystemSetting.imageQualityCallback.RemoveCalls(left.UpdateImageEffectQuality);
        SystemSetting.imageEffectSwitchCallback = null;
        left.Destroy();
        (scene, _unpacking) = (null, null);
    }

    /// <summary>The main screen ends with the scene.</summary>
    public static void OnCallPlayerMainViewPanel(PanelLogic? panel, Args? args)
    {
        if (panel is not PlayerMainPanel main)
            return;
        main.OnSceneExit([]);
        LogHelper.Debug("PlayerMainViewPanel OnSceneExit");
    }

    static void Guarded(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e) // the scene must be left in any case
        {
            LogHelper.Exception(e);
        }
    }
}
