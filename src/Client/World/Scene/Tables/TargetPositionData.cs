namespace Vela.Client;

/// <summary>A place to which features send the role.</summary>
public sealed class TargetPositionTpl : ITemplate<int>
{
    public int ID;
    public float PosX, PosY, PosZ;
    public int Sprite;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    /// <summary>Which line of the scene, where it has several.</summary>
    public byte BranchScene;
    /// <summary>The point of arrival that is close to it.</summary>
    public int SceneBorn;

    public int GetKey() => ID;
}

public sealed class TargetPositionData : TemplateDict<int, TargetPositionTpl>
{
    public static TargetPositionTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TargetPositionData>()?.GetTemplate(id, allowNull: true);

    public static TargetPositionTpl? GetFristTplBySceneID(int sceneId) =>
        TemplateManager.GetTemplateData<TargetPositionData>()?.GetAll().FirstOrDefault(row => row.SceneID == sceneId);
}
