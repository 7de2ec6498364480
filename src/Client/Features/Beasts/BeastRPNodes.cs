namespace Vela.RedPoint;

/// <summary>The bag has something for a beast that fights or could, or one of them waits with all it needs.</summary>
public sealed class BeastEquipRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [Client.Instance.Get<BeastBoxDataView>()!.Changes, Client.Instance.Get<BeastEquipBoxDataView>()!.Changes, role.beastFightRecordData, role.ChangesOf("ExpendNum")];

    protected override bool IsRed(CRoleObject role)
    {
        foreach (var beast in TemplateManager.GetTemplateData<BeastConfigData>()?.GetAll() ?? [])
            if (BeastRules.IsEligible(beast.ID) && (BeastRules.HasBetter(beast.ID, orAsGood: true) || BeastRules.IsReady(beast.ID)))
                return true;
        return false;
    }
}

/// <summary>Some worn piece can be strengthened, and there is something to feed it.</summary>
public sealed class BeastUpgradeRPNode : RoleRPNode
{
    static BeastBoxDataView Box => Client.Instance.Get<BeastBoxDataView>()!;
    static BeastEquipBoxDataView Worn => Client.Instance.Get<BeastEquipBoxDataView>()!;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Box.Changes, Worn.Changes];

    protected override bool IsRed(CRoleObject role) =>
        Box.GetCount() > 0 && Worn.GetAllBesatEquipItem()?.Exists(static piece => !BeastEquipBoxDataView.IsFull(piece)) == true;
}
