namespace Vela.Client;

/// <summary>The pages of an <see cref="ElementPanel"/>, with which it opens; the last two are panels of their own over the first.</summary>
public enum ElementTagPage { UPGRADE, FORM, Skill, Soul }

/// <summary>Something that grows beside the role, as its mount does: one page to raise it, one for its looks.</summary>
public abstract class ElementPanel : PanelLogic
{
    UIToggle _growthTab = null!, _looksTab = null!;
    SubPanelLogic _growth = null!, _looks = null!;
    SceneObject _none = null!;

    protected abstract ElementType Type { get; }
    protected abstract SubPanelLogic MakeGrowth(SceneObject page);
    protected abstract SubPanelLogic MakeLooks(SceneObject page);

    /// <summary>The look that the page of looks is to begin with; 0 for the one that is worn.</summary>
    protected int Wanted { get; private set; }
    protected SubPanelLogic Looks => _looks;

    public override void OnInit()
    {
        base.OnInit();
        (_growthTab, _looksTab, _none) = (Child<UIToggle>("toggle_Upgrade"), Child<UIToggle>("toggle_Form"), Child("rts_NoElement"));
        (_growth, _looks) = (MakeGrowth(Child("rts_Upgrade")), MakeLooks(Child("rts_Form")));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindUIToggle(_growthTab, OnSwitchUpgrade);
        BindUIToggle(_looksTab, OnSwitchForm);
    }

    /// <summary>The page where a thing is used, for the tip that leads there.</summary>
    internal static Args PageFor(ElementType type, Args given)
    {
        if (given is not [ItemInfo thing, ..] || Role?.GetElementByType(type) is not { } element)
            return [];
        bool IsAmong(params IEnumerable<string> costs) => UtilTools.ReadCosts(costs).Any(cost => cost.itemID == thing.strID);
        if (element.UpgradeSoulCost.Contains(thing.strID))
            return [ElementTagPage.Soul, thing];
        if (IsAmong(element.UpgradeSkillCost))
            return [ElementTagPage.Skill];
        foreach (var look in element.ElementSkins)
            if (IsAmong(FashionData.GetTpl(look.SkinID)?.sUnlockItems ?? ""))
                return [ElementTagPage.FORM, look.SkinID];
        return [type == ElementType.SERVANT_ELEMENT ? ElementTagPage.FORM : ElementTagPage.UPGRADE]; // where it eats
    }

    void OnSwitchUpgrade(bool isOn)
    {
        if (!isOn)
            return;
        HideFormPage();
        OpenUpgradePage();
    }

    void OnSwitchForm(bool isOn)
    {
        if (!isOn)
            return;
        HideUpgradePage();
        OpenFormPage();
    }

    void OpenUpgradePage()
    {
        if (!_growth.IsOpened)
            _growth.Open();
    }

    void OpenFormPage()
    {
        if (!_looks.IsOpened)
            _looks.Open([Wanted]);
        Wanted = 0;
    }

    void HideUpgradePage()
    {
        if (_growth.IsOpened)
            _growth.Hide();
    }

    void HideFormPage()
    {
        if (_looks.IsOpened)
            _looks.Hide();
    }

    /// <param name="showParams">An <see cref="ElementTagPage"/>, and for the later ones what it begins with.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        var page = showParams is [{ } wanted, ..] ? (ElementTagPage)Convert.ToInt32(wanted) : ElementTagPage.UPGRADE; // links name it as a number
        Wanted = page == ElementTagPage.FORM && showParams is [_, IConvertible look, ..] ? Convert.ToInt32(look) : 0;
        var element = Role?.GetElementByType(Type);
        _none.SetActive(element is null);
        foreach (var tab in (ReadOnlySpan<UIToggle>)[_growthTab, _looksTab])
            tab.sceneObject.SetActive(element is not null);
        if (element is null)
        {
            OnLeave();
            return;
        }
        var (chosen, other) = page == ElementTagPage.FORM ? (_looksTab, _growthTab) : (_growthTab, _looksTab);
        other.Set(false, sendCallback: false);
        chosen.Set(true, sendCallback: false);
        if (Wanted != 0)
            HideFormPage();
        chosen.onValueChanged.Raise(true);
        if (page is ElementTagPage.Skill or ElementTagPage.Soul && UiPanelData.GetTpl(MountGrowthPage.PanelOf(page)) is not null)
            UIManager.CreatePanel(MountGrowthPage.PanelOf(page), true, false, [element, .. showParams!.Skip(1)]);
    }

    protected override void OnLeave()
    {
        foreach (var page in (ReadOnlySpan<SubPanelLogic>)[_growth, _looks])
            page.Hide();
    }
}
