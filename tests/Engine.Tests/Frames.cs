using System.Diagnostics;

namespace Vela.Engine.Tests;

/// <summary>Frames on the computer's clock, while other threads work.</summary>
public static class Frames
{
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2); // only against hanging: a busy machine takes its time

    /// <summary>Plays frames until something is so; false when it never was.</summary>
    public static bool Until(Func<bool> isSo)
    {
        for (var watch = Stopwatch.StartNew(); !isSo(); Thread.Sleep(1))
        {
            if (watch.Elapsed > Patience)
                return false;
            Loop.Frame(.02f);
        }
        return true;
    }
}
