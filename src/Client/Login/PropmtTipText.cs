/*
 * Holds the string keys by which the login looks up its texts, so that callers name a constant and
 * not the key itself. The values must match the entries of the text tables letter for letter. The
 * last one is looked up among the texts of the start.
 */
namespace Vela.Client;

/// <summary>Keys of the texts that the login shows.</summary>
public static class PropmtTipText
{
    /// <summary>
    /// Two names may share a key: PROPMT_TIP_USR_OR_PWD_ERROR and PROPMT_TIP_ERR_ACCOUNT_PSWD are
    /// both "UserOrPwdErr", so they can't be two cases of one switch. PROPMT_TIP_ERR_CODE is a
    /// pattern to format before the lookup: code 21109 gives "TipErrorCode_21109", the key that
    /// CreateRolePanel writes out in full.
    /// </summary>
    public const string
        PROPMT_TIP_UI_TITLE = "UI_Tips",
        PROPMT_TIP_CONN_FAILED = "ConnectFail",
        PROPMT_TIP_CONN_FAILED_END = "ConnectFailedEnd",
        PROPMT_TIP_CONN_TIME_OUT = "ConnectTimeOut",
        PROPMT_TIP_VER_LOWER = "VersionLow",
        PROPMT_TIP_LOGIN_ANOTHER = "LoginAnother",
        PROPMT_TIP_USR_OR_PWD_ERROR = "UserOrPwdErr",
        PROPMT_TIP_LOGIN_ERROR = "LoginError",
        PROPMT_TIP_SERVER_TERMINATE = "ServerTerminate",
        PROPMT_TIP_ERR_REPEAT_LOGIN = "TipRepeatLogin",
        PROPMT_TIP_ERR_NO_CONNECT = "TipConnectFull",
        PROPMT_TIP_ERR_BLOCK_MOMENT = "TipBlockMoment",
        PROPMT_TIP_ERR_TIME_OUT = "TipLoginTimeOut",
        PROPMT_TIP_ERR_QUEUE_FULL = "TipServerQueueFull",
        PROPMT_TIP_ERR_ACCOUNT_INVALID = "TipAccountInvalid",
        PROPMT_TIP_ERR_PLAYER_FULL = "TipServerPlayerFull",
        PROPMT_TIP_ERR_ACCOUNT_IN_GAME = "TipPlayerInGaming",
        PROPMT_TIP_ERR_SUPERVISOR_KICK_OUT = "TipKickByGM",
        PROPMT_TIP_ERR_ROLE_DUPLICATE = "TipRepeatName",
        PROPMT_TIP_ERR_LOAD_ROLE_FAILED = "TipRoleLoadFailed",
        PROPMT_TIP_ERR_GET_ROLES_FAILED = "TipQueryRolesFailed",
        PROPMT_TIP_ERR_CREATE_ROLE_FAILED = "TipCreateRoleFailed",
        PROPMT_TIP_ERR_DELETE_ROLE_FAILED = "TipCreateLoadFailed",
        PROPMT_TIP_ERR_VALIDATE_FAILED = "TipAccountValidateFailed",
        PROPMT_TIP_ERR_ACCOUNT_BLOCK = "TipAccountFrozen",
        PROPMT_TIP_ERR_ACCOUNT_ONLY = "TipAccountLocked",
        PROPMT_TIP_ERR_ACCOUNT_PSWD = "UserOrPwdErr",
        PROPMT_TIP_ERR_ACCOUNT_LOGGED = "TipAccountLogged",
        PROPMT_TIP_ERR_CODE = "TipErrorCode_{0}", // an error code
        LOADDING_TIP_CONNECTING = "NetConnecting",
        LOADDING_TIP_WIFI_BAD = "wifi_bad",
        PROPMT_TIP_APP_VER_LOWER = "AppVersionMissingMatch"; // among the texts of the start, not those of the tables
}
