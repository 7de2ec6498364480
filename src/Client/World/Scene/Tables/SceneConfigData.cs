/*
 * Describes camera, view distance and music for a kind of scene, found by its text id through
 * SceneConfigManager.
 */
namespace Vela.Client;

/// <summary>How the camera sees a kind of scene.</summary>
public sealed class SceneConfig : ITemplate<string>
{
    const int UsualFarClip = 250;

    public string strID = "";
    public float fRotate;
    public int farClipPlane, iViewField;
    public string strBgMusic = "", strBornEffect = "", strSceneType = "";
    /// <summary>"x,y,z"</summary>
    public string GSPSet = "";
    public int iGWC, iGHC;
    public float rotate, offsetForward, minMoveSpeed, maxMoveSpeed, smoothTime;

    /// <summary>
    /// A row with 0 gets 250; other values are taken as they are.
    /// </summary>
    public float FarClipPlane => farClipPlane == 0 ? UsualFarClip : farClipPlane;
    public Vector3 GSP => UtilTools.ParseVector3(GSPSet);

    public string GetKey() => strID;
}

public sealed class SceneConfigData : TemplateDict<string, SceneConfig>;

public static class SceneConfigManager
{
    /// <summary>
    /// Null if the table isn't there or has no such id, so callers must check.
    /// </summary>
    public static SceneConfig? GetCameraInfo(string id) => TemplateManager.GetTemplateData<SceneConfigData>()?.GetTemplate(id, allowNull: true);
}
