namespace Vela.RedPoint;

/// <summary>A badge for what can be done to worn equipment. It knows the positions, too, for the panel that lists them.</summary>
public abstract class EquipmentRPNode(CRoleObject.AFMFunction function) : RoleRPNode
{
    /// <summary>Whether there is something to do at a position.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <summary>The positions were looked at anew.</summary>
    public UserDelegate equUserDelegate { get; } = new();

    static RoleEquipDataView Worn => Client.Instance.Get<RoleEquipDataView>()!;
    bool IsOpen => Role?.CheckFuncActivity(function, showTip: false) == true;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Worn, role.equipRecordData, role.BagChanges];

    protected override bool IsRed(CRoleObject role)
    {
        if (!IsOpen)
            return false;
        pointDic.Clear();
        foreach (var (position, piece) in Worn.selfEquipDatas)
            pointDic[position] = IsWorthIt(piece);
        return pointDic.ContainsValue(true);
    }

    protected abstract bool IsWorthIt(PackDataViewEquipmentItem piece);

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (IsOpen)
            equUserDelegate.ExecuteCalls([]);
    }
}

/// <summary>Some worn piece can be strengthened, and the role has all that it costs.</summary>
public sealed class StrengthRPNode() : EquipmentRPNode(CRoleObject.AFMFunction.AFM_EQUIP_STRENTH)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.moneyData.ChangesOf(MoneyRecordData.CapitalType.CAPITAL_COPPER)];

    /// <summary>At once: the player strengthens one step after the other.</summary>
    public override void Evaluate() => OnEvaluate();

    protected override bool IsWorthIt(PackDataViewEquipmentItem piece) => UtilsItem.IsCanEquip(piece) && UtilsItem.HasStrengtheningItems(piece);
}

/// <summary>The bag has a gem for a free place, or a better one than is set there.</summary>
public sealed class GemMountRPNode() : EquipmentRPNode(CRoleObject.AFMFunction.AFM_JEWEL_INLAY)
{
    /// <summary>Those of the bag that the role can set.</summary>
    readonly List<JewelItemInfo> _gems = [];

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.ChangesOf("Level")];

    protected override bool IsRed(CRoleObject role)
    {
        _gems.Clear();
        foreach (var item in role.GetCertainKindOfItems((int)ItemInfoType.Jewel).Values)
            if (item.itemInfo is JewelItemInfo gem && gem.iLimitLevel <= role.mLevel)
                _gems.Add(gem);
        return base.IsRed(role);
    }

    protected override bool IsWorthIt(PackDataViewEquipmentItem piece)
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
