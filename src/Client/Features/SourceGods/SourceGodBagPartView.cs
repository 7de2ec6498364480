/*
 * Fills the right side of the source god's panel with the bag's pieces and stones, without those
 * that the panel's Order already has. ShowBagList runs again when the bag, the worn gear or that
 * Order changes; it stores what is to be seen in spiritBagItemsList, where each cell then finds
 * its thing by index. The Order is shared with the page on the left, so godPanel must be set
 * before anything is drawn. On the order page a tap on a stone leads to MUsePanel, whose part here
 * adds the chosen number to the same Order.
 */
namespace Vela.Client;

/// <summary>Gear that the source god doesn't wear, with an arrow for what is better or worse, and the stones.</summary>
public sealed class SourceGodBagPartView : SubPanelLogic
{
    const int TidyPause = 10;

    SourceGodPanel godPanel = null!;
    ClearUpButton _tidy = null!;
    List<PackDataViewSpiritBoxItem> spiritBagItemsList = [];

    static SpiritBoxDataView spiritBag => Instance.Get<SpiritBoxDataView>()!;
    static SpiritEquipBoxDataView Worn => Instance.Get<SpiritEquipBoxDataView>()!;

    public override void OnInit()
    {
        var settle = Child<Button>("Btn_Settle");
        _tidy = new(settle, Child<Text>("TxtSettle"), Local("ClearUp"), TidyPause, DataViewRecordNameDefine.VIEWPORT_SPIRIT_BOX);
        BindButton(settle, SettleOnclickBtn);
        BindButton(Child<Button>("Btn_OneKeyDecomposition"), OneKeyDecompositionOnclickBtn);
    }

    /// <param name="args">The panel.</param>
    public override void OnOpen(Args? args)
    {
        godPanel = (SourceGodPanel)args![0]!;
        Follow(ShowBagList, spiritBag, Worn, godPanel.Order.Changed);
        _tidy.Show();
        ShowBagList();
    }

    public override void OnRefresh(Args? args) => ShowBagList();

    static void OneKeyDecompositionOnclickBtn() => UIManager.CreatePanel<SpiritDecomposePanel>(true);

    void SettleOnclickBtn()
    {
        // An order that holds pieces is emptied before the bag is tidied; one with stones alone
        // stays as it is.
        if (godPanel.equipItemList.Count > 0)
            godPanel.Order.Clear();
        _tidy.OnClick();
    }

    void ShowBagList()
    {
        var all = godPanel.curType == PageType.Recast ? spiritBag.GetRedAndAbove() : spiritBag.GetAll();
        spiritBagItemsList = [.. all.Where(piece => !godPanel.Order.Has(piece))]; // those lie on the left
        var isEmpty = all.Count == 0 && godPanel.curType != PageType.Recast; // there the page itself says what it takes
        Show("UnOpen", isEmpty);
        // Counts all, not the filtered list, so putting a piece into the order doesn't lower the
        // number.
        Write("Tex_GridNum (1)", $"{all.Count}/{spiritBag.mCapactity}");
        // Free places get cells too: with room for 50 and 12 things listed, 50 cells are drawn and
        // the last 38 are empty. If there are more things than places, each still gets a cell.
        Child<LoopList>("BagScrollRect").Show<NormalItem, int>([.. Enumerable.Range(0, isEmpty ? 0 : Math.Max(spiritBag.mCapactity, spiritBagItemsList.Count))], FreshAllItemsCallBack);
    }

    void FreshAllItemsCallBack(NormalItem cell, int index)
    {
        if (spiritBagItemsList.ElementAtOrDefault(index) is not { } thing)
        {
            cell.Open();
            return;
        }
        cell.Open([new NormalItem.NormalItemParam { itemInfo = thing.itemInfo, btnAction = thing.IsStone ? () => OnClickStone(thing) : () => SpiritDebrisTipsPanel.Show(godPanel.curOpenType, thing, isWorn: false) }]);
        // A stack shows what is left of it. With 5 stones in the order and stacks of 3 and 4,
        // InOrder gives 3 and 2, so the cells show 0 and 2.
        if (thing.IsStone)
            cell.SetItemNumOrLv(0, thing.amount - InOrder(thing), bForce: true);
        else
            cell.SetSpiritCompare(Worn.IsGain(thing), !Worn.IsGain(thing));
    }

    /// <summary>So many of these stones lie on the left: the first stacks go first.</summary>
    int InOrder(PackDataViewSpiritBoxItem stones) => godPanel.curType != PageType.Order ? 0
        : Math.Clamp(godPanel.Order.Stones - spiritBagItemsList.TakeWhile(other => other != stones).Where(static other => other.IsStone).Sum(static other => other.amount), 0, stones.amount);

    void OnClickStone(PackDataViewSpiritBoxItem stone)
    {
        if (godPanel.curType != PageType.Order)
            UIManager.CreatePanel<ItemTipsPanel>(true, [stone.itemInfo]);
        else if (godPanel.Order.StonesLeft > 0)
            UIManager.CreatePanel<MUsePanel>(true, [stone, MUsePanel.ActionType.YuanGod]);
        else
            SourceGodPanel.Tell("8");
    }
}

public partial class MUsePanel // stones for an order
{
    partial void YuanGodMUseItem(PackDataViewBaseItem entry)
    {
        lblSure.text = Local("82");
        usePart.SetActive(true);
        Write("UseName", UtilsItem.GetColorName(entry.itemInfo));
        // Tests for room and takes the number in one step: most is how many more stones fit.
        // Without the panel, or without room, the player is told and this panel closes.
        if (SourceGodPanel.Current.Alive() is { Order.StonesLeft: > 0 and var most })
        {
            Choose(most);
            return;
        }
        SourceGodPanel.Tell("6");
        HideSelf();
    }

    partial void ConfirmYuanGod(int count)
    {
        // The stones are added first; the single argument then makes the panel turn to its order
        // page.
        SourceGodPanel.Current.Alive()?.Order.AddStones(count);
        UIManager.CreatePanel<SourceGodPanel>(true, [PageType.Order]);
    }
}
