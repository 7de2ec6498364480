namespace Vela.Client.Core;

public sealed partial class ServerHandle
{
    partial void OnEnteringScene(ref bool refused)
    {
        // A role taken up again may stand where this device lacks the content.
        refused = !Config.isNorLogin && !DLCManager.IsClientDLCCompleted;
        if (refused)
            Instance.Get<Game>()!.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!.ExitRole();
        else
            LoginSteps.End(LoginLogicLog.LogType.Login_entry_scene, 1);
    }
}
