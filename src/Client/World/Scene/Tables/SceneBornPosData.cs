namespace Vela.Client;

/// <summary>A place where players come into a scene.</summary>
public sealed class SceneBornPos
{
    public int Index;
    /// <summary>"x,y,z"</summary>
    public string sPos = "";
}

public sealed class SceneBornPosTpl : ITemplate<int>
{
    [TemplateReference(typeof(SceneData))] public int SceneId;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sPositionList = "";

    public IReadOnlyList<SceneBornPos> PositionList => field ??= TemplateRows.Inner<SceneBornPos>(sPositionList);

    public int GetKey() => SceneId;
}

public sealed class SceneBornPosData : TemplateDict<int, SceneBornPosTpl>
{
    public static SceneBornPosTpl? GetTpl(int sceneId) => TemplateManager.GetTemplateData<SceneBornPosData>()?.GetTemplate(sceneId, allowNull: true);

    /// <summary>Nothing for a place that isn't known.</summary>
    public static Vector3? Find(int sceneId, int index) =>
        GetTpl(sceneId)?.PositionList.FirstOrDefault(place => place.Index == index) is { } found ? UtilTools.ParseVector3(found.sPos) : null;
}
