/*
 * Checks how a saved skill bar is made to fit a job and how slots are swapped, as pure array work,
 * then how passive skills rise in a running world. The world tests send a request through the
 * client's handler, let the game run, and read the level back from the client's role. Experience
 * is set on the server's object, so both sides take part in each result.
 */
namespace Vela.Client.Tests.Features;

public class SkillSlotTests
{
    [ChangesNothing]
    [TestCase("a,b,c", "a,b,c")]
    [TestCase("c,a", "c,a,b", Description = "a new skill gets a free place")]
    [TestCase(",a,x,b", ",a,c,b", Description = "those of another job go")]
    [TestCase("a,a,b", "a,c,b")]
    [TestCase("a,d,c", "a,d,c", Description = "the player prefers another one for that key")]
    public void AStoredOrderFitsWhatTheJobCan(string saved, string slots) =>
        Assert.That(string.Join(',', SkillSlots.Complete(saved.Split(','), ["a", "b", "c"], ["a", "b", "c", "d"])), Is.EqualTo(slots));

    [TestCase("a", 2, "c,b,a")]
    [TestCase("b", 1, "a,b,c")]
    public void SkillsChangePlaces(string skill, int to, string result)
    {
        string[] slots = ["a", "b", "c"];
        SkillSlots.Put(slots, to, skill);
        Assert.That(string.Join(',', slots), Is.EqualTo(result));
    }
}

public class PassiveSkillTests : InWorldTests
{
    const string Chalk = "212001";
    const int Free = 612001, AfterFree = 612002, NeedsSkill = 612031, OfOtherJob = 612014;

    /// <summary>
    /// Returns the level after the attempt, so a refused raise shows as an unchanged number.
    /// </summary>
    int Raise(int id, int withItem = 0)
    {
        MessageHandler.LogicPassiveSkillUpgrade(id, withItem);
        _game.Run(.3);
        return Role.GetPassiveSkillLevel(id);
    }

    void Teach(int exp)
    {
        ServerRole.Object.Set("SkillExp", (long)exp);
        _game.Run(.3);
    }

    [Test]
    public void TheServerRaisesWhatTheRulesAllow()
    {
        Teach(1000);
        Assert.That(Raise(Free), Is.Zero, "it opens at level 6");
        Do("level 5", 0);
        Do("level 6", 0);
        Assert.That((Raise(AfterFree), Raise(OfOtherJob), Raise(7), Raise(-1)), Is.EqualTo((0, 0, 0, 0)));
        // Tuple elements run left to right: NeedsSkill rises first, then Free, and only then is
        // the experience read, 20 less than the 1000 taught.
        Assert.That((Raise(NeedsSkill), Raise(Free), Role.skillExp), Is.EqualTo((1, 1, 980)));
        Assert.That((Raise(Free, withItem: 1), Role.skillExp), Is.EqualTo((1, 980)), "there is no chalk");
        ServerRole.Give(Chalk, 1);
        Assert.That((Raise(Free, withItem: 1), Role.GetItemCountByItemId(Chalk)), Is.EqualTo((2, 0)));
        Teach(39);
        Assert.That((Raise(Free), Role.skillExp), Is.EqualTo((2, 39)));
    }

    [Test]
    public void TheLastGradeIsTheLast()
    {
        Do("level 6", 0);
        // A try may leave the level as it was, so the loop goes on until level 5 but stops after
        // 60 tries.
        for (var i = 0; i < 60 && Role.GetPassiveSkillLevel(Free) < 5; i++)
        {
            Teach(1000);
            Raise(Free);
        }
        Teach(1000);
        Assert.That((Raise(Free), Role.skillExp), Is.EqualTo((5, 1000)));
    }
}
