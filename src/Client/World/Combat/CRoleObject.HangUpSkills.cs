namespace Vela.Client;

public partial class CRoleObject // which skills it uses when it fights by itself
{
    /// <summary>That of its job; none where the game leaves it to what the role has learned.</summary>
    public HangUpSkillSetting? hangUpSetting { get; private set; }

    partial void InitLoadMainRoleCallBack() => hangUpSetting = TemplateManager.GetTemplateData<HangUpSkillSettingData>()?.GetTemplate(ReadInt("Job"), allowNull: true);
}
