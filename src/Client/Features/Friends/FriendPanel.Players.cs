using static Vela.Client.FriendDefine;

namespace Vela.Client;

public partial class FriendPanel // whom the role wrote with, its friends, and those it doesn't listen to
{
    const string WaitTimer = "FriendPanelWaits";
    /// <summary>Rows wait so long for what the server says of them.</summary>
    const float SecondsToWait = 1;
    const float AboveButtons = 60, AboveAnswers = 112;

    /// <summary>In the order of <see cref="FriendSubTab"/>.</summary>
    static readonly (string Button, string Mark)[] SubTabs = [("recent", "Last"), ("friendlist", "Connect"), ("friendblacklist", "Black")];

    /// <summary>Those in sight.</summary>
    IEnumerable<FriendItem> Rows => Enumerable.Range(_players.firstCell, _players.cellCount).Select(index => _players.CellAt(index)!.Get<FriendItem>()!);
    LoopList _players = null!;
    List<Action> friendSubAction = [];
    FriendSubTab curSubTab;
    /// <summary>Ids of those who are listed, in this order.</summary>
    List<string> curFriendList = [];
    /// <summary>With it the talk that is shown went on, which brings it up: the list follows.</summary>
    RecentChatInfo? _newest;

    /// <summary>The list of those with whom the role wrote is shown; only there applicants are marked.</summary>
    internal bool ShowsRecent => curRootTab == FriendTab.Friend && curSubTab == FriendSubTab.Last;

    partial void OnInitFriendPart()
    {
        _players = friendPart.Get<LoopList>("UIVScroll_Player")!;
        friendSubAction = BindTab([.. SubTabs.Select((tab, i) => new ToggleTab
        {
            btnTab = friendPart.Get<Button>(tab.Button), m_ActiveObj = friendPart.Get<SceneObject>(tab.Mark + "Select"), m_NoActiveObj = friendPart.Get<SceneObject>(tab.Mark + "NoSelect"),
            m_ToggleAction = () =>
            {
                curSubTab = (FriendSubTab)i;
                SetFriendTabList(bInit: true);
            },
        })]);
        BindButton(friendPart.Get<Button>("ButtonGetFriend"), OpenRecommendPart);
        BindButton(friendPart.Get<Button>("ButtonPerosnalSetting"), static () => UIManager.CreatePanel<PersonalSettingPanel>(true));
        BindButton(friendPart.Get<Button>("BtnAgreeAll"), AgreeAllFriend);
        BindButton(friendPart.Get<Button>("BtnRefuseAll"), RefuseAllFriend);
        BindButton(Part("SwornPart").Get<Button>("ToMarriage"), () => friendAction[(int)FriendTab.Married]());
    }

    partial void OnOpenFriendPart()
    {
        UIManager.GetPanelScript<PlayerMainPanel>()?.ShowPrivateChatTip(false);
        Listeners.Add(ChatModule.privateChatCallBack, OnFriendChatCallBack);
        if (Role is not { } role)
            return;
        Listeners.Add(role.searchInfoDelegate, OnAnswer);
        Listeners.Add(role.applyFriendDelegate, OnApplicants);
        Listeners.Add(role.friendRecord, OnFriendRecordChange);
        Listeners.Add(role.blackListRecord, OnBlackFriendChange);
        Listeners.Add(role.friendRecommendRecord, OnGetFriendRecommdRecordChange);
    }

    partial void OnCloseFriendPart()
    {
        TimerManager.Destroy(WaitTimer);
        CloseTalk();
        CloseRecommendPart();
        selectUId = "";
    }

    partial void SelectFriendPart() => friendSubAction[(int)FriendSubTab.Last]();

    partial void OpenChatWith(string uid)
    {
        if (ChatModule.recentFriendDic.ContainsKey(uid))
        {
            friendAction[(int)FriendTab.Friend]();
            SelectFriendTab(uid);
        }
    }

    // The list

    List<string> FindPlayers() => Role is not { } role ? [] : curSubTab switch
    {
        FriendSubTab.Last => role.GetRecentFriendList(),
        FriendSubTab.Connect => [.. role.friendRecord.GetData().Keys],
        _ => [.. role.blackListRecord.GetData().Keys],
    };

    /// <param name="bInit">Begins anew, with nobody chosen; the rows show once the server has told of them.</param>
    public void SetFriendTabList(bool bInit)
    {
        if (curRootTab != FriendTab.Friend)
            return;
        curFriendList = FindPlayers();
        MessageHandler.OnLogicSearchPlayerByUID(curFriendList, QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bRefresh: true);
        var isAny = curFriendList.Count > 0;
        friendPart.Show("NofriendPart", !isAny);
        friendPart.Write("NofriendPart", Local($"FriendNobody{(int)curSubTab}"));
        friendPart.Show("ButtonClean", isAny);
        chatPart.sceneObject.SetActive(isAny);
        ShowAnswers(isAny && curSubTab == FriendSubTab.Last);
        if (bInit || !isAny)
        {
            if (!bInit)
                DropWords();
            selectUId = "";
            LoopScrollManager.Clear(_players);
            ShowFriendChatInfo();
        }
        if (bInit && isAny)
            TimerManager.AddTimer(WaitTimer, SecondsToWait, _ => OnAnswer(null));
        else if (isAny)
            DrawSoon(Refill);
    }

