namespace Vela.Client;

/// <summary>A part of a film: one timeline with its camera and actors.</summary>
public sealed class TplCG : ITemplate<int>
{
    public int ID;
    /// <summary>The folder of its sequence.</summary>
    [TemplateStrPool] public string Resource = "";
    /// <summary>Where the sequence stands in the world, and how it is turned: "x,y,z".</summary>
    [TemplateStrPool] public string Position = "", Rotation = "";
    /// <summary>What follows; 0 for nothing.</summary>
    public int NextCGID;
    /// <summary>The word screen before the film, "NAME,SECONDS", or the key of a text that says so.</summary>
    [TemplateStrPool] public string Word = "";
    /// <summary>1: the player may skip it.</summary>
    public int IsSkipCG;
    /// <summary>1: it plays in the scene, without the people there.</summary>
    public int IsSetLayer;
    /// <summary>1: the scene is shown around the film's camera, not around the role.</summary>
    public int IsOriScene;
    /// <summary>1: the role fights by itself afterwards.</summary>
    public int IsEndHangup;
    /// <summary>All parts together may take so many seconds; 0 adds nothing.</summary>
    public float TotalTime;

    public int GetKey() => ID;
}

public sealed class CGData : TemplateDict<int, TplCG>
{
    public static TplCG? GetTpl(int id) => TemplateManager.GetTemplateData<CGData>()?.GetTemplate(id, allowNull: true);

    /// <summary>Adds a film's parts in their order. One that comes back to an earlier part ends there.</summary>
    public List<TplCG> GetCGList(int cgID, List<TplCG> list)
    {
        for (var next = cgID; GetTemplate(next, allowNull: true) is { } part && !list.Contains(part); next = part.NextCGID)
            list.Add(part);
        return list;
    }

    /// <summary>The same number if there is such a part, else 0.</summary>
    public int GetCGId(int id) => HasTemplate(id) ? id : 0;
}

/// <summary>The film that begins a scene.</summary>
public sealed class SceneCG : ITemplate<int>
{
    public int SceneId;
    public int CG;
    /// <summary>Each time, not only the first.</summary>
    public int IsLoop;
    public string Introduce = "";

    public int GetKey() => SceneId;
}

public sealed class SceneCGData : TemplateDict<int, SceneCG>
{
    public static SceneCG? GetTpl(int scene) => TemplateManager.GetTemplateData<SceneCGData>()?.GetTemplate(scene, allowNull: true);
}

/// <summary>The scenes whose film the role has seen.</summary>
public sealed class CGRecordData() : RecordData<int, CGRecordData.CGRecordItem>(columns: 1, values => new(values))
{
    public sealed record CGRecordItem(RecordItem Values) : IRecordItem
    {
        public int sceneId => Values.GetInt32(column: 0, missing: -1);
    }
}
