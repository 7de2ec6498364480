/*
 * Drives a boss and its hand, a second Npc in the same room whose Level serves as a countdown,
 * through fights in which players either act or stand still. Each test repeats short rounds:
 * somebody strikes, health is refilled, and Run lets the world go on by .1, until the boss reaches
 * the wanted state. Then it holds some of them still and compares the countdown or their health.
 * Refilling has to stop before a blow is measured, or its harm would be gone when the assertion
 * looks.
 */
namespace Vela.Server.Tests;

public partial class GameTests // a boss that only moves while somebody else does
{
    const int LastMinute = 633701, MinuteHand = 633702;

    [Test]
    public void ItsHandWaitsForWhoeverStandsStillAndFallsWhereItPoints()
    {
        Play("Ann");
        var ann = Find("Ann");
        ann.Object.Set("MaxHP", 100_000L);
        var minute = Npc.Add(ann.Room!, LastMinute, new(0, -20));
        var before = ann.Room!.Actors.Count();
        // Gives 0 when no hand is in the room, so waiting for 0 means waiting until it has fallen.
        int Hours() => ann.Room!.Actors.OfType<Npc>().FirstOrDefault(static npc => npc.Kind.ID == MinuteHand)?.Level ?? 0;

        Fight(until: () => Hours() == 3);
        // Taken after the last round of striking, so the stillness that follows must leave exactly
        // this value.
        var health = ann.HP;
        Run(20);
        Assert.That((Hours(), ann.HP), Is.EqualTo((3, health)), "nobody moves, so nothing does");

        Fight(until: () => Hours() == 1);
        Assert.That(minute.Threatens(ann.Place), Is.True, "it has come round to her");
        Run(20);
        Assert.That(Hours(), Is.EqualTo(1), "it waits");

        // Fight no longer heals her once she is threatened, so she starts the last stretch full
        // and the blow must leave her under 70,000 of 100,000.
        ann.Object.Set("HP", ann.MaxHP);
        Fight(until: () => Hours() == 0);
        Assert.That(ann.HP, Is.LessThan(ann.MaxHP * .7f));

        Fight(until: () => Hours() == 1);
        // Mirrors her through the boss: an offset of (0, 2) becomes (0, -2). The distance stays
        // the same, so Fight doesn't fetch her back.
        ann.Put(minute.Place + (ann.Place - minute.Place) * -1);
        ann.Object.Set("HP", ann.MaxHP);
        Fight(until: () => Hours() == 0);
        Assert.That(ann.HP, Is.GreaterThan(ann.MaxHP * .7f), "she has gone round");

        Fight(until: () => Hours() == 3);
        // Beyond the 4 that Fight allows, but Fight isn't called again, so she stays 22 away while
        // the count runs out.
        ann.Put(minute.Place + Vector2.UnitY * 22);
        Run(6);
        Assert.That(Hours(), Is.Zero, "whoever runs away doesn't stop it");
        minute.Die(ann);
        Run(5);
        // The boss was already there when before was counted, so one less means that neither it
        // nor a hand is left.
        Assert.That(ann.Room.Actors.Count(), Is.EqualTo(before - 1), "its hand goes with it");

        // Checks the condition before each of at most 300 rounds, about 30 of Run's time, and
        // asserts it at the end, so a boss that never gets there fails the test here.
        void Fight(Func<bool> until)
        {
            for (var i = 0; i < 300 && !until(); i++)
            {
                if (ann.DistanceTo(minute) > 4)
                    ann.Put(minute.Place + Vector2.UnitY * 2);
                ann.Strike(minute, "11001", 1, rate: .01f);
                // Keeps the boss from dying of the strikes, however many rounds are needed.
                minute.Object.Set("HP", minute.MaxHP);
                // Heals her only while the hand points elsewhere. Healing under threat would wipe
                // out the blow that the caller measures.
                if (!minute.Threatens(ann.Place))
                    ann.Object.Set("HP", ann.MaxHP);
                Run(.1f);
            }
            Assert.That(until(), Is.True);
        }
    }

    /// <summary>
    /// Both strike until the boss listens, then Bob alone goes on. Ann's stillness must spare her
    /// while Bob pays for his noise.
    /// </summary>
    [Test]
    public void WhatItHearsItStrikes()
    {
        Play("Ann");
        Play("Bob");
        var (ann, bob) = (Find("Ann"), Find("Bob"));
        var minute = Npc.Add(ann.Room!, LastMinute, new(0, -20));
        foreach (var player in (Player[])[ann, bob])
        {
            player.Object.Set("MaxHP", 100_000L);
            // Ann stands at (-2, -18) and Bob at (2, -18), equally far from the boss, so only
            // their behaviour differs.
            player.Put(new(player == ann ? -2 : 2, -18));
        }
        for (var i = 0; i < 600 && !minute.Listens; i++)
            Strike(ann, bob);
        Assert.That(minute.Listens, Is.True);
        for (var i = 0; i < 30; i++)
            Strike(bob); // Ann has understood
        Assert.That((ann.HP > ann.MaxHP * .8f, bob.HP < bob.MaxHP * .7f), Is.EqualTo((true, true)));

        void Strike(params Player[] players)
        {
            foreach (var player in players)
            {
                player.Strike(minute, "11001", 1, rate: .01f);
                // With two strikers both are refilled, which keeps them whole until the boss
                // listens. When Bob strikes alone nobody is healed, so what he loses adds up for
                // the assertion.
                if (players.Length == 2)
                    player.Object.Set("HP", player.MaxHP);
            }
            minute.Object.Set("HP", minute.MaxHP);
            Run(.1f);
        }
    }

