using System.Text;

namespace Vela.Client;

/// <summary>Writes the log file on a thread of its own. Any thread may add lines, and none waits for the disk.</summary>
public sealed class LogWriter
{
    const int BlockSize = 1000; // characters that are worth a write
    const int PauseMs = 100, LongestEndMs = 5000;
    const long LongestFile = 50 << 20;
    /// <summary>A line that comes more often is written only the hundredth, thousandth … time, with its number.</summary>
    const int MostRepeats = 20, MostLinesKnown = 5000;

    readonly Lock rwlock = new();
    List<(string Text, DateTime Time, LogMessageKind Kind)> _waiting = [];
    readonly ManualResetEventSlim _ending = new();
    Thread? _thread;

    public static LogWriter instance { get; } = new();

    /// <summary>Opens a new file in place of an old one of this name. Throws when that can't be.</summary>
    public void Setup(string fileName)
    {
        if (_thread is not null)
            return;
        var file = new FileStream(fileName, FileMode.Create, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
        _ending.Reset();
        _thread = new Thread(() => DoWorkLoop(file)) { IsBackground = true, Name = nameof(LogWriter) };
        _thread.Start();
    }

    /// <summary>Ends it when all lines are written.</summary>
    public void Shutdown()
    {
        if (_thread is not { } thread)
            return;
        lock (rwlock)
            _thread = null;
        _ending.Set();
        thread.Join(Clock.Stepped ? Timeout.Infinite : LongestEndMs);
    }

    public void AppendLog(string text, LogMessageKind kind)
    {
        if (text == "")
            return;
        lock (rwlock)
            if (_thread is not null)
                _waiting.Add((text, Clock.Now, kind));
    }

    void DoWorkLoop(FileStream file)
    {
        using var end = file;
        var lines = new List<(string Text, DateTime Time, LogMessageKind Kind)>();
        var block = new StringBuilder();
        var seen = new Dictionary<string, int>();
        var isFull = false;
        for (var isLast = false; !isLast;)
        {
            isLast = _ending.Wait(PauseMs);
            lock (rwlock)
                (lines, _waiting) = (_waiting, lines);
            foreach (var (text, time, kind) in lines)
            {
                if (isFull)
                    break;
                if (seen.Count > MostLinesKnown)
                    seen.Clear();
                var count = seen[text] = seen.GetValueOrDefault(text) + 1;
                if (count <= MostRepeats)
                    block.Append($"{time:G}\t{Letter(kind)}\t{text}\n");
                else if (IsRound(count))
                    block.Append($"{time:G}\t{Letter(kind)}\t(for the {count}th time) {text}\n");
                isFull = file.Position + block.Length >= LongestFile;
                if (isFull)
                    block.Append("The log is full: what comes now isn't written.\n");
            }
            lines.Clear();
            if (block.Length == 0 || block.Length <= BlockSize && !isLast && !isFull)
                continue;
            try
            {
                file.Write(Encoding.UTF8.GetBytes(block.ToString()));
            }
            catch (IOException)
            {
                // The disk is full, perhaps not for long: later lines may still find room.
            }
            block.Clear();
        }
    }

    static bool IsRound(int count)
    {
        while (count % 10 == 0)
            count /= 10;
        return count == 1;
    }

    static string Letter(LogMessageKind kind) => kind switch
    {
        LogMessageKind.Error => "E",
        LogMessageKind.Assert => "A",
        LogMessageKind.Warning => "W",
        LogMessageKind.Log => "D",
        LogMessageKind.Exception => "X",
        _ => "",
    };
}
