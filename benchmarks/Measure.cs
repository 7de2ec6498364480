using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vela.Bench;

/// <summary>What frames cost.</summary>
static unsafe class Measure
{
    /// <summary>A driver whose functions are there but do nothing: what remains is the engine's own time.</summary>
    public static GL IdleDriver => GL.GetApi(static _ => (nint)(delegate* unmanaged[Cdecl]<nint>)&Nothing);

    /// <summary>The window's own driver, which keeps and sends all as ever, but never comes to any pixels.</summary>
    public static GL DriverWithoutPixels => GL.GetApi(static name => name.StartsWith("glDraw") && name != "glDrawBuffers" || name is "glClear" or "glBlitFramebuffer"
        ? (nint)(delegate* unmanaged[Cdecl]<nint>)&Nothing
        : SDL.SDL3.SDL_GL_GetProcAddress(name));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Nothing() => 0;

    /// <summary>Bytes that a frame allocates on this thread.</summary>
    public static double Bytes(Action frame, int frames = 30)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++)
            frame();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
    }

    /// <summary>Milliseconds of the middle one of many, so that a busy machine counts little.</summary>
    public static double Time(Action frame, int frames = 200)
    {
        for (var i = 0; i < 10; i++)
        {
            for (var j = 0; j < frames / 10; j++)
                frame();
            Thread.Sleep(50); // the compiler makes its best code meanwhile
        }
        var times = new double[frames];
        for (var i = 0; i < frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[frames / 2];
    }
}
