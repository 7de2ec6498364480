namespace Vela.Client;

/// <param name="value2">What its gear adds; "0" for nothing.</param>
public sealed record BeastPropParam(string Name, string value, string value2);

/// <summary>A property of the chosen beast.</summary>
public sealed class BeastPropItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        if (args is not [BeastPropParam data, ..])
            return;
        var names = Get<UICommonBind>()!;
        names.Get<Text>("txt_Key")!.text = data.Name;
        names.Get<Text>("txt_Value1")!.text = data.value;
        names.Get<Text>("txt_Value2")!.text = data.value2 == "0" ? "" : $"+{data.value2}";
    }
}

/// <param name="skillID">With its level in the last three digits.</param>
public sealed record BeastSkillParam(int ID, int skillID, string skillIcon, int skillLevel);

/// <summary>A skill of the chosen beast.</summary>
public sealed class BeastSkillItem : SubPanelLogic
{
    const string LevelFormat = "11";

    BeastSkillParam? data;

    public override void OnInit() => BindButton(Get<UICommonBind>()!.Get<Button>("btn_Item"), () =>
    {
        if (data is { } skill)
            UIManager.CreatePanel<SkillTipsPanel>(true,
            [
                new SkillTipsPanel.SkillTipParams
                {
                    icon = skill.skillIcon, name = GetString(skill.skillID, StringType.PassiveSkillName), dec = GetString(skill.skillID, StringType.PassiveSkillDec),
                },
            ]);
    });

    public override void OnOpen(Args? args)
    {
        if (args is not [BeastSkillParam skill, ..])
            return;
        data = skill;
        var names = Get<UICommonBind>()!;
        BindIcon(names.Get<UIImage>("img_Icon"), skill.skillIcon);
        names.Get<Text>("txt_Lv")!.text = Local(LevelFormat, skill.skillLevel);
    }
}
