using System.Buffers;
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;

namespace Vela.Engine;

/// <summary>For assets whose data is more than a JSON object with their authored values.</summary>
public interface IDecodedAsset
{
    /// <summary>Fills the new asset. Runs on any thread; a <see cref="FormatException"/> tells what is wrong with the data, which is gone afterwards.</summary>
    void Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets);
}

/// <summary>
/// Assets by name, in a file or a part of one. It is named after its first asset; what else it holds is called
/// "NAME#PART". Nothing is read before the first question, and then on the thread that asks. While it is open, assets of
/// other bundles find theirs in it by name.
/// </summary>
public sealed class Bundle
{
    const uint Magic = 0x42414C56; // "VLAB"
    const int HeaderSize = 12;

    static readonly ConcurrentDictionary<string, Bundle> OpenBundles = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Tells the file in which something can't be read: on any thread, and perhaps more than once.</summary>
    public static event Action<string>? FoundBroken;

    readonly string _file;
    readonly long _start;
    readonly Func<byte[]>? _fetch;
    byte[]? _bytes;
    Dictionary<string, Entry>? _entries;
    /// <summary>When the file was written whose table this is.</summary>
    DateTime _written;

    /// <summary>An asset of the bundle: where it lies, and the object once it is loaded and as long as someone holds it.</summary>
    sealed class Entry(string name, string kind, int offset, int length)
    {
        public readonly string Name = name, Kind = kind;
        public int Offset = offset, Length = length;
        public WeakReference<EngineObject>? Loaded;
        public bool Decoding;
    }

    /// <summary>The bundle that begins at an offset of a file.</summary>
    public Bundle(string name, string file, long offset = 0)
    {
        (Name, _file, _start) = (name, file, offset);
        OpenBundles[name] = this;
    }

    /// <summary>A bundle whose bytes come from elsewhere; they are asked for once, on any thread, and kept.</summary>
    public Bundle(string name, Func<byte[]> fetch)
    {
        (Name, _file, _fetch) = (name, name, fetch);
        OpenBundles[name] = this;
    }

    public string Name { get; }

    /// <summary>The bytes of all its assets, in memory or else as they are stored; 0 before the first of them was loaded.</summary>
    public long Size => Volatile.Read(ref _entries)?.Values.Sum(static entry =>
        Math.Max(entry.Length, entry.Loaded?.TryGetTarget(out var loaded) == true ? (loaded as Asset)?.MemorySize ?? 0 : 0)) ?? 0;

    /// <summary>Has a worker read what it holds. The result is the bundle, or nothing when it is none.</summary>
    public Operation OpenLater() => Jobs.Run(() => Entries is null ? null : this);

    /// <summary>Closes the bundle. What was loaded from it stays with those who hold it, or goes at once.</summary>
    public void Unload(bool withAssets = false)
    {
        OpenBundles.TryRemove(new(Name, this));
        if (withAssets && _entries is { } entries)
            foreach (var entry in entries.Values)
                if (entry.Loaded?.TryGetTarget(out var asset) == true)
                    EngineObject.DestroyNow(asset);
    }

    /// <summary>Loads an asset at once; nothing when there is none of this name and class, or when its data is bad, which is logged.</summary>
    public EngineObject? Load(string name, Type type) =>
        Entries?.GetValueOrDefault(name) is { } entry && Load(entry) is { } asset && type.IsInstanceOfType(asset) ? asset : null;

    /// <summary>Has a worker load it.</summary>
    public Operation LoadLater(string name, Type type) => Jobs.Run(() => Load(name, type));

    /// <summary>An asset of any open bundle, as a reference inside another asset names it.</summary>
    static EngineObject? Find(string name, Type type)
    {
        if (OpenBundles.TryGetValue(name.Split('#')[0], out var bundle) && bundle.Load(name, type) is { } asset)
        {
            (asset as Asset)?.IsShared = true;
            return asset;
        }
        Log.Error($"[Bundle] there is no {type.Name} {name} in the open bundles.");
        return null;
    }

