using Vela.Client.Core;

namespace Vela.Client;

/// <summary>Follows the server's scene.</summary>
public static partial class GameSceneManager
{
    /// <summary>-1 before the first scene.</summary>
    public static int sceneID { get; set; } = -1;
    /// <summary>The scene that was left last.</summary>
    public static int lastSceneId { get; set; }

    /// <summary>From now on it follows.</summary>
    public static void Initialize() => Events<SysEventServerEntryScene>.AddListener(OnServerEntryScene);

    public static void Release()
    {
        Events<SysEventServerEntryScene>.RemoveListener(OnServerEntryScene);
        sceneID = -1;
    }

    static void OnServerEntryScene(SysEventServerEntryScene e)
    {
        Instance.Get<FrameDriver>()?.DestroyLoginLauncher();
        var game = Instance.Get<Game>()!;
        if (game.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN) is { } login)
            login.GetAccountHandler().IsLogined = true;
        var id = sceneID;
        game.GetCore().GetCurrentScene()?.QueryPropInt("ID", ref id);
        sceneID = id;
    }
}
