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
        int Hours() => ann.Room!.Actors.OfType<Npc>().FirstOrDefault(static npc => npc.Kind.ID == MinuteHand)?.Level ?? 0;

        Fight(until: () => Hours() == 3);
        var health = ann.HP;
        Run(20);
        Assert.That((Hours(), ann.HP), Is.EqualTo((3, health)), "nobody moves, so nothing does");

        Fight(until: () => Hours() == 1);
        Assert.That(minute.Threatens(ann.Place), Is.True, "it has come round to her");
        Run(20);
        Assert.That(Hours(), Is.EqualTo(1), "it waits");

        ann.Object.Set("HP", ann.MaxHP);
        Fight(until: () => Hours() == 0);
        Assert.That(ann.HP, Is.LessThan(ann.MaxHP * .7f));

        Fight(until: () => Hours() == 1);
        ann.Put(minute.Place + (ann.Place - minute.Place) * -1);
        ann.Object.Set("HP", ann.MaxHP);
        Fight(until: () => Hours() == 0);
        Assert.That(ann.HP, Is.GreaterThan(ann.MaxHP * .7f), "she has gone round");

        Fight(until: () => Hours() == 3);
        ann.Put(minute.Place + Vector2.UnitY * 22);
        Run(6);
        Assert.That(Hours(), Is.Zero, "whoever runs away doesn't stop it");
        minute.Die(ann);
        Run(5);
        Assert.That(ann.Room.Actors.Count(), Is.EqualTo(before - 1), "its hand goes with it");

        void Fight(Func<bool> until)
        {
            for (var i = 0; i < 300 && !until(); i++)
            {
                if (ann.DistanceTo(minute) > 4)
                    ann.Put(minute.Place + Vector2.UnitY * 2);
                ann.Strike(minute, "11001", 1, rate: .01f);
                minute.Object.Set("HP", minute.MaxHP);
                if (!minute.Threatens(ann.Place))
                    ann.Object.Set("HP", ann.MaxHP);
                Run(.1f);
            }
            Assert.That(until(), Is.True);
        }
    }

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
                if (players.Length == 2)
                    player.Object.Set("HP", player.MaxHP);
            }
            minute.Object.Set("HP", minute.MaxHP);
            Run(.1f);
        }
    }
}
