using System.Diagnostics;

namespace Vela.Play.Tests;

/// <summary>Every written scenario holds, each in a program of its own with a fresh player.</summary>
[Parallelizable(ParallelScope.Children)]
public class ScenarioTests
{
    const string Usual = "Scenarios", FromBase = "Downloads";

    static string FolderOf(string kind) => Path.Combine(AppContext.BaseDirectory, kind);
    static IEnumerable<string> Names(string kind) => Directory.GetFiles(FolderOf(kind), "*.txt").Select(Path.GetFileNameWithoutExtension).Order()!;

    [TestCaseSource(nameof(Names), [Usual]), CancelAfter(300_000)]
    public void Holds(string name) => Play(name, "--headless");

    /// <summary>With the base package alone: all else is downloaded, on the computer's clock.</summary>
    [TestCaseSource(nameof(Names), [FromBase]), CancelAfter(300_000)]
    public void HoldsWithDownloads(string name) => Play(name, "--headless", "--packages");

    /// <summary>What is drawn changes nothing in the game.</summary>
    [Test, CancelAfter(300_000)]
    public void TheRoadHoldsWhenItIsDrawn() => Play("road", "--shots", Path.Combine(AppContext.BaseDirectory, "shots"));

    [Test, CancelAfter(300_000)]
    public void TwoRunsLeaveTheSameLog()
    {
        Assert.That(LogOf("first"), Is.EqualTo(LogOf("second")).And.Length.GreaterThan(1000));

        static string LogOf(string run)
        {
            var folder = Path.Combine(AppContext.BaseDirectory, "data", run);
            Play("hunt", "--headless", "--data", folder);
            return File.ReadAllText(Directory.GetFiles(Path.Combine(folder, "logs")).Single());
        }
    }

    /// <summary>Some minutes of play at random. When it fails, ./drive --soak MINUTES SEED repeats it.</summary>
    [TestCase(1), TestCase(2), CancelAfter(300_000)]
    public void NothingGoesWrongInAnyOrder(int seed)
    {
        using var process = Start("--soak", "6", seed.ToString(), "--data", Path.Combine(AppContext.BaseDirectory, "data", $"soak{seed}"));
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.That(process.ExitCode, Is.Zero, output);
    }

    [Test, CancelAfter(300_000)]
    public void AfterACrashTheLogIsComplete()
    {
        var (file, folder) = (Path.GetTempFileName(), Path.Combine(AppContext.BaseDirectory, "data", "crash"));
        File.WriteAllText(file, "wait panel LoginPanel\ncrash \"the last straw\"");
        using var process = Start(file, "--headless", "--fresh", "--data", folder);
        process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.That(process.ExitCode, Is.EqualTo(3));
        var log = File.ReadAllText(Directory.GetFiles(Path.Combine(folder, "logs")).Single());
        Assert.That(log, Does.Contain(">>> OnGameRun").And.Contain("The game ends by an error. Player: none").And.Match("the last straw\\s+at .*Crash"));
    }

    static void Play(string name, params string[] options)
    {
        using var process = Start([Path.Combine(FolderOf(options.Contains("--packages") ? FromBase : Usual), name + ".txt"), "--fresh", "--data", Path.Combine(AppContext.BaseDirectory, "data", name + string.Concat(options.Take(1))), .. options]);
        var errors = process.StandardError.ReadToEndAsync();
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.That(process.ExitCode, Is.Zero, $"{output}\n{errors.Result}");
    }

    static Process Start(params string[] options) => Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Vela.Drive.dll"), .. options])
    {
        RedirectStandardOutput = true, RedirectStandardError = true,
    })!;
}
