namespace Vela.Client;

/// <summary>When the program breaks off, the log file is complete and names the player.</summary>
public static class CrashReport
{
    /// <summary>How the program ends then.</summary>
    const int Crashed = 3;

    static bool _started;

    /// <summary>Whom to ask about it: the name of the role.</summary>
    public static string UserId { get; set; } = "";

    public static void Start()
    {
        if (_started)
            return;
        _started = true;
        AppDomain.CurrentDomain.UnhandledException += static (_, crash) =>
        {
            Log.Error($"The game ends by an error. Player: {(UserId == "" ? "none" : UserId)}");
            Log.Write(crash.ExceptionObject.ToString() ?? "", LogMessageKind.Exception, "");
            LogHelper.StopLogToFile();
            var told = $"The game has ended by an error. What happened stands in {LogAgent.LogFile}";
            Console.Error.WriteLine(told);
            if (GameWindow.IsOpen && !GameWindow.IsHidden)
                GameWindow.ShowProblem("Vela has ended", told);
            Environment.Exit(Crashed);
        };
    }
}
