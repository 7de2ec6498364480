using Vela.Client;

namespace Vela.Server.Tests;

public partial class GameTests // bosses whose fight takes a turn
{
    const int GreyHowler = 600003, GreatRam = 610003;

    [Test]
    public void WhoChargesIntoTheWellIsDazedAndSparesWhoeverIsBehindIt()
    {
        var (ann, _) = (Play("Ann"), Play("Bob"));
        var (role, behind) = (Find("Ann"), Find("Bob"));
        Order("level 20");
        role.Put(new(0, 5));
        behind.Put(new(0, -2));
        var ram = Npc.Add(role.Room!, GreatRam, new(0, 9));
        role.Strike(ram, "11001", 1, rate: .01f);
        var health = behind.HP;
        for (var i = 0; i < 40 && !ram.HasBuff("dazed"); i++)
        {
            Run(.5f);
            role.Object.Set("HP", role.MaxHP);
            role.Put(new(0, 5)); // she stands between him and the well
        }
        Assert.That((ram.HasBuff("dazed"), behind.HP), Is.EqualTo((true, health)));
    }

    [Test]
    public void TheLullStaysUntilTheHowlerFallsOrGoesHome()
    {
        Play("Ann");
        var role = Find("Ann");
        role.Put(new(0, -20));

        var howler = Meet();
        Assert.That(role.HasBuff("lull"), Is.True);
        howler.Die(role);
        Assert.That(role.HasBuff("lull"), Is.False, "it goes with him");

        Meet();
        role.Put(new(0, 60));
        Run(16);
        Assert.That(role.HasBuff("lull"), Is.False, "he went home");

        Npc Meet()
        {
            var npc = Npc.Add(role.Room!, GreyHowler, role.Place + Vector2.UnitX);
            role.Strike(npc, "11001", 1, rate: .01f);
            Run(1);
            Assert.That(role.HasBuff("lull"), Is.False, "not before much of his health is gone");
            npc.Object.Set("HP", npc.MaxHP / 3);
            Run(1);
            return npc;
        }
    }
}
