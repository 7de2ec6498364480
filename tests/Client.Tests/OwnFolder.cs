namespace Vela.Client.Tests;

/// <summary>What the tests of this process write lies beside them, not with the player's own files.</summary>
[SetUpFixture]
public class OwnFolder
{
    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "data", Environment.ProcessId.ToString());

    [OneTimeSetUp]
    public void Use()
    {
        Clean(); // a process that was ended may have had the same number
        AppPaths.Data = Folder;
        AppPaths.Temporary = Path.Combine(Folder, "temporary");
    }

    [OneTimeTearDown]
    public void Clean()
    {
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, recursive: true);
    }
}
