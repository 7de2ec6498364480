using System.Runtime.CompilerServices;

namespace Vela.Engine;

/// <summary>
/// Arrays for what is loaded and then stays: meshes, sounds. Whoever clears away new objects passes these by. Among the
/// others they would be copied to fresh memory at the next clearing, in the middle of a frame.
/// </summary>
static class LastingMemory
{
    static long _bytes;

    /// <summary>Of all arrays made so far.</summary>
    public static long Bytes => Interlocked.Read(ref _bytes);

    public static T[] Array<T>(int length) where T : unmanaged
    {
        Interlocked.Add(ref _bytes, (long)length * Unsafe.SizeOf<T>());
        return GC.AllocateArray<T>(length, pinned: true);
    }
}
