/*
 * Performs one login at the account service. Enter builds the form from the fields that the caller
 * has set, clears some of them and posts the form to Url. A good reply goes from OnHttpFinish to
 * TakeAccount, which spreads the account's data over the login logic, StageLoginGame, PayManager
 * and Config, and then OnFinish moves on to that stage. A reply with another code, a refused
 * address and a failed request end in OnFailed. The caller must set bThirdLogin and the matching
 * fields before each Enter.
 */
using System.Text.Json;
using Vela.Client.Core.Net;

namespace Vela.Client;

/// <summary>Asks the account service for the token with which the player then logs in at the game server.</summary>
public sealed class WebLoginStage : HttpStage
{
    const string VersionTooOld = "10007";
    /// <summary>They let their holder in: logs get them empty.</summary>
    static readonly string[] Secrets = ["password", "thirdToken", "velaToken"];

    /// <summary>The publisher's account logs in, not a name with its password.</summary>
    public bool bThirdLogin { get; set; }
    /// <summary>
    /// Enter empties this and Password once the form has them; UID, Token, EXT and AccountId keep
    /// their values until they are set again.
    /// </summary>
    public string UserName { get; set; } = "";
    public string Password { get; set; } = "";
    public string UID { get; set; } = "";
    public string Token { get; set; } = "";
    public string EXT { get; set; } = "";
    public string AccountId { get; set; } = "";

    public override void Enter()
    {
        if (!bThirdLogin)
        {
            // Those of whoever was logged in before.
            PlatformUtils.currentSDKUser.uid = "";
            Config.thirdId = "";
        }
        // Has to come before the next lines clear the name, the password and bThirdLogin, since
        // these choose and fill the fields.
        var form = MakeForm();
        // Not when it ends: the player may have begun the next login by then.
        UserName = Password = "";
        bThirdLogin = false;
        if (!IsSafe(Url) || !HttpRequest(Url, form, "POST", new() { ["X-Device-Id"] = Config.GetMacAddress() }))
            OnFailed(EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED, "");
        // The log gets the form as key=value pairs joined by "&"; a field named in Secrets keeps
        // its key but has nothing after the "=".
        LoginSteps.Start(LoginLogicLog.LogType.Login_web, isContinued: true, ("Url", Url),
            ("Args", string.Join('&', form.Select(static field => $"{field.Key}={(Secrets.Contains(field.Key) ? "" : field.Value)}"))));
    }

    static bool IsSafe(string url)
    {
        if (UploadUtils.IsSafe(url))
            return true;
        LogHelper.Error($"[Login] no login over {url}: the address of the account service must begin with https");
        return false;
    }

    /// <summary>
    /// What doesn't apply is left out rather than sent empty: token when the encryption gives null,
    /// source unless the configuration is local, and the fields of the kind of login that wasn't
    /// chosen.
    /// </summary>
    Dictionary<string, string> MakeForm()
    {
        var form = new Dictionary<string, string>
        {
            ["channel"] = Config.channel,
            ["device"] = JsonSerializer.Serialize(PayManager.GetAgentStr()),
            ["group"] = Config.groupId,
            ["clientIp"] = Config.GetLocalIPAddress(),
            ["serverId"] = Config.mCurServerInfo?.ID ?? "",
        };
        if (UtilTools.AesEncrypt(PlatformUtils.GetDeviceInfomation(), UtilTools.AesStr) is { } token)
            form["token"] = token;
        if (Config.configLoadFrom == ConfigLoadFrom.Local)
            form["source"] = "local";
        if (bThirdLogin)
            (form["thirdId"], form["thirdToken"], form["ext"], form["accountId"]) = (UID, Token, EXT, AccountId);
        else
            (form["username"], form["password"], form["velaToken"]) = (UserName, Password, Config.webToken);
        return form;
    }

