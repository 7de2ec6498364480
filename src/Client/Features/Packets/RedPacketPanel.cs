/*
 * Shows the red packets of one tab at a time as pooled cards, with views for the phrase, the
 * ranking and sending laid over them. OpenTab picks the kind and RefreshRPItems redraws its cards
 * from dicRPs, which is replaced whenever the server sends a new list. A tap on a card sets
 * isC2Sing, which blocks further taps and tab changes until an answer or the timer clears it.
 * Answers find their card by uid, change its packet and then renew the marks on the tabs.
 */
namespace Vela.Client;

/// <summary>
/// Red packets: those for everybody, and those of the player's guild. Opened with a <see cref="SendRPType"/> and the packets by their kind, or
/// with the first alone, as links do; then it asks for them.
/// </summary>
public sealed class RedPacketPanel : PanelLogic
{
    public enum SubUIType { RP, PW, Rank, Success }

    const string WaitTimer = "RedPacketWait";
    const float LongestWait = 5;

    /// <summary>
    /// Filled by OpenSubUI when a view is first needed and kept when the panel closes; OnLeave only
    /// hides them. Success has no entry, being a plain child of the panel.
    /// </summary>
    readonly Dictionary<SubUIType, SubPanelLogic> subUIs = [];
    /// <summary>
    /// The cards now borrowed from the pool, for the current tab only. A card given back must leave
    /// this list too, or ClearCards would give it back twice.
    /// </summary>
    readonly List<RedPacketItem> listRedPacketItems = [];
    Dictionary<SendRPType, List<RedPacketInfo>> dicRPs = [];
    /// <summary>
    /// MAX_RED_PACKET_TYPE_NUM stands for no tab drawn yet.
    /// </summary>
    SendRPType curRPType = SendRPType.MAX_RED_PACKET_TYPE_NUM;

    public SendRPType CurRpType => curRPType;

