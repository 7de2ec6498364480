/*
 * Tests which new items the client offers to use or wear, when such an offer waits, ends or comes
 * back, and what happens to items that find no room in the bag. Items are given on the server
 * side, and the tests then let the game run until the client has heard of them. Offers are read
 * from FastUseItemPanel and from the bag's fastEquipDic, which holds the best piece for a place.
 * Left alone for about 15 seconds, an offer of gear puts the piece on by itself, and several tests
 * use that time to show that an offer is really held back. The last tests cover the temporary
 * storage and the reward window.
 */
namespace Vela.Client.Tests.Features;

/// <summary>What becomes of new things: they are offered, or wait for room in the bag.</summary>
public class NewThingsTests : InWorldTests
{
    const string Sword = "11010001", Bow = "11040001", Ring = "13010001", Scroll = "200003", Tail = "200011", Guard = "231502";
    const int Weapon = 1, StackSize = 99;

    static PackageDataView Bag => Role.GetPackageItemData();
    static TempPackageDataView Storage => Role.GetTempPackageItemData();
    static FastUseItemPanel? Offer => UIManager.GetPanelScript<FastUseItemPanel>();
    /// <summary>
    /// The title counts only while the panel shows and has not stepped aside; otherwise this is
    /// empty. A length above zero therefore means that the player can see an offer.
    /// </summary>
    static string Offered => Offer is { isShowing: true, IsAside: false } panel ? panel.uiComBind!.Get<Text>("Title")!.text : "";
    /// <summary>
    /// Reads the text whether or not the prompt still shows, so a test hides the old prompt before
    /// it expects a new message.
    /// </summary>
    static string Message => UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Text>("content")!.text;
    /// <summary>
    /// Colour level of the worn weapon, which is 0 for the one a new role starts with.
    /// </summary>
    static int Worn => UtilsItem.GetEquipInfoByIdx(Weapon)!.itemInfo!.iColorLevel;

    void Give(string id, int count = 1, int color = 0)
    {
        ServerRole.Give(id, count, color);
        // Gives the news time to reach the client and the offer time to open; reading Offered at
        // once would be too early.
        _game.Run(.3);
    }

    void Press(PanelLogic panel, string button)
    {
        _game.Run(.5); // one reads first
        panel.uiComBind!.Get<Button>(button)!.onClick.Raise();
        _game.Run(.5);
    }

    [TestCase(Sword, 2, true)]
    [TestCase(Sword, 0, false, Description = "as good as the worn one")]
    [TestCase(Bow, 5, false, Description = "for another job")]
    [TestCase(Ring, 5, false, Description = "for a higher level")]
    [TestCase(Scroll, 0, true, Description = "marked in the data")]
    [TestCase(Tail, 0, false)]
    public void OnlyWhatIsOfUseIsOffered(string id, int color, bool offered)
    {
        Give(id, color: color);
        Assert.That(Offered.Length > 0, Is.EqualTo(offered));
    }

    [Test]
    public void WhoFallsWithBetterGearInTheBagIsOfferedItOnceMoreAfterwards()
    {
        Give(Sword, color: 3);
        Press(Offer!, "ClosedBtn");
        Assert.That(Offered, Is.Empty);
        Do("die 600001");
        _game.RunUntil(static () => UIManager.GetPanelScript<DeadPromptPanel>() is { isShowing: true });
        Assert.That(UIManager.GetPanelScript<DeadPromptPanel>()!.uiComBind!.Get<UIText>("Txt_word")!.text, Does.Contain("Better gear"));
        Assert.That(Offered, Is.Empty, "it would lie over the ways back");
        Do("revive");
        // The first offer was closed by hand, so this wait ends only if the same sword is offered
        // a second time.
        _game.RunUntil(static () => Offered.Length > 0);
    }

