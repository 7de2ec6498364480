using System.Buffers.Binary;
using Vela.Client;

namespace Vela.GameResource;

/// <summary>Where the files of a package begin that are stored as they are, by the package's own list of contents (zip).</summary>
static class PackageIndex
{
    const int EndSize = 22, EntrySize = 46, HeaderSize = 30;
    const uint MostListed = 64 << 20; // bytes: more than a million files
    const uint EntryMark = 0x02014b50, HeaderMark = 0x04034b50;

    /// <summary>For each package the places of its files' headers.</summary>
    static readonly Dictionary<string, Dictionary<string, long>> Packages = [];

    public static void Clear()
    {
        lock (Packages)
            Packages.Clear();
    }

    public static void Forget(string package)
    {
        lock (Packages)
            Packages.Remove(package);
    }

    /// <summary>The offset of a file's first byte in the package; nothing when it is compressed.</summary>
    public static long? Find(string package, string name)
    {
        Dictionary<string, long>? files;
        lock (Packages)
            if (!Packages.TryGetValue(package, out files))
                Packages[package] = files = Read(package);
        if (!files.TryGetValue(name, out var header))
            return null;
        using var file = File.OpenHandle(package);
        Span<byte> bytes = stackalloc byte[HeaderSize];
        if (RandomAccess.Read(file, bytes, header) < HeaderSize || U32(bytes, 0) != HeaderMark)
            return null;
        return header + HeaderSize + U16(bytes, 26) + U16(bytes, 28);
    }

    static Dictionary<string, long> Read(string package)
    {
        var files = new Dictionary<string, long>();
        try
        {
            using var file = File.OpenHandle(package);
            var length = RandomAccess.GetLength(file);
            // The list ends with a mark, and perhaps a remark after it.
            var tail = new byte[Math.Min(length, EndSize + ushort.MaxValue)];
            RandomAccess.Read(file, tail, length - tail.Length);
            var end = tail.AsSpan().LastIndexOf("PK\x5\x6"u8);
            if (end < 0 || end + EndSize > tail.Length)
                return files;
            var (size, start) = (U32(tail, end + 12), U32(tail, end + 16));
            if (size + (long)start > length || size > MostListed)
                return files;
            var list = new byte[size];
            if (RandomAccess.Read(file, list, start) < list.Length)
                return files;
            for (var at = 0; at + EntrySize <= list.Length && U32(list, at) == EntryMark;)
            {
                var nameLength = U16(list, at + 28);
                if (at + EntrySize + nameLength > list.Length)
                    break;
                const int Stored = 0;
                if (U16(list, at + 10) == Stored)
                    files[System.Text.Encoding.UTF8.GetString(list, at + EntrySize, nameLength)] = U32(list, at + 42);
                at += EntrySize + nameLength + U16(list, at + 30) + U16(list, at + 32);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Warning($"[PhysFS] the list of {package} can't be read: {e.Message}");
        }
        return files;
    }

    static ushort U16(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt16LittleEndian(bytes[at..]);
    static uint U32(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt32LittleEndian(bytes[at..]);
}
