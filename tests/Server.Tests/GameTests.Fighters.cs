/*
 * Checks scripted fighters, who take part without a client, and the arena they appear in. Fight
 * stages duels between two recruits in a new room each time and counts the wins. The other tests
 * put a fighter beside a client's player, or enter the arena by request and hurry the match along
 * with console lines such as "timeup".
 */
namespace Vela.Server.Tests;

public partial class GameTests // those who come to fight players
{
    const int Sides = 1;

    /// <summary>One against one until somebody lies down, several times; how often the first one stood.</summary>
    (int Won, float Longest) Fight(Tactics first, Tactics second, int times)
    {
        var (won, longest) = (0, 0f);
        for (var i = 0; i < times; i++)
        {
            var run = _server.World.Open(Tarn, static _ => true);
            run.Room.Scene.Set("AttackType", Sides);
            var one = ScriptedPlayer.Recruit(run.Room, 16, first, new(0, -42), side: 1);
            var other = ScriptedPlayer.Recruit(run.Room, 16, second, new(4, -42), side: 2);
            var seconds = 0f;
            // Counts whole seconds up to 120. A duel that runs out of time isn't a win for the
            // first fighter, but one where both fall within the same second is, since only
            // other.IsDead is asked afterwards.
            for (; !one.IsDead && !other.IsDead && seconds < 120; seconds++)
                Run(1);
            longest = Math.Max(longest, seconds);
            won += other.IsDead ? 1 : 0;
            run.End();
            // Leaves the ended run time to let its recruits go: offline, out of battle and with
            // Camp back at 0.
            Run(1.2f);
            Assert.That((one.IsOnline, one.IsInBattle, one.Object.Int("Camp")), Is.EqualTo((false, false, 0)));
        }
        return (won, longest);
    }

    [Test]
    public void FightersFightUntilOneFallsAndTheBetterOneMostlyStands()
    {
        Play("Ann");
        var (won, longest) = Fight(new() { Skill = .9f }, new() { Skill = .2f }, times: 12);
        Assert.That(won, Is.GreaterThanOrEqualTo(9));
        // This is below the 120 at which Fight gives up, so a duel that merely ran out of time
        // fails the test.
        Assert.That(longest, Is.LessThan(100));
    }

    [Test]
    public void AFighterStepsOutOfARivalWhoStandsInHer()
    {
        const long plenty = 90000;
        var ann = Body(Fighter("Ann", 20));
        ann.Room!.Scene.Set("AttackType", Sides);
        // Gives her enough health to outlast twelve rounds; the last check then needs only one hit
        // to show that the fighter still attacks after stepping aside.
        ann.Object.Set("MaxHP", plenty);
        ann.Object.Set("HP", plenty);
        var fighter = ScriptedPlayer.Recruit(ann.Room, 20, new(), ann.Place + new Vector2(2, 0), side: 2);
        Run(3);
        for (var i = 0; i < 12; i++)
        {
            fighter.Put(ann.Place);
            Run(2);
            Assert.That(fighter.DistanceTo(ann), Is.GreaterThan(1.2f));
        }
        Assert.That(ann.HP, Is.LessThan(plenty));
    }

    [Test]
    public void WhoeverComesToTheRingWithHisTeamFightsOnItsSide()
    {
        const int ring = 604, together = 2, secondsToFirstFloor = 14;
        var ann = Fighter("Ann", 20);
        var toren = ScriptedPlayer.Add(Body(ann).Room!, "Toren", job: 4, sex: 1, level: 20);
        new Team(Body(ann), 0).Add(toren);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MessageDefine.MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_ENTRY_SCENE, together);
        // Waits up to 15 seconds for the ring. If she doesn't get there, the loop ends anyway and
        // the check of the room's ID fails.
        for (var i = 0; i < 15 && Body(ann).Room?.Kind.ID != ring; i++)
            Run(1);
        ann.Requester.OnReady();
        Run(secondsToFirstFloor);
        Assert.That((Body(ann).Room!.Kind.ID, toren.Room), Is.EqualTo((ring, Body(ann).Room)));
        // Asks both ways, since each of the two judges for himself; the three enemies are then the
        // others in the ring.
        Assert.That((Body(ann).IsEnemy(toren), toren.IsEnemy(Body(ann)), Body(ann).Room!.Players.Count(Body(ann).IsEnemy)), Is.EqualTo((false, false, 3)));
        Line(ann, "timeup");
        Run(12);
        Assert.That(toren.Object.Int("Camp"), Is.Zero);
    }

    [Test]
    public void TheRingOfThreePaysOnlyAFewTimesADay()
    {
        const int enough = 627216;
        var ann = Fighter("Ann", 20);
        var fights = 0;
        // The condition itself sends the request. The sixth one is answered with 627216, which
        // leaves fights at 5; the limit of 9 ends the loop if that answer never comes.
        while (fights < 9 && Asks(ann, (int)CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MessageDefine.MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_ENTRY_SCENE, 1) != enough)
        {
            Arrive(ann);
            Line(ann, "doors");
            Run(1);
            Line(ann, "timeup");
            Run(10);
            ann.Requester.OnReady();
            fights++;
        }
        Assert.That(fights, Is.EqualTo(5));
    }

    [Test]
    public void WhatTheLaddersScoreHasEarnedComesAfterMidnight()
    {
        var ann = Fighter("Ann", 20);
        var book = Arena.Book(Body(ann));
        (book.Score, book.Taken) = (60, [27201]);
        Clock.Step(24 * 3600);
        ann = Play("Ann");
        // Compares the whole sequence, so exactly one such letter must have come for the 60 points
        // with 27201 already taken.
        Assert.That(Body(ann).Mails.Where(static mail => mail.Title == Player.UntakenLetter).Select(static mail => (mail.Capitals, mail.Items)), Is.EqualTo(new[] { ("CapitalArean:50", "200002:2,200021:2") }));
    }
}
