namespace Vela.Client;

/// <summary>Whom a <see cref="TeamMemberItem"/> shows.</summary>
public sealed class TeamMemberParam(string name, int level)
{
    public string name = name;
    public int level = level;
    /// <summary>1 for the leader.</summary>
    public int teamDuty;

    public TeamMemberParam(TeamMemeberRecordItem member) : this(member.memName, member.level) => teamDuty = member.teamDuty;
}

/// <summary>A place in a team on a panel: a member with its figure or, opened without one, the way to invite somebody.</summary>
public sealed class TeamMemberItem : SubPanelLogic
{
    SceneObject page_People = null!, page_invite = null!, mark_Leader = null!;
    UISceneBox box_Role = null!;
    UIText txt_Name = null!, txt_Lvl = null!;
    TeamMemberParam? data;
    ThirdRoleBaseInfo info = new();

    public override void OnInit()
    {
        base.OnInit();
        (page_People, page_invite, mark_Leader) = (Child("page_People"), Child("page_invite"), Child("mark_Leader"));
        (box_Role, txt_Name, txt_Lvl) = (Child<UISceneBox>("box_Role"), Child<UIText>("txt_Name"), Child<UIText>("txt_Lvl"));
        BindButton(Child<Button>("btn_Invite"), static () => UIManager.CreatePanel<TeamInviteListPanel>());
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        data = args is [TeamMemberParam member, ..] ? member : null;
        page_People.SetActive(data is not null);
        page_invite.SetActive(data is null);
        if (data is null)
            return;
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, OnCallBack);
        info = new();
        txt_Name.text = data.name;
        txt_Lvl.text = Local("11", data.level);
        mark_Leader.SetActive(data.teamDuty == 1);
        MessageHandler.OnLogicQueryPlayer(data.name);
    }

    protected override void OnLeave() => Instance.Get<AssemblerControl>()!.DestoryUIModel(box_Role, AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);

    void OnCallBack(Args? args)
    {
        if (args is [ValueList page])
            info.UpdataInfo(page, LoadModel);
    }

    /// <summary>Cards beside this one hear the same answers: each takes its own member's.</summary>
    void LoadModel()
    {
        var (who, look) = (info.mRoleInfo, info.mRoleModel);
        info = new();
        if (who.PropName == data?.name)
            look.Show(box_Role, who.PropSex, who.PropJob);
    }
}
