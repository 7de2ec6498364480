namespace Vela.Client;

/// <summary>Somebody who would like to join, in the list of <see cref="UnionMemberPanel"/>.</summary>
public sealed class UnionApplyItem : SubPanelLogic
{
    UICommonBind _names = null!;
    GuildApplyMemberUnit? _applicant;

    public override void OnInit()
    {
        base.OnInit();
        _names = sceneObject.Get<UICommonBind>()!;
        BindButton(_names.Get<Button>("Btn_Agree"), Accept);
        BindButton(_names.Get<Button>("Btn_Repulse"), () => MessageHandler.OnLogicRefuseApplyMember(new(_applicant?.name ?? "")));
    }

    public void UpdateMemberItem(GuildApplyMemberUnit applicant)
    {
        _applicant = applicant;
        BindPhoto(_names.Get<UIImage>("Img_Head"), applicant.name, applicant.headIcon, applicant.jobPosition, applicant.sex);
        _names.Get<Text>("Tex_NameValue")!.text = applicant.name;
        _names.Get<Text>("Tex_LevelValue")!.text = applicant.level.ToString();
        _names.Get<Text>("Tex_PositionValue")!.text = UtilsProp.GetJobName(applicant.jobPosition, 0);
        _names.Get<Text>("Tex_ContributeValue1")!.text = applicant.fight.ToString();
        ShowVip(_names.Get<UIImage>("VipLevel")!, applicant.vipLevel);
    }

    /// <summary>The sign of a VIP level; none for 0.</summary>
    internal static void ShowVip(UIImage sign, int level)
    {
        sign.sceneObject.SetActive(level > 0);
        if (level > 0)
            sign.spriteName = UtilTools.GetVipSpriteByVipLevel(level);
    }

    void Accept()
    {
        if (ObjectManager.mRole?.guildInfo is { } info && info.num == info.maxNum)
            SystemText.ShowNoneSystemText("428", 2);
        else
            MessageHandler.OnLogicAcceptApplyMember(new(_applicant?.name ?? ""));
    }
}
