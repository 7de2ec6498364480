/*
 * Fills the rows for a beast's properties and skills. A row takes its record as the first opening
 * argument and leaves its display as it was if something else comes.
 */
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
        Write("txt_Key", data.Name);
        Write("txt_Value1", data.value);
        // "25" is shown as "+25", while "0" leaves the field blank.
        Write("txt_Value2", data.value2 == "0" ? "" : $"+{data.value2}");
    }
}

/// <param name="skillID">With its level in the last three digits.</param>
public sealed record BeastSkillParam(int ID, int skillID, string skillIcon, int skillLevel);

/// <summary>A skill of the chosen beast.</summary>
public sealed class BeastSkillItem : SubPanelLogic
{
    const string LevelFormat = "11";

    /// <summary>
    /// Null until the first opening. The button is bound once in OnInit and reads this at the
    /// click, so a row opened again shows the tip of its latest skill.
    /// </summary>
    BeastSkillParam? data;

    public override void OnInit() => BindButton(Child<Button>("btn_Item"), () =>
    {
        if (data is { } skill)
            UIManager.CreatePanel<SkillTipsPanel>(true,
            [
                new SkillTipsPanel.SkillTipParams
                {
                    // Both texts are looked up by the whole skillID, level digits included.
                    icon = skill.skillIcon, name = GetString(skill.skillID, StringType.PassiveSkillName), dec = GetString(skill.skillID, StringType.PassiveSkillDec),
                },
            ]);
    });

    public override void OnOpen(Args? args)
    {
        if (args is not [BeastSkillParam skill, ..])
            return;
        data = skill;
        BindIcon(Child<UIImage>("img_Icon"), skill.skillIcon);
        Write("txt_Lv", Local(LevelFormat, skill.skillLevel));
    }
}
