using System.Runtime.InteropServices;
using static Vela.GameResource.PhysFS_DLL;

namespace Vela.GameResource;

public enum PhysFSFileState
{
    /// <summary>It lies as it is in a real file and can be read there.</summary>
    DirectAccess = 0,
    NotExists = -1,
    /// <summary>It must be read through a <see cref="PhysFSFileStream"/>.</summary>
    Compressed = -2,
}

public enum PhysFSFileMode { Read, Write, Append }

public sealed class PhysFSException(string? message = null) : IOException(message ?? PhysFS.LastError);

/// <summary>
/// Folders and packages as one tree of files. Where several hold a file, the one further ahead in the search path counts.
/// Before <see cref="Initialize"/> the tree is empty.
/// </summary>
public static class PhysFS
{
    /// <summary>Grows with each start, so that whoever holds a file of an earlier one lets it go.</summary>
    internal static int Session { get; private set; }

    static bool IsOn => PHYSFS_isInit() != 0;

    public static bool Initialize()
    {
        if (IsOn)
            return true;
        Session++;
        return PHYSFS_init("") != 0;
    }

    public static bool Deinitialize()
    {
        PackageIndex.Clear();
        return !IsOn || PHYSFS_deinit() != 0;
    }

    /// <summary>Adds a folder or package at the end, or else at the front.</summary>
    public static bool AddToSearchPath(string newDir, bool append) => IsOn && PHYSFS_addToSearchPath(newDir, append ? 1 : 0) != 0;

    /// <summary>Adds a folder or package right before one that is there already.</summary>
    public static bool AddToSearchPathBefore(string newDir, string beforeDir)
    {
        var path = GetSearchPath();
        var place = Array.IndexOf(path, beforeDir);
        // The library only adds at the ends, so all from that place on step aside. One with an open file can't; then
        // those before it do.
        return place >= 0 && (Insert(newDir, path[place..], append: true) ?? Insert(newDir, path[..place].Reverse().ToArray(), append: false)) == true;
    }

    /// <summary>Nothing when one of the others can't step aside.</summary>
    static bool? Insert(string newDir, string[] aside, bool append)
    {
        var taken = aside.Length;
        while (taken > 0 && PHYSFS_removeFromSearchPath(aside[taken - 1]) != 0)
            taken--;
        bool? added = taken > 0 ? null : AddToSearchPath(newDir, append);
        foreach (var entry in aside[taken..])
            AddToSearchPath(entry, append);
        return added;
    }

    public static void RemoveFromSearchPath(string oldDir)
    {
        if (!IsOn || PHYSFS_removeFromSearchPath(oldDir) == 0)
            throw new PhysFSException();
        PackageIndex.Forget(oldDir);
    }

    public static string[] GetSearchPath() => IsOn ? Texts(PHYSFS_getSearchPath()) : [];

    /// <summary>The names in a folder of the tree.</summary>
    public static string[] EnumerateFiles(string dirname) => IsOn ? Texts(PHYSFS_enumerateFiles(dirname)) : [];

    /// <summary>How a file can be read: with direct access, at this offset of this real file.</summary>
    public static PhysFSFileState GetFileInfo(string filename, out string realFile, out long offset)
    {
        (realFile, offset) = ("", 0);
        if (!IsOn || Text(PHYSFS_getRealDir(filename)) is not { } source || PHYSFS_isDirectory(filename) != 0)
            return PhysFSFileState.NotExists;
        if (Directory.Exists(source))
            realFile = Path.Combine(source, filename);
        else if (!File.Exists(source))
            return PhysFSFileState.NotExists; // somebody has deleted the package while the game runs
        else if (PackageIndex.Find(source, filename) is { } start)
            (realFile, offset) = (source, start);
        else
            return PhysFSFileState.Compressed;
        return PhysFSFileState.DirectAccess;
    }

    public static bool Exists(string filename) => IsOn && PHYSFS_exists(filename) != 0;
    public static bool IsDirectory(string filename) => IsOn && PHYSFS_isDirectory(filename) != 0;

    /// <summary>The folder or package that holds a file.</summary>
    public static string GetRealDir(string filename) =>
        IsOn && Text(PHYSFS_getRealDir(filename)) is { } source ? source : throw new PhysFSException("File not found in search path.");

    internal static string LastError => IsOn ? Text(PHYSFS_getLastError()) ?? "" : "The packaged file system isn't started.";

    static string? Text(nint text) => Marshal.PtrToStringUTF8(text);

    static string[] Texts(nint list)
    {
        if (list == 0)
            return [];
        var texts = new List<string>();
        for (var i = 0; Text(Marshal.ReadIntPtr(list, i * nint.Size)) is { } text; i++)
            texts.Add(text);
        PHYSFS_freeList(list);
        return [.. texts];
    }
}
