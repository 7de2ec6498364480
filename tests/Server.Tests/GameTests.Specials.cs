/*
 * Tests activities that run for a limited time: shops, exchanges, login gifts, a race for levels,
 * and bosses. The console starts, ends and clears them, and AskSpecial sends one request and
 * returns the notices that came back, so an empty array means that the server had no objection.
 * Ending keeps the results and lets winners take their prize, while clearing removes the activity
 * and sends by letter what was left untaken. Lanterns and FarOnTheWay are used without being
 * started, since they run already when a player enters.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Server.Tests;

public partial class GameTests // special activities
{
    const int Lanterns = 20504, Market = 20503, SwapMeet = 20505, FarOnTheWay = 20506;

    /// <summary>What the client hears: kinds of notices.</summary>
    int[] AskSpecial(TestClient client, OPActivityType type, int about, int activity, params Args more)
    {
        // Older messages go first, so the notices returned belong to this request and to what
        // happens while it is handled.
        client.TakeCustoms();
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC, [(int)type, about, activity, .. more]);
        Run();
        return Notices(client);
    }

    /// <summary>
    /// After the activity comes the expected notice, and then what the request needs besides, which
    /// for shop and exchange is the offer and how many. With offer 1, none and four are both
    /// refused with 620504.
    /// </summary>
    [TestCase(OPACTIVITY_TYPE_LIMIT_SHOP, 2, 20509, 620501, 1, 1, Description = "It doesn't run")]
    [TestCase(OPACTIVITY_TYPE_LIMIT_SHOP, 2, Market, 620504, 99, 1, Description = "An offer that is not")]
    [TestCase(OPACTIVITY_TYPE_LIMIT_SHOP, 2, Market, 620504, 1, 0, Description = "None at all")]
    [TestCase(OPACTIVITY_TYPE_LIMIT_SHOP, 2, Market, 620504, 1, 4, Description = "More than there are")]
    [TestCase(OPACTIVITY_TYPE_LIMIT_SHOP, 2, Market, 620506, 1, 3, Description = "Too little gold")]
    [TestCase(OPACTIVITY_TYPE_LIMIT_SHOP, 2, Market, 620505, 4, 1, Description = "Too young")]
    [TestCase(OPACTIVITY_TYPE_EXCHANGE, 2, SwapMeet, 620504, 1, -1, Description = "Backwards")]
    [TestCase(OPACTIVITY_TYPE_EXCHANGE, 2, SwapMeet, 620506, 1, 1, Description = "Without the tails")]
    [TestCase(OPACTIVITY_TYPE_TOTAL_LOGIN, 2, Lanterns, 620502, 3, Description = "Two days too early")]
    [TestCase(OPACTIVITY_TYPE_RANK_LEVELUP, 2, FarOnTheWay, 620502, Description = "While they still run")]
    [TestCase(OPACTIVITY_TYPE_GUILD, 2, 20521, 620502, 1, Description = "Without a guild")]
    [TestCase(OPACTIVITY_TYPE_PRIZE_WHEEL, 2, 20517, 620506, 2, Description = "Ten turns for nothing")]
    [TestCase(OPACTIVITY_TYPE_MAKE_MONEY, 2, 20514, 620502, Description = "Before anything was paid")]
    public void SpecialActivitiesRefuse(OPActivityType type, int about, int activity, int notice, params object[] more)
    {
        var ann = Play("Ann");
        foreach (var one in new[] { Market, SwapMeet, 20521, 20517, 20514 })
            _server.World.Console.Run($"special start {one}");
        // 20509 is cleared and not just left alone, so the first case holds whether or not it was
        // running.
        _server.World.Console.Run("special clear 20509");
        Run();
        var before = Describe(ann);
        // Exactly this one notice has to come, and the description of Ann taken before must still
        // fit, so a refusal can neither cost nor give anything.
        Assert.That(AskSpecial(ann, type, about, activity, more), Is.EqualTo(new[] { notice }));
        Assert.That(Describe(ann), Is.EqualTo(before));
    }

    [Test]
    public void WhatNobodyTookComesByLetter()
    {
        var ann = Play("Ann");
        AskSpecial(ann, OPACTIVITY_TYPE_TOTAL_LOGIN, 1, Lanterns);
        _server.World.Console.Run("level 12"); // it counts in the opening days, too
        // The two requests run from left to right: the first takes the reward without a notice,
        // the second is refused because it has been taken.
        Assert.That((AskSpecial(ann, OPACTIVITY_TYPE_RANK_LEVELUP, 2, FarOnTheWay), AskSpecial(ann, OPACTIVITY_TYPE_RANK_LEVELUP, 2, FarOnTheWay)), Is.EqualTo((Array.Empty<int>(), new[] { 620502 })), "once");
        var letters = Find("Ann").Mails.Count;
        foreach (var one in new[] { Lanterns, FarOnTheWay })
            _server.World.Console.Run($"special clear {one}");
        Run(3);
        // New letters stand at the front, so leaving out as many at the end as there were before
        // keeps the new ones. Two activities are cleared but one letter comes, as the race's
        // reward was already taken.
        Assert.That(Find("Ann").Mails.SkipLast(letters).Select(static mail => (mail.Title, mail.Capitals, mail.Items)), Is.EqualTo(new[] { ("20501", "CapitalCopper:100", "200001:5") }));
    }

    [Test]
    public void ThePlacesOfARaceStayAsTheyWereWhenItEnded()
    {
        // Asks for the ranking and cuts the first row out of the answer: place, name and level,
        // the level as a long. It reads index 5 to 7, so it needs at least one player in the
        // ranking.
        object?[] First(TestClient client)
        {
            client.TakeCustoms();
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC, (int)OPACTIVITY_TYPE_RANK_LEVELUP, 3, FarOnTheWay, 50);
            Run();
            return client.TakeCustoms().Single(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC, ..])[5..8];
        }

        var ann = Play("Ann");
        _server.World.Console.Run("level 30");
        _server.World.Console.Run($"special end {FarOnTheWay}");
        Run();
        Assert.That(First(ann), Is.EqualTo(new object[] { 1, "Ann", 30L }));
        // Bob reaches 40, more than Ann's 30, but after the end and a restart. That he doesn't
        // show proves that the places were stored and not worked out anew.
        StopServer();
        StartServer();
        Play("Bob");
        _server.World.Console.Run("level 40");
        Run(2);
        Assert.That(First(Play("Ann")), Is.EqualTo(new object[] { 1, "Ann", 30L }));
        // The last client is Ann's, as she was the last to enter. Place and level stay as they
        // were, but the name follows the player, and so does the right to the prize.
        Rename(_clients[^1], "Ann", "Wilma");
        Assert.That(First(_clients[^1]), Is.EqualTo(new object[] { 1, "Wilma", 30L }));
        Assert.That(AskSpecial(_clients[^1], OPACTIVITY_TYPE_RANK_LEVELUP, 2, FarOnTheWay), Is.Empty, "the first place is hers");
    }

    [Test]
    public void BossesOfSomeDaysComeAndGoWhereSomebodyIs()
    {
        var ann = Play("Ann");
        // Looks among the objects Ann's client was told of, so she is sent to the boss's
        // surroundings before it is started.
        bool IsThere() => ann.Others.Any(static other => other.Text("Config") == "620511");
        _server.World.Console.Run("goto -30 30");
        _server.World.Console.Run("special start 20515");
        Run(1);
        Assert.That(IsThere());
        // Clearing must also take away the boss that already stands there, and Ann's client has to
        // hear of it within a second.
        _server.World.Console.Run("special clear 20515");
        Run(1);
        Assert.That(IsThere(), Is.False);
    }
}