    [Test]
    public void TheBestOfSeveralIsOfferedOnceAndYoungRolesPutItOnByThemselves()
    {
        Give(Sword, color: 2);
        Give(Sword, color: 4);
        Give(Sword, color: 3);
        // Single also fails when there are several entries: the place has one candidate, and the
        // sword of colour 3 that came last must not push out the one of colour 4.
        Assert.That(Bag.fastEquipDic.Single().Value.itemInfo!.iColorLevel, Is.EqualTo(4));
        // Nothing is pressed here. The time runs out, the sword of colour 4 is put on, and the two
        // weaker ones are not offered after it.
        _game.Run(15);
        Assert.That((Worn, Offered), Is.EqualTo((4, "")));
    }

    [TestCase(0, false, Description = "its stars are worth more than the better colour")]
    [TestCase(3, true)]
    public void WhatWouldMakeTheRoleWeakerIsNotOffered(int stars, bool offered)
    {
        ServerRole.Give(Sword, 1, color: 2, star: 3);
        _game.Run(.3);
        Press(Offer!, "Button");
        Assert.That(Worn, Is.EqualTo(2));
        ServerRole.Give(Sword, 1, color: 3, stars);
        _game.Run(.3);
        // The new piece's own battleAbility is higher in both cases, so comparing that number
        // alone would offer both. The case without stars shows that the stars of the worn piece
        // must count as well.
        Assert.That(Bag.mPackItems.Values.Single(static item => item.itemInfo!.iColorLevel == 3).battleAbility, Is.GreaterThan(UtilsItem.GetEquipInfoByIdx(Weapon)!.battleAbility));
        Assert.That(Offered.Length > 0, Is.EqualTo(offered));
    }

    [Test]
    public void AnOfferEndsWithItsPiece()
    {
        Give(Sword, color: 3);
        // Sells the very piece on offer, so both the entry and the panel have to go.
        MessageHandler.OnLogicSellItem(Bag.fastEquipDic[Weapon].uniqueId, 1);
        _game.Run(.5);
        Assert.That((Offered, Bag.fastEquipDic.Count), Is.EqualTo(("", 0)));
    }

    [Test]
    public void AnOfferEndsWhenSomethingBetterIsPutOn()
    {
        Give(Sword, color: 3);
        ServerRole.Give(Sword, 1, color: 5);
        _game.Run(.3);
        var best = Bag.fastEquipDic[Weapon];
        // The entry is swapped by hand for the sword of colour 3, so that an offer for the weaker
        // one stands while the best is put on by another way. Once colour 5 is worn, that offer
        // has no point and must end.
        Bag.fastEquipDic[Weapon] = Bag.mPackItems.Values.Single(static item => item.itemInfo!.iColorLevel == 3);
        Offer!.RefreshPackInfoDic();
        MessageHandler.OnLogicDressEquip(best, -1); // from its tip
        _game.Run(.5);
        Assert.That((Worn, Offered), Is.EqualTo((5, "")));
    }

    [Test]
    public void AfterTidyingNothingElseIsPutOnInstead()
    {
        Give(Tail);
        Give(Sword, color: 3);
        Role.isClearUp = true;
        MessageHandler.OnLogicArrange(DataViewRecordNameDefine.VIEWPORT_ITEM_BOX);
        // Long enough for an offer to put its piece on by itself, so a worn level of 0 shows that
        // tidying ended the offer.
        _game.Run(15);
        Assert.That((Worn, Offered), Is.EqualTo((0, "")));
    }

    [Test]
    public void AnOfferWaitsWhileAPageIsOpen()
    {
        Give(Sword, color: 2);
        Assert.That(Offered, Does.Contain("Meadow Sword"));
        UIManager.CreatePanel<RoleInfoPanel>();
        // The offer's time must stand still behind the page: after 15 seconds the starting weapon
        // is still worn. The sword of colour 3 that arrives meanwhile takes over the offer and is
        // the one put on at the end.
        _game.Run(15);
        Give(Sword, color: 3);
        Assert.That((Worn, Offered), Is.EqualTo((0, "")));
        UIManager.HidePanel(nameof(RoleInfoPanel));
        _game.Run(.5);
        Assert.That(Offered, Does.Contain("Meadow Sword"));
        _game.Run(15);
        Assert.That(Worn, Is.EqualTo(3));
    }

