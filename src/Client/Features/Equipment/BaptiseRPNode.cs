/*
 * Works out which equipment positions can be refined now and is red when there is at least one.
 * Each check fills a set of positions, and GetValue answers from that set, so it is only as fresh
 * as the last check. After an evaluation the equipment panel, if there is one, redraws its items.
 */
namespace Vela.RedPoint;

/// <summary>Some worn piece can be refined: for nothing, or with what the bag has.</summary>
public sealed class BaptiseRPNode : RoleRPNode
{
    /// <summary>The positions where that is so.</summary>
    readonly HashSet<int> dicOpaState = [];

    public bool GetValue(int pos) => dicOpaState.Contains(pos);

    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [role.baptiseRecData, role.ChangesOf("UsedBaptiseFreeNum"), role.BagChanges, Client.Instance.Get<RoleEquipDataView>()!];

    protected override bool IsRed(CRoleObject role)
    {
        var isFree = role.usedBaptiseFreeNum < RefineRules.FreeRolls(GameConfigManager.GetIntVal("BaptiseFreeNum"));
        dicOpaState.Clear();
        // Goes on after the first hit, since the set must hold each such position.
        foreach (var slot in TemplateManager.GetTemplateData<BaptisePosData>()?.GetData() ?? [])
            if (IsWorthIt(role, slot.ID, isFree))
                dicOpaState.Add(slot.ID);
        return dicOpaState.Count > 0;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (UIManager.HasPanel<EquipPanel>())
            UIManager.GetPanelScript<EquipPanel>()!.RefreshAllEquipItems();
    }

    static bool IsWorthIt(CRoleObject role, int pos, bool isFree)
    {
        if (UtilsItem.GetEquipInfoByIdx(pos) is null || !role.baptiseRecData.HasKey(pos))
            return false;
        if (isFree)
            return true;
        // The number of locked slots picks the cost row. Without required items the answer is no;
        // if the first asks for 3, then 3 in the bag will do.
        var locked = role.baptiseRecData.GetValue(pos).GetLockedSlotCount();
        return TemplateManager.GetTemplateData<BaptiseConsumeData>()?.GetTpl(EquipBaptiseType.Normal, locked) is { requireDic: { Count: > 0 } cost }
            && cost.First() is var (item, count) && role.GetItemCountByItemId(item) >= count;
    }
}
