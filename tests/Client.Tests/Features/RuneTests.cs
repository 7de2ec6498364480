/*
 * Checks which rune levels and kinds the rule tables give, and how the rune panel, its lists and
 * its badges follow the bag. The first class works on small tables made in place and needs no
 * world. In the second, Open raises the level, hands out runes and brings up the panel, Click
 * presses a button and lets the clock run, and Listed reads the rows shown. Changes are mostly
 * made through ServerRole and then read on the client, so time has to pass between a change and
 * the look at it.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

public class RuneRulesTests
{
    /// <summary>
    /// Kind 1 reaches its levels at 50, 200 and 400. A total of 350 lies between the last two and
    /// gives level 2, 9999 stays at the top level 3, and 0 still gives level 1. Kind 7 has no rows
    /// and is level 1 at any of these totals.
    /// </summary>
    static readonly RuneUpLevelData Levels = TestTables.Make<RuneUpLevelData>("""[["ID","UpType","Level","TotalExp"],[1,1,1,50],[2,2,1,0],[3,1,2,200],[4,1,3,400],[5,2,2,10]]""");

    [ChangesNothing]
    [TestCase(100 + 250, 2, Description = "two that are merged")]
    [TestCase(200, 2)]
    [TestCase(0, 1)]
    [TestCase(9999, 3)]
    public void ARuneComesAsFarAsWhatItHolds(int total, int level) => Assert.That((Levels.LevelWith(1, total), Levels.LevelWith(7, total)), Is.EqualTo((level, 1)));

    /// <summary>
    /// The text "12" shuts out 1, 2 and 12 alike, so it can't be read as one number. Kind 3 isn't
    /// in the text and is still excluded by itself.
    /// </summary>
    [TestCase(1, ExpectedResult = true)]
    [TestCase(2, ExpectedResult = true)]
    [TestCase(12, ExpectedResult = true)]
    [TestCase(3, ExpectedResult = true, Description = "its own kind")]
    [TestCase(4, ExpectedResult = false)]
    public bool AKindExcludesWhatItsTextNames(int worn) => TestTables.Make<RuneMutexData>("""[["ID","mutextype"],["3","12"]]""").Excludes(3, worn);
}

public class RuneTests : InWorldTests
{
    const string FaintEmber = "215112", BrightEmber = "215114", FaintHearth = "215122", BrightOwl = "215144", Slate = "215101";

    static BattlePatternPanel Panel => UIManager.GetPanelScript<BattlePatternPanel>()!;
    static PatternDataView Worn => Instance.Get<PatternDataView>()!;
    static PatternBagDataView Bag => Instance.Get<PatternBagDataView>()!;
    static UICommonBind Part(string name) => Panel.uiComBind!.Get<UICommonBind>(name)!;

    /// <summary>
    /// Level and runes come first and get a moment to reach the client, so the panel opens on a
    /// filled bag. The second wait gives its lists time to build their cells.
    /// </summary>
    void Open(int level, int tab, params string[] runes)
    {
        Do($"level {level}", 0);
        foreach (var rune in runes)
            ServerRole.Give(rune, 1);
        _game.Run(.3);
        UIManager.CreatePanel<BattlePatternPanel>(true, [tab]);
        _game.RunUntil(static () => UIManager.GetPanelScript<BattlePatternPanel>() is { isShowing: true });
        _game.Run(.3);
    }

    void Click(UICommonBind part, string button)
    {
        part.Get<Button>(button)!.onClick.Raise();
        _game.Run(.3);
    }

    /// <summary>
    /// Reads just the cells the loop list holds at the moment, counted from its first one, so an
    /// index here is a place in the view and not in the bag.
    /// </summary>
    static SceneObject[] Listed(UICommonBind part, string list)
    {
        var shown = part.Get<LoopList>(list)!;
        return [.. Enumerable.Range(shown.firstCell, shown.cellCount).Select(i => shown.CellAt(i)!)];
    }

    /// <summary>
    /// Faint Ember is the one worn. For a second place Bright Ember comes last, because its kind is
    /// taken; when the worn one itself is to be replaced, the same rune comes first.
    /// </summary>
    [Test]
    public void WhatIsWornAlreadyIsListedLastUnlessItIsReplaced()
    {
        Open(10, 0, FaintEmber, FaintHearth, BrightEmber, Slate);
        MessageHandler.OnLogicDressPattern(1, 1);
        _game.Run(.3);
        Click(Part("MountPart").Get<UICommonBind>("UIToggle1")!, "Img_Add");
        Assert.That(Names(), Is.EqualTo(new[] { "Faint Hearth", "Bright Ember" }));
        Click(Part("RuneBag"), "BtnBagClose");
        Click(Part("MountPart"), "Btn_Style3");
        Assert.That(Names(), Is.EqualTo(new[] { "Bright Ember", "Faint Hearth" }));

        // The name stands between the first tag's closing bracket and " LV". A text without a tag
        // would fail here, as there would be no second piece.
        static string[] Names() => [.. Listed(Part("RuneBag"), "UILoopVerticalScroll").Select(static row => row.Get<UICommonBind>()!.Get<Text>("TxtRuneName")!.text.Split('>')[1].Split(" LV")[0])];
    }

    /// <summary>A list stays while the bag changes below it.</summary>
    [Test]
    public void ARuneThatTookThePlaceOfTheChosenOneIsLeftAlone()
    {
        Open(9, 0, FaintEmber);
        Click(Part("MountPart").Get<UICommonBind>("UIToggle0")!, "Img_Add");
        Swap(FaintEmber, BrightOwl);
        // The row was drawn for the ember, but the owl lies there now. The click must wear
        // nothing: the owl stays in the bag and the outdated row goes.
        Click(Listed(Part("RuneBag"), "UILoopVerticalScroll")[0].Get<UICommonBind>()!, "Button");
        Assert.That((Worn.mPackItems.Count, Bag.mPackItems.Count, Listed(Part("RuneBag"), "UILoopVerticalScroll").Length), Is.EqualTo((0, 1, 0)));

        Panel.SwitchTab(1);
        _game.Run(.3);
        // The same for taking apart: the owl is chosen through its item's action and is gone
        // before the button is pressed, so no rune money may come of it.
        Listed(Part("ResolveModel"), "UIScroll")[0].Get<UICommonBind>()!.Get<SceneObject>("Point")!.GetInChildren<NormalItem>()!.param.btnAction!();
        ServerRole.Take(BrightOwl, 1);
        _game.Run(.3);
        Click(Part("ResolveModel"), "DecomposeBtn");
        Assert.That((Listed(Part("ResolveModel"), "UIScroll").Length, Role.moneyData.MRune), Is.EqualTo((0, 0)));

        void Swap(string old, string next)
        {
            // Both steps happen before the clock runs, so the new rune can land in the place the
            // old one has just left.
            ServerRole.Take(old, 1);
            ServerRole.Give(next, 1);
            _game.Run(.3);
        }
    }

    [Test]
    public void TheNewRuneTakesAlongWhatBothHold()
    {
        Open(9, 2, FaintEmber, FaintEmber);
        foreach (var rune in ServerRole.GetContainer(14).Items)
            rune.Set("Level", 6); // 250 each; a clear one needs 467 for its sixth level
        _game.Run(.3);
        var part = Part("CompoundModel");
        string Output() => part.Get<UICommonBind>("OutItem")!.Get<Text>("ItemName")!.text;
        // Neither an empty choice nor a single rune lifts the result: 250 falls short of 467,
        // while both together bring 500 and reach level 6. The second pick takes row 1, since the
        // list has two rows at that point.
        for (var i = 0; i < 2; i++)
        {
            Assert.That(Output(), Does.Contain("Clear Ember LV.1"));
            Click(part.Get<UICommonBind>(i == 0 ? "FirstItem" : "SecondItem")!, "LinkBG");
            Click(Listed(Part("RuneBag"), "UILoopVerticalScroll")[i].Get<UICommonBind>()!, "Button");
        }
        Assert.That(Output(), Does.Contain("Clear Ember LV.6"));
        ServerRole.Take(FaintEmber, 1);
        _game.Run(.3);
        Assert.That(Output(), Does.Contain("Clear Ember LV.1"), "one of them has left the bag");
    }

    [Test]
    public void BadgesTellWhatCanBeWornRaisedOrTakenApart()
    {
        RuneMountRPNode Mount() => (RuneMountRPNode)Instance.Get<RedPointControl>()!.GetRPNode("BattlePatternPanel_0_RedPoint")!;
        // Lets a second pass so the badges are worked out anew, then writes one digit for each
        // place in the order of the keys, 1 where a badge shows.
        string Places()
        {
            _game.Run(1);
            return string.Concat(Mount().pointDic.OrderBy(static place => place.Key).Select(static place => place.Value ? 1 : 0));
        }
        ServerRole.Give(FaintEmber, 2);
        Open(11, 0, Slate);
        Assert.That((Places(), Mount().ShowRed), Is.EqualTo(("11100000", true)));
        MessageHandler.OnLogicDressPattern(1, 2);
        Assert.That(Places(), Is.EqualTo("00000000"), "the other is of its kind");
        // Raising the worn rune becomes possible at 20. With 19 no badge shows; the one coin more
        // lights the second place, where the rune is worn.
        ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_RUNE, 19);
        Assert.That(Places(), Is.EqualTo("00000000"));
        var told = 0;
        // Joined after the earlier changes, so the count covers the last coin alone and must be
        // exactly one call.
        Mount().runeUserDelegate.AppendCalls(_ => told++);
        ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_RUNE, 1);
        Assert.That((Places(), told), Is.EqualTo(("01000000", 1)));
        Assert.That(Part("ResolveModel").Get<SceneObject>("RedPoint")!.activeSelf, "a slate waits");
        ServerRole.Take(Slate, 1);
        _game.Run(1);
        Assert.That(Part("ResolveModel").Get<SceneObject>("RedPoint")!.activeSelf, Is.False);
    }
}
