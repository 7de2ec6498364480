/*
 * Lists guilds for a player who wants to join one, and holds the form for founding a new one.
 * Pages are asked for on opening and on scrolling to the end; AddGuildList merges each reply into
 * guildsAllList and makes a UnionListItem row for each new guild. That list outlives the rows,
 * which return to their pool in OnLeave and are made anew in OnOpen. Rows send applications
 * themselves, while the answers come to the panel, which updates the shared GuildListUnit and
 * redraws its row. Once the player has a guild, the panel gives way to UnionPanel.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>All guilds, page by page: to ask one to let the player in, or to found another one.</summary>
public sealed class UnionListPanel : PanelLogic
{
    const string EntryPool = PoolManagerUtils.PoolKey.Prefab_GuildListItem, GuildName = "GuildName";
    const int GuildsPerPage = 15;

    readonly List<GuildListUnit> guildsAllList = [];
    readonly List<UnionListItem> listGuildItems = [];
    UIScroll _scroll = null!;
    int curQueryPage, createCost;
    /// <summary>So many rows have come: a page may come in parts.</summary>
    int _received;

    /// <summary>The flag for a new guild.</summary>
    public int CurSelectFlagID
    {
        get;
        set
        {
            // The value is stored first, because RefreshFlag reads the property.
            // UnionChangeFlagPanel sets it when a choice is confirmed for a new guild.
            field = value;
            RefreshFlag();
        }
    }

    /// <summary>Whoever has a guild is led to it.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given)
    {
        // A player without a guild gets the usual arguments. A member gets UnionPanel, and null is
        // returned in place of arguments; given isn't used in either case.
        if (Role?.IsJionGuild() != true)
            return usual;
        UIManager.CreatePanel<UnionPanel>(true);
        return null;
    }

    SceneObject Founding => Child("CreateUnionView");
    UIInputField Name => Child<UIInputField>("UIInputField");
    UIInputField Declaration => Child<UIInputField>("UIInputNotice");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_CreateUnion"), () => Founding.SetActive(true));
        BindButton(Founding.FindRecursively("Btn_CreateUnion")!.Get<Button>(), OnClickCreateUnionBtn, coolTime: 1);
        BindButton(Founding.FindRecursively("Btn_Change")!.Get<Button>(), () => UIManager.CreatePanel<UnionChangeFlagPanel>(true, [CurSelectFlagID]));
        BindButton(Founding.FindRecursively("Btn_Close")!.Get<Button>(), CloseFounding);
        _scroll = Child<UIScroll>("UILoopHorizontalScroll");
        _scroll.onValueChanged.Add(OnScroll);
        // Read here because OnGoldChange, subscribed in OnOpen, compares against it.
        createCost = GameConfigManager.GetIntVal("CreateUnionCost");
        RefreshFlag();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        var isMember = role.IsJionGuild();
        Show("Btn_CreateUnion", !isMember);
        if (!isMember)
            Listeners.Add(role, GuildName, OnGuildNameChanged);
        Listeners.Add(role.guildListItemAddCallbBack, AddGuildList);
        Listeners.Add(role.createGuildCallBack, OnCreateGuild);
        Listeners.Add(role.applyJoinGuildCallBack, OnJoinGuild);
        Listeners.Add(role.applyQuitGuildCallBack, OnCanelJoinGuild);
        Listeners.Add(role.moneyData, CapitalType.CAPITAL_GOLD, OnGoldChange, now: true);
        foreach (var guild in guildsAllList) // of the last time
            AddItem(guild);
        AskForPage();
    }

    protected override void OnLeave()
    {
        // Only the rows go back; the guild data and the page count stay for the next opening.
        foreach (var item in listGuildItems)
            PoolManagerUtils.PushPrefab(EntryPool, item.sceneObject);
        listGuildItems.Clear();
    }

    // The list

    void AskForPage() => MessageHandler.OnLogicQueryGuildList(curQueryPage++);

    void OnScroll(Vector2 position)
    {
        // The rows received must fill the pages asked for before another is wanted. After page 0
        // curQueryPage is 1, so 15 rows are needed; after page 1 it takes 30. If page 1 brings
        // only 7, the sum stays at 22 and scrolling asks no more.
        if (position.Y <= 0 && _received > 0 && _received >= curQueryPage * GuildsPerPage)
            AskForPage();
    }

    void AddGuildList(Args? args)
    {
        if (args is not [List<GuildListUnit> page])
            return;
        // Counts repeated guilds too. If only new ones counted, one repeat would hold the sum
        // below a full page and stop OnScroll from asking.
        _received += page.Count;
        foreach (var guild in page)
        {
            if (guildsAllList.Exists(known => known.guildName == guild.guildName))
                continue; // it has lost its place to one of the page before
            guildsAllList.Add(guild);
            AddItem(guild);
        }
        Show("Img_Empty", guildsAllList.Count == 0);
    }

    void AddItem(GuildListUnit guild)
    {
        if (PoolManagerUtils.PopPrefab(EntryPool, Child("MemberInfo")) is not { } made)
            return;
        made.SetActive(true);
        made.transform.AttachTo(Child("MemberInfoParent").transform);
        var item = made.GetOrAdd<UnionListItem>();
        // A row from the pool may already carry an initialised component, so Init runs only where
        // it is still due.
        if (!item.IsInited)
            item.Init();
        item.RefreshGuildListItem(guild);
        listGuildItems.Add(item);
    }

    void OnJoinGuild(Args? args) => TakeAnswer(args, isApplied: true);
    void OnCanelJoinGuild(Args? args) => TakeAnswer(args, isApplied: false);

    /// <summary>Of a letter to guilds, or of taking it back.</summary>
    void TakeAnswer(Args? args, bool isApplied)
    {
        // The answer begins at slot at: the result, 1 for success, then the guild names joined by
        // semicolons. With at = 2, slot 2 could hold 1 and slot 3 "A;B".
        if (args is not [ValueList reply, int at])
            return;
        var isDone = reply.GetInt32(at, 0) == 1;
        if (!isApplied)
            SystemText.ShowNoneSystemText(isDone ? "95" : "96", 2);
        else if (!isDone)
            SystemText.ShowNoneSystemText("94", 2);
        foreach (var name in reply.GetWideStr(at + 1, "").Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (guildsAllList.Find(guild => guild.guildName == name) is not { } guild)
                continue;
            // A failed application leaves the guild as not applied to, while a failed withdrawal
            // keeps the state as it was.
            if (isApplied)
                guild.apply = isDone ? 1 : 0;
            else if (isDone)
                guild.apply = 0;
            // Zero lifts the wait in OnClickApplyBtn, so the player can press again at once.
            guild.clickPoint = 0;
            listGuildItems.Find(item => item.Data == guild)?.RefreshGuildListItem(guild);
        }
    }

    // Founding one

    void OnClickCreateUnionBtn()
    {
        var (name, declaration) = (Name.text, Declaration.text);
        if (!CRoleObject.CheckQuitCD())
            return;
        // The first fault found wins: an empty name with an empty declaration reports 88. The
        // money is checked only once both texts pass.
        var fault = name.Length == 0 ? "88"
            : name.Length > GameConfigManager.GetIntVal("UnionNameNum") ? "89"
            : declaration.Length == 0 ? "90"
            : declaration.Length > GameConfigManager.GetIntVal("UnionDeclarationNum") ? "91" : null;
        if (fault is not null)
            SystemText.ShowNoneSystemText(fault, 2);
        else if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, createCost, jumpTo: true, completeCallBack: null, showTip: true) == true)
            MessageHandler.OnLogicCreateGuild(name, CurSelectFlagID, declaration);
    }

    void CloseFounding()
    {
        Founding.SetActive(false);
        Name.text = Declaration.text = "";
    }

    public void RefreshFlag() => BindIcon(Child<UIImage>("Img_UnionflagIcon"), CRoleObject.GetGuildIcon(CurSelectFlagID));

    void OnCreateGuild(Args? args)
    {
        // Slot at holds the result, at + 1 the guild name and at + 2 an award, which is shown only
        // above 0. Opening the guild is left to OnGuildNameChanged.
        if (args is not [ValueList reply, int at] || reply.GetInt32(at, 0) != 1)
            return;
        SystemText.ShowNoneSystemText(Local("92", reply.GetWideStr(at + 1, "")), 2);
        if (reply.GetInt32(at + 2, 0) is > 0 and var award)
            RewardPanel.ShowAward(bTask: false, "", award);
    }

    void OnGoldChange(long gold) =>
        Write("Tex_ConstCaptialValue", gold >= createCost ? LabelTool.GreenString(createCost.ToString()) : LabelTool.RedString(createCost.ToString()));

    /// <summary>The player has a guild now: it opens by itself.</summary>
    void OnGuildNameChanged(IGameSceneObject? obj)
    {
        if (Role?.IsJionGuild() != true)
            return;
        foreach (var panel in (ReadOnlySpan<string>)[nameof(UnionPanel), nameof(GuildInfoPanel), nameof(UnionChangeFlagPanel)])
            UIManager.HidePanel(panel);
        HideSelf();
        AsyncTrigger.CreateFrameTrigger(4, static _ => UIManager.CreatePanel<UnionPanel>()); // in the same frame it would bring the list back when it closes
    }
}

/// <summary>A guild in the list.</summary>
public sealed class UnionListItem : SubPanelLogic
{
    const double SecondsToAnswer = 5;

    public GuildListUnit? Data { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Apply"), OnClickApplyBtn);
        BindButton(sceneObject.Get<Button>(), OnClickDetailBtn, ButtonAniType.none);
    }

    public void RefreshGuildListItem(GuildListUnit guild)
    {
        Data = guild;
        BindIcon(Child<UIImage>("Img_Head"), CRoleObject.GetGuildIcon(guild.guildFlag));
        Show("Btn_Apply", Role?.IsJionGuild() == false);
        foreach (var (label, text) in (ReadOnlySpan<(string, string)>)
        [
            ("Tex_NameValue", guild.guildName), ("Tex_LevelValue", guild.level.ToString()), ("Tex_ProsperousValue", guild.captainName),
            ("Tex_MemberNumValue", $"{guild.num}/{guild.maxNum}"), ("Tex_ManifestoValue", guild.declaration), ("TextFight", guild.guildPower.ToString()),
            ("Tex_Apply", Local(guild.apply == 1 ? "101" : "100")),
        ])
            Write(label, text);
    }

    void OnClickApplyBtn()
    {
        if (Data is not { } guild || !CRoleObject.CheckQuitCD())
            return;
        // A clickPoint of 0 means that no answer is awaited. After a press at 100, one at 103 is 3
        // seconds later and refused; at 105 the difference is 5 and it goes out, so a lost reply
        // doesn't block the button for good.
        if (guild.clickPoint > 0 && Clock.RealTime - guild.clickPoint < SecondsToAnswer)
        {
            SystemText.ShowNoneSystemText("135", 2);
            return;
        }
        // The time sits on the guild, not on the row, so the wait still holds when another row
        // shows the same guild.
        guild.clickPoint = (float)Clock.RealTime;
        if (guild.apply == 1)
            MessageHandler.OnLogicCancelApplyGuildByName(new(guild.guildName));
        else
            MessageHandler.OnLogicApplyGuildByName(guild.guildName);
    }

    public void OnClickDetailBtn()
    {
        if (Data is { } guild)
            UIManager.CreatePanel<GuildInfoPanel>(true, [guild.guildName]);
    }

    public override void OnClose()
    {
        base.OnClose();
        // Without Data a row ignores clicks and no longer matches a guild in TakeAnswer.
        Data = null;
    }
}
