using Vela.Client.Core;
using Vela.Client.Tests.Login;

namespace Vela.Client.Tests.Features;

/// <summary>The window of a guild with sixty members.</summary>
public class GuildWindowTests : InWorldTests
{
    [Test]
    public void NoPageAllocatesWhileNothingHappens()
    {
        _game.Server.World.Console.Run("guild Slow Lanterns");
        _game.Server.World.Console.Run("function 16"); // cities
        _game.RunUntil(static () => Role.IsJionGuild());
        _game.Run(8);
        var without = LeastBytes();
        for (var tab = 0; tab < 5; tab++)
        {
            UIManager.CreatePanel<UnionPanel>(true, [tab]);
            _game.Run(8);
            Assert.That(LeastBytes(), Is.AtMost(without), $"tab {tab}");
            UIManager.HidePanel(nameof(UnionPanel));
            _game.Run(.2);
        }
        foreach (var panel in (string[])[nameof(WarehousePanel), nameof(UnionBattlePanel)])
        {
            UIManager.CreatePanel(panel, true, false, []);
            _game.Run(8);
            Assert.That(UIManager.GetPanelScript(panel)?.isShowing, Is.True, panel);
            Assert.That(LeastBytes(), Is.AtMost(without), panel);
            UIManager.HidePanel(panel);
            _game.Run(.2);
        }
    }

    [Test]
    public void NobodyAsksForAnotherLeaderWhileTheirsIsHere()
    {
        _game.Server.World.Console.Run("guild The Late Shift");
        _game.RunUntil(static () => Role.IsJionGuild());
        UIManager.CreatePanel<UnionPanel>(true, [1]);
        Button? ask = null;
        _game.RunUntil(() => (ask = UIManager.GetPanelScript<UnionPanel>()?.sceneObject.FindRecursively("Impeach")?.FindChild<Button>("Button")) is not null);
        _game.Run(1);
        Assert.That(ask!.interactable, Is.True, "theirs never comes");
        foreach (var online in (int[])[1, 0])
        {
            var reply = new ValueList();
            Args values = [0, 0, 1, 1, .. new GuildMemberUnit { guildPosition = (int)GuildPosition.MASTER, name = "Osk", online = online }.Write()];
            foreach (var value in values)
                reply.AddBoxed(value);
            Role.guildMemberInfoCallBack.ExecuteCalls([reply, 1]);
            Assert.That(ask.interactable, Is.EqualTo(online == 0));
        }
    }

    /// <summary>What each frame allocates, whatever else goes on now and then.</summary>
    static long LeastBytes() => Enumerable.Range(0, 60).Min(static _ => BytesOfAFrame());

    static long BytesOfAFrame()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        Loop.Frame(.03f);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
