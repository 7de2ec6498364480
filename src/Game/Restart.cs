using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vela.Desktop;

/// <summary>Begins the game anew, as much of it is kept for the whole run.</summary>
static class Restart
{
    /// <summary>To be called when everything is saved and closed.</summary>
    public static void Begin(string[] args)
    {
        var program = Environment.ProcessPath!;
        var isRunByDotnet = Path.GetFileNameWithoutExtension(program) == "dotnet";
        string[] own = isRunByDotnet ? [Environment.GetCommandLineArgs()[0], .. args] : args;
        if (!OperatingSystem.IsWindows())
            execv(program, [program, .. own, null]); // in the place of this one: whoever waits for it goes on waiting
        using var game = Process.Start(program, own);
    }

    [DllImport("libc")]
    static extern int execv(string path, string?[] args);
}
