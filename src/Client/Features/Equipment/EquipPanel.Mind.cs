/*
 * Shows the small and the great elf of the selected piece, what they give and what the next level
 * costs, and asks the server to raise the chosen one. SelectedMindPart draws a position as a
 * whole: RefreshSingleMind for both elves, then SelectSingleMind for the chosen one. The choice
 * lives in bMindLow, which the cost, the level up and the red points read, so it has to be set
 * before they are drawn. OnMindChange repeats what is needed when a row of the server changes.
 * Item cells stay in mindNorItem until GiveBackMindCell returns them.
 */
using Vela.RedPoint;
using static Vela.Client.CRoleObject;

namespace Vela.Client;

public partial class EquipPanel // the two elves of a worn piece, a small and a great one, and what raises them
{
    const int Own = 0, FirstCost = 3, SecondCost = 4; // places among the cells

    UICommonBind mindPart = null!, lowPart = null!, highPart = null!;
    /// <summary>The small one is chosen.</summary>
    bool bMindLow = true;
    NormalItem?[] mindNorItem = new NormalItem?[5];

    static EquipElfRecordData? Elves => ObjectManager.mRole?.equipElfRecordData;
    static MindRPNode? MindNode => Instance.Get<RedPointControl>()?.GetRPNode("EquipPanel_3_RedPoint") as MindRPNode;

    UICommonBind PartOf(bool bLow) => bLow ? lowPart : highPart;
    int MindLevel(bool bLow) => Elves?.LevelOf(GetSelectEquipPos(), bLow) ?? 0;

    /// <summary>What the chosen elf has come to; none without a row of the server.</summary>
    EquipElfConfigTpl? GetMindTpl() => Elves?.HasKey(GetSelectEquipPos()) == true ? EquipElfConfigData.GetTpl(GetSelectEquipPos(), MindLevel(bMindLow)) : null;

    partial void InitMindPart()
    {
        mindPart = Child<UICommonBind>("MindPart");
        (lowPart, highPart) = (mindPart.Get<UICommonBind>("lowPoint")!, mindPart.Get<UICommonBind>("highPoint")!);
        BindButton(mindPart.Get<Button>("Btn_up"), LevelUpMind);
        BindButton(mindPart.Get<Button>("Btn_total"), () =>
        {
            ClearMindTotalProp();
            ShowMindTotalProp();
        });
        BindButton(mindPart.Get<Button>("TotalTip"), () => mindPart.Show("TotalTip", false), ButtonAniType.none);
        BindButton(mindPart.Get<Button>("BtnHelp"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["MindHelp"]));
    }

    partial void OpenMindPart()
    {
        mindNorItem = new NormalItem?[5];
        Listeners.Add(Elves, OnMindChange);
    }

    partial void HideMindPart()
    {
        for (var i = 0; i < mindNorItem.Length; i++)
            GiveBackMindCell(i);
        ClearNextPropItems();
        ClearUpPropItems();
        ClearCurPropItems();
        ClearMindTotalProp();
        mindPart.Show("TotalTip", false);
    }

    void GiveBackMindCell(int place)
    {
        if (mindNorItem[place] is { } cell)
            UIManager.RecycleNormalItem(cell);
        mindNorItem[place] = null;
    }

    /// <summary>
    /// Gives the former cell back first, so that a place holds one at most and redrawing leaves
    /// none behind.
    /// </summary>
    void ShowMindCell(int place, ItemInfo? info, SceneObject parent, bool tip)
    {
        GiveBackMindCell(place);
        mindNorItem[place] = UIManager.CreateNormalItem(info, 0, tip: tip);
        mindNorItem[place].Alive()?.transform.AttachTo(parent.transform);
    }

    // One piece, and its chosen elf

    partial void SelectedMindPart()
    {
        if (selectEquipItem?.index == ItemDefine.EQUIPNUM) // a marriage ring has no elves
        {
            // Moves on to a worn piece that can have elves. If the piece found is the ring itself,
            // the pattern fails, the selection becomes null and NonePart is shown below.
            selectEquipItem = UtilsItem.GetNotNullEquipInfo() is { index: < ItemDefine.EQUIPNUM } first ? first : null;
            MarkSelected();
        }
        // Takes both a worn piece and a row of the server; a piece whose row hasn't come yet shows
        // NonePart until OnMindChange brings it.
        var isThere = selectEquipItem?.itemInfo is EquipItemInfo && Elves?.HasKey(GetSelectEquipPos()) == true;
        mindPart.Show("NorPart", isThere);
        mindPart.Show("NonePart", !isThere);
        if (!isThere || selectEquipItem?.itemInfo is not EquipItemInfo info)
            return;
        BindIcon(mindPart.Get<UIImage>("PartName"), UtilsItem.GetEquipBg(GetSelectEquipPos()));
        ShowMindCell(Own, info, mindPart.Get<SceneObject>("Img_equip")!, tip: false);
        ShowMindTotalFight();
        foreach (var bLow in (bool[])[true, false])
            RefreshSingleMind(GetSelectEquipPos(), MindLevel(bLow), PartOf(bLow));
        SelectSingleMind(GetMindTpl(), PartOf(bMindLow));
        MindRedCallBack(null);
    }

