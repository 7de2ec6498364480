using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Vela.Client.Core;

/// <summary>Writes the body of a message, little-endian. It grows as needed, so no write fails.</summary>
public sealed class StoreArchive
{
    [ThreadStatic] static StoreArchive? _shared;

    byte[] m_pData = [];
    int m_nLength; // capacity
    int m_nCurPosi;

    StoreArchive() { }

    public StoreArchive(int size) : this(new byte[size], size) { }

    /// <summary>Writes into the caller's array, after clearing it.</summary>
    public StoreArchive(byte[] data, int size)
    {
        m_pData = data;
        m_nLength = size;
        data.AsSpan(0, size).Clear();
    }

    /// <summary>The one writer of this thread. Every <see cref="Load(byte[], int)"/> points it elsewhere.</summary>
    public static StoreArchive ar => _shared ??= new StoreArchive();

    public static StoreArchive Load(byte[] data, int size) => Load(data, 0, size);

    public static StoreArchive Load(byte[] data, int offset, int size)
    {
        var writer = ar;
        writer.m_pData = data;
        writer.m_nLength = size;
        writer.m_nCurPosi = offset;
        return writer;
    }

    /// <summary>The array in use: another one once the first was too small.</summary>
    public byte[] GetData() => m_pData;
    public int GetLength() => m_nLength;
    /// <summary>Where the next item goes; written from the start, also the number of bytes so far.</summary>
    public int GetOffset() => m_nCurPosi;

    public bool Seek(int position)
    {
        if (position < 0 || position > m_nLength)
            return false;
        m_nCurPosi = position;
        return true;
    }

    public void IncPosi(int count)
    {
        if (!Seek(m_nCurPosi + count))
            throw new ArgumentOutOfRangeException(nameof(count), count, "beyond the end of the archive");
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

    public bool WriteUInt8(uint value)
    {
        Room(1)[0] = (byte)value;
        return true;
    }

    public bool WriteInt8(int value) => WriteUInt8((uint)value);

    public bool WriteUInt16(uint value)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(Room(2), (ushort)value);
        return true;
    }

    public bool WriteInt16(int value) => WriteUInt16((uint)value);

    public bool WriteUInt32(uint value)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(Room(4), value);
        return true;
    }

    public bool WriteInt32(int value) => WriteUInt32((uint)value);

    public bool WriteUInt64(ulong value)
    {
        BinaryPrimitives.WriteUInt64LittleEndian(Room(8), value);
        return true;
    }

    public bool WriteInt64(long value) => WriteUInt64((ulong)value);
    public bool WriteFloat(float value) => WriteUInt32(BitConverter.SingleToUInt32Bits(value));
    public bool WriteDouble(double value) => WriteUInt64(BitConverter.DoubleToUInt64Bits(value));

    /// <summary>UTF-8 text behind its length, which counts the closing zero.</summary>
    public bool WriteString(string value) =>
        WriteUInt32((uint)Encoding.UTF8.GetByteCount(value) + 1) && WriteStringNoLen(value);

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

    public bool WriteUserDataNoLen(byte[] value)
    {
        value.CopyTo(Room(value.Length));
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
