using static Vela.Client.CRoleObject.AFMFunction;

namespace Vela.RedPoint;

/// <summary>The bag has what the next level of some elf takes.</summary>
public sealed class MindRPNode : RoleRPNode
{
    /// <summary>By position: whether its small and its great elf can be raised.</summary>
    public Dictionary<int, bool[]> pointDic { get; } = [];
    /// <summary>The elves were looked at anew.</summary>
    public UserDelegate equUserDelegate { get; } = new();

    bool IsOpen => Role?.CheckFuncActivity(AFM_EQUIP_ELF_LOW, showTip: false) == true;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Client.Instance.Get<RoleEquipDataView>()!, role.BagChanges, role.ChangesOf("Level")];

    protected override bool IsRed(CRoleObject role)
    {
        var isRed = false;
        pointDic.Clear();
        if (!IsOpen)
            return false;
        var hasGreat = role.CheckFuncActivity(AFM_EQUIP_ELF_HIGH, showTip: false);
        foreach (var (position, row) in role.equipElfRecordData.GetData())
        {
            var isWorn = UtilsItem.GetEquipInfoByIdx(position) is not null;
            var (low, high) = (isWorn && IsRP(EquipElfConfigData.GetTpl(position, row.lowLevel)?.LowItems), isWorn && hasGreat && IsRP(EquipElfConfigData.GetTpl(position, row.highLevel)?.HighItems));
            pointDic[position] = [low, high];
            isRed |= low || high;
        }
        return isRed;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (IsOpen)
            equUserDelegate.ExecuteCalls([]);
    }

    /// <summary>Whether the bag has all of a cost. The last level has none.</summary>
    public static bool IsRP(string? itemStr) =>
        UtilsItem.ConvertToList("", itemStr, 1, limitJob: true) is { Count: > 0 } cost && cost.TrueForAll(static piece => ObjectManager.mRole?.GetItemCountByItemId(piece.itemInfo?.strID) >= piece.stackNumber);
}
