/*
 * Shows who holds the five offices, the king's notice and the time to the next election, and lets
 * the king appoint, remove and write. OpenOffices starts the countdown and asks for the data,
 * which ShowOfficialInfo and ShowNoticeInfo put on the page. The waits are kept as ready text,
 * where empty means that nothing has to wait; BeginWait writes them, MustWait and FinishNotice
 * read them. Pages that lie over the window come through OpenPart, one at a time, and LeaveOffices
 * stops the timers and closes such a page.
 */
using static Vela.Client.MessageDefine.ENationOfficialType;

namespace Vela.Client;

public sealed partial class CampPanel // its offices, and what the king does with them
{
    /// <summary>
    /// The first three begin the names of timers: PostWait is followed by the office, and CountDown
    /// by "Over" for the short wait after zero. LeaveOffices clears by these beginnings, so a new
    /// timer here should start with one of them.
    /// </summary>
    const string CountDown = "CampInfoCountDown", NoticeWait = "NoticModifyCD", PostWait = "OfficalModifyCD", Yes = "573";
    const int ElectionHour = 10, Day = 86400;
    /// <summary>The server's clock may be a little behind.</summary>
    const float SecondsOfCount = 2;

    readonly Dictionary<ENationOfficialType, SceneObject> mObjOfficialDic = [];
    /// <summary>How long an office must stay as it is, as the player reads it.</summary>
    readonly Dictionary<ENationOfficialType, string> _postWaits = [];
    Button btnEdit = null!, btnOver = null!, btnAuthority = null!, btnActivity = null!;
    UIInputField inputNotice = null!;
    Text lblTime = null!;
    /// <summary>
    /// The first is the wait before a new notice, empty when there is none; the second is the last
    /// notice known, which FinishNotice puts back when it turns a text down.
    /// </summary>
    string noticeModifyCD = "", noticeContent = "";
    /// <summary>From then on the server judges what the king writes.</summary>
    bool _hasNotices;
    /// <summary>
    /// The ticket stands for a page still loading, _shownPart for one that has arrived. OpenPart
    /// looks at both before it loads another.
    /// </summary>
    Ticket? _part;
    SceneObject? _shownPart;

    /// <summary>The page with the officials' rights, while it is open.</summary>
    public CampAuthorityPanel? authorityPart { get; internal set; }

    void InitOffices()
    {
        // The numbers of the heads don't run in the order of the offices, so the pairs are written
        // out.
        foreach (var (post, head) in (ReadOnlySpan<(ENationOfficialType, string)>)
            [(NATION_OFFICIAL_ZhHSh, "headbg0"), (NATION_OFFICIAL_ZhFSh, "headbg3"), (NATION_OFFICIAL_TZh, "headbg1"), (NATION_OFFICIAL_ZhFW, "headbg4"), (NATION_OFFICIAL_JSh, "headbg2")])
            mObjOfficialDic[post] = ChildAt(Offices + head);
        (btnEdit, btnOver, inputNotice) = (ChildAt<Button>(Offices + "KingNotice/EditButton"), ChildAt<Button>(Offices + "KingNotice/OverButton"), ChildAt<UIInputField>(Offices + "KingNotice/Notice"));
        (btnAuthority, btnActivity, lblTime) = (ChildAt<Button>(Offices + "AuthorityBtn"), ChildAt<Button>(Offices + "ActivityBtn"), ChildAt<Text>(Offices + "ApplyCountDown"));
        BindButton(btnEdit, () => Edit(true));
        BindButton(btnOver, FinishNotice);
        BindButton(btnAuthority, () => OpenPart<CampAuthorityPanel>(part =>
        {
            (authorityPart, part.parentRoot) = (part, this);
            part.Open();
        }));
        BindButton(btnActivity, MessageHandler.OnLogicQueryActivity);
        Edit(false);
    }

    void OpenOffices()
    {
        // Forgets the last opening: until ShowNoticeInfo is called again, FinishNotice checks the
        // text itself.
        _hasNotices = false;
        BeginCountDown();
        MessageHandler.OnLogicQueryOfficialCd();
        MessageHandler.OnLogicLoopupOfficialNotice();
        MessageHandler.OnLogicOfficialHistory();
        Follow(ShowRights, Role?.ChangesOf("NationPost"));
        ShowRights();
    }

    /// <summary>What only officials see, and only the king.</summary>
    void ShowRights()
    {
        btnAuthority.sceneObject.SetActive(IsKing);
        btnActivity.sceneObject.SetActive(Role?.mOfficial is > NATION_OFFICIAL_None);
        // This runs again whenever the post changes, so it must not end the king's writing. A role
        // that is no longer king is taken out of it even halfway.
        if (!IsKing || !btnOver.sceneObject.activeSelf) // he may be writing
            Edit(false);
        if (Role?.officialDic is { Count: > 0 } officials)
            ShowOfficialInfo(officials, "", 0);
    }

