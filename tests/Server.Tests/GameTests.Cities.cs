using Vela.Client;
using static Vela.Client.MessageDefine.C2S_Guild_Plunder_Sub_Msg;

namespace Vela.Server.Tests;

public partial class GameTests // guilds bid for cities
{
    const int Twobarn = 1;

    static void Bid(TestClient client, int city, int raise) =>
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_PLUNDER, (int)C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_AUCTION, city, raise);

    void Cities(string state) => _server.World.Console.Run($"cities {state}", Find("Ann"));

    string Bids(int city) => string.Join(' ', _server.World.Cities.Bidders(city).Select(guild => $"{guild.Name}:{guild.BidFor(city)}"));

    /// <summary>What somebody got for a city, here or away, the newest first.</summary>
    string Letters(string who) => string.Join(' ', _server.World.Person(who)!.Mails.Select(static mail => mail.Title).Where(static title => title.StartsWith("167")));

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
        Notices(client);
        var before = Bids(Twobarn);
        Bid(client, city, raise);
        Run();
        Assert.That(Notices(client), Is.EqualTo(notice == 0 ? [] : new[] { notice }));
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
        Assert.That(Notices(cay), Is.EqualTo(new[] { 618703 }));
        Assert.That(Bids(Twobarn), Does.EndWith("Crumpets:3000"), "two others answered");
        Cities("guess");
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
        cay.Dispose();
        Cities("auction");
        _server.World.Console.Run("funds 9000", Find("Ann"));
        Bid(ann, Twobarn, 5000);
        Run();
        Cities("over");
        Cities("over");
        Assert.That((_server.World.Cities.Holder(Twobarn)?.Name, guild.Funds), Is.EqualTo(("Crumpets", 3000)));
        Cities("auction");
        Cities("auction");
        Assert.That((guild.Funds, guild.BidFor(Twobarn)), Is.EqualTo((3300, 0)), "the bid is spent");
        Assert.That((Letters("Ann"), Letters("Cay")), Is.EqualTo(("16703 16701", "16703 16701")), "who was away has a share");
        Cities("over");
        Assert.That(_server.World.Cities.Holder(Twobarn)?.Name, Is.Not.EqualTo("Crumpets"), "others bid on the next day");
    }
}
