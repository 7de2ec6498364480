namespace Vela.Client;

/// <summary>Leads from a place of one scene to a place of another.</summary>
public sealed class Door
{
    /// <summary>A <see cref="Type"/> that no way leads through.</summary>
    public const int NoWay = 2;

    public string ID = "", Name = "";
    public float PosX, PosY, PosZ;
    public int Type;
    public float ay;
    public string IslandID = "", ToIslandID = "";
    public string ToSceneID = "";
    public float TPosX, TPosY, TPosZ;

    /// <summary>The scene that it stands in.</summary>
    public string SceneID { get; internal set; } = "";
    public Vector3 Position => new(PosX, PosY, PosZ);
    public Vector3 ToPostion => new(TPosX, TPosY, TPosZ);
}

/// <summary>A scene with its doors.</summary>
public sealed class CrossSceneInfo : ITemplate<string>
{
    public string ID = "";
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sDoors = "";

    public IReadOnlyList<Door> Doors
    {
        get
        {
            if (field is not null)
                return field;
            var doors = TemplateRows.Inner<Door>(sDoors);
            foreach (var door in doors)
                door.SceneID = ID;
            return field = doors;
        }
    }

    public string GetKey() => ID;
}

public sealed class CrossSceneInfoData : TemplateDict<string, CrossSceneInfo>
{
    static IEnumerable<Door> Doors => TemplateManager.GetTemplateData<CrossSceneInfoData>().Alive()?.GetAll().SelectMany(static scene => scene.Doors) ?? [];

    /// <summary>The scenes that have a door to another one, in their order.</summary>
    public static List<int> GetWorldBossScene(int sceneId) =>
        [.. Doors.Where(door => TemplateUtilTools.IntParse(door.ToSceneID) == sceneId).Select(static door => TemplateUtilTools.IntParse(door.SceneID)).Order()];

    /// <summary>Where the door from one scene to another stands.</summary>
    public static Vector3 GetScenePos(string sceneId, string targetSceneId) =>
        Doors.FirstOrDefault(door => door.SceneID == sceneId && door.ToSceneID == targetSceneId)?.Position ?? default;
}
