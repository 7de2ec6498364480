/*
 * Passes the server's progress in leaving a role on to LoginSteps: the first number picks the
 * step, the second matters only when the first is 0.
 */
namespace Vela.Client;

public static partial class ServerCustom
{
    /// <summary>How far the server is with sending the player back to the choice of a role.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SWITCH_ROLE)]
    static void OnSwitchRole(int id, ValueList args, object? context)
    {
        switch (args.GetInt32(0, 0), args.GetInt32(1, 0))
        {
            case (2, _):
                LoginSteps.Start(LoginLogicLog.LogType.Login_ExitRoleStatus2, isContinued: true, ("SwitchRoleStatus", "EMSG_SWITCH_STATUS_2"));
                break;
            case (1, _):
                LoginSteps.Start(LoginLogicLog.LogType.Login_ExitRoleStatus1, isContinued: true, ("SwitchRoleStatus", "EMSG_SWITCH_STATUS_1"));
                break;
            case (0, 0):
                LoginSteps.Start(LoginLogicLog.LogType.Login_ExitRoleSuccess, isContinued: true);
                break;
            // Gets the codes other than 0, as the case above takes (0, 0): (0, 5) ends the steps
            // with code 5. A first number such as 3 fits no case and reports nothing.
            case (0, var code):
                LoginSteps.End(LoginLogicLog.LogType.Login_ExitRole, 0, ("SwitchRoleErrorCode", code));
                break;
        }
    }
}
