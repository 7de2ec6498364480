namespace Vela.Client;

public sealed partial class GameScene // what its files place, and models that scenes take over from one another
{
    static readonly Dictionary<int, SceneObject> shareIns = [];

    /// <summary>Merged things show by themselves, too, and lights are kept: for those who change the scene.</summary>
    public static bool SampleMode { get; set; }

    /// <summary>What the files place here, also while it is far away.</summary>
    readonly Dictionary<int, StaticUnit> curSceneUnitsMap = [];
    readonly List<StaticUnit> staticUnitcCache = [];
    /// <summary>They must be there before the loading screen goes.</summary>
    readonly List<StaticUnit> preloadNoCullingStaticUnits = [];
    readonly HashSet<int> tempCreateIdList = [];

    /// <summary>Bytes of a light in the files, from its kind to its end; -1 before the first one.</summary>
    internal long lightDataLength { get; set; } = -1;

    /// <summary>Tiles and things that the files of the regions have brought so far.</summary>
    public int allTileCount { get; internal set; }
    public int allUnitCount { get; private set; }

    /// <summary>Counts a thing when it comes for the first time.</summary>
    public bool CheckAllUnits(int createID)
    {
        if (!tempCreateIdList.Add(createID))
            return false;
        allUnitCount++;
        return true;
    }

    internal StaticUnit? FindStaticUnit(int createID) => curSceneUnitsMap.GetValueOrDefault(createID);
    internal void KeepStaticUnit(StaticUnit unit) => curSceneUnitsMap.TryAdd(unit.createID, unit);

    /// <param name="createID">A negative one takes the next that is free.</param>
    public StaticUnit CreateEmptyUnit(int createID)
    {
        if (createID < 0)
            createID = ++unitIdCount;
        if (staticUnitcCache.Count == 0)
            return new(this, createID);
        var unit = staticUnitcCache[^1];
        staticUnitcCache.RemoveAt(staticUnitcCache.Count - 1);
        unit.Reset(this, createID);
        return unit;
    }

    /// <summary>Another thing may use it.</summary>
    public void RemoveEmptyUnit(StaticUnit unit)
    {
        unit.Destroy();
        if (!staticUnitcCache.Contains(unit))
            staticUnitcCache.Add(unit);
    }

    /// <summary>From now on the thing is shown while the eye is near.</summary>
    public StaticUnit CreateStaticUnit(StaticUnit unit)
    {
        if (unit.staticUnitType == StaticUnitType.PreLoadAndNoCulling && !preloadNoCullingStaticUnits.Contains(unit))
            preloadNoCullingStaticUnits.Add(unit);
        AddUnit(unit);
        return unit;
    }

    public void RemoveStaticUnit(StaticUnit unit, bool destroy, bool cache)
    {
        RemoveUnit(unit);
        if (destroy)
        {
            curSceneUnitsMap.Remove(unit.createID);
            preloadNoCullingStaticUnits.Remove(unit); // nobody would wait for its model in vain
            unit.Invisible();
            unit.Destroy();
        }
        if (cache && !staticUnitcCache.Contains(unit))
            staticUnitcCache.Add(unit);
    }

    /// <summary>It is far away: its model goes, and its tile will hand it in again.</summary>
    public void RemoveStaticUnit(StaticUnit unit)
    {
        RemoveUnit(unit);
        unit.DestroyStaticIns();
    }

    /// <summary>Takes a thing out of the scene for good, while that is edited.</summary>
    public void RemoveUnitInEditor(GameObjectUnit? unit)
    {
        if (unit is not StaticUnit thing)
            return;
        while (thing.tiles.Count > 0)
            thing.tiles[^1].RemoveUnit(thing);
        EngineObject.DestroyNow(thing.ins);
        thing.ins = null;
        RemoveUnit(thing);
        curSceneUnitsMap.Remove(thing.createID);
    }

    public void RemoveUnitInEditor(int createID) => RemoveUnitInEditor(FindUnit(createID));
    public void RemoveUnitInEditor(string name) => RemoveUnitInEditor(FindUnit(name));

    /// <summary>The templates of all things that are shown.</summary>
    public List<string> CollectStaticUnitAssetPath() => [.. staticUnits.Where(static unit => unit.ins.IsAlive()).Select(static unit => unit.prePath).Distinct()];

    /// <summary>The layers of all ground that is shown.</summary>
    public List<string> CollectTerrainSplatsAssetPath() =>
        [.. tiles.SelectMany(static tile => tile.terrain.Alive()?.lodTerrainData?.splats ?? []).Select(static layer => layer?.key ?? "").Where(static key => key.Length > 0).Distinct()];

    /// <summary>By the name of its model.</summary>
    public GameObjectUnit? FindUnit(string name)
    {
        foreach (var unit in unitsMap.Values)
            if (unit.ins.Alive()?.name == name)
                return unit;
        return null;
    }

    /// <param name="type">The kind of thing that it is.</param>
    public GameObjectUnit? FindFirstUnit(int type)
    {
        foreach (var unit in unitsMap.Values)
            if (unit.type == type)
                return unit;
        return null;
    }

    /// <summary>Looks through the tiles that are shown.</summary>
    public GameObjectUnit? FindUnitInTiles(int createID)
    {
        foreach (var tile in tiles)
            if (tile.FindUnit(createID) is { } unit)
                return unit;
        return null;
    }

    public GameObjectUnit? FindUnitInRegions(int createID)
    {
        foreach (var region in regions)
            if (region.FindUint(createID) is { } unit)
                return unit;
        return null;
    }

    // Shared models

    public static void AddShareIns(int shareID, SceneObject ins)
    {
        if (shareIns.TryAdd(shareID, ins))
        {
            ins.SetActive(false);
            return;
        }
        LogHelper.Error("share gameobject repeat.");
        if (shareIns[shareID] != ins)
            EngineObject.Destroy(ins); // nobody would find it again
    }

    /// <summary>Takes it out.</summary>
    public static SceneObject? GetShareIns(int shareID) => shareIns.Remove(shareID, out var ins) ? ins.Alive() : null;

    /// <summary>Drops those that this scene has no use for.</summary>
    public void ClearUnusedShareIns()
    {
        foreach (var (id, ins) in shareIns.Where(pair => !shareIds.Contains(pair.Key)).ToArray())
        {
            EngineObject.DestroyNow(ins);
            shareIns.Remove(id);
        }
    }
}
