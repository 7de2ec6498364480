using System.Text;

namespace Vela.Client;

/// <summary>Writes the log file on a thread of its own. Any thread may add lines, and none waits for the disk.</summary>
public sealed class LogWriter
{
    const int BlockSize = 1000; // characters that are worth a write
    const int PauseMs = 100, LongestEndMs = 5000;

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
        thread.Join(LongestEndMs);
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
        for (var isLast = false; !isLast;)
        {
            isLast = _ending.Wait(PauseMs);
            lock (rwlock)
                (lines, _waiting) = (_waiting, lines);
            foreach (var (text, time, kind) in lines)
                block.Append($"{time:G}\t{Letter(kind)}\t{text}\n");
            lines.Clear();
            if (block.Length <= BlockSize && !isLast)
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
