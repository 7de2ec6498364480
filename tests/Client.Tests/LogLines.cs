namespace Vela.Client.Tests;

/// <summary>What is logged while it lives.</summary>
sealed class LogLines : IDisposable
{
    readonly List<string> _lines = [];

    public LogLines() => Log.Received += Note;
    public void Dispose() => Log.Received -= Note;

    /// <summary>The lines since the last call.</summary>
    public string[] Take()
    {
        lock (_lines)
        {
            var lines = _lines.ToArray();
            _lines.Clear();
            return lines;
        }
    }

    void Note(string text, string stackTrace, LogMessageKind kind)
    {
        lock (_lines)
            _lines.Add(text);
    }
}
