using Vela.Server;

namespace Vela.Client.Tests.Login;

/// <summary>Each test begins with Ann in the meadow, and the sample server at the other end.</summary>
public abstract class InWorldTests
{
    private protected LoginGame _game = null!;

    private protected static CRoleObject Role => ObjectManager.mRole!;
    private protected Player ServerRole => _game.Server.World.Players.Single(static player => player.HasClient);

    [SetUp]
    public void EnterWorld()
    {
        _game = new LoginGame(goesOn: true);
        _game.EnterWorld("ann", "Ann");
        _game.RunUntil(() => Role is { IsRoleReady: true });
    }

    [TearDown]
    public void LeaveWorld() => _game.Dispose();
}
