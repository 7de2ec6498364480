/*
 * Shows one applicant and sends the guild's answer. The buttons are bound once and read _applicant
 * at the tap, so UpdateMemberItem can give the same card to another applicant, and the answer
 * concerns the one set last.
 */
namespace Vela.Client;

/// <summary>Somebody who would like to join, in the list of <see cref="UnionMemberPanel"/>.</summary>
public sealed class UnionApplyItem : SubPanelLogic
{
    GuildApplyMemberUnit? _applicant;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Agree"), Accept);
        BindButton(Child<Button>("Btn_Repulse"), () => MessageHandler.OnLogicRefuseApplyMember(new(_applicant?.name ?? "")));
    }

    public void UpdateMemberItem(GuildApplyMemberUnit applicant)
    {
        _applicant = applicant;
        BindPhoto(Child<UIImage>("Img_Head"), applicant.name, applicant.headIcon, applicant.jobPosition, applicant.sex);
        Write("Tex_NameValue", applicant.name);
        Write("Tex_LevelValue", applicant.level.ToString());
        Write("Tex_PositionValue", UtilsProp.GetJobName(applicant.jobPosition, 0));
        Write("Tex_ContributeValue1", applicant.fight.ToString());
        ShowVip(Child<UIImage>("VipLevel"), applicant.vipLevel);
    }

    /// <summary>The sign of a VIP level; none for 0.</summary>
    internal static void ShowVip(UIImage sign, int level)
    {
        sign.sceneObject.SetActive(level > 0);
        if (level > 0)
            sign.spriteName = UtilTools.GetVipSpriteByVipLevel(level);
    }

    /// <summary>
    /// A full guild, such as 50 of 50, gets a message instead of a request. Without guild info
    /// there is nothing to compare, and the request goes out.
    /// </summary>
    void Accept()
    {
        if (Role?.guildInfo is { } info && info.num == info.maxNum)
            SystemText.ShowNoneSystemText("428", 2);
        else
            MessageHandler.OnLogicAcceptApplyMember(new(_applicant?.name ?? ""));
    }
}
