namespace Vela.RedPoint;

/// <summary>A draw of a rune costs nothing.</summary>
public sealed class RuneLuckyDrawTogRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.luckyDrawRecordData];
    protected override bool IsRed(CRoleObject role) => role.luckyDrawRecordData.GetFreeTimes(MessageDefine.LuckyDrawCategory.RUNE_DRAW) > 0;
}
