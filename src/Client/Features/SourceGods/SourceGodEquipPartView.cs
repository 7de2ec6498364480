/*
 * Shows the worn pieces of the source god in their places, with the battle ability they give
 * together, and lists their common attributes in a panel of its own. The part draws everything
 * anew when it opens and whenever the worn gear changes. Its item cells are borrowed from
 * UIManager and kept in haveWornEquipList, so that they can be given back before the next drawing
 * and when the part is left.
 */
namespace Vela.Client;

/// <summary>What the source god wears, and what that is worth.</summary>
public sealed class SourceGodEquipPartView : SubPanelLogic
{
    const int Slots = 8;

    readonly List<NormalItem> haveWornEquipList = [];
    SourceGodPanel godPanel = null!;

    static SpiritEquipBoxDataView Worn => Instance.Get<SpiritEquipBoxDataView>()!;

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_Bonuses"), BonusesOnclickBtn);
        BindButton(Child<Button>("Btn_Get"), GetOrderEquipOnclickBtn);
        // Names the panel below, which this button leads to.
        BindEntry(Child<Button>("Btn_Worth"), nameof(SourceGodBonusesPartView));
    }

    /// <param name="args">The panel.</param>
    public override void OnOpen(Args? args)
    {
        godPanel = (SourceGodPanel)args![0]!;
        Follow(UpdataEquipData, Worn);
        UpdataEquipData();
    }

    protected override void OnLeave() => ClearEquips();

    void BonusesOnclickBtn() => godPanel.ShowAttributeInfo();
    void GetOrderEquipOnclickBtn() => SourceGodPanel.ShowHunt();

    void UpdataEquipData()
    {
        ShowEquipList();
        GetBattleAbility();
    }

    void ShowEquipList()
    {
        // The old cells go back first; otherwise each change of gear would lay new ones over them.
        ClearEquips();
        for (var slot = 1; slot <= Slots; slot++)
        {
            // Slots count from 1, as do the places Equip1 to Equip8. A slot without a piece, or
            // one for which no cell could be made, stays bare and the next is tried.
            if (Worn.GetEquipInfoByIdx(slot) is not { } piece || UIManager.CreateNormalItem(piece.itemInfo, 1, () => SpiritDebrisTipsPanel.Show(SourceGodOpenType.equip, piece, isWorn: true)) is not { } cell)
                continue;
            cell.transform.AttachTo(Child($"Equip{slot}").transform);
            haveWornEquipList.Add(cell);
        }
    }

    /// <summary>All pieces are reckoned together.</summary>
    void GetBattleAbility() => Write("BattleAbilityText", UtilsProp.GetSpiritBattleAbility(SpiritPacks.Sum(Worn.GetAtttibuteInfo()), 1).ToString());

    /// <summary>
    /// Emptying the list matters as much as giving the cells back: a second call, as when the part
    /// is left, then finds nothing to return twice.
    /// </summary>
    void ClearEquips()
    {
        foreach (var cell in haveWornEquipList)
            UIManager.RecycleNormalItem(cell);
        haveWornEquipList.Clear();
    }
}

/// <summary>The common attributes among what the worn pieces give.</summary>
public sealed class SourceGodBonusesPartView : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BgBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Reckoned once at opening, by adding up the worn pieces; this panel doesn't follow later
        // changes of gear. Attributes that come to zero get no row.
        var sum = SpiritPacks.Sum(Instance.Get<SpiritEquipBoxDataView>()!.GetAtttibuteInfo());
        Child<LoopList>("Panel").Show([.. sum.GetPropsListWithoutZero()], static (row, property) =>
        {
            row.Write("AttributeAdd", UtilsItem.GetBeastDebrisPropColorName(property.Key, Local(property.Key)));
            row.Write("attributeValueText", UtilsItem.GetBeastDebrisPropColorName(property.Key, $"+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}"));
        });
    }
}