    void LeaveOffices()
    {
        foreach (var timers in (ReadOnlySpan<string>)[CountDown, NoticeWait, PostWait])
            TimerManager.ClearTimerWithPrefix(timers);
        btnEdit.sceneObject.SetActive(false);
        // With this button off, the next ShowRights takes nobody to be writing and starts with the
        // notice locked.
        btnOver.sceneObject.SetActive(false);
        ClosePart();
    }

    void BeginCountDown()
    {
        var seconds = (int)UtilTools.Lasting(SecondsToElection(UtilTools.GetLocalDataTime()));
        ShowCountDown(seconds);
        TimerManager.CountDown(CountDown, seconds, left =>
        {
            ShowCountDown(left);
            // At zero the result may not be there yet, so ShowElected asks two seconds later, and
            // also starts the count for the next week.
            if (left == 0)
                TimerManager.AddTimer(CountDown + "Over", SecondsOfCount, _ => ShowElected());
        });
    }

    /// <summary>The votes are counted while the window is open.</summary>
    void ShowElected()
    {
        BeginCountDown();
        MessageHandler.OnLogicQueryOfficialCd();
        MessageHandler.OnLogicLoopupOfficialNotice();
    }

    void ShowCountDown(int left) => lblTime.text = Local("CampPanel_CountDown", UtilTools.ChangeSecsToTime(left));

    /// <summary>On Sundays at ten; that hour itself belongs to the next week.</summary>
    public static int SecondsToElection(DateTime now)
    {
        const int week = 7;
        // Sunday is day 0, so the remainder gives the days left until Sunday. Monday 10:00 gives 6
        // * 86400 + 36000 - 36000 = 518400, six days; Sunday 09:00 gives 3600.
        var seconds = (week - (int)now.DayOfWeek) % week * Day + ElectionHour * 3600 - (int)now.TimeOfDay.TotalSeconds;
        // Sunday 10:00 gives 0 and 11:00 gives -3600; a week is added, which makes 604800 and
        // 601200.
        return seconds > 0 ? seconds : seconds + week * Day;
    }

    // Who holds them

    public void ShowOfficialInfo(Dictionary<ENationOfficialType, OfficialInfoData> officials, string notice, long noticeCd)
    {
        // An empty notice means no news, not an erased one, so the old text stays.
        if (notice.Length > 0)
            inputNotice.text = noticeContent = notice;
        BeginWait(NoticeWait, noticeCd, wait => noticeModifyCD = wait);
        foreach (var (post, head) in mObjOfficialDic)
            if (officials.GetValueOrDefault(post) is { } official)
                ShowOfficial(post, head, official);
    }

    void ShowOfficial(ENationOfficialType post, SceneObject head, OfficialInfoData official)
    {
        var (isVacant, button) = (official.name.Length == 0, head.FindChild<Button>("Button")!);
        // The king can change only these two offices; on the other heads the button is hidden.
        var isKings = IsKing && post is (NATION_OFFICIAL_ZhFSh or NATION_OFFICIAL_ZhFW);
        button.sceneObject.SetActive(isKings);
        if (isKings)
        {
            // Each office has its own timer and its own text, so a wait on one doesn't hold up the
            // other.
            BeginWait(PostWait + post, official.cd, wait => _postWaits[post] = wait);
            head.FindChild<Text>("Button/Text")!.text = Local(isVacant ? "CampPanel_Appoint" : "CampPanel_Remove");
            // What the button does is settled here and not at the press, so it agrees with its
            // label until the next ShowOfficial.
            BindButton(button, () => (isVacant ? (Action<ENationOfficialType>)Appoint : Remove)(post), isVacant ? ButtonAniType.shake : ButtonAniType.none);
        }
        head.FindChild<Text>("Text")!.text = Role?.GetOfficialName(post) ?? "";
        var portrait = official.args.Length == 0 ? "" : UtilTools.GetSpriteName(official.job, official.sex);
        var hero = head.FindChild<UIImage>("hero")!;
        // Hidden when there is nothing to show, or the head would keep the portrait of the last
        // holder.
        hero.sceneObject.SetActive(portrait.Length > 0);
        if (portrait.Length > 0)
            BindIcon(hero, portrait);
        var name = head.FindChild<Text>("Name")!;
        name.sceneObject.SetActive(!isVacant);
        name.text = official.name;
        // Bound for a vacant office too; ShowMenu turns an empty name away.
        BindButton(head.Get<Button>(), () => ShowMenu(official));
    }

    static void BeginWait(string timer, long seconds, Action<string> tell)
    {
        void Tell(int left) => tell(left > 0 ? UtilTools.TimeFormat(left) : "");
        // Told once before the count starts, so a wait of 0 empties the text at once and an old
        // wait can't linger.
        Tell((int)seconds);
        TimerManager.CountDown(timer, seconds, Tell);
    }

