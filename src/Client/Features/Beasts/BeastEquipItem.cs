/*
 * Shows one gear slot of a beast: the worn piece with its level or, when empty, the slot's name in
 * the lowest colour it takes, and a badge when BeastRules.HasBetter says so. The owner has to set
 * slotType before opening, because OnOpen finds the piece by beast and slot.
 */
namespace Vela.Client;

/// <summary>A place for gear of the chosen beast. It opens with the beast's number.</summary>
public sealed class BeastEquipItem : SubPanelLogic
{
    const string LevelFormat = "11";

    Button btn_Item = null!;
    NormalItem? equipItem;
    PackDataViewBeastEquipBoxItem? equip;
    int beastId;

    public BeastSlotType slotType { get; set; }
    /// <summary>There is a piece in it.</summary>
    public bool bActivity => equip is not null;

    public override void OnInit()
    {
        btn_Item = Get<Button>()!;
        BindButton(btn_Item, () => UIManager.CreatePanel<BeastPanel>(true, [BeastPage.Bag, (int)slotType]));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int beast, ..])
            return;
        // A slot is opened again for each newly chosen beast without being closed, so the previous
        // cell is given back first.
        OnLeave();
        (beastId, equip) = (beast, Instance.Get<BeastEquipBoxDataView>()!.GetItem(beast, (int)slotType));
        // Only the badge hangs on the bag. When worn gear changes, the panel opens the slot anew.
        Follow(ShowBadge, Instance.Get<BeastBoxDataView>()!.Changes);
        var lowest = BeastBoxConfigData.GetColor(beast, (int)slotType);
        Write("txt_Pos", equip is null ? LabelTool.Quality(GetString(lowest, StringType.BeastColor) + GetString((int)slotType, StringType.BeastPos), lowest) : "");
        Write("txt_Level", equip is null ? "" : Local(LevelFormat, equip.level));
        if (equip is not null)
        {
            equipItem = UIManager.CreateNormalItem(equip.itemInfo, 0, btnAction: ShowPiece);
            equipItem.Alive()?.transform.AttachTo(Child("root_Item").transform);
        }
        ShowBadge();
    }

    protected override void OnLeave()
    {
        UIManager.RecycleNormalItem(equipItem);
        (equipItem, equip) = (null, null);
    }

    /// <summary>Its tip, and beside it what could take its place.</summary>
    void ShowPiece()
    {
        Instance.Get<ShowTip>()!.ShowItemTip(equip, ShowTip.OpenType.Equip);
        // Acts as a click on the slot itself, which opens the bag page for this slot.
        btn_Item.onClick.Raise();
    }

    void ShowBadge() => Show("redpoint", BeastRules.HasBetter(beastId, (int)slotType));
}
