namespace Vela.Client;

/// <summary>
/// Leads through the screens before the world, one at a time, and keeps the figures that they show. It lives until the
/// world is entered.
/// </summary>
public sealed partial class LoginLauncher : Script
{
    public enum LoginStage { None, LoginRole, ChooseRole, CreateRole }

    /// <summary>What happens while one of the screens shows.</summary>
    public interface IChildStage
    {
        void Init(LoginLauncher owner);
        void UnInit();
        bool Enter();
        bool Exit(LoginStage nextStage);
    }

    const string Music = "1";

    readonly Dictionary<LoginStage, IChildStage> stageMap = [];
    int _changes;

    public LoginStage stage { get; private set; }
    public LoginStage lastStage { get; private set; }

    public void Init()
    {
        Config.ms_bInitToken = false;
        Instance.Set(this);
        UISpriteManager.UnLoadAll();
        GameResource.ResourceManager.ClearAssets();
        UIManager.PreloadLoadingPanel();
        PreChooseStudioIns(null);
        PreCreateRoleIns(null);
        LoadPage();
        stageMap[LoginStage.LoginRole] = new LoginRoleStage();
        stageMap[LoginStage.ChooseRole] = new ChooseRoleStage();
        stageMap[LoginStage.CreateRole] = new CreateRoleStage();
        foreach (var child in stageMap.Values)
            child.Init(this);
        Instance.Get<SoundControl>()?.PlayMusicBg(Music);
    }

    public void ChangeStage(LoginStage nextStage)
    {
        if (nextStage == stage)
            return;
        var change = ++_changes;
        (lastStage, stage) = (stage, nextStage);
        GetChildStage(lastStage)?.Exit(nextStage);
        if (change != _changes)
            return; // leaving has ended the game, and that has led on already
        UIManager.ShowLoadingPanel(false);
        GetChildStage(nextStage)?.Enter();
        if (nextStage is LoginStage.ChooseRole or LoginStage.CreateRole)
            TurnPage(nextStage == LoginStage.ChooseRole ? nameof(ChooseRolePanel) : nameof(CreateRolePanel));
    }

    /// <summary>Whether a screen is still wanted: it may have been loading while the game went on.</summary>
    internal static bool IsIn(LoginStage stage) => Instance.Get<LoginLauncher>() is { } launcher && launcher.stage == stage;

    public IChildStage? GetChildStage(LoginStage stage) => stageMap.GetValueOrDefault(stage);

    /// <summary>The login screen is there. Nothing waits for it here.</summary>
    public void LoginRole() { }

    protected override void Destroyed() => UnInit();

    public void UnInit()
    {
        ClearCreateRoleIns();
        ClearChooseStudioIns();
        DestroyModel();
        DropPage();
        GetChildStage(stage)?.Exit(stage); // the connection stays: the world comes next
        Instance.Clean<LoginLauncher>();
        foreach (var child in stageMap.Values)
            child.UnInit();
        stageMap.Clear();
        GameResource.ResourceManager.UnloadUnusedAssets();
    }

    /// <summary>The quality that the player has chosen counts again.</summary>
    internal static void RestoreQuality() => SystemSetting.engineQuality = Math.Max((int)SystemSetting.ImageQuality, 1);
}
