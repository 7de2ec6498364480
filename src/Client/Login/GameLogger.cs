/*
 * Writes trace lines behind one interface, either to the client's log, which reads the type as a
 * set of bits, or to the console, which prints its name.
 */
namespace Vela.Client;

/// <summary>Where the traces of the game's hub go.</summary>
public interface IGameLogger
{
    /// <param name="nLogType">Bits of <see cref="EmLogType"/>.</param>
    void TraceLog(int nLogType, string format, params Args args);
}

/// <summary>Into the client's log.</summary>
public sealed class EngineLogger : IGameLogger
{
    public void TraceLog(int nLogType, string format, params Args args)
    {
        // The gravest bit decides: warning together with debug is written once, as a warning. A
        // type with none of these bits writes nothing.
        var type = (EmLogType)nLogType;
        if ((type & (EmLogType.EM_LOG_EXCEPTION | EmLogType.EM_LOG_ERROR)) != 0)
            LogHelper.ErrorFormat(format, args);
        else if ((type & EmLogType.EM_LOG_WARNING) != 0)
            LogHelper.WarningFormat(format, args);
        else if ((type & (EmLogType.EM_LOG_INFO | EmLogType.EM_LOG_TRACE)) != 0)
            LogHelper.InfoFormat(format, args);
        else if ((type & EmLogType.EM_LOG_DEBUG) != 0)
            LogHelper.DebugFormat(format, args);
    }
}

/// <summary>To the console, for tools.</summary>
public sealed class GameLogger : IGameLogger
{
    public void TraceLog(int nLogType, string format, params Args args)
    {
        // Combined bits without a name of their own give null, and the first brackets stay empty.
        var type = Enum.GetName((EmLogType)nLogType);
        Console.WriteLine($"[{type}][{Clock.Now.ToLongDateString()}]{string.Format(format, args)}");
    }
}
