/*
 * Plays out boss fights on a running test server and checks what they do to the players' health,
 * buffs and places. Most tests put players and a boss at exact spots, start the fight with a very
 * weak strike, and let time pass in small Run steps until the boss threatens an area or a buff
 * shows. Health is refilled just before the blow that is to be measured, so what is missing
 * afterwards comes from that blow. The tests about Grandfather Pike enter through GoToShore
 * instead and take the boss they find in the room there.
 */
namespace Vela.Server.Tests;

public partial class GameTests // bosses whose fight takes a turn
{
    /// <summary>
    /// Kind IDs: the tests hand them to Npc.Add, or compare them with npc.Kind.ID to find or count
    /// the creatures that the server itself brings in.
    /// </summary>
    const int GreyHowler = 600003, GreatRam = 610003, Who = 633104, Owlet = 633105, Shadowless = 633204, Undertow = 633304;

    [Test]
    public void WhoChargesIntoTheWellIsDazedAndSparesWhoeverIsBehindIt()
    {
        var (ann, _) = (Play("Ann"), Play("Bob"));
        var (role, behind) = (Find("Ann"), Find("Bob"));
        Order("level 20");
        // Ram, Ann, well and Bob lie on one line along x = 0: he starts at z = 9, she stands at 5
        // and Bob at -2. A charge at her therefore runs on into the well, and would hit Bob if the
        // well did not stop it.
        role.Put(new(0, 5));
        behind.Put(new(0, -2));
        var ram = Npc.Add(role.Room!, GreatRam, new(0, 9));
        // A strike at a hundredth of the rate is enough to start the fight and leaves him nearly
        // all of his health.
        role.Strike(ram, "11001", 1, rate: .01f);
        var health = behind.HP;
        // Waits at most 40 steps of half a second, 20 seconds in all. If he is never dazed, the
        // loop just ends and the check below fails.
        for (var i = 0; i < 40 && !ram.HasBuff("dazed"); i++)
        {
            Run(.5f);
            // Ann is healed and put back at each step so that she lasts until the charge. Bob is
            // left alone, because any loss of his must still show at the end.
            role.Object.Set("HP", role.MaxHP);
            role.Put(new(0, 5)); // she stands between him and the well
        }
        Assert.That((ram.HasBuff("dazed"), behind.HP), Is.EqualTo((true, health)));
    }

    [Test]
    public void ABossComesBackOnceHisWinnerHasLeft()
    {
        Play("Ann");
        Order("level 20");
        var (ann, room) = (Find("Ann"), Find("Ann").Room!);
        // Looks through the room at each call, so it also finds a howler who was put there later.
        // The dead are passed over, and two living ones would make SingleOrDefault throw.
        Npc? Howler() => room.Actors.OfType<Npc>().SingleOrDefault(static npc => npc.Kind.ID == GreyHowler && !npc.IsDead);
        ann.Put(Howler()!.Place + new Vector2(3, 0));
        ann.Strike(Howler()!, "11001", 1, rate: .01f);
        Howler()!.Die(ann);
        // She still stands three units from where he was. A whole minute brings nobody back, while
        // ten seconds are enough once she has gone to (0, 0), so it is her place that holds him
        // off and not the time.
        Run(60);
        Assert.That(Howler(), Is.Null, "he would stand on top of her");
        ann.Put(new(0, 0));
        Run(10);
        Assert.That(Howler(), Is.Not.Null);
    }

    /// <summary>
    /// The two stand about two units apart, but the ground does not let one walk straight to the
    /// other. The blow must hit her all the same.
    /// </summary>
    [Test]
    public void ACornerBetweenTwoWhoStrikeAtEachOtherHidesNobody()
    {
        Play("Ann");
        Order("level 20");
        var ann = Find("Ann");
        var ground = ann.Room!.Ground;
        // Searches the ground from -40 to 39.75 on both axes in steps of a quarter. A fitting pair
        // can both be stood on and lies 1.4 apart on each axis, about 1.98 in a line, yet the way
        // from one to the other ends less than .6 from its start. First throws if the ground has
        // no such corner.
        var (here, there) = (from x in Enumerable.Range(-160, 320) from z in Enumerable.Range(-160, 320) let at = new Vector2(x, z) / 4 let beside = at + new Vector2(1.4f)
            where ground.CanStand(at) && ground.CanStand(beside) && Vector2.Distance(at, ground.Reach(at, beside)) < .6f select (at, beside)).First();
        var ram = Npc.Add(ann.Room, GreatRam, here);
        ann.Put(there);
        ann.Strike(ram, "11001", 1, rate: .01f);
        for (var i = 0; i < 200 && !ram.Threatens(there); i++)
        {
            // Both are put back at every step, since a fight that moves either of them would take
            // the corner out from between them.
            ann.Put(there);
            ram.Put(here);
            Run(.1f);
        }
        // Refilled once the blow is shown and before it lands, so the check below measures this
        // blow and not the scratches of the wait.
        ann.Object.Set("HP", ann.MaxHP);
        while (ram.IsThreatening)
            Run(.1f);
        Assert.That((float)ann.HP / ann.MaxHP, Is.LessThan(.8f));
    }

