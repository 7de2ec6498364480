using Vela.Client;
using static Vela.Client.MessageDefine;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server.Tests;

public partial class GameTests // what is under way when the game is closed
{
    void Restart()
    {
        StopServer();
        StartServer();
    }

    [Test]
    public void WhoeverClosesTheGameInAVaultHasWhatWasFoundThere()
    {
        var ann = Begin(12, CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.CopperCoppy));
        var before = Find("Ann").Money(CapitalType.CAPITAL_COPPER);
        var foes = Find("Ann").Room!.Actors.OfType<Npc>().ToArray();
        foreach (var foe in foes[1..])
            foe.Die(Find("Ann"));
        Run(1);
        Restart();
        Play("Ann");
        Run(1);
        Assert.That(Find("Ann").Money(CapitalType.CAPITAL_COPPER) - before, Is.EqualTo(3000 * (foes.Length - 1) / foes.Length));
    }

    [Test]
    public void ABountyIsHuntedAlsoByThoseWhoReadItBeforeTheGameWasClosed()
    {
        Play("Ann");
        ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level: 30);
        _server.World.Bounties.Add(Party.Of(Find("Ann")), new("Wen", "Wen", 4, 2, 20, 0), price: 60);
        Restart();
        Play("Ann");
        ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level: 30);
        Run(30);
        Assert.That(_server.World.Bounties.Of(Find("Ann")).Single().Hunters.Single().Who.Name, Is.EqualTo("Toren"));

        Restart(); // while he is on his way
        Play("Ann");
        ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level: 30);
        Run(125);
        Assert.That(_server.World.Bounties.Of(Find("Ann")).Single().State, Is.EqualTo(MyWantedItemData.Completed));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void TheArenaPaysAlsoWhoeverIsGoneBeforeTheLastBow(bool isLineLost)
    {
        var ann = Begin(20, CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_ENTRY_SCENE, 1);
        var before = Find("Ann").Money(CapitalType.CAPITAL_COPPER);
        _server.World.Console.Run("doors", Find("Ann"));
        Run(1);
        if (isLineLost)
        {
            ann.Dispose();
            Restart();
            Play("Ann");
        }
        else
        {
            _server.World.Console.Run("timeup", Find("Ann"));
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_LEAVE);
            Run(10);
        }
        Assert.That(Find("Ann").Money(CapitalType.CAPITAL_COPPER) - before, Is.EqualTo(100));
    }
}
