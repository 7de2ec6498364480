/*
 * Tries the client's pages for pets, mounts, wings, spirits, artifacts, cards, gifts and grades
 * with news that comes late, twice or in an odd order, and with tables whose rows are unlike the
 * usual ones. A test first puts the server's side in place with Tell, Add, Give or Replace, or
 * sends a message with Say. Then it opens a page with Show, clicks with Press, lets frames pass
 * with _game.Run, and reads either the page or the requests that the client has sent. Order
 * matters: whatever stands before Show is there when the page opens, and whatever follows must
 * reach an open page.
 */
using Vela.RedPoint;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Companions, cultivation and gifts beside another server, and with other tables.</summary>
public class GrowthElsewhereTests : OwnServerTests
{
    /// <summary>
    /// The first four are item ids, written as text because bags and tables compare them so.
    /// Constant is no item: it is the key under which the table of constants names the stone for
    /// spirit orders, so it has to go through GetStrVal first.
    /// </summary>
    const string PouncePill = "219171", Feathers = "105080001", Oats = "219301", BlueCloak = "230322", Constant = "SourceGodStone";

    /// <summary>
    /// While this is null a request gets no reply from here. A test that needs one must set it
    /// before the page that asks is opened.
    /// </summary>
    Action<CustomHeader>? _answer;

    private protected override void Answer(CustomHeader command, ValueList arguments) => _answer?.Invoke(command);

    /// <summary>
    /// A name that isn't found gives false, like a hidden object. Since activeInHierarchy is read,
    /// an object that is switched on beneath a hidden parent doesn't count as showing either.
    /// </summary>
    static bool Shows(UIBase panel, string name) => panel.sceneObject.FindRecursively(name) is { activeInHierarchy: true };

    [Test]
    public void TheShopForCardsAsksForOthersAtEachOfItsHours()
    {
        const int shop = (int)ShopType.SHOP_TYPE_CATALOG;
        // The parsed time has no zone, so DateTimeOffset takes it as local time of the machine
        // that runs the test. The seconds sent differ between zones, but the hour meant on that
        // machine is the same.
        void SetClock(string time) => Say(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, new DateTimeOffset(DateTime.Parse($"2030-01-01 {time}")).ToUnixTimeSeconds(), 0L);
        SetClock("11:59:55");
        Show<BiographyPanel>((int)BiographyPanel.BiographyTab.Shop);
        // Forgets what opening the page has asked for, so that the count below covers only the
        // requests made as time passes.
        Asked.Clear();
        SetClock("11:59:50"); // it was ahead
        // Noon is 5 seconds away by the first clock and 10 by the second. Twelve seconds go past
        // both, and two requests are expected in that span.
        _game.Run(12);
        Assert.That(Times($"CLIENT_CUSTOMMSG_SHOP_MANAGER [3, {shop}"), Is.EqualTo(2));
    }

    [TestCase("231101", 1)]
    [TestCase("231102", 0, Description = "another one came while the player was asked")]
    public void OnlyTheChosenCardIsBought(string later, int times)
    {
        const int shop = (int)ShopType.SHOP_TYPE_CATALOG;
        void Offer(string card) => Say(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, (int)SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE, shop, 0, 0, 0, 1, 1, card, 0, 1, 10, 0, 0f, 0);
        Have(MoneyRecordData.CapitalType.CAPTIAL_CATALOG, 100);
        var page = Show<BiographyPanel>((int)BiographyPanel.BiographyTab.Shop);
        Offer("231101");
        Press(page, "Btn_exchange");
        // The question to the player is open by now and was put for 231101. The same card offered
        // once more leaves the yes valid and gives one request; 231102 makes it an answer about
        // something else, so nothing may be bought.
        Offer(later);
        SayYes();
        Assert.That(Times($"CLIENT_CUSTOMMSG_SHOP_MANAGER [2, {shop}, 1, 1]"), Is.EqualTo(times));
    }

    /// <summary>The server tells it in its answer alone.</summary>
    [Test]
    public void TheAwardOfAPathIsTakenAlsoForWhoeverHasClosedItsPage()
    {
        const int path = 26501;
        Tell(() => Record(CloneSceneRecordID).AddRow(path, 1, 3, 1, 0, 2, 3, 0));
        var row = TemplateManager.GetTemplateData<SecretItemData>()!.GetTemplate(path)!;
        var page = Show<SecretCloneFirstAwardPanel>(row, Role.cloneSceneRecordData.GetValue(path));
        Press(page, "ConfirmBtn");
        // The page goes after its request and before the reply. IsFirstPass must therefore be set
        // by something that outlives the page, or the award would still look open to the player.
        page.HideSelf();
        Say(CallbackDefine.SERVER_CUSTOMMSG_SECRET_SCENE, (int)SecretSecondMsg.SECRET_SCENE_GET_AWARD, 0, row.SceneID);
        Assert.That((Times("CLIENT_CUSTOMMSG_QUERY_SCENE [11"), Role.cloneSceneRecordData.GetValue(path).IsFirstPass), Is.EqualTo((1, true)));
    }

