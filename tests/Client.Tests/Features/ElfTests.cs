/*
 * Tests the elves that live in worn gear and are fed to raise their levels. MindRulesTests checks
 * the sums for tiers and colours alone. ElfTests feeds through the server and compares levels and
 * food, then looks at the tip of another player's piece and at the badge, which depends on the
 * role's level and on the food in the bag.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

public class MindRulesTests
{
    /// <summary>
    /// The first two tiers are the second and third highest level: 7,4,3,0 gives 4 and 3. The last
    /// needs more than four elves, as 0,2,5,1,2 has a fourth of 1 and still gives 0.
    /// </summary>
    [ChangesNothing]
    [TestCase("7,3,3,0", "3,3,0")]
    [TestCase("7,4,3,0", "4,3,0", Description = "one more for a position at 3")]
    [TestCase("0,2,5,1,2", "2,2,0")]
    [TestCase("4", "0,0,0")]
    [TestCase("", "0,0,0")]
    public void ATierHasComeAsFarAsItsWeakest(string levels, string tiers) =>
        Assert.That(string.Join(',', MindRules.SuitLevels(TemplateUtilTools.FormatIntDot(levels))), Is.EqualTo(tiers));

    /// <summary>
    /// Entries are tried in the order written, and the first whose number is at least the level
    /// wins. Level 2 gets #3, because 3 stands before 2; level 4 is above them all and gets the
    /// fallback.
    /// </summary>
    [ChangesNothing]
    [TestCase(0, "#1")]
    [TestCase(2, "#3")]
    [TestCase(4, "none")]
    public void ALevelHasTheFirstColourThatReachesIt(int level, string color) => Assert.That(MindRules.ColorOf("0,#1;3,#3;2,#2", level, "none"), Is.EqualTo(color));
}

public class ElfTests : InWorldTests
{
    const string Crumb = "215001", Comb = "215002", Coat = "12010001";
    const int Weapon = 1, Armour = 2, MarriageRing = 11, Small = 1, Great = 2;

    void Feed(int position, int part)
    {
        MessageHandler.OnLogicLevelUpMind(position, part);
        _game.Run(.3f);
    }

    static (int Small, int Great) Levels(int position) => (Role.equipElfRecordData.LevelOf(position, true), Role.equipElfRecordData.LevelOf(position, false));

    [Test]
    public void TheServerTakesNothingForWhatCantBe()
    {
        ServerRole.Give(Crumb, 99);
        ServerRole.Give(Comb, 99);
        Feed(Weapon, Small);
        Assert.That((Levels(Weapon), Role.GetItemCountByItemId(Crumb)), Is.EqualTo(((0, 0), 99)), "elves come later");
        Do("level 8", .3f);
        // The great elf and the other places aren't open at level 8, and the remaining pairs name
        // a part or a position that doesn't exist. None of them may cost food.
        foreach (var (position, part) in ((int, int)[])[(Weapon, Great), (Weapon, 0), (Armour, Small), (MarriageRing, Small), (0, Small), (-1, Small), (99, Small)])
            Feed(position, part);
        Assert.That((Levels(Weapon), Levels(Armour), Role.GetItemCountByItemId(Crumb), Role.GetItemCountByItemId(Comb)), Is.EqualTo(((0, 0), (0, 0), 99, 99)));
        for (var i = 0; i < 7; i++)
            Feed(Weapon, Small);
        // Five levels cost 2, 5, 9, 14 and 20 crumbs, 50 in all; the sixth and seventh try are
        // refused and cost nothing.
        Assert.That((Levels(Weapon).Small, Role.GetItemCountByItemId(Crumb)), Is.EqualTo((5, 99 - 2 - 5 - 9 - 14 - 20)), "the last level is the fifth");
    }

    [Test]
    public void AnothersTipNamesWhatItsElvesBring()
    {
        var piece = new PackDataViewEquipmentItem { itemInfo = UtilsItem.GetItemInfo(Coat, 0), mindList = [2, 1, 0, 0, 0, 0] };
        UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Third, piece]);
        _game.RunUntil(static () => UIManager.GetPanelScript<EquipTipsPanel>() is { isShowing: true });
        var texts = UIManager.GetPanelScript<EquipTipsPanel>()!.uiComBind!.Get<UICommonBind>("ComRoot")!.Get<SceneObject>("MindSR")!.All<Text>();
        Assert.That(texts.Select(static text => text.text), Is.SupersetOf(new[] { "Hearthlings", "+30", "+2" }), "the packs of two at level 2 and of three at level 1");
        Assert.That(texts.Select(static text => text.text), Has.None.EqualTo("Night Tailors"));
    }

    [Test]
    public void TheBadgeTellsWhoIsHungryAndCanBeFed()
    {
        MindRPNode? node = null;
        // The node isn't there from the start, so the test waits for it before giving anything.
        _game.RunUntil(() => (node = Instance.Get<RedPointControl>()?.GetRPNode("EquipPanel_3_RedPoint") as MindRPNode) is not null);
        ServerRole.Give(Crumb, 2);
        _game.Run(1);
        Assert.That(node!.ShowRed, Is.False, "elves come later");
        Do("level 13", 1);
        // A position has two flags, the small elf's first. Two crumbs are just the price of the
        // first level, so one feeding empties the bag and puts the badge out.
        Assert.That((node!.ShowRed, node.pointDic[Weapon], node.pointDic[Armour]), Is.EqualTo((true, new[] { true, false }, new[] { false, false })));
        Feed(Weapon, Small);
        _game.Run(1);
        Assert.That(node.ShowRed, Is.False, "nothing is left to eat");
    }
}
