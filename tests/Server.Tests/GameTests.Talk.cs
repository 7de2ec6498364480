using Vela.Client.Core;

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
}
