/*
 * Tests refining, which rolls new properties into the slots of a place where gear is worn.
 * PlayWithSand prepares Ann and her sword's place, Refine sends one request and runs the server,
 * and Refining writes the state that matters into one string. A refused request is recognised by
 * that string being the same before and after. The helpers look Ann up by name on the server, so
 * she has to be in the game when they are called. Order and Find are shared with the rune and run
 * tests of the same class.
 */
using static Vela.Client.MessageDefine.C2S_Baptise_SubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // refining
{
    const int Sand = 215011, SkippingStone = 215012, WishingStone = 215013, SwordPlace = 1, CoatPlace = 2;

    /// <summary>Ann wears a sword whose place has three open slots.</summary>
    TestClient PlayWithSand(int sand)
    {
        var ann = Play("Ann");
        Order("level 11");
        Order($"give {Sand} {sand}");
        Run();
        // Slot 1 is open from the start, so opening 2 and 3 makes three. The level and the sand
        // have to be given first, and the messages this causes are dropped so that later checks
        // see their own.
        Refine(ann, C2S_BAPTISE_SUBMSG_OPEN_PROP, SwordPlace, 2);
        Refine(ann, C2S_BAPTISE_SUBMSG_OPEN_PROP, SwordPlace, 3);
        ann.TakeCustoms();
        return ann;
    }

    void Refine(TestClient ann, MessageDefine.C2S_Baptise_SubMsg what, params int[] values)
    {
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_BAPTISE, [(int)what, .. values.Select(static value => (object)value)]);
        Run();
    }

    /// <summary>
    /// Reads column 1 of the first row, so it is the sword's text as long as no other place has a
    /// row before it.
    /// </summary>
    string RefinedText() => Find("Ann").Record(DataViewRecordNameDefine.BaptiseRec).GetRow(0)!.GetString(1, "");
    string[] Refined() => [.. UtilsItem.ReadRefined(RefinedText()).Select(static slot => $"{slot.Close} {slot.Lock} {slot.Name} {slot.Value} {slot.Color}")];

    /// <summary>All that a request could change.</summary>
    string Refining()
    {
        // The middle part holds the free rolls used, the sand left, the bound gold and the gold,
        // in that order. Sand is summed over the bag, so it may lie in several stacks. The
        // fighting power comes last.
        var ann = Find("Ann");
        return $"{RefinedText()} | {ann.Object.Int("UsedBaptiseFreeNum")} {ann.Bag.Items.Where(static item => item.Text("Config") == Sand.ToString()).Sum(static item => item.Int("Amount"))} "
            + $"{ann.Money(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD)} {ann.Money(MoneyRecordData.CapitalType.CAPITAL_GOLD)} | {ann.Object.Int("BattleAbility")}";
    }

    [Test]
    public void RefiningKeepsWhatIsLockedAndEndsWithTheSand()
    {
        // Seven rolls are asked for, one here and six in the loop. The first three are free and
        // the next two cost three sand each with two slots locked, which leaves 7 - 6 = 1, too
        // little for the remaining two.
        var ann = PlayWithSand(7);
        var power = Find("Ann").Object.Int("BattleAbility");
        Refine(ann, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Normal, SwordPlace);
        Assert.That(Find("Ann").Object.Int("BattleAbility"), Is.GreaterThan(power));
        Refine(ann, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, 1, 1);
        Refine(ann, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, 3, 1);
        // Taken after locking, because the lock is part of each slot's text. Indexes 0 and 2 are
        // the locked slots and 3 is a closed one, so index 1 alone may change.
        var (first, seen) = (Refined(), new HashSet<string>());
        for (var i = 0; i < 6; i++)
        {
            Refine(ann, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Normal, SwordPlace);
            var now = Refined();
            Assert.That((now[0], now[2], now[3]), Is.EqualTo((first[0], first[2], first[3])));
            // The third word of a slot's text is its property's name; no two open slots may have
            // the same, even though two of them are locked.
            Assert.That(now.Take(3).Select(static slot => slot.Split(' ')[2]), Is.Unique);
            seen.Add(now[1]);
        }
        Assert.That(seen, Has.Count.GreaterThan(1));
        Assert.That(Refining(), Does.Contain(" | 3 1 10 0 | "), "three for nothing, then two for three of the sand each, and the last refused");

        // The same string before and after a restart shows that slots, locks, used free rolls,
        // sand, gold and power are all stored.
        var before = Refining();
        ann.Dispose();
        StopServer();
        StartServer();
        Play("Ann");
        Assert.That(Refining(), Is.EqualTo(before));
        Clock.Step(24 * 3600);
        ann = Play("Ann");
        Assert.That(Find("Ann").Object.Int("UsedBaptiseFreeNum"), Is.Zero, "a new day");
    }

    // The sword's place has three open slots, the first two locked. No roll is free any more, and there is sand for one, but too little gold.
    [TestCase(615301, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Normal, CoatPlace, Description = "a place without gear")]
    [TestCase(615303, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Gold, SwordPlace)]
    [TestCase(615302, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Item1, SwordPlace)]
    [TestCase(0, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.None, SwordPlace)]
    [TestCase(0, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Max, SwordPlace)]
    [TestCase(0, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Normal, 0)]
    [TestCase(0, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Normal, 99)]
    [TestCase(615304, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, 3, 1, Description = "the last that is free")]
    [TestCase(0, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, 4, 1, Description = "a closed slot")]
    [TestCase(0, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, -1, 1)]
    [TestCase(615303, C2S_BAPTISE_SUBMSG_OPEN_PROP, SwordPlace, 4)]
    [TestCase(0, C2S_BAPTISE_SUBMSG_OPEN_PROP, SwordPlace, 1, Description = "it is open")]
    [TestCase(0, 7, SwordPlace, 1)]
    public void WhatCantBeRefinedChangesNothing(int notice, MessageDefine.C2S_Baptise_SubMsg what, params int[] values)
    {
        // The three rolls are free, so the three sand remain: the price of one roll with two
        // locks. The locks come after the rolls and leave slot 3 as the last one free, which is
        // why locking it is refused.
        var ann = PlayWithSand(3);
        for (var i = 0; i < 3; i++)
            Refine(ann, C2S_BAPTISE_SUBMSG_EXCUTE, (int)EquipBaptiseType.Normal, SwordPlace);
        Refine(ann, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, 1, 1);
        Refine(ann, C2S_BAPTISE_SUBMSG_SET_LOCK_STATE, SwordPlace, 2, 1);
        ann.TakeCustoms();
        var before = Refining();
        Refine(ann, what, values);
        Assert.That(Refining(), Is.EqualTo(before));
        // A notice of 0 means that the refusal is silent. Otherwise exactly one system message
        // with that number has to come, so a second one fails the case too.
        Assert.That(ann.TakeCustoms().Where(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, ..]).Select(static custom => custom[1]), Is.EqualTo(notice == 0 ? [] : new object[] { notice }));
    }

    [Test]
    public void AFinerStoneRefinesBetter()
    {
        var ann = PlayWithSand(99);
        Order($"give {SkippingStone} 30");
        Order($"give {WishingStone} 30");
        // Twenty rolls with nothing locked, gathering the colours of the filled slots after each.
        // With three open slots that is up to sixty values, enough to compare averages.
        int[] Colors(EquipBaptiseType way) => [.. Enumerable.Range(0, 20).SelectMany(_ =>
        {
            Refine(ann, C2S_BAPTISE_SUBMSG_EXCUTE, (int)way, SwordPlace);
            return UtilsItem.ReadRefined(RefinedText()).Where(static slot => slot.IsFilled).Select(static slot => slot.Color);
        })];
        // The ways run from left to right, so the plain rolls use up the free ones first. Twenty
        // rolls then take twenty of the thirty wishing stones, hence the 10 below.
        var (plain, stone, wish) = (Colors(EquipBaptiseType.Normal), Colors(EquipBaptiseType.Item1), Colors(EquipBaptiseType.Item2));
        Assert.That((plain.Average() < stone.Average(), stone.Average() < wish.Average(), wish.Max() <= 6, plain.Min()), Is.EqualTo((true, true, true, 1)));
        Assert.That(Find("Ann").Bag.Items.Where(static item => item.Text("Config") == WishingStone.ToString()).Sum(static item => item.Int("Amount")), Is.EqualTo(10));
    }
}