    /// <summary>A card was tapped and the server hasn't answered. It isn't waited for long.</summary>
    public bool isC2Sing
    {
        get;
        set
        {
            // Setting true starts a timer that sets false again after 5 seconds, so a lost answer
            // can't lock the cards; setting false removes the timer.
            field = value;
            if (value)
                TimerManager.AddDelayTimer(WaitTimer, LongestWait, _ => isC2Sing = false);
            else
                TimerManager.Destroy(WaitTimer);
        }
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("WorldRPBtn"), () => OpenTab(SendRPType.WORLD_RED_PACKET));
        BindButton(Child<Button>("GuildRPBtn"), () => OpenTab(SendRPType.GUILD_RED_PACKET));
        BindButton(Child<Button>("SendGuildRPBtn"), SendGuildPacket);
        BindButton(Child<Button>("SendWorldRPBtn"), static () =>
        {
            UIManager.CreatePanel<VipPanel>(true, [VipPanelScript.Recharge]);
            Hint("36"); // why there
        });
        BindButton(Child<Button>("Close"), HideSelf);
        BindButton(Child<Button>("BtnHelp"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["RedPacket"]));
        foreach (var button in (ReadOnlySpan<string>)["SuccessBtn", "SuccessPanel"])
            BindButton(Child<Button>(button), () => Show("SuccessPanel", false));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Must come before OpenTab, which does nothing while an answer is awaited.
        isC2Sing = false;
        SystemText.HideSingleBroadcast();
        if (showParams is [_, Dictionary<SendRPType, List<RedPacketInfo>> packets])
            dicRPs = packets;
        // The answer goes to RefreshRPItems, which doesn't ask again, so an empty list causes no
        // loop.
        if (dicRPs.Count == 0)
            MessageHandler.OnLogicRequstRedPacketList();
        curRPType = SendRPType.MAX_RED_PACKET_TYPE_NUM; // so that its cards are drawn in any case
        // The tab is matched as an int: 1 opens the guild's packets, while 0, -1 or no number
        // opens those for everybody.
        OpenTab(showParams is [int tab, ..] && tab == (int)SendRPType.GUILD_RED_PACKET ? SendRPType.GUILD_RED_PACKET : SendRPType.WORLD_RED_PACKET);
        CheckRedPointState();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        ClearCards();
        foreach (var view in subUIs.Values)
            if (view.IsOpened)
                view.Hide();
        isC2Sing = false;
        dicRPs = [];
        curRPType = SendRPType.MAX_RED_PACKET_TYPE_NUM;
        Show("SuccessPanel", false);
        // The index -1 makes the role search the new list for an open packet and set the sign on
        // the main screen; false keeps the panel from opening again.
        Role?.RequestRedPacket(false, -1);
    }

    // Which of them

    public void OpenTab(SendRPType type)
    {
        if (type == SendRPType.GUILD_RED_PACKET && Role?.IsJionGuild() != true)
        {
            Hint("5");
            type = SendRPType.WORLD_RED_PACKET;
        }
        // Changing tabs gives the cards back, and the awaited answer could then no longer find its
        // card.
        if (type == curRPType || isC2Sing)
            return;
        curRPType = type;
        var isGuild = type == SendRPType.GUILD_RED_PACKET;
        var marker = Child("Selected").transform;
        marker.AttachTo(Child(isGuild ? "GuildRPBtn" : "WorldRPBtn").transform);
        // First among its siblings, the marker is drawn beneath the button's other children.
        marker.SetAsFirstSibling();
        Show("SendGuildRPBtn", isGuild);
        Show("SendWorldRPBtn", !isGuild);
        RefreshRPItems();
    }

    /// <summary>The server has told anew what there is.</summary>
    public void RefreshRPItems(Dictionary<SendRPType, List<RedPacketInfo>> packets)
    {
        isC2Sing = false;
        dicRPs = packets;
        RefreshRPItems();
        CheckRedPointState();
    }

    /// <summary>Those that the player can take of come first.</summary>
    void RefreshRPItems()
    {
        ClearCards();
        // False sorts before true and the sort is stable, so packets not yet taken come first and
        // the server's order holds within both groups. An empty packet that the player hasn't
        // taken from still stands in the first group.
        var packets = (dicRPs.GetValueOrDefault(curRPType) ?? []).OrderBy(static packet => packet.IsTaken).ToArray();
        Show("EmptyImg", packets.Length == 0);
        foreach (var packet in packets)
        {
            // If the pool has nothing to give, drawing ends here and the cards made so far stay.
            if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RedPacketItem, Child("RedPacketItem")) is not { } made)
                return;
            made.transform.AttachTo(Child("MainContent").transform);
            var card = UIManager.ViewOn<RedPacketItem>(made);
            card.redpacketPanel = this;
            card.Open([packet]);
            listRedPacketItems.Add(card);
        }
    }

    void ClearCards()
    {
        foreach (var card in listRedPacketItems)
            GiveBack(card);
        listRedPacketItems.Clear();
    }

    static void GiveBack(RedPacketItem card)
    {
        card.Close();
        PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RedPacketItem, card.sceneObject);
    }

    /// <summary>
    /// Reads the packets' present state, so it has to run after counts, taken marks or lists have
    /// changed.
    /// </summary>
    void CheckRedPointState()
    {
        Show("WorldRP", HasOpen(SendRPType.WORLD_RED_PACKET));
        Show("GuildRP", HasOpen(SendRPType.GUILD_RED_PACKET));
    }

    bool HasOpen(SendRPType type) => dicRPs.GetValueOrDefault(type)?.Exists(static packet => packet.IsOpen) == true;

    // What came of a tap on a card

    public void OnSuccessTake(string uid, int count, string playerName)
    {
        isC2Sing = false;
        OpenSubUI(SubUIType.Success, [count]);
        // The success view is shown even if the card is gone, for instance after a late answer.
        if (FindCard(uid) is { } card)
        {
            (card.rpInfo!.WasTaken, card.rpInfo.residualCount) = (true, card.rpInfo.residualCount - 1);
            // The packet is changed before this, since the card picks its text by the count: from
            // 1 share to 0 it shows text 17, from 3 to 2 text 16.
            card.Refresh([true]);
        }
        CheckRedPointState();
    }

    /// <param name="reason">0 and 2: it is gone, 3: others have it all, 4: the player had a share, 5: that wasn't the phrase.</param>
    public void OnFailedTake(string uid, int reason)
    {
        isC2Sing = false;
        if (FindCard(uid) is not { } card)
            return;
        switch (reason)
        {
            case 0 or 2:
                listRedPacketItems.Remove(card);
                // The packet must leave the list as well as the screen, or it would come back when
                // the tab is next drawn.
                dicRPs.GetValueOrDefault(curRPType)?.Remove(card.rpInfo!);
                GiveBack(card);
                Show("EmptyImg", listRedPacketItems.Count == 0);
                Hint("1");
                break;
            case 3:
                card.Refresh([true, true]);
                Hint("2");
                break;
            case 4 or 5:
                // The texts are numbered one below the reasons: 4 shows "3" and 5 shows "4". The
                // card stays as it is.
                Hint((reason - 1).ToString());
                break;
        }
        CheckRedPointState();
    }

    RedPacketItem? FindCard(string uid) => listRedPacketItems.Find(card => card.rpInfo?.uid == uid);

    internal static void Hint(string key, params Args arguments) => SystemText.ShowNoneSystemText(GetString(key, StringType.RedPacket, arguments), 2);

    // Views over the cards

    public void OpenSubUI(SubUIType type, Args args)
    {
        if (type == SubUIType.Success)
        {
            Write("SuccessContent", GetString("7", StringType.RedPacket, args));
            Show("SuccessPanel", true);
            return;
        }
        // The view is built once and stored; later calls only open it with new arguments.
        if (!subUIs.TryGetValue(type, out var view))
            subUIs[type] = view = type switch
            {
                SubUIType.RP => Add<SubRPPanel>("Root/RedPacketPanel"),
                SubUIType.PW => Add<SubRPPWPanel>("Root/PasswordPanel"),
                _ => Add<SubRPRankPanel>("Root/RankPanel"),
            };
        view.Open(args);
    }

    T Add<T>(string path) where T : SubPanelLogic, IOfRedPacketPanel, new()
    {
        var view = UIManager.ViewOn<T>(ChildAt(path));
        // Set before OpenSubUI first opens the view, so the view can already reach its panel then.
        view.redPacketPanel = this;
        return view;
    }

    void SendGuildPacket()
    {
        var level = GameConfigManager.GetIntVal("RedPacketLevelLimit");
        if (Role is not { } role)
            return;
        // The level is checked before the guild, and a player exactly at the limit passes. One
        // without a guild gets the list of unions and a hint instead of the sending view.
        if (role.mLevel < level)
            Hint("6", level);
        else if (role.IsJionGuild())
            OpenSubUI(SubUIType.RP, []);
        else
        {
            UIManager.CreatePanel<UnionListPanel>();
            Hint("5");
        }
    }
}

/// <summary>A view that the panel of red packets opens over its cards.</summary>
interface IOfRedPacketPanel
{
    RedPacketPanel? redPacketPanel { get; set; }
}