    /// <summary>
    /// The order of the calls to Lost is the test: each one uses up the next blow of the same
    /// fight. Staying costs .3 and then .54 of her health, 1.8 times as much. After two blows that
    /// she steps out of he is winded, and the next one costs .3 again.
    /// </summary>
    [Test]
    public void WhoStaysInShownBlowsFallsAndWhoStepsOutBeginsAnew()
    {
        Play("Ann");
        var ann = Find("Ann");
        // With so much health, small hits hardly count: the tolerance of .02 is 2,000 points here.
        ann.Object.Set("MaxHP", 100_000L);
        ann.Put(new(0, -20));
        var howler = Npc.Add(ann.Room!, GreyHowler, new(0, -18.5f));
        ann.Strike(howler, "11001", 1, rate: .01f);

        const float atHisFeet = 1.5f, outOfHisLeap = 5;
        Assert.That(Lost(), Is.EqualTo(.3f).Within(.02f));
        Assert.That(Lost(), Is.EqualTo(.54f).Within(.02f));
        Assert.That(Lost(stepsTo: atHisFeet), Is.LessThan(.02f), "he howls again");
        Assert.That(Lost(stepsTo: outOfHisLeap), Is.LessThan(.02f));
        Assert.That(howler.HasBuff("winded"), Is.True);
        Assert.That(Lost(), Is.EqualTo(.3f).Within(.02f));

        // Waits for a blow that covers her, lets it land, and returns the share of her health that
        // it took: 70,000 left of 100,000 gives .3. With stepsTo at zero she stays where she is,
        // otherwise she is put that far from him once the blow is shown.
        float Lost(float stepsTo = 0)
        {
            for (var i = 0; i < 200 && !howler.Threatens(ann.Place); i++)
                Run(.1f);
            // Without this check a blow that never came would look like one she had got away from,
            // as both leave her unhurt.
            Assert.That(howler.Threatens(ann.Place), Is.True);
            ann.Object.Set("HP", ann.MaxHP);
            if (stepsTo > 0)
                ann.Put(howler.Place - new Vector2(0, stepsTo));
            while (howler.IsThreatening)
                Run(.1f);
            return 1 - (float)ann.HP / ann.MaxHP;
        }
    }

    /// <summary>
    /// She keeps just ahead of him until he gives up; his health being full again is the sign that
    /// he has gone home.
    /// </summary>
    [Test]
    public void WhoeverLeadsABossAwayIsToldBeforeItGoesHome()
    {
        const int looksBack = 622122, goesHome = 622121;
        var client = Play("Ann");
        var ann = Find("Ann");
        ann.Object.Set("MaxHP", 100_000L);
        ann.Put(new(-30, -29));
        var howler = Npc.Add(ann.Room!, GreyHowler, ann.Place);
        ann.Strike(howler, "11001", 1, rate: .01f);
        // The first round runs whatever his health is, so that the loop cannot end before the
        // chase has begun.
        for (var i = 0; i < 200 && (i == 0 || howler.HP < howler.MaxHP); i++)
        {
            ann.Object.Set("HP", ann.MaxHP);
            // Four units further along x at each half second, so he is led on and on without
            // losing her at once.
            ann.Put(howler.Place + new Vector2(4, 0));
            Run(.5f);
        }
        // Other notices are filtered out. The two that are left must have come once each, the
        // warning first.
        Assert.That(Notices(client).Where(static notice => notice is looksBack or goesHome), Is.EqualTo([looksBack, goesHome]));
    }

    [Test]
    public void SmallBeastsLeaveWhoeverFightsABoss()
    {
        const int fox = 600001;
        Play("Ann");
        var ann = Find("Ann");
        ann.Object.Set("MaxHP", 100_000L);
        ann.Object.Set("HP", ann.MaxHP);
        ann.Put(new(0, -28));
        var small = Npc.Add(ann.Room!, fox, new(9, -28));
        ann.Strike(small, "11001", 1, rate: .01f);
        Run(4);
        // This must hold first: only a fox that has come close can show by its distance later that
        // it has left her.
        Assert.That(small.DistanceTo(ann), Is.LessThan(3), "it has come for her");

        // The boss starts four units from her. Five seconds later he must be nearer than that, and
        // the fox further away.
        var boss = Npc.Add(ann.Room!, GreyHowler, new(0, -24));
        ann.Strike(boss, "11001", 1, rate: .01f);
        Run(5);
        Assert.That((small.DistanceTo(ann) > 4, boss.DistanceTo(ann) < 4), Is.EqualTo((true, true)));
    }

