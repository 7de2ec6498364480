/*
 * Drives the bounty panel: one scroll list shows the board, the player's own bounties or the
 * hunts, whichever curActivePanel names. Choosing a list calls Ask, which registers a callback
 * with the role and sends the request; the answer fills the role's list and the callback draws it
 * through Show. Server news arrive in OnMsgWanted after the role has handled them, and either ask
 * for the list anew or redraw what is there. AddRepeat sets the timers by which the rows keep
 * their time current.
 */
using static Vela.Client.MessageDefine.OfferRewardS2CMsg;
using static Vela.Client.MessageDefine.WantedC2SMsg;

namespace Vela.Client;

/// <summary>Bounties: those on the board, the player's own, and whom it hunts; beside them who sets and who earns most.</summary>
public sealed partial class WantedPanel : PanelLogic
{
    /// <summary>
    /// Only WantedList, MyWanted and MyReward can be asked for by Ask; with the others it does
    /// nothing.
    /// </summary>
    public enum SubPanel
    {
        none, WantedList,
        /// <summary>The rankings, which stand beside the list.</summary>
        WantedRank, RewardRank,
        MyWanted, MyReward, worldWanted,
    }

    /// <summary>Keys of <see cref="CRoleObject.RegistCallback"/> for rankings.</summary>
    public enum WantedLocalCallBackID { RewardRankList = -1, WantedRankList = -2 }

    /// <summary>
    /// The upper figure beside the number of hunts in ShowHunts.
    /// </summary>
    const int MostHunts = 10;

    Text _empty = null!;
    SceneObject _menu = null!;