    EngineObject? Load(Entry entry)
    {
        // Whoever needs an asset that another thread decodes waits for it. Assets refer to each other in one direction
        // only; where data breaks that rule, the second one goes without.
        if (!Monitor.TryEnter(entry, 10_000))
        {
            Log.Error($"[Bundle] {entry.Name} waits for an asset that waits for it.");
            return null;
        }
        try
        {
            if (entry.Loaded?.TryGetTarget(out var loaded) == true && loaded.IsAlive())
                return loaded;
            if (entry.Decoding)
            {
                Log.Error($"[Bundle] {entry.Name} refers to itself through other assets.");
                return null;
            }
            entry.Decoding = true;
            if (Decode(entry) is not { } asset)
                return null;
            entry.Loaded = new(asset);
            return asset;
        }
        finally
        {
            entry.Decoding = false;
            Monitor.Exit(entry);
        }
    }

    EngineObject? Decode(Entry entry)
    {
        byte[]? rented = null;
        try
        {
            if (_fetch is null && File.GetLastWriteTimeUtc(_file) != _written)
                ReadTableAgain();
            var data = Read(entry.Offset, entry.Length, out _, ref rented);
            if (entry.Kind == nameof(SceneObject))
                return Template.Read(data, Find);
            var type = Classes.Find(entry.Kind, typeof(Asset)) ?? throw new FormatException($"there is no class {entry.Kind}");
            var asset = (Asset)Activator.CreateInstance(type)!; // hundreds of table classes have one asset each: no model for them
            asset.name = Path.GetFileNameWithoutExtension(entry.Name[(entry.Name.LastIndexOf('#') + 1)..]);
            if (asset is IDecodedAsset decoded)
                decoded.Decode(data, Find);
            else
                using (var json = JsonDocument.Parse(data))
                    Template.ReadInto(asset, json.RootElement, Find);
            return asset;
        }
        catch (Exception e) // each class fails in its own way; the bad asset is named and the rest goes on
        {
            Log.Error($"[Bundle] {entry.Name} of {_file} can't be read: {e.Message}");
            FoundBroken?.Invoke(_file);
            return null;
        }
        finally
        {
            GiveBack(rented);
        }
    }

    /// <summary>What the bundle holds; nothing when it is none or is cut short, which is logged. The next question tries again.</summary>
    Dictionary<string, Entry>? Entries
    {
        get
        {
            if (Volatile.Read(ref _entries) is { } known)
                return known;
            lock (this)
                try
                {
                    return _entries ??= ReadTable();
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException or ArgumentException)
                {
                    Log.Error($"[Bundle] {_file} is skipped: {e.Message}");
                    FoundBroken?.Invoke(_file);
                    return null;
                }
        }
    }

    /// <summary>Content can be made anew while the game runs: what is still to be loaded lies elsewhere then.</summary>
    void ReadTableAgain()
    {
        lock (this)
        {
            var table = ReadTable();
            foreach (var known in _entries!.Values)
                if (table.TryGetValue(known.Name, out var now))
                {
                    (known.Offset, known.Length) = (now.Offset, now.Length);
                    table[known.Name] = known;
                }
            _entries = table;
        }
    }

    Dictionary<string, Entry> ReadTable()
    {
        byte[]? rented = null;
        try
        {
            return ReadTable(ref rented);
        }
        finally
        {
            GiveBack(rented);
        }
    }