    [Test]
    public void TheLullStaysUntilTheHowlerFallsOrGoesHome()
    {
        Play("Ann");
        var role = Find("Ann");
        role.Put(new(0, -20));

        var howler = Meet();
        Assert.That(role.HasBuff("lull"), Is.True);
        howler.Die(role);
        Assert.That(role.HasBuff("lull"), Is.False, "it goes with him");

        Meet();
        // This is 80 units from where she met him. He is alive this time, so the lull can only end
        // because he gives her up.
        role.Put(new(0, 60));
        Run(16);
        Assert.That(role.HasBuff("lull"), Is.False, "he went home");

        // Brings a new howler next to her and takes him down to a third of his health, which is
        // when the lull is expected. The check before that also shows that nothing is left of the
        // lull from an earlier meeting.
        Npc Meet()
        {
            var npc = Npc.Add(role.Room!, GreyHowler, role.Place + Vector2.UnitX);
            role.Strike(npc, "11001", 1, rate: .01f);
            Run(1);
            Assert.That(role.HasBuff("lull"), Is.False, "not before much of his health is gone");
            // Set by hand, as the weak strike would never get him there. The test does not pin the
            // exact mark: it lies somewhere between nearly full and a third.
            npc.Object.Set("HP", npc.MaxHP / 3);
            Run(1);
            return npc;
        }
    }

    [Test]
    public void ACalledNameHurtsThoseWhoStandTogetherAndBringsOwletsToWhoeverIsAlone()
    {
        Play("Ann");
        Play("Bob");
        var (ann, bob) = (Find("Ann"), Find("Bob"));
        ann.Object.Set("MaxHP", 100_000L);
        bob.Object.Set("MaxHP", 100_000L);
        var owl = Npc.Add(ann.Room!, Who, new(0, -20));
        // Counts the dead as well, so zero means that they are gone from the room and not merely
        // killed.
        int Owlets() => ann.Room!.Actors.OfType<Npc>().Count(static npc => npc.Kind.ID == Owlet);

        Call(ann);
        Run(3.2f);
        Assert.That(Owlets(), Is.EqualTo(3), "she is alone");
        owl.Die(ann);
        Assert.That(Owlets(), Is.Zero, "they go with her");

        owl = Npc.Add(ann.Room!, Who, new(0, -20));
        Call(ann, bob);
        Run(3.2f);
        Assert.That((ann.HP < ann.MaxHP * .8f, bob.HP < bob.MaxHP * .8f, Owlets()), Is.EqualTo((true, true, 0)));

        owl.Die(ann);
        owl = Npc.Add(ann.Room!, Who, new(0, -20));
        Call(ann, bob);
        // About nine units from Ann, who stays at (0, -18). They stood together when the name was
        // called, so the test shows that places count when it takes effect.
        bob.Put(new(9, -20));
        Run(3.2f);
        Assert.That((ann.HP > ann.MaxHP * .9f, bob.HP > bob.MaxHP * .9f), Is.EqualTo((true, true)), "he has stepped away");

        // Puts the given players on one spot two units from the owl and waits, four seconds at
        // most, until one of them is named. It uses whatever owl holds at that moment, so a new
        // owl must be assigned before the call. All leave it with full health.
        void Call(params Player[] foes)
        {
            Run(1); // the last ring has gone
            foreach (var player in foes)
            {
                player.Put(new(0, -18));
                player.Strike(owl, "11001", 1, rate: .01f);
            }
            for (var i = 0; i < 20 && !foes.Any(static player => player.HasBuff("named")); i++)
            {
                foreach (var player in foes)
                    player.Object.Set("HP", player.MaxHP);
                Run(.2f);
            }
            foreach (var player in foes)
                player.Object.Set("HP", player.MaxHP);
        }
    }

