/*
 * Keeps one view for each of three tabs and shows one at a time: a toggle that goes on calls
 * Switch, which hides the view of lastTog and opens the new one. SkillView is the base of these
 * views and owns the list, its chosen row and the redrawing. A derived view fills its own array,
 * calls ShowList with the count, and is called back through Fill and Choose with indexes into that
 * array.
 */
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

    /// <summary>
    /// The enum's numbers are part of the toggles' names: Upgrade is "UITog_Name3".
    /// </summary>
    UIToggle Tab(RoleSkillTog tab) => Child<UIToggle>($"UITog_Name{(int)tab}");

    public override void OnInit()
    {
        base.OnInit();
        Add<ActiveSkillView>(RoleSkillTog.Active, "ActiveView");
        Add<PassiveSkillView>(RoleSkillTog.Passive, "PassiveView");
        Add<SkillUpgradeView>(RoleSkillTog.Upgrade, "UpgradeView");
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }

    void Add<T>(RoleSkillTog tab, string view) where T : SkillView, new()
    {
        _views[tab] = UIManager.ViewOn<T>(Child(view));
        BindUIToggle(Tab(tab), on =>
        {
            if (on)
                Switch(tab);
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role?.activityFuncRecordData.ActivityFuncDelegate, ShowUpgradeTab);
        // The listener hears only later changes, so the present state has to be set here.
        ShowUpgradeTab(null);
        OnRefresh(showParams);
    }

    /// <summary>
    /// Takes a tab or its number: 2 opens Passive, while 0, 4 or no argument falls back to Active.
    /// </summary>
    public override void OnRefresh(Args? showParams) =>
        Tab(showParams is [RoleSkillTog tab and not RoleSkillTog.None, ..] ? tab : showParams is [int number and > 0 and <= (int)RoleSkillTog.Upgrade, ..] ? (RoleSkillTog)number : RoleSkillTog.Active).SwitchToggleOn();

    void ShowUpgradeTab(Args? args) => Tab(RoleSkillTog.Upgrade).sceneObject.SetActive(Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_HEART_POWER, showTip: false) == true);

    void Switch(RoleSkillTog tab)
    {
        // Before the first switch lastTog is None, which has no view, so nothing is hidden.
        _views.GetValueOrDefault(lastTog)?.Hide();
        lastTog = tab;
        _views[tab].Open();
    }

    protected override void OnLeave() => _views.GetValueOrDefault(lastTog)?.Hide();
}

/// <summary>A tab with a list of skills, of which one is chosen.</summary>
public abstract class SkillView : SubPanelLogic
{
    int _count, _chosen = -1;

    protected static SkillDataView Learned => Instance.Get<SkillDataView>()!;
    protected static SkillMainTpl[] SkillsOfJob() => [.. (TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(Role?.job ?? 0) ?? []).Select(static id => SkillMainData.GetTpl(id)!)];

    protected void ShowList(int count)
    {
        (_count, _chosen) = (count, -1);
        ShowRows();
        if (count > 0)
            Select(0);
    }

    void ShowRows() => Child<LoopList>("UILVScroll").Show([.. Enumerable.Range(0, _count)], (row, index) =>
    {
        row.Show("Select", index == _chosen);
        BindButton(row.Get<Button>(), () => Select(index), ButtonAniType.none);
        Fill(row, index);
    });

    /// <summary>What the role can has changed.</summary>
    protected void ShowAgain()
    {
        // ShowList has chosen row 0 of a list that isn't empty, so _chosen is a valid index here.
        if (_count > 0)
            Select(_chosen);
    }

    void Select(int index)
    {
        // Has to be set before the rows are drawn, or the mark would stay on the row chosen
        // before.
        _chosen = index;
        ShowRows();
        Choose(index);
    }

    protected abstract void Fill(UICommonBind row, int index);
    /// <summary>Shows one beside the list.</summary>
    protected abstract void Choose(int index);

    /// <summary>
    /// Closing runs the same clean-up as hiding, so an override of OnHide must bear being called
    /// twice.
    /// </summary>
    public override void OnClose()
    {
        base.OnClose();
        OnHide();
    }
}