    Dictionary<string, Entry> ReadTable(ref byte[]? rented)
    {
        const int UsualTable = 4096;
        if (_fetch is null)
            _written = File.GetLastWriteTimeUtc(_file);
        var block = Read(0, UsualTable, out var available, ref rented, orLess: true);
        if (block.Length < HeaderSize || BitConverter.ToUInt32(block.Span) != Magic)
            throw new FormatException("it is no bundle");
        var total = BitConverter.ToInt32(block.Span[4..]);
        var length = BitConverter.ToInt32(block.Span[8..]);
        if (total > available || length < 0 || length > total - HeaderSize)
            throw new FormatException($"it is cut short: {available} bytes of {total}");
        if (HeaderSize + length > block.Length)
            block = Read(0, HeaderSize + length, out _, ref rented);
        MemoryMarshal.TryGetArray(block.Slice(HeaderSize, length), out var table);
        using var reader = new BinaryReader(new MemoryStream(table.Array!, table.Offset, table.Count), Encoding.UTF8);
        var entries = new Dictionary<string, Entry>(StringComparer.OrdinalIgnoreCase);
        while (reader.BaseStream.Position < length)
        {
            var entry = new Entry(reader.ReadString(), reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
            if (entry.Offset < HeaderSize + length || entry.Length < 0 || (long)entry.Offset + entry.Length > total)
                throw new FormatException($"{entry.Name} lies outside of it");
            entries[entry.Name] = entry;
        }
        return entries;
    }

    /// <summary>Whether a file is a bundle and has its full length.</summary>
    public static bool IsWhole(string file)
    {
        using var handle = File.OpenHandle(file);
        Span<byte> head = stackalloc byte[HeaderSize];
        return RandomAccess.Read(handle, head, 0) == HeaderSize && BitConverter.ToUInt32(head) == Magic && BitConverter.ToInt32(head[4..]) == RandomAccess.GetLength(handle);
    }

    /// <summary>Of larger ones there are few, and whoever lends them would keep them.</summary>
    const int MostRented = 1 << 18;

    /// <param name="rented">To be given back when the bytes have been read: a scene brings hundreds, and else all of them would have to be cleared away.</param>
    ReadOnlyMemory<byte> Read(int offset, int length, out long available, ref byte[]? rented, bool orLess = false)
    {
        using var handle = _fetch is null ? File.OpenHandle(_file) : null;
        available = handle is null ? (_bytes ??= _fetch!()).Length : RandomAccess.GetLength(handle) - _start;
        if (offset + (long)length > available)
            length = orLess ? (int)Math.Max(available - offset, 0) : throw new FormatException("it is cut short");
        if (handle is null)
            return _bytes.AsMemory(offset, length);
        GiveBack(rented);
        rented = length <= MostRented ? ArrayPool<byte>.Shared.Rent(length) : null;
        var data = (rented ?? new byte[length]).AsMemory(0, length);
        for (var read = 0; read < length;)
            read += RandomAccess.Read(handle, data.Span[read..], _start + offset + read) is > 0 and var n ? n : throw new FormatException("it is cut short");
        return data;
    }

    static void GiveBack(byte[]? rented)
    {
        if (rented is not null)
            ArrayPool<byte>.Shared.Return(rented);
    }

    /// <summary>Writes a bundle: the name, the class and the data of each asset.</summary>
    public static byte[] Write(IReadOnlyList<(string Name, string Kind, byte[] Data)> assets)
    {
        var table = new MemoryStream();
        var writer = new BinaryWriter(table, Encoding.UTF8);
        var at = 0;
        // The offsets follow from the length of the table, which doesn't depend on them.
        for (var round = 0; round < 2; round++)
        {
            at = HeaderSize + (int)table.Length;
            table.Position = 0;
            foreach (var (name, kind, data) in assets)
            {
                writer.Write(name);
                writer.Write(kind);
                writer.Write(at);
                writer.Write(data.Length);
                at += data.Length;
            }
        }
        var file = new MemoryStream(at);
        var head = new BinaryWriter(file);
        head.Write(Magic);
        head.Write(at);
        head.Write((int)table.Length);
        table.WriteTo(file);
        foreach (var (_, _, data) in assets)
            file.Write(data);
        return file.ToArray();
    }
}
