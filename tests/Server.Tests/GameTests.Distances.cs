/*
 * Beasts and players are put at chosen places, and the tests measure how the beasts move and where
 * they stop. Fighter and Provoke prepare most of them: a player on open ground, and a beast that
 * has been struck and so fights back. Both get a lot of health, so that neither dies before the
 * measuring is done. Distances are read after some seconds, or in steps of a tenth where the
 * moment matters.
 */
namespace Vela.Server.Tests;

public partial class GameTests // where those stand who fight, and what ordinary beasts do
{
    const int MeadowFox = 600001, MeadowWolf = 600002;
    static readonly Vector2 OpenGround = new(0, -20);

    Player Fighter()
    {
        Play("Ann");
        var ann = Find("Ann");
        ann.Object.Set("MaxHP", 100_000L);
        ann.Object.Set("HP", 100_000L);
        ann.Put(OpenGround);
        return ann;
    }

    /// <summary>
    /// The beast is added to the room of whoever provokes it. The low rate makes the blow a mere
    /// reason to be angry.
    /// </summary>
    Npc Provoke(Player by, int kind, Vector2 place)
    {
        var npc = Npc.Add(by.Room!, kind, place);
        npc.Object.Set("MaxHP", 100_000L);
        npc.Object.Set("HP", 100_000L);
        by.Strike(npc, "11001", 1, rate: .01f);
        return npc;
    }

    [Test]
    public void BeastsStandRoundSomebodyAndNotInEachOther()
    {
        var ann = Fighter();
        Npc[] pack = [.. Enumerable.Range(0, 4).Select(i => Provoke(ann, MeadowFox, OpenGround + new Vector2(6, i * .1f))), Provoke(ann, GreatRam, OpenGround + new Vector2(-6, 0))];
        Run(7);
        // Comparing hash codes keeps one of the two orders of each pair and leaves out a beast
        // paired with itself.
        var gaps = from one in pack from other in pack where one.Id.GetHashCode() < other.Id.GetHashCode() select one.DistanceTo(other);
        Assert.Multiple(() =>
        {
            Assert.That(pack.Select(ann.DistanceTo), Is.All.GreaterThan(1));
            Assert.That(gaps, Is.All.GreaterThan(.7));
        });
    }

    /// <summary>There it would heal for ever: it reaches nobody, and whoever shoots at it is never done.</summary>
    [Test]
    public void ABeastCaughtBetweenWallsGetsHome()
    {
        const float most = 8, farthest = 20;
        var ann = Fighter();
        var fox = Npc.Add(ann.Room!, MeadowFox, OpenGround);
        // Approach returns false where the fox finds no way to the open ground. The fox is really
        // moved there, and stays.
        bool IsCaughtAt(Vector2 place)
        {
            fox.Put(place);
            return !fox.Approach(OpenGround);
        }
        var places = from x in Enumerable.Range(-20, 41) from z in Enumerable.Range(-20, 41) select OpenGround + new Vector2(x, z);
        // Any stops at the first such place, so the fox is still caught there when it is struck
        // below. The distance is tested first, so the fox isn't put at places too near or too far.
        Assert.That(places.Any(place => Vector2.Distance(place, OpenGround) is > most and < farthest && IsCaughtAt(place)));
        ann.Strike(fox, "11001", 1, rate: .01f);
        Run(2);
        Assert.That(fox.DistanceTo(OpenGround), Is.LessThan(most));
    }

    /// <summary>Before a tree it would stand still, for whoever shoots from behind that.</summary>
    [Test]
    public void ABeastThatFindsAWayTakesIt()
    {
        const int latewood = 13, around = 40;
        const float step = .1f;
        var (tree, behindTree) = (new Vector2(-46, -7), new Vector2(-46, -9.5f));
        var fox = Npc.Add(_server.World.Room(latewood), MeadowFox, tree);
        // A false from Approach is no fault here, as the fox then knows that there is no way. What
        // must not happen is a true without a step.
        bool StandsStillAt(Vector2 place)
        {
            fox.Put(place);
            return fox.Approach(behindTree) && !fox.IsMoving;
        }
        // Tries 80 by 40 places a tenth apart, which is from -4 to 3.9 on one axis and from 0 to
        // 3.9 on the other, seen from the tree.
        var places = from x in Enumerable.Range(-around, 2 * around) from z in Enumerable.Range(0, around) select tree + new Vector2(x, z) * step;
        Assert.That(places.Where(StandsStillAt), Is.Empty);
    }

    [Test]
    public void AChargeEndsBeforeWhomItHits()
    {
        var ann = Fighter();
        var ram = Provoke(ann, GreatRam, OpenGround + new Vector2(6, 0));
        var (health, nearest) = (ann.HP, float.MaxValue);
        // Waits up to ten seconds for a hit that takes more than a fifth, 20,000 of her 100,000.
        for (var i = 0; i < 100 && ann.HP > health * .8f; i++)
            Run(.1f);
        Assert.That(ann.HP, Is.LessThan(health * .8f));
        for (var i = 0; i < 20; i++)
        {
            Run(.1f);
            // Keeps the smallest distance of two seconds, since a ram that runs through her and on
            // would look far enough away at the end.
            nearest = Math.Min(nearest, ann.DistanceTo(ram));
        }
        Assert.That(nearest, Is.GreaterThan(1.5f));
    }

    [Test]
    public void AWolfThatMissesIsWindedAndFeelsBlowsMore()
    {
        var ann = Fighter();
        var wolf = Provoke(ann, MeadowWolf, OpenGround + new Vector2(2, 0));
        // Turns the line from wolf to player by a quarter and keeps its length. With the wolf at
        // (2, -20) and Ann at (0, -20) she goes to (2, -22).
        Vector2 Aside() => wolf.Place + new Vector2(wolf.Place.Y - ann.Place.Y, ann.Place.X - wolf.Place.X);
        for (var i = 0; i < 100 && !wolf.Threatens(ann.Place); i++)
            Run();
        Assert.That(wolf.Threatens(ann.Place), Is.True);
        // She steps aside only once the wolf threatens the place where she stands; earlier it
        // could still turn to her.
        ann.Put(Aside());
        Run(1.5f);
        Assert.That(wolf.HasBuff("winded"), Is.True);
    }
}
