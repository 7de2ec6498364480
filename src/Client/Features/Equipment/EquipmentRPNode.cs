namespace Vela.RedPoint;

/// <summary>A badge for what can be done to worn equipment. It knows the positions, too, for the panel that lists them.</summary>
public abstract class EquipmentRPNode : RedPointNode
{
    CRoleObject? _role;

    /// <summary>Whether there is something to do at a position.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <summary>The positions were looked at anew.</summary>
    public UserDelegate equUserDelegate { get; } = new();

    protected CRoleObject? Role => _role;
    protected static RoleEquipDataView Worn => Client.Instance.Get<RoleEquipDataView>()!;

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        Worn.AddEquipUpdataCallBack(UpdataEquipData);
        _role?.equipRecordData.RegistCallback(UpdataEquipRecordData);
        _role?.AddPackDataUpdataCallBack(UpdateEquipPackData);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Worn.RemoveEquipUpdataCallBack(UpdataEquipData);
        _role?.equipRecordData.UnRegistCallback(UpdataEquipRecordData);
        _role?.RemovePackDataUpdataCallBack(UpdateEquipPackData);
        _role = null;
    }

    void UpdataEquipData(int type, string index) => OnChange();
    void UpdataEquipRecordData(RecordMode mode, int key, EquipRecordItem row) => OnChange();
    void UpdateEquipPackData(UpdataType updataType, string? obj_index, string? name) => OnChange();

    /// <summary>Equipment, what was done to it, or the bag is another one.</summary>
    protected virtual void OnChange() => Evaluate();

    /// <summary>Looks at all worn pieces, if the function is open to the role.</summary>
    protected void LookAtPieces(CRoleObject.AFMFunction function, Func<PackDataViewEquipmentItem, bool> isWorthIt)
    {
        ShowRed = false;
        if (_role?.CheckFuncActivity(function, showTip: false) != true)
            return;
        pointDic.Clear();
        foreach (var (position, piece) in Worn.selfEquipDatas)
            ShowRed |= pointDic[position] = isWorthIt(piece);
        equUserDelegate.ExecuteCalls([]);
    }
}

/// <summary>Some worn piece can be strengthened, and the role has all that it costs.</summary>
public sealed class StrengthRPNode : EquipmentRPNode
{
    CRoleObject? _payer;

    public override void SetListeners()
    {
        base.SetListeners();
        _payer = Role;
        _payer?.moneyData.RegistMoneyCallback(MoneyRecordData.CapitalType.CAPITAL_COPPER, OnMoneyCallback, firstCall: true);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _payer?.moneyData.UnRegistMoneyCallback(MoneyRecordData.CapitalType.CAPITAL_COPPER, OnMoneyCallback);
        _payer = null;
    }

    void OnMoneyCallback(long value) => SetRedState();
    protected override void OnChange() => SetRedState();

    void SetRedState() => LookAtPieces(CRoleObject.AFMFunction.AFM_EQUIP_STRENTH, static piece => UtilsItem.IsCanEquip(piece) && UtilsItem.HasStrengtheningItems(piece));
}

/// <summary>The bag has a gem for a free place, or a better one than is set there.</summary>
public sealed class GemMountRPNode : EquipmentRPNode
{
    /// <summary>Those of the bag that the role can set.</summary>
    readonly List<JewelItemInfo> _gems = [];

    public override void SetListeners()
    {
        base.SetListeners();
        if (Role is { } role)
            BindPropManager.BindProp(role, "Level", OnLevelChange);
    }

    public override void UnsetListeners()
    {
        if (Role is { } role)
            BindPropManager.UnBindProp(role, "Level", OnLevelChange);
        base.UnsetListeners();
    }

    void OnLevelChange(IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        _gems.Clear();
        if (Role is { } role)
            foreach (var item in role.GetCertainKindOfItems((int)ItemInfoType.Jewel).Values)
                if (item.itemInfo is JewelItemInfo gem && gem.iLimitLevel <= role.mLevel)
                    _gems.Add(gem);
        LookAtPieces(CRoleObject.AFMFunction.AFM_JEWEL_INLAY, HasBetterGem);
    }

    bool HasBetterGem(PackDataViewEquipmentItem piece)
    {
        if (_gems.Count == 0 || !UtilsItem.IsOldEnoughForGems(piece.index))
            return false;
        var set = UtilsItem.GetEquipJewel(piece.index) ?? [];
        for (var place = 1; place <= set.Length; place++)
            if (!UtilsItem.IsGemPlaceLocked(set[place - 1])
                && UtilsItem.GetBoxGemInfo(piece.index, place)?.iLevel is var level
                && _gems.Exists(gem => (level is null || level < gem.iLevel)
                    && TemplateManager.GetTemplateData<JewelUsePosData>()?.GetTemplate(gem.iItemType, allowNull: true)?.Fits(piece.index, place) == true))
                return true;
        return false;
    }
}

/// <summary>Stays dark: forging new pieces is left to the player.</summary>
public sealed class CastRPNode : RedPointNode;
