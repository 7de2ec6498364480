using System.Diagnostics;

namespace Vela.Play.Tests;

/// <summary>Every written scenario holds, each in a program of its own with a fresh player.</summary>
[Parallelizable(ParallelScope.Children)]
public class ScenarioTests
{
    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Scenarios");

    static IEnumerable<string> Names() => Directory.GetFiles(Folder, "*.txt").Select(Path.GetFileNameWithoutExtension).Order()!;

    [TestCaseSource(nameof(Names)), CancelAfter(300_000)]
    public void Holds(string name) => Play(name, "--headless");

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

    static void Play(string name, params string[] options)
    {
        var run = new ProcessStartInfo("dotnet")
        {
            ArgumentList = { Path.Combine(AppContext.BaseDirectory, "Vela.Drive.dll"), Path.Combine(Folder, name + ".txt"), "--fresh", "--data", Path.Combine(AppContext.BaseDirectory, "data", name + string.Concat(options.Take(1))) },
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        foreach (var option in options)
            run.ArgumentList.Add(option);
        using var process = Process.Start(run)!;
        var errors = process.StandardError.ReadToEndAsync();
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.That(process.ExitCode, Is.Zero, $"{output}\n{errors.Result}");
    }
}
