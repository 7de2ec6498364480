/*
 * Reads the account's roles from the core, lays them over four slot toggles and sends the request
 * to enter with the chosen one. OnOpen rebuilds the list first, which also binds the toggles, and
 * then switches one on; the toggle's listener leads to OnSelectRole, which sets _chosen and tells
 * the launcher. OnClickEnterGameBtn works from _chosen alone and leaves the role's name in Config
 * and in the login logic for the steps that follow. Empty slots and the back button only change
 * the launcher's stage.
 */
namespace Vela.Client;

/// <summary>The account's roles in four slots; the chosen one stands beside them and may enter the world.</summary>
public sealed class ChooseRolePanel : PanelLogic
{
    /// <summary>A role of the account. Numbers of parts are 0 where it wears what its job has.</summary>
    public sealed class ChooseRoleInfo
    {
        /// <summary>Its slot.</summary>
        public int index = -1;
        public string name = "";
        public int createTime, loginTime, job, sex, level;
        public ushort weapon, cloth, hair, wing;

        /// <summary>Takes what the server tells of a role, as "key,value;key,value".</summary>
        internal void Read(string para)
        {
            foreach (var pair in para.Split(';'))
            {
                // "Job,3;Level,20" sets job to 3 and level to 20. A piece without a comma, such as
                // the empty one after a closing semicolon, is skipped, and values after the second
                // are ignored.
                if (pair.Split(',') is not [var key, var value, ..])
                    continue;
                var number = TemplateUtilTools.IntParse(value);
                // Text that is no number, or one outside 0 to 65535, becomes 0 and so counts as
                // wearing what the job has.
                var part = ushort.TryParse(value, out var id) ? id : (ushort)0;
                switch (key)
                {
                    case "RoleCreateTime": createTime = number; break;
                    case "RoleLoginTime": loginTime = number; break;
                    case "Job": job = number; break;
                    case "Sex": sex = number; break;
                    case "Level": level = number; break;
                    case "Weapon": weapon = part; break;
                    case "Cloth": cloth = part; break;
                    case "Hair": hair = part; break;
                    case "Wing": wing = part; break;
                }
            }
        }
    }

    internal const int MostRoles = 4;
    const int EnterSound = 2;

    /// <summary>By slot.</summary>
    readonly SortedDictionary<int, ChooseRoleInfo> _roles = new(Comparer<int>.Create(IsShowRoleCreate));
    UIToggle[] _slots = [];
    ChooseRoleInfo? _chosen;

    static Game Hub => Instance.Get<Game>()!;
    /// <summary>None once the world begins.</summary>
    static LoginLauncher? Launcher => Instance.Get<LoginLauncher>();

    public static ChooseRoleInfo? GetCurrentChooseRole() => UIManager.GetPanelScript<ChooseRolePanel>() is { isShowing: true } panel ? panel._chosen : null;

    public override Button? EnterButton => Child<Button>("BtnLogin");

    public override void OnInit()
    {
        base.OnInit();
        _slots = [.. Enumerable.Range(1, MostRoles).Select(n => Child<UIToggle>($"Job{n}"))];
        BindButton(Child<Button>("BtnLogin"), OnClickEnterGameBtn, soundIndex: EnterSound, rest: 3); // one request is enough
        BindButton(Child<Button>("BtnReturn"), OnClickBackBtn);
        Show("BtnDelRole", false);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The panel is of use only in its own stage; opened in any other, it hides before it
        // touches the roles.
        if (!LoginLauncher.IsIn(LoginLauncher.LoginStage.ChooseRole))
        {
            HideSelf();
            return;
        }
        GetRoleListData();
        Config.GetRoleName(out var last);
        var index = _roles.Values.FirstOrDefault(role => role.name == last)?.index ?? 0;
        // The cast turns a negative index into a huge number, so one comparison rejects both -1
        // and 4 or more; those fall back to slot 0, as does a saved name that no role bears.
        _slots[(uint)index < _slots.Length ? index : 0].SwitchToggleOn();
        SetDownLoadPanelActive(true);
        if (!DLCManager.IsClientDLCCompleted)
            DownloadPanel.Show(maxsize: false);
    }

    protected override void OnLeave() => SetDownLoadPanelActive(false);

