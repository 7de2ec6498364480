/*
 * Works out the red dots of the source god's panels from the bag. Each node names the views it
 * follows and answers IsRed from their present entries, stopping at the first entry that settles
 * it. The first node weighs bag against worn gear, the second looks for equal pieces that can
 * grow.
 */
namespace Vela.RedPoint;

/// <summary>The bag has something better than the source god wears.</summary>
public sealed class SourceGodBagRPNode : RoleRPNode
{
    static SpiritBoxDataView Bag => Client.Instance.Get<SpiritBoxDataView>()!;
    static SpiritEquipBoxDataView Worn => Client.Instance.Get<SpiritEquipBoxDataView>()!;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Bag, Worn];

    protected override bool IsRed(CRoleObject role)
    {
        foreach (var (_, piece) in Bag.selfSpiritBoxDatas)
            if (Worn.IsGain(piece))
                return true;
        return false;
    }
}

/// <summary>Three pieces of the bag are alike, and can become a better one.</summary>
public sealed class SourceGodOrderRPNode : RoleRPNode
{
    const int Together = 3;

    readonly Dictionary<string, int> _counts = [];

    static SpiritBoxDataView Bag => Client.Instance.Get<SpiritBoxDataView>()!;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Bag];

    protected override bool IsRed(CRoleObject role)
    {
        // The dictionary is kept between calls, so old counts must go first. With ids A, B, A, A
        // the third A reaches 3 and ends the loop.
        _counts.Clear();
        foreach (var (_, piece) in Bag.selfSpiritBoxDatas)
            if (SpiritOrder.CanGrow(piece) && (_counts[piece.itemInfo!.strID] = _counts.GetValueOrDefault(piece.itemInfo.strID) + 1) == Together)
                return true;
        return false;
    }
}
