/*
 * Tests fights in which the usual sides don't count: revenge between two players, and the crazy
 * war. Fighters are brought into a room by messages or by a RevengeFight made directly, and both
 * clients must report OnReady after a change of scene before the fight goes on. Time passes only
 * through Run, so its seconds have to cover films and waits.
 */
namespace Vela.Server.Tests;

public partial class GameTests // revenge
{
    [Test]
    public void TwoOfOneTeamCanSettleAnOldWrongAndTheLoserGoesToJail()
    {
        const int ring = 605, jail = 228, challenge = 0, answer = 3, yes = 1, secondsOfFilm = 13;
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        // The two are put into one team first, so that being enemies in the ring can't come from
        // their having no ties.
        new Team(Body(ann), 0).Add(Body(ben));
        Line(ann, "wrong Ben");
        Line(ann, "give 227001 1");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, challenge, new WideStr("Ben"));
        Run();
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, answer, yes);
        Run(.5f);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(secondsOfFilm);
        Assert.That((Body(ann).Room!.Kind.ID, Body(ann).IsEnemy(Body(ben)), Body(ben).IsEnemy(Body(ann))), Is.EqualTo((ring, true, true)));

        Body(ben).Die(Body(ann));
        Run(12);
        // The fight's end moves both again, so both report ready a second time before their rooms
        // and actions are checked.
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(12);
        Assert.That((Body(ann).Room!.Kind.ID, Body(ben).Room!.Kind.ID, Body(ann).Object.Int("CurAction"), Body(ben).Object.Int("CurAction")), Is.EqualTo((11, jail, 0, 0)));
    }

    [Test]
    public void RevengeIsHadAlsoWhenTheLineBreaksWithTheLastBlow()
    {
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        _ = new RevengeFight(Body(ann), Body(ben));
        Run(.5f);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        // One second more than the thirteen the film takes in the test above, so the blow falls in
        // a fight that has begun.
        Run(14);
        Body(ben).Die(Body(ann));
        // No Run comes between the death and the break, so the server handles the win with Ann's
        // line already gone. Person still finds her record afterwards.
        ann.Dispose();
        Run(1);
        Assert.That(_server.World.Person("Ann")!.Record(DataViewRecordNameDefine.revengePlayer).GetRowCount(), Is.EqualTo(1));
    }

    [Test]
    public void InTheCrazyWarNobodyIsAnybodysFriend()
    {
        const int field = 601;
        var (ann, ben) = (Fighter("Ann", 27), Fighter("Ben", 27));
        new Team(Body(ann), 0).Add(Body(ben));
        foreach (var client in new[] { ann, ben })
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, (int)MessageDefine.C2S_CRAZY.WF_C2S_ENTRY_SCENE);
        Run(.5f);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(3);
        var room = Body(ann).Room!;
        Assert.That((room.Kind.ID, Body(ben).Room), Is.EqualTo((field, room)));
        // Only two clients have entered, yet seven players are Ann's enemies, so the room has
        // others of its own.
        Assert.That((Body(ann).IsEnemy(Body(ben)), room.Players.Count(Body(ann).IsEnemy)), Is.EqualTo((true, 7)));
        Npc[] Beasts() => [.. room.Actors.OfType<Npc>().Where(Body(ann).IsEnemy)];
        var before = Beasts();
        Assert.That(before, Has.Length.GreaterThan(10));
        foreach (var beast in before)
            beast.Die(Body(ann));
        Run(15);
        // Leaving out the beasts that were killed keeps the newcomers. The comparison also fails
        // if none has come, and 27 is the number both fighters were made with.
        Assert.That(Beasts().Except(before).Select(static beast => beast.Level).Distinct(), Is.EqualTo(new[] { 27 }), "also those who have come since");
    }
}
