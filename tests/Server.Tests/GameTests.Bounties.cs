/*
 * Checks the bounty board from the messages that clients send to the money, notices and hunts that
 * follow. PlayEnemies sets the usual scene: Cay has killed Ann, Ann can put gold on his head, and
 * Bob is free to hunt him. AskBoard sends one request and lets the server answer; the tests then
 * compare notice numbers with Told and read the bounty from the world. The price leaves Ann's gold
 * when she issues it, a kill pays Bob the same number in CAPITAL_TSILVER, and gold that nobody has
 * earned comes back when she asks for it. After a restart players must join again before they can
 * ask anything.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.WantedC2SMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server.Tests;

public partial class GameTests // bounties
{
    void AskBoard(TestClient client, WantedC2SMsg what, params Args more)
    {
        // Throws away what came before, so that a test which reads the answers next sees those to
        // this request.
        client.TakeCustoms();
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, [(int)what, .. more]);
        Run(.3f);
    }

    /// <summary>
    /// The board knows people by this and not by name, so a bounty still finds them after they are
    /// renamed.
    /// </summary>
    static string Id(Player player) => player.Object.Text("Uid");

    /// <summary>Cay has got the better of Ann, who has 100 gold. Bob stands by.</summary>
    (TestClient Ann, TestClient Bob, TestClient Cay) PlayEnemies()
    {
        var players = (Play("Ann"), Play("Bob"), Play("Cay"));
        foreach (var name in new[] { "Ann", "Bob", "Cay" })
            _server.World.Console.Run("level 10", Find(name));
        Find("Ann").AddMoney(CapitalType.CAPITAL_GOLD, 100);
        // This death is what lets Ann put a price on Cay. Bob has done nothing of the kind, and a
        // bounty on him is refused.
        Find("Ann").Die(Find("Cay"));
        Run();
        return players;
    }

    [Test]
    public void ThePeacefulHarmNobodyOfTheOtherCampAndNobodyHarmsThem()
    {
        const int peace = 0, guild = 1;
        Play("Ann");
        _server.World.Console.Run("level 10", Find("Ann"));
        // Brings Halcyon, of the other camp, into the world.
        _server.World.Console.Run("rival", Find("Ann"));
        var (ann, halcyon) = (Find("Ann"), Find("Halcyon"));
        Assert.That((ann.Object.Int("PKModel"), ann.IsEnemy(halcyon)), Is.EqualTo((peace, false)));
        // The same two are enemies as soon as her mode changes, with nothing else touched.
        ann.Object.Set("PKModel", guild);
        Assert.That(ann.IsEnemy(halcyon), "whoever wants to fight may");
        halcyon.Die(ann);
        Assert.That(ann.Object.Int("CrimeState"), Is.Zero, "she is ready for it");
    }

    /// <summary>
    /// Each case breaks one rule: herself as the target, somebody who never harmed her, a price
    /// that is too low (9 or -50), and 101 when she owns 100.
    /// </summary>
    [TestCase("Ann", 50, 614101)]
    [TestCase("Bob", 50, 614102, Description = "he has done nothing")]
    [TestCase("Cay", 9, 614103)]
    [TestCase("Cay", -50, 614103)]
    [TestCase("Cay", 101, 614104)]
    public void AWrongBountyCostsNothing(string target, int price, int notice)
    {
        var (ann, _, _) = PlayEnemies();
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find(target)), price);
        // Joining the notices makes a second one fail the test too. Her gold must still be 100,
        // and no bounty may be left behind.
        Assert.That((string.Join(' ', Told(ann)), Find("Ann").Money(CapitalType.CAPITAL_GOLD), _server.World.Bounties.Of(Find("Ann")).Count()), Is.EqualTo(($"{notice}", 100, 0)));
    }

    [Test]
    public void AnotherNameHidesNobody()
    {
        var (ann, bob, cay) = PlayEnemies();
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 60);
        var bounty = _server.World.Bounties.Of(Find("Ann")).Single();
        // Bob takes the hunt before the renaming, so the name he already carries in ChaseName has
        // to change with it.
        AskBoard(bob, OFFER_REWARD_CS_ACCEPT_TASK, bounty.Id);
        Rename(cay, "Cay", "Wilma");
        Rename(ann, "Ann", "Ada");
        Assert.That((bob.Me.Text("ChaseName"), bounty.Target.Name, bounty.Issuer.Name), Is.EqualTo(("Wilma", "Wilma", "Ada")));
    }

    [Test]
    public void OldStoriesTellOfPeopleByTheNamesThatTheyHaveNow()
    {
        var (ann, _, cay) = PlayEnemies();
        Find("Ann").RememberRevenge(Find("Cay"));
        // Written by hand, as no ranking has been held here. Bob's entry shows that those who were
        // not renamed keep their names.
        _server.World.Own<KeepersChair>().LastRanking = [new(Id(Find("Bob")), "Bob", 9), new(Id(Find("Ann")), "Ann", 8)];
        Rename(ann, "Ann", "Ada");
        Rename(cay, "Cay", "Wilma");
        var had = _server.World.Rows<HadRevenge>().Single();
        Assert.That((had.Winner, had.Loser, string.Join(' ', _server.World.Own<KeepersChair>().LastRanking.Select(static one => one.Name))), Is.EqualTo(("Ada", "Wilma", "Bob Ada")));
        Assert.That(Find("Ada").Record("revenge_player_rec").GetRow(0)!.GetString(0, ""), Is.EqualTo("Wilma"), "nobody is an enemy anew by another name");
    }

    [Test]
    public void AScriptedFoeIsReadyForWhoeverHuntsHimForGold()
    {
        var ann = Play("Ann");
        _server.World.Console.Run("level 25", Find("Ann"));
        _server.World.Console.Run("rival", Find("Ann"));
        // The same command has also put a bounty on Halcyon on the board; First throws if there is
        // none.
        var (halcyon, bounty) = (Find("Halcyon"), _server.World.Bounties.Open.First(static bounty => bounty.Target.Name == "Halcyon"));
        // Taken before the hunt starts. He then rises to the hunter's level 25 with full health,
        // and giving up must bring back exactly these two numbers.
        var (level, health) = (halcyon.Level, halcyon.MaxHP);
        AskBoard(ann, OFFER_REWARD_CS_ACCEPT_TASK, bounty.Id);
        Assert.That((halcyon.Level, halcyon.MaxHP > 2 * health, halcyon.HP == halcyon.MaxHP), Is.EqualTo((25, true, true)));
        AskBoard(ann, OFFER_REWARD_CS_GIVE_UP_TASK, bounty.Id);
        Assert.That((halcyon.Level, halcyon.MaxHP), Is.EqualTo((level, health)));
    }

    [Test]
    public void ABountyIsTakenOnceAndPaidOnce()
    {
        var (ann, bob, cay) = PlayEnemies();
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 60);
        AskBoard(ann, OFFER_REWARD_CS_ADD_REWARD, _server.World.Bounties.Of(Find("Ann")).Single().Id, 20);
        var bounty = _server.World.Bounties.Of(Find("Ann")).Single();
        // 60 and then 20 more make a price of 80, and 20 of her 100 gold are left.
        Assert.That((bounty.Price, Find("Ann").Money(CapitalType.CAPITAL_GOLD)), Is.EqualTo((80, 20)));

        // Asks for the bounty as this client and returns the notices; an empty array means that it
        // was accepted.
        int[] Take(TestClient client)
        {
            AskBoard(client, OFFER_REWARD_CS_ACCEPT_TASK, bounty.Id);
            return Told(client);
        }
        Assert.That((Take(ann), Take(cay)), Is.EqualTo((new[] { 614106 }, new[] { 614112 })), "neither the issuer nor the hunted one");
        // Set by hand to the day's limit. With 9 the next one is still allowed and makes it 10.
        Find("Bob").Object.Set("DayChaseNum", 10);
        Assert.That(Take(bob), Is.EqualTo(new[] { 614109 }), "ten a day");
        Find("Bob").Object.Set("DayChaseNum", 9);
        // The tuple is filled from left to right: the first request is accepted in silence, the
        // second refused because the hunt is already his.
        Assert.That((Take(bob), Take(bob)), Is.EqualTo((Array.Empty<int>(), new[] { 614107 })));
        Assert.That((bob.Me.Int("DayChaseNum"), bob.Me.Text("ChaseName"), bob.Me.GetTable("accept_offer_reward_rec")!.GetRowCount()), Is.EqualTo((10, "Cay", 1)));

        AskBoard(ann, OFFER_REWARD_CS_RECEIPT_REWARD, bounty.Id);
        Assert.That(Told(ann), Is.EqualTo(new[] { 614111 }), "it still runs");
        // Cay falls to Bob twice, and is revived in between so that he can. The second fall must
        // pay nothing, so Bob ends with 80 and not 160.
        for (var i = 0; i < 2; i++)
        {
            Find("Cay").Die(Find("Bob"));
            Run();
            _server.World.Console.Run("revive", Find("Cay"));
        }
        Assert.That((Find("Bob").Money(CapitalType.CAPITAL_TSILVER), bob.Me.Text("ChaseName"), bounty.State), Is.EqualTo((80, "", MyWantedItemData.Completed)));
        AskBoard(ann, OFFER_REWARD_CS_RECEIPT_REWARD, bounty.Id);
        // AskBoard drops the answer to the first request, so the notice below belongs to the
        // second one, which finds nothing more to fetch.
        AskBoard(ann, OFFER_REWARD_CS_RECEIPT_REWARD, bounty.Id);
        Assert.That((Told(ann), Find("Ann").Money(CapitalType.CAPITAL_GOLD)), Is.EqualTo((new[] { 614105 }, 20)), "the gold is spent, and the letter comes once");
    }

    [Test]
    public void NobodyHuntsForARoleThatIsNoMoreAndItsHuntersAreFree()
    {
        var (ann, bob, _) = PlayEnemies();
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 60);
        AskBoard(bob, OFFER_REWARD_CS_ACCEPT_TASK, _server.World.Bounties.Of(Find("Ann")).Single().Id);
        // Forgetting the target ends the bounty but keeps it for Ann, and Bob's hunt is cleared at
        // once.
        _server.World.Bounties.Forget(Id(Find("Cay")));
        Run();
        Assert.That((bob.Me.Text("ChaseName"), _server.World.Bounties.Of(Find("Ann")).Single().State), Is.EqualTo(("", MyWantedItemData.OutOfTime)), "she gets her gold back");

        // 40 is all she has left, as the first 60 are still with the board.
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 40);
        // She now has two bounties, the ended one and this one, so Last and not Single.
        AskBoard(bob, OFFER_REWARD_CS_ACCEPT_TASK, _server.World.Bounties.Of(Find("Ann")).Last().Id);
        Assert.That(bob.Me.Text("ChaseName"), Is.EqualTo("Cay"));
        // Forgetting the issuer goes further than forgetting the target: both of her bounties
        // vanish, and Bob is free again.
        _server.World.Bounties.Forget(Id(Find("Ann")));
        Run();
        Assert.That((bob.Me.Text("ChaseName"), _server.World.Bounties.Of(Find("Ann")).Count()), Is.EqualTo(("", 0)));
    }

    [Test]
    public void GoldThatNobodyEarnsComesBackEvenAfterAnotherStart()
    {
        var (ann, bob, _) = PlayEnemies();
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 60);
        var id = _server.World.Bounties.Of(Find("Ann")).Single().Id;
        AskBoard(bob, OFFER_REWARD_CS_ACCEPT_TASK, id);
        bob.TakeCustoms();
        // Seven hours ahead, one more than a hunt may last.
        _server.World.SecondsAhead = 7 * 3600;
        Assert.That(_server.World.Bounties.HuntOf(Find("Bob")), Is.Null, "six hours are over");

        StopServer();
        StartServer();
        // Three more days, so that the bounty itself has run out too and not just Bob's hunt.
        Clock.Step(3 * 24 * 3600);
        ann = Play("Ann");
        AskBoard(ann, OFFER_REWARD_CS_RECEIPT_REWARD, id);
        // All 100 are back, the 40 she kept and the 60 from the board, and fetching them takes the
        // bounty off the list.
        Assert.That((Find("Ann").Money(CapitalType.CAPITAL_GOLD), _server.World.Bounties.Of(Find("Ann")).Count()), Is.EqualTo((100, 0)));
    }

    [Test]
    public void WhatIsEarnedWhileTheIssuerIsAwayIsNotPaidTwice()
    {
        var (ann, bob, _) = PlayEnemies();
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 60);
        var id = _server.World.Bounties.Of(Find("Ann")).Single().Id;
        // Ann is gone before Bob even takes the hunt, so the kill must be noted on the bounty
        // without her.
        ann.Dispose();
        Run();
        AskBoard(bob, OFFER_REWARD_CS_ACCEPT_TASK, id);
        Find("Cay").Die(Find("Bob"));
        Run();
        Assert.That(Find("Bob").Money(CapitalType.CAPITAL_TSILVER), Is.EqualTo(60));

        StopServer();
        StartServer();
        Clock.Step(3 * 24 * 3600);
        ann = Play("Ann");
        AskBoard(ann, OFFER_REWARD_CS_RECEIPT_REWARD, id);
        // 40 and not 100: the 60 went to Bob, and neither the restart nor the three days may turn
        // them into gold to be returned.
        Assert.That(Find("Ann").Money(CapitalType.CAPITAL_GOLD), Is.EqualTo(40));
    }
}
