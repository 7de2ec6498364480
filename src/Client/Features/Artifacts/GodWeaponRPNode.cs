/*
 * Decides whether any artifact can be fed from the bag, and remembers which ones. IsRed rebuilds
 * listCanUpgrade from the records and the bag, and Check answers for a single artifact from that
 * list, so its answer is as old as the last IsRed. OnEvaluate then passes the news on to an open
 * ArtifactPanel.
 */
namespace Vela.RedPoint;

/// <summary>An artifact can be fed with something of the bag.</summary>
public sealed class GodWeaponRPNode : RoleRPNode
{
    const string Food = "1074";

    /// <summary>Those that can be fed.</summary>
    readonly List<int> listCanUpgrade = [];

    /// <summary>
    /// Bag changes count only for items whose strID starts with the prefix, such as 107431001; a
    /// change of another item starts no evaluation here.
    /// </summary>
    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [role.godWeaponRecordData, role.BagChangesOf(static item => item.strID.StartsWith(Food, StringComparison.Ordinal))];

    protected override bool IsRed(CRoleObject role)
    {
        listCanUpgrade.Clear();
        foreach (var weapon in TemplateManager.GetTemplateData<GodWeaponConfigData>()?.GetAll() ?? [])
            if (CanFeed(role, weapon))
                listCanUpgrade.Add(weapon.ID);
        return listCanUpgrade.Count > 0;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (UIManager.GetPanelScript<ArtifactPanel>() is { isShowing: true } panel)
            panel.RefreshRedPointState();
    }

    static bool CanFeed(CRoleObject role, GodWeaponConfigTpl weapon)
    {
        // No row counts as locked, so the food for unlocking is looked for.
        var row = role.godWeaponRecordData.GetItem(weapon.ID);
        return !(row is { IsUnlocked: true } && row.Level >= weapon.MaxLevel)
            && weapon.Food(row is { IsUnlocked: true }).Any(food => role.GetItemCountByItemId(food.Item) > 0);
    }

    /// <summary>Whether this artifact can be fed.</summary>
    /// <param name="bChange">Makes it what the badge itself says.</param>
    public bool Check(int weapon, bool bChange = false)
    {
        var canFeed = listCanUpgrade.Contains(weapon);
        if (bChange)
            ShowRed = canFeed;
        return canFeed;
    }
}
