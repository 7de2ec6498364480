namespace Vela.RedPoint;

/// <summary>The role is strong enough for the next state of training, and has what it takes.</summary>
public sealed class TrainStateBreakRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.BagChanges, role.ChangesOf("BattleAbility"), role.ChangesOf("TrainStateLevel")];

    protected override bool IsRed(CRoleObject role) =>
        TrainStateData.GetTpl(role.trainStateLevel) is { } state && TrainStateData.GetTpl(state.NextlevelID) is not null && role.power >= state.NeedPower && UtilTools.CanPay(state.sNeedItem);
}
