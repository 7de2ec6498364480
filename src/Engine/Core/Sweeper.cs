using System.Runtime;

namespace Vela.Engine;

/// <summary>
/// Clears away new objects that nobody needs any more while a frame has time for it. Left alone, the runtime does so in the
/// busiest frame, and then with so much at once that a player feels it.
/// </summary>
static class Sweeper
{
    /// <summary>New bytes from which on it is worth it.</summary>
    const long Enough = 3 << 20;
    /// <summary>Milliseconds of work that leave time for it, whatever is usual: in sight of the player, and behind the loading screen.</summary>
    const double Light = 6, LightBehind = 15;

    static long _before;
    static int _times;
    static double _usual;

    /// <summary>Else the runtime now and then stops everything to look through all memory and press it together, even when only what is new was to be cleared.</summary>
    static Sweeper() => GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;

    /// <param name="worked">How long the frame has worked.</param>
    public static void EndFrame(TimeSpan worked)
    {
        var (times, bytes, length) = (GC.CollectionCount(0), GC.GetTotalAllocatedBytes() - LastingMemory.Bytes, worked.TotalMilliseconds);
        _usual += (length - _usual) / 8;
        if (times == _times && (bytes - _before < Enough || length > Math.Max(_usual, SceneDrawing.WasCovered ? LightBehind : Light)))
            return;
        if (times == _times)
            GC.Collect(1);
        (_times, _before) = (GC.CollectionCount(0), bytes);
    }
}
