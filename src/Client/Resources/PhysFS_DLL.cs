/*
 * Binds the C functions of the PhysicsFS library for PhysFS, which mounts and looks things up, and
 * PhysFSFileStream, which works on one open file. Nothing is checked here: a call hands back the
 * library's bare result, and the two callers turn zero, a null pointer or a negative count into
 * false, null or a PhysFSException. Text comes back as a raw pointer because the library owns that
 * memory, and a string return type would have the marshaller free it.
 */
using System.Runtime.InteropServices;

namespace Vela.GameResource;

/// <summary>The library behind <see cref="PhysFS"/>. Between its end and its next start most of these crash the program.</summary>
static partial class PhysFS_DLL
{
    public const string PHYSFS_DLLNAME = NativeLibraries.PhysFS;

    /// <summary>
    /// An explicit static constructor runs before the first call of an import, so the library is
    /// set up by then. Reading the constant above doesn't trigger it.
    /// </summary>
    static PhysFS_DLL() => NativeLibraries.Use();

    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_isInit();
    /// <summary>
    /// Fails when the library is already running, so PhysFS.Initialize asks PHYSFS_isInit first.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_init(string program);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_deinit();
    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getLastError();
    /// <summary>
    /// Takes only lists, such as the search path, and not single texts. PhysFS.Texts copies all
    /// entries before it calls this.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME)] public static partial void PHYSFS_freeList(nint list);

    // What is mounted

    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_addToSearchPath(string path, int append);
    /// <summary>
    /// Zero means the entry is still mounted. PhysFS.Insert stops there and mounts again what it
    /// had taken out.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_removeFromSearchPath(string path);
    /// <summary>
    /// An array of text pointers that ends with a null one: two entries in a 64-bit process lie at
    /// bytes 0 and 8, the null at 16.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getSearchPath();
    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getWriteDir();
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_setWriteDir(string? path);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)]
    public static partial int PHYSFS_setSaneConfig(string organization, string program, string? archives, int includeCdRoms, int archivesFirst);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial void PHYSFS_permitSymbolicLinks(int allow);

    // The files of the tree

    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial nint PHYSFS_enumerateFiles(string folder);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_exists(string file);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_isDirectory(string file);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_isSymbolicLink(string file);
    /// <summary>
    /// A null pointer when nothing mounted holds the file, which GetFileInfo reports as NotExists.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial nint PHYSFS_getRealDir(string file);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial long PHYSFS_getLastModTime(string file);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_mkdir(string folder);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial int PHYSFS_delete(string file);

    // An open file

    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial nint PHYSFS_openRead(string file);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial nint PHYSFS_openWrite(string file);
    [LibraryImport(PHYSFS_DLLNAME, StringMarshalling = StringMarshalling.Utf8)] public static partial nint PHYSFS_openAppend(string file);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_setBuffer(nint file, ulong size);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial long PHYSFS_fileLength(nint file);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial long PHYSFS_tell(nint file);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_eof(nint file);
    /// <summary>
    /// The position is unsigned: -1 would turn into 18446744073709551615, so Seek refuses negative
    /// offsets before the cast.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_seek(nint file, ulong position);
    /// <summary>
    /// Counts whole items of the given size. The stream passes size 1, so the result is bytes: 0 at
    /// the end, -1 on failure.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME)] public static unsafe partial long PHYSFS_read(nint file, byte* to, uint size, uint count);
    [LibraryImport(PHYSFS_DLLNAME)] public static unsafe partial long PHYSFS_write(nint file, byte* from, uint size, uint count);
    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_flush(nint file);
    /// <summary>
    /// After zero the handle is still valid; after success it must not be used again.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME)] public static partial int PHYSFS_close(nint file);

    // The device

    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getDirSeparator();
    /// <summary>
    /// A list like the search path, to be released with PHYSFS_freeList.
    /// </summary>
    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getCdRomDirs();
    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getBaseDir();
    [LibraryImport(PHYSFS_DLLNAME)] public static partial nint PHYSFS_getUserDir();
}
