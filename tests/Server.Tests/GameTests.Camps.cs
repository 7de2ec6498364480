/*
 * Tests what camps share: the calls and hours that an office can buy, gifts to the camp, offices
 * and the treasury sale. Console lines give the players their level, camp, post and money, and the
 * clients then send the same kind of messages as a player's game would. These are handled when Run
 * lets the server go on, so results are read after it. Most checks compare gold before and after,
 * with costs taken from the world's own tables.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // what both camps have together
{
    /// <summary>
    /// Puts the number of the request before its arguments. It does not run the server, so the
    /// caller must Run before it looks at the result.
    /// </summary>
    static void AtSale(TestClient client, EmMsgFrontierTreasuryC2S what, params Args args) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, [(int)what, .. args]);

    /// <summary>
    /// Finds the role anew at each call, so it still works after the server has been restarted.
    /// </summary>
    long GoldOf(string name) => Find(name).Money(MoneyRecordData.CapitalType.CAPITAL_GOLD);

    /// <summary>Two of one camp, far from each other, and one of the other camp.</summary>
    [Test]
    public void AKingCallsHisCampToHisSide()
    {
        var (ann, ben, cid) = (Play("Ann"), Play("Ben"), Play("Cid"));
        foreach (var (name, camp) in new[] { ("Ann", 1), ("Ben", 1), ("Cid", 2) })
        {
            Line(name, "level 24");
            Line(name, $"camp {camp}");
        }
        Line("Ann", "post 5");
        Line("Ann", "money 1 100");
        Line("Ann", "scene 12");
        Run();
        // The new scene waits for the client to say that it is ready, so this must come before she
        // is moved within it.
        ann.Requester.OnReady();
        Run();
        Line("Ann", "goto 20 4");
        // Both lists are emptied here, so that a confirmation found later can only come from her
        // call.
        ben.TakeCustoms();
        cid.TakeCustoms();
        var call = _server.World.Tables.Get<NationOfficialActivityData>().GetData().First();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, (int)CSNationOfficialModuleMsg.CS_NATION_OFFICIAL_MODULE_OPEN_ACTIVITY, call.ID);
        Run();
        // Takes the messages out while looking, so a second question would not see the same call
        // again.
        static bool IsCalled(TestClient client) => client.TakeCustoms().Any(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_TRANSLATE_CONFIRM, ..]);
        Assert.That((IsCalled(ben), IsCalled(cid), GoldOf("Ann")), Is.EqualTo((true, false, 100 - call.Gold)));
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_CONFIRM_TRANSLATE, 1);
        Run();
        ben.Requester.OnReady();
        Run();
        // Ben need not land exactly on her spot: the comparer wants the same room and a distance
        // of less than five.
        Assert.That((Find("Ben").Room!.Kind.ID, Find("Ben").DistanceTo(Find("Ann"))), Is.EqualTo((12, 0f)).Using<(int, float)>(static (one, other) => one.Item1 == other.Item1 && Math.Abs(one.Item2 - other.Item2) < 5));
        // Ben is moved away first, or a second journey to Ann would hardly show.
        Line("Ben", "goto 0 0");
        var (bens, cids) = (Find("Ben").Place, Find("Cid").Place);
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_CONFIRM_TRANSLATE, 1);
        cid.Send(CustomHeader.CLIENT_CUSTOMMSG_CONFIRM_TRANSLATE, 1);
        Run();
        Assert.That((Find("Ben").Place, Find("Cid").Place), Is.EqualTo((bens, cids)), "one call, one way; and nobody has called Cid");
    }

    [Test]
    public void BothCampsCanBuyALongHour()
    {
        var hour = _server.World.Tables.Get<NationOfficialActivityData>().GetData().Last();
        foreach (var (name, camp) in new[] { ("Ann", 1), ("Ben", 2) })
        {
            var client = Play(name);
            Line(name, "level 10");
            Line(name, $"camp {camp}");
            Line(name, "post 5");
            Line(name, "money 1 100");
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, (int)CSNationOfficialModuleMsg.CS_NATION_OFFICIAL_MODULE_OPEN_ACTIVITY, hour.ID);
            Run();
            Assert.That(GoldOf(name), Is.EqualTo(100 - hour.Gold));
        }
        // Measured after both camps have paid. The tolerance of a minute covers the time that
        // passed in the Run steps.
        var left = Specials.Running(_server.World, OPActivityType.OPACTIVITY_TYPE_EXP_RATE).Max(run => run.Ends - _server.World.Now);
        Assert.That(left.TotalMinutes, Is.EqualTo(120).Within(1));
    }

    [Test]
    public void ACampGetsOneGiftADayFromEach()
    {
        const int draught = 1;
        var ann = Play("Ann");
        Line("Ann", "camp 1");
        // Four are enough for two tries on each of two days, so a refusal cannot come from having
        // none left.
        Line("Ann", "give 200002 4");
        // Opens two gifts and returns all the honour she has so far, not just what was added. One
        // gift counts for 5 a day, hence 5 and then 10.
        long HonourAfterTwo()
        {
            for (var i = 0; i < 2; i++)
                ann.Send(CustomHeader.CLIENT_CUSTOMSG_NATION, (int)C2S_Nation_SubMsg.C2S_NATION_SUBMSG_CAMP_GIFT_OPEN, draught);
            Run();
            return Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_AREAN);
        }
        var today = HonourAfterTwo();
        // Today's sum is already stored, and the second pair is opened by the check below, after
        // the day has changed.
        _server.World.SecondsAhead += 24 * 3600;
        Run(1);
        Assert.That((today, HonourAfterTwo()), Is.EqualTo((5, 10)));
    }

    [Test]
    public void ARoleThatIsNoMoreHoldsNoOffice()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        foreach (var name in new[] { "Ann", "Ben" })
        {
            Line(name, "level 10");
            Line(name, "camp 1");
        }
        Line("Ann", "post 5");
        // She leaves first, and the server gets two seconds to see it, so the role that is
        // forgotten is no longer in play.
        ann.Dispose();
        Run(2);
        _server.World.Forget(_server.World.Known("Ann")!);
        ben.TakeCustoms();
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, (int)CSNationOfficialModuleMsg.CS_NATION_OFFICIAL_MODULE_QUERY_APPOINT_CD);
        Run();
        var officials = ben.TakeCustoms().First(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_NATION_OFFICIAL_MODULE, (int)SCNationOfficialMsg.SC_NATION_OFFICIAL_MODULE_appoint_info, ..]);
        // The first two values name the message and are skipped. The numbers that remain are 1 to
        // 4, without the 5 that Ann held.
        Assert.That(officials[2..].OfType<int>(), Is.EqualTo(new[] { 1, 2, 3, 4 }));
    }

    [Test]
    public void WhoeverHasBidHasAShareAlsoAfterARestart()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        foreach (var name in new[] { "Ann", "Ben" })
        {
            Line(name, "level 20");
            Line(name, "money 1 1000");
        }
        Line("Ann", "treasury");
        AtSale(ben, EmMsgFrontierTreasuryC2S.EM_MSG_FRONTIER_TREASURY_CS_AUCTION_OUTBID_REQ, 0, 400);
        // Run between the bids, so that 400 is in place before 600 beats it.
        Run();
        AtSale(ann, EmMsgFrontierTreasuryC2S.EM_MSG_FRONTIER_TREASURY_CS_AUCTION_OUTBID_REQ, 0, 600);
        Run();
        Line("Ann", "treasury next");
        // Ann has paid her 600. Ben, who was outbid, has his 400 back.
        Assert.That((GoldOf("Ann"), GoldOf("Ben")), Is.EqualTo((400, 1000)));
        StopServer();
        StartServer();
        Play("Ann");
        Run(1);
        // What she has beyond the 400 is her share of the sale, paid when she joins after the
        // restart. Its size is left open here and used to check Ben's letter.
        var share = GoldOf("Ann") - 400;
        Assert.That(share, Is.GreaterThan(0));
        Play("Ben");
        Run(1);
        Assert.That(Find("Ben").Mails.Select(static mail => mail.Capitals), Does.Contain($"CapitalGold:{share}"), "whoever was away finds it in a letter");
        // The second restart shows that the payment itself was stored: joining again must not
        // bring the share another time.
        StopServer();
        StartServer();
        Play("Ann");
        Run(1);
        Assert.That(GoldOf("Ann"), Is.EqualTo(400 + share), "once");
    }
}