    /// <summary>Buttons to answer all applicants; without them the list is longer.</summary>
    void ShowAnswers(bool shown)
    {
        foreach (var answer in (string[])["BtnAgreeAll", "BtnRefuseAll"])
            friendPart.Show(answer, shown);
        var list = (UIRect)_players.transform;
        list.offsetMin = list.offsetMin with { Y = shown ? AboveAnswers : AboveButtons };
        RestAnswers();
    }

    /// <summary>They wait until somebody has asked.</summary>
    void RestAnswers()
    {
        var isAsked = Applicants.Any();
        foreach (var answer in (string[])["BtnAgreeAll", "BtnRefuseAll"])
            friendPart.Get<Button>(answer)!.interactable = isAsked;
    }

    /// <summary>The server has told of players, whoever asked.</summary>
    void OnAnswer(Args? args)
    {
        TimerManager.Destroy(WaitTimer);
        DrawSoon(Refill);
    }

    void OnApplicants(Args? args) => DrawSoon(Refill);

    void OnFriendRecordChange(RecordMode mode, string? uid, FriendRecordItem? friend)
    {
        if (friend is not null && Role?.searchPlayerInfoDicWithUID.GetValueOrDefault(friend.id) is { } known)
            (known.name, known.online, known.level, known.headIcon) = (friend.name, friend.online, friend.level, friend.headIcon); // newer than the last answer
        DrawSoon(ShowRecommendPart);
        OnListChange(FriendSubTab.Connect, isOther: mode != RecordMode.UPDATE || friend is null);
    }

    void OnBlackFriendChange(RecordMode mode, string? uid, FriendRecordItem? player) => OnListChange(FriendSubTab.Black, isOther: mode != RecordMode.UPDATE || player is null);

    /// <param name="isOther">Somebody came or went, or all are gone.</param>
    void OnListChange(FriendSubTab tab, bool isOther)
    {
        if (curSubTab == tab && isOther)
            DrawSoon(ListAnew); // others may stand in it now
        DrawSoon(Refill);
    }

    void ListAnew() => SetFriendTabList(bInit: false);

    /// <summary>Puts the list in order, too. While the rows wait for what the server says of them, its answer does this.</summary>
    void Refill()
    {
        if (curRootTab != FriendTab.Friend || TimerManager.IsHaveTimer(WaitTimer) || Role is not { } role)
            return;
        if (curSubTab != FriendSubTab.Black)
            FriendOrder.Sort(curFriendList, role, curSubTab == FriendSubTab.Connect);
        if (!curFriendList.Contains(selectUId))
        {
            DropWords();
            selectUId = curFriendList.FirstOrDefault("");
        }
        _players.Show<FriendItem, string>(curFriendList, FreshFriendCallBack, of: _newest);
        RestAnswers();
        ShowFriendChatInfo();
    }

    void FreshFriendCallBack(FriendItem row, string uid)
    {
        row.friendPanel = this;
        row.Open([PlayerOf(uid)]);
    }

    /// <summary>What is known of somebody: what the server said last, or else what the role's own records say.</summary>
    static FriendRecordItem PlayerOf(string uid) =>
        Role?.searchPlayerInfoDicWithUID.GetValueOrDefault(uid) ?? Role?.friendRecord.GetValue(uid) ?? Role?.blackListRecord.GetValue(uid) ?? new() { id = uid };

    /// <summary>The player wants to write with somebody of the list.</summary>
    public void SelectFriendTab(string uid)
    {
        selectUId = uid;
        foreach (var row in Rows)
            row.ShowMarks();
        ShowFriendChatInfo();
    }

    /// <summary>What can be done with somebody of the list.</summary>
    public void ShowFriendButtonList(FriendRecordItem player)
    {
        if (Role is not { } role || player.name.Length == 0)
            return;
        List<SystemBtnItem> buttons = [InteractivePanel.GetLookRoleBtn(player.name)];
        if (curSubTab == FriendSubTab.Black || role.IsInBlackList(player.name))
            buttons.Add(InteractivePanel.GetRemoveBlackListBtn(player.name));
        else
        {
            buttons.Add(role.IsInFriendList(player.name) ? InteractivePanel.GetRemoveFriendBtn(player.name) : InteractivePanel.GetAddFriendBtn());
            buttons.Add(InteractivePanel.GetGiftBtn(player.name));
            if (role.QueryMemByName(player.name) is null)
                buttons.Add(InteractivePanel.GetInviteTeamBtn(player.name));
            InteractivePanel.AddGuildButtons(buttons, player.name, player.guildname);
            buttons.Add(InteractivePanel.GetBlackListBtn(player.name));
        }
        UIManager.CreatePanel<InteractivePanel>(true, [buttons, new Information(player.name, player.id), player]);
    }
}
