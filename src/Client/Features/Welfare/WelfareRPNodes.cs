/*
 * Decides for the gift pages whether their badge is red. Each node names in Follows the sources
 * whose changes matter, and IsRed then works the answer out from the role and the tables. The
 * nodes keep no state of their own and don't depend on each other.
 */
using static Vela.Client.WelfareState;

namespace Vela.RedPoint;

/// <summary>Today isn't signed yet.</summary>
public sealed class WelfarePanelSignRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.signRecData, UtilTools.CorrectionTime];
    /// <summary>
    /// "is var today" always matches and only names the date, so both tests use the same one. A
    /// month without a row for today gives no badge.
    /// </summary>
    protected override bool IsRed(CRoleObject role) => UtilTools.GetLocalDataTime() is var today && !role.signRecData.HasKey(today.Day)
        && TemplateManager.GetTemplateData<signinData>()?.GetCurMonthSignData(today.Year, today.Month)?.Exists(day => day.Day == today.Day) == true;
}

/// <summary>A gift for time waits. The server tells the time as soon as one is due.</summary>
public sealed class WelfarePanelOnlineRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.onlineRecord, role.onlineTimeCallBack];
    /// <summary>
    /// Uses the seconds that the role holds, not the count that the open page runs for itself.
    /// </summary>
    protected override bool IsRed(CRoleObject role) => online_giftData.All.Any(gift => role.GetOnlineState(gift, role.onlineSeconds) == canGetReward);
}

/// <summary>A gift of the day waits.</summary>
public sealed class WelfarePanelDailyRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.freeAwardRecordData];
    /// <summary>
    /// Looks at the records alone, so a gift without one doesn't count.
    /// </summary>
    protected override bool IsRed(CRoleObject role) => role.freeAwardRecordData.GetData().Values.Any(static gift => gift.state == FreeAwardRecordItem.CanTake);
}

/// <summary>The gift for coming back waits.</summary>
public sealed class WelfarePanelRegressRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("ReturnReward")];
    protected override bool IsRed(CRoleObject role) => role.CheckRegressActivity();
}

/// <summary>
/// A gift for a level waits. The level is followed as well as the records, since a gift can fall
/// due without any record changing.
/// </summary>
public sealed class WelfarePanelUpgradeRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.lvGiftRecord, role.ChangesOf("Level")];
    protected override bool IsRed(CRoleObject role) => level_up_giftData.All.Any(gift => role.GetLvGiftState(gift) == canGetReward);
}

/// <summary>
/// A payment of the fund waits. The flag changes with what was taken, the level with what falls
/// due, so both are followed.
/// </summary>
public sealed class WelfarePanelGrowthRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("PlayerFundFlag"), role.ChangesOf("Level")];
    protected override bool IsRed(CRoleObject role) => fund_itemsData.All.Any(row => role.GetFundState(row) == canGetReward);
}