    void ShowMindTotalFight() => mindPart.Write("TotalFight", GetMindTotalFight().ToString());

    void RefreshSingleMind(int pos, int lv, UICommonBind comBind)
    {
        const string level = "49";
        if (EquipElfConfigData.GetTpl(pos, lv) is not { } tpl)
            return;
        var bLow = comBind == lowPart;
        BindIcon(comBind.Get<UIImage>("Img_icon"), tpl.Picture(bLow));
        // The closure keeps the template of the level drawn here. After a change of level this
        // method has to run again, or a click would show the cost of the old one.
        BindButton(comBind.Get<Button>("Button"), () =>
        {
            // Only the great elf depends on this function being open; if it isn't, the tip says so
            // and the choice stays with the elf chosen before.
            if (!bLow && ObjectManager.mRole?.CheckFuncActivity(AFMFunction.AFM_EQUIP_ELF_HIGH, showTip: true) != true)
                return;
            SelectSingleMind(tpl, comBind);
            MindRedCallBack(null);
        });
        comBind.Write("Tex_lv", Local(level, lv));
        comBind.Write("Text", GetMindPropsStr(tpl.Pack(bLow), lv));
    }

    static string GetMindPropsStr(int propId, int level) =>
        string.Join('\n', UtilsItem.GetStrenMindPack(propId).Select(prop => $"{MindRules.PropColor(level, Local(prop.Key))} +{UtilsProp.GetPorpValueStr(prop.Key, prop.Value)}"));

    void SelectSingleMind(EquipElfConfigTpl? tpl, UICommonBind comBind)
    {
        if (tpl is null)
            return;
        // Has to come before the two calls at the end: CostOf reads this field to take the items
        // of the small or the great elf.
        bMindLow = comBind == lowPart;
        mindPart.Show("LowEff", bMindLow);
        mindPart.Show("HighEff", !bMindLow);
        RefreshMindCost(tpl, comBind);
        ShowMindActivePropInfo();
    }

    // What the next level takes

    List<PackDataViewBaseItem> CostOf(EquipElfConfigTpl tpl) => UtilsItem.ConvertToList("", tpl.Items(bMindLow), 1, limitJob: true);

    /// <summary>
    /// Draws the cost again with the counts held now; the choice and the levels stay as they are.
    /// </summary>
    partial void RefreshMindCost()
    {
        if (GetMindTpl() is { } tpl)
            RefreshMindCost(tpl, PartOf(bMindLow));
    }

    void RefreshMindCost(EquipElfConfigTpl tpl, UICommonBind comBind)
    {
        var frame = mindPart.Get<SceneObject>("Img_check")!;
        frame.transform.AttachTo(comBind.transform);
        // As the first child of the chosen part the frame is drawn behind its other children.
        frame.transform.SetAsFirstSibling();
        // The number of items decides the view: two fill both cells, one leaves the second locked,
        // and none means that the elf is fully grown, which the button then gives as its reason.
        var cost = CostOf(tpl);
        mindPart.Show("Img_secend", cost.Count > 0);
        mindPart.Show("Img_maxSecend", cost.Count == 0);
        mindPart.Show("NextTitle", cost.Count > 0);
        mindPart.Show("LastTitle", cost.Count == 0);
        mindPart.Show("34097", cost.Count > 1);
        mindPart.Get<Button>("Btn_up")!.ShowReady(cost.Count > 0 ? null : Local("FullyGrown"));
        // Takes back the effect that SelectSingleMind switched on just before, as nothing is left
        // to raise.
        if (cost.Count == 0)
        {
            mindPart.Show("LowEff", false);
            mindPart.Show("HighEff", false);
        }
        RefreshSingleMindCost(cost.ElementAtOrDefault(0), mindPart.Get<UICommonBind>("Img_general")!, FirstCost);
        RefreshSingleMindCost(cost.ElementAtOrDefault(1), mindPart.Get<UICommonBind>("Img_special")!, SecondCost);
    }

