using System.Runtime.InteropServices;

namespace Vela.GameResource;

public enum PhysFSFileState
{
    /// <summary>It lies as it is in a real file and can be read there.</summary>
    DirectAccess = 0,
    NotExists = -1,
    /// <summary>It must be read through a <see cref="PhysFSFileStream"/>.</summary>
    Compressed = -2,
}

public sealed class PhysFSException(string? message = null) : IOException(message ?? PhysFS.LastError);

/// <summary>
/// Folders and packages as one tree of files. Where several hold a file, the one further ahead in the search path counts.
/// Before <see cref="Initialize"/> the tree is empty.
/// </summary>
public static partial class PhysFS
{
    /// <summary>Grows with each start, so that whoever holds a file of an earlier one lets it go.</summary>
    internal static int Session { get; private set; }

    static bool IsOn => Native.PHYSFS_isInit() != 0;

    public static bool Initialize()
    {
        if (IsOn)
            return true;
        Session++;
        return Native.PHYSFS_init("") != 0;
    }

    public static bool Deinitialize()
    {
        PackageIndex.Clear();
        return !IsOn || Native.PHYSFS_deinit() != 0;
    }

    /// <summary>Adds a folder or package at the end, or else at the front.</summary>
    public static bool AddToSearchPath(string newDir, bool append) => IsOn && Native.PHYSFS_addToSearchPath(newDir, append ? 1 : 0) != 0;

    /// <summary>Adds a folder or package right before one that is there already.</summary>
    public static bool AddToSearchPathBefore(string newDir, string beforeDir)
    {
        var path = GetSearchPath();
        var place = Array.IndexOf(path, beforeDir);
        // The library only adds at the ends, so all from that place on step aside. One with an open file can't; then
        // those before it do.
        return place >= 0 && (Insert(newDir, path[place..], append: true) || Insert(newDir, path[..place].Reverse().ToArray(), append: false));
    }

    static bool Insert(string newDir, string[] aside, bool append)
    {
        var taken = aside.Length;
        while (taken > 0 && Native.PHYSFS_removeFromSearchPath(aside[taken - 1]) != 0)
            taken--;
        var added = taken == 0 && AddToSearchPath(newDir, append);
        foreach (var entry in aside[taken..])
            AddToSearchPath(entry, append);
        return added;
    }

    public static void RemoveFromSearchPath(string oldDir)
    {
        if (!IsOn || Native.PHYSFS_removeFromSearchPath(oldDir) == 0)
            throw new PhysFSException();
        PackageIndex.Forget(oldDir);
    }

    public static string[] GetSearchPath() => IsOn ? Texts(Native.PHYSFS_getSearchPath()) : [];

    /// <summary>The names in a folder of the tree.</summary>
    public static string[] EnumerateFiles(string dirname) => IsOn ? Texts(Native.PHYSFS_enumerateFiles(dirname)) : [];

    /// <summary>How a file can be read: with direct access, at this offset of this real file.</summary>
    public static PhysFSFileState GetFileInfo(string filename, out string realFile, out long offset)
    {
        (realFile, offset) = ("", 0);
        if (!IsOn || Text(Native.PHYSFS_getRealDir(filename)) is not { } source || Native.PHYSFS_isDirectory(filename) != 0)
            return PhysFSFileState.NotExists;
        if (Directory.Exists(source))
            realFile = Path.Combine(source, filename);
        else if (PackageIndex.Find(source, filename) is { } start)
            (realFile, offset) = (source, start);
        else
            return PhysFSFileState.Compressed;
        return PhysFSFileState.DirectAccess;
    }

    public static bool Exists(string filename) => IsOn && Native.PHYSFS_exists(filename) != 0;
    public static bool IsDirectory(string filename) => IsOn && Native.PHYSFS_isDirectory(filename) != 0;

    /// <summary>The folder or package that holds a file.</summary>
    public static string GetRealDir(string filename) =>
        IsOn && Text(Native.PHYSFS_getRealDir(filename)) is { } source ? source : throw new PhysFSException("File not found in search path.");

    internal static string LastError => IsOn ? Text(Native.PHYSFS_getLastError()) ?? "" : "The packaged file system isn't started.";

    static string? Text(nint text) => Marshal.PtrToStringUTF8(text);

    static string[] Texts(nint list)
    {
        if (list == 0)
            return [];
        var texts = new List<string>();
        for (var i = 0; Text(Marshal.ReadIntPtr(list, i * nint.Size)) is { } text; i++)
            texts.Add(text);
        Native.PHYSFS_freeList(list);
        return [.. texts];
    }

    internal static partial class Native
    {
        const string Library = "libphysfs.so.1";

        [LibraryImport(Library)] internal static partial int PHYSFS_isInit();
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial int PHYSFS_init(string program);
        [LibraryImport(Library)] internal static partial int PHYSFS_deinit();
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial int PHYSFS_addToSearchPath(string path, int append);
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial int PHYSFS_removeFromSearchPath(string path);
        [LibraryImport(Library)] internal static partial nint PHYSFS_getSearchPath();
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial nint PHYSFS_enumerateFiles(string folder);
        [LibraryImport(Library)] internal static partial void PHYSFS_freeList(nint list);
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial int PHYSFS_exists(string file);
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial int PHYSFS_isDirectory(string file);
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial nint PHYSFS_getRealDir(string file);
        [LibraryImport(Library)] internal static partial nint PHYSFS_getLastError();
        [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] internal static partial nint PHYSFS_openRead(string file);
        [LibraryImport(Library)] internal static partial long PHYSFS_fileLength(nint file);
        [LibraryImport(Library)] internal static partial long PHYSFS_tell(nint file);
        [LibraryImport(Library)] internal static partial int PHYSFS_seek(nint file, ulong position);
        [LibraryImport(Library)] internal static unsafe partial long PHYSFS_read(nint file, byte* to, uint size, uint count);
        [LibraryImport(Library)] internal static partial int PHYSFS_close(nint file);
    }
}
