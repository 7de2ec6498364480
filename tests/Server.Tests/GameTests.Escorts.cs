/*
 * Plays one client, Ann, against a running server to check cart escorts and the weekly task
 * points. PlayByTheRoad brings her to the keepers with a known offer, SetOff and AskForOtherCarts
 * send her requests, and Run lets game time pass so that they are answered. Results come from
 * Stages, World.Convoys and the notices she got. TakeCustoms and Notices empty the client's queue,
 * so a reading covers only what came since the last one.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // carts, and the tasks of the week
{
    const string GreenCarts = "614021", BlueCarts = "614022";

    static void SetOff(TestClient client, string keeper) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_CONVOY, (int)C2S_Convoy_SubMsg.C2S_CONVOY_SUBMSG_REQUEST_CONVOY, keeper);
    static void AskForOtherCarts(TestClient client) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_CONVOY, (int)C2S_Convoy_SubMsg.C2S_CONVOY_SUBMSG_REQUEST_REFRESH);

    /// <summary>
    /// Ann must be playing already, as the line is run in her name; the .2 seconds let it take
    /// effect before the next step.
    /// </summary>
    void Say(string line)
    {
        _server.World.Console.Run(line, Find("Ann"));
        Run(.2f);
    }

    TestClient PlayByTheRoad(int level = 10)
    {
        var ann = Play("Ann");
        Say($"level {level}");
        // Fixes the offer. With 1 1 4, keepers ending in 1 and 4 are accepted in these tests,
        // while 614022 is refused.
        Say("carts 1 1 4");
        Say("goto 23 -13");
        ann.Requester.OnReady();
        Run(.5f);
        // Drops what arrived while she settled in, so that a test sees only what its own steps
        // cause.
        ann.TakeCustoms();
        return ann;
    }

    /// <summary>
    /// Column 1 of rows 0 to 2, one digit for each trip of the day: 0 not begun, 1 under way, 3
    /// lost. "310" means that the first cart is lost and the second is on the road.
    /// </summary>
    string Stages => string.Concat(Enumerable.Range(0, 3).Select(row => Find("Ann").Record(DataViewRecordNameDefine.ConvoyRecord).GetRow(row)!.GetInt32(1, 0)));

    [TestCase(5, "", GreenCarts, 614008, TestName = "Nobody gives a cart to a beginner")]
    [TestCase(10, "", BlueCarts, 614004, TestName = "Only carts on offer")]
    [TestCase(10, "", "", 614004)]
    [TestCase(10, "", "600101", 614004, TestName = "Not everybody has carts")]
    [TestCase(10, "goto 0 0", GreenCarts, 614001, TestName = "A cart isn't called from afar")]
    public void ACartIsRefusedWithAReason(int level, string before, string keeper, int notice)
    {
        var ann = PlayByTheRoad(level);
        if (before != "")
            Say(before);
        SetOff(ann, keeper);
        Run(1);
        // The "000" and the count of 0 show that a refusal uses up no trip.
        Assert.That((Notices(ann).Last(), Stages, _server.World.Convoys.Count), Is.EqualTo((notice, "000", 0)));
    }

    /// <summary>
    /// Column 2 of the first trip holds the reward. Levels 15 and 16 stand on the two sides of one
    /// step, and 30 lies beyond the next.
    /// </summary>
    [TestCase(15, 514001)]
    [TestCase(16, 514011)]
    [TestCase(30, 514021)]
    public void WhoHasGrownEarnsMoreWithACart(int level, int reward)
    {
        SetOff(PlayByTheRoad(level), GreenCarts);
        Run(1);
        Assert.That(Find("Ann").Record(DataViewRecordNameDefine.ConvoyRecord).GetRow(0)!.GetInt32(2, 0), Is.EqualTo(reward));
    }

    [Test]
    public void ThreeCartsADayOneAfterTheOther()
    {
        const int none = 614002, oneAtATime = 614003, lost = 614006;
        var ann = PlayByTheRoad();
        var copper = Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        foreach (var keeper in new[] { GreenCarts, GreenCarts, "614024" })
        {
            SetOff(ann, keeper);
            // With a cart on the road, a second start and a new offer are both refused with
            // 614003. TakeLast skips whatever the accepted start itself brought.
            SetOff(ann, GreenCarts);
            AskForOtherCarts(ann);
            Run(1);
            Assert.That(Notices(ann).TakeLast(2), Is.EqualTo(new[] { oneAtATime, oneAtATime }));
            // The trip has to end here, or SetOff in the next round would be refused as well.
            // After three rounds the stages read "333", and further requests get 614002.
            Say("losecart");
            Run(1);
            Assert.That(Notices(ann), Is.EqualTo(new[] { lost }));
        }
        SetOff(ann, GreenCarts);
        AskForOtherCarts(ann);
        Run(1);
        Assert.That((Notices(ann), Stages), Is.EqualTo((new[] { none, none }, "333")));
        Assert.That(Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER), Is.EqualTo(copper), "what is lost brings nothing, and what is refused costs nothing");
    }

    /// <summary>Clients ask first whether the other one may go.</summary>
    [Test]
    public void WhoeverLeavesACartForAnotherOneHasThatOne()
    {
        const int noSuchCart = 614004, tooFar = 614001;
        var ann = PlayByTheRoad();
        SetOff(ann, GreenCarts);
        Run(2);
        SetOff(ann, BlueCarts);
        Say("goto 0 0");
        SetOff(ann, GreenCarts);
        Run();
        Assert.That((Notices(ann).TakeLast(2), Stages), Is.EqualTo((new[] { noSuchCart, tooFar }, "100")), "nobody loses a cart for nothing");
        Say("goto 23 -13");
        // This time the change is valid: trip one goes from 1 to 3 and trip two from 0 to 1.
        // Counting carts in the room shows that the old one has gone too.
        SetOff(ann, GreenCarts);
        Run(5);
        Assert.That((Stages, _server.World.Convoys.Count, Find("Ann").Room!.Actors.OfType<Npc>().Count(static npc => npc.IsCart)), Is.EqualTo(("310", 1, 1)));
    }

    [Test]
    public void RobbersTakeACartThatNobodyDefends()
    {
        SetOff(PlayByTheRoad(), GreenCarts);
        Run(10);
        Assert.That(_server.World.Convoys["Ann"].Cart.HP, Is.LessThan(3000));
        Run(100);
        Assert.That(Stages, Is.EqualTo("300"));
        Assert.That(Find("Ann").Room!.Actors.OfType<Npc>().Any(static npc => npc.Loot is not null), Is.False, "they go with what they have");
    }

    [Test]
    public void ACartWaitsForWhoeverLosesTheConnection()
    {
        var ann = PlayByTheRoad();
        SetOff(ann, GreenCarts);
        Run(1);
        ann.Dispose();
        // Twenty seconds away leave the trip at 1; the hundred seconds further down end it as
        // lost.
        Run(20);
        ann = Play("Ann");
        ann.Requester.OnReady();
        Run(1);
        Assert.That((Stages, _server.World.Convoys.Count), Is.EqualTo(("100", 1)));
        ann.Dispose();
        Run(100);
        Play("Ann").Requester.OnReady();
        Run(1);
        Assert.That((Stages, _server.World.Convoys.Count), Is.EqualTo(("300", 0)), "but not for ever");
    }

    [Test]
    public void ACartOnItsWayIsOnOfferAgainWhenTheGameWasClosed()
    {
        var ann = PlayByTheRoad();
        foreach (var _ in Enumerable.Range(0, 4)) // no trip of the day's three is gone
        {
            SetOff(ann, GreenCarts);
            Run(1);
            Assert.That(Stages, Is.EqualTo("100"));
            Restart();
            ann = Play("Ann");
            ann.Requester.OnReady();
            Run(1);
            Assert.That(Stages, Is.EqualTo("000"));
        }
    }

    [Test]
    public void WhoLeavesTheMeadowIsNotLedToACartThatStaysThere()
    {
        var ann = PlayByTheRoad();
        SetOff(ann, GreenCarts);
        Run(1);
        // Empties the queue as it looks, so a second call answers only for what came in between.
        bool IsLed() => ann.TakeCustoms().Any(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_LOCATION_CONVOY, ..]);
        Assert.That(IsLed());
        foreach (var scene in new[] { 12, 11 })
        {
            Say($"scene {scene}");
            // Discards what came before she is ready in the new scene. After that, 11 must bring
            // the cart's location again and 12 must not.
            ann.TakeCustoms();
            ann.Requester.OnReady();
            Run(.2f);
            Assert.That(IsLed(), Is.EqualTo(scene == 11));
        }
    }

    [Test]
    public void PointsOfAWeekBringEachRewardOnce()
    {
        const int notYet = 620001, before = 620002;
        var ann = Play("Ann");
        ann.Requester.OnReady();
        Run(1);
        long Gold() => Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD);
        var gold = Gold();
        Say("weekscore 30");
        ann.TakeCustoms();
        // With 30 points, 60 is out of reach (620001), the first 20 pays 10 gold, the second 20
        // gets 620002, and 33 and -1 bring neither notice nor gold.
        foreach (var score in new[] { 60, 20, 20, 33, -1 })
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, (int)C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_WTSREWARD, score);
        Run(1);
        Assert.That((Notices(ann), Gold() - gold), Is.EqualTo((new[] { notYet, before }, 10)));

        // On Monday all begins anew.
        _server.World.SecondsAhead += 7 * 24 * 3600;
        ann.Dispose();
        Run(1);
        ann = Play("Ann");
        // The default of -1 makes a missing value fail here instead of passing as 0.
        Assert.That((ann.Me.Int("WeeklyTaskScore"), Find("Ann").Record(DataViewRecordNameDefine.WeeklyTaskScoreRewardRec).GetRow(0)!.GetInt32(1, -1)), Is.EqualTo((0, 0)));
    }
}