    [Test]
    public void WhatGetsUpBehindSomebodySparesWhoeverStepsTowardsTheLight()
    {
        Play("Ann");
        Play("Bob");
        var (ann, bob) = (Find("Ann"), Find("Bob"));
        var stag = Npc.Add(ann.Room!, Shadowless, new(0, -20));
        // Counted when the stag is already there, so a difference of two below means one newcomer
        // for each player.
        var before = ann.Room!.Actors.Count();
        foreach (var player in (Player[])[ann, bob])
        {
            player.Object.Set("MaxHP", 100_000L);
            player.Put(new(player == ann ? -3 : 3, -17));
            player.Strike(stag, "11001", 1, rate: .01f);
        }
        for (var i = 0; i < 30 && !stag.Threatens(ann.Place); i++)
            Run(.2f);
        Assert.That((stag.Threatens(ann.Place), stag.Threatens(bob.Place), ann.Room.Actors.Count() - before), Is.EqualTo((true, true, 2)));

        // The direction from Bob to the stag, one unit long: from (3, -17) to (0, -20) it is about
        // (-.71, -.71). That single step is enough to spare him, while Ann stays and is hurt.
        var light = Vector2.Normalize(stag.Place - bob.Place);
        bob.Put(bob.Place + light);
        ann.Object.Set("HP", ann.MaxHP);
        bob.Object.Set("HP", bob.MaxHP);
        Run(2.2f);
        Assert.That((ann.HP < ann.MaxHP * .8f, bob.HP > bob.MaxHP * .9f), Is.EqualTo((true, true)));
        Run(1.5f);
        Assert.That(ann.Room.Actors.Count(), Is.EqualTo(before), "they lie down again");
    }

    [Test]
    public void TheTideDrawsAllWhoAreNearAndBreaksWhereTheyAre()
    {
        Play("Ann");
        Play("Bob");
        Play("Cid");
        var (ann, bob, cid) = (Find("Ann"), Find("Bob"), Find("Cid"));
        var tide = Npc.Add(ann.Room!, Undertow, new(0, -24));
        var before = ann.Room!.Actors.Count();
        (Player, Vector2)[] places = [(ann, new(-3, -20)), (bob, new(3, -20)), (cid, new(0, -4))];
        foreach (var (player, place) in places)
        {
            player.Object.Set("MaxHP", 100_000L);
            player.Object.Set("HP", 100_000L);
            player.Put(place);
        }
        ann.Strike(tide, "11001", 1, rate: .01f);
        // Polled in tenths of a second because the pull is short: 1.2 seconds later her feet must
        // be free again.
        for (var i = 0; i < 60 && !ann.IsPushed; i++)
            Run(.1f);
        Assert.That((ann.IsPushed, ann.Object.Int("CantMove"), cid.IsPushed), Is.EqualTo((true, 1, false)), "it takes the feet of whoever is near");

        Run(1.2f);
        Assert.That((tide.Threatens(ann.Place), tide.Threatens(bob.Place), ann.Object.Int("CantMove")), Is.EqualTo((true, true, 0)), "both are in the eddy, and may run");
        ann.Object.Set("HP", ann.MaxHP);
        // Ten units straight away from the tide, after the eddy is shown and before it breaks. Ann
        // stays in it for comparison.
        bob.Put(bob.Place + Vector2.Normalize(bob.Place - tide.Place) * 10);
        Run(1.7f);
        Assert.That((ann.HP < ann.MaxHP * .8f, bob.HP > bob.MaxHP * .9f), Is.EqualTo((true, true)));
        Run(1.5f);
        Assert.That(ann.Room.Actors.Count(), Is.EqualTo(before), "the eddy has closed");
    }

    /// <summary>To where Grandfather Pike is fought.</summary>
    Player GoToShore(string name, int level)
    {
        var client = Play(name);
        var player = Find(name);
        // The level comes before the shore, because the pike takes his strength from those who are
        // there.
        _server.World.Console.Run($"level {level}", player);
        WorldBossShore.Of(_server.World).Let(player);
        Run();
        // The change of room needs the client's word that it is ready; the two seconds after it
        // let the fight settle.
        client.Requester.OnReady();
        Run(2);
        return player;
    }

    [Test]
    public void FireTakesNoMoreOfGrandfatherPikeThanOfAnotherBossAndCountsForWhoLitIt()
    {
        var ann = GoToShore("Ann", 14);
        var pike = ann.Room!.Actors.OfType<Npc>().Single(static npc => npc.IsBoss);
        // Nobody else may hurt him, or his loss would not be hers alone. ToArray takes the list
        // first, since Leave changes who is in the room.
        foreach (var other in ann.Room.Players.Where(player => player != ann).ToArray())
            ann.Room.Leave(other);
        // She may not have an entry yet, which counts as zero.
        var (health, counted) = (pike.HP, ann.Room.Run!.Damage.GetValueOrDefault(ann.Profile));
        pike.AddBuff("burning", by: ann);
        Run(1.1f);
        // A little over one second of fire must cost him something, but less than a fiftieth of
        // his full health.
        Assert.That(health - pike.HP, Is.GreaterThan(0).And.LessThan(pike.MaxHP / 50));
        Assert.That(ann.Room.Run.Damage.GetValueOrDefault(ann.Profile) - counted, Is.EqualTo(health - pike.HP));
    }

