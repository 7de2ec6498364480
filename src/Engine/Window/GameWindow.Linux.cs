using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vela.Engine;

public static unsafe partial class GameWindow
{
    /// <summary>Under glibc the software renderer would hand its memory back in every frame, which makes it up to four times slower.</summary>
    static void KeepMemory()
    {
        const int trimThreshold = -1, mapThreshold = -3;
        try
        {
            mallopt(trimThreshold, 2_000_000_000);
            mallopt(mapThreshold, 32 << 20);
        }
        catch (EntryPointNotFoundException)
        {
            // another C library, without the trouble
        }
    }

    [DllImport("libc")]
    static extern int mallopt(int what, int value);

    /// <summary>By itself the screen's library ends the whole program at an error, as where a driver is missing. The failed call tells us anyway.</summary>
    static void OutliveScreenErrors()
    {
        try
        {
            XSetErrorHandler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // no such screen here
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Ignore(nint display, nint error) => 0;

    [DllImport("libX11.so.6")]
    static extern nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
