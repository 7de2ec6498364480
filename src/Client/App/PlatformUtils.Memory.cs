/*
 * Lets the caller's next step run only if memory suffices: the callback runs synchronously, before
 * the check returns, or not at all, and then a message box whose button quits takes its place.
 */
namespace Vela.Client;

public sealed partial class PlatformUtils
{
    /// <summary>Devices with this many megabytes are never asked for free memory.</summary>
    const float PlentyOfMemory = 1536;
    const int GLES3 = 0x30000;

    /// <summary>Calls back when the device has enough memory left; otherwise the player is told, and can only leave.</summary>
    public static void CheckEnoughMemory(bool bBeforeUpdate, Action? callBack)
    {
        // Read even when the check is skipped below, since the log line reports them all.
        float free = GetAvailMemory(), app = GetAppMemory(), total = GetTotalMemory();
        var gles = GetGLESVersion();
        Log.Info($"Current Memory:{free}MB, GLESVersion:{gles:X}, Total Memory:{total}MB, App Memory:{app}MB");
        if (total >= PlentyOfMemory || !Config.bLimitMemory)
        {
            Log.Info($"Skip limit memory, {(Config.bLimitMemory ? "total memory is enough!" : "config is disabled!")}");
            callBack?.Invoke();
            return;
        }
        // The GLES version picks the pair of limits: 0x20000 is below 0x30000 and takes a GL one.
        var limit = (gles < GLES3, bBeforeUpdate) switch
        {
            (true, true) => Config.minGLRunMemory,
            (true, false) => Config.minGLUpdateMemory,
            (false, true) => Config.minRunMemory,
            (false, false) => Config.minUpdateMemory,
        };
        // What the game already holds counts as available: 300 free and 200 held pass a limit of
        // 499, but not 500.
        var enough = free + app > limit;
        Log.Info($"Memory Check result is {enough}!");
        if (enough)
        {
            callBack?.Invoke();
            return;
        }
        Log.Error($"Memory not enough {(bBeforeUpdate ? "before" : "after")} update, Memory:{free}MB, GLESVersion:{gles:X}");
        SystemPrompt.ShowMsgBox("", Config.GetUdpateLangage("LessFreeMemory"), funOk: static _ => GameWindow.Quit(), sureText: Config.GetUdpateLangage("ExitBtn"));
    }
}
