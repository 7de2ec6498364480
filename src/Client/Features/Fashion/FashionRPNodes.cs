namespace Vela.RedPoint;

/// <summary>A look of this part came while the wardrobe was closed. Who looks at its page there has seen it.</summary>
public abstract class NewLookRPNode(FashionType part) : RedPointNode
{
    FashionUnLockRecordData? _looks;

    public override void SetListeners()
    {
        _looks = ObjectManager.mRole?.fashionUnLockRecordData;
        _looks?.RegistCallback(OnFashionUnLockRecordChange);
    }

    public override void UnsetListeners() => _looks?.UnRegistCallback(OnFashionUnLockRecordChange);

    void OnFashionUnLockRecordChange(RecordMode mode, int key, FashionUnLockRecordItem? item)
    {
        if (mode is RecordMode.ADD or RecordMode.UPDATE && item?.type == (int)part && !UIManager.HasPanel("FashionPanel"))
            ShowRed = true;
    }
}

public sealed class ClothTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_CLOTH);
public sealed class WeaponTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_WEAPON);
public sealed class HairTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_HAIR);
public sealed class WingTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_WING);
public sealed class MountTogRPNode() : NewLookRPNode(FashionType.FASHION_TYPE_MOUNT);

/// <summary>The bag has all that unlocks a look of this part for the role.</summary>
public abstract class LockedLookRPNode(FashionType part) : RedPointNode
{
    CRoleObject? _role;

    public override void SetListeners()
    {
        _role = ObjectManager.mRole;
        _role?.AddPackDataUpdataCallBack(OnPackDataChange);
        _role?.fashionUnLockRecordData.RegistCallback(OnFashionDataChange);
    }

    public override void UnsetListeners()
    {
        _role?.RemovePackDataUpdataCallBack(OnPackDataChange);
        _role?.fashionUnLockRecordData.UnRegistCallback(OnFashionDataChange);
    }

    /// <summary>Of what has just left the bag nobody knows any more what it was, so whatever leaves counts.</summary>
    void OnPackDataChange(UpdataType updateType, string? obj_index, string? name)
    {
        if (updateType == UpdataType.REMOVE || _role?.GetItemByIndex(UtilTools.IntParse(obj_index)) is { itemInfo.IsFashion: true })
            Evaluate();
    }

    void OnFashionDataChange(RecordMode mode, int itemKey, FashionUnLockRecordItem? itemData) => Evaluate();

    public override void OnEvaluate() => ShowRed = _role is not null && FashionData.GetSkinsByType((int)part).Exists(CanUnlock);

    bool CanUnlock(FashionTpl look) => look.Unlocks is var (item, count) && !_role!.IsFashionUnlock(look.ID)
        && _role.GetItemCountByItemId(item) >= count && CRoleObject.CheckFashionIsSuit(look.SexLimit, look.ClassLimit);
}

public sealed class ClothTogRPNode1() : LockedLookRPNode(FashionType.FASHION_TYPE_CLOTH);
public sealed class WeaponTogRPNode1() : LockedLookRPNode(FashionType.FASHION_TYPE_WEAPON);
public sealed class HairTogRPNode1() : LockedLookRPNode(FashionType.FASHION_TYPE_HAIR);
