/*
 * Tests scenes opened for chosen players, the console's set order, and the names a new role may
 * not have. World.Open takes either a list of players or a condition, and players get inside by
 * travelling to the scene's number or through Enter. When a run ends, its players return to where
 * they stood before. Checks look at both sides: the run and the world on the server, and the
 * scene, place and objects that clients were told of.
 */
namespace Vela.Server.Tests;

public partial class GameTests // scenes for a few players alone, and what the console sets
{
    const int Tarn = 12, Meadow = 11, Travel = 1;

    /// <summary>
    /// Single throws when nobody has the name or two have it, so a wrong name fails at once.
    /// </summary>
    Player Find(string name) => _server.World.Players.Single(player => player.Name == name);

    [TestCase(false)]
    [TestCase(true)]
    public void ARunIsForItsPlayersAndBringsThemBack(bool takesBack)
    {
        var (ann, ben, eve) = (Play("Ann"), Play("Ben"), Play("Eve"));
        _server.World.Console.Run("level 10", Find("Eve"));
        // Ann and Ben stand at different spots, so the places checked after the run show that each
        // returns to their own.
        _server.World.Console.Run("goto 5 -6", Find("Ann"));
        _server.World.Console.Run("goto -5 -7", Find("Ben"));
        var run = _server.World.Open(Tarn, [Find("Ann"), Find("Ben")]);
        run.TakesBack = takesBack;
        // The three ask for the same scene number. Ann and Ben are led into the run opened for
        // them, while Eve gets another tarn and can't come in through Enter either.
        foreach (var client in new[] { ann, ben, eve })
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_MAP, Travel, Tarn, 0);
        Run();
        Assert.That(run.Players.Select(static player => player.Name), Is.EquivalentTo(["Ann", "Ben"]), "whoever else goes there has a tarn without them");
        Assert.That(run.Enter(Find("Eve")), Is.False);
        Assert.That(eve.Others.Any(static obj => obj.Text("Name") == "Ann"), Is.False);

        ben.Dispose();
        Run();
        ben = Play("Ben");
        // TakesBack decides where a player lands who lost the line during a run: back inside, or
        // in the meadow where they stood before it.
        Assert.That(ben.Scene!.Int("ID"), Is.EqualTo(takesBack ? Tarn : Meadow));
        if (!takesBack)
            Assert.That(Vector2.Distance(ben.Place, new(-5, -7)), Is.LessThan(1));

        // Ann is dead when the run ends, and has to come back alive as well as to the right place.
        _server.World.Console.Run("die", Find("Ann"));
        run.End();
        Run();
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Meadow));
        Assert.That(Vector2.Distance(ann.Place, new(5, -6)), Is.LessThan(1));
        Assert.That(ann.Me.Int("Dead"), Is.EqualTo(0));
        Assert.That(Vector2.Distance(ben.Place, new(-5, -7)), Is.LessThan(1));
        Assert.That(_server.World.RunsFor(Find("Ann")), Is.Empty);
        Assert.That(run.Players, Is.Empty);
    }

    [Test]
    public void ARunWithoutPlayersEnds()
    {
        var ann = Play("Ann");
        var (run, hall) = (_server.World.Open(Tarn, [Find("Ann")]), _server.World.Open(Tarn, static _ => true));
        hall.Stays = true;
        run.Enter(Find("Ann"));
        // Two seconds with Ann inside must not end the run. After she leaves, seventy are enough
        // to end it, but not the hall: nobody ever entered that one, and Stays keeps it open.
        Run(2);
        Assert.That(run.IsOver, Is.False);
        ann.Dispose();
        Run(70);
        Assert.That((run.IsOver, hall.IsOver), Is.EqualTo((true, false)));
    }

    [Test]
    public void TheConsoleSetsWhatClientsKnow()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        // The value is the rest of the line, so it may hold a space; "me" is the player the order
        // is run for, and a number picks an object by its Config.
        foreach (var line in new[] { "set Ann Camp 2", "set Ann GuildName Slow Lanterns", "set me HP 12", "set 600101 Camp 3" })
            _server.World.Console.Run(line, Find("Ann"));
        Run();
        var seen = ben.Others.Single(static obj => obj.Text("Name") == "Ann");
        Assert.That((seen.Int("Camp"), seen.Text("GuildName"), seen.Long("HP")), Is.EqualTo((2, "Slow Lanterns", 12L)));
        Assert.That(ben.Others.Single(static obj => obj.Text("Config") == "600101").Int("Camp"), Is.EqualTo(3));
        // An unknown property, an unknown name and a word where a number belongs must each throw,
        // not pass unnoticed.
        foreach (var line in new[] { "set Ann Campp 2", "set Nobody Camp 2", "set Ann Camp two" })
            Assert.That(() => _server.World.Console.Run(line, Find("Ann")), Throws.ArgumentException, line);
    }

    [TestCase("Ann,Ben")]
    [TestCase("A<b>nn")]
    [TestCase("Ann B")]
    [TestCase("An\u200Bn", TestName = "an invisible letter")]
    [TestCase("\u3164", TestName = "a letter that is only a gap")]
    [TestCase("\u202EnnA", TestName = "a line that runs the other way")]
    [TestCase("\u0301\u0301", TestName = "marks without a letter")]
    [TestCase("Ame\u0301lie", TestName = "a letter that can be written otherwise")]
    [TestCase("Ann\uD800", TestName = "half a letter")]
    [TestCase("B\u043E", TestName = "a letter of another alphabet that looks like Bo's")]
    public void NamesAreOneWordInListsAndLinks(string name)
    {
        // The account has no role yet, so an empty list afterwards means that nothing was created,
        // and the error tells that the name was the reason.
        var client = LogIn("Account");
        client.Requester.OnCreateRole(0, name, 1, 1, 0);
        Run();
        Assert.That(client.Roles, Is.Empty);
        Assert.That(client.Error, Is.EqualTo(21125));
    }
}
