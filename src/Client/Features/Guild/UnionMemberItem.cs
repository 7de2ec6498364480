/*
 * Draws one member as a row and reports a click on its button to the owning panel by the row's
 * place in the list.
 */
namespace Vela.Client;

/// <summary>A row of <see cref="UnionMemberPanel"/>. Opened with the <see cref="GuildMemberUnit"/> and its place.</summary>
public sealed class UnionMemberItem : SubPanelLogic
{
    Color orgColor;
    int mIndex;

    public GuildMemberUnit? memberData { get; private set; }
    public UnionMemberPanel? unionMemberPanel { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        // Read before the first recolouring: a row that showed the player may be opened again for
        // someone else and then needs this colour back.
        orgColor = Child<Text>("Tex_NameValue").color;
        // The place is read at the click, so a row that was opened again reports its current one.
        BindButton(Child<Button>("Btn_Interact"), () => unionMemberPanel.Alive()?.SetCurIndex(mIndex));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [GuildMemberUnit member, int index])
            return;
        (memberData, mIndex) = (member, index);
        UpdateMemberItem(member);
    }

    void UpdateMemberItem(GuildMemberUnit member)
    {
        var role = Role;
        var isOwn = member.name == role?.Name;
        // Gives a text key and the number to put into that text.
        var (absence, number) = GuildMemberRules.Absence(member);
        BindPhoto(Child<UIImage>("Img_Head"), member.name, member.headIcon, member.jobPosition, member.sex);
        // Go by the values, not the labels: Tex_ContributeValue1 shows fight, and
        // Tex_ContributeValue2 shows maxContribution.
        foreach (var (label, text) in (ReadOnlySpan<(string, string)>)
        [
            ("Tex_NameValue", member.name), ("Tex_LevelValue", member.level.ToString()), ("Tex_PositionValue", role?.GetPositionNickName(member.guildPosition) ?? ""),
            ("Tex_ContributeValue1", member.fight.ToString()), ("Tex_ContributeValue2", member.maxContribution.ToString()), ("Tex_LeaveTime", Local(absence, number)),
        ])
            Write(label, text);
        Child<Text>("Tex_NameValue").color = isOwn ? ColorDefine.OwnName : orgColor;
        UnionApplyItem.ShowVip(Child<UIImage>("VipLevel"), member.vipLevel);
        // The player's own row offers no menu.
        Show("Btn_Interact", !isOwn);
    }
}
