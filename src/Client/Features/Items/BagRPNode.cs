namespace Vela.RedPoint;

/// <summary>
/// The bag: it is full, or something better than what the role wears lies in it. What the player has seen there doesn't
/// light it again.
/// </summary>
[OfRole]
public sealed class BagRPNode : RedPointNode
{
    const string Full = "full";

    /// <summary>Each scene has a new tree, but the player is the same.</summary>
    static readonly HashSet<string> Seen = [];

    /// <summary>Why it would be lit: <see cref="Full"/>, and the ids of better pieces.</summary>
    readonly List<string> _reasons = [];
    CRoleObject? _role;

    static PackageDataView Bag => Instance.Get<PackageDataView>()!;
    static RoleEquipDataView Worn => Instance.Get<RoleEquipDataView>()!;

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        _role?.AddPackDataUpdataCallBack(OnBagChange);
        Worn.AddEquipUpdataCallBack(OnEquipChange);
        if (_role is not null)
            BindPropManager.BindProp(_role, "Level", OnLevelChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.RemovePackDataUpdataCallBack(OnBagChange);
        Worn.RemoveEquipUpdataCallBack(OnEquipChange);
        if (_role is not null)
            BindPropManager.UnBindProp(_role, "Level", OnLevelChange);
        _role = null;
    }

    void OnBagChange(UpdataType type, string? slot, string? name) => Evaluate();
    void OnEquipChange(int type, string position) => Evaluate();
    void OnLevelChange(IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        _reasons.Clear();
        if (Bag.packageViewProp is { mCapactity: > 0, FreePackBoxCount: < 1 })
            _reasons.Add(Full);
        else
            Seen.Remove(Full);
        foreach (var item in Bag.mPackItems.Values)
            if (item.itemInfo is EquipItemInfo info && UtilsItem.CanWear(info) && UtilsItem.BeatsWorn(info, item.battleAbility))
                _reasons.Add(item.uniqueId);
        ShowRed = !Seen.IsSupersetOf(_reasons);
    }

    public override void OnConfirm()
    {
        base.OnConfirm();
        OnEvaluate(); // what came just now is on the screen, too
        Seen.UnionWith(_reasons);
        ShowRed = false;
    }
}
