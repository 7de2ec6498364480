/*
 * Checks the guide to growing stronger and the panel that shows a new level. The first class needs
 * no world: it calls the rating functions directly and loads small tables that it then reads
 * through TemplateManager. The second plays in a running world, where the server's role changes
 * and the client's panels are read after some time has passed.
 */
namespace Vela.Client.Tests.Features;

/// <summary>How the guide rates a role, and where it leads.</summary>
public class StrongerTests
{
    /// <summary>
    /// The power comes in thousandths of what is asked for: the middle begins at 0.4 and the high
    /// rating at 0.8, both included, and more than 1 is still high.
    /// </summary>
    [TestCase(399, Growth.Low)]
    [TestCase(400, Growth.Middle)]
    [TestCase(799, Growth.Middle)]
    [TestCase(800, Growth.High)]
    [TestCase(1500, Growth.High)]
    public void APowerIsRatedByWhatALevelAsksFor(int power, int rating) => Assert.That(Growth.Rate(power / 1000.0), Is.EqualTo(rating));

    /// <summary>
    /// Place 50 of 1000 has 950 behind it, 95 percent. Place 1 of 1 gives 100, though the same sum
    /// would give 0, and a total of 0 must not be divided by.
    /// </summary>
    [TestCase(1, 1, 100)]
    [TestCase(50, 1000, 95)]
    [TestCase(50, 0, 99)]
    [TestCase(0, 1000, null, Description = "without a place nobody is beaten")]
    public void APlaceTellsHowManyAreBehind(int rank, int total, double? percent) => Assert.That(Growth.Beaten(rank, total), Is.EqualTo(percent).Within(1e-9));

    [Test]
    public void GroupsAndEntriesKeepTheOrderOfTheirRows()
    {
        TestTables.Load<PromoteActivityData>("""[["ID","fid","sid","units"],[1,2,0,"Type=1"],[2,1,0,"Type=2; Type=3"],[3,2,1,"Type=4"],[4,3,0,""],[5,1,0,"Type=5"]]""");
        var guide = TemplateManager.GetTemplateData<PromoteActivityData>()!;
        // Groups come as their first rows do, not by number: 2, 1, 3. Rows 2 and 5 share group 1
        // and entry 0, and Type 5 of the later one is left out.
        Assert.That(guide.GetTotalType(), Is.EqualTo(new[] { 2, 1, 3 }));
        Assert.That(guide.GetSubType(2).Select(static row => row.ID), Is.EqualTo(new[] { 1, 3 }));
        Assert.That(guide.GetSubTypeItems(1, 0).Select(static item => item.Type), Is.EqualTo(new[] { 2, 3 }), "those of the first row");
        Assert.That(guide.GetSubTypeItems(1, 7), Is.Empty);
    }

    [TestCase(7, .5f)]
    [TestCase(0, .1f)]
    [TestCase(12, null)]
    public void WhoIsFarBehindTheWorldLearnsFaster(int behind, float? faster)
    {
        TestTables.Load<WorldLevelExpRateData>("""[["ID","MinLevelDiff","MaxLevelDiff","AddExpRate"],[1,0,4,0.1],[2,5,9,0.5]]""");
        Assert.That(TemplateManager.GetTemplateData<WorldLevelExpRateData>()!.GetRateData(behind)?.AddExpRate, Is.EqualTo(faster));
    }
}

public class StrongerInWorldTests : InWorldTests
{
    [Test]
    public void ANewLevelShowsWhatItBroughtAndGoes()
    {
        ServerRole.Object.Set("Level", 2);
        ServerRole.UpdateAttributes();
        // The same values arrive twice, and the second time must not make them the last ones too,
        // or the panel would show a gain of 0.
        foreach (var property in new[] { "MaxHP", "BattleAbility" }) // some servers tell them once more
            ServerRole.Send(_game.Server.World.Messages.Property(ServerRole.Object, property));
        _game.Run(.5);
        UIManager.CreatePanel<LevelPropertyPanel>(true, []);
        _game.Run(2.5);
        string Text(string name) => UIManager.GetPanelScript<LevelPropertyPanel>()!.uiComBind!.Get<Text>(name)!.text;
        // The two pairs differ: for power the panel shows the new value and the gain, for life the
        // old value and the new one.
        Assert.That((Text("FightPowerVal"), Text("FightPowerUpgrade"), Text("LifeVal"), Text("LifeUpgrade")),
            Is.EqualTo((Role.power.ToString(), $"+{Role.power - Role.lastPower}", Role.lastHP.ToString(), Role.mMaxHP.ToString())));
        Assert.That((Role.lastHP < Role.mMaxHP, Role.lastPower < Role.power), Is.EqualTo((true, true)));
        _game.Run(4);
        Assert.That(UIManager.GetPanelScript<LevelPropertyPanel>() is { isShowing: true }, Is.False);
    }

    [Test]
    public void AGuideThatWasFoldedBeginsAnew()
    {
        UICommonBind Open(params Args where)
        {
            Do(() => UIManager.CreatePanel<StrongerPanel>(true, where), 1);
            return UIManager.GetPanelScript<StrongerPanel>()!.uiComBind!;
        }
        // Presses the second group's head before the panel is hidden; the next opening names no
        // place and must not keep the fold.
        Do(Open(1, 3).Get<SceneObject>("ItemContent")!.transform.GetChild(1).Get<UICommonBind>()!.Get<Button>("Item")!.onClick.Raise);
        Do(() => UIManager.HidePanel(nameof(StrongerPanel)));
        Assert.That(Open().Get<SceneObject>("Selected")!.activeInHierarchy, "its first entry is chosen");
    }
}