    /// <summary>Shows the roles that the server has listed.</summary>
    public void GetRoleListData()
    {
        _roles.Clear();
        // Must be emptied with the list: OnSelectRole ignores a role with the index of the chosen
        // one, and would keep the old data after a refresh.
        _chosen = null;
        var core = Hub.GetCore();
        for (var i = 0; i < core.GetRoleCount(); i++)
        {
            // Leaves out roles marked as deleted, so their slots show as free.
            if (core.GetRole(i) is not { Deleted: 0 } role)
                continue;
            var info = new ChooseRoleInfo { index = role.RoleIndex, name = role.Name };
            info.Read(role.Para);
            // Of two roles with the same index the later one stays.
            _roles[info.index] = info;
        }
        UpdateLeftRoleListItems();
    }

    /// <summary>The order of two slots.</summary>
    public static int IsShowRoleCreate(int x, int y) => x.CompareTo(y);

    public void UpdateLeftRoleListItems()
    {
        // Goes by slot and not by role, so a role whose index is not among the slots stays in
        // _roles without being shown.
        for (var slot = 0; slot < _slots.Length; slot++)
            UpdateRoleItem(slot, _roles.GetValueOrDefault(slot));
    }

    /// <param name="info">None for an empty slot, where a new role can be made.</param>
    public void UpdateRoleItem(int slot, ChooseRoleInfo? info)
    {
        var toggle = _slots[slot];
        var names = toggle.Get<UICommonBind>()!;
        names.Show("Role", info is not null);
        names.Show("Add", info is null);
        if (info is null)
        {
            // Takes off the listener of a role that stood here before; otherwise switching the
            // toggle could still choose it.
            toggle.onValueChanged.Clear();
            BindButton(names.Get<Button>("AddBtn"), OnClickCreateRoleBtn, ButtonAniType.none);
            return;
        }
        BindIcon(names.Get<UIImage>("Job1"), UtilTools.GetJobIconSpriteName(info.job));
        BindIcon(names.Get<UIImage>("Job2"), UtilTools.GetJobIconSpriteName2(info.job));
        names.Write("Level", info.level.ToString());
        names.Write("Name", info.name);
        BindUIToggle(toggle, on =>
        {
            if (on)
                OnSelectRole(info);
        });
    }

    public void OnSelectRole(ChooseRoleInfo info)
    {
        // Compares slots and not objects, so choosing the same slot again does not call the
        // launcher twice.
        if (_chosen?.index == info.index)
            return;
        _chosen = info;
        Launcher.Alive()?.ChooseRole(info);
    }

    public void OnClickEnterGameBtn()
    {
        if (_chosen is not { } role)
            return;
        // Without the content that this level needs, the download is shown large and no request
        // goes out.
        if (!DLCManager.CanRoleContinueGame(role.level))
        {
            DownloadPanel.Show(maxsize: true);
            return;
        }
        // Saved before the request, so the role is selected again at the next opening even if
        // sending fails.
        Config.SaveRoleName(role.name);
        if (!Hub.GetCore().GetMainRequester().OnChooseRole(role.name))
        {
            SystemPrompt.ShowMsgBox("UI_Tips", Local("ChooseRole_SendRoleFailed"));
            return;
        }
        LoginSteps.Start(LoginLogicLog.LogType.Login_Select_role_begin, ("RoleName", role.name));
        Config.isNorLogin = Config.isChangeRole = true;
        Config.ms_bInitToken = false;
        var logic = Hub.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!;
        // Stays true only if it was true and the role just created is the one entering: after
        // creating "Ann", choosing "Bob" makes it false. It has to come before the next line,
        // which overwrites SelectedRole.
        Config.isCreateLogin &= logic.SelectedRole == role.name; // the line may have broken before the new role entered
        (logic.SelectedRole, logic.IsAutoEntrySelectedRole) = (role.name, true);
        UploadUtils.PostRemoteLog(RemoteLogUploader.LogCode.START_GAME);
    }

    public void OnClickCreateRoleBtn() => Launcher.Alive()?.ChangeStage(LoginLauncher.LoginStage.CreateRole);

    /// <summary>The login stage ends the connection.</summary>
    public void OnClickBackBtn() => Launcher.Alive()?.ChangeStage(LoginLauncher.LoginStage.LoginRole);

    public void SetDownLoadPanelActive(bool shown) => UIManager.GetPanelGameObject("DownloadPanel")?.SetActive(shown);

    /// <summary>Where the download of missing content shows.</summary>
    public Vector3 GetDownLoadPos() => sceneObject.transform.Find("Root/BasePart/DownPanel/DownloadBtnPos")?.position ?? default;

    public void StartSpecialScreenFit() { }
    public void EndSpecialScreenFit() { }
}
