/*
 * Runs the talk with the chosen partner: shows its lines, sends text, makes room for the faces and
 * answers those who ask to be friends. While the panel shows, ShowFriendChatInfo has to follow a
 * change of selectUId, since it derives the partner, the lines, the buttons and the read marks
 * from it. News from ChatModule reaches OnFriendChatCallBack, which queues Refill; this sorts the
 * players and calls ShowFriendChatInfo again.
 */
using static Vela.Client.FriendDefine;

namespace Vela.Client;

public partial class FriendPanel // the talk with whoever is chosen
{
    const float SlideSeconds = .5f;

    LoopList _talk = null!;
    InputField _input = null!;
    /// <summary>The talk, and the room that it leaves to the faces.</summary>
    UIRect _root = null!, _aboveFaces = null!;

    /// <summary>With whom the player writes.</summary>
    FriendRecordItem? curRecordItem;

    partial void OnInitChatPart()
    {
        (_talk, _input) = (chatPart.Get<LoopList>("UIVScroll_chat")!, chatPart.Get<InputField>("ChatInput")!);
        (_root, _aboveFaces) = (Child<UIRect>("Root"), Child<UIRect>("Point"));
        _ = new ChatField(_input, chatPart.Get<Text>("TxtWordNum1")!);
        // Submitting sends, then activates the field again, so that the next line can be typed
        // without a tap.
        _input.onSubmit.Add(_ =>
        {
            Send();
            _input.Activate();
        });
        BindButton(chatPart.Get<Button>("ButtonSend"), Send);
        BindButton(chatPart.Get<Button>("ButtonFace"), OpenFaces);
        BindButton(friendPart.Get<Button>("ButtonClean"), AskToClear);
    }

    void CloseTalk()
    {
        curRecordItem = null;
        MarkNews();
        if (UIManager.HasPanel<FaceBagPanel>())
            UIManager.HidePanel(nameof(FaceBagPanel));
        // The slide is stopped before the edge is reset, or it would go on moving the edge
        // afterwards.
        Tween.KillAll(_root);
        _root.offsetMin = _root.offsetMin with { Y = 0 };
    }

    // What was said

    /// <summary>Shows the talk with whoever is chosen. What was new in it is read then.</summary>
    public void ShowFriendChatInfo()
    {
        if (selectUId.Length == 0)
        {
            ShowPartner(new());
            ShowLines();
            // ShowPartner has just stored the empty record; null is what makes Send refuse.
            curRecordItem = null;
            return;
        }
        // The friend record goes first here, whereas PlayerOf prefers the server's last answer.
        ShowPartner(Role?.friendRecord.GetValue(selectUId) ?? PlayerOf(selectUId));
        var lines = Lines.Count;
        var canWrite = CanWriteTo(PlayerOf(selectUId).name);
        chatPart.Write("NoLines", lines > 0 ? "" : Local(canWrite ? "FriendNoLines" : NotBothFriends));
        chatPart.Get<Button>("ButtonSend")!.ShowReady(canWrite ? null : Local("NotFriends"));
        friendPart.Get<Button>("ButtonClean")!.interactable = lines > 0;
        ShowLines();
        // Only a talk in sight counts as read. This comes before the rows and the badge are
        // marked, because both ask ChatModule for news.
        if (isShowing && curRootTab == FriendTab.Friend)
            ChatModule.SeeChat(selectUId);
        foreach (var row in Rows)
            row.ShowMarks();
        MarkNews();
    }

    void ShowPartner(FriendRecordItem partner)
    {
        curRecordItem = partner;
        var relation = friendPart.Get<Text>("TextFrinedShipName")!;
        relation.sceneObject.SetActive(partner.name.Length > 0);
        relation.text = Role?.GetRelationShipStr(partner.name) ?? "";
        friendPart.Write("TalkWith", partner.name);
        friendPart.Write("Sign", partner.sign);
    }

    /// <summary>Rows that the player hasn't looked at light the badge.</summary>
    void MarkNews()
    {
        if (Instance.Get<RedPoint.RedPointControl>()?.GetRPNode("FriendPanel_2_RedPoint") is RedPoint.FriendTogRPNode node)
            node.showChatRedPiont = isShowing && Rows.Any(static row => ChatModule.HasNews(row.friendUid));
    }

    /// <summary>
    /// Looked up at each read, so it follows selectUId. Without a stored talk it is a new list, and
    /// what is added to that is kept nowhere.
    /// </summary>
    List<RecentChatInfo> Lines => ChatModule.recentFriendDic.GetValueOrDefault(selectUId)?.chatContentList ?? [];

    /// <summary>What was said last comes into sight.</summary>
    void ShowLines() => _talk.Show<PrivateChatItem, RecentChatInfo>(Lines, UpdateChatInfo, of: Lines.LastOrDefault(), from: Lines.Count - 1);

    void UpdateChatInfo(PrivateChatItem cell, RecentChatInfo line) => cell.Show(line, PlayerOf(selectUId), AnswerApplication);

    /// <summary>A line came or went, or was read.</summary>
    void OnFriendChatCallBack(Args? args)
    {
        // A redraw would lead through Refill and ShowFriendChatInfo to SeeChat once more, and a
        // modified line changes neither the order nor the number of rows.
        if (args is [ChatModule.ChatInfoHandler.Modify])
            return;
        // A new line changes its partner's place in the recent list. If he is the chosen one,
        // Refill hands _newest to the list, which follows him; if he isn't listed yet, the ids
        // have to be collected again.
        if (ShowsRecent && args is [ChatModule.ChatInfoHandler.Add, string uid])
        {
            if (uid == selectUId)
                _newest = Lines.LastOrDefault();
            else if (!curFriendList.Contains(uid))
                DrawSoon(ListAnew);
        }
        DrawSoon(Refill);
    }

