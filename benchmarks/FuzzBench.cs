/*
 * Throws damaged messages at client and server for 5 seconds with --brief, else for 120, in
 * batches of 20 rounds with a new seed each, and compares the memory held before and after.
 */
using System.Diagnostics;

namespace Vela.Bench;

[Bench("fuzz", "damaged messages to client and server; asked for alone, it runs for two minutes")]
sealed class FuzzBench : IBench
{
    public void Run(Report report)
    {
        var seconds = Environment.GetCommandLineArgs().Contains("--brief") ? 5 : 120;
        var watch = Stopwatch.StartNew();
        var (messages, refused) = (0, 0);
        var seed = Environment.TickCount;
        var before = GC.GetTotalMemory(forceFullCollection: true);
        // The time is looked at only between batches, so a batch once begun is finished.
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            using var fuzz = new ProtocolFuzz(seed++);
            for (var i = 0; i < 20; i++)
                fuzz.Round();
            messages += fuzz.Messages;
            refused += fuzz.Refused;
        }
        report.Note("messages", messages);
        report.Note("refused with a line in the log", refused);
        report.Count("megabytes kept", (GC.GetTotalMemory(forceFullCollection: true) - before) / 1e6, 20);
    }
}
