using System.Runtime;
using System.Runtime.InteropServices;

namespace Vela.Drive;

/// <summary>
/// What the program takes of the machine's memory, in bytes: its own objects, all that is resident without the files that
/// it only reads, and what libraries have asked for, such as pictures, sounds and the renderer's.
/// </summary>
readonly record struct Footprint(long Objects, long Resident, long Libraries)
{
    /// <summary>After everything is gone that nobody holds.</summary>
    public static Footprint Take()
    {
        GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        var objects = GC.GetTotalMemory(forceFullCollection: true);
        if (!OperatingSystem.IsLinux())
            return new(objects, Environment.WorkingSet, 0);
        malloc_trim(0);
        var own = File.ReadLines("/proc/self/status").Where(static line => line.StartsWith("RssAnon:") || line.StartsWith("RssShmem:"))
            .Sum(static line => long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[^2]) << 10);
        var asked = mallinfo2();
        return new(objects, own, (long)(asked.InUse + asked.Mapped));
    }

    /// <summary>As the C library has it; only what is read here is named.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Asked
    {
        readonly nuint _arena, _free, _small, _maps;
        public readonly nuint Mapped;
        readonly nuint _most, _smallFree;
        public readonly nuint InUse;
        readonly nuint _allFree, _top;
    }

    [DllImport("libc")]
    static extern Asked mallinfo2();

    [DllImport("libc")]
    static extern int malloc_trim(nuint left);
}