    // What the player writes

    void Send()
    {
        if (_input.text.Trim() is { Length: > 0 } text && Send(text))
            _input.text = "";
    }

    /// <summary>The chosen one is no longer there, and nobody else is to read what was written. Only who chooses another himself takes it along.</summary>
    void DropWords()
    {
        // Call this before selectUId changes, as it tests the former choice. If nobody was chosen,
        // the words stay for whoever comes next.
        if (selectUId.Length > 0)
            _input.text = "";
    }

    const string NotBothFriends = "864";

    /// <summary>Only friends on both sides hear each other.</summary>
    static bool CanWriteTo(string name) =>
        Role?.friendRecord.TryGetMyFriend(name) is { relation: (int)MessageDefine.FriendRelation.FRIEND_RELATION_DOUBLE or (int)MessageDefine.FriendRelation.FRIEND_RELATION_SWORN };

    /// <summary>What wasn't sent stays where it was written.</summary>
    bool Send(string text)
    {
        if (curRecordItem is not { } partner)
            return false;
        // Asked here as well as for the button, because submitting the field and the face panel's
        // Send don't pass through the button.
        if (!CanWriteTo(partner.name))
        {
            SystemText.ShowNoneSystemText(NotBothFriends, 2);
            return false;
        }
        return ChatModule.SendPrivateChat(new() { targetName = partner.name, uid = partner.id }, text);
    }

    void OpenFaces()
    {
        MoveBottom(_aboveFaces.offsetMin.Y);
        // The cast picks the Send without parameters, which reads the field and empties it after
        // success.
        UIManager.CreatePanel<FaceBagPanel>(true, [_input, (Action)(() => MoveBottom(0)), (Action)Send, _input.Get<UIRect>()]);
    }

    void MoveBottom(float bottom)
    {
        if (_root == null)
            return; // closed meanwhile
        // An earlier slide would pull the same edge towards another target. When the new one ends,
        // the list is refreshed from its end, as its height has changed.
        Tween.KillAll(_root);
        Tween.To(_root, static root => root.offsetMin.Y, static (root, y) => root.offsetMin = root.offsetMin with { Y = y }, bottom, SlideSeconds)
            .OnEnd(() => LoopScrollManager.RefreshDataFromEnd(_talk));
    }

    void AskToClear()
    {
        // Copied now, since another partner may be chosen while the prompt is open; the talk that
        // was asked about is the one to clear.
        var uid = selectUId;
        SystemPrompt.ShowMsgBox("", Local("IsClearChat"), PromptType.Style.CANCEL_OK, _ => ChatModule.RemoveAllChatInfo(uid), sureText: Local("573"));
    }

    // Those who want to be friends

    /// <summary>So many more friends the role can have.</summary>
    static int Room
    {
        get
        {
            // Used if the configured limit is missing or not above zero. With a limit of 50 and 48
            // friends, Room is 2; with more friends than the limit it is negative, which HasRoom
            // treats as full.
            const int usual = 20;
            var most = GameConfigManager.GetIntVal("FriendListMax") is > 0 and var limit ? limit : usual;
            return most - (Role?.friendRecord.GetData().Count ?? 0);
        }
    }

    static bool HasRoom()
    {
        const int isFull = 160050;
        if (Room > 0)
            return true;
        SystemText.ShowNoneSystemText(isFull, null);
        return false;
    }

    static void AnswerApplication(string uid, bool agrees)
    {
        if (agrees)
            MessageHandler.OnLogicAgreeFriend(uid);
        else
            MessageHandler.OnLogicRemoveRecommond(uid);
        // Done for either answer, without waiting for the server's reply.
        ChatModule.RemoveApplications(uid);
    }

    /// <summary>
    /// Collected into a list at once, because the answers given while callers loop may change the
    /// talks that are searched here.
    /// </summary>
    static IEnumerable<string> Applicants => [.. ChatModule.recentFriendDic.Values.Where(static partner => partner.chatContentList.Exists(static line => line.specialType == MessageDefine.PrivateChatType.Friend)).Select(static partner => partner.uid)];

    public void AgreeAllFriend()
    {
        const int becameFull = 160051, agreed = 160009, nobodyAsked = 160010;
        if (!HasRoom())
            return;
        // Both are read once, before the first answer. With room for 2 and 5 applicants, two are
        // accepted, three stay unanswered and the message is becameFull.
        var (room, applicants) = (Room, Applicants.ToArray());
        foreach (var uid in applicants.Take(room))
        {
            ChatModule.SeeChat(uid);
            AnswerApplication(uid, agrees: true);
        }
        SystemText.ShowNoneSystemText(applicants.Length > room ? becameFull : applicants.Length > 0 ? agreed : nobodyAsked, null);
    }

    public void RefuseAllFriend()
    {
        const int refused = 160011, nobodyAsked = 160012;
        var applicants = Applicants.ToArray();
        // Refusing takes no room, so nobody is left out, unlike in AgreeAllFriend.
        foreach (var uid in applicants)
        {
            ChatModule.SeeChat(uid);
            AnswerApplication(uid, agrees: false);
        }
        SystemText.ShowNoneSystemText(applicants.Length > 0 ? refused : nobodyAsked, null);
    }
}
