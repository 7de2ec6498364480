namespace Vela.RedPoint;

/// <summary>
/// A badge that speaks of the role: it names what it follows and says when it is red. Within half a second of a change it
/// looks again, once for all that changed.
/// </summary>
public abstract class RoleRPNode : RedPointNode
{
    /// <summary>None before it listens, and after.</summary>
    protected CRoleObject? Role { get; private set; }

    /// <summary>
    /// Signals, tables of the role, <see cref="RoleEquipDataView"/>, and what <see cref="CRoleObject.BagChanges"/> and
    /// <see cref="BindPropManager.ChangesOf"/> bring.
    /// </summary>
    protected virtual IEnumerable<IChanging?> Follows(CRoleObject role) => [];

    protected abstract bool IsRed(CRoleObject role);

    public override void SetListeners()
    {
        base.SetListeners();
        if ((Role = ObjectManager.mRole) is not { } role)
            return;
        foreach (var source in Follows(role))
            Listeners.Add(source, Evaluate);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Role = null;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = Role is { } role && IsRed(role);
    }
}
