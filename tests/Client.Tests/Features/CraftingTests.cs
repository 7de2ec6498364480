/*
 * Covers making things out of others: composing by recipe, forging equal pieces of gear into a
 * better one, and opening packages with a choice. ComposeRulesTests checks the bare sums of
 * ComposeRules without a world. CraftingTests plays in a world with a server, either through the
 * buttons of ComposePanel or by sending requests through MessageHandler that the panel wouldn't
 * send. Its tests raise the level to 12 before anything can be made, and use the "luck" command
 * where success or failure has to be certain.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

public class ComposeRulesTests
{
    /// <summary>
    /// The least of have / need over the costs, rounded down: 7/3 gives 2, and of 90/3 = 30 and
    /// 500/100 = 5 the 5 counts. A need of zero or an empty list gives 0, not an endless number.
    /// </summary>
    [ChangesNothing]
    [TestCase("7/3", 2)]
    [TestCase("7/3,500/100", 2)]
    [TestCase("90/3,500/100", 5, Description = "money runs out first")]
    [TestCase("2/3,500/100", 0)]
    [TestCase("8/0", 0)]
    [TestCase("", 0)]
    public void TheScarcestCostSaysHowMany(string costs, int limit) =>
        Assert.That(ComposeRules.Limit(costs.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static cost => (long.Parse(cost.Split('/')[0]), int.Parse(cost.Split('/')[1])))), Is.EqualTo(limit));

    /// <summary>
    /// Unbound pieces are used up before bound ones fill the gap: a need of 3 with 2 free takes 1
    /// bound. Where bound ones aren't allowed, their share stays 0.
    /// </summary>
    [ChangesNothing]
    [TestCase(3, 5, 2, true, 1, 2)]
    [TestCase(3, 5, 9, true, 0, 3)]
    [TestCase(3, 5, 0, true, 3, 0)]
    [TestCase(3, 5, 3, false, 0, 3)]
    public void FreePiecesGoFirst(int need, int bound, int free, bool takesBound, int ofBound, int ofFree) =>
        Assert.That(ComposeRules.Split(need, bound, free, takesBound), Is.EqualTo((ofBound, ofFree)));

    /// <summary>
    /// A rule is a list of "pieces:rate". The expected string holds the least and most pieces, then
    /// the rates for 2, 3, 4 and 5; a number that the rule doesn't name has rate 0, as 2 has in the
    /// first case.
    /// </summary>
    [ChangesNothing]
    [TestCase("3:20;4:40;5:60", "3 5 0 20 40 60")]
    [TestCase("2:50;3:100", "2 3 50 100 0 0")]
    [TestCase("", "0 0 0 0 0 0")]
    public void ARuleSaysHowManyPiecesAndHowSure(string rule, string says)
    {
        var row = new EquipForging { GenerateRule = rule };
        Assert.That(string.Join(' ', ComposeRules.Least(row), ComposeRules.Most(row), ComposeRules.Rate(row, 2), ComposeRules.Rate(row, 3), ComposeRules.Rate(row, 4), ComposeRules.Rate(row, 5)), Is.EqualTo(says));
    }

    /// <summary>
    /// Shared by the cases below, each of which differs from the first in one value, so a failure
    /// points at the condition that broke.
    /// </summary>
    static readonly EquipForging Rule = new() { SrcColor = 1, SrcStar = 0, EquipTypeLimit = "Sword,Bow" };

    /// <summary>
    /// The job is compared with that of the third argument, which has class 1: an equal one or
    /// ItemInfo.AnyClass fits, 4 doesn't. The step has to equal the 0 that nobody sets here.
    /// </summary>
    [ChangesNothing]
    [TestCase("Sword", 1, 0, 0, 1, true)]
    [TestCase("Sword", 1, 0, 0, ItemInfo.AnyClass, true)]
    [TestCase("Sword", 1, 0, 0, 4, false, Description = "for another job")]
    [TestCase("Ring", 1, 0, 0, 1, false)]
    [TestCase("Sword", 2, 0, 0, 1, false)]
    [TestCase("Sword", 1, 1, 0, 1, false)]
    [TestCase("Sword", 1, 0, 2, 1, false, Description = "of another step")]
    public void OnlyEqualPiecesGoTogether(string type, int color, int star, int step, int job, bool fits) =>
        Assert.That(ComposeRules.IsMatch(new() { strEquipType = type, iColorLevel = color, star = star, EquipStep = step, iClasslimit = job }, Rule, new() { iClasslimit = 1 }), Is.EqualTo(fits));
}

public class CraftingTests : InWorldTests
{
    const string Draught = "200001", GreatDraught = "200002", Ruby = "300101", FineRuby = "300102", Sword = "11010001", Tin = "215201";
    /// <summary>
    /// BlueSwords is the forging rule that turns swords of colour 1 into one of colour 2; Weapon is
    /// the place on the body where a sword is worn.
    /// </summary>
    const int BlueSwords = 15001, Weapon = 1;

    static ComposePanel Panel => UIManager.GetPanelScript<ComposePanel>()!;
    static UICommonBind Page => Panel.uiComBind!.Get<UICommonBind>("CommonPart")!;
    static int Has(string item) => Role.GetItemCountByItemId(item);

    /// <summary>
    /// The tests use tab 0 for composing and tab 1 for forging. Panel and Page may be read once
    /// this returns, as it waits until the panel is showing.
    /// </summary>
    void Open(int tab)
    {
        UIManager.CreatePanel<ComposePanel>(true, [tab]);
        _game.RunUntil(static () => UIManager.GetPanelScript<ComposePanel>() is { isShowing: true });
    }

    /// <summary>
    /// The presses come in one go with no game time between them; what they set off happens in the
    /// run afterwards.
    /// </summary>
    void Press(string button, int times = 1, double seconds = 1)
    {
        for (var i = 0; i < times; i++)
            Page.Get<Button>(button)!.onClick.Raise();
        _game.Run(seconds);
    }

    /// <summary>
    /// Writes the request as the server reads it: the recipe, the number of costs, then three
    /// values a cost, namely the item, how many bound ones and how many free ones. The number is
    /// costs.Length / 3, so costs must come in threes.
    /// </summary>
    static void Compose(string recipe, params Args costs)
    {
        var list = Vela.Client.Core.ValueList.Get();
        list.AddString(recipe);
        list.AddInt32(costs.Length / 3);
        foreach (var cost in costs)
            list.AddBoxed(cost);
        MessageHandler.OnLogicComposeItem(list);
    }

    [Test]
    public void OnePressMakesAsManyAsWereAskedForUntilOneFails()
    {
        Do("level 12");
        Do(() => ServerRole.Give(Draught, 25));
        Open(0);
        Press("Btn_add", 2);
        Press("Btn_compose");
        // The count starts at 1, so two presses on "Btn_add" ask for 3, at 3 draughts each. The 30
        // are the 25 given and the 5 that the role starts with.
        Assert.That((Has(GreatDraught), Has(Draught)), Is.EqualTo((3, 30 - 9)));
        Press("Btn_add", 2);
        Do("luck 0");
        Press("Btn_compose");
        // A failure eats its 3 draughts as well: 9 + 3 = 12 are gone.
        Assert.That((Has(GreatDraught), Has(Draught)), Is.EqualTo((3, 30 - 12)), "the first one failed, and no other one followed");
        Assert.That(Page.Get<Button>("Btn_compose")!.interactable);
    }

    [Test]
    public void WhoTurnsThePageEndsTheSeries()
    {
        Do("level 12");
        Do(() => ServerRole.Give(Draught, 25));
        Open(0);
        Press("Btn_add", 4);
        // Raised directly, because Press would run the game and let the series finish before the
        // page is turned.
        Page.Get<Button>("Btn_compose")!.onClick.Raise();
        Panel.uiComBind!.Get<Button>("Tog_Forge")!.onClick.Raise();
        _game.Run(1);
        // Of the five asked for, the one already under way is made. The others are requested one
        // after another, and the change of page stops them.
        Assert.That(Has(GreatDraught), Is.EqualTo(1));
    }

    [Test]
    public void TheServerTakesNothingForWhatCantBeMade()
    {
        Do(() => ServerRole.Give(Ruby, 9));
        Do(() => Compose(FineRuby, Ruby, 0, 3));
        Assert.That((Has(Ruby), Has(FineRuby)), Is.EqualTo((9, 0)), "crafting comes later");
        Do("level 12");
        var before = Role.moneyData.MCopper;
        // Each list is wrong in its own way: zero or negative counts, bound rubies that the role
        // lacks, no costs, wrong or additional items, materials it doesn't have, or no such
        // recipe. In [Ruby, -3, 6] the counts add up to the right 3, so checking the sum alone
        // wouldn't catch it.
        foreach (var (recipe, costs) in new (string, Args)[]
        {
            (FineRuby, [Ruby, 0, 0]), (FineRuby, [Ruby, 0, -3]), (FineRuby, [Ruby, -3, 6]), (FineRuby, [Ruby, 3, 0]), (FineRuby, []), (FineRuby, [Draught, 0, 3]),
            (FineRuby, [Ruby, 0, 3, Draught, 0, 1]), ("300103", [FineRuby, 0, 3]), ("200005", ["200003", 0, 3, "200004", 0, 1]), ("11010001", [Ruby, 0, 1]), ("x", []), ("", []),
        })
            Do(() => Compose(recipe, costs));
        Assert.That((Has(Ruby), Has(FineRuby), Has(Draught), Role.moneyData.MCopper), Is.EqualTo((9, 0, 5, before)));
        // The same request that was refused before level 12 now goes through, which shows that the
        // refusals above were due to the lists and not to the recipe.
        Do(() => Compose(FineRuby, Ruby, 0, 3));
        Assert.That((Has(Ruby), Has(FineRuby)), Is.EqualTo((6, 1)));
    }

    [Test]
    public void OnlyPiecesThatTheRoleHasAreForged()
    {
        Do("level 12");
        // This sword is put on and so leaves the bag, where four of colour 1 and one of colour 2
        // follow.
        Do(() => ServerRole.Give(Sword, 1, color: 1));
        Do($"wear {Sword}");
        for (var i = 0; i < 4; i++)
            Do(() => ServerRole.Give(Sword, 1, color: 1));
        Do(() => ServerRole.Give(Sword, 1, color: 2));
        // Looks into the bag alone, so the worn sword isn't counted. The ids are read once below
        // and stay in the arrays after their pieces are gone.
        string[] Pieces(int color) => [.. Role.GetPackageItemData().mPackItems.Values.Where(piece => piece.itemInfo is EquipItemInfo { iColorLevel: var own } && own == color).Select(static piece => piece.uniqueId)];
        var (green, blue) = (Pieces(1), Pieces(2));
        Assert.That((green.Length, blue.Length), Is.EqualTo((4, 1)));
        // The third value is the place of a worn piece that is to go in too, 0 for none. Refused
        // are one piece named three times, two pieces where three are needed, a place without a
        // fitting piece, a wrong colour, an unknown id, another item and an unknown rule.
        foreach (var (rule, item, worn, pieces) in new (int, string, int, string[])[]
        {
            (BlueSwords, Sword, 0, [green[0], green[0], green[0]]), (BlueSwords, Sword, 0, [green[0], green[1]]), (BlueSwords, Sword, 2, [green[0], green[1]]),
            (BlueSwords, Sword, 0, [green[0], green[1], blue[0]]), (BlueSwords, Sword, 0, [green[0], green[1], "gone"]), (BlueSwords, "12010001", 0, [green[0], green[1], green[2]]), (7, Sword, 0, green),
        })
            Do(() => MessageHandler.OnLogicForging(rule, int.Parse(item), worn, pieces));
        Assert.That((Pieces(1).Length, Pieces(2).Length), Is.EqualTo((4, 1)));

        Do("luck 0");
        // Two pieces of the bag and the worn one make the three that the rule needs. A failure
        // takes the two and leaves the worn one on.
        Do(() => MessageHandler.OnLogicForging(BlueSwords, int.Parse(Sword), Weapon, [green[0], green[1]]));
        Assert.That((Pieces(1).Length, Pieces(2).Length, UtilsItem.GetEquipInfoByIdx(Weapon)?.itemInfo?.iColorLevel), Is.EqualTo((2, 1, 1)), "the first piece is left, which is the worn one");
        Do("luck 1");
        Do(() => MessageHandler.OnLogicForging(BlueSwords, int.Parse(Sword), Weapon, [green[2], green[3]]));
        // A success takes the worn piece as well: its place is empty, and the new sword lies in
        // the bag as the second of colour 2.
        Assert.That((Pieces(1).Length, Pieces(2).Length, UtilsItem.GetEquipInfoByIdx(Weapon)), Is.EqualTo((0, 2, (PackDataViewEquipmentItem?)null)));
    }

    [TestCase(false, false)]
    [TestCase(true, true)]
    public void WhatWasForgedOutOfABoundPieceIsBound(bool isOneBound, bool isBound)
    {
        Do("level 12");
        Do(() => ServerRole.Give(Sword, 1, color: 1));
        Do($"wear {Sword}");
        // Without this the old sword would be in the bag and go into the forging with the three,
        // as Swords() takes all gear there.
        Do(() => ServerRole.Take(Sword, 1)); // what it wore before
        // The bound piece is the second one, so looking at the first piece alone wouldn't be
        // enough.
        for (var i = 0; i < 3; i++)
            Do(() => ServerRole.Give(Sword, 1, color: 1, isBound: isOneBound && i == 1));
        Do("luck 1");
        Do(() => MessageHandler.OnLogicForging(BlueSwords, int.Parse(Sword), 0, [.. Swords().Select(static piece => piece.uniqueId)]));
        Assert.That(Swords().Select(static piece => (piece.itemInfo!.iColorLevel, piece.bLock)), Is.EqualTo(new[] { (2, isBound) }));

        static IEnumerable<PackDataViewBaseItem> Swords() => Role.GetPackageItemData().mPackItems.Values.Where(static piece => piece.itemInfo!.IsEquip);
    }

    /// <summary>The worn piece alone is something, too; and what leaves the bag leaves its place.</summary>
    [Test]
    public void MatchAllShowsWhatItFinds()
    {
        Do("level 12");
        Do(() => ServerRole.Give(Sword, 1, color: 1));
        Do($"wear {Sword}");
        Open(1);
        var page = Panel.uiComBind!.Get<UICommonBind>("ForgePanel")!;
        Do(() => page.Get<UIScroll>("SelectSR")!.content!.GetChild(0).Get<UICommonBind>()!.Get<Button>("Button")!.onClick.Raise());
        // One character for each of the five places, x for a filled one, so that a gap shows as
        // well as the count.
        string Filled() => string.Concat(Enumerable.Range(1, 5).Select(place => page.Get<UICommonBind>($"CostItem{place}")!.Get<SceneObject>("Img_icon")!.activeSelf ? 'x' : '-'));
        void MatchAll() => Do(() => page.Get<Button>("MatchAll")!.onClick.Raise());
        MatchAll();
        // One piece is below the least number of three, so the rate is still 0%.
        Assert.That((Filled(), page.Get<Text>("Rate")!.text), Is.EqualTo(("x----", "0%")));
        Do(() => ServerRole.Give(Sword, 1, color: 1));
        Do(() => ServerRole.Give(Sword, 1, color: 1));
        MatchAll();
        // The worn sword takes the first place and the two from the bag follow; three pieces reach
        // 60%.
        Assert.That((Filled(), page.Get<Text>("Rate")!.text), Is.EqualTo(("xxx--", "60%")));
        Do(() => MessageHandler.OnLogicSellItem(Role.GetPackageItemData().GetListByItemId(Role.GetPackageItemData().mPackItems.Values.First(static piece => piece.itemInfo is EquipItemInfo { iColorLevel: 1 }).itemInfo!.strID)[0].uniqueId, 1));
        // The place of the sold piece becomes empty and the third doesn't move up. Two are left,
        // too few for the rule, so the rate falls back to 0%.
        Assert.That((Filled(), page.Get<Text>("Rate")!.text), Is.EqualTo(("x-x--", "0%")));
    }

    [Test]
    public void APieceThatWasTakenOffDoesntGoInTwice()
    {
        Do("level 12");
        Do(() => ServerRole.Give(Sword, 1, color: 1));
        Do($"wear {Sword}");
        Open(1);
        var page = Panel.uiComBind!.Get<UICommonBind>("ForgePanel")!;
        Do(() => page.Get<UIScroll>("SelectSR")!.content!.GetChild(0).Get<UICommonBind>()!.Get<Button>("Button")!.onClick.Raise());
        Do(() => page.Get<Button>("MatchAll")!.onClick.Raise());
        Do(() => ServerRole.Give(Sword, 1, color: 2));
        // Wearing the blue sword sends the green one, which already fills a place as the worn
        // piece, back to the bag. MatchAll now meets it there and must not add it again.
        Do(() => MessageHandler.OnLogicDressEquip(Role.GetPackageItemData().mPackItems.Values.Single(static piece => piece.itemInfo is EquipItemInfo { iColorLevel: 2 }), -1));
        Assert.That(UtilsItem.GetEquipInfoByIdx(Weapon)?.itemInfo?.iColorLevel, Is.EqualTo(2));
        Do(() => page.Get<Button>("MatchAll")!.onClick.Raise());
        Assert.That(Enumerable.Range(1, 5).Count(place => page.Get<UICommonBind>($"CostItem{place}")!.Get<SceneObject>("Img_icon")!.activeSelf), Is.EqualTo(1));
    }

    [Test]
    public void BetterGearThanTheWornGoesInOnlyAfterAQuestion()
    {
        Do("level 12");
        for (var i = 0; i < 3; i++)
            Do(() => ServerRole.Give(Sword, 1, color: 1));
        Open(1);
        var page = Panel.uiComBind!.Get<UICommonBind>("ForgePanel")!;
        Do(() => page.Get<UIScroll>("SelectSR")!.content!.GetChild(0).Get<UICommonBind>()!.Get<Button>("Button")!.onClick.Raise());
        Do(() => page.Get<Button>("MatchAll")!.onClick.Raise());
        Do(() => page.Get<Button>("ComposeBtn")!.onClick.Raise());
        // The question is open and nothing has been sent yet, so the three swords are still there.
        Assert.That((Swords(), UIManager.HasPanel<SystemPrompt>()), Is.EqualTo((3, true)));
        Do(() => UIManager.GetPanelScript<SystemPrompt>()!.EnterButton!.onClick.Raise());
        // Luck isn't set here, and both outcomes take pieces, so the test asks for fewer than
        // three and not for a fixed number.
        Assert.That(Swords(), Is.LessThan(3));

        static int Swords() => Role.GetPackageItemData().mPackItems.Values.Count(static piece => piece.itemInfo is EquipItemInfo { iColorLevel: 1 });
    }

    [Test]
    public void APackageGivesOnlyWhatIsInIt()
    {
        Do("level 12");
        Do(() => ServerRole.Give(Tin, 2));
        var tin = Role.GetPackageItemData().GetListByItemId(Tin)[0].uniqueId;
        // Names that this tin doesn't offer, an empty one, and counts of zero, below zero and
        // above the two tins at hand. Using the tin without a choice must not open it either.
        foreach (var (count, content) in ((int, string)[])[(1, "boxLamps"), (1, "package:pim"), (1, "nothing"), (1, ""), (0, "tinRuby"), (-1, "tinRuby"), (3, "tinRuby")])
            Do(() => MessageHandler.OnLogicUseSelectedItem(tin, count, content));
        Do(() => MessageHandler.OnLogicUseItem(tin, 1));
        Assert.That((Has(Tin), Has(Ruby)), Is.EqualTo((2, 0)));
        Do(() => MessageHandler.OnLogicUseSelectedItem(tin, 1, "tinRuby"));
        // One tin gives four rubies, and all four are bound.
        Assert.That((Has(Tin), Has(Ruby), Role.GetPackageItemData().GetBindPackItemCountByItemId(Ruby)), Is.EqualTo((1, 4, 4)));
    }

    [Test]
    public void OneThingMoreIsOneLookAtTheRecipes()
    {
        Do("level 12");
        for (var i = 0; i < 40; i++)
            ServerRole.Give(Sword, 1);
        Open(0);
        // Lets the looks set off by the swords and the panel finish, so that they don't get into
        // the count.
        _game.Run(1);
        var node = (ComposeRPNode)Instance.Get<RedPointControl>()!.GetRPNode("ComposePanel_1_RedPoint")!;
        var looks = 0;
        // Kept in a variable because RemoveCalls needs the same delegate that AppendCalls was
        // given.
        UserDelegate.OnCallBack count = _ => looks++;
        node.userDelegate.AppendCalls(count);
        Do(() => ServerRole.Give(Ruby, 3), seconds: 2);
        node.userDelegate.RemoveCalls(count);
        // Three rubies are one change and so one look, however full the bag is, and they are just
        // enough to light the badge of the finer ruby.
        Assert.That((looks, node.pointDic[int.Parse(FineRuby)], node.ShowRed), Is.EqualTo((1, true, true)));
    }
}
