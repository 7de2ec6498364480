/*
 * Keeps the current and the last stage of the login and passes control between the stage objects
 * in stageMap. ChangeStage stores both values first, then calls Exit on the old stage and Enter on
 * the new one, so either can already read where the login is going. A stage without an entry in
 * the map is skipped.
 */
namespace Vela.Client;

/// <summary>Shows the screens before the world, one at a time.</summary>
public partial class LoginLauncher : Script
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

    readonly Dictionary<LoginStage, IChildStage> stageMap = [];

    public LoginStage stage { get; private set; }
    public LoginStage lastStage { get; private set; }

    public void Init() => Instance.Set(this);

    public void ChangeStage(LoginStage nextStage)
    {
        // Asking for the stage that is already current does nothing, so its Enter is not run
        // again.
        if (nextStage == stage)
            return;
        (lastStage, stage) = (stage, nextStage);
        GetChildStage(lastStage)?.Exit(nextStage);
        UIManager.ShowLoadingPanel(false);
        GetChildStage(nextStage)?.Enter();
    }

    public IChildStage? GetChildStage(LoginStage stage) => stageMap.GetValueOrDefault(stage);

    protected override void Destroyed() => Instance.Clean<LoginLauncher>();
}
