/*
 * Runs the panel of the role: sets up its pages and shows one at a time. OnOpen and OnRefresh both
 * lead through Show to Choose, which turns on a toggle; the toggle's handler then hides all pages
 * and shows its own. The worn gear is opened by Switch and hidden by OnSwitchMuhon or OnLeave,
 * apart from the pages. OnInit has to set up everything first, because HidePages reaches into each
 * page and the master tips.
 */
namespace Vela.Client;

/// <summary>Pages of <see cref="RoleInfoPanel"/>.</summary>
public enum RoleInfoPage { Info, Bag, Prop, Muhon }

/// <summary>
/// The role and what it has. It is opened with the page to show. What the role wears stands on the left of most pages.
/// </summary>
public partial class RoleInfoPanel : PanelLogic
{
    UIToggle tog_Pkag = null!, tog_Prop = null!, tog_Info = null!, tog_Muhon = null!;

    public override void OnInit()
    {
        base.OnInit();
        (tog_Pkag, tog_Prop) = (Child<UIToggle>("tog_Pkag"), Child<UIToggle>("tog_Prop"));
        (tog_Info, tog_Muhon) = (Child<UIToggle>("tog_Info"), Child<UIToggle>("tog_Muhon"));
        mCurrentPackageData = Role?.GetPackageItemData();
        InitEquipPanel();
        InitInfoPanel();
        InitPropertyPanel();
        InitPackagePanel();
        InitMuhonPanel();
        BindUIToggle(tog_Pkag, OnSwitchPackage);
        BindUIToggle(tog_Prop, OnSwitchPropety);
        BindUIToggle(tog_Info, OnSwitchRoleInfo);
        BindUIToggle(tog_Muhon, OnSwitchMuhon);
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    /// <summary>
    /// Partial methods without a body are dropped together with their calls. In that case isShown
    /// stays false, and OnSwitchMuhon falls back to the Info page.
    /// </summary>
    partial void InitMuhonPanel();
    /// <summary>Shows the page if it is open to the role.</summary>
    partial void ShowMuhonPanel(ref bool isShown);
    partial void HideMuhonPanel();

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(ShowTabs, Role?.activityFuncRecordData);
        Show(showParams);
    }

    void ShowTabs() => tog_Muhon.sceneObject.SetActive(Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_MUHON, showTip: false) == true);

    void Show(Args? showParams)
    {
        _isEquipStale = true;
        // Has to come before Choose, which reads from the tab's activeSelf whether Muhon can be
        // switched on.
        ShowTabs();
        // Takes a page or its number, 2 being Prop; arguments of another kind lead to Info. A
        // number beyond the enum matches no case in Choose.
        Choose(showParams is [RoleInfoPage page, ..] ? page : showParams is [int number, ..] ? (RoleInfoPage)number : RoleInfoPage.Info);
    }

    public override void OnRefresh(Args? showParams)
    {
        Show(showParams);
        if (showParams is [_, "ChangeName", ..])
            UIManager.CreatePanel<ChangeNamePanel>();
    }

    void Choose(RoleInfoPage page)
    {
        switch (page)
        {
            case RoleInfoPage.Info:
                tog_Info.SwitchToggleOn();
                break;
            case RoleInfoPage.Bag:
                tog_Pkag.SwitchToggleOn();
                break;
            case RoleInfoPage.Prop:
                tog_Prop.SwitchToggleOn();
                break;
            case RoleInfoPage.Muhon when tog_Muhon.sceneObject.activeSelf:
                tog_Muhon.SwitchToggleOn();
                break;
            case RoleInfoPage.Muhon:
                OnSwitchMuhon(true); // tells what has to happen first
                break;
        }
    }

    void OnSwitchPackage(bool on) => Switch(on, ShowPackagePanel);
    void OnSwitchPropety(bool on) => Switch(on, ShowPropertyPanel);
    void OnSwitchRoleInfo(bool on) => Switch(on, ShowInfoPanel);

    void Switch(bool on, Action show)
    {
        // The toggle that goes off needs no work, since the one that goes on hides all pages.
        if (!on)
            return;
        HidePages();
        OpenEquipPanel();
        show();
    }

    void OnSwitchMuhon(bool on)
    {
        if (!on)
            return;
        var isShown = false;
        HidePages();
        ShowMuhonPanel(ref isShown);
        // HidePages has already run, so when Muhon is refused, Info is turned on to keep the panel
        // from staying without a page.
        if (isShown)
            HideEquipPanel();
        else
            tog_Info.SwitchToggleOn();
    }

    void HidePages()
    {
        HideInfoPanel();
        HidePropertyPanel();
        HidePackagePanel();
        HideMuhonPanel();
        HideMasters();
    }

    protected override void OnLeave()
    {
        HideEquipPanel();
        HidePages();
    }
}
