/*
 * Tries out the auction house, where players put things and pets on stalls and others buy them.
 * Trade brings a player in with the house opened and 1000 silver; PutOn and Buy go through
 * AskHouse, which sends a request and returns the result the client is told. What really happened
 * is then read on the server: the stall, the bag, the money and AuctionProfit, where the seller's
 * earnings lie until they are picked up. Several tests restart the server in between, since stalls
 * and profits have to outlive it.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.CS_AUCTION;
using static Vela.Client.MessageDefine.EmAuctionResult;
using static Vela.Client.MessageDefine.SC_AUCTION;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server.Tests;

public partial class GameTests // selling to other players
{
    const string Fang = "200012";

    void Tell(string name, params string[] lines)
    {
        foreach (var line in lines)
            _server.World.Console.Run(line, Find(name));
        Run(.2f);
    }

    TestClient Trade(string name)
    {
        var client = Play(name);
        Tell(name, "function 13", "money 2 1000");
        client.TakeCustoms();
        return client;
    }

    /// <summary>The result, as the client hears it.</summary>
    EmAuctionResult? AskHouse(TestClient client, CS_AUCTION what, SC_AUCTION answer, params Args more)
    {
        // Emptied before asking, so that an older result isn't taken for this one. Only a message
        // of the expected kind counts, and the last of them; if none has come within .3 seconds,
        // the result is null.
        client.TakeCustoms();
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_AUCTION, [(int)what, .. more]);
        Run(.3f);
        return client.TakeCustoms().LastOrDefault(told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_AUCTION, int kind, ..] && kind == (int)answer) is [_, _, int result, ..] ? (EmAuctionResult)result : null;
    }

    /// <summary>
    /// The price is for one piece, in silver. Type 0 is for things from the bag and 1 for pets; the
    /// uid names the very piece.
    /// </summary>
    EmAuctionResult? PutOn(TestClient client, int slot, string uid, int price, int count, int type = 0) => AskHouse(client, SM_CS_AUCTION_PUTON, SM_SC_AUCTION_PUTON_RESULT, slot, uid, price, count, type);
    EmAuctionResult? Buy(TestClient client, long number, int count) => AskHouse(client, SM_CS_AUCTION_BUY, SM_SC_AUCTION_BUY_RESULT, number, count);
    string UidOf(string name, string item) => Find(name).Bag.Items.First(thing => thing.Text("Config") == item).Text("UniqueID");
    /// <summary>
    /// Demands exactly one stall in use, and throws when there is none or a second.
    /// </summary>
    Stall StallOf(string name) => _server.World.Auction.Of(Find(name)).Single();
    long Silver(string name) => Find(name).Money(CapitalType.CAPITAL_TSILVER);

    [Test]
    public void WhatIsOnSaleBringsMoneyAlsoToWhoeverIsAway()
    {
        var ann = Trade("Ann");
        Tell("Ann", $"give {Fang} 8");
        Assert.That(PutOn(ann, 1, UidOf("Ann", Fang), 15, 5), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED));
        // The number must still mean the same stall after the restart, as Ben buys with it then.
        var number = StallOf("Ann").Number;
        StopServer();
        StartServer();
        var ben = Trade("Ben");
        Assert.That(Buy(ben, number, 3), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED));
        // Three pieces at 15 cost 45, which leaves 955 of 1000.
        Assert.That((Silver("Ben"), Find("Ben").CountOf(Fang)), Is.EqualTo((955, 3)));
        StopServer();
        StartServer();
        ann = Play("Ann");
        // Nine tenths of 45 are 40.5, rounded down to 40. Of the 8 fangs 5 went on sale, so 3
        // stayed in the bag and 2 are left on the stall.
        Assert.That((Find("Ann").Object.Int("AuctionProfit"), StallOf("Ann").Left, Find("Ann").CountOf(Fang)), Is.EqualTo((40, 2, 3)), "a tenth is kept of 45");
        AskHouse(ann, SM_CS_AUCTION_PICK_UP_PROFIT, SM_SC_AUCTION_ADD_PROFIT);
        // The second request must find nothing more: 1000 + 40 and not 1080.
        AskHouse(ann, SM_CS_AUCTION_PICK_UP_PROFIT, SM_SC_AUCTION_ADD_PROFIT);
        Assert.That((Silver("Ann"), Find("Ann").Object.Int("AuctionProfit")), Is.EqualTo((1040, 0)));
    }

    [Test]
    public void StallsCostMoreAndMoreUntilThereAreNoMore()
    {
        var ann = Trade("Ann");
        Tell("Ann", "money 1 110");
        EmAuctionResult? Unlock() => AskHouse(ann, SM_CS_AUCTION_UNLOCK_STALL, SM_SC_AUCTION_PUTON_RESULT);
        // 110 gold is enough for two stalls but not for a third. With 90 more, two others can be
        // had and nothing is left, so the refused attempt has cost nothing. The sixth fails
        // because eight is the limit, not for want of money.
        EmAuctionResult?[] results = [Unlock(), Unlock(), Unlock()];
        Tell("Ann", "money 1 90");
        Assert.That(results.Append(Unlock()).Append(Unlock()).Append(Unlock()), Is.EqualTo(new EmAuctionResult?[]
            { EM_AUCTION_RESULT_SUCCEED, EM_AUCTION_RESULT_SUCCEED, EM_AUCTION_RESULT_FAILED, EM_AUCTION_RESULT_SUCCEED, EM_AUCTION_RESULT_SUCCEED, EM_AUCTION_RESULT_STALL_UNLOCK_MAX }));
        Assert.That((Find("Ann").Object.Int("AuctionStallNum"), Find("Ann").Money(CapitalType.CAPITAL_GOLD)), Is.EqualTo((8, 0L)));
    }

    /// <summary>VIPs pay less tax, but only as long as they are any.</summary>
    [TestCase(0, ExpectedResult = 97)]
    [TestCase(2, ExpectedResult = 90)]
    public int TheTaxIsThatOfTheHourOfTheSale(int hoursAway)
    {
        var ann = Trade("Ann");
        // VIP for an hour. Ten pieces at 10 bring 100: sold within the hour 97 remain, two hours
        // later only 90, although the stall was set up while she still was a VIP.
        Tell("Ann", $"give {Fang} 10", "vip 8 3600");
        PutOn(ann, 1, UidOf("Ann", Fang), 10, 10);
        // Noted while she is there, because she has left by the time of the sale and is looked up
        // by her Uid then.
        var (seller, number) = (Find("Ann").Uid, StallOf("Ann").Number);
        ann.Dispose();
        _clients.Remove(ann);
        Run();
        _server.World.SecondsAhead += hoursAway * 3600;
        Buy(Trade("Ben"), number, 10);
        return _server.World.PersonById(seller)!.Object.Int("AuctionProfit");
    }

    [TestCase(false, ExpectedResult = true)]
    [TestCase(true, ExpectedResult = false, Description = "they may sell to each other first")]
    public bool TheVillageBuysWhatIsOnSaleAtOnce(bool isInCompany)
    {
        var ann = Trade("Ann");
        // Ben needs to do nothing; it is enough that another player is in the world.
        if (isInCompany)
            Trade("Ben");
        Tell("Ann", $"give {Fang} 10");
        PutOn(ann, 1, UidOf("Ann", Fang), 4, 10);
        Run(20);
        return StallOf("Ann").Left < 10;
    }

    [Test]
    public void TheLastPieceOnSaleGoesToOneAndIsNeitherLostNorDoubled()
    {
        var (ann, ben, cay) = (Trade("Ann"), Trade("Ben"), Trade("Cay"));
        Tell("Ann", "give 11010001-22");
        PutOn(ann, 1, UidOf("Ann", "11010001"), 50, 1);
        var number = StallOf("Ann").Number;
        // Both requests are sent before time passes, so the server finds them waiting together.
        foreach (var client in (TestClient[])[ben, cay])
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_AUCTION, (int)SM_CS_AUCTION_BUY, number, 1);
        Run(.5f);
        var swords = new[] { "Ben", "Cay" }.SelectMany(name => Find(name).Bag.Items).Where(static item => item.Text("Config") == "11010001" && item.Int("Star") == 2).ToArray();
        // One sword at 50 leaves the two buyers 1950 of their 2000, so the one who came too late
        // hasn't paid. The seller gets 45 after the tax.
        Assert.That((swords.Length, Silver("Ben") + Silver("Cay"), Find("Ann").Object.Int("AuctionProfit")), Is.EqualTo((1, 1950, 45)));
        Assert.That(Buy(ben, number, 1), Is.EqualTo(EM_AUCTION_RESULT_LACK_ITEM));
    }

    [Test]
    public void APetOnSaleComesToItsNewMasterAsItWas()
    {
        var (ann, ben) = (PlayWithCubs(), Trade("Ben"));
        Tell("Ann", "function 13", "money 0 1000");
        Tell("Ben", "level 10");
        // Noted before the sale, since Ann's place is empty afterwards.
        var (pet, before, health) = (Find("Ann").Pets[2]!, Pets().Split('\n')[1], (int)Find("Ann").Pets[2]!.Long("MaxHP"));
        Assert.That(PutOn(ann, 1, pet.Text("UniqueID"), 70, 1, type: 1), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED));
        // The client's own reader has to make sense of what the stall tells, as buyers see the pet
        // only through it.
        var shown = UtilsItem.HandlePetPropJson(StallOf("Ann").Told, FrostCub.ToString());
        Assert.That((shown.level, shown.petSkillRecord.Count, shown.maxHP), Is.EqualTo((10, 1, health)), "as buyers see it");
        Assert.That(Buy(ben, StallOf("Ann").Number, 1), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED));
        // The first two characters are left out of the comparison, as the pet has another place
        // with its new master; the rest must be the same.
        Assert.That(Pets("Ben").Split('\n')[0][2..], Is.EqualTo(before[2..]));
        Assert.That(Find("Ann").Pets[2], Is.Null);
    }

    /// <summary>Cubs are back at once, and their food is never sold out.</summary>
    [TestCase(FrostCub)]
    [TestCase(Lamb)]
    public void NobodyGetsRichByRaisingCubs(int kind)
    {
        const string biscuit = "219152";
        var ann = Play("Ann");
        Tell("Ann", "level 10", $"give {biscuit} 99", $"pet {kind}");
        var (pet, row, tables) = (Find("Ann").Pets[1]!, _server.World.Auction.RowOf(kind.ToString(), 0)!, _server.World.Tables);
        pet.Set("Gift", 50);
        var eaten = 0;
        // Feeds until the cub is strong enough to be sold, but not beyond the 99 biscuits at hand.
        for (; eaten < 99 && pet.Int("BattleAbility") < row.ConditionVal; eaten++)
            AskForPet(ann, C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_USE_EXP_ITEM, 1, biscuit, 1);
        int Price(string item) => tables.Get<ShopGoodData>().Query(good => good.Item == item)!.Price;
        // What the seller keeps of the fair price after a tax of a tenth, turned into copper
        // below. It has to be less than what one Trout and the biscuits eaten cost in the shop.
        var silver = TradeRules.Income(ScriptedPlayer.FairPrice(row), 1, .1f);
        var rate = tables.Get<CapitalExchangeData>().Query(static row => (row.SrcCapital, row.DesCapital) == ("CapitalSilver", "CapitalCopper"))!.ExchangeRate;
        Assert.That(silver * rate, Is.LessThan(Price(Trout) + eaten * Price(biscuit)));
    }

    [Test]
    public void WhatCantBeOnSaleChangesNothing()
    {
        var (ann, ben) = (Trade("Ann"), Trade("Ben"));
        Tell("Ann", "level 10", $"give {Fang} 8", "bound 200011 2", "give 200005", $"pet {FrostCub} 3", $"pet {FrostCub} 10", "money 0 1000");
        AskForPet(ann, C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        var (fang, weak, out_) = (UidOf("Ann", Fang), Find("Ann").Pets[1]!.Text("UniqueID"), Find("Ann").Pets[2]!.Text("UniqueID"));
        Tell("Ben", $"give {Fang} 2");
        // Each request breaks one rule only, so the result shows which rule refused it: 2 and 16
        // lie outside the price range, 9 is one more than she has, and stalls 0 and 5 aren't open
        // to her.
        Assert.Multiple(() =>
        {
            Assert.That(PutOn(ann, 1, fang, 2, 1), Is.EqualTo(EM_AUCTION_RESULT_PRICE_INVAILD));
            Assert.That(PutOn(ann, 1, fang, 16, 1), Is.EqualTo(EM_AUCTION_RESULT_PRICE_INVAILD));
            foreach (var count in (int[])[0, -1, 9, int.MaxValue])
                Assert.That(PutOn(ann, 1, fang, 5, count), Is.EqualTo(EM_AUCTION_RESULT_LACK_ITEM_NUM));
            Assert.That(PutOn(ann, 1, UidOf("Ann", "200011"), 5, 1), Is.EqualTo(EM_AUCTION_RESULT_ITEM_LOCKED));
            Assert.That(PutOn(ann, 1, UidOf("Ann", "200005"), 5, 1), Is.EqualTo(EM_AUCTION_RESULT_ITEM_CANT_TRANS));
            Assert.That(PutOn(ann, 1, UidOf("Ben", Fang), 5, 1), Is.EqualTo(EM_AUCTION_RESULT_LACK_ITEM));
            Assert.That(PutOn(ann, 0, fang, 5, 1), Is.EqualTo(EM_AUCTION_RESULT_LACK_STALL));
            Assert.That(PutOn(ann, 5, fang, 5, 1), Is.EqualTo(EM_AUCTION_RESULT_LACK_STALL));
            Assert.That(PutOn(ann, 1, weak, 70, 1, type: 1), Is.EqualTo(EM_AUCTION_RESULT_CONDITION_VAL_FAILED));
            Assert.That(PutOn(ann, 1, out_, 70, 1, type: 1), Is.EqualTo(EM_AUCTION_RESULT_PET_NOT_REST));
        });
        // After these refusals there is no stall, the 8 fangs are still there and no copper is
        // gone.
        Assert.That((_server.World.Auction.Of(Find("Ann")).Count(), Find("Ann").CountOf(Fang), Find("Ann").Money(CapitalType.CAPITAL_COPPER)), Is.EqualTo((0, 8, 2000L)));

        // The whole stack goes on stall 1, so what follows meets a used stall and 8 pieces on
        // sale.
        PutOn(ann, 1, fang, 5, 8);
        var number = StallOf("Ann").Number;
        Assert.Multiple(() =>
        {
            Assert.That(PutOn(ann, 1, weak, 70, 1, type: 1), Is.EqualTo(EM_AUCTION_RESULT_STALL_USED));
            Assert.That(Buy(ann, number, 1), Is.EqualTo(EM_AUCTION_RESULT_FAILED));
            foreach (var count in (int[])[0, -1, 9, int.MaxValue])
                Assert.That(Buy(ben, number, count), Is.EqualTo(EM_AUCTION_RESULT_LACK_ITEM_NUM));
            Assert.That(AskHouse(ben, SM_CS_AUCTION_PUTOUT, SM_SC_AUCTION_PUTOUT_RESULT, 1), Is.EqualTo(EM_AUCTION_RESULT_STALL_NOT_FOUND));
            Assert.That(AskHouse(ann, SM_CS_AUCTION_REPUTON, SM_SC_AUCTION_PUTON_RESULT, 1, 5), Is.EqualTo(EM_AUCTION_RESULT_STALL_NOT_FOUND), "its time isn't over");
            // From here the order matters. One silver is too little for a price of 5; then he has
            // the money back, but his whole bag is locked.
            Tell("Ben", "money 2 -999");
            Assert.That(Buy(ben, number, 1), Is.EqualTo(EM_AUCTION_RESULT_LACK_GOLD));
            Tell("Ben", "money 2 999", $"lock {Player.BagSize}");
            Assert.That(Buy(ben, number, 1), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED), "on the stack there is room");
            // His 2 and the one he bought: without a stack to add to, the next piece finds no
            // room.
            Find("Ben").Take(Fang, 3);
            Assert.That(Buy(ben, number, 1), Is.EqualTo(EM_AUCTION_RESULT_TOOLBOX_FULL));
        });
    }

    [Test]
    public void WhatIsOnSaleAgainHasAnotherNumberAlsoAfterARestart()
    {
        var (ann, ben) = (Trade("Ann"), Trade("Ben"));
        Tell("Ann", $"give {Fang} 8");
        PutOn(ann, 2, UidOf("Ann", Fang), 9, 8);
        var number = StallOf("Ann").Number;
        // Leaves 6 of 8, which is what goes on sale again below.
        Buy(ben, number, 2);
        Tell("Ann", "stalls over");
        // The old number is dead once the time is over, so a buyer who still holds it can't get a
        // piece at a price that has changed since.
        Assert.That(Buy(ben, number, 1), Is.EqualTo(EM_AUCTION_RESULT_LACK_ITEM));
        Assert.That(AskHouse(ann, SM_CS_AUCTION_REPUTON, SM_SC_AUCTION_PUTON_RESULT, 2, 12), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED));
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That((StallOf("Ann").Count, StallOf("Ann").Price, StallOf("Ann").Number != number), Is.EqualTo((6, 12, true)));
        Assert.That(AskHouse(ann, SM_CS_AUCTION_PUTOUT, SM_SC_AUCTION_PUTOUT_RESULT, 2), Is.EqualTo(EM_AUCTION_RESULT_SUCCEED));
        // Taking the rest off the stall puts the 6 pieces back into the bag and frees the stall.
        Assert.That((Find("Ann").CountOf(Fang), _server.World.Auction.Of(Find("Ann"))), Is.EqualTo((6, Array.Empty<Stall>())));
    }
}