    // Pets

    void AddPet(int place, int state, long fellSecondsAgo = 0) => Tell(() => View(VIEWPORT_PET, 8).Add(place, pet =>
    {
        // The id is made from the place, so the pet at place 2 is "pet2" and a test can tell pets
        // apart by their place alone.
        pet.Set("UniqueID", $"pet{place}");
        pet.Set("Config", "19151");
        pet.Set("Level", 1);
        pet.Set("Character", 1);
        pet.Set("State", state);
        // DeadTime is a moment of the server's clock in milliseconds: 50 seconds ago gives now
        // minus 50000. Zero is kept for a pet that hasn't fallen, so a fall at this very moment
        // can't be made with this helper.
        pet.Set("DeadTime", fellSecondsAgo == 0 ? 0 : ServerRole.World.Milliseconds - fellSecondsAgo * 1000);
    }));

    /// <summary>Each word has a frame of its own.</summary>
    [TestCase(true)]
    [TestCase(false, Description = "the player has called it back")]
    public void NobodyAsksForAPetBeforeItIsKnownWhyItIsAway(bool hasFallen)
    {
        TellTime();
        AddPet(1, state: 1);
        var pet = View(DataViewRecordNameDefine.VIEWPORT_PET)[1]!;
        pet.Set("State", 0);
        // Lets the new State reach the client alone. If the reason were set before any frame had
        // run, both could arrive together and the gap that this test is about would not occur.
        _game.Run(.05);
        if (hasFallen)
            pet.Set("DeadTime", ServerRole.World.Milliseconds);
        else
            pet.Set("HandRest", 1);
        _game.Run(1);
        // Neither reason allows a request within this second: a pet called back is to stay away,
        // and one that fell just now is not asked for at once.
        Assert.That(Times("CLIENT_CUSTOMMSG_PET "), Is.Zero);
    }

    [Test]
    public void APetLeavesItsMasterWhenItsJourneyBegins()
    {
        // Ends right before the number of the map, so it serves both to recognise the request and
        // to cut the number out of it.
        const string begin = "CLIENT_CUSTOMMSG_PET_TRAVEL [1, ";
        AddPet(1, state: 1);
        Open(AFMFunction.AFM_PET_TRAVEL);
        TellTime();
        var panel = Show<PetTravelPanel>();
        Press(panel, "btn_ChoosePet");
        var pet = panel.sceneObject.GetInChildren<TravelPetItem>()!;
        // Calls the handler of the item directly, as a click on it would. Choosing a pet may not
        // yet call it away from the fight; only the start of the journey may.
        pet.data.onClick!(pet);
        _game.Run(.5);
        Assert.That(Times("CLIENT_CUSTOMMSG_PET "), Is.Zero, "it was only looked at");
        Press(panel, "btn_StartTravel");
        Assert.That(Asked, Has.One.StartsWith(begin));

        // The client picks the map, so the test has to learn it from the request: what follows the
        // prefix, up to the first comma. The row added next must name the same map, or the panel
        // would have no journey to show.
        var map = int.Parse(Asked.Find(static asked => asked.StartsWith(begin, StringComparison.Ordinal))![begin.Length..].Split(',')[0]);
        Tell(() => Record(PetTravelRecord).AddRow(map, 1, UtilTools.GetTotleSeconds() + 100));
        // A hundred seconds are 00:01:40. Some time may pass before the text is read, so 00:01:30
        // to 00:01:39 are accepted too.
        Assert.That(panel.uiComBind!.Get<Text>("txt_Time")!.text, Does.Match("^00:01:(3|40)"));
    }

    [TestCase(50, 1)]
    [TestCase(3600, 0, Description = "the player has done without it")]
    public void OnlyAPetThatHasJustFallenComesBackByItself(int secondsAgo, int times)
    {
        AddPet(1, state: 0, secondsAgo);
        TellTime();
        Main.OnFightPetChanged(null); // as after a login, where pets come before the main screen
        // A pet that fell 50 seconds ago has been down for about 65 when this ends, and by then
        // exactly one request must have gone out. The one that fell an hour ago must not cause
        // any.
        _game.Run(15);
        Assert.That(Times("CLIENT_CUSTOMMSG_PET [1, 1]"), Is.EqualTo(times));
    }