    void RefreshSingleMindCost(PackDataViewBaseItem? costItem, UICommonBind comBind, int place)
    {
        comBind.Show("Img_lock", costItem is null);
        comBind.Show("Tex_number", costItem is not null);
        if (costItem is null)
        {
            // Locks the cell and removes the item of an elf or level that needed one here.
            GiveBackMindCell(place);
            return;
        }
        ShowMindCell(place, costItem.itemInfo, comBind.Get<SceneObject>("Img_icon")!, tip: true);
        comBind.Write("Tex_number", UtilTools.BuildConsumeString(ObjectManager.mRole?.GetItemCountByItemId(costItem.itemInfo?.strID) ?? 0, costItem.stackNumber));
    }

    void LevelUpMind()
    {
        if (ObjectManager.mRole is not { } role || GetMindTpl() is not { } tpl)
            return;
        // Every item is checked before anything is sent; the first that is short ends the click,
        // with a jump for that item. Level and cost are read at the click, not from what was
        // drawn.
        foreach (var piece in CostOf(tpl))
            if (!role.HaveEnoughItem(piece.itemInfo!.strID, piece.stackNumber, jumpTo: true))
                return;
        // The server numbers the elves: 1 for the small one, 2 for the great one.
        MessageHandler.OnLogicLevelUpMind(GetSelectEquipPos(), bMindLow ? 1 : 2);
    }

    // Changes

    void OnMindChange(RecordMode mode, int itemKey, EquipElfRecordItem item)
    {
        if (mode is not (RecordMode.ADD or RecordMode.UPDATE))
            return;
        // The row in the list is brought up to date for any position and tab; the larger view
        // below follows only if it shows this very position.
        ShowMindInfo(itemKey);
        if (itemKey != GetSelectEquipPos() || curEquipTab != ItemDefine.EquipPanelTab.Mind)
            return;
        // With NonePart showing, this row is the first for the position, so the view has to be
        // built as a whole and not just refreshed.
        if (mindPart.Get<SceneObject>("NonePart")!.activeSelf)
        {
            SelectedMindPart();
            return;
        }
        foreach (var bLow in (bool[])[true, false])
            RefreshSingleMind(itemKey, MindLevel(bLow), PartOf(bLow)); // by now the other one may be chosen
        SelectSingleMind(GetMindTpl(), PartOf(bMindLow));
        ShowMindTotalFight();
    }

    partial void ShowMindInfo(int position)
    {
        if (RowOf(position) is not { } row || Elves is not { } elves || !elves.HasKey(position))
            return;
        // The names make up the keys of the row: "Low" leads to LowLabel and LowNor, "High" to
        // HighLabel and HighNor.
        foreach (var (bLow, name) in ((bool, string)[])[(true, "Low"), (false, "High")])
        {
            var level = elves.LevelOf(position, bLow);
            row.Write(name + "Label", $"LV{level}");
            if (EquipElfConfigData.GetTpl(position, level) is { } tpl)
                BindIcon(row.Get<UIImage>(name + "Nor"), tpl.Picture(bLow));
        }
    }

    // Red points

    partial void ListenToMindPoints(bool listens)
    {
        // Removing first serves both cases: it is all that false asks for, and with true it keeps
        // a repeated call from attaching the callback twice.
        MindNode?.equUserDelegate.RemoveCalls(MindRedCallBack);
        if (!listens)
            return;
        MindNode?.equUserDelegate.AppendCalls(MindRedCallBack);
        MindRedCallBack(null);
    }

    void MindRedCallBack(Args? args)
    {
        var points = MindNode?.pointDic;
        // An entry holds two flags, the small elf first, and either one lights the row. With
        // [false, true] the row and SecondRP light up, but the RedPoint of the part only while the
        // great elf is chosen. A missing entry matches no pattern and counts as two times false.
        for (var position = 1; position <= selfEquipRootList.Count; position++)
            RowOf(position)!.Show("RedPoint", points?.GetValueOrDefault(position) is [true, _] or [_, true]);
        var (low, high) = points?.GetValueOrDefault(GetSelectEquipPos()) is [var first, var second] ? (first, second) : (false, false);
        mindPart.Show("RedPoint", bMindLow ? low : high);
        mindPart.Show("FirstRP", low);
        mindPart.Show("SecondRP", high);
    }
}
