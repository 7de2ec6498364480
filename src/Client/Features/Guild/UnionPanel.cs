/*
 * Holds the tabs of the guild window and the pages behind them. Choose hides the current page and
 * opens the next through OpenSubUI, which makes a page at its first use and keeps it in subUIs for
 * later. Pages can also call OpenSubUI themselves to show an editor without changing the tab. Two
 * bound properties steer the window: losing the guild's name hides it, and a change of position
 * decides whether the management tab is offered.
 */
using static Vela.Client.UnionPanel.SubUIType;

namespace Vela.Client;

/// <summary>The window of the own guild. Opened with the number of a tab, or with nothing for the first.</summary>
public sealed class UnionPanel : PanelLogic
{
    /// <summary>The pages. Activities and welfare share one.</summary>
    public enum SubUIType { Main, Member, ModiNotice, Hiring, Manager, ActivityOrWelfare }

    const string GuildName = "GuildName", Position = "GuildPosition";

    /// <summary>
    /// The index is the tab's number as used in the window's arguments, so a new order would change
    /// where callers land. Two tabs share a page and differ in the argument alone.
    /// </summary>
    static readonly (string Button, SubUIType Page, Args With)[] Tabs =
    [
        ("UITog_FashionCloset", Main, []), ("UITog_FashionShop", Member, []), ("UITog_UnionActivity", ActivityOrWelfare, [true]),
        ("UITog_UnionWelfare", ActivityOrWelfare, [false]), ("UITog_UnionManage", Manager, []),
    ];

    /// <summary>
    /// Indexed by SubUIType; an entry stays null until its page is first opened.
    /// </summary>
    readonly SubPanelLogic?[] subUIs = new SubPanelLogic?[10];
    List<Action> tabActions = [];
    SubPanelLogic? curSelectPanel;
    int _chosen;

    /// <summary>Whoever has no guild is shown those that there are.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given)
    {
        const int onlyForMembers = 130024;
        // A missing role counts as having no guild: it gets the message and the list of guilds,
        // and null is returned in place of arguments.
        if (Role?.IsJionGuild() == true)
            return usual;
        SystemText.ShowNoneSystemText(onlyForMembers, null);
        UIManager.CreatePanel<UnionListPanel>(true);
        return null;
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        tabActions = BindTab([.. Tabs.Select((tab, index) =>
        {
            var button = ChildAt<Button>("TogG_UnionOperationBtn/" + tab.Button);
            return new ToggleTab
            {
                btnTab = button, m_ActiveObj = button.sceneObject.FindChild("Image1"), m_NoActiveObj = button.sceneObject.FindChild("Image"), m_ToggleAction = () => Choose(index),
            };
        })]);
        // Bound after tabActions is filled, because OnPositionChange may choose the first tab.
        BindPropManager.BindProp(Role, GuildName, OnGuildNameChange, FirstCall: true);
        BindPropManager.BindProp(Role, Position, OnPositionChange, FirstCall: true);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The argument is read as text, so 3 and "3" both open the fourth tab. Nothing, "x", -1 or
        // 9 opens the first, and so does the management tab's number when the role may not lead.
        tabActions[showParams is [var given] && int.TryParse(given?.ToString(), out var tab) && tab >= 0 && tab < tabActions.Count && (Tabs[tab].Page != Manager || UnionManagerPanel.MayLead) ? tab : 0]();
        MessageHandler.OnLogicLoaderBattleCityState();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnHide()
    {
        base.OnHide();
        curSelectPanel = null;
        // Goes through all pages, as editors opened by OpenSubUI are not in curSelectPanel.
        foreach (var page in subUIs)
            page.Alive()?.Hide();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        // The bindings made in OnInit last while the window is merely hidden, so they are undone
        // here and not in OnHide.
        BindPropManager.UnBindProp(Role, GuildName, OnGuildNameChange);
        BindPropManager.UnBindProp(Role, Position, OnPositionChange);
        foreach (var page in subUIs)
            page.Alive()?.Close();
    }

    /// <summary>Whoever has left the guild has nothing to look for here.</summary>
    void OnGuildNameChange(IGameSceneObject? obj)
    {
        if (isShowing && Role is { mstrGuildName: "" })
            HideSelf();
    }

    /// <summary>Only those lead who have something to do there.</summary>
    void OnPositionChange(IGameSceneObject? obj)
    {
        ChildAt("TogG_UnionOperationBtn/UITog_UnionManage").SetActive(UnionManagerPanel.MayLead);
        // Hiding the tab doesn't close its page, so a player who loses the last of these rights
        // there is moved to the first tab.
        if (isShowing && Tabs[_chosen].Page == Manager && !UnionManagerPanel.MayLead)
            tabActions[0]();
    }

    void Choose(int tab)
    {
        _chosen = tab;
        var (_, page, with) = Tabs[tab];
        if (UIManager.PeekCachePanelStack() is { panelName: nameof(UnionPanel) } entry)
            entry.showParams = [tab]; // the player comes back to it from the shop and the like
        // Hidden before the next page opens, since both can be the same object: going from
        // activities to welfare hides the shared page and reopens it with false. The other way
        // round it would end up hidden.
        curSelectPanel.Alive()?.Hide();
        OpenSubUI(page, with);
        // Read after opening, because the page may have been made just now.
        curSelectPanel = GetSubPanel(page);
    }

    /// <summary>None before it was first opened.</summary>
    public SubPanelLogic? GetSubPanel(SubUIType type) => subUIs.ElementAtOrDefault((int)type);

    public void OpenSubUI(SubUIType type, Args args)
    {
        // The cast turns a negative value into a huge one, so one comparison covers both ends. A
        // value within the array but without a case in Make yields null and opens nothing.
        if ((uint)type < subUIs.Length && (subUIs[(int)type] ??= Make(type)) is { } page)
            page.Open(args);
    }

    /// <summary>Each page lies in a child of the window: an element that is added to "unionPages".</summary>
    SubPanelLogic? Make(SubUIType type) => type switch
    {
        Main => Make<UnionMainPanel>("UnionInfoView", page => page.unionPanel = this),
        Member => Make<UnionMemberPanel>("UnionMemberList", page => page.unionPanel = this),
        ModiNotice => Make<UnionModiNoticePanel>("AmendNoticeView"),
        Hiring => Make<UnionHiringPanel>("UnionHiringView"),
        Manager => Make<UnionManagerPanel>("UnionManageView", page => page.unionPanel = this),
        ActivityOrWelfare => Make<UnionActivityPanel>("UnionActiviteView"),
        _ => null,
    };

    T Make<T>(string child, Action<T>? prepare = null) where T : SubPanelLogic, new()
    {
        var page = sceneObject.FindRecursively(child)!.Add<T>();
        // Comes before Init, so that the page already knows its window when its OnInit runs.
        prepare?.Invoke(page);
        page.Init();
        return page;
    }
}
