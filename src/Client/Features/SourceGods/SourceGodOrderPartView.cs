/*
 * Lets the player put pieces and stones together into a better piece, and shows what may come of
 * it. The choice lives in the panel's Order, shared with the bag on the right; each change of it
 * or of the bag draws this page anew. A press on the button sends the pieces' ids and the number
 * of stones through MessageHandler, and the answer comes back through orderCallBack to
 * OrderChange. That empties the Order and keeps the new piece's id in _made until ShowMade finds
 * the piece in the bag and shows it as an award.
 */
namespace Vela.Client;

/// <summary>Three pieces that are alike, with stones for better chances, become a better one.</summary>
public sealed class SourceGodOrderPartView : SubPanelLogic
{
    readonly List<NormalItem> _cells = [];
    SourceGodPanel godPanel = null!;
    /// <summary>
    /// Used without ever being assigned, so it is a struct that Begin and End change in place; were
    /// the field readonly, they would work on a copy.
    /// </summary>
    OneRequest _request;
    /// <summary>What an order has made, until it is in the bag.</summary>
    string _made = "";

    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;
    SpiritOrder Order => godPanel.Order;
    /// <summary>The most stones that go in.</summary>
    public int orderStoneExpendTotleNum => Order.MostStones;

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_Order"), OrderOnclickBtn);
        BindButton(Child<Button>("Btn_Help"), () => Show("Tips", true));
        BindButton(Child<Button>("Tips"), () => Show("Tips", false));
        var i = 1;
        foreach (var name in (string[])["BtnOne", "BtnTwo", "BtnThree"])
        {
            // Declared inside the loop, so each button keeps its own place: BtnTwo points to
            // EquipOrder2.
            var place = Child($"EquipOrder{i++}");
            BindButton(Child<Button>(name), () => godPanel.PointToBag(Bag.BagIsHaveEquip(), place));
        }
        BindButton(Child<Button>("BtnFour"), () => godPanel.PointToBag(Bag.BagIsHaveOrderStone(), Child("EquipOrder4")));
    }

    /// <param name="args">The panel.</param>
    public override void OnOpen(Args? args)
    {
        godPanel = (SourceGodPanel)args![0]!;
        Show("Tips", false);
        Show("34125", false);
        Listeners.Add(MessageHandler.orderCallBack, OrderChange);
        Follow(Draw, Bag, Order.Changed);
        // The answer may come before the piece is in the bag, so each change of the bag looks for
        // it again.
        Follow(ShowMade, Bag);
        Draw();
    }

    public override void OnRefresh(Args? args) => Draw();

    /// <summary>
    /// Ends the open request and forgets the awaited piece too, so that nothing of this order lives
    /// on when the page is opened again.
    /// </summary>
    protected override void OnLeave()
    {
        GiveBack();
        _request.End();
        _made = "";
        Order.Clear();
    }

    void GiveBack()
    {
        foreach (var cell in _cells)
            UIManager.RecycleNormalItem(cell);
        _cells.Clear();
    }

    void Draw()
    {
        GiveBack();
        ShowEquipItemList();
        ShowOrderStone();
        ShowProbability();
    }

    void ShowEquipItemList()
    {
        // The index counts from 0 and the places from 1: the first piece lies in EquipOrder1.
        foreach (var (i, piece) in godPanel.equipItemList.Index())
            Put($"EquipOrder{i + 1}", piece.itemInfo!.strID, () => SpiritDebrisTipsPanel.Show(SourceGodOpenType.orderMaterial, piece, isWorn: false));
    }

    /// <summary>A tap takes one out.</summary>
    void ShowOrderStone()
    {
        if (godPanel.useOrderStoneNum > 0)
            Put("EquipOrder4", SpiritEquipConfigData.Stone, () => Order.AddStones(-1))?.SetItemNumOrLv(orderStoneExpendTotleNum, godPanel.useOrderStoneNum, bForce: true);
    }

    /// <summary>What may come of it. The chances show once all pieces are there.</summary>
    void ShowProbability()
    {
        // Up to two results are shown, and a side without a colour is hidden. While pieces are
        // missing the colours are named with 0%, and chances isn't read. A colour is a number
        // written as text: it is the key of its name and, parsed, picks the sample piece for the
        // slot of the first material.
        var (materials, colors, chances) = (godPanel.equipItemList, Order.Colors, Order.Chances);
        var isWhole = materials.Count == SpiritOrder.Pieces;
        Show("ProbabilityBg", materials.Count > 0);
        ShowResult(0, "LeftColor", "LeftColorText", "Img_get");
        ShowResult(1, "RightColor", "RightColorText", "Img_get(1)");
        Child<Button>("Btn_Order").ShowReady(isWhole ? null : Local("PiecesMissing", SpiritOrder.Pieces - materials.Count));

        void ShowResult(int which, string name, string chance, string place)
        {
            var isThere = which < colors.Count;
            Show(place, isThere);
            Write(name, isThere ? GetString(colors[which], StringType.SpiritEquipprobability) : "");
            Write(chance, !isThere ? "" : isWhole ? $"{chances[which]}%" : "0%");
            if (isThere && isWhole && TemplateManager.GetTemplateData<SpiritEquipConfigData>()?.GetStrId(materials[0].slotType, int.Parse(colors[which])) is { } piece)
                Put(place, piece, null);
        }
    }

    NormalItem? Put(string place, string item, Action? action)
    {
        // With an action the cell bears its name and a tap runs the action; without one it has no
        // name and offers the tip instead. Cells made here go into _cells, which is how GiveBack
        // finds them.
        var info = UtilsItem.GetItemInfo(item, 0);
        if (UIManager.CreateNormalItem(info, 1, action, name: action is null ? "" : UtilsItem.GetColorName(info), tip: action is null) is not { } cell)
            return null;
        cell.transform.AttachTo(Child(place).transform);
        _cells.Add(cell);
        return cell;
    }

    void OrderOnclickBtn()
    {
        var materials = godPanel.equipItemList;
        if (materials.Count < SpiritOrder.Pieces)
        {
            SourceGodPanel.Tell("1");
            return;
        }
        // The joined ids stand for this order. If Begin refuses, nothing is sent; OrderChange or
        // leaving the page ends the request.
        if (!_request.Begin(string.Join(',', materials.Select(static piece => piece.uniqueId))))
            return;
        var list = ValueList.Get();
        foreach (var piece in materials)
            list.AddString(piece.uniqueId);
        MessageHandler.OrderYuanGodEquip(godPanel.useOrderStoneNum, list);
        // The list is ours to give back, and only after the message has been sent with it.
        list.Release();
    }

    void OrderChange(Args? args)
    {
        if (args is not [string made])
            return;
        _request.End();
        Order.Clear();
        // Off and on again, so that the effect starts anew even if it is still showing from the
        // order before.
        Show("34125", false);
        Show("34125", true);
        _made = made;
        ShowMade();
    }

    void ShowMade()
    {
        // If the piece isn't there yet, _made stays and the next change of the bag tries again.
        if (Bag.GetAttributeInfo(_made)?.itemInfo is not { } info)
            return;
        // Cleared before the award is shown, so that later changes of the bag don't show the same
        // piece twice.
        _made = "";
        RewardPanel.ShowAward(false, "", [new PackDataViewBaseItem { itemInfo = info, stackNumber = 1 }]);
    }
}
