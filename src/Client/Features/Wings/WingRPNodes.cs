/*
 * Decides when two badges for wings are lit: one when the next level or step can be paid, one when
 * the bag holds something for a locked look. IsRed gives the answer, and Follows names the changes
 * it depends on, so a new condition in IsRed needs its source there too.
 */
namespace Vela.RedPoint;

/// <summary>The role has all that the next level or step of its wings takes.</summary>
public sealed class WingUpBtnRPNode : RoleRPNode
{
    /// <summary>
    /// Bag changes of other items are not followed; a new item among the costs must be added here.
    /// </summary>
    static readonly string[] itemArray = ["105070001", "105070002", "105070003", "105070004", "105070005", "105080001"];

    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [role.BagChangesOf(static item => itemArray.Contains(item.strID)), role.moneyData, role.ChangesOf("WingStep"), role.ChangesOf("WingLevel")];

    /// <summary>
    /// Only compares, without the tips of the panel's own check. Empty costs leave the badge dark.
    /// </summary>
    protected override bool IsRed(CRoleObject role) =>
        WingDataViewObjectItem.curWing.Next is { IsLast: false, Costs.Length: > 0 } next && UtilTools.ReadCosts(next.Costs).All(cost => cost.costNum <= (cost.isCapitals
            ? role.moneyData.GetMoneyValueByType(int.Parse(cost.itemID))
            : role.GetItemCountByItemId(cost.itemID)));
}

/// <summary>The bag has something that unlocks a look for the wings.</summary>
public sealed class WingSkinBtnRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.fashionUnLockRecordData, role.WingChanges, role.BagChanges];

    protected override bool IsRed(CRoleObject role)
    {
        var wings = WingDataViewObjectItem.curWing;
        return wings.WingID != 0 && FashionData.GetSkinsByType((int)FashionType.FASHION_TYPE_WING).Exists(look => !wings.isStepSkin(look.ID) && CanUnlock(role, look));
    }

    /// <summary>
    /// One entry is enough: with "A:5,B:1", a single A lights the badge, as only the part before
    /// the colon is read.
    /// </summary>
    static bool CanUnlock(CRoleObject role, FashionTpl look) => look.sUnlockItems.Length > 0 && !role.fashionUnLockRecordData.CheckFashionActive(look.ID)
        && look.sUnlockItems.Split(',').Any(entry => role.GetItemCountByItemId(entry.Split(':')[0]) > 0);
}
