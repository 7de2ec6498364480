/*
 * InitLogHelper names the run's log, thins out the old ones, opens the file and hooks
 * DeinitLogHelper to the app's end, which unhooks itself and closes the file.
 */
namespace Vela.Client;

/// <summary>Keeps the log file of this run, from the first line of the client to its end.</summary>
public static partial class LogAgent
{
    const int MostOldLogs = 20;

    public static string currentLogName { get; set; } = "";

    public static string LogFile => Path.Combine(AppPaths.Data, "logs", currentLogName);

    public static void InitLogHelper()
    {
        LogHelper.logLevel = LogLevel.Debug;
        LogHelper.InfoFormat("LogHelper is inited, current logLevel is {0} ... ", LogHelper.logLevel);
        // LogFile is put together from this name at each read, so the name must be set before the
        // folder and the file are asked for.
        currentLogName = $"game.{Clock.Now:yyMMdd-HHmmss}.log";
        var folder = Path.GetDirectoryName(LogFile)!;
        AppLifeCircle.onAppQuit += DeinitLogHelper;
        try
        {
            Directory.CreateDirectory(folder);
            // Newest first, so the 20 latest logs stay; this run's file comes on top of them.
            foreach (var old in new DirectoryInfo(folder).GetFiles("game.*.log").OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostOldLogs))
                old.Delete();
            LogHelper.StartLogToFile(LogFile);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"There is no log file of this run: {e.Message}"); // that is no reason not to play
        }
    }

    public static void DeinitLogHelper()
    {
        AppLifeCircle.onAppQuit -= DeinitLogHelper;
        LogHelper.StopLogToFile();
    }
}
