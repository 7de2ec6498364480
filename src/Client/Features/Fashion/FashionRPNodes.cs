namespace Vela.RedPoint;

/// <summary>A look of this part came while the wardrobe was closed. Who looks at its page there has seen it.</summary>
[OfRole]
public abstract class NewLookRPNode(FashionType part) : RedPointNode
{
    /// <summary>Each scene has a new tree, but the player is the same.</summary>
    static readonly HashSet<FashionType> Unseen = [];

    public override void SetListeners()
    {
        base.SetListeners();
        Listeners.Add(ObjectManager.mRole?.fashionUnLockRecordData, OnFashionUnLockRecordChange);
        ShowRed = Unseen.Contains(part);
    }

    void OnFashionUnLockRecordChange(RecordMode mode, int key, FashionUnLockRecordItem? item)
    {
        if (mode is RecordMode.ADD or RecordMode.UPDATE && item?.type == (int)part && !UIManager.HasPanel<FashionPanel>())
        {
            Unseen.Add(part);
            ShowRed = true;
        }
    }

    public override void OnConfirm()
    {
        base.OnConfirm();
        Unseen.Remove(part);
        ShowRed = false;
    }
}

public sealed class ClothTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_CLOTH);
public sealed class WeaponTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_WEAPON);
public sealed class HairTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_HAIR);
public sealed class WingTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_WING);
public sealed class MountTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_MOUNT);

/// <summary>The bag has all that unlocks a look of this part for the role.</summary>
public abstract class LockedLookRPNode(FashionType part) : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.BagChangesOf(static item => item.IsFashion), role.fashionUnLockRecordData];

    protected override bool IsRed(CRoleObject role) => FashionData.GetSkinsByType((int)part).Exists(look => look.Unlocks is var (item, count) && !role.IsFashionUnlock(look.ID)
        && role.GetItemCountByItemId(item) >= count && CRoleObject.CheckFashionIsSuit(look.SexLimit, look.ClassLimit));
}

public sealed class ClothTogRPNode1() : LockedLookRPNode(FashionType.FASHION_TYPE_CLOTH);
public sealed class WeaponTogRPNode1() : LockedLookRPNode(FashionType.FASHION_TYPE_WEAPON);
public sealed class HairTogRPNode1() : LockedLookRPNode(FashionType.FASHION_TYPE_HAIR);
