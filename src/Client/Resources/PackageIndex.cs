using System.Buffers.Binary;

namespace Vela.GameResource;

/// <summary>A package's own list of contents (zip): whether it can be true, and where files begin that are stored as they are.</summary>
sealed class PackageIndex
{
    const int EndSize = 22, EntrySize = 46, HeaderSize = 30;
    const uint MostListed = 64 << 20; // bytes: more than a million files
    const uint EntryMark = 0x02014b50, HeaderMark = 0x04034b50;
    /// <summary>Stands for a number that doesn't fit: packages beyond 4 GB have it elsewhere.</summary>
    const uint Elsewhere = uint.MaxValue;
    const int Stored = 0;
    /// <summary>No packed byte stands for more.</summary>
    const long MostDeflated = 1032;

    static readonly Dictionary<string, PackageIndex> Packages = [];

    /// <summary>For each stored file the place of its header.</summary>
    readonly Dictionary<string, long> _headers = [];

    string? _lie;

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

    /// <summary>What can't be true of a package; nothing for a sound one, and for what is none.</summary>
    public static string? FindLie(string package)
    {
        Forget(package); // it may have been written anew
        return File.Exists(package) ? Of(package)._lie : null;
    }

    static PackageIndex Of(string package)
    {
        lock (Packages)
        {
            if (Packages.TryGetValue(package, out var index))
                return index;
            Packages[package] = index = new();
            try
            {
                index._lie = index.Read(package);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                index._lie = e.Message;
            }
            return index;
        }
    }

    /// <summary>The offset of a file's first byte in the package; nothing when it is compressed.</summary>
    public static long? Find(string package, string name)
    {
        if (!Of(package)._headers.TryGetValue(name, out var header))
            return null;
        using var file = File.OpenHandle(package);
        Span<byte> bytes = stackalloc byte[HeaderSize];
        if (RandomAccess.Read(file, bytes, header) < HeaderSize || U32(bytes, 0) != HeaderMark)
            return null;
        return header + HeaderSize + U16(bytes, 26) + U16(bytes, 28);
    }

    string? Read(string package)
    {
        using var file = File.OpenHandle(package);
        var length = RandomAccess.GetLength(file);
        // The list ends with a mark, and perhaps a remark after it.
        var tail = new byte[Math.Min(length, EndSize + ushort.MaxValue)];
        RandomAccess.Read(file, tail, length - tail.Length);
        var end = tail.AsSpan().LastIndexOf("PK\x5\x6"u8);
        if (end < 0 || end + EndSize > tail.Length)
            return null;
        var (size, start) = (U32(tail, end + 12), U32(tail, end + 16));
        if (size == Elsewhere || start == Elsewhere)
            return null;
        if (size + (long)start > length || size > MostListed)
            return "its list of contents can't be where it should";
        var list = new byte[size];
        RandomAccess.Read(file, list, start);
        var at = 0;
        while (at + EntrySize <= list.Length && U32(list, at) == EntryMark)
        {
            var (packed, unpacked, nameLength, header) = (U32(list, at + 20), U32(list, at + 24), U16(list, at + 28), U32(list, at + 42));
            if (at + EntrySize + nameLength > list.Length)
                break;
            var name = System.Text.Encoding.UTF8.GetString(list, at + EntrySize, nameLength);
            var isStored = U16(list, at + 10) == Stored;
            if (packed != Elsewhere && unpacked != Elsewhere && header != Elsewhere &&
                (header + HeaderSize + (long)nameLength + packed > start || (isStored ? packed != unpacked : unpacked > packed * MostDeflated)))
                return $"{name} can't have the length that is told";
            if (isStored)
                _headers[name] = header;
            at += EntrySize + nameLength + U16(list, at + 30) + U16(list, at + 32);
        }
        return at == list.Length ? null : "its list of contents is broken";
    }

    static ushort U16(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt16LittleEndian(bytes[at..]);
    static uint U32(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt32LittleEndian(bytes[at..]);
}
