namespace Vela.Client;

/// <summary>Somebody or something that the client itself puts into a scene.</summary>
public sealed class TplSceneFuncNpc : ITemplate<int>
{
    public int No;
    public float x, y, z;
    /// <summary>Radians.</summary>
    public float ay;
    [TemplateReference(typeof(FuncNpcData))] public int mid;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    /// <summary>1: it turns to whoever is close.</summary>
    public byte CanRot;
    /// <summary>1: near it the player sees who fights a boss best.</summary>
    public byte CheckPos;
    /// <summary>1: it is only there when it is asked for, as during a task.</summary>
    public byte Dynamic;

    public int GetKey() => No;
}

public sealed class SceneFuncNpcData : TemplateDict<int, TplSceneFuncNpc>
{
    readonly Dictionary<int, List<TplSceneFuncNpc>> funcNpcForScene = [];

    public static TplSceneFuncNpc? GetTpl(int no) => TemplateManager.GetTemplateData<SceneFuncNpcData>()?.GetTemplate(no, allowNull: true);

    /// <summary>All of a scene; none where it has none.</summary>
    public static List<TplSceneFuncNpc>? GetSceneFuncNpcList(int sceneId) => TemplateManager.GetTemplateData<SceneFuncNpcData>()?.funcNpcForScene.GetValueOrDefault(sceneId);

    protected override void OnRowFinished(TplSceneFuncNpc row)
    {
        if (!funcNpcForScene.TryGetValue(row.SceneID, out var ofScene))
            funcNpcForScene[row.SceneID] = ofScene = [];
        ofScene.Add(row);
    }
}
