using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using Vela.Bench;
using Vela.Engine;

// ./bench runs all benches, ./bench NAME … only those. Several have a program each: much of the game's state is one for the program.
const string brief = "--brief"; // for those that take minutes when they are asked for alone
var names = args.Where(static arg => arg != brief).ToArray();
var chosen = Assembly.GetExecutingAssembly().GetTypes().Select(static type => (Type: type, Mark: type.GetCustomAttribute<BenchAttribute>()!))
    .Where(bench => bench.Mark is not null && (names.Length == 0 || names.Contains(bench.Mark.Name))).OrderBy(static bench => bench.Type.Name).ToArray();
if (chosen.Length == 0)
{
    Console.Error.WriteLine($"There is no bench called {string.Join(" or ", names)}. See ./bench --help");
    return 2;
}
if (chosen.Length == 1)
{
    var report = new Report();
    report.Start(chosen[0].Mark);
    ((IBench)Activator.CreateInstance(chosen[0].Type)!).Run(report);
    GameWindow.Close();
    return report.AllHeld ? 0 : Report.Missed;
}
// Some at once: all measure processor time or the middle of many frames, which their neighbours hardly change.
const int atOnce = 4;
var allHeld = true;
Parallel.ForEach(Partitioner.Create(chosen, EnumerablePartitionerOptions.NoBuffering), new() { MaxDegreeOfParallelism = atOnce }, bench =>
{
    var start = new ProcessStartInfo("dotnet", [Assembly.GetExecutingAssembly().Location, bench.Mark.Name, brief]) { RedirectStandardOutput = true };
    using var program = Process.Start(start)!;
    var told = program.StandardOutput.ReadToEnd();
    program.WaitForExit();
    lock (chosen)
    {
        Console.Write(told);
        allHeld &= program.ExitCode == 0;
        if (program.ExitCode is not (0 or Report.Missed))
            Console.WriteLine($"  it crashed, with {program.ExitCode}");
    }
});
return allHeld ? 0 : Report.Missed;
