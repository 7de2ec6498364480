/*
 * Filters messages by logLevel and hands those that pass to the engine's Log. The file is fed from
 * the other side: StartLogToFile subscribes to Log.Received, so it also gets what is written to
 * Log directly, which logLevel doesn't hold back. StopLogToFile ends that and releases the
 * uploads.
 */
namespace Vela.Client;

/// <summary>
/// The order is the filter: Lets compares the numbers, so at Warning (1) Error (0) passes and Info
/// (2) doesn't.
/// </summary>
public enum LogLevel { Error, Warning, Info, Debug }

/// <summary>
/// How every part of the client logs. A higher level lets more through, a negative one nothing.
/// The thresholds of the overloads differ on purpose: tools filter by them.
/// </summary>
public static partial class LogHelper
{
    public static LogLevel logLevel { get; set; } = LogLevel.Info;

    static bool Lets(LogLevel level) => logLevel >= level;

    public static void Debug(object? message) => Write(LogLevel.Debug, LogMessageKind.Log, message);
    public static void DebugFormat(string format, params Args args) => WriteFormat(LogLevel.Debug, LogMessageKind.Log, format, args);
    public static void Info(object? message) => Write(LogLevel.Info, LogMessageKind.Log, message);
    public static void InfoFormat(string format, params Args args) => WriteFormat(LogLevel.Info, LogMessageKind.Log, format, args);
    public static void Warning(object? message) => Write(LogLevel.Warning, LogMessageKind.Warning, message);
    public static void WarningFormat(string format, params Args args) => WriteFormat(LogLevel.Warning, LogMessageKind.Warning, format, args);
    public static void Error(object? message) => Write(LogLevel.Error, LogMessageKind.Error, message);
    /// <summary>
    /// At logLevel Error this stays silent while Error still writes: the threshold is Warning, only
    /// the kind is Error.
    /// </summary>
    public static void ErrorFormat(string format, params Args args) => WriteFormat(LogLevel.Warning, LogMessageKind.Error, format, args);

    // With the object that the message is about.
    public static void Warning(object? message, EngineObject context) => Write(LogLevel.Info, LogMessageKind.Warning, $"{message} ({context.name})");
    public static void WarningFormat(EngineObject context, string format, params Args args) => WriteFormat(LogLevel.Warning, LogMessageKind.Warning, With(context, format), args);
    public static void ErrorFormat(EngineObject context, string format, params Args args) => WriteFormat(LogLevel.Warning, LogMessageKind.Error, With(context, format), args);

    /// <summary>
    /// The name becomes part of a format string, so its braces are doubled: an object "a{0}" is
    /// logged as "a{0}" and takes no argument.
    /// </summary>
    static string With(EngineObject context, string format) => $"{format} ({context.name.Replace("{", "{{").Replace("}", "}}")})";

    public static void Exception(Exception e)
    {
        if (Lets(LogLevel.Error))
            Log.Exception(e);
    }

    static void Write(LogLevel level, LogMessageKind kind, object? message)
    {
        if (Lets(level))
            Log.Write(message?.ToString() ?? "", kind);
    }

    static void WriteFormat(LogLevel level, LogMessageKind kind, string format, Args args)
    {
        if (Lets(level))
            Log.Write(string.Format(format, args), kind);
    }

    /// <summary>From now on every message of the program goes to a file, too.</summary>
    public static void StartLogToFile(string path)
    {
        // The writer is set up before the first message can reach it. Removing the handler before
        // adding it keeps one subscription when this is called twice, or each line would be
        // written twice.
        LogWriter.instance.Setup(path);
        Log.Received -= HandleEngineLogThreaded;
        Log.Received += HandleEngineLogThreaded;
    }

    /// <summary>The file is complete when this returns.</summary>
    public static void StopLogToFile()
    {
        // Unsubscribed first, so that new messages no longer head for a writer that is shutting
        // down.
        Log.Received -= HandleEngineLogThreaded;
        LogWriter.instance.Shutdown();
        LogUploader.StopAll();
    }

    static void HandleEngineLogThreaded(string text, string stackTrace, LogMessageKind kind)
    {
        LogWriter.instance.AppendLog(text, kind);
        // Only failures bring their stack trace, as an entry of its own after the text.
        if (kind is LogMessageKind.Error or LogMessageKind.Assert or LogMessageKind.Exception)
            LogWriter.instance.AppendLog(stackTrace, kind);
    }
}
