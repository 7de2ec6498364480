namespace Vela.Client;

/// <summary>Knows the doors between scenes, and the ways that lead through the fewest of them.</summary>
public sealed class CrossMapControl : Script
{
    /// <summary>A point on a way, and the scene that it lies in.</summary>
    public sealed class CrossPathInfo
    {
        public string toSceneID = "";
        public Vector3 toPos;
    }

    readonly Dictionary<string, IReadOnlyList<Door>> mSceneDoors = [];
    string mstrCurSceneID = "";
    Vector3 mRolePos;

    protected override void Created() => Instance.Set(this);

    /// <summary>The doors by scene. They come with the other tables, after this control.</summary>
    Dictionary<string, IReadOnlyList<Door>> SceneDoors
    {
        get
        {
            if (mSceneDoors.Count == 0)
                InitCrossSceneInfoMap();
            return mSceneDoors;
        }
    }

    public void InitCrossSceneInfoMap()
    {
        mSceneDoors.Clear();
        foreach (var scene in TemplateManager.GetTemplateData<CrossSceneInfoData>()?.GetAll() ?? [])
            mSceneDoors[scene.ID] = [.. scene.Doors.Where(static door => door.Type != Door.NoWay)];
    }

    public void OnEnterScene(string sceneId) => mstrCurSceneID = sceneId;
    public void OnLeaveScene() => mstrCurSceneID = "";
    public void SetRolePos(Vector3 position) => mRolePos = position;

    /// <summary>Adds the scenes of the shortest way, from the first to the last but one. Of ways with as many doors the first in the table counts.</summary>
    public bool GetShortedScene(string from, string to, List<CrossPathInfo> way)
    {
        var cameFrom = new Dictionary<string, string> { [from] = "" };
        var open = new Queue<string>([from]);
        while (!cameFrom.ContainsKey(to) && open.TryDequeue(out var scene))
            foreach (var door in SceneDoors.GetValueOrDefault(scene, []))
                if (cameFrom.TryAdd(door.ToSceneID, scene))
                    open.Enqueue(door.ToSceneID);
        if (from == to || !cameFrom.TryGetValue(to, out var last))
            return false;
        var first = way.Count;
        for (; last.Length > 0; last = cameFrom[last])
            way.Insert(first, new() { toSceneID = last });
        return true;
    }

    /// <summary>The points of a way: where the role is, each door that it takes, and the target.</summary>
    public bool FindCrossPath(string targetScene, Vector3 targetPos, out List<CrossPathInfo> way)
    {
        way = [];
        if (mstrCurSceneID.Length == 0)
            return false;
        var end = new CrossPathInfo { toSceneID = targetScene, toPos = targetPos };
        if (targetScene.Length == 0 || targetScene == mstrCurSceneID)
        {
            way.Add(end);
            return true;
        }
        if (!GetShortedScene(mstrCurSceneID, targetScene, way))
            return false;
        way.Add(end);
        for (var i = 0; i + 1 < way.Count; i++)
            way[i].toPos = FindDoor(way[i].toSceneID, way[i + 1].toSceneID).Position;
        way.Insert(0, new() { toSceneID = mstrCurSceneID, toPos = mRolePos });
        return true;
    }

    Door FindDoor(string from, string to) => SceneDoors[from].First(door => door.ToSceneID == to);
}
