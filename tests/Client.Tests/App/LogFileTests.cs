/*
 * Checks the file that LogAgent writes for LogHelper: that nothing is lost or reordered on
 * quitting, and that it stops growing at a limit. Each test opens a StartStage first, which moves
 * AppPaths.Data to a temporary folder and sets the clock, and then calls InitLogHelper. The file
 * is found through currentLogName, and it is read after Loop.TellQuit or StopLogToFile.
 */
namespace Vela.Client.Tests.App;

public class LogFileTests
{
    [Test]
    public void AllLinesOfAllThreadsAreInTheFileWhenTheGameQuits()
    {
        const int threads = 8, lines = 2000;
        using var stage = new StartStage();
        new SceneObject().Add<AppLifeCircle>();
        LogAgent.InitLogHelper();
        Parallel.For(0, threads, new() { MaxDegreeOfParallelism = threads }, static thread =>
        {
            for (var i = 0; i < lines; i++)
                LogHelper.Info($"{thread} {i}");
        });
        LogHelper.Warning("careful");
        LogHelper.Error("broken");
        Loop.TellQuit();

        var records = File.ReadAllLines(Path.Combine(AppPaths.Data, "logs", LogAgent.currentLogName));
        Assert.Multiple(() =>
        {
            for (var thread = 0; thread < threads; thread++)
                Assert.That(records.Where(r => r.Split('\t') is [_, "D", var text] && text.StartsWith($"{thread} ")).Select(static r => int.Parse(r.Split(' ')[^1])),
                    Is.EqualTo(Enumerable.Range(0, lines)), "each once, in the order of its thread");
            Assert.That(records, Has.Member("01/01/2030 12:00:00\tW\tcareful").And.Member("01/01/2030 12:00:00\tE\tbroken"));
            Assert.That(records.SkipWhile(static r => !r.EndsWith("broken")).Skip(1), Has.Some.Contains(nameof(AllLinesOfAllThreadsAreInTheFileWhenTheGameQuits)), "with the way to the error");
        });
    }

    [Test]
    public void NobodyCanFillTheDiskWithLines()
    {
        const int longest = 50 << 20;
        using var stage = new StartStage();
        LogAgent.InitLogHelper();
        for (var i = 0; i < 1000; i++)
            LogHelper.Info("odd");
        // Sixty texts of a little over 1 MiB pass the limit of 50 MiB. The number in front makes
        // each one different, so they don't count as repeats as "odd" does.
        for (var i = 0; i < 60; i++)
            LogHelper.Info(i + new string('x', 1 << 20));
        var file = Path.Combine(AppPaths.Data, "logs", LogAgent.currentLogName);
        SpinWait.SpinUntil(() => new FileInfo(file) is { Exists: true, Length: >= longest }, TimeSpan.FromMinutes(2)); // a busy disk takes its time
        LogHelper.StopLogToFile();

        // The 2 MiB leave room for the line that crosses the limit and for the closing notice.
        Assert.That(new FileInfo(file).Length, Is.InRange(longest, longest + (2 << 20)));
        var records = File.ReadAllLines(file);
        Assert.That(records.Count(static r => r.EndsWith("odd")), Is.EqualTo(22), "twenty times, and then the hundredth and the thousandth");
        Assert.That(records[^1], Does.StartWith("The log is full"));
        File.Delete(file);
    }
}
