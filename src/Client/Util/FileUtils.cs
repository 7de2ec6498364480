using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

/// <summary>
/// Files of the client. What is missing gives null, false or an empty text; other failures are thrown.
/// A whole file is written beside the old one and then takes its place: a crash leaves the old or the new one, never half.
/// </summary>
public static class FileUtils
{
    public static string StringBuilder(params Args? args) => string.Concat(args ?? []);

    /// <summary>A number that changes every five minutes: behind an address it keeps caches from giving old answers.</summary>
    public static string GetHttpReqPlus() => (Clock.Now.Ticks / (5 * TimeSpan.TicksPerMinute)).ToString();

    public static bool Exists(string? fileName) => !string.IsNullOrWhiteSpace(fileName) && File.Exists(fileName);

    public static string GetStringMd5(string strValue) => GetByteMd5(Encoding.UTF8.GetBytes(strValue));

    /// <summary>Upper-case hex as the servers compare it: bytes below 16 have one digit.</summary>
    public static string GetByteMd5(byte[] bytes) => string.Concat(MD5.HashData(bytes).Select(part => part.ToString("X")));

    /// <summary>32 lower-case digits; empty without a file.</summary>
    public static string GetFileMd5(string? fileName)
    {
        if (!Exists(fileName))
            return "";
        using var file = File.OpenRead(fileName!);
        return GetMD5Hash(file);
    }

    /// <summary>The digest of what is left of the stream; empty when it can't be read.</summary>
    public static string GetMD5Hash(Stream rstream)
    {
        try
        {
            return Convert.ToHexStringLower(MD5.HashData(rstream));
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or NotSupportedException)
        {
            LogHelper.Warning($"no digest: {e.Message}");
            return "";
        }
    }

    public static bool CreateDir(string dirName)
    {
        try
        {
            Directory.CreateDirectory(dirName);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            LogHelper.ErrorFormat("Can not create dir: {0}, what: {1}", dirName, e.Message);
            return false;
        }
    }

    /// <summary>Makes an empty file unless there is one.</summary>
    public static bool CreateFile(string fileName)
    {
        if (!File.Exists(fileName))
            File.Create(fileName).Dispose();
        return true;
    }

    public static string? Read(string? fileName) => Exists(fileName) ? File.ReadAllText(fileName!) : null;
    public static string? ReadLine(string? fileName) => Exists(fileName) ? File.ReadLines(fileName!).FirstOrDefault() : null;
    public static string[]? ReadAllLine(string? fileName) => Exists(fileName) ? File.ReadAllLines(fileName!) : null;
    public static byte[]? ReadBinary(string? fileName) => Exists(fileName) ? File.ReadAllBytes(fileName!) : null;
    public static byte[]? ReadBytes(string? fileName) => ReadBinary(fileName);

    /// <summary>A part of the file; beyond its end the bytes are 0.</summary>
    public static byte[] ReadBySeek(string fileName, int seek, int count)
    {
        var bytes = new byte[count];
        using var file = File.OpenRead(fileName);
        file.Seek(seek, SeekOrigin.Begin);
        file.ReadAtLeast(bytes, count, throwOnEndOfStream: false);
        return bytes;
    }

    /// <summary>Writes nothing, and says so, without content.</summary>
    public static bool Write(string fileName, string? content, FileMode mode)
    {
        if (string.IsNullOrEmpty(content))
            return false;
        var bytes = Encoding.UTF8.GetBytes(content);
        if (mode == FileMode.Create || mode == FileMode.Truncate && File.Exists(fileName))
            return WriteBytes(fileName, bytes);
        using var file = new FileStream(fileName, mode, FileAccess.Write);
        file.Write(bytes);
        return true;
    }

    public static bool WriteBytes(string fileName, byte[]? bytes)
    {
        if (bytes == null)
            return false;
        Replace(fileName, file => file.Write(bytes));
        return true;
    }

    /// <summary>Writes into the file as it is, from the given place on.</summary>
    public static void WriteBySeek(string fileName, byte[] bytes, int seek)
    {
        using var file = new FileStream(fileName, FileMode.OpenOrCreate, FileAccess.Write);
        file.Seek(seek, SeekOrigin.Begin);
        file.Write(bytes);
    }

