namespace Vela.Client;

/// <summary>The role's wings: a page to raise them, and one to choose which pair it wears. It comes back to the page that was seen last.</summary>
public sealed partial class WingPanel : PanelLogic
{
    public enum WingPage { Upgrade, Form }

    /// <summary>It has nothing that wings would stand on.</summary>
    public const string Stage = "WingSceneBox";
    const int WingPlace = 1;

    WingPage curPage = WingPage.Upgrade;
    CRoleObject? role;
    UICommonBind _upgrade = null!, _form = null!;

    static WingDataViewObjectItem wing => WingDataViewObjectItem.curWing;

    public override void OnInit()
    {
        (_upgrade, _form) = (Child<UICommonBind>("bind_Upgrade"), Child<UICommonBind>("bind_Form"));
        InitUpgradePage();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindUIToggle(Child<UIToggle>("toggle_Upgrade"), OnSwitchUpgrade);
        BindUIToggle(Child<UIToggle>("toggle_Form"), OnSwitchForm);
        BindButton(_form.Get<Button>("ToRaise"), () => Child<UIToggle>("toggle_Upgrade").isOn = true);
    }

    public override void OnOpen(Args? showParams)
    {
        role = Role;
        var tab = Child<UIToggle>(curPage == WingPage.Form ? "toggle_Form" : "toggle_Upgrade");
        if (!tab.isOn)
            tab.isOn = true;
        else if (curPage == WingPage.Form)
            OnSwitchForm(true);
        else
            OnSwitchUpgrade(true);
    }

    protected override void OnLeave()
    {
        HideUpgradePage();
        HideFormPage();
        role = null;
    }

    void OnSwitchUpgrade(bool on)
    {
        if (!on || role is null)
            return;
        curPage = WingPage.Upgrade;
        HideFormPage();
        ShowPage(_upgrade);
        OpenUpgradePage();
    }

    void OnSwitchForm(bool on)
    {
        if (!on || role is null)
            return;
        curPage = WingPage.Form;
        HideUpgradePage();
        ShowPage(_form);
        OpenFormPage();
    }

    void ShowPage(UICommonBind page)
    {
        _upgrade.sceneObject.SetActive(page == _upgrade);
        _form.sceneObject.SetActive(page == _form);
    }

    /// <summary>Without wings there is only a word on how to get some.</summary>
    bool HasWings()
    {
        Show("page_Wing", wing.WingID != 0);
        Show("tip_Wing", wing.WingID == 0);
        return wing.WingID != 0;
    }

    /// <summary>Wings from behind and spread, as others see them in the air.</summary>
    static void LoadUIModel(UISceneBox box, int look) =>
        Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, Stage, WingPlace, box, UtilTools.GetResourceAssetPath((ushort)look),
            static (model, _) => AssemblerControl.LevelShowAction("", AnimDefine.AC_RUN_FLY, model), isChangeRot: true);

    static void SetName(Text text, int look) => text.text = GetString(look, StringType.FashionName);
}
