namespace Vela.Engine;

public enum LogMessageKind { Error, Assert, Warning, Log, Exception }

public delegate void LogHandler(string text, string stackTrace, LogMessageKind kind);

/// <summary>Where every message of the program passes. Handlers get it to files, consoles and tests.</summary>
public static class Log
{
    /// <summary>Raised on whatever thread logged.</summary>
    public static event LogHandler? Received;

    static int _errors;

    /// <summary>Errors, failed assertions and exceptions so far.</summary>
    public static int ErrorCount => Volatile.Read(ref _errors);

    public static void Info(string text) => Write(text, LogMessageKind.Log);
    public static void Warning(string text) => Write(text, LogMessageKind.Warning);
    public static void Error(string text) => Write(text, LogMessageKind.Error);
    public static void Exception(Exception e) => Write($"{e.GetType().Name}: {e.Message}", LogMessageKind.Exception, e.ToString());

    public static void Write(string text, LogMessageKind kind, string? stackTrace = null)
    {
        var serious = kind is LogMessageKind.Error or LogMessageKind.Assert or LogMessageKind.Exception;
        if (serious)
            Interlocked.Increment(ref _errors);
        if (Received is not { } handlers)
            return;
        // Only serious kinds are written with their stack, and walking the stack is dear.
        handlers(text, stackTrace ?? (serious ? Environment.StackTrace : ""), kind);
    }
}
