/*
 * The rank panel is opened on a real world and read back through the texts that it shows, while
 * cells are tested by themselves through RankRow.Describe. Open waits for the panel and then half
 * a second more, as the rows come from the server. Tests of the tabs press several buttons or hide
 * the panel before the game runs, so that answers arrive too late.
 */
namespace Vela.Client.Tests.Features;

public class RankTests : InWorldTests
{
    static UICommonBind Panel => UIManager.GetPanelScript<RankPanel>()!.uiComBind!;

    /// <summary>The panel opens with the level.</summary>
    [SetUp]
    public void Grow()
    {
        Do("level 8", .3);
    }

    void Open(params Args args)
    {
        UIManager.CreatePanel<RankPanel>(true, args);
        _game.RunUntil(static () => UIManager.GetPanelScript<RankPanel>() is { isShowing: true });
        _game.Run(.5);
    }

    static string Shown(string name)
    {
        // Texts of inactive objects are left out, so a hidden part reads as nothing even if it
        // still holds old text.
        return string.Join(' ', Panel.Get<SceneObject>(name)!.All<Text>().Where(static text => text.sceneObject.activeInHierarchy).Select(static text => text.text));
    }

    [Test]
    public void TheTwelfthSeesHisPlace()
    {
        // The first eleven scripted players get one point more than the role and the others one
        // less, which makes the role the twelfth.
        foreach (var other in _game.Server.World.People.Where(static player => player.IsScripted).Index())
            other.Item.Object.SetPropInt("BattleAbility", other.Index < 11 ? Role.power + 1 : Role.power - 1);
        Open();
        Assert.That(Shown("MyRank"), Is.EqualTo($"12 {Role.Name} Warrior 8 {Role.power}"));
    }

    [Test]
    public void WhoeverHasNoPlaceSeesWhatTheRoleKnows()
    {
        Open();
        // The role is a Warrior and has no row under this tab; the dash stands for the place, and
        // the rest comes from the role itself.
        Panel.Get<UICommonBind>("SubTab")!.Get<Button>("Job4")!.onClick.Raise();
        _game.Run(.5);
        Assert.That(Shown("MyRank"), Is.EqualTo($"– {Role.Name} Warrior 8 {Role.power}"));
        UIManager.CreatePanel<RankPanel>(true, ["player_charm_rank_list"]);
        _game.Run(.5);
        Assert.That((Shown("MyRank"), Shown("NoSelfRank")), Is.EqualTo(("", "You have no place here yet.")), "charm is the server's business");
    }

    [Test]
    public void AnAnswerThatNobodyWantsAnyMoreShowsNothing()
    {
        Open();
        // No frame passes between the presses, so the answers for the first two tabs come when the
        // third is already chosen.
        foreach (var job in (ReadOnlySpan<string>)["Job5", "Job1", "Job4"])
            Panel.Get<UICommonBind>("SubTab")!.Get<Button>(job)!.onClick.Raise();
        _game.Run(.5);
        Assert.That(Shown("ScrollView"), Does.Contain("Archer").And.Not.Contain("Warrior").And.Not.Contain("Mage"));
        Panel.Get<UICommonBind>("SubTab")!.Get<Button>("Job0")!.onClick.Raise();
        // The answer for the last tab finds the panel hidden. Nothing is asserted after it; the
        // game just has to run on.
        UIManager.HidePanel(nameof(RankPanel));
        _game.Run(.5);
    }
}

public class RankCellTests : InWorldTests
{
    /// <summary>
    /// In the first case 75000 milliseconds are 75 seconds, hence 01:15; an empty time is written
    /// as 0.
    /// </summary>
    [ChangesNothing]
    [TestCase("herd_time", "75000", "01:15")]
    [TestCase("herd_time", "", "0")]
    [TestCase("player_career", "4", "Archer")]
    [TestCase("guild_name", "Nine Oars", "Nine Oars")]
    public void CellsAreWrittenForPlayers(string column, string value, string text) => Assert.That(RankRow.Describe(column, new() { [column] = value }), Is.EqualTo(text));
}
