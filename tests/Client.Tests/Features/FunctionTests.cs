/*
 * Tests how functions open with a role's growth, and that whatever leads to them is complete. One
 * group opens functions through the server and watches buttons, announcements and Role.nextFa.
 * Another goes through the client's tables and collects the rows that lack a name, a place, a
 * sound or a ware, so that a failure lists exactly those. The rest follows the ways into panels,
 * with WayInAttribute, FuncRecData and Role deciding whether and with what a panel opens, and
 * FunctionTips remembering what was seen.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Client.Tests.Features;

/// <summary>Functions of the game that open as a role grows.</summary>
public class FunctionTests : InWorldTests
{
    /// <summary>
    /// Asks for activeInHierarchy, so a button inside a hidden group counts as not shown.
    /// </summary>
    static bool Shows(string button) => Main.sceneObject.FindChild<UICommonBind>("RightBottom")!.Get<SceneObject>(button)!.activeInHierarchy;

    void Open(AFMFunction function)
    {
        Do($"function {(int)function}", .3);
    }

    /// <summary>
    /// Wings are opened early and must not move nextFa from the ride. Once the ride opens too, the
    /// search has to pass over both, which is why the last check excludes wings as well.
    /// </summary>
    [Test]
    public void TheNextFunctionIsTheFirstThatIsClosed()
    {
        Assert.That(Role.nextFa?.FuncType, Is.EqualTo((int)AFMFunction.AFM_RIDE));
        Open(AFMFunction.AFM_WING_FUNCTION); // before its turn
        Assert.That(Role.nextFa?.FuncType, Is.EqualTo((int)AFMFunction.AFM_RIDE));
        Do("level 4", .3);
        Open(AFMFunction.AFM_RIDE);
        Assert.That(Role.nextFa?.FuncType, Is.Not.EqualTo((int)AFMFunction.AFM_RIDE).And.Not.EqualTo((int)AFMFunction.AFM_WING_FUNCTION));
    }

    [Test]
    public void WhatOpensLaterMovesNoButton()
    {
        // Gives the names of the visible entries in their order on the grid, so that two states
        // can be compared as text.
        string Entries(string corner, string grid)
        {
            var entries = Main.sceneObject.FindChild<UICommonBind>(corner)!.Get<GridGroup>(grid)!.transform;
            return string.Join(' ', Enumerable.Range(0, entries.childCount).Select(i => entries.GetChild(i).sceneObject).Where(static entry => entry.activeSelf).Select(static entry => entry.name));
        }
        string[] Shown() => [Entries("RightBottom", "MenuPart"), Entries("RightTop", "Daily")];
        Do("level 3", 0);
        Open(AFMFunction.AFM_RIDE); // by the groom's task
        var before = Shown();
        for (var level = 4; level <= 30; level++)
        {
            Do($"level {level}", 3.5); // what is new flies to its button first
            var now = Shown();
            // New entries may be added at the end alone: after "a b", "a b c" passes and "a c b"
            // fails. Each level is compared with the one before, so a button that has appeared may
            // not move later either.
            for (var i = 0; i < now.Length; i++)
                Assert.That(now[i], Does.StartWith(before[i]), $"level {level}");
            before = now;
        }
    }

    static bool IsTold() => UIManager.GetPanelScript<FunctionPreviewOpenPanel>() is { isShowing: true };

    [Test]
    public void AButtonWaitsForItsFunction()
    {
        Open(AFMFunction.AFM_RIDE);
        Open(AFMFunction.AFM_WING_FUNCTION);
        // Both buttons must have been there for the first role; their absence for the next one
        // proves something only then.
        _game.RunUntil(static () => Shows("BtnRide") && Shows("Btn_FlyOn"));

        // Another role has its own.
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.CreateRole("Ben");
        // Waits for the new name as well as for a ready role, since readiness alone does not say
        // whose it is.
        _game.RunUntil(() => _game.InWorldAs == "Ben" && Role is { IsRoleReady: true });
        _game.Run(1);
        Assert.That((Shows("BtnRide"), Shows("Btn_FlyOn"), Role.CheckFuncActivity(AFMFunction.AFM_RIDE, showTip: false)), Is.EqualTo((false, false, false)));
    }

    [Test]
    public void EachNewFunctionIsToldByItselfButNotInAFight()
    {
        // Empty while nothing is told, so the wait for a second text cannot mistake the pause
        // between two announcements for a new one.
        static string Told() => IsTold() ? UIManager.GetPanelScript<FunctionPreviewOpenPanel>()!.uiComBind!.Get<UIText>("TxtFunction")!.text : "";
        Open(AFMFunction.AFM_GUILD_FUNCTION);
        Open(AFMFunction.AFM_AUCTION);
        _game.RunUntil(IsTold, 1);
        var first = Told();
        _game.RunUntil(() => Told().Length > 0 && Told() != first, 5);
        _game.RunUntil(static () => !IsTold(), 5);
        // Twenty steps of .2 make a fight of 4 seconds. The arena opens in the sixth, which leaves
        // about 3 seconds in which its announcement has to be held back; after the loop the fight
        // runs out and it must come.
        for (var i = 0; i < 20; i++)
        {
            ServerRole.Object.SetPropInt("FightState", 1); // the server ends it each second, as nobody bites
            _game.Run(.2);
            if (i == 5)
                Do($"function {(int)AFMFunction.AFM_ARENA}", 0);
            Assert.That(IsTold(), Is.False);
        }
        _game.RunUntil(IsTold, 5);
    }

    /// <summary>Also one that has no button: then it is among the events of the day.</summary>
    [Test]
    public void WhateverIsAnnouncedHasAPlaceToFlyToAndASound()
    {
        var announced = TemplateManager.GetTemplateData<ActivateFunctionData>()!.GetAll().Where(static row => row is { NeedNotice: 1, IsThere: true }).ToArray();
        var sounds = TemplateManager.GetTemplateData<SoundsData>()!.GetListByKind(SoundControl.SoundKind.FuncActivity)!;
        // Guards the checks below: if the filter found nothing, they would pass on an empty list.
        Assert.That(announced, Has.Length.GreaterThan(40));
        Assert.That(announced.Where(static row => Main.PlaceOf(row) is null).Select(static row => row.FuncType), Is.Empty);
        Assert.That(announced.Where(row => !sounds.Exists(sound => sound.Fits([row.FuncType]))).Select(static row => row.FuncType), Is.Empty);
    }

    /// <summary>
    /// Rows with a Value of 0 or less are left out; the others need a text under their FuncType.
    /// </summary>
    [Test]
    public void WhoTapsWhatIsStillClosedReadsItsName() =>
        Assert.That(TemplateManager.GetTemplateData<ActivateFunctionData>()!.GetAll().Where(static row => row.Value > 0 && !TextManager.HasString(row.FuncType.ToString(), TextManager.StringType.FuncName)).Select(static row => row.FuncType), Is.Empty);

    static ItemInfo[] Things => [.. TemplateManager.GetTemplateData<ItemData>()!.GetAll(), .. TemplateManager.GetTemplateData<JewelData>()!.GetAll(), .. TemplateManager.GetTemplateData<RuneData>()!.GetAll()];

    /// <summary>
    /// Empty parts are dropped, so a thing without any way gives an empty array and not one
    /// nameless way.
    /// </summary>
    static string[] WaysTo(ItemInfo thing) => thing.GetWay.Split(',', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// A way needs both a row in FuncRecData and a text; lacking either puts it on the list.
    /// </summary>
    [Test]
    public void EveryWayToAnItemHasItsName() =>
        Assert.That(Things.SelectMany(WaysTo).Distinct()
            .Where(static way => TemplateManager.GetTemplateData<FuncRecData>()!.GetTemplate(way) is null || !TextManager.HasString(way, TextManager.StringType.GetWay)), Is.Empty);

    [Test]
    public void WhoeverIsLedToAShopFindsTheThingThere()
    {
        // Links the number of a way to the table of rules of the shop it leads to. Two ways share
        // one table.
        var shops = new Dictionary<string, Type> { ["14"] = typeof(CapitalCopperShopRuleData), ["111"] = typeof(BindGoldShopRuleData), ["112"] = typeof(GoldShopRuleData), ["11002"] = typeof(GoldShopRuleData) };
        var tables = _game.Server.World.Tables;
        // Follows each rule to its goods and each good to its item: sDropID may name several
        // goods, separated by commas. The sets hold item IDs, to be compared with strID.
        var goods = shops.ToDictionary(static shop => shop.Key, shop => ((IShopRules)tables.Find(shop.Value)!).Rules.SelectMany(static rule => rule.sDropID.Split(',')).Select(good => tables.Get<ShopGoodData>().GetTemplate(good)!.Item).ToHashSet());
        // Ways that lead to no shop give null here, and null == false is false, so they are passed
        // over. What remains are things whose shop does not sell them.
        Assert.That(Things.SelectMany(thing => WaysTo(thing).Where(way => goods.GetValueOrDefault(way)?.Contains(thing.strID) == false).Select(way => $"{thing.strID}: {way}")), Is.Empty);
    }

    /// <summary>
    /// Both names are joined by a comma and split together. Parts that are no number, such as the
    /// blank left by a missing second name, fail TryParse and are not asked for a text.
    /// </summary>
    [Test]
    public void EveryButtonThatLeadsFromAThingHasItsName() =>
        Assert.That(TemplateManager.GetTemplateData<ItemBtnData>()!.GetAll().SelectMany(static kind => $"{kind.BtnName},{kind.BtnName2}".Split(',')).Distinct()
            .Where(static word => int.TryParse(word, out _) && !TextManager.HasString(word, TextManager.StringType.Null)), Is.Empty);

    /// <summary>Other tables may name a page for any panel, or none.</summary>
    [TestCase("SacredgearPanel", "", "UPGRADE")]
    [TestCase("SacredgearPanel", "1", "1")]
    [TestCase("BuyItemPanel", "", Coat)]
    [TestCase("BuyItemPanel", "1", Coat)]
    [TestCase("ShopPanel", "", "")]
    [TestCase("ShopPanel", "2", $"2 {Coat}")]
    [TestCase("ComposePanel", "", $"0 {Coat}")]
    public void AWayLeadsToItsPageAndItsThing(string panel, string page, string opensWith)
    {
        Do("level 26");
        // The way in receives the numbers of the page and the thing, and the panel chooses:
        // BuyItemPanel takes the thing and drops the page, SacredgearPanel does the reverse, and
        // ShopPanel takes the thing only together with a page.
        var arguments = WayInAttribute.Of(panel)!(page.Length == 0 ? [] : [int.Parse(page)], [UtilsItem.GetItemInfo(Coat, 0)]);
        Assert.That(string.Join(' ', arguments!.Select(static part => part is ItemInfo thing ? thing.strID : part)), Is.EqualTo(opensWith));
    }

    /// <summary>
    /// Has to be a constant, because the test cases above use it as an attribute's argument.
    /// </summary>
    const string Coat = "219301";

    [Test]
    public void WhoeverHasAServantIsLedToItsPageInPlaceOfTheFirstOnes()
    {
        Do("level 26");
        // Null means that there are no arguments to open MinionPanel with; the call has led to
        // ServantPanel instead, which is looked at next.
        Assert.That(WayInAttribute.Of(nameof(MinionPanel))!([1], []), Is.Null);
        _game.Run(1);
        Assert.That(UIManager.GetPanelScript<ServantPanel>()!.uiComBind!.Get<UIToggle>("toggle_Form")!.isOn);
    }

    /// <summary>The menu offers wings and mounts from the beginning: their functions have other buttons.</summary>
    [Test]
    public void APageOfAFunctionThatIsClosedDoesNotOpen()
    {
        var wings = FuncRecData.WaysTo(nameof(WingPanel))![0];
        Assert.That(Role.IsWayOpen(wings), Is.False);
        Role.GoToEvent(wings, []);
        _game.Run(.5);
        Assert.That(UIManager.HasPanel<WingPanel>(), Is.False);
        // Closes the prompt, so that it does not stay open beyond this test.
        UIManager.HidePanel(nameof(SystemPrompt));
    }

    [Test]
    public void APanelOpensWithAnyOfItsFunctions()
    {
        // A name that no function knows counts as open, as "Unheard" shows; a panel is closed when
        // functions are tied to it and none of them is open.
        Assert.That((Role.IsPanelOpen(nameof(EquipPanel)), Role.IsPanelOpen("RankPanel"), Role.IsPanelOpen("ChatPanel"), Role.IsPanelOpen("Unheard")), Is.EqualTo((true, false, true, true)));
        Assert.That(Role.CheckFuncActivityByPanelName("RankPanel"), Is.False);
        _game.RunUntil(static () => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true });
    }

    [Test]
    public void TheDeviceRemembersWhatThePlayerHasSeen()
    {
        FuncTipTpl Tip(string id, int level) => new() { ID = id, Level = level, sTipList = "ID=a; ID=b" };
        var tips = new Dictionary<int, FuncTipTpl> { [3] = Tip("third", 3) };
        var told = new List<bool>();
        string Unseen(FunctionTips of) => string.Join("", (of.GetUnseen() ?? []).Select(static info => info.ID));
        var seen = new FunctionTips(Role);
        seen.Changed.Add(told.Add);
        // Level 3 has two tips, a and b, and level 4 has no row, so going there keeps b waiting.
        // The four calls report true, true, true and, once b is seen too, false.
        seen.GoTo(tips, 3);
        seen.MarkSeen("a");
        seen.GoTo(tips, 4); // nothing new there
        Assert.That(Unseen(seen), Is.EqualTo("b"));
        seen.MarkSeen("b");
        Assert.That(told, Is.EqualTo(new[] { true, true, true, false }));

        // A new object for the same role knows what the first one was told. GetUnseen is asked
        // directly because Unseen turns null into an empty text and would hide the difference.
        var later = new FunctionTips(Role) { Current = tips[3] };
        Assert.That(later.GetUnseen(), Is.Null, "all was seen, which is more than never asked");
    }
}
