namespace Vela.RedPoint;

/// <summary>Special activities of the festival that the player hasn't looked at yet.</summary>
public sealed class OPARPNode : RoleRPNode
{
    readonly List<int> _ids = [];

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.OnOPAChangeCallback, role.opActivityDoingRecordData];

    public override void SetListeners()
    {
        base.SetListeners();
        Listeners.Add(Role?.OnOPADelCallback, Forget);
    }

    /// <summary>When it comes again, it is new again.</summary>
    static void Forget(Args? args)
    {
        if (args is [OpActivityDoingRecordItem row, ..])
            OPAManager.DelOPARPState(row.ActivityID);
    }

    public bool GetValue(int id) => !OPAManager.CheckClicked(id) && Role?.GetOPAItems((int)OPAPanelType.SplendidActivityPanel).Contains(id) == true;

    /// <summary>The player has looked at it.</summary>
    public void SetValue(int id, bool isNew)
    {
        if (!isNew)
            OPAManager.AddORARPState(id);
        Evaluate();
    }

    protected override bool IsRed(CRoleObject role)
    {
        role.CollectOPAItems(OPAPanelType.SplendidActivityPanel, _ids);
        return _ids.Exists(static id => !OPAManager.CheckClicked(id));
    }
}

/// <summary>In a panel of special activities something can be taken or had.</summary>
public abstract class OPABaseRPNode(OPAPanelType panelType) : RoleRPNode
{
    readonly List<int> _ids = [];
    HashSet<int> dicOpaState = [], _before = [];

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.OnOPAChangeCallback, role.opActivityDoingRecordData];

    public bool GetValue(int id) => dicOpaState.Contains(id);

    protected override bool IsRed(CRoleObject role)
    {
        (dicOpaState, _before) = (_before, dicOpaState);
        dicOpaState.Clear();
        role.CollectOPAItems(panelType, _ids);
        foreach (var id in _ids)
            if (OPAManager.GetOPAData<OPADataBase>(id)?.CheckOPARPState() == true)
                dicOpaState.Add(id);
        return dicOpaState.Count > 0;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (!dicOpaState.SetEquals(_before))
            NotifyPanel();
    }

    /// <summary>The panel shows a badge on the tabs, too.</summary>
    protected virtual void NotifyPanel() => (UIManager.GetPanelScript(panelType.ToString()) as OPATabsPanel)?.RefreshLeftOpaItems();
}

public sealed class OPAOpenServerRPNode() : OPABaseRPNode(OPAPanelType.OpenServerActivityPanel);

/// <summary>Among them are exchanges, which go by money and bag.</summary>
public sealed class OPAActivityRPNode() : OPABaseRPNode(OPAPanelType.SplendidActivityPanel)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.BagChanges, role.moneyData];
}

public sealed class OPADropRPNode() : OPABaseRPNode(OPAPanelType.DropOutActivityPanel)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [.. base.Follows(role), role.BagChanges, role.moneyData];
}

/// <summary>What yesterday brought can't be taken any more.</summary>
public sealed class OPAAccChargeRPNode() : OPABaseRPNode(OPAPanelType.OPAContinuousChargePanel)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [.. base.Follows(role), role.OPAAccuDayChargeRecordData, role.OPAAccuDayRewardRecordData, role.activityRecordData.ActivityDelegate];
}

public sealed class OPARankRPNode() : OPABaseRPNode(OPAPanelType.NormalRankPanel)
{
    /// <summary>Each race has a button of its own.</summary>
    protected override void NotifyPanel() => UIManager.CallPanelFunc<PlayerMainPanel>((panel, _) =>
    {
        foreach (var id in Role?.GetOPAItems((int)OPAPanelType.NormalRankPanel) ?? [])
            ((PlayerMainPanel)panel).RefreshOPARankRP(id, GetValue(id));
    }, null);
}

/// <summary>Gifts for VIPs have changed, and the player hasn't looked at them yet.</summary>
public sealed class VipPanelCycleBuyRPNode : RedPointNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        Listeners.Add(ObjectManager.mRole?.OnOPAChangeCallback, OnOPAchanged);
    }

    void OnOPAchanged(Args? args)
    {
        if (args is [int id] && OPAManager.GetOPAPanelType(id) == OPAPanelType.VipPanel)
            ShowRed = true;
    }

    public override void OnConfirm() => ShowRed = false;
}
