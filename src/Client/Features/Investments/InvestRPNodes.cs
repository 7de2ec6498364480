/*
 * Decides whether the badges of the three investments are red. Each node names the records and
 * role values it follows and turns them into payout states through InvestRules; the shared IsRed
 * looks for one that can be taken or topped up.
 */
namespace Vela.RedPoint;

/// <summary>A payout waits. Whoever hasn't invested isn't pressed.</summary>
public abstract class InvestRPNode : RoleRPNode
{
    protected sealed override bool IsRed(CRoleObject role) => States(role).Any(static state => state is InvestState.CanGet or InvestState.CanFill);

    protected abstract IEnumerable<InvestState> States(CRoleObject role);
}

public sealed class VipPanelMCRPNode : InvestRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.mcInvestmentRecordData, role.ChangesOf("MonthInvestmentDays")];
    /// <summary>
    /// Two days are enough, as OfDay lets a payout be taken only on its own day. On day 1 both 0
    /// and 1 can be due; on day 5 the purchase payout counts as missed and only 5 can be.
    /// </summary>
    protected override IEnumerable<InvestState> States(CRoleObject role) =>
        from day in (int[])[0, role.monthInvestmentDays]
        select InvestRules.OfDay(day, role.monthInvestmentDays, role.mcInvestmentRecordData.HasKey(day));
}

public sealed class VipPanelVipInvestRPNode : InvestRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.vipInvestmentRecordData, role.ChangesOf("VipInvestmentDays")];
    /// <summary>
    /// Asked about today itself, OfDay answers CanGet or HasGet, or Disable while the day is 0.
    /// </summary>
    protected override IEnumerable<InvestState> States(CRoleObject role) =>
        [InvestRules.OfDay(role.vipInvestmentDays, role.vipInvestmentDays, role.vipInvestmentRecordData.HasKey(role.vipInvestmentDays))];
}

public sealed class VipPanelGoldInvestRPNode : InvestRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.goldInvestmentRecordData, role.ChangesOf("Level"), role.ChangesOf("GoldInvestmentLv")];
    /// <summary>
    /// The owned tier is also the one looked at, so tier 0 gives Disable throughout. After a step
    /// up, 100 taken of 150 gives CanFill, and the badge is red again.
    /// </summary>
    protected override IEnumerable<InvestState> States(CRoleObject role) =>
        from step in GoldInvestmentData.All
        select InvestRules.OfLevel(step, role.goldInvestmentLv, role.goldInvestmentLv, role.mLevel, role.goldInvestmentRecordData.GetValue(step.ID).BindGoldNum).State;
}
