namespace Vela.Client;

/// <summary>A stage of the login, which ends in another one or in a failure.</summary>
public abstract class LoginBaseStage : LogicStage
{
    LogicLogin? m_login;

    public void SetLogic(LogicLogin? login) => m_login = login;
    public LogicLogin GetLogic() => m_login ?? throw new InvalidOperationException("the stage belongs to no login");

    public virtual void OnFinish(LogicStage? nextAtage) => GetLogic().StageSeq.ReplaceStage(nextAtage);

    /// <param name="errorCode">What the account service says; empty for failures of the way there.</param>
    public virtual void OnFailed(EmLoginResult result, string errorCode)
    {
        GetLogic().StageSeq.ReplaceStage(null);
        GetLogic().LoginCB?.Invoke(result, errorCode);
    }
}

/// <summary>Begins the login at the game server. From there the handlers of connection and account go on.</summary>
public sealed class GameLoginStage : LoginBaseStage
{
    public string UserName { get; set; } = "";
    public string Password { get; set; } = "";
    /// <summary>The list server; the game server itself when the web login named a port.</summary>
    public string ServerIP { get; set; } = "";
    public int ServerPort { get; set; }
    public string LoginString { get; set; } = "";

    public override void Enter()
    {
        if (UserName == "" || Password == "")
        {
            OnFailed(EmLoginResult.EM_LOGIN_RESULT_ACC_ERROR, "");
            return;
        }
        var login = GetLogic();
        login.Reset();
        var begun = Config.memberPort != 0
            ? login.ConnectGameServer(ServerIP, Config.memberPort, UserName, Password, LoginString)
            : login.ConnectListServer(ServerIP, ServerPort, UserName, Password, LoginString);
        if (!begun)
            OnFailed(EmLoginResult.EM_LOGIN_RESULT_CON_ERROR, "");
    }
}