    public override void OnHttpFinish(HttpAsyncResult result, string data)
    {
        // Text that is no JSON object and an object without a code both end up as "", which has
        // its own case below.
        var code = WebReply.Read(data)?.Code ?? "";
        switch (code)
        {
            case WebReply.Good:
                // The code came from this same text, so the second Read can't give null.
                // TakeAccount must run before OnFinish because it fills the stage that comes next.
                TakeAccount(WebReply.Read(data)!.Value.Object);
                OnFinish(GetLogic().StageLoginGame);
                return;
            case "":
                LogHelper.ErrorFormat("ERROR !!!!! code is : {0}", code);
                break;
            // After the box OnFailed still runs, with this code as its second argument.
            case VersionTooOld:
                SystemPrompt.ShowMsgBox("", Local("RemoteVersionNoMatch"), PromptType.Style.CANCEL_OK,
                    funOk: static _ => PlatformUtils.RebootApplication(), funCancel: static _ => GameWindow.Quit());
                break;
            default:
                LoginSteps.End(LoginLogicLog.LogType.Login_web, 0);
                break;
        }
        // A reply that mentions "token" anywhere, in upper or lower case, is traced by its code
        // alone, so that the token doesn't get into the log.
        Trace(EmLogType.EM_LOG_DEBUG, "web login acc reply:{0}", data.Contains("token", StringComparison.OrdinalIgnoreCase) ? code : data);
        OnFailed(EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED, code);
    }

    /// <summary>
    /// The needed members and the port are read before the first assignment: a missing member, or a
    /// port that is no number, throws while the login state is still as it was.
    /// </summary>
    void TakeAccount(JsonElement account)
    {
        var (accountId, token) = (Needed(account, "accountId"), Needed(account, "token"));
        var (channelId, connectId) = (Needed(account, "channelId"), Needed(account, "connectId"));
        var port = int.Parse(WebReply.Text(account, "port") ?? "0");

        var (login, game, server) = (GetLogic(), GetLogic().StageLoginGame, Config.mCurServerInfo);
        login.UserName = game.UserName = accountId;
        game.Password = token;
        game.LoginString = MakeLoginString(token);
        (game.ServerIP, game.ServerPort) = (server?.IP ?? "", server?.Port ?? 0);
        (PayManager.mToken, PayManager.mChannelId, PayManager.mConnectId) = (token, channelId, connectId);
        Config.memberPort = port;
        // A missing port counts as 0 as well. It is stored and logged as an error, but the login
        // goes on.
        if (port == 0)
            LogHelper.ErrorFormat("ERROR !!!!! port is : {0}", port);
        Config.loginToken = token;
        Config.isCreateRole = UtilTools.BoolParse(WebReply.Text(account, "createRole") ?? "true", false);
        // Without a thirdId in the reply both values stay as they are; for a login by name that
        // means empty, since Enter has cleared them.
        if (WebReply.Text(account, "thirdId") is { } thirdId)
            Config.thirdId = PlatformUtils.currentSDKUser.uid = thirdId;
    }

    /// <summary>
    /// An empty text passes; a missing or null member throws, and the message names it.
    /// </summary>
    static string Needed(JsonElement account, string name) =>
        WebReply.Text(account, name) ?? throw new KeyNotFoundException($"the account service sent no {name}");

    /// <summary>
    /// Gets the token as an argument because TakeAccount sets Config.loginToken only after this
    /// call.
    /// </summary>
    static string MakeLoginString(string token)
    {
        var device = PlatformUtils.QueryPublisherSdkParams();
        return JsonUtil.DictionaryToJsonParams(
        [
            new("aid", PlatformUtils.currentSDKUser.uid), new("ver", Config.remotedAppVersionCode.ToString()),
            new("fh", device.from_ch), new("duid", device.uuid), new("dos", device.device_os.ToString()), new("dime", device.device_imei),
            new("dmac", Config.GetMacAddress()), new("adc", device.ad_channel.ToString()), new("token", token),
            new("dbrand", device.device_brand), new("pdmod", device.device_model),
        ]);
    }

    /// <summary>
    /// The request itself failed here, so there is no code of the service to hand on.
    /// </summary>
    public override void OnHttpException(HttpAsyncResult result, string msg)
    {
        Trace(EmLogType.EM_LOG_EXCEPTION, "{0}", msg);
        OnFailed(EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED, "");
    }
}
