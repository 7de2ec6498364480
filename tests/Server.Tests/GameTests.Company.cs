/*
 * Several players share one place here: where they arrive, how beasts treat somebody who listens
 * to a story, and how long a team is kept. The last test stops and starts the server, after which
 * players have to log in again and Find returns new objects.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // people who come to one place, or stay together
{
    [Test]
    public void WhoeverArrivesStandsBesideWhoeverIsThere()
    {
        string[] names = ["Ann", "Bob", "Cay", "Dan"];
        foreach (var name in names)
            Play(name);
        var places = names.Select(name => Find(name).Place).ToArray();
        // With j below i each pair is measured once, six for four names. The .99 leaves room for
        // rounding at a distance of 1.
        for (var i = 0; i < places.Length; i++)
            for (var j = 0; j < i; j++)
                Assert.That(Vector2.Distance(places[i], places[j]), Is.InRange(.99f, 4), $"{names[i]} and {names[j]}");
    }

    [Test]
    public void BeastsWaitUntilAPlayerHasListened()
    {
        const int fox = 600001;
        var ann = Play("Ann");
        Run(1);
        var role = Find("Ann");
        var beast = Npc.Add(role.Room!, fox, role.Place + new Vector2(1.5f, 0));
        void Tell(string what) => ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, (int)C2S_Task_SubMsg.C2S_TASK_SUBMSG_USE_ITEM, 0, what);

        Tell(CRoleObject.Listens);
        Run();
        role.Strike(beast, "", cast: 1, rate: .01f); // it is angry now
        Run(1.5f);
        // Read only after 1.5 seconds, as the fox may have bitten before it let go. Health may
        // rise afterwards, but not fall.
        var health = role.HP;
        Run(5);
        Assert.That(role.HP, Is.GreaterThanOrEqualTo(health), "it lets go of whoever listens");

        Tell(CRoleObject.ListensNoMore);
        Run();
        role.Strike(beast, "", cast: 2, rate: .01f);
        health = role.HP;
        Run(6);
        Assert.That(role.HP, Is.LessThan(health));
    }

    [Test]
    public void ATeamOutlastsTheServerButNotANight()
    {
        Play("Ann");
        Play("Bob");
        var team = new Team(Find("Bob"), target: 0);
        team.Add(Find("Ann"));
        team.SetDoor(letsIn: true);
        Run(1);
        StopServer();
        StartServer();
        var ann = Play("Ann");
        Run(1);
        // Bob is still the leader, marked by the star, and is listed although he isn't back yet.
        Assert.That(Members(ann), Is.EqualTo("Bob* Ann"));
        var bob = Play("Bob");
        Run(1);
        Assert.That((Members(ann), Members(bob)), Is.EqualTo(("Bob* Ann", "Bob* Ann")));
        Assert.That(Find("Bob").Team, Is.SameAs(Find("Ann").Team).And.Property(nameof(Team.LetsIn)).True);

        StopServer();
        // The clock moves while the server is stopped, so the team's age is judged when it starts
        // again.
        Clock.Step(8 * 3600);
        StartServer();
        Assert.That(Members(Play("Ann")), Is.Empty);
    }
}