    [Test]
    public void AFallCostsMostOfWhatOneHasDoneToGrandfatherPikeAndNotAll()
    {
        var ann = GoToShore("Ann", 14);
        // This is the run's own table and not a copy: the test writes to it, and the fall changes
        // what is read from it below.
        var damage = ann.Room!.Run!.Damage;
        damage[ann.Profile] = 1000;
        ann.Die(ann);
        Assert.That(damage[ann.Profile], Is.InRange(1, 500));
    }

    /// <summary>
    /// Oskar stays in the ranking while Ann fights and drops out after she has left, even when
    /// damage of his is entered late. Ann's own entry stays although she is gone.
    /// </summary>
    [Test]
    public void HelpersWhoLeaveGrandfatherPikeLeaveHisRankingToo()
    {
        var ann = GoToShore("Ann", 14);
        var damage = ann.Room!.Run!.Damage;
        damage[ann.Profile] = 500;
        var oskar = ScriptedPlayer.Add(ann.Room, "Oskar", job: 5, sex: 1, level: 14);
        damage[oskar.Profile] = 1000;
        Run(1);
        Assert.That(damage, Contains.Key(oskar.Profile));
        WorldBossShore.Of(_server.World).Leave(ann);
        Run(1);
        damage[oskar.Profile] = 50; // his fire burns on
        Run(1);
        Assert.That(damage.Keys, Is.EqualTo([ann.Profile]));
    }

    [Test]
    public void GrandfatherPikePaysOnlyAFewTimesADay()
    {
        var ann = GoToShore("Ann", 14);
        // Holds the different amounts she owned after the rounds. A round without pay repeats the
        // last amount, so five rounds that end with p, 2p, 3p, 3p and 3p leave three entries.
        var paid = new HashSet<long>();
        for (var i = 0; i < 5; i++)
        {
            _server.World.Console.Run("pike", ann);
            Run(1);
            // The pike of the round before may still lie there dead, and Single would throw if it
            // counted him.
            var pike = ann.Room!.Actors.OfType<Npc>().Single(static npc => npc is { IsBoss: true, IsDead: false });
            // The fire gives her a part in the damage before he is made to die.
            pike.AddBuff("burning", by: ann);
            Run(1.1f);
            pike.Die(ann);
            Run(1);
            paid.Add(ann.Money(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD));
        }
        Assert.That(paid, Has.Count.EqualTo(3));
    }

    [Test]
    public void GrandfatherPikeIsAsStrongAsTheStrongestWhoIsThere()
    {
        var pike = GoToShore("Ann", 14).Room!.Actors.OfType<Npc>().Single(static npc => npc.IsBoss);
        // Half of his health is taken first, to show that growing stronger does not heal him: with
        // Ben there he has more than twice the maximum, but still at most half of it.
        pike.Object.Set("HP", pike.MaxHP / 2);
        var (level, most) = (pike.Level, pike.MaxHP);
        var ben = GoToShore("Ben", 30);
        Assert.That((level, pike.Level, pike.MaxHP > most * 2, pike.HP * 2 <= pike.MaxHP), Is.EqualTo((14, 30, true, true)));
        WorldBossShore.Of(_server.World).Leave(ben);
        Run(1);
        Assert.That((pike.Level, pike.MaxHP), Is.EqualTo((14, most)));
    }

    [Test]
    public void AFoeDiesOfTheFireThatSomebodyHasLitAndAPlayerDoesNot()
    {
        Play("Ann");
        var ann = Find("Ann");
        _server.World.Console.Run("spawn 633103", ann);
        var foe = ann.Room!.Actors.OfType<Npc>().Single(static npc => npc.Kind.ID == 633103);
        // Two points of health are few enough for the first second of fire to use up, so whoever
        // can die of it does.
        void Burn(Actor one, Actor by)
        {
            one.Object.Set("HP", 2L);
            one.AddBuff("burning", by);
            Run(1.1f);
        }
        Burn(ann, by: foe);
        Assert.That(ann.IsDead, Is.False);
        Burn(foe, by: ann);
        // The cast gives both tuples the same type, Actor, for the comparison.
        Assert.That((foe.IsDead, foe.Killer), Is.EqualTo((true, (Actor)ann)));
    }
}
