/*
 * Shows the piece chosen for recasting, the stones it costs and the properties it was given by
 * chance. The choice lives in the panel's Order, and this view redraws whenever the bag or that
 * order changes. The button sends the piece's id, and the new properties arrive as a changed bag
 * entry, which ShowRecastEquipItem tells from a newly chosen piece by comparing ids. The callback
 * message only ends the pending request.
 */
namespace Vela.Client;

/// <summary>Rolls again what was added to a piece, for stones.</summary>
public sealed class SourceGodRecastPartView : SubPanelLogic
{
    SourceGodPanel godPanel = null!;
    NormalItem? _cell;
    /// <summary>The bag makes a new entry of a piece that changes.</summary>
    PackDataViewSpiritBoxItem? _shown;
    /// <summary>
    /// Begun with the piece's id before a recast is sent, and ended by the callback or on leaving.
    /// </summary>
    OneRequest _request;

    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_Recast"), RecastOnclickBtn);
        BindButton(Child<Button>("Btn_Help"), () => Show("Tips", true));
        BindButton(Child<Button>("Tips"), () => Show("Tips", false));
        BindButton(Child<Button>("Button"), RecastEquipOnclickBtn);
    }

    /// <param name="args">The panel.</param>
    public override void OnOpen(Args? args)
    {
        godPanel = (SourceGodPanel)args![0]!;
        Show("Tips", false);
        Show("34117", false);
        Listeners.Add(MessageHandler.recastCallBack, ShowRecastEffect);
        Follow(ShowRecastEquipItem, Bag, godPanel.Order.Changed);
        ShowRecastEquipItem();
    }

    public override void OnRefresh(Args? args) => ShowRecastEquipItem();

    protected override void OnLeave()
    {
        UIManager.RecycleNormalItem(_cell);
        (_cell, _shown) = (null, null);
        _request.End();
        // Clear drops the materials and stones of the order too, not only the piece to recast.
        godPanel.Order.Clear();
    }

    void ShowRecastEquipItem()
    {
        var piece = godPanel.recastEquipList.FirstOrDefault();
        Show("Empty_text", piece is null);
        Child<Button>("Btn_Recast").interactable = piece is not null;
        // Stones are counted and the button set before the early return below, so a change in
        // stones alone still shows.
        var (owned, need) = (Bag.GetOrderStoneNum(SpiritEquipConfigData.Stone), (piece?.itemInfo as SpiritEquipItemInfo)?.recast ?? 0);
        Child<Button>("Btn_Recast").ShowReady(piece is null || owned >= need ? null : Local("TooFewStones"));
        // Green needs at least one stone, even if the cost is 0. Owning 5 at a cost of 3 gives a
        // green 5/3, owning 2 a red 2/3.
        Write("OrderStoneNameText", piece is null ? owned.ToString() : $"{(owned >= Math.Max(need, 1) ? LabelTool.GreenString(owned.ToString()) : LabelTool.RedString(owned.ToString()))}/{need}");
        if (piece == _shown)
            return;
        // The same id in a different entry means that the piece itself changed, so its rows get
        // the effect. Another id is another choice and gets none. This must be read before _shown
        // is replaced.
        var isRolled = piece?.uniqueId == _shown?.uniqueId;
        _shown = piece;
        UIManager.RecycleNormalItem(_cell);
        _cell = piece is null ? null : UIManager.CreateNormalItem(piece.itemInfo, 1, () => SpiritDebrisTipsPanel.Show(SourceGodOpenType.recastEquip, piece));
        _cell.Alive()?.transform.AttachTo(Child("RecastEquip").transform);
        Write("RecastEquipNameText", UtilsItem.GetColorName(piece?.itemInfo));
        ShowAttribute(piece, isRolled);
    }

    /// <param name="isNew">They have just been rolled.</param>
    void ShowAttribute(PackDataViewSpiritBoxItem? piece, bool isNew)
    {
        // Purple rows come before blue ones, and without a piece the list is empty.
        List<(string Name, string Value, Func<string, string> Paint)> rows = [];
        void Add(string packs, Func<string, string> paint) => rows.AddRange(SpiritPacks.Sum(packs).GetSpiritPropsListWithoutZero()
            .Select(property => (Local(property.Key), $"+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}", paint)));
        Add(piece?.purpleAddPackage ?? "", LabelTool.PurpleString);
        Add(piece?.blueAddPackage ?? "", LabelTool.BlueString);
        Child<LoopList>("ScrollRect").Show(rows, (row, line) =>
        {
            row.Write("AttributeTitleTxt", line.Paint(line.Name));
            row.Write("AttributeNumTxt", line.Paint(line.Value));
            // Turned off first, so that a second roll in a row turns it on anew.
            row.Show("34019", false);
            row.Show("34019", isNew);
        });
        Show("34117", false);
        Show("34117", isNew);
    }

    /// <summary>The place is empty.</summary>
    void RecastEquipOnclickBtn() => godPanel.PointToBag(Bag.BagIsHaveRecastEquip(), Child("RecastEquip"));

    void RecastOnclickBtn()
    {
        // Exactly one piece must be chosen, and no message goes out when Begin refuses.
        if (godPanel.recastEquipList is [var piece] && _request.Begin(piece.uniqueId))
            MessageHandler.RecastEquip(piece.uniqueId);
    }

    /// <summary>What it has become shows with the bag.</summary>
    void ShowRecastEffect(Args? args) => _request.End();
}
