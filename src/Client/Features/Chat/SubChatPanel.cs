/*
 * Ties the chat panel together: its setup, opening and closing, the channel tabs, and the bar that
 * replaces the input where the player can't speak. OnInit wires the controls once; OnOpen
 * subscribes, picks a channel from the arguments, loads its lines and slides the panel in, and
 * OnClose undoes this. The current channel is held in ChatModule.CurChatChannel, not here, and a
 * switch by tab goes through OnChooseChannel, which refreshes the bar, the lines and the
 * countdown.
 */
namespace Vela.Client;

/// <summary>
/// The chat: channels on the left, what was said there, and a field to answer. It opens with nothing, with a <see cref="ChatType"/>, the horn's included,
/// or with a <see cref="ChatOpenType"/> and what belongs to it.
/// </summary>
public partial class SubChatPanel : SubPanelLogic
{
    const string NotHere = "ChatPanel_CanNotSpeak";
    const float SlideSeconds = .5f, OutOfSight = -900, Width = 544;

    /// <summary>
    /// The order matters: an index here is also the index into mTabActions, and the first entry is
    /// the fallback for a channel without a tab.
    /// </summary>
    static readonly (ChatType Channel, string Button)[] Channels =
    [
        (ChatType.Complex, "BtnComplex"), (ChatType.World, "BtnWorld"), (ChatType.Guild, "BtnGuild"), (ChatType.Team, "BtnTeam"), (ChatType.Scene, "BtnScene"),
        (ChatType.TeamInvite, "BtnTeamInvite"), (ChatType.System, "BtnSystem"),
    ];

    /// <summary>What would lie over the chat.</summary>
    static readonly string[] HiddenMeanwhile = ["DownloadPanel", "GuidePanel"];

    List<Action> mTabActions = [];
    /// <summary>
    /// False while the code itself presses a tab, so that the tab is marked but OnChooseChannel
    /// isn't called.
    /// </summary>
    bool bInvokeEvent = true;
    UIRect _ground = null!;

    static void Hint(string key) => SystemText.ShowNoneSystemText(key, 2);

    public override void OnInit()
    {
        _ground = Child("BG").rect!;
        InitLines();
        InitWriting();
        InitHorn();
        AddEventToChannelBtn();
        BindButton(Child<Button>("Btn_Friend"), static () => OpenIfThere("FriendPanel"));
    }

    // Open and closed

    public override void OnOpen(Args? args)
    {
        Listeners.Add(Role, "TeamID", OnRightsChanged);
        Listeners.Add(Role, "GuildName", OnRightsChanged);
        Listeners.Add(Role, "Level", OnRightsChanged);
        Listeners.Add(Role?.BagChanges, OnPackDataChange);
        // These callbacks belong to ChatModule, which outlives the panel, so OnClose has to take
        // them off by hand.
        ChatModule.StartChatCDCallback += StartSenBtnTimeDown;
        ChatModule.DelChatCDCallback += DelSendBtnTimeDown;
        RefreshChannelBtn(args);
        // Comes after RefreshChannelBtn, so a channel passed along with a link replaces the one
        // chosen there.
        OpenFor(args);
        ChatModule.TakeUpWorldRest();
        // The current channel is already set at this point; without isFirst the call would take it
        // for no change and load nothing.
        OnChooseChannel(ChatModule.CurChatChannel, isFirst: true);
        SetChannelBtnSelected(ChatModule.CurChatChannel);
        _ground.anchoredPosition = _ground.anchoredPosition with { X = OutOfSight };
        _ground.AnchorXTo(0, SlideSeconds).OnEnd(StartSpecialScreenFit);
        ShowOthers(false);
        Show("SpeakerPanel", false);
        // Has to follow the line that hides the box. It runs the horn button's handler, so the
        // same level and VIP limits hold for this way in.
        if (args is [ChatType.Speaker])
            OnClickSpeakerBtn();
    }

    /// <summary>What it was opened for.</summary>
    void OpenFor(Args? args)
    {
        switch (args)
        {
            case [ChatOpenType.openButtonList, ChatInfo line, ..]:
                ShowButtonList(line);
                break;
            case [ChatOpenType.forUrl, var channel, var link, ..]:
                // Setting the value is enough, as OnOpen loads the channel right afterwards.
                if (channel is ChatType chosen)
                    ChatModule.CurChatChannel = chosen;
                // Anything that isn't a ChatUrl becomes null, which empties the field.
                AddUrl(link as ChatUrl);
                break;
        }
    }

    public override void OnClose()
    {
        base.OnClose();
        ChatModule.StartChatCDCallback -= StartSenBtnTimeDown;
        ChatModule.DelChatCDCallback -= DelSendBtnTimeDown;
        // A slide that is still running would go on moving the closed panel.
        Tween.KillAll(_ground);
        Tween.KillAll(_root);
        ClearChatItem();
        ShowOthers(true);
        ChatModule.CurVoicePlayingItem = null;
        if (SpecialScreen.BFitScreen)
            Instance.Get<SpecialScreen>()?.ClearScreenFitDic(nameof(ChatPanel));
        if (UIManager.HasPanel<FaceBagPanel>())
            UIManager.HidePanel(nameof(FaceBagPanel));
    }

