/*
 * Keeps static root objects that scenes share, and takes a scene down. A root is made when first
 * asked for, and Destroy leaves it standing. Destroy first bars further updates, then drops the
 * listeners, and only then lets go of units, tiles and regions.
 */
namespace Vela.Client;

public sealed partial class GameScene // its objects, and their end
{
    static SceneObject? sceneRoot, staticInsRoot, terrainRoot;

    public static Transform SceneRoot => Root(ref sceneRoot, "SceneRoot", null);
    public static Transform StaticInsRoot => Root(ref staticInsRoot, "StaticInsRoot", SceneRoot);
    public static Transform TerrainRoot => Root(ref terrainRoot, "TerrainRoot", SceneRoot);

    /// <summary>
    /// Fills the caller's field through the ref; asking for TerrainRoot first makes SceneRoot too,
    /// as its parent.
    /// </summary>
    static Transform Root(ref SceneObject? root, string name, Transform? parent)
    {
        if (root == null)
        {
            root = new(name) { isStatic = true };
            root.transform.SetParent(parent);
        }
        return root.transform;
    }

    public void Destroy()
    {
        if (destroyed)
            return;
        // Set early: AddRegion now refuses a region that loads late, and OnRegion destroys it.
        destroyed = true;
        // UpdateView does nothing from here on, so a cover left from loading must be lifted now.
        ShowWorld(true);
        EndPostEffects();
        if (mainScene == this)
            mainScene = null;
        sceneStack.Remove(this);
        (sceneLoadCompleListener, sceneLoadingListener, regionLostListener, onShowAllCallbacks) = (null, null, null, null);
        DestroyAllIns();
        DestroyAllData();
        NavGrid.UnloadNavGrid();
    }

    /// <summary>All that stands, moves and grows here, the sun and the sky.</summary>
    void DestroyAllIns()
    {
        // A copy, because RemoveUnit takes entries out of unitsMap.
        foreach (var unit in unitsMap.Values.ToArray())
        {
            RemoveUnit(unit);
            unit.Invisible();
            unit.Destroy();
        }
        DestroyFigures();
        DestroyGrowth();
        EngineObject.DestroyNow(sunIns);
        EngineObject.DestroyNow(sunLightObj);
        EngineObject.Destroy(Atmosphere.sky);
        Atmosphere.sky = null;
    }

    void DestroyAllData()
    {
        DropPreloaded();
        // RemoveTile shortens the list, which ends the loop.
        while (tiles.Count > 0)
            RemoveTile(tiles[^1], destroy: true);
        foreach (var region in regions)
            region.Destroy();
        regions.Clear();
        regionsMap.Clear();
        dynamicUnitsCache.Clear();
        curSceneUnitsMap.Clear();
        staticUnitcCache.Clear();
        preloadNoCullingStaticUnits.Clear();
        terrainData?.Release();
        DropLightmaps();
        terrainConfig.baseSplat.Unload();
    }
}
