namespace Vela.Client.Tests;

/// <summary>What the tests write lies beside them, not with the player's own files.</summary>
[SetUpFixture]
public class OwnFolder
{
    [OneTimeSetUp]
    public void Use() => AppPaths.Data = Path.Combine(TestContext.CurrentContext.TestDirectory, "data");
}
