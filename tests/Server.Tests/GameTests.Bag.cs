/*
 * Tests what a player owns: selling spare things, opening packages, the extras and effects of worn
 * gear, timed books and letters, and also which names are refused. Things are mostly handed out by
 * console lines, requests go through the client, and Run stands between a request and the look at
 * its result. Expected notices are compared by number, and older messages are taken from the
 * client first where they could be mistaken for the answer.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // the bag
{
    [Test]
    public void SellingAllThatIsSpareKeepsWhatIsBetterThanWhatIsWorn()
    {
        const string sword = "11010001";
        var ann = Play("Ann");
        // The digits after the dash are colour and stars, so -32 means ColorLevel 3 with two stars
        // and -20 means ColorLevel 2 with none.
        foreach (var line in (string[])[$"give {Coat}-20", $"give {sword}", $"give {sword}-32", "give 11040001-32", "level 10", "give 200011 5", "give 200021 2000"]) // for an empty place; as good as hers; better; for another job; fox tails; and more whetstones than anybody needs
            _server.World.Console.Run(line, Find("Ann"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_AUTO_SALE);
        Run();
        // The five fox tails are all sold, while of the 2000 whetstones 999 are kept and 1001 go.
        Assert.That((Owned(Find("Ann"), "200011"), Owned(Find("Ann"), "200001"), Owned(Find("Ann"), "200021")), Is.EqualTo((0, 5, 999)), "draughts help");
        // The filter keeps configs that begin with 1, which leaves the gear and drops draughts and
        // whetstones. The plain sword and the one for another job must be missing.
        Assert.That(Find("Ann").Bag.Items.Select(static item => $"{item.Text("Config")}-{item.Int("ColorLevel")}").Where(static item => item[0] == '1'),
            Is.EquivalentTo(new[] { $"{Coat}-2", $"{sword}-3" }));
    }

    [Test]
    public void APackageMayHoldAPetAndStaysShutWithoutAPlaceForIt()
    {
        const string basket = "215203", cub = "basketCub";
        var ann = Play("Ann");
        var role = Find("Ann");
        _server.World.Console.Run("level 12", role);
        _server.World.Console.Run($"give {basket} 99", role);
        var places = role.Pets.FreeSlots;
        // Runs once more than there are free places. With 3 places there are four tries, of which
        // the last must fail without using up a basket, so 96 of 99 remain.
        for (var i = 0; i <= places; i++)
        {
            // Looked up in each round, so the request names a basket that is in the bag at that
            // moment.
            var id = role.Bag.Items.First(static item => item.Text("Config") == basket).Text("UniqueID");
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM, id, 1, Player.BagId, 1, cub);
            Run();
        }
        Assert.That((role.Pets.FreeSlots, role.Bag.Items.Single(static item => item.Text("Config") == basket).Int("Amount")), Is.EqualTo((0, 99 - places)));
    }

    [Test]
    public void ColouredGearHasSomethingOfItsOwnThatCounts()
    {
        const string sword = "11010001";
        Play("Ann");
        var role = Find("Ann");
        foreach (var quality in (string[])["", "-32"])
            _server.World.Console.Run($"give {sword}{quality}", role);
        var extras = role.Bag.Items.Where(static item => item.Text("Config") == sword).Select(static item => item.Text("ModifyAddPackage")).ToArray();
        Assert.That(extras, Is.EquivalentTo(new[] { "", "51100016,50900050" }), "with two stars it has all that is possible");
        // Read while both swords are still only in the bag, so the difference below comes from
        // wearing one.
        var (crit, power) = (role.Object.Int("Crit"), role.Object.Int("BattleAbility"));
        // The plain sword has the same config, so it must go or the console might put on the wrong
        // one.
        role.Bag.Remove(role.Bag.Items.First(static item => item.Text("Config") == sword && item.Int("ColorLevel") < 3));
        _server.World.Console.Run($"wear {sword}", role);
        Assert.That((role.Object.Int("Crit") - crit, role.Object.Int("BattleAbility") > power), Is.EqualTo((16, true)));
    }

    [Test]
    public void WhoeverIsWellIsSoInAThickerCoat()
    {
        const string coat = "12010001";
        Play("Ann");
        var role = Find("Ann");
        var before = role.MaxHP;
        _server.World.Console.Run($"give {coat}", role);
        _server.World.Console.Run($"wear {coat}", role);
        // HP is compared with the new maximum. It must have risen together with MaxHP, or she
        // would count as hurt after dressing.
        Assert.That((role.HP, role.MaxHP > before), Is.EqualTo((role.MaxHP, true)));
    }

    [Test]
    public void ASecondBookAddsItsTimeToTheFirst()
    {
        Play("Ann");
        var role = Find("Ann");
        long Left() => role.Record("event_timer_rec").GetRow(0)!.GetInt64(1, 0) - _server.World.Milliseconds / 1000;
        _server.World.Console.Run("study 0.5 600", role);
        Run(5);
        _server.World.Console.Run("study 0.5 600", role);
        // 600 and 600 make 1200, less the five seconds that have passed, so about 1195 are left.
        Assert.That(Left(), Is.InRange(1190, 1200));
        _server.World.Console.Run("study 1 600", role);
        // With the other rate only the new 600 count. Added to the rest of the first it would be
        // near 1795.
        Assert.That(Left(), Is.InRange(595, 600), "another rate takes the place of the first");
    }

    [Test]
    public void ALetterWhoseTimeIsUpTellsSoAndTheListComesAnew()
    {
        const int gone = 616211;
        var ann = Play("Ann");
        Find("Ann").Post("Tib", "16003", "16003,Ann", days: 1);
        // The id is kept while the letter still exists, because it is asked for after it has gone.
        var id = Find("Ann").Mails[0].Id;
        for (var look = 0; look < 2; look++) // it goes when she looks on a later day than the one on which its time was up
        {
            // 90000 seconds are a day and an hour, so each look falls on a later day than the one
            // before.
            _server.World.Console.Run($"clock {90000 * (look + 1)}", Find("Ann"));
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_RETRIEVE);
            Run();
        }
        // Drops what the looks brought, so that the messages checked below answer the pick.
        ann.TakeCustoms();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK, id);
        Run();
        var told = ann.TakeCustoms();
        Assert.That(told.Any(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_NEW_MAIL]), "the client fetches its list");
        Assert.That(told.Any(static line => line.Contains(gone)), "and the player knows why");
    }

    [Test]
    public void NobodyIsCalledAsIfTheGameSpoke()
    {
        const int refused = 21125;
        // LogIn and not Play, since the test itself asks for the role and expects none to be made.
        var ann = LogIn("Ann");
        ann.Requester.OnCreateRole(0, "ADMIN", 1, 1, 0);
        Run();
        Assert.That((ann.Error, ann.Roles.Any()), Is.EqualTo((refused, false)));
        Assert.That((Names.IsAllowedForGuild("The Admins"), Names.IsAllowedForGuild("The Oars"), Names.IsAllowed("Ann")), Is.EqualTo((false, true, true)));
    }
}
