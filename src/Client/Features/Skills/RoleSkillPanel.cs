namespace Vela.Client;

/// <summary>
/// The role's skills: a tab to lay active ones on the buttons of the main screen, one to read about passive ones, and one to raise
/// those. Opened with a <see cref="RoleSkillTog"/> it begins there.
/// </summary>
public sealed class RoleSkillPanel : PanelLogic
{
    public enum RoleSkillTog { None, Active, Passive, Upgrade }

    readonly Dictionary<RoleSkillTog, SkillView> _views = [];
    RoleSkillTog lastTog;

    UIToggle Tab(RoleSkillTog tab) => Child<UIToggle>($"UITog_Name{(int)tab}");

    public override void OnInit()
    {
        base.OnInit();
        Add<ActiveSkillView>(RoleSkillTog.Active, "ActiveView", "SkillItemLarge");
        Add<PassiveSkillView>(RoleSkillTog.Passive, "PassiveView", "SkillItemMiddle");
        Add<SkillUpgradeView>(RoleSkillTog.Upgrade, "UpgradeView", "SkillItemLittle");
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }

    void Add<T>(RoleSkillTog tab, string view, string row) where T : SkillView, new()
    {
        var page = Child(view).Add<T>();
        page.Row = Child(row);
        page.Init();
        _views[tab] = page;
        BindUIToggle(Tab(tab), on =>
        {
            if (on)
                Switch(tab);
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Role?.activityFuncRecordData.ActivityFuncDelegate.AppendCalls(ShowUpgradeTab);
        ShowUpgradeTab(null);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams) =>
        Tab(showParams is [RoleSkillTog tab and not RoleSkillTog.None, ..] ? tab : showParams is [int number and > 0 and <= (int)RoleSkillTog.Upgrade, ..] ? (RoleSkillTog)number : RoleSkillTog.Active).SwitchToggleOn();

    void ShowUpgradeTab(Args? args) => Tab(RoleSkillTog.Upgrade).sceneObject.SetActive(Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_HEART_POWER, showTip: false) == true);

    void Switch(RoleSkillTog tab)
    {
        _views.GetValueOrDefault(lastTog)?.Hide();
        lastTog = tab;
        _views[tab].Open();
    }

    protected override void OnLeave()
    {
        Role?.activityFuncRecordData.ActivityFuncDelegate.RemoveCalls(ShowUpgradeTab);
        _views.GetValueOrDefault(lastTog)?.Hide();
    }
}

/// <summary>A tab with a list of skills, of which one is chosen.</summary>
public abstract class SkillView : SubPanelLogic
{
    int _chosen = -1;

    protected static SkillDataView Learned => Instance.Get<SkillDataView>()!;
    protected static SkillMainTpl[] SkillsOfJob() => [.. (TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(Role?.job ?? 0) ?? []).Select(static id => SkillMainData.GetTpl(id)!)];

    /// <summary>What each row of the list is a copy of.</summary>
    public SceneObject Row { get; set; } = null!;

    LoopList List => Child<LoopList>("UILVScroll");

    protected void ShowList(int count)
    {
        var pool = Row.name;
        _chosen = -1;
        LoopScrollManager.Start(List, count, (cell, i, _) => FillRow(cell, i), static (cell, _) => PoolManagerUtils.PushPrefab("", cell.sceneObject), _ => PoolManagerUtils.PopPrefab(pool, Row));
        if (count > 0)
            Select(0);
    }

    void FillRow(SceneObject cell, int index)
    {
        var names = cell.Get<UICommonBind>()!;
        cell.SetActive(true);
        names.Get<SceneObject>("Select")!.SetActive(index == _chosen);
        BindButton(cell.Get<Button>(), () => Select(index), ButtonAniType.none);
        Fill(names, index);
    }

    void Select(int index)
    {
        _chosen = index;
        RefreshRows();
        Choose(index);
    }

    protected void RefreshRows() => LoopScrollManager.RefreshData(List);

    protected abstract void Fill(UICommonBind row, int index);
    /// <summary>Shows one beside the list.</summary>
    protected abstract void Choose(int index);

    public override void OnHide()
    {
        base.OnHide();
        LoopScrollManager.Clear(List);
    }

    public override void OnClose()
    {
        base.OnClose();
        OnHide();
    }
}
