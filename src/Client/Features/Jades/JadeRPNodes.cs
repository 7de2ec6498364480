namespace Vela.RedPoint;

/// <summary>What both badges of the jades do: they follow the bag as far as it has something for them, and tell the open panel.</summary>
public abstract class JadeRPNode : RoleRPNode
{
    /// <summary>Jades of the first tab, and the others.</summary>
    protected List<int> First { get; } = [];
    /// <inheritdoc cref="First"/>
    protected List<int> Others { get; } = [];

    /// <summary>How the numbers of the items begin that it takes.</summary>
    protected abstract string Items { get; }

    protected abstract bool IsReady(CRoleObject role, JadeMainTpl jade);

    /// <summary>Whether it is red for a jade of this type.</summary>
    public bool CheckJade(int id, int type) => ListOf(type).Contains(id);

    /// <summary>Whether it is red for any jade of this type.</summary>
    public bool CheckJadeTog(int type) => ListOf(type).Count > 0;

    List<int> ListOf(int type) => type == JadeMainTpl.Levelled ? First : Others;

    protected override IEnumerable<IChanging?> Follows(CRoleObject role) => [role.BagChangesOf(item => item.strID.StartsWith(Items, StringComparison.Ordinal)), role.onJadeDataViewAdd];

    protected override bool IsRed(CRoleObject role)
    {
        if (TemplateManager.GetTemplateData<JadeMainData>() is { } jades)
        {
            First.Clear();
            Others.Clear();
            foreach (var jade in jades.GetAll())
                if (!CheckJade(jade.ID, jade.Type) && IsReady(role, jade))
                    ListOf(jade.Type).Add(jade.ID);
        }
        return First.Count + Others.Count > 0;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (UIManager.GetPanelScript<JadeBranchiatePanel>() is { isShowing: true } panel)
            panel.OnRedPointChange();
    }

    protected static bool Has(int jade) => Client.Instance.Get<JadeDataView>()!.GetDataViewItem(jade) is not null;
}

/// <summary>A jade was found that the role can take in.</summary>
public sealed class JadeActiveRPNode : JadeRPNode
{
    const int WithSkill = 2;

    public List<int> listCanActive1 => First;
    public List<int> listCanActive2 => Others;

    protected override string Items => "10503";

    protected override bool IsReady(CRoleObject role, JadeMainTpl jade) =>
        jade.Type is JadeMainTpl.Levelled or WithSkill && jade.ConsumeItem.Length > 0 && !Has(jade.ID) && role.CheckJadeActiveItem(jade) is [var has, var needed, _] && has >= needed;
}

/// <summary>One of the role's jades can be raised.</summary>
public sealed class JadeLevelRPNode : JadeRPNode
{
    public List<int> listCanLevelUp1 => First;
    public List<int> listCanLevelUp2 => Others;

    protected override string Items => "10504";

    protected override IEnumerable<IChanging?> Follows(CRoleObject role) => [.. base.Follows(role), role.onJadeDataViewChanged];

    protected override bool IsReady(CRoleObject role, JadeMainTpl jade) =>
        Has(jade.ID) && role.GetJadeLevelTpl(jade.ID, 1) is { sConsumeItem.Length: > 0 } next && UtilTools.CanPay(next.sConsumeItem);
}