    void ShowOthers(bool shown)
    {
        var own = ((UIRect)transform).size;
        foreach (var panel in HiddenMeanwhile)
            UIManager.GetPanelScript(panel)?.sceneObject.SetActive(shown);
        // The second value is the covered part of the screen: a panel of 1280 by 720 on a screen
        // of the same shape gives 544 / 1280 = 0.425 across and 1 in height.
        UIManager.GetPanelScript<PlayerMainPanel>()?.ShowChatLines(shown, shown ? default : new(Width / own.X, own.Y / own.X * Screen.width / Screen.height));
        SystemText.StandBeside(shown ? 0 : Width);
    }

    void StartSpecialScreenFit()
    {
        if (!SpecialScreen.BFitScreen || Instance.Get<SpecialScreen>() is not { } screen)
            return;
        screen.AddToScreenFitDic(nameof(ChatPanel), [_root], []);
        screen.OnScreenRotate();
    }

    // Channels

    void AddEventToChannelBtn()
    {
        var tabs = Array.ConvertAll(Channels, entry => new ToggleTab
        {
            btnTab = Child<Button>(entry.Button), m_TabText = Child(entry.Button).FindChild<Text>("Text"),
            m_ToggleAction = () =>
            {
                if (bInvokeEvent)
                    OnChooseChannel(entry.Channel, isFirst: false);
            },
        });
        mTabActions = BindTab(tabs, Child<Image>("Selected"), Child<Text>("ActiveText"));
    }

    /// <summary>Roles of several servers hear each other in their battle only.</summary>
    void RefreshChannelBtn(Args? args)
    {
        var isWar = ChatModule.bInCrossServer;
        foreach (var (_, button) in Channels)
            Show(button, !isWar);
        // Outside a cross-server battle the scene channel has a button in camp attack scenes only.
        Show("BtnScene", isWar || CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_CAMP);
        Show("BtnHorn", !isWar);
        if (isWar || Role is { IsDead: true })
            Show("Btn_Friend", false);
        // A battle forces Scene, whatever was asked for. Otherwise a single argument counts if it
        // has a tab; Speaker has none, so the chat opens on Complex with the horn's box over it.
        ChatModule.CurChatChannel = isWar ? ChatType.Scene : args is [ChatType channel] && Array.Exists(Channels, entry => entry.Channel == channel) ? channel : ChatType.Complex;
    }

    /// <summary>
    /// FindIndex gives -1 for a channel without a tab, which Max turns into 0, the Complex tab.
    /// </summary>
    static int GetChannelIndex(ChatType channel) => Math.Max(Array.FindIndex(Channels, entry => entry.Channel == channel), 0);

    /// <summary>Marks a channel's tab; the channel is chosen already.</summary>
    void SetChannelBtnSelected(ChatType channel)
    {
        bInvokeEvent = false;
        mTabActions[GetChannelIndex(channel)]();
        bInvokeEvent = true;
    }

    void OnChooseChannel(ChatType channel, bool isFirst)
    {
        // Tapping the tab that is already open would otherwise reload its lines and lose the
        // reading position.
        if (channel == ChatModule.CurChatChannel && !isFirst)
            return;
        ChatModule.CurChatChannel = channel;
        UIManager.GetPanelScript<PlayerMainPanel>()?.SetChatRPState(channel, false);
        // A lock left from the previous channel would hold back new lines in this one.
        bLockScroll = false;
        ChangeChatMaskBarState(channel);
        ShowLines();
        ShowRest();
    }

    // Who may speak where

    void OnRightsChanged(IGameSceneObject? role) => ChangeChatMaskBarState(ChatModule.CurChatChannel);

    void ChangeChatMaskBarState(ChatType channel)
    {
        // Without a role the comparisons with null are false, so World, Guild and Team fall
        // through to the default and the field stays open.
        switch (channel)
        {
            case ChatType.World when Role?.mLevel < ChatModule.worldLimitLevel:
                SetChatMaskBar("ChatPanel_NoWorldLevel");
                break;
            case ChatType.Guild when Role?.mstrGuildName.Length == 0:
                SetChatMaskBar("ChatPanel_NoGuild", "434", "UnionListPanel");
                break;
            case ChatType.Team when Role?.teamID == 0:
                SetChatMaskBar("ChatPanel_NoTeam", "39", "TeamPanel");
                break;
            case ChatType.System or ChatType.TeamInvite or ChatType.Complex:
                SetChatMaskBar(NotHere);
                break;
            default:
                SetChatMaskBar("");
                break;
        }
    }

    /// <summary>Lies over the field, with the reason and a button to the panel that helps.</summary>
    void SetChatMaskBar(string reason, string help = "", string panel = "")
    {
        Show("ChatMaskBG", reason.Length > 0);
        Show("InputPart", reason.Length == 0);
        ShowSpeakButton(reason.Length == 0);
        if (reason.Length == 0)
            return;
        Write("TextChatMask", Local(reason));
        // The reason shows in any case; the button needs a panel that has a template and a role
        // that is alive.
        var canHelp = panel.Length > 0 && UiPanelData.GetTpl(panel) is not null && Role is { IsDead: false };
        Show("ChatMaskBtn", canHelp);
        if (!canHelp)
            return;
        Write("TextChatMaskBtn", Local(help));
        BindButton(Child<Button>("ChatMaskBtn"), () =>
        {
            UIManager.HidePanel(nameof(ChatPanel)); // it would cover the page
            UIManager.CreatePanel(panel, true, false, null);
        });
    }

    /// <summary>To speak instead of writing.</summary>
    partial void ShowSpeakButton(bool shown);
}
