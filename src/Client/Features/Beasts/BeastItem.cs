/*
 * Draws one beast's row with its icon, name, power, fighting mark and badge. OnOpen takes the
 * BeastParam, binds the toggle and starts listening to bag, worn gear and fighting beasts, each of
 * which leads to Draw; OnLeave resets the toggle and takes the gear listeners back.
 */
namespace Vela.Client;

/// <param name="onClick">It was chosen.</param>
public sealed record BeastParam(BeastConfigTpl beastInfo, Action onClick);

/// <summary>A beast in the list.</summary>
public sealed class BeastItem : SubPanelLogic
{
    public BeastParam? data { get; private set; }
    public UIToggle tog { get; private set; } = null!;

    static BeastBoxDataView Box => Instance.Get<BeastBoxDataView>()!;
    static BeastEquipBoxDataView Worn => Instance.Get<BeastEquipBoxDataView>()!;

    public override void OnInit() => tog = Get<UIToggle>()!;

    public override void OnOpen(Args? args)
    {
        // Opened without a BeastParam, the row keeps the one it had.
        data = args is [BeastParam given, ..] ? given : data;
        if (data is not { beastInfo: { } beast } shown)
            return;
        BindIcon(Child<UIImage>("img_Icon"), beast.Icon);
        Write("txt_Name", GetString(beast.ID, StringType.BeastName));
        BindUIToggle(tog, on =>
        {
            // Only switching on counts, so a change of choice is reported once, by the newly
            // chosen row.
            if (on)
                shown.onClick();
        });
        Box.RegistBeastBoxUpdateCallback(OnGear);
        Worn.RegistBeastEquipUpdateCallback(OnGear);
        Listeners.Add(Role?.beastFightRecordData, OnFight);
        Draw();
    }

    protected override void OnLeave()
    {
        Box.UnRegistBeastBoxUpdateCallback(OnGear);
        Worn.UnRegistBeastEquipUpdateCallback(OnGear);
        // Cleared before the toggle is switched off, so that this reaches no listener.
        tog.onValueChanged.Clear();
        tog.isOn = false;
    }

    void OnGear(UpdataType type, string index) => Draw();
    void OnFight(RecordMode mode, int beast, BeastFightRecordItem row) => Draw();

    void Draw()
    {
        if (data is not { beastInfo.ID: var beast })
            return;
        Show("tip_Fight", BeastRules.IsFighting(beast));
        Write("txt_FightPower", GetBattleAbility().ToString());
        // An eligible beast gets the badge for either reason: better gear to put on, or being
        // ready to fight.
        Show("redpoint", BeastRules.IsEligible(beast) && (BeastRules.HasBetter(beast) || BeastRules.IsReady(beast)));
    }

    /// <summary>What the beast is worth with all that it wears.</summary>
    public int GetBattleAbility() =>
        data is { beastInfo: { } beast } ? UtilsProp.GetBattleAbility(BeastPacks.Sum([BeastPacks.Row(beast.PackID), Worn.GetEquipsPropByBeastID(beast.ID)]), 1) : 0;
}
