using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Vela.Client;

/// <summary>Reads the files of scenes. Some blocks may be missing there: those begin with a tag.</summary>
sealed class SceneFileReader(Stream file, bool leaveOpen = false) : BinaryReader(file, Encoding.UTF8, leaveOpen)
{
    public SceneFileReader(ArraySegment<byte> bytes) : this(new MemoryStream(bytes.Array ?? [], bytes.Offset, bytes.Count, writable: false, publiclyVisible: true))
    {
    }

    public bool IsAtEnd => BaseStream.Position >= BaseStream.Length;

    /// <summary>Whether the block of this tag follows; if not, the next one is read instead.</summary>
    public bool Follows(int tag)
    {
        var at = BaseStream.Position;
        if (BaseStream.Length - at >= sizeof(int) && ReadInt32() == tag)
            return true;
        BaseStream.Position = at;
        return false;
    }

    public Vector3 ReadVector3() => new(ReadSingle(), ReadSingle(), ReadSingle());
    public Vector4 ReadVector4() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());
    public Quaternion ReadQuaternion() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());
    /// <summary>Three numbers, and full strength.</summary>
    public Color ReadColor() => new(ReadSingle(), ReadSingle(), ReadSingle());

    public void Skip(long count)
    {
        if (count < 0 || BaseStream.Position + count > BaseStream.Length)
            throw new EndOfStreamException();
        BaseStream.Position += count;
    }

    /// <summary>Values with their number before them.</summary>
    public T[] ReadArray<T>() where T : unmanaged
    {
        var values = new T[ReadCount(Unsafe.SizeOf<T>())];
        BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    /// <summary>One layer of the ground.</summary>
    public Splat ReadSplat() => new()
    {
        key = ReadString(),
        tilingOffset = new(ReadSingle(), ReadSingle(), ReadInt16() / Splat.StepsPerOffset, ReadInt16() / Splat.StepsPerOffset),
        rotation = ReadSingle(),
    };

    /// <summary>Bytes with their number before them.</summary>
    public byte[] ReadBlock() => ReadBytes(ReadCount(entrySize: 1));

    /// <summary>The same without a copy, as far as the file lies in memory.</summary>
    public ArraySegment<byte> ReadPart()
    {
        if (BaseStream is not MemoryStream memory || !memory.TryGetBuffer(out var all))
            return ReadBlock();
        var count = ReadCount(entrySize: 1);
        var part = all.Slice((int)memory.Position, count);
        memory.Position += count;
        return part;
    }

    /// <summary>A number of entries, each of so many bytes at least: a broken file must not ask for more than it holds.</summary>
    public int ReadCount(int entrySize = sizeof(int))
    {
        var count = ReadInt32();
        return count >= 0 && count <= (BaseStream.Length - BaseStream.Position) / entrySize ? count : throw new InvalidDataException($"{count} entries");
    }
}
