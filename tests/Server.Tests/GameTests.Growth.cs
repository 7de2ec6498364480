/*
 * Lets Ann feed artifacts, wear guards that run out and dress her companions, and checks what each
 * refusal and success leaves behind. Order gives her levels, goods and money, local helpers send
 * the client's message and call Run, and the state is written into one short text, so that a
 * single comparison shows every part that has changed. Artifacts is such a text for two tests. The
 * last test compares a larger one before and after a restart of the server.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // artifacts and guards
{
    const int Spoon = 31501;
    const string Crumb = "107431001", Button = "107431002", Moth = "231501", Hour = "231502";

    /// <summary>All that feeding could change.</summary>
    string Artifacts()
    {
        // Gives columns 1 to 4 of each row, joined by colons, then the crumbs and buttons that are
        // left. "1:2:10:631511 | 23 4" is one artifact of level 2 that has 10 towards the next,
        // with 23 crumbs and 4 buttons in the bag. Without an artifact the text starts at the
        // space before the line.
        var (ann, record) = (Find("Ann"), Find("Ann").Record("GodWeaponRec"));
        return string.Join(' ', Enumerable.Range(0, record.GetRowCount()).Select(row => record.GetRow(row)!).Select(static row => $"{row.GetInt32(1, 0)}:{row.GetInt32(2, 0)}:{row.GetInt64(3, 0)}:{row.GetString(4, "")}"))
            + $" | {ann.CountOf(Crumb)} {ann.CountOf(Button)}";
    }

    [Test]
    public void AnArtifactWakesGrowsAndSpitsOutWhatItDoesntEat()
    {
        var ann = Play("Ann");
        void Feed(C2SGodWeaponMsg how, params object?[] food)
        {
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GOD_WEAPON, [(int)how, Spoon, .. food]);
            Run();
        }
        Order($"give {Button} 9");
        Order($"give {Crumb} 30");
        Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE, Button);
        Assert.That((Artifacts(), Notices(ann)), Is.EqualTo((" | 30 9", new[] { 631501 })), "at level 1 nobody has artifacts");
        Order("level 18");
        Notices(ann);
        // Waking takes five buttons, one at a time, so 4 of the 9 are left.
        for (var i = 0; i < 5; i++)
            Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE, Button);
        Assert.That(Artifacts(), Is.EqualTo("1:1:0:631511 | 30 4"));
        Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE, Button);
        Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE, "107431003");
        Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_ONE_KEY_FORGE, Crumb, 0);
        Assert.That((Artifacts(), Notices(ann)), Is.EqualTo(("1:1:0:631511 | 30 4", new[] { 631502, 631503, 631503 })), "awake it wants other things; none; for nothing");
        // Offers 7 of the 30 crumbs at once. They lift it from level 1 to 2 with 10 over, and the
        // further three seconds must not use up any more.
        Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_ONE_KEY_FORGE, Crumb, 7);
        Run(3);
        Assert.That(Artifacts(), Is.EqualTo("1:2:10:631511 | 23 4"), "no more than it may");
        // At level 5 another crumb is refused, and it must stay in the bag: still 23.
        Order($"artifact {Spoon} 5");
        Feed(C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE, Crumb);
        Assert.That((Artifacts(), Notices(ann)), Is.EqualTo(("1:5:0:631511,631512 | 23 4", new[] { 5505 })));
    }

    [Test]
    public void OneGuardOfAKindFollowsForAsLongAsItIsPaid()
    {
        var ann = Play("Ann");
        Order("level 18");
        foreach (var guard in new[] { Moth, Moth, Hour })
            Order($"give {guard}");
        Run();
        var me = Find("Ann");
        // The ids are noted while all three guards are in the bag, because a worn one is no longer
        // found there. The first is a moth, which the renewals below count on.
        var ids = me.Bag.Items.Where(static item => item.Text("Config") is Moth or Hour).Select(static item => item.Text("UniqueID")).ToArray();
        void Ask(C2SGuardMsg what, params object?[] more)
        {
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GUARD, [(int)what, .. more]);
            Run();
        }
        // ExpAdd is the sum of what the worn guards add: 5000 for both, of which 2000 come from
        // the moth, as its return further down shows.
        string Worn() => $"{me.Object.Text("Guards")} {me.Object.Int("ExpAdd")}";
        Notices(ann);
        foreach (var id in ids)
            Ask(C2SGuardMsg.C2S_GUARD_PUT_ON, id);
        Assert.That((Worn(), Notices(ann)), Is.EqualTo(($"{Moth};{Hour} 5000", new[] { 5553 })), "a second moth stays in the bag");

        Order("guardtime -1");
        Run(3);
        Assert.That(Worn(), Is.EqualTo("0;0 0"));
        ann.TakeCustoms();
        // Asks which guards are out of date. The one that was never worn has run out too, so all
        // three ids are expected, in whatever order.
        Ask(C2SGuardMsg.C2S_GUARD_QUERY_OUTDATA);
        Assert.That(ann.TakeCustoms().Single(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_GUARD, ..])[2]!.ToString()!.Split(';'), Is.EquivalentTo(ids));
        Order("money 1 0");
        Order("money 3 -10"); // of 50
        Ask(C2SGuardMsg.C2S_GUARD_PUT_ON, ids[0]);
        // With 0 it costs gold, with 1 bound gold. Gold is at nothing, and the 40 bound ones are
        // enough for one renewal but not for two. The moth can then be worn again, while taking
        // off the other one fails.
        Ask(C2SGuardMsg.C2S_GUARD_RENEW, ids[0], 0);
        Ask(C2SGuardMsg.C2S_GUARD_RENEW, ids[0], 1);
        Ask(C2SGuardMsg.C2S_GUARD_RENEW, ids[0], 1);
        Ask(C2SGuardMsg.C2S_GUARD_PUT_ON, ids[0]);
        Ask(C2SGuardMsg.C2S_GUARD_GET_OFF, ids[1]);
        Assert.That((Worn(), Notices(ann)), Is.EqualTo(($"{Moth};0 2000", new[] { 631531, 631534, 631534, 631532 })), "late; no gold; no more bound gold; not worn");
    }

    [Test]
    public void AGuardWhoIsLateHelpsNoMoreEvenWhereItFindsNoRoom()
    {
        var ann = Play("Ann");
        Order("level 18");
        Order($"give {Moth}");
        Run();
        var me = Find("Ann");
        var id = me.Bag.Items.Single(static item => item.Text("Config") == Moth).Text("UniqueID");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GUARD, (int)C2SGuardMsg.C2S_GUARD_PUT_ON, id);
        Run();
        string Worn() => $"{me.Object.Text("Guards")} {me.Object.Int("GuardExpRate")} {me.Object.Int("ExpAdd")}";
        Assert.That(Worn(), Is.EqualTo($"{Moth};0 2000 2000"));
        // Filled only after the moth is worn, so that there is no slot to which it could return.
        // It then keeps its place but must add nothing.
        FillBags(me);
        Order("guardtime -1");
        Run(3);
        Assert.That(Worn(), Is.EqualTo($"{Moth};0 0 0"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GUARD, (int)C2SGuardMsg.C2S_GUARD_RENEW, id, 1);
        Run();
        Assert.That(Worn(), Is.EqualTo($"{Moth};0 2000 2000"), "it may stay for more");
        Order("guardtime -1");
        Run(3);
        // One free slot in the storage is enough: the late guard goes there by itself, though the
        // bag is still full.
        me.Storage.Remove(me.Storage.Items.First());
        Run(2);
        Assert.That(Worn(), Is.EqualTo("0;0 0 0"));
    }

    [Test]
    public void WhatGrowsBesideTheRoleIsThereAfterARestart()
    {
        const int coat = 30004, exchange = 30001, paper = 31804, trainedOf = 250;
        var ann = Play("Ann");
        void Ask(CustomHeader about, params object?[] args)
        {
            ann.Send(about, args);
            Run();
        }
        Ask(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, 2, exchange);
        Assert.That(Notices(ann), Is.EqualTo(new[] { 631701 }), "nobody would wear it");
        Order("level 25");
        foreach (var line in new[] { "give 230023 2", "give 231702 2", $"give {Moth}", $"artifact {Spoon} 3", $"training {trainedOf}", "companion 2 11", "companion 3 21", "reborn" })
            Order(line);
        Run();
        var me = Find("Ann");
        Ask(CustomHeader.CLIENT_CUSTOMMSG_GUARD, (int)C2SGuardMsg.C2S_GUARD_PUT_ON, me.Bag.Items.Single(static item => item.Text("Config") == Moth).Text("UniqueID"));
        Notices(ann);
        Ask(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_PUTON, coat);
        Ask(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, 2, exchange);
        Ask(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, 2, exchange);
        Ask(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_UNLOCK, paper);
        foreach (var look in new[] { coat, paper })
            Ask(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_PUTON, look);
        Assert.That(Notices(ann), Is.EqualTo(new[] { 611501, 611504 }), "no such coat yet; one is enough");

        // Finds Ann anew at each call, because the player from before the restart belongs to a
        // server that has stopped. Her attack is part of the text, so a bonus that is lost in
        // loading would show even where the levels are right.
        string All()
        {
            var role = Find("Ann").Object;
            var beside = new[] { ElementType.SERVANT_ELEMENT, ElementType.IMMORTAL_WEAPON_ELEMENT }.Select(type => Find("Ann").ElementOf(type)!)
                .Select(static element => $"{element.Int("Level")}:{element.Int("FightLevel")}:{element.Long("FightExp")}");
            return $"{string.Join(' ', beside)} | {role.Int("ServantAvatar")} {role.Int("ImmortalAvatar")} {role.Text("Guards")} {role.Int("Job")} | {Artifacts()} | {Find("Ann").CountOf("230023")} | {Find("Ann").Attack}";
        }
        var before = All();
        // Guards against comparing two empty states. Of the 250 trained, 150 are left over at
        // fight level 2, and one of the two 230023 is gone, since the second exchange was refused.
        Assert.That(before, Does.StartWith($"11:2:150 21:1:0 | {coat} {paper} {Moth};0 11 | 1:3:").And.Contain("| 1 |"));
        StopServer();
        StartServer();
        Play("Ann");
        Assert.That(All(), Is.EqualTo(before));
    }
}
