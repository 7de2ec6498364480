/*
 * Tests the beasts, the gear they wear and what they add to the role's power. PutOn gives pieces
 * and dresses a beast through AskBeast, which sends a request and lets the world run. Beasts
 * writes the state that requests can change into one string, so a refused request or a restart is
 * checked by comparing two strings. A beast can fight only in its full gear, which is why the
 * tests dress it before they send it out.
 */
using static Vela.Client.MessageDefine.C2SBeastSubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // beasts and their gear
{
    /// <summary>
    /// Loose pieces lie in container 22 and worn ones in 23, so putting on and taking off moves a
    /// piece between the two.
    /// </summary>
    const int Howler = 1, Stonehorn = 2, BeastBag = 22, BeastGear = 23;
    const int Whistle = 219403;
    /// <summary>
    /// The order is that of the places in the gear container: Howler's five pieces take 1 to 5 and
    /// Stonehorn's take 6 to 10.
    /// </summary>
    static readonly int[] BrambleGear = [219421, 219422, 219423, 219424, 219425], DuskGear = [219431, 219432, 219433, 219434, 219435];

    void AskBeast(TestClient ann, MessageDefine.C2SBeastSubMsg what, params object[] values)
    {
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_BEAST, [(int)what, .. values]);
        Run();
    }

    /// <summary>
    /// Throws when the container holds no such piece, so a failed preparation shows here and not in
    /// a later comparison.
    /// </summary>
    string UidIn(int container, int item) => Find("Ann").GetContainer(container).Items.First(thing => thing.Text("Config") == $"{item}").Text("UniqueID");

    void PutOn(TestClient ann, int beast, params int[] pieces)
    {
        foreach (var piece in pieces)
        {
            // Each piece must be in the bag before its id can be read, so giving and putting on
            // alternate.
            Order($"give {piece}");
            AskBeast(ann, C2S_BEAST_PUT_ON, beast, UidIn(BeastBag, piece));
        }
    }

    /// <summary>All that a request of beasts could change.</summary>
    string Beasts()
    {
        // Lists place and config of bag and gear, then the beasts that are out, then ExpendNum and
        // the power. A single moved piece makes the string differ.
        var ann = Find("Ann");
        string List(int id) => string.Join(' ', ann.GetContainer(id).Items.Select(static thing => $"{Container.SlotOf(thing)}:{thing.Text("Config")}"));
        var fighting = ann.Record("beast_fight_rec");
        return $"{List(BeastBag)} | {List(BeastGear)} | {string.Join(' ', Enumerable.Range(0, fighting.GetRowCount()).Select(row => fighting.GetRow(row)!.GetInt32(0, 0)))} | {ann.Object.Int("ExpendNum")} {ann.Object.Int("BattleAbility")}";
    }

    [Test]
    public void WhatCantBeDoneWithBeastsChangesNothing()
    {
        var ann = Play("Ann");
        Order("level 10");
        PutOn(ann, Howler, BrambleGear);
        PutOn(ann, Stonehorn, DuskGear);
        AskBeast(ann, C2S_BEAST_FIGHT, Howler);
        Order($"give {BrambleGear[0]}");
        // Two whistles are one short of the price of a second place, so the request for it is
        // refused below with 150015.
        Order($"give {Whistle} 2");
        Run();
        var (before, horn) = (Beasts(), UidIn(BeastBag, BrambleGear[0]));
        // Makes sure of the start: ten pieces worn, beast 1 out and no place bought. Otherwise the
        // refusals could have other reasons.
        Assert.That(before, Does.Contain("| 1:219421 2:219422 3:219423 4:219424 5:219425 6:219431 7:219432 8:219433 9:219434 10:219435 | 1 | 0 "));
        // A number of 0 means that no notice is demanded, and then only the unchanged state is
        // checked.
        foreach (var (notice, what, values) in ((int, MessageDefine.C2SBeastSubMsg, object[])[])
                 [
                     (619401, C2S_BEAST_PUT_ON, [Stonehorn, horn]), // too plain
                     (619403, C2S_BEAST_PUT_ON, [Howler, "gone"]),
                     (0, C2S_BEAST_PUT_ON, [9, horn]), // there is no such beast
                     (0, C2S_BEAST_PUT_ON, [-1, horn]),
                     (619403, C2S_BEAST_TAKE_OFF, [horn]), // nobody wears it
                     (619403, C2S_BEAST_ONEKEY_TAKE_OFF, [9]),
                     (150016, C2S_BEAST_FIGHT, [Stonehorn]),
                     (0, C2S_BEAST_FIGHT, [Howler]), // it is out
                     (0, C2S_BEAST_FIGHT, [9]),
                     (0, C2S_BEAST_RECALL, [Stonehorn]),
                     (150015, C2S_BEAST_EXPEND_FIGHT_NUM, []),
                 ])
        {
            ann.TakeCustoms();
            AskBeast(ann, what, values);
            Assert.That(Beasts(), Is.EqualTo(before), $"{what} {string.Join(' ', values)}");
            Assert.That(notice == 0 || ann.TakeCustoms().Any(custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, int told, ..] && told == notice), $"{what} {notice}");
        }
        // The same kind of mistake by the common request for moving items, which must keep the
        // rule for places too.
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, BeastBag, 1, BeastGear, 2);
        Run();
        Assert.That(Beasts(), Is.EqualTo(before), "a horn is no tooth, whichever way it comes");
    }

    [Test]
    public void WhatAPieceUsedUpIsInIt()
    {
        var ann = Play("Ann");
        Order("level 10");
        PutOn(ann, Howler, BrambleGear);
        foreach (var thing in (int[])[219402, 219402, BrambleGear[1]]) // 150, 150 and 20, for 10, 10 and 2 gold
            Order($"give {thing}");
        Run();
        string Horn() => Find("Ann").GetContainer(BeastGear)[1] is { } horn ? $"{horn.Int("Level")} {horn.Long("CurExp")} {horn.Long("TotalExp")}" : "";
        // All ids are kept in the order of the bag, so food[0] and food[1] are the pieces of 150
        // and food[2] is the one of 20.
        object[] food = [.. Find("Ann").GetContainer(BeastBag).Items.Select(static thing => thing.Text("UniqueID"))];
        var target = UidIn(BeastGear, BrambleGear[0]);

        AskBeast(ann, C2S_BEAST_STRENGTHEN, 1, target, food[0]); // without gold
        // Three requests that must use up nothing: no food at all, one unknown id beside a good
        // one, and a target that lies in the bag and isn't worn.
        AskBeast(ann, C2S_BEAST_STRENGTHEN, 0, target);
        AskBeast(ann, C2S_BEAST_STRENGTHEN, 0, target, food[0], "gone");
        AskBeast(ann, C2S_BEAST_STRENGTHEN, 0, food[0], food[1]);
        Assert.That((Horn(), Find("Ann").GetContainer(BeastBag).Items.Count()), Is.EqualTo(("0 0 0", 3)));

        AskBeast(ann, C2S_BEAST_STRENGTHEN, 0, target, food[0], food[0]);
        // The 150 pay 40 and 80 for two levels and leave 30. The id that was named twice counts
        // once.
        Assert.That(Horn(), Is.EqualTo("2 30 150"), "40 and 80 for two levels; nothing counts twice");
        Order("money 1 12");
        AskBeast(ann, C2S_BEAST_STRENGTHEN, 1, target, food[1], food[2]);
        // With gold the food counts double: 150 and 20 make 340, and with the earlier 150 that is
        // 490. Four levels cost 40, 80, 120 and 160, which leaves 90, and the 12 gold are spent.
        Assert.That((Horn(), Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_GOLD)), Is.EqualTo(("4 90 490", 0)));

        // Another piece takes over all that was put into it.
        AskBeast(ann, C2S_BEAST_TAKE_OFF, target);
        AskBeast(ann, C2S_BEAST_STRENGTHEN, 0, UidIn(BeastGear, BrambleGear[1]), UidIn(BeastBag, BrambleGear[0]));
        // The horn passes on the 490 it had taken in and its own 20, which makes 510.
        Assert.That(Find("Ann").GetContainer(BeastGear)[2]!.Long("TotalExp"), Is.EqualTo(510));
    }

    [Test]
    public void ABeastMakesTheRoleStrongerAsLongAsItIsWhole()
    {
        int Power() => Find("Ann").Object.Int("BattleAbility");
        var ann = Play("Ann");
        Order("level 10");
        Run();
        // The power without any beast, to which it must return at the end.
        var alone = Power();
        PutOn(ann, Howler, BrambleGear);
        PutOn(ann, Stonehorn, DuskGear);
        Assert.That(Power(), Is.EqualTo(alone), "they only wait");
        AskBeast(ann, C2S_BEAST_FIGHT, Howler);
        var withOne = Power();
        Order($"give {Whistle} 3");
        // Spends the three whistles on a second place. Without it Stonehorn couldn't go out beside
        // Howler.
        AskBeast(ann, C2S_BEAST_EXPEND_FIGHT_NUM);
        AskBeast(ann, C2S_BEAST_FIGHT, Stonehorn);
        Assert.That((alone < withOne, withOne < Power()), Is.EqualTo((true, true)));
        Assert.That(Find("Ann").Take($"{Whistle}", 1), Is.False, "they were paid");

        // Taken with both beasts out, so the restart must bring back the gear, the fighters, the
        // bought place and the power.
        var both = Beasts();
        ann.Dispose();
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That(Beasts(), Is.EqualTo(both));

        // One missing piece is enough to send Stonehorn home, so the power falls to that with
        // Howler alone.
        AskBeast(ann, C2S_BEAST_TAKE_OFF, UidIn(BeastGear, DuskGear[2]));
        Assert.That(Power(), Is.EqualTo(withOne), "it went home");
        AskBeast(ann, C2S_BEAST_ONEKEY_TAKE_OFF, Howler);
        Assert.That(Power(), Is.EqualTo(alone));
    }
}
