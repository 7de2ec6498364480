using System.Diagnostics;
using System.Security.Cryptography;
using Vela.Dealer;
using Vela.Drive;
using Vela.Server;

namespace Vela.Play.Tests;

/// <summary>Every written scenario holds, each in a new game with a fresh player.</summary>
[Parallelizable(ParallelScope.Children)]
public class ScenarioTests
{
    const string Usual = "Scenarios", FromBase = "Downloads";

    /// <summary>They are read where they lie: a changed scenario needs no build.</summary>
    static string FolderOf(string kind) => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../..", kind));
    static IEnumerable<string> Names(string kind) => Directory.GetFiles(FolderOf(kind), "*.txt").Select(Path.GetFileNameWithoutExtension).Order()!;

    [OneTimeTearDown]
    public void End() => Worker.IsWorn = false; // the next game begins as in a new process

    /// <summary>Several follow each other in this process. ./drive FILE FILE… repeats that. SERVER="late,twice" ./test Play.Tests plays them beside a server that speaks in another order; see ./drive --help.</summary>
    [TestCaseSource(nameof(Names), [Usual])]
    public void Holds(string name)
    {
        FirstState.Keep();
        using var output = new Lines();
        using var game = new GameHost(new() { Fresh = true, Folder = FolderFor(name), Ways = Enum.Parse<ServerWays>(Environment.GetEnvironmentVariable("SERVER") ?? "usual", ignoreCase: true) });
        Assert.That(new Scenario(game, output, shots: null).Play(File.ReadLines(FileOf(Usual, name))), output.ToString());
    }

    /// <summary>They also stand in the output of the process, in case it crashes.</summary>
    sealed class Lines : StringWriter
    {
        readonly StreamWriter _output = new(Console.OpenStandardOutput()) { AutoFlush = true };

        public override void WriteLine(string? line)
        {
            base.WriteLine(line);
            _output.WriteLine(line);
        }
    }

    /// <summary>With the base package alone: all else is downloaded, on the computer's clock.</summary>
    [TestCaseSource(nameof(Names), [FromBase])]
    public void HoldsWithDownloads(string name) => Play(name, "--headless", "--packages");

    /// <summary>One whose list of files is broken, and one in which the game has met a broken file.</summary>
    [Test]
    public void TheNextStartFetchesDamagedPackagesAnew()
    {
        var folder = FolderFor("damaged");
        var packages = new DirectoryInfo(Path.Combine(folder, "abversion"));
        var start = Path.GetTempFileName();
        File.WriteAllLines(start, ["wait see NoticeView/labContent /downloaded/ 60", "tap NoticeView/btnConfirm", "wait panel LoginPanel 60", "web done", "wait idle 1", "errors 0"]);
        Run(start, "--fresh", "--data", folder, "--headless", "--packages");
        var sound = Prints();
        foreach (var package in packages.GetFiles("*.pkg"))
        {
            using var file = package.OpenWrite();
            file.Position = package.Name.StartsWith("abp") ? file.Length - 100 : file.Length / 2;
            file.Write(new byte[100]);
        }
        File.WriteAllText(packages.GetFiles("dlc*.pkg").Single().FullName + ".broken", "");
        Assert.That(Prints().Intersect(sound), Is.Empty);
        Run(start, "--data", folder, "--headless", "--packages");
        Assert.That(Prints(), Is.EqualTo(sound).And.Length.EqualTo(2));

        string[] Prints() => [.. packages.GetFiles("*.pkg").Select(static file => file.Name + Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file.FullName)))).Order()];
    }

    /// <summary>What is drawn changes nothing in the game.</summary>
    [Test]
    public void TheRoadHoldsWhenItIsDrawn() => Play("road", "--shots", Path.Combine(AppContext.BaseDirectory, "shots"));

    [Test]
    public void TwoRunsLeaveTheSameLog()
    {
        Assert.That(LogOf("first"), Is.EqualTo(LogOf("second")).And.Length.GreaterThan(1000));

        static string LogOf(string run)
        {
            var folder = FolderFor(run);
            Play("hunt", "--headless", "--data", folder);
            return File.ReadAllText(Directory.GetFiles(Path.Combine(folder, "logs")).Single());
        }
    }

    /// <summary>Some minutes of play at random. When it fails, ./drive --soak MINUTES SEED repeats it.</summary>
    [TestCase(1), TestCase(2)]
    public void NothingGoesWrongInAnyOrder(int seed)
    {
        using var process = Start("--soak", "6", seed.ToString(), "--data", FolderFor($"soak{seed}"));
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.That(process.ExitCode, Is.Zero, output);
    }

    [Test]
    public void AfterACrashTheLogIsComplete()
    {
        var (file, folder) = (Path.GetTempFileName(), FolderFor("crash"));
        File.WriteAllText(file, "wait panel LoginPanel\ncrash \"the last straw\"");
        using var process = Start(file, "--headless", "--fresh", "--data", folder);
        process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.That(process.ExitCode, Is.EqualTo(3));
        var log = File.ReadAllText(Directory.GetFiles(Path.Combine(folder, "logs")).Single());
        Assert.That(log, Does.Contain(">>> OnGameRun").And.Contain("The game ends by an error. Player: none").And.Match("the last straw\\s+at .*Crash"));
    }

    static string FileOf(string kind, string name) => Path.Combine(FolderOf(kind), name + ".txt");
    static string FolderFor(string run) => Path.Combine(AppContext.BaseDirectory, "data", run);

    /// <summary>In a program of its own.</summary>
    static void Play(string name, params string[] options) =>
        Run([FileOf(options.Contains("--packages") ? FromBase : Usual, name), "--fresh", "--data", FolderFor(name + string.Concat(options.Take(1))), .. options]);

    static void Run(params string[] options)
    {
        using var process = Start(options);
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
