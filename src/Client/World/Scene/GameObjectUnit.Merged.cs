namespace Vela.Client;

public partial class GameObjectUnit // its tiles, and what it shares with others
{
    /// <summary>Those on which it stands or into which it reaches.</summary>
    public List<Tile> tiles { get; } = [];
    /// <summary>The one under its place.</summary>
    public Tile? mainTile { get; set; }

    /// <summary>The unit that shows this one as a part of itself; -1 when none does.</summary>
    public int combineParentUnitID { get; set; } = -1;
    /// <summary>Those that this one shows.</summary>
    public List<int> combinUnitIDs { get; } = [];

    /// <summary>Scenes that list this number take over its model from one another; -1 for one of its own.</summary>
    public int shareID { get; set; } = -1;
    /// <summary>The model belongs to somebody else.</summary>
    public bool dontRemvoeIns { get; set; }
    /// <summary>Out of sight it keeps its model.</summary>
    public bool needExtendCulling { get; set; }

    /// <summary>From now on this one shows the others.</summary>
    public void CombineUnits(List<GameObjectUnit> units)
    {
        combinUnitIDs.Clear();
        foreach (var unit in units)
        {
            combinUnitIDs.Add(unit.createID);
            unit.combineParentUnitID = createID;
            unit.ins.Alive()?.SetActive(false);
            unit.scene?.RemoveUnit(unit);
            unit.active = false;
        }
    }

    /// <summary>Lets them go again; false when there are none, or one is gone.</summary>
    public bool DeCombineUnits()
    {
        if (combinUnitIDs.Count == 0)
            return false;
        foreach (var id in combinUnitIDs)
        {
            if (GameScene.mainScene?.FindUnitInTiles(id) is not { } unit)
                return false;
            unit.combineParentUnitID = -1;
        }
        combinUnitIDs.Clear();
        return true;
    }

    void LeaveTiles()
    {
        (combineParentUnitID, mainTile) = (-1, null);
        combinUnitIDs.Clear();
        if (this is StaticUnit thing)
            while (tiles.Count > 0)
                tiles[^1].RemoveUnit(thing);
    }

    protected void DestroyIns()
    {
        if (ins == null || dontRemvoeIns)
            return;
        if (shareID >= 0)
            GameScene.AddShareIns(shareID, ins);
        else if (GameScene.isPlaying)
            EngineObject.Destroy(ins);
        else
            EngineObject.DestroyNow(ins);
    }
}
