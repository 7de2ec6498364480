/*
 * Tests the queue for the battle of the flags, the battle itself and the matches of players.
 * Fighter makes a client of sufficient level, Waits puts it into the queue and returns the notice
 * it got, and after the server's question a confirm message followed by OnReady brings it into the
 * field. Console lines shorten the way by asking at once, opening the doors or deciding the
 * battle. Body finds the player of a client at each call, because one who loses the line and logs
 * in again may be another object.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // battles of players
{
    /// <summary>
    /// Field is the room kind in which those who confirmed must find themselves. Flags is the kind
    /// of battle they apply for.
    /// </summary>
    const int Flags = (int)BattleApplyType.BATTLE_APPLY_TYPE_GENIE, Field = 901;

    void Line(TestClient client, string line) => _server.World.Console.Run(line, Body(client));
    /// <summary>
    /// Single throws unless exactly one player bears the name, so a client that is logged out has
    /// no body to ask for.
    /// </summary>
    Player Body(TestClient client) => _server.World.Players.Single(player => player.Name == client.Me.Text("Name"));

    /// <summary>
    /// The default of 16 is the lowest level that may wait, since 15 is told that it isn't open
    /// yet. Messages from the login are dropped.
    /// </summary>
    TestClient Fighter(string name, int level = 16)
    {
        var client = Play(name);
        Line(client, $"level {level}");
        client.TakeCustoms();
        return client;
    }

    /// <summary>
    /// Older messages are taken away first, so the number returned belongs to this request. It is 0
    /// when no notice came.
    /// </summary>
    int Asks(TestClient client, int command, params object[] rest)
    {
        client.TakeCustoms();
        client.Send((CustomHeader)command, rest);
        Run();
        return Notices(client).FirstOrDefault();
    }

    int Waits(TestClient client) => Asks(client, (int)CustomHeader.CLIENT_CUSTOMMSG_BATTLE_APPLY, 0, Flags);

    [Test]
    public void WhoeverCantWaitForABattleIsToldWhy()
    {
        const int notOpen = 627105, waits = 627101, inTeam = 131001, notFromHere = 627102;
        Assert.That(Waits(Fighter("Young", level: 15)), Is.EqualTo(notOpen));
        var ann = Fighter("Ann");
        // The tuple is evaluated from left to right, so the first request is accepted and the
        // second finds her waiting already.
        Assert.That((Waits(ann), Waits(ann)), Is.EqualTo((0, waits)));
        // The 1 in place of the 0 that Waits sends takes the request back, so that the next
        // refusal can have its own reason.
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_BATTLE_APPLY, 1, Flags);
        Run();
        var team = new Team(Body(ann), 0);
        Assert.That(Waits(ann), Is.EqualTo(inTeam));
        // The team must end first, or it would still be the reason when she asks from another
        // scene.
        team.End();
        _server.World.Open(12, [Body(ann)]).Enter(Body(ann));
        ann.Requester.OnReady();
        Run();
        Assert.That(Waits(ann), Is.EqualTo(notFromHere));
    }

    [Test]
    public void WhoeverDoesNotGoToHisMatchGetsNoOther()
    {
        const int match = 904;
        var (ann, ben) = (Fighter("Ann", 40), Fighter("Ben", 40));
        // Both apply twice and never go to the match. The second time must not open another, so
        // one run is left for Ann.
        for (var times = 2; times > 0; times--)
        {
            foreach (var client in new[] { ann, ben })
                client.Send(CustomHeader.CLIENT_CUSTOMMSG_CROSS_BATTLE_PVP, (int)C2S_PVP_SubMsg.C2S_PVP_SUBMSG_REQUEST_APPLY, match);
            Run(1);
        }
        Assert.That(_server.World.RunsFor(Body(ann)).Count(), Is.EqualTo(1));
    }

    [Test]
    public void WhoeverFallsGoesOnWaitingAndWhoeverIsKeptHearsThatItIsOver()
    {
        const int withoutYou = 150022;
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        Waits(ann);
        Waits(ben);
        // Ann is dead but stays in the queue, while Ben drops out because he joins a team, and he
        // is told so.
        Body(ann).Die(Body(ann));
        var team = new Team(Body(ben), 0);
        Run(1);
        Assert.That((_server.World.FlagQueue.Has(Body(ann)), _server.World.FlagQueue.Has(Body(ben)), Notices(ben).Contains(withoutYou)), Is.EqualTo((true, false, true)));
        Line(ann, "flags ask");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 5, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);
        Run(1);
        // Confirming doesn't move her while she is dead. Only after the revive below does she
        // reach the field.
        Assert.That(Body(ann).Room!.Kind.ID, Is.EqualTo(11));
        Line(ann, "revive");
        Run(1);
        ann.Requester.OnReady();
        Run(1);
        Assert.That(Body(ann).Room!.Kind.ID, Is.EqualTo(Field));
        team.End();
    }

    [Test]
    public void WhoeverTravelsAllTheTimeKeepsNobodyFromTheBattle()
    {
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        Waits(ann);
        Waits(ben);
        Line(ann, "flags ask");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 5, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);
        // Ben never answers the question and is on the way for four of every five seconds. Six
        // journeys take 30 seconds, and Ann must be in the field by then.
        for (var journey = 0; journey < 6; journey++)
        {
            Line(ben, $"scene {(journey % 2 == 0 ? 12 : 11)}");
            Run(4);
            ben.Requester.OnReady();
            Run(1);
        }
        Assert.That(Body(ann).Room!.Kind.ID, Is.EqualTo(Field));
    }

    /// <summary>In the battle of the flags, with the doors open.</summary>
    TestClient FighterAtFlags()
    {
        var ann = Fighter("Ann");
        Waits(ann);
        Line(ann, "flags ask");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 5, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);
        Run(.5f);
        ann.Requester.OnReady();
        Run(1);
        Line(ann, "doors");
        return ann;
    }

    [Test]
    public void ThoseWhoFightStandBesideEachOther()
    {
        const float body = 1.5f;
        var ann = FighterAtFlags();
        var (inside, seen) = (0, 0);
        for (var second = 0; second < 200; second++)
        {
            Run(1);
            // Counts only fighters without a client who are alive, standing still and fighting.
            // Those who walk may pass through each other.
            var there = Body(ann).Room!.Players.Where(static player => !player.IsDead && !player.HasClient && !player.IsMoving && player.Object.Int("FightState") == 1).ToArray();
            seen += there.Length;
            inside += there.Count(one => there.Any(other => other != one && other.DistanceTo(one) < body));
        }
        // Without enough sightings the next check would pass on an empty field.
        Assert.That(seen, Is.GreaterThan(200));
        // Fewer than one in forty may stand too close. With 400 sightings the limit is 10, so 9
        // pass.
        Assert.That(inside, Is.LessThan(seen / 40));
    }

    [Test]
    public void TwoWhoWaitMeetAndWhoeverLosesTheLineComesBackToHisSide()
    {
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        Waits(ann);
        Waits(ben);
        // No console line asks here. The six seconds are for the queue to bring the two together
        // by itself.
        Run(6);
        foreach (var client in new[] { ann, ben })
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 5, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);
        Run(.5f);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(1);
        Assert.That((Body(ann).Room!.Kind.ID, Body(ann).Room == Body(ben).Room), Is.EqualTo((Field, true)));
        Assert.That((Body(ann).Object.Int("Camp"), Body(ben).Object.Int("Camp")), Is.EqualTo((1, 2)));
        // Sixteen stand in the field although only two have clients, and the free places are
        // filled so that each side has eight.
        Assert.That(Body(ann).Room!.Players.GroupBy(static player => player.Object.Int("Camp")).Select(static side => side.Count()), Is.EqualTo(new[] { 8, 8 }));

        Line(ann, "doors");
        Run(.5f);
        // Ben loses the line while the battle runs and must return to the same field and to side
        // 2, not to the place he came from.
        ben.Dispose();
        _clients.Remove(ben);
        Run(2);
        ben = Play("Ben");
        Assert.That((Body(ben).Room!.Kind.ID, Body(ben).Object.Int("Camp")), Is.EqualTo((Field, 2)));

        // Who falls is neither a victim nor an enemy, and gets up in his yard.
        Body(ben).Die(Body(ann));
        Run();
        Assert.That((Body(ann).Object.Int("CriminalValue"), Body(ben).Record(DataViewRecordNameDefine.EnemyRecordID).GetRowCount()), Is.EqualTo((0, 0)));
        Body(ben).Revive(ReviveRule.MOVE_BORN_REVIVE);
        // The place where side 2 gets up lies around (0, 45), and he may be up to 4 away from it.
        Assert.That(Body(ben).DistanceTo(new Vector2(0, 45)), Is.LessThan(4));

        Line(ann, "flags win");
        Run(1);
        Assert.That(Body(ann).Money(MoneyRecordData.CapitalType.CAPITAL_GENIE), Is.GreaterThan(Body(ben).Money(MoneyRecordData.CapitalType.CAPITAL_GENIE)).And.GreaterThan(0));
        // After the decision the room stays for a while. Once these seconds are over she is back
        // in scene 11 and belongs to no side.
        Run(16);
        Assert.That((Body(ann).Room!.Kind.ID, Body(ann).Object.Int("Camp")), Is.EqualTo((11, 0)));
    }

    [Test]
    public void WhoeverLosesTheLineBeforeTheEndHasHisRewardAllTheSame()
    {
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        Waits(ann);
        Waits(ben);
        Line(ann, "flags ask");
        foreach (var client in new[] { ann, ben })
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 5, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);
        Run(.5f);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(1);
        Line(ann, "doors");
        Run(.5f);
        ben.Dispose();
        _clients.Remove(ben);
        Run(2);
        Line(ann, "flags win");
        // Ben is away both when the battle is decided and when the field empties, so the 20 he
        // finds on his return were credited to him in his absence.
        Run(17);
        ben = Play("Ben");
        Assert.That((Body(ben).Room!.Kind.ID, Body(ben).Object.Int("Camp"), Body(ben).Money(MoneyRecordData.CapitalType.CAPITAL_GENIE)), Is.EqualTo((11, 0, 20)));
    }

    [Test]
    public void AFlagIsTakenFromNearAndOnlyByThoseToWhomItLeans()
    {
        const int tooFar = 627103, notYours = 627104;
        var ann = FighterAtFlags();
        Run(.5f);
        var flag = Body(ann).Room!.Actors.OfType<Npc>().First(static npc => npc.Kind.ID == 627102);
        int Takes() => Asks(ann, (int)CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 1, flag.Id);
        // She still stands where she entered, too far from the flag. Put then moves her to it
        // without a walk.
        Assert.That(Takes(), Is.EqualTo(tooFar));
        Body(ann).Put(flag.Place);
        // Takes runs before the camp is read, so the 1 is the flag's side after she took it.
        Assert.That((Takes(), flag.Object.Int("Camp")), Is.EqualTo((0, 1)));
        Assert.That(Takes(), Is.EqualTo(notYours), "it is taken");
        Run(2);
        Assert.That(Body(ann).Room!.Scene.Int("RedScore"), Is.GreaterThan(0));
    }
}