    /// <summary>Adds a line at the end.</summary>
    public static bool WriteLine(string fileName, string? content)
    {
        File.AppendAllText(fileName, content + Environment.NewLine);
        return true;
    }

    /// <summary>The file then holds these lines; without any, an empty one.</summary>
    public static bool WriteAllLine(string fileName, string?[] contents) =>
        WriteBytes(fileName, Encoding.UTF8.GetBytes(string.Join(Environment.NewLine, contents) + Environment.NewLine));

    public static bool DeleteFile(string? fileName)
    {
        if (!Exists(fileName))
            return false;
        File.Delete(fileName!);
        return true;
    }

    public static string DirectorToUrl(string path) => "file://" + path;

    public static void CompressFileLZMA(string inFile, string outFile) => Repack(inFile, outFile, StreamZip.Zip);
    public static void DecompressFileLZMA(string inFile, string outFile) => Repack(inFile, outFile, StreamZip.Unzip);

    public static byte[]? DecompressFileLZMA(byte[]? buffer)
    {
        if (buffer is not { Length: > 0 })
            return null;
        using var unpacked = new MemoryStream();
        StreamZip.Unzip(new MemoryStream(buffer), unpacked);
        return unpacked.ToArray();
    }

    static void Repack(string inFile, string outFile, Action<Stream, Stream> work)
    {
        if (!Exists(inFile))
            return;
        using var input = File.OpenRead(inFile);
        Replace(outFile, output => work(input, output));
    }

    /// <summary>Copies a directory's files with their folders, over files that are there already.</summary>
    public static bool CopyDir(string? fromDir, string? toDir)
    {
        if (fromDir == null || toDir == null)
            throw new ArgumentNullException(null, "参数为空");
        if (fromDir == toDir)
            throw new ArgumentException("两个目录都是" + fromDir);
        if (!Directory.Exists(fromDir))
            throw new IOException($"目录fromDir={fromDir}不存在");
        foreach (var file in Directory.GetFiles(fromDir, "*", WholeTree))
        {
            var copy = Path.Combine(toDir, Path.GetRelativePath(fromDir, file));
            CreateDir(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        return true;
    }

    public static bool CopyDir(DirectoryInfo fromDir, string toDir) => CopyDir(fromDir.FullName, toDir);

    /// <param name="onlyDir">Deletes it with all it holds; otherwise only an empty one goes. Of links the link goes, not what it leads to.</param>
    public static bool DeleteDir(string? dir, bool onlyDir)
    {
        if (string.IsNullOrWhiteSpace(dir))
            throw new ArgumentNullException(null, $"目录dir={dir}不存在");
        if (!Directory.Exists(dir) || !onlyDir && Directory.EnumerateFileSystemEntries(dir).Any())
            return false;
        Directory.Delete(dir, recursive: true);
        return true;
    }

    /// <summary>Deletes it with all it holds.</summary>
    public static void DeleteDir(DirectoryInfo? dir) => DeleteDir((dir ?? throw new ArgumentNullException(null, "目录不存在")).FullName, onlyDir: true);

    /// <summary>Whether such a file lies somewhere below the directory, not in itself.</summary>
    public static bool FindFile(string? dir, string? fileName) =>
        !string.IsNullOrWhiteSpace(fileName) && Directory.Exists(dir) &&
        Directory.EnumerateDirectories(dir, "*", WholeTree).Any(folder => File.Exists($"{folder}/{fileName}"));

    // A link may lead back up, and the walk would never end.
    static readonly EnumerationOptions WholeTree = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    static void Replace(string fileName, Action<Stream> write)
    {
        if (File.Exists(fileName) && File.GetAttributes(fileName).HasFlag(FileAttributes.ReadOnly))
            throw new UnauthorizedAccessException($"文件fileName={fileName}是只读文件不能写入!");
        var beside = fileName + ".new";
        var file = File.Create(beside); // fails while someone else writes the same file
        try
        {
            using (file)
                write(file);
            File.Move(beside, fileName, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }
}
