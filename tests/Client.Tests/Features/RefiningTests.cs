/*
 * Refining is tested from two sides. RefineRulesTests checks the rules and the readers of records
 * and tables with small data of its own. RefiningTests opens the equipment panel in a running
 * world, writes the server's records or presses buttons, and reads what the page shows. There each
 * helper lets the game run a little after its step, since the record has to reach the client and
 * the page has to be drawn again before anything is read.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

/// <summary>
/// Covers what needs no world: when a property may be locked, how broken JSON is read, and how rows
/// of the limit and price tables are picked.
/// </summary>
public class RefineRulesTests
{
    /// <summary>
    /// The result is the reason against one more lock, or null if there is none. With three open
    /// and two locked, another lock would leave nothing free, so it is refused; with one locked it
    /// is fine. With a single open property no lock is possible at all.
    /// </summary>
    [ChangesNothing]
    [TestCase(1, 0, "721")]
    [TestCase(3, 2, "712")]
    [TestCase(3, 1, null)]
    [TestCase(2, 2, null, Description = "what data may bring")]
    public void OneOpenPropertyStaysFree(int open, int locked, string? reason) => Assert.That(RefineRules.WhyNotLock(open, locked), Is.EqualTo(reason));

    /// <summary>
    /// A slot is open if close is 1 and filled if it has a name, so an open slot without one counts
    /// as open alone. In the first case the \n stands in a raw string: the reader meets a backslash
    /// and an n, not a line break, and has to get past them. Members of the wrong type become 0,
    /// entries that aren't objects are dropped, and text that is cut off or isn't an array gives no
    /// slots.
    /// </summary>
    [ChangesNothing]
    [TestCase("""[{"close":1,"index":2,"lock":1,"name":"Crit","value":"30","color":2},\n{"close":0,"index":1}]""", "2:Crit30* 1:0", 1, 1)]
    [TestCase("""[{"close":1,"index":1},{"close":1,"index":2},{"close":1,"index":1,"name":"Hit","value":7}]""", "1:Hit7 2:0", 1, 2, Description = "the later takes the earlier one's place")]
    [TestCase("""[5,null,"a",{"close":"x","index":{},"value":[]}]""", "0:0", 0, 0)]
    [TestCase("""{"close":1}""", "", 0, 0)]
    [TestCase("""[{"close":1""", "", 0, 0)]
    [TestCase("", "", 0, 0)]
    public void BrokenRecordsGiveWhatCanBeRead(string json, string slots, int filled, int open)
    {
        var row = Vela.Client.Core.ValueList.Get();
        // The first column is the position and the second the JSON, as in the server's record.
        row.AddBoxed(1);
        row.AddBoxed(json);
        var read = new BaptiseRecItem(new(row)).dicInfos.Values;
        Assert.That(string.Join(' ', read.Select(static slot => $"{slot.Index}:{slot.Name}{slot.Value}{(slot.IsLocked ? "*" : "")}")), Is.EqualTo(slots));
        Assert.That((read.Count(static slot => slot.IsFilled), read.Count(static slot => slot.IsOpen)), Is.EqualTo((filled, open)));
        // The row is taken from Get and handed back last, after everything built on it has been
        // read.
        row.Release();
    }

    /// <summary>
    /// Numbers and strings are both read as values. Whatever isn't a whole JSON object gives an
    /// empty result and no exception.
    /// </summary>
    [ChangesNothing]
    [TestCase("""{"Crit":30,"Hit":"5"}""", "Crit30 Hit5")]
    [TestCase("[1]", "")]
    [TestCase("{", "")]
    [TestCase("", "")]
    public void BrokenResultsGiveNone(string json, string results)
    {
        var row = Vela.Client.Core.ValueList.Get();
        row.AddBoxed(1);
        row.AddBoxed(json);
        Assert.That(string.Join(' ', UtilsItem.ReadMembers(new BaptiseResultRecItem(new(row)).resultJson).Select(static result => result.Key + result.Value)), Is.EqualTo(results));
        row.Release();
    }

    /// <summary>
    /// At 5 steps the second and the third row both fit, and the earlier one wins with 9. At 6 only
    /// the third is left, which gives 20. The first row is for another index, so its 8 must not
    /// appear, and an unknown property gives 0.
    /// </summary>
    [TestCase(0, "Hit", ExpectedResult = 9)]
    [TestCase(5, "Hit", ExpectedResult = 9, Description = "both ends belong to it, and the first row counts")]
    [TestCase(6, "Hit", ExpectedResult = 20)]
    [TestCase(0, "Miss", ExpectedResult = 0)]
    public int StrengtheningLetsAPropertyComeFurther(int steps, string property) =>
        TestTables.Make<BaptisePropLimitData>("""[["ID","Index","Job","Property","LowerStrLvl","UpperStrLvl","MaxValue"],[1,2,4,"Hit",0,5,8],[2,1,4,"Hit",0,5,9],[3,1,4,"Hit",5,99,20]]""").GetMaxValue(1, 4, steps, property);

    [Test]
    public void AWayIsFoundByItsStone()
    {
        var prices = TestTables.Make<BaptiseConsumeData>("""
            [["ID","BaptiseType","LockPropNum","sRequiredItems","sOptionalItems","sOptionalCapitals"],[1,1,0,"9:1,3:2","",""],[2,3,0,"9:1","7:1","1:5"],[3,3,1,"9:2","7:2",""],[4,4,0,"9:1","8:1",""]]
            """);
        // Stones are gathered from the optional items; 9 and 3 are merely required and stay out.
        Assert.That(prices.GetUpgradeItemIDs(), Is.EqualTo(new[] { "7", "8" }));
        // The 8 belongs to the row with BaptiseType 4. The 9 is in no optional list, and Max
        // stands for not found. With one lock the 7 leads to row 3, but the 8 has no row for that
        // number of locks and gives null.
        Assert.That((prices.GetIDByItemID("8"), prices.GetIDByItemID("9"), prices.GetTplByItemID("7", 1)?.ID, prices.GetTplByItemID("8", 1)), Is.EqualTo((EquipBaptiseType.Item2, EquipBaptiseType.Max, 3, (BaptiseConsumeTpl?)null)));
        // The first requirement must stay the first one written, here 9, ahead of 3. Normal has a
        // row for no locks, so asking for one lock gives null.
        Assert.That((prices.GetTpl(EquipBaptiseType.Normal, 0)!.requireDic.First().Key, prices.GetTpl(EquipBaptiseType.Normal, 1)), Is.EqualTo(("9", (BaptiseConsumeTpl?)null)));
    }
}

public class RefiningTests : InWorldTests
{
    const string Sand = "215011", SkippingStone = "215012", Coat = "12010001";
    /// <summary>
    /// These are the values in the first column of the record, which start at 1. Choose counts the
    /// places on the page from 0, so Choose(1) is the armour.
    /// </summary>
    const int Weapon = 1, Armour = 2;

    static EquipPanel Panel => UIManager.GetPanelScript<EquipPanel>()!;
    static UICommonBind Part => Panel.uiComBind!.Get<UICommonBind>("Equip_Wash")!;
    static string Text(string name) => Part.Get<Text>(name)!.text;
    static bool Shows(string name) => Part.Get<SceneObject>(name)!.activeInHierarchy;

    /// <summary>
    /// Level 11 is the default because refining isn't there for a new role, as the badge's test
    /// shows. The level is raised first, so that the page is already allowed when the panel opens.
    /// </summary>
    void Open(int level = 11)
    {
        Do($"level {level}", .3);
        UIManager.CreatePanel<EquipPanel>(true, [ItemDefine.EquipPanelTab.Refine]);
        _game.RunUntil(static () => UIManager.GetPanelScript<EquipPanel>() is { isShowing: true });
        _game.Run(.3);
    }

    void Click(string button)
    {
        Part.Get<Button>(button)!.onClick.Raise();
        _game.Run(.3);
    }

    void Answer(string button)
    {
        UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>(button)!.onClick.Raise();
        _game.Run(.3);
    }

    /// <summary>
    /// Writes into the server's record, as a refining would, and lets the client hear of it. A
    /// position without a row is passed over silently, so the test must see to it that something is
    /// worn there.
    /// </summary>
    void Tell(int position, string json)
    {
        var rows = ServerRole.Record(DataViewRecordNameDefine.BaptiseRec);
        for (var row = 0; row < rows.GetRowCount(); row++)
            if (rows.GetRow(row)!.GetInt32(0, 0) == position)
                rows.SetString(row, 1, json);
        _game.Run(.3);
    }

    void Choose(int place)
    {
        Part.Get<SceneObject>("RefineParent")!.transform.GetChild(place).sceneObject.Get<UICommonBind>()!.Get<Button>("BG")!.onClick.Raise();
        _game.Run(.3);
    }

    [Test]
    public void ThePageShowsWhatThePositionHasAndNothingOfAnother()
    {
        ServerRole.Give(Coat, 1);
        Do($"wear {Coat}", 0);
        Open();
        Tell(Weapon, """[{"close":1,"index":1,"name":"AttackAdd","value":5,"color":5},{"close":1,"index":2,"name":"Hit","value":9,"color":1},{"close":0,"index":3},{"close":0,"index":4},{"close":1,"index":5,"lock":1,"name":"Miss","value":1}]""");
        // The fourth slot is closed but still shown; slots that the record doesn't list are
        // hidden, as the armour shows further down.
        Assert.That((Text("Score"), Shows("Pro_04"), Shows("UpScore")), Is.EqualTo(("30", true, true)));
        Tell(Armour, """[{"close":1,"index":1,"name":"DefendAdd","value":2,"color":2}]""");
        // The weapon is still the chosen one, and a change of the armour must not be shown as a
        // gain of the weapon.
        Assert.That(Shows("UpScore"), Is.False, "nothing changed here");
        Choose(1);
        Assert.That((Text("Score"), Shows("Pro_01"), Shows("Pro_02"), Shows("UpScore")), Is.EqualTo(("8", true, false, false)));
        Tell(Armour, """[{"close":1,"index":1,"name":"DefendAdd","value":1,"color":1}]""");
        // The armour's score falls from 8 to 4, so a red 4 and the arrow down are expected.
        // Compared with the weapon's 30 the difference would be 26.
        Assert.That((Text("AddScore"), Shows("DownIcon"), Shows("UpIcon")), Is.EqualTo((LabelTool.RedString("4"), true, false)), "compared with its own");
        // Broken text empties the page; it must not leave the last good values standing.
        Tell(Armour, "[{");
        Assert.That((Text("Score"), Shows("Pro_01")), Is.EqualTo(("0", false)));
    }

    [Test]
    public void AFinePropertyIsRolledAwayOnlyWhenThePlayerAgrees()
    {
        Open();
        // The colour makes this a fine property, which is why the click below asks first and
        // doesn't refine at once.
        Tell(Weapon, """[{"close":1,"index":1,"name":"AttackAdd","value":5,"color":3}]""");
        Click("BaptiseBtn");
        Assert.That(UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Text>("content")!.text, Does.StartWith("A fine property"));
        Answer("cancel");
        // Cancelling must cost nothing, so the free refining is still there for the second try.
        Assert.That(Role.usedBaptiseFreeNum, Is.Zero);
        Click("BaptiseBtn");
        Answer("sure");
        Assert.That(Role.usedBaptiseFreeNum, Is.EqualTo(1));
    }

    [Test]
    public void NothingButSandIsTakenUntilThePlayerChoosesMore()
    {
        // The role owns the stone, so its absence from the page shows that it isn't chosen for the
        // player.
        ServerRole.Give(SkippingStone, 1);
        Open();
        Assert.That((Shows("TipItem"), Shows("DecBtn"), Shows("TipGold"), Text("TxtBaptise")), Is.EqualTo((false, false, true, "Free: Refine")));
        Part.Get<UIToggle>("ChooseGold")!.isOn = true;
        Assert.That(Text("TxtBaptise"), Is.EqualTo("Refine"));
        Click("BaptiseBtn");
        // The free refining doesn't cover the chosen gold. As the gold can't be paid, nothing is
        // refined and the free one stays unused.
        Assert.That(Role.usedBaptiseFreeNum, Is.Zero, "luck is bought even while sand is free, and there is no gold");
    }

    [Test]
    public void TheFirstRefiningIsATask()
    {
        const int task = 215301;
        var tasks = ServerRole.Record(DataViewRecordNameDefine.TaskRecordId);
        // Reads the server's rows at each call, so it sees the task come and go.
        bool IsAsked() => Enumerable.Range(0, tasks.GetRowCount()).Any(row => tasks.GetRow(row)!.GetInt32(0, 0) == task);
        Open();
        Do($"beside {task}", 0);
        Assert.That(IsAsked());
        Click("BaptiseBtn");
        Assert.That(IsAsked(), Is.False, "done, and handed in by itself");
    }

    [Test]
    public void WithNothingWornThereIsNothingToPress()
    {
        Open();
        // Taken off while the page is open, which tests the redrawing. The panel is then closed
        // and opened again, as a fresh page takes another way to the same state.
        ServerRole.Worn.Remove(ServerRole.Worn[Weapon]!);
        _game.Run(.3);
        Assert.That((Shows("TipEmpty"), Shows("Props"), Part.Get<Button>("BaptiseBtn")!.interactable), Is.EqualTo((true, false, false)));
        Panel.HideSelf();
        Open();
        Assert.That((Shows("TipEmpty"), Part.Get<Button>("BaptiseBtn")!.interactable), Is.EqualTo((true, false)));
    }

    [Test]
    public void TheBadgeTellsWhereSomethingCanBeRefined()
    {
        BaptiseRPNode? node = null;
        // The node appears some time after the world is entered, and the cast makes sure that it
        // is the kind that can be asked for each position.
        _game.RunUntil(() => (node = Instance.Get<RedPointControl>()?.GetRPNode("EquipPanel_4_RedPoint") as BaptiseRPNode) is not null);
        _game.Run(1);
        Assert.That(node!.ShowRed, Is.False, "refining comes later");
        Do("level 11", 1);
        Assert.That((node.ShowRed, node.GetValue(Weapon), node.GetValue(Armour)), Is.EqualTo((true, true, false)));
        // Three refinings use up the free ones, and the badge goes dark because there is no sand
        // to pay for a fourth.
        for (var i = 0; i < 3; i++)
            MessageHandler.OnLogicRefine((int)EquipBaptiseType.Normal, Weapon);
        _game.Run(1);
        Assert.That(node.ShowRed, Is.False, "no free one is left, and no sand");
        // One piece of sand is enough to light it again, though no free refining has come back.
        ServerRole.Give(Sand, 1);
        _game.Run(1);
        Assert.That(node.ShowRed);
    }
}