    /// <summary>The list that shows.</summary>
    public SubPanel curActivePanel { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        (_empty, _menu) = (Child<Text>("Text_Null"), Child("PopupMenu"));
        BindButton(Child<Button>("Button0"), () => ShowView(system: true));
        BindButton(Child<Button>("Button1"), () => ShowView(system: false));
        BindButton(Child<Button>("PopupBtn"), () => _menu.SetActive(true));
        BindButton(Child<Button>("ClosePopMenu"), () => _menu.SetActive(false));
        // A toggle also reports when it goes off, which Choose passes over; otherwise switching
        // would choose the old list as well.
        BindUIToggle(Child<UIToggle>("Wanted"), on => Choose(on, SubPanel.WantedList));
        BindUIToggle(Child<UIToggle>("MyWanted"), on => Choose(on, SubPanel.MyWanted));
        BindUIToggle(Child<UIToggle>("MyReward"), on => Choose(on, SubPanel.MyReward));
        // The help picture is itself a button, so a click on it closes the help just as BtnClose
        // does.
        var help = Child<Button>("MonsterBg");
        BindButton(Child<Button>("Button_Help"), () => help.sceneObject.SetActive(true));
        BindButton(help, () => help.sceneObject.SetActive(false), ButtonAniType.none);
        BindButton(Child<Button>("BtnClose"), () => help.sceneObject.SetActive(false));
        InitRankings();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("Button_Publish"), () => UIManager.CreatePanel<WantedPublishPanel>());
        if (Role is { } role)
        {
            Listeners.Add(role, "DayChaseNum", ShowHunts, now: true);
            // The board depends on the record of hunts, which decides whether Get is on, so it is
            // drawn again when the record changes.
            Follow(ShowBoard, role.wantedTrackRecordData);
        }
        ShowView(system: false);
        // On the first opening Choose sets the list and asks. Later curActivePanel still holds the
        // last list, and Choose would return early for it, so Ask is called directly.
        if (curActivePanel == SubPanel.none)
            Choose(true, SubPanel.WantedList);
        else
            Ask(); // it stayed loaded
        _rankTabs[0]();
    }

    void ShowHunts(IGameSceneObject? role) => Write("dayChaseNum", Local("DayChaseNum", Role?.dayChaseNum, MostHunts));

    /// <summary>Hunts of the system, or bounties of players.</summary>
    void ShowView(bool system)
    {
        Show("TeamWanted", system);
        Show("PlayerWanted", !system);
        _menu.SetActive(false);
        var (mark, label) = (Child("BgSelected"), Child<Text>("TextSelected"));
        // One mark and one label serve both buttons and are moved to the one chosen.
        foreach (var part in new[] { mark, label.sceneObject })
            part.transform.AttachTo(Child<Button>(system ? "Button0" : "Button1").transform);
        label.text = Local(system ? "WantedPanel_SystemWanted" : "WantedPanel_PlayerWanted");
    }

    // The lists

    void Choose(bool on, SubPanel list)
    {
        if (!on)
            return;
        _menu.SetActive(false);
        // The menu closes even if the list shown is picked again, but nothing is asked then.
        if (list == curActivePanel)
            return;
        // Set before Ask, which goes by it. From here on Show also drops late answers for the
        // former list.
        curActivePanel = list;
        Ask();
    }

    /// <summary>Has the server tell the list anew that shows.</summary>
    void Ask()
    {
        // In each case the callback is registered before the request is sent, so the answer cannot
        // find nobody waiting.
        var title = Child<Text>("SelectTitle");
        switch (curActivePanel)
        {
            case SubPanel.WantedList:
                title.text = Local("WantedPanel_Button_WantedList");
                CRoleObject.RegistCallback((int)OFFER_REWARD_CS_REQUEST_LIST, CallbackWantedList);
                MessageHandler.OnLogicWantedRequestWantedList();
                break;
            case SubPanel.MyWanted:
                title.text = Local("WantedPanel_Button_MyWanted");
                CRoleObject.RegistCallback((int)OFFER_REWARD_CS_REQUEST_OFFER_INFO, CallbackMyWanted);
                MessageHandler.OnLogicWantedRequestMyWantedList();
                break;
            case SubPanel.MyReward:
                title.text = Local("WantedPanel_Button_MyReward");
                CRoleObject.RegistCallback((int)OFFER_REWARD_CS_REQUEST_SEIZE_INFO, CallbackMyReward);
                MessageHandler.OnLogicWantedRequestMyRewardList();
                break;
        }
    }

    /// <summary>
    /// The count is not needed, as the rows are read from the role. A named method is used so that
    /// RegistCallback recognises it and does not add it twice.
    /// </summary>
    public void CallbackWantedList(int count) => ShowBoard();

    void ShowBoard() => Show(SubPanel.WantedList, Role?.wantedItemList, "WantedPanel_Null_WantedList", (WantedItem row, int i, WantedItemData order) =>
    {
        row.name = $"wantedItem_{i}";
        // Overrides the state from the server for a bounty already in the hunt record, so that the
        // row turns Get off.
        if (Role?.wantedTrackRecordData.Has(order.uID) == true)
            order.localState = 0;
        row.Open([new WantedItem.WantedItemParam { data = order, action = () => AskToTake(order), detailAction = () => LookAt(order.targetName, this) }, (i + 1).ToString()]);
    });

    public void CallbackMyWanted(int count) => Show(SubPanel.MyWanted, Role?.myWantedItemList, "MyWantedItem_Null", (MyWantedItem row, int i, MyWantedItemData order) =>
    {
        row.name = $"myWantedItem_{i}";
        row.Open(
        [
            new MyWantedItem.MyWantedItemParam
            {
                // The row passes the bounty's id, but a player is looked up by name, so it is
                // ignored. No panel is given to LookAt, so this one stays open; from the board and
                // the hunts it hides.
                data = order, getFunc = MessageHandler.OnLogicWantedGetReward, detailFunc = _ => LookAt(order.targetName),
                addFunc = amount =>
                {
                    // The row has checked only the least amount; here the amount actually entered
                    // is checked before it is sent.
                    if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, amount, jumpTo: true, completeCallBack: null, showTip: true) == true)
                        MessageHandler.OnLogicWantedAddReward(order.uID, amount);
                },
            },
        ]);
    });

    public void CallbackMyReward(int count) => Show(SubPanel.MyReward, Role?.myRewardItemList, "MyReawrdItem_Null", (MyRewardItem row, int i, MyRewardItemData order) =>
    {
        row.name = $"myRewardItem_{i}";
        row.Open(
        [
            new MyRewardItem.MyRewardDataParam
            {
                data = order, giveUpFunc = () => MessageHandler.OnLogicWantedGiveUpTask(order.uid), detailFunc = () => LookAt(order.targetName, this),
                callPublisherFunc = () =>
                {
                    HideSelf();
                    ChatModule.ShowButtonList(new InteractivePanelInfo { name = order.publisherName });
                },
                followFunc = () =>
                {
                    // The panel hides first; the walk starts later, when the server has told the
                    // place.
                    HideSelf();
                    Role?.GoToWanted();
                },
            },
        ]);
    });

    /// <summary>Fills the list, unless another one shows by now.</summary>
    void Show<TRow, T>(SubPanel list, List<T>? orders, string emptyText, Action<TRow, int, T> fill) where TRow : SubPanelLogic, new()
    {
        // Example: the player switches to MyWanted while the board is on its way. The role still
        // stores the board, but as WantedList is no longer the active list, nothing is drawn over
        // MyWanted.
        if (list != curActivePanel || !this.IsAlive() || !isShowing)
            return;
        // Without a role orders is null, which is drawn as an empty list and clears former rows.
        Child<LoopList>("LoopScrollView").Show([.. (orders ?? []).Index()], (TRow row, (int Index, T Order) entry) => fill(row, entry.Index, entry.Order));
        _empty.sceneObject.SetActive(orders is not { Count: > 0 });
        _empty.text = Local(emptyText);
    }

    /// <summary>
    /// Nothing is sent before the box calls back. The board changes only when the server confirms,
    /// through OnMsgWanted.
    /// </summary>
    static void AskToTake(WantedItemData order) =>
        SystemPrompt.ShowMsgBox(Local("WantedPanel_MsgBox_ConfirmTitle"), Local("WantedPanel_MsgBox_ConfirmContent", order.targetName, order.award),
            PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicWantedGetTask(order.uID));

    /// <summary>Shows who a player is, once the game can.</summary>
    /// <param name="instead">The panel whose place that takes.</param>
    internal static void LookAt(string name, PanelLogic? instead = null)
    {
        if (!CanLook)
            return;
        UIManager.CreatePanel<ThirdRolePanel>(true, [name]);
        // Hidden only after the other panel was created; when CanLook is false the method has
        // returned and the caller's panel stays.
        instead.Alive()?.HideSelf();
    }

    /// <summary>
    /// Goes by whether the panel has a template; the hunt rows hide their detail button by the same
    /// test.
    /// </summary>
    internal static bool CanLook => UiPanelData.GetTpl("ThirdRolePanel") is not null;

    // News

    /// <summary>The role knows already what the server has told.</summary>
    public void OnMsgWanted(int nid, ValueList args)
    {
        if (Role is not { } role)
            return;
        // Value 1 is a bounty id only in some messages; for a completed hunt it is the result, a
        // number. Hence the check of its type before it is read as text.
        var (what, order) = ((OfferRewardS2CMsg)args.GetInt32(0, 0), args.GetType(1) == VarType.VT_STRING ? args.GetString(1, "") : "");
        switch (what)
        {
            // These cases ask again only if the list concerned is showing. Another list needs
            // nothing now, since choosing it asks the server anyway.
            case OFFER_REWARD_SC_TASK_COMPLETE when curActivePanel is SubPanel.MyReward or SubPanel.WantedList:
            case OFFER_REWARD_SC_ISSUE_TASK_SUC or OFFER_REWARD_SC_NOTICE_ISSUER_TASK_ACEEPT or OFFER_REWARD_SC_NOTICE_ISSUER_TASK_SUC when curActivePanel == SubPanel.MyWanted:
            case OFFER_REWARD_SC_TAKE_TASK_SUC when curActivePanel == SubPanel.MyReward:
                Ask();
                break;
            // The role has already removed the bounty, so drawing again is enough.
            case OFFER_REWARD_SC_TAKE_REWARD_SUC:
                CallbackMyWanted(role.myWantedItemList.Count);
                break;
            case OFFER_REWARD_SC_GIVE_UP_TASK_SUC:
                // The role's handler only ends the hunt, so the row is removed here. Show then
                // draws it only if the hunts are on view.
                role.myRewardItemList.RemoveAll(taken => taken.uid == order);
                CallbackMyReward(role.myRewardItemList.Count);
                break;
            case OFFER_REWARD_SC_ADD_TASK_REWARD_SUC when role.myWantedItemList.Find(own => own.uID == order) is { } raised:
                // The message tells the increase, not the total: 500 raised by 200 becomes 700
                // without asking for the list again.
                raised.awardNum += args.GetInt32(2, 0);
                CallbackMyWanted(role.myWantedItemList.Count);
                break;
            // The list itself is unchanged; drawing it again lets the hunt record turn off Get for
            // the bounty just taken.
            case OFFER_REWARD_SC_TAKE_TASK_SUC when curActivePanel == SubPanel.WantedList:
                ShowBoard();
                break;
        }
    }

    // Time

    /// <summary>Calls back when a row has to say another time: see <see cref="BountyTime.UntilChange"/>. It gets what is left by then, and the name.</summary>
    public static void AddRepeat(string name, long remaining, TimerManager.TimerManagerHandler handler)
    {
        // With 150 seconds left the period is 150 % 60 = 30, and the handler is told 120. With 0
        // or less UntilChange gives 0, and a timer of that name is destroyed.
        if (BountyTime.UntilChange(remaining) is > 0 and var period)
            TimerManager.AddTimerRepeat(name, period, handler, [remaining - period, name]);
        else
            TimerManager.Destroy(name);
    }
}
