/*
 * Measures the loading of 283 made tables while frames go on: the processor time of all threads
 * and the longest single frame. Run points the static content path and load limit at its own
 * values and puts the old ones back even after a failure. Load starts TemplateManager and runs
 * frames until its callback sets done.
 */
using System.Diagnostics;
using Vela.Client;
using Vela.Engine;
using Vela.GameResource;

namespace Vela.Bench;

[Bench("tables", "283 tables with 50 rows of 15 columns each, as the game loads them at its start")]
sealed class TablesBench : IBench
{
    public void Run(Report report)
    {
        var (content, loads) = (AppPaths.Content, ResourceConfig.maxTryLoadNumPer);
        // The assignment inside the argument moves the content path before Make runs, and so
        // before the managers start.
        var names = MadeTables.Make(AppPaths.Content = Path.Combine(AppPaths.Data, "tables"), count: 283);
        try
        {
            AssetManager.Init();
            ResourceMainfest.LoadMainfest();
            ResourceConfig.maxTryLoadNumPer = 64;
            Load(report, names);
        }
        finally
        {
            TemplateManager.UnInit();
            AssetManager.UnInit();
            (AppPaths.Content, ResourceConfig.maxTryLoadNumPer) = (content, loads);
        }
    }

    static void Load(Report report, IReadOnlyList<string> names)
    {
        using var process = Process.GetCurrentProcess();
        var cpu = process.TotalProcessorTime;
        var done = false;
        double longest = 0;
        TemplateManager.Init(names, () => done = true);
        while (!done)
        {
            var start = Stopwatch.GetTimestamp();
            Loop.Frame(0.01f);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // Sleeping adds next to nothing to the processor time, and lies outside the measured
            // frame.
            Thread.Sleep(1);
        }
        process.Refresh();
        report.Time("processor time on all threads", (process.TotalProcessorTime - cpu).TotalMilliseconds, 300);
        report.Note("longest frame meanwhile", longest, " ms");
    }
}
