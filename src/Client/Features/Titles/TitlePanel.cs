/*
 * Joins an overview page and one group page, which serves all groups, with a figure that tries
 * titles on. Tabs lead to Show, which closes the other page, opens the wanted one and updates the
 * figure. A choice in the group page comes back through WhenChosen, and changes of the worn or
 * held titles come through listeners added in OnOpen. OnLeave closes both pages and clears the
 * figure.
 */
namespace Vela.Client;

/// <summary>The role's titles: what they bring together, and a page for each group of them.</summary>
public sealed class TitlePanel : PanelLogic
{
    TitleOverview _overview = null!;
    TitleGroupPage _group = null!;
    TitlePicture _worn = null!;
    Text _none = null!;

    public override void OnInit()
    {
        base.OnInit();
        (_overview, _group) = (Page<TitleOverview>("ImgTotalView"), Page<TitleGroupPage>("ImgTypeView"));
        _group.WhenChosen = TryOn;
        _none = Child<Text>("Tex_titleName");
        _worn = new(Child("Worn").transform);
        var tabs = Child<UICommonBind>("BgView");
        Tab(tabs, 1, () => Show(_overview));
        // Tab 1 is the overview, so a group with the value 1 uses "UITog_Style2". A new TitleGroup
        // value needs a toggle with the matching number.
        foreach (var group in Enum.GetValues<TitleGroup>())
            Tab(tabs, (int)group + 1, () => Show(_group, group));
        BindButton(tabs.Get<Button>("Btn_Close"), HideSelf);
    }

    T Page<T>(string name) where T : SubPanelLogic, new()
    {
        var page = Child(name).Add<T>();
        page.Init();
        return page;
    }

    void Tab(UICommonBind tabs, int number, Action show) => BindUIToggle(tabs.Get<UIToggle>($"UITog_Style{number}"), on =>
    {
        // A tab that goes off needs no work, because Show closes the other page when the next one
        // goes on.
        if (on)
            show();
    });

    void Show(SubPanelLogic page, params Args args)
    {
        (page == _group ? (SubPanelLogic)_overview : _group).Close();
        page.Open(args);
        // Comes after Open, since TryOn reads whether the group page is open and what it chose.
        // Going from one group to another opens the same page again with the new group.
        TryOn();
    }

    /// <summary>The figure bears the title that is chosen in a group, otherwise the one that the role wears.</summary>
    void TryOn() => _none.sceneObject.SetActive(!_worn.Show(_group.Alive() is { IsOpened: true, Chosen: > 0 and var chosen } ? chosen : Role?.selectTitle ?? 0));

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role, "CurTitle", OnWornChange, now: true);
        Listeners.Add(role.titleRecordData, OnTitlesChange);
        Child<UICommonBind>("BgView").Get<UIToggle>("UITog_Style1")!.SwitchToggleOn();
        RoleModel.Show(Child<UISceneBox>("ModelShow"));
    }

    protected override void OnLeave()
    {
        _overview.Close();
        _group.Close();
        _worn.Clear();
        Child<UISceneBox>("ModelShow").ClearModels(destroyRoot: true);
    }

    void OnWornChange(IGameSceneObject? role)
    {
        TryOn();
        Refresh();
    }

    /// <summary>
    /// The figure needs no update here: it depends on the chosen and the worn title, not on which
    /// ones are held.
    /// </summary>
    void OnTitlesChange(RecordMode mode, int id, TitleRecordItem? title) => Refresh();

    void Refresh()
    {
        foreach (var page in (ReadOnlySpan<SubPanelLogic>)[_overview, _group])
            if (page.IsOpened)
                page.Refresh();
    }
}
