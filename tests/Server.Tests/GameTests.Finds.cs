/*
 * Checks that a player whose connection breaks keeps his share of what the group wins, in the
 * Burrow's roll and on the Shore. BeginRollWithoutBen leads Ann and Ben to a roll that waits only
 * for Ben, and the two tests that use it differ in whether he returns in time. ToldOfRoll picks
 * the roll's messages out of a client's queue and empties it, so the next call reports only news.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // what several have won together, while somebody's line is down
{
    const int Burrow = 3, Shore = 201;

    /// <summary>What the roll has told a client: 0 that it begins, 1 what came of it for a thing, 2 that it is over.</summary>
    static Args[] ToldOfRoll(TestClient client) =>
        [.. client.TakeCustoms().Where(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_ROLL, ..]).Select(static told => told[2..])];

    /// <summary>
    /// Looks at the last message only and uses up the queue, so a second call without new messages
    /// gives false.
    /// </summary>
    static bool IsOver(TestClient client) => ToldOfRoll(client) is [.., [2, ..]];

    static void Roll(TestClient client, int thing) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_ROLL, thing, 1);

    /// <summary>Ben's line breaks before all roll.</summary>
    TestClient BeginRollWithoutBen()
    {
        var (ann, ben) = PlayTogether(12);
        Begin(ann, Burrow);
        Run();
        Answer(ben, ComesAlong);
        Run(1);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(1);
        // Ben has to be gone before the last stage falls, so that the roll begins without him.
        ben.Dispose();
        for (var stage = 0; stage < 3; stage++)
        {
            Run(1);
            _server.World.Console.Run("kill 200", Find("Ann"));
        }
        Run(1);
        // The roll opens for 3 things with 15 seconds to go.
        Assert.That(ToldOfRoll(ann), Has.Some.Matches<Args>(static told => told is [0, 15, 3, ..]));
        for (var thing = 0; thing < 3; thing++)
            Roll(ann, thing);
        Run(2);
        Assert.That(ToldOfRoll(ann), Has.Length.EqualTo(3).And.All.Matches<Args>(static told => told is [1, ..]), "it waits for whoever may come back");
        return ann;
    }

    [Test]
    public void WhoeverComesBackInTimeRollsForFindsToo()
    {
        var ann = BeginRollWithoutBen();
        var ben = Play("Ben");
        // Ben is told of the same roll with less time left: below 15 by now, but still above 5.
        Assert.That(ToldOfRoll(ben), Has.Some.Matches<Args>(static told => told is [0, > 5 and < 15, 3, ..]));
        Roll(ben, 0);
        Run(1);
        ben.Dispose();
        Run(1);
        ben = Play("Ben");
        // From index 6 on come his roll for the first thing, above 0, and his choice of 1, then
        // the second thing's string and number, and -1 where he hasn't rolled yet.
        Assert.That(ToldOfRoll(ben).Select(static told => told[6..]), Has.Some.Matches<Args>(static told => told is [> 0, 1, string, int, -1, ..]), "what was rolled stays");
        for (var thing = 0; thing < 3; thing++)
            Roll(ben, thing);
        Run(1);
        Assert.That((IsOver(ann), IsOver(ben)), Is.EqualTo((true, true)), "all have decided");
        Assert.That(Find("Ben").Mails, Has.None.Matches<Mail>(static mail => mail!.Sender == "Mortise"));
    }

    [Test]
    public void FindsOfWhoeverStaysAwayComeByMail()
    {
        var ann = BeginRollWithoutBen();
        // Longer than the 15 seconds of the roll, so it closes without Ben's decision.
        Run(20);
        var won = ToldOfRoll(ann)[^1];
        Play("Ben");
        var letter = Find("Ben").Mails.Find(static mail => mail.Sender == "Mortise")!;
        // Ann's things stand in the last field of her closing message and Ben's in the letter; the
        // two counts must add up to the 3 things rolled for.
        Assert.That(Player.Amounts((string)won[^1]!).Count + Player.Amounts(letter.Items).Count, Is.EqualTo(3), "all things went to one of the two");
    }

    [Test]
    public void FindsOfTheShoreWaitForWhoeverLostTheLine()
    {
        var (ann, ben) = PlayTogether(14);
        foreach (var client in new[] { ann, ben })
        {
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, (int)CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_TRANSMIT, Shore);
            Arrive(client);
        }
        var shore = Find("Ben").Room!.Run!;
        Run(2);
        // Credits Ben with damage directly, so his share doesn't depend on how he fights. The
        // entry is keyed by his profile.
        shore.Damage[Find("Ben").Profile] = 5000;
        // Looks Ben up anew at each call, because he leaves and logs in again between two
        // readings.
        long Copper() => Find("Ben").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        var before = Copper();
        ben.Dispose();
        Run(1);
        _server.World.Console.Run("kill 200", Find("Ann"));
        Run(5);
        ben = Play("Ben");
        Run(1);
        Assert.That(Copper() - before, Is.GreaterThanOrEqualTo(900));
        Assert.That(ben.TakeCustoms(), Has.One.Matches<Args>(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_WORLD_BOSS_ACTIVE, (int)SC_WORLD_BOSS_MSG.SC_WORLD_BOSS_ACTIVE_ACTOR_AWARD, > 0, ..]));
        before = Copper();
        ben.Dispose();
        Run(1);
        Play("Ben");
        Assert.That(Copper(), Is.EqualTo(before), "once");
    }
}
