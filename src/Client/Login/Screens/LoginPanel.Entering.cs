/*
 * Takes the player from the login button to a started login stage and explains a refusal.
 * OnClickLoginBtn checks the terms and the memory, LogIn the server, and LogInto picks one of
 * three ways: the platform's own login, the account service or the game server directly. The first
 * two fill Logic's StageLoginWeb and the last its StageLoginGame before StartWith runs it.
 * OnLoginResult turns a failure into a message and ends the waiting. The platform's answer comes
 * in through PlatformHandler at the end.
 */
namespace Vela.Client;

public sealed partial class LoginPanel // the way into the game
{
    /// <summary>Message: the terms are not accepted.</summary>
    internal const int TermsMissing = 180210;
    /// <summary>What the account service answers for a server that rests; the server's own words are better.</summary>
    const string ServerRests = "10005";

    public void OnClickLoginBtn()
    {
        if (!_terms.isOn)
            SystemText.ShowNoneSystemText(TermsMissing, null);
        else
            PlatformUtils.CheckEnoughMemory(bBeforeUpdate: false, LogIn);
    }

    void LogIn()
    {
        // The server is held in a local from here on, so a change of _server before the frame ends
        // doesn't alter this login.
        if (_server is not { } server)
        {
            Tell("LoginPanel_Tip5");
            return;
        }
        Instance.Get<LoginLauncher>()?.KeepPicture();
        StartRoutine(UtilTools.WaitForEndOfFrame(() => LogInto(server))); // or the box that asks to wait would be in the picture
    }

    void LogInto(ServerInfo server)
    {
        var (name, password) = (_name.text, _password.text);
        // Server, name and password are stored before the checks below, so an attempt that stops
        // at a missing name or password is remembered too.
        Config.mCurServerInfo = server;
        Config.SaveLocalLoginInfo(name, password, server.ID);
        // The order matters. The platform's login needs neither field, so it comes first; the
        // account service needs only a name here, so an empty password is refused only when IsHttp
        // isn't 1.
        if (PluginManager.IsEnableUser())
        {
            Logic!.IsChargeLogin = true;
            PlatformUtils.Login();
        }
        else if (name == "")
        {
            Tell("LoginPanel_Tip4");
            return;
        }
        else if (server.IsHttp == 1)
        {
            Logic!.IsChargeLogin = true;
            OnLocalLoginSuccess(name, password);
        }
        else if (password == "") // a game server hears nothing without one
        {
            Tell("LoginPanel_NoPassword");
            return;
        }
        else
        {
            Logic!.IsChargeLogin = false;
            OnLoginSuccess(name, password);
        }
        // Reached only when a login was begun; the two refusals above return before it.
        UploadUtils.PostRemoteLog(RemoteLogUploader.LogCode.LOGIN_ACCOUNT);
    }

    /// <summary>The publisher has let the player in.</summary>
    public void OnThridLoginSuccess(string uid, string pwd, string platform, string ext)
    {
        // The stage object is used for each kind of web login, so bThirdLogin is set on every way
        // in and not left from the last attempt.
        var web = Logic!.StageLoginWeb;
        (web.UID, web.Token, web.EXT, web.bThirdLogin) = (uid, pwd, ext, true);
        Logic.StartWith(web);
    }

    /// <summary>The account service decides.</summary>
    public void OnLocalLoginSuccess(string userName, string pwd)
    {
        var web = Logic!.StageLoginWeb;
        // With the list in use, the name itself serves as the account id and the password isn't
        // passed on.
        if (Config.useWriteListLogin)
            (web.AccountId, web.bThirdLogin) = (userName, true);
        else
            (web.UserName, web.Password, web.bThirdLogin) = (userName, pwd, false);
        Logic.StartWith(web);
    }

    /// <summary>The game server decides.</summary>
    public void OnLoginSuccess(string strUserName, string strPassword)
    {
        // Without a server the player gets the list to choose from, and no login starts.
        if (_server is not { } server)
        {
            OpenServerList();
            return;
        }
        Config.mCurServerInfo = server;
        var game = Logic!.StageLoginGame;
        (game.UserName, game.Password, game.LoginString) = (strUserName, strPassword, "");
        SetLogicLogin(server);
        Logic.StartWith(game);
    }

    public void OnLoginResult(EmLoginResult result, string errorCode)
    {
        // The mistyped case may show in the result or only in the code, which arrives as text and
        // is compared with the enum's number. It is logged as information, other results as
        // errors.
        var isMistyped = result == EmLoginResult.EM_LOGIN_RESULT_ACC_ERROR || errorCode == $"{(int)ErrorCode.EmStageErrorCode.ACC_PWD_ERROR_CODE}"; // which is nobody's fault
        (isMistyped ? (Action<object?>)LogHelper.Info : LogHelper.Error)($"Login Panel OnLoginResult:{result} error Code:{errorCode}");
        // Must be read before the password is emptied below, or each mistyped one would be
        // reported as missing.
        var isMissing = isMistyped && _password.text == "" && !PluginManager.IsEnableUser() && !Config.useWriteListLogin;
        if (isMistyped)
            (_password.text, _hasKeys) = ("", false); // the name was hardly wrong
        switch (result)
        {
            // Stands first, so that a missing password gets its own message whatever the result
            // says.
            case var _ when isMissing:
                Tell("LoginPanel_NoPassword");
                break;
            case EmLoginResult.EM_LOGIN_RESULT_ACC_ERROR:
                Tell(Explain("LoginPanel_AccuntError", errorCode));
                break;
            // The server's Sremark replaces the usual words only for the code in ServerRests and
            // when it isn't empty text; otherwise Explain chooses them.
            case EmLoginResult.EM_LOGIN_RESULT_CON_ERROR or EmLoginResult.EM_LOGIN_RESULT_TRANS_FAILED
                or EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED or EmLoginResult.EM_LOGIN_RESULT_WEB_ST_FAILED:
                Tell(errorCode == ServerRests && _server is { Sremark: not "" } server ? server.Sremark : Explain("ConnectFail", errorCode));
                break;
            default:
                // Any other result shows no message and doesn't fire the event below.
                return;
        }
        SharedEvent.Fire<ClientEventConnectEnd>(); // or the player would go on waiting
    }

    /// <summary>
    /// A numeric code such as "10005" is looked up with the usual text passed along; one that isn't
    /// a number, or is empty, gives the usual text itself.
    /// </summary>
    static string Explain(string usualKey, string errorCode)
    {
        var usual = Local(usualKey);
        return int.TryParse(errorCode, out var code) ? ErrorCode.GetErrorStr(code, usual) : usual;
    }

    /// <summary>
    /// Takes a key such as "LoginPanel_Tip5" as well as finished text such as a server's remark.
    /// </summary>
    static void Tell(string text) => SystemPrompt.ShowMsgBox(Local("UI_Tips"), GetStringOrText(text));
}

public sealed partial class PlatformHandler
{
    /// <summary>
    /// Hands the platform's account to the login panel, where OnThridLoginSuccess starts the web
    /// stage. With no launcher, or one at another stage, the answer is dropped.
    /// </summary>
    partial void LogIn(SDKThirdUserInfo account)
    {
        // After a change of accounts the login screen is only on its way.
        if (Instance.Get<LoginLauncher>() is { stage: LoginLauncher.LoginStage.LoginRole })
            UIManager.CallPanelFunc<LoginPanel>((panel, _) => ((LoginPanel)panel).OnThridLoginSuccess(account.uid, account.token, PlatformUtils.sdkChannelInfo, account.ext), null);
    }
}
