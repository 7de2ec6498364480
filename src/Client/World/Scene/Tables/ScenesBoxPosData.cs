/*
 * Lists the chests of a scene by filtering the rows on SceneID; each call builds a new list, empty
 * if none match.
 */
namespace Vela.Client;

/// <summary>A chest that stands in a scene.</summary>
public sealed class TplSceneBoxPos : ITemplate<int>
{
    public int ID, boxType;
    public float X, Y, Z;
    [TemplateReference(typeof(SceneData))] public int SceneID;

    public int GetKey() => ID;
}

public sealed class ScenesBoxPosData : TemplateDict<int, TplSceneBoxPos>
{
    public List<TplSceneBoxPos> GetSceneBoxList(int sceneId) => [.. QueryAll(row => row.SceneID == sceneId)];
}
