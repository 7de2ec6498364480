namespace Vela.Client;

/// <summary>The pages of <see cref="MountPanel"/>, with which it opens; the last two are panels of their own over the first.</summary>
public enum ElementTagPage { UPGRADE, FORM, Skill, Soul }

/// <summary>The role's mount: one page to raise it, one for its looks.</summary>
public sealed class MountPanel : PanelLogic
{
    UIToggle _growthTab = null!, _looksTab = null!;
    MountGrowthPage _growth = null!;
    MountLooksPage _looks = null!;
    SceneObject _noMount = null!;

    /// <summary>The page, and the thing whose tip leads there.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => given is [ItemInfo thing, ..] ? [.. usual, thing] : usual;

    public override void OnInit()
    {
        base.OnInit();
        var names = uiComBind!;
        (_growthTab, _looksTab, _noMount) = (names.Get<UIToggle>("toggle_Upgrade")!, names.Get<UIToggle>("toggle_Form")!, names.Get<SceneObject>("rts_NoElement")!);
        _growth = UIManager.ViewOn<MountGrowthPage>(names.Get<SceneObject>("rts_Upgrade")!);
        _looks = UIManager.ViewOn<MountLooksPage>(names.Get<SceneObject>("rts_Form")!);
        BindButton(names.Get<Button>("btn_Close"), HideSelf);
        BindUIToggle(_growthTab, isOn => Turn(isOn, _growth, _looks));
        BindUIToggle(_looksTab, isOn => Turn(isOn, _looks, _growth));
    }

    static void Turn(bool isOn, SubPanelLogic to, SubPanelLogic from)
    {
        if (!isOn)
            return;
        if (from.IsOpened)
            from.Hide();
        if (!to.IsOpened)
            to.Open();
    }

    /// <param name="showParams">An <see cref="ElementTagPage"/>, and for the last of them what it begins with.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        var page = showParams is [{ } wanted, ..] ? (ElementTagPage)Convert.ToInt32(wanted) : ElementTagPage.UPGRADE; // links name it as a number
        var mount = ObjectManager.mRole?.GetElementByType(ElementType.RIDE_ELEMENT);
        _noMount.SetActive(mount is null);
        foreach (var tab in (ReadOnlySpan<UIToggle>)[_growthTab, _looksTab])
            tab.sceneObject.SetActive(mount is not null);
        if (mount is null)
        {
            OnLeave();
            return;
        }
        var (chosen, other) = page == ElementTagPage.FORM ? (_looksTab, _growthTab) : (_growthTab, _looksTab);
        other.Set(false, sendCallback: false);
        chosen.Set(true, sendCallback: false);
        chosen.onValueChanged.Raise(true);
        if (page is ElementTagPage.Skill or ElementTagPage.Soul && UiPanelData.GetTpl(MountGrowthPage.PanelOf(page)) is not null)
            UIManager.CreatePanel(MountGrowthPage.PanelOf(page), true, false, [mount, .. showParams!.Skip(1)]);
    }

    protected override void OnLeave()
    {
        foreach (var page in (ReadOnlySpan<SubPanelLogic>)[_growth, _looks])
            page.Hide();
    }
}
