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

    /// <summary>
    /// To a software renderer each picture is thousands of new pages of memory, and the frame that makes room for it waits for all of them.
    /// So the memory that it takes in the first scenes is mapped before, by another thread and in large pages.
    /// </summary>
    static void MapAhead()
    {
        const int block = 16 << 20, count = 24, inLargePages = 14, now = 23;
        const nint page = 2 << 20;
        var blocks = stackalloc nint[count];
        for (var i = 0; i < count; i++)
            blocks[i] = malloc(block);
        var (start, end) = ((blocks[0] + page - 1) / page * page, (blocks[count - 1] + block) / page * page);
        var areInARow = blocks[0] != 0 && end - start is > 0 and < (count + 1) * (nint)block;
        for (var i = count; i-- > 0;)
            free(blocks[i]); // the allocator keeps them for the next who asks
        if (areInARow && madvise(start, end - start, inLargePages) == 0)
            new Thread(() =>
            {
                for (var at = start; at < end && madvise(at, page, now) == 0; at += page) { }
            }) { IsBackground = true, Name = nameof(MapAhead) }.Start();
    }

    /// <summary>
    /// Where processors draw, the driver does so on a thread of its own: the game goes on meanwhile, and a picture is shown once both are done.
    /// It has to be told before it starts, so the missing device is what tells that there is no card. Who has chosen otherwise keeps that.
    /// </summary>
    static void LetDriverWorkBeside()
    {
        if (Directory.Exists("/dev/dri") && Directory.EnumerateFiles("/dev/dri", "renderD*").Any())
            return;
        const int keepOlder = 0;
        setenv("mesa_glthread", "true", keepOlder);
        setenv("MESA_DEBUG", "silent", keepOlder); // it would remark on that at each start
    }

    [DllImport("libc")]
    static extern int setenv([MarshalAs(UnmanagedType.LPUTF8Str)] string name, [MarshalAs(UnmanagedType.LPUTF8Str)] string value, int overwrite);
    [DllImport("libc")]
    static extern int mallopt(int what, int value);
    [DllImport("libc")]
    static extern nint malloc(nint size);
    [DllImport("libc")]
    static extern void free(nint block);
    [DllImport("libc")]
    static extern int madvise(nint start, nint length, int advice);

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
