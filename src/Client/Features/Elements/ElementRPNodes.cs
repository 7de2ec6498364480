/*
 * Works out whether a red point should light for something that grows beside the role. The base
 * node looks up the role's element of the type passed to its constructor and is never red without
 * one; the abstract nodes below it answer HasNews for one matter each: feeding, looks, skills or
 * soul stones. The sealed classes at the end bind such a rule to an element type, except the
 * servant's step node, which has its own. Follows lists the data that an answer depends on, so a
 * rule that reads more must add its source there.
 */
using static Vela.Client.ElementType;

namespace Vela.RedPoint;

/// <summary>Has something to tell of what grows beside the role. All of them follow the bag.</summary>
public abstract class ElementRPNode(ElementType type) : RoleRPNode
{
    protected static ElementDataView Elements => Client.Instance.Get<ElementDataView>()!;

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.BagChanges, Elements.ElementDataViewDelegate];

    protected override bool IsRed(CRoleObject role) => role.GetElementByType(type) is { } element && HasNews(element);

    protected abstract bool HasNews(ElementItem element);

    /// <summary>Any at all is enough to look.</summary>
    protected bool HasSomeOf(params IEnumerable<string> costs) => UtilTools.ReadCosts(costs).Any(cost => Role!.GetItemCountByItemId(cost.itemID) > 0);
}

/// <summary>It can be fed.</summary>
public abstract class ElementUpRPNode(ElementType type) : ElementRPNode(type)
{
    /// <summary>
    /// At MaxLevel nothing lights. Below it, one piece of any feeding item is enough, whatever
    /// amount the cost names.
    /// </summary>
    protected override bool HasNews(ElementItem element) => element.ElementLevel < element.MaxLevel && HasSomeOf(element.UpgradeCost);
}

/// <summary>The bag has something that unlocks one of its looks.</summary>
public abstract class ElementSkinRPNode(ElementType type) : ElementRPNode(type)
{
    /// <summary>
    /// Unlocked looks are skipped in HasNews, so the unlock record has to be followed as well as
    /// the bag.
    /// </summary>
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.fashionUnLockRecordData];

    protected override bool HasNews(ElementItem element)
    {
        foreach (var skin in element.ElementSkins)
        {
            if (skin.UnlockCondition != SkinParam.ByItems || Role!.IsFashionUnlock(skin.SkinID))
                continue;
            // A look without a row is logged and passed over, so the looks after it are still
            // checked.
            if (FashionData.GetTpl(skin.SkinID) is not { } look)
                LogHelper.ErrorFormat("Fashion Data is error, skin id : {0}", skin.SkinID);
            else if (HasSomeOf(look.sUnlockItems))
                return true;
        }
        return false;
    }
}

/// <summary>It can learn something, or learn more of it.</summary>
public abstract class ElementSkillRPNode(ElementType type) : ElementRPNode(type)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.passiveSkillRecordData];

    protected override bool HasNews(ElementItem element)
    {
        // The step must be reached and a row for the next level must exist: skill 630001 at level
        // 2 looks for "630001003", and without such a row there is nothing more to learn. Unlike
        // HasSomeOf, CanPay is asked about the whole cost.
        foreach (var id in element.ElementSkills)
            if (element.ElementStep >= element.GetStepBySkillID(id) && Role!.AutoGetSkillInfo(id, 0) is { } skill
                && PassiveSkillData.GetTpl($"{skill.SkillID}{skill.SkillLevel + 1:000}")?.ConsumeItem is { Length: > 0 } cost && UtilTools.CanPay(cost))
                return true;
        return false;
    }
}

/// <summary>The bag has a soul stone that it can take in.</summary>
public abstract class ElementSoulRPNode(ElementType type) : ElementRPNode(type)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), Elements.ElementSoulTableDelegate];

    protected override bool HasNews(ElementItem element)
    {
        // Stones in the bag count only while there is room: with a MaxUseNum of 10 and 10 taken
        // in, more of them light nothing. The id must be a number, since int.Parse throws
        // otherwise.
        foreach (var stone in element.UpgradeSoulCost)
            if (element.ElementStep >= element.GetStepBySoulID(stone) && Role!.GetItemCountByItemId(stone) > 0 && SoulStoneData.GetTpl(int.Parse(stone)) is { } rule
                && element.GetSoulNumByID(stone) < rule.MaxUseNum)
                return true;
        return false;
    }
}

public sealed class MountUpBtnRPNode() : ElementUpRPNode(RIDE_ELEMENT);
public sealed class MountSkinBtnRPNode() : ElementSkinRPNode(RIDE_ELEMENT);
public sealed class MountSkillRPNode() : ElementSkillRPNode(RIDE_ELEMENT);
public sealed class MountSoulRPNode() : ElementSoulRPNode(RIDE_ELEMENT);

public sealed class ServantUpBtnRPNode() : ElementUpRPNode(SERVANT_ELEMENT);
public sealed class ServantSkinBtnRPNode() : ElementSkinRPNode(SERVANT_ELEMENT);
public sealed class ServantSoulRPNode() : ElementSoulRPNode(SERVANT_ELEMENT);

public sealed class SacredgearUpBtnRPNode() : ElementUpRPNode(IMMORTAL_WEAPON_ELEMENT);
public sealed class SacredgearSkillRPNode() : ElementSkillRPNode(IMMORTAL_WEAPON_ELEMENT);
public sealed class SacredgearSoulRPNode() : ElementSoulRPNode(IMMORTAL_WEAPON_ELEMENT);

/// <summary>The bag has old gear, or other things, of which the servant would learn.</summary>
public sealed class ServantStepBtnRPNode() : ElementRPNode(SERVANT_ELEMENT)
{
    /// <summary>
    /// The element's level plays no part, so a servant at its highest level can still be red.
    /// </summary>
    protected override bool HasNews(ElementItem element) =>
        Role!.CheckFuncActivity(CRoleObject.AFMFunction.AFM_SMELT, showTip: false) && Role.GetPackageItemData().GetDevourItems().Count > 0;
}
