using System.Runtime.CompilerServices;

namespace Vela.Client.Core.Util;

public delegate void FnLogImp(string line);

/// <summary>
/// The core's own log, which needs nothing else to run. Logging never fails.
/// The game logs through <see cref="LogHelper"/>.
/// </summary>
public static class Log
{
    static FnLogImp? ms_LogFunc = WriteLog;
    static TextWriter? ms_streamWriter;

    /// <summary>Where the lines go; without a function, nowhere.</summary>
    public static void SetLogFunction(FnLogImp? fn) => ms_LogFunc = fn;

    public static void Trace(string str) => InnerTrace(str, ":");
    public static void Error(string str) => InnerTrace(str, "Error:");
    public static void Warning(string str) => InnerTrace(str, "Warning:");
    public static void Excep(Exception exin) => InnerTrace(exin.ToString(), "Exception:");

    static void InnerTrace(string str, string func, [CallerMemberName] string operation = "")
    {
        try
        {
            ms_LogFunc?.Invoke(nameof(Log) + operation + func + str);
        }
        catch (Exception)
        {
            // There is no other place to tell it.
        }
    }

    /// <summary>Writes a line to the file, at once.</summary>
    public static void WriteLog(string str)
    {
        var writer = GetWriter();
        writer.WriteLine(str);
        writer.Flush();
    }

    /// <summary>The open file; opening it drops what an earlier run wrote.</summary>
    public static TextWriter GetWriter() => ms_streamWriter ??= new StreamWriter("Error.log");

    public static void CloseFile()
    {
        try
        {
            ms_streamWriter?.Dispose();
        }
        catch (IOException)
        {
            // The disk is full: what could be written is there.
        }
        ms_streamWriter = null;
    }
}
