/*
 * Keeps the list of equipment positions, whose rows come from a pool and go back when the display
 * is cleared, and fits it to the open tab. RefreshEquipDisplay fills the list up and has
 * ShowEquipInfo draw the rows; a click on one goes through Select to the rest of the panel.
 * NormalHandleTabEvent detaches the red point callbacks before it attaches those of the new tab
 * and switches the parts of the rows. Positions count from 1, so the row and the icon of a
 * position stand at position - 1.
 */
using Vela.RedPoint;
using static Vela.Client.ItemDefine;

namespace Vela.Client;

public partial class EquipPanel // the positions, and where there is something to do
{
    const int MarkSibling = 1; // over the ground of the row, under all else

    SceneObject equipBaseItem = null!, selectEffObj = null!, _left = null!, _right = null!;
    UIScroll _positions = null!;
    /// <summary>A row for each position from 1; none while the panel is hidden.</summary>
    readonly List<UICommonBind> selfEquipRootList = [];
    readonly NormalItem?[] _icons = new NormalItem?[EQUIPNUM];

    void InitList()
    {
        (equipBaseItem, selectEffObj) = (Child("BaseEquipItem"), Child("SelectEffObj"));
        (_left, _right, _positions) = (Child("Equip_Left"), Child("Equip_Right"), Child<UIScroll>("EquipSR"));
        equipCapitalItem = Child("CapitalBase");
    }

