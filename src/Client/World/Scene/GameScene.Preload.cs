namespace Vela.Client;

public sealed partial class GameScene // models that are loaded before anything else, and showing all of it at once
{
    const int preloadMaxCountPer = 1;

    static readonly List<GameScene> sceneStack = [];

    readonly List<EngineObject> _preloaded = [];
    int _preloadAsked, preAssetNum, _regionsToCome;

    /// <summary>The models that the scene's file names come first.</summary>
    public bool needPreload { get; set; }
    public bool preloadComplate { get; private set; }

    /// <summary>Called once when everything shows, however far away.</summary>
    public Action? onShowAllCallbacks { get; set; }

    /// <summary>One that lives.</summary>
    public static GameScene? FindScene(int sceneID) => sceneStack.Find(scene => scene.sceneID == sceneID);

    /// <summary>A frame of it: the bar follows what has come.</summary>
    void PreLoad()
    {
        for (var left = preloadMaxCountPer; left > 0 && _preloadAsked < preloadUnitAssetPathList.Count; left--)
            AssetManager.LoadAsync(preloadUnitAssetPathList[_preloadAsked++], AssetManager.TYPERES.ETE_PREFAB, PreLoadComplate, AssetManager.LoadingPriority.High);
        if (loadProgress < PreLoadProgress() * preloadMaxProgress)
            loadProgress += LoadingStep * 2;
        preloadComplate = CheckPreLoadComplate();
    }

    public bool CheckPreLoadComplate() => preAssetNum >= preloadUnitAssetPathList.Count;

    /// <summary>From 0 to 1.</summary>
    public float PreLoadProgress() => preAssetNum == 0 ? 0 : preAssetNum / (float)preloadUnitAssetPathList.Count;

    /// <summary>One that can't be loaded is done, too, or the loading screen would stay for ever.</summary>
    void PreLoadComplate(Args? args)
    {
        preAssetNum++;
        if (args is [EngineObject template])
            _preloaded.Add(template);
    }

    void DropPreloaded()
    {
        foreach (var template in _preloaded)
            AssetManager.Unload(template);
        _preloaded.Clear();
    }

    /// <summary>Everything shows, however far, and stays until culling is switched on again.</summary>
    public void ShowAll(Action? done)
    {
        (terrainConfig.isShowAll, terrainConfig.enableCulling) = (true, false);
        onShowAllCallbacks += done;
    }

    void EndShowAll()
    {
        if (!terrainConfig.isShowAll || terrainConfig.enableCulling || _regionsToCome > 0 ||
            staticUnits.Count < allUnitCount || !staticUnits.TrueForAll(static unit => unit.visible) ||
            tiles.Count < allTileCount || !tiles.TrueForAll(static tile => tile.visible))
            return;
        terrainConfig.isShowAll = false;
        var told = onShowAllCallbacks;
        onShowAllCallbacks = null;
        told?.Invoke();
    }
}