    [Test]
    public void APillIsRaisedThatHasNoNumbersInItsText()
    {
        // The one row left belongs to another skill, so nothing can be looked up for this pill's
        // text. The tip must open all the same and still work out whether the pill can be raised.
        Replace<SkillUpgradeClientData>("""[["ID","sSkillId","Level"],[1,"other",1]]""");
        ServerRole.Give(PouncePill, 4);
        var tip = Show<PetPillTipsPanel>(new PetPillParam { pillID = PouncePill, pillLevel = 1, onUpgrade = static () => { } });
        Assert.That(ButtonOf(tip, "btn_Upgrade").interactable);
        tip.Refresh(new() { pillID = PouncePill, pillLevel = 5, onUpgrade = static () => { } });
        Assert.That(ButtonOf(tip, "btn_Upgrade").interactable, Is.False, "the last level has no price");
    }

    /// <summary>Meanwhile another pet comes, and things go and come again.</summary>
    [Test]
    public void TheChosenBookIsForTheChosenPet()
    {
        AddPet(1, state: 0);
        AddPet(2, state: 0);
        foreach (var book in new[] { "219161", "219162" })
            ServerRole.Give(book, 1);
        Open(AFMFunction.AFM_PET);
        var panel = Show<PetPanel>(2);
        // The pet that was not chosen goes and comes again while the page is open. A choice
        // remembered as a position in a list could slip to another pet here.
        Renew(View(VIEWPORT_PET), 1);
        panel.OnAddSkill();
        var books = Shown<FastUsePanel>();
        // Finds the cell by the id of its book and not by its position. Single also fails the test
        // if the book is missing or listed twice.
        books.OnChooseSkin(books.sceneObject.All<FastUseItem>().Single(static cell => cell.data.itemInfo?.strID == "219162"));
        // Renew wants a slot, so the slot of the chosen book is looked up first. The book then
        // comes anew although the player has already picked it.
        Renew(ServerRole.Bag, Container.SlotOf(ServerRole.Bag.Items.Single(static thing => thing.Text("Config") == "219162")));
        AddPet(3, state: 0);
        Press(books, "btn_Defaut");
        // The request must still name place 2 and book 219162 after the first pet and the book
        // have been renewed and a third pet has come.
        Assert.That(Asked, Has.One.EqualTo("CLIENT_CUSTOMMSG_PET [5, 2, 219162]"));
    }

    // Mounts, wings, beasts, spirits, artifacts

    [TestCase(AFMFunction.AFM_RIDE, ElementType.RIDE_ELEMENT, "CLIENT_CUSTOMMSG_ELEMENT [3, ")]
    [TestCase(AFMFunction.AFM_SERVANT, ElementType.SERVANT_ELEMENT, "CLIENT_CUSTOMMSG_FASHION [")]
    public void TheFirstOneIsPutOnThoughTheWordOfItComesBefore(AFMFunction function, ElementType type, string request)
    {
        // The function opens while the client has no element to put on. The request has to wait
        // for the element, or it would be lost or name nothing.
        Say(CallbackDefine.SERVER_CUSTOMMSG_ACTIVATE_FUNCTION, 0, (int)function);
        Tell(() => View(ELEMENT, 8).Add(1, element =>
        {
            element.Set("ElementType", (int)type);
            element.Set("Level", 1);
        }));
        // A later change of the same element must not be taken for a first arrival: the count
        // stays at one.
        Tell(() => View(ELEMENT)[1]!.Set("Exp", 5L));
        Assert.That(Times(request), Is.EqualTo(1));
    }

    [Test]
    public void EachPressFeedsTheMount()
    {
        // The result is dropped, since the call is here to have the view with its 8 places before
        // the next command brings a mount into it.
        _ = View(ELEMENT, 8);
        Do($"function {(int)AFMFunction.AFM_RIDE}"); // with a mount
        ServerRole.Give(Oats, 10);
        _game.Run(.5);
        var panel = Show<MountPanel>();
        for (var i = 0; i < 3; i++)
            Press(panel, "btn_Upgrade");
        // Nothing answers between the presses, so a panel that waited for the mount to change
        // before it asked again would send fewer than three.
        Assert.That(Times("CLIENT_CUSTOMMSG_ELEMENT [0"), Is.EqualTo(3));
    }

    [TestCase(3, false, Description = "it was only told once more")]
    [TestCase(4, true)]
    public void AServantHasGrownWithEachLevel(int level, bool hasGrown)
    {
        var elements = View(ELEMENT, 8);
        Tell(() => elements.Add(1, servant =>
        {
            servant.Set("ElementType", (int)ElementType.SERVANT_ELEMENT);
            servant.Set("Level", 3);
        }));
        Open(AFMFunction.AFM_SERVANT);
        Show<ServantPanel>((int)ElementTagPage.FORM);
        elements[1]!.Set("Level", level);
        // Setting level 3 over level 3 is no change, so the message is sent by hand. The client
        // thus gets word in both cases and has to compare the level with the one it knew: 3 after
        // 3 stays silent, 4 after 3 is told.
        Tell(() => ServerRole.Send(ServerRole.World.Messages.Property(elements[1]!, "Level")));
        Assert.That(UI.GamePanels.Told.Contains(TextManager.Local("140022")), Is.EqualTo(hasGrown));
    }

