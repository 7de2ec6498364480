/*
 * Checks that the trace writes each asset loaded during its life once, in the order of the first
 * loading. The file is read only after the loop has announced the end of the game and the trace is
 * destroyed.
 */
namespace Vela.Client.Tests.App;

public class DLCTraceTests
{
    [Test]
    public void EachAssetIsReportedOnceAndIntoAFileWithoutAService()
    {
        var data = AppPaths.Data;
        // The data folder is static, so a fresh one keeps other files out of the search and the
        // finally block restores it.
        AppPaths.Data = Directory.CreateTempSubdirectory("vela-trace-").FullName;
        try
        {
            // Loaded before the trace exists, so it must not appear in the file.
            AssetManager.Load("before", AssetManager.TYPERES.ETE_PREFAB);
            var trace = new SceneObject("trace").Add<DLCTrace>();
            foreach (var name in new[] { "one", "two", "one" })
                AssetManager.Load(name, AssetManager.TYPERES.ETE_PREFAB);
            Loop.TellQuit();
            EngineObject.DestroyNow(trace.sceneObject);
            Assert.That(File.ReadAllLines(Directory.GetFiles(AppPaths.Data, "AssetsRequirement.*").Single()), Is.EqualTo(new[] { "one.prefab;0", "two.prefab;0" }));
        }
        finally
        {
            Directory.Delete(AppPaths.Data, recursive: true);
            AppPaths.Data = data;
        }
    }
}
