using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Vela.Client.Core;

/// <summary>Writes the body of a message, little-endian. It grows as needed, so no write fails.</summary>
/// <remarks>
/// <see cref="Archive.GetData"/> is another array once the first was too small. Written from the start,
/// <see cref="Archive.GetOffset"/> is the number of bytes so far.
/// </remarks>
public sealed class StoreArchive : Archive
{
    [ThreadStatic] static StoreArchive? _shared;

    StoreArchive() { }

    public StoreArchive(int size) : this(new byte[size], size) { }

    /// <summary>Writes into the caller's array, after clearing it.</summary>
    public StoreArchive(byte[] data, int size)
    {
        Attach(data, size, position: 0);
        data.AsSpan(0, size).Clear();
    }

    /// <summary>The one writer of this thread. Every <see cref="Load(byte[], int)"/> points it elsewhere.</summary>
    public static StoreArchive ar => _shared ??= new StoreArchive();

    public static StoreArchive Load(byte[] data, int size) => Load(data, 0, size);

    public static StoreArchive Load(byte[] data, int offset, int size)
    {
        ar.Attach(data, size, offset);
        return ar;
    }

    public bool RequireLength(int count)
    {
        var needed = m_nCurPosi + count;
        if (needed <= m_nLength)
            return true;
        var grown = new byte[Math.Max(m_nLength * 2, needed)];
        m_pData.AsSpan(0, m_nLength).CopyTo(grown);
        m_pData = grown;
        m_nLength = grown.Length;
        return true;
    }

    public bool WriteUInt8(uint value) => Write((byte)value);
    public bool WriteInt8(int value) => Write((byte)value);
    public bool WriteUInt16(uint value) => Write((ushort)value);
    public bool WriteInt16(int value) => Write((ushort)value);
    public bool WriteUInt32(uint value) => Write(value);
    public bool WriteInt32(int value) => Write(value);
    public bool WriteUInt64(ulong value) => Write(value);
    public bool WriteInt64(long value) => Write(value);
    public bool WriteFloat(float value) => Write(value);
    public bool WriteDouble(double value) => Write(value);

    /// <summary>UTF-8 text behind its length, which counts the closing zero.</summary>
    public bool WriteString(string value) =>
        WriteUInt32((uint)Encoding.UTF8.GetByteCount(value) + 1) && WriteStringNoLen(value);

    public bool WriteUTF8String(string value) => WriteString(value);

    /// <summary>UTF-8 text and a zero.</summary>
    public bool WriteStringNoLen(string value)
    {
        var room = Room(Encoding.UTF8.GetByteCount(value) + 1);
        Encoding.UTF8.GetBytes(value, room);
        room[^1] = 0;
        return true;
    }

    /// <summary>UTF-16 text behind its length in bytes, which counts the closing zero.</summary>
    public bool WriteWideStr(string value) => WriteUInt32((uint)value.Length * 2 + 2) && WriteWideStrNoLen(value);

    public bool WriteWideStrNoLen(string value) => WriteUnicodeLen(value, value.Length * 2 + 2);

    /// <summary>UTF-16 text in a field of <paramref name="count"/> bytes, cut so that a zero ends it.</summary>
    public bool WriteUnicodeLen(string value, int count)
    {
        var room = Room(count);
        room.Clear();
        var units = value.AsSpan(0, Math.Clamp(count / 2 - 1, 0, value.Length));
        MemoryMarshal.AsBytes(units).CopyTo(room);
        return true;
    }

    public bool WriteObject(ObjectID value) => WriteUInt32(value.m_nIdent) && WriteUInt32(value.m_nSerial);

    public bool WriteUserData(byte[] value) => WriteUInt32((uint)value.Length) && WriteUserDataNoLen(value);

    public bool WriteUserDataNoLen(ReadOnlySpan<byte> value)
    {
        value.CopyTo(Room(value.Length));
        return true;
    }

    bool Write<T>(T value) where T : unmanaged
    {
        MemoryMarshal.Write(Room(Unsafe.SizeOf<T>()), value);
        return true;
    }

    Span<byte> Room(int count)
    {
        RequireLength(count);
        var room = m_pData.AsSpan(m_nCurPosi, count);
        m_nCurPosi += count;
        return room;
    }
}