    [Test]
    public void AStepOfTheWingsCanBeTriedAgainWhenNoAnswerComes()
    {
        Tell(() =>
        {
            foreach (var (name, value) in new[] { ("Wing", 3601), ("WingLevel", 5), ("WingStep", 1) })
                ServerRole.Object.Set(name, value);
            ServerRole.Give(Feathers, 5);
        });
        var panel = Show<WingPanel>();
        Press(panel, "btn_Advanced");
        // No answer has come to the first press, and the wings are as they were. The button must
        // not stay locked, or a lost answer would block the player for as long as the page is
        // open.
        Press(panel, "btn_Advanced");
        Assert.That(Times("CLIENT_CUSTOMMSG_WING [1]"), Is.EqualTo(2));
    }

    [Test]
    public void LinksNamePagesAsNumbers()
    {
        Open(AFMFunction.AFM_BEAST, AFMFunction.AFM_SPIRIT);
        // Pages are passed as plain numbers, as links carry them, and not as values of the enum. A
        // page that tested only for its enum type would fall back to its first tab.
        var beasts = Show<BeastPanel>((int)BeastPage.Upgrade);
        Assert.That((Shows(beasts, "root_Upgrade"), Shows(beasts, "root_Info"), Shows(beasts, "root_Prop")), Is.EqualTo((true, false, false)));
        Assert.That(Show<SourceGodPanel>((int)PageType.Recast).curType, Is.EqualTo(PageType.Recast));
    }

    [Test]
    public void AnythingMayBeTheStoneForOrders()
    {
        // Makes the cloak, otherwise a piece to wear, the stone for orders. The client must go by
        // this constant and not by a fixed id or the kind of the item.
        Replace<GameConstClientData>($$"""[["ID","sValue"],["{{Constant}}","{{BlueCloak}}"],["SourceGodEquipStoneNum","3,3,3,3,3"]]""");
        Add(VIEWPORT_SPIRIT_BOX, 1, "stone", BlueCloak, ("Amount", 2));
        // The stack of 2 counts as two stones, and the same stack must not count as equipment in
        // the bag, though its item is a cloak.
        Assert.That((new SpiritOrder().StonesLeft, Instance.Get<SpiritBoxDataView>()!.BagIsHaveEquip()), Is.EqualTo((2, false)));
    }

    [Test]
    public void StonesOfAnOrderComeFromOneStackAfterTheOther()
    {
        Add(VIEWPORT_SPIRIT_BOX, 1, "piece", BlueCloak);
        Add(VIEWPORT_SPIRIT_BOX, 2, "few", GameConfigManager.GetStrVal(Constant));
        Add(VIEWPORT_SPIRIT_BOX, 3, "many", GameConfigManager.GetStrVal(Constant), ("Amount", 5));
        Open(AFMFunction.AFM_SPIRIT);
        var page = Show<SourceGodPanel>((int)PageType.Order);
        page.Order.Add(Instance.Get<SpiritBoxDataView>()!.Find("piece")!);
        page.Order.AddStones(2);
        _game.Run(.5);
        var cells = page.sceneObject.FindRecursively("BagScrollRect")!.Get<LoopList>()!;
        // The first stone empties "few", which was added without an amount and counts as one, so
        // it shows 0. The second comes from "many" and leaves 4 of 5.
        Assert.That(Enumerable.Range(0, 2).Select(index => cells.CellAt(index)!.Get<UICommonBind>()!.Get<Text>("ItemCount")!.text), Is.EqualTo(new[] { LabelTool.WhiteString("0"), LabelTool.WhiteString("4") }));
    }

    [Test]
    public void RunesThatWereTakenApartGoWhicheverNewsComesFirst()
    {
        foreach (var place in new[] { 1, 2 })
            Add(VIEWPORT_RUNE_BOX, place, $"rune{place}", "215112", ("Level", 1));
        var part = Show<BattlePatternPanel>((int)BattlePatternPanel.BattlePatternTab.Decompose).uiComBind!.Get<UICommonBind>("ResolveModel")!;
        var list = part.Get<LoopList>("UIScroll")!;
        void Choose(int index) => list.CellAt(index)!.Get<UICommonBind>()!.Get<SceneObject>("Point")!.GetInChildren<NormalItem>()!.param.btnAction!();
        // Success is told while both runes still lie in the box; their removal follows later as
        // news of its own. The list must cope with that order and not clear itself on this message
        // alone.
        Say(CallbackDefine.SERVER_CUSTOMMSG_RUNE, (int)S2CRuneSubMsg.S2C_RUNE_SUB_MSG_DECOMPOS_SUC, 10L);
        Choose(0);
        Choose(1);
        // Takes away the first of two chosen runes. The other moves up into cell 0 and must bring
        // its mark along, so the choice has to belong to the rune and not to the cell.
        Tell(() => View(VIEWPORT_RUNE_BOX).Remove(View(VIEWPORT_RUNE_BOX).Items.First()));
        Assert.That((list.totalCount, list.CellAt(0)!.Get<UICommonBind>()!.Get<SceneObject>("Select")!.activeSelf), Is.EqualTo((1, true)));
        Press(part.Get<Button>("DecomposeBtn"));
        Assert.That(Asked, Has.Some.EndsWith("[1, 1, 2]"), "the other one is still chosen");
    }

