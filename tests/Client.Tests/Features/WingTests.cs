/*
 * Checks how wings grow, from the rule that picks the next upgrade to what the player sees of it.
 * WingRulesTests feeds WingRules.Next with small tables and needs no game. WingTests works on a
 * running world: commands and ServerRole set up the server's side, requests go through
 * MessageHandler or a button, and the outcome is read from the server's object, the client's wing
 * data, messages and badges. Time has to run between a change and its check, because the client
 * learns of it only then.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

public class WingRulesTests
{
    /// <summary>
    /// Costs are those of the row to be reached, not of the present one: from level 1 to 2 they are
    /// "0:50,7:1", capital before items. Step 1 ends at level 2, so a step follows there. Step 2
    /// ends at level 4 and has no successor, which makes it the last although level 5 exists.
    /// </summary>
    [ChangesNothing]
    [TestCase(1, 1, 9, 9, "level 0:50,7:1")]
    [TestCase(1, 2, 9, 9, "step 9:9")]
    [TestCase(2, 3, 9, 9, "level 7:3,8:1")]
    [TestCase(2, 4, 9, 9, "the last step", Description = "though the table has more levels")]
    [TestCase(2, 3, 2, 3, "the last level")]
    [TestCase(1, 2, 1, 9, "the last step")]
    [TestCase(0, 0, 9, 9, "the last level", Description = "no wings")]
    public void ALevelComesNextOrAStepOrNothing(int step, int level, int lastStep, int lastLevel, string expected)
    {
        var steps = TestTables.Make<WingStepConfigData>("""[["ID","sConsumeItem","MaxWingLevel"],[1,"",2],[2,"9:9",4]]""");
        var levels = TestTables.Make<WingLevelConfigData>("""[["ID","sConsumeCapital","sConsumeItem"],[1,"",""],[2,"0:50","7:1"],[3,"",""],[4,"","7:3;8:1"],[5,"",""]]""");
        var next = WingRules.Next(step, level, steps, levels, lastStep, lastLevel);
        // An end is written without costs, and IsStep tells whether the steps or the levels have
        // run out.
        Assert.That($"{(next.IsLast ? "the last " : "")}{(next.IsStep ? "step" : "level")}{(next.IsLast ? "" : " " + next.Costs)}", Is.EqualTo(expected));
    }
}

public class WingTests : InWorldTests
{
    /// <summary>
    /// Feathers are used up by levels, plumes by steps.
    /// </summary>
    const string Feather = "105070001", Plume = "105080001", Scale = "219901";
    const int First = 3601, Heron = 19901, Evening = 19902, Moth = 19903;

    /// <summary>
    /// This is the client's view, while Known reads the server's object, so a test can tell what
    /// was granted from what has been shown.
    /// </summary>
    static WingDataViewObjectItem Wings => WingDataViewObjectItem.curWing;
    (int Step, int Level) Known => (ServerRole.Object.Int("WingStep"), ServerRole.Object.Int("WingLevel"));

    static string[] Told()
    {
        var lines = UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<SceneObject>("Content")!.transform;
        // Lines that are switched off are left out, so this gives only what is on the screen now.
        return [.. Enumerable.Range(0, lines.childCount).Select(i => lines.GetChild(i).sceneObject).Where(static line => line.activeSelf).Select(static line => line.GetInChildren<Text>()!.text)];
    }

    // What it was, what it becomes; who listens to the data, what is said, and how those hear of it that celebrate.
    [TestCase("WingLevel", 3, 4, "Your wings have grown stronger.", "level")]
    [TestCase("WingLevel", 4, 3, "", "")]
    [TestCase("WingStep", 1, 2, "A new pair of wings!", "step")]
    [TestCase("WingStep", 2, 1, "", null)]
    [TestCase("Wing", First, Moth, "Your new look is on.", "")]
    [TestCase("Wing", 0, First, "", "")]
    [TestCase("WingStepBless", 0, 25, "", "")]
    public void EachChangeIsToldOnce(string property, int before, int after, string told, string? celebrated)
    {
        Do("function 1", seconds: 3);
        ServerRole.Object.Set(property, before);
        // Setting the starting value can itself be announced, so that has to fade before anyone
        // listens.
        _game.Run(9);
        var (heard, upgrades) = (0, new List<string>());
        void Hear() => heard++;
        // The callback's single argument 1 means a step; anything else is counted as a level.
        void Celebrate(Args? args) => upgrades.Add(args is [1] ? "step" : "level");
        Role.RegistWingDataViewCallBack(Hear);
        Role.wingUpgradeCallBack.AppendCalls(Celebrate);
        ServerRole.Object.Set(property, after);
        _game.Run(1.5f); // what was told before makes room
        // Both handlers are taken off again, or the Role would go on calling them after the test.
        Role.UnRegistWingDataViewCallBack(Hear);
        Role.wingUpgradeCallBack.RemoveCalls(Celebrate);
        // A null in celebrated means that not even the data callback ran, as when a step goes
        // down. An empty string means that it ran but nothing was celebrated.
        Assert.That((heard > 0, string.Join(' ', upgrades), Told().FirstOrDefault(line => line == told) ?? ""), Is.EqualTo((celebrated is not null, celebrated ?? "", told)));
    }

    [Test]
    public void WhoComesBackHearsNothingOfWingsThatItHasLongHad()
    {
        Do("wings 2 7");
        // Messages about the new wings must be gone before the scene changes, or they would be
        // taken for repeated ones.
        _game.Run(9);
        var before = Role;
        Do("scene 12", seconds: 1);
        // The new Role receives its wings from the server as if they had just changed, and that
        // must not be announced.
        _game.RunUntil(() => Role != before && Role is { IsRoleReady: true });
        Assert.That((Wings.WingStep, Wings.WingLevel), Is.EqualTo((2, 7)));
        Assert.That(Told(), Has.None.Contains("wings"));
    }

    [Test]
    public void TheServerTakesNothingForWhatCantBe()
    {
        ServerRole.Give(Feather, 9);
        void Ask(Func<bool> ask)
        {
            // The answer of the request is ignored, since what counts is the state of the server
            // afterwards.
            ask();
            _game.Run(.2f);
        }
        Ask(MessageHandler.OnWingUpgrade);
        Assert.That(Known, Is.EqualTo((1, 1)), "it can't fly yet");
        Do("function 1");
        Do("beside 219901");
        Ask(MessageHandler.OnWingAdvanced);
        Assert.That((Known, Role.GetItemCountByItemId(Feather)), Is.EqualTo(((1, 1), 9)), "levels come first");
        // Nine requests raise the wings four times, from level 1 to 5, and the others are refused
        // because a step is due. That costs 6 feathers: 9 - 6 + 4 from the task leaves 7.
        for (var i = 0; i < 9; i++)
            Ask(MessageHandler.OnWingUpgrade);
        Assert.That((Known, Role.GetItemCountByItemId(Feather)), Is.EqualTo(((1, 5), 9 - 6 + 4)), "a step comes next; the first task has brought some more");
        ServerRole.Take(Plume, 1);
        Ask(MessageHandler.OnWingAdvanced);
        _game.Run(.5f);
        Assert.That((Known, Told().Contains("You need more for your wings.")), Is.EqualTo(((1, 5), true)), "it takes a plume");

        Do("wings 2 10");
        ServerRole.Give(Plume, 9);
        // Makes the attempt fail for certain. It still costs 2 of the 9 plumes, but adds 25 to the
        // blessing.
        Do("luck 0");
        Ask(MessageHandler.OnWingAdvanced);
        Assert.That((Known, Wings.WingStepBless, Role.IsFashionUnlock(Evening), Role.GetItemCountByItemId(Plume)), Is.EqualTo(((2, 10), 25, false, 7)), "it may fail");
        // Now it succeeds: the step rises, the level stays at 10, the blessing returns to 0, and
        // the new look is unlocked and worn at once.
        Do("luck 1");
        Ask(MessageHandler.OnWingAdvanced);
        Assert.That((Known, Wings.WingStepBless, Role.IsFashionUnlock(Evening), Role.wingId), Is.EqualTo(((3, 10), 0, true, (ushort)Evening)));
    }

    [Test]
    public void TheyRiseByThemselvesUntilFeathersRunOut()
    {
        Do("function 1", seconds: 3);
        // Closed beforehand, so that the wait below can only end with the panel that shows the new
        // pair.
        UIManager.HidePanel(nameof(CommonShowPanel));
        ServerRole.Give(Feather, 10);
        Do("beside 219901");
        UIManager.CreatePanel<WingPanel>(true, []);
        _game.RunUntil(static () => UIManager.HasPanel<WingPanel>());
        var page = UIManager.GetPanelScript<WingPanel>()!.uiComBind!.Get<UICommonBind>("bind_Upgrade")!;
        page.Get<Button>("btn_AutoUpgrade")!.onClick.Raise();
        _game.RunUntil(static () => UIManager.HasPanel<CommonShowPanel>());
        // Two seconds with the panel open must raise nothing further; closing it lets the raising
        // go on without another click.
        _game.Run(2);
        Assert.That((Known, (int)Role.wingId), Is.EqualTo(((2, 5), Heron)), "the new pair is looked at first");
        UIManager.HidePanel(nameof(CommonShowPanel));
        _game.Run(2);
        Assert.That((Known, Role.GetItemCountByItemId(Feather), page.Get<Text>("txt_AutoBtnContent")!.text), Is.EqualTo(((2, 8), 0, "Keep raising")));

        // At the end it rests, too.
        Do("wings 3 15");
        Assert.That((page.Get<SceneObject>("btn_AutoUpgrade")!.activeSelf, page.Get<SceneObject>("gameObject_AdvancedTip")!.activeSelf), Is.EqualTo((false, true)));
    }

    [Test]
    public void BadgesSeeMoneyAndThings()
    {
        // A badge that doesn't exist counts as dark.
        bool IsLit(string flag) => Instance.Get<RedPointControl>()!.GetRPNode(flag)?.ShowRed == true;
        Do("function 1", seconds: 2);
        // Takes exactly what the role has, so the copper is 0 and the feather alone can't light
        // the first badge.
        ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, -ServerRole.Money(MoneyRecordData.CapitalType.CAPITAL_COPPER));
        ServerRole.Give(Feather, 1);
        _game.Run(1);
        Assert.That((IsLit("WingPanel_0_RedPoint"), IsLit("WingPanel_1_RedPoint")), Is.EqualTo((false, false)));
        ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, 50);
        ServerRole.Give(Scale, 1);
        _game.Run(1);
        Assert.That((IsLit("WingPanel_0_RedPoint"), IsLit("WingPanel_1_RedPoint"), IsLit("PlayerMainPanel_Wing_RedPoint")), Is.EqualTo((true, true, true)));
        // One upgrade uses up what lit the first badge, so it goes dark without the panel ever
        // being opened.
        MessageHandler.OnWingUpgrade();
        _game.Run(1);
        Assert.That(IsLit("WingPanel_0_RedPoint"), Is.False);
    }
}
