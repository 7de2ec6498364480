using static Vela.Client.FriendDefine;

namespace Vela.Client;

/// <summary>
/// Friends, mail and masters, each behind a tab. It opens with nothing, with the number of a tab, or with the id of a player to write
/// to. A feature fills its tab with four methods and with what its look adds to the tab's part; a tab that nothing was added to isn't shown.
/// </summary>
public partial class FriendPanel : PanelLogic
{
    /// <summary>In the order of <see cref="FriendTab"/>: what the button, its marks and the part are named after.</summary>
    static readonly (string Button, string Mark, string Part)[] Tabs =
    [
        ("UITPageFriend", "Friend", "FriendPart"), ("UITPageMail", "Mail", "EmailPart"), ("UITPageCloseFriend", "Sworn", "SwornPart"),
        ("UITPageMarry", "Marry", "MarryPart"), ("UITPageMaster", "Master", "MasterPart"),
    ];

    UICommonBind friendPart = null!, emailPart = null!, masterPart = null!, marryPart = null!, chatPart = null!, recommendPart = null!;
    List<Action> friendAction = [];
    FriendTab curRootTab;

    /// <summary>The player whose row is chosen; empty for none.</summary>
    public string selectUId { get; private set; } = "";

    UICommonBind Part(string name) => Child<UICommonBind>(name);

    public override void OnInit()
    {
        base.OnInit();
        (friendPart, emailPart, masterPart, marryPart) = (Part("FriendPart"), Part("EmailPart"), Part("MasterPart"), Part("MarryPart"));
        (chatPart, recommendPart) = (Part("ChatPart"), Part("RecommendFriendPart"));
        OnInitFriendPart();
        OnInitMailPart();
        OnInitMasterPart();
        OnInitChatPart();
        OnInitMarriagePart();
        OnInitRecommendPart();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("ButtonClose"), HideSelf, ButtonAniType.none);
        BindTabs();
    }

    void BindTabs()
    {
        friendAction = BindTab([.. Tabs.Select((tab, i) => new ToggleTab
        {
            btnTab = Child<Button>(tab.Button), m_TabPanel = Part(tab.Part).sceneObject,
            m_ActiveObj = Child(tab.Mark + "Select"), m_NoActiveObj = Child(tab.Mark + "NoSelect"),
            m_ToggleAction = () => SelectTab((FriendTab)i),
        })]);
        foreach (var (button, _, part) in Tabs)
            Show(button, Part(part).transform.childCount > 0);
    }

    void SelectTab(FriendTab tab)
    {
        NorTabHandler(tab);
        if (UIManager.PeekCachePanelStack() is { panelName: nameof(FriendPanel) } entry && (tab != FriendTab.Friend || entry.showParams is not [string, ..]))
            entry.showParams = [(int)tab]; // the player comes back to it from the shop and the like
        switch (tab)
        {
            case FriendTab.Friend: SelectFriendPart(); break;
            case FriendTab.Mail: SelectMailPart(); break;
            case FriendTab.Sworn: ShowSworn(); break;
            case FriendTab.Married: SelectMarriedPart(); break;
            case FriendTab.Master: SelectMasterPart(); break;
        }
    }

    void ShowSworn() => Part("SwornPart").Get<Text>("SwornTo")!.text =
        Role is { marryName: { Length: > 0 } other } ? Local("SwornTo", other) : Local("SwornToNobody");

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnOpenMailPart();
        OnOpenFriendPart();
        OnOpenMasterPart();
        OnOpenMarriagePart();
        OnRefresh(showParams is [string uid, ..] && !ChatModule.recentFriendDic.ContainsKey(uid) ? null : showParams);
    }

    /// <summary>Also when it was open already.</summary>
    public override void OnRefresh(Args? showParams)
    {
        switch (showParams)
        {
            case [string uid, ..]:
                OpenChatWith(uid);
                break;
            case [int tab, ..] when tab > 0 && tab < Tabs.Length && Child(Tabs[tab].Button).activeSelf:
                friendAction[tab]();
                if (showParams.Length > 1 && tab == (int)FriendTab.Married)
                    ShowAnniversaries();
                break;
            case null or [] or [int, ..]:
                friendAction[(int)FriendTab.Friend]();
                break;
        }
    }

    protected override void OnLeave()
    {
        OnCloseMailPart();
        OnCloseFriendPart();
        OnCloseMasterPart();
        OnCloseMarriagePart();
    }

    /// <summary>A tab was chosen. Only friends are written to.</summary>
    public void NorTabHandler(FriendTab tab)
    {
        curRootTab = tab;
        chatPart.sceneObject.SetActive(tab == FriendTab.Friend);
        recommendPart.sceneObject.SetActive(false);
    }

    // Once, when the panel is loaded
    partial void OnInitFriendPart();
    partial void OnInitMailPart();
    partial void OnInitMasterPart();
    partial void OnInitChatPart();
    partial void OnInitMarriagePart();
    partial void OnInitRecommendPart();

    // Each time it opens: the place to listen to what the part shows
    partial void OnOpenMailPart();
    partial void OnOpenFriendPart();
    partial void OnOpenMasterPart();
    partial void OnOpenMarriagePart();

    // Each time it goes
    partial void OnCloseMailPart();
    partial void OnCloseFriendPart();
    partial void OnCloseMasterPart();
    partial void OnCloseMarriagePart();

    // Its tab was chosen
    partial void SelectFriendPart();
    partial void SelectMailPart();
    partial void SelectMasterPart();
    partial void SelectMarriedPart();

    /// <summary>Whoever opened the panel wants to see them at once.</summary>
    partial void ShowAnniversaries();

    /// <summary>Somebody is to be written to.</summary>
    partial void OpenChatWith(string uid);
}
