namespace Vela.RedPoint;

/// <summary>Some worn piece can be refined: for nothing, or with what the bag has.</summary>
public sealed class BaptiseRPNode : RedPointNode
{
    CRoleObject? _role;
    int maxCount;
    bool haveFreeTime;

    /// <summary>The positions where that is so.</summary>
    Dictionary<int, bool> dicOpaState = [];

    public bool GetValue(int pos) => dicOpaState.GetValueOrDefault(pos);
    public void SetRPState(int pos, bool flag) => dicOpaState[pos] = flag;

    public override void SetListeners()
    {
        base.SetListeners();
        (_role, dicOpaState) = (ObjectManager.mRole, []);
        maxCount = RefineRules.FreeRolls(GameConfigManager.GetIntVal("BaptiseFreeNum"));
        if (_role is not { } role)
            return;
        role.baptiseRecData.RegistCallback(OnRefined);
        BindPropManager.BindProp(role, "UsedBaptiseFreeNum", OnFreeTimes, FirstCall: true);
        role.AddPackDataUpdataCallBack(OnBag);
        Client.Instance.Get<RoleEquipDataView>()!.AddEquipUpdataCallBack(OnWorn);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        if (_role is { } role)
        {
            role.baptiseRecData.UnRegistCallback(OnRefined);
            BindPropManager.UnBindProp(role, "UsedBaptiseFreeNum", OnFreeTimes);
            role.RemovePackDataUpdataCallBack(OnBag);
            Client.Instance.Get<RoleEquipDataView>()!.RemoveEquipUpdataCallBack(OnWorn);
        }
        _role = null;
    }

    void OnRefined(RecordMode mode, int pos, BaptiseRecItem row) => Check();
    void OnBag(UpdataType updataType, string? obj_index, string? name) => Check();
    void OnWorn(int type, string index) => Check();

    void OnFreeTimes(IGameSceneObject? role)
    {
        haveFreeTime = _role?.usedBaptiseFreeNum < maxCount;
        Check();
    }

    /// <summary>Has all positions looked at anew, once for all that changes at a time.</summary>
    public void Check() => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        dicOpaState.Clear();
        foreach (var slot in TemplateManager.GetTemplateData<BaptisePosData>()?.GetData() ?? [])
            if (IsWorthIt(slot.ID))
                SetRPState(slot.ID, true);
        ShowRed = dicOpaState.ContainsValue(true);
        if (UIManager.HasPanel<EquipPanel>())
            UIManager.GetPanelScript<EquipPanel>()!.RefreshAllEquipItems();
    }

    bool IsWorthIt(int pos)
    {
        if (_role is not { } role || UtilsItem.GetEquipInfoByIdx(pos) is null || !role.baptiseRecData.HasKey(pos))
            return false;
        if (haveFreeTime)
            return true;
        var locked = role.baptiseRecData.GetValue(pos).GetLockedSlotCount();
        return TemplateManager.GetTemplateData<BaptiseConsumeData>()?.GetTpl(EquipBaptiseType.Normal, locked) is { requireDic: { Count: > 0 } cost }
            && cost.First() is var (item, count) && role.GetItemCountByItemId(item) >= count;
    }
}
