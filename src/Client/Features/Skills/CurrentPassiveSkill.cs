namespace Vela.Client;

/// <summary>A passive skill as an entry of a list.</summary>
public sealed class PassiveSkill
{
    public string speNode { get; set; } = "";
    public int type { get; set; }
    public int index { get; set; }
    public int id { get; set; }
    public int Pos { get; set; }
    public string name { get; set; } = "";
    public string spriteName { get; set; } = "";
    public string des { get; set; } = "";
    public int maxLv { get; set; }
}

/// <summary>Its icon. A click tells whoever wants to know which one was chosen.</summary>
public sealed class CurrentPassiveSkill : SubPanelLogic
{
    public static Action<int>? onSelectEvent { get; set; }

    Button? passiveBtn;

    public PassiveSkill? passiveSkill { get; set; }
    public int passiveSkillId { get; set; }

    public override void OnInit() => BindButton(passiveBtn = GetButton("skillIcon"), () =>
    {
        if (passiveSkill is { } skill)
            onSelectEvent?.Invoke(skill.id);
    });
}