    [Test]
    public void WhatAnOrderOfSpiritsHasMadeShowsAsSoonAsItIsInTheBag()
    {
        Open(AFMFunction.AFM_SPIRIT);
        _ = View(VIEWPORT_SPIRIT_BOX, 100);
        Show<SourceGodPanel>((int)PageType.Order);
        // Names a thing that isn't in the bag yet. The client has to remember the id and show the
        // reward once the thing arrives with the next line.
        Say(CallbackDefine.SERVER_CUSTOMMSG_SPIRIT, (int)S2CSpiritSubMsg.S2C_SPIRIT_UP_GRADE, "made");
        Add(VIEWPORT_SPIRIT_BOX, 1, "made", "230314");
        CloseReward();
        // The bag changes once more after the reward was closed. The remembered id must be used up
        // by then, or this change would open the reward a second time.
        Tell(() => View(VIEWPORT_SPIRIT_BOX).Remove(View(VIEWPORT_SPIRIT_BOX).Items.First()));
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void WhatABeastWearsMayComeAnewWithItsNextLevel()
    {
        var worn = View(VIEWPORT_BEAST_EQUIP_BOX, 100);
        void Wear(int level) => Tell(() =>
        {
            // Removal and arrival go out in one Tell, so the piece is replaced and doesn't merely
            // change its level. At the first call the place is empty and there is nothing to
            // remove.
            if (worn[1] is { } before)
                worn.Remove(before);
            Add(VIEWPORT_BEAST_EQUIP_BOX, 1, "worn", "219421", ("Level", level));
        });
        Open(AFMFunction.AFM_BEAST);
        Wear(0);
        var part = Show<BeastPanel>((int)BeastPage.Upgrade).uiComBind!.Get<UICommonBind>("root_Upgrade")!;
        Wear(1);
        // The page was opened with level 0 worn. It must read the new object at that place and not
        // hold on to the one that has left.
        Assert.That(part.Get<Text>("Txt_lvnow")!.text, Is.EqualTo("Lv1"));
    }

    [Test]
    public void ArtifactsMayTellTheirSkillsInAnyForm()
    {
        Open(AFMFunction.AFM_GOD_WEAPON);
        var all = TemplateManager.GetTemplateData<GodWeaponConfigData>()!.GetAll();
        // The skills come in brackets here, while another test sends a bare "7" or nothing.
        // HasSkill must find the id in whichever form it stands.
        Tell(() => Record(GodWeaponRec).AddRow(all[0].ID, 1, 2, 0L, $"[{all[0].SkillIds[0]}][7]"));
        Assert.That(Role.godWeaponRecordData.GetItem(all[0].ID)!.HasSkill(all[0].SkillIds[0]));
        // Hidden items are counted too, so this asks for one item to each row of the table,
        // whether or not it can be seen at the moment.
        Assert.That(Show<ArtifactPanel>().sceneObject.All<ArtifactItem>(inactive: true), Has.Count.EqualTo(all.Length));
    }

    [Test]
    public void AnArtifactIsPresentedOnceAsItOpens([Values] bool comesAnew)
    {
        var (table, weapon) = (Record(GodWeaponRec), TemplateManager.GetTemplateData<GodWeaponConfigData>()!.GetAll()[0].ID);
        Open(AFMFunction.AFM_GOD_WEAPON);
        Tell(() => table.AddRow(weapon, 0, 1, 0L, ""));
        Show<ArtifactPanel>();
        // The same news in two forms: the whole row written anew, or its second cell alone set
        // from 0 to 1. Both must present the artifact, since Shown below expects the panel.
        if (comesAnew)
            Rewrite(GodWeaponRec, weapon, 1, 1, 0L, "");
        else
            Tell(() => table.SetInt(0, 1, 1));
        Shown<CommonShowPanel>().HideSelf();
        // Another cell changes and then the table is renewed while the artifact has long been
        // open. Only the step from 0 to 1 is worth a presentation, so neither may bring the panel
        // back.
        Tell(() => table.SetString(0, 4, "7"));
        Renew(GodWeaponRec);
        _game.Run(1);
        Assert.That(UIManager.HasPanel<CommonShowPanel>(), Is.False);
    }

    [Test]
    public void AJadeIsPresentedWhenItIsNewAndNotWithEachLevel()
    {
        var jades = View(int.Parse(VIEW_JADE), 20);
        // Hides the method of the same name in the base class, which is why base is written out.
        // The jade is taken away and put back with its new level, so the client sees an arrival
        // each time.
        void Tell(int level) => base.Tell(() =>
        {
            if (jades[1] is { } before)
                jades.Remove(before);
            jades.Add(1, jade =>
            {
                jade.Set("Config", TemplateManager.GetTemplateData<JadeMainData>()!.GetAll()[0].ID.ToString());
                jade.Set("Level", level);
            });
        });
        Open(AFMFunction.AFM_JADE_FUNCTION);
        Show<JadeBranchiatePanel>();
        Tell(level: 1);
        Shown<CommonShowPanel>().HideSelf();
        // The arrival looks like the first one except for the level. The client must know that it
        // had this jade already, or each level would be presented as a new jade.
        Tell(level: 2);
        _game.Run(1);
        Assert.That(UIManager.HasPanel<CommonShowPanel>(), Is.False);
    }

    // What is for sale, and what is given

    [TestCase(SKILLVIEWID)]
    [TestCase(VIEW_JADE)]
    public void WhatIsRaisedMayComeBeforeTheOldOneGoes(string container)
    {
        var (things, isJade) = (int.Parse(container), container == VIEW_JADE);
        var id = isJade ? $"{TemplateManager.GetTemplateData<JadeMainData>()!.GetAll()[0].ID}" : TemplateManager.GetTemplateData<SkillMainData>()!.GetSkillIdListByJob(Role.job)!.Last();
        // Reads the level from the client's own data and gives null where the client knows no such
        // jade or skill. That tells a lost entry from one with the old level.
        int? Level() => isJade ? Instance.Get<JadeDataView>()!.GetDataViewItem(int.Parse(id))?.level : Instance.Get<SkillDataView>()!.GetSkillById(id)?.level;
        Add(things, 1, "old", id, ("Level", 1));
        var before = Level();
        Add(things, 2, "raised", id, ("Level", 2));
        // For a moment both levels are there under one id. The removal of the old one must not
        // take the entry of the raised one along: the level has to be 2, not null.
        Tell(() => View(things).Remove(View(things)[1]!));
        Assert.That((before, Level()), Is.EqualTo(((int?)1, (int?)2)));
    }

    [Test]
    public void NoPageThatCostsMoneyWaitsForAFunction()
    {
        // No function has been opened before this, so a tab that waited for one would be missing
        // from the loop below.
        var panel = Show<VipPanel>(VipPanelScript.Recharge);
        Assert.That(SubUIManager.IsShowing<VipRecharge>(nameof(VipPanel)));
        foreach (var tab in new[] { "tog_Recharge", "tog_Gift", "tog_MonthCard", "tog_VipInvest", "tog_GrowthInvest" })
            Assert.That(Shows(panel, tab), tab);
        Open(AFMFunction.AFM_RED_PACKET);
        Assert.That(Shows(Show<RedPacketPanel>(), "SendWorldRPBtn"));
    }

    [Test]
    public void CardsMayHaveAnyNumbers()
    {
        // The ids start at 7 and the levels leave out 3. The first button must therefore mean the
        // first row, with item 232001 and the price of 77 from the shop's message, and not a row
        // whose id is 1.
        Replace<VipCardData>("""[["ID","ItemId","VipLevel","sName","TitleId"],[7,232001,1,"VipCard1",0],[8,232002,2,"VipCard2",0],[9,232003,4,"VipCard3",0]]""");
        var panel = Show<VipPanel>();
        Say(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, (int)SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE, (int)ShopType.SHOP_TYPE_GOLD, 1, 0, 0, 1, 1, "232001", 1, -1, 77, 0, 0f, 0);
        Press(panel, "btn_vip1");
        Assert.That((panel.sceneObject.FindRecursively("txt_CardPrice")!.Get<Text>()!.text, panel.sceneObject.FindRecursively("txt_vip2")!.Get<Text>()!.text),
            Is.EqualTo(("77", UtilsItem.GetColorName("232002", 0))));
    }

    [Test]
    public void ACardThatIsOverIsOverAlsoWhileTheServerKeepsItsRow()
    {
        string Card() => string.Join('|', new[] { "VipRateTimer", "VipRateTimer2" }.Select(static name => Main.sceneObject.FindRecursively(name)!.Get<Text>()!.text));
        TellTime();
        // The row ends three seconds from now, in whole seconds because the division drops the
        // rest. It is not removed later, so the client has to notice the end by its own clock.
        Tell(() => ServerRole.Record(EventTimerRecord).AddRow(2, ServerRole.World.Milliseconds / 1000 + 3));
        Assert.That(Card(), Does.StartWith("VIP|").And.Contains("left"));
        _game.Run(4);
        Assert.That(Card(), Is.EqualTo("No VIP|"));
    }

    [Test]
    public void TheWheelMayHaveMorePrizesThanPlaces()
    {
        // Builds ten rows, from [1,1,1,"200001:1"] to [10,10,1,"200001:1"], each with the same
        // reward.
        Replace<RouletteRewardsData>($$"""[["ID","RouletteIndex","RouletteLevel","Rewards"],{{string.Join(',', Enumerable.Range(1, 10).Select(static place => $"[{place},{place},1,\"200001:1\"]"))}}]""");
        Tell(() =>
        {
            ServerRole.Object.Set("RouletteLevel", 1);
            ServerRole.Object.Set("RouletteDayMax", 3);
        });
        var panel = Show<RoulettePanel>();
        Assert.That(panel.uiComBind!.Get<Text>("Left")!.text, Is.EqualTo("3"));
        // The prize is the tenth, for which the wheel has no place. The mask that blocks clicks
        // must be gone and the reward told at once, without waiting for a light that can't arrive.
        Say(CallbackDefine.SERVER_CUSTOMMSG_ROULETTE, 1, 0, 10);
        Assert.That((Shows(panel, "Btn_mask"), Notices.Has(nameof(RewardPanel))), Is.EqualTo((false, true)), "no light runs to where there is no place");
    }

    [Test]
    public void WhatWasMissedIsAskedForOnce()
    {
        _answer = command =>
        {
            if (command != CustomHeader.CLIENT_CUSTOMMSG_COMPENSATE_DETAIL)
                return;
            ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 1, 1, (int)CompensateType.CompensateType_ExpCopy, 2, 10L, 0L, 0, 0, 5, 100);
            // Two messages answer one request. If the page asked again on either of them, every
            // answer would call forth another request and the two seconds would count many.
            ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 0);
        };
        Show<ActivityReturnPanel>();
        _game.Run(2);
        Assert.That(Times("CLIENT_CUSTOMMSG_COMPENSATE_DETAIL"), Is.EqualTo(1));
    }

    /// <param name="kinds">How many are on offer; one of them is taken.</param>
    [TestCase(1, false)]
    [TestCase(2, true)]
    public void WhatWasTakenBackCanBeToldInTheNextScene(int kinds, bool hasMore)
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 0);
        // Both entries are always sent, but kinds says how many of them to read. With 1 the second
        // is left over and must be ignored; with 2 one remains after the other is taken.
        Say(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 1, kinds, 1, 2, 10L, 0L, 0, 0, 5, 100, 2, 2, 10L, 0L, 0, 0, 5, 100);
        Travel(12);
        // Takes the first kind after the change of scene. What was on offer must have survived the
        // journey, or the client could neither name the reward nor know whether more is left.
        Say(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 2, 0, 1, 1);
        Assert.That((MessageHandler.IsActivityReturn, Notices.Has(nameof(RewardPanel))), Is.EqualTo((hasMore, true)));
    }

    [Test]
    public void AnotherRoleIsNotOfferedWhatTheLastOneHasMissed()
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 1, 1, 1, 2, 10L, 0L, 0, 0, 5, 100);
        // A new Uid makes the role someone else before the next scene. What is carried over for
        // the same role must be dropped for this one.
        Tell(() => ServerRole.Object.Set("Uid", "another"));
        Travel(12);
        Assert.That(Role.activityReturnDic, Is.Empty);
    }

    [Test]
    public void AMomentAwayMayBringSomething()
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO, 0, 0, 1, 1, 30L, 1, 0, 1, "200001", 3);
        // The test doesn't open the panel itself: the message must bring it up, even for a short
        // absence, because it holds an item.
        _game.RunUntil(static () => UIManager.GetPanelScript<OnLinePanel>() is { isShowing: true });
        Assert.That(Shows(UIManager.GetPanelScript<OnLinePanel>()!, "Report"));
    }

    [Test]
    public void WhoeverLacksBoundGoldSaysSo()
    {
        Replace<FlashSaleData>("""[["ID","sLimit"],[1,"4:3"]]""");
        // More than a question: besides returning false, the call makes the client ask about the
        // rush activity, and it must do so just once.
        Assert.That(Role.HaveEnoughGold(1), Is.False);
        _game.Run(.5);
        Assert.That(Times("CLIENT_CUSTOMMSG_RUSH_ACTIVITY [1, 3]"), Is.EqualTo(1));
    }

    // Grades

    /// <summary>It is marked on the way up; the badge of the page waits for the grade.</summary>
    [TestCase(1, false)]
    [TestCase(2, true)]
    public void AFinishedTaskMarksItsGrade(int grade, bool hasBadge)
    {
        const int later = 2, task = 1231011;
        Open(AFMFunction.AFM_IMMORTALGRADE);
        Tell(() =>
        {
            ServerRole.Object.Set("ImmortalGrade", grade);
            Record(ImmortalGradeRec).AddRow(later, 0, 0);
            Record(TaskRecordId).AddRow(task, (int)TaskStatus.TASK_STATUS_DONE, "0");
        });
        _game.Run(1);
        var steps = new List<ImmortalGradeStep>();
        Show<ImmortalGradePanel>();
        // Gathers the steps from the roots of the whole scene and not from the panel alone. The
        // one wanted is then found by the id of its grade.
        foreach (var root in SceneObject.Roots)
            root.GetAll(steps, children: true);
        // With grade 1 the step of grade 2 is marked but the page has no badge yet; with grade 2
        // both show.
        Assert.That((steps.Find(static step => step.data?.data.ID == later)!.Get<UICommonBind>()!.Get<SceneObject>("redpoint")!.activeSelf, Instance.Get<RedPointControl>()!.GetRPNode("ImmortalGradePanel_0_RedPoint")!.ShowRed), Is.EqualTo((true, hasBadge)));
    }

    [Test]
    public void TheChosenGradeStaysChosen()
    {
        Open(AFMFunction.AFM_IMMORTALGRADE);
        Tell(() => ServerRole.Object.Set("ImmortalGrade", 1));
        var page = Show<ImmortalGradePanel>((int)ImmortalGradePanel.ImmortalGradeShowType.Immortal, 2).uiComBind!.Get<UICommonBind>("bind_Immortal")!;
        string Chosen() => page.Get<Text>("txt_Name")!.text;
        var before = Chosen();
        // The same grade told again is no change, so the page must keep grade 2, which was chosen
        // on opening. Only the real step to 3 below may move the choice.
        TellAgain("ImmortalGrade");
        var after = Chosen();
        Tell(() => ServerRole.Object.Set("ImmortalGrade", 3));
        Assert.That((after == before, Chosen() == before), Is.EqualTo((true, false)));
    }

    [Test]
    public void ARankingThatComesLateIsNotTakenForTheOther()
    {
        Open(AFMFunction.AFM_IMMORTALGRADE);
        var names = Show<ImmortalGradePanel>((int)ImmortalGradePanel.ImmortalGradeShowType.Emperor).uiComBind!.Get<UICommonBind>("bind_Emperor")!;
        void Rank(S2C_GOD_ROAD_SUBMSG which, string first) =>
            Say(CallbackDefine.SERVER_CUSTOMMSG_GOD_ROAD, (int)which, 2, 0, /* the role */ 7, WideStr.Make(Role.Name), 10, 0, 1, WideStr.Make(first), 90, 0);
        Rank(S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_CURS_RANK_INFO, "Bo");
        // The last ranking arrives after the current one while the page shows the current one. It
        // must not overwrite the list, so "Bo" stays first.
        Rank(S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_LAST_RANK_INFO, "Cy");
        Assert.That(Row(names, "scroll_Rank").Get<Text>("txt_Name")!.text, Is.EqualTo("Bo"));
    }

    [TestCase(0, false, Description = "it was only told once more")]
    [TestCase(1, true)]
    public void ABreakthroughHasItsFilm(int steps, bool hasFilm)
    {
        Open(AFMFunction.AFM_TRAIN_STATE);
        Show<TrainStatePanel>();
        Tell(() => ServerRole.Object.Set("TrainStateLevel", Role.trainStateLevel + steps));
        // Repeats the level in both cases. The film must follow from a level higher than the one
        // known: with 0 steps this is the only news, and it may not start one.
        TellAgain("TrainStateLevel");
        _game.Run(2);
        Assert.That(UIManager.HasPanel<CGPanel>(), Is.EqualTo(hasFilm));
    }

    /// <summary>Its row may stand among the pieces, of whatever slot and colour.</summary>
    [Test]
    public void TheStoneIsNoPieceThatAnOrderMakes()
    {
        // The stone stands first with the same slot and colour as the cloak. A search that took
        // the first match would return it, so the stone has to be passed over.
        Replace<SpiritEquipConfigData>($"""[["strID","slotType","iColorLevel"],["{GameConfigManager.GetStrVal(Constant)}",1,3],["{BlueCloak}",1,3]]""");
        Assert.That(TemplateManager.GetTemplateData<SpiritEquipConfigData>()!.GetStrId(1, 3), Is.EqualTo(BlueCloak));
    }
}