    [Test]
    public void ItsHandMeansWhoeverStirsAndItsEndIsThatOfAllWhoAreTogether()
    {
        TestClient[] clients = [Play("Ann"), Play("Bob")];
        var (ann, bob) = (Find("Ann"), Find("Bob"));
        new Team(ann, 0).Add(bob);
        var minute = Npc.Add(ann.Room!, LastMinute, new(0, -20));
        foreach (var player in (Player[])[ann, bob])
        {
            player.Object.Set("MaxHP", 100_000L);
            player.Object.Set("HP", 100_000L);
            // On opposite sides of the boss, so that the hand can threaten one without the other.
            player.Put(new(player == ann ? -2 : 2, -20));
        }
        ann.Strike(minute, "11001", 1, rate: .01f); // and nothing more
        for (var i = 0; i < 300 && !minute.Threatens(bob.Place); i++)
            Strike();
        Assert.That((minute.Threatens(bob.Place), minute.Threatens(ann.Place)), Is.EqualTo((true, false)));
        // This Strike never heals the players, so both are filled once here, just before the blow
        // that is measured.
        ann.Object.Set("HP", ann.MaxHP);
        bob.Object.Set("HP", bob.MaxHP);
        // Ends when the hand no longer threatens Bob's place, or after 60 rounds.
        for (var i = 0; i < 60 && minute.Threatens(bob.Place); i++)
            Strike();
        Assert.That((ann.HP > ann.MaxHP * .8f, bob.HP < bob.MaxHP * .7f), Is.EqualTo((true, true)));

        // Empties both queues, so the drop counted below can only come from this death.
        foreach (var client in clients)
            client.TakeCustoms();
        minute.Die(bob);
        Run();
        foreach (var client in clients)
            Assert.That((client.Me.Long("PlayerExp") > 0, client.TakeCustoms().Count(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_ITEM_DROP)), Is.EqualTo((true, 1)), "each has a share of his own");

        void Strike()
        {
            bob.Strike(minute, "11001", 1, rate: .01f);
            minute.Object.Set("HP", minute.MaxHP);
            Run(.1f);
        }
    }

    [Test]
    public void FriendsWhomNobodyPlaysDontRunOutTheTimeOfWhoeverStandsStill()
    {
        Play("Ann");
        var ann = Find("Ann");
        foreach (var line in (string[])["level 30", "pet 19151"])
            _server.World.Console.Run(line, ann);
        Run();
        // Calls the pet out, as Single below needs exactly one PetActor in the room.
        AskForPet(_clients[0], MessageDefine.C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_FIGHT, 1);
        var toren = ScriptedPlayer.Add(ann.Room!, "Toren", job: 4, sex: 1, level: 30);
        new Team(ann, 0).Add(toren);
        var minute = Npc.Add(ann.Room!, LastMinute, new(0, -20));
        var pet = ann.Room!.Actors.OfType<PetActor>().Single();
        foreach (var actor in (Actor[])[ann, toren, pet])
        {
            actor.Object.Set("MaxHP", 100_000L);
            actor.Object.Set("HP", 100_000L);
            actor.Put(minute.Place + new Vector2(actor == ann ? 2 : -2, 0));
        }
        int Hours() => ann.Room!.Actors.OfType<Npc>().FirstOrDefault(static npc => npc.Kind.ID == MinuteHand)?.Level ?? 0;

        // Waits until both companions have the boss as their foe. Without that, their holding
        // still later would prove nothing.
        Strike(until: () => Hours() == 3 && toren.Foe == minute && pet.Foe == minute);
        Run(3); // they have seen that she stands still
        // Read again and not taken to be 3, as the companions may still have stirred before they
        // noticed.
        var hours = Hours();
        // At half health a rise can be seen: it must end above half, which it couldn't if the
        // companions kept striking.
        minute.Object.Set("HP", minute.MaxHP / 2);
        Run(20);
        Assert.That((Hours(), minute.HP > minute.MaxHP / 2), Is.EqualTo((hours, true)), "it rests, as nobody strikes it");

        Strike(until: () => minute.Listens);
        foreach (var player in (Player[])[ann, toren])
            player.Object.Set("HP", player.MaxHP);
        Run(3);
        Assert.That((minute.Listens, ann.HP > ann.MaxHP * .8f, toren.HP > toren.MaxHP * .8f), Is.EqualTo((false, true, true)), "all of them hold their breath");

        // Only Ann is made to strike; Toren and the pet act by themselves while Run goes on. All
        // four are refilled in each round, so nobody drops out during up to 900 rounds.
        void Strike(Func<bool> until)
        {
            for (var i = 0; i < 900 && !until(); i++)
            {
                ann.Strike(minute, "11001", 1, rate: .01f);
                foreach (var actor in (Actor[])[ann, toren, pet, minute])
                    actor.Object.Set("HP", actor.MaxHP);
                Run(.1f);
            }
            Assert.That(until(), Is.True);
        }
    }
}
