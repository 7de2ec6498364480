using Vela.Client;

namespace Vela.Drive;

public sealed partial class Scenario // into the world, past the login's screens
{
    const float LoginSeconds = 30;

    static LoginLauncher.LoginStage Stage => Instance.Get<LoginLauncher>()?.stage ?? LoginLauncher.LoginStage.None;

    /// <summary>Starts the game, logs in, creates the role when the account has none, and enters the world with it.</summary>
    [Step("login NAME PASSWORD [JOB]")]
    void Login(string name, string password, int job = 1)
    {
        Await("the login", () => Stage == LoginLauncher.LoginStage.LoginRole);
        Config.mCurServerInfo = new ServerInfo { ID = "1", Name = "Meadow", IP = "127.0.0.1", Port = game.Server.ListPort };
        var login = Instance.Get<Game>()!.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!;
        var stage = login.StageLoginGame;
        (stage.UserName, stage.Password, stage.LoginString) = (name, password, "");
        (stage.ServerIP, stage.ServerPort) = (Config.mCurServerInfo.IP, Config.mCurServerInfo.Port);
        login.IsChargeLogin = false;
        login.StartWith(stage);
        Await("the roles", static () => Stage is LoginLauncher.LoginStage.ChooseRole or LoginLauncher.LoginStage.CreateRole);
        var isNew = Core!.GetRoleCount() == 0;
        if (isNew)
            Core.GetMainRequester().OnCreateRole(0, name, job, 1, 0);
        else
            Core.GetMainRequester().OnChooseRole(name);
        (login.IsNewRoleEntry, login.SelectedRole, login.IsAutoEntrySelectedRole) = (isNew, name, true);
        Await("the world", static () => Core!.GetCurrentPlayer() is not null && Instance.Get<LoginLauncher>() is null);
    }

    void Await(string what, Func<bool> isThere)
    {
        if (!game.RunUntil(isThere, LoginSeconds))
            throw new StepFailed($"{what} didn't come");
    }
}
