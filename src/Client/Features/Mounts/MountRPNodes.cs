using Vela.Client;

namespace Vela.RedPoint;

/// <summary>Has something to tell of the mount. All of them follow the bag.</summary>
public abstract class MountRPNode : RedPointNode
{
    protected CRoleObject? Role { get; private set; }
    protected ElementItem? Mount => Role?.GetElementByType(ElementType.RIDE_ELEMENT);
    protected static ElementDataView Elements => Client.Instance.Get<ElementDataView>()!;

    public override void SetListeners()
    {
        base.SetListeners();
        Role = ObjectManager.mRole;
        Role?.AddPackDataUpdataCallBack(OnBagChanged);
        Elements.ElementDataViewDelegate.AppendCalls(OnMountChanged);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Role?.RemovePackDataUpdataCallBack(OnBagChanged);
        Elements.ElementDataViewDelegate.RemoveCalls(OnMountChanged);
        Role = null;
    }

    void OnBagChanged(UpdataType type, string? slot, string? name) => Evaluate();
    void OnMountChanged(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = Mount is { } mount && HasNews(mount);
    }

    protected abstract bool HasNews(ElementItem mount);

    /// <summary>Any at all is enough to look.</summary>
    protected bool HasSomeOf(string costs) => UtilTools.ReadCosts(costs).Any(cost => Role!.GetItemCountByItemId(cost.itemID) > 0);
}

/// <summary>The mount can be fed.</summary>
public sealed class MountUpBtnRPNode : MountRPNode
{
    protected override bool HasNews(ElementItem mount) => mount.ElementLevel < mount.MaxLevel && HasSomeOf(mount.UpgradeCost);
}

/// <summary>The bag has something that unlocks a look of the mount.</summary>
public sealed class MountSkinBtnRPNode : MountRPNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        Role?.fashionUnLockRecordData.RegistCallback(OnLooksChanged);
    }

    public override void UnsetListeners()
    {
        Role?.fashionUnLockRecordData.UnRegistCallback(OnLooksChanged);
        base.UnsetListeners();
    }

    void OnLooksChanged(RecordMode mode, int key, FashionUnLockRecordItem? item) => Evaluate();

    protected override bool HasNews(ElementItem mount)
    {
        foreach (var skin in mount.ElementSkins)
            if (skin.UnlockCondition == SkinParam.ByItems && !Role!.IsFashionUnlock(skin.SkinID) && FashionData.GetTpl(skin.SkinID) is { } look && HasSomeOf(look.sUnlockItems))
                return true;
        return false;
    }
}

/// <summary>The mount can learn something, or learn more of it.</summary>
public sealed class MountSkillRPNode : MountRPNode
{
    protected override bool HasNews(ElementItem mount)
    {
        foreach (var id in mount.ElementSkills)
            if (mount.ElementStep >= mount.GetStepBySkillID(id) && Role!.AutoGetSkillInfo(id, 0) is { } skill
                && PassiveSkillData.GetTpl($"{skill.SkillID}{skill.SkillLevel + 1:000}")?.ConsumeItem is { Length: > 0 } cost && UtilTools.CanPay(cost))
                return true;
        return false;
    }
}

/// <summary>The bag has a soul stone that the mount can take in.</summary>
public sealed class MountSoulRPNode : MountRPNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        Elements.ElementSoulTableDelegate.AppendCalls(OnFed);
    }

    public override void UnsetListeners()
    {
        Elements.ElementSoulTableDelegate.RemoveCalls(OnFed);
        base.UnsetListeners();
    }

    void OnFed(Args? args) => Evaluate();

    protected override bool HasNews(ElementItem mount)
    {
        foreach (var stone in mount.UpgradeSoulCost)
            if (mount.ElementStep >= mount.GetStepBySoulID(stone) && Role!.GetItemCountByItemId(stone) > 0 && SoulStoneData.GetTpl(int.Parse(stone)) is { } rule
                && mount.GetSoulNumByID(stone) < rule.MaxUseNum)
                return true;
        return false;
    }
}