    [Test]
    public void AnOfferThatAJourneyHasInterruptedIsMadeAgain()
    {
        Give(Sword, color: 2);
        Assert.That(Offered, Does.Contain("Meadow Sword"));
        Do("scene 12");
        // The role is asked for only once the new scene is there and it is ready, as it may be
        // missing on the way.
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && Role is { IsRoleReady: true } && Offered.Contains("Meadow Sword"));
    }

    [Test]
    public void AnOfferWaitsWhileThePlayerFightsABoss()
    {
        const int howler = 600003;
        // The others leave so that the fight depends on the boss alone and ends when he goes.
        // ToArray is needed because leaving changes the list that is being walked through.
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        var boss = Npc.Add(ServerRole.Room, howler, ServerRole.Place + new Vector2(2, 0));
        // The boss can be chosen as a target once the client has his object and his model.
        _game.RunUntil(() => ObjectManager.FindObject(boss.Id.ToString()) is { mFBX: not null });
        Instance.Get<LockTargetControl>()!.SetLockTarget(ObjectManager.FindObject(boss.Id.ToString()), tell: true);
        // The key stays down until the fight has begun, and is released only then.
        InputEvents.Add(new(InputKind.KeyDown, Code: (long)Key.D1));
        _game.RunUntil(static () => Role.IsInFight);
        InputEvents.Add(new(InputKind.KeyUp, Code: (long)Key.D1));
        Give(Sword, color: 2);
        Assert.That(Offered, Is.Empty, "one has to see the ground");
        boss.Room!.Leave(boss);
        _game.RunUntil(static () => Offered.Length > 0);
    }

    [Test]
    public void ARoleThatHuntsByItselfPutsBetterGearOn()
    {
        const int fox = 600001;
        Npc.Add(ServerRole.Room!, fox, ServerRole.Place + new Vector2(2, 0));
        CRoleObject.ForceHangUp();
        _game.RunUntil(static () => (UIManager.ScreenUse & ScreenUse.Hunt) != 0);
        Give(Sword, color: 2);
        // Nobody presses the offer: the sword must be put on within the limit, and the hunt must
        // still be going on afterwards.
        _game.RunUntil(static () => Worn == 2, 20);
        Assert.That(Role.HangUp);
    }

    [Test]
    public void ABagWhoseTidyingIsNeverAnsweredIsHeardAgain()
    {
        Role.isClearUp = true; // asked for, and the answer is lost
        // While isClearUp is set, changes of the bag are not passed on. The timer of 3 must lift
        // that without an answer: after 6 seconds the listener hears one REMOVE, and later items
        // are reported again.
        Role.StartClearBagTimer(static (_, _) => { }, 3);
        var heard = new List<UpdataType>();
        Role.AddPackDataUpdataCallBack((type, _, _) => heard.Add(type));
        Give(Tail);
        Assert.That(heard, Is.Empty);
        _game.Run(6);
        Assert.That(heard, Is.EqualTo(new[] { UpdataType.REMOVE }));
        Give(Tail);
        Assert.That(heard, Has.Count.GreaterThan(1));
    }

    [Test]
    public void RoomInBagAndStorageCountsTogether()
    {
        // Free slots of the bag plus those of the storage. Exactly that many must fit, and one
        // more must not.
        var room = Bag.packageViewProp.FreePackBoxCount + Storage.numItemsMax - Storage.mPackItems.Count;
        Assert.That((Storage.isExistFreeItems(room), Storage.isExistFreeItems(room + 1)), Is.EqualTo((true, false)));
    }

    [Test]
    public void WhatFindsNoRoomWaitsAndIsFetchedInTheChosenOrder()
    {
        ServerRole.Bag.Locked = 0;
        // With every slot unlocked, 59 full stacks and the role's own draughts fill the bag. The
        // four swords then go to the storage, where place and colour are the same number from 1 to
        // 4, and nothing there is offered.
        Give(Tail, StackSize * 59); // the draughts of a new role have a place, too
        foreach (var color in new[] { 1, 2, 3, 4 })
            Give(Sword, color: color);
        Assert.That((Bag.packageViewProp.FreePackBoxCount, Storage.mPackItems.Count, Offered), Is.EqualTo((0, 4, "")));

        UIManager.CreatePanel<TempPackagePanel>();
        _game.Run(.5);
        var panel = UIManager.GetPanelScript<TempPackagePanel>()!;
        panel.ClickToggle(true, TempPackagePanel.TypeShowScroll.All);
        _game.Run(.5);
        Assert.That((panel.GetNumChoosedList(), Message), Is.EqualTo((0, "The bag has room for 0 more.")));
        UIManager.HidePanel(nameof(SystemPrompt));

        // Two stacks fewer free two slots, so choosing all picks just two swords, the best first:
        // 4 and 3.
        ServerRole.Take(Tail, StackSize * 2);
        _game.Run(.3);
        panel.ClickToggle(true, TempPackagePanel.TypeShowScroll.All);
        Assert.That((panel.IsItemChoosed(4), panel.IsItemChoosed(3), panel.GetNumChoosedList()), Is.EqualTo((true, true, 2)));
        // Exchanges 3 for 2. The swords must then arrive in the order in which they were chosen, 4
        // before 2.
        panel.removeFromChoosedList(3);
        panel.AddChoosedList(2);
        UIManager.HidePanel(nameof(SystemPrompt));
        Press(panel, "TakeOutBtn");
        // What is left keeps its places, and shows in spite of the gap.
        Assert.That(Storage.mPackItems.Keys, Is.EqualTo(new[] { 1, 3 }));
        // Two entries although the highest place in use is 3: the list counts items, not places.
        Assert.That(panel.uiComBind!.Get<LoopList>("ScrollView")!.totalCount, Is.EqualTo(2));
        Assert.That(Bag.mPackItems.Values.Where(static item => item.itemInfo!.IsEquip).Select(static item => item.itemInfo!.iColorLevel), Is.EqualTo(new[] { 4, 2 }));
        _game.RunUntil(static () => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true });
        Assert.That(Message, Is.EqualTo("Moved to your bag: 2"));
        UIManager.HidePanel(nameof(SystemPrompt));
        UIManager.HidePanel(nameof(TempPackagePanel));
        _game.Run(1);
        Assert.That(Offered, Does.Contain("Meadow Sword"));
    }

    [Test]
    public void AGuardThatWaitsIsOnlyLookedAt()
    {
        ServerRole.Bag.Locked = 0;
        Give(Tail, StackSize * 59);
        Give(Guard);
        UIManager.CreatePanel<TempPackagePanel>();
        _game.Run(.5);
        // Runs the action of the first item in the list, as a click would. Its tip must describe
        // the guard but hide the button that puts it on.
        UIManager.GetPanelScript<TempPackagePanel>()!.uiComBind!.Get<LoopList>("ScrollView")!.sceneObject.GetInChildren<NormalItem>()!.param.btnAction!();
        _game.Run(.5);
        var tip = UIManager.GetPanelScript<GuardTipsPanel>()!.uiComBind!.Get<UICommonBind>("SelectView")!;
        Assert.That((tip.Get<Text>("Tex_EquipDesc")!.text, tip.Get<SceneObject>("Btn_PutOn")!.activeSelf), Is.EqualTo((TextManager.GetString(Guard, TextManager.StringType.ItemDec), false)));
    }

    [TestCase(true, Description = "A question has the screen")]
    [TestCase(false)]
    public void WhatWasWonIsToldInTheNextSceneToo(bool isAsked)
    {
        if (isAsked)
            SystemPrompt.ShowMsgBox("", "Does the ferry leave?", PromptType.Style.CANCEL_OK);
        _game.Run(.3);
        RewardPanel.ShowAward(bTask: false, "", [new() { itemInfo = UtilsItem.GetItemInfo("200001", 0), stackNumber = 1 }]);
        _game.Run(1);
        Assert.That(UIManager.HasPanel<RewardPanel>(), Is.EqualTo(!isAsked));
        // The reward may be on the screen already or still waiting behind the question. Either way
        // it has to show after the change of scene.
        Do("scene 12", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && ObjectManager.mRole is { IsRoleReady: true });
        _game.RunUntil(static () => UIManager.GetPanelScript<RewardPanel>() is { isShowing: true, IsAside: false }, 10);
    }
}
