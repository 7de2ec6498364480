using Vela.Dealer;

namespace Vela.Server.Tests;

/// <summary>Each test has a game of its own: classes may follow each other in one process.</summary>
[SetUpFixture]
public class OwnGames
{
    [OneTimeTearDown]
    public void End() => Worker.IsWorn = false;
}
