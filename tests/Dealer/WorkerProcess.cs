using System.Diagnostics;

namespace Vela.Dealer;

/// <summary>
/// A test program that plays one group after another: the game is read, compiled and warm once for all of them. Its answers
/// are lines that begin with a sign of their own, with tabs between the words.
/// </summary>
sealed class WorkerProcess
{
    const int LinesKept = 30;
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(20), PatienceAtTheEnd = TimeSpan.FromMinutes(2);

    readonly Process _process;
    readonly List<string> _played = [];
    /// <summary>What else it wrote last: it tells where a crash came from.</summary>
    readonly Queue<string> _said = [];

    public WorkerProcess(string program, string word)
    {
        Program = program;
        _process = Process.Start(new ProcessStartInfo("dotnet", [program, word])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true,
        })!;
    }

    public string Program { get; }

    public long Memory
    {
        get
        {
            _process.Refresh();
            return _process.HasExited ? 0 : _process.WorkingSet64;
        }
    }

    /// <summary>The groups that it has played so far.</summary>
    public string Past => _played.Count == 0 ? "" : $"Played before in the same process: {string.Join(", ", _played)}";

    /// <summary>Answers what went wrong, if anything did. The process is of no more use then.</summary>
    public async Task<string?> Play(string group, Action<string[]> hear)
    {
        _said.Clear();
        try
        {
            await _process.StandardInput.WriteLineAsync(group);
            await _process.StandardInput.FlushAsync();
        }
        catch (IOException)
        {
            // It has ended: that shows at once.
        }
        var problem = await Hear(hear);
        _played.Add(group);
        return problem;
    }

    /// <summary>Hears what it says until it has come to an end with what it does.</summary>
    public async Task<string?> Hear(Action<string[]> hear)
    {
        var isWhole = false;
        var listening = Task.Run(() =>
        {
            while (!isWhole && _process.StandardOutput.ReadLine() is { } line)
                if (line.IndexOf('\u0001') is >= 0 and var start)
                {
                    string[] answer = [.. line[(start + 1)..].Split('\t').Select(Plain)];
                    hear(answer);
                    isWhole = answer[0] == "end";
                }
                else
                {
                    _said.Enqueue(line);
                    if (_said.Count > LinesKept)
                        _said.Dequeue();
                }
        });
        if (await Task.WhenAny(listening, Task.Delay(Patience)) != listening)
        {
            _process.Kill(entireProcessTree: true);
            return $"it hangs: given up after {Patience.TotalMinutes} minutes";
        }
        await listening;
        if (isWhole)
            return null;
        await _process.WaitForExitAsync();
        return $"its process crashed, with {_process.ExitCode}\n{string.Join('\n', _said)}".Trim();
    }

    /// <summary>Answers what went wrong at the end, if anything did.</summary>
    public async Task<string?> End()
    {
        if (_process.HasExited)
            return null; // that was told
        _process.StandardInput.Close();
        var rest = _process.StandardOutput.ReadToEndAsync();
        await Task.WhenAny(_process.WaitForExitAsync(), Task.Delay(PatienceAtTheEnd));
        if (!_process.HasExited)
        {
            _process.Kill(entireProcessTree: true);
            return "its process doesn't end";
        }
        return _process.ExitCode == 0 ? null : $"its process crashed at the end, with {_process.ExitCode}";
    }

    static string Plain(string word) => word.Replace(@"\\", "\u0002").Replace(@"\n", "\n").Replace(@"\t", "\t").Replace("\u0002", @"\");
}
