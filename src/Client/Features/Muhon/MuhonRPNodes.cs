namespace Vela.RedPoint;

/// <summary>Speaks of the muhon that the role has.</summary>
public abstract class MuhonRPNode : RoleRPNode
{
    protected static MuhonBagDataView Bag => Client.Instance.Get<MuhonBagDataView>()!;
    protected static MuhonEquipDataView Worn => Client.Instance.Get<MuhonEquipDataView>()!;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Bag.muhonBagDelegate, Worn.muhonEquipDelegate, Worn.Resized];
}

/// <summary>An open place is empty, and the bag has something for it.</summary>
public sealed class MuhonEquipRPNode : MuhonRPNode
{
    protected override bool IsRed(CRoleObject role)
    {
        var excluded = Worn.GetMutexTypes();
        for (var place = 1; place <= Worn.mCapactity; place++)
            if (!Worn.muhonEquipDataViewObjectItems.ContainsKey(place) && MuhonPosConfigData.GetTpl(place) is { } row && Bag.GetPackItemCountByCategory(row.Category, excluded) > 0)
                return true;
        return false;
    }
}

/// <summary>One that is worn can be raised.</summary>
public sealed class MuhonUpgrateRPNode : MuhonRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.moneyData];

    protected override bool IsRed(CRoleObject role)
    {
        foreach (var (_, muhon) in Worn.muhonEquipDataViewObjectItems)
            if (muhon.level < muhon.maxLvel && role.moneyData.MMuhon >= muhon.upCost)
                return true;
        return false;
    }
}
