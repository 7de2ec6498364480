namespace Vela.Client;

/// <summary>How the map of a scene lies over it. The content builder adds this row for every scene.</summary>
public sealed class MapProperty : ITemplate<string>
{
    /// <summary>The number of the scene, also the name of the picture.</summary>
    public string mapId = "";
    /// <summary>Half of the metres that the picture is high.</summary>
    public float Size;
    /// <summary>The picture is its height times the second through the first wide.</summary>
    public float ImageWidth, ImageHeight;
    /// <summary>The place in the middle of the picture, as "x,z".</summary>
    [TemplateStrPool] public string DeltaPos = "";

    public string GetKey() => mapId;
}

public sealed class MapPropertyData : TemplateDict<string, MapProperty>;

/// <summary>How many lines a scene has to choose from.</summary>
public sealed class BranchSceneTpl : ITemplate<int>
{
    [TemplateReference(typeof(SceneData))] public int ID;
    public int BranchNum;

    public int GetKey() => ID;
}

public sealed class BranchSceneData : TemplateDict<int, BranchSceneTpl>
{
    public static BranchSceneTpl? GetTpl(int sceneId) => TemplateManager.GetTemplateData<BranchSceneData>()?.GetTemplate(sceneId, allowNull: true);
}

/// <summary>A region of the world, as a nation holds it.</summary>
public sealed class RegionBound : ITemplate<int>
{
    public string ID = "";
    public int SceneID, Nation;
    public string spriteNormal = "", SpritePress = "", Name = "";
    public float posX, posY, PVP;

    public int GetKey() => SceneID;
}

/// <summary>A place among several, one of which is chosen by weight.</summary>
public sealed class CustomMapPoint
{
    public int Index;
    /// <summary>"x,y,z"</summary>
    public string Pos = "";
    /// <summary>"name:weight;name:weight"</summary>
    public string Weights = "";

    public Vector3 position { get; private set; }
    public Dictionary<string, int> weightDic { get; } = [];

    public void InitData()
    {
        position = UtilTools.TryParseVector3(Pos, out var place) ? place : default;
        weightDic.Clear();
        foreach (var entry in Weights.Split(';'))
            if (entry.Split(':') is [var name, var weight, ..])
                weightDic[name] = weightDic.GetValueOrDefault(name) + TemplateUtilTools.IntParse(weight);
    }
}

public sealed class CustomMapInfoTpl : ITemplate<int>
{
    public int sceneId, pointNum;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sPointList = "";

    public IReadOnlyList<CustomMapPoint> pointList => field ??= TemplateRows.Inner<CustomMapPoint>(sPointList);

    public int GetKey() => sceneId;
}

public sealed class CustomMapData : TemplateDict<int, CustomMapInfoTpl>
{
    protected override void OnRowFinished(CustomMapInfoTpl row)
    {
        foreach (var point in row.pointList)
            point.InitData();
    }
}

/// <summary>What the map knows of a scene.</summary>
public static class MapConfigManager
{
    public static MapProperty? GetMapProperty(string regionID) => TemplateManager.GetTemplateData<MapPropertyData>()?.GetTemplate(regionID, allowNull: true);

    public static SceneIdComparision? GetSceneIDComparisionData(int sceneId) =>
        TemplateManager.GetTemplateData<SceneIdComparisionData>()?.GetTemplate(sceneId, allowNull: true);
}
