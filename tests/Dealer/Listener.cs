using System.Diagnostics;

namespace Vela.Dealer;

/// <summary>Hears the answers of a test program: lines that begin with a sign of their own, with tabs between the words.</summary>
static class Listener
{
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(20), PatienceAtTheEnd = TimeSpan.FromMinutes(2);

    /// <summary>Answers what went wrong, if anything did.</summary>
    public static async Task<string?> Hear(string program, string[] arguments, Action<string[]> hear)
    {
        using var process = Process.Start(new ProcessStartInfo("dotnet", [program, .. arguments])
        {
            RedirectStandardOutput = true,
            // To compile the same code twice pays only in longer runs.
            Environment = { ["DOTNET_TieredPGO"] = "0", ["DOTNET_TC_CallCountingDelayMs"] = "2000" },
        })!;
        var isWhole = false;
        var listening = Task.Run(() =>
        {
            while (!isWhole && process.StandardOutput.ReadLine() is { } line)
                if (line.IndexOf('\u0001') is >= 0 and var start)
                {
                    string[] answer = [.. line[(start + 1)..].Split('\t').Select(Plain)];
                    hear(answer);
                    isWhole = answer[0] == "end";
                }
        });
        if (await Task.WhenAny(listening, Task.Delay(Patience)) != listening)
        {
            process.Kill(entireProcessTree: true);
            return $"it hangs: given up after {Patience.TotalMinutes} minutes";
        }
        await listening;
        await Task.WhenAny(process.WaitForExitAsync(), Task.Delay(PatienceAtTheEnd));
        if (!process.HasExited)
        {
            process.Kill(entireProcessTree: true);
            return "its process doesn't end";
        }
        return isWhole && process.ExitCode == 0 ? null : $"its process crashed, with {process.ExitCode}";
    }

    static string Plain(string word) => word.Replace(@"\\", "\u0002").Replace(@"\n", "\n").Replace(@"\t", "\t").Replace("\u0002", @"\");
}
