using System.Diagnostics;
using Vela.Client;
using Vela.Engine;

namespace Vela.Bench;

[Bench("tables", "all data tables, as the game loads them at its start")]
sealed class TablesBench : IBench
{
    public void Run(Report report)
    {
        var lines = "";
        Log.Received += (text, _, _) => lines += text.StartsWith("[Table]", StringComparison.Ordinal) ? text : "";
        AssetManager.Init();
        using var process = Process.GetCurrentProcess();
        var cpu = process.TotalProcessorTime;
        var done = false;
        TemplateManager.Init(() => done = true);
        double longest = 0;
        while (!done)
        {
            var start = Stopwatch.GetTimestamp();
            Loop.Frame(0.01f);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Thread.Sleep(1);
        }
        process.Refresh();
        report.Time("processor time on all threads", (process.TotalProcessorTime - cpu).TotalMilliseconds, 300);
        report.Note("longest frame meanwhile", longest, " ms");
        Console.WriteLine("  " + lines);
    }
}
