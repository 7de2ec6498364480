/*
 * Ann's guild, the Crumpets, bids for cities, and the tests follow its funds, its bids and the
 * city's holder through the stages of an auction. The console's "cities" command moves from stage
 * to stage, so nothing waits for the real hours. Each test begins with Gather, opens the auction
 * and gives the guild funds; without both, a bid can't succeed. The tests then bid through Ann's
 * client and compare notices, funds and holders.
 */
using static Vela.Client.MessageDefine.C2S_Guild_Plunder_Sub_Msg;

namespace Vela.Server.Tests;

public partial class GameTests // guilds bid for cities
{
    const int Twobarn = 1;

    /// <summary>
    /// The guild pays 1000 more than raise in these tests: a raise of 2000 makes a bid of 3000 and
    /// leaves 2000 of 5000.
    /// </summary>
    static void Bid(TestClient client, int city, int raise) =>
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_PLUNDER, (int)C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_AUCTION, city, raise);

    /// <summary>
    /// The command runs in Ann's name, so she has to be in the game.
    /// </summary>
    void Cities(string state) => _server.World.Console.Run($"cities {state}", Find("Ann"));

    /// <summary>
    /// Written as name:bid in the order of Bidders, so a test can tell the first place from the
    /// last.
    /// </summary>
    string Bids(int city) => string.Join(' ', _server.World.Cities.Bidders(city).Select(guild => $"{guild.Name}:{guild.BidFor(city)}"));

    /// <summary>What somebody got for a city, here or away, the newest first.</summary>
    string Letters(string who) => string.Join(' ', _server.World.Person(who)!.Mails.Select(static mail => mail.Title).Where(static title => title.StartsWith("167")));

    /// <summary>
    /// A raise of 999 is refused as too small, and 4001 as too dear, since with 1000 more it needs
    /// 5001 of the 5000 there are. With int.MaxValue that sum no longer fits an int, and the answer
    /// must still be that it is too dear. A notice of 0 means that none is expected.
    /// </summary>
    [TestCase("Bob", Twobarn, 2000, 618002, Description = "Only the leader bids")]
    [TestCase("Dan", Twobarn, 2000, 618001, Description = "A stranger")]
    [TestCase("Ann", Twobarn, 999, 100036)]
    [TestCase("Ann", Twobarn, -5000, 100036, Description = "Funds out of nothing")]
    [TestCase("Ann", Twobarn, 4001, 618702, Description = "It costs 5001 with the second bid")]
    [TestCase("Ann", Twobarn, int.MaxValue, 618702)]
    [TestCase("Ann", 9, 2000, 0, Description = "No city")]
    public void BidsThatDontCountCostNothing(string who, int city, int raise, int notice)
    {
        var (ann, bob, _, dan) = Gather();
        Cities("auction");
        _server.World.Console.Run("funds 5000", Find("Ann"));
        var client = who switch { "Ann" => ann, "Bob" => bob, _ => dan };
        // Reading the notices takes them away, so what Gather and the commands caused isn't
        // counted below.
        Notices(client);
        var before = Bids(Twobarn);
        Bid(client, city, raise);
        Run();
        Assert.That(Notices(client), Is.EqualTo(notice == 0 ? [] : new[] { notice }));
        // Twobarn's bids are compared also when the request was for city 9, so a bid for an
        // unknown city can't end up there.
        Assert.That((Bids(Twobarn), _server.World.Guilds.Find("Crumpets")!.Funds), Is.EqualTo((before, 5000)));
    }

    [Test]
    public void GuildsArePushedOutAndGetBackWhatTheyBid()
    {
        var (ann, _, cay, _) = Gather();
        var guild = _server.World.Guilds.Find("Crumpets")!;
        Cities("auction");
        _server.World.Console.Run("funds 5000", Find("Ann"));
        Notices(cay);
        Bid(ann, Twobarn, 2000);
        Run();
        Assert.That((Bids(Twobarn).Split(' ')[0], guild.Funds), Is.EqualTo(("Crumpets:3000", 2000)));
        for (var seconds = 0; seconds < 30; seconds++)
            Run(1);
        // Cay didn't bid, but is told once that the guild has been outbid.
        Assert.That(Notices(cay), Is.EqualTo(new[] { 618703 }));
        Assert.That(Bids(Twobarn), Does.EndWith("Crumpets:3000"), "two others answered");
        Cities("guess");
        // The 3000 of the bid come back to the 2000 that were left.
        Assert.That((Bids(Twobarn).Contains("Crumpets"), guild.Funds), Is.EqualTo((false, 5000)));
        Bid(ann, Twobarn, 2000);
        Run();
        Assert.That(Notices(ann), Does.Contain(618701), "it is too late");
    }

    [Test]
    public void ACityIsHeldForADayAndPaysInTheMorning()
    {
        var (ann, _, cay, _) = Gather();
        var guild = _server.World.Guilds.Find("Crumpets")!;
        // Cay has to be gone before the city is won, to show that the share finds also those who
        // are away.
        cay.Dispose();
        Cities("auction");
        _server.World.Console.Run("funds 9000", Find("Ann"));
        Bid(ann, Twobarn, 5000);
        Run();
        // After the first "over" the battle for the city can be joined; after the second the city
        // has its holder.
        Cities("over");
        Cities("over");
        Assert.That((_server.World.Cities.Holder(Twobarn)?.Name, guild.Funds), Is.EqualTo(("Crumpets", 3000)));
        Cities("auction");
        Cities("auction");
        // 3000 were left after the bid of 6000, and the city brings 300. Had the bid been
        // returned, there would be 9300.
        Assert.That((guild.Funds, guild.BidFor(Twobarn)), Is.EqualTo((3300, 0)), "the bid is spent");
        Assert.That((Letters("Ann"), Letters("Cay")), Is.EqualTo(("16701", "16701")), "who was away has a share");
        Cities("over");
        Assert.That(_server.World.Cities.Holder(Twobarn)?.Name, Is.Not.EqualTo("Crumpets"), "others bid on the next day");
    }

    [Test]
    public void TheIncomeOfACityIsTakenOnceADay()
    {
        var (ann, _, _, dan) = Gather();
        Cities("auction");
        _server.World.Console.Run("funds 9000", Find("Ann"));
        Bid(ann, Twobarn, 5000);
        Run();
        Cities("over 1");
        Run();
        Notices(ann);
        Notices(dan);
        // Taken after the city was won, so that the difference below holds only the income.
        var before = Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        foreach (var client in (TestClient[])[ann, ann, dan])
        {
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_PLUNDER, (int)C2S_GUILD_PLUNDER_SUB_MSG_RECEIVE_INCOME, Twobarn);
            Run();
        }
        // Ann asked twice and has one notice: her first request was paid without one. Dan is
        // refused with the same number.
        Assert.That((Notices(ann), Notices(dan)), Is.EqualTo((new[] { 627107 }, new[] { 627107 })), "once a day, and only for members");
        Assert.That(Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER) - before, Is.EqualTo(300));
    }

    [Test]
    public void OnlyTheTwoGuildsFightForACity()
    {
        var (ann, _, _, dan) = Gather();
        Cities("auction");
        _server.World.Console.Run("funds 9000", Find("Ann"));
        Bid(ann, Twobarn, 5000);
        Run();
        // Asks to join the battle for a city; a refusal shows as a notice.
        void Go(TestClient client, int city)
        {
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_PLUNDER_BATTLE, (int)MessageDefine.C2S_Plunder_Sub_Msg.C2S_PLUNDER_SUB_MSG_JOIN, city);
            Run();
        }
        Notices(ann);
        Notices(dan);
        Go(ann, Twobarn);
        Assert.That(Notices(ann), Is.EqualTo(new[] { 627106 }), "it hasn't begun");
        Cities("over");
        Notices(ann);
        Go(dan, Twobarn);
        Go(ann, 2);
        Assert.That((Notices(dan), Notices(ann)), Is.EqualTo((new[] { 618001 }, new[] { 627106 })), "he has no guild, and hers has not bid there");
        Go(ann, Twobarn);
        ann.Requester.OnReady();
        Run(1);
        // The cast fails the test if she has been let into anything but a city battle.
        var fight = (CityBattle)Find("Ann").Outing!;
        Assert.That(fight.Run!.Players.Count(), Is.EqualTo(16));
        fight.Leave(Find("Ann"));
        // Stops as soon as there is a holder, and gives up after 100 seconds so that a battle
        // without an end fails instead of hanging.
        for (var seconds = 0; seconds < 100 && _server.World.Cities.Holder(Twobarn) is null; seconds++)
            Run(1);
        Assert.That(_server.World.Cities.Holder(Twobarn)?.Name, Is.EqualTo("Crumpets"), "nobody plays any more: the higher bid has it");
    }
}