    void RefreshEquipDisplay()
    {
        // Takes only the rows that are missing, so a repeated call adds none and just redraws. If
        // the pool has nothing to give, the list stays shorter, and RowOf returns null for the
        // rest.
        while (selfEquipRootList.Count < EQUIPNUM && PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_EquipBaseItem, equipBaseItem) is { } row)
        {
            row.transform.AttachTo(_positions.content!);
            row.transform.SetAsLastSibling();
            row.SetActive(true);
            selfEquipRootList.Add(row.Get<UICommonBind>()!);
        }
        for (var position = 1; position <= selfEquipRootList.Count; position++)
            ShowEquipInfo(position);
    }

    /// <summary>
    /// ElementAtOrDefault accepts an index out of range, so position 0 or a hidden panel gives null
    /// instead of an exception.
    /// </summary>
    UICommonBind? RowOf(int position) => selfEquipRootList.ElementAtOrDefault(position - 1);

    void ShowEquipInfo(int position)
    {
        if (RowOf(position) is not { } row)
            return;
        // Comes before the test for a piece, so that a row whose piece was taken off loses its
        // icon, too.
        GiveBackIcon(position);
        var piece = UtilsItem.GetEquipInfoByIdx(position);
        row.Show("NorPart", piece is not null);
        row.Show("NoPart", piece is null);
        BindIcon(row.Get<UIImage>("Sprite"), UtilsItem.GetEquipBg(position));
        row.Show("RedPoint", false);
        BindButton(row.Get<Button>("button"), () => Select(position));
        if (piece?.itemInfo is not { } info)
            return;
        if (UIManager.CreateNormalItem(info, 0, () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, piece])) is { } icon)
        {
            icon.transform.AttachTo(row.Get<SceneObject>("EquipPoint")!.transform);
            _icons[position - 1] = icon;
        }
        row.Write("lvValue", $"Lv.{info.iLimitLevel}");
        row.Write("nameValue", UtilsItem.GetColorName(info));
        RefreshLevelAndGems(position);
        ShowMindInfo(position);
    }

    void RefreshLevelAndGems(int position)
    {
        if (RowOf(position) is not { } row)
            return;
        row.Write("strenLv", UtilsItem.GetShowStrenCurLv(position).ToString());
        // Index() counts from 0 and the names in the row from 1: the first gem switches Gem1.
        foreach (var (place, gem) in UtilsItem.GetGemInfoByIdx(position).Index())
            row.Show($"Gem{place + 1}", gem is not null);
    }

    void Select(int position)
    {
        // Rows of empty positions have a button, too; a click there leaves the selection as it is.
        if (UtilsItem.GetEquipInfoByIdx(position) is not { } piece)
            return;
        selectEquipItem = piece;
        SelectEquip();
    }

    void MarkSelected()
    {
        // Hidden first, so that the mark doesn't stay on the former row when the selected position
        // has none.
        selectEffObj.SetActive(false);
        if (RowOf(GetSelectEquipPos()) is not { } row)
            return;
        selectEffObj.transform.AttachTo(row.transform);
        selectEffObj.transform.siblingIndex = MarkSibling;
        selectEffObj.SetActive(true);
    }

    void ScrollToSelected()
    {
        // A scroll position of 1 is the top and 0 the end. If EQUIPNUM were 11, piece 1 would give
        // 1, piece 6 would give 0.5 and piece 11 would give 0; the 1f keeps the division from
        // dropping the fraction.
        if (selectEquipItem is { } piece)
            _positions.verticalNormalizedPosition = 1 - (piece.index - 1) / (EQUIPNUM - 1f);
    }

    void GiveBackIcon(int position)
    {
        if (_icons[position - 1] is { } icon)
            UIManager.RecycleNormalItem(icon);
        _icons[position - 1] = null;
    }

    void ClearEquipDisplay()
    {
        // The mark may hang under a row and would go into the pool with it, so it moves back to
        // the panel first.
        selectEffObj.transform.AttachTo(transform);
        selectEffObj.SetActive(false);
        for (var position = 1; position <= selfEquipRootList.Count; position++)
        {
            GiveBackIcon(position);
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_EquipBaseItem, RowOf(position)!.sceneObject);
        }
        selfEquipRootList.Clear();
    }

    // Each tab has its own view of the list

    void NormalHandleTabEvent(EquipPanelTab tab)
    {
        // Detaches the callbacks of the three tabs that have one, whichever was open: they write
        // to the same points and would overwrite those of the new tab.
        ClearEquipRPs();
        switch (tab)
        {
            case EquipPanelTab.Strengthen:
                Follow(tab, StrenRedCallBack);
                break;
            case EquipPanelTab.GemMount:
                Follow(tab, GemRedCallBack);
                break;
            case EquipPanelTab.Mind:
                ListenToMindPoints(true);
                break;
            case EquipPanelTab.Refine:
                // No callback draws the points for this tab, so those of the tab before are
                // cleared by hand.
                foreach (var row in selfEquipRootList)
                    row.Show("RedPoint", false);
                break;
        }
        _positions.sceneObject.SetActive(tab is not (EquipPanelTab.Refine or EquipPanelTab.Cast));
        _left.SetActive(tab is not (EquipPanelTab.Refine or EquipPanelTab.Forge));
        _right.SetActive(tab is not (EquipPanelTab.Refine or EquipPanelTab.Forge));
        foreach (var row in selfEquipRootList)
        {
            row.Show("LvPart", tab is not (EquipPanelTab.GemMount or EquipPanelTab.Mind));
            row.Show("GemPart", tab == EquipPanelTab.GemMount);
            row.Show("MindPart", tab == EquipPanelTab.Mind);
        }
        RowOf(EQUIPNUM).Alive()?.sceneObject.SetActive(tab != EquipPanelTab.Mind); // a marriage ring has no elves
    }

    // Red points

    static EquipmentRPNode? NodeOf(EquipPanelTab tab) => Instance.Get<RedPointControl>()?.GetRPNode($"{nameof(EquipPanel)}_{(int)tab}_RedPoint") as EquipmentRPNode;

    /// <summary>
    /// Runs the callback once right after attaching it, so the points are right without waiting for
    /// a change. The callbacks passed here ignore their argument, which makes null enough.
    /// </summary>
    static void Follow(EquipPanelTab tab, UserDelegate.OnCallBack show)
    {
        NodeOf(tab)?.equUserDelegate.AppendCalls(show);
        show(null);
    }

    void ClearEquipRPs()
    {
        NodeOf(EquipPanelTab.Strengthen)?.equUserDelegate.RemoveCalls(StrenRedCallBack);
        NodeOf(EquipPanelTab.GemMount)?.equUserDelegate.RemoveCalls(GemRedCallBack);
        ListenToMindPoints(false);
    }

    void StrenRedCallBack(Args? args) => ShowRedPoints(EquipPanelTab.Strengthen, strenOneRP, strenTenRP);
    void GemRedCallBack(Args? args) => ShowRedPoints(EquipPanelTab.GemMount, _gemRedPoint);

    /// <param name="buttons">Those of the buttons for the selected position.</param>
    void ShowRedPoints(EquipPanelTab tab, params ReadOnlySpan<SceneObject> buttons)
    {
        // Without a node, or without an entry for a position, the comparisons with true below fail
        // and the point is hidden.
        var points = NodeOf(tab)?.pointDic;
        for (var position = 1; position <= selfEquipRootList.Count; position++)
            RowOf(position)!.Show("RedPoint", points?.GetValueOrDefault(position) == true);
        foreach (var button in buttons)
            button.SetActive(points?.GetValueOrDefault(GetSelectEquipPos()) == true);
    }
}