    static void ShowMenu(OfficialInfoData official)
    {
        var name = official.name;
        // There is no menu for a vacant office or for the role itself.
        if (name.Length == 0 || name == Role?.Name)
            return;
        static SystemBtnItem Button(string key, Action<FriendRecordItem> act) => new(Local(key), player =>
        {
            // The menu goes first, so whatever the action opens doesn't appear beneath it.
            UIManager.HidePanel(nameof(InteractivePanel));
            act(player);
        });
        var isFriend = Role?.IsInFriendList(name) == true;
        UIManager.CreatePanel<InteractivePanel>(true,
        [
            (IReadOnlyList<SystemBtnItem>)
            [
                Button("GuildInfoPanel_MemberSee", _ => ThirdRolePanel.Show(name)),
                Button("GuildInfoPanel_MemberChat", player => ChatModule.OpenChatForPrivate(name, player.id)),
                isFriend ? Button("FriendPanel_Title_DeleteFriend", _ => SystemPrompt.ShowMsgBox("", Local("FriendPanel_Title_ConfirmDeleteFriend", name), PromptType.Style.CANCEL_OK,
                    _ => MessageHandler.OnLogicDeleteFriend(name), sureText: Yes)) : InteractivePanel.GetAddFriendBtn(),
                Button("FriendPanel_Title_BlackList", _ => MessageHandler.OnLogicAddBlackList(name)),
            ],
            new Information(name, ""), official,
        ]);
    }

    // The king gives them, and takes them back

    bool MustWait(ENationOfficialType post)
    {
        if (_postWaits.GetValueOrDefault(post, "") is not { Length: > 0 } wait)
            return false;
        Tell("CampPanel_CantAppointInCD", wait);
        return true;
    }

    void Appoint(ENationOfficialType post)
    {
        if (!MustWait(post) && Role is { } role)
            OpenPart<CampAppointmentPanel>(part => part.Open([post, role.officialDic]));
    }

    /// <summary>The holder stays to be seen until the server has agreed.</summary>
    void Remove(ENationOfficialType post)
    {
        // The empty name is what asks for removal; the same message with a name would appoint.
        if (!MustWait(post))
            SystemPrompt.ShowMsgBox("SystemPrompt_UI00031", Local("CampPanel_RemoveTip"), PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicAppoint("", (int)post), sureText: Yes);
    }

    /// <summary>Loads a page that lies over this one, unless there is one already.</summary>
    void OpenPart<T>(Action<T> open) where T : SubPanelLogic, new()
    {
        // A second press does nothing while a page is loading or lies open.
        if (_part is { IsOpen: true } || _shownPart.IsAlive())
            return;
        var ticket = Ticket.Renew(ref _part);
        UIManager.SpawnLayout(UIManager.LayoutPath + typeof(T).Name, args =>
        {
            var made = args is [SceneObject spawned] ? spawned : null;
            // ClosePart may have closed the ticket while the layout was loading; a layout that
            // comes too late goes back instead of appearing over a closed window.
            if (!ticket.Take() || made == null)
            {
                AssetManager.Despawn(made);
                return;
            }
            (_shownPart, made.name) = (made, typeof(T).Name);
            // Attached first, because the position and size set next are relative to the parent.
            made.transform.AttachTo(transform);
            (made.rect!.anchoredPosition, made.rect.sizeDelta) = (Vector2.Zero, Vector2.Zero);
            open(UIManager.ViewOn<T>(made));
        });
    }

    /// <summary>Closes the page that lies over this one.</summary>
    internal void ClosePart()
    {
        _part?.Close();
        if (_shownPart.Alive() is not { } part)
            return;
        // Emptied before the page closes, so a call back into ClosePart from there finds nothing
        // left to do.
        _shownPart = null;
        part.Get<SubPanelLogic>()!.Close();
        part.Destroy();
    }

    // The notice

    void Edit(bool on)
    {
        btnEdit.sceneObject.SetActive(!on && IsKing);
        btnOver.sceneObject.SetActive(on);
        inputNotice.readOnly = !on;
        if (on)
            inputNotice.Select();
    }

    void FinishNotice()
    {
        Edit(false);
        // Once notices have arrived the text goes out unchecked, even when empty or within the
        // wait.
        if (_hasNotices)
        {
            MessageHandler.OnLogicEditOfficialNotice(inputNotice.text);
            return;
        }
        // Until then both rules are checked here. If either fails, the last notice comes back, and
        // a wait is named before an empty text.
        if (noticeModifyCD.Length == 0 && inputNotice.text.Length > 0)
        {
            MessageHandler.OnLogicNotice(inputNotice.text);
            return;
        }
        inputNotice.text = noticeContent;
        if (noticeModifyCD.Length > 0)
            Tell("CampPanel_CantModifyNoticeInCD", noticeModifyCD);
        else
            Tell("CampPanel_CantEmptyNotice");
    }

    /// <summary>The notice of the officials isn't shown.</summary>
    public void ShowNoticeInfo(string ofKing, string ofOfficials)
    {
        _hasNotices = true;
        noticeContent = ofKing.Length > 0 ? ofKing : Local($"CampPanel_NoticeNone1_{Role?.Nation}");
        if (!btnOver.sceneObject.activeSelf) // else the king is writing a new one
            inputNotice.text = noticeContent;
    }
}
