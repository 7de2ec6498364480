using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;

namespace Vela.Engine;

/// <summary>For assets whose data is more than a JSON object with their authored values.</summary>
public interface IDecodedAsset
{
    /// <summary>Fills the new asset. Runs on any thread; a <see cref="FormatException"/> tells what is wrong with the data.</summary>
    void Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets);
}

/// <summary>
/// A file, or a part of one, with assets by name. It is read and decoded on any thread. An asset of an open bundle is
/// found by assets of other bundles, so a bundle is opened after those that it needs.
/// </summary>
public sealed class Bundle
{
    const uint Magic = 0x42414C56; // "VLAB"
    const int HeaderSize = 12;

    static readonly ConcurrentDictionary<string, Entry> OpenAssets = new(StringComparer.OrdinalIgnoreCase);

    readonly string _source;
    readonly long _start;
    readonly ReadOnlyMemory<byte> _bytes;
    readonly Dictionary<string, Entry> _entries = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>An asset of the bundle: where it lies, and the object once it is loaded and as long as someone holds it.</summary>
    sealed class Entry(Bundle bundle, string name, string kind, int offset, int length)
    {
        public readonly Bundle Bundle = bundle;
        public readonly string Name = name, Kind = kind;
        public readonly int Offset = offset, Length = length;
        public WeakReference<EngineObject>? Loaded;
        public bool Decoding;
    }

    Bundle(string source, long start, ReadOnlyMemory<byte> bytes) => (_source, _start, _bytes) = (source, start, bytes);

    public IEnumerable<string> Names => _entries.Keys;

    /// <summary>Opens the bundle that begins at an offset of a file; nothing, and a line in the log, when it is none or is cut short.</summary>
    public static Bundle? Open(string file, long offset = 0) => Guarded(file, () =>
    {
        using var handle = File.OpenHandle(file);
        Span<byte> head = stackalloc byte[HeaderSize];
        var length = RandomAccess.GetLength(handle) - offset;
        if (RandomAccess.Read(handle, head, offset) < HeaderSize)
            throw new FormatException("it ends within its header");
        var table = new byte[TableLength(head, length)];
        if (RandomAccess.Read(handle, table, offset + HeaderSize) < table.Length)
            throw new FormatException("it ends within its table");
        return new Bundle(file, offset, default).ReadTable(table, BitConverter.ToInt32(head[4..]));
    });

    public static Bundle? Open(ReadOnlyMemory<byte> bytes, string source) => Guarded(source, () =>
    {
        if (bytes.Length < HeaderSize)
            throw new FormatException("it ends within its header");
        var table = bytes.Slice(HeaderSize, TableLength(bytes.Span, bytes.Length)).ToArray();
        return new Bundle(source, 0, bytes).ReadTable(table, BitConverter.ToInt32(bytes.Span[4..]));
    });

    public static Operation OpenLater(string file, long offset = 0) => Jobs.Run(() => Open(file, offset));
    public static Operation OpenLater(ReadOnlyMemory<byte> bytes, string source) => Jobs.Run(() => Open(bytes, source));

    static Bundle? Guarded(string source, Func<Bundle> open)
    {
        try
        {
            return open();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException or ArgumentException)
        {
            Log.Error($"[Bundle] {source} is skipped: {e.Message}");
            return null;
        }
    }

    static int TableLength(ReadOnlySpan<byte> head, long available)
    {
        if (BitConverter.ToUInt32(head) != Magic)
            throw new FormatException("it is no bundle");
        var total = BitConverter.ToInt32(head[4..]);
        var table = BitConverter.ToInt32(head[8..]);
        if (total > available || table < 0 || table > total - HeaderSize)
            throw new FormatException($"it is cut short: {available} bytes of {total}");
        return table;
    }

    Bundle ReadTable(byte[] table, int total)
    {
        using var reader = new BinaryReader(new MemoryStream(table), Encoding.UTF8);
        while (reader.BaseStream.Position < table.Length)
        {
            var entry = new Entry(this, reader.ReadString(), reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
            if (entry.Offset < HeaderSize + table.Length || entry.Length < 0 || (long)entry.Offset + entry.Length > total)
                throw new FormatException($"{entry.Name} lies outside of it");
            _entries[entry.Name] = entry;
        }
        foreach (var entry in _entries.Values)
            OpenAssets[entry.Name] = entry;
        return this;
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

    /// <summary>Loads an asset at once; nothing when there is none of this name and class, or when its data is bad, which is logged.</summary>
    public EngineObject? Load(string name, Type type) =>
        _entries.TryGetValue(name, out var entry) && Load(entry) is { } asset && type.IsInstanceOfType(asset) ? asset : null;

    public Operation LoadLater(string name, Type type) => Jobs.Run(() => Load(name, type));

    /// <summary>Closes the bundle. What was loaded from it stays with those who hold it, or goes at once.</summary>
    public void Unload(bool withAssets = false)
    {
        foreach (var entry in _entries.Values)
        {
            OpenAssets.TryRemove(new(entry.Name, entry));
            if (withAssets && entry.Loaded?.TryGetTarget(out var asset) == true)
                EngineObject.DestroyNow(asset);
        }
    }

    /// <summary>An asset of any open bundle, as a reference inside another asset names it.</summary>
    static EngineObject? Find(string name, Type type)
    {
        if (OpenAssets.TryGetValue(name, out var entry) && Load(entry) is { } asset && type.IsInstanceOfType(asset))
            return asset;
        Log.Error($"[Bundle] there is no {type.Name} {name} in the open bundles.");
        return null;
    }

    static EngineObject? Load(Entry entry)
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

    static EngineObject? Decode(Entry entry)
    {
        try
        {
            var data = entry.Bundle.Read(entry);
            if (entry.Kind == nameof(SceneObject))
                return Template.Read(data, Find);
            var type = Classes.Find(entry.Kind, typeof(Asset)) ?? throw new FormatException($"there is no class {entry.Kind}");
            var asset = (Asset)TypeModel.For(type).Create();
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
            Log.Error($"[Bundle] {entry.Name} of {entry.Bundle._source} can't be read: {e.Message}");
            return null;
        }
    }

    ReadOnlyMemory<byte> Read(Entry entry)
    {
        if (!_bytes.IsEmpty)
            return _bytes.Slice(entry.Offset, entry.Length);
        using var handle = File.OpenHandle(_source);
        var data = new byte[entry.Length];
        if (RandomAccess.Read(handle, data, _start + entry.Offset) < data.Length)
            throw new FormatException("the file was cut");
        return data;
    }
}
