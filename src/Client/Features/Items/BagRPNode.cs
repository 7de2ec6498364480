namespace Vela.RedPoint;

/// <summary>
/// The bag: it is full, or something better than what the role wears lies in it. What the player has seen there doesn't
/// light it again.
/// </summary>
[OfRole]
public sealed class BagRPNode : RoleRPNode
{
    const string Full = "full";

    /// <summary>Each scene has a new tree, but the player is the same.</summary>
    static readonly HashSet<string> Seen = [];

    /// <summary>Why it would be lit: <see cref="Full"/>, and the ids of better pieces.</summary>
    readonly List<string> _reasons = [];

    static PackageDataView Bag => Instance.Get<PackageDataView>()!;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.BagChanges, Instance.Get<RoleEquipDataView>()!, role.ChangesOf("Level")];

    protected override bool IsRed(CRoleObject role)
    {
        _reasons.Clear();
        if (Bag.packageViewProp is { mCapactity: > 0, FreePackBoxCount: < 1 })
            _reasons.Add(Full);
        else
            Seen.Remove(Full);
        foreach (var item in Bag.mPackItems.Values)
            if (item.itemInfo is EquipItemInfo info && UtilsItem.CanWear(info) && UtilsItem.BeatsWorn(info, item.battleAbility))
                _reasons.Add(item.uniqueId);
        return !Seen.IsSupersetOf(_reasons);
    }

    public override void OnConfirm()
    {
        base.OnConfirm();
        OnEvaluate(); // what came just now is on the screen, too
        Seen.UnionWith(_reasons);
        ShowRed = false;
    }
}
