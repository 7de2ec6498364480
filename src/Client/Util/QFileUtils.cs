/*
 * Forwards file work to FileUtils, while folder checks and creation go straight to System.IO.
 * Write turns text into bytes and passes them to WriteBytes, whose Exists check refuses a missing
 * file, so a new file needs CreateFile first. WriteLine hands over without that check.
 */
using System.Text;

namespace Vela.Client;

/// <summary>The files of the scene tools: as <see cref="FileUtils"/>, but <see cref="Write"/> and <see cref="WriteBytes"/> want a file that exists.</summary>
public static class QFileUtils
{
    public static bool Exists(string? fileName) => FileUtils.Exists(fileName);
    public static bool ExistsDir(string? dirName) => Directory.Exists(dirName);

    /// <summary>Throws when it can't.</summary>
    public static bool CreateDir(string dirName) => Directory.CreateDirectory(dirName).Exists;

    /// <summary>Makes the folder too.</summary>
    public static bool CreateFile(string fileName)
    {
        // A bare name such as "b.txt" has an empty folder part, which Directory.CreateDirectory
        // would reject with an exception, so that step is skipped; "a/b.txt" makes "a" first.
        if (Path.GetDirectoryName(fileName) is { Length: > 0 } folder)
            CreateDir(folder);
        return FileUtils.CreateFile(fileName);
    }

    public static string? Read(string? fileName) => FileUtils.Read(fileName);
    public static string? ReadLine(string? fileName) => FileUtils.ReadLine(fileName);
    public static byte[]? ReadBinary(string? fileName) => FileUtils.ReadBinary(fileName);

    /// <summary>
    /// Null content gives false before the disk is touched, while an empty text goes on as zero
    /// bytes. GetBytes puts no byte order mark in front.
    /// </summary>
    public static bool Write(string fileName, string? content) => content != null && WriteBytes(fileName, Encoding.UTF8.GetBytes(content));
    public static bool WriteBytes(string fileName, byte[]? bytes) => Exists(fileName) && FileUtils.WriteBytes(fileName, bytes);
    public static bool WriteLine(string fileName, string? content) => FileUtils.WriteLine(fileName, content);

    public static bool CopyDir(string? fromDir, string? toDir) => FileUtils.CopyDir(fromDir, toDir);
    public static bool DeleteFile(string? fileName) => FileUtils.DeleteFile(fileName);
    public static bool DeleteDir(string? dir, bool onlyDir) => FileUtils.DeleteDir(dir, onlyDir);
    public static bool FindFile(string? dir, string? fileName) => FileUtils.FindFile(dir, fileName);
}
