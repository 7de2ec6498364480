/*
 * Holds two tables of places, the cells that doors close and the points for guild flags, with
 * lookups by id and, for the flags, by scene. Cells are parsed at first use and kept, while
 * flagPos parses its text at each read.
 */
namespace Vela.Client;

/// <summary>The cells that a door closes.</summary>
public sealed class MapCollisionTpl : ITemplate<int>
{
    public int ID;
    /// <summary>"x,y,z;x,y,z"</summary>
    [TemplateStrPool] public string sMapCollision = "";

    /// <summary>What isn't a place is left out.</summary>
    public IReadOnlyList<Vector3> Cells => field ??=
    [
        .. sMapCollision.Split(';').Select(static cell => cell.Split(',', StringSplitOptions.RemoveEmptyEntries)).Where(static cell => cell.Length >= 3)
            .Select(static cell => new Vector3(UtilTools.FloatParse(cell[0]), UtilTools.FloatParse(cell[1]), UtilTools.FloatParse(cell[2]))),
    ];

    public int GetKey() => ID;
}

public sealed class MapCollisionData : TemplateDict<int, MapCollisionTpl>
{
    public static MapCollisionTpl? GetTpl(int id) => TemplateManager.GetTemplateData<MapCollisionData>()?.GetTemplate(id, allowNull: true);
    /// <summary>
    /// Null for an unknown id, but an empty list for a row without a full place. "1,2,3;4,5" gives
    /// one cell, as the second part has only two numbers.
    /// </summary>
    public static IReadOnlyList<Vector3>? GetMapCollistion(int id) => GetTpl(id)?.Cells;
}

/// <summary>A place where guilds set up their flags.</summary>
public sealed class TplNightCityPoint : ITemplate<int>
{
    public int ID;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    public int Index;
    public string MonsterLevel = "";
    /// <summary>"x,y,z"</summary>
    public string Pos = "";

    public Vector3 flagPos => UtilTools.ParseVector3(Pos);
    public int GetKey() => ID;
}

public sealed class NightCityPointData : TemplateDict<int, TplNightCityPoint>
{
    public static TplNightCityPoint? GetTpl(int id) => TemplateManager.GetTemplateData<NightCityPointData>()?.GetTemplate(id, allowNull: true);
    /// <summary>
    /// Goes through the rows at each call and gives a new list, empty if the scene has no point.
    /// </summary>
    public List<TplNightCityPoint> GetScenePointList(int sceneId) => [.. QueryAll(point => point.SceneID == sceneId)];
    /// <summary>
    /// Scenes without points have no key here, so look them up with TryGetValue.
    /// </summary>
    public Dictionary<int, List<TplNightCityPoint>> GetScenePointDic() =>
        GetAll().GroupBy(static point => point.SceneID).ToDictionary(static scene => scene.Key, static scene => scene.ToList());
}
