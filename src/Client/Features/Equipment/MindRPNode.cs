using static Vela.Client.CRoleObject.AFMFunction;

namespace Vela.RedPoint;

/// <summary>The bag has what the next level of some elf takes.</summary>
public sealed class MindRPNode : RedPointNode
{
    CRoleObject? _role;

    /// <summary>By position: whether its small and its great elf can be raised.</summary>
    public Dictionary<int, bool[]> pointDic { get; } = [];
    /// <summary>The elves were looked at anew.</summary>
    public UserDelegate equUserDelegate { get; } = new();

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        Client.Instance.Get<RoleEquipDataView>()!.AddEquipUpdataCallBack(OnWorn);
        if (_role is not { } role)
            return;
        role.AddPackDataUpdataCallBack(OnBag);
        BindPropManager.BindProp(role, "Level", OnLevel);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Client.Instance.Get<RoleEquipDataView>()!.RemoveEquipUpdataCallBack(OnWorn);
        if (_role is { } role)
        {
            role.RemovePackDataUpdataCallBack(OnBag);
            BindPropManager.UnBindProp(role, "Level", OnLevel);
        }
        _role = null;
    }

    void OnWorn(int type, string index) => Evaluate();
    void OnBag(UpdataType updataType, string? obj_index, string? name) => Evaluate();
    void OnLevel(IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = false;
        pointDic.Clear();
        if (_role is not { } role || !role.CheckFuncActivity(AFM_EQUIP_ELF_LOW, showTip: false))
            return;
        var hasGreat = role.CheckFuncActivity(AFM_EQUIP_ELF_HIGH, showTip: false);
        foreach (var (position, row) in role.equipElfRecordData.GetData())
        {
            var isWorn = UtilsItem.GetEquipInfoByIdx(position) is not null;
            var (low, high) = (isWorn && IsRP(EquipElfConfigData.GetTpl(position, row.lowLevel)?.LowItems), isWorn && hasGreat && IsRP(EquipElfConfigData.GetTpl(position, row.highLevel)?.HighItems));
            pointDic[position] = [low, high];
            ShowRed |= low || high;
        }
        equUserDelegate.ExecuteCalls([]);
    }

    /// <summary>Whether the bag has all of a cost. The last level has none.</summary>
    public static bool IsRP(string? itemStr) =>
        UtilsItem.ConvertToList("", itemStr, 1, limitJob: true) is { Count: > 0 } cost && cost.TrueForAll(static piece => ObjectManager.mRole?.GetItemCountByItemId(piece.itemInfo?.strID) >= piece.stackNumber);
}
