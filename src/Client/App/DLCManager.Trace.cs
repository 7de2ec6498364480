namespace Vela.Client;

public sealed partial class DLCManager // for makers of the game: which bundles a role needed, and at which level
{
    public readonly record struct DLCTraceInfo(int roleLevel, string bundleName)
    {
        public override string ToString() => $"{bundleName},{roleLevel}";
    }

    static readonly Dictionary<string, DLCTraceInfo> tracedDLC = [];
    static StreamWriter? traceWriter;

    public static bool isDlcTraced { get; private set; }

    /// <summary>Writes a line for each bundle from now on.</summary>
    public static void StartDlcTrace()
    {
        StopDlcTrace();
        tracedDLC.Clear();
        var file = Path.Combine(AppPaths.Data, $"DLC.{Clock.Now:yyMMdd-HHmmss}.trace");
        traceWriter = new(file) { AutoFlush = true };
        isDlcTraced = true;
        LogHelper.Info("======>> start DLC trace @" + file);
    }

    /// <summary>A bundle is needed.</summary>
    public static void TraceDlcInfo(string bundleName)
    {
        if (!isDlcTraced || tracedDLC.ContainsKey(bundleName))
            return;
        var info = tracedDLC[bundleName] = new(GetRoleLevel, bundleName);
        traceWriter?.WriteLine(info);
    }

    public static void StopDlcTrace()
    {
        isDlcTraced = false;
        traceWriter?.Dispose();
        traceWriter = null;
    }
}
