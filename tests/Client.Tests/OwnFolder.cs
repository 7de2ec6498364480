using Vela.Dealer;
using Vela.Drive;

namespace Vela.Client.Tests;

/// <summary>Each class begins as in a new process. What the tests write lies beside them, not with the player's own files.</summary>
[SetUpFixture]
public class OwnFolder
{
    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "data", Environment.ProcessId.ToString());

    [OneTimeSetUp]
    public void Use()
    {
        FirstState.Keep();
        FirstState.PutBack();
        Clean(); // a process that was ended may have had the same number
        AppPaths.Data = Folder;
    }

    [OneTimeTearDown]
    public void End()
    {
        LoginGame.EndWaiting();
        FirstScene.End();
        Clean();
        Worker.IsWorn = GameWindow.IsOpen; // what was drawn once stays with that window
    }

    static void Clean()
    {
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, recursive: true);
    }
}
