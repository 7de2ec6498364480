namespace Vela.Client;

/// <summary>A place of a scene that the map shows: somebody who lives there, or where a role of some level does well to fight.</summary>
public sealed class SpecialPoint
{
    /// <summary>Whose name it bears.</summary>
    public int npcId;
    /// <summary>"x,y,z"</summary>
    public string pos = "";
    /// <summary>Its picture; of several, separated by ",", the colour of a flag chooses.</summary>
    public string sprite = "";
    /// <summary>Of its name, in hex digits.</summary>
    public string color = "";
    public int FlagId, Camp;
    /// <summary>Keys of texts.</summary>
    public string lvDesc = "", desc = "";
    /// <summary>For whom it is good, and the experience that fits there; 0 for nobody in particular.</summary>
    public int RecomLv, RecomDef;
    public long RecomExp;

    /// <summary>Known of places with a <see cref="RecomLv"/>.</summary>
    public int sceneId { get; internal set; }
}

public sealed class SceneIdComparision : ITemplate<int>
{
    [TemplateReference(typeof(SceneData))] public int ID;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sSpecialPoints = "";

    public IReadOnlyList<SpecialPoint> SpecialPoints => field ??= TemplateRows.Inner<SpecialPoint>(sSpecialPoints);

    public int GetKey() => ID;
}

public sealed class SceneIdComparisionData : TemplateDict<int, SceneIdComparision>
{
    readonly SortedList<int, SpecialPoint> pointsByLv = [];

    static IReadOnlyList<SpecialPoint> PointsOf(int sceneId) => TemplateManager.GetTemplateData<SceneIdComparisionData>()?.GetTemplate(sceneId)?.SpecialPoints ?? [];

    public static SpecialPoint? GetTplByIndex(int sceneId, int index) => PointsOf(sceneId).ElementAtOrDefault(index);
    public static SpecialPoint? GetTplByFlagId(int sceneId, int flagId) => PointsOf(sceneId).FirstOrDefault(point => point.FlagId == flagId);
    public static SpecialPoint? GetTplByNpcId(int sceneId, int npcId) => PointsOf(sceneId).FirstOrDefault(point => point.npcId == npcId);

    /// <summary>The place of a scene for the next level that has one; above all levels, the last place.</summary>
    public static SpecialPoint? GetTplByLv(int sceneId, int level)
    {
        var points = PointsOf(sceneId);
        // Of places for the same level the later one counts.
        return points.Reverse().Where(point => point.RecomLv >= level).MinBy(static point => point.RecomLv) ?? points.LastOrDefault();
    }

    /// <summary>The same in all scenes, where the first place for a level counts; nothing above all levels.</summary>
    public static SpecialPoint? GetTplByLv(int level) =>
        TemplateManager.GetTemplateData<SceneIdComparisionData>()?.pointsByLv.FirstOrDefault(entry => entry.Key >= level).Value;

    public override void Init()
    {
        pointsByLv.Clear();
        base.Init();
    }

    protected override void OnRowFinished(SceneIdComparision row)
    {
        foreach (var point in row.SpecialPoints)
            if (point.RecomLv != 0)
            {
                point.sceneId = row.ID;
                pointsByLv.TryAdd(point.RecomLv, point);
            }
    }
}
