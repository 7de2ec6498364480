namespace Vela.Client;

/// <summary>A kind of scene. Its server object names it, and its scene file bears the same id.</summary>
public sealed class SceneTpl : ITemplate<int>
{
    const int UsualFarClip = 250;

    public int ID;
    /// <summary>The name of a <c>SceneMode</c>.</summary>
    [TemplateStrPool] public string sSceneMode = "";
    /// <summary>The folder with the scene's files.</summary>
    public int Resource;
    /// <summary>The scene has several lines to choose from.</summary>
    public byte IsBranch;
    public byte FlyEnable;
    /// <summary>Between these heights everything stays, on foot and flying.</summary>
    public int FlyMax, FlyMin;
    public byte MountEnable;
    /// <summary>The lowest level that may be sent here.</summary>
    public int LowLevel;
    [TemplateStrPool] public string sTitleImage = "";
    public int farClipPlane;
    /// <summary>Sounds, separated by ";".</summary>
    [TemplateStrPool] public string strBgMusic = "";
    public int iViewField;
    /// <summary>Of the camera, as "x,y,z".</summary>
    [TemplateStrPool] public string offsetPos = "", offsetRot = "";
    public int PKMode;
    /// <summary>1: the player may change the way of fighting others.</summary>
    public int AttackType;
    public byte MapAble, FightCantRide;

    public float FarClipPlane => farClipPlane == 0 ? UsualFarClip : farClipPlane;
    public string[] bgMusic => field ??= strBgMusic.Split(';');

    public int GetKey() => ID;
}

public sealed class SceneData : TemplateDict<int, SceneTpl>
{
    public static SceneTpl? GetTpl(int sceneId) => TemplateManager.GetTemplateData<SceneData>()?.GetTemplate(sceneId, allowNull: true);
}
