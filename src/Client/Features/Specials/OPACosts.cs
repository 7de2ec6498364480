namespace Vela.Client;

/// <summary>What something costs: money by its names, as in "CapitalCopper:500", and things. It is read once, as badges ask whenever the role's money or bag changes.</summary>
public sealed class OPACosts(string capitals, string items)
{
    /// <param name="Item">Empty for money.</param>
    public readonly record struct Cost(MoneyRecordData.CapitalType Money, string Item, int Amount)
    {
        public long Owned => ObjectManager.mRole is not { } role ? 0 : Item.Length > 0 ? role.GetItemCountByItemId(Item) : role.moneyData.GetMoneyValueByType((int)Money);
    }

    public Cost[] All { get; } =
    [
        .. TemplateUtilTools.FormatKeyNumber(capitals.Replace(";", ""), [','], [':']).Select(static cost => new Cost(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(cost.Key)), "", cost.Value)),
        .. TemplateUtilTools.FormatKeyNumber(items.Replace(";", ""), [','], [':']).Select(static cost => new Cost(default, cost.Key, cost.Value)),
    ];

    /// <summary>Whether the role has all of it. Badges may ask at any time: nobody is told.</summary>
    public bool CanPay => Array.TrueForAll(All, static cost => cost.Owned >= cost.Amount);

    /// <summary>How many times the role can pay it.</summary>
    public long Times => All.Where(static cost => cost.Amount > 0).Select(static cost => cost.Owned / cost.Amount).DefaultIfEmpty(int.MaxValue).Min();

    /// <summary>The same as <see cref="CanPay"/>, but the player hears what is missing, and where it comes from.</summary>
    public bool Demand(CRoleObject role) => Array.TrueForAll(All, cost => cost.Item.Length > 0
        ? role.HaveEnoughItem(cost.Item, cost.Amount, jumpTo: true)
        : role.HaveEnoughMoney(cost.Money, cost.Amount, jumpTo: true, completeCallBack: null, showTip: true));
}
