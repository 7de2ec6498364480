/*
 * Listens to what scripted players say to each other and to a player. The tests fill a room with
 * them, let up to 50 minutes of game time pass and gather the lines, from World.Said or from the
 * messages a client receives. Each gathers in short steps and then demands that nothing is said
 * twice or that a welcome comes only when it should.
 */
using Vela.Server.Protocol;

namespace Vela.Server.Tests;

public partial class GameTests // what the village says
{
    [Test]
    public void NobodyInTheVillageRepeatsALineWithinTheHour()
    {
        Play("Ann").Requester.OnReady();
        Run(1);
        for (var i = 0; i < 8; i++)
            ScriptedPlayer.Add(Find("Ann").Room!, $"Villager{i}", job: 4, sex: 1, level: 7);
        // The moment belongs to the key: a line still listed at the next look falls together with
        // itself, while the same words said again later stay a second entry and break the check
        // below.
        var said = new HashSet<(string Who, string What, long When)>();
        for (var minutes = 0; minutes < 50; minutes += 5)
        {
            Run(300);
            foreach (var line in _server.World.Said)
                said.Add((((WideStr)line[0]!).Content, ((WideStr)line[1]!).Content, (long)line[6]!));
        }
        Assert.That(said, Has.Count.GreaterThan(20));
        Assert.That(said.Select(static line => line.What), Is.Unique);
    }

    [Test]
    public void OnlyWhoeverHasBeenHereIsWelcomedBack()
    {
        var client = Play("Ann");
        client.Requester.OnReady();
        Run(1);
        var (ann, films) = (Find("Ann"), Find("Ann").Record(DataViewRecordNameDefine.PlayCGRecord));
        ScriptedPlayer.Add(ann.Room!, "Villager", job: 4, sex: 1, level: 7);
        // A row with the kind of the room means that she has been there. It is taken away and put
        // back, so the two visits differ in nothing else.
        films.Clear();
        Assert.That(IsWelcomed(), Is.False);
        films.AddRow(ann.Room!.Kind.ID);
        Assert.That(IsWelcomed(), Is.True);

        bool IsWelcomed()
        {
            ann.Did(new Visit(ann.Room!));
            Run(10);
            // Taking the messages empties the list, so the second call can't find what the first
            // has heard.
            return client.TakeCustoms().Any(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_SPEECH && line.Any(static word => word?.ToString()?.Contains("Ann") == true));
        }
    }

    [Test]
    public void ALittleSceneIsntActedAgainWithinTheHour()
    {
        const int text = 3;
        var ann = Play("Ann");
        ann.Requester.OnReady();
        Run(1);
        var (room, tables) = (Find("Ann").Room!, _server.World.Tables);
        var here = tables.Get<SkitData>().QueryAll(skit => skit.Scene == room.Kind.ID).Select(static skit => skit.ID).ToHashSet();
        var lines = tables.Get<SkitLineData>().QueryAll(line => here.Contains(line.Skit)).ToArray();
        // A scene needs its speakers, so one player is added for each name in the lines of this
        // room.
        foreach (var name in lines.Select(static line => line.Who).Distinct())
            ScriptedPlayer.Add(room, name, job: 4, sex: 1, level: 1);
        var said = new List<string>();
        for (var minutes = 0; minutes < 50; minutes++)
        {
            Run(60);
            said.AddRange(ann.TakeCustoms().Where(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_SPEECH && line[1] is (int)ChatType.Scene).Select(static line => (string)line[text]!));
        }
        said.RemoveAll(words => lines.All(line => line.Says != words)); // whoever has fallen calls for a hand, and thanks for it
        // More than twenty lines must remain, or silence would pass as well. As only the words are
        // compared, two scenes of this room must not share a line either.
        Assert.That(said, Has.Count.GreaterThan(20));
        Assert.That(said, Is.Unique);
    }
}
