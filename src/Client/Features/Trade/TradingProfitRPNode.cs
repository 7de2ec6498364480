namespace Vela.RedPoint;

/// <summary>Money from sales waits to be collected.</summary>
public sealed class TradingProfitRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("AuctionProfit")];
    protected override bool IsRed(CRoleObject role) => role.ReadInt("AuctionProfit") > 0;
}
