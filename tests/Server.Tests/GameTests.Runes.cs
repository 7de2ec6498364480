/*
 * Tests runes: wearing them, raising their level, joining two into a better one and taking them
 * apart. PlayWithRunes fills Ann's rune bag, Wear moves a rune from the bag to a worn place, and
 * other requests go out as rune messages with a kind and numbers. Runes then writes bag, worn
 * places and both rune currencies into one string, which is compared whole. Slots are counted from
 * 1 and filled in the order of giving, so the numbers in the tests depend on that order.
 */
using static Vela.Client.MessageDefine.C2SRuneSubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // runes
{
    const int RuneBag = 14, WornRunes = 15;
    const int FaintEmber = 215112, ClearEmber = 215113, ClearOwl = 215143, BrightOwl = 215144, BrightMoth = 215154;

    TestClient PlayWithRunes(params int[] runes)
    {
        var ann = Play("Ann");
        Order("level 10");
        foreach (var rune in runes)
            Order($"give {rune}");
        // These set the two currencies that end the string of Runes: the first pays for levels,
        // the second for joining.
        Order("money 8 1000");
        Order("money 9 1000");
        Run();
        ann.TakeCustoms();
        return ann;
    }

    /// <summary>
    /// The console acts for Ann, whoever else is playing, so she must be in the game already.
    /// </summary>
    void Order(string line) => _server.World.Console.Run(line, Find("Ann"));

    void Wear(TestClient ann, int slot, int place)
    {
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, RuneBag, slot, WornRunes, place);
        Run();
    }

    /// <summary>All that a rune request could change.</summary>
    string Runes()
    {
        var ann = Find("Ann");
        // A rune is written as slot:config-level, such as "2:215112-6" for a faint ember of level
        // 6 in slot 2. An empty container gives an empty string.
        string List(int id) => string.Join(' ', ann.GetContainer(id).Items.Select(static rune => $"{Container.SlotOf(rune)}:{rune.Text("Config")}-{rune.Int("Level")}"));
        return $"{List(RuneBag)} | {List(WornRunes)} | {ann.Money(MoneyRecordData.CapitalType.CAPITAL_RUNE)} {ann.Money(MoneyRecordData.CapitalType.CAPITAL_RUNE_CREAM)}";
    }

    // In the bag: three embers, two owls, a moth. Worn: an owl.
    [TestCase(615101, C2S_RUNE_SUB_MSG_LEVEL_UP, 2, Description = "an empty place")]
    [TestCase(100064, C2S_RUNE_SUB_MSG_DECOMPOSE, 0, Description = "none")]
    [TestCase(100064, C2S_RUNE_SUB_MSG_DECOMPOSE, -1, 1)]
    [TestCase(615101, C2S_RUNE_SUB_MSG_DECOMPOSE, 2, 1, 1, Description = "one given twice")]
    [TestCase(615101, C2S_RUNE_SUB_MSG_DECOMPOSE, 2, 1, 50, Description = "one that isn't there")]
    [TestCase(615101, C2S_RUNE_SUB_MSG_DECOMPOSE, 3, 1, 2, Description = "fewer than said")]
    [TestCase(615101, C2S_RUNE_SUB_MSG_COMPOSE, ClearEmber, 1, 1)]
    [TestCase(615101, C2S_RUNE_SUB_MSG_COMPOSE, ClearEmber, 1, 50)]
    [TestCase(180004, C2S_RUNE_SUB_MSG_COMPOSE, ClearEmber, 1, 4, Description = "another rune")]
    [TestCase(180004, C2S_RUNE_SUB_MSG_COMPOSE, 7, 1, 2, Description = "no recipe")]
    [TestCase(615105, C2S_RUNE_SUB_MSG_COMPOSE, BrightOwl, 4, 5, Description = "above the floor")]
    public void WhatCantBeDoneWithRunesChangesNothing(int notice, MessageDefine.C2SRuneSubMsg what, params int[] values)
    {
        // The bag starts as owl 1, embers 2 and 3, clear owls 4 and 5, moth 6. Wearing the owl
        // empties slot 1, and the next ember fills it. Taking apart wants a count and then the
        // slots; joining wants the result and then two slots, so ClearEmber with 1 and 4 mixes an
        // ember and an owl.
        var ann = PlayWithRunes(BrightOwl, FaintEmber, FaintEmber, ClearOwl, ClearOwl, BrightMoth);
        Wear(ann, 1, 1);
        Order($"give {FaintEmber}"); // into the place that the owl has left
        var before = Runes();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_RUNE, [(int)what, .. values.Select(static value => (object)value)]);
        Run();
        Assert.That(Runes(), Is.EqualTo(before));
        Assert.That(ann.TakeCustoms().Any(custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, int told, ..] && told == notice));
    }

    [Test]
    public void APlaceTakesOnlyWhatFitsBesideTheOthers()
    {
        var ann = PlayWithRunes(BrightOwl, BrightMoth, ClearOwl, 215101, FaintEmber);
        Wear(ann, 1, 1);
        var before = Runes();
        // Place 2 is open, as the ember at the end shows, so the first three are refused for what
        // they are. Slot 50 is empty, and the places 0, -1 and 99 don't exist.
        foreach (var (slot, place) in ((int, int)[])[(2, 2), (3, 2), (4, 2), (5, 3), (5, 0), (5, -1), (5, 99), (50, 2)])
            Wear(ann, slot, place);
        Assert.That(Runes(), Is.EqualTo(before), "a moth, another owl, a slate, a locked place, places that there aren't, nothing");
        Assert.That(ann.TakeCustoms().Count(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, 180001 or 615104, ..]), Is.GreaterThanOrEqualTo(3));
        // The moth that was refused beside the owl may replace it: what counts is the runes that
        // would stay. The owl goes back to slot 2, where the moth came from.
        Wear(ann, 2, 1);
        Wear(ann, 5, 2);
        Assert.That(Runes(), Does.Contain($"| 1:{BrightMoth}-1 2:{FaintEmber}-1 |").And.Contain($"2:{BrightOwl}-1"), "the moth takes the owl's place");
    }

    [Test]
    public void WhatWasPutIntoRunesStays()
    {
        var ann = PlayWithRunes(FaintEmber, FaintEmber, FaintEmber);
        void Ask(MessageDefine.C2SRuneSubMsg what, params object[] values)
        {
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_RUNE, [(int)what, .. values]);
            Run();
        }
        Wear(ann, 1, 1);
        for (var i = 0; i < 5; i++)
            Ask(C2S_RUNE_SUB_MSG_LEVEL_UP, 1); // 20 + 30 + 45 + 60 + 80
        // Wearing onto a taken place swaps the two, so the raised ember lands in slot 2 and the
        // plain one is worn. The five levels cost 235, which leaves 765 of 1000.
        Wear(ann, 2, 1);
        Assert.That(Runes(), Is.EqualTo($"2:{FaintEmber}-6 3:{FaintEmber}-1 | 1:{FaintEmber}-1 | 765 1000"));
        // Settles the next two tries: the first fails and the second succeeds. Both cost 60, but
        // the failure takes the second rune and leaves the first untouched.
        Order("luck 0,1");
        Ask(C2S_RUNE_SUB_MSG_COMPOSE, ClearEmber, 2, 3);
        Assert.That(Runes(), Is.EqualTo($"2:{FaintEmber}-6 | 1:{FaintEmber}-1 | 765 940"), "it failed: the first is left");
        Order($"give {FaintEmber}");
        // The new ember has filled slot 1, the first empty one. What was put into the old rune
        // counts for the new one, which therefore starts at level 4 and not at 1.
        Ask(C2S_RUNE_SUB_MSG_COMPOSE, ClearEmber, 2, 1);
        Assert.That(Runes(), Is.EqualTo($"2:{ClearEmber}-4 | 1:{FaintEmber}-1 | 765 880"), "250 and 15 are enough for the fourth level, which takes 215");

        ann.Dispose();
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That(Runes(), Is.EqualTo($"2:{ClearEmber}-4 | 1:{FaintEmber}-1 | 765 880"));
        // One rune, the one in slot 2. The bag's part is then empty, so the string begins with the
        // separator.
        Ask(C2S_RUNE_SUB_MSG_DECOMPOSE, 1, 2);
        Assert.That(Runes(), Does.StartWith($" | 1:{FaintEmber}-1 | "));
        Assert.That(Find("Ann").GetContainer(WornRunes).View.Int("Capacity"), Is.EqualTo(2));
    }
}
