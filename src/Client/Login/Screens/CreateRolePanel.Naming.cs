using System.Text.Json;

namespace Vela.Client;

public sealed partial class CreateRolePanel // the name, and the way into the game with it
{
    const int LongestName = 6;
    /// <summary>As the publisher counts what happens.</summary>
    const int RoleMade = 5;

    OneRequest _creation;

    /// <summary>Draws a name.</summary>
    public static void RandomNameU(int iSex, string strName, RandomCallBack? onCallBack, bool isSymbol) => onCallBack?.Invoke(RandomNameData.RandomName(iSex, isSymbol));

    /// <summary>Takes a name, typed or drawn. What is too long of it goes.</summary>
    public void SetmInputNameValue(string name)
    {
        if (name == _name)
            return;
        if (name.Length > LongestName)
        {
            if (_input.text == name) // it was typed, and not drawn
                SystemText.ShowNoneSystemText(NameIsCut, [LongestName]);
            name = name[..(char.IsHighSurrogate(name[LongestName - 1]) ? LongestName - 1 : LongestName)];
        }
        _name = name;
        Login.NewRole = (_job, _sex, name);
        _input.text = name;
        BindText(Child<Text>("NameLength"), $"{name.Length}/{LongestName}");
    }

    public void CreateRoleAndEnterGame()
    {
        if (Refuses(_job))
            return;
        PlatformUtils.CallAdjustEvent("CreateRoleEnterGame", -1);
        SoundControl.PlayUIAudio(EnterSound);
        var core = Hub.GetCore();
        var taken = Enumerable.Range(0, core.GetRoleCount()).Select(i => core.GetRole(i)!.RoleIndex).ToHashSet();
        if (_name.Contains(' '))
            Tell("TipErrorCode_21109");
        else if (_name == "")
            Tell("EnterName");
        else if (core.GetRoleCount() >= ChooseRolePanel.MostRoles || Enumerable.Range(0, ChooseRolePanel.MostRoles).All(taken.Contains))
            return;
        else if (FilterManager.IsContainFilterWords(_name))
            Tell("CreateRole_RoleNameError");
        else if (!Config.isCreateRole)
            SystemPrompt.ShowMsgBox("UI_Tips", GetString("CreatRoleLimit", StringType.Null), funOk: OnPromptTypeOkExit);
        else if (!_creation.Begin())
            return;
        else if (core.GetMainRequester().OnCreateRole(Enumerable.Range(0, ChooseRolePanel.MostRoles).First(slot => !taken.Contains(slot)), _name, _job, _sex, 0))
            EnterWithNewRole();
        else
        {
            ServerAnswered(); // nothing went out
            Tell("CantProcessRequest");
        }
    }

    /// <summary>The player may try again.</summary>
    public void ServerAnswered() => _creation.End();

    /// <summary>The server answers with the account's roles, and the login chooses the new one. For a taken name it forgets all this.</summary>
    void EnterWithNewRole()
    {
        LoginSteps.Start(LoginLogicLog.LogType.Login_create_role_begin, ("RoleName", _name));
        var logic = Login;
        (logic.IsNewRoleEntry, logic.SelectedRole, logic.IsAutoEntrySelectedRole) = (true, _name, true);
        Config.isNorLogin = Config.isChangeRole = Config.isCreateLogin = true;
        Config.ms_bInitToken = false;
        Config.SaveRoleName(_name);
        PlatformUtils.EmitSDKEvnet(JsonSerializer.Serialize(new { roleName = _name, serverName = Config.mCurServerInfo?.Name ?? "", method = RoleMade }));
        LoginLauncher.RestoreQuality();
    }

    /// <summary>Enters the game with a role of this name.</summary>
    public void OnClickEnterGameBtn()
    {
        if (!Hub.GetCore().GetMainRequester().OnChooseRole(_name))
        {
            Tell("ChooseRole_SendRoleFailed");
            return;
        }
        var logic = Hub.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!;
        (logic.SelectedRole, logic.IsAutoEntrySelectedRole) = (_name, true);
        HideSelf();
        Config.SaveRoleName(_name);
        UploadUtils.PostRemoteLog(RemoteLogUploader.LogCode.START_GAME);
    }

    static void Tell(string key) => SystemPrompt.ShowMsgBox("UI_Tips", Local(key));

    /// <summary>The account may make no role: there is nothing to do here.</summary>
    public void OnPromptTypeOkExit(PromptType? option) => Launcher.ChangeStage(LoginLauncher.LoginStage.LoginRole);
}
