/*
 * Lights one of two red points when experience suffices for the next appearance level, depending
 * on whether that level brings an effect.
 */
namespace Vela.RedPoint;

/// <summary>There is enough experience for the next level of the appearance.</summary>
public abstract class AppearanceRPNode(bool unlocks) : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("ActyApprncExp"), role.ChangesOf("ActyApprncLevel")];

    /// <summary>
    /// No table, too little experience or no next level leaves both nodes dark.
    /// </summary>
    protected override bool IsRed(CRoleObject role) =>
        TemplateManager.GetTemplateData<ActvtyApprncMainData>()?.Next(role.AppearanceLevel, role.AppearanceExp) is { } next && next.UnlockConfig != 0 == unlocks;
}

public sealed class AALvUpRPNode() : AppearanceRPNode(unlocks: false);
public sealed class AAUnLockRPNode() : AppearanceRPNode(unlocks: true);
