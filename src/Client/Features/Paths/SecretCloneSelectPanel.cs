/*
 * Lists the chapters of old paths as a row of tabs, and shows the cards of one chapter inside its
 * widened tab. A tap goes through SelectTab, which starts a movement; Update carries it on frame
 * by frame and, when another chapter was tapped, opens that one after the wide one has narrowed.
 * The fields for direction, speed and target width describe this one movement, so new taps wait
 * until it rests. Tabs and cards are borrowed from UIManager and given back on leaving. Changes in
 * the record refill them in place.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.PoolManagerUtils.PoolKey;

namespace Vela.Client;

/// <summary>The old paths by chapters. A tap widens a chapter, so that its paths show in it; the next tap narrows it again.</summary>
public sealed class SecretCloneSelectPanel : PanelLogic
{
    const string CoinTimer = "CloneCoinRestoreTime";
    /// <summary>
    /// A narrow tab is orgWidth wide and each path adds oriWidth. RowWidth is the visible part of
    /// the row, and the speeds are multiplied by the time of each frame.
    /// </summary>
    const float oriWidth = 414, orgWidth = 150, RowWidth = 1128, SpeedToWiden = 2000, SpeedToNarrow = 3000;

    readonly List<int> unlockCloneChapterList = [];
    readonly List<SecretTabItem> _tabs = [];
    readonly List<SecretCloneItem> mCurCloneitems = [];
    /// <summary>
    /// The ids of the open paths as text, which is why a number is turned into text before it is
    /// looked up here.
    /// </summary>
    List<string> unlockMixedCloneList = [];
    /// <summary>
    /// The paths of the chapter chosen last. The cards stand in the same order, so a card and its
    /// path share an index.
    /// </summary>
    List<SecretItemTpl> tempCloneList = [];
    /// <summary>The chapter that was chosen last, and the one that is wide or changes.</summary>
    SecretTabItem? secretIns, _wide;
    /// <summary>1 widens, -1 narrows, 0 rests.</summary>
    int scaleDir;
    /// <summary>
    /// The width at which the movement ends, in both directions: when narrowing it is the small
    /// width.
    /// </summary>
    float speed, maxWidth;
    /// <summary>
    /// Set when the wide tab narrows to make room for another chapter, which then opens.
    /// </summary>
    bool needOpenCanvus;
    /// <summary>
    /// Where the row goes once the tab has its full width; null leaves it where it is.
    /// </summary>
    float? moveContent;

    UIRect Row => Child<UIRect>("Content");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("ClosedBtn"), HideSelf);
        BindButton(Child<Button>("BtnBuy"), BuyCoin);
        Child<ScrollView>("TabScrollView").onValueChanged.Add(_ => OnTagArrowsChange());
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Follow(OnJunLin, role.ChangesOf("CloneCoin"));
        Follow(OnJunLinTimeDown, role.ChangesOf("CloneCoinRestoreTime"), role.ChangesOf("CloneCoin"));
        Follow(ShowMoney, role.moneyData);
        Follow(Refresh, role.cloneSceneRecordData);
        Follow(ShowPrice, role.ChangesOf("CloneCoinBuyTimes"), role.moneyData);
        OnJunLin();
        OnJunLinTimeDown();
        ShowMoney();
        ShowPrice();
        // Must come before the tabs are made, as they read from these lists whether they are open.
        ReadOpen();
        MakeTabs();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(CoinTimer);
        (scaleDir, needOpenCanvus, moveContent) = (0, false, null);
        // The cards hang in a tab, so they are given back before the tabs are.
        DelectSecretCloneItems();
        foreach (var tab in _tabs)
            UIManager.RecycleCommonUI<SecretTabItem>(Prefab_SecretTabItem, tab.sceneObject);
        _tabs.Clear();
        (secretIns, _wide) = (null, null);
    }

    void ShowMoney()
    {
        Write("Money", (Role?.moneyData.MGold ?? 0).ToString());
        Write("Coin", (Role?.moneyData.MCopper ?? 0).ToString());
    }

    void ShowPrice() => Child<PriceTag>("BuyPrice").Show(CapitalType.CAPITAL_GOLD, Role?.NextCoinPrice ?? 0);

    // Chapters

    void ReadOpen()
    {
        if (Role?.cloneSceneRecordData.GetUnlockCloneMap() is not { } open)
        {
            LogHelper.Warning("UnlockCloneRecord is empty");
            return;
        }
        unlockMixedCloneList = open.GetValueOrDefault(MessageDefine.CloneCatalog.MIXED) ?? [];
        unlockCloneChapterList.Clear();
        // Ids without a template drop out, and a chapter with several open paths is listed once.
        unlockCloneChapterList.AddRange(unlockMixedCloneList.Select(Role.GetDataByID).OfType<SecretItemTpl>().Select(static path => path.MixedCloneChapter).Distinct());
    }

    void MakeTabs()
    {
        foreach (var chapter in CRoleObject.m_secretCloneChapters)
        {
            if (UIManager.LoadCommonUIs<SecretTabItem>(Prefab_SecretTabItem, Child("SecretTabItem")) is not { } tab)
                continue;
            tab.transform.AttachTo(Row);
            tab.Width = orgWidth;
            _tabs.Add(tab);
        }
        FillTabs();
        // Back to the start before a tab is selected, because OpenCanvus reckons with the position
        // of the row.
        Row.anchoredPosition = Row.anchoredPosition with { X = 0 };
        OnTagArrowsChange();
        // The tabs know whether they are unlocked only after FillTabs. If none is, all stay
        // narrow.
        if (_tabs.FindLast(tab => tab.IsUnlocked) is { } last)
            SelectTab(last); // where the player goes on
    }

    void FillTabs()
    {
        for (var i = 0; i < _tabs.Count; i++)
        {
            var (tab, chapter) = (_tabs[i], CRoleObject.m_secretCloneChapters[i]);
            // The variable belongs to this turn of the loop, so each button selects its own tab.
            tab.Open([new SecretTabItem.SecretTagParam { chapter = chapter, unlock = unlockCloneChapterList.Contains(chapter), btnAction = () => SelectTab(tab) }]);
        }
    }

    /// <summary>A chapter can't be chosen while another one moves.</summary>
    void SelectTab(SecretTabItem tab)
    {
        if (scaleDir != 0)
            return;
        (tempCloneList, secretIns) = (Role?.GetSecretListByChaper(tab.Chapter) ?? [], tab);
        // A tab stays in _wide after narrowing, so its width tells whether it is still open.
        // Tapping the open tab only narrows it; tapping another one narrows it first and then
        // opens the other.
        if (_wide.Alive() is { Width: > orgWidth })
        {
            needOpenCanvus = tab != _wide;
            CloseCanvus();
        }
        else
            OpenCanvus();
    }

    void OpenCanvus()
    {
        // The direction must be 0 here, so Update clears it before it asks for this method.
        if (secretIns.Alive() is not { } tab || scaleDir != 0)
            return;
        (_wide, scaleDir, speed, maxWidth) = (tab, 1, SpeedToWiden, orgWidth + oriWidth * tempCloneList.Count);
        // Holds because the tabs before this one are all narrow by now.
        var x = orgWidth * _tabs.IndexOf(tab);
        // Moves the row only if the widened tab would reach past the visible part. The third
        // chapter with 2 paths becomes 978 wide and starts at 300; from position 0 it would end at
        // 1278, so the row goes to 1128 - 978 - 300 = -150. Math.Min keeps the row from moving
        // right of its start.
        moveContent = maxWidth + x + Row.anchoredPosition.X > RowWidth ? Math.Min(0, RowWidth - maxWidth - x) : null;
        CreateSecretCloneItems(tab);
    }

    void CloseCanvus()
    {
        if (_wide.Alive() is not { Width: > orgWidth })
            return;
        (scaleDir, speed, maxWidth) = (-1, SpeedToNarrow, orgWidth);
        // The cards go at once, and the tab narrows without them.
        DelectSecretCloneItems();
    }

    void Update()
    {
        if (scaleDir == 0 || _wide.Alive() is not { } tab)
            return;
        tab.Width += Clock.Delta * speed * scaleDir;
        // Goes on until the target is reached or passed; the line below then sets the exact width,
        // so a long frame leaves no excess.
        if (scaleDir > 0 ? tab.Width < maxWidth : tab.Width > maxWidth)
            return;
        (tab.Width, scaleDir) = (maxWidth, 0);
        // Only now is the row long enough for its new position.
        if (moveContent is { } x)
            Row.anchoredPosition = Row.anchoredPosition with { X = x };
        moveContent = null;
        OnTagArrowsChange();
        if (!needOpenCanvus)
            return;
        needOpenCanvus = false;
        // The movement has ended here, so OpenCanvus may start the next one, for the chapter kept
        // in secretIns.
        DrawSoon(OpenCanvus);
    }

    protected override void Frame()
    {
        base.Frame();
        Update();
    }

    /// <summary>An arrow shows where more of the row lies.</summary>
    void OnTagArrowsChange()
    {
        var (x, width) = (Row.anchoredPosition.X, _tabs.Sum(static tab => tab.Width));
        // One unit of tolerance keeps an arrow from showing for a rounding error.
        Show("LeftArrow", x < -1);
        Show("RightArrow", x + width > RowWidth + 1);
    }

    // Their paths

    void CreateSecretCloneItems(SecretTabItem tab)
    {
        DelectSecretCloneItems();
        for (var i = 0; i < tempCloneList.Count; i++)
        {
            // Stops altogether instead of skipping one, because later cards would no longer match
            // the index of their path.
            if (UIManager.LoadCommonUIs<SecretCloneItem>(Prefab_SecretCloneItem, Child("SecretCloneItem")) is not { } card)
                return;
            card.transform.AttachTo(tab.Cards);
            mCurCloneitems.Add(card);
            FreshCloneCallBack(card, i);
        }
    }

    void FreshCloneCallBack(SecretCloneItem card, int index)
    {
        var path = tempCloneList[index];
        // A path that isn't open gets no record, and by that the card knows to show itself locked.
        card.Open([new SecretCloneItem.SecretCloneItemParam { uiData = path, data = unlockMixedCloneList.Contains(path.ID.ToString()) ? Role?.cloneSceneRecordData.QueryCloneSceneDataByID(path.ID) : null }]);
    }

    void DelectSecretCloneItems()
    {
        for (var i = mCurCloneitems.Count - 1; i >= 0; i--)
            UIManager.RecycleCommonUI<SecretCloneItem>(Prefab_SecretCloneItem, mCurCloneitems[i].sceneObject);
        mCurCloneitems.Clear();
    }

    void Refresh()
    {
        // Read first, since tabs and cards are filled from it. Nothing is made anew, so an open
        // chapter stays wide.
        ReadOpen();
        FillTabs();
        for (var i = 0; i < mCurCloneitems.Count; i++)
            FreshCloneCallBack(mCurCloneitems[i], i);
    }

    // Coins

    void OnJunLin() => Write("lab_JunLin", Local("SecretCloneSelectPanel_JunLinIntro", UtilTools.BuildConsumeString(Role?.ReadInt("CloneCoin") ?? 0, 0)));

    /// <summary>Until the next coin, for whoever has none.</summary>
    void OnJunLinTimeDown()
    {
        var text = Child<Text>("lab_JunLinTimeDown");
        // Stays 0 if there is no role to ask.
        var since = 0L;
        Role?.mDataObject?.QueryPropInt64("CloneCoinRestoreTime", ref since);
        // The full waiting time less what has passed: with 600 to wait and a start 400 seconds
        // ago, 200 are left.
        var left = GameConfigManager.GetIntVal("SecretJunLinTimeDown") - (UtilTools.GetTotleSeconds() - since);
        // Hidden while the role has a coin or the time is over, and without a role too, since a
        // comparison with null is false.
        text.sceneObject.SetActive(Role?.ReadInt("CloneCoin") <= 0 && left > 0);
        TimerManager.CountDown(CoinTimer, left, seconds => text.text = Local("SecretCloneSelectPanel_JunLinIntroTime", UtilTools.ConvertSecsToMinute(seconds)));
    }

    void BuyCoin()
    {
        if (Role is not { } role)
            return;
        // Whoever can't pay gets the hint from HaveEnoughMoney, and this page closes.
        if (role.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, role.NextCoinPrice, jumpTo: true, null, showTip: true))
            MessageHandler.OnLogicRequestSecretBuyCoin();
        else
            HideSelf();
    }
}

/// <summary>A chapter of old paths.</summary>
public sealed class SecretTabItem : SubPanelLogic
{
    public sealed class SecretTagParam
    {
        public int chapter;
        public bool unlock, showRed;
        public Action? btnAction;
    }

    public int Chapter { get; private set; }
    public bool IsUnlocked { get; private set; }
    internal Transform Cards => Child("Cards").transform;

    /// <summary>
    /// Kept in the layout element, so the layout that holds the tabs can move the neighbours as one
    /// of them widens.
    /// </summary>
    internal float Width
    {
        get => Get<LayoutElement>()!.preferredWidth;
        set => Get<LayoutElement>()!.preferredWidth = value;
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Without a fitting parameter the tab shows chapter 0 as locked.
        var param = args is [SecretTagParam given, ..] ? given : new();
        (Chapter, IsUnlocked) = (param.chapter, param.unlock);
        Show("RedPoint", param.showRed);
        Write("Title_Text", Local("SecretTabItem_Title", Local($"Num{Chapter}")));
        // Three digits and an ending for open chapters: chapter 3 gives zj003_01 when open and
        // zj003 when locked.
        BindIcon(Child<UIImage>("NormalBG"), $"zj{Chapter:000}{(IsUnlocked ? "_01" : "")}");
        Show("Bg", !IsUnlocked);
        // A locked tab never reaches the panel; its tap only tells what opens the chapter.
        BindButton(Child<Button>("ItemBtn"), IsUnlocked ? () => param.btnAction?.Invoke() : Explain, ButtonAniType.none);
    }

    void Explain()
    {
        // The first path of the chapter stands for the whole of it.
        if (Role?.GetSecretListByChaper(Chapter) is [var first, ..])
            SystemText.ShowNoneSystemText(Local("SecretCloneSelectPanel_Lock", SecretCloneItem.WhatOpens(first)), 2);
    }
}

/// <summary>The card of an old path.</summary>
public sealed class SecretCloneItem : SubPanelLogic
{
    public sealed class SecretCloneItemParam
    {
        /// <summary>None for a path that isn't open yet.</summary>
        public CloneSceneRecordItem? data;
        public SecretItemTpl? uiData;
        public bool showGiftRed, showRed;
    }

    /// <summary>A path from such a level on can't be entered at all.</summary>
    const int Never = 1000, Stars = 3;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [SecretCloneItemParam { uiData: { } path } param, ..])
            return;
        // Chapter 2 and scene 105 give SecretStory_2_105_, to which 1 is added for the title and 2
        // for the description.
        var story = $"SecretStory_{path.MixedCloneChapter}_{path.SceneID}_";
        Write("labTitle", Local(story + 1));
        Write("labDesc", Local(story + 2));
        BindRawTexture(Child<UIRawImage>("Image"), ResourceDefine.SecretItemPath + path.Photo);
        Show("BGLock", param.data is null);
        Show("BtnEnter", param.data is not null);
        Show("RedPoint", param.showGiftRed);
        if (param.data is { } row)
            ShowOpen(path, row);
        else
            ShowLocked(path);
    }

    public override void OnRefresh(Args? args)
    {
        // Writes only the visits again; stars, lock and buttons need a new opening.
        if (args is [SecretCloneItemParam { data: { } row }, ..])
            ShowTimes(row);
    }

    void ShowTimes(CloneSceneRecordItem row) => Write("labTimes", Local("SectetCloneSelectPanel_Num", row.lastTimes, row.maxTimes));

    void ShowOpen(SecretItemTpl path, CloneSceneRecordItem row)
    {
        ShowTimes(row);
        ShowStar(row.maxScore);
        BindButton(Child<Button>("BtnEnter"), () =>
        {
            // Level 1000 itself still passes; above it the tap does nothing.
            if (path.MinLevel <= Never)
                SelectItem(path, row);
        }, ButtonAniType.none);
        // The award button disappears once the record has IsFirstPass set, and then there is
        // nothing more to bind.
        SetAwardBtnState(!row.IsFirstPass);
        if (row.IsFirstPass)
            return;
        // The button moves only when the award can be claimed, with all three stars.
        Child<TweenScale>("BtnFirstPassAward").enabled = row.maxScore == Stars;
        BindButton(Child<Button>("Award"), () => UIManager.CreatePanel<SecretCloneFirstAwardPanel>(true, [path, row]), ButtonAniType.none);
    }

    void ShowLocked(SecretItemTpl path)
    {
        var opens = WhatOpens(path);
        Write("labTimes", "");
        // Cards are used again, so stars and award button of an earlier path must be cleared.
        ShowStar(0);
        SetAwardBtnState(false);
        Write("Limit", Local("SecretPanel_LevelLimit", opens));
        BindButton(Child<Button>("BGLock"), () =>
        {
            if (path.MinLevel <= Never)
                SystemText.ShowNoneSystemText(Local("SecretCloneSelectPanel_ItemIntro", opens, path.MinLevel), 2);
        }, ButtonAniType.none);
    }

    /// <summary>The task that comes first or, without one, the path before it or the level.</summary>
    internal static string WhatOpens(SecretItemTpl path) =>
        SecretRules.NeededTask(path, Role?.ReadInt("Nation") ?? 0) is > 0 and var task ? GetString(task, StringType.TaskName)
        : path.NeedScene != 0 && Role?.GetDataByID(path.NeedScene.ToString()) is { } before ? Local($"SecretStory_{before.MixedCloneChapter}_{before.SceneID}_1")
        : Local("11", path.MinLevel);

    public void ShowStar(int count)
    {
        // The children are numbered from 1: a count of 2 shows Star1 and Star2 and hides Star3.
        for (var i = 0; i < Stars; i++)
            Show($"Star{i + 1}", i < count);
    }

    /// <summary>
    /// The entry page takes just the path from these and looks up the record itself.
    /// </summary>
    public void SelectItem(SecretItemTpl path, CloneSceneRecordItem row) => UIManager.CreatePanel<SecretCloneEnterPanel>(true, [path, row]);

    public void SetAwardBtnState(bool shown) => Show("BtnFirstPassAward", shown);
}
