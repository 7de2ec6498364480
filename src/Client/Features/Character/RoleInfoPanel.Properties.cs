/*
 * Fills the property page from a table that pairs each property of the role with a label and a way
 * to write it. InitPropertyPanel makes a handler for each entry of Attributes, and
 * ShowPropertyPanel binds them to the role, so that a changed property rewrites its own label and
 * asks for the columns to be drawn. HidePropertyPanel unbinds the same handlers. Both arrays go by
 * one index, so the handlers have to be made before the page is shown or hidden.
 */
using System.Globalization;

namespace Vela.Client;

public partial class RoleInfoPanel // what the role is good at
{
    /// <summary>
    /// AttackPower is kept as what goes beyond this base: 500 hands 10,500 to UtilsProp.Percent,
    /// while a negative value is written as 0%.
    /// </summary>
    const int Hundred = 10_000; // percent, in parts of ten thousand

    /// <summary>Properties with their labels, "txt_" and the name but for a few.</summary>
    internal static readonly (string Name, string Label, Func<IGameSceneObject?, string> Write)[] Attributes =
    [
        ("HP", "txt_Hp", MaxHealth), ("MaxHP", "txt_Hp", MaxHealth),
        Number("Attack"), Number("Defend"), Rate("Crit"), Number("Hit"), Number("Miss"),
        ("AttackPower", "txt_AttackPower", static role => ReadInt(role, "AttackPower") is >= 0 and var value ? UtilsProp.Percent(value + Hundred) : "0%"),
        ("MoveSpeed", "txt_MoveSpeed", Speed),
        Number("FinalAttack"), Number("FinalDefend"), Number("AddHurt"), Number("DecHurt"), Rate("AddHurtRate"), Rate("DecHurtRate"), Rate("AddCritHurt"),
        Rate("DecCritHurt"), Rate("IgnoreDefense"), Rate("IgnoreDefenseRes"), Rate("FinalAdd"), Rate("FinalDec"), Rate("Fatal"), Rate("FatalHurt"), Rate("Block"),
        Rate("BlockDec"), Rate("RecoverHp"), Rate("SkillDec"), Rate("Penetrate"), Rate("AbsoluteMiss"),
        ("BattleAbility", "txt_FightPower", static role => ReadInt(role, "BattleAbility").ToString()),
        Plain("GoldenAttack"), Plain("WoodAttack"), Plain("WaterAttack"), Plain("FireAttack"), Plain("SoilAttack"),
        Plain("GoldenDefend"), Plain("WoodDefend"), Plain("WaterDefend"), Plain("FireDefend"), Plain("SoilDefend"),
        Rate("AttributeAddHurtRate"), Rate("AttributeDecHurtRate"),
    ];

    /// <summary>
    /// The three differ below zero: for -5, Plain writes -5, Number 0 and Rate 0%.
    /// </summary>
    static (string, string, Func<IGameSceneObject?, string>) Plain(string name) => (name, "txt_" + name, role => ReadInt(role, name).ToString());
    static (string, string, Func<IGameSceneObject?, string>) Number(string name) => (name, "txt_" + name, role => Math.Max(ReadInt(role, name), 0).ToString());
    static (string, string, Func<IGameSceneObject?, string>) Rate(string name) => (name, "txt_" + name, role => ReadInt(role, name) is >= 0 and var value ? UtilsProp.Percent(value) : "0%");

    /// <summary>
    /// Serves the entries of both HP and MaxHP, which share txt_Hp: a change of either writes the
    /// maximum. Without a role the query is skipped and 0 remains.
    /// </summary>
    static string MaxHealth(IGameSceneObject? role)
    {
        var health = 0L;
        role?.QueryPropInt64("MaxHP", ref health);
        return Math.Max(health, 0).ToString();
    }

    static string Speed(IGameSceneObject? role)
    {
        var speed = 0f;
        role?.QueryPropFloat("MoveSpeed", ref speed);
        // A speed of 5.5 is shown as 55. G7 keeps at most seven digits, which hides the noise of
        // float arithmetic.
        return (Math.Max(speed, 0) * 10).ToString("G7", CultureInfo.InvariantCulture);
    }

    UICommonBind bind_Prop = null!;
    SceneObject tip_Prop = null!;
    AttributeColumns _columns = null!;
    /// <summary>
    /// Kept so that unbinding passes the very delegates that were bound; newly made ones would not
    /// equal them.
    /// </summary>
    BindPropManager.BindCallBackDelelage[] _attributeHandlers = [];

    void InitPropertyPanel()
    {
        bind_Prop = Child<UICommonBind>("bind_Prop");
        (tip_Prop, _columns) = (bind_Prop.Get<SceneObject>("tip_Prop")!, bind_Prop.Get<AttributeColumns>("Columns")!);
        BindButton(bind_Prop.Get<Button>("btn_PropTip"), () => tip_Prop.SetActive(true));
        BindButton(bind_Prop.Get<Button>("btn_TipHide"), () => tip_Prop.SetActive(false));
        _attributeHandlers =
        [
            .. Attributes.Select(attribute =>
            {
                var label = bind_Prop.Get<UIText>(attribute.Label)!;
                return new BindPropManager.BindCallBackDelelage(role =>
                {
                    label.text = attribute.Write(role);
                    DrawSoon(_columns.Draw);
                });
            }),
        ];
    }

    void ShowPropertyPanel()
    {
        bind_Prop.sceneObject.SetActive(true);
        if (ObjectManager.mRole is { } role)
            for (var i = 0; i < Attributes.Length; i++)
                BindPropManager.BindProp(role, Attributes[i].Name, _attributeHandlers[i], FirstCall: true);
    }

    /// <summary>
    /// HidePages calls this on each change of page, so it also unbinds handlers that aren't bound
    /// at that time.
    /// </summary>
    void HidePropertyPanel()
    {
        bind_Prop.sceneObject.SetActive(false);
        tip_Prop.SetActive(false);
        if (ObjectManager.mRole is { } role)
            for (var i = 0; i < Attributes.Length; i++)
                BindPropManager.UnBindProp(role, Attributes[i].Name, _attributeHandlers[i]);
    }
}
